/*
 * Keeps the row ranges that group headers stand beside in step with the grid's walk over its rows.
 * The constructor lists the ranges once. BeginPass rewinds next_, which runs forward through them,
 * while open_ works as a stack with the innermost range at its back. BeginAt decides whether a
 * range moves to the next page and opens it; EndAt draws its last part and closes it. A break in
 * between needs Interrupt before it and Continue after it.
 */
#include "Print/Grid/CPrntOccupyRanges.h"

#include <algorithm>
#include <cstdlib>
#include <utility>

#include "Print/Grid/CPrntDetailGrid.h"
#include "Reuse/Model/Backwards.h"

namespace ZRPrint {

using Header = CPrntOccupyColumnGroupHeader;

CPrntOccupyRanges::CPrntOccupyRanges(CPrntColumnContent& content, const CPrntGroups& groups,
                                     CRowCursor& rows, CRowHeights& heights)
    : content_(content),
      groups_(groups),
      rows_(rows),
      heights_(heights),
      occupants_(content.Columns.Columns.size()) {
  std::vector<Header*> headers;
  for (const auto& group : groups) {
    auto* const header = headers.emplace_back(dynamic_cast<Header*>(group->Header.get()));
    if (header) header->OccupyColumns(occupants_);
  }
  std::vector<std::optional<std::size_t>> lastOfGroup(headers.size());
  for (const auto& range : content.Columns.Grid.RangeList) {
    // A handler may have hidden the header since the data was prepared.
    if (std::size_t(range.group) >= headers.size() || !headers[range.group]) continue;
    // The entry added below gets the index ranges_.size(), so that index is stored first and the
    // group's former last range comes back. If a group's ranges land at 0 and 3, the second
    // exchange returns 0 and the flag is cleared there.
    if (const auto before = std::exchange(lastOfGroup[range.group], ranges_.size())) {
      ranges_[*before].isLastOfGroup = false;
    }
    ranges_.push_back({headers[range.group], range.record,
                       static_cast<std::int32_t>(range.firstRow),
                       static_cast<std::int32_t>(range.lastRow)});
  }
}

bool CPrntOccupyRanges::IsOccupied(std::size_t column) const {
  return occupants_[column] && occupants_[column]->IsBesideRows();
}

// --- the walk --------------------------------------------------------------------------------

void CPrntOccupyRanges::BeginPass() {
  next_ = 0;
  open_.clear();
}

void CPrntOccupyRanges::BeginAt(std::int32_t row) {
  for (; next_ < ranges_.size() && ranges_[next_].firstRow <= row; ++next_) {
    Range& range = ranges_[next_];
    Header& header = *range.header;
    // Rows without height at the end are cut off, but never the row that is being begun: for rows
    // 4 to 9 with 8 and 9 empty, lastShownRow becomes 7.
    range.lastShownRow = range.lastRow;
    while (range.lastShownRow > row && heights_.Of(range.lastShownRow) <= 0) {
      --range.lastShownRow;
    }
    // GetHeight may measure this header too, so it must come before the MeasureRange that
    // BeginRange relies on.
    const std::int32_t height = header.NeedsRangeHeight() ? GetHeight(next_) : 0;
    const CRowCursor::Placing placing(rows_, header);
    header.MeasureRange(range.instance, row);
    if (!header.Run.IsPageFresh() && MovesOn(next_)) {
      header.ForceNewPage();
      header.MeasureRange(range.instance, row);
    }
    header.BeginRange(height);
    // The range joins open_ only after the possible break, so Interrupt and Continue pass it over
    // until it has begun. The pointer stays valid because ranges_ doesn't grow after the
    // constructor.
    open_.push_back(&range);
    if (CGroupPages* const pages = header.Group.GetPages()) pages->Open(range.instance);
    // MeasureRange has moved the data, so it is put back on the row before anything else uses it.
    rows_.ShowRow(row);
  }
}

std::int32_t CPrntOccupyRanges::GetHeightBesideFirstRow() {
  std::int32_t height = 0;
  for (const Range& range : ranges_) {
    if (range.firstRow > 0) break;
    if (range.header->NoticesMeasuring() || content_.NoticesMeasuring()) continue;
    const std::int32_t rows = GetHeightOfText(range, 0);
    // The headers stand side by side, so the largest need counts and not the sum.
    height = std::max(height, content_.Content.KeepTogether ? rows : range.header->GetTierHeight());
  }
  return height;
}

std::int32_t CPrntOccupyRanges::GetHeightOfText(const Range& range, std::int32_t firstRow) {
  // Whole rows are added until they reach the height of the text. A text of 50 beside rows of 20
  // gives 60, or 50 if only two rows are left, because the text sets the minimum.
  const CRowCursor::Excursion ahead(rows_, firstRow);
  range.header->MeasureRange(range.instance, firstRow);
  const std::int32_t text = range.header->GetTextHeight();
  std::int32_t height = 0;
  for (std::int32_t row = firstRow; row <= range.lastRow && height < text; ++row)
    height += heights_.Of(row);
  return std::max(height, text);
}

std::int32_t CPrntOccupyRanges::GetHeightKeptFrom(std::int32_t firstRow) {
  std::int32_t needed = 0;
  for (std::size_t i = next_; i < ranges_.size() && ranges_[i].firstRow <= firstRow; ++i) {
    const Range& range = ranges_[i];
    const bool keepsAll = range.header->KeepsAllTogether();
    needed = std::max(needed, keepsAll ? GetHeight(i) : GetHeightOfText(range, firstRow));
  }
  return needed;
}

// A text may have become a line longer since it was counted, and its first row must not move on
// now.
bool CPrntOccupyRanges::MovesOn(std::size_t index) {
  Range& range = ranges_[index];
  const std::int32_t room = range.header->GetHeightLimit();
  if (!range.header->Run.Drawing || std::abs(room - range.room) > kToleratedExcess) {
    range.room = room;
    range.movesOn = !FitsPage(index);
  }
  return range.movesOn;
}

bool CPrntOccupyRanges::FitsPage(std::size_t index) {
  const Range& range = ranges_[index];
  Header& header = *range.header;
  if (header.BreaksPageBefore() && range.firstRow > 0) return false;
  // The title has looked for the room of both.
  if (header.Grid.IsAtRowWithTitle() && !header.NoticesMeasuring()) return true;
  if (!content_.HasRoomFor(range.lastShownRow - range.firstRow + 1)) return false;
  if (rows_.IsBelowHeader()) return true;  // That header has looked for the room of both.
  std::int32_t needed = header.GetTierHeight();
  if (header.KeepsAllTogether() && range.firstRow > 0) {
    const auto keepsAll = [](const Range* outer) { return outer->header->KeepsAllTogether(); };
    // An outer range that is kept together has looked for room already.
    if (std::ranges::any_of(open_, keepsAll)) return true;
    needed = range.height;
  }
  const std::int32_t room = header.GetHeightLimit();
  return needed <= room && HoldText(range, room);
}

// A row that doesn't fit goes to the next page whole, unless it is divided where it stands.
bool CPrntOccupyRanges::HoldText(const Range& range, std::int32_t room) {
  // Each row takes its height off both the text and the room. If both of two rows of 20 may begin
  // there, a text of 50 in a room of 55 has 10 missing and 15 left, so it holds; a room of 45
  // leaves only 5, so it doesn't.
  std::int32_t missing = range.header->GetTextHeight();
  for (std::int32_t row = range.firstRow; row <= range.lastShownRow && missing > 0; ++row) {
    const std::int32_t height = heights_.Of(row);
    if (!content_.Divider.MayBeginIn(room, height)) return false;
    room -= std::min(height, room);
    missing -= height;
  }
  return missing <= room;
}

// Each range, those inside too, is as high as its header at least.
std::int32_t CPrntOccupyRanges::GetHeight(std::size_t index) {
  Range& range = ranges_[index];
  if (range.height >= 0) return range.height;
  std::int64_t height = 0;
  std::size_t inner = index + 1;
  for (std::int32_t row = range.firstRow; row <= range.lastRow; ++row) {
    while (inner < ranges_.size() && ranges_[inner].firstRow < row) ++inner;
    // An inner range counts as one block, and the walk resumes after its last row. With rows of
    // 10, a range over rows 2 to 6 and an inner one over 3 and 4 whose header needs 30 give 10 +
    // 30 + 20 = 60.
    if (inner < ranges_.size() && ranges_[inner].firstRow == row) {
      height += GetHeight(inner);
      row = ranges_[inner].lastRow;
    } else {
      height += heights_.Of(row);
    }
  }
  const CRowCursor::Excursion ahead(rows_, range.firstRow);
  range.header->MeasureRange(range.instance, range.firstRow);
  // The sum runs in 64 bits and is capped at half the 32-bit maximum, which leaves some space for
  // further additions.
  range.height = static_cast<std::int32_t>(std::max<std::int64_t>(
      std::min<std::int64_t>(height, INT32_MAX / 2), range.header->GetTierHeight()));
  return range.height;
}

bool CPrntOccupyRanges::HidesRow(std::int32_t row) const {
  return std::ranges::any_of(open_, [=](const Range* range) { return row > range->lastShownRow; });
}

// A footer that waits for the end of the page doesn't stand below the records yet.
std::int32_t CPrntOccupyRanges::GetGrowingRow(const Range& range) const {
  std::int32_t row = range.lastShownRow;
  while (row > range.firstRow && !rows_.IsRecord(row) && groups_.WaitsForEndOfPage(rows_, row))
    --row;
  return row;
}

std::int32_t CPrntOccupyRanges::GetHeightOfRow(std::int32_t row) const {
  std::int32_t height = 0;
  for (const Range* const range : open_) {
    if (GetGrowingRow(*range) == row) height = std::max(height, range->header->GetHeightToCome());
  }
  return height;
}

// A header that repeats shows on each page what that has room for.
bool CPrntOccupyRanges::GoesOnBelow(std::int32_t row) const {
  return std::ranges::any_of(open_, [&](const Range* range) {
    return !range->header->Repeats() && GetGrowingRow(*range) == row &&
           range->header->GetHeightToCome() > content_.Columns.RowLineWidth();
  });
}

bool CPrntOccupyRanges::EndAt(std::int32_t row) {
  bool breaks = false;
  // Inner ranges end no later than the outer ones, so it is enough to look at the back of open_
  // until a range goes on past the row.
  for (; !open_.empty() && open_.back()->lastRow <= row; open_.pop_back()) {
    Header& header = *open_.back()->header;
    header.DrawPart(Header::Part::Last);
    breaks |= header.BreaksPageAfter() && !open_.back()->isLastOfGroup;
  }
  return breaks;
}

// --- breaks ----------------------------------------------------------------------------------

void CPrntOccupyRanges::Interrupt(std::int32_t comingRow) {
  for (const Range* const range : ZRReuse::Backwards(open_)) {
    // Hidden rows at the end don't count: with lastShownRow 7 and lastRow 9, a break before row 8
    // draws the last part although the range is still open.
    const bool isComplete = range->lastShownRow < comingRow;
    range->header->DrawPart(isComplete ? Header::Part::Last : Header::Part::ToBeContinued);
  }
}

void CPrntOccupyRanges::Continue(std::size_t innerGroup) {
  for (const Range* const range : open_) {
    // Group numbers rise from the outside in, so a smaller index means a range around innerGroup.
    // The default SIZE_MAX lets each open range go on.
    if (range->header->Group.Index < innerGroup) range->header->ContinueRange();
  }
}

}  // namespace ZRPrint
