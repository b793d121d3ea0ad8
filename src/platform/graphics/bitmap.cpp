/*
 * Allocates a bitmap's pixels and fills them with one value.
 */
#include "platform/graphics/bitmap.h"

#include <new>

namespace platform {

Bitmap::Bitmap(std::int32_t width, std::int32_t height, std::uint32_t pixel) {
  if (width <= 0 || height <= 0) return;
  // The product needs 64 bits: 65536 by 65536 would overflow 32.
  if (std::int64_t{width} * height > kMostPixels) throw std::bad_alloc();
  pixels_.assign(std::size_t(width) * height, pixel);
  width_ = width;
  height_ = height;
}

}  // namespace platform
