#pragma once

#include <variant>

#include "Reuse/Format/CBooleanFormat.h"
#include "Reuse/Format/CDateFormat.h"
#include "Reuse/Format/CValueFormatter.h"
#include "define/Expression/CZRRunTimeExpression.h"

namespace ZRDefine {

// An expression inside a text, with a format for its value: [#Amount*1.1:0.00#].
class CZRMemoBoxExpression : public CZRRunTimeExpression {
 public:
  // The content is what stands between "[#" and "#]".
  CZRMemoBoxExpression(ExpressionNames& names, std::u16string_view content);

  // Answers the format behind the colon. Without one, an expression that is a single function has
  // that function's format.
  const std::u16string& GetFormatText() const { return format_; }
  // Answers whether the value is shown in figures, not as a date, a text or in words.
  bool ShowsNumber() const;
  std::u16string GetDisplayText();
  // Answers whether that text, of an expression that shows a number, was indeed this number.
  bool ShowsOwnNumber() const;
  std::u16string GetDigits();  // It differs as TextSource::SourceDigits does.
  std::u16string GetExcelFormat() const;

 private:
  bool ShowsDate() const;
  std::u16string Formatted(double value) const;
  std::u16string FormattedDate(std::u16string text) const;  // A text that is no date stays.

  std::u16string format_;
  std::variant<ZRReuse::CValueFormatter, ZRReuse::CDateFormat, ZRReuse::CBooleanFormat> formatter_;
};

// Gives the texts of a Join another separator than ";". In the separator, "\n" is a line feed and
// "\\" a backslash.
std::u16string FormatTextValue(std::u16string_view joined, std::u16string_view separator);

}  // namespace ZRDefine
