/*
 * Holds what the fonts of a document share when they are written: widths in thousandths, escaped
 * string bytes, the compact width list and the descriptor. Widths pass through WidthOf while
 * characters are added, and the list and descriptor are made from the collected data at the end.
 */
#include "Export/pdf-fonts/CPDFFont.h"

#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_TRUETYPE_TABLES_H

#include <algorithm>
#include <cmath>

#include "platform/fonts/typeface.h"

namespace ZRExport {

// Half an em gives 500. The clamp comes before the cast, which is undefined for a float out of
// range.
std::uint16_t WidthOf(float ems) {
  return static_cast<std::uint16_t>(std::clamp(std::round(ems * 1000), 0.0f, 65535.0f));
}

void SetStringBytes(CPDFCharacter& character, std::string_view bytes) {
  // Two bytes, both escaped, just fill the four places of Bytes. Length must be 0 at the start, as
  // bytes are appended.
  for (char byte : bytes.substr(0, 2)) {
    // A bare carriage return would be read as a line feed.
    if (byte == '(' || byte == ')' || byte == '\\' || byte == '\r')
      character.Bytes[character.Length++] = '\\';
    character.Bytes[character.Length++] = byte == '\r' ? 'r' : byte;
  }
}

// Sorting lets neighbours share a run: 7, 1 and 2 become a run from 1 and a run from 7. Of several
// entries with one number, the first after sorting counts.
std::string WidthsByNumber(std::vector<NumberedWidth> widths) {
  std::ranges::sort(widths, {}, &NumberedWidth::number);
  std::string text = "[";
  std::uint32_t next = 0;
  bool isOpen = false;
  for (const auto& [number, width] : widths) {
    if (isOpen && number < next) continue;  // Two characters may share a number.
    if (!isOpen || number != next) {
      text += (isOpen ? "] " : "") + std::to_string(number) + " [";
      isOpen = true;
    }
    text += std::to_string(width) + ' ';
    next = number + 1;
  }
  return text + (isOpen ? "]]" : "]");
}

std::string DescriptorEntries(const platform::FontFace& face, const std::string& name, int flags) {
  const platform::FontLock lock;
  const FT_Face font = face.FreeType();
  // With 2048 units to the em, 1434 units give 700.
  const auto inThousandths = [&](FT_Long units) {
    return std::to_string(units * 1000 / font->units_per_EM) + ' ';
  };
  const auto* const metrics = static_cast<const TT_OS2*>(FT_Get_Sfnt_Table(font, FT_SFNT_OS2));
  const auto* const post = static_cast<const TT_Postscript*>(FT_Get_Sfnt_Table(font, FT_SFNT_POST));
  // The table has this height only from version 2 on; otherwise the ascender stands in.
  const FT_Long capHeight =
      metrics && metrics->version > 1 && metrics->sCapHeight ? metrics->sCapHeight : font->ascender;
  // The stem width is estimated from this: weight 400 gives 38 + 50 = 88, and 700 gives 166.
  const double weight = metrics ? metrics->usWeightClass : 400;
  if (FT_IS_FIXED_WIDTH(font)) flags |= kFixedPitch;

  return "/Type /FontDescriptor /FontName " + name + " /Flags " + std::to_string(flags) +
         " /FontBBox [" + inThousandths(font->bbox.xMin) + inThousandths(font->bbox.yMin) +
         inThousandths(font->bbox.xMax) + inThousandths(font->bbox.yMax) + "] /ItalicAngle " +
         std::to_string(post ? post->italicAngle >> 16 : 0) + " /Ascent " +
         inThousandths(font->ascender) + "/Descent " + inThousandths(font->descender) +
         "/CapHeight " + inThousandths(capHeight) + "/StemV " +
         std::to_string(std::lround(std::pow(weight / 65, 2)) + 50);
}

}  // namespace ZRExport
