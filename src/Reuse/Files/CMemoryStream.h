// A growing stream of bytes in task memory. Always: position <= size <= capacity.
#pragma once

#include <cstdint>

#include "platform/com/memory.h"

namespace zrcore {

class CMemoryStream {
 public:
  // These two answer 0, or 1 when memory has run out. The stream is then unchanged.
  int Write(const void* bytes, std::size_t count);
  int SetCapacity(std::size_t capacity);
  void Clear() { *this = {}; }
  // The block, shrunk to the size; leaves the stream empty.
  platform::TaskMemory Detach(std::size_t& size);

  std::size_t Capacity() const { return capacity_; }
  std::size_t Size() const { return size_; }

 private:
  int Grow(std::size_t needed);

  platform::TaskMemory block_;
  std::size_t capacity_ = 0, size_ = 0;
};

}  // namespace zrcore
