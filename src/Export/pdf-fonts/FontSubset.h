// The part of a font file that shows some of its glyphs.
#pragma once

#include <cstdint>
#include <span>
#include <string>
#include <vector>

namespace platform {
class FontFace;
}

namespace ZRExport {

// By its form and by what its maker permits.
bool CanEmbed(const platform::FontFace& face);

struct FontSubset {
  // Takes glyphs of a face that can be embedded. Throws CZRException, naming the font, when its
  // file is damaged or memory is short.
  FontSubset(const platform::FontFace& face, std::span<const std::uint32_t> glyphs);

  bool HasCffOutlines = false;
  std::string Bytes;                   // a font file, or its CFF table alone
  std::vector<std::uint32_t> Numbers;  // by which a PDF document knows the glyphs, in their order
};

}  // namespace ZRExport
