/*
 * Splits a text once into the expressions between its marks, and fills it anew for each label. The
 * pieces share one subject by reference: BuildText sets the series and the item there, and the
 * chart variables read them when GetText asks. What cannot be parsed gets no piece, and so is
 * copied with the plain text around it.
 */
#include "Reuse/Chart/CChartTextBuilder.h"

#include <algorithm>

#include "Reuse/Chart/CChartBaseImpl.h"
#include "Reuse/Chart/CChartVarDecoder.h"
#include "Reuse/Expression/CZRExpression.h"
#include "Reuse/Expression/ExpressionMarks.h"
#include "Reuse/Format/ColorTag.h"
#include "platform/text/locale.h"

namespace ZRReuse {

class CChartTextExpression final : public CZRExpression {
 public:
  CChartTextExpression(std::u16string_view text, const ChartLabelSubject& subject)
      : subject_(subject) {
    // In "ChartVar(YVal):0.00" the colon is at 14, so the first 14 characters are parsed and
    // "0.00" is the format. A colon at the very end counts as no format.
    const std::size_t colon = std::min(FindFormatColon(text), text.size());
    Parse(text.substr(0, colon));
    hasFormat_ = colon + 1 < text.size();
    if (hasFormat_) formatter_.Init(text.substr(colon + 1));
  }

  std::u16string GetText() {
    const auto isUnknown = [](const Token& token) {
      return token.kind == Kind::Function && token.operand->IsNull();
    };
    // One null function empties the whole result, where a calculation would go on with its value.
    if (std::ranges::any_of(Tokens(), isUnknown)) return {};
    const Token& first = Tokens().front();
    // A lone operand gives its own text, since a variable such as SeriesLabel has only 0 as its
    // value.
    const bool isOperand = Tokens().size() == 1 && first.operand && !first.negated;
    return isOperand && !hasFormat_ ? first.operand->GetDisplayText()
                                    : formatter_.Format(Evaluate());
  }

 private:
  std::unique_ptr<CExpFunDecoder> DecodeFunction(std::u16string_view name,
                                                 std::u16string_view arguments) override {
    return CChartVarDecoder::Create(name, arguments, subject_);
  }

  std::unique_ptr<CExpFunDecoder> DecodeVariable(std::u16string_view name) override {
    if (name.starts_with(u'{') && name.ends_with(u'}')) name = name.substr(1, name.size() - 2);
    const auto& find = subject_.chart.Input.FindParameter;
    return find ? find(name) : nullptr;
  }

  const ChartLabelSubject& subject_;
  CValueFormatter formatter_;
  bool hasFormat_;
};

CChartTextBuilder::CChartTextBuilder(std::u16string_view text, const CChartBaseImpl& chart)
    : text_(text), subject_{chart} {
  ForEachMarkedPiece(text, [&](std::size_t start, std::size_t end, std::u16string_view content) {
    auto expression = std::make_unique<CChartTextExpression>(content, subject_);
    if (expression->IsValid()) pieces_.push_back({start, end, std::move(expression)});
  });
}

CChartTextBuilder::~CChartTextBuilder() = default;

std::u16string CChartTextBuilder::BuildText(std::int32_t series, std::int32_t item) {
  subject_.series = series;
  subject_.item = item;
  std::u16string text;
  std::size_t done = 0;
  for (const auto& [start, end, expression] : pieces_) {
    // A colour holds for a whole text or not at all.
    if (end - start == text_.size()) return expression->GetText();
    // done is the end of the piece before, so this copies just the text between the two.
    text.append(text_.substr(done, start - done)).append(WithoutColorTag(expression->GetText()));
    done = end;
  }
  return text.append(text_.substr(done));
}

}  // namespace ZRReuse
