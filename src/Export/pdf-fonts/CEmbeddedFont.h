// A font file in the document, cut down to the glyphs that are drawn.
//
// Characters are numbered as they come. Texts can be selected and searched by those numbers,
// even where two characters share a glyph.
#pragma once

#include "Export/pdf-fonts/CPDFFont.h"
#include "platform/fonts/typeface.h"

namespace ZRExport {

class CEmbeddedFont : public CPDFFont {
 public:
  CEmbeddedFont(CPDFDocument& document, std::string name, const platform::FontFace& face)
      : CPDFFont(document, std::move(name)), face_(face) {}

  bool IsFull() const { return characters_.size() == 0xFFFF; }
  CPDFCharacter Add(char32_t character, const platform::CharacterGlyph& glyph);
  void Write() override;

 private:
  const platform::FontFace& face_;
  // These three have an entry for each code. The first code is 1.
  std::vector<char32_t> characters_;
  std::vector<std::uint32_t> glyphs_;
  std::vector<std::uint16_t> widths_;
};

}  // namespace ZRExport
