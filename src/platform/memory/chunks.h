// Bytes that are written once and then only read, such as the pages of a run: each piece lies behind
// the one before, in chunks that live as long as somebody reads from them.
#pragma once

#include <cstddef>
#include <memory>
#include <string_view>

namespace platform {

struct ChunkBytes {
  std::string_view bytes;
  std::shared_ptr<const char[]> chunk;
};

class Chunks {
 public:
  ChunkBytes Store(std::string_view bytes);

 private:
  std::shared_ptr<char[]> chunk_;
  std::size_t used_ = 0, size_ = 0;
};

}  // namespace platform
