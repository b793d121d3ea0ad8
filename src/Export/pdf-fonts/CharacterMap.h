// The maps that tell readers what the codes of an embedded font stand for. In both, code 1 leads to
// the first entry of the list.
#pragma once

#include <cstdint>
#include <string>
#include <vector>

namespace ZRExport {

// This map lets readers select and search texts.
std::string MapToUnicode(const std::vector<char32_t>& characters);
// This map leads to the numbers of the font's glyphs.
std::string MapToGlyphs(const std::vector<std::uint32_t>& numbers);

}  // namespace ZRExport
