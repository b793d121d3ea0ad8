/*
 * Writes one sheet of the book as a worksheet part and, if it has pictures, a drawing part that
 * anchors them to cells. WriteXmlSheet opens the part and the helpers append to whichever part is
 * open, so the order of the calls is the order of the elements. The package has one open part at a
 * time, so relations and drawing follow only when the worksheet is complete. The book counts rows
 * and columns from 0, while cell names count rows from 1.
 */
#include "Export/Workbook/Xml/XmlParts.h"

namespace ZRExport {
namespace {

// Letters have no zero digit, hence the 1 taken off before each further letter. Column 25 is Z, 26
// is A followed by A, 701 is ZZ, and 702 is AAA.
std::string LettersOf(std::int32_t column) {
  return (column < 26 ? "" : LettersOf(column / 26 - 1)) + static_cast<char>('A' + column % 26);
}

// Finishes an element that the caller has opened. Right and bottom lie just outside the area, so
// left 0, top 0, right 3 and bottom 5 give A1:C5. The area must have at least one row and one
// column, as column -1 has no letters.
void WriteRange(const Rect& area, CXmlPackage& xml) {
  xml << R"( ref=")" << LettersOf(area.left) << area.top + 1 << ":" << LettersOf(area.right - 1)
      << area.bottom << R"("/>)";
}

void WriteColumns(const CXlsBook& book, const CXlsSheet& sheet, CXmlPackage& xml) {
  xml << "<cols>";
  int number = 0;
  // Each column gets an element of its own, with min and max alike, even where neighbours are
  // equally wide.
  for (const std::int32_t width : sheet.ColumnWidths) {
    ++number;
    xml << R"(<col min=")" << number << R"(" max=")" << number << R"(" width=")"
        << book.DigitsOfColumn(width) << R"(" customWidth="1"/>)";
  }
  xml << "</cols>";
}

void WriteRows(const CXlsSheet& sheet, CXmlPackage& xml) {
  // The start of a cell's markup depends only on its column, so it is built once per column and
  // not for every cell. For B3 it ends in B, and the row number follows.
  std::vector<std::string> openings;
  for (std::int32_t column = 0; column < sheet.ColumnCount(); ++column) {
    openings.push_back(R"(<c r=")" + LettersOf(column));
  }
  xml << "<sheetData>";
  for (std::int32_t row = 0; row < sheet.RowCount(); ++row) {
    const std::string number = std::to_string(row + 1);
    xml << R"(<row r=")" << number << R"(" ht=")" << PointsOfRow(sheet.Rows[row].Height)
        << R"(" customHeight="1">)";
    for (const CXlsCell& cell : sheet.CellsOf(row)) {
      xml << openings[cell.Column] << number << R"(" s=")" << cell.Format;
      // With t="s" the value is not the text but its position in the shared strings, so cell.Text
      // has to match the order in which WriteTexts writes book.Texts.
      if (cell.Holds == CXlsCell::Kind::String) {
        xml << R"(" t="s"><v>)" << cell.Text << "</v></c>";
      } else if (cell.Holds == CXlsCell::Kind::Number) {
        // A cell without a type is read as a number.
        xml << R"("><v>)" << cell.Number << "</v></c>";
      } else {
        // A cell that holds neither is still written, since its format carries the fill and the
        // borders.
        xml << R"("/>)";
      }
    }
    xml << "</row>";
  }
  xml << "</sheetData>";
}

void WriteMerges(const CXlsSheet& sheet, CXmlPackage& xml) {
  // The list must not be empty in the file, so it is left out when nothing is merged.
  if (sheet.Merges.empty()) return;
  xml << R"(<mergeCells count=")" << sheet.Merges.size() << R"(">)";
  for (const Rect& merge : sheet.Merges) WriteRange(merge, xml << "<mergeCell");
  xml << "</mergeCells>";
}

void WritePage(const CXlsSheet& sheet, CXmlPackage& xml) {
  xml << R"(<pageMargins left=")" << sheet.LeftMargin << R"(" right=")" << sheet.RightMargin
      << R"(" top=")" << sheet.TopMargin << R"(" bottom=")" << sheet.BottomMargin
      << R"(" header="0" footer="0"/><pageSetup)";
  // Without a paper size the reader's default applies.
  if (sheet.PaperSize > 0) xml << R"( paperSize=")" << sheet.PaperSize << R"(")";
  xml << R"( orientation=")" << (sheet.IsLandscape ? "landscape" : "portrait") << R"("/>)";

  const std::size_t breaks = sheet.PageBreaks.size();
  if (breaks == 0) return;
  xml << R"(<rowBreaks count=")" << breaks << R"(" manualBreakCount=")" << breaks << R"(">)";
  for (const std::int32_t row : sheet.PageBreaks) {
    // The id counts rows from 0 and the break lies above that row, so 5 separates the rows shown
    // as 5 and 6. The max is the last of the 16,384 columns, counted from 0, so the break spans
    // the whole sheet.
    xml << R"(<brk id=")" << row << R"(" max="16383" man="1"/>)";
  }
  xml << "</rowBreaks>";
}

// --- pictures ----------------------------------------------------------------------------------

