// A cell of the detail grid's title or content on pages. A group title spans several columns.
#pragma once

#include "Print/Grid/Sections/CPrntDetailChildSectionBase.h"
#include "define/Column/CZRColumnCell.h"

namespace ZRPrint {

class CPrntColumnCell : public CPrntCellRoot {
 public:
  CPrntColumnCell(CPrntDetailChildSectionBase& section, ZRDefine::CZRColumnCell& definition,
                  std::size_t firstColumn, std::size_t lastColumn);

  ZRDefine::CZRColumnCell& ColumnCell;  // This is the definition.
  const std::size_t FirstColumn, LastColumn;

  // Answers the cell's place between the lines of the grid. The next two put it there.
  Rect GetPlace(std::int32_t top, std::int32_t bottom) const;
  void Layout(std::int32_t top, std::int32_t bottom, std::int32_t heightChange);
  std::int32_t MeasureGrowth(std::int32_t top, std::int32_t bottom);

  // These two concern as much of the cell as stands over the columns of the part.
  Rect GetPartRect(const ColumnPart& part) const;
  void DrawPart(const ColumnPart& part);
  // A row without a record still has its cells in a file of cells.
  void ExportEmptyCell(std::int32_t height);
  const CBorderData* GetCustomBorder() const override;
  std::int32_t GetWidthChange() const override;

 private:
  const CPrntColumns& columns_;
};

}  // namespace ZRPrint
