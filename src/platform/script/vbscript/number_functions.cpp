// The functions that calculate, and those that write numbers.
#include <algorithm>
#include <charconv>
#include <chrono>
#include <cmath>

#include "platform/script/vbscript/builtins.h"
#include "platform/script/vbscript/world.h"

namespace platform::vbscript {

namespace {

Value Abs(const Arguments& a) { return a[0].ToDouble() < 0 ? Negate(a[0]) : NumberOf(a[0]); }

Value Sign(const Arguments& a) {
  const double number = a[0].ToDouble();
  return Value::Whole((number > 0) - (number < 0));
}

// The result keeps the type of the number.
template <class Change>
Value Changed(const Value& value, Change change) {
  const Value number = NumberOf(value);
  return Value(change(number.ToDouble())).As(number.Type());
}

// Halves go to the even neighbour. An amount is rounded by its exact units.
Value Round(const Arguments& a) {
  const int decimals = a.LongIn(1, 0, INT32_MAX);
  if (a[0].Type() == VT_CY) {
    if (decimals >= 4) return a[0];
    const auto step = static_cast<std::int64_t>(std::pow(10, 4 - decimals));
    const std::int64_t units = a[0].ToCurrency().units, rest = units % step;
    const bool goesAway = 2 * std::abs(rest) + std::abs(units / step % 2) > step;
    return Apply(Operator::Add, CY{units - rest}, CY{goesAway ? (units < 0 ? -step : step) : 0});
  }
  return Changed(a[0], [scale = std::pow(10, decimals)](double number) {
    return std::fabs(number * scale) < 1e15 ? std::nearbyint(number * scale) / scale : number;
  });
}

template <double (*function)(double)>
Value Calculate(const Arguments& a) {
  const double number = a[0].ToDouble(), result = function(number);
  if (std::isnan(result) || (std::isinf(result) && number == 0)) Fail(kInvalidArgument);
  return result;
}

void Seed(World& world, double seed) { world.Random.seed(std::hash<double>()(seed)); }

Value Random(const Arguments& a) {
  const double choice = a.Has(0) ? a[0].ToDouble() : 1;
  if (choice < 0) Seed(a.Shared, choice);
  constexpr std::uint32_t kSteps = 1 << 24;  // A Single holds each of the steps exactly.
  if (choice != 0) a.Shared.LastRandom = static_cast<float>(a.Shared.Random() % kSteps) / kSteps;
  return Value(double{a.Shared.LastRandom}).As(VT_R4);
}

Value Randomize(const Arguments& a) {
  const auto now = std::chrono::system_clock::now().time_since_epoch().count();
  Seed(a.Shared, a.Has(0) ? a[0].ToDouble() : static_cast<double>(now));
  return {};
}

template <int base>
Value Digits(const Arguments& a) {
  const Value number = NumberOf(a[0]);
  const auto bits = static_cast<std::uint32_t>(number.ToLong());
  char digits[12];
  char* const end =
      std::to_chars(digits, std::end(digits), number.Type() == VT_I2 ? bits & 0xFFFF : bits, base)
          .ptr;
  std::u16string text;
  for (const char c : std::span(digits, end))
    text += static_cast<char16_t>(c >= 'a' ? c - 'a' + 'A' : c);
  return text;
}

Value Color(const Arguments& a) {
  const auto channel = [&](std::size_t i) {
    return std::min(a.LongIn(i, 0, INT32_MAX), 255) << 8 * i;
  };
  return channel(0) | channel(1) | channel(2);
}

// Gives the digits of the number times ten to that power, rounded as the 15 digits that scripts
// show would be by hand: 1.005 has become 1.00499... in a Double, and must still give 101.
std::u16string RoundedDigits(double number, int power) {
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

// The arguments are the number, its decimals, and whether it has a leading zero, parentheses when
// it is negative, and groups of digits.
Value Format(const Arguments& a, int power, std::u16string_view before, std::u16string_view after) {
  if (a[0].IsNull()) Fail(kTypeMismatch);
  const auto isOn = [&](std::size_t i, bool usual) {
    return a.Long(i, -2) == -2 ? usual : a.Long(i) != 0;
  };
  const std::size_t decimals = a.Long(1, -1) == -1 ? 2 : a.LongIn(1, 0, 255);
  std::u16string text = RoundedDigits(a[0].ToDouble(), power + static_cast<int>(decimals));
  const bool isNegative = a[0].ToDouble() < 0 && !text.empty();
  const std::size_t fewest = decimals + (isOn(2, true) || decimals == 0);
  if (text.size() < fewest) text.insert(0, fewest - text.size(), u'0');
  std::size_t whole = text.size() - decimals;
  if (decimals > 0) text.insert(whole, CurrentLocale().decimalSeparator);
  while (isOn(4, true) && whole > 3) text.insert(whole -= 3, CurrentLocale().thousandsSeparator);
  text.insert(0, before).append(after);
  if (!isNegative) return text;
  return isOn(3, false) ? u'(' + text + u')' : u'-' + text;
}

using enum Builtin::Kind;

constexpr Builtin kFunctions[] = {
    {u"Abs", 1, 1, Abs, SpreadsNull},
    {u"Sgn", 1, 1, Sign},
    {u"Int", 1, 1,
     [](const Arguments& a) { return Changed(a[0], [](double n) { return std::floor(n); }); },
     SpreadsNull},
    {u"Fix", 1, 1,
     [](const Arguments& a) { return Changed(a[0], [](double n) { return std::trunc(n); }); },
     SpreadsNull},
    {u"Round", 1, 2, Round, SpreadsNull},
    {u"Sqr", 1, 1, Calculate<std::sqrt>},
    {u"Exp", 1, 1, Calculate<std::exp>},
    {u"Log", 1, 1, Calculate<std::log>},
    {u"Sin", 1, 1, Calculate<std::sin>},
    {u"Cos", 1, 1, Calculate<std::cos>},
    {u"Tan", 1, 1, Calculate<std::tan>},
    {u"Atn", 1, 1, Calculate<std::atan>},
    {u"Rnd", 0, 1, Random},
    {u"Randomize", 0, 1, Randomize},
    {u"Hex", 1, 1, Digits<16>, SpreadsNull},
    {u"Oct", 1, 1, Digits<8>, SpreadsNull},
    {u"RGB", 3, 3, Color},
    {u"FormatNumber", 1, 5, [](const Arguments& a) { return Format(a, 0, u"", u""); }},
    {u"FormatPercent", 1, 5, [](const Arguments& a) { return Format(a, 2, u"", u"%"); }},
    {u"FormatCurrency", 1, 5,
     [](const Arguments& a) { return Format(a, 0, CurrentLocale().currencySymbol, u""); }},
};

}  // namespace

std::span<const Builtin> NumberFunctions() { return kFunctions; }

}  // namespace platform::vbscript
