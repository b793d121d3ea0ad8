/*
 * Resolves the names in an expression from two places: fields come from the given recordset, while
 * parameters, controls and system variables are passed on to the report. A field of the report's
 * other recordsets is therefore not found here unless this recordset has one of that name.
 */
#include "define/CrossTab/RecordsetNames.h"

#include "define/Report/CZRReport.h"

namespace ZRDefine {

CZRField* RecordsetNames::FindRecordsetField(std::u16string_view name) const {
  return records_.FieldByName(name);
}
CZRParameter* RecordsetNames::ParameterByName(std::u16string_view name) const {
  return report_.ParameterByName(name);
}
CZRControl* RecordsetNames::ControlByName(std::u16string_view name) const {
  return report_.ControlByName(name);
}
void RecordsetNames::NormalizeSystemVar(ZRSystemVarType& variable, std::int32_t& group) const {
  report_.NormalizeSystemVar(variable, group);
}
void RecordsetNames::PrepareGroupPageVar(ZRSystemVarType variable, std::int32_t group) {
  report_.PrepareGroupPageVar(variable, group);
}
double RecordsetNames::CalcSystemVarValue(ZRSystemVarType variable, std::int32_t group) {
  return report_.CalcSystemVarValue(variable, group);
}

}  // namespace ZRDefine
