#pragma once

#include <cstdint>
#include <limits>

namespace ZRViewer {

// Gives a × b / c, rounded to the nearest whole number and halves away from zero. The answer is -1
// when c is 0, as it is for rulers without a page, or when the result has more than 32 bits.
constexpr std::int32_t MulDiv(std::int32_t a, std::int32_t b, std::int32_t c) {
  if (c == 0) return -1;
  const std::int64_t product = std::int64_t{a} * b * (c < 0 ? -1 : 1);
  const std::int64_t divisor = c < 0 ? -std::int64_t{c} : c;
  const std::int64_t result = (product + (product < 0 ? -divisor : divisor) / 2) / divisor;
  using Limits = std::numeric_limits<std::int32_t>;
  return result < Limits::min() || result > Limits::max() ? -1 : static_cast<std::int32_t>(result);
}

}  // namespace ZRViewer
