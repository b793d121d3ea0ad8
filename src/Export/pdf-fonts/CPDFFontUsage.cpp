/*
 * Decides for each font of the report whether it is embedded or named, and owns the typefaces and
 * document fonts that follow from this. Typefaces call back into FontOf while characters are first
 * drawn, and CreatePdfFonts then writes what fonts_ has gathered.
 */
#include "Export/pdf-fonts/CPDFFontUsage.h"

#include "Export/pdf-fonts/CEmbeddedTypeface.h"
#include "Export/pdf-fonts/CNamedTypeface.h"
#include "Export/pdf-fonts/FontSubset.h"

namespace ZRExport {

const CPDFTypeface& CPDFFontUsage::Of(const platform::Font* font) {
  const CPDFTypeface*& known = byFont_[font];
  if (known) return *known;
  const bool embeds = isEmbedded_ && (!namesForbidden_ || CanEmbed(font->Face().MainFace()));
  // The charset matters only to named fonts, so embedded ones share a typeface under 0.
  auto& typeface = typefaces_[{&font->Face(), embeds ? 0 : font->Description().charset}];
  // If this throws, both map entries stay null, and a later call tries again.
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
  // A full font is replaced only in the map. It stays in fonts_, so characters already drawn with
  // it remain valid and it is still written.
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
