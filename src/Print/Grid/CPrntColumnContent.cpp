/*
 * Places records as rows, counts them and settles their height. Output first moves on from a full
 * page, then lets the base class place the row and hands over to the grid. Rows have their design
 * height, changed by what their cells hold, or they divide room_, which is measured while
 * RowsOnPage is 0 and then kept; StartPage resets that count. Blank rows use the same cells, and
 * isBlank_ decides what these show.
 */
#include "Print/Grid/CPrntColumnContent.h"

#include <algorithm>
#include <optional>
#include <utility>

#include "Print/Grid/CPrntDetailGrid.h"
#include "define/Column/CZRColumn.h"

namespace ZRPrint {

using ZRDefine::DetailRowKind;

namespace {

class CPrntColumnContentCell final : public CPrntColumnCell {
 public:
  using CPrntColumnCell::CPrntColumnCell;
  OLE_COLOR GetBackColor() const override {
    // The cast holds because CPrntColumnContent creates these cells with itself as their section.
    return static_cast<const CPrntColumnContent&>(Section).GetRowBackColor(ColumnCell.BackColor);
  }
};

}  // namespace

CPrntColumnContent::CPrntColumnContent(CPrntDetailGrid& grid)
    : CPrntColumnSection(grid, *grid.Definition->ColumnContent),
      Content(*grid.Definition->ColumnContent) {
  for (std::size_t i = 0; i < Columns.Columns.size(); ++i) {
    const CPrntColumn& column = Columns.Columns[i];
    auto& cell = *cells_.emplace_back(
        std::make_unique<CPrntColumnContentCell>(*this, *column.Definition->ContentCell(), i));
    if (column.IsBlank) cell.RemoveControls();
    ColumnCells.push_back(&cell);
  }
  // The row shrinks with all of its cells or not at all.
  const auto keepsHeight = [&](const CPrntColumnCell* cell) {
    return !cell->CanShrink && !Columns.Columns[cell->FirstColumn].IsBlank;
  };
  // One cell that cannot shrink takes CanShrink from all the others, and from the only control of
  // a cell that had it. Blank columns have no say in this.
  if (std::ranges::none_of(ColumnCells, keepsHeight)) return;
  for (const auto& cell : cells_) {
    const bool couldShrink = std::exchange(cell->CanShrink, false);
    if (couldShrink && cell->Controls().size() == 1) cell->Controls().front()->CanShrink = false;
  }
}

void CPrntColumnContent::ListCells() {
  for (std::size_t i = 0; i < cells_.size(); ++i) {
    if (!Grid.Ranges.HasOccupant(i)) Cells.push_back(cells_[i].get());
  }
  ScanCacheFlags();
}

bool CPrntColumnContent::ShowsCell(const CPrntColumnCell& cell) const {
  return !Grid.Ranges.IsOccupied(cell.FirstColumn);
}

std::int32_t CPrntColumnContent::GetMeasureKey() const { return Grid.Definition->CurrentRow + 1; }

// Page columns of an instance leave room for its footer below them.
std::int32_t CPrntColumnContent::GetHeightLimit() {
  const std::int32_t limit = CPrntColumnSection::GetHeightLimit();
  if (!Grid.IsInstanceBalanced()) return limit;
  const CPrntGroupFooter& footer = *Grid.PageColumnGroup->Footer;
  return footer.RepeatOnPage ? limit : limit - footer.GetDesignHeight();
}

void CPrntColumnContent::ForceNewPage() {
  if (Grid.IsInstanceWithoutRows()) {
    Grid.NewPage();
  } else {
    Grid.NextPageColumn();
  }
}

// --- placing a record ------------------------------------------------------------------------

void CPrntColumnContent::Output() {
  if (IsPageFull() && !Run.IsPageFresh()) ForceNewPage();
  CPrntColumnSection::Output();
  Grid.ProcessRecord();
}

bool CPrntColumnContent::CountRow() {
  ++RowsPrinted;
  ++RowsOnPage;
  // With ten rows per page, the tenth raises RowsOnPage to 10 and fills the page, but the page
  // does not end yet if footers still belong below that row.
  if (!IsPageFull() || Grid.IsAmongLastFooters(1) || NextRowStaysOnPage()) return false;
  // A row that needs a new page would take the next page column for one.
  return Columns.PageColumns.IsLast() || !Grid.NextRowBreaksPage();
}

// The footer of the last records of a page that is full.
bool CPrntColumnContent::NextRowStaysOnPage() const {
  const auto& next = Grid.Rows[Grid.Definition->CurrentRow + 1];
  if (next.kind != DetailRowKind::GroupFooter) return false;
  if (!Grid.AppendsBlankRows()) return !Content.RowsIncludeGroup;
  return Grid.Groups[next.group]->Footer->ExcludesBlankRow;
}

// --- rows of a page --------------------------------------------------------------------------

void CPrntColumnContent::StartPage() {
  RowsOnPage = 0;
  isFilled_ = isAboveReportFooters_ = false;
}

std::int32_t CPrntColumnContent::GetRowsPerPage() const {
  if (Run.Report.ContinuePrint || Run.PageSet.Endless) return 0;
  return BalancedRows ? BalancedRows : Content.RowsPerPage;
}

bool CPrntColumnContent::HasRoomFor(std::int32_t rows) const {
  // With 10 rows per page and 3 records across, the limit is 30 records.
  const std::int64_t limit = std::int64_t{GetRowsPerPage()} * Columns.PageColumns.GetAcross();
  return limit <= 0 || RowsOnPage + rows <= limit;
}

void CPrntColumnContent::CountGroupRow(CPrntGroupSection& section) {
  const bool counts = Content.RowsIncludeGroup && GetRowsPerPage() > 0 &&
                      Columns.PageColumns.Direction != zrpcdDownAcrossEqual;
  if (!counts) return;
  // The room must be measured before the count leaves 0, since SharesRoom measures only then and
  // would go on with the room of an earlier page.
  if (RowsOnPage == 0) MeasureRoom();
  ++RowsOnPage;
  const bool ends = IsPageFull() && !section.Group.IsPageGroup && !Grid.IsLastRow();
  if (ends && !Run.IsPageFresh()) section.ForceNewPage();
}

bool CPrntColumnContent::SharesPage() const {
  // BalancedRows alone can make GetRowsPerPage positive, so the definition is asked too: rows that
  // are merely balanced do not share the height.
  return GetRowsPerPage() > 0 && Content.RowsPerPage > 0 && Content.AdjustRowHeight;
}

void CPrntColumnContent::MeasureRoom() {
  if (!SharesPage()) return;
  room_ = GetHeightLimit();
  const std::int64_t rows = std::int64_t{GetRowsPerPage()} * Columns.PageColumns.GetAcross();
  if (Grid.IsAmongLastFooters(rows - 1)) room_ -= Grid.GetLastFootersHeight();
  // Not worth sharing: room that does not hold one row, or that leaves the rows no inside.
  const std::int32_t line = room_ / GetRowsPerPage() / static_cast<std::int32_t>(GetLineCount());
  if (line <= Columns.RowLineWidth() || (room_ < FirstHeight && !Grid.HasMostRoom())) room_ = 0;
}

std::int32_t CPrntColumnContent::GetShare(std::int32_t row, std::int32_t rows, std::int32_t room) {
  // A row gets the difference between two edges that are rounded down, so the shares add up to the
  // room: 100 for 3 rows gives 33, 33 and 34. The products are 64 bits wide to keep them from
  // overflowing.
  const std::int64_t top = std::int64_t{row} * room / rows;
  return static_cast<std::int32_t>((row + std::int64_t{1}) * room / rows - top);
}

bool CPrntColumnContent::SharesRoom() {
  if (!SharesPage()) return false;
  if (RowsOnPage == 0) MeasureRoom();
  return room_ > 0;
}

std::int32_t CPrntColumnContent::GetRecordHeight() {
  if (!SharesRoom()) return DefinitionHeight * static_cast<std::int32_t>(GetLineCount());
  return room_ / GetRowsPerPage();
}

std::int32_t CPrntColumnContent::GetNeededHeight() {
  const std::int32_t height = GetRecordHeight();
  // The first row's share is not final while planning, so no more than the design height is asked
  // for: a share of 60 with a DefinitionHeight of 40 gives 40.
  return SharesPage() && RowsOnPage == 0 ? std::min(height, DefinitionHeight) : height;
}

// --- layout ----------------------------------------------------------------------------------

std::int32_t CPrntColumnContent::GetHeightInPlace(std::int32_t measured) {
  // A settled across height goes before everything else, since records side by side must be
  // equally high.
  if (const std::int32_t height = Grid.GetAcrossHeight()) return height;
  if (!SharesRoom()) return CPrntColumnSection::GetHeightInPlace(measured);
  const auto lines = static_cast<std::int32_t>(GetLineCount());
  const std::int32_t rows = GetRowsPerPage();
  const bool isAcross = Columns.PageColumns.GetAcross() > 1;
  // When records stand side by side, RowsOnPage counts records and not rows, so it cannot serve
  // GetShare as a row number.
  std::int32_t share = isAcross || rows == 1 ? room_ / rows : GetShare(RowsOnPage, rows, room_);
  // No other page has more room.
  if (rows == 1 || Grid.HasMostRoom()) {
    share = std::min(share, GetHeightLimit() - Grid.GetPendingTopBorder());
  }
  const std::int32_t least = isAcross ? std::min(measured, room_ / lines) : measured;
  // The result is for one tier. Several rows keep to their share whatever they hold, but a page's
  // only row grows with its content: 900 of room and a measured 1000 give 1000 in one tier, or 900
  // when filling across.
  return std::max(share / lines, rows == 1 ? least : 1);
}

void CPrntColumnContent::FitToContent() {
  // It starts empty because a 0 would hide shrinking: growths of -8 and -3 must give -3.
  std::optional<std::int32_t> growth;  // negative when all cells can shrink
  for (CPrntCellRoot* const cell : Cells) {
    if (!cell->HasGrowableContent) continue;
    const std::int32_t bottom = DefinitionHeight - Columns.RowLineWidth();
    const std::int32_t own = static_cast<CPrntColumnCell*>(cell)->MeasureGrowth(0, bottom);
    growth = std::max(growth.value_or(own), own);
  }
  Height = DefinitionHeight + growth.value_or(0);
  LayoutCells();
}

void CPrntColumnContent::LayoutCells() {
  // This takes in the cells that ListCells leaves out, because DrawEmptyRow reads the right edge
  // of their columns too.
  for (const auto& cell : cells_) {
    cell->Layout(0, Height - Columns.RowLineWidth(), Height - DefinitionHeight);
  }
}

// --- drawing ---------------------------------------------------------------------------------

void CPrntColumnContent::DrawContent(CPrntColumnCell& cell, const ColumnPart& part) {
  if (isBlank_ && Run.Cells) return cell.ExportEmptyCell(Height - Columns.RowLineWidth());
  if (isBlank_) return cell.DrawBackground();
  cell.DrawPart(part);
}

// Also in a grid whose rows have none.
void CPrntColumnContent::DrawEmptyRow(std::int32_t height) {
  const auto& grid = Columns.Grid;
  if (!Run.Prints(grid.GridLinePrintType) || GetLineCount() > 1) return;
  Columns.ForEachPart(0, [&](const ColumnPart& part) {
    if (Run.Cells) return ExportEmptyRow(part, height);
    const std::size_t end = part.endsAtBorder ? part.last : part.last + 1;
    for (std::size_t column = part.first; column < end; ++column) {
      Run.Device.DrawGridVLine(cells_[column]->GetRect().right + part.shift, 0, height,
                               grid.ColLinePen->Values());
    }
  });
}

// The area begins with the line below the last row, which that row has taken already.
void CPrntColumnContent::ExportEmptyRow(const ColumnPart& part, std::int32_t height) {
  const ViewShift place(Run, {part.shift, Columns.RowLineWidth()});
  for (std::size_t column = part.first; column <= part.last; ++column) {
    if (ShowsCell(*cells_[column]))
      cells_[column]->ExportEmptyCell(height - Columns.RowLineWidth());
  }
}

OLE_COLOR CPrntColumnContent::GetRowBackColor(OLE_COLOR ofCell) const {
  if (Content.AlternatingBackColor == Content.BackColor || ofCell != Content.BackColor) {
    return ofCell;
  }
  const CPageColumns& pages = Columns.PageColumns;
  // Records side by side get the same colour: with 3 across, counts of 0 to 2 give row 0, and 3 to
  // 5 give row 1.
  std::int32_t row = RowsPrinted / pages.GetAcross();
  if (pages.Direction == zrpcdDownAcrossEqual)
    row = pages.PerGroup ? Grid.GetRowsInColumn() : RowsOnPage;
  return row % 2 ? Content.AlternatingBackColor : ofCell;
}

}  // namespace ZRPrint
