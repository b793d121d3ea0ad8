// Turns a text into the codewords of PDF417, by text, byte and numeric compaction.
#pragma once

#include <string_view>
#include <vector>

namespace ZRReuse {

// The first codeword is kept free for the number of codewords. Those of the data follow it.
std::vector<int> CompactForPdf417(std::string_view text);

}  // namespace ZRReuse
