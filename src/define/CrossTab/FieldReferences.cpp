/*
 * Searches parsed expressions for fields, summaries and operators, and writes them anew with other
 * texts for their operands. All the searches look through mathematical functions, as if their
 * arguments stood in the outer expression. A summary is a border: ListSummaries, DividesBy and
 * Multiplies don't enter its argument, while ListFieldReferences does and notes the function with
 * each field. ExpressionRewriter goes through the same tokens and puts its texts together from
 * them, without changing the expression.
 */
#include "define/CrossTab/FieldReferences.h"

#include <algorithm>
#include <span>

#include "Reuse/Expression/ExpressionMarks.h"
#include "define/Expression/CExpMathFunField.h"
#include "define/Expression/CExpSummaryFunField.h"
#include "define/Expression/NamedOperands.h"
#include "define/Summary/SummaryRules.h"

namespace ZRDefine {

namespace {

using ZRReuse::CZRExpression;

// A count counts whatever its argument is, also "*".
bool NeedsNoField(const CZRRunTimeExpression& argument, std::optional<ZRSummaryFun> summary) {
  // An empty argument will do for any summary; an invalid one that isn't empty, such as "*", only
  // for a count.
  return summary && !argument.IsValid() && (argument.Text().empty() || summary == zrsfCount);
}

void Collect(const CZRRunTimeExpression& expression, std::optional<ZRSummaryFun> summary,
             std::vector<FieldReference>& references) {
  // This must come before the check below, because an argument that needs no field is itself
  // invalid.
  if (NeedsNoField(expression, summary)) references.push_back({nullptr, summary});
  if (!expression.IsValid()) return;
  for (auto* const operand : expression.Operands()) {
    if (const auto* const field = dynamic_cast<CExpRecordsetField*>(operand)) {
      references.push_back({&field->Field, summary});
    } else if (const auto* const call = dynamic_cast<CExpSummaryFunField*>(operand)) {
      // The inner call's function replaces the one passed in, while a mathematical function passes
      // it on unchanged.
      Collect(*call->Argument, call->Function, references);
    } else if (const auto* const math = dynamic_cast<CExpMathFunField*>(operand)) {
      for (const auto& argument : math->GetArguments()) Collect(*argument, summary, references);
    }
  }
}

std::u16string RewriteCall(const ExpressionRewriter& rewriter, const CExpMathFunField& call) {
  auto text = call.GetName();
  // The name holds the whole call, so it is cut behind its first parenthesis: of "F(a,b)" only
  // "F(" stays, and the arguments are written anew.
  text.erase(text.find(u'(') + 1);
  for (const auto& argument : call.GetArguments()) {
    if (argument != call.GetArguments().front()) text += u',';
    text += rewriter.Rewrite(*argument);
  }
  return text + u')';
}

// The test never gets a mathematical function itself, only the operands within it at any depth. A
// summary is handed to it whole.
bool HasOperand(const CExpressionField& operand, const OperandTest& test) {
  const auto* const math = dynamic_cast<const CExpMathFunField*>(&operand);
  if (!math) return test(operand);
  return std::ranges::any_of(math->GetArguments(), [&](const auto& argument) {
    return std::ranges::any_of(argument->Operands(),
                               [&](const auto* inner) { return HasOperand(*inner, test); });
  });
}

using Tokens = std::span<const CZRExpression::Token>;

// Answers the operand, or the expression in parentheses, that begins there.
Tokens FactorAt(Tokens tokens, std::size_t start) {
  // In a/(b+c)*d, starting behind the division, the depth is 1 from the opening parenthesis and 0
  // again at the closing one, which gives (b+c). A plain operand ends at once with depth 0.
  int depth = 0;
  for (std::size_t i = start; i < tokens.size(); ++i) {
    if (tokens[i].kind == CZRExpression::Kind::Open) ++depth;
    if (tokens[i].kind == CZRExpression::Kind::Close) --depth;
    if (depth == 0) return tokens.subspan(start, i + 1 - start);
  }
  // This is reached when a parenthesis stays open or nothing follows the operator. The minimum
  // keeps the start within the tokens.
  return tokens.subspan(std::min(start, tokens.size()));
}

// Answers all that is multiplied and divided in front of the end.
Tokens ProductBefore(Tokens tokens, std::size_t end) {
  using enum CZRExpression::Kind;
  // Going backwards, a closing parenthesis leads into a group and an opening one out of it. In
  // a+b*(c-d)*e, before the last operator, the minus lies at depth 1 and is passed, while the plus
  // at depth 0 stops the walk: the answer is b*(c-d).
  int depth = 0;
  std::size_t start = end;
  for (; start > 0; --start) {
    const auto kind = tokens[start - 1].kind;
    if (kind == Close) ++depth;
    // An opening parenthesis at depth 0 encloses the whole product, so the product begins behind
    // it.
    if (kind == Open && depth-- == 0) break;
    if (depth == 0 && (kind == Plus || kind == Minus)) break;
  }
  return tokens.subspan(start, end - start);
}

bool HasOperand(Tokens tokens, const OperandTest& test) {
  return std::ranges::any_of(tokens, [&](const auto& token) {
    const auto* const operand = dynamic_cast<const CExpressionField*>(token.operand.get());
    return operand && HasOperand(*operand, test);
  });
}

// Answers whether the test is true of an operator, given by its position, in the expression or in
// the arguments of its mathematical functions.
using OperatorTest = std::function<bool(Tokens tokens, std::size_t position)>;
bool HasOperator(const CZRRunTimeExpression& expression, const OperatorTest& test) {
  if (!expression.IsValid()) return false;
  const auto& tokens = expression.Tokens();
  for (std::size_t i = 0; i < tokens.size(); ++i) {
    if (test(tokens, i)) return true;
    // The token of an operator has no operand, for which the cast yields null. The position given
    // to the test counts within the tokens passed with it, so an argument starts again from 0.
    const auto* const math = dynamic_cast<const CExpMathFunField*>(tokens[i].operand.get());
    const auto isIn = [&](const auto& argument) { return HasOperator(*argument, test); };
    if (math && std::ranges::any_of(math->GetArguments(), isIn)) return true;
  }
  return false;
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

// Only the factor right behind the operator is the divisor: x counts in 1/(2+x), but not in 1/2*x.
bool DividesBy(const CZRRunTimeExpression& expression, const OperandTest& test) {
  return HasOperator(expression, [&](Tokens tokens, std::size_t i) {
    return tokens[i].kind == CZRExpression::Kind::Divide &&
           HasOperand(FactorAt(tokens, i + 1), test);
  });
}

// The left side is the whole product so far, so a*2*b is found at its second operator, with a*2 on
// the left and b on the right.
bool Multiplies(const CZRRunTimeExpression& expression, const OperandTest& test) {
  return HasOperator(expression, [&](Tokens tokens, std::size_t i) {
    return tokens[i].kind == CZRExpression::Kind::Multiply &&
           HasOperand(ProductBefore(tokens, i), test) && HasOperand(FactorAt(tokens, i + 1), test);
  });
}

std::u16string ExpressionRewriter::Rewrite(const CZRRunTimeExpression& expression) const {
  // What could not be parsed has no tokens to go by and keeps its text.
  if (!expression.IsValid()) return expression.Text();
  std::u16string text;
  for (const auto& token : expression.Tokens()) {
    const auto* const operand = token.operand.get();
    // A minus sign can be a flag of the operand's token, so a text that replaces the operand has
    // to be given it again.
    const auto* const sign = token.negated ? u"-" : u"";
    if (const auto* const field = dynamic_cast<const CExpRecordsetField*>(operand)) {
      text += sign + fieldText(field->Field);
    } else if (const auto* const call = dynamic_cast<const CExpSummaryFunField*>(operand)) {
      // Without a summaryText the call stays, but its argument is rewritten by the same rules.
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
  // The field that replaces such a summary already holds a finished text, to which a format must
  // not be applied again.
  if (putsFields && call && YieldsText(call->Function)) return {};
  // The piece's bounds include its marks. In "ab[#x:0#]" it runs from 2 to 9, and without the
  // marks "x:0" is left.
  auto content = std::u16string_view(text.Text()).substr(0, piece.end);
  content.remove_suffix(ZRReuse::kClosingMark.size());
  content.remove_prefix(piece.start + ZRReuse::kOpeningMark.size());
  // The format may also come from the field without being written in the text. Only a written one
  // is kept when keepsFieldFormats is off.
  const bool isWritten = ZRReuse::FindFormatColon(content) != content.npos;
  return isWritten || keepsFieldFormats ? piece.expression->GetFormatText() : std::u16string();
}

CExpressionText::Writer ExpressionRewriter::WriterFor(const CExpressionText& text) const {
  // The rewriter is copied into the writer, so a temporary one will do, but the text is only
  // referred to.
  return [rewriter = *this, &text](const CExpressionText::Piece& piece) {
    return CExpressionText::Written{rewriter.Rewrite(text, piece)};
  };
}

std::u16string ExpressionRewriter::Rewrite(const CExpressionText& text,
                                           const CExpressionText::Piece& piece) const {
  const auto format = FormatOf(text, piece);
  // The colon is written only before a format, so the result is [#x:0#] or [#x#].
  return u"[#" + Rewrite(*piece.expression) + (format.empty() ? u"" : u":") + format + u"#]";
}

std::u16string WithArgument(const CExpSummaryFunField& call, std::u16string_view argument) {
  auto text = call.GetName();
  // This relies on the argument's text standing unchanged right behind the parenthesis. Only its
  // length is replaced, so "F(a,2)" with the argument b becomes "F(b,2)".
  return text.replace(text.find(u'(') + 1, call.Argument->Text().size(), argument);
}

}  // namespace ZRDefine
