// What readers see of texts in fonts of symbols, which show signs in the places of letters.
#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "platform/fonts/symbol_fonts.h"

namespace platform {

inline constexpr std::int16_t kSymbolCharset = 2;  // The descriptions of these fonts have it.

// Answers the sign for the character. One without a sign, or in another font, is itself.
char32_t SignOf(char32_t character, std::span<const Symbol> symbols);
inline char32_t SignOf(char32_t character, std::u16string_view family) {
  return SignOf(character, SymbolsOf(family));
}
std::u16string WithSigns(std::u16string_view text, std::u16string_view family);

}  // namespace platform
