#pragma once

#include <memory>

#include "define/Expression/CZRRunTimeExpression.h"
#include "define/Recordset/CZRField.h"
#include "define/Summary/CSummaryAccumulator.h"

namespace ZRDefine {

// A summary such as Sum(Amount) or MinN(Amount,3). It computes nothing itself: whoever walks the
// records gathers by Item() and leaves the result here or, for each group, in a field.
class CExpSummaryFunField final : public CExpressionField {
 public:
  CExpSummaryFunField(ZRSummaryFun function, std::unique_ptr<CZRRunTimeExpression> argument)
      : Function(function), Argument(std::move(argument)) {}

  const ZRSummaryFun Function;
  const std::unique_ptr<CZRRunTimeExpression> Argument;
  std::int32_t N = 0;  // N is the rank that MinN and MaxN look for.
  // Min and Max may show this field of the record that they find.
  platform::ComPtr<CZRField> DisplayField;
  // In a group, this field holds the result of each instance.
  platform::ComPtr<CZRField> ValueSlot;

  SummaryItem Item();

  double GetValue() override { return ValueSlot ? ValueSlot->AsFloat() : result_; }
  std::u16string GetName() const override;
  std::u16string GetDisplayText() override;
  bool IsNull() override { return ValueSlot ? ValueSlot->IsNull() : isBlank_; }
  bool IsDateTime() const override;
  bool IsText() const override;
  bool IsNumeric() const override { return true; }

 private:
  CZRField* FormatField() const override;

  double result_ = 0;
  bool isBlank_ = false;
  std::u16string text_;
};

}  // namespace ZRDefine
