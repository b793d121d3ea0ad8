#include "platform/compression/deflater.h"

#include <libdeflate.h>

#include <new>

namespace platform {

Deflater::Deflater(int level)
    : compressor_(libdeflate_alloc_compressor(level), libdeflate_free_compressor) {
  if (!compressor_) throw std::bad_alloc();
}

std::string_view Deflater::Deflate(std::string_view bytes) {
  const std::size_t bound = libdeflate_zlib_compress_bound(compressor_.get(), bytes.size());
  if (result_.size() < bound) result_.resize(bound);
  return {result_.data(), libdeflate_zlib_compress(compressor_.get(), bytes.data(), bytes.size(),
                                                   result_.data(), result_.size())};
}

}  // namespace platform
