#include "Print/Grid/CPrntGroups.h"

#include "Print/Grid/CPrntDetailGrid.h"

namespace ZRPrint {

CPrntGroups::CPrntGroups(CPrntDetailGrid& grid) {
  for (const auto& definition : *grid.Definition->Groups) {
    groups_.push_back(std::make_unique<CPrntGroup>(grid, *definition, groups_.size()));
    const CPrntGroup& group = *groups_.back();
    CPrntGroupHeader& header = *group.Header;
    CPrntGroupFooter& footer = *group.Footer;
    if (group.IsPageGroup) {
      if (grid.Columns.IsPlainList) continue;
      PageGroupHeaders.push_back(&header);
      PageGroupFooters.push_back(&footer);
      continue;
    }
    if (header.RepeatOnPage && header.IsVisible() && !group.OccupiesColumns) {
      RepeatedHeaders.push_back(&header);
    }
    if (footer.RepeatOnPage && footer.IsVisible()) RepeatedFooters.push_back(&footer);
    if (group.IsOrdinary() && grid.Columns.PageColumns.PerGroup) PageColumnGroup = &group;
  }
}

CPrntGroupSection& CPrntGroups::SectionOf(const ZRDefine::DetailRowEntry& row) const {
  const CPrntGroup& group = *groups_[row.group];
  if (row.kind == ZRDefine::DetailRowKind::GroupHeader) return *group.Header;
  return *group.Footer;
}

bool CPrntGroups::NextRowBreaksPage(const CRowCursor& rows) const {
  const std::int32_t next = rows.Current() + 1;
  return !rows.IsLast() && !rows.IsRecord(next) && SectionOf(rows[next]).BreaksPageBefore();
}

std::int32_t CPrntGroups::GetLastFootersHeight(const CPrntGroup* inner) const {
  std::int32_t height = 0;
  for (const auto& group : groups_) {
    if (group.get() == inner) break;
    const CPrntGroupFooter& footer = *group->Footer;
    if (!group->IsPageGroup && !footer.RepeatOnPage) height += footer.GetDesignHeight();
  }
  return height;
}

}  // namespace ZRPrint
