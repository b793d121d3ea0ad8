/*
 * Settles on construction where the column titles may repeat, and afterwards reads that back from
 * title_.RepeatStyle. All printing ends in PrintAbove, which notes in bottom_ where the titles
 * ended. BeginFrame must clear it for each new frame, or the same height on the next page would
 * pass for titles that already stand there.
 */
#include "Print/Grid/CTitlePlacer.h"

#include <algorithm>

#include "Reuse/Messages/CZRException.h"
#include "user_texts.h"

namespace ZRPrint {

CTitlePlacer::CTitlePlacer(CPrntColumnTitle& title, const CPrntGroups& groups,
                           const CRowCursor& rows, CPageColumnCursor& pageColumn,
                           const CGridRoom& room)
    : run_(title.Run),
      columns_(title.Columns),
      title_(title),
      groups_(groups),
      rows_(rows),
      pageColumn_(pageColumn),
      room_(room) {
  SettleRepeatStyle();
}

void CTitlePlacer::SettleRepeatStyle() {
  const CPageColumns& pages = columns_.PageColumns;
  std::int32_t& style = title_.RepeatStyle;
  if (pages.PerGroup) style = zrrsOnGroupHeader | zrrsOnPage;
  // Where all page columns begin with the page, so do their titles.
  if ((pages.FillsAcross() || pages.Count == 1) && title_.Repeats(zrrsOnPageColumn)) {
    style = (style & ~zrrsOnPageColumn) | zrrsOnPage;
  }
  // In a cell export the layout decides about repeats on pages: it keeps them, keeps only those at
  // group headers, or drops all. With zrrsNone the titles still stand once, as StandFirst then
  // answers true.
  if (run_.Cells && pages.Count == 1 && title_.Repeats(zrrsOnPage)) {
    const TitleRepeats repeats = run_.Cells->Layout().Titles;
    const bool doGroupsHaveTitles =
        repeats == TitleRepeats::AboveGroups && title_.Repeats(zrrsOnGroupHeader);
    if (doGroupsHaveTitles) {
      style = zrrsOnGroupHeader;
    } else if (repeats != TitleRepeats::Everywhere) {
      style = zrrsNone;
    }
  }
  if (!title_.Repeats(zrrsOnGroupHeader)) return;

  // Titles with no header to follow would find no place. all_of is true for an empty range, so a
  // grid without groups loses the flag and begins with its titles.
  if (CPrntGroupHeader* const header = FindHeaderToFollow()) {
    header->TitleFollows = true;
  } else if (columns_.IsPlainList || std::ranges::all_of(groups_, &CPrntGroup::OccupiesColumns)) {
    style &= ~zrrsOnGroupHeader;
  }
}

CPrntGroupHeader* CTitlePlacer::FindHeaderToFollow() const {
  if (groups_.PageColumnGroup) return groups_.PageColumnGroup->Header.get();
  CPrntGroupHeader* innermost = nullptr;
  // Each match replaces the one before, so the last ordinary group with a shown header wins.
  for (const auto& group : groups_) {
    if (group->IsOrdinary() && group->Header->IsShown()) innermost = group->Header.get();
  }
  if (innermost) return innermost;
  const auto ofPages = std::ranges::find_if(groups_.PageGroupHeaders, &CPrntGroupHeader::IsShown);
  return ofPages == groups_.PageGroupHeaders.end() ? nullptr : *ofPages;
}

bool CTitlePlacer::StandFirst() const {
  if (!title_.Repeats(zrrsOnGroupHeader)) return true;
  const CPrntGroup* const group = groups_.PageColumnGroup;
  return group && !group->Header->IsShown() && !group->Footer->RepeatOnPage &&
         !group->Footer->BreaksPageAfter();
}

// Titles that follow a header may stand at the top of a page only above that header's records.
bool CTitlePlacer::AreDueOnPage() const {
  if (!title_.Repeats(zrrsOnPage)) return false;
  if (!title_.Repeats(zrrsOnGroupHeader)) return true;
  bool followRepeatedHeader = false;
  // The last ordinary group alone decides; a repeated header further out does not count.
  for (const auto& group : groups_) {
    if (group->IsOrdinary()) followRepeatedHeader = group->Header->RepeatOnPage;
  }
  return !followRepeatedHeader && (rows_.Current() < 0 || rows_.IsRecord(rows_.Current()));
}

void CTitlePlacer::PrintAboveRecords() {
  const CPageColumns& pages = columns_.PageColumns;
  if (!pages.FillsAcross() || pages.PerGroup) return Print();
  PrintAbove(rows_.CountRecordsFrom(rows_.GetComingRow(), pages.Count));
}

void CTitlePlacer::Repeat() {
  // The title itself has asked for this page, and is about to stand on it.
  if (title_.GetState() != CPrntSectionRoot::State::Idle) return;
  // An exact fit is refused too, since it leaves no height for a row below.
  if (title_.IsVisible() && title_.GetHeight() >= room_.GetRemainingHeight()) {
    throw ZRReuse::CZRException(TextId::PageTooSmall);
  }
  Print();
}

void CTitlePlacer::PrintAbove(std::int32_t pageColumns) {
  if (bottom_ == run_.GetY()) return;  // A break has repeated them just now.
  title_.Generate();
  bottom_ = run_.GetY();
  if (!columns_.PageColumns.EndTogether() || !title_.IsShown()) return;
  // These copies reuse what Generate has prepared. With a bottom of 120 and a height of 20, each
  // starts at 100.
  for (std::int32_t column = 1; column < pageColumns; ++column) {
    pageColumn_.Select(column);
    run_.ReturnTo(*bottom_ - title_.GetHeight());
    title_.PlaceWhole();
  }
  pageColumn_.Select(0);
  pageColumn_.SetTop(run_.GetY());
}

}  // namespace ZRPrint
