// Currency amounts and plain numbers.
#pragma once

#include <cmath>

#include "platform/com/abi.h"

namespace ZRReuse {

constexpr double CyToDouble(CY amount) { return static_cast<double>(amount.units) / 10000; }

// Further decimals are cut off; an amount out of range stays at the nearest limit.
inline CY DoubleToCy(double value) {
  const double units = value * 10000;
  if (std::isnan(units)) return {};
  if (std::fabs(units) < 9223372036854775808.0) return {static_cast<std::int64_t>(units)};
  return {units > 0 ? INT64_MAX : INT64_MIN};
}

}  // namespace ZRReuse
