#pragma once

#include "Reuse/Draw/CTextFormatData.h"

namespace ZRDefine {

// The alignment of a cell's text where the cell stands for a header beside its rows: the text
// stands in the cell as the header does in its range.
constexpr ZRTextAlign AlignedInRange(ZRTextAlign align, ZROCGroupHeaderVAlign header) {
  using ZRReuse::kAlignTop, ZRReuse::kAlignMiddle, ZRReuse::kAlignBottom;
  const std::int32_t vertical = header == zrbaTop      ? kAlignTop
                                : header == zrbaMiddle ? kAlignMiddle
                                                       : kAlignBottom;
  return static_cast<ZRTextAlign>((align & ~(kAlignTop | kAlignMiddle | kAlignBottom)) | vertical);
}

}  // namespace ZRDefine
