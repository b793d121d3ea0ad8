/*
 * Joins titles, columns, rows and pages in one rectangle and turns points in it into hits.
 * SetGridRect is the centre: it measures, paginates and then places everything for the present
 * widths, page and scroll position. Changes of rows, pages or columns first update their own state
 * and then ask the host to lay out the view. The report's data has a single current row, so work
 * that moves it ends by going back to the selected row, while PrepareHit leaves it on the row that
 * was hit.
 */
#include "Viewer/Display/Grid/CDispDetailGrid.h"

#include "Reuse/Window/UserInterface.h"
#include "Viewer/Display/Tree/CDispTextBox.h"

namespace ZRDisplay {

using ZRReuse::Axis;

CDispDetailGrid::CDispDetailGrid(CDisplayHelper& helper, ZRDefine::CZRDetailGrid& grid)
    : Helper(helper),
      Definition(&grid),
      Columns(helper, grid),
      rowsPerPage_(helper.IsMain() ? helper.Settings.RowsPerPage : 0),
      pages_(CreatePageHelper(Rows, rowsPerPage_)) {
  // This needs the page helper, which is the last but one member to be built, so it cannot happen
  // while the selection itself is constructed.
  if (helper.IsMain()) Selection.KeepWithin(PageRows());
  Helper.Host.AddGrid(*this);
}

CDispDetailGrid::~CDispDetailGrid() { Helper.Host.RemoveGrid(*this); }

// --- places --------------------------------------------------------------------------------------

void CDispDetailGrid::SetGridRect(const Rect& rect) {
  rect_ = rect;
  // The order matters: the height of the titles and the room of the horizontal bar decide how much
  // height is left for rows, and pagination works with that height.
  Title.Measure();
  Scrolling.ChooseHorizontalBar();
  Paginate();
  Scrolling.UpdateScrollBars();

  const Rect client = GetClientRect();
  // The columns come before the titles, because the titles take their left and right edges from
  // the columns just placed.
  Columns.Layout(client.left - Scrolling.HiddenPartOfLastColumn(), client.right,
                 Scrolling.ScrolledOutColumns());
  Title.Layout(client.top);
  LayoutStrips(Rows.Groups, Columns);
  LayoutRows();
}

void CDispDetailGrid::ShrinkToRows() {
  const DisplaySettings& settings = Helper.Settings;
  if (settings.AlwaysShowHScrollBar || settings.AlwaysShowVScrollBar || HasPages()) return;
  // Room is given up only if every row is in view; otherwise rows that are scrolled out could use
  // it.
  if (Rows.Count() != std::ssize(Rows.Visible)) return;
  // The line below the last row is left out, since the grid's border follows there. MeasureHeight
  // leaves out one line for the same reason.
  const std::int32_t bottom = Rows.Visible.empty()
                                  ? GetRowsRect().top
                                  : Rows.Visible.back().Bottom() - Columns.RowLineWidth();
  const std::int32_t spare = GetClientRect().bottom - bottom;
  if (spare <= 0) return;
  rect_.bottom -= spare;
  Scrolling.PlaceScrollBars();
}

std::int32_t CDispDetailGrid::MeasureHeight(std::int32_t rowCount, std::int32_t limit) {
  const Rect titles{0, 0, 0, Title.Height() - Columns.RowLineWidth()};
  std::int32_t height = AroundBorder(titles, Definition->Border->Values()).Height() +
                        Scrolling.BarRoom(Axis::Horizontal);
  // The loop ends as soon as the limit is reached, so a long list is not measured to its end.
  // Titles of 30 and three rows of 20 with lines of 1 need 30 - 1 + 60 = 89, plus the border and
  // the bar.
  for (std::int32_t row = 0; row < std::min(rowCount, Rows.Count()) && height < limit; ++row) {
    height += Rows.GetRowHeight(row);
  }
  return std::clamp(height, 0, std::max(limit, 0));
}

void CDispDetailGrid::Hide() {
  rect_ = {};
  Scrolling.PlaceScrollBars();
}

Rect CDispDetailGrid::GetClientRect() const {
  // The scroll bars lie outside the border, so their room is taken off first.
  return InsideBorder({rect_.left, rect_.top, rect_.right - Scrolling.BarRoom(Axis::Vertical),
                       rect_.bottom - Scrolling.BarRoom(Axis::Horizontal)},
                      Definition->Border->Values());
}

Rect CDispDetailGrid::GetRowsRect() const {
  Rect rect = GetClientRect();
  rect.top += Title.Height();
  return rect;
}

Rect CDispDetailGrid::GetDataRect() const {
  Rect rect = GetRowsRect();
  rect.bottom =
      Rows.Visible.empty() ? rect.top : std::min(rect.bottom, Rows.Visible.back().Bottom());
  if (Columns.Shown.empty()) return {rect.left, rect.top, rect.left, rect.bottom};
  rect.left = std::max(rect.left, Columns.Shown.front()->X);
  rect.right = std::min(rect.right, Columns.Shown.back()->Right());
  return rect;
}

void CDispDetailGrid::LayoutRows() {
  const RowSpan page = PageRows();
  const Rect area = GetRowsRect();
  // The scroll position counts rows from the start of the page. The top is moved up by the hidden
  // part of the first row, so that this row can be partly in view.
  const std::int32_t first = page.First + Scrolling.GetScrollPos(Axis::Vertical);
  Rows.Layout(page, first, area.top - Scrolling.HiddenPartOf(first), area.bottom);
  MoveToSelection();
}

void CDispDetailGrid::Invalidate() const { Helper.Host.ViewWindow().Invalidate(rect_); }

// --- points --------------------------------------------------------------------------------------

GridHit CDispDetailGrid::HitTestTitles(Point point) const {
  // With a place from 0 to 100, x from 0 to 97 hits the title and 98 to 101 its edge. Left
  // neighbours come first in the list, so their edge wins over the first two pixels of the next
  // title.
  for (CDispColumnTitleCell* const cell : Title.ShownCells()) {
    const Rect& place = cell->Place;
    if (point.y < place.top || point.y >= place.bottom) continue;
    if (point.x >= place.left && point.x < place.right - kEdgeReach) {
      return {cell->Column ? HitCode::Title : HitCode::GroupTitle, cell};
    }
    if (point.x >= place.right - kEdgeReach && point.x < place.right + kEdgeReach) {
      return {cell->Column ? HitCode::TitleEdge : HitCode::GroupTitleEdge, cell};
    }
  }
  return {};
}

GridHit CDispDetailGrid::HitTest(Point point) const {
  if (Columns.List.empty()) return {};
  if (!rect_.Contains(point)) return {HitCode::Outside};
  if (point.y < GetRowsRect().top) return HitTestTitles(point);
  const VisibleRow* const row = Rows.VisibleAt(point.y);
  const std::int32_t index = Columns.ColumnAt(point.x);
  if (!GetDataRect().Contains(point) || !row || index < 0) return {};

  CDispColumn* const column = Columns.List[index];
  for (CDispOccupyColumnGroupHeader* const header : Rows.OccupyingHeaders) {
    // An occupying header covers its columns over several rows, so it is looked for before the row
    // itself decides what was hit.
    if (column->Occupant != header) continue;
    for (const auto& span : header->Spans) {
      if (point.y < span.Top || point.y >= span.Bottom) continue;
      return {HitCode::OccupyingHeader, nullptr, column, header, span.Rows.FirstRow, &span};
    }
  }
  if (Rows.IsContent(row->Row)) return {HitCode::ContentCell, nullptr, column, nullptr, row->Row};
  CDispGroupSection* const section = Rows.SectionOf(row->Row);
  if (!section) return {};
  const bool isHeader = section->Section.SectionType == zrstGroupHeader;
  return {isHeader ? HitCode::GroupHeader : HitCode::GroupFooter, nullptr, nullptr, section,
          row->Row};
}

// The hit must come from the present layout, because its row is looked up among the visible ones
// and used without a test. In each case the data moves before the cell is placed.
CDispCellRoot* CDispDetailGrid::PrepareHit(const GridHit& hit) {
  if (hit.Span) {
    auto& header = static_cast<CDispOccupyColumnGroupHeader&>(*hit.Section);
    Rows.MoveToRange(header, hit.Span->Rows);
    return &Rows.PlaceHeader(header, *hit.Span, *hit.Column);
  }
  // Occupying headers have been dealt with above. What remains besides rows are titles, and hits
  // on nothing or outside, for which the title is null.
  if (!hit.IsOnRow()) return hit.Title;
  const VisibleRow row = *Rows.FindVisible(hit.Row);
  Rows.MoveToRow(row.Row);
  if (!hit.Section) return &Rows.Content.PlaceCell(*hit.Column, row.Top, row.Height);
  hit.Section->PlaceOnRow(row.Top, row.Height);
  return hit.Section;
}

// --- rows and pages ------------------------------------------------------------------------------

void CDispDetailGrid::ResetRows() {
  // Pages are built on the rows, so the rows are reset first. The selection is limited after the
  // layout, when the range of the current page is known.
  Rows.Reset();
  pages_->ResetPages();
  Helper.Host.LayoutView();
  Selection.KeepWithin(PageRows());
  MoveToSelection();
  if (Helper.IsMain() && !rect_.IsEmpty()) Helper.Host.NotifySelectionCellChange(0, 0);
}

void CDispDetailGrid::Paginate() {
  const bool isNew = pages_->Paginate(GetRowsRect().Height());
  // The number of pages may have fallen, so the page is brought back to the last one there is.
  page_ = CurrentPage();
  if (!isNew) return;
  Selection.KeepWithin({0, PageRows().End});
  Helper.Host.NotifyStatusChange();
}

void CDispDetailGrid::RefreshPaging() {
  rowsPerPage_ = Helper.Settings.RowsPerPage;
  pages_ = CreatePageHelper(Rows, rowsPerPage_);
  page_ = 0;
  Scrolling.GoToTop();
  Helper.Host.LayoutView();
  Helper.Host.NotifyStatusChange();
}

void CDispDetailGrid::GotoPage(std::int32_t page) {
  if (!HasPages()) return;
  // This is decided with the page count before the fetch, and the page is limited with the count
  // after it. With 5 pages, asking for page 5 fetches first; if there are more pages then, page 5
  // is shown, otherwise page 4, the last.
  const bool fetches = HasMoreBatches() && page >= PageCount() - 1;
  if (fetches) Helper.Host.DoBatchFetchRecord();
  page = std::clamp(page, 0, PageCount() - 1);
  const bool isTurned = std::exchange(page_, page) != page;
  // A fetch calls for a new layout even if the page stays the same, but the scroll position is
  // then kept.
  if (!isTurned && !fetches) return;
  if (isTurned) Scrolling.GoToTop();
  Helper.Host.LayoutView();
  Helper.Host.ScrollIntoView(rect_);
  Helper.Host.NotifyStatusChange();
}

// --- columns -------------------------------------------------------------------------------------

void CDispDetailGrid::OnColumnsChanged() {
  // Row heights depend on the column widths, because texts wrap differently, so they must be
  // measured again before the layout.
  Rows.ForgetHeights();
  Helper.Host.LayoutView();
  if (Helper.IsMain()) Helper.Host.NotifyColumnLayoutChange();
}

void CDispDetailGrid::SetColumnWidth(CDispColumn& column, std::int32_t width) {
  if (std::exchange(column.Width, width) != width) OnColumnsChanged();
}

void CDispDetailGrid::AutoFitColumn(CDispColumn& column) {
  CDispTextBox* const box = column.ContentCell.SingleTextBox();
  if (!box || !column.ContentCell.IsSingleFillControl()) return;
  const ZRReuse::WaitCursor cursor;
  const std::int32_t width = box->MeasureColumnText(*Definition->Recordset);
  // Measuring goes through the recordset, so the data is put back on the selected row before the
  // layout.
  MoveToSelection();
  SetColumnWidth(column, std::min(width + Columns.ColLineWidth(), WidestFit()));
}

std::int32_t CDispDetailGrid::WidestFit() const {
  const std::int32_t width = GetClientRect().Width(),
                     fixed = Columns.WidthOf(0, Columns.FixedCount());
  // A client width of 500 with fixed columns of 200 allows 300. Fixed columns that fill the whole
  // width leave nothing, so the full width is the limit then.
  return fixed < width ? width - fixed : width;
}

void CDispDetailGrid::ResizeColumnsToWidth(std::int32_t width) {
  if (Columns.FitToWidth(width)) OnColumnsChanged();
}

void CDispDetailGrid::ResizeColumnToFitText() {
  if (Columns.FitToTexts(WidestFit())) OnColumnsChanged();
}

void CDispDetailGrid::ApplyColumnOrder() {
  // Collecting clears the shown columns and renumbers the list, so the selection is checked and
  // the view laid out right after it.
  Columns.Collect();
  Selection.KeepWithin({0, Rows.Count()});
  OnColumnsChanged();
}

void CDispDetailGrid::UpdateColumnView() {
  Mouse.Cancel();
  Scrolling.SetScrollPos(Axis::Horizontal, 0);
  ApplyColumnOrder();
}

}  // namespace ZRDisplay
