/*
 * Turns left-button presses and mouse moves in the grid into selecting, sorting, and moving or
 * resizing columns. The normal state remembers what was pressed and, once the mouse has moved far
 * enough, hands over a drag state, which CDispGridMouse swaps in. A drag state tracks a target and
 * derives the marker from it; the order or width of the columns changes when the button is
 * released. CDispGridMouse takes the marker before an event and compares it afterwards, to repaint
 * the grid when the line has changed.
 */
#include "Viewer/Display/Grid/CDispGridMouse.h"

#include <algorithm>

#include "Reuse/Model/Backwards.h"
#include "Viewer/Display/Grid/CDispDetailGrid.h"

namespace ZRDisplay {

using ZRReuse::Axis, ZRReuse::Cursor, ZRReuse::MouseEvent;

namespace {

// A title moves among those of its group title, and never among the fixed columns.
class CDispDetailGridDragingColumnState final : public CDispDetailGridStateBase {
 public:
  // The siblings are held by reference, so the rotation on release reorders the live list. The
  // target starts as the dragged title, which makes a release without a move do nothing.
  CDispDetailGridDragingColumnState(CDispDetailGrid& grid, CDispColumnTitleCell& cell)
      : CDispDetailGridStateBase(grid),
        dragged_(cell),
        siblings_(cell.Parent ? cell.Parent->SubTitles : grid.Columns.Titles),
        target_(&cell) {}

  // The first column speaks for a whole group title. A title without columns cannot move, and that
  // test also keeps front() valid.
  static bool CanMove(const CDispColumnTitleCell& cell) {
    return !cell.Columns.empty() && !cell.Columns.front()->IsFixed;
  }

  // Only x counts, so the drag goes on when the mouse leaves the row of titles.
  Next OnMouseMove(Point point) override {
    x_ = point.x;
    const auto under = std::ranges::find_if(siblings_, [&](const auto& cell) {
      return cell->IsShown() && cell->Place.left <= x_ && x_ < cell->Place.right;
    });
    if (under != siblings_.end() && CanMove(**under) && IsPlaceInView(**under)) {
      target_ = under->get();
    } else if (!isPausing_) {
      // The mouse is over no title that could take the dragged one in view, so the grid scrolls,
      // but not before the pause after the last step is over.
      ScrollTowardsMouse();
    }
    return nullptr;
  }

  void OnTimer() override {
    isPausing_ = false;
    // Repeating the last x keeps the grid scrolling while the mouse rests. The y is not read, and
    // this state gives no next one, so the result can be dropped.
    OnMouseMove({x_, 0});
  }

  void OnLButtonUp(const MouseEvent&) override {
    if (target_ == &dragged_) return;
    const auto from = Find(dragged_), to = Find(*target_);
    // Of A B C D, dragging A onto C rotates the first three to B C A D, and dragging D onto B
    // rotates the last three to A D B C.
    from < to ? std::rotate(from, from + 1, to + 1) : std::rotate(to, from, from + 1);
    grid_.ApplyColumnOrder();
  }

  std::optional<Cursor> CursorAt(Point) const override { return Cursor::MoveColumn; }

  Rect Marker() const override {
    if (!target_->IsShown()) return {};
    const std::int32_t x = InsertsBefore(*target_) ? target_->Place.left : target_->Place.right;
    return {x - 2, target_->Place.top, x + 2, grid_.GetDataRect().bottom};
  }

 private:
  CDispColumnTitleCell::Cells::iterator Find(const CDispColumnTitleCell& cell) const {
    return std::ranges::find_if(siblings_, [&](const auto& one) { return one.get() == &cell; });
  }
  // This must agree with the rotation in OnLButtonUp: a title that moves left lands before its
  // target, one that moves right lands after it.
  bool InsertsBefore(const CDispColumnTitleCell& cell) const {
    return Find(cell) <= Find(dragged_);
  }

