// One section of a number format: how positive, negative or zero values are written.
#pragma once

#include <string>
#include <string_view>

#include "Reuse/Format/DecimalDigits.h"
#include "platform/com/abi.h"

namespace ZRReuse {

struct NumberLayout {
  int decimalPlaces = 9;  // at most so many; those beyond zeroDecimals only while not 0
  int zeroDecimals = 0;
  int zeroIntegers = 1;  // digits always shown before the point
  int groupSize = 0;     // digits between two thousands separators; 0: none
  bool scientific = false;
  bool percent = false;
  bool currency = false;
  bool parentheses = false;        // around negative values
  bool explicitSign = false;       // "+" is shown, and "-" in spite of a colour
  bool signLeads = true;           // sign and currency stand before the number
  bool currencyBeforeSign = true;  // else between sign and number
  bool space = false;              // between the number and its sign and currency
  OLE_COLOR color = 0;             // 0: none

  bool operator==(const NumberLayout&) const = default;
};

class CNumberFormatSection : public NumberLayout {
 public:
  std::u16string prefix, suffix;

  void Parse(std::u16string_view text);
  // The value must be finite.
  void Apply(double value, std::u16string& out) const;
  // The section in the language of spreadsheets; empty for the default section.
  std::u16string ExcelPattern() const;

 private:
  void ParseSigns(std::u16string_view text, std::size_t point);
  void AppendNumber(const DecimalDigits& digits, bool isZero, std::u16string& out) const;
  void AppendLeadingSigns(const DecimalDigits& digits, std::size_t start,
                          std::u16string& out) const;
  void AppendTrailingSigns(const DecimalDigits& digits, std::u16string& out) const;
  void AppendScientific(double value, std::u16string& out) const;
};

}  // namespace ZRReuse
