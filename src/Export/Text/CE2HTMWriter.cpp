/*
 * Writes the cells of a report as the text of one HTML page. Prepare collects the fonts and writes
 * the head with a style rule for each, so that cells can name a font by its number. After that
 * BeginRow decides for each row whether the open table goes on, and the cells are appended to
 * file_ in the order they come. openTable_ holds the style of the table being written, and text
 * cells name a font or a background just where they differ from it, so a table must be open before
 * a cell is written. EndDocument closes the page and appends the pictures that it does not hold
 * itself.
 */
#include "Export/Text/CE2HTMWriter.h"

#include <utility>

#include "Reuse/Text/Base64.h"
#include "Reuse/Text/HexDigits.h"
#include "Reuse/Text/MarkupEscape.h"
#include "Reuse/Text/SplitText.h"
#include "define/Export/CWebPictures.h"
#include "define/Report/CZRReport.h"
#include "platform/text/locale.h"

namespace ZRExport {
namespace {

using ZRReuse::kAlignLeft, ZRReuse::kAlignMiddle, ZRReuse::kAlignRight, ZRReuse::kAlignTop;

std::u16string HexOf(std::uint8_t byte) {
  const std::string digits = ZRReuse::ByteToHexDigits(byte);
  return {digits.begin(), digits.end()};
}

// Red is the lowest byte of the color, so the bytes go out from the low end: 0xFF8000 gives 00, 80
// and FF. The narrow parameter of HexOf cuts off the higher bits of each shifted value.
std::u16string ColorText(OLE_COLOR color) {
  std::u16string text = u"#" + HexOf(color) + HexOf(color >> 8) + HexOf(color >> 16);
  for (char16_t& c : text) c = platform::FoldAscii(c);
  return text;
}

bool IsHarmless(char16_t c) {
  return platform::IsDigit(c) || platform::IsAsciiLetter(c) || c == u'-' || c == u'_' || c == u'.';
}

// Entities mean nothing inside a style sheet, and "</style>" would end it.
std::u16string CssString(std::u16string_view text) {
  std::u16string quoted = u"\"";
  for (const char16_t c : text) {
    if (c >= 0x80 || c == u' ' || IsHarmless(c)) {
      quoted += c;
    } else {
      // A double quote becomes \22 and a blank. The blank ends the escape, since a hex digit
      // behind it would otherwise count as part of the number.
      quoted += u'\\' + HexOf(c) + u' ';
    }
  }
  return quoted + u'"';
}

}  // namespace

CE2HTMWriter::CE2HTMWriter(const ZRDefine::CZRE2HTMOption& option, std::int32_t averageCharWidth)
    : CE2CellWriter(option, {.Pictures = true}, UsualTolerances(averageCharWidth)),
      option_(option),
      holdsPictures_(option.MailExportFile) {}

void CE2HTMWriter::WriteLine(std::u16string_view text) { (file_ << text).EndLine(); }

// --- the page ----------------------------------------------------------------------------------

void CE2HTMWriter::Prepare(const CellPages& pages) {
  // All fonts have to be in the table before the rules are written below. A font that a cell
  // brought later would name a class without a rule.
  fonts_.Add(reportFont_ = pages.Report.Font->UsingFont());
  for (const BandStyle& style : Collection.Styles.Bands) {
    if (style.TableFont) fonts_.Add(style.TableFont);
  }
  for (const CellStyle& style : Collection.Styles.Cells) {
    if (style.Font) fonts_.Add(style.Font);
  }
  WriteLine(u"<html>\r\n<head>");
  WriteLine(u"<title>" + ZRReuse::XmlEscapeText(option_.Title) + u"</title>");
  WriteLine(uR"(<meta http-equiv="Content-Type" content="text/html; charset=utf-8">)");
  // The comment marks hide the rules from browsers that know no style sheets and would show them
  // as text.
  WriteLine(u"<style>\r\n<!--");
  for (std::size_t i = 0; i < fonts_.size(); ++i) WriteFontRule(fonts_[i]);
  WriteLine(u"-->\r\n</style>\r\n</head>\r\n<body>");
}

void CE2HTMWriter::WriteFontRule(const Font* font) {
  const auto& description = font->Description();
  // Add answers the number of a font that is in the table already, so the names here match those
  // of WriteClass and count from zrcss1.
  file_ << u".zrcss" << fonts_.Add(font) + 1 << u" { font-family: " << CssString(description.name)
        << u"; font-size: " << static_cast<std::int32_t>(description.Points()) << u"pt";
  if (description.italic) file_ << u";  font-style: italic";
  if (description.Bold()) file_ << u";  font-weight: bold";
  if (description.underline) {
    // A font that is both underlined and struck through gets the underline alone.
    file_ << u"; text-decoration: underline";
  } else if (description.strikethrough) {
    file_ << u"; text-decoration: line-through";
  }
  WriteLine(u" }");
}

void CE2HTMWriter::WriteClass(const Font* font) {
  file_ << u" class=\"zrcss" << fonts_.Add(font) + 1 << u"\"";
}

void CE2HTMWriter::EndDocument(ZRReuse::CTaskMemBuffer& output) {
  // No table is open if the report had no rows.
  if (openTable_) WriteLine(u"</table>");
  WriteLine(u"</body>\r\n</html>");
  output.Append(file_.Bytes());
  // The img tags of a mailed page hold the bytes already. Otherwise the JPEG files follow the page
  // in the same buffer.
  if (holdsPictures_) return;
  for (const CellPicture& picture : Collection.Pictures.Files()) {
    output.Append(option_.Pictures().WithNameOfPage(picture.Jpeg));
  }
}

// --- tables and rows ---------------------------------------------------------------------------

bool CE2HTMWriter::NeedsNewTable(const CellBand* band) const {
  // The first row needs a table even without a band, because the cells read openTable_.
  if (!openTable_) return true;
  if (!band || band == bandOfTable_ || IsRowCovered()) return false;  // No table ends in a cell.
  // From here on the band is another one than that which began the table, so outside a grid it
  // gets its own.
  if (!StyleOf(*band).IsInGrid()) return true;
  // All rows of a detail grid share a table. What is left of such a row below a sub-report gets
  // none of its own, whose border would frame a row of empty cells.
  const bool isBelowSubReport = pageOfTable_ == &Table() && bandOfTable_ && band < bandOfTable_;
  // The test above compares addresses, which tell an order just among the bands of one page, hence
  // the check of pageOfTable_. A grid row joins an open grid table whichever band began it.
  return !openTable_->IsInGrid() && !isBelowSubReport;
}

void CE2HTMWriter::BeginRow() {
  const CellBand* const band = InnermostBand();
  if (NeedsNewTable(band)) OpenTable(band);
  file_ << u"<tr height=" << RowHeight();
  WriteLine(u">");
}

void CE2HTMWriter::OpenTable(const CellBand* band) {
  if (openTable_) WriteLine(u"</table>");
  bandOfTable_ = band;
  pageOfTable_ = &Table();
  // This is a copy, so the font filled in below does not change the style that the bands share. A
  // row without a band gets the default style.
  BandStyle& table = openTable_.emplace(band ? StyleOf(*band) : BandStyle{});
  if (!table.TableFont) table.TableFont = reportFont_;
  file_ << u"<table border=" << table.TableBorder << u" width=\"" << Grid().X(Grid().ColumnCount())
        << u"\" cellspacing=\"0\"";
  if (table.TableBorder > 0) file_ << uR"( bordercolordark="#FFFFFF"  bordercolor="#000000")";
  file_ << u" bgcolor=" << ColorText(table.TableColor);
  WriteClass(table.TableFont);
  WriteLine(u">");
  // A browser would have to guess the width of a column that only spanning cells reach.
  for (std::int32_t column = 0; column < Grid().ColumnCount(); ++column) {
    file_ << u"<col width=\"" << Grid().WidthOf(column, column + 1) << u"\">";
  }
  file_.EndLine();
}

// --- cells -------------------------------------------------------------------------------------

void CE2HTMWriter::OpenCell(const Rect& place, OLE_COLOR backColor) {
  file_ << u"<td ";
  // A cell across all columns is as wide as the table, which has its width already.
  if (place.Width() < Grid().ColumnCount()) {
    file_ << u"width=\"" << Grid().WidthOf(place.left, place.right) << u"\"";
  }
  if (backColor != openTable_->TableColor) file_ << u" bgcolor=" << ColorText(backColor);
}

// This ends the tag that OpenCell or WritePicture left open, so all other attributes must be
// written before it.
void CE2HTMWriter::WriteSpans(const Rect& place) {
  if (place.Width() > 1) file_ << u" colspan=\"" << place.Width() << u"\"";
  if (place.Height() > 1) file_ << u" rowspan=\"" << place.Height() << u"\"";
  file_ << u">";
}

void CE2HTMWriter::WriteCell(const CellRecord& cell) {
  if (const CellPicture* const picture = PictureOf(cell)) {
    WritePicture(cell, *picture);
  } else {
    WriteText(cell);
  }
  // Both branches leave the cell open and it ends here, which lets WriteText return early.
  WriteLine(u"</td>");
}

std::u16string CE2HTMWriter::AddressOf(const CellPicture& picture) const {
  if (!holdsPictures_) return option_.Pictures().AddressOf(picture.Number);
  const std::string bytes = ZRReuse::Base64EncodeBytes(picture.Jpeg);
  // Base64 consists of ASCII characters, so each byte can be widened to a character as it is.
  return u"data:image/jpeg;base64," + std::u16string(bytes.begin(), bytes.end());
}

void CE2HTMWriter::WritePicture(const CellRecord& cell, const CellPicture& picture) {
  file_ << u"<td";
  WriteSpans(cell.Place);
  const auto [width, height] = SizeOf(cell);
  file_ << u"<img src=\"" << AddressOf(picture) << u"\" width=\"" << width << u"\" height=\""
        << height << u"\">";
}

void CE2HTMWriter::WriteText(const CellRecord& cell) {
  const CellStyle& style = StyleOf(cell);
  OpenCell(cell.Place, style.BackColor);
  // Browsers center a cell's content vertically by themselves, so the middle needs no attribute.
  if (!(style.Align & kAlignMiddle)) {
    file_ << (style.Align & kAlignTop ? u" valign=\"top\"" : u" valign=\"bottom\"");
  }
  WriteSpans(cell.Place);
  file_ << u"<p";
  // Without a class the paragraph inherits the font of the table.
  if (style.Font && style.Font != openTable_->TableFont) WriteClass(style.Font);
  if (!(style.Align & kAlignLeft)) {
    file_ << (style.Align & kAlignRight ? u" align=\"right\"" : u" align=\"center\"");
  }
  file_ << u">";
  if (style.TextColor != 0) file_ << u"<font color=" << ColorText(style.TextColor) << u">";

  if (cell.Kind != CellKind::Text || cell.IsEmpty()) {
    // Some browsers draw no border around a cell that has no content.
    file_ << u"&nbsp;";
    return;
  }
  std::u16string_view separator;
  for (std::u16string_view line : ZRReuse::SplitLines(TextOf(cell))) {
    // The separator is empty before the first line and a break before each later one.
    file_ << std::exchange(separator, u"<br>");
    // Browsers break no line at an escaped blank, so a long text would widen its table.
    for (std::size_t blank; style.Wraps && (blank = line.find(u' ')) != line.npos;) {
      // The blank stays in front of its <wbr>. Of "to be" the loop writes "to" with the blank, and
      // the line behind the loop writes "be".
      file_ << ZRReuse::HtmlEscapeText(line.substr(0, blank + 1)) << u"<wbr>";
      line.remove_prefix(blank + 1);
    }
    file_ << ZRReuse::HtmlEscapeText(line);
  }
}

// Outside a grid each column gets a cell of its own, which keeps the columns in their places.
void CE2HTMWriter::WriteBlank(std::int32_t first, std::int32_t end, const CellBand* band) {
  // A gap from column 2 to 5 becomes one cell with a colspan of 3 in a grid, and three cells
  // outside it. An empty gap gives a step of 0, but then the loop does not run.
  const std::int32_t step = openTable_->IsInGrid() ? end - first : 1;
  for (; first < end; first += step) {
    const Rect place{first, 0, first + step, 1};
    OpenCell(place, band ? StyleOf(*band).BackColor : kWhite);
    WriteSpans(place);
    WriteLine(u"&nbsp;</td>");
  }
}

}  // namespace ZRExport