  // The user must see the edge of the cell at which the dragged one would go in.
  bool IsPlaceInView(const CDispColumnTitleCell& cell) const {
    return InsertsBefore(cell) ? cell.Columns.front()->IsShown
                               : grid_.Columns.IsFullyShown(*cell.Columns.back());
  }

  // Each step of scrolling brings the nearest title into view, which then is the target.
  void ScrollTowardsMouse() {
    const bool isRight = target_->IsShown() ? x_ >= target_->Place.right : !wasLeft_;
    // The mouse is still over the target, so there is no direction to scroll in.
    if (!isRight && target_->IsShown() && x_ >= target_->Place.left) return;
    wasLeft_ = !isRight;
    std::vector<CDispColumnTitleCell*> movable;
    for (const auto& cell : siblings_) {
      // The dragged title passed CanMove before the drag began, so the list has at least one entry
      // for front() and back() below.
      if (CanMove(*cell)) movable.push_back(cell.get());
    }
    const CDispColumn& end =
        isRight ? *movable.back()->Columns.back() : *movable.front()->Columns.front();
    if (!grid_.Columns.IsFullyShown(end)) {
      grid_.Scrolling.ScrollBy(Axis::Horizontal, isRight ? 1 : -1);
      isPausing_ = true;
      grid_.Helper.Host.StartDragTimer();
    }
    // The search below takes the first match, so the list is turned round to begin at the side of
    // the mouse. Without a scroll step this still picks the outermost title in view.
    if (isRight) std::ranges::reverse(movable);
    const auto nearest = std::ranges::find_if(
        movable, [this](const auto* cell) { return cell->IsShown() && IsPlaceInView(*cell); });
    if (nearest != movable.end()) target_ = *nearest;
  }

  CDispColumnTitleCell& dragged_;
  CDispColumnTitleCell::Cells& siblings_;
  CDispColumnTitleCell* target_;
  std::int32_t x_ = 0;
  // This is set for half a second after each step of scrolling.
  bool isPausing_ = false;
  // The direction of the last step holds while the target is scrolled out of view.
  bool wasLeft_ = false;
};

class CDispDetailGridResizingColumnState final : public CDispDetailGridStateBase {
 public:
  CDispDetailGridResizingColumnState(CDispDetailGrid& grid, CDispColumn& column)
      : CDispDetailGridStateBase(grid), column_(column), x_(column.Right()) {}

  // The search begins at the right, so that a column without width can be widened again.
  static CDispColumn* FindColumnEndingAt(const CDispDetailGrid& grid, std::int32_t x) {
    for (CDispColumn* const column : ZRReuse::Backwards(grid.Columns.Shown)) {
      if (x >= column->Right() - kEdgeReach && x < column->Right() + kEdgeReach) return column;
    }
    return nullptr;
  }

  Next OnMouseMove(Point point) override {
    // The lower limit is applied last, so the width never becomes negative: for a column at 100, a
    // mouse at 80 gives x_ 100 and width 0.
    x_ = std::max(std::min(point.x, grid_.GetClientRect().right - 1), column_.X);
    return nullptr;
  }
  void OnLButtonUp(const MouseEvent&) override { grid_.SetColumnWidth(column_, x_ - column_.X); }
  std::optional<Cursor> CursorAt(Point) const override { return Cursor::ResizeColumn; }
  Rect Marker() const override {
    return {x_, grid_.GetClientRect().top, x_ + 1, grid_.GetDataRect().bottom};
  }

 private:
  CDispColumn& column_;
  std::int32_t x_;
};

// The state between drags. Each release or Cancel makes a new one with pressed_ null, so moves
// without a press on a title do nothing.
class CDispDetailGridNormalState final : public CDispDetailGridStateBase {
 public:
  using CDispDetailGridStateBase::CDispDetailGridStateBase;

  void OnLButtonDown(Point point) override {
    const GridHit hit = grid_.HitTest(point);
    pressed_ = hit.Title;
    isOnEdge_ = IsEdge(hit);
    pressedAt_ = point;
    if (hit.IsOnRow()) grid_.Selection.SelectCellAt(point);
  }

