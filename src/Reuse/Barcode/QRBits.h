// Chooses the modes in which a QR Code holds a text, and writes the text in them.
#pragma once

#include <cstdint>
#include <string_view>
#include <vector>

namespace ZRReuse {

// Gives the bits, one in each element, with their modes and counts. The group is 0 for the versions
// 1 to 9, 1 for those up to 26, and else 2. In a GS1 text "%" separates and "%%" is "%".
std::vector<std::uint8_t> QRBitsOf(std::string_view text, int group, bool isGS1, bool isShiftJis);

}  // namespace ZRReuse
