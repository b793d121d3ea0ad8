#include "define/Expression/CExpressionField.h"

#include "define/Recordset/CZRField.h"

namespace ZRDefine {

// The texts for true and false are no format for a number of them.
std::u16string CExpressionField::GetFormat() const {
  const CZRField* const field = FormatField();
  return field && field->FieldType() != zrftBoolean ? field->Format.str() : std::u16string();
}

std::u16string CExpressionField::GetExcelFormat() const {
  CZRField* const field = FormatField();
  return field ? field->Helper().GetExcelFormat() : std::u16string();
}

}  // namespace ZRDefine
