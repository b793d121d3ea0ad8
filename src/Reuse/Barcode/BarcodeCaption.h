// Draws the text beside a symbol, in the device's font.
#pragma once

#include "Reuse/Barcode/SymbolFrame.h"
#include "Reuse/Draw/CDrawDevice.h"

namespace ZRReuse {

// The symbol lies between the places begin and end along the band. The text is never upside down.
void DrawBarcodeCaption(CDrawDevice& device, std::u16string_view text, const SymbolFrame& band,
                        std::int32_t begin, std::int32_t end, ZRStringAlignment alignment);

// The digits of EAN and UPC stand below their groups of bars, and turn with the symbol.
void DrawRetailDigits(CDrawDevice& device, std::u16string_view digits, const SymbolFrame& band,
                      ZRBarcodeType type, double firstBar, double moduleWidth);

}  // namespace ZRReuse
