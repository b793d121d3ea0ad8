/*
 * Converts colours to text and back, with the name table tried before hexadecimal digits in both
 * directions. System colours that are read by name pass through the fixed table here, so the
 * result doesn't depend on the machine's settings.
 */
#include "Reuse/Draw/ColorNames.h"

#include <algorithm>
#include <cstdio>

#include "Reuse/Text/HexDigits.h"
#include "enum_names.h"

namespace ZRReuse {

namespace {

// The colours are those of a desktop that nobody has changed, so that a report looks the same
// everywhere.
constexpr OLE_COLOR kSystemColors[] = {
    0xC8C8C8, 0x000000, 0xD1B499, 0xDBCDBF, 0xF0F0F0, 0xFFFFFF, 0x646464, 0x000000, 0x000000,
    0x000000, 0xB4B4B4, 0xFCF7F4, 0xABABAB, 0xD77800, 0xFFFFFF, 0xF0F0F0, 0xA0A0A0, 0x6D6D6D,
    0x000000, 0x000000, 0xFFFFFF, 0x696969, 0xE3E3E3, 0x000000, 0xE1FFFF};

}  // namespace

OLE_COLOR ResolveSystemColor(OLE_COLOR color) {
  if (!(color & 0x80000000)) return color;
  // The low byte is the index, so 0x80000005 answers the sixth entry, white. An index past the
  // table's 25 entries answers black.
  const auto index = color & 0xFF;
  return index < std::size(kSystemColors) ? kSystemColors[index] : 0;
}

std::u16string ColorToText(OLE_COLOR color) {
  const auto name = FindNameById(ZRColorNames, static_cast<std::int32_t>(color));
  // A null data pointer tells that no name was found, and the colour is written as digits.
  if (name.data()) return std::u16string(name);
  // Eight digits and the closing zero that snprintf writes. Red, 0x0000FF, becomes "000000FF".
  char digits[9];
  std::snprintf(digits, sizeof digits, "%.8X", color);
  return {digits, digits + 8};
}

std::optional<OLE_COLOR> ColorFromText(std::u16string_view text) {
  if (const auto color = FindIdByName(ZRColorNames, text)) {
    return ResolveSystemColor(static_cast<OLE_COLOR>(*color));
  }
  // Without this check an empty text would pass the loop and be read as black.
  if (text.empty()) return std::nullopt;
  std::uint64_t color = 0;
  for (const char16_t c : text) {
    const int digit = HexDigit(c);
    if (digit < 0) return std::nullopt;
    // The value stays at the limit once it is reached, so a text of any length can't overflow:
    // "123456789" answers 0xFFFFFFFF.
    color = std::min<std::uint64_t>(color * 16 + digit, 0xFFFFFFFF);
  }
  return static_cast<OLE_COLOR>(color);
}

}  // namespace ZRReuse
