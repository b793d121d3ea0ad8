/*
 * Writes values by a whole format: sections for positive, negative and zero values, upper digits,
 * words, or a map from numbers to texts. Init picks the kind and parses the format; Append later
 * branches on that kind and sends the value to a section, the words or the map. Where the words or
 * the map have no answer, the positive section writes the number instead, so it has to be usable
 * whatever the kind. Large integers take a way of their own, since a double would lose their last
 * digits.
 */
#include "Reuse/Format/CValueFormatter.h"

#include <algorithm>
#include <cmath>
#include <limits>

#include "Reuse/Format/ChineseNumber.h"
#include "platform/text/locale.h"

namespace ZRReuse {
namespace {

constexpr std::u16string_view kUpperDigitsMark = u"$$$", kWordsMark = u"$$";

// Answers half a unit of the last place that the section shows.
double HalfStep(const CNumberFormatSection& section) {
  // For "0.00" this is 0.005, and for "0.0%" it is 0.0005, as a percentage shows two places more
  // of the value.
  return 0.5 / std::pow(10.0, section.decimalPlaces + (section.percent ? 2 : 0));
}

void AppendNotFinite(double value, std::u16string& out) {
  out += std::isnan(value) ? u"NaN" : value < 0 ? u"-∞" : u"∞";
}

// In spreadsheets "_" and the sign behind it are a blank as wide as that sign. Here they are
// nothing.
std::u16string WithoutPadding(std::u16string_view format) {
  std::u16string text;
  for (std::size_t i = 0; i < format.size(); ++i) {
    // Counting a missing character as "_" keeps an underscore at the end as text, for there is no
    // sign behind it.
    const char16_t next = i + 1 < format.size() ? format[i + 1] : u'_';
    const bool isSign =
        next != u'_' && next != u'#' && !platform::IsDigit(next) && !platform::IsAsciiLetter(next);
    if (format[i] == u'_' && isSign) {
      ++i;
    } else {
      text += format[i];
    }
  }
  return text;
}

}  // namespace

void CValueFormatter::Init(std::u16string_view format) {
  Reset();
  // This mark counts anywhere in the format and is tested first, because "$$$" begins with "$$" as
  // well.
  if (const auto mark = format.find(kUpperDigitsMark); mark != format.npos) {
    kind_ = ValueFormatKind::UpperDigits;
    std::u16string sections(format);
    ParseSections(sections.erase(mark, kUpperDigitsMark.size()));
    // The digits of a colour tag are none of the number's.
    positive_.color = 0;
    if (negative_) negative_->color = 0;
    if (zero_) zero_->color = 0;
  } else if (format.starts_with(kWordsMark)) {
    format.remove_prefix(kWordsMark.size());
    kind_ = format.empty() ? ValueFormatKind::MoneyInWords : ValueFormatKind::NumberInWords;
    ParseSections(format);
  } else if (format.size() > 2 && format.front() == u'{' && format.back() == u'}') {
    kind_ = ValueFormatKind::ValueMap;
    ParseValueMap(format.substr(1, format.size() - 2));
  } else {
    ParseSections(format);
  }
}

void CValueFormatter::ParseSections(std::u16string_view text) {
  const std::u16string plain = WithoutPadding(text);
  std::u16string_view format = plain;
  const auto takeSection = [&format] {
    const auto section = format.substr(0, format.find(u';'));
    format.remove_prefix(std::min(section.size() + 1, format.size()));
    return section;
  };
  positive_.Parse(takeSection());
  if (const auto negative = takeSection(); !negative.empty()) {
    negative_.emplace().Parse(negative);
    // The limit lies at most half a step below zero: with "(0.00)" as the negative section, -0.006
    // is surely written by it, while values nearer to zero may stay with the positive one.
    if (!negative_->scientific) negativeBelow_ = -std::min(kBalance, HalfStep(*negative_));
  }
  if (format.empty()) return;
  zero_.emplace().ParseForZero(format);
  // Values that would round to zero count as zero: "0.0;;none" writes "none" for 0.04, but 0.1 for
  // 0.06.
  zeroBelow_ = HalfStep(positive_);
  zeroAbove_ = -HalfStep(negative_ ? *negative_ : positive_);
}

void CValueFormatter::ParseValueMap(std::u16string_view pairs) {
  while (!pairs.empty()) {
    const auto pair = pairs.substr(0, pairs.find(u','));
    pairs.remove_prefix(std::min(pair.size() + 1, pairs.size()));
    // A pair without "=" is passed over, and for a number given twice the later text wins.
    if (const auto equals = pair.find(u'='); equals != pair.npos)
      texts_[platform::LeadingInteger(pair.substr(0, equals))] = pair.substr(equals + 1);
  }
}

std::u16string CValueFormatter::Format(double value) const {
  std::u16string text;
  Append(value, text);
  return text;
}

std::u16string CValueFormatter::Format(std::int64_t value) const {
  const auto nearest = static_cast<double>(value);
  // Below 2 to the power of 53 the double is exact. The bound itself is left out, since the next
  // integer above it rounds to it as well.
  if (std::fabs(nearest) < 0x1p53) return Format(nearest);
  std::u16string text;
  const bool isUpper = kind_ == ValueFormatKind::UpperDigits;
  if (isUpper || kind_ == ValueFormatKind::Sections) {
    AppendBySection(value, text);
  } else {
    positive_.Apply(value, text);  // Words and value maps end far below.
  }
  if (isUpper) KeepUpperDigits(text, 0);
  return text;
}

void CValueFormatter::Append(double value, std::u16string& out) const {
  if (!std::isfinite(value)) return AppendNotFinite(value, out);
  switch (kind_) {
    case ValueFormatKind::Sections: return AppendBySection(value, out);
    case ValueFormatKind::UpperDigits: {
      // Only the part that this call adds may be changed, for the caller's text can stand before
      // it.
      const std::size_t start = out.size();
      AppendBySection(value, out);
      return KeepUpperDigits(out, start);
    }
    case ValueFormatKind::MoneyInWords:
      if (!AppendMoneyInWords(value, out)) positive_.Apply(value, out);
      return;
    case ValueFormatKind::NumberInWords: return AppendInWords(value, out);
    case ValueFormatKind::ValueMap: return AppendMapped(value, out);
  }
}

template <class Number>
void CValueFormatter::AppendBySection(Number value, std::u16string& out) const {
  if (zero_ && value > zeroAbove_ && value < zeroBelow_) {
    // Zero itself is handed on instead of the value, so a remainder such as 0.004 cannot bring in
    // its own digits or sign.
    zero_->Apply(0.0, out);
  } else {
    (negative_ && value < negativeBelow_ ? *negative_ : positive_).Apply(value, out);
  }
}

void CValueFormatter::AppendInWords(double value, std::u16string& out) const {
  const std::size_t start = out.size();
  out += positive_.prefix;
  const int places = std::min(positive_.decimalPlaces, 9);
  if (AppendNumberInWords(value, places, positive_.zeroDecimals, out)) {
    out += positive_.suffix;
  } else {
    // The prefix must go again, because Apply writes it too.
    out.resize(start);
    positive_.Apply(value, out);
  }
}

void CValueFormatter::AppendMapped(double value, std::u16string& out) const {
  using Limits = std::numeric_limits<std::int32_t>;
  const double whole = std::trunc(value);
  // A number outside the range has no key, and the cast would be undefined for it.
  if (whole >= Limits::min() && whole <= Limits::max()) {
    const auto found = texts_.find(static_cast<std::int32_t>(whole));
    if (found != texts_.end()) {
      out += found->second;
      return;
    }
  }
  positive_.Apply(whole, out);
}

std::u16string CValueFormatter::ToExcelFormat() const {
  const bool isDefault = !negative_ && !zero_ && positive_ == NumberLayout();
  if (kind_ != ValueFormatKind::Sections || isDefault) return {};
  CNumberFormatSection below = negative_.value_or(positive_);
  if (positive_.scientific || below.scientific) return {};
  below.color = 0;  // Only on pages may a colour stand for the minus.
  const std::u16string positive = positive_.ExcelPattern(NumberSign::Plus);
  const std::u16string negative = below.ExcelPattern(NumberSign::Minus);
  // A spreadsheet puts the "-" before a single section by itself, so "0.00" needs no second one.
  if (!zero_ && negative == u'-' + positive) return positive;
  const std::u16string zero = zero_ ? zero_->ExcelPattern(NumberSign::Plus) : positive;
  const std::u16string format = positive + u';' + negative + u';' + zero;
  constexpr std::size_t kLongest = 255;  // Spreadsheets refuse a file with a longer one.
  return format.size() > kLongest ? std::u16string() : format;
}

}  // namespace ZRReuse
