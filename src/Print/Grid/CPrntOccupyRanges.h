// The ranges of rows that group headers stand beside, while the detail grid walks over its rows.
//
// Ranges of inner groups lie within those of outer ones. A range is open from its first row until
// its last one is placed.
#pragma once

#include <vector>

#include "Print/Grid/CRowHeights.h"
#include "Print/Grid/Sections/CPrntOccupyColumnGroupHeader.h"

namespace ZRPrint {

class CPrntOccupyRanges {
 public:
  CPrntOccupyRanges(CPrntColumnContent& content, const CPrntGroups& groups, CRowCursor& rows,
                    CRowHeights& heights);

  bool IsEmpty() const { return ranges_.empty(); }
  bool IsAnyOpen() const { return !open_.empty(); }
  // The first answers whether a header ever takes the column, the second whether it does so beside
  // the row that is being placed.
  bool HasOccupant(std::size_t column) const { return occupants_[column]; }
  bool IsOccupied(std::size_t column) const;
  // Calls use(part) for each stretch of the part's columns that no header stands in beside the row.
  template <class Use>
  void ForEachFreeStretch(const ColumnPart& part, const Use& use) const {
    for (ColumnPart free = part; free.first <= part.last; free.first = free.last + 1) {
      free.last = free.first;
      if (IsOccupied(free.first)) continue;
      while (free.last < part.last && !IsOccupied(free.last + 1)) ++free.last;
      use(free);
    }
  }

  // --- the walk --------------------------------------------------------------------------------

  void BeginPass();
  // Answers how much room the names need that begin beside the grid's first row.
  std::int32_t GetHeightBesideFirstRow();
  // Answers how high the page must be for the ranges that begin with the row, or 0 without any.
  std::int32_t GetHeightKeptFrom(std::int32_t row);
  // Opens the ranges that begin with the row, after a break if the next page holds them better.
  void BeginAt(std::int32_t row);
  // Rows without height at the end of a range are left out.
  bool HidesRow(std::int32_t row) const;
  // Answers how high the row must be at least, for the headers whose ranges end with it.
  std::int32_t GetHeightOfRow(std::int32_t row) const;
  // Answers whether one of those headers goes on on another page, although the row has ended.
  bool GoesOnBelow(std::int32_t row) const;
  // Draws and closes the ranges that end with the row. Answers true if one of them wants a break.
  bool EndAt(std::int32_t row);

  // --- breaks ----------------------------------------------------------------------------------

  // Draws the parts of the open ranges that stand before a break.
  void Interrupt(std::int32_t comingRow);
  // Lets the open ranges go on from here; with a group given, only those of the groups around it.
  void Continue(std::size_t innerGroup = SIZE_MAX);

 private:
  struct Range {
    CPrntOccupyColumnGroupHeader* header;
    std::int32_t instance, firstRow, lastRow;
    bool isLastOfGroup = true;
    std::int32_t lastShownRow = -1;  // The rows after it take no room.
    std::int32_t height = -1;        // It is -1 until it is needed.
    // It was counted on the page after the one where its first row came, which had that room left.
    bool movesOn = false;
    std::int32_t room = 0;
  };

  // The drawing pass relies on what was counted, unless the range comes in another place.
  bool MovesOn(std::size_t index);
  bool FitsPage(std::size_t index);
  // Answers how high the rows are, from that one on, which hold the text of the header beside them.
  std::int32_t GetHeightOfText(const Range& range, std::int32_t firstRow);
  // Answers whether the rows that have that room hold the text of the header beside them.
  bool HoldText(const Range& range, std::int32_t room);
  // Answers the row that grows with the header.
  std::int32_t GetGrowingRow(const Range& range) const;
  std::int32_t GetHeight(std::size_t index);

  CPrntColumnContent& content_;
  const CPrntGroups& groups_;
  CRowCursor& rows_;
  CRowHeights& heights_;
  // Each column has the header that occupies it, or null.
  std::vector<CPrntOccupyColumnGroupHeader*> occupants_;
  std::vector<Range> ranges_;       // They are in the order of their first rows.
  std::vector<const Range*> open_;  // The outermost comes first.
  std::size_t next_ = 0;
};

}  // namespace ZRPrint
