// The digits of a number as its reader sees them, rounded with ties away from zero.
//
// They come from the shortest decimal text that stands for the double, not from its exact
// binary value: 1.005 and 123456789.135 are ties, and amounts in figures and in words agree.
#pragma once

#include <array>
#include <cstdint>

namespace ZRReuse {

enum class NumberSign { None, Plus, Minus };

class DecimalDigits {
 public:
  // The value must be finite.
  explicit DecimalDigits(double value);
  explicit DecimalDigits(std::int64_t value);

  // Rounds at that many places after the point. Computed values just short of a tie count as one.
  static DecimalDigits Rounded(double value, int places);
  static DecimalDigits Rounded(std::int64_t value, int) { return DecimalDigits(value); }
  // Answers by how much they may fall short. That is a billionth or, in a large value, what its
  // last digits can't hold exactly: 8390.97 * 2152.5 is a little below 18061562.925.
  static double TieTolerance(double value, int places);
  void RoundAt(int places);

  int Count() const { return count_; }  // The last digit is not 0.
  bool IsZero() const { return count_ == 0; }
  bool IsNegative() const { return negative_ && count_ > 0; }
  // A value below zero has no sign when all of its digits were rounded away.
  NumberSign Sign() const {
    if (!negative_) return NumberSign::Plus;
    return count_ > 0 ? NumberSign::Minus : NumberSign::None;
  }
  // Answers how many digits stand before the decimal point. Below 0, that many zeros follow the
  // point first.
  int Point() const { return point_; }
  void SetPoint(int point) { point_ = point; }
  // Answers the number of places after the point, up to the last digit that is not 0.
  int Places() const { return count_ > point_ ? count_ - point_ : 0; }
  // Answers the digit at an index, which counts from the first digit. Outside the digits it is '0'.
  char At(int index) const { return index >= 0 && index < count_ ? digits_[index] : '0'; }

 private:
  void DropTrailingZeros();

  std::array<char, 19> digits_;
  int count_ = 0;
  int point_ = 0;
  bool negative_ = false;
};

}  // namespace ZRReuse
