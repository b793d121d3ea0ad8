/*
 * Puts a font into a PDF as a composite font with only the glyphs that were added. Add gives each
 * character the next two-byte code and records its glyph and width at the same place in three
 * lists, which must grow together. Write then cuts the subset and ties the codes to glyphs, widths
 * and Unicode, so it has to run after the last Add.
 */
#include "Export/pdf-fonts/CEmbeddedFont.h"

#include <ft2build.h>
#include FT_FREETYPE_H

#include "Export/pdf-fonts/CharacterMap.h"
#include "Export/pdf-fonts/FontSubset.h"

namespace ZRExport {
namespace {

// Answers six letters that differ from font to font and with the characters. Readers take subsets
// of one name for the same, also when documents are joined.
std::string SubsetTag(const std::string& name, const std::vector<char32_t>& characters) {
  // The hash depends on the order of the characters as well. The loop then takes its lowest digits
  // in base 26: a hash of 27 would give BBAAAA.
  auto hash = static_cast<std::uint32_t>(std::hash<std::string>{}(name));
  for (const char32_t character : characters) hash = (hash ^ character) * 16777619;
  std::string tag;
  for (int i = 0; i < 6; ++i, hash /= 26) tag += static_cast<char>('A' + hash % 26);
  return tag;
}

// A font may lack a PostScript name, and then its family name serves. The string belongs to
// FreeType, so it is copied while the lock is still held.
std::string NameOf(const platform::FontFace& face) {
  const platform::FontLock lock;
  const char* const name = FT_Get_Postscript_Name(face.FreeType());
  return name ? name : face.FreeType()->family_name;
}

}  // namespace

// Every call takes a new code, even for a character added before. Callers have to check IsFull
// first, because the code after 0xFFFF would no longer fit into two bytes.
CPDFCharacter CEmbeddedFont::Add(char32_t character, const platform::CharacterGlyph& glyph) {
  CPDFCharacter written{this, WidthOf(glyph.advance), glyph.embolden, glyph.slant};
  characters_.push_back(character);
  glyphs_.push_back(glyph.glyph);
  widths_.push_back(written.Width);
  // Taken after the push, so it counts from 1. The high byte goes first: the 258th character has
  // the code 0x0102 and the bytes 1 and 2.
  const std::size_t code = characters_.size();
  const char bytes[] = {static_cast<char>(code >> 8), static_cast<char>(code)};
  SetStringBytes(written, {bytes, 2});
  return written;
}

void CEmbeddedFont::Write() {
  const FontSubset subset(face_, glyphs_);
  const std::string name = PdfName(SubsetTag(Name, characters_) + '+' + NameOf(face_));

  const std::string length = "/Length1 " + std::to_string(subset.Bytes.size());
  const PdfObject file =
      document_.AddStream(subset.Bytes, subset.HasCffOutlines ? "/Subtype /CIDFontType0C" : length);
  const PdfObject descriptor = document_.AddObject(
      DescriptorEntries(face_, name, kSymbolic) +
      (subset.HasCffOutlines ? " /FontFile3 " : " /FontFile2 ") + Reference(file));

  // Readers get from a code to its glyph through the font's encoding when the outlines are CFF, and
  // through a map of its own when they are TrueType.
  std::string encoding = "/Identity-H", glyphMap;
  // Widths are listed by the number that the encoding yields for a code. With CFF outlines that is
  // the glyph's number in the subset, while with TrueType it is the code itself, i + 1.
  std::vector<NumberedWidth> widths;
  if (subset.HasCffOutlines) {
    const PdfObject map =
        document_.AddStream(MapToGlyphs(subset.Numbers), "/Type /CMap /CMapName /Codes");
    document_.SetCharacterCollection(map, "Identity", 0);
    encoding = Reference(map);
    for (std::size_t i = 0; i < widths_.size(); ++i)
      widths.push_back({subset.Numbers[i], widths_[i]});
  } else {
    // The map has two bytes for each number from 0, high byte first. No character has the code 0,
    // so a zero entry fills its place and code 3 is found at bytes 6 and 7.
    std::string numbers(2, '\0');
    for (std::size_t i = 0; i < widths_.size(); ++i) {
      numbers += static_cast<char>(subset.Numbers[i] >> 8);
      numbers += static_cast<char>(subset.Numbers[i]);
      widths.push_back({static_cast<std::uint32_t>(i + 1), widths_[i]});
    }
    glyphMap = " /CIDToGIDMap " + Reference(document_.AddStream(numbers));
  }

  const PdfObject glyphs =
      document_.AddObject(std::string("/Type /Font /Subtype ") +
                          (subset.HasCffOutlines ? "/CIDFontType0" : "/CIDFontType2") +
                          " /BaseFont " + name + " /FontDescriptor " + Reference(descriptor) +
                          " /W " + WidthsByNumber(std::move(widths)) + glyphMap);
  document_.SetCharacterCollection(glyphs, "Identity", 0);
  // Texts refer to the font by Object, which gets its entries only now that all characters are
  // known. ToUnicode leads from the codes back to the characters, for searching and copying.
  document_.SetEntries(Object, "/Type /Font /Subtype /Type0 /BaseFont " + name + " /Encoding " +
                                   encoding + " /DescendantFonts [" + Reference(glyphs) +
                                   "] /ToUnicode " +
                                   Reference(document_.AddStream(MapToUnicode(characters_))));
}

}  // namespace ZRExport
