/*
 * Turns the range setting of a job into pairs of first and last page, then walks each pair within
 * the document and keeps the pages that pass the odd or even filter.
 */
#include "Print/Sheets/PageSelection.h"

#include <algorithm>

#include "Reuse/Text/SplitText.h"
#include "platform/text/locale.h"

namespace ZRPrint {
namespace {

struct PageRange {
  std::int32_t first, last;
};

std::vector<PageRange> ParseSelectionPages(std::u16string_view text) {
  std::vector<PageRange> ranges;
  for (const std::u16string_view item : ZRReuse::SplitText(text, u" ,")) {
    std::u16string_view left, right = item;
    ZRReuse::SplitAtChar(item, u'-', left, right);
    const std::int32_t from = platform::LeadingInteger(left), to = platform::LeadingInteger(right);
    // A range written backwards counts like the same one forwards: 7-3 becomes 3 to 7.
    ranges.push_back({std::min(from, to), std::max(from, to)});
  }
  return ranges;
}

std::vector<PageRange> RangesOf(const ZRDefine::PrintJobSettings& job, std::int32_t pageCount) {
  switch (job.PrintRangeType) {
    case zrprtAllPages: return {{1, pageCount}};
    case zrprtCurrentPage: return {{job.CurPageNo, job.CurPageNo}};
    case zrprtSelectionPages: return ParseSelectionPages(job.SelectionPrintPages);
  }
  // A range type without a case selects no pages.
  return {};
}

bool IsOfType(std::int32_t page, ZRPrintPageType type) {
  return type == zrpptAllPages || type == (page % 2 ? zrpptOddPages : zrpptEvenPages);
}

}  // namespace

std::vector<std::int32_t> SelectPages(const ZRDefine::PrintJobSettings& job,
                                      std::int32_t pageCount) {
  std::vector<std::int32_t> pages;
  for (const auto& [first, last] : RangesOf(job, pageCount)) {
    // With 10 pages a range of 8 to 12 gives 8, 9 and 10. Ranges are not merged, so where they
    // overlap a page comes again.
    for (std::int32_t page = std::max(first, 1); page <= std::min(last, pageCount); ++page) {
      if (IsOfType(page, job.PrintPageType)) pages.push_back(page);
    }
  }
  return pages;
}

}  // namespace ZRPrint
