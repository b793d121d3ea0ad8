/*
 * Lists sheet indexes in final order: the first pass gives those before the grid, every pass its
 * grid sheets, the last pass those behind; at least one pass is needed.
 */
#include "Print/PrintEngine/CPassOrder.h"

#include <algorithm>

namespace ZRPrint {

std::vector<std::size_t> OrderSheets(std::span<const PassSheets> passes, bool isByRows) {
  std::vector<std::size_t> order;
  const auto add = [&](std::size_t begin, std::size_t end) {
    while (begin < end) order.push_back(begin++);
  };
  add(passes.front().begin, passes.front().gridBegin);
  if (isByRows) {
    std::size_t rows = 0;
    for (const PassSheets& pass : passes) rows = std::max(rows, pass.gridEnd - pass.gridBegin);
    for (std::size_t row = 0; row < rows; ++row) {
      for (const PassSheets& pass : passes) {
        // Passes may differ in length: grid sheets 1, 2 and 5 give 1, 5, 2.
        if (pass.gridBegin + row < pass.gridEnd) order.push_back(pass.gridBegin + row);
      }
    }
  } else {
    for (const PassSheets& pass : passes) add(pass.gridBegin, pass.gridEnd);
  }
  add(passes.back().gridEnd, passes.back().end);
  return order;
}

}  // namespace ZRPrint
