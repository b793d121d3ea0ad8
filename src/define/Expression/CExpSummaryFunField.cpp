/*
 * Writes a summary back as expression text and answers how its result is shown. Its format and its
 * date type both come from FormatField, so a summary counts as a date only where it also takes its
 * argument's format.
 */
#include "define/Expression/CExpSummaryFunField.h"

#include "Reuse/Text/AppendInteger.h"
#include "define/Summary/SummaryRules.h"
#include "enum_names.h"

namespace ZRDefine {

std::u16string CExpSummaryFunField::GetName() const {
  std::u16string text(ZRReuse::FindNameById(ZRReuse::ZRSummaryFunNames, Function));
  text += u'(' + Argument->Text();
  // A rank takes precedence in the text: where the function has one, N is written and a
  // DisplayField is not.
  if (HasRank(Function)) {
    text += u',';
    ZRReuse::AppendInteger(text, N);
  } else if (DisplayField) {
    text += u',' + ZRReuse::CZRExpression::NameToText(DisplayField->Name);
  }
  return text += u')';
}

std::u16string CExpSummaryFunField::GetDisplayText() {
  if (!Value.Field) return Value.Current().Text;
  return (DisplayField ? Value.Field->DisplayText() : Value.Field->AsString()).str();
}

// The argument's format is not that of a DisplayField.
CZRField* CExpSummaryFunField::FormatField() const {
  const bool hasFormat = !DisplayField && SummaryFunUsesFieldFormat(Function);
  return hasFormat ? Argument->OnlyField() : nullptr;
}

bool CExpSummaryFunField::IsDateTime() const {
  const CZRField* const field = FormatField();
  return field && field->FieldType() == zrftDateTime;
}

bool CExpSummaryFunField::IsText() const { return DisplayField || YieldsText(Function); }

}  // namespace ZRDefine
