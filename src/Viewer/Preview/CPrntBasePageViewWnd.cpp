/*
 * Keeps the current page of a page view and paints the pages that are exposed. Where pages lie,
 * and how keys move among them, is asked of the view mode's state object.
 */
#include "Viewer/Preview/CPrntBasePageViewWnd.h"

#include "Viewer/Preview/CPrintViewerWnd.h"
#include "Viewer/Preview/PagePainting.h"
#include "Viewer/UiPainting.h"

namespace ZRPrint {

using namespace ZRViewer;

const CShownPages& CPrntBasePageViewWnd::Pages() const { return frame_.Pages(); }

void CPrntBasePageViewWnd::SetCurPage(std::int32_t page, bool scrolls) {
  // The lower limit is applied last, so that the result is 1 even without pages. With 12 pages, 99
  // gives 12 and 0 gives 1.
  page = std::max(std::min(page, Pages().GetCount()), 1);
  if (!Window().Exists() || page == curPage_) return;
  const auto held = frame_.Hold();
  // The old page is invalidated before the change and the new one after scrolling, so that the
  // highlight leaves one and appears on the other.
  InvalidateCurPage();
  curPage_ = page;
  OnCurPageStored();
  if (scrolls) state_->ScrollToCurrentPage();
  InvalidateCurPage();
  OnCurPageChanged();
}

void CPrntBasePageViewWnd::ChoosePageAt(Point point) {
  // Page 0 means that the point hits no page.
  if (const std::int32_t page = state_->PageAtPoint(point)) state_->OnPageMouseDown(page);
}

void CPrntBasePageViewWnd::InvalidateCurPage() {
  Window().Invalidate(state_->GetPageRect(curPage_).IntersectedWith(ClientRect()));
}

void CPrntBasePageViewWnd::ShowFirstPage() {
  curPage_ = 1;
  SetScrollPos(Axis::Vertical, 0);
  UpdateScrollBars();
  Window().Invalidate();
}

void CPrntBasePageViewWnd::UpdateScrollBars() {
  for (const Axis axis : {Axis::Vertical, Axis::Horizontal}) {
    // Without pages the state isn't asked, and empty metrics reset both ranges.
    const auto metrics = Pages().GetCount() > 0 ? state_->GetScrollMetrics(axis) : ScrollMetrics{};
    SetScrollRange(axis, metrics.maximum, metrics.page);
  }
  PlaceScrollBars();
}

void CPrntBasePageViewWnd::OnKeyDown(std::int32_t shift, std::int32_t key) {
  if (!state_->OnKeyDown(shift, key)) ScrollByKey(shift, key);
}

void CPrntBasePageViewWnd::OnPaintClient(DeviceContext& context, const Rect& exposed) {
  constexpr std::int32_t kTooSmall = 20;
  FillUiBackDark(context, exposed);
  if (std::min(ClientRect().right, ClientRect().bottom) <= kTooSmall) return;
  const auto [first, last] = state_->GetVisiblePageRange();
  for (std::int32_t page = first; page <= last; ++page) {
    const Rect paper = state_->GetPaperRect(page);
    if (paper.IsEmpty() || state_->GetPageRect(page).IntersectedWith(exposed).IsEmpty()) continue;
    PaintPage(context, *Pages().GetPage(page), paper);
    if (frame_.ShowMarginCorner) PaintMarginCorners(context, Pages().GetSetup(page), paper);
    // Shrinking by -2 enlarges the rectangle, so the highlight lies around the paper and covers
    // none of it.
    if (page == curPage_) FrameRect(context, paper.ShrunkBy(-2), COLOR_HIGHLIGHT);
    PaintOverPage(context, page);
  }
}

}  // namespace ZRPrint
