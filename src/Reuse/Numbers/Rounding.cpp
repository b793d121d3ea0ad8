#include "Reuse/Numbers/Rounding.h"

#include <cmath>

namespace ZRReuse {
namespace {

// Rounds the value times ten to the power of places. Negative places divide, which is exact where a
// power below 1 would not be. A value too large for that stays as it is.
template <class Rounding>
double RoundScaled(double value, int places, Rounding round) {
  const double scale = std::pow(10.0, std::fabs(places));
  const double scaled = places < 0 ? value / scale : value * scale;
  if (!std::isfinite(scaled) || !std::isfinite(scale)) return value;
  return places < 0 ? round(scaled) * scale : round(scaled) / scale;
}

}  // namespace

double Round45(double value, int places) {
  return RoundScaled(value, places, [](double scaled) { return std::floor(scaled + 0.5); });
}

double Round465(double value, int places) {
  return RoundScaled(value, places, [](double scaled) {
    double whole;
    const int digits = static_cast<int>(std::modf(std::fabs(scaled), &whole) * 100);
    if (digits > 50 || (digits == 50 && std::fmod(whole, 2) != 0)) ++whole;
    return scaled < 0 && whole > 0 ? -whole : whole;
  });
}

}  // namespace ZRReuse
