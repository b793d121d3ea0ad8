// Bytes that cross the interface as addresses.
#pragma once

#include <cstdint>
#include <string>
#include <string_view>

namespace ZRDefine {

// A copy of the host's bytes; empty for no address and for no size.
std::string BytesAt(std::uint64_t address, std::int32_t size);
// A text as it lies in memory, two bytes a character.
inline std::string_view BytesOfText(std::u16string_view text) {
  return {reinterpret_cast<const char*>(text.data()), text.size() * 2};
}
// A copy in task memory, which the host frees. Throws E_OUTOFMEMORY.
void GiveBytes(std::string_view bytes, std::uint64_t& address, std::int32_t& size);

}  // namespace ZRDefine
