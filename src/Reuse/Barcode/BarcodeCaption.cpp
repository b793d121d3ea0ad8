#include "Reuse/Barcode/BarcodeCaption.h"

#include <cmath>

#include "Reuse/Draw/CMeasureFont.h"
#include "Reuse/Draw/DrawText.h"

namespace ZRReuse {

void DrawBarcodeCaption(CDrawDevice& device, std::u16string_view text, const SymbolFrame& band,
                        std::int32_t begin, std::int32_t end, ZRStringAlignment alignment) {
  Rect span = band.RectOf({begin, 0, end, band.Height()});
  if (!band.IsHorizontal()) {
    const std::int32_t last =
        span.bottom - CMeasureFont(device.CurrentFont()).MeasureText(text).width;
    const std::int32_t y = alignment == zrsaNear  ? span.top
                           : alignment == zrsaFar ? last
                                                  : (span.top + last) / 2;
    return device.DrawRotateText(text, span.right, y, 270);
  }
  // A text that is longer than the symbol may use the room beside it.
  const std::int32_t roomAtLeft = span.left - band.Area.left;
  if (alignment != zrsaNear) span.left = band.Area.left;
  if (alignment != zrsaFar)
    span.right = alignment == zrsaNear ? band.Area.right : span.right + roomAtLeft;
  DrawDeviceTextAligned(device, text, span,
                        alignment == zrsaNear  ? zrtaMiddleLeft
                        : alignment == zrsaFar ? zrtaMiddleRight
                                               : zrtaMiddleCenter);
}

void DrawRetailDigits(CDrawDevice& device, std::u16string_view digits, const SymbolFrame& band,
                      ZRBarcodeType type, double firstBar, double moduleWidth) {
  // The places count in modules from the first bar.
  const auto spread = [&](std::u16string_view text, double from, double to) {
    const auto at = [&](double modules) {
      return band.PointAt(
          static_cast<std::int32_t>(std::floor(firstBar + modules * moduleWidth + 0.5)), 0);
    };
    const Point a = at(from), b = at(to);
    band.IsHorizontal() ? DrawCharsSpread(device, text, a.x, b.x, a.y, band.Angle())
                        : DrawCharsSpread(device, text, a.y, b.y, a.x, band.Angle());
  };
  const double digit = CMeasureFont(device.CurrentFont()).MeasureChar(digits.front()) / moduleWidth;
  if (type == zrbtCodeEAN8) {
    spread(digits.substr(0, 4), 4, 32);
    spread(digits.substr(4), 36, 63);
  } else if (type == zrbtCodeEAN13) {
    spread(digits.substr(0, 1), -2 - digit, -2);
    spread(digits.substr(1, 6), 4, 46);
    spread(digits.substr(7), 50, 91);
  } else if (type == zrbtCodeUPC_A) {
    const double spare = (12 - digit) * moduleWidth,
                 last = 95 + (spare < 6 ? 2 : spare / 2) / moduleWidth;
    spread(digits.substr(0, 1), -12, 0);
    spread(digits.substr(1, 5), 11, 46);
    spread(digits.substr(6, 5), 51, 86);
    spread(digits.substr(11), last, last + digit);
  } else {
    spread(type == zrbtCodeUPC_E1 ? u"1" : u"0", -12, 0);
    spread(digits.substr(0, 6), 4, 46);
    spread(digits.substr(6), 51, 63);
  }
}

}  // namespace ZRReuse
