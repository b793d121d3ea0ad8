// The bars and spaces that stand for the codewords of PDF417.
#pragma once

#include <cstdint>

namespace ZRReuse {

// Gives the 17 modules of a codeword in that row, the first in the highest bit.
std::uint32_t Pdf417Pattern(int codeword, int row);

}  // namespace ZRReuse
