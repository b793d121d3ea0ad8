#include "Reuse/Files/CMemoryStream.h"

#include <algorithm>
#include <cstring>

namespace zrcore {

std::size_t CMemoryStream::Read(void* destination, std::size_t count) {
  count = std::min(count, size_ - position_);
  if (count) std::memcpy(destination, block_.get() + position_, count);
  position_ += count;
  return count;
}

int CMemoryStream::Write(const void* bytes, std::size_t count) {
  if (count > capacity_ - position_ && Grow(count)) return 1;
  if (count) std::memcpy(block_.get() + position_, bytes, count);
  position_ += count;
  size_ = std::max(size_, position_);
  return 0;
}

int CMemoryStream::Seek(std::int32_t offset, Origin origin) {
  std::int64_t target = offset;
  if (origin == FromPosition) target = static_cast<std::int64_t>(position_) + offset;
  if (origin == BackFromEnd) target = static_cast<std::int64_t>(size_) - offset;
  if (target < 0) return 1;
  const auto position = static_cast<std::size_t>(target);
  if (position > capacity_ && Grow(position - size_)) return 1;
  if (position > size_) {
    std::memset(block_.get() + size_, 0, position - size_);
    size_ = position;
  }
  position_ = position;
  return 0;
}

int CMemoryStream::SetCapacity(std::size_t capacity) {
  if (capacity == 0) {
    Clear();
    return 0;
  }
  void* resized = CoTaskMemRealloc(block_.get(), capacity);
  if (!resized) return 1;
  block_.release();
  block_.reset(static_cast<std::byte*>(resized));
  capacity_ = capacity;
  size_ = std::min(size_, capacity);
  position_ = std::min(position_, size_);
  return 0;
}

// At least doubles, up to about a megabyte a step, so that many small writes move the bytes
// only a few times.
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
