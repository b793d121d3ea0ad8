/*
 * Lays the stretches of one row into the sheet at its end. EndRow first updates the merges and
 * pictures through PlaceArea, then adds cells and a row for each part. open_ remembers by left
 * column which merge and picture a cell began, so that its later rows can extend them.
 */
#include "Export/Workbook/CSheetFiller.h"

#include "platform/memory/large_pages.h"

namespace ZRExport {

void CSheetFiller::EndRow(std::int32_t height, std::int32_t parts) {
  // What is left of a cell of the sheet before begins anew here.
  if (Sheet.Rows.empty()) {
    for (Stretch& stretch : stretches_) stretch.IsFirst = true;
  }
  // This must come before the rows are added, as PlaceArea takes RowCount() for the top of the
  // row.
  for (const Stretch& stretch : stretches_) PlaceArea(stretch, parts);
  const std::int32_t share = height / parts;
  for (std::int32_t part = 0; part < parts; ++part) {
    for (const Stretch& stretch : stretches_) {
      AddCells(stretch, stretch.IsFirst && part == 0, stretch.IsLast && part == parts - 1);
    }
    // The first part takes the remainder: 1,201 pixels in 3 parts become 401, 400 and 400.
    Sheet.Rows.push_back({part == 0 ? height - (parts - 1) * share : share, Sheet.Cells.size()});
  }
  stretches_.clear();
}

void CSheetFiller::PlaceArea(const Stretch& stretch, std::int32_t parts) {
  const std::int32_t left = stretch.Cell.Column, row = Sheet.RowCount();
  Rect area{left, row, left + stretch.Width, row + parts};
  OpenArea& open = open_[left];
  if (stretch.IsFirst) {
    // Forgetting the older area keeps this cell from extending a merge or picture of the one above
    // it.
    open = {};
    if (stretch.PictureSource) {
      open.picture = Pictures.size();
      Pictures.push_back({area, *stretch.PictureSource, stretch.HasBorder});
    }
  } else {
    --area.top;  // Without a merge so far, the area has been one place in the row above.
  }
  if (open.picture != kNone) Pictures[open.picture].Area.bottom = area.bottom;
  if (open.merge != kNone) {
    Sheet.Merges[open.merge].bottom = area.bottom;
  } else if (area.Width() > 1 || area.Height() > 1) {
    open.merge = Sheet.Merges.size();
    Sheet.Merges.push_back(area);
  }
}

void CSheetFiller::AddCells(const Stretch& stretch, bool isTop, bool isBottom) {
  const CXlsCell& cell = stretch.Cell;
  platform::GrowInLargePages(Sheet.Cells, stretch.Width);
  if (isTop && (cell.Holds != CXlsCell::Kind::Blank || cell.Format != 0))
    Sheet.Cells.push_back(cell);
  if (!stretch.HasBorder) return;
  CXlsCell rim;
  rim.Format = cell.Format;
  // At the top the cell itself holds the left place, so the rim begins at 1. A bordered area of 3
  // by 3 gets 3, 2 and 3 cells.
  for (std::int32_t i = isTop; i < stretch.Width; ++i) {
    rim.Column = static_cast<std::uint16_t>(cell.Column + i);
    if (isTop || isBottom || i == 0 || i == stretch.Width - 1) Sheet.Cells.push_back(rim);
  }
}

}  // namespace ZRExport
