/*
 * Turns the definition of a free grid into pixels and into the list of cells that show. Lengths go
 * through ToPixels, which rounds and limits them; column widths may then be stretched to a given
 * total and are added up to edges. JoinCells works on the counts and spans alone and writes
 * corrected spans back to the cells. The grid's own accessors count from 1, the vectors from 0,
 * hence the added 1 in the calls.
 */
#include "define/FreeGrid/FreeGridLayout.h"

#include <algorithm>
#include <numeric>

#include "define/Report/CZRReport.h"

namespace ZRDefine {

namespace {

// Converts the lengths of the rows or of the columns. Each is rounded by itself, as in lists, so
// that a form and a list with the same columns meet. The sum stays within the largest grid.
template <class GetLength>
std::vector<std::int32_t> ToPixels(CZRFreeGrid& grid, std::int32_t count, GetLength getLength) {
  grid.CheckCounts();
  const CZRReport* const report = grid.OwnerReport();
  std::vector<std::int32_t> pixels(std::max(count, 0));
  std::int32_t rest = kLargestFreeGrid;
  // Without a report there is no unit to convert from, and the lengths all stay 0.
  for (std::int32_t i = 0; report && i < count; ++i) {
    // If 30 pixels of the limit are left, a column of 50 gets 30 and those after it get 0.
    pixels[i] = std::clamp(report->UnitToPixels(getLength(i + 1)), 0, rest);
    rest -= pixels[i];
  }
  return pixels;
}

std::vector<std::int32_t> GetColumnWidths(CZRFreeGrid& grid) {
  return ToPixels(grid, grid.ColumnCount, [&](std::int32_t index) {
    const CZRFreeGridColumn& column = *grid.ColumnAt(index);
    // A hidden column keeps its place with the width 0, so that indexes still match the grid's
    // columns.
    return column.Visible ? column.Width : 0;
  });
}

std::int32_t SumFlexible(CZRFreeGrid& grid, const std::vector<std::int32_t>& widths) {
  std::int32_t sum = 0;
  for (std::int32_t i = 0; i < std::ssize(widths); ++i) {
    if (!grid.ColumnAt(i + 1)->FixedWidth) sum += widths[i];
  }
  return sum;
}

// The last flexible column takes what rounding leaves.
void Stretch(CZRFreeGrid& grid, std::vector<std::int32_t>& widths, std::int32_t total) {
  const std::int32_t flexible = SumFlexible(grid, widths);
  const std::int32_t fixed = std::reduce(widths.begin(), widths.end()) - flexible;
  // A total smaller than the fixed columns leaves 0 to share: the flexible columns vanish and the
  // fixed ones keep their widths.
  const std::int32_t shared = std::clamp(total, fixed, kLargestFreeGrid) - fixed;
  std::int32_t rest = shared, *last = nullptr;
  for (std::int32_t i = 0; i < std::ssize(widths); ++i) {
    // Hidden columns must stay at 0, and must not become the last one, which gets the rest. Any
    // column that passes has a width, so flexible is above 0 in the division.
    if (widths[i] == 0 || grid.ColumnAt(i + 1)->FixedWidth) continue;
    last = &widths[i];
    // The factor 1.0 makes this a floating-point product, which can't overflow. Three columns of
    // 10 that share 100 get 33 each, and the last one gets the remaining 1. Two columns of 1 that
    // share 1 would both round up to 1, so the second is cut to the rest, 0.
    const auto share = static_cast<std::int32_t>(1.0 * *last * shared / flexible + 0.5);
    *last = std::min(share, rest);
    rest -= *last;
  }
  if (last) *last += rest;
}

}  // namespace

std::vector<JoinedCell> JoinCells(CZRFreeGrid& grid) {
  grid.CheckCounts();
  const std::int32_t rows = grid.RowCount, columns = grid.ColumnCount;
  std::vector<JoinedCell> cells;
  // In each column, joined cells cover the rows before this one.
  std::vector<std::int32_t> firstFreeRow(std::max(columns, 0));
  for (std::int32_t row = 0; row < rows; ++row) {
    for (std::int32_t column = 0; column < columns; ++column) {
      if (firstFreeRow[column] > row) continue;
      CZRFreeGridCell* const cell = grid.CellAt(row + 1, column + 1);
      // A span below 1 counts as 1, and one that leads out of the grid ends at its edge: in 5
      // rows, a RowSpan of 4 at row 3 gives the end row 5.
      const std::int32_t endRow = row + std::clamp(cell->RowSpan, 1, rows - row);
      const std::int32_t limit = column + std::clamp(cell->ColSpan, 1, columns - column);
      // The cell takes columns up to its limit or to the first one still covered from above. At
      // row 1, column 0, with a ColSpan of 3, a cell that covers column 2 down to row 2 stops it,
      // and its ColSpan becomes 2. The first column has been checked above, so the cell has at
      // least one.
      std::int32_t end = column;
      while (end < limit && firstFreeRow[end] <= row) firstFreeRow[end++] = endRow;
      if (endRow > row + 1 || limit > column + 1) {
        cell->RowSpan = endRow - row;
        cell->ColSpan = end - column;
      }
      cells.push_back({platform::ComPtr<CZRFreeGridCell>(cell), row, column, endRow, end});
    }
  }
  return cells;
}

std::vector<std::int32_t> GetRowHeights(CZRFreeGrid& grid, Rows rows) {
  return ToPixels(grid, grid.RowCount, [&](std::int32_t index) {
    const CZRFreeGridRow& row = *grid.RowAt(index);
    return row.Visible || rows == Rows::All ? row.Height : 0;
  });
}

bool StretchesColumns(CZRFreeGrid& grid) {
  const bool isDocked = grid.Dock == zrdsFill || grid.Dock == zrdsTop || grid.Dock == zrdsBottom;
  // Without a flexible column that has a width, Stretch would have nothing to widen.
  return isDocked && SumFlexible(grid, GetColumnWidths(grid)) > 0;
}

std::vector<std::int32_t> GetColumnEdges(CZRFreeGrid& grid, std::optional<std::int32_t> total) {
  std::vector<std::int32_t> widths = GetColumnWidths(grid);
  if (total) Stretch(grid, widths, *total);
  std::vector<std::int32_t> edges(widths.size() + 1);
  // The first edge stays 0: widths of 30, 0 and 20 give the edges 0, 30, 30 and 50.
  std::partial_sum(widths.begin(), widths.end(), edges.begin() + 1);
  return edges;
}

}  // namespace ZRDefine
