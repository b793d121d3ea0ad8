/*
 * Builds the text of two character maps from lists whose positions give the codes. MapText writes
 * the common frame and the blocks, while its callers supply the kind of entry and a function that
 * formats each target.
 */
#include "Export/pdf-fonts/CharacterMap.h"

#include <algorithm>

#include "Export/PDFHaruWrite/PdfNumbers.h"
#include "platform/text/characters.h"

namespace ZRExport {
namespace {

// The CMap format allows no more entries between one begin and end.
constexpr std::size_t kMostInBlock = 100;

std::string Hex(std::u16string_view units) {
  std::string digits = "<";
  for (const char16_t unit : units) digits += FourHexDigits(unit);
  return digits + '>';
}

// Writes a map with a line for each code, in blocks of the allowed length.
template <class Target>
std::string MapText(const std::string& name, const char* type, const std::string& kind,
                    std::size_t count, Target target) {
  std::string text =
      "/CIDInit /ProcSet findresource begin\n12 dict begin\nbegincmap\n"
      "/CIDSystemInfo <</Registry (Adobe) /Ordering (Identity) /Supplement 0>> def\n"
      "/CMapName /" +
      name + " def\n/CMapType " + type +
      " def\n"
      "1 begincodespacerange\n<0000> <FFFF>\nendcodespacerange\n";
  // With 250 entries the blocks have 100, 100 and 50; an empty list gets none.
  for (std::size_t start = 0; start < count; start += kMostInBlock) {
    const std::size_t end = std::min(count, start + kMostInBlock);
    text += std::to_string(end - start) + " begin" + kind + '\n';
    // Codes have 16 bits, so the list may have at most 65535 entries before they start again at 0.
    for (std::size_t i = start; i < end; ++i)
      text += Hex(std::u16string(1, static_cast<char16_t>(i + 1))) + ' ' + target(i) + '\n';
    text += "end" + kind + '\n';
  }
  return text + "endcmap\nCMapName currentdict /CMap defineresource pop\nend\nend\n";
}

}  // namespace

std::string MapToUnicode(const std::vector<char32_t>& characters) {
  // A character beyond U+FFFF becomes two UTF-16 units within one pair of brackets: U+1F600 is
  // written as <D83DDE00>.
  return MapText("Adobe-Identity-UCS", "2", "bfchar", characters.size(),
                 [&](std::size_t i) { return Hex(platform::TextOfCharacter(characters[i])); });
}

std::string MapToGlyphs(const std::vector<std::uint32_t>& numbers) {
  return MapText("Codes", "1", "cidchar", numbers.size(),
                 [&](std::size_t i) { return std::to_string(numbers[i]); });
}

}  // namespace ZRExport
