// A picture in memory: 32 bits a pixel, 0xAARRGGBB, colours multiplied by alpha.
#pragma once

#include <cstdint>
#include <vector>

namespace platform {

class Bitmap {
 public:
  Bitmap() = default;
  // Sizes of 0 or less give an empty bitmap; more pixels than kMostPixels throw bad_alloc.
  Bitmap(std::int32_t width, std::int32_t height, std::uint32_t pixel = 0);

  static constexpr std::int64_t kMostPixels = 1 << 27;
  // No bitmap with a longer side is drawn, or drawn on.
  static constexpr std::int32_t kLongestSide = 32767;

  std::int32_t Width() const { return width_; }
  std::int32_t Height() const { return height_; }
  bool IsEmpty() const { return pixels_.empty(); }
  std::uint32_t* Row(std::int32_t y) { return pixels_.data() + std::size_t(y) * width_; }
  const std::uint32_t* Row(std::int32_t y) const {
    return pixels_.data() + std::size_t(y) * width_;
  }

  double DotsPerInch = 96;  // The resolution is written into the files that can hold it.

 private:
  std::int32_t width_ = 0, height_ = 0;
  std::vector<std::uint32_t> pixels_;
};

}  // namespace platform
