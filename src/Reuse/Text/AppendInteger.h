// Integers as decimal digits: at the end of a text, or as a text of their own.
#pragma once

#include <charconv>
#include <concepts>
#include <string>

namespace ZRReuse {

inline void AppendInteger(std::u16string& text, std::integral auto value, int minimumDigits = 1) {
  char digits[24];
  const char* const end = std::to_chars(digits, digits + sizeof digits, value).ptr;
  for (auto length = end - digits; length < minimumDigits; ++length) text += u'0';
  text.append(static_cast<const char*>(digits), end);
}

inline std::u16string IntegerText(std::integral auto value) {
  std::u16string text;
  AppendInteger(text, value);
  return text;
}

}  // namespace ZRReuse
