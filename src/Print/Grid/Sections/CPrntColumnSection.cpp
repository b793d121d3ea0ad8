/*
 * Draws the contents of all shown cells over a part of the columns before any border, so that no
 * neighbour's content covers a line.
 */
#include "Print/Grid/Sections/CPrntColumnSection.h"

namespace ZRPrint {

void CPrntColumnSection::DrawColumns(const ColumnPart& part) {
  const auto isDrawn = [&](const CPrntColumnCell& cell) {
    // Overlap is enough: a cell over columns 2 to 4 is drawn in part 0 to 2 and again in part 3 to
    // 5.
    return cell.LastColumn >= part.first && cell.FirstColumn <= part.last && ShowsCell(cell);
  };
  for (CPrntColumnCell* const cell : ColumnCells) {
    if (isDrawn(*cell)) DrawContent(*cell, part);
  }
  for (CPrntColumnCell* const cell : ColumnCells) {
    if (isDrawn(*cell)) DrawCellBorder(cell->GetPartRect(part), *cell, part);
  }
}

void CPrntColumnSection::DrawCellBorder(const Rect& rect, CPrntColumnCell& cell,
                                        const ColumnPart& part) {
  const CBorderData* const border = cell.GetCustomBorder();
  if (!border) return DrawGridLines(rect, cell.LastColumn, part);
  Run.Device.DrawBorder(ZRReuse::AroundBorder(rect, *border), *border);
}

}  // namespace ZRPrint
