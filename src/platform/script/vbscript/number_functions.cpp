// The functions that calculate, and those that write numbers.
#include <algorithm>
#include <charconv>
#include <chrono>
#include <cmath>

#include "platform/script/numbers.h"
#include "platform/script/vbscript/builtins.h"
#include "platform/script/vbscript/world.h"

namespace platform::vbscript {

namespace {

// The Double serves to find the sign; the result comes from the value itself, so a number is not
// forced into a Double.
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
    // The units are ten-thousandths, and the rest has their sign. Without decimals the step is
    // 10000: 2.5 is 25000 units, and 2 * 5000 + 0 is not above 10000, so it becomes 2. For 3.5 the
    // odd 3 adds 1, 10001 is above the step, and the result is 4.
    const bool goesAway = 2 * std::abs(rest) + std::abs(units / step % 2) > step;
    return Apply(Operator::Add, CY{units - rest}, CY{goesAway ? (units < 0 ? -step : step) : 0});
  }
  // With very many decimals the scale becomes infinite. The product is then infinite or NaN, the
  // test fails, and the number comes back unchanged.
  return Changed(a[0], [scale = std::pow(10, decimals)](double number) {
    return std::fabs(number * scale) < 1e15 ? std::nearbyint(number * scale) / scale : number;
  });
}

template <double (*function)(double)>
Value Calculate(const Arguments& a) {
  const double number = a[0].ToDouble(), result = function(number);
  // Sqr(-1) gives NaN and Log(0) minus infinity; both count as an invalid argument.
  if (std::isnan(result) || (std::isinf(result) && number == 0)) Fail(kInvalidArgument);
  return result;
}

// Equal seeds start equal sequences. LastRandom stays, so Rnd(0) after Randomize still gives the
// number drawn before.
void Seed(World& world, double seed) { world.Random.seed(std::hash<double>()(seed)); }

// A negative argument seeds and then draws, so Rnd(-1) gives the same number each time. Zero
// repeats the last number without a draw, and a positive or absent argument draws the next.
// Results run from 0 to 16777215 / 16777216, which is below 1.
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

// An Integer shows 16 bits and other types 32: Hex(-1) is FFFF for an Integer and FFFFFFFF for a
// Long. The longest result is 11 octal digits, which fit the buffer.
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

// The first argument takes the lowest byte, and larger ones count as 255: RGB(1, 2, 300) is 1 +
// 512 + 255 * 65536.
Value Color(const Arguments& a) {
  const auto channel = [&](std::size_t i) {
    return std::min(a.LongIn(i, 0, INT32_MAX), 255) << 8 * i;
  };
  return channel(0) | channel(1) | channel(2);
}

// The arguments are the number, its decimals, and whether it has a leading zero, parentheses when
// it is negative, and groups of digits.
Value Format(const Arguments& a, NumberStyle style) {
  if (a[0].IsNull()) Fail(kTypeMismatch);
  const auto isOn = [&](std::size_t i, bool usual) {
    // -2 asks for the usual setting; 0 turns the setting off, and other numbers turn it on.
    return a.Long(i, -2) == -2 ? usual : a.Long(i) != 0;
  };
  if (a.Long(1, -1) != -1) style.decimals = a.LongIn(1, 0, 255);
  style.hasLeadingZero = isOn(2, true);
  style.hasParentheses = isOn(3, false);
  style.hasGroups = isOn(4, true);
  return LocalTextOfNumber(a[0].ToDouble(), style);
}

using enum Builtin::Kind;

// Behind each name stand the fewest and the most arguments. FormatCurrency looks up the symbol
// inside its lambda, so the locale is asked at each call and not when the table is built.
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
    {u"FormatNumber", 1, 5, [](const Arguments& a) { return Format(a, {}); }},
    {u"FormatPercent", 1, 5,
     [](const Arguments& a) { return Format(a, {.power = 2, .after = u"%"}); }},
    {u"FormatCurrency", 1, 5,
     [](const Arguments& a) { return Format(a, {.before = CurrentLocale().currencySymbol}); }},
};

}  // namespace

std::span<const Builtin> NumberFunctions() { return kFunctions; }

}  // namespace platform::vbscript
