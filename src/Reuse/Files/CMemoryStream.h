// Bytes in task memory that are written piece by piece, and then handed over without a copy.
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
  // Hands the block over, shrunk to the size, and leaves the stream empty.
  platform::TaskMemory Detach(std::size_t& size);

  std::size_t Capacity() const { return capacity_; }
  std::size_t Size() const { return size_; }

 private:
  int Grow(std::size_t needed);

  platform::TaskMemory block_;
  std::size_t capacity_ = 0, size_ = 0;
};

}  // namespace zrcore
