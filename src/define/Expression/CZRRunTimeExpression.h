// An expression whose names are those of a report: its fields, parameters, system variables and
// texts, with summary and mathematical functions.
//
// Operands refer to the report's objects directly, so an expression is made anew when these may
// have changed.
#pragma once

#include <string>
#include <vector>

#include "Reuse/Expression/CZRExpression.h"
#include "define/Expression/CExpressionField.h"
#include "define/Expression/ExpressionNames.h"

namespace ZRDefine {

class CZRRunTimeExpression : public ZRReuse::CZRExpression {
 public:
  // Columns of months may be called 1 to 12. Then Sum(3) adds up a column, but round45(Price, 3)
  // rounds to three places.
  enum class Numbers { MayBeNames, AreNumbers };

  // A text that is no expression, or names nothing, may still be the name of a field or parameter
  // as a whole, such as VAT-Rate or 2024. The level counts the functions around the expression.
  CZRRunTimeExpression(ExpressionNames& names, std::u16string_view text,
                       Numbers numbers = Numbers::MayBeNames, int level = 0);

  const std::u16string& Text() const { return text_; }
  const std::vector<CExpressionField*>& Operands() const { return operands_; }
  // Answers the operand when the whole expression is one of that kind without a sign, or else null.
  CExpressionField* OnlyOperand(Kind kind) const;
  // Answers the field when it is the only operand, or else null.
  CZRField* OnlyField() const;

  std::u16string GetValueText();
  bool HasNullOperand() const;
  bool UsesPageNumbers() const;

 protected:
  std::unique_ptr<ZRReuse::CExpFunDecoder> DecodeFunction(std::u16string_view name,
                                                          std::u16string_view arguments) override;
  std::unique_ptr<ZRReuse::CExpFunDecoder> DecodeVariable(std::u16string_view name) override;

 private:
  std::unique_ptr<CExpressionField> BindFunction(std::u16string_view name,
                                                 std::u16string_view arguments);
  std::unique_ptr<CExpressionField> BindSummary(ZRSummaryFun function,
                                                std::u16string_view arguments);
  std::unique_ptr<CExpressionField> BindSystemVar(std::u16string_view arguments);
  std::unique_ptr<CExpressionField> BindVariable(std::u16string_view name);
  std::unique_ptr<CExpressionField> BindDatum(std::u16string_view name);
  std::unique_ptr<CZRRunTimeExpression> Argument(std::u16string_view text, Numbers numbers) const;
  void TakeForName();

  ExpressionNames& names_;
  std::u16string text_;
  int level_;
  // The operands stand in their order in the text. The tokens own them.
  std::vector<CExpressionField*> operands_;
};

}  // namespace ZRDefine
