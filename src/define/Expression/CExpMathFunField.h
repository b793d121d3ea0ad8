// A mathematical function in an expression, such as pow(Rate,2) or round45(Amount,2).
#pragma once

#include <memory>
#include <vector>

#include "define/Expression/CZRRunTimeExpression.h"

namespace ZRDefine {

struct MathFunction;

class CExpMathFunField final : public CExpressionField {
 public:
  using Arguments = std::vector<std::unique_ptr<CZRRunTimeExpression>>;

  static const MathFunction* Find(std::u16string_view name);
  CExpMathFunField(const MathFunction& function, Arguments arguments);

  const Arguments& GetArguments() const { return arguments_; }

  // It throws CZRException when there are too few or too many arguments.
  double GetValue() override;
  std::u16string GetName() const override;
  bool IsNumeric() const override { return true; }
  bool IsNull() override;  // What is computed of nothing is nothing.

 private:
  CZRField* FormatField() const override;

  const MathFunction& function_;
  Arguments arguments_;
  std::vector<double> values_;  // The arguments' values are kept here, to spare their memory.
};

}  // namespace ZRDefine
