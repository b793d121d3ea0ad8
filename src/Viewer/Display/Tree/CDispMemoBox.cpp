#include "Viewer/Display/Tree/CDispMemoBox.h"

#include "Reuse/Draw/Selections.h"
#include "Reuse/Format/ColorTag.h"
#include "Viewer/Display/Tree/CDispCellRoot.h"
#include "platform/text/locale.h"

namespace ZRDisplay {

void CDispMemoBox::OnCellBuilt() {
  if (memo_.FlowTo.empty() || memo_.HtmlTags()) return;
  const auto named = std::ranges::find_if(Cell.Controls(), [this](const auto& control) {
    return platform::SameName(control->Definition->Name, memo_.FlowTo);
  });
  auto* const target =
      named == Cell.Controls().end() ? nullptr : dynamic_cast<CDispMemoBox*>(named->get());
  if (!target || target->source_) return;
  for (const auto* box = target; box; box = box->target_) {
    if (box == this) return;  // A text can't flow in a circle.
  }
  target_ = target;
  target->source_ = this;
  if (!Cell.CanGrow) CanGrow = false;
}

ZRReuse::CTextFit CDispMemoBox::Fit(const Inflow& flow) const {
  const Rect content = memo_.GetContentRect(Rectangle);
  return memo_.FitPart(flow.Text, flow.Part, {content.Width(), content.Height()});
}

auto CDispMemoBox::GetInflow(platform::Text& buffer) const -> std::optional<Inflow> {
  const CDispMemoBox* first = this;
  for (; first->source_; first = first->source_) {
    if (!first->source_->Definition->Visible) return std::nullopt;
  }
  Inflow flow{first->memo_.GetDisplayText(buffer), {}};
  for (const CDispMemoBox* box = first; box != this; box = box->target_) {
    const auto fit = box->Fit(flow);
    if (box->CanGrow || fit.All) return std::nullopt;
    TextPart& part = flow.Part;
    part.end = part.start + fit.Length;
    part.endsParagraph = fit.Length > 0 ? fit.EndsParagraph : part.startsParagraph;
    part = box->memo_.PartAfter(flow.Text, part);
  }
  return flow;
}

Size CDispMemoBox::GetGrowSize() {
  constexpr std::int32_t kHighest = 1 << 20;
  if (!source_) return CDispTextBox::GetGrowSize();
  platform::Text buffer;
  const auto flow = GetInflow(buffer);
  if (!flow) return {Width, BaseHeight};
  const std::int32_t width = memo_.InnerWidth(Rectangle.Width());
  return {Width,
          memo_.OuterHeight(memo_.FitPart(flow->Text, flow->Part, {width, kHighest}).Height)};
}

CDispControl::Tooltip CDispMemoBox::TooltipAt(Point point) {
  return IsInFlow() ? Tooltip{} : CDispTextBox::TooltipAt(point);
}

void CDispMemoBox::Draw(const CellPaint& paint) {
  if (!IsInFlow()) return CDispTextBox::Draw(paint);
  platform::Text buffer;
  const auto flow = GetInflow(buffer);
  if (!flow) return;
  auto text = flow->Text;
  std::optional<ZRReuse::TextColorSelection> tagged;
  if (OLE_COLOR color; ZRReuse::ParseColorTag(text, color)) tagged.emplace(paint.Device, color);
  const auto fit = Fit(*flow);
  text = text.substr(flow->Part.start, target_ ? fit.Length : text.npos);
  const ZRReuse::FontSelection font(paint.Device, memo_.Font->UsingFont());
  paint.Device.DrawFormatText(text, memo_.GetContentRect(Rectangle), memo_.TextFormat->Values(),
                              flow->Part.startsParagraph, fit.All || fit.EndsParagraph);
}

}  // namespace ZRDisplay
