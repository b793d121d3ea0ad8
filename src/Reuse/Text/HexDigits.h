// Bytes as hexadecimal digits and back.
#pragma once

#include <cstdint>
#include <string>

#include "platform/text/characters.h"

namespace ZRReuse {

using platform::HexDigit;

// Answers the two digits of the byte, in capitals.
inline std::string ByteToHexDigits(std::uint8_t byte) {
  constexpr char kDigits[] = "0123456789ABCDEF";
  return {kDigits[byte >> 4], kDigits[byte & 15]};
}

}  // namespace ZRReuse
