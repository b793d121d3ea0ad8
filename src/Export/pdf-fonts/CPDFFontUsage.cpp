#include "Export/pdf-fonts/CPDFFontUsage.h"

#include "Export/pdf-fonts/FontSubset.h"
#include "Reuse/Utility/CZRException.h"

namespace ZRExport {
namespace {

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

  CPDFCharacter Add(char32_t character) const override {
    const platform::CharacterGlyph& glyph = typeface_.GlyphOf(character);
    if (IsBlank(glyph, typeface_)) {
      if (glyph.advance == 0) return {};
      character = u' ';
    }
    // Symbols may stand in the private area.
    if (font_.charset == kSymbolCharset && character >> 8 == 0xF0) character &= 0xFF;
    const auto [encoding, bytes] = Encode(character, font_.charset, isEastAsian_);
    const std::uint16_t width = WidthOf(glyph.advance);
    if (!encoding.IsEastAsian()) {
      const NamedFontKey key{font_.name, font_.Bold(), font_.italic, &encoding};
      return usage_.FontOf(key, typeface_.MainFace()).Add(bytes, width);
    }
    // A Latin font that a reader has would show nothing of such a character.
    const auto& family = isEastAsian_ ? font_.name : platform::DefaultGuiFont()->Description().name;
    CPDFCharacter written =
        usage_.FontOf({.family = family, .encoding = &encoding}, *glyph.face).Add(bytes, width);
    // Few readers make a style of these fonts from a name.
    written.Embolden = font_.Bold();
    written.Slant = font_.italic;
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
