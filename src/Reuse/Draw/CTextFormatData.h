// How a text stands in its rectangle. Lengths are in layout pixels.
#pragma once

#include "zregn6.h"

namespace ZRReuse {

// The bits of ZRTextAlign: one horizontal or justify, with one vertical.
inline constexpr std::int32_t kAlignLeft = 1, kAlignCenter = 2, kAlignRight = 4;
inline constexpr std::int32_t kAlignTop = 16, kAlignMiddle = 32, kAlignBottom = 64;
inline constexpr std::int32_t kAlignJustify = 128;

struct CTextFormatData {
  VARIANT_BOOL WordWrap = 0;
  VARIANT_BOOL EndEllipsis = 0;
  ZRTextAlign TextAlign = zrtaMiddleLeft;
  ZRTextOrientation TextOrientation = zrtoDefault;
  double TextAngle = 0;  // degrees, counter-clockwise
  std::int32_t FirstCharIndent = 0;
  double CharacterSpacing = 0;
  double LineSpacing = 0;
  double ParagraphSpacing = 0;  // in place of the line spacing when above 0
  double FontWidthRatio = 1.0;  // of glyphs and advances
  VARIANT_BOOL HtmlTags = 0;

  bool operator==(const CTextFormatData&) const = default;
};

}  // namespace ZRReuse
