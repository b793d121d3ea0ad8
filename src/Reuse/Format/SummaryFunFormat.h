// Which summaries look like the field they are made of.
#pragma once

#include "zregn6.h"

namespace ZRReuse {

// Counts and texts don't take the field's display format.
constexpr bool SummaryFunUsesFieldFormat(ZRSummaryFun function) {
  switch (function) {
    case zrsfCount:
    case zrsfCountBlank:
    case zrsfCountA:
    case zrsfDistinct:
    case zrsfStrMin:
    case zrsfStrMax:
    case zrsfJoin:
    case zrsfJoinUnique: return false;
    default: return true;
  }
}

}  // namespace ZRReuse
