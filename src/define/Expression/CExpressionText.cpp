/*
 * Splits a text into marked expressions and the plain text between them, and builds new texts by
 * copying the plain ranges and putting something else in the place of each piece. Parse must come
 * before the building, which works on the pieces that it leaves. CollectSummaries then ties
 * summaries and parameters to a collector, from which they take their values.
 */
#include "define/Expression/CExpressionText.h"

#include <algorithm>

#include "Reuse/Expression/ExpressionMarks.h"
#include "Reuse/Format/ColorTag.h"
#include "define/Expression/CExpMathFunField.h"
#include "define/Expression/CExpSummaryFunField.h"
#include "define/Expression/NamedOperands.h"
#include "define/Summary/SummaryCollector.h"
#include "platform/text/locale.h"

namespace ZRDefine {
namespace {

// A summary yields its argument's fields but not its DisplayField, and a field that is used twice
// is listed twice.
void CollectFieldsOf(const std::vector<CExpressionField*>& operands,
                     std::vector<CZRField*>& fields) {
  for (CExpressionField* const operand : operands) {
    if (const auto* const field = dynamic_cast<CExpRecordsetField*>(operand)) {
      fields.push_back(&field->Field);
    } else if (const auto* const summary = dynamic_cast<CExpSummaryFunField*>(operand)) {
      CollectFieldsOf(summary->Argument->Operands(), fields);
    } else if (const auto* const function = dynamic_cast<CExpMathFunField*>(operand)) {
      for (const auto& argument : function->GetArguments()) {
        CollectFieldsOf(argument->Operands(), fields);
      }
    }
  }
}

}  // namespace

// Clear empties text_ first, so the argument must not be a view of it. It leaves made_ alone, so
// SetOrigin may be called before.
void CExpressionText::Parse(ExpressionNames& names, std::u16string_view text, std::size_t longest) {
  Clear();
  text_ = text;
  const bool holdsValues = !made_.text.empty() && text == made_.text;
  const auto add = [&](std::size_t start, std::size_t end, std::u16string_view content) {
    const auto marked = std::u16string_view(text_).substr(start, end - start);
    // If the value of [#Name#] is itself [#X#], the text holds that mark but withoutValues has
    // only a space there, so X stays text.
    if (holdsValues && made_.withoutValues.find(marked) == text_.npos) return;
    auto expression = std::make_unique<CZRMemoBoxExpression>(names, content);
    if (expression->IsValid()) pieces_.push_back({start, end, std::move(expression)});
  };
  ZRReuse::ForEachMarkedPiece(text_, add, longest);
  for (const Piece& piece : pieces_) CollectFieldsOf(piece.expression->Operands(), fields_);
}

void CExpressionText::Clear() {
  pieces_.clear();
  fields_.clear();
  text_.clear();
}

CExpressionText::Made CExpressionText::With(const Writer& write) const {
  Made made;
  std::size_t copied = 0;
  const auto copyTo = [&](std::size_t end) {
    made.text.append(text_, copied, end - copied);
    made.withoutValues.append(text_, copied, end - copied);
  };
  for (const Piece& piece : pieces_) {
    copyTo(piece.start);
    copied = piece.end;
    const auto [text, isValue] = write(piece);
    made.text += text;
    // The space keeps the text on both sides apart, so that a [ before the value and a # after it
    // do not become a mark.
    made.withoutValues += isValue ? u" " : text;
  }
  copyTo(text_.size());
  return made;
}

bool CExpressionText::IsSingleExpression() const {
  return pieces_.size() == 1 && pieces_[0].start == 0 && pieces_[0].end == text_.size();
}

template <class Show>
std::u16string CExpressionText::WithExpressions(const Show& show) const {
  std::u16string result;
  std::size_t written = 0;
  for (const Piece& piece : pieces_) {
    // In "Total: [#N#] yuan" the piece runs from 7 to 12: the first 7 characters are copied, then
    // the value, and the rest from 12 on follows after the loop.
    result.append(text_, written, piece.start - written);
    written = piece.end;
    const std::u16string value = show(*piece.expression);
    result += ZRReuse::WithoutColorTag(value);
  }
  return result.append(text_, written);
}

std::u16string CExpressionText::BuildText() const {
  if (IsSingleExpression()) return pieces_[0].expression->GetDisplayText();
  return WithExpressions([](auto& expression) { return expression.GetDisplayText(); });
}

std::u16string CExpressionText::BuildDigits() const {
  return WithExpressions([](auto& expression) { return expression.GetDigits(); });
}

bool CExpressionText::UsesPageNumbers() const {
  return std::ranges::any_of(
      pieces_, [](const Piece& piece) { return piece.expression->UsesPageNumbers(); });
}

// Calls take for each operand of that class, also among the arguments of mathematical functions.
template <class Operand, class Take>
static void ForEachOperand(const CZRRunTimeExpression& expression, const Take& take) {
  for (CExpressionField* const operand : expression.Operands()) {
    if (auto* const wanted = dynamic_cast<Operand*>(operand)) {
      take(*wanted);
    } else if (const auto* const function = dynamic_cast<CExpMathFunField*>(operand)) {
      for (const auto& argument : function->GetArguments())
        ForEachOperand<Operand>(*argument, take);
    }
  }
}

void CExpressionText::CollectSummaries(SummaryCollector& collector) const {
  for (const Piece& piece : pieces_) {
    ForEachOperand<CExpSummaryFunField>(*piece.expression, [&](auto& summary) {
      summary.Value = collector.AddSummary(summary.Item());
    });
  }
  for (const Piece& piece : pieces_) {
    ForEachOperand<CExpParameterField>(*piece.expression, [&](auto& parameter) {
      parameter.ValueSlot = collector.AddParameter(parameter.Parameter);
    });
  }
}

bool CExpressionText::LacksValues() const {
  // all_of is true of an empty list, so a text without fields needs the first test to answer
  // false.
  return !fields_.empty() && std::ranges::all_of(fields_, [](auto* f) { return f->IsNull(); });
}

std::optional<std::u16string> ReplaceBracedNameInText(std::u16string_view text,
                                                      std::u16string_view oldName,
                                                      std::u16string_view newName) {
  std::u16string result;
  std::size_t written = 0;
  ZRReuse::ForEachMarkedPiece(text, [&](std::size_t start, std::size_t, auto content) {
    // A format may hold braces too.
    const auto last = start + ZRReuse::kOpeningMark.size() +
                      std::min(ZRReuse::FindFormatColon(content), content.size());
    // When A is renamed, "[#{A}:{A}#]" has its format colon at 3 in the content, so last is 2 + 3
    // = 5: the name in the brace at 2 changes, the one in the brace at 6 does not.
    for (auto open = text.find(u'{', start); open < last; open = text.find(u'{', open + 1)) {
      const auto name = open + 1, close = text.find(u'}', name);
      // An unclosed brace gives npos, which is not less than last, so substr is not reached.
      if (close >= last || text.substr(name, close - name) != oldName) continue;
      result.append(text, written, name - written).append(newName);
      // The closing brace is left for the next copy. This also makes written nonzero, which is how
      // the end of the function tells a replacement from none.
      written = close;
    }
  });
  if (written == 0) return std::nullopt;
  return result.append(text, written);
}

}  // namespace ZRDefine
