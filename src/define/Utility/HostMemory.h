// Bytes that cross the interface as addresses.
#pragma once

#include <cstdint>
#include <string>
#include <string_view>

namespace ZRDefine {

// A copy of the host's bytes; empty for no address and for no size.
std::string BytesAt(std::uint64_t address, std::int32_t size);
// A copy in task memory, which the host frees. Throws E_OUTOFMEMORY.
void GiveBytes(std::string_view bytes, std::uint64_t& address, std::int32_t& size);

}  // namespace ZRDefine
