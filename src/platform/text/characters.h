// Walks a UTF-16 text by whole characters: a surrogate pair is one, a lone half stands for
// itself.
#pragma once

#include <cstddef>
#include <string>
#include <string_view>

namespace platform {

inline bool IsHighSurrogate(char16_t unit) { return (unit & 0xFC00) == 0xD800; }
inline bool IsLowSurrogate(char16_t unit) { return (unit & 0xFC00) == 0xDC00; }

// The character that begins at position, which moves behind it.
inline char32_t NextCharacter(std::u16string_view text, std::size_t& position) {
  const char16_t unit = text[position++];
  if (!IsHighSurrogate(unit) || position == text.size() || !IsLowSurrogate(text[position]))
    return unit;
  return 0x10000 + ((char32_t{unit} & 0x3FF) << 10) + (text[position++] & 0x3FF);
}

// Where the character that ends before position begins.
inline std::size_t PreviousCharacter(std::u16string_view text, std::size_t position) {
  --position;
  const bool pair =
      position > 0 && IsLowSurrogate(text[position]) && IsHighSurrogate(text[position - 1]);
  return pair ? position - 1 : position;
}

// The beginning of the text, in whole characters that take no more than this many units.
inline std::u16string_view FirstUnits(std::u16string_view text, std::size_t count) {
  return text.size() <= count ? text : text.substr(0, PreviousCharacter(text, count + 1));
}

inline std::u16string TextOfCharacter(char32_t character) {
  if (character < 0x10000) return {static_cast<char16_t>(character)};
  return {static_cast<char16_t>(0xD7C0 + (character >> 10)),
          static_cast<char16_t>(0xDC00 + (character & 0x3FF))};
}

inline std::size_t CountCharacters(std::u16string_view text) {
  std::size_t count = 0;
  for (std::size_t position = 0; position < text.size(); ++count) NextCharacter(text, position);
  return count;
}

}  // namespace platform
