#pragma once

#include <variant>

#include "Reuse/Format/CDateFormat.h"
#include "Reuse/Format/CValueFormatter.h"
#include "define/Expression/CZRRunTimeExpression.h"

namespace ZRDefine {

// An expression inside a text, with a format for its value: [#Amount*1.1:0.00#].
class CZRMemoBoxExpression : public CZRRunTimeExpression {
 public:
  // What stands between "[#" and "#]".
  CZRMemoBoxExpression(ExpressionNames& names, std::u16string_view content);

  // As written, else that of the function which the expression is.
  const std::u16string& GetFormatText() const { return format_; }
  bool ShowsNumber() const;  // in figures
  std::u16string GetDisplayText();
  std::u16string GetExcelFormat() const;

 private:
  bool ShowsDate() const;
  std::u16string Formatted(double value) const;

  std::u16string format_;
  std::variant<ZRReuse::CValueFormatter, ZRReuse::CDateFormat> formatter_;
};

// Joined texts with another separator than ";", in which "\n" is a line feed and "\\" a
// backslash.
std::u16string FormatTextValue(std::u16string_view joined, std::u16string_view separator);

}  // namespace ZRDefine
