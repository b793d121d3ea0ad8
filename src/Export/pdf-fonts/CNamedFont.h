// A font that readers of the document have themselves, or replace: it is named, and the widths
// of its characters are those that the report was laid out with.
#pragma once

#include <map>

#include "Export/pdf-fonts/CPDFFont.h"
#include "Export/pdf-fonts/CharsetEncoding.h"
#include "platform/fonts/typeface.h"

namespace ZRExport {

class CNamedFont : public CPDFFont {
 public:
  CNamedFont(CPDFDocument& document, std::string name, std::string fontName,
             const CharsetEncoding& encoding, const platform::FontFace& face)
      : CPDFFont(document, std::move(name)),
        fontName_(std::move(fontName)),
        encoding_(encoding),
        face_(face) {}

  CPDFCharacter Add(std::string_view bytes, std::uint16_t width);
  void Write() override;

 private:
  void WriteWithNumbers(const std::string& descriptor);
  void WriteWithBytes(const std::string& descriptor);

  std::string fontName_;
  const CharsetEncoding& encoding_;
  const platform::FontFace& face_;                 // that the report was measured with
  std::map<std::uint16_t, std::uint16_t> widths_;  // by code
};

}  // namespace ZRExport
