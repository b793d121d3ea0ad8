// Encodes QR Code symbols (ISO/IEC 18004).
#pragma once

#include <span>
#include <string_view>

#include "Reuse/Barcode/Symbols.h"

namespace ZRReuse {

struct CQRCodeCore {
  bool IsGS1;               // the text has its identifiers in parentheses
  bool IsShiftJis;          // only then may pairs of bytes be written as Kanji
  std::int32_t Version;     // 0 or less takes the smallest that holds the text
  std::int32_t ErrorLevel;  // 1 to 4 are L, M, Q and H
  std::int32_t Mask;        // 1 to 8; any other takes the best

  ModuleGrid Encode(std::string_view text) const;
};

// QRBits.cpp: gives the text's bits with their modes and counts, one in each element, for the
// versions 1 to 9 (group 0), 10 to 26 or 27 to 40. In a GS1 text "%" separates and "%%" is "%".
std::vector<std::uint8_t> QRBitsOf(std::string_view text, int group, bool isGS1, bool isShiftJis);

// QRMatrix.cpp: the level and the mask count from 0 here, and a mask of -1 takes the best.
ModuleGrid QRMatrixOf(std::span<const std::uint8_t> codewords, int version, int level, int mask);

}  // namespace ZRReuse
