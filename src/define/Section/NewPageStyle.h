// Tells at which ends a section, or the detail grid, asks for a new page.
#pragma once

#include "zregn6.h"

namespace ZRDefine {

constexpr bool BreaksBefore(ZRNewPageStyle style) {
  return style == zrnpsBefore || style == zrnpsBeforeAfter;
}

constexpr bool BreaksAfter(ZRNewPageStyle style) {
  return style == zrnpsAfter || style == zrnpsBeforeAfter;
}

}  // namespace ZRDefine
