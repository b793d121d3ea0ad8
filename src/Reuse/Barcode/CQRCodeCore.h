// Encodes QR Code symbols (ISO/IEC 18004).
#pragma once

#include <string_view>

#include "Reuse/Barcode/Symbols.h"

namespace ZRReuse {

struct CQRCodeCore {
  bool IsGS1;               // The text has its identifiers in parentheses.
  bool IsShiftJis;          // Only then may pairs of bytes be written as Kanji.
  std::int32_t Version;     // 0 or less takes the smallest version that holds the text.
  std::int32_t ErrorLevel;  // 1 to 4 are L, M, Q and H.
  std::int32_t Mask;        // The masks are 1 to 8. Any other number takes the best.

  ModuleGrid Encode(std::string_view text) const;
};

}  // namespace ZRReuse
