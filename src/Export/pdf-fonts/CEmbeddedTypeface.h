// Writes each character with the font file that layout has measured it in, and embeds that file.
#pragma once

#include "Export/pdf-fonts/CPDFFontUsage.h"

namespace ZRExport {

class CEmbeddedTypeface final : public CPDFTypeface {
 public:
  // Throws CZRException when the font can't be embedded.
  CEmbeddedTypeface(CPDFFontUsage& usage, const platform::Font& font);

 private:
  CPDFCharacter Add(char32_t character) const override;

  CPDFFontUsage& usage_;
  const platform::Typeface& typeface_;
  const std::u16string& family_;
};

}  // namespace ZRExport
