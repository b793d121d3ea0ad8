#pragma once

#include "Reuse/Draw/CTextFormatData.h"

namespace ZRDefine {

// A header beside its rows may be drawn as the content cells of the columns that it occupies. Their
// texts keep their horizontal alignment, and take the vertical one from the header.
constexpr ZRTextAlign AlignedInRange(ZRTextAlign align, ZROCGroupHeaderVAlign header) {
  using ZRReuse::kAlignTop, ZRReuse::kAlignMiddle, ZRReuse::kAlignBottom;
  const std::int32_t vertical = header == zrbaTop      ? kAlignTop
                                : header == zrbaMiddle ? kAlignMiddle
                                                       : kAlignBottom;
  return static_cast<ZRTextAlign>((align & ~(kAlignTop | kAlignMiddle | kAlignBottom)) | vertical);
}

}  // namespace ZRDefine
