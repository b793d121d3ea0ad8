// Operands that stand for a thing of the report: a field, a parameter, a system variable, a text.
// An operand stays usable when that thing is removed from the report.
#pragma once

#include "define/Control/CZRControl.h"
#include "define/Expression/CExpressionField.h"
#include "define/Expression/ExpressionNames.h"
#include "define/Parameter/CZRParameter.h"
#include "define/Recordset/CZRField.h"

namespace ZRDefine {

class CExpRecordsetField final : public CExpressionField {
 public:
  explicit CExpRecordsetField(CZRField& field) : Field(field), kept_(&field) {}
  CZRField& Field;

  double GetValue() override { return Field.AsFloat(); }
  std::u16string GetName() const override;
  std::u16string GetDisplayText() override { return Field.DisplayText().str(); }
  bool IsNull() override { return Field.IsNull(); }
  std::u16string GetExcelFormat() const override { return Field.Helper().GetExcelFormat(); }
  bool IsDateTime() const override { return Field.FieldType() == zrftDateTime; }
  bool IsBoolean() const override { return Field.FieldType() == zrftBoolean; }
  bool IsText() const override { return Field.FieldType() == zrftString; }
  bool IsNumeric() const override;
  bool ShowsOwnNumber() const override { return Field.ShownKind() != zrftString; }

 private:
  platform::ComPtr<CZRField> kept_;
};

class CExpParameterField final : public CExpressionField {
 public:
  CExpParameterField(CZRParameter& parameter, bool inBraces)
      : Parameter(parameter), kept_(&parameter), inBraces_(inBraces) {}
  CZRParameter& Parameter;
  // In a group, this field holds what the parameter was in each instance.
  platform::ComPtr<CZRField> ValueSlot;

  double GetValue() override { return ValueSlot ? ValueSlot->AsFloat() : Parameter.AsFloat(); }
  std::u16string GetName() const override;
  std::u16string GetDisplayText() override;
  bool IsNull() override { return ValueSlot ? ValueSlot->IsNull() : Parameter.IsNull(); }
  std::u16string GetExcelFormat() const override { return Parameter.GetExcelFormat(); }
  bool IsDateTime() const override { return Parameter.DataType == zrptDateTime; }
  bool IsBoolean() const override { return Parameter.DataType == zrptBoolean; }
  bool IsText() const override { return Parameter.DataType == zrptString; }
  bool IsNumeric() const override { return Parameter.IsNumeric(); }

 private:
  platform::ComPtr<CZRParameter> kept_;
  bool inBraces_;
};

// These variables have no value while records are shown without pages.
constexpr bool IsPageVariable(ZRSystemVarType variable) {
  return variable == zrsvPageCount || variable == zrsvPageNumber || variable == zrsvGroupPageNo ||
         variable == zrsvGroupPageCount;
}

class CExpSystemVarField final : public CExpressionField {
 public:
  CExpSystemVarField(ExpressionNames& report, ZRSystemVarType variable, std::int32_t group);
  const ZRSystemVarType Variable;

  double GetValue() override { return report_.CalcSystemVarValue(Variable, group_); }
  std::u16string GetName() const override;
  bool IsDateTime() const override { return Variable == zrsvCurrentDateTime; }
  bool IsNumeric() const override { return !IsDateTime(); }

 private:
  ExpressionNames& report_;
  std::int32_t group_;
};

class CExpTextControlField final : public CExpressionField {
 public:
  // The control and the source are one object.
  CExpTextControlField(std::u16string_view name, CZRControl& control, TextSource& source)
      : name_(name), control_(&control), source_(source) {}

  double GetValue() override;
  std::u16string GetName() const override;
  std::u16string GetDisplayText() override { return Read(&TextSource::SourceText); }
  std::u16string GetDigits() { return Read(&TextSource::SourceDigits); }

 private:
  bool CanRead() const;
  std::u16string Read(std::u16string (TextSource::*text)());

  std::u16string name_;
  // The link is weak, since the control may own the text with this operand.
  platform::WeakPtr<CZRControl> control_;
  TextSource& source_;
};

}  // namespace ZRDefine
