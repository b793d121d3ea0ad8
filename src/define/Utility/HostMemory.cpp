#include "define/Utility/HostMemory.h"

#include <cstring>

#include "platform/com/object.h"

namespace ZRDefine {

std::string BytesAt(std::uint64_t address, std::int32_t size) {
  if (!address || size <= 0) return {};
  return {reinterpret_cast<const char*>(static_cast<std::uintptr_t>(address)),
          static_cast<std::size_t>(size)};
}

void GiveBytes(std::string_view bytes, std::uint64_t& address, std::int32_t& size) {
  void* const block = bytes.size() <= INT32_MAX ? CoTaskMemAlloc(bytes.size()) : nullptr;
  if (!block) throw platform::HResultError{E_OUTOFMEMORY};
  std::memcpy(block, bytes.data(), bytes.size());
  address = reinterpret_cast<std::uintptr_t>(block);
  size = static_cast<std::int32_t>(bytes.size());
}

}  // namespace ZRDefine
