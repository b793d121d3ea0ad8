// The base class of CZRReport that finds what a name means to hosts, data and expressions: a
// control, column, field, parameter or system variable. Names match whatever the case of A to Z,
// and a lookup that finds nothing answers null.
#pragma once

#include <cstdint>
#include <string_view>

#include "define/Control/CZRControls.h"
#include "define/Expression/ExpressionNames.h"

namespace ZRDefine {

class CZRColumn;
class CZRReport;

class ReportNames : public ExpressionNames {
 public:
  // Controls are searched and listed in this order: those of the report's own sections, of the
  // detail grid, and the floating ones.
  CZRControl* ControlByName(std::u16string_view name) const override;
  ControlList AllControls() const;
  // These two walk through the controls that the report had when FindFirstControl was called.
  CZRControl* FindFirstControl();
  CZRControl* FindNextControl();

  CZRColumn* ColumnByName(std::u16string_view name) const;
  CZRParameter* ParameterByName(std::u16string_view name) const override;
  // Fields are those of the running detail grid.
  CZRField* FindRecordsetField(std::u16string_view name) const override;
  CZRField* FieldByName(std::u16string_view name) const { return FindRecordsetField(name); }
  CZRField* FieldByDBName(std::u16string_view name) const;

  // These show a value from the data in the parameter of that name, or else in the control. A data
  // text's value stays, while a query's lasts until UncoverValues.
  void SetTextByName(std::u16string_view name, std::u16string_view text);
  void SetValueByName(std::u16string_view name, const VARIANT& value);
  void UncoverValues();
  // Copies of parameters and controls bring along what a query shows in them.
  void ExpectCoveredValues() { hasCoveredValues_ = true; }
  void GiveShownValues();  // From now on templates hold what data show.

  // Answers the variable's present value, a date as its number. Groups count from 1 and matter
  // only to group variables. The variable of a grid or group that does not exist is 0.
  double CalcSystemVarValue(ZRSystemVarType variable, std::int32_t group) override;
  double SystemVarValue(ZRSystemVarType variable) { return CalcSystemVarValue(variable, 0); }
  double SystemVarValue2(ZRSystemVarType variable, std::int32_t group) {
    return CalcSystemVarValue(variable, group);
  }
  void NormalizeSystemVar(ZRSystemVarType& variable, std::int32_t& group) const override;
  // The pages of a group are counted only when a control has said that it shows their numbers.
  void PrepareGroupPageVar(ZRSystemVarType variable, std::int32_t group) override;
  bool IsGroupPageTracked(std::int32_t group) const;

 protected:
  explicit ReportNames(CZRReport& report) : report_(report) {}

 private:
  CZRReport& report_;
  ControlList foundControls_;
  std::size_t nextControl_ = 0;
  bool hasCoveredValues_ = false;
};

}  // namespace ZRDefine
