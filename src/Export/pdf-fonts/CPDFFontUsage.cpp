#include "Export/pdf-fonts/CPDFFontUsage.h"

#include <algorithm>

#include "Export/pdf-fonts/FontSubset.h"
#include "Reuse/Messages/CZRException.h"

namespace ZRExport {
namespace {

constexpr float kWidestLetter = 0.95f;  // ems

bool IsAscii(char32_t character) { return character < 0x80; }

// Also controls, which are drawn as blanks.
bool IsBlank(const platform::CharacterGlyph& glyph, const platform::Typeface& typeface) {
  const platform::CharacterGlyph& blank = typeface.GlyphOf(u' ');
  return glyph.face == blank.face && glyph.glyph == blank.glyph;
}

class CEmbeddedTypeface : public CPDFTypeface {
 public:
  CEmbeddedTypeface(CPDFFontUsage& usage, const platform::Font& font)
      : usage_(usage), typeface_(font.Face()) {
    if (!CanEmbed(typeface_.MainFace()))
      throw ZRReuse::CZRException(26091, {font.Description().name});
  }

 private:
  CPDFCharacter Add(char32_t character) const override {
    platform::CharacterGlyph glyph = typeface_.GlyphOf(character);
    if (glyph.advance == 0 && IsBlank(glyph, typeface_)) return {};
    // Another face stood in, which can't: the sign for a missing character.
    if (!CanEmbed(*glyph.face)) glyph = {&typeface_.MainFace(), 0, glyph.advance};
    return usage_.FontOf(*glyph.face).Add(character, glyph);
  }

  CPDFFontUsage& usage_;
  const platform::Typeface& typeface_;
};

class CNamedTypeface : public CPDFTypeface {
 public:
  CNamedTypeface(CPDFFontUsage& usage, const platform::Font& font)
      : usage_(usage),
        typeface_(font.Face()),
        font_(font.Description()),
        isEastAsian_(IsOwn(u'一') || IsOwn(u'가')) {}

 private:
  bool IsOwn(char32_t character) const {
    const platform::CharacterGlyph& glyph = typeface_.GlyphOf(character);
    return glyph.face == &typeface_.MainFace() && glyph.glyph != 0;
  }

  bool IsForeign(const CharsetEncoding& encoding) const {
    return encoding.IsEastAsian() && encoding.charset != font_.charset &&
           encoding.charset != platform::DefaultGuiFont()->Description().charset;
  }

  CPDFCharacter Add(char32_t character) const override {
    const platform::CharacterGlyph& glyph = typeface_.GlyphOf(character);
    if (IsBlank(glyph, typeface_)) {
      if (glyph.advance == 0) return {};
      character = u' ';
    }
    // Symbols may stand in the private area.
    if (font_.charset == kSymbolCharset && character >> 8 == 0xF0) character &= 0xFF;
    const bool fillsSquare = !IsAscii(character) && glyph.advance > kWidestLetter;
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

  CPDFCharacter InEastAsianFont(const EncodedCharacter& encoded,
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

  CPDFCharacter InSingleByteFont(const EncodedCharacter& encoded, const std::u16string& family,
                                 const platform::Typeface& typeface, std::uint16_t width) const {
    const NamedFontKey key{family, font_.Bold(), font_.italic, &encoded.encoding};
    return usage_.FontOf(key, typeface.MainFace()).Add(encoded.bytes, width);
  }

  // The letters of an East Asian family. Under its name, a reader that lacks it lets them overlap
  // or drops them. So they come from a font that every reader has, each stretched to its width.
  CPDFCharacter InStandardFont(const EncodedCharacter& encoded, char32_t character,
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

  CPDFFontUsage& usage_;
  const platform::Typeface& typeface_;
  const platform::FontDescription& font_;
  const bool isEastAsian_;
};

}  // namespace

const CPDFTypeface& CPDFFontUsage::Of(const platform::Font* font) {
  const CPDFTypeface*& known = byFont_[font];
  if (known) return *known;
  const bool embeds = isEmbedded_ && (!namesForbidden_ || CanEmbed(font->Face().MainFace()));
  auto& typeface = typefaces_[{&font->Face(), embeds ? 0 : font->Description().charset}];
  if (!typeface && embeds) typeface = std::make_unique<CEmbeddedTypeface>(*this, *font);
  if (!typeface) typeface = std::make_unique<CNamedTypeface>(*this, *font);
  known = typeface.get();
  return *known;
}

template <class T, class... Arguments>
T& CPDFFontUsage::AddFont(Arguments&&... arguments) {
  auto font = std::make_unique<T>(document_, 'F' + std::to_string(fonts_.size() + 1),
                                  std::forward<Arguments>(arguments)...);
  T& added = *font;
  fonts_.push_back(std::move(font));
  return added;
}

CEmbeddedFont& CPDFFontUsage::FontOf(const platform::FontFace& face) {
  CEmbeddedFont*& font = byFace_[&face];
  if (!font || font->IsFull()) font = &AddFont<CEmbeddedFont>(face);
  return *font;
}

CNamedFont& CPDFFontUsage::FontOf(const NamedFontKey& key, const platform::FontFace& face) {
  CNamedFont*& font = byName_[key];
  if (!font) font = &AddFont<CNamedFont>(key, face);
  return *font;
}

void CPDFFontUsage::CreatePdfFonts() {
  for (const auto& font : fonts_) font->Write();
}

}  // namespace ZRExport
