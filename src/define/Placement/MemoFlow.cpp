/*
 * Links memo boxes into a chain and works out which part of the first box's text belongs to each.
 * FlowInto sets the links, GetInflow goes back to the first box, settles the letter size there,
 * and lets PassOn carry the text forward to the asking box. Measuring and drawing both repeat this
 * walk and store no result, so they follow the rectangles that the controls have at that moment.
 */
#include "define/Placement/MemoFlow.h"

#include "define/Report/CZRReport.h"

namespace ZRDefine {

void MemoFlow::FlowInto(MemoFlow* target, const PlacedCell& cell) {
  // A box takes text from one source only: the first to name it keeps it.
  if (!target || target->source_) return;
  // If A flows into B and B into C, and C now names A, the walk from A arrives at C, which is this
  // box, and the link is refused. A box that names itself is caught at the first step.
  for (const auto* flow = target; flow; flow = flow->target_) {
    if (flow == this) return;  // A text can't flow in a circle.
  }
  target_ = target;
  target->source_ = this;
  if (!cell.CanGrow) control_.CanGrow = false;  // What does not fit has another place.
}

ZRReuse::CTextFit MemoFlow::Fit(const Inflow& flow) const {
  const platform::Rect content = box_.GetContentRect(control_.Rectangle);
  return box_.FitPart(flow.Text, flow.Part, {content.Width(), content.Height()});
}

MemoFlow::Inflow MemoFlow::PassOn(Inflow flow, const MemoFlow* end) const {
  auto& [text, part] = flow;
  for (const auto* each = this; each != end; each = each->target_) {
    // A box that can grow takes all the rest, so the boxes behind it get nothing.
    const auto fit = each->control_.CanGrow ? ZRReuse::CTextFit{.All = true} : each->Fit(flow);
    if (fit.All) {
      // A start at the end of the counted text means that nothing is left. ShrinkToFit tests for
      // just this value.
      part.start = box_.CountedText(text, part).size();
      break;
    }
    // A box with no room for any of the text is skipped, and the next one gets the same part.
    if (fit.Length == 0) continue;
    part.end = part.start + fit.Length;
    part.endsParagraph = fit.EndsParagraph;
    part = each->box_.PartAfter(text, part);
  }
  return flow;
}

// Answers the largest value at which the text fits, no finer than the step.
template <class Fits>
static double FindLargest(double low, double high, double step, const Fits& fits) {
  // With 0.5, 1 and a step of 0.02 the first try is 0.75. If it fits, low becomes 0.77, otherwise
  // high becomes 0.73. Low is thus one step past the last value that fitted, which the return
  // takes back.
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
void MemoFlow::ShrinkToFit(Inflow& flow) const {
  TextPart& part = flow.Part;
  const std::size_t end = box_.CountedText(flow.Text, part).size();
  // PassOn works on its own copy of the flow, so each try starts from the same place with the
  // current ratio and points.
  const auto fits = [&] { return PassOn(flow).Part.start == end; };
  const auto* const report = box_.OwnerReport();
  const bool canShrink =
      box_.ShrinkFontToFit && report && report->DisplayMode() == zrrdmPrintGenerate;
  if (!canShrink || fits()) return;
  const auto fitsNarrowed = [&](double ratio) {
    part.widthRatio = ratio;
    return fits();
  };
  if (fitsNarrowed(0.5)) {
    // The tries overwrite the ratio and the last one may not have fitted, so the answer must be
    // assigned afterwards.
    part.widthRatio = FindLargest(0.5, 1, 0.02, fitsNarrowed);
    return;
  }
  // Half width was not enough, so the width now stays at 0.68 while the search varies the size
  // between 4 points and the font's usual one.
  part.widthRatio = 0.68;
  const double usual = box_.Font->UsingFont()->Description().Points();
  part.points = FindLargest(4, usual, 0.5, [&](double points) {
    part.points = points;
    return fits();
  });
}

// Each box finds its part itself: those before it may be drawn later, or on another page.
std::optional<MemoFlow::Inflow> MemoFlow::GetInflow(platform::Text& buffer) const {
  const MemoFlow* first = this;
  for (; first->source_; first = first->source_) {
    if (!first->source_->IsShown()) return std::nullopt;
  }
  Inflow flow{first->box_.GetDisplayText(buffer), {.textOf = &first->box_}};
  // Shrinking tries the whole chain, also the boxes behind this one, so that every box arrives at
  // the same letters. Only then does PassOn stop at this box.
  first->ShrinkToFit(flow);
  return first->PassOn(std::move(flow), this);
}

platform::Size MemoFlow::MeasureInflow() const {
  platform::Text buffer;
  const auto flow = GetInflow(buffer);
  if (!flow) return {control_.Width, box_.OuterHeight(0)};
  return box_.CalcPartSize(flow->Text, flow->Part, control_.Rectangle.Width());
}

void MemoFlow::DrawInflow(ZRReuse::CDrawDevice& device) const {
  platform::Text buffer;
  auto flow = GetInflow(buffer);
  if (!flow) return;
  const auto fit = Fit(*flow);
  auto& [text, part] = *flow;
  // With a target the part ends where the next box goes on: start 100 and length 40 give 140. The
  // last box gets the text to its end, even if it does not fit.
  part.end = target_ ? part.start + fit.Length : text.npos;
  part.endsParagraph = fit.All || fit.EndsParagraph;
  box_.DrawFlowingPart(device, text, part, control_.Rectangle);
}

}  // namespace ZRDefine
