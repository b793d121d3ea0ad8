// A double as a whole number, toward zero; what does not fit becomes the smallest integer.
#pragma once

#include <cstdint>
#include <limits>

namespace ZRReuse {

inline std::int32_t TruncateToInteger(double value) {
  return value > -2147483649.0 && value < 2147483648.0 ? static_cast<std::int32_t>(value)
                                                       : std::numeric_limits<std::int32_t>::min();
}

}  // namespace ZRReuse
