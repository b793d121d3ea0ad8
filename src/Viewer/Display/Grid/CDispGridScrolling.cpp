#include "Viewer/Display/Grid/CDispGridScrolling.h"

#include "Reuse/Model/ScopedValue.h"
#include "Viewer/Display/Grid/CDispDetailGrid.h"

namespace ZRDisplay {

using ZRReuse::SM_CXVSCROLL, ZRReuse::SM_CYHSCROLL;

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

bool CDispGridScrolling::IsCutOff(std::int32_t row) const {
  const VisibleRow* const visible = grid_.Rows.FindVisible(row);
  return visible && visible->Bottom() > grid_.GetRowsRect().top + RoomForRows();
}

bool CDispGridScrolling::RowsOverflow() {
  const RowSpan page = grid_.PageRows();
  return grid_.Rows.CountFitting(page, page.First, 1, RoomForRows()) < page.Count();
}

void CDispGridScrolling::ChooseHorizontalBar() {
  const DisplaySettings& settings = grid_.Helper.Settings;
  showsVertical_ = settings.AlwaysShowVScrollBar || AwaitsBatches();
  showsHorizontal_ =
      settings.AlwaysShowHScrollBar || grid_.Columns.TotalWidth() > grid_.GetClientRect().Width();
}

void CDispGridScrolling::UpdateScrollBars() {
  ChooseHorizontalBar();
  showsVertical_ = showsVertical_ || RowsOverflow();
  showsHorizontal_ |= grid_.Columns.TotalWidth() > grid_.GetClientRect().Width();
  UpdateHorzScrollBar();
  UpdateVertScrollBar();
  PlaceScrollBars();
}

void CDispGridScrolling::UpdateHorzScrollBar() {
  const CDispColumns& columns = grid_.Columns;
  if (!showsHorizontal_) return SetScrollRange(Axis::Horizontal, 0, 0);
  SetScrollRange(Axis::Horizontal, columns.Count() - columns.FixedCount() - 1,
                 columns.CountFitting(columns.Count() - 1, -1, grid_.GetClientRect().Width()));
}

void CDispGridScrolling::UpdateVertScrollBar() {
  if (!showsVertical_) return SetScrollRange(Axis::Vertical, 0, 0);
  const RowSpan rows = grid_.PageRows();
  const std::int32_t rowHeight = grid_.Rows.Content.Height;
  const std::int32_t page =
      rowHeight < 1 ? 8 : std::max(grid_.GetRowsRect().Height() / rowHeight, 1);
  const std::int32_t atEnd = grid_.Rows.CountFitting(rows, rows.End - 1, -1, RoomForRows());
  const std::int32_t last = std::max(rows.Count() - std::max(atEnd, 1), 0);
  SetScrollRange(Axis::Vertical, last - 1 + page * (AwaitsBatches() ? 5 : 1), page);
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
  vertical.SetRect({view.right - SM_CXVSCROLL, grid.top, view.right,
                    std::max(grid.bottom - BarRoom(Axis::Horizontal), grid.top)});
  vertical.Show(showsVertical_ && !isHidden);
}

// --- scrolling -----------------------------------------------------------------------------------

void CDispGridScrolling::OnScroll(Axis axis, ZRReuse::ScrollCode code, std::int32_t position) {
  DisplayHost& host = grid_.Helper.Host;
  host.TryWork([&] {
    host.SetActiveGrid(&grid_);
    CZRScrollImpl::OnScroll(axis, code, position);
  });
}

std::int32_t CDispGridScrolling::GetPageStep(Axis axis, bool isForward) {
  if (axis == Axis::Horizontal) {
    const std::int32_t first = grid_.Columns.FixedCount() + GetScrollPos(axis);
    return grid_.Columns.CountFitting(isForward ? first : first - 1, isForward ? 1 : -1,
                                      grid_.GetClientRect().Width());
  }
  CDispRows& rows = grid_.Rows;
  if (rows.Visible.empty()) return 1;
  if (isForward) return std::max(static_cast<std::int32_t>(rows.Visible.size()) - 1, 1);
  return std::max(rows.CountFitting(grid_.PageRows(), rows.Visible.front().Row - 1, -1,
                                    grid_.GetRowsRect().Height()),
                  1);
}

void CDispGridScrolling::OnScrolled(Axis axis, std::int32_t delta) {
  grid_.Helper.Host.ViewWindow().HideTooltip();
  if (axis == Axis::Vertical) return ScrollRows(delta);
  // Controls of other sections may be aligned with the columns.
  grid_.Helper.LayoutAndInvalidate();
}

void CDispGridScrolling::ScrollRows(std::int32_t delta) {
  grid_.LayoutRows();
  grid_.Invalidate();
  const auto& visible = grid_.Rows.Visible;
  const std::int32_t bottom = grid_.GetClientRect().bottom;
  const bool endsInView = visible.empty() || visible.back().Bottom() < bottom;
  if (grid_.Helper.Settings.SelectionFollowScroll && !isRevealing_ && !visible.empty()) {
    const bool isLastCut = visible.size() > 1 && IsCutOff(visible.back().Row);
    const std::int32_t row = delta < 0 ? visible.front().Row : visible.back().Row - isLastCut;
    grid_.Selection.SelectCell(row, grid_.Selection.Column(), false);
  }
  if (endsInView && AwaitsBatches()) grid_.Helper.Host.DoBatchFetchRecord();
}

void CDispGridScrolling::EnsureRowVisible(std::int32_t row) {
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
    top = std::min(std::max(first + (row > last ? row - last + 2 : 1), row + 1 - fitting), row);
  }
  if (top != first) ScrollBy(Axis::Vertical, top - page.First - GetScrollPos(Axis::Vertical));
}

void CDispGridScrolling::EnsureColumnVisible(std::int32_t column) {
  const CDispColumns& columns = grid_.Columns;
  if (column >= columns.Count() || columns.IsFullyShown(*columns.List[column])) return;
  const std::int32_t first = columns.FixedCount() + GetScrollPos(Axis::Horizontal);
  const std::int32_t fitting = columns.CountFitting(column, -1, grid_.GetClientRect().Width());
  ScrollBy(Axis::Horizontal, (column < first ? column : column + 1 - fitting) - first);
}

}  // namespace ZRDisplay
