/*
 * Keeps the grid's scroll positions and turns scroll commands into a new layout. UpdateScrollBars
 * decides which bars show, derives their ranges from how many rows or columns fit at the end, and
 * then places them. A vertical command first goes to ScrollWithinFirstRow, which moves by pixels
 * inside a high row; what it declines goes to the base class, and OnScrolled then lays out the
 * rows again. These paths share hiddenPart_, the pixel offset into the first row. EnsureRowVisible
 * and EnsureColumnVisible work out a wanted position and scroll there by the difference.
 */
#include "Viewer/Display/Grid/CDispGridScrolling.h"

#include "Reuse/Model/ScopedValue.h"
#include "Viewer/Display/Grid/CDispDetailGrid.h"

namespace ZRDisplay {

using ZRReuse::ScopedValue, ZRReuse::ScrollCode, ZRReuse::SM_CXVSCROLL, ZRReuse::SM_CYHSCROLL;

namespace {

// Sections that move alone do it in such steps, and so do rows that are higher than the view.
constexpr std::int32_t kStep = 80;
// HiddenPartOf cuts this down to the real end of the row.
constexpr std::int32_t kEndOfRow = INT32_MAX;

}  // namespace

CDispGridScrolling::CDispGridScrolling(CDispDetailGrid& grid) : grid_(grid) {
  CreateScrollBars(grid.Helper.Host.ViewWindow());
}

std::int32_t CDispGridScrolling::BarRoom(Axis axis) const {
  if (axis == Axis::Horizontal) return showsHorizontal_ ? SM_CYHSCROLL : 0;
  return showsVertical_ ? SM_CXVSCROLL : 0;
}

// --- the bars ------------------------------------------------------------------------------------

// Without pages, the user asks for the next batch by scrolling beyond the last row.
bool CDispGridScrolling::AwaitsBatches() const {
  return grid_.HasMoreBatches() && !grid_.HasPages();
}

// The line below the last row may lie on the grid's border.
std::int32_t CDispGridScrolling::RoomForRows() const {
  return grid_.GetRowsRect().Height() + grid_.Columns.RowLineWidth();
}

// A row that is not among the visible ones also answers false, so false alone does not mean that
// the row is in view.
bool CDispGridScrolling::IsCutOff(std::int32_t row) const {
  const VisibleRow* const visible = grid_.Rows.FindVisible(row);
  return visible && visible->Bottom() > grid_.GetRowsRect().top + RoomForRows();
}

// Counts from the top of the page downwards; if 8 of 20 rows fit, the rows overflow. An empty page
// does not.
bool CDispGridScrolling::RowsOverflow() {
  const RowSpan page = grid_.PageRows();
  return grid_.Rows.CountFitting(page, page.First, 1, RoomForRows()) < page.Count();
}

void CDispGridScrolling::ChooseHorizontalBar() {
  const DisplaySettings& settings = grid_.Helper.Settings;
  // The vertical flag comes first, because its bar takes room from the width that is tested below.
  showsVertical_ = settings.AlwaysShowVScrollBar || AwaitsBatches();
  showsHorizontal_ = settings.AlwaysShowHScrollBar || sectionOverflow_ > 0 ||
                     grid_.Columns.TotalWidth() > grid_.GetClientRect().Width();
}

void CDispGridScrolling::UpdateScrollBars() {
  ChooseHorizontalBar();
  showsVertical_ = showsVertical_ || RowsOverflow();
  // The rows may just have called for the vertical bar, which narrows the view. With columns of
  // 990 in a width of 1000, a vertical bar of 17 leaves 983, and now the horizontal one is needed
  // too.
  showsHorizontal_ |= grid_.Columns.TotalWidth() > grid_.GetClientRect().Width();
  UpdateHorzScrollBar();
  UpdateVertScrollBar();
  PlaceScrollBars();
}

void CDispGridScrolling::UpdateHorzScrollBar() {
  const CDispColumns& columns = grid_.Columns;
  // Both are cleared before the early return, so that a hidden bar leaves no extra positions
  // behind.
  furtherPositions_ = columnOverflow_ = 0;
  if (!showsHorizontal_) return SetScrollRange(Axis::Horizontal, 0, 0);
  const std::int32_t fixed = columns.FixedCount();
  const std::int32_t room = grid_.GetClientRect().Width();
  const std::int32_t fitting = columns.CountFitting(columns.Count() - 1, -1, room);
  // This is the number of columns to scroll out until the last ones fit. With 10 columns, 2 of
  // them fixed and 3 fitting, it is 5. The range then ends at 5 + 3 - 1 = 7 with a page of 3, so
  // the highest position is 5.
  const std::int32_t last = std::max(columns.Count() - fixed - fitting, 0);
  if (fixed == 0) columnOverflow_ = std::max(columns.WidthOf(last, columns.Count()) - room, 0);
  // Takes the larger of what the sections still lack once those columns are out and what the last
  // column lacks. It is rounded up to whole steps, so 200 pixels need 3 positions. As
  // columnOverflow_ is at least 0, the rest is too.
  const std::int32_t rest =
      std::max(sectionOverflow_ - columns.WidthOf(fixed, fixed + last), columnOverflow_);
  furtherPositions_ = (rest + kStep - 1) / kStep;
  SetScrollRange(Axis::Horizontal, last + furtherPositions_ + fitting - 1, fitting);
}

bool CDispGridScrolling::SetSectionOverflow(std::int32_t overflow) {
  return std::exchange(sectionOverflow_, overflow) == overflow;
}

// The further positions move no column. With 5 columns to scroll out and 3 further positions the
// maximum is 8, and position 7 still gives 5.
std::int32_t CDispGridScrolling::ScrolledOutColumns() const {
  return std::min(GetScrollPos(Axis::Horizontal),
                  GetScrollMax(Axis::Horizontal) - furtherPositions_);
}

std::int32_t CDispGridScrolling::HiddenPartOfLastColumn() const {
  return std::min((GetScrollPos(Axis::Horizontal) - ScrolledOutColumns()) * kStep, columnOverflow_);
}

// A section keeps its place above the columns until its end is in view.
std::int32_t CDispGridScrolling::SectionShift(std::int32_t overflow) const {
  const CDispColumns& columns = grid_.Columns;
  const std::int32_t fixed = columns.FixedCount(), scrolledOut = ScrolledOutColumns();
  std::int32_t shift = 0;
  // The shift follows the widths of the columns that have gone, and stops growing at the first one
  // that covers the overflow. It may exceed the overflow, so that the section stays aligned with a
  // column.
  for (std::int32_t i = 0; i < scrolledOut && shift < overflow; ++i) {
    shift += columns.List[fixed + i]->Width;
  }
  const std::int32_t further = (GetScrollPos(Axis::Horizontal) - scrolledOut) * kStep;
  // For an overflow of 250 and two columns of 100 scrolled out, one further position makes 200 +
  // 80, which is cut to 250.
  return shift < overflow ? std::min(shift + further, overflow) : shift;
}

void CDispGridScrolling::UpdateVertScrollBar() {
  if (!showsVertical_) return SetScrollRange(Axis::Vertical, 0, 0);
  const RowSpan rows = grid_.PageRows();
  const std::int32_t rowHeight = grid_.Rows.Content.Height;
  // The fallback for rows without height also avoids a division by zero.
  const std::int32_t page =
      rowHeight < 1 ? 8 : std::max(grid_.GetRowsRect().Height() / rowHeight, 1);
  const std::int32_t atEnd = grid_.Rows.CountFitting(rows, rows.End - 1, -1, RoomForRows());
  // Counting at least one row at the end lets a last row that is too high still come to the top:
  // with 50 rows, 10 fitting gives 40, and none fitting gives 49.
  const std::int32_t last = std::max(rows.Count() - std::max(atEnd, 1), 0);
  isLastRowCut_ = rows.Count() > 0 && atEnd == 0 && !AwaitsBatches();
  // While batches are awaited the range is longer, so that the user can scroll beyond the last
  // row. With last 40 and a page of 10 it ends at 89 instead of 49.
  SetScrollRange(Axis::Vertical, last - 1 + page * (AwaitsBatches() ? 5 : 1), page);
  ShowVerticalPosition();
}

// On the bar a last row that is higher than the view has one more position, which is its end.
void CDispGridScrolling::ShowVerticalPosition() {
  if (!isLastRowCut_) return;
  const std::int32_t last = GetScrollMax(Axis::Vertical), position = GetScrollPos(Axis::Vertical);
  const bool isAtEnd = position == last && hiddenPart_ > 0 && !HasMoreOfFirstRow(true);
  // Only the bar learns of the extra position. The stored one stays at last, which is why a thumb
  // position can be greater than GetScrollMax.
  GetScrollBar(Axis::Vertical).SetState(last + 1, GetPageSize(Axis::Vertical), position + isAtEnd);
}

// The bars stand at the edges of the view, beyond its gaps, and the horizontal one below the
// footers.
void CDispGridScrolling::PlaceScrollBars() {
  const Rect view = grid_.Helper.ViewportWithGaps(), grid = grid_.GetRect();
  const bool isHidden = grid == Rect{};
  ZRReuse::ScrollBar& horizontal = GetScrollBar(Axis::Horizontal);
  horizontal.SetRect(
      {view.left, view.bottom - SM_CYHSCROLL, view.right - BarRoom(Axis::Vertical), view.bottom});
  horizontal.Show(showsHorizontal_ && !isHidden);
  ZRReuse::ScrollBar& vertical = GetScrollBar(Axis::Vertical);
  const std::int32_t room = BarRoom(Axis::Horizontal);
  // The bar runs along the grid but is clipped to the view, and both rectangles leave out the
  // horizontal bar's room. If nothing remains, the bar is hidden.
  const Rect beside =
      Rect{view.right - SM_CXVSCROLL, grid.top, view.right, grid.bottom - room}.IntersectedWith(
          {view.left, view.top, view.right, view.bottom - room});
  vertical.SetRect(beside);
  vertical.Show(showsVertical_ && !isHidden && !beside.IsEmpty());
}

// --- scrolling -----------------------------------------------------------------------------------

void CDispGridScrolling::OnScroll(Axis axis, ScrollCode code, std::int32_t position) {
  DisplayHost& host = grid_.Helper.Host;
  host.TryWork([&] {
    host.SetActiveGrid(&grid_);
    if (axis == Axis::Vertical && ScrollWithinFirstRow(code, position)) return;
    // Who comes to a row from below sees its end first.
    const bool isBack = code == ScrollCode::LineBack || code == ScrollCode::PageBack;
    const bool isEnd = code == ScrollCode::ThumbTrack && position > GetScrollMax(axis);
    // OnScrolled takes this value as the new hiddenPart_. It holds for this command alone, so
    // scrolling from elsewhere arrives at the start of a row.
    const ScopedValue arrival(hiddenOnArrival_, isBack || isEnd ? kEndOfRow : 0);
    CZRScrollImpl::OnScroll(axis, code, position);
  });
}

// --- within a row --------------------------------------------------------------------------------

std::int32_t CDispGridScrolling::HiddenPartOf(std::int32_t firstRow) {
  if (hiddenPart_ == 0) return 0;
  const RowSpan page = grid_.PageRows();
  // The row is forced into the page, and an empty page gives page.First.
  const std::int32_t row = std::max(std::min(firstRow, page.End - 1), page.First);
  // A row of 500 in a room of 300 can hide at most 200, and a row that fits hides 0. The result is
  // stored, so later steps count from a real offset.
  hiddenPart_ =
      std::clamp(hiddenPart_, 0, std::max(grid_.Rows.GetRowHeight(row) - RoomForRows(), 0));
  return hiddenPart_;
}

bool CDispGridScrolling::HasMoreOfFirstRow(bool isForward) const {
  const auto& visible = grid_.Rows.Visible;
  if (visible.empty()) return false;
  return isForward ? IsCutOff(visible.front().Row) : hiddenPart_ > 0;
}

void CDispGridScrolling::ShowPartOfFirstRow(std::int32_t hidden) {
  // The new offset is stored before ScrollRows lays out the rows. ScrollRows uses only the sign of
  // the difference.
  const std::int32_t former = std::exchange(hiddenPart_, hidden);
  ScrollRows(hidden - former);
}

bool CDispGridScrolling::ScrollWithinFirstRow(ScrollCode code, std::int32_t position) {
  const bool isByPage = code == ScrollCode::PageForward || code == ScrollCode::PageBack;
  // A page step repeats kStep pixels of what was in view, so a room of 300 moves by 220. It is
  // never less than one line step.
  const std::int32_t step = isByPage ? std::max(RoomForRows() - kStep, kStep) : kStep;
  switch (code) {
    case ScrollCode::LineForward:
    case ScrollCode::PageForward:
      // False passes the command on to the base class, which then leaves this row.
      if (!HasMoreOfFirstRow(true)) return false;
      ShowPartOfFirstRow(hiddenPart_ + step);
      return true;
    case ScrollCode::LineBack:
    case ScrollCode::PageBack:
      if (!HasMoreOfFirstRow(false)) return false;
      ShowPartOfFirstRow(std::max(hiddenPart_ - step, 0));
      return true;
    case ScrollCode::ThumbTrack: break;
  }
  const std::int32_t last = GetScrollMax(Axis::Vertical);
  const std::int32_t hidden = position > last && isLastRowCut_ ? kEndOfRow : 0;
  // The thumb stands for another row, which is left to the base class. Otherwise only the offset
  // changes, between the start and the end of the same row.
  if (std::min(position, last) != GetScrollPos(Axis::Vertical)) return false;
  if (hidden != hiddenPart_) ShowPartOfFirstRow(hidden);
  return true;
}

bool CDispGridScrolling::ScrollWithinRow(std::int32_t row, bool isForward) {
  const auto& visible = grid_.Rows.Visible;
  if (visible.empty() || visible.front().Row != row) return false;
  return ScrollWithinFirstRow(isForward ? ScrollCode::LineForward : ScrollCode::LineBack, 0);
}

void CDispGridScrolling::GoToTop() {
  SetScrollPos(Axis::Vertical, 0);
  // Without this the top row would begin with the offset of the row that was first before.
  hiddenPart_ = 0;
}

// --- by rows and columns -------------------------------------------------------------------------

std::int32_t CDispGridScrolling::GetPageStep(Axis axis, bool isForward) {
  if (axis == Axis::Horizontal) {
    const std::int32_t first = grid_.Columns.FixedCount() + ScrolledOutColumns();
    return grid_.Columns.CountFitting(isForward ? first : first - 1, isForward ? 1 : -1,
                                      grid_.GetClientRect().Width());
  }
  CDispRows& rows = grid_.Rows;
  if (rows.Visible.empty()) return 1;
  // One visible row less keeps the last one, which may be cut off, as the new first. The step is
  // at least 1, so a single high row can be left.
  if (isForward) return std::max(static_cast<std::int32_t>(rows.Visible.size()) - 1, 1);
  return std::max(rows.CountFitting(grid_.PageRows(), rows.Visible.front().Row - 1, -1,
                                    grid_.GetRowsRect().Height()),
                  1);
}

void CDispGridScrolling::OnScrolled(Axis axis, std::int32_t delta) {
  grid_.Helper.Host.ViewWindow().HideTooltip();
  if (axis == Axis::Vertical) {
    hiddenPart_ = hiddenOnArrival_;
    return ScrollRows(delta);
  }
  // Controls of other sections may be aligned with the columns.
  grid_.Helper.Host.LayoutView();
}

void CDispGridScrolling::ScrollRows(std::int32_t delta) {
  // The layout has to come first, as all that follows reads the rows that are visible now.
  grid_.LayoutRows();
  ShowVerticalPosition();
  grid_.Invalidate();
  const auto& visible = grid_.Rows.Visible;
  const std::int32_t bottom = grid_.GetClientRect().bottom;
  const bool endsInView = visible.empty() || visible.back().Bottom() < bottom;
  if (grid_.Helper.Settings.SelectionFollowScroll && !isRevealing_ && !visible.empty()) {
    const bool isLastCut = visible.size() > 1 && IsCutOff(visible.back().Row);
    // With rows 4 to 9 in view and 9 cut off, scrolling down selects 8 and scrolling up selects 4.
    // A cut row that stands alone is still selected.
    const std::int32_t row = delta < 0 ? visible.front().Row : visible.back().Row - isLastCut;
    grid_.Selection.SelectCell(row, grid_.Selection.Column(), false);
  }
  if (endsInView && AwaitsBatches()) grid_.Helper.Host.DoBatchFetchRecord();
}

void CDispGridScrolling::EnsureRowVisible(std::int32_t row) {
  // The page is turned first, because the visible rows and the positions below belong to the
  // current page.
  grid_.GotoPage(grid_.Pages().GetPageOfRow(row));
  const auto& visible = grid_.Rows.Visible;
  if (visible.empty()) return;
  const ZRReuse::ScopedValue revealing(isRevealing_, true);
  const RowSpan page = grid_.PageRows();
  const std::int32_t first = visible.front().Row, last = visible.back().Row;
  std::int32_t top = first;
  if (row < first) {
    top = row;
  } else if (row > last || IsCutOff(row)) {
    // A row that was out of view gets one more below it. Rows may differ in height, so the top is
    // at least the one with which it shows whole.
    const std::int32_t fitting = grid_.Rows.CountFitting(page, row, -1, RoomForRows());
    // With rows 10 to 19 in view and row 25 wanted, the first term gives 18. If only 4 rows fit
    // above and with it, the second gives 22 and wins. The cap at row matters when not even that
    // row fits.
    top = std::min(std::max(first + (row > last ? row - last + 2 : 1), row + 1 - fitting), row);
  }
  // Positions count from the first row of the page, so page.First is taken off.
  if (top != first) ScrollBy(Axis::Vertical, top - page.First - GetScrollPos(Axis::Vertical));
  // The row is looked up again, since scrolling has laid out the rows anew.
  if (const VisibleRow* const shown = grid_.Rows.FindVisible(row)) {
    const Rect& grid = grid_.GetRect();
    grid_.Helper.Host.ScrollIntoView({grid.left, shown->Top, grid.right, shown->Bottom()});
  }
}

void CDispGridScrolling::EnsureColumnVisible(std::int32_t column) {
  const CDispColumns& columns = grid_.Columns;
  if (column >= columns.Count()) return;
  if (columns.IsFullyShown(*columns.List[column]) && HiddenPartOfLastColumn() == 0) return;
  const std::int32_t first = columns.FixedCount() + ScrolledOutColumns();
  const std::int32_t fitting = columns.CountFitting(column, -1, grid_.GetClientRect().Width());
  // A column to the left becomes the first one; one to the right becomes the last that fits. For
  // column 7 with 3 fitting, the view starts at 5.
  const std::int32_t wanted = column < first ? column : column + 1 - fitting;
  // The current position includes any further positions, so the difference takes those back as
  // well.
  ScrollBy(Axis::Horizontal, wanted - columns.FixedCount() - GetScrollPos(Axis::Horizontal));
}

}  // namespace ZRDisplay
