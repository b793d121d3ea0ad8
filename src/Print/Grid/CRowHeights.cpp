#include "Print/Grid/CRowHeights.h"

#include <algorithm>

namespace ZRPrint {

// While pages are drawn, a handler that hides what it has seen before would hide the row in its
// place.
std::int32_t CRowHeights::Of(std::int32_t row) {
  const bool isKnown = !heights_.empty() && heights_[row] != kUnknown;
  if (content_.Run.Drawing && !isKnown && SectionOf(row).NoticesMeasuring())
    return GetDesigned(row);
  if (!rows_.IsRecord(row) || !content_.SharesPage()) return OfContent(row);
  const std::int32_t share = std::max(content_.GetNeededHeight(), 1);
  if (!content_.MayOutgrow(share)) return share;
  const std::int32_t height = OfContent(row);
  return height > 0 ? std::max(share, height) : 0;  // A hidden record takes no share.
}

std::int32_t CRowHeights::Foresee(std::int32_t row) {
  return SectionOf(row).NoticesMeasuring() ? GetDesigned(row) : Of(row);
}

// A handler may have hidden the section, so its present height says nothing.
std::int32_t CRowHeights::GetDesigned(std::int32_t row) const {
  const CPrntDetailChildSectionBase& section = SectionOf(row);
  return section.IsVisibleAtFirst ? section.FirstHeight * section.GetTierCount() : 0;
}

bool CRowHeights::ForeseesRowsTo(std::int32_t last) const {
  for (std::int32_t row = 0; row <= last && row < rows_.Count(); ++row)
    if (SectionOf(row).NoticesMeasuring()) return false;
  return true;
}

// The drawing pass finds what was measured in counting.
std::int32_t CRowHeights::OfNext() {
  const std::int32_t next = rows_.Current() + 1;
  const CPrntDetailChildSectionBase& section = SectionOf(next);
  const bool hasOwnHeight = section.HasHeightOfContent() || section.HasHeightOfHandler();
  return hasOwnHeight || content_.Run.Drawing ? Of(next) : Foresee(next);
}

CPrntDetailChildSectionBase& CRowHeights::SectionOf(std::int32_t row) const {
  if (rows_.IsRecord(row)) return content_;
  return groups_.SectionOf(rows_[row]);
}

std::int32_t CRowHeights::OfContent(std::int32_t row) {
  CPrntDetailChildSectionBase& section = SectionOf(row);
  if (section.HasFixedHeight()) return section.GetHeightAhead();
  return Measure(section, row, heights_);
}

std::int32_t CRowHeights::OfContentHere(std::int32_t row) {
  if (!content_.DependsOnPosition()) return OfContent(row);
  // A page break may have moved the record since it was measured.
  if (!content_.Run.Drawing && !heightsInPlace_.empty()) heightsInPlace_[row] = kUnknown;
  return Measure(content_, row, heightsInPlace_);
}

void CRowHeights::SettleContentHere(std::int32_t row, std::int32_t height) {
  if (content_.DependsOnPosition()) heightsInPlace_[row] = height;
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
