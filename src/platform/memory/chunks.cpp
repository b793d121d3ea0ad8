/*
 * Copies each piece behind the last and begins a new chunk when one doesn't fit. Answers share
 * ownership of their chunk, so replacing chunk_ leaves earlier pieces valid.
 */
#include "platform/memory/chunks.h"

#include <algorithm>
#include <cstdlib>
#include <new>

#include "platform/memory/large_pages.h"

namespace platform {

ChunkBytes Chunks::Store(std::string_view bytes) {
  if (size_ - used_ < bytes.size()) {
    constexpr std::size_t kLargest = 8 << 20;
    size_ = std::max(bytes.size(), std::min(2 * size_, kLargest));
    // A chunk that begins and ends with a large page needs no small ones.
    const std::size_t unit = size_ > kLargePage / 2 ? kLargePage : alignof(std::max_align_t);
    // aligned_alloc wants a multiple of the alignment: 3 MiB becomes 4 MiB.
    size_ = (size_ + unit - 1) / unit * unit;
    chunk_.reset(static_cast<char*>(std::aligned_alloc(unit, size_)), &std::free);
    if (!chunk_) throw std::bad_alloc();
    PreferLargePages(chunk_.get(), size_);
    used_ = 0;
  }
  char* const start = chunk_.get() + used_;
  std::ranges::copy(bytes, start);
  used_ += bytes.size();
  return {{start, bytes.size()}, chunk_};
}

}  // namespace platform
