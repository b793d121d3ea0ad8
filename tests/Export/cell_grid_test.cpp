// How pages become rows and columns, whatever the file. CSV and HTML make the grid visible.
#include <random>
#include <regex>

#include "Export/Cells/CCellEdges.h"
#include "Export/cell_report.h"
#include "Print/nested_report.h"
#include "Reuse/Draw/CMarkupTagParser.h"
#include "define/Control/CZRSubReport.h"
#include "support/folders.h"

namespace {

using namespace ZRDefine;
using testing::ElementsAre;

// The tests set up the report and the option in csv, export, and compare the file as a string. csv
// refers into the option that Prepare stored last, so it must not be used once another option has
// been prepared, as Spans does.
struct CellGrid : testing_support::CellReport {
  CZRE2CSVOption& csv = Prepare<CZRE2CSVOption>(zretCSV);
  CellGrid() { csv.QuoteText = u""; }

  std::string Lines(const std::vector<Sale>& sales = {}) {
    // A row ends with CR LF in the file and with a bar here, so two bars side by side mean an
    // empty line.
    return std::regex_replace(Export(sales), std::regex("\r\n"), "|");
  }

  // Each cell that isn't blank stands there with its columns and rows, if it has more than one.
  std::string Spans() {
    Prepare<CZRE2HTMOption>(zretHTM);
    const std::string page = Export();
    // A match is the end of a row or a cell that begins with a text or a picture. A cell whose
    // content begins with an entity has no match, since the text excludes &. The spans are
    // captured when they close the tag, colspan first: a colspan of 3 on the text b gives b>3.
    const std::regex part(
        R"re(</tr>|<td[^>]*?(?: colspan="(\d+)")?(?: rowspan="(\d+)")?>(?:<p[^>]*>([^<&]+)|<(img)))re");
    std::string spans;
    for (std::sregex_iterator at(page.begin(), page.end(), part), end; at != end; ++at) {
      const auto& found = *at;
      spans += found.str() == "</tr>" ? "|" : " " + found.str(3) + found.str(4);
      if (found[1].matched) spans += ">" + found.str(1);
      if (found[2].matched) spans += "v" + found.str(2);
    }
    return spans;
  }
};

// The records go in as pairs of sides, the edges are merged once, and then the original sides are
// looked up again. The wanted numbers are therefore pairs in the order of the records: 0, 0, 0, 33
// says that the record from 0 to 16 has lost its width and the one from 0 to 33 is as it was.
TEST(CellEdges, MergeWithTheirNeighbours) {
  using ZRExport::CCellEdges;
  constexpr auto kMayVanish = CCellEdges::Place::MayVanish, kMustStay = CCellEdges::Place::MustStay;
  struct Record {
    std::int32_t first, end;
    bool areFirm = false;
    CCellEdges::Place place = kMayVanish;
    // The default sets no limit. With 2, the record from 0 to 30 keeps its end although two others
    // end at 20, and they follow it to 30.
    std::int32_t spare = INT32_MAX;
  };
  const struct {
    std::vector<Record> records;
    bool onlyFirm;
    std::vector<std::int32_t> wanted;  // The sides of each record end up here.
  } cases[] = {
      {{{0, 40}, {5, 40}, {5, 40}}, false, {5, 40, 5, 40, 5, 40}},
      {{{0, 16}, {0, 33}}, false, {0, 0, 0, 33}},
      {{{0, 50}, {0, 50}, {9, 50, true}}, false, {9, 50, 9, 50, 9, 50}},
      {{{0, 6, true}, {50, 57, true}}, false, {0, 0, 50, 57}},
      {{{-9, 150}, {0, 100, true}, {151, 290}, {100, 200, true}},
       true,
       {0, 100, 0, 100, 200, 200, 100, 200}},
      {{{0, 0, true}, {3, 3}}, true, {0, 0, 3, 3}},
      // The text in the middle stays, and the edge behind it goes where it is nearer.
      {{{0, 40}, {40, 52, false, kMustStay}, {51, 90, true}}, false, {0, 40, 40, 51, 51, 90}},
      {{{0, 4, false, kMustStay}, {4, 8, false, kMustStay}}, false, {0, 4, 4, 8}},
      // The first one needs nearly all of its length: more sides don't count then, and a firm edge
      // is another one.
      {{{0, 30, false, kMustStay, 2}, {0, 20}, {0, 20}}, false, {0, 30, 0, 30, 0, 30}},
      {{{0, 30, false, kMustStay, 2}, {20, 60, true}}, false, {0, 30, 20, 60}},
      {{{30, 60, false, kMustStay, 2}, {0, 40, true}}, false, {30, 60, 0, 40}},
      // The second one begins a pixel above the end of the first, and doesn't move up into it.
      {{{-20, 30, false, kMustStay, 2}, {29, 60, false, kMustStay, 2}, {13, 90}},
       false,
       {-20, 29, 29, 60, 13, 90}},
  };
  for (const auto& [records, onlyFirm, wanted] : cases) {
    CCellEdges edges;
    for (const auto& [first, end, areFirm, place, spare] : records)
      edges.Add(first, end, areFirm, place, spare);
    // Edges up to 16 apart may fall together, firm ones up to 6: 0 and 16 become one edge, firm 0
    // and 6 too, but firm 50 and 57 stay apart. MergeIntoFirm looks for the nearest firm edge
    // instead: with firm edges at 0, 100 and 200, 150 goes to 100 and 151 to 200.
    onlyFirm ? edges.MergeIntoFirm() : edges.MergeClose(16, 6);
    std::vector<std::int32_t> found;
    for (const Record& record : records) {
      for (const auto side : {record.first, record.end})
        found.push_back(edges.Merged()[edges.IndexOf(side)].At);
    }
    EXPECT_EQ(found, wanted);
  }
}

TEST(CellTexts, LoseTheirTags) {
  EXPECT_EQ(ZRReuse::StripMarkupTags(u"a<br>b <font color=red>c</font><p>1 < 2 <x>"),
            u"a\r\nb c\r\n1 < 2 <x>");
  EXPECT_EQ(ZRReuse::StripMarkupTags(u"a<img>3,16,16</img>b<icon>1</icon>"), u"ab");
  // A plain text has no font that would show its letters as signs.
  EXPECT_EQ(ZRReuse::StripMarkupTags(u"5 <font face=Symbol>m<font size=9>m</font></font>m"),
            u"5 µµm");
}

TEST_F(CellGrid, OptionsChooseThePartsAndThePages) {
  AddText(*report->InsertReportHeader(), u"Head");
  AddText(*report->InsertPageFooter(), u"Foot");
  grid.ColumnTitle->RepeatStyle = zrrsOnPage;
  grid.ColumnContent->Height = 1;  // A page has room for two records.
  const std::vector<Sale> sales = {{u"a", 1}, {u"b", 2}, {u"c", 3}};
  csv.SupressEmptyLines = true;

  EXPECT_EQ(Lines(sales), "Head,|City,Amount|a,1|b,2|c,3|");
  csv.ExportPageHeaderFooter = true;
  EXPECT_EQ(Lines(sales), "Head,|City,Amount|a,1|b,2|c,3|Foot,|");
  grid.ColumnContent->Height = 0.875;
  // With page breaks an empty line stands between the pages, which SupressEmptyLines doesn't
  // remove. The titles and the footer then come with both pages.
  csv.ExportPageBreak = true;
  EXPECT_EQ(Lines(sales), "Head,|City,Amount|a,1|b,2|Foot,||City,Amount|c,3|Foot,|");
  csv.OnlyExportDetailGrid = true;
  EXPECT_EQ(Lines(sales), "City,Amount|a,1|b,2||c,3|");
}

TEST_F(CellGrid, EachGroupHasItsTitlesWherePeopleReadTheFile) {
  grid.ColumnTitle->RepeatStyle = zrrsOnGroupHeaderPage;
  auto& group = *grid.Groups->Add();
  group.ByFields = u"City";
  AddText(*group.Header, u"Bill");
  group.Footer->Visible = false;
  const std::vector<Sale> sales = {{u"a", 1}, {u"b", 2}};
  EXPECT_EQ(Lines(sales), "City,Amount|Bill,|a,1|Bill,|b,2|");
  const auto countTitles = [&] {
    const std::string file = Export(sales);
    // The first term is 1 if the titles occur, the second if their first and last places differ,
    // so 2 stands for two or more.
    return (file.find("City") != file.npos) + (file.find("City") != file.rfind("City"));
  };
  auto& text = Prepare<CZRE2TXTOption>(zretTXT);
  EXPECT_EQ(countTitles(), 2);
  text.OnlyExportDetailGrid = true;
  EXPECT_EQ(countTitles(), 1);
}

TEST_F(CellGrid, AListHasAllColumnsAndNoBlankRows) {
  grid.Columns->ItemAt(1)->Width = 3.3125;  // The second column is beyond the paper.
  grid.PrintAdaptMethod = zrcpamToNewPage;
  grid.AppendBlankRow = true;
  EXPECT_EQ(Lines({{u"a", 1}}), "City,Amount|a,1|");

  // As printed, the pages follow one another: first City with its record and blank rows, then
  // Amount on a page of its own, beginning again in the first column.
  csv.SameAsPrint = true;
  EXPECT_EQ(Lines({{u"a", 1}}), "City,|a,|,|,|,|,|,|,|,|Amount,|1,|,|,|,|,|,|,|,|");
}

TEST_F(CellGrid, AHeaderBesideItsRecordsSpansThem) {
  auto& group = *grid.Groups->Add();
  group.ByFields = u"City";
  group.Footer->Visible = false;
  group.Header->OccupyColumn = true;
  group.Header->OccupiedColumns = u"City";
  const std::vector<Sale> sales = {{u"a", 1}, {u"a", 2}, {u"b", 3}};
  // The header a stands beside two records, so its text is in the first row and its column is
  // blank in the second.
  EXPECT_EQ(Lines(sales), "City,Amount|a,1|,2|b,3|");
}

TEST_F(CellGrid, TextsAreFittedToTheColumnsOfTheGrid) {
  auto& header = AddHeader(24);
  Add(header, u"left", {0, 0, 60, 24});
  Add(header, u"right", {120, 0, 168, 24});
  Add(header, u"narrow", {60, 0, 70, 24});
  // The box from 60 to 70 lies inside the first column of the grid and gets no column of its own:
  // its text joins left in one cell. The box that begins at 120 belongs to the second column.
  csv.ColumnAsDetailGrid = true;
  EXPECT_EQ(Lines({{u"a", 1}}), "left narrow,right|City,Amount|a,1|");
}

// The grid is as wide as the first two.
TEST_F(CellGrid, WhatIsWiderThanTheGridIsWhole) {
  auto& header = AddHeader(24);
  for (const auto text : {u"a", u"b", u"c", u"d"})
    Add(header, text, {0, 0, 80, 24}).Dock = zrdsLeft;
  EXPECT_EQ(Lines({{u"e", 1}}), "a,b,c,d|City,Amount|e,1|");
  for (const auto& box : *header.Controls) box->Dock = zrdsTop;
  EXPECT_EQ(Lines({{u"e", 1}}), "a,|City,Amount|e,1|");
}

TEST_F(CellGrid, AnEndlessPageIsNotFilledWithBlankRows) {
  GridReport child;
  child.grid.AppendBlankRow = true;
  auto& items = dynamic_cast<CZRSubReport&>(Add(AddHeader(24), zrctSubReport, {0, 0, 168, 24}));
  // Load fills the grid of the fixture, not that of the child. The child therefore shows its
  // titles without a record, and its AppendBlankRow adds nothing below them.
  items.SetReport(child.report.get());
  EXPECT_EQ(Lines({{u"a", 1}}), "City,Amount|City,Amount|a,1|");
}

TEST_F(CellGrid, ARowUnderACellIsNotEmpty) {
  // Without a detail grid Export loads no records, so the file holds just the boxes of the header.
  report->DeleteDetailGrid();
  auto& header = AddHeader(144);
  Add(header, u"high", {0, 0, 100, 72});
  Add(header, u"top", {100, 0, 324, 24});
  Add(header, u"last", {0, 120, 324, 144});
  csv.SupressEmptyLines = true;
  // The boxes make rows that begin at 0, 24, 72 and 120. The one from 24 to 72 has no text of its
  // own, but the high box reaches through it, so it stays as an empty line. The one from 72 to 120
  // has nothing and is suppressed.
  EXPECT_EQ(Lines(), "high,top||last|");
}

TEST_F(CellGrid, NoTwoCellsOverlap) {
  report->DeleteDetailGrid();
  auto& onShape = AddHeader(24);
  Add(onShape, zrctShapeBox, {0, 0, 324, 24});
  Add(onShape, u"a", {100, 0, 200, 24});
  auto& inText = AddHeader(48);
  Add(inText, u"b", {0, 0, 324, 48});
  Add(inText, u"c", {100, 24, 200, 48});
  auto& atOnePlace = AddHeader(24);
  Add(atOnePlace, u"d", {0, 0, 200, 24});
  Add(atOnePlace, zrctPictureBox, {0, 0, 100, 24});
  Add(atOnePlace, zrctShapeBox, {200, 0, 324, 24});
  auto& inOneRow = AddHeader(24);
  Add(inOneRow, u"e", {0, 0, 324, 24});
  Add(inOneRow, u"f", {200, 0, 324, 24});
  // The sides at 0, 100, 200 and 324 make three columns. b would cover the place of c, so it is
  // cut to the upper row; e ends where f begins and keeps two columns.
  EXPECT_EQ(Spans(), " a| b>3| c| d>2 img| e>2 f|");
}

// On paper each of these boxes is as wide as its text. With columns of that width, "Germany" would
// break in the middle.
TEST_F(CellGrid, LinesOfAnAddressHaveOneWidth) {
  report->DeleteDetailGrid();
  auto& header = AddHeader(72);
  header.CanShrink = true;
  std::int32_t top = 0;
  for (const char16_t* line : {u"Broadway", u"Germany", u"Box"}) {
    Add(header, line, {0, top, 200, top + 24}).CanShrink = true;
    top += 24;
  }
  Add(header, u"Invoice", {200, 0, 324, 24});
  EXPECT_EQ(Spans(), " Broadway Invoice| Germany| Box|");
}

TEST_F(CellGrid, CellsThatMayShrinkStandInTheirColumn) {
  // These collections count from 1, so this takes the first control of the content cell.
  for (const auto& column : *grid.Columns)
    dynamic_cast<CZRTextBox&>(*column->ContentCell()->Controls->ItemAt(1)).CanShrink = true;
  grid.Columns->ItemAt(1)->Width = 0.5;
  EXPECT_EQ(Lines({{u"a", 1}}), "City,Amount|a,1|");
}

// The last row of this form is so low that its cells lose their height to the row above.
TEST_F(CellGrid, ALowRowEndsAForm) {
  report->DeleteDetailGrid();
  auto& form =
      testing_support::AddFreeGrid(*AddHeader(104).Controls, {u"a", u"b", u"c", u"d", u""});
  form.ColumnCount = 2;
  form.RowAt(5)->Height = 0.08;
  EXPECT_EQ(Lines(), "a,|b,|c,|d,|");
}

// On pages, rows of whole pixels make this form 9 pixels higher than it was designed.
TEST_F(CellGrid, ALongFormEndsAboveTheTextBelowIt) {
  constexpr int kRows = 20;
  // 20 rows of 10.55 pixels end at 211, where the text below begins. Rounded to 11 pixels they end
  // at 220 and would cover the first 9 pixels of that text.
  constexpr double kRow = 10.55;
  report->DeleteDetailGrid();
  auto& header = AddHeader(kRows * kRow + 24);
  auto& form =
      testing_support::AddFreeGrid(*header.Controls, std::vector<std::u16string>(kRows, u"x"));
  form.Dock = zrdsNone;
  for (int row = 1; row <= kRows; ++row) form.RowAt(row)->Height = kRow / 96;
  Add(header, u"below", {0, 211, 200, 235});
  EXPECT_THAT(Lines(), testing::EndsWith("|x|x|below,|"));
}

TEST_F(CellGrid, AFormAndAListWithTheSameColumnsMeet) {
  constexpr int kColumns = 31;
  auto& form = testing_support::AddFreeGrid(*AddHeader(24).Controls, {u""});
  form.Dock = zrdsNone;
  form.ColumnCount = kColumns;
  while (grid.Columns->Count() < kColumns) grid.Columns->Add();
  for (int column = 1; column <= kColumns; ++column) {
    form.CellAt(1, column)->SetText(u"x");
    form.ColumnAt(column)->Width = grid.Columns->ItemAt(column)->Width = 24.57 / 96;
  }
  const std::string lines = Lines({{u"a", 1}});
  // The first row belongs to the form. With one comma fewer than columns, no side of a list column
  // has added an edge of its own between those of the form.
  EXPECT_EQ(std::ranges::count(lines.substr(0, lines.find('|')), ','), kColumns - 1) << lines;
}

// On pages, columns of whole pixels make this form 7 pixels wider than it was designed.
TEST_F(CellGrid, ATextBehindAFormLeavesItsLastColumn) {
  report->DeleteDetailGrid();
  auto& header = AddHeader(24);
  auto& form = testing_support::AddFreeGrid(*header.Controls, {u""});
  form.Dock = zrdsNone;
  form.ColumnCount = 15;
  for (int column = 1; column <= 15; ++column) {
    form.CellAt(1, column)->SetText(u"x");
    // 15 columns of 15.51 pixels end at 232.65, just before the text at 233. With 16 pixels each,
    // the last one reaches from 224 to 240, over the beginning of that text.
    form.ColumnAt(column)->Width = 15.51 / 96;
  }
  Add(header, u"behind", {233, 0, 320, 24});
  const std::string lines = Lines();
  EXPECT_EQ(std::ranges::count(lines, 'x'), 15) << lines;
  EXPECT_THAT(lines, testing::EndsWith(",x,behind|"));
}

TEST_F(CellGrid, AMoneyGridIsOneText) {
  auto& box =
      dynamic_cast<CZRTextBox&>(*grid.Columns->ItemAt(2)->ContentCell()->Controls->ItemAt(1));
  box.ShowMoneyLine = true;
  EXPECT_EQ(Lines({{u"a", 12.75}}), "City,Amount|a,12.75|");
}

TEST_F(CellGrid, AnEmptyReportIsNoFile) {
  report->DeleteDetailGrid();
  // Export answers an empty string when ExportRun fails; the reason is among the recorded
  // messages.
  EXPECT_EQ(Export(), "");
  EXPECT_THAT(messages.texts, ElementsAre(u"没有任何数据，不能执行导出任务。"));
}

// By chance, boxes of all sizes stand side by side and above one another. None of them overlap.
TEST_F(CellGrid, WhatDoesNotOverlapOnPaperHasAPlaceOfItsOwn) {
  report->DeleteDetailGrid();
  auto& header = AddHeader(200);
  // The seed is fixed and the numbers are reduced with %, because the standard fixes the sequence
  // of mt19937 but not what its distributions make of it. So a failing form can be repeated with
  // another library.
  std::mt19937 random(35);
  const auto below = [&](std::uint32_t limit) {
    return static_cast<std::int32_t>(random() % limit);
  };
  for (int form = 0; form < 100; ++form) {
    header.Controls->RemoveAll();
    std::vector<platform::Rect> taken;
    for (int i = 0; i < 100; ++i) {
      const std::int32_t left = below(300), top = below(180);
      // Braces draw the random numbers from left to right. A box is 4 to 73 pixels wide, cut at
      // 324, and 4 to 19 high, so the lowest possible one ends at 198, inside the header's 200.
      const platform::Rect place{left, top, std::min(left + 4 + below(70), 324),
                                 top + 4 + below(16)};
      const auto meets = [&](const auto& other) { return !other.IntersectedWith(place).IsEmpty(); };
      if (std::ranges::any_of(taken, meets)) continue;
      taken.push_back(place);
      // The number is taken after the box was added, so it starts at 1. The full stop keeps text1
      // from being found in text10.
      Add(header, platform::FromUtf8("text" + std::to_string(taken.size()) + "."), place);
    }
    const std::string page = Lines();
    for (std::size_t i = 1; i <= taken.size(); ++i) {
      const std::string text = "text" + std::to_string(i) + ".";
      EXPECT_NE(page.find(text), page.npos) << text << " of form " << form;
    }
  }
}

// Each of these reports has its own rule of layout, and none may lose a text of its pages by it.
TEST(CellExport, KeepsTheTextsOfTheGallery) {
  namespace fs = std::filesystem;
  const fs::path folder = fs::path(TEST_DATA).parent_path() / "gallery/reports";
  for (const auto& file : fs::directory_iterator(folder)) {
    if (file.path().extension() != ".zrf") continue;
    const std::string name = file.path().stem();
    // The texts of charts and barcodes become pictures.
    if (name.starts_with("chart") || name == "barcodes" || name == "all_controls") continue;
    SCOPED_TRACE(file.path().stem());
    const RecordedMessages messages;
    const auto report = CZRReport::Create();
    const auto load = [&] {
      // Tag names the file with the data, beside the reports. A report without a tag needs none
      // and counts as loaded.
      return report->Tag.empty() ||
             report->LoadDataFromURL((folder / report->Tag.str()).u16string());
    };
    ASSERT_TRUE(report->LoadFromFile(file.path().u16string()) && load());
    const auto option = CZRExportOption::Create(zretCSV);
    auto& csv = dynamic_cast<CZRE2CSVOption&>(*option);
    csv.SameAsPrint = csv.ExportPageBreak = csv.ExportPageHeaderFooter = true;
    csv.TextEncode = zrtemUTF8;
    csv.QuoteText = u"";
    ZRReuse::CTaskMemBuffer output;
    ASSERT_TRUE(ZRExport::ExportRun(*report, csv, output));

    // The export has already run on the first load, so the pages to compare with are generated
    // from a fresh one.
    ASSERT_TRUE(load());
    auto data = report->GenerateData();
    ASSERT_TRUE(data);
    const testing_support::GeneratedPages pages(*report);
    data.End();
    for (std::size_t page = 0; page < pages.Count(); ++page) {
      for (const auto& [text, rect] : pages.TextsOf(page)) {
        if (text == "DRAFT") continue;  // It is a watermark.
        std::istringstream lines(text);
        // The parts between bars are looked up one by one, so it doesn't matter how the file
        // separates the lines of a text.
        for (std::string line; std::getline(lines, line, '|');) {
          EXPECT_TRUE(output.Bytes().find(line) != std::string::npos) << line;
        }
      }
    }
    EXPECT_THAT(messages.texts, testing::IsEmpty());
  }
}

}  // namespace
