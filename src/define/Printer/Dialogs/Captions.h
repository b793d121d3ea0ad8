// Texts that several of the printer's dialogs show.
#pragma once

#include "Reuse/Messages/Language.h"
#include "zregn6.h"

namespace ZRDefine {

inline std::u16string UnitCaption(ZRUnit unit) {
  return ZRReuse::GetLangString(unit == zrmuCm ? 21000 : 21001);
}

inline std::u16string CustomPaperCaption() { return u'(' + ZRReuse::GetLangString(29059) + u')'; }

}  // namespace ZRDefine
