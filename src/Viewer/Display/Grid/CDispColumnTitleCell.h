// The title of a column on screen, or a group title above other titles. The title of a column owns
// that column, so moving titles moves their columns.
#pragma once

#include "Viewer/Display/Grid/CDispColumn.h"
#include "define/Column/CZRColumnTitleCell.h"

namespace ZRDisplay {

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
  // A group title has no column.
  const std::unique_ptr<CDispColumn> Column;
  Cells SubTitles;
  // A group title with the height 0 takes an equal share of the band of titles.
  const std::int32_t DesignHeight;
  // A change of this takes effect with the next CDispColumns::Collect.
  bool Visible;

  // These are the listed columns below the title, in their order.
  std::vector<CDispColumn*> Columns;
  // A group title with a height of its own is so much higher than designed.
  std::int32_t Growth = 0;
  // The place spans those of the columns that are shown, and includes the grid's lines.
  Rect Place;

  bool IsShown() const { return std::ranges::any_of(Columns, &CDispColumn::IsShown); }
  // Gives the first title for which the test is true, among the cells and all below them.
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
