// Numbers in the bytes of a file, the highest byte first.
#pragma once

#include <cstdint>
#include <string_view>

namespace platform {

// Reads a number of up to four bytes. Bytes beyond the end count as 0.
inline std::uint32_t BigEndian(std::string_view bytes, std::size_t position, int size) {
  std::uint32_t value = 0;
  for (int i = 0; i < size; ++i)
    value = value << 8 | (position + i < bytes.size() ? std::uint8_t(bytes[position + i]) : 0u);
  return value;
}

}  // namespace platform
