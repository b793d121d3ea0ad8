/*
 * Checks how free grids share out cells, columns and rows, and where pages may end in them. The
 * first tests ask the layout functions directly for joined cells and column edges; the others
 * generate pages and compare texts, places or messages. A fixture supplies a small report: a test
 * either replaces its detail grid by a form in a report header, or puts free grids into the detail
 * grid and its sections. Expected places count in pixels, 96 to the inch, on pages whose content
 * runs from 30 to 270.
 */
#include <gmock/gmock.h>

#include "Print/nested_report.h"
#include "Reuse/Messages/Messages.h"
#include "define/FreeGrid/FreeGridLayout.h"
#include "user_texts.h"

namespace {

using namespace testing_support;
using namespace ZRDefine;

struct FreeGridPages : testing::Test {
  RecordedMessages messages;
  // Must stand before the reference below, which is bound to the report it holds.
  GridReport sales;
  CZRReport& report = *sales.report;

  // Deletes the detail grid, so a test that calls this must not use sales.grid afterwards. The
  // tests count on a row for each text.
  CZRFreeGrid& AddForm(const std::vector<std::u16string>& texts) {
    report.DeleteDetailGrid();
    return AddFreeGrid(*report.InsertReportHeader()->Controls, texts);
  }
};

TEST_F(FreeGridPages, CellsEndBeforeEarlierOnesAndAtTheEdges) {
  auto& grid = AddForm({u"", u"", u""});
  grid.ColumnCount = 3;
  grid.CellAt(1, 2)->RowSpan = 2;
  grid.CellAt(2, 1)->ColSpan = 3;
  // Adding this span to a row number would overflow, so the layout has to limit it first.
  grid.CellAt(2, 1)->RowSpan = INT32_MAX;
  grid.CellAt(3, 2)->ColSpan = 9;
  grid.CellAt(1, 3)->ColSpan = -4;
  std::ostringstream cells;
  for (const auto& cell : JoinCells(grid)) {
    cells << cell.Row << cell.Column << '-' << cell.EndRow << cell.EndColumn << ' ';
  }
  // Rows and columns count from 0, and the ends are exclusive. The cell 10 was to span three
  // columns, but the one above it to the right already covers column 1 in that row, so it ends at
  // column 1; downwards it stops at the edge, row 3. The span of -4 counts as one column.
  EXPECT_EQ(cells.str(), "00-11 01-22 02-13 10-31 12-23 21-33 ");
  // Joining also writes the shortened spans back into the cells.
  EXPECT_EQ(grid.CellAt(2, 1)->ColSpan, 1);
  EXPECT_EQ(grid.CellAt(2, 1)->RowSpan, 2);
}

TEST_F(FreeGridPages, FlexibleColumnsShareTheWidthExactly) {
  auto& grid = AddForm({u""});
  grid.ColumnCount = 5;
  for (int column = 1; column <= 5; ++column) grid.ColumnAt(column)->Width = 10 * kPixel;
  grid.ColumnAt(2)->FixedWidth = 1;
  grid.ColumnAt(5)->Visible = 0;
  // The fixed column keeps 10 of the 110 pixels, and the other 100 go to three columns, with edges
  // at 33, 43, 76 and 110. The hidden one gets no width.
  EXPECT_EQ(GetColumnEdges(grid, 110), (std::vector{0, 33, 43, 76, 110, 110}));
  // With less room than the fixed column needs, it still keeps its 10 pixels and the flexible ones
  // shrink to nothing.
  EXPECT_EQ(GetColumnEdges(grid, 4), (std::vector{0, 0, 10, 10, 10, 10}));
}

// With 0.17 inches each, they stand on the lines that some paper has every sixth of an inch.
TEST_F(FreeGridPages, EachRowIsRoundedToPixelsByItself) {
  auto& grid = AddForm(std::vector<std::u16string>(14, u"x"));
  for (int row = 1; row <= 14; ++row) grid.RowAt(row)->Height = 0.17;
  // 0.17 inches are 16.32 pixels, and each row becomes 16, so 13 rows take 208. Rounding only
  // their sum would give 212.
  EXPECT_EQ(GeneratedPages(report).TextsOf(0).back().rect.top, 31 + 13 * 96 / 6);
}

// Rounding adds 9 pixels to the rows, and 6 to the columns.
TEST_F(FreeGridPages, AFormAsLargeAsItsSectionShowsItsEnd) {
  auto& grid = AddForm(std::vector<std::u16string>(20, u""));
  grid.Dock = zrdsNone;
  for (int row = 1; row <= 20; ++row) grid.RowAt(row)->Height = 10.55 * kPixel;
  grid.ColumnCount = 30;
  for (int column = 1; column <= 30; ++column) grid.ColumnAt(column)->Width = 10.8 * kPixel;
  (*report.ReportHeaders->ItemAt(1))->Height = 211 * kPixel;
  for (const auto& [row, column] : {std::pair(1, 1), std::pair(11, 24), std::pair(20, 30)})
    grid.CellAt(row, column)->SetText(u"x");
  const auto texts = GeneratedPages(report).TextsOf(0);
  ASSERT_EQ(texts.size(), 3u);
  // The others still meet the lines of the paper.
  EXPECT_EQ(texts[1].rect.top, texts[0].rect.top + 10 * 11);
  EXPECT_EQ(texts[1].rect.left, texts[0].rect.left + 23 * 11);
  // The rounded rows would end at 30 + 220 and the columns at 30 + 330. The last cell is drawn up
  // to the end of the section instead, or its border would be lost.
  EXPECT_EQ(texts[2].rect.bottom, 30 + 211 - 1);
  EXPECT_EQ(texts[2].rect.right, 30 + 324 - 1);
}

TEST_F(FreeGridPages, TitlesThatCannotRepeatEndTheRunWithAMessage) {
  auto& grid = AddForm({u"title", u"row"});
  grid.TitleRepeat = 1;
  // The title cell now reaches into the row below the title, so the title cannot be repeated by
  // itself.
  grid.CellAt(1, 1)->RowSpan = 2;
  EXPECT_EQ(RunToTexts(report), "failed");
  EXPECT_EQ(messages.texts.at(0), ZRReuse::GetLangString(TextId::TitleRowsJoinOthers));

  grid.CellAt(1, 1)->RowSpan = 1;
  // The first height is 240 pixels, all that a page has, and leaves nothing for a row; the second
  // is more than a page.
  for (const double height : {2.5, 9.0}) {
    messages.texts.clear();
    grid.RowAt(1)->Height = height;
    EXPECT_EQ(RunToTexts(report), "failed");
    EXPECT_EQ(messages.texts.at(0), ZRReuse::GetLangString(TextId::PageTooSmall));
  }
}

TEST_F(FreeGridPages, ShowsTheDataOfEachRowAndGroup) {
  AddFreeGrid(ControlsInRow(sales), {u"[#Amount#]"});
  auto& group = *sales.grid.Groups->Add();
  group.ByFields = u"City";
  AddFreeGrid(*group.Header->Controls, {u"pages:[#SystemVar(GroupPageCount,1)#]"});
  AddFreeGrid(*group.Footer->Controls, {u"sum:[#Sum(Amount)#]"});
  group.Header->Height = group.Footer->Height = 0.25;
  report.LoadDataFromXML(u"A,1\nA,2\nB,3\nB,4\nB,5\nB,6\nB,7");
  // The first page already says that group B has two pages, so the count must be known before that
  // page is drawn. The sum is that of the whole group: 3 + 4 + 5 + 6 + 7 = 25.
  EXPECT_EQ(RunToTexts(report),
            "City Amount pages:1 A 1 A 2 sum:3 pages:2 B 3 B 4 B 5\nB 6 B 7 sum:25\n");
}

// At the bottom of the first page it would be divided, and be higher by its repeated title.
TEST_F(FreeGridPages, InRowsSideBySideItIsMeasuredAgainOnTheNextPage) {
  sales.grid.PageColumnCount = 2;
  sales.grid.PageColumnDirection = zrpcdAcrossDown;
  sales.grid.ColumnTitle->Visible = 0;
  auto& grid = AddFreeGrid(ControlsInRow(sales), {u"T", u"x", u"y", u"z"});
  grid.TitleRows = grid.TitleRepeat = 1;
  sales.grid.Columns->ItemAt(1)->Width = sales.grid.Columns->ItemAt(2)->Width = 0.75;
  sales.grid.Columns->ItemAt(2)->ContentCell()->SetCanGrow(1);
  AddMemo(*report.InsertReportHeader(), u"head");
  (*report.ReportHeaders->begin())->Height = 180 * kPixel;
  EXPECT_EQ(sales.Pages("A 1, B 2, C 3"), "head\nA T B T | x x | y y | z z | C T | x | y | z\n");
}

// A repeated footer is measured when its page begins, and drawn with the data at its end.
TEST_F(FreeGridPages, WhatRepeatsShowsItsOwnPage) {
  // A row takes 72 pixels, and the header and the footer 24 each. Of the 192 pixels between them
  // two rows take 144, so the third goes to the next page.
  sales.grid.ColumnContent->Height = 0.75;
  sales.grid.ColumnTitle->Visible = 0;
  auto& header = *report.InsertPageHeader();
  AddFreeGrid(*header.Controls, {u"[#SystemVar(PageNumber)#]/[#SystemVar(PageCount)#]"});
  auto& footer = *report.InsertReportFooter();
  footer.RepeatOnPage = 1;
  header.Height = footer.Height = 0.25;
  AddFreeGrid(*footer.Controls, {u"to:[#City#]"});
  report.LoadDataFromXML(u"A,1\nB,2\nC,3");
  EXPECT_EQ(RunToTexts(report), "1/2 A 1 B 2 to:B\n2/2 C 3 to:C\n");
}

TEST_F(FreeGridPages, AmongOtherControlsItMakesItsSectionHoldAllRows) {
  auto& grid = AddForm({u"a", u"b", u"c"});
  grid.Dock = zrdsNone;
  grid.Top = 0.25;
  auto& header = **report.ReportHeaders->begin();
  header.CanGrow = 1;
  AddMemo(header, u"above");
  AddMemo(*report.InsertReportFooter(), u"below");
  EXPECT_EQ(RunToTexts(report), "above a b c below\n");
}

TEST_F(FreeGridPages, AloneItMakesItsSectionHoldAllRowsToo) {
  AddForm({u"a", u"b", u"c"}).Dock = zrdsNone;
  auto& header = **report.ReportHeaders->begin();
  header.Height = 0.25;
  header.CanGrow = 1;
  AddMemo(*report.InsertReportFooter(), u"below");
  EXPECT_EQ(RunToTexts(report), "a b c below\n");
}

// No row fits the room that is left at the end of the first page.
TEST_F(FreeGridPages, ShowsAllRowsAlsoWhereNothingMayGrow) {
  std::vector<std::u16string> texts;
  for (char16_t text = u'a'; text <= u'n'; ++text) texts.push_back({text});
  auto& grid = AddForm(texts);
  grid.Dock = zrdsNone;
  auto& header = **report.ReportHeaders->begin();
  // 0.3 inches are 28.8 pixels and become 29. Eight rows take 232 of the 240 pixels, so the first
  // page ends after h.
  for (int row = 1; row <= 14; ++row) grid.RowAt(row)->Height = 0.3;
  header.Height = 14 * 0.3;
  AddMemo(*report.InsertReportFooter(), u"below");
  EXPECT_EQ(RunToTexts(report), "a b c d e f g h\ni j k l m n below\n");
  grid.TitleRows = 1;
  grid.TitleRepeat = 1;
  EXPECT_EQ(RunToTexts(report), "a b c d e f g h\na i j k l m n below\n");
}

TEST_F(FreeGridPages, ATextBesideSeveralRowsGoesOnOnTheNextPageBetweenItsLines) {
  auto& grid = AddForm(std::vector<std::u16string>(14));
  std::u16string lines;
  for (char16_t letter = u'a'; letter <= u'x'; ++letter) lines += {letter, u'\n'};
  auto& cell = *grid.CellAt(1, 1);
  cell.RowSpan = 14;
  cell.SetText(lines);
  cell.TextFormat()->WordWrap = 1;
  cell.TextFormat()->TextAlign = zrtaTopLeft;
  auto data = report.GenerateData();
  ASSERT_TRUE(data);
  const GeneratedPages pages(report);
  ASSERT_EQ(pages.Count(), 2u);
  // The lines of a text are joined by "|" in the calls. The second line may stand on the first
  // page only, and the last but one on the second only.
  EXPECT_THAT(pages.Calls(0), testing::Not(testing::HasSubstr("w|")));
  EXPECT_THAT(pages.Calls(1), testing::HasSubstr("w|"));
  EXPECT_THAT(pages.Calls(1), testing::Not(testing::HasSubstr("b|")));
}

// The rows of a joined cell have no line that a page could end on, and single ones may be divided.
TEST_F(FreeGridPages, NoLineOfTextIsCutOrDrawnTwiceWhereverThePageEnds) {
  auto& above = *report.InsertReportHeader();
  auto& grid = AddForm({u"a", u"b", u"c", u"d", u"e\nf"});
  grid.ColumnCount = 2;
  grid.CellAt(2, 2)->RowSpan = 2;
  grid.CellAt(5, 1)->TextFormat()->WordWrap = 1;
  grid.CellAt(5, 1)->SetCanGrow(1);
  for (int row = 1; row <= 5; ++row) grid.RowAt(row)->KeepTogether = 0;
  // The header above the form takes all but this many pixels of the page, so the page ends at each
  // pixel of the form in turn.
  for (int room = 1; room < 140; ++room) {
    SCOPED_TRACE(room);
    above.Height = (240 - room) * kPixel;
    auto data = report.GenerateData();
    ASSERT_TRUE(data);
    const GeneratedPages pages(report);
    // The run is ended before the next one starts. The pages are recorded, so their texts can
    // still be read.
    data.End();
    std::string found;
    for (std::size_t page = 0; page < pages.Count(); ++page) {
      for (const auto& [text, rect] : pages.TextsOf(page)) {
        EXPECT_GE(rect.top, 30 - 4) << text;
        EXPECT_LE(rect.top + 15, 270 + 4) << text;
        found += text;
      }
    }
    // The two lines of the last cell come as one text, or as two if the page ends between them.
    // Without the bar both cases read the same.
    std::erase(found, '|');
    ASSERT_EQ(found, "abcdef");
  }
}

}  // namespace
