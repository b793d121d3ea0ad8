// Templates and hosts may give any number. Drawing takes it within limits that no page needs more
// than, so that sums of coordinates never overflow.
#pragma once

#include <algorithm>
#include <cstdint>

namespace ZRReuse {

// Of a pen, a shadow, a spacing or an indent.
inline constexpr std::int32_t kLargestDistance = 10000;

// What is no number counts as 0.
constexpr double LimitedDistance(double pixels) {
  return pixels == pixels ? std::clamp<double>(pixels, -kLargestDistance, kLargestDistance) : 0;
}
constexpr std::int32_t LimitedDistance(std::int32_t pixels) {
  return std::clamp(pixels, -kLargestDistance, kLargestDistance);
}

// A measured width or height, toward zero.
inline std::int32_t WholePixels(double pixels) {
  return static_cast<std::int32_t>(std::clamp(pixels, -1e8, 1e8));
}

}  // namespace ZRReuse
