#include "Export/pdf-fonts/CPDFFontUsage.h"

#include "Export/pdf-fonts/FontSubset.h"
#include "Reuse/Utility/CZRException.h"
#include "platform/text/encoding.h"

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
        charset_(font.Description().charset),
        name_(NameOf(font.Description())) {}

 private:
  // As readers know installed fonts: in the ANSI code page, without blanks, the style behind.
  static std::string NameOf(const platform::FontDescription& font) {
    std::string name = platform::ToBytes(font.name, 0);
    std::erase(name, ' ');
    if (font.Bold() || font.italic) name += ',';
    if (font.Bold()) name += "Bold";
    if (font.italic) name += "Italic";
    return PdfName(name);
  }

  CPDFCharacter Add(char32_t character) const override {
    const platform::CharacterGlyph& glyph = typeface_.GlyphOf(character);
    if (IsBlank(glyph, typeface_)) {
      if (glyph.advance == 0) return {};
      character = u' ';
    }
    // Symbols may stand in the private area.
    if (charset_ == 2 && character >> 8 == 0xF0) character &= 0xFF;
    std::string bytes;
    const CharsetEncoding& encoding = FindEncoding(character, charset_, bytes);
    return usage_.FontOf(name_, encoding, typeface_.MainFace()).Add(bytes, WidthOf(glyph.advance));
  }

  CPDFFontUsage& usage_;
  const platform::Typeface& typeface_;
  std::int16_t charset_;
  std::string name_;
};

}  // namespace

const CPDFTypeface& CPDFFontUsage::Of(const platform::Font* font) {
  const CPDFTypeface*& known = byFont_[font];
  if (known) return *known;
  auto& typeface = typefaces_[{&font->Face(), isEmbedded_ ? 0 : font->Description().charset}];
  if (!typeface && isEmbedded_) typeface = std::make_unique<CEmbeddedTypeface>(*this, *font);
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

CNamedFont& CPDFFontUsage::FontOf(const std::string& name, const CharsetEncoding& encoding,
                                  const platform::FontFace& face) {
  CNamedFont*& font = byName_[{name, &encoding}];
  if (!font) font = &AddFont<CNamedFont>(name, encoding, face);
  return *font;
}

void CPDFFontUsage::CreatePdfFonts() {
  for (const auto& font : fonts_) font->Write();
}

}  // namespace ZRExport
