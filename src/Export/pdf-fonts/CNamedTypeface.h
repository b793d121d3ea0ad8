// Writes characters in fonts that the document only names, and that its reader has or replaces.
// Only a character that no reader could find that way is embedded.
#pragma once

#include "Export/pdf-fonts/CPDFFontUsage.h"

namespace ZRExport {

class CNamedTypeface final : public CPDFTypeface {
 public:
  CNamedTypeface(CPDFFontUsage& usage, const platform::Font& font);

 private:
  CPDFCharacter Add(char32_t character) const override;

  // Tells whether the font has the character itself, without another face standing in.
  bool IsOwn(char32_t character) const;
  // Tells whether the encoding is that of an East Asian script other than the report's.
  bool IsForeign(const CharsetEncoding& encoding) const;

  CPDFCharacter InEastAsianFont(const EncodedCharacter& encoded,
                                const platform::CharacterGlyph& glyph) const;
  CPDFCharacter InSingleByteFont(const EncodedCharacter& encoded, const std::u16string& family,
                                 const platform::Typeface& typeface, std::uint16_t width) const;
  CPDFCharacter InStandardFont(const EncodedCharacter& encoded, char32_t character,
                               std::uint16_t width) const;

  CPDFFontUsage& usage_;
  const platform::Typeface& typeface_;
  const platform::FontDescription& font_;
  const bool isEastAsian_;
};

}  // namespace ZRExport
