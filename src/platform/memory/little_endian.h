// Numbers in the bytes of a file, the lowest byte first.
#pragma once

#include <cstdint>
#include <string>
#include <string_view>

namespace platform {

// Reads a number of up to four bytes. Bytes beyond the end count as 0, so that a file which is cut
// off shows what it has.
inline std::uint32_t LittleEndian(std::string_view bytes, std::size_t position, int size) {
  std::uint32_t value = 0;
  for (int i = 0; i < size; ++i)
    if (position + i < bytes.size())
      value |= std::uint32_t{static_cast<std::uint8_t>(bytes[position + i])} << 8 * i;
  return value;
}

inline void AppendLittleEndian(std::string& bytes, std::uint64_t value, int size) {
  for (int i = 0; i < size; ++i) bytes.push_back(static_cast<char>(value >> 8 * i));
}

}  // namespace platform
