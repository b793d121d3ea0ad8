/*
 * Draws one barcode with settings, size, code page and text that all come from the input. The
 * bytes are taken strictly from the front: 18 for the settings, two for the rectangle and one for
 * the code page, so the text starts at the 22nd. Three small readers turn a byte into a choice, a
 * whole number or a fraction, and extreme values have bytes of their own.
 */
#include <limits>

#include "Reuse/Barcode/CBarcodeBaseImpl.h"
#include "platform/text/encoding.h"
#include "targets.h"

namespace fuzz {

// The first bytes choose the settings, and the rest is the text.
void DrawBarcode(std::string_view bytes) {
  // Past the end this gives 0 and removes nothing, so a short input is valid and its missing
  // settings are 0.
  const auto next = [&bytes] {
    const int value = bytes.empty() ? 0 : static_cast<unsigned char>(bytes.front());
    bytes.remove_prefix(!bytes.empty());
    return value;
  };
  const auto number = [&] {
    const int value = next();
    // 0 to 249 stand for themselves, 250 to 253 for -1 to -4, and the last two for the limits of
    // the type.
    return value == 255 ? INT32_MAX : value == 254 ? INT32_MIN : value >= 250 ? 249 - value : value;
  };
  const auto real = [&] {
    // Other numbers become eighths: 12 gives 1.5, and 250 gives -0.125.
    const int value = number();
    return value == 249   ? std::numeric_limits<double>::quiet_NaN()
           : value == 248 ? 1e300
                          : value / 8.0;
  };
  // Braces evaluate their items from left to right. With parentheses the order would be open, and
  // the same input could give other settings.
  ZRReuse::CBarcodeBaseImpl barcode{static_cast<ZRBarcodeType>(next() % 56),
                                    static_cast<ZRBarcodeDirection>(next() % 6),
                                    static_cast<ZRStringAlignment>(next() % 4),
                                    static_cast<ZRBarcodeCaptionPosition>(next() % 4),
                                    static_cast<ZRStringAlignment>(next() % 4),
                                    real(),
                                    real(),
                                    number(),
                                    static_cast<VARIANT_BOOL>(next() % 2),
                                    number(),
                                    number(),
                                    number(),
                                    static_cast<VARIANT_BOOL>(next() % 2),
                                    number(),
                                    number(),
                                    number(),
                                    static_cast<ZRDtmxEncoding>(next() % 10),
                                    static_cast<ZRDtmxMatrixSize>(next() % 36)};
  // The width is made even, 7 becoming 6. Dividing first keeps the largest number from
  // overflowing.
  const platform::Rect rect{0, 0, number() / 2 * 2, number()};
  constexpr std::uint32_t kCodePages[] = {0, 932, 936, 1252, platform::kUtf8, 1};
  const std::uint32_t codePage = kCodePages[next() % std::size(kCodePages)];

  struct : ZRReuse::CDrawDevice {
    ZRReuse::DeviceKind GetDeviceKind() const override { return ZRReuse::DeviceKind::Painter; }
  } device;
  // Code page 0 reaches the barcode as 0, but the text is then decoded as 1252.
  barcode.DrawBarcode(device, rect, platform::FromBytes(bytes, codePage ? codePage : 1252),
                      {platform::DefaultGuiFont(), 0, 0xFFFFFF, 96, codePage});
}

}  // namespace fuzz
