// The paper of a page, and its margins.
#pragma once

#include <cstdint>

#include "zregn6.h"

namespace ZRPrint {

struct PageSetupRecord {
  // The size and the margins are layout pixels, of the page as it is read.
  std::int32_t PageWidth = 0, PageHeight = 0;
  std::int32_t LeftMargin = 0, RightMargin = 0, TopMargin = 0, BottomMargin = 0;
  ZRPaperKind PaperSize{};  // The number 256 is a custom paper.
  // This is the size of the upright paper, in the report's unit.
  double PaperWidth = 0, PaperLength = 0;
  ZRPaperOrientation PaperOrientation = zrpoPortriat;
  ZRPaperSourceKind PaperSource = zrpskDefault;

  bool operator==(const PageSetupRecord&) const = default;
};

}  // namespace ZRPrint
