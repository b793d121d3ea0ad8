#include "Print/Grid/CPrntDetailChildSectionBase.h"

#include <algorithm>

#include "Print/Grid/CPrntDetailGrid.h"
#include "Print/PageTree/CPrntReport.h"

namespace ZRPrint {

CPrntDetailChildSectionBase::CPrntDetailChildSectionBase(CPrntDetailGrid& grid,
                                                         ZRDefine::CZRSection& definition)
    : CPrntSection(grid.Tree, definition), Grid(grid), Columns(grid.Columns) {}

std::int32_t CPrntDetailChildSectionBase::GetHeight() const {
  const std::int32_t height = Height * static_cast<std::int32_t>(GetLineCount());
  return height > 0 && PrintsGridBorder() ? height + Grid.GetPendingTopBorder() : height;
}

std::int32_t CPrntDetailChildSectionBase::GetHeightAhead() {
  RunFormatScript();
  if (!IsVisible()) return 0;
  FitToDefinition();
  return GetMeasuredHeight() * static_cast<std::int32_t>(GetLineCount());
}

std::int32_t CPrntDetailChildSectionBase::GetReservedTop() {
  return Tree.GetRepeatedHeadersHeight() + Grid.GetReservedTop();
}

std::int32_t CPrntDetailChildSectionBase::GetReservedBottom() {
  return Tree.GetRepeatedFootersHeight() + Grid.GetReservedBottom();
}

void CPrntDetailChildSectionBase::NewPage() {
  if (!Run.PageFresh) Grid.NewPage();
}

void CPrntDetailChildSectionBase::SetHeight(std::int32_t height) {
  if (height == Height) return;
  Height = height;
  LayoutCells();
}

void CPrntDetailChildSectionBase::Measure() {
  CPrntSection::Measure();
  SetHeight(std::max(Height, Grid.GetHeightBesideHeaders()));
}

void CPrntDetailChildSectionBase::CountBand() { Grid.BeginFrame(*this); }

void CPrntDetailChildSectionBase::DrawCells() {
  const ViewShift belowBorder(Run, {0, Grid.BeginFrame(*this)});
  for (std::size_t line = 0; line < GetLineCount(); ++line) {
    Columns.ForEachPart(line, [&](const ColumnPart& part) {
      const ViewShift place(Run, {part.shift, static_cast<std::int32_t>(line) * Height});
      DrawColumns(part);
    });
    ExtendRowLine(line);
  }
}

// As far as the next group of columns reaches.
void CPrntDetailChildSectionBase::ExtendRowLine(std::size_t line) {
  const auto& grid = Columns.Grid;
  if (GetLineCount() == 1 || !grid.ShowRowLine || !Run.Prints(grid.GridLinePrintType)) return;
  const std::size_t next = (line + 1) % GetLineCount();
  const std::int32_t left = Columns.LeftBorder() + Columns.GetFixedColumnsWidth();
  Run.Device.DrawGridHLine(static_cast<std::int32_t>(line + 1) * Height - Columns.RowLineWidth(),
                           left + Columns.Groups[line].width, left + Columns.Groups[next].width,
                           grid.RowLinePen->Values());
}

void CPrntDetailChildSectionBase::DrawGridLines(const Rect& cell, std::size_t lastColumn,
                                                const ColumnPart& part, bool endsCell) {
  const auto& grid = Columns.Grid;
  if (!Run.Prints(grid.GridLinePrintType)) return;
  const bool endsAtBorder = lastColumn >= part.last && part.endsAtBorder;
  const std::int32_t rowLine = Columns.RowLineWidth();
  if (grid.ShowColLine && !endsAtBorder && endsCell) {
    // Down to the next row, so that the pieces become one line.
    const bool samePen = grid.ColLinePen->Values() == grid.RowLinePen->Values();
    Run.Device.DrawGridVLine(cell.right, cell.top, cell.bottom + (samePen ? rowLine : 0),
                             grid.ColLinePen->Values());
  }
  if (grid.ShowRowLine) {
    const std::int32_t right = cell.right + (endsAtBorder ? 0 : Columns.ColLineWidth());
    Run.Device.DrawGridHLine(cell.bottom, cell.left, right, grid.RowLinePen->Values());
    if (Grid.IsBesideGroupRow()) {
      Run.Device.DrawGridHLine(cell.top - rowLine, cell.left, right, grid.RowLinePen->Values());
    }
  }
}

}  // namespace ZRPrint
