// Bytes that cross the interface as addresses.
#pragma once

#include <cstdint>
#include <string>
#include <string_view>

namespace ZRDefine {

// Copies the host's bytes. The copy is empty when the address is 0 or the size not positive.
std::string BytesAt(std::uint64_t address, std::int32_t size);
// Views a text as it lies in memory, with two bytes for each unit.
inline std::string_view BytesOfText(std::u16string_view text) {
  return {reinterpret_cast<const char*>(text.data()), text.size() * 2};
}
// Copies the bytes into task memory, which the host frees. It throws E_OUTOFMEMORY.
void GiveBytes(std::string_view bytes, std::uint64_t& address, std::int32_t& size);

}  // namespace ZRDefine
