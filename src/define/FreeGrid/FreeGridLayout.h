// What pages and the grid on screen have in common when they lay a free grid out: which cells show
// and how far they reach, and the sizes of the columns and rows. Lengths are pixels, and each
// includes the line at its right or below it. Rows and columns count from 0 here.
#pragma once

#include <optional>
#include <vector>

#include "define/FreeGrid/CZRFreeGrid.h"

namespace ZRDefine {

// A cell that no other one covers. The ends are the first row and column that it does not reach.
struct JoinedCell {
  platform::ComPtr<CZRFreeGridCell> Definition;
  std::int32_t Row, Column, EndRow, EndColumn;
};

// Answers the cells that show, row by row. A cell that would run into an earlier one ends before
// it, and its spans in the definition are corrected.
std::vector<JoinedCell> JoinCells(CZRFreeGrid& grid);

// With Rows::Visible, a row that is not visible has the height 0.
enum class Rows { Visible, All };
std::vector<std::int32_t> GetRowHeights(CZRFreeGrid& grid, Rows rows = Rows::Visible);

// Tells whether the columns take the width of the control. If not, the control takes theirs.
bool StretchesColumns(CZRFreeGrid& grid);
// Answers the left edge of each column, from 0, and then the right edge of the last one. With a
// total, the columns without a fixed width share what the others leave of it.
std::vector<std::int32_t> GetColumnEdges(CZRFreeGrid& grid, std::optional<std::int32_t> total = {});

}  // namespace ZRDefine
