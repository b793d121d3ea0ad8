// The order of the pages of a report that is generated in several passes, each of which shows
// other columns of the detail grid.
//
// The pages before and after those with the grid are the same in every pass: they come from the
// first and from the last one. Pages and passes count from 0.
#pragma once

#include <algorithm>
#include <cstdint>

namespace ZRPrint {

struct CPassOrder {
  std::int32_t Passes = 1;
  std::int32_t PagesInPass = 1;
  std::int32_t First = 0, Last = 0;  // of the pages with the grid
  bool IsByRows = false;             // all columns of a page before the next page

  std::int32_t GetPageCount() const { return PagesInPass + (Passes - 1) * (Last - First + 1); }
  bool IsKept(std::int32_t pass, std::int32_t page) const {
    return (pass == 0 || page >= First) && (pass == Passes - 1 || page <= Last);
  }
  // Of a page that is left out, the place of the one that stands for it.
  std::int32_t GetPosition(std::int32_t pass, std::int32_t page) const {
    if (page < First) return page;
    if (page > Last) return page + (Passes - 1) * (Last - First + 1);
    return IsByRows ? First + (page - First) * Passes + pass : page + pass * (Last - First + 1);
  }
  // The same pages when each sheet of paper holds some of them.
  CPassOrder OfSheets(std::int32_t pagesPerSheet) const {
    return {Passes, (PagesInPass + pagesPerSheet - 1) / pagesPerSheet, First / pagesPerSheet,
            Last / pagesPerSheet, IsByRows};
  }
};

}  // namespace ZRPrint
