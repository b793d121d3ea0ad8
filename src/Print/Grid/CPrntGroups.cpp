#include "Print/Grid/CPrntGroups.h"

#include <algorithm>

#include "Print/Grid/CPrntDetailGrid.h"

namespace ZRPrint {

using ZRDefine::DetailRowKind;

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
  if (row.kind == DetailRowKind::GroupHeader) return *group.Header;
  return *group.Footer;
}

bool CPrntGroups::BeginsPage(const ZRDefine::DetailRowEntry& row) const {
  return row.kind != DetailRowKind::Content &&
         (SectionOf(row).BreaksPageBefore() || groups_[row.group]->IsFullOnPage());
}

bool CPrntGroups::NextRowBreaksPage(const CRowCursor& rows) const {
  std::int32_t next = rows.Current() + 1;
  const auto isRepeatedFooter = [&] {
    return rows[next].kind == DetailRowKind::GroupFooter && SectionOf(rows[next]).RepeatOnPage;
  };
  while (next < rows.Count() && isRepeatedFooter()) ++next;
  return next < rows.Count() && !rows.IsRecord(next) && SectionOf(rows[next]).BreaksPageBefore();
}

bool CPrntGroups::EndsPage(const CRowCursor& rows) const {
  const std::int32_t row = rows.Current();
  if (RepeatedFooters.empty() || row < 0 || rows[row].kind != DetailRowKind::GroupFooter) {
    return false;
  }
  const auto outermost = static_cast<std::int32_t>(RepeatedFooters.front()->Group.Index);
  return rows.GetLastFooterFrom(row) + 1 < rows.Count() && rows[row].group <= outermost;
}

bool CPrntGroups::WaitsForEndOfPage(const CRowCursor& rows, std::int32_t row) const {
  if (rows[row].kind != DetailRowKind::GroupFooter || !SectionOf(rows[row]).RepeatOnPage)
    return false;
  const std::int32_t last = rows.GetLastFooterFrom(row);
  while (++row <= last) {
    const CPrntGroupSection& footer = SectionOf(rows[row]);
    if (!footer.RepeatOnPage && footer.GetDesignHeight() > 0) return false;
  }
  const std::int32_t next = last + 1;
  if (next == rows.Count()) return true;
  if (rows[last].group <= static_cast<std::int32_t>(RepeatedFooters.front()->Group.Index)) {
    return true;
  }
  return BeginsPage(rows[next]);
}

bool CPrntGroups::IsEndOfGrid(const CRowCursor& rows) const {
  for (std::int32_t row = rows.Current() + 1; row < rows.Count(); ++row) {
    if (rows[row].kind != DetailRowKind::GroupFooter || !SectionOf(rows[row]).RepeatOnPage)
      return false;
  }
  return true;
}

std::int32_t CPrntGroups::GetHeightBelow(const CPrntGroup& group, const CRowCursor& rows) const {
  const std::int32_t outermost = rows[rows.GetLastFooterFrom(rows.Current())].group;
  return GetFootersHeight(std::max(outermost, 0), group.Index);
}

std::int32_t CPrntGroups::GetFootersHeight(std::size_t first, std::size_t end) const {
  std::int32_t height = 0;
  for (std::size_t i = first; i < end; ++i) {
    const CPrntGroupFooter& footer = *groups_[i]->Footer;
    if (!groups_[i]->IsPageGroup && !footer.RepeatOnPage) height += footer.GetDesignHeight();
  }
  return height;
}

}  // namespace ZRPrint
