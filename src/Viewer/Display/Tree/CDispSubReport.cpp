/*
 * Shows a nested report inside a control. BuildNested creates its display, GetGrowSize asks it for
 * a height, and OnPlaced hands it the viewport that Draw clips to.
 */
#include "Viewer/Display/Tree/CDispSubReport.h"

#include "Reuse/Draw/DrawText.h"
#include "Reuse/Draw/Selections.h"
#include "Reuse/Messages/Language.h"
#include "Viewer/Display/Tree/CDispCellRoot.h"
#include "user_texts.h"

namespace ZRDisplay {

CDispSubReport::CDispSubReport(CDispCellRoot& cell, ZRDefine::CZRSubReport& control)
    : CDispControl(cell, control), control_(control) {
  CanGrow = true;
  // The list lets CDispReport::Layout hide this display when the whole view is empty.
  Helper.SubReports.push_back(this);
}

void CDispSubReport::BuildNested() {
  // The control hands the parent's parameters down, as it does for pages.
  const platform::ComPtr<ZRDefine::CZRReport> report(control_.LoadedReport());
  // Without child data nested_ stays empty, so the control keeps its base height and draws
  // nothing.
  if (!control_.Data.GenerateChildData()) return;
  nested_.emplace(Helper.Host, *report, &Helper);
  if (nested_->GenerateData()) nested_->CreateDiplayHelper();
}

Size CDispSubReport::GetGrowSize() {
  if (!nested_) return {Width, BaseHeight};
  const Rect inside = InsideOf(Rectangle);
  const std::int32_t frame = Rectangle.Height() - inside.Height();
  const std::int32_t window = Helper.Main().ViewportWithGaps().Height();
  // The frame is taken off the limit and added to the result, as the nested report only knows the
  // inside.
  return {Width, nested_->MeasureHeight(inside.Width(), window - frame) + frame};
}

void CDispSubReport::OnPlaced() {
  if (!Definition->Visible || Cell.GetRect().IsEmpty()) return Hide();
  if (!nested_) return;
  const std::int32_t designed = Rectangle.top + DesignSize.height;
  // The box ends with its cell but keeps its designed height: from top 10 with 100 designed, a
  // cell ending at 80 still leaves it 110.
  Rectangle.bottom = std::min(Rectangle.bottom, std::max(Cell.GetRect().bottom, designed));
  nested_->SetViewport(InsideOf(Rectangle));
}

void CDispSubReport::Hide() {
  if (nested_) nested_->SetViewport({});
}

void CDispSubReport::Draw(const CellPaint& paint) {
  if (!nested_) return;
  const ZRReuse::ClipSelection clip(paint.Device, nested_->Viewport());
  nested_->Draw({paint.Device, paint.Context, paint.Counter});
}

void CDispDisabledSubReport::Draw(const CellPaint& paint) {
  std::u16string text = ZRReuse::GetLangString(TextId::NoSubReportInRows);
  if (!Definition->Name.empty()) text.append(u"\r\n").append(Definition->Name.view());
  ZRReuse::DrawTextByFormat(paint.Device, text, Definition->GetContentRect(Rectangle),
                            {.WordWrap = 1, .TextAlign = zrtaMiddleCenter});
}

}  // namespace ZRDisplay
