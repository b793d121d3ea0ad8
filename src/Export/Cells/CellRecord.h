// The cell device makes of a page a record for each text, number and picture, and a marker for
// each band.
//
// Records are values that refer to nothing of the report, so they outlast its data and the run.
#pragma once

#include <string>
#include <vector>

#include "Print/Pages/CPageSet.h"
#include "platform/graphics/geometry.h"

namespace ZRExport {

using platform::Rect;

enum class CellKind : std::uint8_t { Text, Number, Picture };

struct CellRecord {
  // The device gives pixels of the page. Building the grid turns them into columns and rows.
  Rect Place;
  std::uint32_t Style = 0;  // This is an index of CellStyles::Cells.
  CellKind Kind = CellKind::Text;
  bool FillsCell = false;  // The control fills a cell of a grid, so its edges are those of columns.
  bool Overflows = false;  // The text is one line, and wider than its control.
  bool IsShape = false;    // A shape is decoration: it gives way to texts.

  struct TextSpan {
    std::uint32_t Start, Length;
  };
  // The text stands in CCellPage::Texts. A number has one only when it may be joined with others.
  TextSpan Text{};
  union {
    double Number = 0;
    std::uint32_t Picture;  // This is a source of CCellPictures.
  };

  bool IsEmpty() const { return Kind == CellKind::Text && Text.Length == 0; }
  bool ShowsText() const { return Kind != CellKind::Picture && !IsEmpty(); }
};

// A band is the place of a section on its page, or that of a free grid's cell with controls in it.
// It gives its colour and its lines to the places within it that no record takes.
struct CellBand {
  Rect Place;               // Building the grid turns its pixels into columns and rows too.
  std::uint32_t Style = 0;  // This is an index of CellStyles::Bands.
  bool IsSection = true;
};

struct CCellPage final : ZRPrint::PageContent {
  std::vector<CellRecord> Cells;
  std::vector<CellBand> Bands;
  std::u16string Texts;

  std::u16string_view TextOf(const CellRecord& cell) const {
    return std::u16string_view(Texts).substr(cell.Text.Start, cell.Text.Length);
  }
};

}  // namespace ZRExport
