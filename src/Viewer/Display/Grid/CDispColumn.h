// A column of the grid on screen and its cells. Widths include the line at the column's right.
#pragma once

#include "Viewer/Display/Tree/CDispCellRoot.h"
#include "define/Column/CZRColumn.h"
#include "define/Column/CZRColumnTitleCell.h"

namespace ZRDisplay {

class CDispColumnTitleCell;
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
  std::int32_t X = 0;     // A column that is scrolled out lies left of the first that scrolls.
  bool IsListed = false;  // Neither it nor a title above it is hidden.
  bool IsShown = false;   // It is listed, and at least partly in view.
  bool IsFixed = false;
  const CDispOccupyColumnGroupHeader* Occupant =
      nullptr;  // That header stands in its cells' place.

  std::int32_t Right() const { return X + Width; }
};

// The title of a column, or a group title above others.
class CDispColumnTitleCell final : public CDispColumnCell {
 public:
  using Cells = std::vector<std::unique_ptr<CDispColumnTitleCell>>;
  // Group titles without any column below them are left out.
  static Cells CreateCells(CDisplayHelper& helper, const ZRDefine::CZRColumnTitleCells& cells,
                           CDispColumnTitleCell* parent);
  CDispColumnTitleCell(CDisplayHelper& helper, ZRDefine::CZRColumnTitleCell& cell,
                       CDispColumnTitleCell* parent);

  ZRDefine::CZRColumnTitleCell& Title;
  CDispColumnTitleCell* const Parent;
  const std::unique_ptr<CDispColumn> Column;  // A group title has none.
  Cells SubTitles;
  const std::int32_t DesignHeight;  // With 0 a group title is as high as every level.
  bool Visible;                     // It counts from the next CDispColumns::Collect on.

  std::vector<CDispColumn*> Columns;  // The listed ones below it, in their order.
  std::int32_t Growth = 0;            // of a group title with a height of its own
  Rect Place;  // It spans those of its columns that are shown, and includes the grid's lines.

  bool IsShown() const { return std::ranges::any_of(Columns, &CDispColumn::IsShown); }
  // The first of the cells and those below them for which the test is true.
  template <class Test>
  static CDispColumnTitleCell* Find(const Cells& cells, const Test& test) {
    for (const auto& cell : cells) {
      if (test(*cell)) return cell.get();
      if (auto* const below = Find(cell->SubTitles, test)) return below;
    }
    return nullptr;
  }
};

}  // namespace ZRDisplay
