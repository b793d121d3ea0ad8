/*
 * Measures and draws a chart's short texts. Level texts go through DrawChartText, which skips
 * empty texts and rectangles, while slanted ones are rotated by the device.
 */
#include "Reuse/Chart/ChartTexts.h"

#include <algorithm>
#include <cmath>
#include <optional>

#include "Reuse/Chart/CChartScale.h"
#include "Reuse/Draw/CMeasureFont.h"
#include "Reuse/Draw/DrawText.h"
#include "Reuse/Draw/Selections.h"
#include "Reuse/Format/ColorTag.h"

namespace ZRReuse {

Slant::Slant(double angle) {
  const double radians = platform::Radians(std::fmod(DrawableOrZero(angle), 360));
  sine = std::sin(radians);
  cosine = std::cos(radians);
}

Size MeasureChartText(const Font* font, std::u16string_view text) {
  // The colour tag isn't drawn, so it mustn't add to the width.
  const Size size = CMeasureFont(font).MeasureText(WithoutColorTag(text));
  return {LimitedDistance(size.width), LimitedDistance(size.height)};
}

std::int32_t WholePoints(const Font* font) {
  const double points = CMeasureFont(font).Font()->Description().Points();
  // Fractions are dropped, so 9.75 gives 9, and the limits keep the result from 1 to 1000.
  return static_cast<std::int32_t>(std::clamp(points, 1.0, 1000.0));
}

void DrawChartText(CDrawDevice& device, std::u16string_view text, const Rect& rect,
                   const CTextFormatData& format) {
  if (!text.empty() && !rect.IsEmpty()) DrawTextByFormat(device, text, rect, format);
}

void DrawCenteredText(CDrawDevice& device, std::u16string_view text, const Rect& rect) {
  DrawChartText(device, text, rect, {.TextAlign = zrtaMiddleCenter});
}

void DrawTextAt(CDrawDevice& device, std::u16string_view text, Point topLeft, double angle) {
  if (DrawableOrZero(angle) == 0) {
    const auto [width, height] = MeasureChartText(device.CurrentFont(), text);
    const Rect rect = Rect{0, 0, width, height}.MovedBy(topLeft.x, topLeft.y);
    return DrawChartText(device, text, rect, {.TextAlign = zrtaTopLeft});
  }
  OLE_COLOR color;
  // The selection lives outside the condition so that the colour lasts until the text is drawn.
  std::optional<TextColorSelection> tagged;
  if (ParseColorTag(text, color)) tagged.emplace(device, color);
  if (!text.empty()) device.DrawRotateText(text, topLeft.x, topLeft.y, std::fmod(angle, 360));
}

void DrawLabelAbove(CDrawDevice& device, std::u16string_view text, Point point, double angle,
                    const Rect& bounds) {
  const auto [width, height] = MeasureChartText(device.CurrentFont(), text);
  if (DrawableOrZero(angle) == 0) {
    // The left and top bounds are applied last, so a text that is too large starts there. With a
    // width of 30, a point at 195 and a right bound of 200, the left is min(180, 170) = 170.
    const std::int32_t left = std::min(point.x - (width + 1) / 2, bounds.right - width);
    const std::int32_t top = std::min(point.y, bounds.bottom) - height;
    return DrawTextAt(device, text, {std::max(left, bounds.left), std::max(top, bounds.top)});
  }
  const auto [sine, cosine] = Slant(angle);
  // At 90 degrees half the text's height remains, which centres the upright line on the point.
  const std::int32_t half = ChartPixels(cosine * width + std::abs(sine * height)) / 2;
  DrawTextAt(device, text, {point.x - half, point.y - ChartPixels(std::abs(cosine * height))},
             angle);
}

}  // namespace ZRReuse
