// The fonts of a document, embedded or only named, and the characters that are drawn with them.
//
// Each font of the report gets a CPDFTypeface, which adds a character to a CPDFFont of the document
// when it is first drawn. At the end those fonts are written, and each embedded file is cut down to
// what was drawn with it. Fonts of the report that come from one file share it, whatever their size
// and their simulated style.
#pragma once

#include <map>
#include <string>
#include <tuple>
#include <unordered_map>

#include "Export/pdf-fonts/CEmbeddedFont.h"
#include "Export/pdf-fonts/CNamedFont.h"
#include "platform/fonts/font.h"

namespace ZRExport {

class CPDFFontUsage {
 public:
  CPDFFontUsage(CPDFDocument& document, bool embedded)
      : document_(document), isEmbedded_(embedded) {}

  // From now on a font that forbids embedding is named in the document, and is no failure.
  void NameForbiddenFonts() { namesForbidden_ = true; }

  const CPDFTypeface& Of(const platform::Font* font);
  // Writes the fonts when all pages are drawn. Throws CZRException for one that can't be embedded.
  void CreatePdfFonts();

  // Typefaces ask here for the document's font that embeds a face, or that has a name and an
  // encoding.
  CEmbeddedFont& FontOf(const platform::FontFace& face);
  CNamedFont& FontOf(const NamedFontKey& key, const platform::FontFace& face);

 private:
  using TypefaceAndCharset = std::tuple<const platform::Typeface*, std::int16_t>;

  template <class T, class... Arguments>
  T& AddFont(Arguments&&... arguments);

  CPDFDocument& document_;
  const bool isEmbedded_;
  bool namesForbidden_ = false;
  std::unordered_map<const platform::Font*, const CPDFTypeface*> byFont_;
  std::map<TypefaceAndCharset, std::unique_ptr<CPDFTypeface>> typefaces_;
  std::map<const platform::FontFace*, CEmbeddedFont*> byFace_;
  std::map<NamedFontKey, CNamedFont*> byName_;
  std::vector<std::unique_ptr<CPDFFont>> fonts_;
};

}  // namespace ZRExport
