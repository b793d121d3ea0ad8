/*
 * Turns the rows that the base class hands over into the sheets of book_, and writes the book as
 * XML or in the binary form in EndDocument. Prepare sets the title and the page setup for a
 * report, and BeginRow opens a sheet as soon as a row needs one. The cells of a row gather in
 * filler_, EndRow lays them down, and a sheet that is full is closed at once. An empty filler_ is
 * thus the sign that the next row begins a new sheet. Pictures are resolved in EndSheet, since
 * their sizes depend on the final heights of the rows.
 */
#include "Export/Workbook/CE2XLSWriter.h"

#include <algorithm>
#include <utility>

#include "Export/Workbook/Binary/BinaryWorkbook.h"
#include "Export/Workbook/Xml/XmlWorkbook.h"
#include "Reuse/Messages/CZRException.h"
#include "Reuse/Numbers/LengthUnit.h"
#include "Reuse/Text/AppendInteger.h"
#include "user_texts.h"

namespace ZRExport {
namespace {

constexpr std::int32_t kXmlColumns = 16'384, kXmlRows = 1'048'576;
constexpr std::int32_t kBinaryColumns = 256, kBinaryRows = 65'536;
// A binary sheet ends after this many rows, which leaves room for splitting the last one.
constexpr std::int32_t kUsualBinaryRows = 60'001;
constexpr std::int32_t kHighestBinaryRow = 500;
constexpr std::int32_t kRoomForLines = 2;
constexpr std::size_t kMostPageBreaks = 1023;

// The product is taken in 64 bits, so a huge option is cut to INT32_MAX rather than overflowing,
// and a negative one gives 0.
std::int32_t ToleranceOf(std::int32_t characters, std::int32_t charWidth) {
  return static_cast<std::int32_t>(
      std::clamp<std::int64_t>(std::int64_t{characters} * charWidth, 0, INT32_MAX));
}

}  // namespace

CE2XLSWriter::CE2XLSWriter(const ZRDefine::CZRE2XLSOption& option, std::int32_t averageCharWidth)
    : CE2CellWriter(option,
                    {.Numbers = true, .Pictures = true, .Frames = true, .SymbolFonts = true},
                    {ToleranceOf(option.MinColumnWidth, WidthForTolerances(averageCharWidth)),
                     ToleranceOf(option.MinRowHeight, WidthForTolerances(averageCharWidth))}),
      option_(option),
      isXml_(option.WritesXml()),
      expandsRows_(option.ExpandRowHeight),
      newSheetRows_(option.NewSheetRows) {
  Collection.Layout.Titles = option.ColumnTitleForbidRepeat ? ZRPrint::TitleRepeats::Never
                                                            : ZRPrint::TitleRepeats::Everywhere;
  Collection.Layout.HasSheets = true;
}

void CE2XLSWriter::EndDocument(ZRReuse::CTaskMemBuffer& output) {
  // The last sheet is still open here. Closing it asks for its pictures, so this has to come
  // before the files are copied below.
  EndSheet();
  if (book_.Sheets.empty()) return;
  // The sheets name a picture by its Number less one, so the files must keep the order of Files()
  // here.
  for (const CellPicture& file : Collection.Pictures.Files()) book_.Pictures.push_back(file.Jpeg);
  isXml_ ? WriteXmlWorkbook(book_, output) : WriteBinaryWorkbook(book_, output);
}

// --- sheets ------------------------------------------------------------------------------------

void CE2XLSWriter::Prepare(const CellPages& pages) {
  if (Grid().ColumnCount() > (isXml_ ? kXmlColumns : kBinaryColumns)) {
    throw ZRReuse::CZRException(isXml_ ? TextId::TooManyColumnsForXlsx
                                       : TextId::TooManyColumnsForXls);
  }
  // Without this, the rows of the new report would go on in the sheet of the one before, with its
  // column widths.
  EndSheet();
  const auto& report = pages.Report;
  title_ = report.Title.str();
  hasSheet_ = false;
  setup_ = {};
  for (std::int32_t column = 0; column < Grid().ColumnCount(); ++column) {
    setup_.ColumnWidths.push_back(Grid().WidthOf(column, column + 1));
  }
  if (const auto* const grid = report.RunningDetailGrid()) {
    const std::int32_t height = report.UnitToPixels(grid->ColumnContent->Height);
    // Heights outside 1 to 100 pixels are passed over, and the setup keeps its 22, which becomes
    // 27 if rows are expanded.
    if (height >= 1 && height <= 100) setup_.DefaultRowHeight = height;
  }
  setup_.DefaultRowHeight = Expanded(setup_.DefaultRowHeight);
  SetPage(report);
}

// A margin above 0 in the option wins over the printer's. Both are lengths in the report's unit
// and end as inches from 0 to 48.
void CE2XLSWriter::SetPage(const ZRDefine::CZRReport& report) {
  const auto& printer = *report.Printer;
  const auto inches = [&](double length) {
    constexpr double kWidestMargin = 48;
    // The test is negated so that a NaN gives 0 too.
    if (!(length > 0)) return 0.0;
    return std::min(ZRReuse::ConvertLengthUnit(length, report.Unit, zrmuInch), kWidestMargin);
  };
  const auto chosenOr = [&](double chosen, double usual) {
    return chosen > 0 ? inches(chosen) : usual;
  };
  // The page header and the page footer are rows, and need their room. So do expanded rows.
  const auto roomFor = [&](double margin, double section) {
    constexpr double kHalfCentimetre = 0.19685;
    // A margin of 1 inch with a header of 0.4 leaves 0.6. With expanded rows that becomes the
    // smaller of 0.3 and 0.19685. A section higher than its margin leaves 0.
    const double left = inches(margin - section);
    return expandsRows_ ? std::min(left / 2, kHalfCentimetre) : left;
  };
  const ZRPrint::CellLayout& layout = Collection.Layout;
  const double header = layout.HasPageSections && report.PageHeader ? report.PageHeader->Height : 0;
  const double footer = report.PageFooter ? report.PageFooter->Height : 0;

  setup_.LeftMargin = chosenOr(option_.PageLeftMargin, inches(printer.LeftMargin));
  setup_.RightMargin = chosenOr(option_.PageRightMargin, 0);
  setup_.TopMargin = chosenOr(option_.PageTopMargin, roomFor(printer.TopMargin, header));
  setup_.BottomMargin = chosenOr(option_.PageBottomMargin,
                                 layout.BreaksPages ? 0 : roomFor(printer.BottomMargin, footer));
  setup_.PaperSize = static_cast<std::uint16_t>(printer.PaperSize());
  setup_.IsLandscape = printer.PaperOrientation() == zrpoLandscape;
}

void CE2XLSWriter::BeginRow() {
  if (filler_) return;
  std::u16string number;
  // The first sheet of a report has its title alone. Later ones add their place in the whole book,
  // so a report that begins as the second sheet goes on with the suffix 3.
  if (std::exchange(hasSheet_, true)) ZRReuse::AppendInteger(number, book_.Sheets.size() + 1);
  // The filler keeps a reference to the sheet. That holds because the sheets stand in a deque,
  // where adding at the end moves none of the others.
  filler_.emplace(book_.AddSheet(setup_, title_, number));
  rowsInSheet_ = 0;
}

// EndRow asks this after counting its row, so rowsInSheet_ is at least 1 and a limit of 0 never
// matches.
bool CE2XLSWriter::IsSheetFull() const {
  if (rowsInSheet_ == newSheetRows_) return true;
  const std::int32_t rows = filler_->Sheet.RowCount();
  // Equality is enough, since a row of the report adds exactly one row to an XML sheet.
  if (isXml_) return rows == kXmlRows;
  // A binary sheet numbers its pictures with 16 bits, and the next row may have one in each column.
  return rows >= kUsualBinaryRows || filler_->Pictures.size() + kBinaryColumns >= UINT16_MAX;
}

void CE2XLSWriter::EndSheet() {
  if (!filler_) return;
  CXlsSheet& sheet = filler_->Sheet;
  for (const auto& [area, source, hasBorder] : filler_->Pictures) {
    // The size in pixels is the sum of the columns and rows that the area covers, so it is right
    // only after the last row is in. A picture that can't be had is left out, and its cell stays.
    const CellPicture* const picture = Collection.Pictures.GetPicture(source, sheet.PixelsOf(area));
    if (picture)
      sheet.Pictures.push_back({area, picture->Number - 1, hasBorder ? kRoomForLines : 0});
  }
  filler_.reset();
}

void CE2XLSWriter::PageBreak() {
  if (!filler_) return;
  CXlsSheet& sheet = filler_->Sheet;
  // The sheet that the next row begins takes the place of the break that no longer fits.
  if (sheet.PageBreaks.size() == kMostPageBreaks) return EndSheet();
  // Breaks without a row between them count once, so the list stays strictly ascending.
  const bool isNew = sheet.PageBreaks.empty() || sheet.PageBreaks.back() < sheet.RowCount();
  if (isNew) sheet.PageBreaks.push_back(sheet.RowCount());
}

// --- rows --------------------------------------------------------------------------------------

CSheetFiller::Stretch CE2XLSWriter::StretchOf(const CellRecord& cell) {
  CSheetFiller::Stretch stretch;
  stretch.Cell.Column = static_cast<std::uint16_t>(cell.Place.left);
  // This is the format for text and for blanks. WriteCell replaces it for a number, whose value
  // takes part in the choice.
  stretch.Cell.Format = formats_.OfText(cell.Style);
  stretch.Width = cell.Place.Width();
  stretch.HasBorder = StyleOf(cell).Frame.Sides != 0;
  // A cell with top 3 and bottom 6 is first in row 3 and last in row 5, as the bottom is not
  // included.
  stretch.IsFirst = cell.Place.top == Row();
  stretch.IsLast = cell.Place.bottom == Row() + 1;
  return stretch;
}

void CE2XLSWriter::WriteCell(const CellRecord& cell) {
  CSheetFiller::Stretch stretch = StretchOf(cell);
  if (cell.Kind == CellKind::Picture) {
    // The cell itself stays blank and carries the format, while the filler notes the area of the
    // picture.
    stretch.PictureSource = cell.Picture;
  } else if (cell.Kind == CellKind::Number) {
    stretch.Cell.Holds = CXlsCell::Kind::Number;
    stretch.Cell.Number = cell.Number;
    stretch.Cell.Format = formats_.OfNumber(cell.Style, cell.Number);
  } else if (!cell.IsEmpty()) {
    stretch.Cell.Holds = CXlsCell::Kind::String;
    stretch.Cell.Text = book_.AddText(TextOf(cell));
  }
  // Empty cells are added as well, because their format, border and merge still have to reach the
  // sheet.
  filler_->Add(stretch);
}

// Blanks go in column by column with a width of 1, so they are never merged. Without a band there
// is nothing to draw.
void CE2XLSWriter::WriteBlank(std::int32_t first, std::int32_t end, const CellBand* band) {
  if (!band) return;
  const BandStyle& style = StyleOf(*band);
  // In these two rows of a detail grid each cell has a colour of its own, and the band shows none.
  const bool hasOwnCells = style.Type == zrstColumnTitle || style.Type == zrstColumnContent;
  for (std::int32_t column = first; column < end; ++column) {
    const CellFrame frame = FrameOfBlank(column, column + 1);
    CSheetFiller::Stretch stretch;
    stretch.Cell.Column = static_cast<std::uint16_t>(column);
    stretch.Cell.Format = formats_.OfBlank(frame, hasOwnCells ? kWhite : style.BackColor);
    stretch.HasBorder = frame.Sides != 0;
    // Format 0 is the book's default, so such a blank would look like a place without a cell.
    if (stretch.Cell.Format != 0) filler_->Add(stretch);
  }
}

void CE2XLSWriter::EndRow() {
  const std::int32_t height = Expanded(RowHeight());
  // A height of 500 stays whole, and 1,200 gives 1199 / 500 + 1 = 3 parts.
  const std::int32_t parts = (height - 1) / kHighestBinaryRow + 1;
  // A binary sheet still open has at most 60,000 rows here, so at least 5,536 are left and the
  // count of parts can't fall to 0.
  filler_->EndRow(height, isXml_ ? 1 : std::min(parts, kBinaryRows - filler_->Sheet.RowCount()));
  ++rowsInSheet_;
  if (IsSheetFull()) EndSheet();
}

}  // namespace ZRExport
