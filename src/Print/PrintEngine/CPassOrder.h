// The order of the pages of a report that is generated in several passes, each of which shows
// other columns of the detail grid.
//
// The pages before and after those with the grid are the same in every pass: they come from the
// first and from the last one. Pages and passes count from 0.
#pragma once

#include <cstdint>
#include <span>
#include <vector>

namespace ZRPrint {

// As the counting pass foresees it: where page numbers come from.
struct CPassOrder {
  std::int32_t Passes = 1;
  std::int32_t PagesInPass = 1;
  std::int32_t First = 0, Last = 0;  // of the pages with the grid
  bool IsByRows = false;             // all columns of a page before the next page

  std::int32_t GetPageCount() const { return PagesInPass + (Passes - 1) * (Last - First + 1); }
  // Of a page that is left out, the place of the one that stands for it.
  std::int32_t GetPosition(std::int32_t pass, std::int32_t page) const {
    if (page < First) return page;
    if (page > Last) return page + (Passes - 1) * (Last - First + 1);
    return IsByRows ? First + (page - First) * Passes + pass : page + pass * (Last - First + 1);
  }
};

// The sheets that a pass has made, by their indexes in the page set; those with the grid are from
// gridBegin on and before gridEnd. Handlers can make a pass differ from the one that counted.
struct PassSheets {
  std::size_t begin, gridBegin, gridEnd, end;
};
// The indexes of the sheets that are kept, in their final order.
std::vector<std::size_t> OrderSheets(std::span<const PassSheets> passes, bool isByRows);

}  // namespace ZRPrint
