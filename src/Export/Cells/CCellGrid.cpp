#include "Export/Cells/CCellGrid.h"

#include <algorithm>
#include <numeric>
#include <span>

#include "Export/Cells/CellOverlaps.h"
#include "Export/Cells/FitToGridColumns.h"

namespace ZRExport {
namespace {

// Two edges of grid cells that are no further apart than this are the two sides of one line.
constexpr std::int32_t kWidestGridLine = 6;

void ToIndexes(CCellEdges& edges, std::int32_t& first, std::int32_t& end) {
  first = edges.IndexOf(first);
  end = edges.IndexOf(end);
}

// A column of the grid that is no wider than a line is taken for one.
CCellEdges::Place PlaceOf(const CellRecord& cell) {
  const bool isLine = cell.FillsCell && cell.Place.Width() <= kWidestGridLine;
  return cell.IsEmpty() || isLine ? CCellEdges::Place::MayVanish : CCellEdges::Place::MustStay;
}

// A text needs the height of its lines. How many a wrapped one has isn't known, so it keeps all
// that its height has room for.
std::int32_t SpareHeight(const CellRecord& cell, const CellStyles& styles) {
  const Font* const font = styles.Cells[cell.Style].Font;
  if (!font || cell.IsEmpty()) return INT32_MAX;
  const std::int32_t line = std::max(font->Height(), 1), height = cell.Place.Height();
  if (height < line) return 0;
  return styles.Cells[cell.Style].Wraps ? height % line : height - line;
}

// Turns the tops and bottoms of the page's records into rows, and answers the edges of those rows.
std::vector<std::int32_t> FormRows(CCellPage& page, std::int32_t tolerance,
                                   const CellStyles* styles) {
  CCellEdges edges;
  // Bands and cells are added in turn, so that new edges come at the end of the list.
  auto band = page.Bands.begin();
  const auto addBandsDownTo = [&](std::int32_t y) {
    for (; band != page.Bands.end() && band->Place.top <= y; ++band) {
      edges.Add(band->Place.top, band->Place.bottom, band->IsSection, CCellEdges::Place::MayVanish);
    }
  };
  for (const CellRecord& cell : page.Cells) {
    addBandsDownTo(cell.Place.top);
    edges.Add(cell.Place.top, cell.Place.bottom, false, PlaceOf(cell),
              styles ? SpareHeight(cell, *styles) : INT32_MAX);
  }
  addBandsDownTo(INT32_MAX);
  edges.MergeClose(tolerance, 0);

  std::vector<std::int32_t> y;
  for (const auto& edge : edges.Merged()) y.push_back(edge.At);
  for (CellBand& each : page.Bands) ToIndexes(edges, each.Place.top, each.Place.bottom);
  for (CellRecord& cell : page.Cells) ToIndexes(edges, cell.Place.top, cell.Place.bottom);
  return y;
}

// Cells that begin at the same place keep the order in which they were drawn.
std::vector<CellRecord*> SortByPlace(std::vector<CellRecord>& cells, std::int32_t rows) {
  // Merging may leave a cell without a height at the last edge, behind all rows.
  std::vector<std::size_t> starts(rows + 2);
  for (const CellRecord& cell : cells) ++starts[cell.Place.top + 1];
  std::partial_sum(starts.begin(), starts.end(), starts.begin());
  std::vector<CellRecord*> sorted(cells.size());
  for (CellRecord& cell : cells) sorted[starts[cell.Place.top]++] = &cell;

  const auto leftOf = [](const CellRecord* cell) { return cell->Place.left; };
  auto first = sorted.begin();
  for (const std::size_t end : starts) {
    const std::span row(first, sorted.begin() + end);
    if (!std::ranges::is_sorted(row, {}, leftOf)) std::ranges::stable_sort(row, {}, leftOf);
    first += row.size();
  }
  return sorted;
}

}  // namespace

CCellGrid::CCellGrid(ZRPrint::CPageSet& pages, Tolerances tolerances, bool onlyGridColumns,
                     const CellStyles* styles) {
  for (const auto& generated : pages.Pages) {
    auto& page = static_cast<CCellPage&>(*generated.Content);
    if (page.Cells.empty() && page.Bands.empty()) continue;
    for (const CellBand& band : page.Bands) {
      columns_.Add(band.Place.left, band.Place.right, false, CCellEdges::Place::MayVanish);
    }
    for (const CellRecord& cell : page.Cells) {
      columns_.Add(cell.Place.left, cell.Place.right, cell.FillsCell, PlaceOf(cell));
    }
    tables_.push_back({&page, FormRows(page, tolerances.Row, styles), {}});
  }
  if (onlyGridColumns) {
    columns_.MergeIntoFirm();
  } else {
    columns_.MergeClose(tolerances.Column, kWidestGridLine);
  }

  for (CellTable& table : tables_) {
    CCellPage& page = *table.Page;
    for (CellBand& band : page.Bands) ToIndexes(columns_, band.Place.left, band.Place.right);
    if (onlyGridColumns) {
      FitToGridColumns(page, columns_);
    } else {
      for (CellRecord& cell : page.Cells) ToIndexes(columns_, cell.Place.left, cell.Place.right);
    }
    const auto topOf = [](const CellBand& band) { return band.Place.top; };
    if (!std::ranges::is_sorted(page.Bands, {}, topOf)) {
      std::ranges::stable_sort(page.Bands, {}, topOf);
    }
    table.Cells = SortByPlace(page.Cells, table.RowCount());
    SettleOverlaps(table.Cells, ColumnCount());
  }
}

}  // namespace ZRExport
