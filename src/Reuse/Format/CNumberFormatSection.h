// One section of a number format: how positive, negative or zero values are written.
#pragma once

#include <string>
#include <string_view>

#include "Reuse/Format/DecimalDigits.h"
#include "platform/com/abi.h"

namespace ZRReuse {

struct NumberLayout {
  // At most so many are shown. Beyond zeroDecimals, zeros at the end are left out.
  int decimalPlaces = 9;
  int zeroDecimals = 0;
  int zeroIntegers = 1;  // So many digits are always shown before the point.
  // So many digits stand between two thousands separators. With 0 there are no groups.
  int groupSize = 0;
  bool scientific = false;
  bool percent = false;
  bool currency = false;
  bool parentheses = false;        // Negative values stand in parentheses.
  bool explicitSign = false;       // A "+" is shown, and a "-" in spite of a colour.
  bool signLeads = true;           // Sign and currency stand before the number.
  bool currencyBeforeSign = true;  // The currency symbol stands before the sign, not behind it.
  bool space = false;              // A blank parts the number from its sign and currency.
  OLE_COLOR color = 0;             // With 0 the section has no colour of its own.

  bool operator==(const NumberLayout&) const = default;
};

class CNumberFormatSection : public NumberLayout {
 public:
  std::u16string prefix, suffix;  // These stand before and behind everything else.

  void Parse(std::u16string_view text);
  // A section for zero may have no digits. All of it is then a text, in which "$" is the currency.
  void ParseForZero(std::u16string_view text);
  // The value is a double or a std::int64_t, and must be finite.
  template <class Number>
  void Apply(Number value, std::u16string& out) const;
  // Answers the section of a spreadsheet's format that shows values of that sign as Apply does.
  std::u16string ExcelPattern(NumberSign sign) const;

 private:
  void ParseTextBefore(std::u16string_view text);
  void ParseTextBehind(std::u16string_view text);
  std::u16string_view TakeSpace(std::u16string_view text);
  void ParseSigns(std::u16string_view text, std::size_t point);
  void AppendNumber(const DecimalDigits& digits, bool isZero, std::u16string& out) const;
  void AppendScientific(DecimalDigits digits, std::u16string& out) const;
  // These three write what stands before the digits, behind them, and behind an exponent.
  void AppendBefore(NumberSign sign, std::u16string& out) const;
  void AppendBehind(NumberSign sign, std::u16string& out) const;
  void AppendEnd(std::u16string& out) const;
  void AppendLeadingSigns(NumberSign sign, std::size_t start, std::u16string& out) const;
  void AppendTrailingSigns(NumberSign sign, std::u16string& out) const;

  // Other characters stay where they stand: between the sign and the currency, before the digits,
  // and behind them.
  std::u16string amidSigns_, beforeDigits_, behindDigits_;
  bool percentBehindDigits_ = false;  // The "%" is among that last text.
  bool isText_ = false;               // It is a section for zero without digits.
};

}  // namespace ZRReuse
