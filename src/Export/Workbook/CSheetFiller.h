// Fills one sheet row by row.
//
// A cell of the report becomes an area of the sheet. Each row that the cell reaches gives a stretch
// of it, and the area grows with each, so it never reaches past the end of the sheet. An area of
// more than one place is a merge. A spreadsheet takes the border of a merge from the cells on its
// rim, so those get its format.
#pragma once

#include <optional>

#include "Export/Workbook/CXlsSheet.h"

namespace ZRExport {

class CSheetFiller {
 public:
  // A stretch is what a cell of the report takes of the present row.
  struct Stretch {
    CXlsCell Cell;  // It stands at the left end, and is left out if it is a blank without format.
    std::int32_t Width = 1;
    bool HasBorder = false;
    bool IsFirst = true, IsLast = true;  // The report's cell begins, or ends, in this row.
    std::optional<std::uint32_t> PictureSource = {};
  };
  struct PictureArea {
    Rect Area;
    std::uint32_t Source;
    bool HasBorder;
  };

  // The sheet is empty, and lives longer than the filler.
  explicit CSheetFiller(CXlsSheet& sheet) : Sheet(sheet), open_(sheet.ColumnCount()) {}

  CXlsSheet& Sheet;
  std::vector<PictureArea> Pictures;  // Their sizes are known only when the sheet is complete.

  // The stretches of a row are added from the left.
  void Add(const Stretch& stretch) { stretches_.push_back(stretch); }
  // A row that is too high for the sheet is split into parts, which share its height. Each stretch
  // then reaches over all of them.
  void EndRow(std::int32_t height, std::int32_t parts);

 private:
  static constexpr std::size_t kNone = SIZE_MAX;
  // The area that began last in a column has these indexes among the merges and the pictures.
  struct OpenArea {
    std::size_t merge = kNone, picture = kNone;
  };

  void PlaceArea(const Stretch& stretch, std::int32_t parts);
  void AddCells(const Stretch& stretch, bool isTop, bool isBottom);

  std::vector<Stretch> stretches_;
  std::vector<OpenArea> open_;
};

}  // namespace ZRExport
