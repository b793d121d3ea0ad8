// The ranges of rows that group headers stand beside, while the detail grid walks over its rows.
//
// Ranges of inner groups lie within those of outer ones. A range is open from its first row until
// its last one is placed.
#pragma once

#include <vector>

#include "Print/Grid/CPrntOccupyColumnGroupHeader.h"

namespace ZRPrint {

class CPrntOccupyRanges {
 public:
  explicit CPrntOccupyRanges(CPrntDetailGrid& grid);  // which has its groups

  bool IsEmpty() const { return ranges_.empty(); }
  bool IsAnyOpen() const { return !open_.empty(); }
  bool HasOccupant(std::size_t column) const { return occupants_[column]; }
  bool IsOccupied(std::size_t column) const;  // beside the row that is being placed

  // --- the walk --------------------------------------------------------------------------------

  void BeginPass();
  void BeginAt(std::int32_t row);         // a range that the next page holds better begins there
  bool HidesRow(std::int32_t row) const;  // it takes no room, at the end of a range
  std::int32_t GetHeightOfRow(std::int32_t row) const;  // that the headers need it to have
  void EndAt(std::int32_t row);

  // Page breaks show the ranges in parts. Headers that repeat stand beside those around them.
  void Interrupt(std::int32_t comingRow);
  void Continue(std::size_t innerGroup = SIZE_MAX);

 private:
  struct Range {
    CPrntOccupyColumnGroupHeader* header;
    std::int32_t instance, firstRow, lastRow;
    bool isLast = true;              // of its group
    std::int32_t lastShownRow = -1;  // without those that take no room
    std::int32_t height = -1;        // of all of it; measured at the first need
  };

  bool FitsPage(std::size_t index);
  std::int32_t GetHeight(std::size_t index);

  CPrntDetailGrid& grid_;
  std::vector<CPrntOccupyColumnGroupHeader*> occupants_;  // of each column, or null
  std::vector<Range> ranges_;                             // by their first rows
  std::vector<const Range*> open_;                        // the outermost first
  std::size_t next_ = 0;
};

}  // namespace ZRPrint
