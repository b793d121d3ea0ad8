// Fonts that show signs in the places of letters. Forms take their ticks and boxes from them.
#pragma once

#include <span>
#include <string_view>

namespace platform {

struct Symbol {
  char32_t character;  // of the text
  char32_t sign;       // that the font shows for it
};

// What to draw when such a font is not installed; nothing for other families.
std::span<const Symbol> SymbolsOf(std::u16string_view family);

// The files of these fonts, and some texts, count their 256 characters from here.
inline constexpr char32_t kFirstSymbol = 0xF000;

}  // namespace platform
