/*
 * Holds a number as decimal digits without zeros at the end, plus the position of the point; 12.5
 * is 125 with point 2. Rounding a double first nudges it away from zero, then takes its shortest
 * digits and cuts them.
 */
#include "Reuse/Format/DecimalDigits.h"

#include <algorithm>
#include <charconv>
#include <cmath>

namespace ZRReuse {

DecimalDigits::DecimalDigits(double value) : negative_(value < 0) {
  char text[32];  // It takes the form d.ddde+dd.
  const char* const end =
      std::to_chars(text, text + sizeof text, std::abs(value), std::chars_format::scientific).ptr;
  const char* next = text;
  // Only the exponent's letter ends this loop, hence the need for a finite value.
  for (; *next != 'e'; ++next)
    if (*next != '.') digits_[count_++] = *next;
  // from_chars accepts a minus but no plus.
  if (*++next == '+') ++next;
  int exponent = 0;
  std::from_chars(next, end, exponent);
  point_ = exponent + 1;
  DropTrailingZeros();
}

DecimalDigits::DecimalDigits(std::int64_t value) : negative_(value < 0) {
  const auto magnitude = static_cast<std::uint64_t>(value);
  char* const first = digits_.data();
  const auto result =
      std::to_chars(first, first + digits_.size(), negative_ ? 0 - magnitude : magnitude);
  count_ = point_ = static_cast<int>(result.ptr - first);
  DropTrailingZeros();
}

double DecimalDigits::TieTolerance(double value, int places) {
  if (places >= 11) return 0;
  const double usual = places < 4 ? 1e-9 : 1e-11, inexact = std::abs(value) * 1e-15;
  if (inexact <= usual) return usual;
  const double farBelowPlaces = std::pow(10, -places - 3);
  // The cap keeps the nudge far below the rounded place: at two places it is at most 0.00001.
  return std::max(usual, std::min(inexact, farBelowPlaces));
}

DecimalDigits DecimalDigits::Rounded(double value, int places) {
  if (value != 0) value += std::copysign(TieTolerance(value, places), value);
  DecimalDigits digits(value);
  digits.RoundAt(places);
  return digits;
}

void DecimalDigits::RoundAt(int places) {
  const int kept = point_ + places;
  if (kept >= count_) return;
  const bool up = kept >= 0 && digits_[kept] >= '5';
  count_ = kept > 0 ? kept : 0;
  if (up) {
    while (count_ > 0 && digits_[count_ - 1] == '9') --count_;
    if (count_ > 0) {
      ++digits_[count_ - 1];
    } else {
      digits_[count_++] = '1';
      ++point_;
    }
  }
  DropTrailingZeros();
}

void DecimalDigits::DropTrailingZeros() {
  while (count_ > 0 && digits_[count_ - 1] == '0') --count_;
  // Zero thus has a single form, with no digits before the point.
  if (count_ == 0) point_ = 0;
}

}  // namespace ZRReuse
