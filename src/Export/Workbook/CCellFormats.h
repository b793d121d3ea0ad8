// Turns the styles of cell records into formats of a workbook, each of them once.
#pragma once

#include "Export/Cells/CellStyles.h"
#include "Export/Workbook/CXlsBook.h"

namespace ZRExport {

class CCellFormats {
 public:
  // The styles and the book live longer than this object. More styles may come meanwhile.
  CCellFormats(const CellStyles& styles, CXlsBook& book) : styles_(styles), book_(book) {}

  // All three answer an index of the book's formats.
  std::uint32_t OfText(std::uint32_t style) { return Of(style).text; }
  std::uint32_t OfNumber(std::uint32_t style, double number);
  std::uint32_t OfBlank(const CellFrame& frame, OLE_COLOR backColor);

 private:
  struct Formats {
    std::uint32_t text, number, wholeNumber;
    std::int32_t decimals = 0;  // The number format shows at most so many, and may show none.
    bool isPercent = false;
  };
  const Formats& Of(std::uint32_t style);
  Formats Make(const CellStyle& style);
  PaletteIndex FillOf(OLE_COLOR color) {
    return color == kWhite ? kAutomaticColor : book_.Palette.IndexOf(color);
  }
  XlsBorder BorderOf(const CellFrame& frame);

  const CellStyles& styles_;
  CXlsBook& book_;
  std::vector<Formats> formats_;  // Each stands at the index of its style.
};

// A spreadsheet shows 3 as "3." in the format 0.##, so whole numbers need the format without its
// decimals. Other formats are answered as they are.
std::u16string WholeNumberFormat(std::u16string_view format);

}  // namespace ZRExport
