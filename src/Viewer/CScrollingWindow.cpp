/*
 * Keeps two scroll bars beside the client area and fits that area to the room they leave. A change
 * of size runs OnClientSize, where a derived class can set its ranges, and then PlaceScrollBars,
 * which decides from those ranges which bars show. If that alters the client area, OnClientSize
 * runs again, and the calls may nest until the layout settles.
 */
#include "Viewer/CScrollingWindow.h"

#include "Reuse/Model/ScopedValue.h"
#include "Viewer/UiPainting.h"

namespace ZRViewer {

using ZRReuse::SM_CXVSCROLL, ZRReuse::SM_CYHSCROLL;

Rect CScrollingWindow::ClientRect() const {
  const Rect all = CZRWindowBase::ClientRect();
  return {0, 0, std::max(all.right - (showsVertical_ ? SM_CXVSCROLL : 0), 0),
          std::max(all.bottom - (showsHorizontal_ ? SM_CYHSCROLL : 0), 0)};
}

void CScrollingWindow::PlaceScrollBars() {
  // One bar can call for the other, and that one can make the first needless again. After both
  // have had their turn, what stands stays.
  constexpr int kMostTurns = 3;
  const Rect before = ClientRect();
  if (placingDepth_ < kMostTurns) {
    showsHorizontal_ = GetScrollMax(Axis::Horizontal) > 0;
    showsVertical_ = GetScrollMax(Axis::Vertical) > 0;
  }
  const Rect client = ClientRect();
  ZRReuse::ScrollBar& horizontal = GetScrollBar(Axis::Horizontal);
  horizontal.SetRect({0, client.bottom, client.right, client.bottom + SM_CYHSCROLL});
  horizontal.Show(showsHorizontal_);
  ZRReuse::ScrollBar& vertical = GetScrollBar(Axis::Vertical);
  vertical.SetRect({client.right, 0, client.right + SM_CXVSCROLL, client.bottom});
  vertical.Show(showsVertical_);
  // This also ends the nesting: at depth 3 the flags above are left alone, so the area is the same
  // as before and OnClientSize is not called again.
  if (client == before) return;
  const ZRReuse::ScopedValue deeper(placingDepth_, placingDepth_ + 1);
  Window().Invalidate();
  OnClientSize();
}

void CScrollingWindow::ScrollClient(Axis axis, std::int32_t delta) {
  const bool isVertical = axis == Axis::Vertical;
  Window().Scroll(ClientRect(), isVertical ? 0 : -delta, isVertical ? -delta : 0);
}

void CScrollingWindow::OnCreate() {
  showsHorizontal_ = showsVertical_ = false;
  CreateScrollBars(Window());
}

void CScrollingWindow::OnSize() {
  // The ranges must fit the new size before the bars are judged. PlaceScrollBars alone would not
  // call OnClientSize when no bar comes or goes.
  OnClientSize();
  PlaceScrollBars();
}

void CScrollingWindow::OnPaint(DeviceContext& context, const Rect& exposed) {
  const Rect client = ClientRect(), all = CZRWindowBase::ClientRect();
  const Rect exposedClient = exposed.IntersectedWith(client);
  if (!exposedClient.IsEmpty()) OnPaintClient(context, exposedClient);
  FillSolidRect(context, {client.right, 0, all.right, all.bottom}, COLOR_BTNFACE);
  FillSolidRect(context, {0, client.bottom, all.right, all.bottom}, COLOR_BTNFACE);
}

}  // namespace ZRViewer
