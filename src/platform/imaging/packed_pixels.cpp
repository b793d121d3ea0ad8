#include "platform/imaging/packed_pixels.h"

#include <algorithm>
#include <cstdlib>
#include <functional>
#include <vector>

#include "platform/compression/deflater.h"
#include "platform/imaging/codecs.h"

namespace platform {
namespace {

using Byte = unsigned char;

constexpr int kLevel = 4;  // More effort makes pictures hardly smaller.

// A photo packs far better as differences of neighbours.
class RowFilter {
 public:
  RowFilter(std::size_t rowBytes, std::size_t pixelBytes)
      : step_(pixelBytes), above_(rowBytes), best_(rowBytes), tried_(rowBytes) {}

  // Appends the row, filtered in the way that leaves the smallest numbers.
  void Append(const std::vector<Byte>& row, std::string& rows) {
    bestSum_ = SIZE_MAX;
    Try(0, row, [](int, int, int) { return 0; });
    Try(1, row, [](int left, int, int) { return left; });
    Try(2, row, [](int, int above, int) { return above; });
    Try(4, row, Nearest);
    rows += static_cast<char>(bestFilter_);
    rows.append(best_.begin(), best_.end());
    above_ = row;
  }

 private:
  // Answers the neighbour that comes closest to left + above - corner.
  static int Nearest(int left, int above, int corner) {
    const int toLeft = std::abs(above - corner), toAbove = std::abs(left - corner);
    const int toCorner = std::abs(left + above - 2 * corner);
    if (toLeft <= toAbove && toLeft <= toCorner) return left;
    return toAbove <= toCorner ? above : corner;
  }

  template <class Predict>
  void Try(int filter, const std::vector<Byte>& row, Predict predict) {
    std::size_t sum = 0;
    for (std::size_t i = 0; i < row.size(); ++i) {
      const bool isFirst = i < step_;
      const int guess =
          predict(isFirst ? 0 : row[i - step_], above_[i], isFirst ? 0 : above_[i - step_]);
      tried_[i] = static_cast<Byte>(row[i] - guess);
      sum += std::min<int>(tried_[i], 256 - tried_[i]);
    }
    if (sum >= bestSum_) return;
    bestSum_ = sum;
    bestFilter_ = filter;
    best_.swap(tried_);
  }

  const std::size_t step_;
  std::vector<Byte> above_, best_, tried_;
  std::size_t bestSum_ = 0;
  int bestFilter_ = 0;
};

// The function puts a pixel's channels into the row. Plain rows go through no filter.
template <class PutPixel>
PackedPixels Pack(const Bitmap& bitmap, int channels, bool isPlain, PutPixel putPixel) {
  std::vector<Byte> row(std::size_t(bitmap.Width()) * channels);
  std::string rows;
  rows.reserve((row.size() + 1) * bitmap.Height());
  RowFilter filter(row.size(), channels);
  for (std::int32_t y = 0; y < bitmap.Height(); ++y) {
    const std::uint32_t* const pixels = bitmap.Row(y);
    for (std::int32_t x = 0; x < bitmap.Width(); ++x) putPixel(pixels[x], &row[x * channels]);
    if (isPlain) {
      rows += '\0';
      rows.append(row.begin(), row.end());
    } else {
      filter.Append(row, rows);
    }
  }
  return {bitmap.Width(),
          bitmap.Height(),
          channels,
          8,
          {},
          std::string(Deflater(kLevel).Deflate(rows))};
}

// A scanned text has two colours, so that one bit holds a pixel. Answers nothing for more of them.
std::optional<PackedPixels> PackTwoColors(const Bitmap& bitmap) {
  if (bitmap.IsEmpty()) return {};
  const std::uint32_t first = *bitmap.Row(0);
  std::uint32_t second = first;
  const std::size_t rowBytes = (std::size_t(bitmap.Width()) + 7) / 8 + 1;
  std::string rows;
  for (std::int32_t y = 0; y < bitmap.Height(); ++y) {
    rows.resize(rows.size() + rowBytes);  // The filter's number is 0, for none.
    char* const bits = rows.data() + rows.size() - rowBytes + 1;
    const std::uint32_t* const pixels = bitmap.Row(y);
    for (std::int32_t x = 0; x < bitmap.Width(); ++x) {
      if (pixels[x] == first) continue;
      if (second == first) second = pixels[x];
      if (pixels[x] != second) return {};
      bits[x / 8] |= static_cast<char>(0x80 >> x % 8);
    }
  }
  if (std::min(first, second) < 0xFF000000) return {};  // The palette has no transparent colour.
  std::string palette;
  for (const std::uint32_t color : {first, second})
    for (const int shift : {16, 8, 0}) palette += static_cast<char>(color >> shift);
  return PackedPixels{bitmap.Width(),
                      bitmap.Height(),
                      1,
                      1,
                      std::move(palette),
                      std::string(Deflater(kLevel).Deflate(rows))};
}

}  // namespace

PackedPicture PackBitmap(const Bitmap& bitmap) {
  if (auto twoColors = PackTwoColors(bitmap)) return {std::move(*twoColors)};
  const bool isPlain = HasFewColors(bitmap);
  PackedPicture packed{Pack(bitmap, 3, isPlain, [](std::uint32_t pixel, Byte* channels) {
    // Bitmaps keep their colours multiplied by the opacity.
    const std::uint32_t alpha = pixel >> 24;
    for (const int shift : {16, 8, 0}) {
      const std::uint32_t value = pixel >> shift & 0xFF;
      *channels++ = static_cast<Byte>(alpha ? std::min(value * 255 / alpha, 255u) : value);
    }
  })};
  if (!IsOpaque(bitmap)) {
    packed.opacity = Pack(bitmap, 1, isPlain, [](std::uint32_t pixel, Byte* channel) {
      *channel = static_cast<Byte>(pixel >> 24);
    });
  }
  return packed;
}

}  // namespace platform
