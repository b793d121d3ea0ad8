/*
 * Places the text of a symbol in its band, either as one caption aligned to the bars or, for
 * retail types, as groups of digits spread between given places. Those places come in modules:
 * DrawRetailDigits measures a digit in modules, asks the layout for the groups and turns the
 * answer into pixels. The font must be selected in the device before, as measuring relies on it.
 */
#include "Reuse/Barcode/BarcodeCaption.h"

#include <cmath>

#include "Reuse/Draw/CMeasureFont.h"
#include "Reuse/Draw/DrawText.h"

namespace ZRReuse {

void DrawBarcodeCaption(CDrawDevice& device, std::u16string_view text, const SymbolFrame& band,
                        std::int32_t begin, std::int32_t end, ZRStringAlignment alignment) {
  Rect span = band.RectOf({begin, 0, end, band.Height()});
  if (!band.IsHorizontal()) {
    // The start from which the text ends at the bottom. In a span from 10 to 110 a text of 60 has
    // its last start at 50, and centred it starts at 30.
    const std::int32_t last =
        span.bottom - CMeasureFont(device.CurrentFont()).MeasureText(text).width;
    const std::int32_t y = alignment == zrsaNear  ? span.top
                           : alignment == zrsaFar ? last
                                                  : (span.top + last) / 2;
    return device.DrawRotateText(text, span.right, y, 270);
  }
  // A text that is longer than the symbol may use the room beside it.
  const std::int32_t roomAtLeft = span.left - band.Area.left;
  // Centred text gets the same room on both sides, so its middle stays put: in a band from 0, a
  // span of 20 to 80 becomes 0 to 100.
  if (alignment != zrsaNear) span.left = band.Area.left;
  if (alignment != zrsaFar)
    span.right = alignment == zrsaNear ? band.Area.right : span.right + roomAtLeft;
  DrawDeviceTextAligned(device, text, span,
                        alignment == zrsaNear  ? zrtaMiddleLeft
                        : alignment == zrsaFar ? zrtaMiddleRight
                                               : zrtaMiddleCenter);
}

// The digits must have their full length already, since substr throws when a group would begin
// past the end.
std::vector<DigitGroup> Ean8Digits(std::u16string_view digits, double, double) {
  return {{digits.substr(0, 4), 4, 32}, {digits.substr(4), 36, 63}};
}

std::vector<DigitGroup> Ean13Digits(std::u16string_view digits, double digitWidth, double) {
  return {{digits.substr(0, 1), -2 - digitWidth, -2},
          {digits.substr(1, 6), 4, 46},
          {digits.substr(7), 50, 91}};
}

std::vector<DigitGroup> UpcADigits(std::u16string_view digits, double digitWidth,
                                   double moduleWidth) {
  // The room beside the 95 modules of the bars is 12 modules, and spare is what the last digit
  // leaves of it, in pixels. From 6 pixels on the digit is centred there, else it keeps a gap of
  // 2. A digit of 7 modules at 2 pixels each leaves 10 pixels and starts at 95 + 5 / 2 = 97.5.
  const double spare = (12 - digitWidth) * moduleWidth,
               last = 95 + (spare < 6 ? 2 : spare / 2) / moduleWidth;
  return {{digits.substr(0, 1), -12, 0},
          {digits.substr(1, 5), 11, 46},
          {digits.substr(6, 5), 51, 86},
          {digits.substr(11), last, last + digitWidth}};
}

void DrawRetailDigits(CDrawDevice& device, std::u16string_view digits, const SymbolFrame& band,
                      const RetailDigits& layout, double firstBar, double moduleWidth) {
  const auto at = [&](double modules) {
    // With floor, places before the first bar round the same way as those after it; a bare cast
    // would cut towards zero.
    return band.PointAt(
        static_cast<std::int32_t>(std::floor(firstBar + modules * moduleWidth + 0.5)), 0);
  };
  // The first digit's width stands for that of the others, so digits must not be empty.
  const double digit = CMeasureFont(device.CurrentFont()).MeasureChar(digits.front()) / moduleWidth;
  for (const DigitGroup& group : layout.Groups(digits, digit, moduleWidth)) {
    const Point a = at(group.From), b = at(group.To);
    band.IsHorizontal() ? DrawCharsSpread(device, group.Digits, a.x, b.x, a.y, band.Angle())
                        : DrawCharsSpread(device, group.Digits, a.y, b.y, a.x, band.Angle());
  }
}

}  // namespace ZRReuse
