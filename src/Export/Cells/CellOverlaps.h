// Controls may lie on one another on a page, but cells can't. This is settled once for all files:
//
// - A shape under a text is left out.
// - Of the cells that begin at one place a text stays rather than a picture, and an empty cell
//   least of all; among equals the one that was drawn last.
// - Any other cell ends before the next one of its row, and above the next one that begins in it.
#pragma once

#include <vector>

#include "Export/Cells/CellRecord.h"

namespace ZRExport {

// The places are columns and rows, and the cells are sorted by their first row and column. Cells
// without a width are taken out too.
void SettleOverlaps(std::vector<CellRecord*>& cells, std::int32_t columns);

}  // namespace ZRExport
