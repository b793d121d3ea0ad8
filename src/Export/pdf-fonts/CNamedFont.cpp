/*
 * Collects the codes drawn with a font that is not embedded, and at the end writes the
 * dictionaries that name it. Add joins a character's bytes into a code and keeps a width for it in
 * widthsByCode_. Write makes the descriptor, then a composite font for an East Asian encoding or a
 * simple TrueType font for a single-byte one. Both take their widths from that map, so every Add
 * must come before Write.
 */
#include "Export/pdf-fonts/CNamedFont.h"

#include <hpdf.h>

#include "Export/PDFHaruWrite/PdfNumbers.h"
#include "platform/text/encoding.h"

namespace ZRExport {
namespace {

// Readers know an installed font by its name in the ANSI code page, without blanks and followed by
// its style.
std::string FontNameOf(const NamedFontKey& key) {
  // Times New Roman in bold and italic becomes "TimesNewRoman,BoldItalic": one comma, then the
  // styles without a gap.
  std::string name = platform::ToBytes(key.family, 0);
  std::erase(name, ' ');
  if (key.bold || key.italic) name += ',';
  if (key.bold) name += "Bold";
  if (key.italic) name += "Italic";
  return PdfName(name);
}

// East Asian keys carry no style, since CNamedTypeface sets Embolden and Slant on the character
// instead.
int FlagsOf(const NamedFontKey& key) {
  if (key.encoding->IsEastAsian()) return kSerif | kSymbolic;
  return (key.encoding->charset == kSymbolCharset ? kSymbolic : kNonsymbolic) |
         (key.bold ? kForceBold : 0) | (key.italic ? kItalic : 0);
}

// A character that libharu has no name for is named by its code, such as "uni" and four
// hexadecimal digits.
std::string GlyphName(char16_t character) {
  const std::string name = HPDF_UnicodeToGryphName(character);
  return name == ".notdef" ? "uni" + FourHexDigits(character) : name;
}

}  // namespace

CNamedFont::CNamedFont(CPDFDocument& document, std::string name, const NamedFontKey& key,
                       const platform::FontFace& face)
    : CPDFFont(document, std::move(name)),
      fontName_(FontNameOf(key)),
      flags_(FlagsOf(key)),
      encoding_(*key.encoding),
      face_(face) {}

// The first byte becomes the high one: 0x88 0x9F gives code 0x889F. A code keeps the width it was
// first added with, and the returned character carries that one, so that pages and the width list
// agree.
CPDFCharacter CNamedFont::Add(std::string_view bytes, std::uint16_t width) {
  std::uint16_t code = 0;
  for (const unsigned char byte : bytes) code = static_cast<std::uint16_t>(code << 8 | byte);
  CPDFCharacter written{this, widthsByCode_.try_emplace(code, width).first->second};
  SetStringBytes(written, bytes);
  return written;
}

void CNamedFont::Write() {
  const std::string descriptor =
      Reference(document_.AddObject(DescriptorEntries(face_, fontName_, flags_)));
  if (encoding_.IsEastAsian()) {
    WriteEastAsian(descriptor);
  } else {
    WriteSingleByte(descriptor);
  }
}

void CNamedFont::WriteEastAsian(const std::string& descriptor) {
  const HPDF_Encoder encoder = document_.GetEncoder(encoding_.libraryName, encoding_.registration);
  const auto& collection = *static_cast<HPDF_CMapEncoderAttr>(encoder->attr);
  std::vector<NumberedWidth> widths;
  for (const auto& [code, width] : widthsByCode_) {
    // Widths are listed by glyph number, not by code. The encoding named in the file numbers its
    // Latin letters from the blank, 0x20, as 1, so "A", 0x41, is 34. They are not looked up in
    // libharu's encoder, as its form may lead to letters of half an em.
    const bool isLatin = code < 0x80;
    widths.push_back({isLatin ? code - 0x1Fu : HPDF_CMapEncoder_ToCID(encoder, code), width});
  }

  const PdfObject glyphs = document_.AddObject("/Type /Font /Subtype /CIDFontType2 /BaseFont " +
                                               fontName_ + " /FontDescriptor " + descriptor +
                                               " /W " + WidthsByNumber(std::move(widths)));
  document_.SetCharacterCollection(glyphs, collection.ordering, collection.suppliment);
  document_.SetEntries(Object, "/Type /Font /Subtype /Type0 /BaseFont " + fontName_ +
                                   " /Encoding " + PdfName(encoding_.name) + " /DescendantFonts [" +
                                   Reference(glyphs) + "]");
}

void CNamedFont::WriteSingleByte(const std::string& descriptor) {
  // The map has an entry here, because CNamedTypeface adds a character as soon as it has asked for
  // the font.
  const int first = widthsByCode_.begin()->first, last = widthsByCode_.rbegin()->first;
  std::string widths, names;
  for (int code = first; code <= last; ++code) {
    const auto known = widthsByCode_.find(static_cast<std::uint16_t>(code));
    // The list needs an entry for each code from first to last, so unused ones get 0: codes 65 and
    // 67 of width 700 give "700 0 700".
    widths += std::to_string(known == widthsByCode_.end() ? 0 : known->second) + ' ';
    // Below 0x80 the base encoding already has the right names.
    if (known == widthsByCode_.end() || code < 0x80) continue;
    const char byte = static_cast<char>(code);
    const char16_t character = platform::FromBytes({&byte, 1}, encoding_.codePage).front();
    names += std::to_string(code) + " /" + GlyphName(character) + ' ';
  }
  std::string encoding =
      " /Encoding <</BaseEncoding /WinAnsiEncoding /Differences [" + names + "]>>";
  if (encoding_.charset == kSymbolCharset) encoding.clear();  // A symbol font has its own.
  document_.SetEntries(Object, "/Type /Font /Subtype /TrueType /BaseFont " + fontName_ +
                                   " /FontDescriptor " + descriptor + " /FirstChar " +
                                   std::to_string(first) + " /LastChar " + std::to_string(last) +
                                   " /Widths [" + widths + "]" + encoding);
}

}  // namespace ZRExport
