#include "Reuse/Files/CMemoryStream.h"

#include <algorithm>
#include <cstring>

#include "platform/memory/large_pages.h"

namespace zrcore {

int CMemoryStream::Write(const void* bytes, std::size_t count) {
  if (count > capacity_ - size_ && Grow(count)) return 1;
  if (count) std::memcpy(block_.get() + size_, bytes, count);
  size_ += count;
  return 0;
}

int CMemoryStream::SetCapacity(std::size_t capacity) {
  if (capacity == 0) {
    Clear();
    return 0;
  }
  void* resized = CoTaskMemRealloc(block_.get(), capacity);
  if (!resized) return 1;
  platform::PreferLargePages(resized, capacity);
  block_.release();
  block_.reset(static_cast<std::byte*>(resized));
  capacity_ = capacity;
  size_ = std::min(size_, capacity);
  return 0;
}

// The capacity at least doubles, up to about a megabyte a step, so that many small writes move the
// bytes only a few times.
int CMemoryStream::Grow(std::size_t needed) {
  const std::size_t step = capacity_ ? std::min<std::size_t>(capacity_, 1024000) : 51200;
  return SetCapacity(capacity_ + std::max(2 * needed, step));
}

platform::TaskMemory CMemoryStream::Detach(std::size_t& size) {
  if (capacity_ > size_) SetCapacity(size_);
  size = size_;
  platform::TaskMemory block = std::move(block_);
  Clear();
  return block;
}

}  // namespace zrcore
