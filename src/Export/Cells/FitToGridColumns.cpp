/*
 * Replaces the pixel sides of a page's cells with column numbers and joins texts that land in the
 * same cell. Cells are visited row by row from left to right, and a text is compared with the text
 * before it, so a chain of neighbours gathers in the first of them.
 */
#include "Export/Cells/FitToGridColumns.h"

#include <algorithm>
#include <tuple>

namespace ZRExport {
namespace {

// A cell whose sides have become one edge takes the column in which its middle stands.
void FitToColumns(Rect& place, CCellEdges& columns) {
  // The middle is taken first, because the next two lines overwrite the pixels.
  const std::int32_t middle = (place.left + place.right) / 2;
  place.left = columns.IndexOf(place.left);
  place.right = columns.IndexOf(place.right);
  if (place.left < place.right || columns.Merged().size() < 2) return;
  place.left = columns.LastBefore(middle);
  place.right = place.left + 1;
}

void Join(CCellPage& page, CellRecord& cell, CellRecord& next) {
  const std::u16string text =
      std::u16string(page.TextOf(cell)) + u' ' + std::u16string(page.TextOf(next));
  cell.Kind = CellKind::Text;
  // The start is the length of Texts before the joined text is added, so this must precede the
  // append.
  cell.Text = {static_cast<std::uint32_t>(page.Texts.size()),
               static_cast<std::uint32_t>(text.size())};
  page.Texts += text;
  cell.Place.right = std::max(cell.Place.right, next.Place.right);
  cell.Place.bottom = std::max(cell.Place.bottom, next.Place.bottom);
  next.Place.right = next.Place.left;
}

}  // namespace

void FitToGridColumns(CCellPage& page, CCellEdges& columns) {
  std::vector<CellRecord*> inReadingOrder;
  for (CellRecord& cell : page.Cells) inReadingOrder.push_back(&cell);
  std::ranges::stable_sort(inReadingOrder, {}, [](const CellRecord* cell) {
    return std::tuple(cell->Place.top, cell->Place.left);
  });
  CellRecord* before = nullptr;
  std::int32_t endOfBefore = 0;  // This is a pixel of the paper.
  for (CellRecord* const cell : inReadingOrder) {
    const std::int32_t left = cell->Place.left, right = cell->Place.right;
    FitToColumns(cell->Place, columns);
    if (!cell->ShowsText()) continue;
    const bool sharesPlace =
        before && before->Place.top == cell->Place.top && before->Place.left == cell->Place.left;
    // Texts that overlap on paper stay apart. After a text from 10 to 50, one that starts at 50 is
    // joined, and one that starts at 40 becomes the new text to compare with.
    if (sharesPlace && left >= endOfBefore) {
      Join(page, *before, *cell);
    } else {
      before = cell;
    }
    endOfBefore = right;
  }
}

}  // namespace ZRExport
