/*
 * Keeps the place of a draggable bar within an area and reports when the user has chosen a new
 * one. Dragging moves only the bar's window; the release or a double click goes through MoveTo,
 * which stores the position and calls onMoved_. MoveTo does not move the window itself, so a
 * stored position takes effect with the next Place.
 */
#include "Viewer/Preview/CzrSplitterWindow.h"

#include "Viewer/MulDiv.h"
#include "Viewer/UiPainting.h"

namespace ZRPrint {

using namespace ZRViewer;
using ZRReuse::MouseEvent;

constexpr std::int32_t kBarWidth = 4;

Rect CzrSplitterWindow::Place(const Rect& area) {
  constexpr std::int32_t kTooNarrow = 50, kFirstPercent = 20, kWidestAtFirst = 300;
  area_ = area;
  // A width of 1000 starts the bar at 200, and one of 2000 at 300 instead of 400. A width of 50 or
  // less sets no position, so a later, wider area still gets this start.
  if (!position_ && area.Width() > kTooNarrow) {
    position_ = std::min(MulDiv(area.Width(), kFirstPercent, 100), kWidestAtFirst);
  }
  const Rect bar = BarAt(position_.value_or(0));
  Window().SetRect(bar);
  return bar;
}

Rect CzrSplitterWindow::BarAt(std::int32_t position) const {
  // The lower bound is applied last: in an area 3 wide, the limit of -1 becomes 0. The stored
  // position stays as it was, so the bar returns to it when the area widens.
  const std::int32_t left = area_.left + std::max(std::min(position, area_.Width() - kBarWidth), 0);
  return {left, area_.top, left + kBarWidth, area_.bottom};
}

void CzrSplitterWindow::MoveTo(std::int32_t position) {
  position_ = position;
  heldAt_.reset();
  Window().Invalidate();
  onMoved_();
}

void CzrSplitterWindow::OnPaint(DeviceContext& context, const Rect& exposed) {
  FillSolidRect(context, exposed, heldAt_ ? COLOR_3DDKSHADOW : COLOR_BTNFACE);
}

void CzrSplitterWindow::OnMouseDown(const MouseEvent& mouse) {
  if (mouse.Button != zrmbLeft) return;
  heldAt_ = mouse.At.x;
  Window().Invalidate();
}

void CzrSplitterWindow::OnMouseMove(const MouseEvent& mouse) {
  if (!heldAt_) return;
  // The pointer's x counts from the bar's own left edge. A bar at 200 that is held at pixel 1
  // moves to 210 when the pointer reports 11.
  Window().SetRect(BarAt(Window().GetRect().left - area_.left + mouse.At.x - *heldAt_));
}

void CzrSplitterWindow::OnMouseUp(const MouseEvent& mouse) {
  if (heldAt_ && mouse.Button == zrmbLeft) MoveTo(Window().GetRect().left - area_.left);
}

void CzrSplitterWindow::OnMouseDblClk(const MouseEvent& mouse) {
  if (mouse.Button == zrmbLeft) MoveTo((area_.Width() - kBarWidth) / 2);
}

}  // namespace ZRPrint
