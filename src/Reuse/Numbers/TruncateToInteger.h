// Numbers as integers, toward zero.
#pragma once

#include <algorithm>
#include <cstdint>
#include <limits>

namespace ZRReuse {

// What does not fit becomes the smallest integer.
inline std::int32_t TruncateToInteger(double value) {
  return value > -2147483649.0 && value < 2147483648.0 ? static_cast<std::int32_t>(value)
                                                       : std::numeric_limits<std::int32_t>::min();
}

constexpr std::int32_t ClampToInteger(std::int64_t value) {
  using Limits = std::numeric_limits<std::int32_t>;
  return static_cast<std::int32_t>(std::clamp<std::int64_t>(value, Limits::min(), Limits::max()));
}

// What 64 bits can't hold becomes the nearest number that they can.
inline std::int64_t TruncateToLongInteger(double value) {
  if (value >= 0x1p63) return std::numeric_limits<std::int64_t>::max();
  return value > -0x1p63 ? static_cast<std::int64_t>(value)
                         : std::numeric_limits<std::int64_t>::min();
}

}  // namespace ZRReuse
