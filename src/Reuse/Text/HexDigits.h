// Hexadecimal digits.
#pragma once

#include <cstdint>
#include <string>

namespace ZRReuse {

// Two capital ones.
inline std::string ByteToHexDigits(std::uint8_t byte) {
  constexpr char kDigits[] = "0123456789ABCDEF";
  return {kDigits[byte >> 4], kDigits[byte & 15]};
}

// Capital or small; -1 for what is no digit.
constexpr int HexDigit(char16_t c) {
  if (c >= u'0' && c <= u'9') return c - u'0';
  const char16_t letter = c | 0x20;
  return letter >= u'a' && letter <= u'f' ? letter - u'a' + 10 : -1;
}

// Letters behind F go on counting (K is 20): barcode tables use them.
constexpr int HexDigitValue(char16_t digit) {
  return digit >= u'0' && digit <= u'9' ? digit - u'0' : digit - u'A' + 10;
}

}  // namespace ZRReuse
