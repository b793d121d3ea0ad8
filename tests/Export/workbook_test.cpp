// Workbooks in both forms, read back by other programs; see read_workbook.py.
#include <clocale>

#include "Export/Workbook/CCellFormats.h"
#include "Export/cell_report.h"
#include "Print/nested_report.h"
#include "Reuse/Messages/CZRException.h"
#include "define/Control/CZRMemoBox.h"
#include "define/Control/CZRShapeBox.h"
#include "support/folders.h"
#include "support/test_file.h"

namespace {

using namespace ZRDefine;
using testing::AllOf;
using testing::ElementsAre;
using testing::EndsWith;
using testing::HasSubstr;

// The packages of the system are there only for its own Python.
const std::string kPython = "/usr/bin/python3 -B -X utf8 ";

// Exports a report and has another program read the workbook. Tests change option between calls of
// Read, and the next export follows it.
struct BinaryWorkbook : testing_support::CellReport {
  CZRE2XLSOption& option = Prepare<CZRE2XLSOption>(zretXLS);
  BinaryWorkbook() { option.SameAsPrint = option.ExportPageBreak = false; }

  // Each aspect gives one line per sheet, in the order asked for, and an empty line where the
  // sheet has nothing of the kind. The sales default to none, for reports that consist of headers.
  std::string Read(const std::string& aspects, const std::vector<Sale>& sales = {}) {
    return TestFile("book", Export(sales))
        .Run(kPython + "\"" TEST_DATA "/../Export/read_workbook.py\" book " + aspects);
  }
  CZRTextBox& BoxOf(std::int32_t column) {
    return dynamic_cast<CZRTextBox&>(
        *grid.Columns->ItemAt(column)->ContentCell()->Controls->ItemAt(1));
  }
};

// Runs each TEST_P in both forms. isXml is a member set before the constructor's body, which needs
// it, and GetParam is valid by then.
struct Workbook : BinaryWorkbook, testing::WithParamInterface<bool> {
  const bool isXml = GetParam();
  Workbook() { option.ToXlsxFormat = isXml; }
};
INSTANTIATE_TEST_SUITE_P(, Workbook, testing::Bool(),
                         [](const auto& form) { return form.param ? "Xml" : "Binary"; });

// Each colour is looked up in a new palette, and shown as wanted.
TEST(WorkbookModel, ThePaletteShowsTheColoursOfTheReport) {
  // The first colour is the one asked for, the second what the palette gives. 0x000001 is near
  // enough to black to share its entry, while 0xF7F7F7, 8 steps from white in each channel, gets
  // its own.
  const std::pair<OLE_COLOR, OLE_COLOR> cases[] = {
      {0x000000, 0x000000}, {0x000001, 0x000000}, {0xFFFFFF, 0xFFFFFF}, {0xFDFEFE, 0xFFFFFF},
      {0xF7F7F7, 0xF7F7F7}, {0xFFF8F0, 0xFFF8F0}, {0x5C4C0F, 0x5C4C0F}, {0x0000FE, 0x0000FF}};
  for (const auto& [color, shown] : cases) {
    ZRExport::CXlsPalette palette;
    EXPECT_EQ(palette.ColorOf(palette.IndexOf(color)), shown) << color;
  }
}

TEST(WorkbookModel, AFullPaletteShowsTheNearestColours) {
  ZRExport::CXlsPalette palette;
  // These are 64 different colours, eight steps of 0x20 in the low byte by eight in the middle
  // one, from 0x400010 to 0x40E0F0. Black and white keep entries 8 and 9 all the same, so
  // 0xF0F0F0, which comes too late for an entry, ends as white.
  for (OLE_COLOR i = 0; i < 64; ++i) palette.IndexOf(0x400010 + i % 8 * 0x20 + i / 8 * 0x2000);
  EXPECT_EQ(palette.ColorOf(8), 0x000000u);
  EXPECT_EQ(palette.ColorOf(9), 0xFFFFFFu);
  EXPECT_EQ(palette.ColorOf(palette.IndexOf(0x400010)), 0x400010u);
  EXPECT_EQ(palette.ColorOf(palette.IndexOf(0xF0F0F0)), 0xFFFFFFu);
}

TEST(WorkbookModel, RefusesMoreFormatsThanSpreadsheetsTake) {
  ZRExport::CXlsBook book;
  for (std::uint32_t font = 1; font < 64'000; ++font) book.AddFormat({.Font = font});
  EXPECT_THROW(book.AddFormat({.Wraps = true}), ZRReuse::CZRException);
}

TEST(WorkbookModel, WholeNumbersLoseOptionalDecimals) {
  // Decimals written as # go, and the point with them, or 5 would appear as "5.". A 0 among the
  // decimals keeps its section as it is, each section is judged alone, and text in quotes stays
  // untouched.
  const std::pair<std::u16string, std::u16string> cases[] = {{u"#,##0.##", u"#,##0"},
                                                             {u"0.#;-0.#", u"0;-0"},
                                                             {u"0.##%", u"0%"},
                                                             {u"0.#;-0.00", u"0;-0.00"},
                                                             {u"0.#;0.# \"Nr.#\"", u"0;0 \"Nr.#\""},
                                                             {u"0.0#", u"0.0#"},
                                                             {u"0.", u"0."}};
  for (const auto& [format, whole] : cases) EXPECT_EQ(ZRExport::WholeNumberFormat(format), whole);
}

TEST(WorkbookModel, SheetsHaveNamesThatSpreadsheetsTake) {
  const std::u16string thirty(30, u'x');
  const struct {
    std::u16string title, suffix, name;
  } cases[] = {
      {u"a/b:c？\n", u"", u"abc"},
      {u"ABC", u"", u"ABC(2)"},
      {u"abc(3)", u"", u"abc(3)"},
      {u"abc", u"", u"abc(4)"},
      {u"'*'", u"", u"ZorbelReport"},
      {u"'it's'", u"", u"it's"},
      {u"history", u"", u"history(2)"},
      {thirty + u"'y", u"", thirty},
      {thirty + u"\U0001F375", u"", thirty.substr(2) + u"(2)"},
      {thirty, u"12", thirty.substr(1) + u"12"},
  };
  // The names go into one book, so the order of the cases counts: ABC clashes with abc because
  // capitals make no difference, and the later abc becomes (4) because (2) and (3) are taken. A
  // name has at most 31 units. The one with the cup would end in half of it, so it is cut to 30,
  // found taken, and cut to 28 to make room for "(2)".
  ZRExport::CXlsBook book;
  for (const auto& [title, suffix, name] : cases)
    EXPECT_EQ(book.AddSheet({}, title, suffix).Name, name);
}

TEST_P(Workbook, NumbersAreNumbersAndTextsStayTexts) {
  grid.Recordset->FieldByName(u"Amount")->SetFormat(u"#,##0.##");
  // 1234.567 is stored whole although its format shows two decimals, and -3 gets the format
  // without the point. 1e15 has 16 digits, more than a spreadsheet keeps, and goes as text. "=1+1"
  // doesn't become a formula, and 007 keeps its zeros.
  EXPECT_EQ(
      Read("values numbers", {{u"=1+1", 1234.567}, {u"007", -3}, {u"", 1e15}}),
      "A1='City' B1='Amount' A2='=1+1' B2=1234.567 A3='007' B3=-3.0 B4='1,000,000,000,000,000'\n"
      "B2=#,##0.## B3=#,##0 B4=#,##0.##\n");
}

// An accountant's format and a locale that groups digits by a blank of its own leave amounts whole.
TEST_P(Workbook, EveryAmountCounts) {
  grid.Recordset->FieldByName(u"Amount")->SetFormat(u"#,##0.00;(#,##0.00)");
  EXPECT_EQ(Read("values numbers", {{u"", 5000}, {u"", -1200}}),
            "A1='City' B1='Amount' B2=5000.0 B3=-1200.0\n"
            "B2=#,##0.00;(#,##0.00);#,##0.00 B3=#,##0.00;(#,##0.00);#,##0.00\n");
  const auto locale = platform::CurrentLocale().language;
  platform::SetLocale(0x040C);  // This is French.
  grid.Recordset->FieldByName(u"Amount")->SetFormat(u"#,##0.00");
  EXPECT_THAT(Read("values", {{u"", 1234567.5}}), EndsWith("B2=1234567.5\n"));
  platform::SetLocale(locale);
}

// A text that only one sign or zero has doesn't keep their amounts from the sum.
TEST_P(Workbook, ColumnsAddUpAndLookLikeThePage) {
  // Words are put in quotes. A negative section with a word in place of a sign gets a minus, as in
  // -0.00 "CR", while brackets or a minus of its own are left alone. A format of two sections gets
  // a third for zero, equal to the first.
  const std::pair<std::u16string, std::string> cases[] = {
      {u"+0.00;-0.00", "+0.00;-0.00;+0.00"},
      {u"0.00 ;(0.00)", "0.00 ;(0.00);0.00 "},
      {u"0.00;0.00 CR;-", "0.00;-0.00 \"CR\";-"},
      {u"0.00 DR;-0.00;none", "0.00 \"DR\";-0.00;\"none\""}};
  for (const auto& [format, shown] : cases) {
    grid.Recordset->FieldByName(u"Amount")->SetFormat(format);
    EXPECT_EQ(Read("values numbers", {{u"", 500}, {u"", -200}, {u"", 0}}),
              "A1='City' B1='Amount' B2=500.0 B3=-200.0 B4=0.0\nB2=" + shown + " B3=" + shown +
                  " B4=" + shown + "\n");
  }
  grid.Recordset->FieldByName(u"Amount")->SetFormat(u"€0.00;-€0.00");
  EXPECT_THAT(Read("values", {{u"", 500}, {u"", -200}}), EndsWith("B2='€500.00' B3='-€200.00'\n"));
  BoxOf(2).TextFormat->HtmlTags = true;
  grid.Recordset->FieldByName(u"Amount")->SetFormat(u"0.00;<i>CR</i> 0.00");
  EXPECT_THAT(Read("values numbers", {{u"", -200}}),
              EndsWith("B2=-200.0\nB2=0.00;\"CR\" -0.00;0.00\n"));
}

// A spreadsheet would show the first two a cent too low, and give the third a sign.
TEST_P(Workbook, ComputedAmountsLoseTheirInexactDigits) {
  grid.Recordset->FieldByName(u"Amount")->SetFormat(u"0.00;(0.00)");
  // Binary fractions miss the decimal result by a trace: 2.5 * 1.19 lies just below 2.975, and two
  // decimals would show 2.97. The trace is dropped, and the remainder of the third sum becomes 0.
  // Digits that count stay: -0.004 and 1234567.1234567 arrive as they are.
  const std::vector<Sale> sales = {
      {u"", 2.5 * 1.19}, {u"", 33.5 * 1.19 - 33.5},      {u"", 1234.56 + 99.99 - 1334.55},
      {u"", -0.004},     {u"", 7634931.91 - 7629845.94}, {u"", 1234567.1234567}};
  EXPECT_THAT(Read("values", sales),
              EndsWith("B2=2.975 B3=6.365 B4=0.0 B5=-0.004 B6=5085.97 B7=1234567.1234567\n"));
}

TEST_P(Workbook, AnAmountWithoutShownDecimalsHasNoPoint) {
  grid.Recordset->FieldByName(u"Amount")->SetFormat(u"0.##%");
  // What counts is the amount as shown: 0.119999 is 11.9999%, which two decimals round to 12%, so
  // it has the format without a point like 0.12. 0.1195 is 11.95% and keeps its decimals.
  EXPECT_THAT(Read("numbers", {{u"", 0.12}, {u"", 0.119999}, {u"", 0.1234}, {u"", 0.1195}}),
              EndsWith("B2=0% B3=0% B4=0.##% B5=0.##%\n"));
}

// The remark goes on over three pages. The amount beside it stands on the one that shows it.
TEST_P(Workbook, ARowOnSeveralPagesHasItsAmountOnce) {
  option.SameAsPrint = option.ExportPageBreak = true;
  BoxOf(1).SetWordWrap(true);
  BoxOf(1).CanGrow = true;
  std::u16string remark;
  for (int i = 0; i < 25; ++i) remark += u"line\n";
  const std::string values = Read("values", {{u"a", 100}, {remark, 250}, {u"c", 1}});
  EXPECT_THAT(values, AllOf(HasSubstr("=100.0"), HasSubstr("=250.0"), EndsWith("=1.0\n")));
  EXPECT_EQ(values.find("=250.0"), values.rfind("=250.0"));
}

TEST_P(Workbook, EachRowHasTheFormatThatItsHandlerSets) {
  // The handler changes the format of one shared field row after row. Each cell has to take the
  // format while its row is made, or the last one would apply to all three.
  grid.ColumnContent->FormatScript =
      u"var n = Report.FieldByName('Amount'); n.Format = n.AsFloat < 1 ? '0.0%' : '0.00';";
  EXPECT_THAT(Read("numbers", {{u"", 7.35}, {u"", 0.125}, {u"", 2}}),
              EndsWith("B2=0.00 B3=0.0% B4=0.00\n"));
}

TEST_P(Workbook, AHandlersTextReplacesTheNumber) {
  BoxOf(2).GetDisplayTextScript =
      u"var n = Report.FieldByName('Amount').AsFloat; if (n > 1) Sender.DisplayText = n > 2 ? '--' "
      u": '9';";
  EXPECT_THAT(Read("values", {{u"", 1}, {u"", 2}, {u"", 3}}), EndsWith("B2=1.0 B3='9' B4='--'\n"));
}

TEST_P(Workbook, SoDoesThatOfAField) {
  auto& amount = *grid.Recordset->FieldByName(u"Amount");
  amount.SetFormat(u"0.0");
  // The handler's '2.0' is what the format 0.0 gives for 2 as well, so that cell stays a number.
  // 'secret' differs and replaces the 3.
  amount.GetDisplayTextScript =
      u"if (Sender.AsFloat > 1) Sender.DisplayText = Sender.AsFloat > 2 ? 'secret' : '2.0';";
  const std::vector<Sale> sales = {{u"", 1}, {u"", 2}, {u"", 3}};
  EXPECT_THAT(Read("values", sales), EndsWith("B2=1.0 B3=2.0 B4='secret'\n"));
  auto& cell = *grid.Columns->ItemAt(2)->ContentCell();
  cell.SetFreeCell(true);
  auto& box = dynamic_cast<CZRMemoBox&>(*cell.Controls->Add(zrctMemoBox));
  box.Dock = zrdsFill;
  box.Text = u"[#Amount#]";
  EXPECT_THAT(Read("values", sales), EndsWith("B2=1.0 B3=2.0 B4='secret'\n"));
  // With a format of its own in the brackets, the text no longer comes from the field's handler,
  // so 3 is a number again.
  box.Text = u"[#Amount:0.00#]";
  EXPECT_THAT(Read("values", sales), EndsWith("B2=1.0 B3=2.0 B4=3.0\n"));
}

TEST_P(Workbook, AMoneyGridIsOneNumber) {
  grid.Recordset->FieldByName(u"Amount")->SetFormat(u"¥0.00");
  BoxOf(2).ShowMoneyLine = true;
  EXPECT_THAT(Read("values", {{u"", 12.75}}), EndsWith(" B2=12.75\n"));
}

TEST_P(Workbook, TextsArriveAsTheyWere) {
  // 0xD83C is the first half of a surrogate pair without its second. UTF-8 can't write it, so it
  // comes back as the replacement character.
  const std::u16string half = {u'a', 0xD83C};
  EXPECT_THAT(Read("values", {{u" <a> & \"茶\" "}, {u"1\r\n2\x01\uFFFF\U0001F375"}, {half}}),
              EndsWith(R"(A2=' <a> & "茶" ' B2=1.0 A3='1\n2\x01\uffff🍵' B3=1.0 A4='a�' B4=1.0)"
                       "\n"));
}

// In the binary form these cross from record to record, at every kind of place.
TEST_P(Workbook, LongTextsAreWhole) {
  // 5000 cups are 10,000 units of UTF-16. The x before the second text shifts each pair by one, so
  // a cut between records meets the other half of a pair.
  std::u16string cups;
  for (int i = 0; i < 5000; ++i) cups += u"\U0001F375";
  std::vector<Sale> sales = {{cups}, {u"x" + cups}, {std::u16string(40'000, u'y')}};
  for (char16_t c = 0x4E00; c < 0x4E00 + 3000; ++c) sales.push_back({std::u16string(c % 5 + 1, c)});
  std::string wanted = "A1='City' B1='Amount'";
  int row = 1;
  for (const Sale& sale : sales) {
    const std::string number = std::to_string(++row);
    // A cell takes 32,767 units, so this cuts the 40,000 letters and leaves the other texts alone.
    wanted += " A" + number + "='" + platform::ToUtf8(sale.city.substr(0, 32'767)) + "' B" +
              number + "=1.0";
  }
  EXPECT_TRUE(Read("values", sales) == wanted + "\n");
}

TEST_P(Workbook, ACellHasTheLooksOfItsControl) {
  report->DeleteDetailGrid();
  auto& header = AddHeader(48);
  // Colours have red in the low byte, so 0x00FFFF is yellow, FFFF00 in the workbook. The header's
  // colour fills what the box leaves free: B1 and the second row.
  header.BackColor = 0x00FFFF;
  auto& box = Add(header, u"a", {0, 0, 200, 24});
  box.Font->SetName(u"宋体");
  box.Font->SetPoint(10.5);
  box.Font->SetBold(true);
  box.Font->SetStrikethrough(true);
  box.ForeColor = 0x0000FF;
  box.SetTextAlign(zrtaTopRight);
  box.SetWordWrap(true);
  box.BackStyle = zrbkNormal;
  box.BackColor = 0x00FF00;
  box.Border->Styles = ZRBorderStyles(zrbsDrawLeft | zrbsDrawBottom);
  box.Border->Pen()->Width = 1.5;
  box.Border->Pen()->Style = zrpsDashDot;
  EXPECT_EQ(Read("first_look fills borders"),
            "宋体 10 FF0000 True False True False right top True\n"
            "A1=00FF00 B1=FFFF00 A2=FFFF00 B2=FFFF00\n"
            "A1=L:mediumDashDot000000,B:mediumDashDot000000\n");
}

// Else a spreadsheet shows a number that is too wide as ####, and cuts digits off an amount.
TEST_P(Workbook, FiguresAreWholeInTheirCells) {
  auto& header = AddHeader(144);
  Add(header, u"1,234,567,890.12 €", {0, 0, 96, 24});
  Add(header, u"Bartholomew Fitzgerald", {0, 24, 96, 48});
  Add(header, u"Bartholomew Fitzgerald", {0, 48, 96, 72}).ShrinkFontToFit = true;
  Add(header, u"3 €", {0, 72, 96, 96});
  auto& turned = Add(header, u"1,234,567,890.12 €", {0, 96, 96, 120});
  Add(header, u"2026-0001, 2026-0002, 2026-0003, 2026-0004, 2026-0005", {0, 120, 96, 144});
  turned.TextFormat->TextOrientation = zrtoD2UL2R1;
  grid.ColumnTitle->Visible = false;
  // A1 holds a figure too wide for its cell, and A3 a box that asks for shrinking. The name in A2
  // and the list of numbers in A6 stay as they are, 3 € fits, and the turned figure in A5 isn't
  // shrunk. B7 is the amount of the grid.
  EXPECT_EQ(Read("shrunk turns", {{u"Rome", 1}}), "A1=shrinks A3=shrinks B7=shrinks\nA5=90\n");
}

TEST_P(Workbook, EmptyCellsKeepTheLinesAndTheColourOfTheirRow) {
  grid.ColumnTitle->Visible = false;
  grid.ColLinePen->Color = 0xFF0000;
  grid.ShowRowLine = false;
  grid.ColumnContent->AlternatingBackColor = 0x00FFFF;
  EXPECT_EQ(Read("fills borders widths", {{u"a"}, {u""}}),
            "A2=FFFF00 B2=FFFF00\n"
            "A1=L:thin0000FF,R:thin0000FF B1=L:thin0000FF,R:thin0000FF "
            "A2=L:thin0000FF,R:thin0000FF B2=L:thin0000FF,R:thin0000FF\n"
            "96 73\n");
}

TEST_P(Workbook, HasThePageOfItsReport) {
  option.ExportPageBreak = option.SameAsPrint = true;
  report->Printer->SetPaperSize(11);
  report->Printer->SetPaperOrientation(zrpoLandscape);
  report->InsertPageHeader()->Height = 0.25;
  report->InsertPageFooter()->Height = 0.125;
  option.ExportPageHeaderFooter = false;
  grid.ColumnTitle->RepeatStyle = zrrsOnPage;
  grid.ColumnContent->Height = 2;
  const std::vector<Sale> sales(3, {u"a"});
  EXPECT_EQ(Read("page breaks heights", sales),
            "0.312 0.000 0.312 0.000 11 True\n2 4\n25 192 25 192 25 192\n");

  // ExpandRowHeight makes the rows a quarter higher: 24 becomes 30, 192 becomes 240 and 12 becomes
  // 15. With the page breaks off, the line for them is empty.
  option.ColumnTitleForbidRepeat = option.ExpandRowHeight = option.ExportPageHeaderFooter = true;
  option.PageRightMargin = 0.5;
  option.SameAsPrint = option.ExportPageBreak = false;
  EXPECT_EQ(Read("page breaks heights", {{u"a"}}),
            "0.312 0.500 0.031 0.094 11 True\n\n30 31 240 15\n");
}

TEST_P(Workbook, MergesAndPicturesEndWithTheirSheet) {
  report->DeleteDetailGrid();
  report->Title = u"Sales";
  auto& header = AddHeader(96);
  Add(header, u"high", {0, 0, 100, 96});
  Add(header, zrctShapeBox, {100, 0, 200, 72});
  for (int top = 0; top < 96; top += 24) Add(header, zrctShapeBox, {200, top, 324, top + 24});
  EXPECT_EQ(Read("merges pictures"), "A1:A4 B1:B3\nB1:B3=1 C1:C1=2 C2:C2=2 C3:C3=2 C4:C4=2\n");

  // The first sheet now ends after two rows, so "high" is merged over A1:A2 in both, with its text
  // in the first. The picture in B loses its third row and isn't continued. The number behind =
  // names the picture, which the four equal shapes share.
  option.NewSheetRows = 2;
  EXPECT_EQ(Read("size values merges pictures"),
            "Sales 2\nA1='high'\nA1:A2 B1:B2\nB1:B2=1 C1:C1=2 C2:C2=2\n"
            "Sales2 2\n\nA1:A2\nC1:C1=1 C2:C2=1\n");
}

TEST_P(Workbook, WhatAHandlerPaintsIsAPicture) {
  report->DeleteDetailGrid();
  auto& header = AddHeader(24);
  for (const auto text : {u"", u"text"}) {
    auto& box = Add(header, text, {*text ? 100 : 0, 0, *text ? 200 : 100, 24});
    box.CustomDraw = true;
    // For the box without a text the script draws more than the default, so that one becomes a
    // picture. For the other it calls DrawDefault alone, and the text stays a text.
    box.CustomDrawScript =
        u"Sender.DrawDefault(); if (!Sender.AsStaticBox.Text) Report.Graphics.DrawLabelText('7', "
        u"0, 0);";
  }
  EXPECT_EQ(Read("values pictures"), "B1='text'\nA1:A1=1\n");
}

TEST_P(Workbook, OnlyTheBinaryFormSplitsHighRows) {
  report->Printer->SetDesignPaperLength(20);
  report->DeleteDetailGrid();
  auto& header = AddHeader(1049);
  Add(header, u"above", {0, 0, 100, 1025});
  Add(header, u"a", {100, 0, 324, 24});
  Add(header, zrctShapeBox, {100, 24, 200, 1025});
  Add(header, u"b", {200, 24, 324, 1025});
  Add(header, u"below", {0, 1025, 100, 1049});
  // The middle row is 1025 - 24 = 1001 pixels high. The binary form takes it as 335 + 333 + 333
  // and merges the cells over these rows, and "below" moves from row 3 to row 5.
  EXPECT_EQ(Read("heights merges pictures values"),
            isXml ? "24 1001 24\nA1:A2 B1:C1\nB2:B2=1\nA1='above' B1='a' C2='b' A3='below'\n"
                  : "24 335 333 333 24\nA1:A4 B1:C1 B2:B4 C2:C4\nB2:B4=1\n"
                    "A1='above' B1='a' C2='b' A5='below'\n");
}

TEST_P(Workbook, OnlyTheXmlFormTakes300Columns) {
  // 298 columns join the two of the grid. KN is the 300th: 11 for K times 26, and 14 for N.
  for (int i = 2; i < 300; ++i) grid.AddColumn(u"", u"t", u"City", 0.5);
  if (isXml) {
    EXPECT_THAT(Read("values"), EndsWith(" KN1='t'\n"));
  } else {
    EXPECT_EQ(Export(), "");
    EXPECT_THAT(messages.texts, ElementsAre(u"导出 Excel 97-2003 列数不能超过256，导出不成功。"));
  }
}

TEST_P(Workbook, IgnoresTheLocaleOfItsHost) {
  const TestFile folder("empty", "");
  const std::string path =
      folder.Run("localedef -i de_DE -f ISO-8859-1 ./comma; printf %s \"$PWD\"");
  // LOCPATH tells the C library where to look for the locale that was just built. It is removed as
  // soon as setlocale has loaded it, so that programs started later don't get it.
  setenv("LOCPATH", path.c_str(), 1);
  const bool isSet = std::setlocale(LC_NUMERIC, "comma");
  unsetenv("LOCPATH");
  // Without a decimal comma in force the rest would pass and prove nothing.
  ASSERT_TRUE(isSet && *std::localeconv()->decimal_point == ',') << path;
  EXPECT_THAT(Read("values heights page", {{u"", 0.5}}),
              EndsWith("B2=0.5\n25 24\n0.312 0.000 0.312 0.312 256 False\n"));
  std::setlocale(LC_NUMERIC, "C");
}

TEST_F(BinaryWorkbook, NestedContentBecomesCellsOrASheetOfItsOwn) {
  option.OnlyExportDetailGrid = false;
  testing_support::AddFreeGrid(*AddHeader(48).Controls, {u"form", u"[#Count(City)#] sale"});
  GridReport child;
  child.report->Title = u"Items";
  auto& items = dynamic_cast<CZRSubReport&>(*AddHeader(24).Controls->Add(zrctSubReport));
  items.Dock = zrdsFill;
  items.ToNewExcelSheet = true;
  items.SetReport(child.report.get());
  child.report->LoadDataFromXML(u"Oslo,2");
  EXPECT_EQ(Read("values", {{u"Rome"}}),
            "A1='form' A2='1 sale' A3='City' B3='Amount' A4='Oslo' B4=2.0 A5='City' B5='Amount' "
            "A6='Rome' B6=1.0\n");

  // ToNewExcelSheet alone wasn't enough: in the export above, the subreport's cells lie between
  // those of the free grid and the grid. Without the page settings of its parent it gets a sheet,
  // named after its title.
  items.ParentPageSettings = false;
  child.report->LoadDataFromXML(u"Oslo,2");
  EXPECT_THAT(Read("size values", {{u"Rome"}}),
              EndsWith("A4='Rome' B4=1.0\nItems 2\nA1='City' B1='Amount' A2='Oslo' B2=2.0\n"));
}

TEST_F(BinaryWorkbook, ASmallFontLeavesNoGapsInATable) {
  option.OnlyExportDetailGrid = false;
  report->Font->SetPoint(9);
  Add(AddHeader(24), u"Sales", {0, 0, 110, 24});
  auto& group = *grid.Groups->Add();
  group.ByFields = u"City";
  group.Header->Height = 0.25;
  group.Footer->Height = 0;
  // The text begins 7 pixels below the top of its header, and "Sales" ends at 110, past the
  // column's 96. Such small differences make no row or column of their own, so nothing has to be
  // merged.
  Add(*group.Header, u"group", {0, 7, 96, 24});
  EXPECT_EQ(Read("values merges", {{u"Rome"}}),
            "A1='Sales' A2='City' B2='Amount' A3='group' A4='Rome' B4=1.0\n\n");
}

TEST_F(BinaryWorkbook, AFreeGridFramesTheRoomAroundAControl) {
  report->DeleteDetailGrid();
  auto& cell = *testing_support::AddFreeGrid(*AddHeader(26).Controls, {u""}).CellAt(1, 1);
  cell.SetFreeCell(true);
  auto& box = dynamic_cast<CZRStaticBox&>(*cell.Controls->Add(zrctStaticBox));
  box.SetBounds(1, 0, 2, 0.24);
  box.Text = u"a";
  EXPECT_EQ(Read("values borders"),
            "B1='a'\nA1=L:thin000000,T:thin000000,B:thin000000 B1=T:thin000000,B:thin000000 "
            "C1=R:thin000000,T:thin000000,B:thin000000\n");
}

TEST_F(BinaryWorkbook, ACellHasItsLinesAroundTheRoomInIt) {
  const auto addFreeCell = [&]() -> CZRControls& {
    auto& cell = *grid.AddColumn(u"", u"", u"", 1)->ContentCell();
    cell.SetFreeCell(true);
    return *cell.Controls;
  };
  grid.ColumnTitle->Visible = false;
  grid.ColumnContent->BackColor = 0x00FFFF;
  auto& box = dynamic_cast<CZRStaticBox&>(*addFreeCell().Add(zrctStaticBox));
  // The four numbers are edges, so 0.3 stays free on each side of the box in a column of width 1.
  // That makes three cells, C1 to E1, with the lines around the three together.
  box.SetBounds(0.3, 0, 0.7, 0.24);
  box.Text = u"a";
  EXPECT_EQ(Read("borders fills", {{u""}}),
            "A1=L:thin000000,R:thin000000,T:thin000000,B:thin000000 "
            "B1=L:thin000000,R:thin000000,T:thin000000,B:thin000000 "
            "C1=L:thin000000,T:thin000000,B:thin000000 D1=T:thin000000,B:thin000000 "
            "E1=R:thin000000,T:thin000000,B:thin000000\n"
            "C1=FFFF00 D1=FFFF00 E1=FFFF00\n");

  GridReport child;
  child.report->DeleteDetailGrid();
  GridReport::AddText(*child.report->InsertReportHeader(), u"b");
  auto& items = dynamic_cast<CZRSubReport&>(*addFreeCell().Add(zrctSubReport));
  items.Dock = zrdsFill;
  items.SetReport(child.report.get());
  EXPECT_THAT(Read("borders", {{u""}}), HasSubstr(" F2=L:thin000000"));
}

TEST_F(BinaryWorkbook, NoLineCrossesAHeaderBesideItsRows) {
  auto& group = *grid.Groups->Add();
  group.ByFields = u"City";
  group.Footer->Visible = false;
  group.Header->OccupyColumn = true;
  group.Header->OccupiedColumns = u"City";
  group.Header->SameAsColumn = false;
  group.Header->BackColor = 0x00FFFF;
  GridReport::AddText(*group.Header, u"a");
  grid.ColumnTitle->Visible = false;
  // The header lies beside three rows as A1 to A3. It has its top line in A1, its bottom line in
  // A3 and none between, while each cell in B has all four.
  EXPECT_EQ(Read("borders fills", {{u"a"}, {u"a"}, {u"a"}}),
            "A1=L:thin000000,R:thin000000,T:thin000000 "
            "B1=L:thin000000,R:thin000000,T:thin000000,B:thin000000 "
            "A2=L:thin000000,R:thin000000 B2=L:thin000000,R:thin000000,T:thin000000,B:thin000000 "
            "A3=L:thin000000,R:thin000000,B:thin000000 "
            "B3=L:thin000000,R:thin000000,T:thin000000,B:thin000000\n"
            "A1=FFFF00 A2=FFFF00 A3=FFFF00\n");
}

// The lines go around the labels and the room between them, whatever lies on the edges of the
// frame.
TEST_P(Workbook, AFrameGoesAroundTheFieldsInIt) {
  report->DeleteDetailGrid();
  auto& header = AddHeader(96);
  auto& box = Add(header, u"", {0, 0, 300, 96});
  box.Border->Styles = ZRBorderStyles(15);
  box.BackStyle = zrbkNormal;
  box.BackColor = 0x00FFFF;
  // The labels cut the frame into three columns, at 100 and 200 pixels, and three rows, at 30 and
  // 60. Where a label lies on the edge, as in B1 and A3, its cell carries the frame's line. B2
  // lies inside and has the colour alone.
  Add(header, u"a", {100, 0, 200, 30});
  Add(header, u"b", {0, 60, 100, 96});
  EXPECT_EQ(Read("values borders fills"),
            "B1='a' A3='b'\n"
            "A1=L:thin000000,T:thin000000 B1=T:thin000000 C1=R:thin000000,T:thin000000 "
            "A2=L:thin000000 C2=R:thin000000 "
            "A3=L:thin000000,B:thin000000 B3=B:thin000000 C3=R:thin000000,B:thin000000\n"
            "A1=FFFF00 B1=FFFF00 C1=FFFF00 A2=FFFF00 B2=FFFF00 C2=FFFF00 "
            "A3=FFFF00 B3=FFFF00 C3=FFFF00\n");
}

// White texts on a coloured shape could not be read without it.
TEST_P(Workbook, TextsKeepTheColourOfTheShapeBelowThem) {
  report->DeleteDetailGrid();
  for (const ZRShapeType type : {zrsbtRectangle, zrsbtRoundRect}) {
    auto& header = AddHeader(48);
    auto& shape = dynamic_cast<CZRShapeBox&>(Add(header, zrctShapeBox, {0, 0, 300, 48}));
    shape.ShapeType = type;
    shape.FillStyle = zrbkNormal;
    shape.FillColor = 0x00FF00;
    Add(header, u"a", {100, 0, 200, 48});
  }
  EXPECT_EQ(Read("values fills"), "B1='a' B2='a'\nA1=00FF00 B1=00FF00 C1=00FF00 B2=00FF00\n");
}

// The text below has an edge that would draw the picture's away from the cell's right side.
TEST_P(Workbook, APictureReachesTheLinesThatItGets) {
  report->DeleteDetailGrid();
  auto& cell = *testing_support::AddFreeGrid(*AddHeader(26).Controls, {u""}).CellAt(1, 1);
  cell.SetFreeCell(true);
  cell.Controls->Add(zrctShapeBox)->SetBounds(1, 0, 3.25, 0.24);
  Add(AddHeader(24), u"a", {0, 0, 300, 24});
  EXPECT_EQ(Read("pictures"), "B1:C1=1\n");
}

TEST_F(BinaryWorkbook, TooManyPageBreaksBeginASheet) {
  option.ExportPageBreak = true;
  grid.ColumnTitle->Visible = false;
  // One row per page means a break after each row. The first sheet ends with 1024 rows, and the
  // other 2 of the 1026 go to the next.
  grid.ColumnContent->RowsPerPage = 1;
  EXPECT_EQ(Read("size", std::vector<Sale>(1026, {u"a"})), "ZorbelReport 1024\nZorbelReport2 2\n");
}

// Each record has a merge. A compound file over 7 MB needs further tables of its blocks.
TEST_P(Workbook, TakesManyRows) {
  auto& header = AddHeader(24);
  // This text begins in the middle of the City column, at 48 of 96, so each row of the grid merges
  // A and B. With the title that makes 66,001 merges, and the header brings the rows to 66,002.
  Add(header, u"splits the first column", {48, 0, 96, 24});
  std::vector<Sale> sales(66'000);
  for (std::size_t i = 0; i < sales.size(); ++i)
    sales[i].city = platform::FromUtf8("a city with a rather long name, " + std::to_string(i));
  if (isXml) {
    // openpyxl would take minutes for so many merges.
    EXPECT_EQ(TestFile("book", Export(sales))
                  .Run(kPython + R"py(-c "import zipfile, xml.etree.ElementTree as tree
sheet = tree.parse(zipfile.ZipFile('book').open('xl/worksheets/sheet1.xml'))
merges = sheet.find('{*}mergeCells')
print(len(sheet.find('{*}sheetData')), merges.get('count'), len(merges), merges[-1].get('ref'))")py"),
              "66002 66001 66001 A66002:B66002\n");
  } else {
    EXPECT_EQ(Read("size merge_count", sales),
              "ZorbelReport 60001\n60000\nZorbelReport2 6001\n6001\n");
    // Makes sure that the file is large enough to need the further tables.
    EXPECT_GT(output.Bytes().size(), 7'500'000u);
  }
}

}  // namespace
