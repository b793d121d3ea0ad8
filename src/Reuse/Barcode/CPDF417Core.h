// Encodes PDF417 symbols (ISO/IEC 15438).
#pragma once

#include <string_view>

#include "Reuse/Barcode/Symbols.h"

namespace ZRReuse {

struct CPDF417Core {
  std::int32_t Rows, Columns;  // 0 or less leaves that to the data and the aspect ratio
  std::int32_t ErrorLevel;     // 0 or less chooses one; room that is left over always raises it
  bool IsSimple;               // the rows have no right indicator, and one bar for a stop
  double AspectRatio;          // the height of the symbol's area over its length

  ModuleGrid Encode(std::string_view text) const;
};

// Pdf417Compaction.cpp: gives the codewords of the data, after one that is kept for their number.
std::vector<int> CompactForPdf417(std::string_view text);

// Pdf417Patterns.cpp: gives the 17 modules of a codeword in a row, the first in the highest bit.
std::uint32_t Pdf417Pattern(int codeword, int row);

}  // namespace ZRReuse
