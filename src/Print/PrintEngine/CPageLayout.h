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
  std::int32_t LogicalPages = 1;      // that stand below one another on each page
  std::int32_t LogicalPageGap = 0;    // between them
  std::int32_t WidthDifference = 0;   // how much wider the content is than it was designed
  std::int32_t AverageCharWidth = 8;  // It is that of the report's font, and at least 1.

  std::int32_t GetContentWidth() const;
  std::int32_t GetPageContentHeight() const;  // of a logical page
  // By the page's number in the run, from 1.
  Rect GetLogicalPageRect(std::int32_t number) const;
  Rect GetContentRect(std::int32_t number, bool mirrored) const;
};

// What the report's printer and its page settings make of the page.
CPageLayout LoadPageLayout(const ZRDefine::CZRReport& report);

}  // namespace ZRPrint
