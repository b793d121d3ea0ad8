/*
 * Spreads records over page columns, either across or downwards in equal shares. Across,
 * PrepareAcrossRow and BeginAcrossRow come before a record and CountRecord after it, which goes
 * sideways and back up by acrossHeight_. BalancePage sets one row count for the columns of a page,
 * while an instance gets its own when its first record on a page is counted. CompleteColumns
 * closes an across row or an instance and must run before anything is placed below.
 */
#include "Print/Grid/CPageColumnFiller.h"

#include <algorithm>

namespace ZRPrint {

CPageColumnFiller::CPageColumnFiller(CPrntColumnContent& content, const CPrntGroups& groups,
                                     const CRowCursor& rows, CRowHeights& heights,
                                     CPageColumnCursor& pageColumn, const CGridFrame& frame,
                                     const CGridRoom& room)
    : run_(content.Run),
      columns_(content.Columns),
      pages_(columns_.PageColumns),
      content_(content),
      groups_(groups),
      rows_(rows),
      heights_(heights),
      pageColumn_(pageColumn),
      frame_(frame),
      room_(room) {}

bool CPageColumnFiller::CountRecord(bool isInPieces) {
  // Nothing can stand beside a record whose beginning is on an earlier page.
  if (pages_.FillsAcross() && content_.GetHeight() > 0) MoveAcross(isInPieces);
  // This must come before the count below, since the instance is without rows only until its first
  // record is counted.
  if (IsInstanceBalanced() && IsInstanceWithoutRows()) BalanceInstance();
  // Without balancing rowsPerColumn_ is 0, which the raised count never equals, so such a column
  // is not ended here.
  return ++rowsInColumn_ == rowsPerColumn_ && !pages_.IsLast();
}

void CPageColumnFiller::CompleteColumns() {
  if (pages_.FillsAcross()) {
    // With three page columns and one record placed, blank rows go into the second and third;
    // MoveAcross then leaves the run in the first one, below the row.
    while (pages_.Current > 0) {
      content_.OutputBlankRow(acrossHeight_);
      MoveAcross(false);
    }
    acrossHeight_ = 0;
  } else if (pages_.PerGroup) {
    if (!IsInstanceWithoutRows()) CompleteInstanceColumns();
    rowsInColumn_ = rowsPerColumn_ = rowsInLongestColumn_ = 0;
  }
  pageColumn_.DrawSeparators();
}

void CPageColumnFiller::PlaceBlankRows(std::int32_t height) {
  if (!pages_.EndTogether()) return content_.OutputBlankRow(height);
  const std::int32_t top = run_.GetY() + frame_.GetPendingTopBorder();
  const std::int32_t rowsOnPage = content_.GetRowsOnPage();
  for (std::int32_t column = 0; column < pages_.Count; ++column) {
    pageColumn_.Select(column);
    if (column > 0) run_.ReturnTo(top);
    content_.OutputBlankRow(height);
  }
  pageColumn_.Select(0);
  // The count is set from its value before the loop, so blank rows count as one row in an
  // instance's page columns, but one for each column when filling across.
  content_.CountRowsOnPageAs(rowsOnPage + pages_.GetAcross());
  pageColumn_.DrawSeparators();
}

// --- filling across --------------------------------------------------------------------------

// Where the rows share the height of the page, the first record finds its share itself.
bool CPageColumnFiller::PrepareAcrossRow() {
  if (!BeginsAcrossRow()) return true;
  acrossHeight_ = 0;
  // Where no page offers more room, a new one would gain nothing.
  if (room_.HasMostRoom()) return true;
  const std::int32_t height = MeasureAcrossRow(rows_.Current(), &CRowHeights::Of);
  const std::int32_t needed = height + frame_.GetPendingTopBorder();
  const std::int32_t room = content_.GetHeightLimit();
  return needed <= room || content_.Divider.IsDividedIn(room, needed);
}

void CPageColumnFiller::BeginAcrossRow() {
  if (!BeginsAcrossRow()) return;
  leastAcrossHeight_ =
      MeasureAcrossRow(rows_.Current(), &CRowHeights::OfContentHere) / columns_.GetTierCount();
  if (!content_.SharesPage()) acrossHeight_ = leastAcrossHeight_;
}

std::int32_t CPageColumnFiller::MeasureAcrossRow(
    std::int32_t first, std::int32_t (CRowHeights::*heightOf)(std::int32_t)) {
  // Each call rebuilds beside_, even one that only foresees. With three page columns and heights
  // of 20, 0, 35 and 25 from row 8 on, the hidden row 9 is passed over, beside_ gets 10 and 11,
  // and the result is 35.
  beside_.clear();
  std::int32_t highest = 0, shown = 0;
  for (std::int32_t row = first; shown < pages_.Count && row < rows_.Count() && rows_.IsRecord(row);
       ++row) {
    const std::int32_t height = (heights_.*heightOf)(row);
    if (height > 0) {
      if (shown++ > 0) beside_.push_back(row);
      highest = std::max(highest, height);
    } else if (shown == 0) {
      break;  // The present record is hidden, so the row begins with the next one.
    }
  }
  return highest;
}

void CPageColumnFiller::MoveAcross(bool endsRow) {
  // The first record may have moved to another page, and have another height there.
  if (pages_.Current == 0) acrossHeight_ = content_.GetTierHeight();
  if (endsRow || pages_.IsLast()) return pageColumn_.Select(0);
  pageColumn_.Select(pages_.Current + 1);
  // The run stands below the record just placed: at 540, with a height of 40 and one tier, the
  // next record begins at 500.
  run_.ReturnTo(run_.GetY() - acrossHeight_ * columns_.GetTierCount());
}

// --- equal page columns ----------------------------------------------------------------------

void CPageColumnFiller::BalancePage() {
  if (pages_.PerGroup || pages_.Count < 2 || pages_.Direction != zrpcdDownAcrossEqual) return;
  const std::int32_t height = content_.FirstHeight;
  const std::int32_t capacity =
      height > 0 ? pages_.Count * (room_.GetRemainingHeight() / height) : 0;
  const bool hasBreaks = std::ranges::any_of(groups_, [](const auto& group) {
    return group->IsOrdinary() &&
           (group->Header->BreaksPageBefore() || group->Footer->BreaksPageAfter());
  });
  std::int32_t count = 0;
  for (std::int32_t row = rows_.GetComingRow(); row < rows_.Count() && count <= capacity; ++row) {
    if (rows_.IsRecord(row) || !hasBreaks) {
      ++count;
    } else if (const auto& section = groups_.SectionOf(rows_[row]); count > 0) {
      if (section.BreaksPageBefore() || section.BreaksPageAfter()) break;
    }
  }
  // Three page columns, 400 of room and rows of 40 give a capacity of 30. Ten coming rows then get
  // (10 + 2) / 3 = 4 for each column and stand as 4, 4 and 2. A count that reaches the capacity
  // fills the page anyway and needs no balancing.
  if (count < capacity) content_.BalanceTo((count + pages_.Count - 1) / pages_.Count);
}

// --- the page columns of an instance ---------------------------------------------------------

// An instance with pages of its own fills one page column after the other, unless the direction
// asks for equal ones.
bool CPageColumnFiller::IsInstanceBalanced() const {
  if (!groups_.PageColumnGroup || pages_.FillsAcross()) return false;
  return pages_.Direction == zrpcdDownAcrossEqual || !groups_.PageColumnGroup->HasPagesOfItsOwn();
}

bool CPageColumnFiller::IsInstanceWithoutRows() const {
  return pages_.PerGroup && rowsInColumn_ == 0 && pages_.Current == 0;
}

// The present record is the instance's first one on this page.
void CPageColumnFiller::BalanceInstance() {
  const std::int32_t moreThanFit = pages_.Count * run_.Layout.GetPageContentHeight();
  const std::int32_t records = rows_.CountRecordsFrom(rows_.Current(), moreThanFit);
  // Rounded up, seven records in three page columns get a share of 3 and stand as 3, 3 and 1.
  rowsPerColumn_ = (records + pages_.Count - 1) / pages_.Count;
}

void CPageColumnFiller::EndColumnOfInstance() {
  rowsInLongestColumn_ = std::max(rowsInLongestColumn_, content_.GetRowsOnPage());
}

void CPageColumnFiller::CompleteInstanceColumns() {
  const std::int32_t height = content_.GetRecordHeight();
  const bool fills = height > 0 && (IsInstanceBalanced() || columns_.Grid.AppendBlankRow);
  // This comes before the blank rows, which must not enter the row count that the page is given at
  // the end.
  EndColumnOfInstance();
  for (;; pageColumn_.Advance(), rowsInColumn_ = 0) {
    for (; fills && pageColumn_.GetHeightBelow() > 0; ++rowsInColumn_) {
      const std::int32_t room = pageColumn_.GetHeightBelow();
      // The last blank row takes all that is left, so no sliver remains: 100 of room and a height
      // of 30 give 30, 30 and 40.
      content_.OutputBlankRow(room < 2 * height ? room : height);
    }
    if (pages_.IsLast()) break;
  }
  // Advance notes the bottom of the other page columns, but the last one is not left through it.
  pageColumn_.NoteBottom(run_.GetY());
  pageColumn_.MoveBelowAll();
  pageColumn_.Select(0);
  run_.NoteContentOnPage();
  content_.CountRowsOnPageAs(rowsInLongestColumn_);
}

}  // namespace ZRPrint
