/*
 * Finds bytes for a character by trying code pages in turn, and accepts only those that convert
 * back to the same text. The charset's own encoding comes first, then the others in table order,
 * those of the wanted look before the rest.
 */
#include "Export/pdf-fonts/CharsetEncoding.h"

#include <hpdf.h>

#include <algorithm>

#include "platform/text/characters.h"
#include "platform/text/encoding.h"

namespace ZRExport {
namespace {

// Order matters: the first entry also serves unknown charsets, and earlier ones win the search.
// Results refer to these entries, and NamedFontKey compares their addresses, so they must not be
// copied.
constexpr CharsetEncoding kEncodings[] = {
    {0, 1252},
    {134, 936, "GBKp-EUC-H", "GBK-EUC-H", HPDF_UseCNSEncodings},
    {136, 950, "ETenms-B5-H", "ETen-B5-H", HPDF_UseCNTEncodings},
    {128, 932, "90msp-RKSJ-H", "90msp-RKSJ-H", HPDF_UseJPEncodings},
    {129, 949, "KSCms-UHC-H", "KSCms-UHC-H", HPDF_UseKREncodings},
    {kSymbolCharset, 1252},
    {161, 1253},
    {162, 1254},
    {163, 1258},
    {177, 1255},
    {178, 1256},
    {186, 1257},
    {204, 1251},
    {222, 874},
    {238, 1250},
};

// Answers no bytes when readers would find another character under them, or none.
std::string BytesIn(const CharsetEncoding& encoding, std::u16string_view text) {
  std::string bytes = platform::ToBytes(text, encoding.codePage);
  // The tables that readers have for East Asian encodings are older than the euro.
  const bool isLateEuro = encoding.IsEastAsian() && text == u"€";
  // A conversion may put a similar character or a question mark in place of a missing one;
  // converting back reveals that.
  if (isLateEuro || platform::FromBytes(bytes, encoding.codePage) != text) bytes.clear();
  return bytes;
}

}  // namespace

EncodedCharacter Encode(char32_t character, std::int16_t charset, bool looksEastAsian) {
  const auto* own = std::ranges::find(kEncodings, charset, &CharsetEncoding::charset);
  // Under charset 128 a Latin letter that should not look East Asian thus starts with code page
  // 1252, not 932.
  if (own == std::end(kEncodings) || (own->IsEastAsian() && !looksEastAsian)) own = kEncodings;

  const std::u16string text = platform::TextOfCharacter(character);
  if (auto bytes = BytesIn(*own, text); !bytes.empty()) return {*own, bytes};
  for (const bool isEastAsian : {looksEastAsian, !looksEastAsian}) {
    for (const CharsetEncoding& encoding : kEncodings) {
      if (encoding.IsEastAsian() != isEastAsian) continue;
      if (auto bytes = BytesIn(encoding, text); !bytes.empty()) return {encoding, bytes};
    }
  }
  // Empty bytes tell CNamedTypeface to embed the character or, failing that, to write a question
  // mark.
  return {*own, {}};
}

}  // namespace ZRExport
