/*
 * Rounds a double to decimal digits and spells them in Chinese, as money or as a plain number.
 * Both ways share one routine for the whole part and word the decimals themselves. They test the
 * size after rounding and before writing, so a refused value leaves the output untouched. The two
 * character helpers use the same tables.
 */
#include "Reuse/Format/ChineseNumber.h"

#include <algorithm>

#include "Reuse/Format/DecimalDigits.h"
#include "platform/text/characters.h"

namespace ZRReuse {
namespace {

constexpr std::u16string_view kUnitsInGroup = u"个拾佰仟";
constexpr std::u16string_view kGroupUnits = u"元万亿";
// With a 13th digit, left / 4 would reach 3 in AppendWholePart, behind the last group unit.
constexpr int kMostIntegerDigits = 12;

char16_t UpperDigit(char16_t digit) { return kUpperDigits[digit - u'0']; }

// Writes nothing for 0. Groups of four digits end in 万 or 亿; zeros between two other digits
// are read as one.
void AppendWholePart(const DecimalDigits& digits, std::u16string& out) {
  // A pending zero outlives its group and is written only before a later digit: 10001 gives 壹万零壹,
  // but 100000 gives 壹拾万.
  bool zeroPending = false, groupHasDigit = false;
  for (int left = digits.Point() - 1; left >= 0; --left) {
    const char digit = digits.At(digits.Point() - 1 - left);
    if (digit == '0') {
      zeroPending = true;
    } else {
      if (zeroPending) out += kUpperDigits[0];
      out += UpperDigit(digit);
      if (left % 4 > 0) out += kUnitsInGroup[left % 4];
      zeroPending = false;
      groupHasDigit = true;
    }
    if (left % 4 == 0) {
      // A group of zeros gets no unit, so 10^8 is 壹亿 without 万. The caller writes 元 itself.
      if (left > 0 && groupHasDigit) out += kGroupUnits[left / 4];
      groupHasDigit = false;
    }
  }
}

}  // namespace

bool IsUpperNumeral(char16_t character) {
  constexpr char16_t kFirstIdeograph = 0x4E00;
  constexpr auto kNone = std::u16string_view::npos;
  if (character < kFirstIdeograph) return false;  // Most texts have none.
  // The search from 1 leaves out 个 and 元, the first entries.
  return kUpperDigits.find(character) != kNone || kUnitsInGroup.find(character, 1) != kNone ||
         kGroupUnits.find(character, 1) != kNone;
}

void KeepUpperDigits(std::u16string& text, std::size_t start) {
  const auto begin = text.begin() + static_cast<std::ptrdiff_t>(start);
  // Other characters must go first, because UpperDigit uses its argument as an index without a
  // check.
  text.erase(std::remove_if(begin, text.end(), [](char16_t c) { return !platform::IsDigit(c); }),
             text.end());
  std::transform(begin, text.end(), begin, UpperDigit);
}

bool AppendMoneyInWords(double value, std::u16string& out) {
  const auto digits = DecimalDigits::Rounded(value, 2);
  if (digits.Point() > kMostIntegerDigits) return false;
  if (digits.IsZero()) {
    out += u"零元整";
    return true;
  }
  if (digits.IsNegative()) out += u'负';
  AppendWholePart(digits, out);
  // Without a whole part there is neither 元 nor a filling zero: 0.05 is 伍分, while 3.05 is 叁元零伍分.
  const bool hasInteger = digits.Point() > 0;
  if (hasInteger) out += u'元';
  const char tenths = digits.At(digits.Point()), hundredths = digits.At(digits.Point() + 1);
  if (tenths != '0') {
    out += UpperDigit(tenths);
    out += u'角';
  } else if (hasInteger && hundredths != '0') {
    out += kUpperDigits[0];
  }
  if (hundredths != '0') {
    out += UpperDigit(hundredths);
    out += u'分';
  } else {
    out += u'整';
  }
  return true;
}

bool AppendNumberInWords(double value, int decimalPlaces, int zeroDecimals, std::u16string& out) {
  const auto digits = DecimalDigits::Rounded(value, decimalPlaces);
  if (digits.Point() > kMostIntegerDigits) return false;
  if (digits.IsNegative()) out += u'负';
  AppendWholePart(digits, out);
  if (digits.Point() <= 0) out += kUpperDigits[0];
  // The larger count wins, so 12.5 with two zeroDecimals ends in 点伍零.
  const int places = std::max(digits.Places(), zeroDecimals);
  if (places > 0) out += u'点';
  for (int place = 0; place < places; ++place) out += UpperDigit(digits.At(digits.Point() + place));
  return true;
}

}  // namespace ZRReuse
