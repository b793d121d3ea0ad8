/*
 * Measures the row that shows a record, places its cells and picks their background. Measure gives
 * the height that the row needs, and PlaceCell then lays out a column's cell in the height it is
 * given.
 */
#include "Viewer/Display/Grid/CDispColumnContent.h"

#include "Viewer/Display/Tree/CDisplayHelper.h"

namespace ZRDisplay {

CDispColumnContent::CDispColumnContent(const CDisplayHelper& helper, const CDispColumns& columns)
    : Section(*columns.Grid.ColumnContent),
      Height(helper.PixelsOf(Section.Height)),
      columns_(columns),
      backColor_(Section.BackColor),
      alternatingBackColor_(Section.AlternatingBackColor) {}

Rect CDispColumnContent::CellRect(const CDispColumn& column, std::int32_t top,
                                  std::int32_t height) const {
  return columns_.WithoutLines({column.X, top, column.Right(), top + height}, column,
                               column.ContentCell.ColumnCell.BorderCustom());
}

std::int32_t CDispColumnContent::MeasureGrowth(CDispColumn& column) const {
  // A cell that cannot grow counts as 0, which also keeps its row from shrinking.
  if (!column.ContentCell.HasGrowableContent) return 0;
  return column.ContentCell.MeasureGrowth(CellRect(column, 0, Height),
                                          column.Width - column.DesignWidth);
}

// A row shrinks only as far as every one of its cells does.
std::int32_t CDispColumnContent::Measure(const CDispOccupyColumnGroupHeader* occupant) const {
  // Empty differs from 0 here: growths of -5 and -2 give -2, so a row of 20 becomes 18, while a
  // start at 0 would never let it shrink. With no matching column the designed height stays.
  std::optional<std::int32_t> growth;
  for (CDispColumn* const column : columns_.List) {
    // Only columns under the same group header count; null stands for those that no header covers.
    if (column->Occupant != occupant) continue;
    growth = std::max(growth.value_or(INT32_MIN), MeasureGrowth(*column));
  }
  return std::max(Height + growth.value_or(0), 0);
}

CDispColumnCell& CDispColumnContent::PlaceCell(CDispColumn& column, std::int32_t top,
                                               std::int32_t height) const {
  // The one box of a plain cell takes all of it, whatever its text needs.
  if (column.ContentCell.FreeCell) MeasureGrowth(column);
  // The cell learns how far its width and height differ from the design: a row of 26 designed as
  // 20 passes 6.
  column.ContentCell.PlaceControls(CellRect(column, top, height), column.Width - column.DesignWidth,
                                   height - Height);
  return column.ContentCell;
}

OLE_COLOR CDispColumnContent::GetBackColor(const CDispColumnCell& cell, bool isAlternateRow) const {
  const OLE_COLOR own = cell.ColumnCell.BackColor;
  // A cell alternates only while its colour equals the section's; any other colour of its own
  // shows in every row.
  return isAlternateRow && own == backColor_ ? alternatingBackColor_ : own;
}

}  // namespace ZRDisplay
