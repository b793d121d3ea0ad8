// Bytes in task memory, which can be handed across interfaces. An export leaves its files here,
// one part each.
#pragma once

#include <string_view>
#include <vector>

#include "platform/com/memory.h"

namespace ZRReuse {

class CTaskMemBuffer {
 public:
  // Both throw CZRException when memory runs out.
  void Append(std::string_view part);
  void Assign(std::string_view bytes);  // The bytes replace all parts.
  void Attach(platform::TaskMemory block, std::size_t size);
  // Hands the block over and leaves the buffer empty.
  platform::TaskMemory Detach(std::size_t& size);

  std::string_view Bytes() const { return {reinterpret_cast<const char*>(block_.get()), size_}; }
  // Only Append makes parts. Without any, all bytes are one file.
  const std::vector<std::size_t>& PartLengths() const { return partLengths_; }

 private:
  platform::TaskMemory block_;
  std::size_t size_ = 0;
  std::vector<std::size_t> partLengths_;
};

}  // namespace ZRReuse
