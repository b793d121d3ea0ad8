// Numbers as texts, by a format of the template. A format is read once and then serves many
// values; every text is a valid format.
//
//   #,##0.00;(#,##0.00);0    sections for positive, negative and zero values
//   rgb(255,0,0)0.00         a section with a colour, see ColorTag.h
//   $$                       money in Chinese words
//   $$0.00                   a number in Chinese words
//   $$$0                     Chinese upper-case digits
//   {1=one,2=two}            texts for whole numbers
#pragma once

#include <map>
#include <optional>
#include <string>
#include <string_view>

#include "Reuse/Format/CNumberFormatSection.h"

namespace ZRReuse {

// Sums of amounts that balance may miss zero by less.
constexpr double kBalance = 1e-6;

enum class ValueFormatKind { Sections, UpperDigits, MoneyInWords, NumberInWords, ValueMap };

class CValueFormatter {
 public:
  CValueFormatter() = default;
  explicit CValueFormatter(std::u16string_view format) { Init(format); }

  void Init(std::u16string_view format);
  void Reset() { *this = {}; }

  void Append(double value, std::u16string& out) const;
  std::u16string Format(double value) const;
  std::u16string Format(std::int64_t value) const;  // It keeps digits that a double can't hold.
  // Writes the sections as a spreadsheet's number format, with quotes around texts. The result is
  // empty for the default format, and for what spreadsheets can't show so.
  std::u16string ToExcelFormat() const;

  ValueFormatKind Kind() const { return kind_; }
  const CNumberFormatSection& PositiveSection() const { return positive_; }

 private:
  void ParseSections(std::u16string_view format);
  void ParseValueMap(std::u16string_view pairs);
  template <class Number>
  void AppendBySection(Number value, std::u16string& out) const;
  void AppendInWords(double value, std::u16string& out) const;
  void AppendMapped(double value, std::u16string& out) const;

  ValueFormatKind kind_ = ValueFormatKind::Sections;
  CNumberFormatSection positive_;
  std::optional<CNumberFormatSection> negative_, zero_;
  double negativeBelow_ = 0;              // The values below this take the negative section.
  double zeroAbove_ = 0, zeroBelow_ = 0;  // Those between these two take the zero section.
  std::map<std::int32_t, std::u16string> texts_;
};

}  // namespace ZRReuse
