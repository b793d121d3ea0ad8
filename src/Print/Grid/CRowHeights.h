// Tells how high rows of the detail grid will be, before they are placed.
//
// Every answer is kept, so that all passes plan with the same heights.
#pragma once

#include <vector>

#include "Print/Grid/CPrntGroups.h"
#include "Print/Grid/CRowCursor.h"
#include "Print/Grid/Sections/CPrntColumnContent.h"

namespace ZRPrint {

class CRowHeights {
 public:
  CRowHeights(CRowCursor& rows, CPrntColumnContent& content, const CPrntGroups& groups)
      : rows_(rows), content_(content), groups_(groups) {}

  // The height includes all tiers of a wrapped row, but not the grid's top border.
  std::int32_t Of(std::int32_t row);
  // Answers the height for who only plans ahead. A row that would notice the measuring counts as it
  // was designed.
  std::int32_t Foresee(std::int32_t row);
  // Answers whether the heights of all rows up to that one are foreseen exactly.
  bool ForeseesRowsTo(std::int32_t last) const;
  // Answers the height of the row below the present one. That is measured if it can grow or shrink,
  // or if a handler gives the rows their heights, and else foreseen.
  std::int32_t OfNext();
  // Answers what the content of a record needs that is about to be placed at the present height.
  // Content that goes on over pages has another height here than where it was first measured.
  std::int32_t OfContentHere(std::int32_t row);
  // Notes what a record needed that was divided beside others, after their pages had other room
  // than was foreseen.
  void SettleContentHere(std::int32_t row, std::int32_t height);

 private:
  static constexpr std::int32_t kUnknown = -1;
  CPrntDetailChildSectionBase& SectionOf(std::int32_t row) const;
  std::int32_t GetDesigned(std::int32_t row) const;
  std::int32_t OfContent(std::int32_t row);
  std::int32_t Measure(CPrntDetailChildSectionBase& section, std::int32_t row,
                       std::vector<std::int32_t>& known);

  CRowCursor& rows_;
  CPrntColumnContent& content_;
  const CPrntGroups& groups_;
  // Both stay empty until a row needs them.
  std::vector<std::int32_t> heights_, heightsInPlace_;
};

}  // namespace ZRPrint
