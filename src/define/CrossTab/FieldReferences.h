// Finds the fields that an expression names, and writes the expression with other names for them.
#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "define/Expression/CExpressionText.h"

namespace ZRDefine {

struct FieldReference {
  CZRField* field;                      // It is null in a summary that needs none, as in Count().
  std::optional<ZRSummaryFun> summary;  // The reference stands in the argument of this function.
};

std::vector<FieldReference> ListFieldReferences(const CZRRunTimeExpression& expression,
                                                std::optional<ZRSummaryFun> summary = {});
std::vector<FieldReference> ListFieldReferences(const CExpressionText& text);
bool HasSummaries(const CExpressionText& text);

struct ExpressionRewriter {
  std::function<std::u16string(const FieldReference&)> nameOf;  // It gives a field its new name.
  // A generated row has its summaries in fields, so there a call is replaced by its argument.
  bool dropsSummaryCalls = false;
  bool keepsFieldFormats = true;  // A summary without a format is given that of its old field.

  std::u16string Rewrite(const CZRRunTimeExpression& expression,
                         std::optional<ZRSummaryFun> summary = {}) const;
  std::u16string Rewrite(const CExpressionText& text) const;
  std::u16string FormatOf(const CExpressionText& text, const CExpressionText::Piece& piece) const;
};

}  // namespace ZRDefine
