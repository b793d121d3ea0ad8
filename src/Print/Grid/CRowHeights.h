// Tells how high rows of the detail grid will be, before they are placed.
//
// A row is measured at most once for this, so that every pass plans with the same height.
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

 private:
  static constexpr std::int32_t kUnknown = -1;

  CRowCursor& rows_;
  CPrntColumnContent& content_;
  const CPrntGroups& groups_;
  std::vector<std::int32_t> heights_;  // It stays empty while all rows have fixed heights.
};

}  // namespace ZRPrint
