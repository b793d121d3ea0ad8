// The streams that lead from the codes of an embedded font's texts to something else.
#pragma once

#include <cstdint>
#include <string>
#include <vector>

namespace ZRExport {

// To Unicode characters, so that texts can be selected and searched. Code 1 leads to the first.
std::string MapToUnicode(const std::vector<char32_t>& characters);
// To the numbers of a font's glyphs.
std::string MapToGlyphs(const std::vector<std::uint32_t>& numbers);

}  // namespace ZRExport
