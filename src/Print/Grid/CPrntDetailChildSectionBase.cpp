/*
 * Measures, places and draws one row of the detail grid, which stands on the page once for each
 * line, with one group of columns in each. Height belongs to a single line, so the heights given
 * to the outside are multiplied by the line count. Measure remembers what the content needs, and
 * FitToPlace may then raise it for the row's place on the page. PlaceWhole reserves the band
 * before drawing or counting it. DrawCells and CountBand both begin the grid's frame, which
 * settles the border above the row.
 */
#include "Print/Grid/CPrntDetailChildSectionBase.h"

#include <algorithm>

#include "Print/Grid/CPrntDetailGrid.h"
#include "Print/PageTree/CPrntReport.h"

namespace ZRPrint {

CPrntDetailChildSectionBase::CPrntDetailChildSectionBase(CPrntDetailGrid& grid,
                                                         ZRDefine::CZRSection& definition)
    : CPrntSection(grid.Tree, definition), Grid(grid), Columns(grid.Columns), FirstHeight(Height) {}

void CPrntDetailChildSectionBase::BeginPass() {
  DefinitionHeight = FirstHeight;
  SetHeight(FirstHeight);
}

std::int32_t CPrntDetailChildSectionBase::GetHeight() const {
  // The border counts once, not per line: a Height of 300 with three groups and a pending border
  // of 10 gives 910. A row without height takes no border either, so it needs no room.
  const std::int32_t height = Height * static_cast<std::int32_t>(GetLineCount());
  return height > 0 && PrintsGridBorder() ? height + Grid.GetPendingTopBorder() : height;
}

std::int32_t CPrntDetailChildSectionBase::GetHeightAhead() {
  RunFormatScript();
  if (!IsVisible()) return 0;
  std::int32_t height = GetDefinitionHeight();
  // Measures the section itself and then puts both heights back. The base's Measure is called by
  // name, because the override would replace measuredHeight_ and fit the row to a place it does
  // not have yet.
  if (HasGrowableContent()) {
    const std::int32_t ownHeight = Height, ownDefinitionHeight = DefinitionHeight;
    FitToDefinition();
    CPrntSection::Measure();
    height = Height;
    DefinitionHeight = ownDefinitionHeight;
    SetHeight(ownHeight);
  }
  return std::max(height, 0) * static_cast<std::int32_t>(GetLineCount());
}

std::int32_t CPrntDetailChildSectionBase::GetHeightLimit() {
  const std::int32_t limit = Grid.GetRemainingHeight();
  // A row that is to begin the frame must leave room for the bottom border too.
  return PrintsGridBorder() && !Grid.Frame.hasBegun ? limit - Grid.BottomBorder() : limit;
}

std::int32_t CPrntDetailChildSectionBase::GetReservedTop() {
  return Tree.GetRepeatedHeadersHeight() + Grid.GetReservedTop();
}

std::int32_t CPrntDetailChildSectionBase::GetReservedBottom() {
  return Tree.GetRepeatedFootersHeight() + Grid.GetReservedBottom();
}

std::int32_t CPrntDetailChildSectionBase::GetCoveredTop() const { return Grid.TopBorder(); }

bool CPrntDetailChildSectionBase::IsFreshOnUsedPage() const {
  return Run.IsPageFresh() && !Grid.HasMostRoom();
}

void CPrntDetailChildSectionBase::NewPage() {
  if (!Run.IsPageFresh()) Grid.NewPage();
}

void CPrntDetailChildSectionBase::SetHeight(std::int32_t height) {
  if (height == Height) return;
  Height = height;
  LayoutCells();
}

void CPrntDetailChildSectionBase::Measure() {
  CPrntSection::Measure();
  // Kept apart from Height so that FitToPlace can run again after a page break. Content of 200
  // beside headers that need 260 becomes 260; on a new page where they need nothing, it returns to
  // 200.
  measuredHeight_ = HasGrowableContent() ? Height : DefinitionHeight;
  if (GetPieceIndex() < 0) FitToPlace();
}

std::int32_t CPrntDetailChildSectionBase::GetTopOfCells(std::int32_t x) const {
  const std::int32_t pending = PrintsGridBorder() ? Grid.GetPendingTopBorder() : 0;
  // A later piece still counts the border with which the row began, so places within the row stay
  // the same from piece to piece.
  std::int32_t top = GetPieceIndex() > 0 ? borderAbove_ : pending;
  for (std::size_t line = 1; line < GetLineCount(); ++line) {
    // With groups that begin at 0, 500 and 900 and a step of 200, an x of 600 lies 200 lower. The
    // step is lineStep_, since Height is not final while texts are being measured.
    if (x >= Columns.Columns[Columns.Groups[line].first].Left) top += lineStep_;
  }
  return top;
}

// Where a text of a wrapped row meets the end of a page depends on the height of the groups of
// columns above it, and that height on the texts. So it is raised until it holds them all.
void CPrntDetailChildSectionBase::FitToContentAnew() {
  const bool isBegun = GetPieceIndex() > 0;
  lineStep_ = isBegun ? Height : 0;
  FitToContent();
  if (GetLineCount() == 1 || !DependsOnPosition() || GetMeasureKey() < 0) return;
  // A row that fits whole meets no page end, so the first result stands.
  if (!isBegun && GetHeight() <= GetHeightLimit()) return;
  while (Height > lineStep_) {
    lineStep_ = Height;
    // What the cells hold under this key was divided with the smaller step.
    for (CPrntCellRoot* const cell : Cells) cell->DropKeyState(GetMeasureKey());
    FitToContent();
  }
  // The last fit may be lower than the step its texts were divided with. If steps of 200 and 240
  // give 240 and 230, the row becomes 240.
  SetHeight(lineStep_);
}

void CPrntDetailChildSectionBase::FitToPlace() {
  if (Grid.IsPlacing(*this)) SetHeight(GetHeightInPlace(measuredHeight_));
}

// The last row of a range reaches down as far as the headers beside it.
std::int32_t CPrntDetailChildSectionBase::GetHeightInPlace(std::int32_t measured) {
  return std::max(measured, Grid.Ranges.GetHeightOfRow(Grid.Definition->CurrentRow));
}

void CPrntDetailChildSectionBase::PlaceWhole() {
  Run.PlaceBand(GetHeight(), NeedsClip());
  Run.Drawing ? DrawSection() : CountBand();
}

void CPrntDetailChildSectionBase::BeginFrame() {
  const std::int32_t border = Grid.BeginFrame(*this);
  if (GetPieceIndex() <= 0) borderAbove_ = border;
}

void CPrntDetailChildSectionBase::CountBand() {
  BeginFrame();
  Grid.CountPageOfGroups();
}

void CPrntDetailChildSectionBase::DrawCells() {
  // Must come before the shift below, which uses the borderAbove_ that it sets.
  BeginFrame();
  const ViewShift belowBorder(Run, {0, borderAbove_});
  for (std::size_t line = 0; line < GetLineCount(); ++line) {
    Columns.ForEachPart(line, [&](const ColumnPart& part) {
      const ViewShift place(Run, {part.shift, static_cast<std::int32_t>(line) * Height});
      // The origin is already below the border, so the first line reaches up over it with a
      // negative top.
      if (Run.Cells) ExportBand(part, line == 0 ? -borderAbove_ : 0);
      DrawColumns(part);
    });
    ExtendRowLine(line);
  }
}

// The band includes the grid's top border, which would else be a row of its own.
void CPrntDetailChildSectionBase::ExportBand(const ColumnPart& part, std::int32_t top) {
  const auto [left, right] = GetExportSpan(part);
  Run.Cells->AddBandRecord({*Definition, {left, top, right, Height}, &Columns.Grid, GetGridPens()});
}

HorizontalSpan CPrntDetailChildSectionBase::GetExportSpan(const ColumnPart& part) const {
  const CPrntColumn& last = Columns.Columns[part.last];
  const std::int32_t line = Columns.ColLineWidth();
  const bool isLast = part.last + 1 == Columns.Columns.size() && part.endsAtBorder;
  // Starts on the line of the column before and stops short of its own, so neighbouring spans meet
  // without overlapping. With lines of 2, a column at 100 that is 50 wide spans 98 to 148, and the
  // next begins at 148. The last column at the border has no line and ends at 150.
  return {Columns.Columns[part.first].Left - line, last.Left + last.Width - (isLast ? 0 : line)};
}

GridPens CPrntDetailChildSectionBase::GetGridPens() const {
  return PrintsGridBorder() ? GridPens::Of(Columns.Grid) : GridPens{};
}

// As far as the next group of columns reaches.
void CPrntDetailChildSectionBase::ExtendRowLine(std::size_t line) {
  const auto& grid = Columns.Grid;
  if (GetLineCount() == 1 || !grid.ShowRowLine || !Run.Prints(grid.GridLinePrintType)) return;
  // Below the last line comes the first group again, in the next row. With widths of 500 and 300,
  // the second line is extended from 300 to 500.
  const std::size_t next = (line + 1) % GetLineCount();
  const std::int32_t left = Columns.LeftBorder() + Columns.GetFixedColumnsWidth();
  Run.Device.DrawGridHLine(static_cast<std::int32_t>(line + 1) * Height - Columns.RowLineWidth(),
                           left + Columns.Groups[line].width, left + Columns.Groups[next].width,
                           grid.RowLinePen->Values());
}

// Headers and footers stand in the first page column alone.
bool CPrntDetailChildSectionBase::NeedsLineAbove() const {
  const CPageColumns& pages = Columns.PageColumns;
  return pages.Current > 0 && pages.GetAcross() > 1;
}

void CPrntDetailChildSectionBase::DrawGridLines(const Rect& cell, std::size_t lastColumn,
                                                const ColumnPart& part, bool endsCell) {
  const auto& grid = Columns.Grid;
  if (!Run.Prints(grid.GridLinePrintType)) return;
  // A cell over several columns may reach beyond the part, hence not only equality.
  const bool endsAtBorder = lastColumn >= part.last && part.endsAtBorder;
  const std::int32_t rowLine = Columns.RowLineWidth();
  if (grid.ShowColLine && !endsAtBorder && endsCell) {
    // Through the line below where that does not show, so that the pieces become one line.
    const bool samePen = grid.ColLinePen->Values() == grid.RowLinePen->Values() &&
                         grid.ColLineColor() == grid.BorderColor();
    Run.Device.DrawGridVLine(cell.right, cell.top, cell.bottom + (samePen ? rowLine : 0),
                             grid.ColLinePen->Values());
  }
  if (grid.ShowRowLine) {
    // Includes the width of the column line, so that the corner between both lines is filled.
    std::int32_t right = cell.right + (endsAtBorder || !endsCell ? 0 : Columns.ColLineWidth());
    if (endsAtBorder && Columns.PageColumns.PerGroup) {  // up to the line between page columns
      right = std::max(right, Columns.LeftBorder() + Columns.Groups.front().width);
    }
    if (endsAtBorder && grid.RowLineColor() != grid.BorderColor()) {  // which covers the cell's end
      const std::int32_t border = ZRReuse::BorderRightWidth(grid.Border->Values());
      // The border's place on the page, taken back into the part's coordinates. Content 1000 wide,
      // a border of 20 and a shift of -300 give 1280.
      right = std::min(right, Run.Content.right - Run.Content.left - border - part.shift);
    }
    Run.Device.DrawGridHLine(cell.bottom, cell.left, right, grid.RowLinePen->Values());
    if (NeedsLineAbove() && Grid.IsBelowFrameTop()) {
      // Drawn where the row line of a row above would be, directly over the cell.
      Run.Device.DrawGridHLine(cell.top - rowLine, cell.left, right, grid.RowLinePen->Values());
    }
  }
}

}  // namespace ZRPrint
