#include "Reuse/Numbers/Rounding.h"

#include <charconv>
#include <cmath>
#include <cstdint>

#include "Reuse/Format/DecimalDigits.h"

namespace ZRReuse {
namespace {

constexpr int kFarthestPlace = 400;  // No number has a digit so far from its point.
constexpr int kMostDigits = 17;      // A number has no more digits than these.

// Answers the double that is closest to that whole number of units of the place.
double UnitsOfPlace(std::uint64_t units, int places) {
  char text[32];
  char* end = std::to_chars(text, text + 20, units).ptr;
  *end++ = 'e';
  end = std::to_chars(end, text + sizeof text, -places).ptr;
  double value = 0;
  std::from_chars(text, end, value);
  return value;
}

// Rounds the digits that a reader sees. The tolerance is added first, so that a computed value
// meets the tie that it has just missed. The function decides whether the last digit that stays
// grows: it gets all digits, the index of the first one to drop, and whether the one before that is
// odd.
template <class RoundsUp>
double RoundDigits(double value, int places, double tolerance, RoundsUp roundsUp) {
  if (!std::isfinite(value) || std::abs(std::int64_t{places}) > kFarthestPlace) return value;
  const DecimalDigits shown(value);
  if (shown.Point() + places >= shown.Count()) return value;
  const DecimalDigits digits(std::fabs(value) + tolerance);
  const int end = digits.Point() + places;
  if (end > kMostDigits) return value;
  std::uint64_t units = 0;
  for (int i = 0; i < end; ++i) units = units * 10 + (digits.At(i) - '0');
  if (roundsUp(digits, end, units % 2 != 0)) ++units;
  const double rounded = UnitsOfPlace(units, places);
  return value < 0 && units > 0 ? -rounded : rounded;
}

}  // namespace

double Round45(double value, int places) {
  const double tolerance = DecimalDigits::TieTolerance(value, places);
  if (value >= 0) {
    return RoundDigits(value, places, tolerance, [](const DecimalDigits& digits, int end, bool) {
      return digits.At(end) >= '5';
    });
  }
  return RoundDigits(value, places, -tolerance, [](const DecimalDigits& digits, int end, bool) {
    return digits.At(end) > '5' || (digits.At(end) == '5' && digits.Count() > end + 1);
  });
}

double Round465(double value, int places) {
  const auto roundsUp = [](const DecimalDigits& digits, int end, bool isOdd) {
    const int next = (digits.At(end) - '0') * 10 + (digits.At(end + 1) - '0');
    return next > 50 || (next == 50 && isOdd);
  };
  return RoundDigits(value, places, DecimalDigits::TieTolerance(value, places), roundsUp);
}

}  // namespace ZRReuse
