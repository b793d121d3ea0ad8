#include "Print/Grid/CPrntColumnContent.h"

#include <algorithm>
#include <optional>

#include "Print/Grid/CPrntDetailGrid.h"
#include "define/Column/CZRColumn.h"

namespace ZRPrint {

using ZRDefine::DetailRowKind;

namespace {

class CPrntColumnContentCell final : public CPrntColumnCell {
 public:
  using CPrntColumnCell::CPrntColumnCell;
  OLE_COLOR GetBackColor() const override {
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
}

void CPrntColumnContent::ListCells(const std::vector<CPrntOccupyColumnGroupHeader*>& occupants) {
  for (std::size_t i = 0; i < cells_.size(); ++i) {
    if (!occupants[i]) Cells.push_back(cells_[i].get());
  }
  ScanCacheFlags();
}

bool CPrntColumnContent::ShowsCell(const CPrntColumnCell& cell) const {
  return !Grid.IsOccupied(cell.FirstColumn);
}

std::int32_t CPrntColumnContent::GetMeasureKey() const { return Grid.Definition->CurrentRow + 1; }

std::int32_t CPrntColumnContent::GetHeightLimit() {
  const std::int32_t limit = Grid.GetRemainingHeight();
  return Grid.Frame.hasBegun ? limit : limit - Grid.BottomBorder();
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
  if (IsPageFull() && !Run.PageFresh) ForceNewPage();
  if (RowsOnPage == 0) MeasureRoom();
  CPrntColumnSection::Output();
  Grid.ProcessRecord();
}

bool CPrntColumnContent::CountRow() {
  ++RowsPrinted;
  ++RowsOnPage;
  return IsPageFull() && !Grid.IsAmongLastFooters(1) && !NextRowStaysOnPage();
}

// The footer of the last records of a page that is full.
bool CPrntColumnContent::NextRowStaysOnPage() const {
  const auto& next = Grid.Rows()[Grid.Definition->CurrentRow + 1];
  if (next.kind != DetailRowKind::GroupFooter) return false;
  if (!Grid.Definition->AppendBlankRow) return !Content.RowsIncludeGroup;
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
  const std::int32_t limit = GetRowsPerPage() * Columns.PageColumns.GetAcross();
  return limit <= 0 || RowsOnPage + rows <= limit;
}

void CPrntColumnContent::CountGroupRow(CPrntGroupSection& section) {
  const bool counts = Content.RowsIncludeGroup && GetRowsPerPage() > 0 &&
                      Columns.PageColumns.Direction != zrpcdDownAcrossEqual;
  if (!counts) return;
  if (RowsOnPage == 0) MeasureRoom();
  ++RowsOnPage;
  const bool ends = IsPageFull() && !section.Group.IsPageGroup && !Grid.IsLastRow();
  if (ends && !Run.PageFresh) section.ForceNewPage();
}

bool CPrntColumnContent::SharesPage() const {
  return GetRowsPerPage() > 0 && Content.RowsPerPage > 0 && Content.AdjustRowHeight;
}

void CPrntColumnContent::MeasureRoom() {
  if (!SharesPage()) return;
  room_ = GetHeightLimit();
  const std::int32_t rows = GetRowsPerPage() * Columns.PageColumns.GetAcross();
  if (Grid.IsAmongLastFooters(rows - 1)) room_ -= Grid.GetLastFootersHeight();
}

std::int32_t CPrntColumnContent::GetShare(std::int32_t row, std::int32_t rows, std::int32_t room) {
  const std::int64_t top = std::int64_t{row} * room / rows;
  return static_cast<std::int32_t>((row + std::int64_t{1}) * room / rows - top);
}

std::int32_t CPrntColumnContent::GetGivenHeight() const {
  if (const std::int32_t height = Grid.GetAcrossHeight()) return height;
  if (!SharesPage()) return 0;
  const std::int32_t rows = GetRowsPerPage();
  if (Columns.PageColumns.GetAcross() > 1) return room_ / rows;
  const std::int32_t share = GetShare(RowsOnPage, rows, room_);
  return rows == 1 ? std::max(Height, share) : share;
}

std::int32_t CPrntColumnContent::GetHeightAhead() {
  if (!SharesPage()) return CPrntColumnSection::GetHeightAhead();
  return (RowsOnPage ? room_ : GetHeightLimit()) / GetRowsPerPage();
}

// --- layout ----------------------------------------------------------------------------------

void CPrntColumnContent::Measure() {
  CPrntColumnSection::Measure();
  if (const std::int32_t given = GetGivenHeight()) SetHeight(given);
}

void CPrntColumnContent::FitToContent() {
  std::optional<std::int32_t> growth;  // negative when all cells can shrink
  for (CPrntCellRoot* const cell : Cells) {
    const std::int32_t bottom = DefinitionHeight - Columns.RowLineWidth();
    const std::int32_t own = static_cast<CPrntColumnCell*>(cell)->MeasureGrowth(0, bottom);
    growth = std::max(growth.value_or(own), own);
  }
  Height = DefinitionHeight + growth.value_or(0);
  LayoutCells();
}

void CPrntColumnContent::LayoutCells() {
  for (const auto& cell : cells_) {
    cell->Layout(0, Height - Columns.RowLineWidth(), Height - DefinitionHeight);
  }
}

// --- drawing ---------------------------------------------------------------------------------

void CPrntColumnContent::DrawContent(CPrntColumnCell& cell, const ColumnPart& part) {
  if (isBlank_) return cell.DrawBackground();
  cell.DrawPart(part);
}

void CPrntColumnContent::DrawEmptyRow(std::int32_t height) {
  const auto& grid = Columns.Grid;
  if (!Run.Prints(grid.GridLinePrintType)) return;
  const std::int32_t bottom = height - Columns.RowLineWidth();
  Columns.ForEachPart(0, [&](const ColumnPart& part) {
    const ViewShift place(Run, {part.shift, 0});
    for (const auto& cell : cells_) {
      if (!part.Contains(cell->FirstColumn)) continue;
      const Rect& rect = cell->GetRect();
      DrawGridLines({rect.left, 0, rect.right, bottom}, cell->FirstColumn, part);
    }
  });
}

OLE_COLOR CPrntColumnContent::GetRowBackColor(OLE_COLOR ofCell) const {
  if (Content.AlternatingBackColor == Content.BackColor || ofCell != Content.BackColor) {
    return ofCell;
  }
  const CPageColumns& pages = Columns.PageColumns;
  std::int32_t row = RowsPrinted / pages.GetAcross();
  if (pages.Direction == zrpcdDownAcrossEqual) row = RowsOnPage;
  return row % 2 ? Content.AlternatingBackColor : ofCell;
}

}  // namespace ZRPrint
