// Templates and hosts may give any number. Drawing takes it within limits that no page needs more
// than, so that sums of coordinates never overflow.
#pragma once

#include <algorithm>
#include <cstdint>

namespace ZRReuse {

// No pen width, shadow, spacing or indent is larger than this.
inline constexpr std::int32_t kLargestDistance = 10000;

// Keeps a distance within kLargestDistance. What is not a number counts as 0.
constexpr double LimitedDistance(double pixels) {
  return pixels == pixels ? std::clamp<double>(pixels, -kLargestDistance, kLargestDistance) : 0;
}
constexpr std::int32_t LimitedDistance(std::int32_t pixels) {
  return std::clamp(pixels, -kLargestDistance, kLargestDistance);
}

// Turns a measured width or height into whole pixels, toward zero and far from any overflow.
inline std::int32_t WholePixels(double pixels) {
  return static_cast<std::int32_t>(std::clamp(pixels, -1e8, 1e8));
}

}  // namespace ZRReuse
