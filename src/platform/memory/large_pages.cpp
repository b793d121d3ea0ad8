#include "platform/memory/large_pages.h"

#include <sys/mman.h>

#include <cstdint>

namespace platform {

void PreferLargePages(void* block, std::size_t size) {
  constexpr std::uintptr_t kLargePage = 2 << 20;
  const auto start = reinterpret_cast<std::uintptr_t>(block);
  const std::uintptr_t first = (start + kLargePage - 1) / kLargePage * kLargePage;
  const std::uintptr_t end = (start + size) / kLargePage * kLargePage;
  if (first < end) madvise(reinterpret_cast<void*>(first), end - first, MADV_HUGEPAGE);
}

}  // namespace platform
