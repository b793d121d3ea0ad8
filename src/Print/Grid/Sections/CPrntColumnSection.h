// The base of the two sections of the detail grid that have a cell for each column: the title and
// the content.
#pragma once

#include "Print/Grid/Sections/CPrntColumnCell.h"

namespace ZRPrint {

class CPrntColumnSection : public CPrntDetailChildSectionBase {
 public:
  using CPrntDetailChildSectionBase::CPrntDetailChildSectionBase;

  // Draws the cell's own border if it has one, and else the lines of the grid.
  void DrawCellBorder(const Rect& rect, CPrntColumnCell& cell, const ColumnPart& part);

 protected:
  void DrawColumns(const ColumnPart& part) override;
  virtual bool ShowsCell(const CPrntColumnCell&) const { return true; }
  virtual void DrawContent(CPrntColumnCell& cell, const ColumnPart& part) { cell.DrawPart(part); }

  std::vector<CPrntColumnCell*> ColumnCells;  // The derived class owns them.
};

}  // namespace ZRPrint
