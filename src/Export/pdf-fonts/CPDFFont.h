// A font of a PDF document. It collects the characters drawn with it and is written when all
// pages are there.
#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "Export/PDFHaruWrite/CPDFDocument.h"
#include "Export/pdf-fonts/CPDFTypeface.h"

namespace platform {
class FontFace;
}

namespace ZRExport {

class CPDFFont {
 public:
  CPDFFont(CPDFDocument& document, std::string name)
      : Name(std::move(name)), Object(document.AddObject()), document_(document) {}
  CPDFFont(const CPDFFont&) = delete;
  CPDFFont& operator=(const CPDFFont&) = delete;
  virtual ~CPDFFont() = default;

  const std::string Name;  // among the resources of pages
  const PdfObject Object;

  virtual void Write() = 0;

 protected:
  CPDFDocument& document_;
};

// The width of an advance, as fonts list it.
std::uint16_t WidthOf(float ems);

// The bytes as they stand between the brackets of a string.
void SetStringBytes(CPDFCharacter& character, std::string_view bytes);

// What a font says of widths by character numbers: "[1 [500 500] 7 [250]]".
struct NumberedWidth {
  std::uint32_t number;
  std::uint16_t width;
};
std::string WidthsByNumber(std::vector<NumberedWidth> widths);

// The entries that describe a font's look to readers.
enum : int {
  kFixedPitch = 1,
  kSerif = 2,
  kSymbolic = 4,
  kNonsymbolic = 32,
  kItalic = 64,
  kForceBold = 1 << 18,
};
std::string DescriptorEntries(const platform::FontFace& face, const std::string& name, int flags);

}  // namespace ZRExport
