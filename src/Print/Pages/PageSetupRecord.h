// The paper of a page, and its margins.
#pragma once

#include <cstdint>

#include "zregn6.h"

namespace ZRPrint {

struct PageSetupRecord {
  std::int32_t PageWidth = 0, PageHeight = 0;  // these and the margins in layout pixels
  std::int32_t LeftMargin = 0, RightMargin = 0, TopMargin = 0, BottomMargin = 0;
  ZRPaperKind PaperSize{};                 // 256 is custom:
  double PaperWidth = 0, PaperLength = 0;  // in the report's unit
  ZRPaperOrientation PaperOrientation = zrpoPortriat;
  ZRPaperSourceKind PaperSource = zrpskDefault;

  bool operator==(const PageSetupRecord&) const = default;
};

}  // namespace ZRPrint
