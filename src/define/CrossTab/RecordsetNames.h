// The names of a report, but with the fields of one recordset.
#pragma once

#include "define/Expression/ExpressionNames.h"

namespace ZRDefine {

// Lets an expression be worked out over a chosen recordset while everything but its fields still
// comes from the report.
class CZRRecordset;
class CZRReport;

class RecordsetNames final : public ExpressionNames {
 public:
  // Both are kept as references, so the report and the recordset must outlive this object and any
  // expression that still asks it for names.
  RecordsetNames(CZRReport& report, const CZRRecordset& records)
      : report_(report), records_(records) {}

  CZRField* FindRecordsetField(std::u16string_view name) const override;
  CZRParameter* ParameterByName(std::u16string_view name) const override;
  CZRControl* ControlByName(std::u16string_view name) const override;
  void NormalizeSystemVar(ZRSystemVarType& variable, std::int32_t& group) const override;
  void PrepareGroupPageVar(ZRSystemVarType variable, std::int32_t group) override;
  double CalcSystemVarValue(ZRSystemVarType variable, std::int32_t group) override;

 private:
  CZRReport& report_;
  const CZRRecordset& records_;
};

}  // namespace ZRDefine
