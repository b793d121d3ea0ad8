// The first touch of new memory costs far more than its use. Large blocks are therefore asked of
// the system in large pages.
#pragma once

#include <cstddef>

namespace platform {

inline constexpr std::size_t kLargePage = 2 << 20;

// Call it after allocating the block and before writing to it. It has no effect on a small block.
void PreferLargePages(void* block, std::size_t size);

// Reserves room for so many elements in a string or vector.
template <class Container>
void ReserveLargePages(Container& container, std::size_t count) {
  if (count <= container.capacity()) return;
  container.reserve(count);
  PreferLargePages(container.data(), container.capacity() * sizeof *container.data());
}

// Makes room for so many more elements, in a string or vector that grows piece by piece.
template <class Container>
void GrowInLargePages(Container& container, std::size_t more) {
  if (more <= container.capacity() - container.size()) return;
  Container grown;
  ReserveLargePages(grown, 2 * container.size() + more);
  grown.insert(grown.end(), container.begin(), container.end());
  container.swap(grown);
}

}  // namespace platform
