/*
 * Builds the tree of title cells from the report's definitions. CreateCells and the constructor
 * call each other, one level deeper each time, until a title has no group below it.
 */
#include "Viewer/Display/Grid/CDispColumnTitleCell.h"

#include "Viewer/Display/Tree/CDisplayHelper.h"

namespace ZRDisplay {

CDispColumnTitleCell::Cells CDispColumnTitleCell::CreateCells(
    CDisplayHelper& helper, const ZRDefine::CZRColumnTitleCells& cells,
    CDispColumnTitleCell* parent) {
  Cells created;
  for (const auto& definition : cells) {
    auto cell = std::make_unique<CDispColumnTitleCell>(helper, *definition, parent);
    // The cell's own subtitles have been filtered by now, so a group that holds only empty groups
    // is dropped as well.
    if (cell->Column || !cell->SubTitles.empty()) created.push_back(std::move(cell));
  }
  return created;
}

CDispColumnTitleCell::CDispColumnTitleCell(CDisplayHelper& helper,
                                           ZRDefine::CZRColumnTitleCell& cell,
                                           CDispColumnTitleCell* parent)
    : CDispColumnCell(helper, cell),
      Title(cell),
      Parent(parent),
      Column(cell.Column() ? std::make_unique<CDispColumn>(helper, *cell.Column()) : nullptr),
      DesignHeight(helper.PixelsOf(cell.Height)),
      Visible(cell.Visible()) {
  // The cells below keep this address as their parent, so a cell must stay where it was created;
  // only its owning pointer moves.
  if (cell.GroupTitle()) SubTitles = CreateCells(helper, *cell.SubTitles(), this);
}

}  // namespace ZRDisplay
