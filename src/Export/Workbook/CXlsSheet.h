// A sheet of a workbook, as both forms of the file want it: its cells stand by rows and from the
// left, one at most for each place, and no two merges overlap. CSheetFiller sees to that.
#pragma once

#include <algorithm>
#include <span>
#include <string>
#include <vector>

#include "platform/graphics/geometry.h"

namespace ZRExport {

using platform::Rect;

struct CXlsCell {
  enum class Kind : std::uint8_t { Blank, Number, String };

  union {
    double Number = 0;
    std::uint32_t Text;  // This is an index of CXlsBook::Texts.
  };
  std::uint32_t Format = 0;  // This is an index of CXlsBook::Formats.
  std::uint16_t Column = 0;
  Kind Holds = Kind::Blank;
};

struct TSheetPicture {
  Rect Area;            // The picture covers these columns and rows.
  std::size_t Picture;  // This is an index of CXlsBook::Pictures.
  // The picture stays so many pixels inside its area, or it would hide the lines around it.
  std::int32_t Inset = 0;
};

// All sheets of one report have the same setup.
struct SheetSetup {
  std::vector<std::int32_t> ColumnWidths;  // These and all heights are pixels.
  std::int32_t DefaultRowHeight = 22;
  double LeftMargin = 0, RightMargin = 0, TopMargin = 0, BottomMargin = 0;  // These are inches.
  std::uint16_t PaperSize = 9;
  bool IsLandscape = false;
};

struct CXlsSheet : SheetSetup {
  struct Row {
    std::int32_t Height;
    std::size_t EndOfCells;  // The next row's cells begin at this index of Cells.
  };

  std::u16string Name;
  std::vector<Row> Rows;
  std::vector<CXlsCell> Cells;
  std::vector<Rect> Merges;  // As in every Rect, the right and the bottom are not included.
  std::vector<TSheetPicture> Pictures;
  std::vector<std::int32_t> PageBreaks;  // A page begins with each of these rows.

  std::int32_t RowCount() const { return static_cast<std::int32_t>(Rows.size()); }
  std::int32_t ColumnCount() const { return static_cast<std::int32_t>(ColumnWidths.size()); }
  std::span<const CXlsCell> CellsOf(std::int32_t row) const {
    const std::size_t first = row > 0 ? Rows[row - 1].EndOfCells : 0;
    return std::span(Cells).subspan(first, Rows[row].EndOfCells - first);
  }
  // The picture begins at left and top within the first column and row of its area, and ends at
  // right and bottom within the last ones. All four are pixels.
  Rect OffsetsOf(const TSheetPicture& picture) const {
    const Rect& area = picture.Area;
    const auto within = [&](std::int32_t length) { return std::min(picture.Inset, length / 3); };
    const std::int32_t lastWidth = ColumnWidths[area.right - 1];
    const std::int32_t lastHeight = Rows[area.bottom - 1].Height;
    return {within(ColumnWidths[area.left]), within(Rows[area.top].Height),
            lastWidth - within(lastWidth), lastHeight - within(lastHeight)};
  }
  platform::Size PixelsOf(const Rect& area) const {
    platform::Size size{};
    for (std::int32_t column = area.left; column < area.right; ++column)
      size.width += ColumnWidths[column];
    for (std::int32_t row = area.top; row < area.bottom; ++row) size.height += Rows[row].Height;
    return size;
  }
};

// Rows are a little lower than on paper, so that those of a page fit on a printed page of the
// sheet.
constexpr double PointsOfRow(std::int32_t pixels) { return pixels * 708.0 / 960; }

}  // namespace ZRExport
