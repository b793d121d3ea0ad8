// Numbers as scripts of either language show them, with the signs of the locale.
#pragma once

#include <string>
#include <string_view>

namespace platform {

struct NumberStyle {
  int decimals = 2;
  bool hasLeadingZero = true;
  bool hasParentheses = false;  // They mark a negative number in place of the minus sign.
  bool hasGroups = true;
  int power = 0;  // The number is shown times ten to this power.
  std::u16string_view before = {}, after = {};
};

// The number must be finite.
std::u16string LocalTextOfNumber(double number, const NumberStyle& style = {});

}  // namespace platform
