/*
 * Splits the content of a mark at the format colon into an expression and a format, and picks the
 * formatter once, on construction: for true and false, for a date or for other values.
 * GetDisplayText treats a single function or variable first, as its text may come from the operand
 * itself, and otherwise formats the evaluated number. GetDigits builds on that text.
 */
#include "define/Expression/CZRMemoBoxExpression.h"

#include "Reuse/Expression/ExpressionMarks.h"
#include "Reuse/Format/ColorTag.h"
#include "Reuse/Format/DateTimeText.h"
#include "define/Expression/CExpSummaryFunField.h"
#include "define/Expression/NamedOperands.h"
#include "define/Summary/SummaryRules.h"
#include "platform/text/stored_text.h"

namespace ZRDefine {

// Answers whether the format is one text for true and one for false. A colon within braces belongs
// to a text for a number.
static bool HasTwoTexts(std::u16string_view format) {
  bool isInBraces = false;
  // Braces do not nest: the first } ends them, so {a:b} is one text while {a{b}c:d} counts as two.
  for (const char16_t c : format) {
    if (c == u'{' || c == u'}') isInBraces = c == u'{';
    if (c == u':' && !isInBraces) return true;
  }
  return false;
}

// The base class needs its part before format_ exists, so the colon is looked up twice. Without
// one, npos makes substr take the whole content.
CZRMemoBoxExpression::CZRMemoBoxExpression(ExpressionNames& names, std::u16string_view content)
    : CZRRunTimeExpression(names, content.substr(0, ZRReuse::FindFormatColon(content))) {
  const auto colon = ZRReuse::FindFormatColon(content);
  if (colon != content.npos) format_ = content.substr(colon + 1);
  const CExpressionField* const function = OnlyOperand(Kind::Function);
  if (format_.empty() && function) format_ = function->GetFormat();
  const CExpressionField* const variable = OnlyOperand(Kind::Variable);
  // This comes before ShowsDate, which would take "paid:not" for a date by its d and t.
  if (variable && variable->IsBoolean() && HasTwoTexts(format_)) {
    formatter_ = ZRReuse::CBooleanFormat(format_);
  } else if (ShowsDate()) {
    formatter_ = ZRReuse::CDateFormat(format_);
  } else {
    formatter_ = ZRReuse::CValueFormatter(format_);
  }
}

bool CZRMemoBoxExpression::ShowsDate() const {
  if (IsValid() && Tokens().size() == 1 && !Operands().empty() && Operands()[0]->IsDateTime())
    return true;
  // The characters 0, #, $ and e rule out a date first: yyyy-MM-dd is one, while 0.00 m is not
  // despite its m.
  return format_.find_first_of(u"0#$e") == format_.npos &&
         format_.find_first_of(u"HMdhmsty") != format_.npos;
}

bool CZRMemoBoxExpression::ShowsNumber() const {
  const auto* const number = std::get_if<ZRReuse::CValueFormatter>(&formatter_);
  if (!number || number->Kind() != ZRReuse::ValueFormatKind::Sections) return false;
  const CExpressionField* const variable = OnlyOperand(Kind::Variable);
  const CExpressionField* const function = OnlyOperand(Kind::Function);
  // With several operands both pointers are null, and the result counts as a number.
  return variable ? variable->IsNumeric() : !function || !function->IsText();
}

bool CZRMemoBoxExpression::ShowsOwnNumber() const {
  const CExpressionField* const variable = OnlyOperand(Kind::Variable);
  return !variable || !format_.empty() || variable->ShowsOwnNumber();
}

std::u16string CZRMemoBoxExpression::Formatted(double value) const {
  return std::visit([value](const auto& formatter) { return formatter.Format(value); }, formatter_);
}

std::u16string CZRMemoBoxExpression::GetDisplayText() {
  if (CExpressionField* const function = OnlyOperand(Kind::Function)) {
    const auto* const summary = dynamic_cast<const CExpSummaryFunField*>(function);
    // The format of a Join is its separator, so it must not reach the formatter.
    if (summary && JoinsTexts(summary->Function)) {
      return FormatTextValue(function->GetDisplayText(), format_);
    }
    if (function->IsText()) {
      // Groups keep the value of a DisplayField, which takes a format. Elsewhere there is its text.
      const bool isValue = summary && summary->DisplayField && summary->Value.Field &&
                           summary->Value.Field->FieldType() != zrftString && !function->IsNull();
      return isValue && !format_.empty() ? Formatted(function->GetValue())
                                         : function->GetDisplayText();
    }
    const bool isDate = std::holds_alternative<ZRReuse::CDateFormat>(formatter_);
    // Only a date hides a null function. With another formatter it goes on to Evaluate.
    if (isDate && function->IsNull()) return {};
  } else if (CExpressionField* const variable = OnlyOperand(Kind::Variable)) {
    if (format_.empty()) return variable->GetDisplayText();
    if (variable->IsNull()) return {};
    const bool isDate = std::holds_alternative<ZRReuse::CDateFormat>(formatter_);
    if (isDate && variable->IsText()) return FormattedDate(variable->GetDisplayText());
  }
  return Formatted(Evaluate());
}

std::u16string CZRMemoBoxExpression::FormattedDate(std::u16string text) const {
  // A text that reads as a number is formatted as it is, and only another one is parsed as a date.
  if (double number; platform::DoubleOfStoredText(text, number)) return Formatted(number);
  const auto date = ZRReuse::ParseDateTimeText(text);
  return date ? Formatted(*date) : text;
}

std::u16string CZRMemoBoxExpression::GetDigits() {
  CExpressionField* const variable = format_.empty() ? OnlyOperand(Kind::Variable) : nullptr;
  if (auto* const box = dynamic_cast<CExpTextControlField*>(variable)) return box->GetDigits();
  const std::u16string text(ZRReuse::WithoutColorTag(GetDisplayText()));
  const CExpressionField* const function = OnlyOperand(Kind::Function);
  // Here variable is null as soon as there is a format, so a formatted variable counts as a number
  // whenever the formatter is a CValueFormatter, whatever the variable's own type.
  const bool isText = variable ? !variable->IsNumeric() : function && function->IsText();
  const bool isNumber = !isText && std::holds_alternative<ZRReuse::CValueFormatter>(formatter_);
  return isNumber ? platform::StoredNumber(text) : text;
}

std::u16string CZRMemoBoxExpression::GetExcelFormat() const {
  const CExpressionField* const variable = OnlyOperand(Kind::Variable);
  if (variable && format_.empty()) return variable->GetExcelFormat();
  const auto* const number = std::get_if<ZRReuse::CValueFormatter>(&formatter_);
  return number ? number->ToExcelFormat() : std::u16string();
}

std::u16string FormatTextValue(std::u16string_view joined, std::u16string_view separator) {
  std::u16string between;
  for (std::size_t i = 0; i < separator.size(); ++i) {
    const auto escape = separator.substr(i, 2);
    const bool isEscape = escape == u"\\n" || escape == u"\\\\";
    between += escape == u"\\n" ? u'\n' : separator[i];
    i += isEscape;
  }
  std::u16string text;
  // A backslash protects the character behind it: a\;b;c with a comma as separator becomes a;b,c.
  // One at the very end stays.
  for (std::size_t i = 0; i < joined.size(); ++i) {
    if (joined[i] == u';') {
      text += between;
    } else {
      if (joined[i] == u'\\' && i + 1 < joined.size()) ++i;
      text += joined[i];
    }
  }
  return text;
}

}  // namespace ZRDefine
