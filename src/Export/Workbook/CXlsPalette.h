// The colours of a workbook. It has 56, which begin as those of spreadsheets; a report's own
// colours take the places of those that it doesn't use.
#pragma once

#include <bitset>
#include <cstdint>
#include <unordered_map>
#include <vector>

#include "zregn6.h"

namespace ZRExport {

// Formats name the first colour of the palette with 8.
using PaletteIndex = std::uint8_t;

inline constexpr PaletteIndex kPaletteBlack = 8, kPaletteWhite = 9, kAutomaticColor = 64;

class CXlsPalette {
 public:
  CXlsPalette();

  // Answers the entry that shows the colour, or the nearest one when all are in use.
  PaletteIndex IndexOf(OLE_COLOR color);
  OLE_COLOR ColorOf(PaletteIndex index) const { return colors_[index - kPaletteBlack]; }
  const std::vector<OLE_COLOR>& Colors() const { return colors_; }

 private:
  std::size_t Find(OLE_COLOR color);

  static constexpr std::size_t kCount = 56;
  std::vector<OLE_COLOR> colors_;
  std::bitset<kCount> areUsed_;
  std::unordered_map<OLE_COLOR, PaletteIndex> known_;
};

}  // namespace ZRExport
