/*
 * Places again, at the top and bottom of a page or page column, what has to reappear there. The
 * methods for the top place titles and headers, and those for the footers take what CGridRoom
 * still holds for them. Placing the headers of page groups also reserves their footers, and using
 * up that reservation is what ends the instance. Page groups are formed while counting and only
 * looked up while drawing, so both passes must open them in the same order.
 */
#include "Print/Grid/CRepeatedSections.h"

namespace ZRPrint {

using ZRDefine::DetailRowKind;

CRepeatedSections::CRepeatedSections(const CPrntColumns& columns, const CPrntGroups& groups,
                                     CRowCursor& rows, CPrntOccupyRanges& ranges, CGridRoom& room,
                                     CTitlePlacer& titles)
    : run_(columns.Run),
      columns_(columns),
      groups_(groups),
      rows_(rows),
      ranges_(ranges),
      room_(room),
      titles_(titles) {}

void CRepeatedSections::BeginPass() {
  pageInstance_ = -1;
  if (run_.Drawing) return;
  const CRowCursor::Hold hold(rows_);
  for (auto* const footer : groups_.PageGroupFooters) footer->AskBeforeFirstPage();
  for (auto* const footer : groups_.RepeatedFooters) footer->AskBeforeFirstPage();
}

void CRepeatedSections::OutputTopOfPageColumn() {
  if (columns_.PageColumns.Count == 1 || columns_.PageColumns.EndTogether()) return;
  const bool hasTitle = titles_.AreDueOnPageColumn();
  if (hasTitle && titles_.StandBeforeHeaders()) titles_.Repeat();
  OutputPageGroupHeaders();
  if (hasTitle && !titles_.StandBeforeHeaders()) titles_.Repeat();
}

void CRepeatedSections::OutputTopOfPage() {
  const bool hasTitle = HasMoreRows() && titles_.AreDueOnPage();
  const bool isTitleLast = hasTitle && !titles_.StandBeforeHeaders();
  if (hasTitle && !isTitleLast) titles_.Repeat();
  OutputPageGroupHeaders();
  OutputRepeatedHeaders(isTitleLast);
  if (isTitleLast) titles_.Repeat();
}

// Blank rows count as well.
bool CRepeatedSections::HasMoreRows() const {
  return rows_.GetComingRow() < rows_.Count() || columns_.AppendsBlankRows();
}

// --- page groups -----------------------------------------------------------------------------

void CRepeatedSections::OutputPageGroupHeaders() {
  // Footers that are still due mean that the present instance hasn't ended, so a repeated call
  // places nothing and leaves the instance number alone.
  if (room_.ArePageGroupFootersDue() || groups_.PageGroupHeaders.empty()) return;
  room_.ReservePageGroupFooters();
  // The page groups share this number, which goes from -1 to 0 with the first instance. Drawing
  // finds the instance by it, so it must rise just as it did in counting.
  ++pageInstance_;
  for (CPrntGroupHeader* const header : groups_.PageGroupHeaders) {
    const CRowCursor::Excursion excursion(rows_, rows_.Current());
    if (run_.Drawing) {
      rows_.ShowInstance(header->Group.Index, pageInstance_);
    } else {
      header->Group.Definition->_BeginOneGroup();
    }
    header->OutputRepeated();
    if (header->TitleFollows) titles_.Repeat();
  }
}

void CRepeatedSections::AddRecordToPageGroups() {
  // Adding the records again while drawing would count them twice in the summaries.
  if (run_.Drawing) return;
  for (const auto* const header : groups_.PageGroupHeaders) {
    header->Group.Definition->_ProcessGroupRecord();
  }
}

void CRepeatedSections::OutputPageGroupFooters() {
  while (CPrntGroupFooter* const footer = room_.TakePageGroupFooter()) {
    const CRowCursor::Excursion excursion(rows_, rows_.Current());
    if (run_.Drawing) {
      rows_.ShowInstance(footer->Group.Index, pageInstance_, DetailRowKind::GroupFooter);
    } else {
      footer->Group.Definition->_EndOneGroup();
    }
    footer->OutputRepeated();
  }
}

void CRepeatedSections::OutputPageGroupFootersInside(const CPrntGroup& group) {
  const std::size_t next = group.Index + 1;
  if (next < groups_.size() && groups_[next].IsPageGroup) OutputPageGroupFooters();
}

// --- instances that go on over a break -------------------------------------------------------

void CRepeatedSections::OutputRepeatedHeaders(bool areAboveTitle) {
  if (!HasMoreRows() || rows_.Current() < 0) return;
  // An instance has ended with the page before if that has shown its footer already.
  std::int32_t coming = rows_.Current();
  while (coming < rows_.Count() && rows_[coming].kind == DetailRowKind::GroupFooter &&
         groups_[rows_[coming].group].Footer->IsShownBefore(coming)) {
    ++coming;
  }
  const auto& row = rows_[coming < rows_.Count() ? coming : rows_.Current()];
  for (CPrntGroupHeader* const header : groups_.RepeatedHeaders) {
    const CPrntGroup& group = header->Group;
    const auto index = static_cast<std::int32_t>(group.Index);
    // A record counts as inside all groups. Before a header or footer row of group 2 only groups 0
    // and 1 go on for certain; a header of group 2 is about to be placed itself and must not be
    // repeated.
    const bool isInside = row.kind == DetailRowKind::Content || index < row.group;
    const bool isOwnFooter =
        row.kind == DetailRowKind::GroupFooter && index == row.group && group.Footer->IsShown();
    if (!isInside && !isOwnFooter) continue;
    // Ranges of the groups around this one stand beside its header, so they go on before it is
    // placed. This is left out while the titles are still to come below.
    if (!areAboveTitle && !header->TitleFollows) ranges_.Continue(group.Index);
    group.Definition->MoveToCurrentRecord();
    header->OutputRepeated();
    if (header->TitleFollows && row.kind == DetailRowKind::Content) titles_.Repeat();
  }
}

bool CRepeatedSections::EndsPage(const CPrntGroupFooter& footer) const {
  const auto& row = rows_[rows_.Current()];
  // If the present row is a footer of group 1, the footer of group 0 is repeated, while that of
  // group 1 needs WaitsForEndOfPage. A header row includes its own group, since that instance has
  // just begun.
  const auto group = static_cast<std::int32_t>(footer.Group.Index);
  if (row.kind == DetailRowKind::GroupHeader) return group <= row.group;
  return row.kind == DetailRowKind::Content || group < row.group || footer.WaitsForEndOfPage();
}

void CRepeatedSections::OutputRepeatedFooters() {
  if (rows_.Current() < 0) return;
  while (CPrntGroupFooter* const footer = room_.TakeRepeatedFooter()) {
    if (!EndsPage(*footer)) continue;
    const CRowCursor::Excursion excursion(rows_, rows_.Current());
    auto& group = *footer->Group.Definition;
    group.MoveToCurrentRecord();
    if (auto* const instances = group._Dataset()) {
      rows_.ShowInstance(footer->Group.Index, instances->RecordNo(), DetailRowKind::GroupFooter);
    }
    footer->OutputRepeated();
  }
  // A present row that already stands here in part may continue on the next page, so the footers
  // after it can't be marked yet.
  if (rows_.IsPlacedInPart()) return;
  // These instances end with the page, though their footers' rows are still to come.
  for (std::int32_t row = rows_.Current() + 1; row < rows_.Count(); ++row) {
    if (rows_[row].kind != DetailRowKind::GroupFooter) break;
    CPrntGroupFooter& footer = *groups_[rows_[row].group].Footer;
    // The first footer that doesn't repeat ends the search. OutputRepeatedHeaders later skips the
    // marked rows to find out which instances go on.
    if (!footer.RepeatOnPage) break;
    footer.NoteShownBefore(row);
  }
}

}  // namespace ZRPrint
