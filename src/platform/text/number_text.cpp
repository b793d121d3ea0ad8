#include "platform/text/number_text.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <limits>

#include "platform/text/letter_case.h"
#include "platform/text/locale.h"
#include "platform/text/stored_text.h"

namespace platform {
namespace {

constexpr auto kNone = std::u16string_view::npos;

// The number at the start of a text, its decimal point written as "." for std::from_chars.
struct NumberText {
  std::string number;
  std::size_t end = 0;  // The number ends here; 0 means that there is none.
};

// Data that come from elsewhere have other blanks and apostrophes than the locale writes. A tab or
// the end of a line parts two numbers.
bool SeparatesThousands(char16_t c, char16_t separator) {
  constexpr std::u16string_view kApostrophes = u"'’";
  const auto isApostrophe = [&](char16_t mark) { return kApostrophes.find(mark) != kNone; };
  const auto isBlank = [](char16_t mark) { return mark >= u' ' && IsWhiteSpace(mark); };
  return c == separator || (isBlank(c) && isBlank(separator)) ||
         (isApostrophe(c) && isApostrophe(separator));
}

struct Reading {
  char16_t decimal;
  char16_t thousands = 0;
  // Blanks and apostrophes part other numbers too, so where a country doesn't write them, all
  // groups must have three digits, and the first no more. Otherwise only the last one counts.
  bool needsGroupsOfThree = false;
};

bool TakeDigits(std::u16string_view& rest, std::string& number) {
  const std::size_t before = number.size();
  for (; !rest.empty() && IsDigit(rest[0]); rest.remove_prefix(1)) {
    number += static_cast<char>(rest[0]);
  }
  return number.size() > before;
}

// Takes digits that separators may part. They part thousands only if exactly three digits follow
// the last of them; otherwise the answer is false.
bool TakeThousands(std::u16string_view& rest, std::string& number, const Reading& reading) {
  std::size_t before = number.size(), lastGroup = 3;
  if (!TakeDigits(rest, number)) return true;
  bool areOfThree = number.size() - before <= 3;
  while (rest.size() > 1 && SeparatesThousands(rest[0], reading.thousands) && IsDigit(rest[1])) {
    before = number.size();
    rest.remove_prefix(1);
    TakeDigits(rest, number);
    lastGroup = number.size() - before;
    areOfThree &= lastGroup == 3;
  }
  return reading.needsGroupsOfThree ? areOfThree : lastGroup == 3;
}

NumberText ReadNumber(std::u16string_view text, const Reading& reading) {
  std::u16string_view rest = text;
  std::string number;
  if (rest.starts_with(u'-')) number = '-';
  if (rest.starts_with(u'-') || rest.starts_with(u'+')) rest.remove_prefix(1);

  const std::size_t first = number.size();
  if (!reading.thousands) {
    TakeDigits(rest, number);
  } else if (!TakeThousands(rest, number, reading)) {
    return {};
  }
  bool hasDigits = number.size() > first;
  if (rest.starts_with(reading.decimal)) {
    std::u16string_view decimals = rest.substr(1);
    number += hasDigits ? "." : "0.";
    hasDigits |= TakeDigits(decimals, number);
    rest = decimals;
  }
  if (!hasDigits) return {};

  if (!rest.empty() && FoldAscii(rest[0]) == u'e') {
    std::u16string_view exponent = rest.substr(1);
    std::string digits = exponent.starts_with(u'-') ? "e-" : "e";
    if (exponent.starts_with(u'-') || exponent.starts_with(u'+')) exponent.remove_prefix(1);
    if (TakeDigits(exponent, digits)) {
      number += digits;
      rest = exponent;
    }
  }
  return {std::move(number), text.size() - rest.size()};
}

// Answers false when the number is too large. One that is too small becomes 0.
bool ValueOf(const std::string& number, double& value) {
  const char* end = number.data() + number.size();
  if (std::from_chars(number.data(), end, value).ec == std::errc()) return true;
  const std::size_t exponent = number.find('e');
  const bool isSmall =
      exponent != std::string::npos ? number[exponent + 1] == '-' : number[number[0] == '-'] == '0';
  value = isSmall ? 0 : std::numeric_limits<double>::max();
  if (number[0] == '-') value = -value;
  return isSmall;
}

// Answers the integer toward zero, or nothing when 64 bits can't hold it.
std::optional<std::int64_t> IntegerOf(const std::string& number) {
  const char* const end = number.data() + number.size();
  if (number.find('e') == number.npos) {
    std::int64_t integer = 0;
    if (std::from_chars(number.data(), end, integer).ec == std::errc()) return integer;
    return std::nullopt;
  }
  double value;
  if (!ValueOf(number, value) || std::fabs(value) >= 0x1p63) return std::nullopt;
  return static_cast<std::int64_t>(value);
}

// Reads the number at the front of a text in the way that takes most of the text: as data write it,
// as the locale does, or with the marks of other countries.
NumberText NumberAtFront(std::u16string_view text, NumberMarks first) {
  const LocaleSettings& locale = CurrentLocale();
  const Reading data{u'.'}, local{locale.decimalSeparator[0], locale.thousandsSeparator[0]};
  const bool isDataFirst = first == NumberMarks::OfData;
  NumberText longest;
  for (const Reading& reading :
       {isDataFirst ? data : local, isDataFirst ? local : data, Reading{u'.', u','},
        Reading{u',', u'.'}, Reading{u'.', u' ', true}, Reading{u',', u' ', true},
        Reading{u'.', u'\'', true}, Reading{u',', u'\'', true}}) {
    if (reading.needsGroupsOfThree && first == NumberMarks::OfScripts) break;
    auto number = ReadNumber(text, reading);
    // One that is longer by a mark alone, as in "5, 6", says no more.
    if (longest.end == 0 || number.end > longest.end + 1) longest = std::move(number);
    if (longest.end == text.size()) break;
  }
  return longest;
}

// The functions below answer an empty number unless the whole text is one.
std::string WholeNumber(std::u16string_view text, NumberMarks first) {
  NumberText number = NumberAtFront(text, first);
  return number.end == text.size() ? std::move(number.number) : std::string();
}

// Takes the locale's symbol, or either sign of the yuan, from the front or the end.
bool TakeCurrencySymbol(std::u16string_view& text) {
  for (const std::u16string_view symbol : {std::u16string_view(CurrentLocale().currencySymbol),
                                           std::u16string_view(u"¥"), std::u16string_view(u"￥")}) {
    if (symbol.empty()) continue;
    if (text.starts_with(symbol)) return text.remove_prefix(symbol.size()), true;
    if (text.ends_with(symbol)) return text.remove_suffix(symbol.size()), true;
  }
  return false;
}

// Reads what formats make of an amount, such as "-￥5", "￥1,200.50" and "(5)". The locale has
// written them.
std::string AmountInLocale(std::u16string_view text, NumberMarks first) {
  const bool inParentheses = text.starts_with(u'(') && text.ends_with(u')');
  const bool isNegative = inParentheses || text.starts_with(u'-');
  if (isNegative) text = text.substr(1, text.size() - 1 - inParentheses);
  if (!TakeCurrencySymbol(text) && !inParentheses) return {};
  text = Trim(text);
  if (isNegative && text.starts_with(u'-')) return {};
  auto number = WholeNumber(text, first == NumberMarks::OfData ? NumberMarks::OfLocale : first);
  if (isNegative && !number.empty()) number.insert(0, 1, '-');
  return number;
}

std::string NumberOrAmount(std::u16string_view text, NumberMarks first) {
  text = Trim(text);
  if (text.empty() || !IsDigit(text[0]) || !text.ends_with(u'-')) {
    auto number = WholeNumber(text, first);
    return number.empty() ? AmountInLocale(text, first) : number;
  }
  // Some programs write the sign behind the number. In "12,-" the dash stands for the cents.
  text.remove_suffix(1);
  const auto number = IsDigit(text.back()) ? WholeNumber(text, first) : std::string();
  return number.empty() ? number : '-' + number;
}

// Answers the number of a field's text, of which the digits at the front count at least.
std::string NumberOfField(std::u16string_view text) {
  auto number = NumberOrAmount(text, NumberMarks::OfData);
  return number.empty() ? NumberAtFront(Trim(text), NumberMarks::OfData).number : number;
}

}  // namespace

std::u16string TextOfDouble(double value, int significantDigits) {
  char buffer[32];
  if (std::fabs(value) < 1e15 && value == std::trunc(value)) {
    const auto result = std::to_chars(buffer, std::end(buffer), static_cast<std::int64_t>(value));
    return {buffer, result.ptr};
  }
  const auto result =
      std::to_chars(buffer, std::end(buffer), value, std::chars_format::general, significantDigits);
  std::u16string text(buffer, result.ptr);
  if (!std::isfinite(value)) return text;
  std::replace(text.begin(), text.end(), u'e', u'E');
  const std::size_t point = text.find(u'.');
  if (point != text.npos) text.replace(point, 1, CurrentLocale().decimalSeparator);
  return text;
}

std::u16string TextOfCurrency(CY value) {
  const bool negative = value.units < 0;
  const auto units = negative ? 0 - static_cast<std::uint64_t>(value.units)
                              : static_cast<std::uint64_t>(value.units);
  char buffer[24];
  const auto whole = std::to_chars(buffer, std::end(buffer), units / 10000);
  std::u16string text = negative ? u"-" : u"";
  text.append(buffer, whole.ptr);
  auto decimals = static_cast<unsigned>(units % 10000);
  if (decimals) {
    text += CurrentLocale().decimalSeparator;
    for (unsigned place = 1000; decimals; decimals %= place, place /= 10) {
      text += static_cast<char16_t>(u'0' + decimals / place);
    }
  }
  return text;
}

// A number that is too large for a double counts as none.
static bool Take(const std::string& number, double& value) {
  double result;
  if (number.empty() || !ValueOf(number, result)) return false;
  value = result;
  return true;
}

bool DoubleOfText(std::u16string_view text, double& value) {
  return Take(NumberOrAmount(text, NumberMarks::OfScripts), value);
}

bool DoubleOfStoredText(std::u16string_view text, double& value) {
  return Take(NumberOrAmount(text, NumberMarks::OfData), value);
}

std::int64_t RoundedInteger(std::u16string_view text) {
  double number = 0;
  if (!DoubleOfStoredText(text, number)) return 0;
  if (std::fabs(number) < 0x1p53) return static_cast<std::int64_t>(std::nearbyint(number));
  constexpr std::int64_t kLargest = std::numeric_limits<std::int64_t>::max();
  return IntegerOfField(text).value_or(number < 0 ? -kLargest - 1 : kLargest);
}

double FloatOfField(std::u16string_view text) {
  const auto number = NumberOfField(text);
  double value = 0;
  if (!number.empty()) ValueOf(number, value);
  return value;
}

// Answers the number of a field's text, or the one at its front unless isPart says of what follows
// that the number is only a part of something else.
template <class IsPart>
static std::string NumberUnless(std::u16string_view text, NumberMarks first, const IsPart& isPart) {
  auto number = NumberOrAmount(text, first);
  if (!number.empty()) return number;
  text = Trim(text);
  auto atFront = NumberAtFront(text, first);
  return isPart(text.substr(atFront.end)) ? std::string() : std::move(atFront.number);
}

static bool CountsTenThousands(std::u16string_view rest) {
  constexpr std::u16string_view kMultiples = u"十百千万亿萬億";
  return kMultiples.find_first_of(Trim(rest).substr(0, 1)) != kNone;
}

// What follows an amount may have numbers of its own, as in "12.50 (19 % VAT)" and "1.99 €/100 g".
static bool GoesOnWithDigits(std::u16string_view rest) {
  const auto next = std::ranges::find_if(rest, [](char16_t c) {
    return IsDigit(c) || IsLetter(c) || IsCurrencySign(c) || c == u'(' || c == u'（';
  });
  return next != rest.end() && IsDigit(*next);
}

bool DoubleOfField(std::u16string_view text, NumberMarks first, double& value) {
  return Take(NumberUnless(text, first, CountsTenThousands), value);
}

bool AmountOfField(std::u16string_view text, NumberMarks first, double& value) {
  const auto isPart = [](std::u16string_view rest) {
    return CountsTenThousands(rest) || GoesOnWithDigits(rest);
  };
  return Take(NumberUnless(text, first, isPart), value);
}

std::optional<std::int64_t> IntegerOfField(std::u16string_view text) {
  const auto number = NumberOfField(text);
  return number.empty() ? 0 : IntegerOf(number);
}

std::u16string StoredNumber(std::u16string text) {
  const LocaleSettings& locale = CurrentLocale();
  if (const auto symbol = text.find(locale.currencySymbol); symbol != text.npos) {
    text.erase(symbol, locale.currencySymbol.size());  // It may have a point of its own.
  }
  std::erase(text, locale.thousandsSeparator.front());
  std::ranges::replace(text, locale.decimalSeparator.front(), u'.');
  return text;
}

std::u16string FixedText(double value, int decimals) {
  char buffer[340];  // The largest double has 309 digits before its point.
  const auto result = std::to_chars(buffer, std::end(buffer), value, std::chars_format::fixed,
                                    std::min(decimals, 20));
  return {buffer, result.ptr};
}

std::u16string ShortFixedText(double value, int decimals) {
  std::u16string text = FixedText(value, decimals);
  if (text.find(u'.') == text.npos) return text;
  text.erase(text.find_last_not_of(u'0') + 1);
  if (text.back() == u'.') text.pop_back();
  return text;
}

double LeadingDouble(std::u16string_view text) {
  while (!text.empty() && IsWhiteSpace(text.front())) text.remove_prefix(1);
  const NumberText number = ReadNumber(text, {u'.'});
  double value = 0;
  if (number.end) ValueOf(number.number, value);
  return value;
}

std::int32_t LeadingInteger(std::u16string_view text) {
  while (!text.empty() && IsWhiteSpace(text.front())) text.remove_prefix(1);
  const bool negative = !text.empty() && text.front() == u'-';
  if (negative || (!text.empty() && text.front() == u'+')) text.remove_prefix(1);
  const std::int64_t limit = negative ? 2147483648 : 2147483647;
  std::int64_t value = 0;
  for (const char16_t c : text) {
    if (!IsDigit(c)) break;
    value = std::min(value * 10 + (c - u'0'), limit);
  }
  return static_cast<std::int32_t>(negative ? -value : value);
}

}  // namespace platform
