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

// This is the order as the counting pass foresees it. Page numbers come from here.
struct CPassOrder {
  std::int32_t Passes = 1;
  std::int32_t PagesInPass = 1;
  std::int32_t First = 0, Last = 0;  // These are the first and the last page with the grid.
  bool IsByRows = false;             // All columns of a page's rows come before the next rows.

  std::int32_t GetPageCount() const { return PagesInPass + (Passes - 1) * (Last - First + 1); }
  // Answers where a page of a pass stands in the end. A page that is dropped has the place of its
  // copy from another pass.
  std::int32_t GetPosition(std::int32_t pass, std::int32_t page) const {
    if (page < First) return page;
    if (page > Last) return page + (Passes - 1) * (Last - First + 1);
    return IsByRows ? First + (page - First) * Passes + pass : page + pass * (Last - First + 1);
  }
};

// A pass has made the sheets with these indexes in the page set. Those with the grid are from
// gridBegin on and before gridEnd. Handlers can make a pass differ from the one that counted.
struct PassSheets {
  std::size_t begin, gridBegin, gridEnd, end;
};
// Answers the indexes of the sheets that are kept, in their final order.
std::vector<std::size_t> OrderSheets(std::span<const PassSheets> passes, bool isByRows);

}  // namespace ZRPrint
