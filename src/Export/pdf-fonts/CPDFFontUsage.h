// The fonts of a document, embedded or only named, and the characters that are drawn with them.
//
// Fonts that come from one file share it, whatever their size, and a simulated bold one too.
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
  // When all pages are written. Throws CZRException for a font that can't be embedded.
  void CreatePdfFonts();

  // For typefaces: the document's font that shows a glyph, or that has a name and an encoding.
  CEmbeddedFont& FontOf(const platform::FontFace& face);
  CNamedFont& FontOf(const NamedFontKey& key, const platform::FontFace& face);

 private:
  using Key = std::tuple<const platform::Typeface*, std::int16_t>;  // and the charset

  template <class T, class... Arguments>
  T& AddFont(Arguments&&... arguments);

  CPDFDocument& document_;
  const bool isEmbedded_;
  bool namesForbidden_ = false;
  std::unordered_map<const platform::Font*, const CPDFTypeface*> byFont_;
  std::map<Key, std::unique_ptr<CPDFTypeface>> typefaces_;
  std::map<const platform::FontFace*, CEmbeddedFont*> byFace_;
  std::map<NamedFontKey, CNamedFont*> byName_;
  std::vector<std::unique_ptr<CPDFFont>> fonts_;
};

}  // namespace ZRExport