// The corner lies so many pixels to the right of the top left of its cell, and below it.
void WriteCorner(std::string_view name, std::int32_t column, std::int32_t row,
                 platform::Point offset, CXmlPackage& xml) {
  // Drawings measure in units of 914,400 to the inch: 9,525 for a pixel at 96 to the inch, 12,700
  // for a point. The vertical offset goes through PointsOfRow, as the row heights do, so both are
  // converted alike. The cast is there because the format takes whole units only.
  constexpr std::int64_t kUnitsPerPixel = 9525, kUnitsPerPoint = 12'700;
  xml << "<xdr:" << name << "><xdr:col>" << column << "</xdr:col><xdr:colOff>"
      << offset.x * kUnitsPerPixel << "</xdr:colOff><xdr:row>" << row << "</xdr:row><xdr:rowOff>"
      << static_cast<std::int64_t>(PointsOfRow(offset.y) * kUnitsPerPoint)
      << "</xdr:rowOff></xdr:" << name << ">";
}

void WriteCorners(const CXlsSheet& sheet, const TSheetPicture& picture, CXmlPackage& xml) {
  const Rect& area = picture.Area;
  const Rect offsets = sheet.OffsetsOf(picture);
  WriteCorner("from", area.left, area.top, {offsets.left, offsets.top}, xml);
  // Without an inset the picture ends where the next cell begins, so the corner is that cell's top
  // left with no offset: a right of 3 means the left edge of column 3. With an inset the corner
  // lies inside the last cell of the area, and the offsets count from that cell's top left.
  if (picture.Inset == 0) return WriteCorner("to", area.right, area.bottom, {}, xml);
  WriteCorner("to", area.right - 1, area.bottom - 1, {offsets.right, offsets.bottom}, xml);
}

void WriteDrawing(const CXlsSheet& sheet, const std::string& part, CXmlPackage& xml) {
  xml.BeginPart(part, "drawing");
  xml << R"(<xdr:wsDr xmlns:xdr="http://schemas.openxmlformats.org/drawingml/2006/spreadsheetDrawing")"
      << R"( xmlns:a="http://schemas.openxmlformats.org/drawingml/2006/main")" << kRelationNamespace
      << ">";
  // Pictures that show the same file share one relation. If a sheet shows the files 4, 7 and 4,
  // they embed rId1, rId2 and rId1.
  ValueTable<std::size_t> files;
  int number = 0;
  for (const TSheetPicture& picture : sheet.Pictures) {
    ++number;
    // With oneCell the picture moves with its cells but isn't stretched when they are resized.
    xml << R"(<xdr:twoCellAnchor editAs="oneCell">)";
    WriteCorners(sheet, picture, xml);
    xml << R"(<xdr:pic><xdr:nvPicPr><xdr:cNvPr id=")" << number + 1 << R"(" name="Picture )"
        << number
        << R"("/><xdr:cNvPicPr><a:picLocks noChangeAspect="1"/></xdr:cNvPicPr></xdr:nvPicPr>)"
        << R"(<xdr:blipFill><a:blip r:embed="rId)" << files.Add(picture.Picture) + 1
        << R"("/><a:stretch><a:fillRect/></a:stretch></xdr:blipFill>)"
        << R"(<xdr:spPr><a:prstGeom prst="rect"><a:avLst/></a:prstGeom></xdr:spPr>)"
        << "</xdr:pic><xdr:clientData/></xdr:twoCellAnchor>";
  }
  xml << "</xdr:wsDr>";

  // The table is complete only after the loop. Its order gives the ids used above, and the targets
  // are relative to xl/drawings.
  std::vector<CXmlPackage::Relation> relations;
  for (const std::size_t file : files) relations.push_back({"image", "../" + PartOfPicture(file)});
  xml.AddRelations(part, relations);
}

}  // namespace

void WriteXmlSheet(const CXlsBook& book, std::size_t index, CXmlPackage& xml) {
  const CXlsSheet& sheet = book.Sheets[index];
  const std::string part = "xl/" + PartOfSheet(index);
  xml.BeginPart(part, "spreadsheetml.worksheet");
  xml << "<worksheet" << kSheetNamespace << kRelationNamespace << "><dimension";
  WriteRange({0, 0, sheet.ColumnCount(), sheet.RowCount()}, xml);
  // Only the first sheet is marked as selected, since several selected tabs would be edited as a
  // group.
  xml << "<sheetViews><sheetView" << (index == 0 ? R"( tabSelected="1")" : "")
      << R"( workbookViewId="0"/></sheetViews><sheetFormatPr defaultRowHeight=")"
      << PointsOfRow(sheet.DefaultRowHeight) << R"(" customHeight="1"/>)";
  WriteColumns(book, sheet, xml);
  WriteRows(sheet, xml);
  WriteMerges(sheet, xml);
  WritePage(sheet, xml);
  // The drawing has to come after the page setup and the breaks. Its rId1 is the single relation
  // added below.
  xml << (sheet.Pictures.empty() ? "" : R"(<drawing r:id="rId1"/>)") << "</worksheet>";
  if (sheet.Pictures.empty()) return;

  // The number is the sheet's, so it may leave gaps: if only the third sheet has pictures, the
  // file is drawing3.xml.
  const std::string drawing = "drawings/drawing" + std::to_string(index + 1) + ".xml";
  xml.AddRelations(part, {{"drawing", "../" + drawing}});
  WriteDrawing(sheet, "xl/" + drawing, xml);
}

}  // namespace ZRExport
