// Fonts that show signs in the places of letters. Forms take their ticks and boxes from them.
#pragma once

#include <span>
#include <string_view>

namespace platform {

struct Symbol {
  char32_t character;  // The text has this character.
  char32_t sign;       // The font shows this sign for it.
};

// Answers the signs to draw when such a font is not installed. Other families have none.
std::span<const Symbol> SymbolsOf(std::u16string_view family);

// The files of these fonts, and some texts, count their 256 characters from here.
inline constexpr char32_t kFirstSymbol = 0xF000;

}  // namespace platform
