// A workbook, whichever form its file will have. CE2XLSWriter fills it, and then Binary/ or Xml/
// writes it; libgsf packs both forms (Containers.h). Cells name their texts and formats by their
// numbers in the book's tables, and the first font, number format and format are the default ones.
//
// The XML is our own because libxlsxwriter 1.1.4 drops all merges of a sheet that has 65,536,
// prints numbers in the host's locale, is damaged by U+FFFF and works through temporary files.
#pragma once

#include <deque>
#include <unordered_set>

#include "Export/Cells/ValueTable.h"
#include "Export/Workbook/CXlsFormat.h"
#include "Export/Workbook/CXlsSheet.h"
#include "platform/fonts/font.h"

namespace ZRExport {

class CXlsBook {
 public:
  CXlsBook();

  std::deque<CXlsSheet> Sheets;
  CXlsPalette Palette;
  ValueTable<CXlsFont> Fonts;
  TextTable NumberFormats, Texts;
  ValueTable<CXlsFormat> Formats;
  std::vector<std::string_view> Pictures;  // These JPEG files live longer than the book.

  // The sheet is named after the title and the suffix, as far as spreadsheets allow, and
  // differently from all others.
  CXlsSheet& AddSheet(const SheetSetup& setup, std::u16string_view title,
                      std::u16string_view suffix);

  // Each of these answers the number of an equal entry if there is one.
  std::uint32_t AddFont(const platform::Font& font, OLE_COLOR color);
  // Cuts the text to what a cell can hold, and leaves only the line feeds of its line breaks.
  std::uint32_t AddText(std::u16string_view text);
  std::uint32_t AddFormat(const CXlsFormat& format);  // It throws when the book has too many.

  // Files give the width of a column in digits of the default font.
  double DigitsOfColumn(std::int32_t pixels) const;
  std::size_t CountStringCells() const;

 private:
  // Answers false when a sheet already has the name.
  bool TakeName(std::u16string_view name);

  std::int32_t digitWidth_;
  std::unordered_set<std::string> takenNames_;  // The names stand here as sort keys, without case.
};

}  // namespace ZRExport
