/*
 * Turns an expression text into tokens whose names are bound to the report's fields, parameters,
 * system variables, texts and functions. The constructor parses the text, and the overridden
 * decode methods supply an operand for a name or function call. Each operand is handed over to be
 * owned by the tokens, while operands_ keeps a plain pointer in text order for the later questions
 * about the expression. Arguments of functions become expressions of their own, one level deeper,
 * so their operands do not appear in the outer list.
 */
#include "define/Expression/CZRRunTimeExpression.h"

#include <algorithm>

#include "Reuse/Text/SplitText.h"
#include "define/Control/CZRControl.h"
#include "define/Expression/CExpMathFunField.h"
#include "define/Expression/CExpSummaryFunField.h"
#include "define/Expression/NamedOperands.h"
#include "define/Summary/SummaryRules.h"
#include "enum_names.h"
#include "platform/text/locale.h"

namespace ZRDefine {

// Levels 0 to 63 may bind a function, and an expression at level 64 gets none. This bounds the
// recursion through constructors that deeply nested calls would cause.
constexpr int kDeepestLevel = 64;

CZRRunTimeExpression::CZRRunTimeExpression(ExpressionNames& names, std::u16string_view text,
                                           Numbers numbers, int level)
    : names_(names), text_(text), level_(level) {
  // The parse has to run in this constructor's body: the overrides it relies on use names_, level_
  // and operands_, which exist only by now.
  const bool isExpression = Parse(text_);
  const bool isNumber = isExpression && Tokens().size() == 1 && operands_.empty();
  // With MayBeNames the text 3 is looked up as a name first, while with AreNumbers it stays the
  // number 3. A text such as 1+2 has several tokens and no operand, so it is looked up as a whole
  // in both modes.
  const bool namesNothing = isNumber ? numbers == Numbers::MayBeNames : operands_.empty();
  if (!isExpression || namesNothing) TakeForName();
}

// Only fields and parameters are tried here, since BindDatum does not look for controls. When
// nothing has the name, the result of the parse stays, so 1+2 still counts as a sum.
void CZRRunTimeExpression::TakeForName() {
  auto operand = BindDatum(platform::Trim(text_));
  if (!operand) return;
  text_ = operand->GetName();
  // This drops the pointers gathered by the first parse. It must come before the move, after which
  // operand is null.
  operands_ = {operand.get()};
  Become(std::move(operand));
}

// --- binding ---------------------------------------------------------------------------------

std::unique_ptr<ZRReuse::CExpFunDecoder> CZRRunTimeExpression::DecodeFunction(
    std::u16string_view name, std::u16string_view arguments) {
  auto operand = level_ < kDeepestLevel ? BindFunction(name, arguments) : nullptr;
  // The pointer is noted before the ownership passes to the caller. A name that could not be bound
  // leaves no gap in the list.
  if (operand) operands_.push_back(operand.get());
  return operand;
}

std::unique_ptr<ZRReuse::CExpFunDecoder> CZRRunTimeExpression::DecodeVariable(
    std::u16string_view name) {
  auto operand = BindVariable(name);
  if (operand) operands_.push_back(operand.get());
  return operand;
}

std::unique_ptr<CZRRunTimeExpression> CZRRunTimeExpression::Argument(std::u16string_view text,
                                                                     Numbers numbers) const {
  return std::make_unique<CZRRunTimeExpression>(names_, text, numbers, level_ + 1);
}

std::unique_ptr<CExpressionField> CZRRunTimeExpression::BindFunction(
    std::u16string_view name, std::u16string_view arguments) {
  // The order decides when tables share a name: a summary function wins over a mathematical one.
  if (const auto function = ZRReuse::FindIdByName(ZRReuse::ZRSummaryFunNames, name)) {
    return BindSummary(static_cast<ZRSummaryFun>(*function), arguments);
  }
  if (platform::SameName(name, u"SystemVar")) return BindSystemVar(arguments);
  if (const MathFunction* const function = CExpMathFunField::Find(name)) {
    CExpMathFunField::Arguments expressions;
    for (const auto argument : SplitArguments(arguments)) {
      // In round45(Price, 3) the second argument stays the number 3 even if a column is called 3.
      expressions.push_back(Argument(argument, Numbers::AreNumbers));
    }
    return std::make_unique<CExpMathFunField>(*function, std::move(expressions));
  }
  return nullptr;
}

std::unique_ptr<CExpressionField> CZRRunTimeExpression::BindSummary(ZRSummaryFun function,
                                                                    std::u16string_view arguments) {
  std::u16string_view second;
  // Only these functions take a second argument. For the others the whole text, commas included,
  // is one expression.
  if (FindsRecord(function)) {
    const auto pieces = SplitArguments(arguments);
    arguments = pieces.empty() ? std::u16string_view() : pieces[0];
    if (pieces.size() > 1) second = platform::Trim(pieces[1]);
  }
  auto operand =
      std::make_unique<CExpSummaryFunField>(function, Argument(arguments, Numbers::MayBeNames));
  // The second argument is either a rank, read as an integer, or the name of the field to show
  // from the record that was found.
  if (HasRank(function)) {
    operand->N = platform::LeadingInteger(second);
  } else if (!second.empty()) {
    operand->DisplayField = names_.FindRecordsetField(TextToName(second));
  }
  return operand;
}

std::unique_ptr<CExpressionField> CZRRunTimeExpression::BindSystemVar(
    std::u16string_view arguments) {
  std::u16string_view name, number;
  ZRReuse::SplitAtChar(arguments, u',', name, number);
  const auto found = ZRReuse::FindIdByName(ZRReuse::FullSystemVarNames, name);
  if (!found) return nullptr;
  auto variable = static_cast<ZRSystemVarType>(*found);
  std::int32_t group = number.empty() ? 1 : platform::LeadingInteger(number);
  // This must precede the construction, because the operand's constructor passes the variable and
  // group on to PrepareGroupPageVar.
  names_.NormalizeSystemVar(variable, group);
  return std::make_unique<CExpSystemVarField>(names_, variable, group);
}

// A name in braces is a parameter, even when a field has the name.
std::unique_ptr<CExpressionField> CZRRunTimeExpression::BindDatum(std::u16string_view name) {
  // The size check keeps a lone brace from counting as both the opening and the closing one.
  const bool inBraces = name.size() > 1 && name.front() == u'{' && name.back() == u'}';
  if (inBraces) {
    name = name.substr(1, name.size() - 2);
  } else if (CZRField* const field = names_.FindRecordsetField(name)) {
    return std::make_unique<CExpRecordsetField>(*field);
  }
  CZRParameter* const parameter = names_.ParameterByName(name);
  return parameter ? std::make_unique<CExpParameterField>(*parameter, inBraces) : nullptr;
}

std::unique_ptr<CExpressionField> CZRRunTimeExpression::BindVariable(std::u16string_view name) {
  if (auto datum = BindDatum(name)) return datum;
  auto* const control = names_.ControlByName(name);
  // The cast gives null for a missing control as well as for one that shows no text, so neither
  // becomes an operand.
  auto* const source = dynamic_cast<TextSource*>(control);
  return source ? std::make_unique<CExpTextControlField>(name, *control, *source) : nullptr;
}

// --- values ----------------------------------------------------------------------------------

CExpressionField* CZRRunTimeExpression::OnlyOperand(Kind kind) const {
  if (!IsValid() || Tokens().size() != 1) return nullptr;
  const Token& token = Tokens()[0];
  // For -Price the answer is null, so that callers who use the operand directly don't lose the
  // sign.
  return token.kind == kind && !token.negated ? operands_[0] : nullptr;
}

// This is looser than OnlyOperand: Price*2 still answers Price. Price*Price has two operands and
// answers null, and so does Sum(Price), whose operand is a summary.
CZRField* CZRRunTimeExpression::OnlyField() const {
  const auto* const operand =
      operands_.size() == 1 ? dynamic_cast<const CExpRecordsetField*>(operands_[0]) : nullptr;
  return operand ? &operand->Field : nullptr;
}

// Of the functions only summaries have a text of their own.
std::u16string CZRRunTimeExpression::GetValueText() {
  CExpressionField* operand = OnlyOperand(Kind::Variable);
  // A mathematical function fails this cast, and its value is then written as a number like that
  // of any compound expression.
  if (!operand) operand = dynamic_cast<CExpSummaryFunField*>(OnlyOperand(Kind::Function));
  return operand ? operand->GetDisplayText() : platform::FixedText(Evaluate(), kDecimals);
}

bool CZRRunTimeExpression::HasNullOperand() const {
  return std::ranges::any_of(operands_, &CExpressionField::IsNull);
}

bool CZRRunTimeExpression::UsesPageNumbers() const {
  return std::ranges::any_of(operands_, [](const CExpressionField* operand) {
    const auto* const variable = dynamic_cast<const CExpSystemVarField*>(operand);
    return variable && IsPageVariable(variable->Variable);
  });
}

}  // namespace ZRDefine
