/*
 * Sets glyphs one after another at their advances, then shares the difference from the measured
 * width equally among the gaps.
 */
#include "platform/fonts/glyph_line.h"

#include "platform/text/characters.h"

namespace platform {

GlyphLine::GlyphLine(const Font* font, std::u16string_view text, double width, double widthRatio)
    : font(font), widthRatio(widthRatio) {
  const Typeface& typeface = font->Face();
  const double em = font->EmPixels() * widthRatio;
  glyphs.reserve(text.size());
  double x = 0;
  // Counts the glyphs that advance; a mark that doesn't stays with the letter before it.
  int advancing = 0;
  for (std::size_t position = 0; position < text.size();) {
    const CharacterGlyph& glyph = typeface.GlyphOf(NextCharacter(text, position));
    glyphs.push_back({&glyph, x});
    x += glyph.advance * em;
    if (glyph.advance > 0) ++advancing;
  }
  // A single advancing glyph has no gap to widen, and the division below would be by zero.
  if (advancing < 2) return;
  const double gap = (width - x) / (advancing - 1);
  // Starting one gap back keeps the first letter at 0: with a gap of 2, three letters shift by 0,
  // 2 and 4.
  double shift = -gap;
  for (PlacedGlyph& placed : glyphs) {
    if (placed.glyph->advance > 0) shift += gap;
    placed.x += shift;
  }
}

}  // namespace platform
