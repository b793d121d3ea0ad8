#include "Reuse/Format/CNumberFormatSection.h"

#include <algorithm>

#include "Reuse/Format/ColorTag.h"
#include "Reuse/Text/AppendInteger.h"
#include "platform/text/locale.h"

namespace ZRReuse {
namespace {

constexpr std::u16string_view kPatternCharacters = u"#$%()+,-.0";
// A number with more digits before its point is shown in scientific form.
constexpr int kLongestInteger = 64;
constexpr auto kNone = std::u16string_view::npos;

int CountOf(std::u16string_view text, std::u16string_view characters) {
  return static_cast<int>(
      std::ranges::count_if(text, [&](char16_t c) { return characters.find(c) != kNone; }));
}

}  // namespace

void CNumberFormatSection::Parse(std::u16string_view text) {
  *this = {};
  if (text.empty()) return;
  ParseRgbColor(text, color);

  scientific = text.starts_with(u'e');
  if (!scientific) {
    const std::size_t first = std::min(text.find_first_of(kPatternCharacters), text.size());
    prefix = text.substr(0, first);
    if (first < text.size()) suffix = text.substr(text.find_last_of(kPatternCharacters) + 1);
  }

  const std::size_t point = std::min(text.find(u'.'), text.size());
  const auto integers = text.substr(0, point), decimals = text.substr(point);
  zeroIntegers = CountOf(integers, u"0");
  zeroDecimals = CountOf(decimals, u"0");
  decimalPlaces = CountOf(decimals, u"0#");
  percent = text.find(u'%') != kNone;
  space = text.find(u' ') != kNone;
  if (const std::size_t comma = text.rfind(u','); comma != kNone)
    groupSize = comma < point ? CountOf(integers.substr(comma), u"0#") : 3;
  ParseSigns(text, point);
}

void CNumberFormatSection::ParseSigns(std::u16string_view text, std::size_t point) {
  const std::size_t plus = text.find(u'+'), minus = text.find(u'-'), dollar = text.find(u'$');
  const std::size_t sign = plus != kNone ? plus : minus != kNone ? minus : dollar;
  explicitSign = plus != kNone || (minus != kNone && color != 0);
  signLeads = sign == kNone || sign < point;
  parentheses = text.find(u'(') != kNone;
  currency = dollar != kNone;
  if (!currency) return;
  if (!parentheses) {
    currencyBeforeSign = dollar <= sign;
  } else {
    const std::size_t bracket = text.find(signLeads ? u'(' : u')');
    currencyBeforeSign = bracket != kNone && dollar < bracket;
  }
}

void CNumberFormatSection::Apply(double value, std::u16string& out) const {
  if (color != 0) AppendColorTag(out, color);
  if (!scientific) {
    auto digits = DecimalDigits::Rounded(value, decimalPlaces + (percent ? 2 : 0));
    if (percent && !digits.IsZero()) digits.SetPoint(digits.Point() + 2);
    if (digits.Point() <= kLongestInteger) {
      AppendNumber(digits, value == 0, out);
      if (percent) out += u'%';
      out += suffix;
      return;
    }
  }
  AppendScientific(value, out);
}

void CNumberFormatSection::AppendScientific(double value, std::u16string& out) const {
  DecimalDigits digits(value);
  int exponent = digits.IsZero() ? 0 : digits.Point() - 1 + (percent ? 2 : 0);
  if (!digits.IsZero()) digits.SetPoint(1);
  digits.RoundAt(decimalPlaces);
  if (digits.Point() > 1) {  // Rounding has made 10.0 of 9.99.
    digits.SetPoint(1);
    ++exponent;
  }
  AppendNumber(digits, value == 0, out);
  out += u'e';
  out += exponent < 0 ? u'-' : u'+';
  AppendInteger(out, std::abs(exponent));
  if (percent) out += u'%';
  out += suffix;
}

void CNumberFormatSection::AppendNumber(const DecimalDigits& digits, bool isZero,
                                        std::u16string& out) const {
  const auto& locale = platform::CurrentLocale();
  const std::size_t start = out.size();
  out += prefix;
  if (signLeads) {
    AppendLeadingSigns(digits, start, out);
  } else if (parentheses && digits.IsNegative()) {
    out += u'(';
  }

  const int shown = std::max({digits.Point(), zeroIntegers, isZero ? 0 : 1});
  for (int left = shown; left > 0; --left) {
    out += static_cast<char16_t>(digits.At(digits.Point() - left));
    if (groupSize > 0 && left > 1 && (left - 1) % groupSize == 0) out += locale.thousandsSeparator;
  }
  const int places = std::max(digits.Places(), zeroDecimals);
  if (places > 0) out += locale.decimalSeparator;
  for (int place = 0; place < places; ++place)
    out += static_cast<char16_t>(digits.At(digits.Point() + place));

  if (!signLeads) {
    AppendTrailingSigns(digits, out);
  } else if (parentheses && digits.IsNegative()) {
    out += u')';
  }
}

void CNumberFormatSection::AppendLeadingSigns(const DecimalDigits& digits, std::size_t start,
                                              std::u16string& out) const {
  const auto& symbol = platform::CurrentLocale().currencySymbol;
  if (currency && currencyBeforeSign) out += symbol;
  if (!digits.IsNegative()) {
    if (explicitSign) out += u'+';
  } else if (parentheses) {
    out += u'(';
  } else if (color == 0 || explicitSign) {
    out += u'-';
  }
  if (currency && !currencyBeforeSign) out += symbol;
  if (space && out.size() > start) out += u' ';
}

void CNumberFormatSection::AppendTrailingSigns(const DecimalDigits& digits,
                                               std::u16string& out) const {
  const auto& symbol = platform::CurrentLocale().currencySymbol;
  if (space) out += u' ';
  if (currency && currencyBeforeSign) out += symbol;
  if (!digits.IsNegative()) {
    if (explicitSign) out += u'+';
  } else {
    out += parentheses ? u')' : u'-';
  }
  if (currency && !currencyBeforeSign) out += symbol;
}

std::u16string CNumberFormatSection::ExcelPattern() const {
  if (static_cast<const NumberLayout&>(*this) == NumberLayout()) return {};
  std::u16string pattern;
  const int shown = std::max({zeroIntegers, 1, groupSize > 0 ? groupSize + 1 : 0});
  for (int left = shown; left > 0; --left) {
    pattern += left <= zeroIntegers ? u'0' : u'#';
    if (groupSize > 0 && left > 1 && (left - 1) % groupSize == 0) pattern += u',';
  }
  if (decimalPlaces > 0) {
    pattern += u'.';
    pattern.append(zeroDecimals, u'0').append(decimalPlaces - zeroDecimals, u'#');
  }
  if (percent) pattern += u'%';
  if (currency)
    pattern.insert(signLeads ? 0 : pattern.size(), platform::CurrentLocale().currencySymbol);
  return pattern;
}

}  // namespace ZRReuse
