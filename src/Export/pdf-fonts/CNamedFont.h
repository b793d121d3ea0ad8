// A font that readers of the document have themselves, or replace: it is named, and the widths
// of its characters are those that the report was laid out with.
#pragma once

#include <map>

#include "Export/pdf-fonts/CPDFFont.h"
#include "Export/pdf-fonts/CharsetEncoding.h"
#include "platform/fonts/typeface.h"

namespace ZRExport {

struct NamedFontKey {
  std::u16string family;
  bool bold = false, italic = false;
  const CharsetEncoding* encoding = nullptr;
  auto operator<=>(const NamedFontKey&) const = default;
};

class CNamedFont : public CPDFFont {
 public:
  CNamedFont(CPDFDocument& document, std::string name, const NamedFontKey& key,
             const platform::FontFace& face);

  // The bytes are those of one character in the font's encoding.
  CPDFCharacter Add(std::string_view bytes, std::uint16_t width);
  void Write() override;

 private:
  void WriteEastAsian(const std::string& descriptor);
  void WriteSingleByte(const std::string& descriptor);

  const std::string fontName_;
  const int flags_;
  const CharsetEncoding& encoding_;
  const platform::FontFace& face_;  // The report was measured with this one.
  std::map<std::uint16_t, std::uint16_t> widthsByCode_;
};

}  // namespace ZRExport
