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

// Tells whether the font has outlines that PDF takes, and its maker permits embedding a part of it.
bool CanEmbed(const platform::FontFace& face);

struct FontSubset {
  // Takes glyphs of a face that can be embedded. Throws CZRException, naming the font, when its
  // file is damaged or memory is short.
  FontSubset(const platform::FontFace& face, std::span<const std::uint32_t> glyphs);

  bool HasCffOutlines = false;
  std::string Bytes;  // This is a font file, or with CFF outlines only their table.
  // A PDF document knows the glyphs by these numbers. They stand in the order of the glyphs.
  std::vector<std::uint32_t> Numbers;
};

}  // namespace ZRExport
