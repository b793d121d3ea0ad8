// The two rows of the detail grid that have a cell for each column: that of the titles and that of
// a record.
#pragma once

#include "Print/Grid/CPrntDetailChildSectionBase.h"
#include "define/Column/CZRColumnCell.h"

namespace ZRPrint {

class CPrntColumnSection;

class CPrntColumnCell : public CPrntCellRoot {
 public:
  CPrntColumnCell(CPrntColumnSection& section, ZRDefine::CZRColumnCell& definition,
                  std::size_t firstColumn);

  ZRDefine::CZRColumnCell& ColumnCell;  // the definition
  std::size_t FirstColumn, LastColumn;  // of a group title several

  // Its place between the lines of the grid.
  void Layout(std::int32_t top, std::int32_t bottom, std::int32_t heightChange);
  std::int32_t MeasureGrowth(std::int32_t top, std::int32_t bottom);
  Rect GetPlace(std::int32_t top, std::int32_t bottom) const;

  // What stands over the columns of the part.
  Rect GetPartRect(const ColumnPart& part) const;
  void DrawPart(const ColumnPart& part);
  // A row without a record still has its cells in a file of cells.
  void ExportEmptyCell(std::int32_t height);
  const CBorderData* GetCustomBorder() const override;

 private:
  std::int32_t GetWidthChange() const;  // since the design

  CPrntColumns& columns_;
};

class CPrntColumnSection : public CPrntDetailChildSectionBase {
 public:
  using CPrntDetailChildSectionBase::CPrntDetailChildSectionBase;

  // Its own border, or the lines of the grid.
  void DrawCellBorder(const Rect& rect, CPrntColumnCell& cell, const ColumnPart& part);

 protected:
  void DrawColumns(const ColumnPart& part) override;
  virtual bool ShowsCell(const CPrntColumnCell&) const { return true; }
  virtual void DrawContent(CPrntColumnCell& cell, const ColumnPart& part) { cell.DrawPart(part); }

  std::vector<CPrntColumnCell*> ColumnCells;  // owned by the derived class
};

}  // namespace ZRPrint
