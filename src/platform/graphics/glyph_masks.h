// Rendered glyphs, kept for the next time they are drawn.
#pragma once

#include <cstdint>
#include <vector>

#include "platform/fonts/typeface.h"
#include "platform/graphics/geometry.h"

namespace platform {

// How much of each pixel a glyph covers. Left and top lead from the glyph's origin to the first
// pixel, downwards and to the right.
struct GlyphMask {
  std::int32_t left = 0, top = 0, width = 0, height = 0;
  std::vector<std::uint8_t> coverage;
};

// The matrix gives the pixels of the target per em of the glyph; y counts downwards.
struct GlyphMatrix {
  float xx, yx, xy, yy;
  auto operator<=>(const GlyphMatrix&) const = default;
};

// Origins fall between pixels, in steps of 1/4.
inline constexpr int kGlyphSteps = 4;

// The mask is valid until the thread's next call.
const GlyphMask& MaskOf(const CharacterGlyph& glyph, const GlyphMatrix& matrix, int stepX,
                        int stepY);

// Renders the part of a glyph within a window, which counts from the glyph's origin. It is for
// glyphs that are too large to keep.
GlyphMask PartOfMask(const CharacterGlyph& glyph, const GlyphMatrix& matrix, const Rect& window);

}  // namespace platform
