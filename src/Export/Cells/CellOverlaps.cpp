#include "Export/Cells/CellOverlaps.h"

#include <algorithm>

namespace ZRExport {
namespace {

using Cells = std::vector<CellRecord*>;

void RemoveEmptyPlaces(Cells& cells) {
  std::erase_if(cells, [](const CellRecord* cell) { return cell->Place.IsEmpty(); });
}

void RemoveShapesUnderTexts(Cells& cells) {
  if (std::ranges::none_of(cells, &CellRecord::IsShape)) return;
  Cells shapes, texts;  // Both lists keep the cells that reach down to the present row.
  for (CellRecord* const cell : cells) {
    if (!cell->IsShape && !cell->ShowsText()) continue;
    Cells& others = cell->IsShape ? texts : shapes;
    std::erase_if(others, [&](auto* other) { return other->Place.bottom <= cell->Place.top; });
    for (CellRecord* const other : others) {
      if (other->Place.IntersectedWith(cell->Place).IsEmpty()) continue;
      Rect& shape = (cell->IsShape ? cell : other)->Place;
      shape.right = shape.left;
    }
    (cell->IsShape ? shapes : texts).push_back(cell);
  }
  RemoveEmptyPlaces(cells);
}

// Of two cells that begin at one place, that of the higher rank stays.
int RankOf(const CellRecord& cell) {
  if (cell.IsEmpty()) return 0;
  return cell.ShowsText() ? 3 : cell.IsShape ? 1 : 2;
}

// Ends each cell before the next one of its row.
void SettleRows(Cells& cells) {
  CellRecord* before = nullptr;
  for (CellRecord* const cell : cells) {
    if (before && before->Place.top == cell->Place.top) {
      if (before->Place.left == cell->Place.left && RankOf(*before) > RankOf(*cell)) {
        cell->Place.right = cell->Place.left;
        continue;
      }
      before->Place.right = std::min(before->Place.right, cell->Place.left);
    }
    before = cell;
  }
  RemoveEmptyPlaces(cells);
}

// Ends each cell above the next one that begins in one of its columns.
void SettleColumns(const Cells& cells, std::int32_t columns) {
  Cells lastIn(columns);
  for (CellRecord* const cell : cells) {
    for (std::int32_t column = cell->Place.left; column < cell->Place.right; ++column) {
      CellRecord*& above = lastIn[column];
      if (above) above->Place.bottom = std::min(above->Place.bottom, cell->Place.top);
      above = cell;
    }
  }
}

}  // namespace

void SettleOverlaps(Cells& cells, std::int32_t columns) {
  RemoveEmptyPlaces(cells);
  RemoveShapesUnderTexts(cells);
  SettleRows(cells);
  SettleColumns(cells, columns);
}

}  // namespace ZRExport
