// Numbers and amounts as texts and back.
#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "platform/com/abi.h"

namespace platform {

// These use the locale's separators, as the conversions of variants do.
std::u16string TextOfDouble(double value, int significantDigits = 15);
std::u16string TextOfCurrency(CY value);
// Answers false unless the whole text is a number.
bool DoubleOfText(std::u16string_view text, double& value);

// The functions below take "." as the decimal point in every locale.

// Writes exactly that many decimals, 20 at most, and never an exponent.
std::u16string FixedText(double value, int decimals);
// Writes the same without the zeros at the end of the decimals, and without a bare point.
std::u16string ShortFixedText(double value, int decimals);

// These read as far as the number goes: "12ab" is 12 and "x" is 0. They know no hexadecimal digits
// and no infinity, and a number out of range becomes the nearest limit.
double LeadingDouble(std::u16string_view text);
std::int32_t LeadingInteger(std::u16string_view text);

}  // namespace platform
