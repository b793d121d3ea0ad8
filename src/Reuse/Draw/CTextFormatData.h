// How a text stands in its rectangle. Lengths are in layout pixels.
#pragma once

#include "zregn6.h"

namespace ZRReuse {

// A ZRTextAlign has one vertical bit, and either one horizontal bit or kAlignJustify.
inline constexpr std::int32_t kAlignLeft = 1, kAlignCenter = 2, kAlignRight = 4;
inline constexpr std::int32_t kAlignTop = 16, kAlignMiddle = 32, kAlignBottom = 64;
inline constexpr std::int32_t kAlignJustify = 128;

struct CTextFormatData {
  VARIANT_BOOL WordWrap = 0;
  VARIANT_BOOL EndEllipsis = 0;
  ZRTextAlign TextAlign = zrtaMiddleLeft;
  ZRTextOrientation TextOrientation = zrtoDefault;
  double TextAngle = 0;  // The angle is in degrees, counter-clockwise.
  std::int32_t FirstCharIndent = 0;
  double CharacterSpacing = 0;
  double LineSpacing = 0;
  double ParagraphSpacing = 0;  // Above 0, it replaces the line spacing between paragraphs.
  double FontWidthRatio = 1.0;  // The ratio narrows or widens the characters and their advances.
  VARIANT_BOOL HtmlTags = 0;

  // Tags make a text wrap, whatever WordWrap says.
  bool Wraps() const { return WordWrap || HtmlTags; }
  bool operator==(const CTextFormatData&) const = default;
};

}  // namespace ZRReuse
