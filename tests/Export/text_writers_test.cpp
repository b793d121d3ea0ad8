// The files that are texts: CSV, plain text, HTML and RTF.
#include "Export/cell_report.h"
#include "Print/nested_report.h"
#include "define/Control/CZRRichTextBox.h"
#include "platform/imaging/image.h"
#include "support/test_file.h"

namespace {

using namespace ZRDefine;
using namespace std::string_literals;
using testing::AllOf;
using testing::ContainsRegex;
using testing::HasSubstr;
using testing::Not;
using testing::StartsWith;

using Csv = testing_support::CellReport;
using PlainText = testing_support::CellReport;
using Html = testing_support::CellReport;
using Rtf = testing_support::CellReport;

// The search moves on by one character after a match, so overlapping ones count too: "aa" is found
// twice in "aaa". The part must not be empty, or it would be found at each position.
std::size_t Count(std::string_view text, std::string_view part) {
  std::size_t count = 0;
  for (std::size_t at = 0; (at = text.find(part, at)) != text.npos; ++at) ++count;
  return count;
}

TEST_F(Csv, AnotherProgramReadsTheFieldsAsTheyWere) {
  Prepare<CZRE2CSVOption>(zretCSV);
  const TestFile file("a.csv", Export({{u"a\",\"b"}, {u"1\r\n2"}, {u""}, {u"=1+1;"}, {u"茶"}}));
  // With strict=True the reader raises an error on wrong quoting, and newline='' leaves the \r\n
  // inside a field as it is. Without them a damaged field could look like a whole one.
  EXPECT_EQ(file.Run(R"py(python3 -X utf8 -c "import csv
for row in csv.reader(open('a.csv', encoding='gbk', newline=''), strict=True): print(row)")py"),
            R"(['City', 'Amount']
['a","b', '1']
['1\r\n2', '1']
['', '1']
['=1+1;', '1']
['茶', '1']
)");
}

TEST_F(Csv, HasTheSeparatorTheQuotesAndTheEncodingOfItsOptions) {
  auto& csv = Prepare<CZRE2CSVOption>(zretCSV);
  csv.DelimiterChar = ';';
  csv.QuoteText = u"'";
  csv.TextEncode = zrtemUTF8Pure;
  // The field is the opening quote, 茶, the apostrophe of the text and the closing quote. The
  // apostrophe isn't doubled here.
  EXPECT_EQ(Export({{u"茶'"}}), "'City';'Amount'\r\n'茶'';'1'\r\n");

  // A character that the code page lacks comes late, when much of the text is encoded already.
  std::vector<Sale> foreign(1000, {u"茶"});
  // The cup stands in the last of 1000 rows. The whole file then turns to UTF-8 with a mark, the
  // rows before it included, as the first and the last fields show.
  foreign.back().city = u"\U0001F375";
  csv.TextEncode = zrtemAnsi;
  EXPECT_THAT(Export(foreign), AllOf(StartsWith("\xEF\xBB\xBF'City'"), HasSubstr("'茶'"),
                                     testing::EndsWith("'\U0001F375';'1'\r\n")));

  // The text is encoded in pieces, and only the first has the mark.
  const std::vector<Sale> many(1000, {u"茶"});
  csv.TextEncode = zrtemUTF8;
  EXPECT_THAT(Export(many), StartsWith("\xEF\xBB\xBF'City'"));
  EXPECT_EQ(Count(output.Bytes(), "\xEF\xBB\xBF"), 1u);
  csv.TextEncode = zrtemUnicode;
  // The suffix s keeps the zero bytes of the UTF-16 text. A plain literal would end at the first
  // of them and compare no more than the mark and the quote.
  EXPECT_THAT(Export(many), StartsWith("\xFF\xFE'\0C\0"s));
  EXPECT_EQ(Count(output.Bytes(), "\xFF\xFE"), 1u);
}

// The city is a rich text that fills its cell, and the last one takes several pages. Another rich
// text stands above the grid.
struct RichTexts : testing_support::CellReport {
  // Members are initialised before this body runs, so sales holds its short first row already and
  // the long one is added behind it. Columns count from one: ItemAt(1) is City.
  RichTexts() {
    Set(Add(AddHeader(24), zrctRichTextBox, {0, 0, 150, 24})).RTF = u"{\\rtf1 Dear {\\b Anna}}";
    grid.ColumnContent->CanGrow = 1;
    auto& cell = *grid.Columns->ItemAt(1)->ContentCell();
    cell.SetFreeCell(true);
    cell.SetCanGrow(true);
    auto& box = Set(*cell.Controls->Add(zrctRichTextBox));
    box.DataField = u"City";
    box.Dock = zrdsFill;
    std::u16string text = u"{\\rtf1 ";
    for (int i = 0; i < 300; ++i) text += u"word ";
    sales.push_back({text + u"end}", 2});
  }
  // The boxes go through here so that they can grow with their texts. The cast is to a reference,
  // so a control of another type throws std::bad_cast instead of giving null.
  static CZRRichTextBox& Set(CZRControl& control) {
    auto& box = dynamic_cast<CZRRichTextBox&>(control);
    box.CanGrow = 1;
    return box;
  }

