// Turns the pages that the cell device has made into tables: one for each page, and all with the
// same columns.
//
// Building the grid changes the places of the pages' records from pixels to columns and rows, so
// it can be done only once. The pages live longer than the grid.
#pragma once

#include "Export/Cells/CCellEdges.h"
#include "Export/Cells/CellRecord.h"
#include "Export/Cells/CellStyles.h"

namespace ZRExport {

struct CellTable {
  CCellPage* Page;
  std::vector<std::int32_t> Y;  // Row r lies between Y[r] and Y[r + 1].
  // The cells stand by rows, and within a row from the left. Each takes at least one place, and no
  // two take the same.
  std::vector<CellRecord*> Cells;

  std::int32_t RowCount() const { return static_cast<std::int32_t>(Y.size()) - 1; }
  std::int32_t HeightOf(std::int32_t first, std::int32_t end) const { return Y[end] - Y[first]; }
  // The bands stand by their first rows. One that lies inside another comes after it.
  const std::vector<CellBand>& Bands() const { return Page->Bands; }
};

class CCellGrid {
 public:
  // With onlyGridColumns the columns are those of the detail grid, and all else is fitted to them.
  // Where rows have heights, the styles tell how much of it the texts need.
  CCellGrid(ZRPrint::CPageSet& pages, Tolerances tolerances, bool onlyGridColumns,
            const CellStyles* styles);

  // A page on which nothing stands has no table.
  const std::vector<CellTable>& Tables() const { return tables_; }

  std::int32_t ColumnCount() const { return std::max<std::int32_t>(std::ssize(Edges()) - 1, 0); }
  // Edge e is the left side of column e. X counts pixels from the first edge.
  std::int32_t X(std::int32_t edge) const { return Edges()[edge].At - Edges().front().At; }
  std::int32_t WidthOf(std::int32_t first, std::int32_t end) const { return X(end) - X(first); }
  // Tells whether cells of a detail grid or of a free grid begin or end at the edge.
  bool IsCellEdge(std::int32_t edge) const { return Edges()[edge].IsFirm; }

 private:
  const std::vector<CCellEdges::Edge>& Edges() const { return columns_.Merged(); }

  CCellEdges columns_;
  std::vector<CellTable> tables_;
};

}  // namespace ZRExport
