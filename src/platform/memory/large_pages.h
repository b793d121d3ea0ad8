// The first touch of new memory costs far more than its use. Large blocks are therefore asked of
// the system in large pages.
#pragma once

#include <cstddef>

namespace platform {

// After allocating the block and before writing to it. Without effect on small ones.
void PreferLargePages(void* block, std::size_t size);

}  // namespace platform
