// How a chart measures and draws its short texts. A text may begin with a colour tag, for number
// formats can have colours.
#pragma once

#include <string_view>

#include "Reuse/Draw/CDrawDevice.h"

namespace ZRReuse {

// Neither the width nor the height exceeds kLargestDistance.
Size MeasureChartText(const Font* font, std::u16string_view text);
// Answers the font's size in whole points, from which the distances between marks and rows follow.
std::int32_t WholePoints(const Font* font);

// These draw in the device's current font.
void DrawChartText(CDrawDevice& device, std::u16string_view text, const Rect& rect,
                   const CTextFormatData& format);
void DrawCenteredText(CDrawDevice& device, std::u16string_view text, const Rect& rect);
void DrawTextAt(CDrawDevice& device, std::u16string_view text, Point topLeft, double angle = 0);
// The text stands on the point, centred. A level text moves as far as it must to stay within the
// bounds.
void DrawLabelAbove(CDrawDevice& device, std::u16string_view text, Point point, double angle,
                    const Rect& bounds);

// A slant holds the sine and the cosine of an angle in degrees. NaN counts as 0 degrees.
struct Slant {
  explicit Slant(double angle);
  double sine, cosine;
};

}  // namespace ZRReuse
