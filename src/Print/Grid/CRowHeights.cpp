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
  return Measure(section, row, heights_);
}

std::int32_t CRowHeights::OfRecordHere(std::int32_t row) {
  return content_.DependsOnPosition() ? Measure(content_, row, heightsInPlace_) : Of(row);
}

std::int32_t CRowHeights::Measure(CPrntDetailChildSectionBase& section, std::int32_t row,
                                  std::vector<std::int32_t>& known) {
  known.resize(rows_.Count(), kUnknown);
  if (known[row] == kUnknown) {
    const CRowCursor::Excursion ahead(rows_, row);
    known[row] = section.GetHeightAhead();
  }
  return known[row];
}

}  // namespace ZRPrint
