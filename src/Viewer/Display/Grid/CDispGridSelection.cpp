/*
 * Keeps the selected cell and moves it for clicks, arrow keys and direct calls. Clicks and keys
 * that move it end in SelectCell, which limits the target to the grid, scrolls, repaints and moves
 * the report's data. KeepWithin only sets the two fields, so repainting and moving the data are
 * left to its caller.
 */
#include "Viewer/Display/Grid/CDispGridSelection.h"

#include "Viewer/Display/Grid/CDispDetailGrid.h"

namespace ZRDisplay {

using namespace ZRReuse;

void CDispGridSelection::KeepWithin(RowSpan rows) {
  // The upper limit is applied last, so an empty span from 0 to 0 gives the row -1.
  row_ = std::min(std::max(row_, rows.First), rows.End - 1);
  column_ = std::max(std::min(column_, grid_.Columns.Count() - 1), 0);
}

void CDispGridSelection::SelectCell(std::int32_t row, std::int32_t column, bool showsColumn) {
  grid_.Search.ClearHit();
  if (grid_.Rows.Count() == 0) return;
  row = std::clamp(row, 0, grid_.Rows.Count() - 1);
  column = std::max(std::min(column, grid_.Columns.Count() - 1), 0);
  grid_.Scrolling.EnsureRowVisible(row);
  if (showsColumn && grid_.Rows.IsContent(row)) grid_.Scrolling.EnsureColumnVisible(column);
  // Even an unchanged cell needs this move, for measuring rows may have left the data on another
  // one.
  if (row == row_ && column == column_) return grid_.MoveToSelection();

  // The first call repaints the cell that loses the selection and the second the one that gains
  // it, so row_ and column_ must change between them.
  UpdateSelCell();
  const std::int32_t oldRow = std::exchange(row_, row), oldColumn = std::exchange(column_, column);
  UpdateSelCell();
  grid_.MoveToSelection();
  if (grid_.Helper.IsMain()) grid_.Helper.Host.NotifySelectionCellChange(oldRow, oldColumn);
}

void CDispGridSelection::SelectCellAt(Point point) {
  const VisibleRow* const row = grid_.Rows.VisibleAt(point.y);
  // A column that is wider than the view stays as the user has scrolled it.
  const bool showsColumn = grid_.Scrolling.HiddenPartOfLastColumn() == 0;
  SelectCell(row ? row->Row : row_, row ? grid_.Columns.ColumnAt(point.x) : column_, showsColumn);
}

bool CDispGridSelection::OnKeyDown(std::int32_t shift, std::int32_t key) {
  if (grid_.Rows.Count() == 0 || grid_.Columns.List.empty() || (shift & zrssCtrl)) return false;
  const std::int32_t lastOfPage = grid_.PageRows().End - 1;
  switch (key) {
    case VK_UP:
      if (grid_.Scrolling.ScrollWithinRow(row_, false)) return true;
      if (row_ <= 0) return false;
      StepOverHiddenRows(-1, 0);
      return true;
    case VK_DOWN:
      if (grid_.Scrolling.ScrollWithinRow(row_, true)) return true;
      // At the page's last row the key is left for scrolling while the bar has room. Otherwise the
      // selection goes one row on, and SelectCell holds it at the grid's last row.
      if (row_ == lastOfPage && grid_.Scrolling.BarRoom(Axis::Vertical)) return false;
      StepOverHiddenRows(1, lastOfPage);
      return true;
    case VK_LEFT:
    case VK_RIGHT:
      if (grid_.Helper.Settings.RowSelection || !grid_.Rows.IsContent(row_)) return false;
      SelectCell(row_, column_ + (key == VK_LEFT ? -1 : 1), true);
      return true;
    default: return false;
  }
}

void CDispGridSelection::StepOverHiddenRows(std::int32_t step, std::int32_t lastRow) {
  // Going up from row 5 over rows 4 and 3 of height 0 selects row 2. The search ends at lastRow
  // even if that row is hidden.
  std::int32_t row = row_ + step;
  while ((lastRow - row) * step > 0 && grid_.Rows.GetRowHeight(row) == 0) row += step;
  SelectCell(row, column_, false);
}

void CDispGridSelection::UpdateSelCell() const {
  Invalidate(grid_.Helper.Settings.RowSelection || !grid_.Rows.IsContent(row_));
}

void CDispGridSelection::UpdateSelRow() const { Invalidate(true); }

void CDispGridSelection::Invalidate(bool isWholeRow) const {
  const VisibleRow* const row = grid_.Rows.FindVisible(row_);
  if (!row || column_ >= grid_.Columns.Count()) return;
  const CDispColumn& column = *grid_.Columns.List[column_];
  const Rect data = grid_.GetDataRect();
  grid_.Helper.Host.ViewWindow().Invalidate(
      isWholeRow ? Rect{data.left, row->Top, data.right, row->Bottom()}
                 : Rect{column.X, row->Top, column.Right(), row->Bottom()});
}

}  // namespace ZRDisplay
