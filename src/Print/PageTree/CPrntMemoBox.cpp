#include "Print/PageTree/CPrntMemoBox.h"

#include <algorithm>

#include "Print/PageTree/CPrntCellRoot.h"
#include "Print/PrintEngine/CPageRun.h"
#include "Reuse/Draw/Selections.h"
#include "Reuse/Draw/TextLayout.h"
#include "Reuse/Format/ColorTag.h"
#include "platform/text/locale.h"

namespace ZRPrint {

void CPrntMemoBox::Prepare() {
  CPrntTextBox::Prepare();
  if (box_.FlowTo.empty()) return;
  const auto named = std::ranges::find_if(Cell.Controls(), [&](const auto& control) {
    return platform::SameName(control->Definition->Name, box_.FlowTo);
  });
  if (named == Cell.Controls().end()) return;
  auto* const target = dynamic_cast<CPrntMemoBox*>(named->get());
  if (!target || target->source_) return;
  for (const auto* box = target; box; box = box->target_) {
    if (box == this) return;  // A text can't flow in a circle.
  }
  target_ = target;
  target->source_ = this;
  if (!Cell.CanGrow) CanGrow = false;  // What does not fit has another place.
}

// --- the size of the letters -----------------------------------------------------------------

const Font* CPrntMemoBox::FontOf(const Letters& letters) const {
  const Font* const font = box_.Font->UsingFont();
  return letters.points ? font->WithSize(ZRReuse::DoubleToCy(*letters.points)) : font;
}

CTextFormatData CPrntMemoBox::FormatOf(const Letters& letters) const {
  CTextFormatData format = box_.TextFormat->Values();
  format.FontWidthRatio = letters.widthRatio.value_or(format.FontWidthRatio);
  return format;
}

ZRReuse::CTextFit CPrntMemoBox::Fit(const Flow& flow, const Letters& letters) const {
  const Rect content = box_.GetContentRect(Rectangle);
  return ZRReuse::CalcTextFitLength(flow.text, {content.Width(), content.Height()},
                                    flow.startsParagraph, FormatOf(letters), FontOf(letters));
}

CPrntMemoBox::Flow CPrntMemoBox::PassOn(Flow flow, const Letters& letters,
                                        const CPrntMemoBox* end) const {
  for (const auto* box = this; box != end; box = box->target_) {
    if (box->CanGrow) return {};
    const auto fit = box->Fit(flow, letters);
    if (fit.All) return {};
    if (fit.Length > 0) flow = {flow.text.substr(fit.Length), fit.EndsParagraph};
  }
  return flow;
}

// Answers the largest value at which the text fits, no finer than the step.
template <class Fits>
static double FindLargest(double low, double high, double step, const Fits& fits) {
  while (high > low) {
    const double middle = (low + high) / 2;
    if (fits(middle)) {
      low = middle + step;
    } else {
      high = middle - step;
    }
  }
  return low - step;
}

// The letters become narrower first, and smaller only when that is not enough.
CPrntMemoBox::Letters CPrntMemoBox::ShrinkToFit(std::u16string_view text) const {
  const auto fits = [&](const Letters& letters) { return PassOn({text}, letters).text.empty(); };
  if (!box_.ShrinkFontToFit || fits({})) return {};
  const auto fitsNarrowed = [&](double ratio) { return fits({ratio, {}}); };
  if (fitsNarrowed(0.5)) return {FindLargest(0.5, 1, 0.02, fitsNarrowed), {}};

  constexpr double kNarrow = 0.68;
  const auto fitsSized = [&](double points) { return fits({kNarrow, points}); };
  return {kNarrow, FindLargest(4, FontOf({})->Description().Points(), 0.5, fitsSized)};
}

// --- what flows into the box -----------------------------------------------------------------

// Each box finds its part itself: those before it may be drawn later, or on another page.
std::optional<CPrntMemoBox::Inflow> CPrntMemoBox::GetInflow(platform::Text& buffer) {
  CPrntMemoBox* first = this;
  for (; first->source_; first = first->source_) {
    if (!first->source_->IsPrinted()) return std::nullopt;
  }
  auto text = first->box_.GetDisplayText(buffer);
  std::optional<OLE_COLOR> color;
  if (OLE_COLOR tagged; ZRReuse::ParseColorTag(text, tagged)) color = tagged;
  const Letters letters = first->ShrinkToFit(text);
  const Flow flow = first->PassOn({text}, letters, this);
  return Inflow{first, letters, color, flow, text.size() - flow.text.size()};
}

Size CPrntMemoBox::MeasureText() {
  if (!source_) return CPrntTextBox::MeasureText();
  platform::Text buffer;
  const auto inflow = GetInflow(buffer);
  if (!inflow) return {Width, box_.OuterHeight(0)};
  const Size text =
      ZRReuse::CalcFormattedTextSize(inflow->flow.text, box_.InnerWidth(Rectangle.Width()),
                                     FormatOf(inflow->letters), FontOf(inflow->letters));
  return {box_.OuterWidth(text.width), box_.OuterHeight(text.height)};
}

ZRDefine::CZRTextBox::TextPart CPrntMemoBox::GetFirstPart() {
  platform::Text buffer;
  const auto inflow = source_ ? GetInflow(buffer) : std::nullopt;
  if (!inflow) return {};
  return {.textOf = &inflow->first->box_,
          .start = inflow->start,
          .startsParagraph = inflow->flow.startsParagraph};
}

// --- drawing ---------------------------------------------------------------------------------

void CPrntMemoBox::Draw() {
  const bool isInChain = source_ || (target_ && !SpansPages());
  if (!isInChain || IsDivided()) return CPrntTextBox::Draw();
  platform::Text buffer;
  const auto inflow = GetInflow(buffer);
  if (!inflow) return;
  const auto& [first, letters, color, flow, start] = *inflow;
  std::optional<ZRReuse::TextColorSelection> tagged;
  if (color) tagged.emplace(Run.Device, *color);
  const auto fit = Fit(flow, letters);
  const ZRReuse::FontSelection font(Run.Device, FontOf(letters));
  Run.Device.DrawFormatText(target_ ? flow.text.substr(0, fit.Length) : flow.text,
                            box_.GetContentRect(Rectangle), FormatOf(letters), flow.startsParagraph,
                            fit.All || fit.EndsParagraph);
}

}  // namespace ZRPrint
