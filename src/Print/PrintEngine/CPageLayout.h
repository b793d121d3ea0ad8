// How the pages of a run lie on their paper. All lengths are layout pixels.
#pragma once

#include "Print/Drawing.h"
#include "Print/Pages/PageSetupRecord.h"

namespace ZRDefine {
class CZRReport;
}

namespace ZRPrint {

// An export without page breaks has one page of this height.
inline constexpr std::int32_t kEndlessPageHeight = 0x0FFFFFFF;

struct CPageLayout {
  PageSetupRecord Setup;
  // A page may be divided into logical pages, which stand below one another with a gap between
  // them.
  std::int32_t LogicalPages = 1;
  std::int32_t LogicalPageGap = 0;
  std::int32_t WidthDifference = 0;  // The content is so much wider than it was designed.

  std::int32_t GetContentWidth() const;
  std::int32_t GetPageContentHeight() const;  // This is the room on one logical page.
  // These two take the number of a logical page in the run, from 1.
  Rect GetLogicalPageRect(std::int32_t number) const;
  Rect GetContentRect(std::int32_t number, bool mirrored) const;
};

// Answers into how many logical pages the report divides a page of this setup.
std::int32_t CountLogicalPages(const ZRDefine::CZRReport& report, const PageSetupRecord& setup);

// Answers what the report's printer and its page settings make of the page.
CPageLayout LoadPageLayout(const ZRDefine::CZRReport& report);

}  // namespace ZRPrint
