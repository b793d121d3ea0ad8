// Finds the fields and summaries that an expression names, and writes it with other texts for them.
#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "define/Expression/CExpSummaryFunField.h"
#include "define/Expression/CExpressionText.h"

namespace ZRDefine {

struct FieldReference {
  CZRField* field;                      // It is null in a summary that needs none, as in Count().
  std::optional<ZRSummaryFun> summary;  // The reference stands in the argument of this function.
};

std::vector<FieldReference> ListFieldReferences(const CZRRunTimeExpression& expression,
                                                std::optional<ZRSummaryFun> summary = {});
std::vector<FieldReference> ListFieldReferences(const CExpressionText& text);

// Those within the argument of another summary are left out.
std::vector<const CExpSummaryFunField*> ListSummaries(const CZRRunTimeExpression& expression);
bool HasSummaries(const CExpressionText& text);

// Answers whether something is divided by an operand of which the test is true, or by an expression
// with one. The arguments of summaries don't count.
using OperandTest = std::function<bool(const CExpressionField&)>;
bool DividesBy(const CZRRunTimeExpression& expression, const OperandTest& test);
// Answers whether something with such an operand is multiplied by something with another one.
bool Multiplies(const CZRRunTimeExpression& expression, const OperandTest& test);

struct ExpressionRewriter {
  std::function<std::u16string(CZRField&)> fieldText;  // It gets no fields of summaries.
  std::function<std::u16string(const CExpSummaryFunField&)> summaryText = {};  // Else they stay.
  bool keepsFieldFormats = true;  // A summary without a format is given that of its old field.
  bool putsFields = false;  // Fields with finished texts stand for summaries that yield texts.

  std::u16string Rewrite(const CZRRunTimeExpression& expression) const;
  // Answers what writes each expression of the text anew. The text must outlive it.
  CExpressionText::Writer WriterFor(const CExpressionText& text) const;
  // Answers an expression of the text with its marks and its format.
  std::u16string Rewrite(const CExpressionText& text, const CExpressionText::Piece& piece) const;
  std::u16string FormatOf(const CExpressionText& text, const CExpressionText::Piece& piece) const;
};

// Answers the call with another argument. A rank or a field to show may follow it.
std::u16string WithArgument(const CExpSummaryFunField& call, std::u16string_view argument);

}  // namespace ZRDefine
