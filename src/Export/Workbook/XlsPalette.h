// The colours of a workbook, which are indexes of the palette that spreadsheets have by default.
#pragma once

#include <cstdint>

#include "zregn6.h"

namespace ZRExport {

using PaletteIndex = std::uint8_t;

inline constexpr PaletteIndex kPaletteBlack = 8, kPaletteWhite = 9, kAutomaticColor = 64;

// Only black itself becomes black, and only white becomes white, so a pale fill never vanishes.
PaletteIndex NearestColor(OLE_COLOR color);

}  // namespace ZRExport
