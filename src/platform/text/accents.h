// Accents that follow their letter as characters of their own: file names from a Mac have ü as u
// and U+0308. Fonts draw such an accent beside the letter, so a text is shown with the two joined.
#pragma once

#include <algorithm>
#include <cstdint>
#include <cstring>
#include <string>
#include <string_view>

namespace platform {

// Answers whether the character may follow a letter that it belongs to: as an accent, as a part of
// a Korean syllable or as a mark of Japanese.
constexpr bool IsLooseAccent(char16_t c) {
  if (c < 0x300 || c > 0x309A) return false;
  return c < 0x370 || (c >= 0x1161 && c < 0x11C3) || c >= 0x3099;
}

inline bool HasLooseAccents(std::u16string_view text) {
  // Most texts are Latin letters and digits. Looking at four at a time is the quickest way to tell.
  std::uint64_t bits = 0;
  std::size_t next = 0;
  for (; next + 4 <= text.size(); next += 4) {
    std::uint64_t four;
    std::memcpy(&four, text.data() + next, sizeof four);
    bits |= four;
  }
  for (; next < text.size(); ++next) bits |= text[next];
  return bits & 0xFE00'FE00'FE00'FE00 && std::ranges::any_of(text, IsLooseAccent);
}

// Joins what has a common character, and keeps everything else.
std::u16string JoinAccents(std::u16string_view text);

}  // namespace platform
