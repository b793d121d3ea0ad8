#include "platform/memory/chunks.h"

#include <algorithm>

#include "platform/memory/large_pages.h"

namespace platform {

ChunkBytes Chunks::Store(std::string_view bytes) {
  if (size_ - used_ < bytes.size()) {
    constexpr std::size_t kLargest = 8 << 20;
    size_ = std::max(bytes.size(), std::min(2 * size_, kLargest));
    chunk_.reset(new char[size_]);
    PreferLargePages(chunk_.get(), size_);
    used_ = 0;
  }
  char* const start = chunk_.get() + used_;
  std::ranges::copy(bytes, start);
  used_ += bytes.size();
  return {{start, bytes.size()}, chunk_};
}

}  // namespace platform