  void OnLButtonDblClk(Point point) override {
    const GridHit hit = grid_.HitTest(point);
    // The edge of a group title can be dragged but is left out here, since fitting needs the
    // title's own Column.
    if (hit.Code == HitCode::TitleEdge && Settings().ColumnResize) {
      grid_.AutoFitColumn(*hit.Title->Column);
    }
  }

  Next OnMouseMove(Point point) override {
    if (!pressed_ || !ZRReuse::IsDragged(pressedAt_, point)) return nullptr;
    using Draging = CDispDetailGridDragingColumnState;
    using Resizing = CDispDetailGridResizingColumnState;
    if (isOnEdge_) {
      // The column is looked up where the button went down, because the mouse has already left
      // that place.
      CDispColumn* const column = Resizing::FindColumnEndingAt(grid_, pressedAt_.x);
      return column && Settings().ColumnResize ? std::make_unique<Resizing>(grid_, *column)
                                               : nullptr;
    }
    const bool moves = Settings().ColumnMove && Draging::CanMove(*pressed_);
    return moves ? std::make_unique<Draging>(grid_, *pressed_) : nullptr;
  }

  void OnLButtonUp(const MouseEvent& mouse) override {
    // A drag has replaced this state by now, so its release does not sort. Where settings forbid
    // the drag, the state stays and the release still sorts.
    if (!pressed_ || !pressed_->Column || isOnEdge_) return;
    grid_.Sorting.SortByColumn(*pressed_->Column, mouse.Shift & (zrssShift | zrssCtrl));
  }

  std::optional<Cursor> CursorAt(Point point) const override {
    if (Settings().ColumnResize && IsEdge(grid_.HitTest(point))) return Cursor::ResizeColumn;
    return std::nullopt;
  }

 private:
  const DisplaySettings& Settings() const { return grid_.Helper.Settings; }
  static bool IsEdge(const GridHit& hit) {
    return hit.Code == HitCode::TitleEdge || hit.Code == HitCode::GroupTitleEdge;
  }

  // The button went down on this title.
  CDispColumnTitleCell* pressed_ = nullptr;
  bool isOnEdge_ = false;
  Point pressedAt_;
};

}  // namespace

CDispGridMouse::CDispGridMouse(CDispDetailGrid& grid)
    : grid_(grid), state_(std::make_unique<CDispDetailGridNormalState>(grid)) {}

void CDispGridMouse::RepaintMarker(const Rect& old) const {
  if (state_->Marker() != old) grid_.Invalidate();
}

void CDispGridMouse::Cancel() {
  const Rect marker = state_->Marker();
  state_ = std::make_unique<CDispDetailGridNormalState>(grid_);
  RepaintMarker(marker);
}

void CDispGridMouse::OnLButtonDown(Point point) {
  // This drops a drag that is still under way, so a press always meets the normal state.
  Cancel();
  state_->OnLButtonDown(point);
}

void CDispGridMouse::OnLButtonDblClk(Point point) { state_->OnLButtonDblClk(point); }

// The loop passes the same point to a new drag state at once, so its target and marker are right
// from the first move. It ends because the drag states return null.
void CDispGridMouse::OnMouseMove(Point point) {
  const Rect marker = state_->Marker();
  while (auto next = state_->OnMouseMove(point)) state_ = std::move(next);
  RepaintMarker(marker);
}

void CDispGridMouse::OnLButtonUp(const MouseEvent& mouse) {
  // The old state leaves state_ before its handler runs, so a Cancel during that handler could not
  // destroy it. Its marker is read before the handler, which may change the order of the titles.
  const auto ended = std::exchange(state_, std::make_unique<CDispDetailGridNormalState>(grid_));
  RepaintMarker(ended->Marker());
  ended->OnLButtonUp(mouse);
}

void CDispGridMouse::OnTimer() {
  const Rect marker = state_->Marker();
  state_->OnTimer();
  RepaintMarker(marker);
}

}  // namespace ZRDisplay
