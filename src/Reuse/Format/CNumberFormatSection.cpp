/*
 * Parses one section of a number format, such as "$-#,##0.00", into a layout and the texts around
 * the digits, and writes numbers by it. Parse finds the span of the digits first; what it counts
 * there goes into the layout, and what lies outside is shared out among prefix, signs and suffix.
 * Apply rounds the value to decimal digits and hands them to AppendNumber, which puts AppendBefore
 * and AppendBehind around them; AppendEnd comes last. ExcelPattern takes its texts from the same
 * three methods, so a change to them alters both outputs.
 */
#include "Reuse/Format/CNumberFormatSection.h"

#include <algorithm>

#include "Reuse/Format/ColorTag.h"
#include "Reuse/Text/AppendInteger.h"
#include "platform/text/letter_case.h"
#include "platform/text/locale.h"

namespace ZRReuse {
namespace {

constexpr std::u16string_view kSigns = u"$()+-", kSignsAndPercent = u"$()+-%";
// A number with more digits before its point is shown in scientific form.
constexpr int kLongestInteger = 64;
// A sum has no more digits that are right. Without a format the others would be shown as well.
constexpr int kSureDigits = 15;
constexpr auto kNone = std::u16string_view::npos;

int CountOf(std::u16string_view text, std::u16string_view characters) {
  return static_cast<int>(
      std::ranges::count_if(text, [&](char16_t c) { return characters.find(c) != kNone; }));
}

// Behind the digits, a letter, a slash or a sign such as "€" begins the unit. Blanks, apostrophes
// and dashes may part digits.
bool BeginsUnit(char16_t c) {
  const bool isDashOrQuote = c >= 0x2010 && c <= 0x201F;
  return platform::IsAsciiLetter(c) || c == u'/' ||
         (c > 0x7F && !platform::IsWhiteSpace(c) && !isDashOrQuote);
}

struct Span {
  std::size_t begin, end;
};

// Finds the digits, with the point and the commas that belong to them. Others are text, as in
// "0.00 kr.", "Fr. 0.00" and "0.0 l/100 km".
Span FindNumber(std::u16string_view text) {
  std::size_t begin = text.find_first_of(u"0#");
  const auto unit =
      std::find_if(text.begin() + std::min(begin, text.size()), text.end(), BeginsUnit);
  std::size_t end = text.substr(0, unit - text.begin()).find_last_of(u"0#") + 1;
  if (begin == kNone) {
    const std::size_t sign = text.find_last_of(kSignsAndPercent);
    begin = end = sign == kNone ? text.size() : sign + 1;
    return {begin, end};
  }
  // A point beside the digits joins them only if they have none yet: ".00" takes it in, while the
  // last one of "0.00." is left as text.
  const bool hasPoint = text.substr(begin, end - begin).find(u'.') != kNone;
  const auto belongs = [&](char16_t c) { return c == u',' || (c == u'.' && !hasPoint); };
  while (begin > 0 && belongs(text[begin - 1])) --begin;
  while (end < text.size() && belongs(text[end])) ++end;
  return {begin, end};
}

// Parentheses around a mere word belong to the text, as in "0.0 W/(m²K)". While the signs are
// sought, these two characters, which no text has, stand for them.
constexpr char16_t kOpening = 0xE000, kClosing = 0xE001;

std::u16string MarkWordsInParentheses(std::u16string_view text) {
  std::u16string marked(text);
  for (auto open = text.find(u'('); open != kNone; open = text.find(u'(', open + 1)) {
    // A digit or another parenthesis found first means that this is no mere word, so the pair in
    // "(0.00)" goes on meaning a negative value.
    const std::size_t close = text.find_first_of(u"()0#", open + 1);
    if (close == kNone || text[close] != u')') continue;
    if (std::ranges::none_of(text.substr(open, close - open), platform::IsLetter)) continue;
    marked[open] = kOpening;
    marked[close] = kClosing;
  }
  return marked;
}

void ShowParentheses(std::u16string& text) {
  std::ranges::replace(text, kOpening, u'(');
  std::ranges::replace(text, kClosing, u')');
}

void EraseSigns(std::u16string& text) {
  std::erase_if(text, [](char16_t c) { return kSignsAndPercent.find(c) != kNone; });
}

}  // namespace

void CNumberFormatSection::Parse(std::u16string_view text) {
  *this = {};
  if (text.empty()) return;
  // The colour has to be known before ParseSigns, which gives "-" another meaning in a coloured
  // section.
  ParseRgbColor(text, color);
  // The text becomes a view of this string, which therefore has to live until the end of the
  // method. Each mark replaces one character, so positions stay the same.
  std::u16string marked;
  if (text.find(u'(') != kNone) text = marked = MarkWordsInParentheses(text);

  const Span span = FindNumber(text);
  const auto number = text.substr(span.begin, span.end - span.begin);
  // Without a point the decimals are empty; otherwise they begin with the point. "#,##0.0#" gives
  // zeroIntegers 1, zeroDecimals 1 and decimalPlaces 2, and the digits behind its last comma give
  // groupSize 3.
  const std::size_t point = std::min(number.find(u'.'), number.size());
  const auto integers = number.substr(0, point), decimals = number.substr(point);
  zeroIntegers = CountOf(integers, u"0");
  zeroDecimals = CountOf(decimals, u"0");
  decimalPlaces = CountOf(decimals, u"0#");
  percent = text.find(u'%') != kNone;
  if (const std::size_t comma = number.rfind(u','); comma != kNone)
    groupSize = comma < point ? CountOf(integers.substr(comma), u"0#") : 3;
  // Without a point the end of the text is handed over, so any sign counts as leading: "0-" writes
  // -5 as "-5".
  ParseSigns(text, decimals.empty() ? text.size() : span.begin + point);

  scientific = text.starts_with(u'e');
  if (scientific) return;
  ParseTextBefore(text.substr(0, span.begin));
  ParseTextBehind(text.substr(span.end));
  if (marked.empty()) return;
  for (auto* const part : {&prefix, &suffix, &amidSigns_, &beforeDigits_, &behindDigits_})
    ShowParentheses(*part);
}

void CNumberFormatSection::ParseForZero(std::u16string_view text) {
  OLE_COLOR ownColor = 0;
  auto plain = text;
  ParseRgbColor(plain, ownColor);
  if (plain.find_first_of(u"0#") != kNone) return Parse(text);
  *this = {};
  color = ownColor;
  zeroIntegers = decimalPlaces = 0;
  isText_ = true;
  for (const char16_t c : plain) {
    if (c == u'$') {
      prefix += platform::CurrentLocale().currencySymbol;
    } else {
      prefix += c;
    }
  }
}

// Mere blanks between signs and digits are no text: they ask for a blank beside the number.
std::u16string_view CNumberFormatSection::TakeSpace(std::u16string_view text) {
  if (text.find_first_not_of(u' ') != kNone) return text;
  // An empty text leaves the flag alone, so a blank found by an earlier call survives.
  space |= !text.empty();
  return {};
}

void CNumberFormatSection::ParseTextBefore(std::u16string_view text) {
  const std::size_t first = text.find_first_of(kSignsAndPercent);
  prefix = text.substr(0, first);
  if (first == kNone) return;
  const std::size_t last = text.find_last_of(kSignsAndPercent);
  std::u16string amid(text.substr(first, last - first));
  EraseSigns(amid);
  amidSigns_ = TakeSpace(amid);
  beforeDigits_ = TakeSpace(text.substr(last + 1));
}

void CNumberFormatSection::ParseTextBehind(std::u16string_view text) {
  const std::size_t last = text.find_last_of(kSignsAndPercent);
  if (last == kNone) {
    suffix = text;
    return;
  }
  suffix = text.substr(last + 1);
  const std::size_t sign = text.find_last_of(kSigns);
  if (sign == kNone) {  // Only a "%" follows.
    behindDigits_ = text.substr(0, last);
    return;
  }
  std::u16string behind(text.substr(0, sign));
  // In "0.00%-" the percent sign comes before the last sign. It then stays in this text, and
  // AppendEnd must not write a second one.
  percentBehindDigits_ = behind.find(u'%') != kNone;
  std::erase_if(behind, [](char16_t c) { return kSigns.find(c) != kNone; });
  behindDigits_ = TakeSpace(behind);
}

void CNumberFormatSection::ParseSigns(std::u16string_view text, std::size_t point) {
  const std::size_t plus = text.find(u'+'), minus = text.find(u'-'), dollar = text.find(u'$');
  const std::size_t sign = plus != kNone ? plus : minus != kNone ? minus : dollar;
  // A minus is the default and asks for nothing by itself; in a coloured section it keeps the "-"
  // that the colour would otherwise replace.
  explicitSign = plus != kNone || (minus != kNone && color != 0);
  signLeads = sign == kNone || sign < point;
  parentheses = text.find(u'(') != kNone;
  currency = dollar != kNone;
  if (!currency) return;
  if (!parentheses) {
    currencyBeforeSign = dollar <= sign;
  } else {
    // In "($0.00)" the bracket is at 0 and the dollar at 1, so the symbol goes inside; "$(0.00)"
    // puts it outside.
    const std::size_t bracket = text.find(signLeads ? u'(' : u')');
    currencyBeforeSign = bracket != kNone && dollar < bracket;
  }
}

template <class Number>
void CNumberFormatSection::Apply(Number value, std::u16string& out) const {
  if (color != 0) AppendColorTag(out, color);
  if (!scientific) {
    // A percentage is rounded two places further down before its point moves: 0.12345 under "0.0%"
    // is rounded to 0.123 and then shown as 12.3.
    auto digits = DecimalDigits::Rounded(value, decimalPlaces + (percent ? 2 : 0));
    const bool hasFormat = static_cast<const NumberLayout&>(*this) != NumberLayout();
    if (!hasFormat) digits.RoundAt(std::max(0, kSureDigits - digits.Point()));
    if (percent && !digits.IsZero()) digits.SetPoint(digits.Point() + 2);
    if (digits.Point() <= kLongestInteger) {
      // The value itself is tested, not the digits: under "#.##" a 0 may go without a digit before
      // the point, but 0.001, which is rounded to zero, shows "0".
      AppendNumber(digits, value == 0, out);
      return AppendEnd(out);
    }
  }
  // The value is converted anew without rounding, as AppendScientific rounds by itself once the
  // point is set, and adds the two places of a percentage to the exponent.
  AppendScientific(DecimalDigits(value), out);
}

template void CNumberFormatSection::Apply(double value, std::u16string& out) const;
template void CNumberFormatSection::Apply(std::int64_t value, std::u16string& out) const;

void CNumberFormatSection::AppendScientific(DecimalDigits digits, std::u16string& out) const {
  const bool isZero = digits.IsZero();
  int exponent = isZero ? 0 : digits.Point() - 1 + (percent ? 2 : 0);
  // The point moves before the rounding, since decimal places count from it: 1234 has exponent 3,
  // becomes 1.234 and, with two places, 1.23.
  if (!isZero) digits.SetPoint(1);
  digits.RoundAt(decimalPlaces);
  if (digits.Point() > 1) {  // Rounding has made 10.0 of 9.99.
    digits.SetPoint(1);
    ++exponent;
  }
  AppendNumber(digits, isZero, out);
  out += u'e';
  out += exponent < 0 ? u'-' : u'+';
  AppendInteger(out, std::abs(exponent));
  AppendEnd(out);
}

void CNumberFormatSection::AppendNumber(const DecimalDigits& digits, bool isZero,
                                        std::u16string& out) const {
  const auto& locale = platform::CurrentLocale();
  const NumberSign sign = digits.Sign();
  AppendBefore(sign, out);
  const int shown = std::max({digits.Point(), zeroIntegers, isZero ? 0 : 1});
  for (int left = shown; left > 0; --left) {
    // Places before the first digit are asked for too: 5 under "000" reads At(-2), At(-1) and
    // At(0), and the first two have to give "0".
    out += static_cast<char16_t>(digits.At(digits.Point() - left));
    // Behind this digit left - 1 others still follow, so 1234567 in groups of 3 gets its
    // separators when left is 7 and 4.
    if (groupSize > 0 && left > 1 && (left - 1) % groupSize == 0) out += locale.thousandsSeparator;
  }
  const int places = std::max(digits.Places(), zeroDecimals);
  if (places > 0) out += locale.decimalSeparator;
  for (int place = 0; place < places; ++place)
    out += static_cast<char16_t>(digits.At(digits.Point() + place));
  AppendBehind(sign, out);
}

void CNumberFormatSection::AppendBefore(NumberSign sign, std::u16string& out) const {
  const std::size_t start = out.size();
  out += prefix;
  // When the signs trail, only the opening parenthesis is written here, and AppendTrailingSigns
  // closes it; with leading signs AppendBehind does.
  if (signLeads) {
    AppendLeadingSigns(sign, start, out);
  } else if (parentheses && sign == NumberSign::Minus) {
    out += u'(';
  }
  out += beforeDigits_;
}

void CNumberFormatSection::AppendBehind(NumberSign sign, std::u16string& out) const {
  out += behindDigits_;
  if (!signLeads) {
    AppendTrailingSigns(sign, out);
  } else if (parentheses && sign == NumberSign::Minus) {
    out += u')';
  }
}

void CNumberFormatSection::AppendEnd(std::u16string& out) const {
  if (percent && !percentBehindDigits_) out += u'%';
  out += suffix;
}

void CNumberFormatSection::AppendLeadingSigns(NumberSign sign, std::size_t start,
                                              std::u16string& out) const {
  const auto& symbol = platform::CurrentLocale().currencySymbol;
  if (currency && currencyBeforeSign) out.append(symbol).append(amidSigns_);
  if (sign != NumberSign::Minus) {
    if (explicitSign && sign == NumberSign::Plus) out += u'+';
  } else if (parentheses) {
    out += u'(';
  } else if (color == 0 || explicitSign) {
    // In a coloured section the colour alone marks the negative value, unless the format names the
    // sign.
    out += u'-';
  }
  if (!currency || !currencyBeforeSign) out += amidSigns_;
  if (currency && !currencyBeforeSign) out += symbol;
  // The blank needs something before it: "- 0.00" writes -5 as "- 5.00" but 5 as "5.00".
  if (space && out.size() > start) out += u' ';
}

void CNumberFormatSection::AppendTrailingSigns(NumberSign sign, std::u16string& out) const {
  const auto& symbol = platform::CurrentLocale().currencySymbol;
  if (space) out += u' ';
  if (currency && currencyBeforeSign) out += symbol;
  if (sign != NumberSign::Minus) {
    if (explicitSign && sign == NumberSign::Plus) out += u'+';
  } else {
    // A trailing minus is written in a coloured section too.
    out += parentheses ? u')' : u'-';
  }
  if (currency && !currencyBeforeSign) out += symbol;
}

// A spreadsheet's format takes signs and blanks as they are, and needs quotes around other texts. A
// quote would end these, so a double prime stands for it.
static std::u16string Quoted(std::u16string_view text) {
  constexpr std::u16string_view kPlain = u"+-() ";
  const std::size_t begin = text.find_first_not_of(kPlain);
  if (begin == kNone) return std::u16string(text);
  std::u16string quoted(text);
  std::ranges::replace(quoted, u'"', u'\u2033');
  // The closing quote goes in first, as the opening one would shift its place. Blanks and signs at
  // either end stay outside of the quotes.
  quoted.insert(text.find_last_not_of(kPlain) + 1, 1, u'"');
  return quoted.insert(begin, 1, u'"');
}

std::u16string CNumberFormatSection::ExcelPattern(NumberSign sign) const {
  std::u16string before, behind;
  AppendBefore(sign, before);
  AppendBehind(sign, behind);
  AppendEnd(behind);

  std::u16string pattern = Quoted(before);
  const int zeros = std::max(zeroIntegers, 1);  // Only a value of 0 may show no digit.
  // One digit more than a group is needed to show a comma: a groupSize of 3 gives four places,
  // "#,##0".
  for (int left = isText_ ? 0 : std::max(zeros, groupSize + 1); left > 0; --left) {
    pattern += left <= zeros ? u'0' : u'#';
    if (groupSize > 0 && left > 1 && (left - 1) % groupSize == 0) pattern += u',';
  }
  if (decimalPlaces > 0) {
    pattern += u'.';
    pattern.append(zeroDecimals, u'0').append(decimalPlaces - zeroDecimals, u'#');
  }
  if (!percent) return pattern + Quoted(behind);
  // Only outside of quotes does it multiply the number.
  const std::size_t percentSign = behind.find(u'%');
  return pattern + Quoted(behind.substr(0, percentSign)) + u'%' +
         Quoted(behind.substr(percentSign + 1));
}

}  // namespace ZRReuse
