// Encodes PDF417 symbols (ISO/IEC 15438).
#pragma once

#include <string_view>

#include "Reuse/Barcode/Symbols.h"

namespace ZRReuse {

struct CPDF417Core {
  std::int32_t Rows, Columns;  // 0 or less leaves the number to the data and the aspect ratio.
  std::int32_t ErrorLevel;  // 0 or less chooses a level. Room that is left over always raises it.
  bool IsSimple;            // The rows have no right indicator, and one bar for a stop.
  double AspectRatio;       // It is the height of the symbol's area over its length.

  ModuleGrid Encode(std::string_view text) const;
};

}  // namespace ZRReuse
