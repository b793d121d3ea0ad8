// A font of a PDF document. It collects the characters drawn with it and is written when all
// pages are there.
#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "Export/PDFHaruWrite/CPDFDocument.h"
#include "Export/pdf-fonts/CPDFTypeface.h"

namespace ZRExport {

class CPDFFont {
 public:
  CPDFFont(CPDFDocument& document, std::string name)
      : Name(std::move(name)), Object(document.AddObject()), document_(document) {}
  CPDFFont(const CPDFFont&) = delete;
  CPDFFont& operator=(const CPDFFont&) = delete;
  virtual ~CPDFFont() = default;

  const std::string Name;  // Pages call the font by this name.
  const PdfObject Object;

  virtual void Write() = 0;

 protected:
  CPDFDocument& document_;
};

// Answers the width in thousandths of an em, as fonts list it.
std::uint16_t WidthOf(float ems);

// Gives the character its one or two bytes, escaped as between the brackets of a string.
void SetStringBytes(CPDFCharacter& character, std::string_view bytes);

struct NumberedWidth {
  std::uint32_t number;
  std::uint16_t width;
};
// Answers the list of widths of a font with numbered characters, such as "[1 [500 500] 7 [250]]".
std::string WidthsByNumber(std::vector<NumberedWidth> widths);

// These are the flags of a font descriptor.
enum : int {
  kFixedPitch = 1,
  kSerif = 2,
  kSymbolic = 4,
  kNonsymbolic = 32,
  kItalic = 64,
  kForceBold = 1 << 18,
};
// Answers the entries that describe the font's look to readers.
std::string DescriptorEntries(const platform::FontFace& face, const std::string& name, int flags);

}  // namespace ZRExport
