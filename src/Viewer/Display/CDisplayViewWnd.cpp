/*
 * Builds, lays out, paints and scrolls the display tree and hands mouse and timer events to its
 * grids. Event handlers change or draw the tree through the frame's DoWork, TryWork or
 * TryWorkAndWait, and column and selection events wait in AfterWork. CreateHelper must come before
 * BuildTree, which uses the helper unchecked. A layout sets the viewport first, then the scroll
 * ranges, then the tree's offset. Grids enter and leave by AddGrid and RemoveGrid, and the active
 * one decides where drags and scrolling go.
 */
#include "Viewer/Display/CDisplayViewWnd.h"

#include "Reuse/Messages/Messages.h"
#include "Reuse/Model/ScopedValue.h"
#include "Viewer/Display/CDisplayViewerWnd.h"
#include "Viewer/Display/DisplayClicks.h"
#include "Viewer/Display/Grid/CDispDetailGrid.h"
#include "Viewer/Display/Tree/CDispReport.h"

namespace ZRDisplay {

using namespace ZRReuse;

// --- the tree ------------------------------------------------------------------------------------

CDisplayHelper& CDisplayViewWnd::CreateHelper(ZRDefine::CZRReport& report) {
  helper_ = std::make_unique<CDisplayHelper>(static_cast<DisplayHost&>(*this), report, nullptr);
  return *helper_;
}

void CDisplayViewWnd::BuildTree() {
  tooltip_.Hide();
  // DrawTree shows one failure message until this is cleared, so a new tree may report its own.
  hasFailedToDraw_ = false;
  helper_->CreateDiplayHelper();
  activeGrid_ = grids_.empty() ? nullptr : grids_.front();
  Layout();
}

void CDisplayViewWnd::Reset() {
  tooltip_.Hide();
  // unique_ptr turns null before it deletes the helper, so code that runs during the destruction
  // already gets null from Root and Grid.
  helper_.reset();
}

void CDisplayViewWnd::TakeChangedRows() {
  std::vector<CDispDetailGrid*> changed;
  std::ranges::copy_if(grids_, std::back_inserter(changed),
                       [](CDispDetailGrid* grid) { return grid->Rows.IsStale(); });
  // Each reset lays out the others too.
  for (CDispDetailGrid* const grid : changed) grid->Rows.Reset();
  // All stale rows are renewed before the first grid is laid out. With A and B stale, A's turn
  // here reaches B as well, which must not still hold its old rows.
  for (CDispDetailGrid* const grid : changed) grid->ResetRows();
}

void CDisplayViewWnd::Layout() {
  // While this is set, OnClientSize lays out the tree directly. Through DoWork, the new size would
  // have to wait until the present work is over.
  const ScopedValue layingOut(isLayingOut_, true);
  LayoutTree();
  Window().Invalidate();
}

void CDisplayViewWnd::LayoutTree() {
  const Rect client = ClientRect();
  // This is read once, before SetViewport, so that the gaps and the horizontal range go by the
  // same answer.
  const bool scrolls = Root() && !Root()->FitsViewport();
  if (Root()) {
    const DisplaySettings& settings = Settings();
    // A report that scrolls gets no gaps. Otherwise a negative gap counts as 0 and a huge one is
    // cut, which keeps the subtractions below in range. With a client 800 wide, a RightGap of 30
    // puts the right edge at 770.
    const auto gap = [&](std::int32_t pixels) {
      return scrolls ? 0 : std::clamp(pixels, 0, 1 << 20);
    };
    helper_->SetViewport(
        {gap(settings.LeftGap), gap(settings.TopGap), client.right - gap(settings.RightGap),
         client.bottom - gap(settings.BottomGap)},
        client);
  }
  // A range ends at the last pixel, so a width of 1200 gives 1199.
  SetScrollRange(Axis::Horizontal, scrolls ? Root()->Width - 1 : 0, client.Width());
  SetScrollRange(Axis::Vertical, Root() ? Root()->GetScrolledHeight() - 1 : 0,
                 Root() ? helper_->Viewport().Height() : client.Height());
  // The offset is taken from the scroll positions, so both ranges must be set before.
  ApplyScrollPos();
  PlaceScrollBars();
}

// A scroll bar that comes or goes in the middle of a layout begins it anew.
void CDisplayViewWnd::OnClientSize() {
  if (isLayingOut_) return LayoutTree();
  frame_.DoWork([this] { Layout(); });
}

// --- what the tree asks for ----------------------------------------------------------------------

const DisplaySettings& CDisplayViewWnd::Settings() const { return frame_; }
bool CDisplayViewWnd::HasBorder() const { return frame_.BorderStyle != zrvbsNone; }
bool CDisplayViewWnd::TryWork(const std::function<void()>& work) { return frame_.TryWork(work); }
void CDisplayViewWnd::StartDragTimer() { Window().StartTimer(kDragTimer, 500); }
bool CDisplayViewWnd::HasMoreBatches() const { return frame_.Batches.Remain(); }
void CDisplayViewWnd::DoBatchFetchRecord() { frame_.Batches.DoBatchFetchRecord(); }
void CDisplayViewWnd::NotifyStatusChange() { frame_.NotifyStatusChange(); }

void CDisplayViewWnd::NotifyColumnLayoutChange() {
  frame_.AfterWork([this] { frame_.Events.Fire(_IZRDisplayViewerEvents::ColumnLayoutChange); });
}

void CDisplayViewWnd::NotifySelectionCellChange(std::int32_t oldRow, std::int32_t oldColumn) {
  // The lambda copies the old row and column, because it may run after this call has returned.
  frame_.AfterWork([=, this] {
    frame_.Events.Fire(_IZRDisplayViewerEvents::SelectionCellChange, oldRow, oldColumn);
  });
}

void CDisplayViewWnd::RemoveGrid(CDispDetailGrid& grid) {
  // Neither member owns the grid, so both must forget it before it goes. No other grid becomes
  // active in its place.
  std::erase(grids_, &grid);
  if (activeGrid_ == &grid) activeGrid_ = nullptr;
}

void CDisplayViewWnd::SetActiveGrid(CDispDetailGrid* grid) {
  // HasFocus compares with activeGrid_, so the exchange comes first: during both updates the old
  // grid already counts as unfocused.
  CDispDetailGrid* const old = std::exchange(activeGrid_, grid);
  if (old == grid) return;
  if (old) old->Selection.UpdateSelRow();
  if (grid) grid->Selection.UpdateSelRow();
}

bool CDisplayViewWnd::HasFocus(const CDispDetailGrid& grid) const {
  // The frame's window holds the keyboard focus, for OnMouseDown puts it there, so this window is
  // not asked.
  return &grid == activeGrid_ && frame_.Window().HasFocus();
}

void CDisplayViewWnd::OnFrameFocus(bool hasFocus) {
  if (!hasFocus) tooltip_.Hide();
  if (activeGrid_) activeGrid_->Selection.UpdateSelRow();
}

// --- painting and scrolling ----------------------------------------------------------------------

Rect CDisplayViewWnd::GetScrolledArea() const {
  // The helper is not checked here; ScrollIntoView calls this only after it has found a root.
  Rect area = helper_->Viewport();
  if (Grid()) area.bottom -= Grid()->Scrolling.BarRoom(Axis::Horizontal);
  return area;
}

// Earlier calls within the same work may have scrolled already, while the tree still lies as it
// did.
void CDisplayViewWnd::ScrollIntoView(const Rect& place) {
  if (!Root() || GetScrollMax(Axis::Vertical) == 0) return;
  const Rect area = GetScrolledArea();
  std::int32_t move = 0;
  if (place.bottom > area.bottom) move = place.bottom - area.bottom;
  // The top edge wins where the place is taller than the area. With an area from 0 to 600 and a
  // place from 50 to 700, the bottom asks for 100, which would put the top at -50, so the move
  // becomes 50.
  if (place.top - move < area.top) move = place.top - area.top;
  // The target is counted from the offset at which the tree lies, and ScrollBy gets what is still
  // missing. With an offset of 200, a move of 100 and a scroll position of 250 already, that is
  // 50.
  if (move != 0) ScrollBy(Axis::Vertical, Root()->Offset().y + move - GetScrollPos(Axis::Vertical));
}

CDispDetailGrid* CDisplayViewWnd::GridToScroll(Axis axis, bool isForward) const {
  // Where the view can't move any further, the active grid takes the scroll even if it is at its
  // own end.
  if (!activeGrid_ || !CanScroll(axis, isForward)) return activeGrid_;
  const bool isInView =
      axis == Axis::Horizontal || (DistanceToGrid(true) == 0 && DistanceToGrid(false) == 0);
  return isInView && activeGrid_->Scrolling.CanScrollOn(axis, isForward) ? activeGrid_ : nullptr;
}

std::int32_t CDisplayViewWnd::DistanceToGrid(bool isForward) const {
  const Rect grid = activeGrid_->GetRect(), view = helper_->Viewport();
  const std::int32_t below = grid.bottom - view.bottom, above = view.top - grid.top;
  // Forward, the view stops at whichever comes first: the grid's bottom in view or its top at the
  // upper edge. In a view from 0 to 600, a grid from 400 to 900 gives min(300, 400) = 300, and one
  // from 400 to 1200 gives min(600, 400) = 400. Backward mirrors this, and a grid already passed
  // gives 0. Callers must have checked activeGrid_.
  return std::max(isForward ? std::min(below, -above) : std::min(above, -below), 0);
}

// The view stops where the active grid shows, for then the grid scrolls first.
std::int64_t CDisplayViewWnd::LimitStep(Axis axis, std::int64_t delta) {
  const bool isForward = delta > 0;
  if (axis == Axis::Horizontal || !activeGrid_ ||
      !activeGrid_->Scrolling.CanScrollOn(axis, isForward)) {
    return delta;
  }
  const std::int64_t distance = DistanceToGrid(isForward);
  // A distance of 0 must not limit the step, or the view could not move on at all. Otherwise a
  // step of 80 with 30 to go becomes 30, and one of -80 becomes -30.
  if (distance == 0) return delta;
  return isForward ? std::min(delta, distance) : std::max(delta, -distance);
}

void CDisplayViewWnd::OnPaintClient(platform::DeviceContext& context, const Rect& exposed) {
  ZRViewer::FillSolidRect(context, exposed, Settings().BackgroundColor);
  if (!helper_) return;
  // If the tree is busy, only the background shows for now, and the timer invalidates the window
  // to try again.
  if (!frame_.TryWorkAndWait([&] { DrawTree(context); })) Window().StartTimer(kRepaintTimer, 200);
}

void CDisplayViewWnd::DrawTree(platform::DeviceContext& context) {
  // The counter runs from 0 to 9999 and then begins at 0 again, so two paints in a row have
  // different numbers.
  paintCounter_ = (paintCounter_ + 1) % 10000;
  // The message would uncover the window and so make it fail again; therefore there is only one.
  const auto showOnce = [this](std::function<void()> show) {
    if (!std::exchange(hasFailedToDraw_, true)) frame_.AfterWork(std::move(show));
  };
  try {
    CDisplayDevice device(context);
    helper_->Draw({device, context, paintCounter_});
  } catch (const CZRException& exception) {
    // The message is shown after this handler has ended, so the lambda takes a copy of the
    // exception; below, current_exception keeps one of unknown type alive.
    showOnce([=] { ShowExceptionMessageIfEnabled(exception); });
  } catch (...) {
    showOnce([failure = std::current_exception()] {
      ShowInternalErrorAtIfEnabled({"Display\\DispReport", "Draw", 333}, failure);
    });
  }
}

std::int32_t CDisplayViewWnd::GetLineStep(Axis axis) { return axis == Axis::Vertical ? 80 : 24; }

void CDisplayViewWnd::OnScroll(Axis axis, ScrollCode code, std::int32_t position) {
  // Without a detail grid, another grid that is active is dropped first, since LimitStep shortens
  // no step while none is active.
  if (!Grid()) SetActiveGrid(nullptr);
  CScrollingWindow::OnScroll(axis, code, position);
}

void CDisplayViewWnd::OnScrolled(Axis, std::int32_t) {
  tooltip_.Hide();
  // If this has to wait, ApplyScrollPos reads the positions only when it runs, so several scrolls
  // in a row end at the latest one.
  frame_.DoWork([this] { ApplyScrollPos(); });
  Window().Invalidate();
}

void CDisplayViewWnd::ApplyScrollPos() {
  if (Root()) Root()->SetOffset({GetScrollPos(Axis::Horizontal), GetScrollPos(Axis::Vertical)});
}

// --- the mouse -----------------------------------------------------------------------------------

// The grid of a sub-report may stand in a title of the report's own, so the last one counts.
CDispDetailGrid* CDisplayViewWnd::GridAt(Point point) const {
  const auto found = std::find_if(grids_.rbegin(), grids_.rend(),
                                  [=](auto* grid) { return grid->GetRect().Contains(point); });
  return found == grids_.rend() ? nullptr : *found;
}

// The grid selects first, so that the host's handlers find the clicked row as the current record.
void CDisplayViewWnd::OnMouseDown(const MouseEvent& mouse) {
  tooltip_.Suspend();
  // If the tree is busy, the press doesn't reach the grid, but the host still gets its events
  // below.
  TryWork([&] {
    CDispDetailGrid* const grid = GridAt(mouse.At);
    if (!grid || mouse.Button == zrmbMiddle) return;
    SetActiveGrid(grid);
    if (mouse.Button == zrmbLeft) {
      isPressed_ = true;
      grid->Mouse.OnLButtonDown(mouse.At);
    } else if (grid->HitTest(mouse.At).IsOnRow()) {
      // Another button selects the row without setting isPressed_, so no drag begins.
      grid->Selection.SelectCellAt(mouse.At);
    }
  });
  frame_.RaiseMouseDown(mouse);
  if (mouse.Button != zrmbLeft) return;
  RaiseClicks(frame_, mouse.At);
  frame_.Window().SetFocus();
}

void CDisplayViewWnd::OnMouseDblClk(const MouseEvent& mouse) {
  const bool isLeft = mouse.Button == zrmbLeft;
  TryWork([&] {
    if (auto* const grid = isLeft ? GridAt(mouse.At) : nullptr)
      grid->Mouse.OnLButtonDblClk(mouse.At);
  });
  frame_.RaiseMouseDown({mouse.At, mouse.Button, mouse.Shift | zrssDouble});
  if (!isLeft) return;
  RaiseDoubleClicks(frame_, mouse.At);
  if ((mouse.Shift & zrssShift) && (mouse.Shift & zrssCtrl)) frame_.SaveTestData();
}

void CDisplayViewWnd::OnMouseUp(const MouseEvent& mouse) {
  // The button is tested first, so releasing another one leaves a press of the left button as it
  // is.
  if (mouse.Button == zrmbLeft && std::exchange(isPressed_, false)) {
    // The release waits if it must, rather than being lost, or the grid would stay in its drag.
    // The active grid may be gone by then and is looked up only when the work runs.
    frame_.DoWork([=, this] {
      if (activeGrid_) activeGrid_->Mouse.OnLButtonUp(mouse);
    });
  }
  frame_.RaiseMouseUp(mouse);
}

void CDisplayViewWnd::OnMouseMove(const MouseEvent& mouse) {
  TryWork([&] {
    if (!isPressed_ || !activeGrid_) return;
    // A dialog that a click has opened keeps the release from this window.
    isPressed_ = mouse.Shift & zrssLeft;
    isPressed_ ? activeGrid_->Mouse.OnMouseMove(mouse.At) : activeGrid_->Mouse.Cancel();
  });
  frame_.RaiseMouseMove(mouse);
  // This is work of its own because handlers of the event above may have ended or changed the
  // tree.
  TryWork([&] { Hover(mouse.At); });
}

void CDisplayViewWnd::Hover(Point point) {
  // While the button is held no cell is looked up, so an empty tooltip is offered, which hides the
  // one that shows.
  const CDispCellRoot* const cell =
      Root() && !isPressed_ ? Root()->ObjectFromPoint(point) : nullptr;
  CDispControl* const control = cell ? cell->InnermostControlAt(point) : nullptr;
  tooltip_.Offer(control && control->Definition->Visible ? control->TooltipAt(point)
                                                         : CDispControl::Tooltip{});
  if (Grid()) Grid()->MoveToSelection();
}

Cursor CDisplayViewWnd::OnSetCursor(Point point) {
  std::optional<Cursor> cursor;
  TryWork([&] {
    // During a press the active grid chooses the cursor even when the mouse has left it. The cell
    // under the mouse is asked only if no grid gave one, and the arrow remains when nothing did or
    // the tree is busy.
    if (const auto* const grid = isPressed_ ? activeGrid_ : GridAt(point)) {
      cursor = grid->Mouse.State().CursorAt(point);
    }
    if (cursor || !Root()) return;
    if (CDispCellRoot* const cell = Root()->ObjectFromPoint(point)) cursor = cell->CursorAt(point);
    if (Grid()) Grid()->MoveToSelection();
  });
  return cursor.value_or(Cursor::Arrow);
}

void CDisplayViewWnd::OnTimer(std::int32_t id) {
  if (id == kHoverTimer) tooltip_.Show();
  if (id == kRepaintTimer) Window().Invalidate();
  if (id == kDragTimer) {
    frame_.DoWork([this] {
      if (activeGrid_) activeGrid_->Mouse.OnTimer();
    });
  }
}

}  // namespace ZRDisplay
