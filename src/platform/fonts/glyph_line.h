// A line of text as glyphs at their true advances, spread evenly so that the line fills the
// width that was measured for it. Their shapes are not stretched by that.
#pragma once

#include <string_view>
#include <vector>

#include "platform/fonts/font.h"

namespace platform {

struct PlacedGlyph {
  const CharacterGlyph* glyph;
  double x;  // It counts from the line's start, in layout pixels.
};

struct GlyphLine {
  const Font* font;
  double widthRatio;  // The ratio narrows or widens the shapes.
  std::vector<PlacedGlyph> glyphs;

  GlyphLine(const Font* font, std::u16string_view text, double width, double widthRatio);
};

}  // namespace platform
