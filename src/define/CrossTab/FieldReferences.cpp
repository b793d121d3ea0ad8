#include "define/CrossTab/FieldReferences.h"

#include <algorithm>

#include "Reuse/Expression/ExpressionMarks.h"
#include "define/Expression/CExpMathFunField.h"
#include "define/Expression/CExpSummaryFunField.h"
#include "define/Expression/NamedOperands.h"

namespace ZRDefine {

namespace {

using ZRReuse::CZRExpression;

// A count counts whatever its argument is, also "*".
bool NeedsNoField(const CZRRunTimeExpression& argument, std::optional<ZRSummaryFun> summary) {
  return summary && !argument.IsValid() && (argument.Text().empty() || summary == zrsfCount);
}

void Collect(const CZRRunTimeExpression& expression, std::optional<ZRSummaryFun> summary,
             std::vector<FieldReference>& references) {
  if (NeedsNoField(expression, summary)) references.push_back({nullptr, summary});
  if (!expression.IsValid()) return;
  for (auto* const operand : expression.Operands()) {
    if (const auto* const field = dynamic_cast<CExpRecordsetField*>(operand)) {
      references.push_back({&field->Field, summary});
    } else if (const auto* const call = dynamic_cast<CExpSummaryFunField*>(operand)) {
      Collect(*call->Argument, call->Function, references);
    } else if (const auto* const math = dynamic_cast<CExpMathFunField*>(operand)) {
      for (const auto& argument : math->GetArguments()) Collect(*argument, summary, references);
    }
  }
}

std::u16string RewriteCall(const ExpressionRewriter& rewriter, const CExpSummaryFunField& call) {
  auto argument = rewriter.Rewrite(*call.Argument, call.Function);
  if (rewriter.dropsSummaryCalls) {
    return call.Argument->Tokens().size() > 1 ? u'(' + argument + u')' : argument;
  }
  auto text = call.GetName();  // A rank or a field to show may follow the argument.
  return text.replace(text.find(u'(') + 1, call.Argument->Text().size(), argument);
}

std::u16string RewriteCall(const ExpressionRewriter& rewriter, const CExpMathFunField& call,
                           std::optional<ZRSummaryFun> summary) {
  auto text = call.GetName();
  text.erase(text.find(u'(') + 1);
  for (const auto& argument : call.GetArguments()) {
    if (argument != call.GetArguments().front()) text += u',';
    text += rewriter.Rewrite(*argument, summary);
  }
  return text + u')';
}

}  // namespace

std::vector<FieldReference> ListFieldReferences(const CZRRunTimeExpression& expression,
                                                std::optional<ZRSummaryFun> summary) {
  std::vector<FieldReference> references;
  Collect(expression, summary, references);
  return references;
}

std::vector<FieldReference> ListFieldReferences(const CExpressionText& text) {
  std::vector<FieldReference> references;
  for (const auto& piece : text.Pieces()) Collect(*piece.expression, std::nullopt, references);
  return references;
}

bool HasSummaries(const CExpressionText& text) {
  return std::ranges::any_of(ListFieldReferences(text),
                             [](const auto& reference) { return reference.summary.has_value(); });
}

std::u16string ExpressionRewriter::Rewrite(const CZRRunTimeExpression& expression,
                                           std::optional<ZRSummaryFun> summary) const {
  if (NeedsNoField(expression, summary) && dropsSummaryCalls) {
    return CZRExpression::NameToText(nameOf({nullptr, summary}));
  }
  if (!expression.IsValid()) return expression.Text();
  std::u16string text;
  for (const auto& token : expression.Tokens()) {
    const auto* const operand = token.operand.get();
    const auto* const sign = token.negated ? u"-" : u"";
    if (const auto* const field = dynamic_cast<const CExpRecordsetField*>(operand)) {
      text += sign + CZRExpression::NameToText(nameOf({&field->Field, summary}));
    } else if (const auto* const call = dynamic_cast<const CExpSummaryFunField*>(operand)) {
      text += sign + RewriteCall(*this, *call);
    } else if (const auto* const math = dynamic_cast<const CExpMathFunField*>(operand)) {
      text += sign + RewriteCall(*this, *math, summary);
    } else {
      text += CZRExpression::TokenToText(token);
    }
  }
  return text;
}

std::u16string ExpressionRewriter::FormatOf(const CExpressionText& text,
                                            const CExpressionText::Piece& piece) const {
  auto content = std::u16string_view(text.Text()).substr(0, piece.end);
  content.remove_suffix(ZRReuse::kClosingMark.size());
  content.remove_prefix(piece.start + ZRReuse::kOpeningMark.size());
  const bool isWritten = ZRReuse::FindFormatColon(content) != content.npos;
  return isWritten || keepsFieldFormats ? piece.expression->GetFormatText() : std::u16string();
}

std::u16string ExpressionRewriter::Rewrite(const CExpressionText& text) const {
  std::u16string result;
  std::size_t written = 0;
  for (const auto& piece : text.Pieces()) {
    result.append(text.Text(), written, piece.start - written);
    written = piece.end;
    const auto format = FormatOf(text, piece);
    result += u"[#" + Rewrite(*piece.expression) + (format.empty() ? u"" : u":") + format + u"#]";
  }
  return result.append(text.Text(), written);
}

}  // namespace ZRDefine
