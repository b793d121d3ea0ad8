// Kinds of characters, and how to walk a UTF-16 text by whole characters: a surrogate pair is one
// character, and a lone half stands for itself.
#pragma once

#include <cstddef>
#include <string>
#include <string_view>

namespace platform {

// Turns A to Z into a to z and leaves every other character as it is.
constexpr char16_t FoldAscii(char16_t c) { return c >= u'A' && c <= u'Z' ? c + 32 : c; }
constexpr bool IsAsciiLetter(char16_t c) { return FoldAscii(c) >= u'a' && FoldAscii(c) <= u'z'; }
constexpr bool IsDigit(char16_t c) { return c >= u'0' && c <= u'9'; }

// Answers the value of a hexadecimal digit, capital or small, or -1 for any other character.
constexpr int HexDigit(char16_t c) {
  if (IsDigit(c)) return c - u'0';
  return FoldAscii(c) >= u'a' && FoldAscii(c) <= u'f' ? FoldAscii(c) - u'a' + 10 : -1;
}

// White space is the blanks and breaks of every script, the ideographic blank among them.
bool IsWhiteSpace(char16_t c);
std::u16string_view Trim(std::u16string_view text);

inline bool IsHighSurrogate(char16_t unit) { return (unit & 0xFC00) == 0xD800; }
inline bool IsLowSurrogate(char16_t unit) { return (unit & 0xFC00) == 0xDC00; }

// Answers the character that begins at the position, and moves the position behind it.
inline char32_t NextCharacter(std::u16string_view text, std::size_t& position) {
  const char16_t unit = text[position++];
  if (!IsHighSurrogate(unit) || position == text.size() || !IsLowSurrogate(text[position]))
    return unit;
  return 0x10000 + ((char32_t{unit} & 0x3FF) << 10) + (text[position++] & 0x3FF);
}

// Answers where the character that ends before position begins.
inline std::size_t PreviousCharacter(std::u16string_view text, std::size_t position) {
  --position;
  const bool pair =
      position > 0 && IsLowSurrogate(text[position]) && IsHighSurrogate(text[position - 1]);
  return pair ? position - 1 : position;
}

// Answers the beginning of the text, in whole characters that take no more than this many units.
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
