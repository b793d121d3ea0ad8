/*
 * Turns a job's choice of pages into ranges, cuts them to the pages of the report, and lists the
 * pages in them. RangesOf does the first two steps for both public functions. Only SelectPages
 * goes on to filter by odd and even.
 */
#include "define/Printer/PageSelection.h"

#include <algorithm>
#include <limits>
#include <optional>

namespace ZRDefine {
namespace {

// Both ends belong to the range.
struct PageRange {
  std::int32_t first, last;
};

constexpr std::int32_t kLastPage = std::numeric_limits<std::int32_t>::max();

// Reads lists such as "1,3,5-12". Keyboards for Chinese type wide digits, blanks and dashes, and a
// range without an end reaches to the last page.
class PageListReader {
 public:
  explicit PageListReader(std::u16string_view text) : rest_(text) {}

  // "12-5" gives 5 to 12, "-4" gives 1 to 4, and "7-" runs from 7 to kLastPage. Any other
  // character just separates entries, and a dash without numbers is passed over. Each round takes
  // at least one digit or dash, so the loop ends.
  std::vector<PageRange> ReadRanges() {
    std::vector<PageRange> ranges;
    while (SkipTo([](char16_t character) { return DigitOf(character) || IsDash(character); })) {
      const auto first = ReadNumber();
      Skip(IsBlank);
      if (!Skip(IsDash)) {
        // Without a dash, the reader must have stopped at a digit, so first holds a number.
        ranges.push_back({*first, *first});
        continue;
      }
      Skip(IsBlank);
      const auto last = ReadNumber();
      if (!first && !last) continue;
      const auto [low, high] = std::minmax({first.value_or(1), last.value_or(kLastPage)});
      ranges.push_back({low, high});
    }
    return ranges;
  }

 private:
  // Callers test whether there is a result, not its value, so the digit 0 counts as a digit.
  static std::optional<std::int32_t> DigitOf(char16_t character) {
    for (const char16_t zero : {u'0', u'０'}) {
      if (character >= zero && character <= zero + 9) return character - zero;
    }
    return std::nullopt;
  }
  static bool IsBlank(char16_t character) { return character == u' ' || character == u'\u3000'; }
  static bool IsDash(char16_t character) {
    constexpr std::u16string_view kDashes = u"-‐‑‒–—―−－~～";
    return kDashes.find(character) != kDashes.npos;
  }

  // Answers whether there was anything to skip.
  template <class Test>
  bool Skip(Test test) {
    const std::size_t size = rest_.size();
    SkipTo([=](char16_t character) { return !test(character); });
    return rest_.size() < size;
  }
  // Answers false at the end of the text.
  template <class Test>
  bool SkipTo(Test test) {
    rest_.remove_prefix(std::ranges::find_if(rest_, test) - rest_.begin());
    return !rest_.empty();
  }

  std::optional<std::int32_t> ReadNumber() {
    std::optional<std::int32_t> number;
    for (; !rest_.empty() && DigitOf(rest_.front()); rest_.remove_prefix(1)) {
      // The 64-bit step can't overflow, as the number so far is at most kLastPage. A longer number
      // such as 99999999999 stays at kLastPage.
      const std::int64_t longer = std::int64_t{number.value_or(0)} * 10 + *DigitOf(rest_.front());
      number = static_cast<std::int32_t>(std::min<std::int64_t>(longer, kLastPage));
    }
    return number;
  }

  std::u16string_view rest_;
};

std::vector<PageRange> RangesOf(const PrintJobSettings& job, std::int32_t pageCount) {
  std::vector<PageRange> ranges;
  switch (job.PrintRangeType) {
    case zrprtAllPages: ranges = {{1, pageCount}}; break;
    case zrprtCurrentPage: ranges = {{job.CurPageNo, job.CurPageNo}}; break;
    case zrprtSelectionPages:
      ranges = PageListReader(job.SelectionPrintPages.view()).ReadRanges();
      break;
  }
  // In a report of 10 pages, 7 to kLastPage becomes 7 to 10. Page 12 alone becomes 12 to 10 and
  // page 0 becomes 1 to 0, and such reversed ranges are dropped below. A report without pages
  // loses all its ranges this way.
  for (auto& [first, last] : ranges) {
    first = std::max(first, 1);
    last = std::min(last, pageCount);
  }
  std::erase_if(ranges, [](const PageRange& range) { return range.first > range.last; });
  return ranges;
}

bool IsOfType(std::int32_t page, ZRPrintPageType type) {
  return type == zrpptAllPages || type == (page % 2 ? zrpptOddPages : zrpptEvenPages);
}

}  // namespace

std::vector<std::int32_t> SelectPages(const PrintJobSettings& job, std::int32_t pageCount) {
  std::vector<std::int32_t> pages;
  for (const auto& [first, last] : RangesOf(job, pageCount)) {
    // Ranges are neither sorted nor merged, so "5,1-2" prints 5, 1, 2.
    for (std::int32_t page = first; page <= last; ++page) {
      if (IsOfType(page, job.PrintPageType)) pages.push_back(page);
    }
  }
  return pages;
}

bool HoldsPages(const PrintJobSettings& job, std::int32_t pageCount) {
  return !RangesOf(job, pageCount).empty();
}

}  // namespace ZRDefine
