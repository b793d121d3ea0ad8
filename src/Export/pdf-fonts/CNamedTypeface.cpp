#include "Export/pdf-fonts/CNamedTypeface.h"

#include <algorithm>

#include "Export/pdf-fonts/FontSubset.h"

namespace ZRExport {
namespace {

constexpr float kEmsOfWidestLetter = 0.95f;

bool IsAscii(char32_t character) { return character < 0x80; }

}  // namespace

CNamedTypeface::CNamedTypeface(CPDFFontUsage& usage, const platform::Font& font)
    : usage_(usage),
      typeface_(font.Face()),
      font_(font.Description()),
      isEastAsian_(IsOwn(u'一') || IsOwn(u'가')) {}

bool CNamedTypeface::IsOwn(char32_t character) const {
  const platform::CharacterGlyph& glyph = typeface_.GlyphOf(character);
  return glyph.face == &typeface_.MainFace() && glyph.glyph != 0;
}

bool CNamedTypeface::IsForeign(const CharsetEncoding& encoding) const {
  return encoding.IsEastAsian() && encoding.charset != font_.charset &&
         encoding.charset != platform::DefaultGuiFont()->Description().charset;
}

CPDFCharacter CNamedTypeface::Add(char32_t character) const {
  const platform::CharacterGlyph& glyph = typeface_.GlyphOf(character);
  if (IsDrawnAsBlank(glyph, typeface_)) {
    if (glyph.advance == 0) return {};
    character = u' ';
  }
  const char32_t sign = platform::SignOf(character, font_.name);
  if (sign != character && CanEmbed(*glyph.face))
    return usage_.FontOf(*glyph.face).Add(sign, glyph);
  // Symbols may stand in the private area.
  if (font_.charset == kSymbolCharset && character >> 8 == 0xF0) character &= 0xFF;
  const bool fillsSquare = !IsAscii(character) && glyph.advance > kEmsOfWidestLetter;
  const auto encoded = Encode(character, font_.charset, isEastAsian_ && fillsSquare);
  // No name would bring a reader to a character outside the code pages, and people's names have
  // such. Nor need a reader have any font for a script that is foreign to the report.
  const bool needsFile = encoded.bytes.empty() || (IsForeign(encoded.encoding) && glyph.glyph);
  if (needsFile && CanEmbed(*glyph.face)) return usage_.FontOf(*glyph.face).Add(character, glyph);
  if (encoded.bytes.empty()) return Of(u'?');
  if (encoded.encoding.IsEastAsian()) return InEastAsianFont(encoded, glyph);
  const bool hasLatinName = std::ranges::all_of(font_.name, IsAscii);
  if (hasLatinName && (!isEastAsian_ || font_.charset == kSymbolCharset))
    return InSingleByteFont(encoded, font_.name, typeface_, WidthOf(glyph.advance));
  return InStandardFont(encoded, character, WidthOf(glyph.advance));
}

CPDFCharacter CNamedTypeface::InEastAsianFont(const EncodedCharacter& encoded,
                                              const platform::CharacterGlyph& glyph) const {
  // A Latin font that a reader has would show nothing of such a character.
  const auto& family = isEastAsian_ ? font_.name : platform::DefaultGuiFont()->Description().name;
  CPDFCharacter written =
      usage_.FontOf({.family = family, .encoding = &encoded.encoding}, *glyph.face)
          .Add(encoded.bytes, WidthOf(glyph.advance));
  // Few readers make a style of these fonts from a name.
  written.Embolden = font_.Bold();
  written.Slant = font_.italic;
  return written;
}

CPDFCharacter CNamedTypeface::InSingleByteFont(const EncodedCharacter& encoded,
                                               const std::u16string& family,
                                               const platform::Typeface& typeface,
                                               std::uint16_t width) const {
  const NamedFontKey key{family, font_.Bold(), font_.italic, &encoded.encoding};
  return usage_.FontOf(key, typeface.MainFace()).Add(encoded.bytes, width);
}

// A reader that lacks an East Asian family lets its Latin letters overlap, or drops them. So they
// come from a font that every reader has, each stretched to its width.
CPDFCharacter CNamedTypeface::InStandardFont(const EncodedCharacter& encoded, char32_t character,
                                             std::uint16_t width) const {
  const bool isFixedPitch = typeface_.GlyphOf(u'i').advance == typeface_.GlyphOf(u'W').advance;
  const std::u16string family = isFixedPitch ? u"Courier New" : u"Arial";
  const auto& standard = platform::Typeface::Get(family, font_.Bold(), font_.italic);
  CPDFCharacter written =
      InSingleByteFont(encoded, family, standard, WidthOf(standard.GlyphOf(character).advance));
  if (width == 0 || written.Width == 0) return written;
  written.Stretch = static_cast<float>(width) / written.Width;
  written.Width = width;
  return written;
}

}  // namespace ZRExport
