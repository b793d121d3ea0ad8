// Bytes as two upper-case hexadecimal digits.
#pragma once

#include <cstdint>
#include <string>

namespace ZRReuse {

inline std::string ByteToHexDigits(std::uint8_t byte) {
  constexpr char kDigits[] = "0123456789ABCDEF";
  return {kDigits[byte >> 4], kDigits[byte & 15]};
}

// Letters behind F go on counting (K is 20): barcode tables use them.
constexpr int HexDigitValue(char16_t digit) {
  return digit >= u'0' && digit <= u'9' ? digit - u'0' : digit - u'A' + 10;
}

}  // namespace ZRReuse
