/*
 * Turns one sheet of a workbook into its run of records, from the Begin to the End.
 * WriteBinarySheet calls the helpers in the order in which their records stand in the stream that
 * they share. Append extends whichever record was added last, so no other record may come between
 * an Add and the entries that belong to it. Heights and widths become the file's units on the way.
 */
#include "Export/Workbook/Binary/BinarySheet.h"

#include <algorithm>
#include <cmath>

namespace ZRExport {
namespace {

U16 TwipsOfRow(std::int32_t pixels) {
  constexpr double kHighest = 8179;
  // The limits apply while the value is still a double, so a very high row ends at 8179 instead of
  // wrapping in the cast. A row of 15 points gives 300.
  return static_cast<U16>(std::clamp(std::round(PointsOfRow(pixels) * 20), 2.0, kHighest));
}

// Readers expect these records, though a report has nothing to say in most of them.
void WriteSettings(const CXlsSheet& sheet, CRecordStream& stream) {
  constexpr U16 kHeightIsSet = 1, kUsualFlags = 0x04C1;
  stream.Add(Record::CalculationMode, U16(1));
  stream.Add(Record::CalculationCount, U16(100));
  stream.Add(Record::ReferenceMode, U16(1));
  stream.Add(Record::Iteration, U16(0));
  stream.Add(Record::Delta, 0.001);
  stream.Add(Record::PrintHeaders, U16(0));
  stream.Add(Record::PrintGrid, U16(0));
  stream.Add(Record::GridSet, U16(1));
  stream.Add(Record::Gutters, U32(0), U32(0));
  stream.Add(Record::DefaultRowHeight, kHeightIsSet, TwipsOfRow(sheet.DefaultRowHeight));
  stream.Add(Record::SheetFlags, kUsualFlags);
}

void WritePage(const CXlsSheet& sheet, CRecordStream& stream) {
  if (!sheet.PageBreaks.empty()) stream.Add(Record::PageBreaks, U16(sheet.PageBreaks.size()));
  // The entries join the record added above, each as a row with its first and last column.
  for (const std::int32_t row : sheet.PageBreaks) stream.Append(U16(row), U16(0), U16(255));
  stream.Add(Record::Header);
  stream.Add(Record::Footer);
  stream.Add(Record::CenterAcross, U16(0));
  stream.Add(Record::CenterDown, U16(0));
  stream.Add(Record::LeftMargin, sheet.LeftMargin);
  stream.Add(Record::RightMargin, sheet.RightMargin);
  stream.Add(Record::TopMargin, sheet.TopMargin);
  stream.Add(Record::BottomMargin, sheet.BottomMargin);
  constexpr U16 kPercent = 100, kPortrait = 2, kDpi = 600, kCopies = 1;
  stream.Add(Record::PageSetup, sheet.PaperSize, kPercent, U16(1), U16(1), U16(1),
             U16(sheet.IsLandscape ? 0 : kPortrait), kDpi, kDpi, 0.0, 0.0, kCopies);
}

void WriteColumns(const CXlsBook& book, const CXlsSheet& sheet, CRecordStream& stream) {
  constexpr U16 kWidthIsSet = 2;
  stream.Add(Record::DefaultColumnWidth, U16(8));
  for (U16 column = 0; column < sheet.ColumnCount(); ++column) {
    // The file counts in 256ths of a digit, so 8.5 digits give 2176.
    const double width = std::round(book.DigitsOfColumn(sheet.ColumnWidths[column]) * 256);
    stream.Add(Record::Column, column, column, U16(width), U16(kStyleFormats), kWidthIsSet, U16(0));
  }
}

void WriteRow(const CXlsSheet& sheet, U16 row, CRecordStream& stream) {
  constexpr U16 kHeightIsSet = 0x0140;
  const auto cells = sheet.CellsOf(row);
  // The second column is one past the last cell: cells in columns 2 to 5 give 2 and 6. This relies
  // on CellsOf keeping them in the order of columns.
  stream.Add(Record::Row, row, U16(cells.empty() ? 0 : cells.front().Column),
             U16(cells.empty() ? 0 : cells.back().Column + 1), TwipsOfRow(sheet.Rows[row].Height),
             U32(0), kHeightIsSet, U16(kStyleFormats));
  for (const CXlsCell& cell : cells) {
    const U16 format = kStyleFormats + cell.Format;
    if (cell.Holds == CXlsCell::Kind::String) {
      stream.Add(Record::String, row, cell.Column, format, cell.Text);
    } else if (cell.Holds == CXlsCell::Kind::Number) {
      stream.Add(Record::Number, row, cell.Column, format, cell.Number);
    } else {
      stream.Add(Record::Blank, row, cell.Column, format);
    }
  }
}

void WriteMerges(std::span<const Rect> merges, CRecordStream& stream) {
  constexpr std::size_t kInRecord = 1026;
  for (std::size_t i = 0; i < merges.size(); ++i) {
    // A full record takes 2 + 1026 * 8 = 8210 bytes, which fits in kLongestRecord. Of 1030 areas,
    // the first record announces 1026 and the next one 4.
    if (i % kInRecord == 0) stream.Add(Record::Merges, U16(std::min(merges.size() - i, kInRecord)));
    const Rect& area = merges[i];
    // A Rect ends outside its area, but the file names the last row and column inside: left 1 and
    // right 3 become 1 and 2.
    stream.Append(U16(area.top), U16(area.bottom - 1), U16(area.left), U16(area.right - 1));
  }
}

}  // namespace

void WriteBinarySheet(const CXlsBook& book, std::size_t index, const CBinaryDrawings& drawings,
                      CRecordStream& stream) {
  const CXlsSheet& sheet = book.Sheets[index];
  stream.BeginPart(CRecordStream::Part::Sheet);
  WriteSettings(sheet, stream);
  WritePage(sheet, stream);
  WriteColumns(book, sheet, stream);
  stream.Add(Record::Dimensions, U32(0), U32(sheet.RowCount()), U16(0), U16(sheet.ColumnCount()),
             U16(0));
  // The counter is wider than U16 because a sheet may have 65,536 rows, a count that a U16 can't
  // reach.
  for (std::int32_t row = 0; row < sheet.RowCount(); ++row) WriteRow(sheet, U16(row), stream);
  drawings.WriteShapes(index, stream);

  constexpr U16 kUsualView = 0x00B6, kSelected = 0x0600;
  stream.Add(Record::SheetWindow, U16(kUsualView | (index == 0 ? kSelected : 0)), U32(0),
             U32(kAutomaticColor), U32(0), U32(0));
  WriteMerges(sheet.Merges, stream);
  stream.Add(Record::End);
}

}  // namespace ZRExport