  std::vector<Sale> sales = {{u"{\\rtf1 a \"b\"\\par c}"}};
};

TEST_F(RichTexts, OfCellsAreFieldsOfCsv) {
  for (const bool isPure : {false, true}) {
    auto& csv = Prepare<CZRE2CSVOption>(zretCSV);
    csv.SameAsPrint = csv.ExportPageBreak = 1;
    csv.OnlyExportPureText = isPure;
    const std::string file = Export(sales);
    // The \par of the RTF becomes a line break within the quoted field, and the quotes around b
    // are doubled. Anna stands in the header above the grid, which doesn't get into the CSV file.
    EXPECT_THAT(file, AllOf(HasSubstr("\r\n\"a \"\"b\"\"\r\nc\",\"1\"\r\n"), HasSubstr(" end\","),
                            Not(HasSubstr("Anna"))));
    EXPECT_EQ(Count(file, "word"), 300u);
  }
}

TEST_F(RichTexts, ArePlainOnesWhereAFileHasNoPictures) {
  const auto expectTexts = [&] {
    const std::string file = Export(sales);
    EXPECT_THAT(file, ContainsRegex("Dear(&nbsp;<wbr>| )Anna"));
    EXPECT_EQ(Count(file, "word"), 300u);
  };
  Prepare<CZRE2TXTOption>(zretTXT).SameAsPrint = 1;
  expectTexts();
  auto& html = Prepare<CZRE2HTMOption>(zretHTM);
  EXPECT_THAT(Export(sales), AllOf(HasSubstr("<img"), Not(HasSubstr("word"))));
  html.OnlyExportPureText = html.SameAsPrint = html.ExportPageBreak = 1;
  expectTexts();
}

// "m" in the font Symbol is the Greek letter, which no reader of the file may take for a "m".
TEST_F(Csv, FontsOfSymbolsLeaveTheirSigns) {
  Add(AddHeader(24), u"m\xB1", {0, 0, 50, 24}).Font->SetName(u"Symbol");
  Prepare<CZRE2CSVOption>(zretCSV).TextEncode = zrtemUTF8Pure;
  EXPECT_THAT(Export(), StartsWith("\"µ±\""));
  Prepare<CZRE2TXTOption>(zretTXT).TextEncode = zrtemUTF8Pure;
  EXPECT_THAT(Export(), StartsWith("µ±"));
  Prepare<CZRE2HTMOption>(zretHTM);
  EXPECT_THAT(Export(), AllOf(HasSubstr("µ±"), Not(HasSubstr("Symbol"))));
  Prepare<CZRE2RTFOption>(zretRTF);
  EXPECT_THAT(Export(), AllOf(HasSubstr("\\'B5\\'B1"), Not(HasSubstr("Symbol"))));
}

// Only a file without colours needs the sign.
TEST_F(Csv, ANumberThatIsOnlyRedGetsItsMinus) {
  grid.Recordset->FieldByName(u"Amount")->SetFormat(u"0.00;rgb(255,0,0)0.00");
  Prepare<CZRE2CSVOption>(zretCSV).QuoteText = u"";
  // The format shows negative amounts in red and without a minus. CSV has no red, so -2 becomes
  // -2.00, but -0.001 rounds to 0.00 and gets no sign. In HTML the colour stays and no minus is
  // added.
  const std::vector<Sale> sales = {{u"a", 2}, {u"b", -2}, {u"c", -0.001}};
  EXPECT_EQ(Export(sales), "City,Amount\r\na,2.00\r\nb,-2.00\r\nc,0.00\r\n");
  Prepare<CZRE2HTMOption>(zretHTM);
  EXPECT_THAT(Export(sales), HasSubstr("<font color=#ff0000>2.00</td>"));
}

TEST_F(PlainText, AlignsItsColumns) {
  report->Font->SetName(u"Courier New");
  report->Font->SetPoint(9.75);  // Each letter is 8 pixels wide.
  auto& text = Prepare<CZRE2TXTOption>(zretTXT);
  text.TextEncode = zrtemUTF8Pure;
  text.UsingTabChar = false;
  const std::vector<Sale> sales = {
      {u"绿茶", 1}, {u"two\r\nlines", 22}, {u"wider than its column", 3}, {u"", 4}};
  // A Chinese character is two columns wide: 绿茶 takes 4, and 17 blanks and the digit make 22, as
  // in the title. A line break in a cell becomes a blank. A text that is too wide keeps its
  // letters and pushes its amount to the right.
  EXPECT_EQ(Export(sales),
            "City            Amount\r\n"
            "绿茶                 1\r\n"
            "two lines           22\r\n"
            "wider than its column 3\r\n"
            "                     4\r\n");
  text.UsingTabChar = true;
  EXPECT_THAT(Export(sales), StartsWith("City    \tAmount\r\n绿茶    \t     1\r\n"));
}

TEST_F(Html, NoTextBecomesMarkup) {
  auto& html = Prepare<CZRE2HTMOption>(zretHTM);
  html.Title = u"a </title> b";
  html.PicturePath = u"my \"pics\\茶";
  report->Font->SetName(u"x\"}</style>");
  Add(AddHeader(24), zrctShapeBox, {0, 0, 96, 24});
  // Each place has its own escapes: entities in texts, hexadecimal codes ended by a blank in the
  // style sheet, and percent codes of the UTF-8 bytes in the path, where 茶 is E8 8C B6. A \r\n and
  // a lone \n both break the line once.
  EXPECT_THAT(Export({{u"<b> & \"c\"\r\nd\ne"}}),
              AllOf(HasSubstr("<title>a &lt;/title&gt; b</title>"),
                    HasSubstr(R"(font-family: "x\22 \7D \3C \2F style\3E ";)"),
                    HasSubstr(R"(src="my%20%22pics/%E8%8C%B6/zrimg1.jpg")"),
                    HasSubstr("&lt;b&gt;&nbsp;&amp;&nbsp;&quot;c&quot;<br>d<br>e</td>")));
}

TEST_F(Html, EachSectionIsATableWithItsLooks) {
  Prepare<CZRE2HTMOption>(zretHTM);
  auto& box = Add(AddHeader(24), u"Head", {0, 0, 168, 24});
  box.TextFormat->TextAlign = zrtaTopCenter;
  box.ForeColor = 0x0000FF;
  box.Font->SetBold(true);
  grid.ColumnContent->AlternatingBackColor = 0xEEDDCC;
  // Colours hold blue in their high byte, so 0xEEDDCC is ccddee in HTML. It is counted twice
  // because the second of the two rows has it in both of its cells.
  const std::string page = Export({{u"a"}, {u"b"}});
  EXPECT_EQ(Count(page, "<table"), 2u);
  EXPECT_THAT(page, ContainsRegex(R"(\.zrcss2 \{[^}]*font-weight: bold \})"));
  EXPECT_THAT(page, HasSubstr(R"( valign="top" colspan="2"><p class="zrcss2" align="center">)"
                              "<font color=#ff0000>Head</td>"));
  EXPECT_THAT(page, HasSubstr("<table border=1 "));
  EXPECT_EQ(Count(page, "bgcolor=#ccddee"), 2u);
}

TEST_F(Html, NoEmptyRowIsFramedBelowASubReport) {
  Prepare<CZRE2HTMOption>(zretHTM);
  auto& footer = *grid.Groups->Add()->Footer;
  // The footer is 72 pixels high and the subreport 24, so a strip stays empty below it. A frame
  // around that strip would show up as a second table with a border.
  footer.Height = 0.75;
  auto& control = dynamic_cast<CZRSubReport&>(Add(footer, zrctSubReport, {0, 0, 150, 24}));
  const auto child = CZRReport::Create();
  child->SetUnit(zrmuInch);
  testing_support::AddMemo(*child->InsertReportHeader(), u"inner");
  control.SetReport(child.get());
  const std::string page = Export({{u"a"}});
  EXPECT_THAT(page, HasSubstr(">inner</td>"));
  EXPECT_EQ(Count(page, "<table border=1 "), 1u);
}

TEST_F(Html, APictureThatIsTooLargeLeavesAnEmptyCell) {
  Prepare<CZRE2HTMOption>(zretHTM);
  auto& header = AddHeader(40'000);
  Add(header, zrctShapeBox, {0, 0, 96, 40'000});
  Add(header, u"beside", {96, 0, 168, 40'000});
  EXPECT_THAT(Export(), ContainsRegex("<p>&nbsp;</td>\r\n<td [^>]*><p>beside</td>"));
  EXPECT_EQ(output.PartLengths().size(), 1u);
}

TEST_F(Html, ATextThatWrapsMayBreakAtItsBlanks) {
  Prepare<CZRE2HTMOption>(zretHTM);
  Add(AddHeader(48), u"a <b>", {0, 0, 96, 48}).SetWordWrap(true);
  EXPECT_THAT(Export(), HasSubstr(">a&nbsp;<wbr>&lt;b&gt;</td>"));
}

TEST_F(Html, EqualPicturesAreOneFile) {
  auto& html = Prepare<CZRE2HTMOption>(zretHTM);
  for (const OLE_COLOR color : {0x0000FF, 0x00FF00, 0x0000FF}) {
    auto& shape = Add(AddHeader(24), zrctShapeBox, {0, 0, 96, 24});
    shape.BackStyle = zrbkNormal;
    shape.BackColor = color;
  }
  const std::string files = Export();
  const auto lengths = output.PartLengths();
  // The parts are the page and two pictures, one behind the other in the string. Both red shapes
  // refer to zrimg1, so the green picture starts after the first two lengths.
  ASSERT_EQ(lengths.size(), 3u);
  EXPECT_EQ(Count(files, "img/zrimg1.jpg"), 2u);
  const auto green = platform::DecodeImage(files.substr(lengths[0] + lengths[1]));
  // JPEG changes colours a little. The mask drops the low four bits of each channel, so a green of
  // 0x02FD01 still compares as 0x00F000.
  EXPECT_EQ(green.Row(green.Height() / 2)[green.Width() / 2] & 0xF0F0F0, 0x00F000u);

  html.OnlyExportPureText = true;
  EXPECT_THAT(Export(), Not(HasSubstr("<img")));
  EXPECT_EQ(output.PartLengths().size(), 1u);
}

TEST_F(Rtf, NoTextBecomesAControlWord) {
  Prepare<CZRE2RTFOption>(zretRTF).Author = u"}";
  report->Title = u"{茶";
  report->Font->SetName(u"a;{");
  report->Font->SetCharset(134);
  // The second bytes of the last two characters are a backslash and a brace.
  const std::string rtf = Export({{u"{\\\t\r\n€한運輸"}});
  EXPECT_THAT(rtf, AllOf(HasSubstr(R"(\fcharset134 a\'3B\'7B;})"),
                         HasSubstr(R"({\title \'7B\u33590?}{\author \'7D})"),
                         HasSubstr("\\'7B\\'5C\\'09\\par\r\n"),
                         HasSubstr(R"(\u54620?\'DF\'5C\'DD\'94\cell)")));
  EXPECT_EQ(Count(rtf, "{"), Count(rtf, "}"));
  // A plain char may be signed, and bytes from 0x80 up would then be negative and pass. As
  // unsigned char they fail.
  EXPECT_TRUE(std::ranges::all_of(rtf, [](unsigned char c) { return c < 0x80; }));
}

TEST_F(Rtf, HasThePageTheMergesAndTheColoursOfEachRow) {
  Prepare<CZRE2RTFOption>(zretRTF);
  auto& header = AddHeader(48);
  Add(header, u"a text that is wider than its cell", {0, 0, 96, 24});
  Add(header, u"high", {96, 0, 168, 48});
  grid.ColumnContent->AlternatingBackColor = 0x030201;
  const std::string rtf = Export(std::vector<Sale>(8, {u"a"}));
  EXPECT_THAT(
      rtf, HasSubstr(R"(\pgwsxn5760\pghsxn4500\marglsxn450\margrsxn450\margtsxn450\margbsxn150)"));
  EXPECT_THAT(rtf, HasSubstr(R"(\red255\green255\blue255;\red1\green2\blue3;})"));
  EXPECT_EQ(Count(rtf, R"(\clcbpat3)"), 8u);
  EXPECT_EQ(Count(rtf, R"(\clFitText)"), 1u);
  // "high" spans both rows of the header: its cell begins the merge in the first and continues it
  // in the second, with the same right edge. The first column ends at 96 pixels of 15 twips, which
  // is 1440.
  EXPECT_THAT(rtf, ContainsRegex(R"(\\clvmgf[a-z\\]*cellx2535)"));
  EXPECT_THAT(rtf, ContainsRegex(R"(trgaph30\\cltxlrtb\\cellx1440\\clvmrg[a-z\\]*cellx2535)"));
  EXPECT_EQ(Count(rtf, R"(\cellx)"), Count(rtf, R"(\cell})"));
  // Some readers misplace the cells of rows that end early.
  EXPECT_EQ(Count(rtf, R"(\cellx4860\pard\intbl)"), Count(rtf, R"(\row})"));
  EXPECT_EQ(Count(rtf, R"(\sect)"), 1u);
  // The last paragraph takes no room, or a full page would be followed by an empty one.
  EXPECT_THAT(rtf, testing::EndsWith(R"(\sl-1\slmult0\par})"));
}

}  // namespace
