// A growing stream of bytes in task memory. Always: position <= size <= capacity.
#pragma once

#include <cstdint>

#include "platform/com/memory.h"

namespace zrcore {

class CMemoryStream {
 public:
  enum Origin { FromStart, FromPosition, BackFromEnd };

  std::size_t Read(void* destination, std::size_t count);
  // The functions below return 0, or 1 with the stream unchanged: memory ran out, or the
  // position would lie before the start.
  int Write(const void* bytes, std::size_t count);
  int Seek(std::int32_t offset, Origin origin);  // beyond the end it adds zeros
  int SetCapacity(std::size_t capacity);
  void Clear() { *this = {}; }
  // The block, shrunk to the size; leaves the stream empty.
  platform::TaskMemory Detach(std::size_t& size);

  std::size_t Capacity() const { return capacity_; }
  std::size_t Size() const { return size_; }
  std::size_t Position() const { return position_; }

 private:
  int Grow(std::size_t needed);

  platform::TaskMemory block_;
  std::size_t capacity_ = 0, size_ = 0, position_ = 0;
};

}  // namespace zrcore
