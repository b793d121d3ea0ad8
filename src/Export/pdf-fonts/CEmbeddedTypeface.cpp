#include "Export/pdf-fonts/CEmbeddedTypeface.h"

#include "Export/pdf-fonts/FontSubset.h"
#include "Reuse/Messages/CZRException.h"
#include "platform/fonts/signs.h"
#include "user_texts.h"

namespace ZRExport {

CEmbeddedTypeface::CEmbeddedTypeface(CPDFFontUsage& usage, const platform::Font& font)
    : usage_(usage), typeface_(font.Face()), family_(font.Description().name) {
  if (!CanEmbed(typeface_.MainFace())) {
    throw ZRReuse::CZRException(TextId::FontNotEmbedded, {font.Description().name});
  }
}

CPDFCharacter CEmbeddedTypeface::Add(char32_t character) const {
  platform::CharacterGlyph glyph = typeface_.GlyphOf(character);
  if (glyph.advance == 0 && IsDrawnAsBlank(glyph, typeface_)) return {};
  // When the face that stood in for the character can't be embedded, it shows as a missing one.
  if (!CanEmbed(*glyph.face)) glyph = {&typeface_.MainFace(), 0, glyph.advance};
  return usage_.FontOf(*glyph.face).Add(platform::SignOf(character, family_), glyph);
}

}  // namespace ZRExport
