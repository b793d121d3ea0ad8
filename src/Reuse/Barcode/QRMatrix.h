// Places the patterns and the codewords of a QR Code, and masks them.
#pragma once

#include <span>

#include "Reuse/Barcode/Symbols.h"

namespace ZRReuse {

// The level and the mask count from 0 here, and a mask of -1 takes the best.
ModuleGrid QRMatrixOf(std::span<const std::uint8_t> codewords, int version, int level, int mask);

}  // namespace ZRReuse
