#pragma once

#include <memory>

#include "define/Expression/CZRRunTimeExpression.h"
#include "define/Summary/SummaryCollector.h"

namespace ZRDefine {

// A summary such as Sum(Amount) or MinN(Amount,3). It computes nothing itself: whoever walks the
// records gathers by Item() and says where the result is.
class CExpSummaryFunField final : public CExpressionField {
 public:
  CExpSummaryFunField(ZRSummaryFun function, std::unique_ptr<CZRRunTimeExpression> argument)
      : Function(function), Argument(std::move(argument)) {}

  const ZRSummaryFun Function;
  const std::shared_ptr<CZRRunTimeExpression> Argument;
  std::int32_t N = 0;  // N is the rank that MinN and MaxN look for.
  // Min and Max may show this field of the record that they find.
  platform::ComPtr<CZRField> DisplayField;
  SummaryValue Value;

  SummaryItem Item() const {
    return {N, Function, std::make_shared<SummaryResult>(), Argument, DisplayField};
  }

  double GetValue() override { return Value.Number(); }
  std::u16string GetName() const override;
  std::u16string GetDisplayText() override;
  bool IsNull() override { return Value.IsNull(); }
  bool IsDateTime() const override;
  bool IsText() const override;
  bool IsNumeric() const override { return true; }

 private:
  CZRField* FormatField() const override;
};

}  // namespace ZRDefine
