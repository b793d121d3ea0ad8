// Tells how high rows of the detail grid will be, before they are placed.
//
// Every answer is kept, so that all passes plan with the same heights.
//
// Measuring a row asks its handlers and runs its sub-reports, and these may count the rows. So
// three questions differ in what they do with a row that has any:
//
//   Of        measures it, for the caller keeps it together with what it places now.
//   OfNext    measures it only if its height may differ from the designed one.
//   Foresee   answers the designed height, for the caller only plans ahead.
//
// While pages are drawn, none of them measures such a row anew.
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

  // Heights include all tiers of a wrapped row, but not the grid's top border.
  std::int32_t Of(std::int32_t row);
  std::int32_t OfNext();  // It answers for the row below the present one.
  std::int32_t Foresee(std::int32_t row);
  // Answers whether the heights of all rows up to that one are foreseen exactly.
  bool ForeseesRowsTo(std::int32_t last) const;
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
