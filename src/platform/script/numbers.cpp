#include "platform/script/numbers.h"

#include <charconv>
#include <cmath>
#include <cstdlib>

#include "platform/text/locale.h"

namespace platform {

// Gives the digits of the number times ten to that power, rounded as the 15 digits that scripts
// show would be by hand: 1.005 has become 1.00499... in a Double, and must still give 101.
static std::u16string RoundedDigits(double number, int power) {
  char buffer[32] = {};
  std::to_chars(buffer, std::end(buffer), std::fabs(number), std::chars_format::scientific, 14);
  std::u16string digits =
      u"0" + std::u16string(1, buffer[0]) + std::u16string(buffer + 2, buffer + 16);
  const int kept = std::atoi(buffer + 17) + 2 + power;
  if (kept < 1) return {};
  const bool goesUp = kept < std::ssize(digits) && digits[kept] >= u'5';
  digits.resize(kept, u'0');
  for (auto digit = digits.rbegin(); goesUp && ++*digit > u'9'; ++digit) *digit = u'0';
  return digits.erase(0, digits.find_first_not_of(u'0'));
}

std::u16string LocalTextOfNumber(double number, const NumberStyle& style) {
  const auto decimals = static_cast<std::size_t>(style.decimals);
  std::u16string text = RoundedDigits(number, style.power + style.decimals);
  const bool isNegative = number < 0 && !text.empty();
  const std::size_t fewest = decimals + (style.hasLeadingZero || decimals == 0);
  if (text.size() < fewest) text.insert(0, fewest - text.size(), u'0');
  std::size_t whole = text.size() - decimals;
  if (decimals > 0) text.insert(whole, CurrentLocale().decimalSeparator);
  while (style.hasGroups && whole > 3) text.insert(whole -= 3, CurrentLocale().thousandsSeparator);
  text.insert(0, style.before).append(style.after);
  if (!isNegative) return text;
  return style.hasParentheses ? u'(' + text + u')' : u'-' + text;
}

}  // namespace platform
