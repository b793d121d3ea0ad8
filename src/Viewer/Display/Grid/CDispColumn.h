// A column of the grid on screen, with the cell that shows its records. Widths include the line at
// the column's right.
#pragma once

#include "Viewer/Display/Tree/CDispCellRoot.h"
#include "define/Column/CZRColumn.h"
#include "define/Column/CZRColumnCell.h"

namespace ZRDisplay {

class CDispOccupyColumnGroupHeader;

class CDispColumnCell : public CDispCellRoot {
 public:
  CDispColumnCell(CDisplayHelper& helper, ZRDefine::CZRColumnCell& cell)
      : CDispCellRoot(helper, cell), ColumnCell(cell) {}

  ZRDefine::CZRColumnCell& ColumnCell;

 protected:
  std::uint64_t OwnCursorHandle() override { return ColumnCell._CursorHandle(); }
};

class CDispColumn {
 public:
  CDispColumn(CDisplayHelper& helper, ZRDefine::CZRColumn& column);

  const platform::ComPtr<ZRDefine::CZRColumn> Definition;
  CDispColumnCell ContentCell;
  const std::int32_t DesignWidth;
  std::int32_t Width;
  // A column that is scrolled out has its X left of the first scrolling column in view.
  std::int32_t X = 0;
  // A column is listed when neither it nor a title above it is hidden.
  bool IsListed = false;
  // A column is shown when it is listed and at least partly in view.
  bool IsShown = false;
  bool IsFixed = false;
  // This group header, if there is one, stands in place of the column's cells.
  const CDispOccupyColumnGroupHeader* Occupant = nullptr;

  std::int32_t Right() const { return X + Width; }
};

}  // namespace ZRDisplay
