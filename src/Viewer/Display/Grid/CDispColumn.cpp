#include "Viewer/Display/Grid/CDispColumn.h"

#include "Viewer/Display/Tree/CDisplayHelper.h"

namespace ZRDisplay {

CDispColumn::CDispColumn(CDisplayHelper& helper, ZRDefine::CZRColumn& column)
    : Definition(&column),
      ContentCell(helper, *column.ContentCell()),
      DesignWidth(std::max(helper.Report->UnitToPixels(column.Width), 0)),
      Width(DesignWidth) {}

CDispColumnTitleCell::Cells CDispColumnTitleCell::CreateCells(
    CDisplayHelper& helper, const ZRDefine::CZRColumnTitleCells& cells,
    CDispColumnTitleCell* parent) {
  Cells created;
  for (const auto& definition : cells) {
    auto cell = std::make_unique<CDispColumnTitleCell>(helper, *definition, parent);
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
      DesignHeight(std::max(helper.Report->UnitToPixels(cell.Height), 0)),
      Visible(cell.Visible()) {
  if (cell.GroupTitle()) SubTitles = CreateCells(helper, *cell.SubTitles(), this);
}

}  // namespace ZRDisplay
