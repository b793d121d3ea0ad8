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

std::u16string RewriteCall(const ExpressionRewriter& rewriter, const CExpMathFunField& call) {
  auto text = call.GetName();
  text.erase(text.find(u'(') + 1);
  for (const auto& argument : call.GetArguments()) {
    if (argument != call.GetArguments().front()) text += u',';
    text += rewriter.Rewrite(*argument);
  }
  return text + u')';
}

bool HasOperand(const CExpressionField& operand, const OperandTest& test) {
  const auto* const math = dynamic_cast<const CExpMathFunField*>(&operand);
  if (!math) return test(operand);
  return std::ranges::any_of(math->GetArguments(), [&](const auto& argument) {
    return std::ranges::any_of(argument->Operands(),
                               [&](const auto* inner) { return HasOperand(*inner, test); });
  });
}

// Answers the position behind the operand, or the expression in parentheses, that begins there.
std::size_t EndOfFactor(const std::vector<CZRExpression::Token>& tokens, std::size_t start) {
  int depth = 0;
  for (std::size_t i = start; i < tokens.size(); ++i) {
    if (tokens[i].kind == CZRExpression::Kind::Open) ++depth;
    if (tokens[i].kind == CZRExpression::Kind::Close) --depth;
    if (depth == 0) return i + 1;
  }
  return tokens.size();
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

std::vector<const CExpSummaryFunField*> ListSummaries(const CZRRunTimeExpression& expression) {
  std::vector<const CExpSummaryFunField*> calls;
  if (!expression.IsValid()) return calls;
  for (const auto* const operand : expression.Operands()) {
    if (const auto* const call = dynamic_cast<const CExpSummaryFunField*>(operand)) {
      calls.push_back(call);
    } else if (const auto* const math = dynamic_cast<const CExpMathFunField*>(operand)) {
      for (const auto& argument : math->GetArguments()) {
        std::ranges::copy(ListSummaries(*argument), std::back_inserter(calls));
      }
    }
  }
  return calls;
}

bool HasSummaries(const CExpressionText& text) {
  return std::ranges::any_of(
      text.Pieces(), [](const auto& piece) { return !ListSummaries(*piece.expression).empty(); });
}

bool DividesBy(const CZRRunTimeExpression& expression, const OperandTest& test) {
  if (!expression.IsValid()) return false;
  const auto& tokens = expression.Tokens();
  const auto operandOf = [](const CZRExpression::Token& token) {
    return dynamic_cast<const CExpressionField*>(token.operand.get());
  };
  for (std::size_t i = 0; i < tokens.size(); ++i) {
    if (const auto* const math = dynamic_cast<const CExpMathFunField*>(tokens[i].operand.get())) {
      const auto divides = [&](const auto& argument) { return DividesBy(*argument, test); };
      if (std::ranges::any_of(math->GetArguments(), divides)) return true;
    }
    if (tokens[i].kind != CZRExpression::Kind::Divide) continue;
    for (auto k = i + 1; k < EndOfFactor(tokens, i + 1); ++k) {
      if (operandOf(tokens[k]) && HasOperand(*operandOf(tokens[k]), test)) return true;
    }
  }
  return false;
}

std::u16string ExpressionRewriter::Rewrite(const CZRRunTimeExpression& expression) const {
  if (!expression.IsValid()) return expression.Text();
  std::u16string text;
  for (const auto& token : expression.Tokens()) {
    const auto* const operand = token.operand.get();
    const auto* const sign = token.negated ? u"-" : u"";
    if (const auto* const field = dynamic_cast<const CExpRecordsetField*>(operand)) {
      text += sign + fieldText(field->Field);
    } else if (const auto* const call = dynamic_cast<const CExpSummaryFunField*>(operand)) {
      text +=
          sign + (summaryText ? summaryText(*call) : WithArgument(*call, Rewrite(*call->Argument)));
    } else if (const auto* const math = dynamic_cast<const CExpMathFunField*>(operand)) {
      text += sign + RewriteCall(*this, *math);
    } else {
      text += CZRExpression::TokenToText(token);
    }
  }
  return text;
}

std::u16string ExpressionRewriter::FormatOf(const CExpressionText& text,
                                            const CExpressionText::Piece& piece) const {
  const auto* const call = dynamic_cast<const CExpSummaryFunField*>(
      piece.expression->OnlyOperand(CZRExpression::Kind::Function));
  if (putsFields && call && YieldsText(call->Function)) return {};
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

std::u16string WithArgument(const CExpSummaryFunField& call, std::u16string_view argument) {
  auto text = call.GetName();
  return text.replace(text.find(u'(') + 1, call.Argument->Text().size(), argument);
}

}  // namespace ZRDefine
