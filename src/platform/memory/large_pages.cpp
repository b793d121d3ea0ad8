#include "platform/memory/large_pages.h"

#include <sys/mman.h>
#include <unistd.h>

#include <cstdint>

namespace platform {

// The advice covers every page that the block touches. Advice for a part would split its mapping,
// and the system could no longer grow the block without copying it.
void PreferLargePages(void* block, std::size_t size) {
  if (size < kLargePage) return;
  const auto start = reinterpret_cast<std::uintptr_t>(block);
  const std::uintptr_t first = start - start % static_cast<std::uintptr_t>(getpagesize());
  madvise(reinterpret_cast<void*>(first), start + size - first, MADV_HUGEPAGE);
}

}  // namespace platform
