/*
 * Places and draws a cell that covers the columns from FirstColumn to LastColumn. Its left and
 * right edges come from the columns and its top and bottom from the caller, so layout and
 * measuring both go through GetPlace. Drawing starts from the rectangle of the last layout and
 * cuts it to the part of the columns being drawn.
 */
#include "Print/Grid/Sections/CPrntColumnCell.h"

#include "Print/PageTree/CellExport.h"
#include "Reuse/Draw/Selections.h"

namespace ZRPrint {

CPrntColumnCell::CPrntColumnCell(CPrntDetailChildSectionBase& section,
                                 ZRDefine::CZRColumnCell& definition, std::size_t firstColumn,
                                 std::size_t lastColumn)
    : CPrntCellRoot(section, definition, Extent::PartOfSection),
      ColumnCell(definition),
      FirstColumn(firstColumn),
      LastColumn(lastColumn),
      columns_(section.Columns) {
  FreeCell = definition.FreeCell();
  CanGrow = definition.CanGrow();
  CanShrink = definition.CanShrink();
  CreateControls();
  std::int32_t width = 0;
  for (std::size_t i = FirstColumn; i <= LastColumn; ++i) width += columns_.Columns[i].Width;
  // The sum is the present width, and taking the change off gives the width before it. With
  // columns of 100 and 50 and a change of -30, the call gets 180 and 150.
  NarrowControls(width - GetWidthChange(), width);
}

// --- layout ----------------------------------------------------------------------------------

Rect CPrntColumnCell::GetPlace(std::int32_t top, std::int32_t bottom) const {
  const CPrntColumn& last = columns_.Columns[LastColumn];
  // The border stands behind the last column, unless the row is wrapped.
  const bool isLast = LastColumn + 1 == columns_.Columns.size() && columns_.Groups.size() == 1 &&
                      !ColumnCell.BorderCustom();
  // A last column with Left 200 and Width 80 ends at 280, or at 279 if a line of 1 needs its room.
  return {columns_.Columns[FirstColumn].Left, top,
          last.Left + last.Width - (isLast ? 0 : columns_.ColLineWidth()), bottom};
}

std::int32_t CPrntColumnCell::GetWidthChange() const {
  return columns_.GetWidthChange(columns_.Columns[FirstColumn], columns_.Columns[LastColumn]);
}

void CPrntColumnCell::Layout(std::int32_t top, std::int32_t bottom, std::int32_t heightChange) {
  LayoutControls(GetPlace(top, bottom), GetWidthChange(), heightChange);
}

std::int32_t CPrntColumnCell::MeasureGrowth(std::int32_t top, std::int32_t bottom) {
  return HasGrowableContent ? FitToContent(GetPlace(top, bottom), GetWidthChange()) : 0;
}

// --- drawing ---------------------------------------------------------------------------------

Rect CPrntColumnCell::GetPartRect(const ColumnPart& part) const {
  Rect rect = GetRect();
  if (FirstColumn < part.first) rect.left = columns_.Columns[part.first].Left;
  if (LastColumn > part.last) {
    const CPrntColumn& last = columns_.Columns[part.last];
    // A column follows within the cell here, so the line's room is always taken off.
    rect.right = last.Left + last.Width - columns_.ColLineWidth();
  }
  return rect;
}

void CPrntColumnCell::DrawPart(const ColumnPart& part) {
  if (FirstColumn >= part.first && LastColumn <= part.last) {
    if (Section.Run.Cells) ExportFreeCell(*this);
    return DrawCell();
  }
  const Rect whole = GetRect(), visible = GetPartRect(part);
  if (!FreeCell || IsSingleFillControl()) {  // Its text stands anew over each part.
    LayoutControls(visible, 0, 0);
    DrawCell();
    // The borders and the next part start from GetRect again, so the whole place must be back by
    // then.
    LayoutControls(whole, 0, 0);
  } else {
    const ZRReuse::ClipSelection clip(Section.Run.Device, visible);
    DrawCell();
  }
}

void CPrntColumnCell::ExportEmptyCell(std::int32_t height) {
  // Only the first control stands for the cell. A cell whose controls were removed exports
  // nothing.
  if (!Controls().empty()) Controls().front()->ExportEmptyCell(GetPlace(0, height));
}

const CBorderData* CPrntColumnCell::GetCustomBorder() const {
  // Null makes DrawCellBorder draw the grid's lines instead.
  return ColumnCell.BorderCustom() ? &ColumnCell.Border()->Values() : nullptr;
}

}  // namespace ZRPrint
