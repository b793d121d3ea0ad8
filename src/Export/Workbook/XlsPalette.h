// The colours of a workbook, which are indexes of the palette that spreadsheets have by default.
#pragma once

#include <cstdint>

#include "zregn6.h"

namespace ZRExport {

using PaletteIndex = std::uint8_t;

inline constexpr PaletteIndex kPaletteBlack = 8, kPaletteWhite = 9, kAutomaticColor = 64;

// A grey stays a grey. No other colour becomes black or white, so a pale fill never vanishes.
PaletteIndex NearestColor(OLE_COLOR color);

}  // namespace ZRExport
