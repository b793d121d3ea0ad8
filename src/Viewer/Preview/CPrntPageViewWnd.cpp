/*
 * Runs the main view by handing layout and scrolling to one of three mode objects, which state_
 * selects. A setter stores its value, renews the scroll bars and the picture, and tells the frame
 * last, since the frame's events may change the pages or the window. The mouse methods share
 * heldAt_, which is set from a press on a page until its release; losing it in between, as when
 * the pages are replaced, calls off the drag, the selection and the click.
 */
#include "Viewer/Preview/CPrntPageViewWnd.h"

#include "Viewer/MulDiv.h"
#include "Viewer/Preview/CPrintViewerWnd.h"

namespace ZRPrint {

using namespace ZRReuse;
using ZRViewer::MulDiv;

CPrntPageViewWnd::CPrntPageViewWnd(CPrintViewerWnd& frame)
    : CPrntBasePageViewWnd(frame), Editor(frame) {
  // The base class starts with the multi-page state, which would not match the first value of
  // viewMode_.
  state_ = &continuous_;
}

// --- pages and their layout ----------------------------------------------------------------------

void CPrntPageViewWnd::ForgetPages() {
  Editor.EndEdit(false);
  selection_.Clear();
  // A button still held from the old pages must not drag, select or click on the new ones.
  heldAt_.reset();
}

void CPrntPageViewWnd::ResetPages() {
  ShowFirstPage();
  OnCurPageChanged();
}

void CPrntPageViewWnd::OnCurPageStored() {
  // Only this mode puts another page in place of the shown one. Its scroll bars need the new
  // page's range before the view scrolls, which happens after this call.
  if (state_ != &singlePage_) return;
  selection_.Clear();
  UpdateScrollBars();
  Window().Invalidate();
}

void CPrntPageViewWnd::OnCurPageChanged() {
  frame_.RaiseCurPageChange(GetCurPage());
  frame_.OnViewChanged(kPageChanged);
}

void CPrntPageViewWnd::SetViewMode(ZRPrintViewMode mode) {
  // An unchanged mode ends here, so the selection and the scroll position survive it and the frame
  // hears nothing.
  if (std::exchange(viewMode_, mode) == mode) return;
  selection_.Clear();
  state_ = &multiPage_;
  if (mode == zrpvmContinuousPage) state_ = &continuous_;
  if (mode == zrpvmSinglePage) state_ = &singlePage_;
  // Each mode counts the vertical position in its own way.
  SetScrollPos(Axis::Vertical, 0);
  OnLayoutChanged();
}

void CPrntPageViewWnd::SetGridSide(std::int32_t& side, std::int32_t count, std::int32_t most) {
  // A count of 0 becomes 1, and 25 columns become 20. The comparison follows the clamping, so
  // asking for 25 again changes nothing.
  count = std::clamp(count, 1, most);
  if (std::exchange(side, count) != count) OnLayoutChanged();
}

void CPrntPageViewWnd::OnLayoutChanged() {
  if (!Window().Exists()) return;
  // The bars take the range of the new layout before the view looks for the current page in it.
  // The frame's call stays last because the window may be gone when it returns.
  UpdateScrollBars();
  state_->ScrollToCurrentPage();
  Window().Invalidate();
  frame_.OnViewChanged(kPageChanged);
}

void CPrntPageViewWnd::OnClientSize() {
  UpdateScrollBars();
  frame_.OnPagesMoved();
}

void CPrntPageViewWnd::OnScrolled(Axis axis, std::int32_t delta) {
  state_->OnScrolled(axis, delta);
  frame_.OnPagesMoved();
}

Point CPrntPageViewWnd::ClientToPage(std::int32_t page, Point point) const {
  // Both directions use the ratio of the widths, so they share one scale. With a page of 800
  // pixels on paper 400 wide that starts at 20, x = 120 gives (120 - 20) * 800 / 400 = 200. A
  // point left of or above the paper gives negative values.
  const Rect paper = state_->GetPaperRect(page);
  const std::int32_t width = Pages().GetPageSize(page).width;
  return {MulDiv(point.x - paper.left, width, paper.Width()),
          MulDiv(point.y - paper.top, width, paper.Width())};
}

Rect CPrntPageViewWnd::PageRectToClient(std::int32_t page, const Rect& rect) const {
  const Rect paper = state_->GetPaperRect(page);
  const auto [width, height] = Pages().GetPageSize(page);
  const Rect within = rect.IntersectedWith({0, 0, width, height});
  // Before C++20 a lambda could not capture a structured binding, so width is copied into a
  // capture of its own.
  const auto scaled = [&, width = width](std::int32_t length) {
    return MulDiv(length, paper.Width(), width);
  };
  // The edges are scaled, not the sizes, so rects that touch on the page still touch on the
  // screen. At half size, with the paper at 20, the edges 100 and 300 land on 70 and 170.
  return Rect{scaled(within.left), scaled(within.top), scaled(within.right), scaled(within.bottom)}
      .MovedBy(paper.left, paper.top);
}

// --- zoom ----------------------------------------------------------------------------------------

// The same scroll position would show other pages now, so the current page keeps its place.
void CPrntPageViewWnd::SetZoomPercent(std::int32_t percent) {
  percent = std::clamp(percent, kLeastZoom, kMostZoom);
  // This is how far the page's top has moved up from its usual gap. It must be measured before
  // zoom_ changes, since the page's rect depends on the zoom.
  const std::int32_t above = kPageGap - continuous_.GetPageRect(GetCurPage()).top;
  const std::int32_t former = std::exchange(zoom_, percent);
  if (former == percent || !Window().Exists()) return;
  UpdateScrollBars();
  if (state_ == &continuous_) {
    // The part scrolled past grows with the page: 300 pixels at 100 percent become 600 at 200. A
    // page that starts further down keeps its distance in pixels.
    const std::int32_t kept = above > 0 ? MulDiv(above, percent, former) : above;
    SetScrollPos(Axis::Vertical, Pages().GetPageTop(GetCurPage(), zoom_) - kPageGap + kept);
  }
  Window().Invalidate();
  frame_.OnViewChanged(kZoomChanged);
}

// A page that fits in one direction only needs a scroll bar for the other, and the bar takes some
// of its room.
std::optional<std::int32_t> CPrntPageViewWnd::GetFittingZoom(ZoomFit fit) const {
  const auto [pageWidth, pageHeight] = Pages().GetMaxPageSize();
  // Page sizes of zero would also make the divisions below fail.
  if (pageWidth == 0 || pageHeight == 0 || !Window().Exists()) return std::nullopt;
  const std::int32_t width = Window().GetRect().Width() - kAroundPaper;
  const std::int32_t height = Window().GetRect().Height() - kAroundPaper;
  // This compares the two aspect ratios without dividing, in 64 bits because long paper makes
  // large products. A view of 1000 by 600 and a page of 800 by 1100 give 1100000 > 480000, so the
  // view is the wider one.
  const bool isViewWider = std::int64_t{width} * pageHeight > std::int64_t{height} * pageWidth;
  if (fit == ZoomFit::Width && isViewWider) return (width - SM_CXVSCROLL) * 100 / pageWidth - 1;
  if (fit == ZoomFit::Height && !isViewWider) return (height - SM_CYHSCROLL) * 100 / pageHeight - 1;
  // In that example the smaller of 125 and 54 wins, and the whole page fits at 54. A fit to the
  // width also ends here when the view isn't wider, because the width is then the tighter side.
  return std::min(width * 100 / pageWidth, height * 100 / pageHeight);
}

// --- selecting -----------------------------------------------------------------------------------

void CPrntPageViewWnd::SetSelectionMode(bool isOn) {
  if (isOn == isSelectionMode_) return;
  selection_.Clear();
  isSelectionMode_ = isOn && Pages().GetCount() > 0;
  // The toolbar is renewed even when the mode was refused, so it shows the state that holds.
  frame_.Tools.UpdateToolbarChecks();
}

void CPrntPageViewWnd::CopySelection() {
  // An empty selection leaves the clipboard as it was.
  if (const auto text = selection_.GetText(); !text.empty()) Window().SetClipboardText(text);
}

void CPrntPageViewWnd::PaintOverPage(platform::DeviceContext& context, std::int32_t page) {
  selection_.Paint(context, page);
}

// --- the mouse -----------------------------------------------------------------------------------

// Each event may have changed the pages, so the page under the pointer is looked for anew.
void CPrntPageViewWnd::OnMouseDown(const MouseEvent& mouse) {
  if (mouse.Button == zrmbLeft) {
    selection_.Clear();
    frame_.Tools.UpdateToolbarChecks();
    frame_.ActivateView(*this);
  }
  frame_.ReportMouseDown(*this, mouse);
  if (mouse.Button == zrmbRight) ChoosePageAt(mouse.At);  // Its menu may print this page.
  if (mouse.Button != zrmbLeft || !state_->PageAtPoint(mouse.At)) return;
  // The hold is stored before the two calls below, whose handlers may replace the pages.
  // ForgetPages then clears it, and no selection begins on a page that was never pressed.
  heldAt_ = pressedAt_ = mouse.At;
  isDragged_ = false;
  frame_.RaisePageClick();
  ChoosePageAt(mouse.At);
  if (heldAt_ && isSelectionMode_) selection_.Begin(GetCurPage(), mouse.At);
}

void CPrntPageViewWnd::OnMouseMove(const MouseEvent& mouse) {
  // A dialog that a handler opened during the press has taken the release.
  if (heldAt_ && !(mouse.Shift & zrssLeft)) {
    selection_.Clear();
    heldAt_.reset();
  }
  if (heldAt_) {
    // Each move scrolls by the step since the last one: from x = 100 to 90 the view scrolls 10 to
    // the right.
    const Point from = *std::exchange(heldAt_, mouse.At);
    // The distance counts from the press, so a slow drag of tiny steps adds up. Once set, the flag
    // stays until the next press.
    isDragged_ |= IsDragged(pressedAt_, mouse.At);
    if (isSelectionMode_) {
      selection_.TrackSelectionBand(mouse.At);
    } else if (!IsMultiPage()) {
      ScrollBy(Axis::Horizontal, from.x - mouse.At.x);
      ScrollBy(Axis::Vertical, from.y - mouse.At.y);
    }
  }
  frame_.ReportMouseMove(*this, mouse);
}

void CPrntPageViewWnd::OnMouseUp(const MouseEvent& mouse) {
  frame_.ReportMouseUp(*this, mouse);
  // The handler above may have dropped the hold, and then the release does nothing more. Another
  // button's release leaves the hold alone, because the exchange isn't reached.
  if (mouse.Button != zrmbLeft || !std::exchange(heldAt_, std::nullopt)) return;
  if (isSelectionMode_) {
    selection_.Finish(mouse.At);
    frame_.Tools.UpdateToolbarChecks();
  } else if (frame_.EditMode == zrpemClickToEdit && !isDragged_) {
    Editor.BeginEditAt(mouse.At);
  }
}

void CPrntPageViewWnd::OnMouseDblClk(const MouseEvent& mouse) {
  // All the given keys must be down. With Ctrl, Alt and Shift together the first branch wins.
  const auto isHeld = [&](std::int32_t keys) { return (mouse.Shift & keys) == keys; };
  if (mouse.Button != zrmbLeft) return frame_.ReportDblClk(*this, mouse);
  if (isHeld(zrssCtrl | zrssAlt)) {
    frame_.Run.ShowAbout();
  } else if (isHeld(zrssCtrl | zrssShift)) {
    frame_.Run.SaveTestData();
  } else if (frame_.GetOptionValue(zrpvoDblClickSwitchViewMode)) {
    SwitchViewMode(mouse.At);
  }
  frame_.ReportDblClk(*this, mouse);
  if (state_->PageAtPoint(mouse.At)) frame_.RaisePageDblClick();
}

void CPrntPageViewWnd::SwitchViewMode(Point point) {
  if (IsMultiPage()) return SetViewMode(modeBeforeGrid_);
  // When a double click edits, it can leave the grid but not enter it.
  if (frame_.EditMode == zrpemDblClickToEdit) return Editor.BeginEditAt(point);
  modeBeforeGrid_ = viewMode_;
  SetViewMode(zrpvmMultiPage);
}

Cursor CPrntPageViewWnd::OnSetCursor(Point point) {
  // The hand appears only where a drag would scroll.
  if (IsMultiPage() || !state_->PageAtPoint(point)) return Cursor::Arrow;
  if (isSelectionMode_) return Cursor::IBeam;
  return heldAt_ ? Cursor::GrabbingHand : Cursor::Hand;
}

}  // namespace ZRPrint
