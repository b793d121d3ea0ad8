#include "Print/Grid/CRowHeights.h"

#include <algorithm>

namespace ZRPrint {

std::int32_t CRowHeights::Of(std::int32_t row) {
  const bool isRecord = rows_.IsRecord(row);
  if (isRecord && content_.SharesPage()) return std::max(content_.GetNeededHeight(), 1);
  CPrntDetailChildSectionBase& section = isRecord
                                             ? static_cast<CPrntDetailChildSectionBase&>(content_)
                                             : groups_.SectionOf(rows_[row]);
  if (section.HasFixedHeight()) return section.GetHeightAhead();
  heights_.resize(rows_.Count(), kUnknown);
  if (heights_[row] == kUnknown) {
    const CRowCursor::Excursion ahead(rows_, row);
    heights_[row] = section.GetHeightAhead();
  }
  return heights_[row];
}

}  // namespace ZRPrint
