// Draws the text beside a symbol, in the device's font.
#pragma once

#include <vector>

#include "Reuse/Barcode/SymbolFrame.h"
#include "Reuse/Draw/CDrawDevice.h"

namespace ZRReuse {

// The symbol lies between the places begin and end along the band. The text is never upside down.
void DrawBarcodeCaption(CDrawDevice& device, std::u16string_view text, const SymbolFrame& band,
                        std::int32_t begin, std::int32_t end, ZRStringAlignment alignment);

// Retail types write their digits below the groups of bars that stand for them. The places count in
// modules from the first bar.
struct DigitGroup {
  std::u16string_view Digits;
  double From, To;
};
struct RetailDigits {
  // The width of a digit is in modules, that of a module in pixels.
  std::vector<DigitGroup> (*Groups)(std::u16string_view digits, double digitWidth,
                                    double moduleWidth) = nullptr;
  bool TurnWithBars = false;  // Else only upright symbols have their digits there.
};

std::vector<DigitGroup> Ean8Digits(std::u16string_view digits, double, double);
std::vector<DigitGroup> Ean13Digits(std::u16string_view digits, double digitWidth, double);
std::vector<DigitGroup> UpcADigits(std::u16string_view digits, double digitWidth,
                                   double moduleWidth);
template <int numberSystem>
std::vector<DigitGroup> UpcEDigits(std::u16string_view digits, double, double) {
  return {{numberSystem == 1 ? u"1" : u"0", -12, 0},
          {digits.substr(0, 6), 4, 46},
          {digits.substr(6), 51, 63}};
}

void DrawRetailDigits(CDrawDevice& device, std::u16string_view digits, const SymbolFrame& band,
                      const RetailDigits& layout, double firstBar, double moduleWidth);

}  // namespace ZRReuse
