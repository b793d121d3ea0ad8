// Styles say how cells and bands look. The device copies them from the report while the pages are
// made, so the writers see what handlers did to each row, and need no object of the report.
#pragma once

#include <string>

#include "Export/Cells/ValueTable.h"
#include "Print/Recorders/CellRecorder.h"

namespace ZRExport {

using platform::Font;
using platform::Rect;
using ZRPrint::GridPens;
using ZRReuse::CPenData;
using ZRReuse::kWhite;

struct CellFrame {
  std::int32_t Sides = 0;  // These bits of ZRBorderStyles say which sides of the cell have a line.
  CPenData Upright;        // This pen draws the left and the right side.
  CPenData Level;          // This one draws the top and the bottom.

  const CPenData& PenOf(ZRBorderStyles side) const {
    return side == zrbsDrawLeft || side == zrbsDrawRight ? Upright : Level;
  }
  bool operator==(const CellFrame&) const = default;
};

// Edges that are no further apart than this become one.
struct Tolerances {
  std::int32_t Column = 0, Row = 0;
};

// Answers the lines of a grid as those around one of its cells.
CellFrame FrameOfLines(const GridPens& lines);
CellFrame FrameOfBorder(const ZRReuse::CBorderData& border);
// Joins the control's own border with the lines of the grid that it touches. That of a control
// which holds others is left to a band.
CellFrame FrameOfControl(const ZRPrint::ExportedControl& control);
// Answers the control's place, moved out to those lines of its cell that it gets as its own.
Rect PlaceUpToLines(const ZRPrint::ExportedControl& control);
// Adds the lines of a band at those sides of a place that lie on the band's edge. Lines that the
// frame has there already keep their looks.
void AddLinesOfBand(CellFrame& frame, const Rect& place, const Rect& band, const CellFrame& lines);

struct CellStyle {
  const platform::Font* Font = nullptr;  // Pictures have none.
  OLE_COLOR TextColor = 0, BackColor = kWhite;
  std::int32_t Align = zrtaMiddleLeft;
  bool Wraps = false;
  bool Shrinks = false;  // The text gets smaller letters rather than being cut.
  ZRTextOrientation Orientation = zrtoDefault;
  std::uint32_t NumberFormat = 0;  // This is an index of CellStyles::NumberFormats.
  CellFrame Frame = {};

  bool operator==(const CellStyle&) const = default;
  std::size_t Hash() const;
};

struct BandStyle {
  ZRSectionType Type{};
  OLE_COLOR BackColor = kWhite;
  CellFrame Frame;
  // A web page has a table for each detail grid, and one for each band outside of any. These three
  // describe the band's table.
  OLE_COLOR TableColor = kWhite;
  const Font* TableFont = nullptr;
  std::int32_t TableBorder = 0;  // This is a width in whole pixels.

  bool IsInGrid() const { return Type >= zrstColumnTitle; }
  bool operator==(const BandStyle&) const = default;
  std::size_t Hash() const { return Type + 8 * std::size_t{BackColor}; }
};

BandStyle StyleOfBand(const ZRPrint::ExportedBand& band);

struct CellStyles {
  CellStyles() { NumberFormats.Add({}); }

  ValueTable<CellStyle> Cells;
  ValueTable<BandStyle> Bands;
  TextTable NumberFormats;  // The first one is empty, which means none.
};

}  // namespace ZRExport
