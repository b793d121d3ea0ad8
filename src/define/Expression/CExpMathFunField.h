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

  double GetValue() override;  // throws CZRException when arguments are missing or too many
  std::u16string GetName() const override;
  bool IsNumeric() const override { return true; }

 private:
  CZRField* FormatField() const override;

  const MathFunction& function_;
  Arguments arguments_;
  std::vector<double> values_;  // of the arguments
};

}  // namespace ZRDefine
