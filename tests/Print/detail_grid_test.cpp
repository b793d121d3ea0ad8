// The detail grid on pages: its rows, what repeats on every page, and how the page ends.
#include <gmock/gmock.h>

#include <functional>
#include <numeric>

#include "Print/grid_report.h"
#include "define/Control/CZRFieldBox.h"
#include "define/Control/CZRMemoBox.h"
#include "define/Control/CZRSummaryBox.h"
#include "platform/text/locale.h"
#include "support/recorded_messages.h"

namespace {

using namespace ZRDefine;
using testing_support::GeneratedPages;
using testing_support::GridReport;

// Amounts rise from 1 to 12, so a figure names its record. The cities have six, five and one
// record, with sums of 21, 45 and 12.
constexpr auto kTwelve = "a 1, a 2, a 3, a 4, a 5, a 6, b 7, b 8, b 9, b 10, b 11, c 12";

// One layout of the grid with the pages it should give. In the expected text a bar parts lines of
// a quarter inch, a dash is a line without text, and a line break ends a page.
struct Case {
  // Becomes the end of the test's name, so it has to be a valid identifier and unique within its
  // list.
  const char* name;
  // A plain function pointer, so the lambdas in the lists cannot capture anything.
  void (*define)(GridReport& sales, CZRDetailGrid& grid);
  const char* pages;
};

struct DetailGridPages : testing::TestWithParam<Case> {};

// A new report is made for each case, and nothing that a definition changes reaches the next one.
TEST_P(DetailGridPages, HoldRowsAndWhatRepeats) {
  GridReport sales;
  GetParam().define(sales, sales.grid);
  EXPECT_EQ(sales.Pages(kTwelve), GetParam().pages);
}

// The page holds 240 pixels, and a designed row takes 24. With the grid's lines that is the title
// and eight rows.
const Case kRows[] = {
    {"AsManyAsFit", [](GridReport&, CZRDetailGrid&) {},
     "City Amount | a 1 | a 2 | a 3 | a 4 | a 5 | a 6 | b 7 | b 8\n"
     "b 9 | b 10 | b 11 | c 12\n"},
    {"TitleOnEveryPage",
     [](GridReport&, CZRDetailGrid& grid) { grid.ColumnTitle->RepeatStyle = zrrsOnPage; },
     "City Amount | a 1 | a 2 | a 3 | a 4 | a 5 | a 6 | b 7 | b 8\n"
     "City Amount | b 9 | b 10 | b 11 | c 12\n"},
    {"RowsPerPage",
     [](GridReport&, CZRDetailGrid& grid) {
       grid.ColumnContent->RowsPerPage = 5;
       // Without this the rows would stretch until five of them fill the page. Here they keep
       // their height, and the page ends after the fifth.
       grid.ColumnContent->AdjustRowHeight = 0;
     },
     "City Amount | a 1 | a 2 | a 3 | a 4 | a 5\n"
     "a 6 | b 7 | b 8 | b 9 | b 10\n"
     "b 11 | c 12\n"},
    {"RowsPerPageFilledUp",
     [](GridReport&, CZRDetailGrid& grid) {
       grid.ColumnContent->RowsPerPage = 5;
       grid.ColumnContent->AdjustRowHeight = 0;
       // The last page has two records, so three blank rows bring it to the five of a page.
       grid.AppendBlankRow = 1;
     },
     "City Amount | a 1 | a 2 | a 3 | a 4 | a 5\n"
     "a 6 | b 7 | b 8 | b 9 | b 10\n"
     "b 11 | c 12 | - | - | -\n"},
    {"RowsShareThePage",
     [](GridReport&, CZRDetailGrid& grid) { grid.ColumnContent->RowsPerPage = 4; },
     "City Amount | a 1 | - | a 2 | - | a 3 | - | a 4 | -\n"
     "a 5 | - | a 6 | - | - | b 7 | - | b 8 | -\n"
     "b 9 | - | b 10 | - | - | b 11 | - | c 12 | -\n"},
    {"GrowToBottom", [](GridReport&, CZRDetailGrid& grid) { grid.GrowToBottom = 1; },
     "City Amount | a 1 | a 2 | a 3 | a 4 | a 5 | a 6 | b 7 | b 8\n"
     "b 9 | b 10 | b 11 | c 12 | - | - | - | - | -\n"},
    {"TitleStaysWithTheFirstRow",
     [](GridReport& sales, CZRDetailGrid&) {
       // This leaves 48 pixels, which the title and a row of 24 each would need without their
       // lines. The title therefore moves to the next page together with the first row.
       sales.AddText(*sales.report->InsertReportHeader(), u"head").Height = 8 * 0.25;
     },
     "head\n"
     "City Amount | a 1 | a 2 | a 3 | a 4 | a 5 | a 6 | b 7 | b 8\n"
     "b 9 | b 10 | b 11 | c 12\n"},
    {"TitleStaysWithAHeaderThatNeedsItsRow",
     [](GridReport& sales, CZRDetailGrid& grid) {
       // Leaves 72 pixels for the title, the header and a row, which is just too little once the
       // lines are added.
       sales.AddText(*sales.report->InsertReportHeader(), u"head").Height = 7 * 0.25;
       // Empty ByFields make one group of all records. Its header repeats, so it asks for a row
       // below it.
       sales.AddGroup(u"", u"g").Header->RepeatOnPage = 1;
       grid.ColumnTitle->BeforeHeaders = 1;
     },
     "head\n"
     "City Amount | g | a 1 | a 2 | a 3 | a 4 | a 5 | a 6 | b 7\n"
     "g | b 8 | b 9 | b 10 | b 11 | c 12 | /g\n"},
    {"TitleStaysWithAllHeadersThatNeedTheirRow",
     [](GridReport& sales, CZRDetailGrid& grid) {
       // Leaves 84 pixels. Title, one header and a row would fit in 72, but there are two headers,
       // which makes 96, so counting just the nearest header would go wrong.
       sales.AddText(*sales.report->InsertReportHeader(), u"head").Height = 6.5 * 0.25;
       // The first group added is the outer one, so the header of all records stands above that of
       // the city.
       for (const auto* const fields : {u"", u"City"}) {
         auto& group = sales.AddGroup(fields, u"g");
         group.Header->RepeatOnPage = 1;
         group.Footer->Visible = 0;
       }
       grid.ColumnTitle->BeforeHeaders = 1;
     },
     "head\n"
     "City Amount | g | g | a 1 | a 2 | a 3 | a 4 | a 5 | a 6\n"
     "g | g | b 7 | b 8 | b 9 | b 10 | b 11 | g | c 12\n"},
    {"TitleNeedsNoRowBehindAPageBreak",
     [](GridReport& sales, CZRDetailGrid&) {
       // The 72 pixels left are too few for title, city header and row, but the outer header ends
       // the page before any of them is due.
       sales.AddText(*sales.report->InsertReportHeader(), u"head").Height = 7 * 0.25;
       // The break comes after this header, so it may stand alone at the end of the first page,
       // and the title begins the next one.
       sales.AddGroup(u"", u"all").Header->NewPage = zrnpsAfter;
       sales.AddGroup(u"City", u"g").Header->RepeatOnPage = 1;
     },
     "head | - | - | - | - | - | - | all\n"
     "City Amount | g | a 1 | a 2 | a 3 | a 4 | a 5 | a 6 | /g\n"
     "g | b 7 | b 8 | b 9 | b 10 | b 11 | /g | g | c 12\n"
     "g | /g | /all\n"},
    {"NoEmptyPageAtTheEnd", [](GridReport&, CZRDetailGrid& grid) { grid.NewPage = zrnpsAfter; },
     "City Amount | a 1 | a 2 | a 3 | a 4 | a 5 | a 6 | b 7 | b 8\n"
     "b 9 | b 10 | b 11 | c 12\n"},
    {"HighRowKeepsItsHeightBehindBlankRows",
     [](GridReport&, CZRDetailGrid& grid) {
       // Blank rows fill the first page up when the high row doesn't fit there any more.
       grid.AppendBlankRow = 1;
       grid.ColumnContent->ContentCells->ItemAt(1)->WordWrap() = 1;
       grid.ColumnContent->ContentCells->ItemAt(1)->SetCanGrow(1);
       // Only the row with amount 7 gets five lines. They take the height of three normal rows,
       // and the two lines left on the first page are too few for it.
       grid.ColumnContent->ContentCells->ItemAt(1)->GetDisplayTextScript() =
           u"if (Report.FieldByName('Amount').AsInteger == 7) Sender.DisplayText = "
           u"'1\\n2\\n3\\n4\\n5';";
     },
     "City Amount | a 1 | a 2 | a 3 | a 4 | a 5 | a 6 | - | -\n"
     "1|2|3|4|5 7 | - | - | b 8 | b 9 | b 10 | b 11 | c 12 | -\n"},
    {"ReportFootersBelowBlankRows",
     [](GridReport& sales, CZRDetailGrid& grid) {
       grid.AppendBlankRow = 1;
       sales.AddText(*sales.report->InsertReportHeader(), u"head");
       // This footer stands on both pages and the next one at the end of the report, so the last
       // page has less room for blank rows.
       sales.AddText(*sales.report->InsertReportFooter(), u"page").RepeatOnPage = 1;
       sales.AddText(*sales.report->InsertReportFooter(), u"total");
     },
     "head | City Amount | a 1 | a 2 | a 3 | a 4 | a 5 | a 6 | page\n"
     "b 7 | b 8 | b 9 | b 10 | b 11 | c 12 | - | page | total\n"},
};

// Hides a section for the records of one city by its FormatScript. An earlier script of the
// section is replaced, so this cannot be combined with another one.
void HideCity(CZRSection& section, char city) {
  section.FormatScript =
      u"Sender.Visible = Report.FieldByName('City').AsString != '" + std::u16string(1, city) + u"'";
}

// Nests the cities in a group of all records and leaves just the footers visible. The inner footer
// repeats on each page in both uses; the flag decides whether the outer one does too.
void AddRepeatedFooters(GridReport& sales, bool repeatsOuter) {
  auto &all = sales.AddGroup(u"", u"all"), &cities = sales.AddGroup(u"City", u"g");
  all.Header->Visible = cities.Header->Visible = 0;
  all.Footer->RepeatOnPage = repeatsOuter;
  cities.Footer->RepeatOnPage = 1;
}

// Without any option a group breaks wherever the page ends: c 12 stays on the second page, and its
// footer goes to the third alone.
const Case kGroups[] = {
    {"HeadersAndFooters", [](GridReport& sales, CZRDetailGrid&) { sales.AddGroup(u"City", u"g"); },
     "City Amount | g | a 1 | a 2 | a 3 | a 4 | a 5 | a 6 | /g\n"
     "g | b 7 | b 8 | b 9 | b 10 | b 11 | /g | g | c 12\n"
     "/g\n"},
    {"KeepAllTogether",
     [](GridReport& sales, CZRDetailGrid&) {
       // On the second page b has used seven lines. The group of c needs three with header and
       // footer, one more than there is, so it moves as a whole.
       sales.AddGroup(u"City", u"g").Header->GroupKeepTogether = zrgktsAll;
     },
     "City Amount | g | a 1 | a 2 | a 3 | a 4 | a 5 | a 6 | /g\n"
     "g | b 7 | b 8 | b 9 | b 10 | b 11 | /g\n"
     "g | c 12 | /g\n"},
    {"RepeatAboveARowThatAHandlerMakesHigher",
     [](GridReport& sales, CZRDetailGrid& grid) {
       auto& group = sales.AddGroup(u"City", u"g");
       group.Header->RepeatOnPage = 1;
       group.Footer->Visible = 0;
       // The rows are twice as high as designed, and that shows when the script runs. After a 6
       // the page has seven lines in use, and the next header with its row would need three more.
       grid.ColumnContent->FormatScript = u"Sender.Height = 0.5";
     },
     "g | City Amount | a 1 | - | a 2 | - | a 3 | -\n"
     "g | a 4 | - | a 5 | - | a 6 | -\n"
     "g | b 7 | - | b 8 | - | b 9 | - | b 10 | -\n"
     "g | b 11 | - | g | c 12 | -\n"},
    {"KeepWithFirstRecordThatIsNotHidden",
     [](GridReport& sales, CZRDetailGrid& grid) {
       sales.AddGroup(u"City", u"g").Header->GroupKeepTogether = zrgktsFirstDetail;
       // Records 5 to 7 are hidden, and 8 is two lines high. The first page has seven lines in use
       // when b begins, so its header would fit with a row as designed, but not with the first row
       // that shows.
       grid.ColumnContent->FormatScript =
           u"var n = Report.FieldByName('Amount').AsInteger;"
           u"Sender.Visible = n < 5 || n > 7; Sender.Height = n == 8 ? 0.5 : 0.25";
     },
     "City Amount | g | a 1 | a 2 | a 3 | a 4 | /g\n"
     "g | b 8 | - | b 9 | b 10 | b 11 | /g | g | c 12\n"
     "/g\n"},
    {"KeepWithFirstRecordAndTitle",
     [](GridReport& sales, CZRDetailGrid& grid) {
       sales.AddGroup(u"City", u"g").Header->GroupKeepTogether = zrgktsFirstDetail;
       // The title follows the header here, so keeping the header with its first record has to
       // count three lines: g, the title and the row.
       grid.ColumnTitle->RepeatStyle = zrrsOnGroupHeaderPage;
     },
     "g | City Amount | a 1 | a 2 | a 3 | a 4 | a 5 | a 6 | /g\n"
     "g | City Amount | b 7 | b 8 | b 9 | b 10 | b 11 | /g\n"
     "g | City Amount | c 12 | /g\n"},
    {"LimitsPerPage",
     [](GridReport& sales, CZRDetailGrid&) { sales.AddGroup(u"City", u"g").LimitsPerPage = 1; },
     "City Amount | g | a 1 | a 2 | a 3 | a 4 | a 5 | a 6 | /g\n"
     "g | b 7 | b 8 | b 9 | b 10 | b 11 | /g\n"
     "g | c 12 | /g\n"},
    {"LimitsPerPageWithoutHeaders",
     [](GridReport& sales, CZRDetailGrid&) {
       auto& group = sales.AddGroup(u"City", u"g");
       // Two groups, or parts of them, may stand on a page: a and the start of b, then the rest of
       // b with c.
       group.LimitsPerPage = 2;
       group.Header->Visible = 0;
     },
     "City Amount | a 1 | a 2 | a 3 | a 4 | a 5 | a 6 | /g | b 7\n"
     "b 8 | b 9 | b 10 | b 11 | /g | c 12 | /g\n"},
    {"LimitsPerPageAfterKeepingTogether",
     [](GridReport& sales, CZRDetailGrid&) {
       // Five lines of a quarter inch. With title, header and first row the page has eight lines
       // in use, and the second group doesn't fit whole.
       sales.AddText(*sales.report->InsertReportHeader(), u"head").Height = 1.25;
       // Each record is a group of its own.
       auto& group = sales.AddGroup(u"Amount", u"g");
       // The count of groups starts again on the page that keeping together began, which therefore
       // holds two groups and not one.
       group.LimitsPerPage = 2;
       group.Footer->Visible = 0;
       group.Header->GroupKeepTogether = zrgktsAll;
     },
     "head | - | - | - | - | City Amount | g | a 1\n"
     "g | a 2 | g | a 3\n"
     "g | a 4 | g | a 5\n"
     "g | a 6 | g | b 7\n"
     "g | b 8 | g | b 9\n"
     "g | b 10 | g | b 11\n"
     "g | c 12\n"},
    {"FooterThatIsNoRowOfThePage",
     [](GridReport& sales, CZRDetailGrid& grid) {
       auto& group = sales.AddGroup(u"City", u"g");
       group.Header->Visible = 0;
       // The footer doesn't count among the rows of the page, so the six are made up of records
       // and blank rows: five and one for b, one and five for c.
       group.Footer->AppendBlankRowExclude = 1;
       group.Footer->NewPage = zrnpsAfter;
       grid.AppendBlankRow = 1;
       grid.ColumnContent->RowsPerPage = 6;
       grid.ColumnContent->AdjustRowHeight = 0;
     },
     "City Amount | a 1 | a 2 | a 3 | a 4 | a 5 | a 6 | /g\n"
     "b 7 | b 8 | b 9 | b 10 | b 11 | - | /g\n"
     "c 12 | - | - | - | - | - | /g\n"},
    {"TitleOnceAfterHeaderThatEndsThePage",
     [](GridReport& sales, CZRDetailGrid& grid) {
       // The header ends its page, so the title is still due when the next page begins and must
       // not appear there twice.
       sales.AddGroup(u"", u"g").Header->NewPage = zrnpsAfter;
       grid.ColumnTitle->RepeatStyle = zrrsOnGroupHeaderPage;
     },
     "g\n"
     "City Amount | a 1 | a 2 | a 3 | a 4 | a 5 | a 6 | b 7 | b 8\n"
     "City Amount | b 9 | b 10 | b 11 | c 12 | /g\n"},
    {"TitleBelowHeadersOfPages",
     [](GridReport& sales, CZRDetailGrid& grid) {
       // A group of pages has its header and footer on each page, and the title repeats below that
       // header.
       sales.AddGroup(u"", u"p").PageGroup = 1;
       grid.ColumnTitle->RepeatStyle = zrrsOnGroupHeader;
     },
     "p | City Amount | a 1 | a 2 | a 3 | a 4 | a 5 | a 6 | /p\n"
     "p | City Amount | b 7 | b 8 | b 9 | b 10 | b 11 | c 12 | /p\n"},
    {"FooterAtBottom",
     [](GridReport& sales, CZRDetailGrid&) {
       auto& footer = *sales.AddGroup(u"City", u"g").Footer;
       // The footer moves to the end of the page, and dashes show the empty lines above it.
       footer.PrintAtBottom = 1;
       // The next city begins a new page, so no row can follow below a footer that already stands
       // at the bottom.
       footer.NewPage = zrnpsAfter;
     },
     "City Amount | g | a 1 | a 2 | a 3 | a 4 | a 5 | a 6 | - | /g\n"
     "g | b 7 | b 8 | b 9 | b 10 | b 11 | - | - | - | /g\n"
     "g | c 12 | - | - | - | - | - | - | - | /g\n"},
    {"OnEveryPage",
     [](GridReport& sales, CZRDetailGrid& grid) {
       auto& group = sales.AddGroup(u"City", u"g");
       // Header and footer both repeat, and the footer is held at the bottom.
       group.Header->RepeatOnPage = group.Footer->RepeatOnPage = group.Footer->PrintAtBottom = 1;
       // Rows of two lines: the page has room for three of them beside title, header and footer.
       grid.ColumnContent->Height = 0.5;
       // The expected order depends on the page. Where a later city begins, the title comes above
       // its header; on the first page and where a city goes on, the header comes first.
       grid.ColumnTitle->RepeatStyle = zrrsOnPage;
     },
     "g | City Amount | a 1 | - | a 2 | - | a 3 | - | - | /g\n"
     "g | City Amount | a 4 | - | a 5 | - | a 6 | - | - | /g\n"
     "City Amount | g | b 7 | - | b 8 | - | b 9 | - | - | /g\n"
     "g | City Amount | b 10 | - | b 11 | - | - | - | - | /g\n"
     "City Amount | g | c 12 | - | - | - | - | - | - | /g\n"},
    {"RepeatedFootersWhereTheirInstancesEnd",
     [](GridReport& sales, CZRDetailGrid&) { AddRepeatedFooters(sales, true); },
     "City Amount | a 1 | a 2 | a 3 | a 4 | a 5 | a 6 | /g | /all\n"
     "b 7 | b 8 | b 9 | b 10 | b 11 | /g | c 12 | /g | /all\n"},
    {"InnerRepeatedFootersEndPagesWithThoseAroundThem",
     [](GridReport& sales, CZRDetailGrid&) { AddRepeatedFooters(sales, false); },
     "City Amount | a 1 | a 2 | a 3 | a 4 | a 5 | a 6 | /g\n"
     "b 7 | b 8 | b 9 | b 10 | b 11 | /g\n"
     "c 12 | /g | /all\n"},
    {"RepeatedFootersWithoutVisibleRecordsEndTheirPages",
     [](GridReport& sales, CZRDetailGrid& grid) {
       // The footer also stands on the page of b, whose records are hidden: that page has nothing
       // but header and footer.
       sales.AddGroup(u"City", u"g").Footer->RepeatOnPage = 1;
       HideCity(*grid.ColumnContent, 'b');
     },
     "City Amount | g | a 1 | a 2 | a 3 | a 4 | a 5 | a 6 | /g\n"
     "g | /g\n"
     "g | c 12 | /g\n"},
    {"RepeatedFootersOfHiddenRecordsStandAlone",
     [](GridReport& sales, CZRDetailGrid& grid) {
       auto& group = sales.AddGroup(u"City", u"g");
       // With the header hidden too, the footer of b is the sole line of its page.
       group.Header->Visible = 0;
       group.Footer->RepeatOnPage = 1;
       HideCity(*grid.ColumnContent, 'b');
     },
     "City Amount | a 1 | a 2 | a 3 | a 4 | a 5 | a 6 | /g\n"
     "/g\n"
     "c 12 | /g\n"},
    {"RepeatedFootersNeedNoFurtherPageForHiddenRecords",
     [](GridReport& sales, CZRDetailGrid& grid) {
       // The repeated footer is held back until the page ends, which the hidden record must not
       // delay.
       sales.AddGroup(u"City", u"g").Footer->RepeatOnPage = 1;
       grid.ColumnContent->RowsPerPage = 5;
       grid.ColumnContent->AdjustRowHeight = 0;
       // Five visible records fill the page. The sixth is hidden, so it must not open another page
       // that would hold just a footer.
       grid.ColumnContent->FormatScript =
           u"Sender.Visible = Report.FieldByName('Amount').AsInteger != 6;";
     },
     "City Amount | g | a 1 | a 2 | a 3 | a 4 | a 5 | /g\n"
     "g | b 7 | b 8 | b 9 | b 10 | b 11 | /g\n"
     "g | c 12 | /g\n"},
    {"InstancesOfWhichNothingIsVisibleHaveNoPage",
     [](GridReport& sales, CZRDetailGrid& grid) {
       auto& group = sales.AddGroup(u"City", u"g");
       group.Footer->RepeatOnPage = 1;
       // With header, rows and footer of b hidden there is nothing to show, and c follows directly
       // on the second page.
       HideCity(*group.Header, 'b');
       HideCity(*grid.ColumnContent, 'b');
       HideCity(*group.Footer, 'b');
     },
     "City Amount | g | a 1 | a 2 | a 3 | a 4 | a 5 | a 6 | /g\n"
     "g | c 12 | /g\n"},
    {"BlankRowsAboveLastFooters",
     [](GridReport& sales, CZRDetailGrid& grid) {
       // Header and footer of the whole list take a line each. Both pages are then full with nine
       // lines, and no blank row is left to add.
       sales.AddGroup(u"", u"all");
       sales.AddGroup(u"City", u"g").Header->Visible = 0;
       grid.AppendBlankRow = 1;
     },
     "City Amount | all | a 1 | a 2 | a 3 | a 4 | a 5 | a 6 | /g\n"
     "b 7 | b 8 | b 9 | b 10 | b 11 | /g | c 12 | /g | /all\n"},
    {"BlankRowsAtLast",
     [](GridReport& sales, CZRDetailGrid& grid) {
       sales.AddGroup(u"City", u"g").Header->Visible = 0;
       // The blank rows move below the last footer instead of standing between c 12 and that
       // footer.
       grid.AppendBlankRow = grid.AppendBlankRowAtLast = 1;
     },
     "City Amount | a 1 | a 2 | a 3 | a 4 | a 5 | a 6 | /g | b 7\n"
     "b 8 | b 9 | b 10 | b 11 | /g | c 12 | /g | - | -\n"},
};

// Beside the records, in the column of the city.
CZRGroupHeader& AddOccupyingHeader(GridReport& sales) {
  auto& header = *sales.AddGroup(u"City", u"g").Header;
  header.OccupyColumn = 1;
  // A list of names, of which the first matches no column of the grid. The second stands for the
  // leftmost column, which shows the city.
  header.OccupiedColumns = u"none;(GridLeft)";
  return header;
}

// Rows without a city in the expected text are those beside which the header's cell goes on.
const Case kOccupyingHeaders[] = {
    {"AtTheTopOfTheirRecords", [](GridReport& sales, CZRDetailGrid&) { AddOccupyingHeader(sales); },
     "City Amount | a 1 | 2 | 3 | 4 | 5 | 6 | /g | b 7\n"
     "8 | 9 | 10 | 11 | /g | c 12 | /g\n"},
    {"OnEveryPage",
     [](GridReport& sales, CZRDetailGrid&) { AddOccupyingHeader(sales).RepeatOnPage = 1; },
     "City Amount | a 1 | 2 | 3 | 4 | 5 | 6 | /g | b 7\n"
     "b 8 | 9 | 10 | 11 | /g | c 12 | /g\n"},
    {"AtTheBottomAboveBlankRows",
     [](GridReport& sales, CZRDetailGrid& grid) {
       // The city stands beside its last row, so a appears with 6 and b with 11.
       AddOccupyingHeader(sales).VAlign = zrbaBottom;
       // The blank rows come between c 12 and the footer, and the city's cell doesn't reach down
       // to them.
       grid.AppendBlankRow = 1;
     },
     "City Amount | 1 | 2 | 3 | 4 | 5 | a 6 | /g | 7\n"
     "8 | 9 | 10 | b 11 | /g | c 12 | - | - | /g\n"},
    {"InTheMiddleOfRecordsAndFooter",
     [](GridReport& sales, CZRDetailGrid&) {
       auto& header = AddOccupyingHeader(sales);
       header.VAlign = zrbaMiddle;
       // With the footer, the cell of a covers seven lines, and the fourth is its middle. The
       // footer's own text gives way, which leaves a dash.
       header.IncludeFooter = 1;
     },
     "City Amount | 1 | 2 | 3 | a 4 | 5 | 6 | - | 7\n"
     "8 | b 9 | 10 | 11 | - | c 12 | -\n"},
    {"HigherThanTheirRecords",
     [](GridReport& sales, CZRDetailGrid&) {
       auto& header = AddOccupyingHeader(sales);
       // The header shows its own text g and no longer that of the city's cell.
       header.SameAsColumn = 0;
       // Half an inch is two rows. City c has just one, so a further line is added for the rest of
       // the header.
       header.Height = 0.5;
       header.Group()->Footer->Visible = 0;
     },
     "City Amount | g 1 | 2 | 3 | 4 | 5 | 6 | g 7 | 8\n"
     "9 | 10 | 11 | g 12 | -\n"},
    {"InsideOneAnother",
     [](GridReport& sales, CZRDetailGrid&) {
       // City a with its footer takes the first page. The six lines of b don't fit below it and
       // move on whole.
       AddOccupyingHeader(sales).GroupKeepTogether = zrgktsAll;
       auto& inner = sales.AddGroup(u"Amount", u"h");
       inner.Footer->Visible = 0;
       // A second header beside the rows, inside the first one: each record is a group and its
       // amount the header's cell.
       inner.Header->OccupyColumn = 1;
       inner.Header->OccupiedColumns = u"amount";
     },
     "City Amount | a 1 | 2 | 3 | 4 | 5 | 6 | /g\n"
     "b 7 | 8 | 9 | 10 | 11 | /g | c 12 | /g\n"},
};

// In these pages a line holds what stands side by side, so the first line of two page columns may
// show the title twice.
const Case kPageColumns[] = {
    {"DownAcross",
     [](GridReport&, CZRDetailGrid& grid) {
       grid.PageColumnCount = 2;
       // Each page column gets its own title, and the records run down the first column before the
       // second begins.
       grid.ColumnTitle->RepeatStyle = zrrsOnPageColumn;
     },
     "City Amount City Amount | a 1 b 9 | a 2 b 10 | a 3 b 11 | a 4 c 12 | a 5 | a 6 | b 7 | b "
     "8\n"},
    {"DownAcrossEqual",
     [](GridReport&, CZRDetailGrid& grid) {
       grid.PageColumnCount = 2;
       // The twelve records are split into six and six. The title isn't repeated over the second
       // column, so b 7 stands beside it.
       grid.PageColumnDirection = zrpcdDownAcrossEqual;
     },
     "City Amount b 7 | a 1 b 8 | a 2 b 9 | a 3 b 10 | a 4 b 11 | a 5 c 12 | a 6\n"},
    {"WithASumBelowThoseThatEndInTheFirst",
     [](GridReport& sales, CZRDetailGrid& grid) {
       grid.PageColumnCount = 2;
       grid.ColumnTitle->Visible = 0;
       // The inner group is made of single records, and its break below ends the page column after
       // each of them.
       auto &cities = sales.AddGroup(u"City", u"g"), &amounts = sales.AddGroup(u"Amount", u"");
       cities.Header->Visible = amounts.Header->Visible = 0;
       // The city's footer has to follow on each page, below both columns if they are filled.
       cities.Footer->RepeatOnPage = 1;
       // The footer exists just for its break and takes no room.
       amounts.Footer->Height = 0;
       // Two records fill a page. b 11 is alone on its page, and there the city's footer comes in
       // the second column beside it.
       amounts.Footer->NewPageColumn = zrncsAfter;
     },
     "a 1 a 2 | /g\na 3 a 4 | /g\na 5 a 6 | /g\nb 7 b 8 | /g\nb 9 b 10 | /g\nb 11 /g\n"
     "c 12 | /g\n"},
    {"AcrossDown",
     [](GridReport& sales, CZRDetailGrid& grid) {
       grid.PageColumnCount = 2;
       // Records run across, two to a line. A new city begins a new line, so c 12 stands alone.
       grid.PageColumnDirection = zrpcdAcrossDown;
       grid.ColumnTitle->RepeatStyle = zrrsOnPage;
       sales.AddGroup(u"City", u"g");
     },
     "City Amount City Amount | g | a 1 a 2 | a 3 a 4 | a 5 a 6 | /g | g | b 7 b 8 | b 9 b 10\n"
     "City Amount City Amount | b 11 | /g | g | c 12 | /g\n"},
    {"AcrossUpToAHiddenRecord",
     [](GridReport&, CZRDetailGrid& grid) {
       grid.PageColumnCount = 2;
       grid.PageColumnDirection = zrpcdAcrossDown;
       // Hidden records get no height either, so the nine of them after a 3 take neither a place
       // in the line nor a page.
       grid.ColumnContent->FormatScript =
           u"Sender.Visible = Report.FieldByName('Amount').AsInteger < 4;"
           u"Sender.Height = Sender.Visible ? 0.25 : 0;";
     },
     "City Amount City Amount | a 1 a 2 | a 3\n"},
    {"OfEachGroup",
     [](GridReport& sales, CZRDetailGrid& grid) {
       grid.PageColumnCount = 2;
       // The page columns now belong to each group: a is split into three and three, b into three
       // and two, with header and footer across the whole width.
       grid.PageColumnGroupNA = 1;
       sales.AddGroup(u"City", u"g");
     },
     "g | City Amount City Amount | a 1 a 4 | a 2 a 5 | a 3 a 6 | /g\n"
     "g | City Amount City Amount | b 7 b 10 | b 8 b 11 | b 9 | /g\n"
     "g | City Amount City Amount | c 12 | /g\n"},
    {"AcrossForEachGroup",
     [](GridReport& sales, CZRDetailGrid& grid) {
       grid.PageColumnCount = 3;
       grid.PageColumnGroupNA = 1;
       // Three records stand in a line, and the last line of b has two because c begins below its
       // own header.
       grid.PageColumnDirection = zrpcdAcrossDown;
       grid.ColumnTitle->Visible = 0;
       sales.AddGroup(u"City", u"g").Footer->Visible = 0;
     },
     "g | a 1 a 2 a 3 | a 4 a 5 a 6 | g | b 7 b 8 b 9 | b 10 b 11 | g | c 12\n"},
    {"GrownDownToTheReportFooter",
     [](GridReport& sales, CZRDetailGrid& grid) {
       grid.PageColumnCount = 2;
       grid.PageColumnDirection = zrpcdDownAcrossEqual;
       // Empty lines fill the grid until the report footer stands at the bottom.
       grid.GrowToBottom = 1;
       sales.AddText(*sales.report->InsertReportFooter(), u"foot");
     },
     "City Amount b 7 | a 1 b 8 | a 2 b 9 | a 3 b 10 | a 4 b 11 | a 5 c 12 | a 6 | - | - | foot\n"},
    {"WrappedColumns",
     [](GridReport& sales, CZRDetailGrid& grid) {
       // Two further columns of an inch and a half are more than the page is wide, so each record
       // is wrapped into two lines.
       grid.AddColumn(u"X", u"X", u"Amount", 1.5);
       grid.AddColumn(u"Y", u"Y", u"City", 1.5);
       grid.PrintAdaptMethod = zrcpamWrap;
       // The city is repeated at the start of the second line of each record, as "a a" shows.
       grid.FixCols = 1;
       // Not reached here: with two lines for each record a page has room for four at most.
       grid.ColumnContent->RowsPerPage = 6;
       grid.ColumnContent->AdjustRowHeight = 0;
       sales.AddGroup(u"", u"g").Footer->Visible = 0;
     },
     "City Amount X | City Y | g | g | a 1 1 | a a | a 2 2 | a a\n"
     "a 3 3 | a a | a 4 4 | a a | a 5 5 | a a | a 6 6 | a a\n"
     "b 7 7 | b b | b 8 8 | b b | b 9 9 | b b | b 10 10 | b b\n"
     "b 11 11 | b b | c 12 12 | c c\n"},
};

// Three columns on the page and two under a group title beside it; a footer with a page of its own.
void AddWideColumns(GridReport& sales, CZRDetailGrid& grid, ZRColumnPrintAdaptMethod method) {
  for (const auto name : {u"X", u"Y", u"Z"}) grid.AddColumn(name, name, u"Amount", 1.5);
  grid.AddGroupTitle(u"XY", u"X and Y");
  grid.ColumnMoveTo(u"X", u"XY", -1);
  grid.ColumnMoveTo(u"Y", u"XY", -1);
  // The titles now have two levels, so they need the height of two lines.
  grid.ColumnTitle->Height = 0.5;
  grid.PrintAdaptMethod = method;
  // Matters to the methods that repeat fixed columns, and the others in the list leave it without
  // effect.
  grid.FixCols = 1;
  sales.AddText(*sales.report->InsertReportHeader(), u"head");
  sales.AddText(*sales.report->InsertReportFooter(), u"foot").NewPage = zrnpsBefore;
  sales.AddGroup(u"", u"g").Footer->Visible = 0;
}

// Moves the start of the grid down by a header of the given height, so the first page has 240 less
// that many pixels for the grid.
void BeginBelow(GridReport& sales, int pixels) {
  sales.AddText(*sales.report->InsertReportHeader(), u"head").Height = pixels / 96.0;
}

const Case kLittleRoom[] = {
    {"IsNotSharedByRowsAcross",
     [](GridReport& sales, CZRDetailGrid& grid) {
       // Of the 56 pixels left, title and header take 48. The remaining eight are not divided
       // among the rows, which begin on the next page.
       BeginBelow(sales, 184);
       sales.AddGroup(u"", u"g");
       grid.PageColumnCount = 2;
       grid.PageColumnDirection = zrpcdAcrossDown;
       // Four lines of rows share a full page, each with two records side by side.
       grid.ColumnContent->RowsPerPage = 4;
     },
     "head | - | - | - | - | - | - | City Amount City Amount | g\n"
     "a 1 a 2 | - | a 3 a 4 | - | - | a 5 a 6 | - | b 7 b 8 | -\n"
     "b 9 b 10 | - | b 11 c 12 | - | /g\n"},
    {"HidesNoRowsBesideHeaders",
     [](GridReport& sales, CZRDetailGrid& grid) {
       // Leaves 53 pixels, and five of them below title and header, too few for any row.
       BeginBelow(sales, 187);
       sales.AddGroup(u"", u"g");
       auto& group = sales.AddGroup(u"City", u"");
       // The city stands beside its rows. Rows squeezed into the five pixels would vanish next to
       // it, so they have to wait for the next page.
       group.Header->OccupyColumn = 1;
       group.Header->OccupiedColumns = u"City";
       group.Footer->Visible = 0;
       grid.ColumnContent->RowsPerPage = 9;
     },
     "head | - | - | - | - | - | - | City Amount | g\n"
     "a 1 | 2 | 3 | 4 | 5 | 6\n"
     "b 7 | 8 | 9 | 10 | 11 | c 12 | /g\n"},
    {"InPageColumnsDividesNoRow",
     [](GridReport& sales, CZRDetailGrid& grid) {
       BeginBelow(sales, 184);
       grid.PageColumnCount = 2;
       // The second record is three lines high and finds no room below a 1. It moves on whole and
       // doesn't go on in the second page column.
       grid.ColumnContent->FormatScript =
           u"Sender.Height = Report.FieldByName('Amount').AsInteger == 2 ? 0.75 : 0.25;";
     },
     "head | - | - | - | - | - | - | City Amount | a 1\n"
     "a 2 b 9 | b 10 | b 11 | a 3 c 12 | a 4 | a 5 | a 6 | b 7 | b 8\n"},
    {"InPageColumnsDividesNoHeader",
     [](GridReport& sales, CZRDetailGrid& grid) {
       BeginBelow(sales, 184);
       auto& header = *sales.AddGroup(u"", u"g").Header;
       header.RepeatOnPage = 1;
       // The header needs 48 of the 56 pixels, and the title and a row no longer fit below it. The
       // header is not cut but moves with them.
       header.Height = 0.5;
       grid.PageColumnCount = 2;
       grid.ColumnTitle->RepeatStyle = zrrsOnPageColumn;
     },
     "head\n"
     "g City Amount | b 7 | City Amount b 8 | a 1 b 9 | a 2 b 10 | a 3 b 11 | a 4 c 12 | a 5 /g | "
     "a 6\n"},
    {"AboveRepeatedFooterDividesNoRow",
     [](GridReport& sales, CZRDetailGrid& grid) {
       // Leaves 104 pixels. Title, header and the repeated footer take 72 of them.
       BeginBelow(sales, 136);
       sales.AddGroup(u"", u"g").Footer->RepeatOnPage = 1;
       // The first row needs 48 pixels, and 32 are left above the footer, so it begins the next
       // page undivided.
       grid.ColumnContent->FormatScript =
           u"Sender.Height = Report.FieldByName('Amount').AsInteger == 1 ? 0.5 : 0.25;";
     },
     "head | - | - | - | - | City Amount | g | /g\n"
     "a 1 | - | a 2 | a 3 | a 4 | a 5 | a 6 | b 7 | /g\n"
     "b 8 | b 9 | b 10 | b 11 | c 12 | /g\n"},
    {"LeavesNoTitleAboveHeaderThatNeedsRow",
     [](GridReport& sales, CZRDetailGrid&) {
       // Leaves 80 pixels. Title and outer header take 48, and the city's header with its row
       // needs 48 more, so all of them move together.
       BeginBelow(sales, 160);
       sales.AddGroup(u"", u"g");
       auto& city = sales.AddGroup(u"City", u"c");
       city.Header->RepeatOnPage = 1;
       city.Footer->Visible = 0;
     },
     "head\n"
     "g | City Amount | c | a 1 | a 2 | a 3 | a 4 | a 5 | a 6\n"
     "c | b 7 | b 8 | b 9 | b 10 | b 11 | c | c 12 | /g\n"},
    {"ForPageFootersBeginsNoGrid",
     [](GridReport& sales, CZRDetailGrid& grid) {
       // Ten pixels cannot hold the page's own footer, so no part of the grid begins on the first
       // page, not even an empty frame with that footer.
       BeginBelow(sales, 230);
       auto& group = sales.AddGroup(u"", u"p");
       group.PageGroup = 1;
       group.Header->Visible = grid.ColumnTitle->Visible = 0;
     },
     "head\n"
     "a 1 | a 2 | a 3 | a 4 | a 5 | a 6 | b 7 | b 8 | /p\n"
     "b 9 | b 10 | b 11 | c 12 | /p\n"},
    {"BelowCountedHeaderLimitsRowsAcross",
     [](GridReport& sales, CZRDetailGrid& grid) {
       sales.AddGroup(u"", u"p").PageGroup = 1;
       grid.PageColumnCount = 3;
       grid.PageColumnDirection = zrpcdAcrossDown;
       grid.ColumnTitle->RepeatStyle = zrrsOnPage;
       grid.ColumnContent->RowsPerPage = 1;
       // The page's header counts among the rows, so a page has two records although there are
       // three page columns.
       grid.ColumnContent->RowsIncludeGroup = 1;
     },
     "p | City Amount City Amount City Amount | a 1 a 2 | - | - | - | - | - | - | /p\n"
     "p | City Amount City Amount City Amount | a 3 a 4 | - | - | - | - | - | - | /p\n"
     "p | City Amount City Amount City Amount | a 5 a 6 | - | - | - | - | - | - | /p\n"
     "p | City Amount City Amount City Amount | b 7 b 8 | - | - | - | - | - | - | /p\n"
     "p | City Amount City Amount City Amount | b 9 b 10 | - | - | - | - | - | - | /p\n"
     "p | City Amount City Amount City Amount | b 11 c 12 | - | - | - | - | - | - | /p\n"},
};

// The columns don't fit side by side and are printed in parts. Here the first part runs through
// all its pages before the second begins.
const Case kPasses[] = {
    {"ColumnsOnPagesOfTheirOwn",
     [](GridReport& sales, CZRDetailGrid& grid) { AddWideColumns(sales, grid, zrcpamToNewPage); },
     "head | City Amount Z | - | g | a 1 1 | a 2 2 | a 3 3 | a 4 4 | a 5 5\n"
     "a 6 6 | b 7 7 | b 8 8 | b 9 9 | b 10 10 | b 11 11 | c 12 12\n"
     "head | X and Y | X Y | - | 1 1 | 2 2 | 3 3 | 4 4 | 5 5\n"
     "6 6 | 7 7 | 8 8 | 9 9 | 10 10 | 11 11 | 12 12\n"
     "foot\n"},
    {"RowByRowWithoutTheHeader",
     [](GridReport& sales, CZRDetailGrid& grid) {
       // The parts alternate: the second page shows the other columns of the same records as the
       // first.
       AddWideColumns(sales, grid, zrcpamToNewPageEx);
       // The report header isn't repeated for the second part, but its line stays free, so the
       // rows of both pages lie at the same height.
       grid.PrintAdaptRepeat = 0;
     },
     "head | City Amount Z | - | g | a 1 1 | a 2 2 | a 3 3 | a 4 4 | a 5 5\n"
     "- | X and Y | X Y | - | 1 1 | 2 2 | 3 3 | 4 4 | 5 5\n"
     "a 6 6 | b 7 7 | b 8 8 | b 9 9 | b 10 10 | b 11 11 | c 12 12\n"
     "6 6 | 7 7 | 8 8 | 9 9 | 10 10 | 11 11 | 12 12\n"
     "foot\n"},
    {"FixedColumnsInEveryPass",
     [](GridReport& sales, CZRDetailGrid& grid) {
       // The city repeats in each part. Beside it there is room for just one more of the wide
       // columns, so X and Y get parts of their own.
       AddWideColumns(sales, grid, zrcpamToNewPageRFC);
     },
     "head | City Amount Z | - | g | a 1 1 | a 2 2 | a 3 3 | a 4 4 | a 5 5\n"
     "a 6 6 | b 7 7 | b 8 8 | b 9 9 | b 10 10 | b 11 11 | c 12 12\n"
     "- | City X and Y | X | g | a 1 | a 2 | a 3 | a 4 | a 5\n"
     "a 6 | b 7 | b 8 | b 9 | b 10 | b 11 | c 12\n"
     "- | City X and Y | Y | g | a 1 | a 2 | a 3 | a 4 | a 5\n"
     "a 6 | b 7 | b 8 | b 9 | b 10 | b 11 | c 12\n"
     "foot\n"},
    {"FixedColumnsInEverySecondPass",
     [](GridReport& sales, CZRDetailGrid& grid) {
       AddWideColumns(sales, grid, zrcpamToNewPageRFC);
       // The city is left out of the second part, which then holds X and Y together, and a third
       // part isn't needed.
       grid.PrintAdaptRFCStep = 2;
     },
     "head | City Amount Z | - | g | a 1 1 | a 2 2 | a 3 3 | a 4 4 | a 5 5\n"
     "a 6 6 | b 7 7 | b 8 8 | b 9 9 | b 10 10 | b 11 11 | c 12 12\n"
     "- | X and Y | X Y | - | 1 1 | 2 2 | 3 3 | 4 4 | 5 5\n"
     "6 6 | 7 7 | 8 8 | 9 9 | 10 10 | 11 11 | 12 12\n"
     "foot\n"},
};

// Adds a box of one inch by a quarter and sets the section to the same height. The cast throws if
// the control type doesn't match Box, so both arguments have to agree.
template <class Box>
Box& AddBox(CZRSection& section, ZRControlType type) {
  section.Height = 0.25;
  auto& box = dynamic_cast<Box&>(*section.Controls->Add(type));
  box.SetBounds(0, 0, 1, 0.25);
  return box;
}

// Makes the names of the cases those of the tests. The prefix of each list keeps equal names
// apart, such as OnEveryPage, which occurs in two lists.
const auto kNameOf = [](const auto& test) { return std::string(test.param.name); };
INSTANTIATE_TEST_SUITE_P(Rows, DetailGridPages, testing::ValuesIn(kRows), kNameOf);
INSTANTIATE_TEST_SUITE_P(Groups, DetailGridPages, testing::ValuesIn(kGroups), kNameOf);
INSTANTIATE_TEST_SUITE_P(OccupyingHeaders, DetailGridPages, testing::ValuesIn(kOccupyingHeaders),
                         kNameOf);
INSTANTIATE_TEST_SUITE_P(LittleRoom, DetailGridPages, testing::ValuesIn(kLittleRoom), kNameOf);
INSTANTIATE_TEST_SUITE_P(Passes, DetailGridPages, testing::ValuesIn(kPasses), kNameOf);
INSTANTIATE_TEST_SUITE_P(PageColumns, DetailGridPages, testing::ValuesIn(kPageColumns), kNameOf);

TEST(DetailGridPasses, StandBelowOneAnotherWhenOnePageHoldsThem) {
  GridReport sales;
  AddWideColumns(sales, sales.grid, zrcpamToNewPage);
  // The report's header and footer go, as the footer would begin a page of its own and there would
  // be no single page.
  sales.report->ReportHeaders->RemoveAll();
  sales.report->ReportFooters->RemoveAll();
  sales.AddText(*sales.report->InsertPageFooter(), u"page");
  // Both parts stand on one page, each with its titles, and the page footer follows at the bottom.
  EXPECT_EQ(sales.Pages("a 1"),
            "City Amount Z | - | g | a 1 1 | X and Y | X Y | - | 1 1 | - | - | page\n");
  // Without the attempt to use one page the same parts get a page each.
  sales.grid.PrintAdaptTryToOnePage = 0;
  EXPECT_EQ(sales.Pages("a 1"),
            "City Amount Z | - | g | a 1 1 | - | - | - | - | - | - | page\n"
            "X and Y | X Y | - | 1 1 | - | - | - | - | - | - | page\n");
}

TEST(DetailGridRows, AreSharedByEqualPageColumns) {
  GridReport sales;
  sales.grid.PageColumnCount = 3;
  sales.grid.PageColumnDirection = zrpcdDownAcrossEqual;
  sales.grid.ColumnTitle->Visible = 0;
  // Seven records in three columns make three lines: the first two columns hold three each, and
  // the last has a 7 alone.
  EXPECT_EQ(sales.Pages("a 1, a 2, a 3, a 4, a 5, a 6, a 7"), "a 1 a 4 a 7 | a 2 a 5 | a 3 a 6\n");
}

TEST(DetailGridRows, ShareTheRoomToThePixel) {
  GridReport sales;
  sales.grid.Border->Styles = {};
  // Leaves exactly 101 pixels for the rows. Four of them get 25 each, and the pixel that remains
  // goes to the last one.
  sales.grid.ColumnTitle->Height = (240 - 101) / 96.0;
  sales.grid.ColumnContent->RowsPerPage = 4;
  sales.Fill("a 1, a 2, a 3, a 4");
  std::vector<int> heights;
  for (const auto& [text, rect] : GeneratedPages(*sales.report).TextsOf(0)) {
    if (text == "a") heights.push_back(rect.Height() + 3);  // paddings and line
  }
  EXPECT_EQ(heights, (std::vector{25, 25, 25, 26}));
}

// A line of text needs 17 pixels with its paddings and the row's line.
TEST(DetailGridRows, AreAsHighAsTheirTextsNeedWhenTheyShareThePage) {
  const struct {
    int lines, above;  // These are the lines of the third row, and the room that a header takes.
    bool isFree;
    // The expected heights of the rows, in one list for each page.
    std::vector<std::vector<int>> heights;
  } cases[] = {
      {1, 0, false, {{39, 40, 39, 40, 39, 40}, {39, 40}}},
      {5, 0, false, {{39, 40, 73, 40, 39}, {39, 40, 39}}},
      {20, 0, false, {{39, 40, 161}, {40, 39}, {39, 40, 39}}},  // It goes on over the page.
      {1, 120, false, {{19, 20, 19, 20, 19, 20}, {39, 40}}},
      {1, 180, false, {{17, 17, 17}, {39, 40, 39, 40, 39}}},
      {1, 180, true, {{19, 19, 19}, {20, 20, 20, 20, 20}}},
  };
  // Six rows share 240 pixels, about 40 each. Five lines need 5 * 14 + 3 = 73, so that row grows
  // and fewer fit. Below a header of 180 pixels the share would be ten, less than a line needs, so
  // the rows take 17 and three of them fit.
  for (const auto& [lines, above, isFree, heights] : cases) {
    GridReport sales;
    sales.grid.ColumnTitle->Visible = 0;
    auto& content = *sales.grid.ColumnContent;
    content.RowsPerPage = 6;
    if (above > 0) {
      sales.AddText(*sales.report->InsertReportHeader(), u"head").Height = above / 96.0;
    }
    auto& city = *content.ContentCells->ItemAt(1);
    city.SetCanGrow(1);
    city.WordWrap() = 1;
    // Array(n).join puts n - 1 separators between empty items, and the last x completes the text,
    // so 3 gives "x\nx\nx" with three lines.
    city.GetDisplayTextScript() =
        u"if (Report.FieldByName('Amount').AsInteger == 3) "
        u"Sender.DisplayText = Array(" +
        platform::TextOfDouble(lines) + u").join('x\\n') + 'x';";
    // In a free cell the height comes from a control inside it and no longer from the cell's text.
    if (isFree) {
      auto& cell = *content.ContentCells->ItemAt(2);
      cell.SetFreeCell(1);
      auto& box = dynamic_cast<CZRStaticBox&>(*cell.Controls->Add(zrctStaticBox));
      box.SetBounds(0, 0, 0.7, 0.2);
      box.Text = u"free";
    }
    sales.Fill("a 1, a 2, a 3, a 4, a 5, a 6, a 7, a 8");
    const GeneratedPages pages(*sales.report);
    std::vector<std::vector<int>> found(pages.Count());
    for (std::size_t page = 0; page < pages.Count(); ++page) {
      // The visible extent gives the part of a text that shows on this page, which matters for the
      // row that goes on over the end.
      for (const auto& [text, rect] : pages.TextsOf(page, GeneratedPages::Extent::Visible)) {
        // Looks at the second column alone, so each row counts once. The three pixels are paddings
        // and line.
        if (rect.left > 100) found[page].push_back(rect.Height() + 3);
      }
    }
    EXPECT_EQ(found, heights) << lines << " lines below " << above;
  }
}

// A column that is squeezed onto the page must not print 12345678 as 5678. The author has seen what
// the designed width cuts.
TEST(DetailGridRows, SqueezedColumnsShowWholeFigures) {
  GridReport sales;
  // Nine inches for the city force all columns to shrink, and the amounts get far less than their
  // designed width.
  sales.grid.Columns->ItemAt(1)->Width = 9;
  sales.Fill("a 1, a 12345678, a 123456789012");
  std::istringstream calls(GeneratedPages(*sales.report).Calls(0));
  std::string smaller;
  for (std::string line; std::getline(calls, line);) {
    const auto text = line.find('"');
    // Keeps the drawing calls that have both a quoted text and a width ratio, that is, the texts
    // drawn with narrower letters.
    if (text == line.npos || line.find("ratio") == line.npos) continue;
    smaller += line.substr(text, line.rfind('"') - text) + ' ';
  }
  // The cut text includes its opening quote but not the closing one. All digits have to be there,
  // and the short 1 needs no narrowing.
  EXPECT_EQ(smaller, "\"Amount \"12345678 \"123456789012 ");
}

// Tags make the text wrap, but only WordWrap gives its cell room for a second line.
TEST(DetailGridRows, ShowTheEndOfANumberWithTags) {
  // Plays the part of the output device and remembers how narrow the letters of the marked-up text
  // became.
  struct : testing_support::TraceDevice {
    void DrawMarkupText(const ZRReuse::CMarkupTextSource& source, const platform::Rect&,
                        bool) override {
      widthRatio = source.Format.FontWidthRatio;
    }
    // Stays 0 if no such text is drawn, and the first check below then fails too.
    double widthRatio = 0;
  } device;
  GridReport sales;
  auto& cell = *sales.grid.Columns->ItemAt(1)->ContentCell();
  cell.TextFormat()->HtmlTags = 1;
  cell.SetCanGrow(1);
  // A blank and hyphens offer places to wrap. The end of the number would be lost in a second line
  // that the cell has no room for.
  cell.TextBox()->GetDisplayTextScript = u"Sender.DisplayText = '+49 30 1434098-22'";
  sales.grid.ColumnContent->CanGrow = 1;
  sales.Fill("a 1");
  ZRPrint::PlayPageRecords(GeneratedPages(*sales.report).set->Pages.at(0), device);
  // The text is narrowed to stay on one line, but by less than half.
  EXPECT_GT(device.widthRatio, 0.5);
  EXPECT_LT(device.widthRatio, 1);
}

// Each page has amounts, and below them their sum.
void AddSumOfPage(GridReport& sales) {
  auto& page = *sales.grid.Groups->Add();
  // The footer of a group of pages stands on each page, and its Sum covers the records of that
  // page.
  page.PageGroup = 1;
  page.Header->Visible = 0;
  auto& sum = dynamic_cast<CZRMemoBox&>(*page.Footer->Controls->Add(zrctMemoBox));
  page.Footer->Height = 0.25;
  sum.SetBounds(0, 0, 1, 0.25);
  // The equals sign marks the sum, so that the check below can tell it from the amounts.
  sum.Text = u"=[#Sum(Amount)#]";
}

// Adds up the amounts that stand on each page and compares them with the sum printed there. A
// record counted for one page but shown on another makes two pages fail.
void ExpectTrueSums(const GeneratedPages& pages) {
  // On a single page each sum would be right, and the test would say nothing about breaks.
  EXPECT_GT(pages.Count(), 1u);
  for (std::size_t number = 0; number < pages.Count(); ++number) {
    double rows = 0, said = 0;
    for (const auto& [text, rect] : pages.TextsOf(number)) {
      if (std::isdigit(text[0])) rows += std::stod(text);
      if (text[0] == '=') said = std::stod(text.substr(1));
    }
    EXPECT_EQ(said, rows) << "page " << number + 1;
  }
}

// Powers of ten show in the digits of a sum which records went into it: 110 can only be the second
// and the third.
constexpr auto kPowers = "a 1, a 10, a 100, a 1000, a 10000, a 100000, a 1000000";

// The page may have no room left at all, or room for nothing but the line above a row's texts.
TEST(DetailGridRows, CountForThePageThatTheyStandOn) {
  // Goes through the heights pixel by pixel, so the end of the page falls at many different places
  // within a row.
  for (int height = 44; height <= 64; ++height) {
    for (const bool hasLineAbove : {false, true}) {
      SCOPED_TRACE(std::to_string(height) + (hasLineAbove ? " with a line" : ""));
      GridReport sales;
      auto& content = *sales.grid.ColumnContent;
      // Rows may be divided here, and so a page may end within one.
      content.KeepTogether = 0;
      content.Height = height / 96.0;
      auto& cell = *content.ContentCells->ItemAt(1);
      // The free cell holds the controls below in place of the city's text.
      cell.SetFreeCell(1);
      if (hasLineAbove) cell.Controls->Add(zrctLine)->SetBounds(0, 0.02, 1, 0.02);
      for (const double left : {0.0, 0.5}) {  // The page's end must cut none of them.
        auto& box = dynamic_cast<CZRMemoBox&>(*cell.Controls->Add(zrctMemoBox));
        box.SetBounds(left, hasLineAbove ? 0.1 : 0, left + 0.5, content.Height);
        box.Text = left > 0 ? u"-" : u"[#Amount#]";
      }
      // The amount's own column is emptied, because the amount already stands in the free cell and
      // would be added twice.
      content.ContentCells->ItemAt(2)->GetDisplayTextScript() = u"Sender.DisplayText = ''";
      AddSumOfPage(sales);
      sales.Fill(kPowers);
      ExpectTrueSums(GeneratedPages(*sales.report));
    }
  }
}

// The pages show the lines "t1" to the given one, each once, whole, and in their order.
void ExpectLines(const GeneratedPages& pages, int last, int lineHeight = 14) {
  std::string shown, expected;
  for (std::size_t page = 0; page < pages.Count(); ++page) {
    for (const auto& [text, rect] : pages.TextsOf(page, GeneratedPages::Extent::Visible)) {
      std::istringstream parts(text);
      int count = 0;
      // The lines of one text are parted by bars. All of them count for the height, not just those
      // that begin with t.
      for (std::string part; std::getline(parts, part, '|'); ++count)
        if (part.starts_with("t")) shown += part + ' ';
      // A piece lower than its lines need is marked, which makes the comparison fail although the
      // words are there.
      if (rect.Height() < count * lineHeight) shown += "(cut) ";
    }
  }
  // For last = 3 this gives "t1 t2 t3 ", with a space behind each, as above.
  for (int line = 1; line <= last; ++line) expected += 't' + std::to_string(line) + ' ';
  EXPECT_EQ(shown, expected);
}

// Lets a cell grow with a text that the script builds up. The script fills the array lines, which
// is joined to one text afterwards.
void ShowLinesIn(CZRColumnContentCell& cell, std::u16string_view script) {
  cell.SetCanGrow(1);
  cell.WordWrap() = 1;
  // Begins the text at the top, so its lines follow on from page to page. Tests of other
  // alignments set theirs after this call.
  cell.TextAlign() = zrtaTopLeft;
  cell.GetDisplayTextScript() =
      u"var lines = []; " + std::u16string(script) + u"; Sender.DisplayText = lines.join('\\n')";
}

void ShowLinesIn(CZRColumnContentCell& cell, int count) {
  // For 3, Array(4).join('x') is "xxx", and splitting it gives three lines of x.
  ShowLinesIn(cell,
              u"lines = Array(1 + " + platform::TextOfDouble(count) + u").join('x').split('')");
}

// One cell beside the rows of each city shows its name.
CZRGroupHeader& PutCityBesideRows(GridReport& sales) {
  auto& group = *sales.grid.Groups->Add();
  group.ByFields = u"City";
  group.Header->OccupyColumn = 1;
  group.Header->OccupiedColumns = u"City";
  group.Footer->Visible = 0;
  return *group.Header;
}

// Sums count hidden records, also where the cell beside the city's records ends with one.
TEST(DetailGridRows, CountForTheirPageWhenTheyAreHidden) {
  for (const bool isCityBeside : {false, true}) {
    GridReport sales;
    // The page's group is added first and so lies around that of the city.
    AddSumOfPage(sales);
    if (isCityBeside) PutCityBesideRows(sales);
    // The second record of each city is hidden, and with it the last one beside the city's cell.
    sales.grid.ColumnContent->FormatScript =
        u"Sender.Visible = Report.FieldByName('Amount').AsInteger < 10";
    // The sum is 1 + 10 + 2 + 20 = 33, with the two hidden amounts.
    EXPECT_THAT(sales.Pages("a 1, a 10, b 2, b 20"), testing::EndsWith("=33\n")) << isCityBeside;
  }
}

// A cell beside its city's rows has its own colour, of which a part would show behind its text.
TEST(DetailGridRows, GiveNoCellBesideThemTheirColor) {
  GridReport sales;
  // Colours every other row, and the city's cell must stay free of it.
  sales.grid.ColumnContent->AlternatingBackColor = 0x0000FF;
  PutCityBesideRows(sales);
  sales.Fill("a 1, b 2, c 3, d 4");
  const std::string calls = GeneratedPages(*sales.report).Calls(0);
  // The amounts begin at 127, an inch right of the city at 31. The first check makes sure that
  // rows are coloured at all, and the second that the colour doesn't begin at the city.
  EXPECT_THAT(calls, testing::HasSubstr("FillRect 127 79 "));
  EXPECT_THAT(calls, testing::Not(testing::HasSubstr("FillRect 31 ")));
}

// An amount in the middle of its row stands where that begins, for there it counts.
TEST(DetailGridRows, ShowTheirAmountsWhereTheyBegin) {
  for (int lines = 3; lines <= 8; ++lines) {
    SCOPED_TRACE(lines);
    GridReport sales;
    sales.grid.ColumnContent->KeepTogether = 0;
    // With three lines a row has 3 * 14 + 3 = 45 pixels, so seven of them need 315 and run over
    // more than one page.
    ShowLinesIn(*sales.grid.ColumnContent->ContentCells->ItemAt(1), lines);
    AddSumOfPage(sales);
    sales.Fill(kPowers);
    ExpectTrueSums(GeneratedPages(*sales.report));
  }
}

// None of their texts may grow.
TEST(DetailGridRows, ShowAllOfTheirPartsWhenTheyAreWrapped) {
  for (const double height : {0.25, 0.35, 0.45}) {
    GridReport sales;
    // Two columns of two inches don't fit side by side, so each row has an upper and a lower part,
    // which may be parted by the end of a page.
    sales.grid.PrintAdaptMethod = zrcpamWrap;
    sales.grid.ColumnContent->KeepTogether = 0;
    sales.grid.ColumnContent->Height = height;
    for (const int column : {1, 2}) sales.grid.Columns->ItemAt(column)->Width = 2;
    sales.Fill(kPowers);
    const GeneratedPages pages(*sales.report);
    double sum = 0;
    for (std::size_t page = 0; page < pages.Count(); ++page) {
      // Counts an amount where at least one full line of 14 pixels shows, so a cut one is missing
      // from the sum.
      for (const auto& [text, rect] : pages.TextsOf(page, GeneratedPages::Extent::Visible))
        if (std::isdigit(text[0]) && rect.Height() >= 14) sum += std::stod(text);
    }
    // Seven powers of ten, each shown whole exactly once. A lost part gives a 0 in its place, a
    // repeated one a 2.
    EXPECT_EQ(sum, 1111111) << height;
  }
}

// The titles must not stand alone above it, nor above a row as long as that below a repeated
// header.
TEST(DetailGridRows, BeginBelowTheirTitleBesideANameThatNoPageHolds) {
  for (const bool isRowLong : {false, true}) {
    GridReport sales;
    // The long row comes with a report header and a repeated group header, which both take room
    // above it.
    if (isRowLong) {
      sales.AddText(*sales.report->InsertReportHeader(), u"head");
      auto& repeated = sales.AddGroup(u"City", u"g");
      repeated.Header->RepeatOnPage = 1;
      repeated.Footer->Visible = 0;
    }
    PutCityBesideRows(sales);
    // Forty lines need 560 pixels, more than two pages. They stand in the amounts in one case and
    // in the city's cell in the other.
    ShowLinesIn(*sales.grid.ColumnContent->ContentCells->ItemAt(isRowLong ? 2 : 1),
                u"for (var i = 1; i <= 40; ++i) lines.push('t' + i)");
    sales.Fill(isRowLong ? "a 1" : "a 1, a 2");
    const GeneratedPages pages(*sales.report);
    // Moving to a new page would not help a text that fits on none, so it has to begin on the
    // first page.
    EXPECT_NE(pages.Calls(0).find("t1|t2"), std::string::npos) << isRowLong;
    ExpectLines(pages, 40);
  }
}

// What comes first stands below the titles, or both begin the next page.
TEST(DetailGridRows, AreNotPartedFromTheirTitle) {
  const auto growsTo = [](int lines) {
    // Copies the number of lines, since the function returned here is called after growsTo has
    // ended.
    return [lines](GridReport& sales) {
      ShowLinesIn(*sales.grid.ColumnContent->ContentCells->ItemAt(1), lines);
    };
  };
  // Sixteen lines take 227 pixels, which fit a page of 240 but not below a title of 24. Forty fit
  // on none. The other entries change what comes first below the title: headers, merged names, or
  // records side by side.
  const std::map<std::string, std::function<void(GridReport&)>> lists{
      {"a page holds the row, but not below titles", growsTo(16)},
      {"no page holds the row", growsTo(40)},
      {"a header that grows",
       [](GridReport& sales) {
         auto& group = sales.AddGroup(u"City", u"x\nx\nx\nx\nx");
         group.Footer->Visible = 0;
         group.Header->CanGrow = 1;
         // The header's first control is its text box, and box and section both have to be allowed
         // to grow.
         auto& text = dynamic_cast<CZRTextBox&>(**group.Header->Controls->begin());
         text.CanGrow = 1;
         text.SetWordWrap(1);
       }},
      {"a header above the title",
       [&](GridReport& sales) {
         // The title comes below the city's header here, so header, title and row have to stay
         // together.
         sales.grid.ColumnTitle->RepeatStyle = zrrsOnGroupHeader;
         sales.AddGroup(u"City", u"g");
         growsTo(6)(sales);
       }},
      {"a merged name beside rows that may be divided",
       [&](GridReport& sales) {
         sales.grid.ColumnContent->KeepTogether = 0;
         PutCityBesideRows(sales);
         growsTo(6)(sales);
       }},
      {"a merged name beside more rows than a page may have",
       [&](GridReport& sales) {
         PutCityBesideRows(sales);
         growsTo(1)(sales);
         // The amounts need two lines as well, and the name beside them covers three rows while a
         // page may have two.
         ShowLinesIn(*sales.grid.ColumnContent->ContentCells->ItemAt(2), u"lines = ['x', 'x']");
         sales.grid.ColumnContent->RowsPerPage = 2;
       }},
      {"a merged name beside a row that a page holds, but not below titles",
       [&](GridReport& sales) {
         PutCityBesideRows(sales);
         ShowLinesIn(*sales.grid.ColumnContent->ContentCells->ItemAt(2), 16);
       }},
      {"a merged name beside several rows",
       [&](GridReport& sales) {
         PutCityBesideRows(sales);
         growsTo(6)(sales);
         // Amounts of two lines give each row some height, but the name of six lines needs more
         // than the first row.
         ShowLinesIn(*sales.grid.ColumnContent->ContentCells->ItemAt(2), u"lines = ['1', '2']");
       }},
      {"page columns",
       [&](GridReport& sales) {
         growsTo(6)(sales);
         sales.grid.PageColumnCount = 2;
       }},
      {"cards", [&](GridReport& sales) {
         growsTo(6)(sales);
         sales.grid.PageColumnCount = 2;
         sales.grid.PageColumnDirection = zrpcdAcrossDown;
       }}};
  for (const auto& [name, change] : lists) {
    // Moves the start of the grid down in steps of four pixels, to meet the end of the page in
    // many positions.
    for (int pixels = 20; pixels < 240; pixels += 4) {
      GridReport sales;
      BeginBelow(sales, pixels);
      change(sales);
      sales.Fill("a 1, a 2, a 3");
      const GeneratedPages pages(*sales.report);
      for (std::size_t page = 0; page < pages.Count(); ++page) {
        const std::string calls = pages.Calls(page);
        // A page that shows the title has to show at least two lines of the text below it. Pages
        // without a title are free.
        EXPECT_TRUE(calls.find("Amount") == calls.npos || calls.find("x|x") != calls.npos)
            << name << ' ' << pixels << '\n'
            << calls;
      }
    }
  }
}

// The room was looked for with the height that the titles were designed with.
TEST(DetailGridRows, GoOnBehindTitlesThatGrowDownToTheEndOfThePage) {
  for (int pixels = 100; pixels < 240; ++pixels) {
    GridReport sales;
    BeginBelow(sales, pixels);
    auto& title = *sales.grid.ColumnTitle->TitleCells->ItemAt(1);
    // Four lines make the title higher than designed, so the room below it is smaller than was
    // first reckoned.
    title.SetText(u"x\nx\nx\nx");
    title.SetCanGrow(1);
    title.WordWrap() = 1;
    sales.Fill("a 1, a 2, a 3");
    const GeneratedPages pages(*sales.report);
    // Without pages the index below would wrap around, so the test stops here.
    ASSERT_GT(pages.Count(), 0) << pixels;
    // The last page shows the last record, so the run didn't stop at the full page.
    EXPECT_NE(pages.Calls(pages.Count() - 1).find("\"3\""), std::string::npos) << pixels;
  }
}

TEST(DetailGridRows, LeaveANameBesideThemWhole) {
  // The name has three lines and the rows between two and six, so it may be higher or lower than a
  // single row at each alignment.
  for (const ZROCGroupHeaderVAlign place : {zrbaTop, zrbaMiddle, zrbaBottom}) {
    for (int lines = 2; lines <= 6; ++lines) {
      SCOPED_TRACE(std::to_string(lines) + " lines, " + std::to_string(place));
      GridReport sales;
      // Rows may be divided, and the end of a page could then fall within the name.
      sales.grid.ColumnContent->KeepTogether = 0;
      PutCityBesideRows(sales).VAlign = place;
      ShowLinesIn(*sales.grid.ColumnContent->ContentCells->ItemAt(1),
                  u"lines = ['t1', 't2', 't3']");
      ShowLinesIn(*sales.grid.ColumnContent->ContentCells->ItemAt(2), lines);
      sales.Fill(kPowers);
      // The three lines have to appear once, although the rows of the city go on over several
      // pages.
      ExpectLines(GeneratedPages(*sales.report), 3);
    }
  }
}

TEST(DetailGridRows, DivideTextsThatGrowWithThePageCount) {
  const std::map<std::string, void (*)(CZRDetailGrid&)> grids{
      {"plain", [](CZRDetailGrid&) {}},
      {"wrapped",
       [](CZRDetailGrid& grid) {
         grid.PrintAdaptMethod = zrcpamWrap;
         grid.Columns->ItemAt(2)->Width = 3;
       }},
      {"beside another", [](CZRDetailGrid& grid) {
         grid.PageColumnCount = 2;
         grid.PageColumnDirection = zrpcdAcrossDown;
       }}};
  for (const auto& [name, change] : grids) {
    SCOPED_TRACE(name);
    GridReport sales;
    change(sales.grid);
    // While pages are counted the page count is 0 and adds no line. Later the long text has one
    // more line for each page, so its breaks differ from those that were counted. The first record
    // stays short.
    ShowLinesIn(*sales.grid.ColumnContent->ContentCells->ItemAt(1),
                u"if (Report.FieldByName('Amount').AsInteger < 2) lines.push('short'); else {"
                u"for (var i = 0; i < Report.SystemVarValue(2); ++i) lines.push('page');"
                u"for (i = 1; i <= 40; ++i) lines.push('t' + i) }");
    sales.Fill("a 1, a 2");
    // The 40 numbered lines appear once each, however far the added lines push them down.
    ExpectLines(GeneratedPages(*sales.report), 40);
  }
}

// Shows the counted number on each page, to be compared with the pages that are really there.
void ShowPageCount(GridReport& sales) {
  AddBox<CZRMemoBox>(*sales.report->InsertPageFooter(), zrctMemoBox).Text =
      u"of [#SystemVar(PageCount)#]";
}

// A text that needs another line once the page count is known gets smaller letters.
TEST(DetailGridRows, EndOnThePagesThatWereCounted) {
  for (int lines = 20; lines <= 40; ++lines) {
    SCOPED_TRACE(lines);
    GridReport sales;
    // The line with the plus sign comes once the page count is known. If it moved a break, a page
    // more than counted could arise.
    ShowLinesIn(*sales.grid.ColumnContent->ContentCells->ItemAt(1),
                u"for (var i = 1; i <= " + platform::TextOfDouble(lines) +
                    u"; ++i) lines.push('t' + i); if (Report.SystemVarValue(2)) lines.push('+')");
    ShowPageCount(sales);
    sales.Fill("a 1");
    const GeneratedPages pages(*sales.report);
    // The letters may have become smaller, so a line is asked to have 13 pixels and not 14.
    ExpectLines(pages, lines, 13);
    // The page footer is the last text of the page.
    EXPECT_EQ(pages.TextsOf(0).back().text, "of " + std::to_string(pages.Count()));
  }
}

TEST(DetailGridRows, AreDividedAnewOnThePageThatAHandlerBegins) {
  GridReport sales;
  sales.AddGroup(u"City", u"g").Header->RepeatOnPage = 1;
  // The first record has no lines at all and the second 70, which need 980 pixels and so more than
  // four pages.
  ShowLinesIn(*sales.grid.ColumnContent->ContentCells->ItemAt(1),
              u"var last = Report.FieldByName('Amount').AsInteger < 2 ? 0 : 70;"
              u"for (var i = 1; i <= last; ++i) lines.push('t' + i)");
  // The break comes while the record is being processed, so pieces reckoned for the rest of the
  // first page don't fit the new one.
  sales.grid.Recordset->PageProcessRecordScript =
      u"if (Report.FieldByName('Amount').AsInteger == 2) Report.ForceNewPage()";
  sales.Fill("a 1, a 2");
  ExpectLines(GeneratedPages(*sales.report), 70);
}

TEST(DetailGridRows, GrowWithANameAlsoAboveAHiddenOne) {
  // Tried with rows of their own height and with rows that share the page as six.
  for (const int rowsPerPage : {0, 6}) {
    GridReport sales;
    PutCityBesideRows(sales);
    sales.grid.ColumnContent->RowsPerPage = rowsPerPage;
    // Hides the last record beside the name, so the rows that still show have to make up the
    // height.
    sales.grid.ColumnContent->FormatScript =
        u"Sender.Visible = Report.FieldByName('Amount').AsInteger != 3";
    // Nine lines need 129 pixels. The two visible rows have 48 as designed or about 80 as shares
    // of the page, too little in both cases.
    ShowLinesIn(*sales.grid.ColumnContent->ContentCells->ItemAt(1),
                u"for (var i = 1; i <= 9; ++i) lines.push('t' + i)");
    sales.Fill("a 1, a 2, a 3");
    ExpectLines(GeneratedPages(*sales.report), 9);
  }
}

// The last page has fewer rows than the name has lines.
TEST(DetailGridRows, LeaveANameWholeThatStandsAtTheirEnd) {
  for (const ZROCGroupHeaderVAlign place : {zrbaMiddle, zrbaBottom}) {
    std::string records = "a 1, a 2, a 3, a 4, a 5, a 6, a 7, a 8";
    for (int row = 9; row < 20; ++row) {
      // Adds a record with each turn, so the last page gets a different number of rows, down to a
      // single one.
      records += ", a " + std::to_string(row);
      SCOPED_TRACE(records);
      GridReport sales;
      PutCityBesideRows(sales).VAlign = place;
      auto& name = *sales.grid.ColumnContent->ContentCells->ItemAt(1);
      // Five lines need about three rows, and at the middle or bottom they may fall on the page
      // where fewer are left.
      ShowLinesIn(name, u"lines = ['t1', 't2', 't3', 't4', 't5']");
      name.TextAlign() = zrtaMiddleLeft;
      sales.Fill(records);
      ExpectLines(GeneratedPages(*sales.report), 5);
    }
  }
}

// The header shows its text either in the column's cell or in a box of its own, and both ways have
// to divide it alike.
TEST(DetailGridRows, DivideTheTextsOfHeadersBesideThem) {
  const struct {
    ZROCGroupHeaderVAlign place;
    ZRTextAlign align = zrtaTopLeft;
    // The last case repeats the header on each page, and its lines still have to appear once.
    bool repeats = false;
  } cases[] = {{zrbaTop},
               {zrbaTop, zrtaMiddleLeft},
               {zrbaMiddle},
               {zrbaBottom, zrtaBottomLeft},
               {zrbaTop, zrtaTopLeft, true}};
  for (const double height : {0.25, 0.3, 0.5}) {
    for (const auto& [place, align, repeats] : cases) {
      for (const bool isSameAsColumn : {false, true}) {
        SCOPED_TRACE(std::to_string(height) + (isSameAsColumn ? " in the column's cell " : " ") +
                     std::to_string(place) + " " + std::to_string(align));
        GridReport sales;
        sales.grid.ColumnContent->Height = height;
        auto& header = PutCityBesideRows(sales);
        header.SameAsColumn = isSameAsColumn;
        header.VAlign = place;
        header.RepeatOnPage = repeats;
        auto& cell = *sales.grid.ColumnContent->ContentCells->ItemAt(1);
        // Twenty-four lines take 336 pixels, more than a page holds, so the text has to be
        // divided.
        ShowLinesIn(cell, u"for (var i = 1; i <= 24; ++i) lines.push('t' + i)");
        // Set after ShowLinesIn, which aligns to the top left.
        cell.TextAlign() = align;
        if (!isSameAsColumn) {
          header.CanGrow = 1;
          auto& box = dynamic_cast<CZRMemoBox&>(*header.Controls->Add(zrctMemoBox));
          box.SetBounds(0, 0, 0.9, 0.25);
          box.SetTextAlign(align);
          box.SetWordWrap(1);
          box.CanGrow = 1;
          // The box gets the same script as the cell, so the expected lines are the same in both
          // ways.
          box.GetDisplayTextScript = cell.GetDisplayTextScript();
        }
        sales.Fill("a 1, a 2, a 3, a 4, a 5, a 6, a 7, a 8, a 9");
        ExpectLines(GeneratedPages(*sales.report), 24);
      }
    }
  }
}

// Their last piece on a page may be lower than the name that every page repeats beside them.
TEST(DetailGridRows, EndBesideANameThatRepeats) {
  for (int lines = 2; lines <= 6; ++lines) {
    SCOPED_TRACE(lines);
    GridReport sales;
    sales.grid.ColumnContent->KeepTogether = 0;
    PutCityBesideRows(sales).RepeatOnPage = 1;
    // Three lines of n need 42 pixels, and the rows beside them have between two and six lines.
    ShowLinesIn(*sales.grid.ColumnContent->ContentCells->ItemAt(1), u"lines = ['n', 'n', 'n']");
    ShowLinesIn(*sales.grid.ColumnContent->ContentCells->ItemAt(2), lines);
    sales.Fill("a 1, a 2, a 3, a 4, a 5, a 6, a 7");
    const GeneratedPages pages(*sales.report);
    for (std::size_t page = 0; page < pages.Count(); ++page) {
      int names = 0;
      for (const auto& [text, rect] : pages.TextsOf(page, GeneratedPages::Extent::Visible)) {
        // Counts a name just when it shows with its full three lines.
        if (text[0] == 'n') names += rect.Height() >= 3 * 14;
      }
      // Each page repeats the name, whole and not twice.
      EXPECT_EQ(names, 1) << "page " << page + 1;
    }
  }
}

// The page could hold the name, but its rows end above the last lines.
TEST(DetailGridRows, CutNoLineOfANameThatRepeats) {
  for (const ZROCGroupHeaderVAlign place : {zrbaTop, zrbaMiddle, zrbaBottom}) {
    GridReport sales;
    // Rows of 44 pixels don't end where the lines of the text do.
    sales.grid.ColumnContent->Height = 0.46;
    auto& header = PutCityBesideRows(sales);
    header.RepeatOnPage = 1;
    header.VAlign = place;
    // Fifteen lines need 213 pixels, which a page could hold, but the rows on it take less.
    ShowLinesIn(*sales.grid.ColumnContent->ContentCells->ItemAt(1), 15);
    sales.Fill("a 1, a 2, a 3, a 4, a 5, a 6, a 7, a 8");
    const GeneratedPages pages(*sales.report);
    int names = 0;
    for (std::size_t page = 0; page < pages.Count(); ++page) {
      for (const auto& [text, rect] : pages.TextsOf(page, GeneratedPages::Extent::Visible)) {
        if (!text.starts_with("x|x")) continue;
        // Whole division by the line height gives the lines that the piece has room for. It has to
        // hold that many: more would be cut, fewer would waste room.
        EXPECT_EQ(rect.Height() / 14, std::ranges::count(text, 'x')) << place;
        ++names;
      }
    }
    // The eight rows need two pages, and each has the name once.
    EXPECT_EQ(names, 2) << place;
  }
}

TEST(DetailGridRows, LongOnesSideBySideBeginOnTheFirstPage) {
  // Tried on the small page and on a long one, with the title just once and on each page.
  for (const double paper : {3.125, 11.0}) {
    for (const ZRRepeatStyle repeat : {zrrsNone, zrrsOnPage}) {
      GridReport sales;
      sales.report->Printer->DesignPaperLength = paper;
      sales.report->Printer->OnDesignMarginChanged();
      sales.grid.PageColumnCount = 2;
      sales.grid.PageColumnDirection = zrpcdAcrossDown;
      sales.grid.ColumnTitle->RepeatStyle = repeat;
      auto& cell = *sales.grid.ColumnContent->ContentCells->ItemAt(1);
      cell.SetCanGrow(1);
      cell.WordWrap() = 1;
      // Gives 150 lines. The tilde occurs in no title or amount, so counting it in the drawing
      // calls counts the lines.
      cell.GetDisplayTextScript() = u"Sender.DisplayText = Array(150).join('~\\n') + '~';";
      sales.Fill("a 1, b 2");
      const GeneratedPages pages(*sales.report);
      std::vector<int> lines;
      for (std::size_t page = 0; page < pages.Count(); ++page)
        lines.push_back(static_cast<int>(std::ranges::count(pages.Calls(page), '~')));
      // Neither text fits on one page, but they must not leave the first page empty for that.
      EXPECT_GT(lines.front(), 0) << "paper " << paper << ", titles " << repeat;
      // Two records with 150 lines each, and none lost or doubled at the breaks.
      EXPECT_EQ(std::accumulate(lines.begin(), lines.end(), 0), 300);
    }
  }
}

TEST(DetailGridRows, RepeatedSumsBelowWrappedColumnsTakeTheirRoomOnce) {
  GridReport sales;
  sales.grid.PrintAdaptMethod = zrcpamWrapExcludeGroup;
  for (const int column : {1, 2}) sales.grid.Columns->ItemAt(column)->Width = 2;
  auto& footer = *sales.AddGroup(u"City", u"sum").Footer;
  footer.RepeatOnPage = 1;
  // This is about 115 of 240 pixels. Taken once for each of the two wrapped parts, it would be
  // 230.
  footer.Height = 1.2;  // Twice that would leave nothing of the page.
  sales.Fill("a 1, a 2");
  EXPECT_TRUE(GeneratedPages(*sales.report).done);
}

// In the designed column these texts are drawn whole, although they measure more than its room.
TEST(DetailGridRows, SqueezedColumnsShowWholeTextsInLowRows) {
  constexpr double kPixel = 1 / 96.0;
  const struct {
    bool wraps;
    int height;
    const char* text;
  } cases[] = {{true, 28, "中文中文中文中文中文中文中文"}, {false, 12, "中文中文中文中"}};
  for (const auto& [wraps, height, text] : cases) {
    GridReport sales;
    sales.report->Font->SetPoint(9);
    sales.grid.ColumnContent->Height = height * kPixel;
    // Five inches for the amounts squeeze the column of the text.
    sales.grid.Columns->ItemAt(2)->Width = 5;
    dynamic_cast<CZRTextBox&>(*sales.grid.Columns->ItemAt(1)->ContentCell()->Controls->ItemAt(1))
        .SetWordWrap(wraps);
    sales.Fill(std::string(text) + " 1");
    std::istringstream calls(GeneratedPages(*sales.report).Calls(0));
    // Keeps the last call that has the text in one piece. If it was cut or divided, this stays
    // empty, and the check below fails.
    std::string drawn;
    for (std::string line; std::getline(calls, line);) {
      if (line.find(text) != line.npos) drawn = line;
    }
    EXPECT_NE(drawn.find("ratio"), drawn.npos) << drawn;
  }
}

TEST(DetailGridRows, AreDividedBetweenTheLinesOfTheirTexts) {
  constexpr int kLineHeight = 14;
  // Texts of different length stand in the two cells of one row. Ninety lines need 1260 pixels and
  // so run over more than five pages, whichever way they are aligned.
  const struct {
    ZRColumnPrintAdaptMethod method;
    ZRTextAlign align;
    int cityLines, amountLines;
    bool isBelowFrame = false;  // A header that ends the title's frame stands above the row.
  } cases[] = {
      {zrcpamResizeToFit, zrtaTopLeft, 90, 1, true},
      {zrcpamResizeToFit, zrtaMiddleLeft, 40, 1},
      {zrcpamResizeToFit, zrtaBottomLeft, 40, 1},
      {zrcpamResizeToFit, zrtaMiddleLeft, 20, 15},  // The second text fits the first page.
      {zrcpamWrap, zrtaTopLeft, 12, 12},
      {zrcpamWrap, zrtaMiddleLeft, 25, 30},
  };
  for (const auto& each : cases) {
    SCOPED_TRACE(&each - cases);
    GridReport sales;
    sales.grid.PrintAdaptMethod = each.method;
    sales.grid.ColumnTitle->Visible = each.isBelowFrame;
    if (each.isBelowFrame) {
      auto& group = sales.AddGroup(u"", u"g");
      // The header has no grid border, so the frame around the title ends above it and a new one
      // begins for the row.
      group.Header->PrintGridBorder = 0;
      group.Footer->RepeatOnPage = 1;
    }
    // A wide border makes it matter whether its pixels are taken off the room for the lines.
    sales.grid.BorderWidth() = each.method == zrcpamWrap ? 3 : 1;
    for (const int column : {1, 2}) {
      sales.grid.Columns->ItemAt(column)->Width = 2;
      auto& cell = *sales.grid.ColumnContent->ContentCells->ItemAt(column);
      cell.SetCanGrow(1);
      cell.WordWrap() = 1;
      cell.TextAlign() = each.align;
      const int lines = column == 1 ? each.cityLines : each.amountLines;
      cell.GetDisplayTextScript() =
          u"Sender.DisplayText = Array(" + platform::TextOfDouble(lines) + u").join('x\\n') + 'x';";
    }
    sales.Fill("a 1");
    const GeneratedPages pages(*sales.report);
    int shownLines = 0;
    for (std::size_t page = 0; page < pages.Count(); ++page) {
      for (const auto& [text, rect] : pages.TextsOf(page, GeneratedPages::Extent::Visible)) {
        const auto lines = static_cast<int>(std::ranges::count(text, 'x'));
        // A piece has to be high enough for the lines in it, otherwise one of them is cut.
        EXPECT_LE(lines * kLineHeight, rect.Height()) << "page " << page;
        shownLines += lines;
      }
    }
    // The lines on all pages add up to those of both cells, so none is lost or repeated.
    EXPECT_EQ(shownLines, each.cityLines + each.amountLines);
    // The frame takes the place of the row's line.
    const std::string lastPage = pages.Calls(pages.Count() - 1);
    if (each.method != zrcpamWrap && !each.isBelowFrame) {
      EXPECT_EQ(lastPage.find("HLine"), lastPage.npos) << lastPage;
    }
  }
}

// A text as long as two pages begins beside the short one before it, and the next row below both.
// Hidden records take no place between them.
TEST(DetailGridRows, AreDividedSideBySide) {
  for (const auto* const data :
       {"a 1, a 20, a 2, a 3", "h 9, a 1, h 9, a 20, a 2, h 9, a 3, h 9"}) {
    GridReport sales;
    sales.grid.PageColumnCount = 2;
    sales.grid.PageColumnDirection = zrpcdAcrossDown;
    sales.grid.ColumnTitle->Visible = 0;
    HideCity(*sales.grid.ColumnContent, 'h');
    auto& city = *sales.grid.ColumnContent->ContentCells->ItemAt(1);
    city.SetCanGrow(1);
    city.WordWrap() = 1;
    // An amount of 20 gives 19 separators and the last x, which makes 20 lines.
    city.GetDisplayTextScript() =
        u"Sender.DisplayText = Array(Report.FieldByName('Amount').AsInteger).join('x\\n') + 'x';";
    AddBox<CZRMemoBox>(*sales.report->InsertPageFooter(), zrctMemoBox).Text =
        u"[#SystemVar(PageCount)#]";
    sales.Fill(data);
    const GeneratedPages pages(*sales.report);
    std::string lines;  // those of each text, from the top left of each page
    for (std::size_t page = 0; page < pages.Count(); ++page) {
      for (const auto& [text, rect] : pages.TextsOf(page, GeneratedPages::Extent::Visible)) {
        if (text[0] == 'x') lines += std::to_string(std::ranges::count(text, 'x')) + ' ';
      }
      lines += "of " + pages.TextsOf(page).back().text + '\n';
    }
    // The first page has the one line and 16 of the 20, the second the other four and then 2 and 3
    // below them. Both pages know that there are two.
    EXPECT_EQ(lines, "1 16 of 2\n4 2 3 of 2\n") << data;
  }
}

// A row of two page columns begins a page, also when the last record was hidden while pages were
// counted.
TEST(DetailGridRows, AreDrawnOnThePagesThatWereCounted) {
  GridReport sales;
  sales.grid.PageColumnCount = 2;
  sales.grid.ColumnTitle->Visible = 0;
  // More than the 240 pixels of a page, so the row cannot share the first page with the header and
  // goes over its end.
  sales.grid.ColumnContent->Height = 3.5;
  HideCity(*sales.grid.ColumnContent, 'h');
  sales.AddText(*sales.report->InsertReportHeader(), u"head");
  ShowPageCount(sales);
  // The second list ends with a hidden record, which must not change how the pages are counted or
  // drawn.
  for (const auto* const data : {"a 1", "a 1, h 2"}) {
    sales.Fill(data);
    const GeneratedPages pages(*sales.report);
    EXPECT_EQ(pages.TextsOf(0).back().text, "of " + std::to_string(pages.Count())) << data;
  }
}

// Two cards stand side by side. Each has a box that no end of a page may cut, below a text that
// grows. Answers that text.
CZRMemoBox& ShowCardsWithBoxes(GridReport& sales) {
  sales.grid.PageColumnCount = 2;
  sales.grid.PageColumnDirection = zrpcdAcrossDown;
  // Allows a page to end within a card, between the text and the box or between lines.
  sales.grid.ColumnContent->KeepTogether = 0;
  sales.grid.ColumnContent->Height = 0.8;
  auto& cell = *sales.grid.ColumnContent->ContentCells->ItemAt(1);
  cell.SetFreeCell(1);
  cell.SetCanGrow(1);
  auto& text = dynamic_cast<CZRMemoBox&>(*cell.Controls->Add(zrctMemoBox));
  text.SetBounds(0, 0, 0.9, 0.2);
  text.SetWordWrap(1);
  text.CanGrow = 1;
  // The amount of the record is the number of lines in the text.
  text.GetDisplayTextScript =
      u"Sender.DisplayText = Array(Report.FieldByName('Amount').AsInteger).join('x\\n') + 'x';";
  auto& box = dynamic_cast<CZRMemoBox&>(*cell.Controls->Add(zrctMemoBox));
  // The box begins a little below the designed text and is pushed down when that grows.
  box.SetBounds(0, 0.25, 0.9, 0.75);
  box.Text = u"box";
  return text;
}

TEST(DetailGridRows, SideBySideAreCutAlike) {
  for (int lines = 1; lines <= 30; ++lines) {
    SCOPED_TRACE(lines);
    GridReport sales;
    ShowCardsWithBoxes(sales);
    // The second card changes from 1 to 30 lines beside one with a single line, and a third card
    // follows below them.
    sales.Fill("a 1, a " + std::to_string(lines) + ", a 2");
    const GeneratedPages pages(*sales.report);
    int boxes = 0;
    for (std::size_t page = 0; page < pages.Count(); ++page) {
      const auto whole = pages.TextsOf(page);
      const auto shown = pages.TextsOf(page, GeneratedPages::Extent::Visible);
      for (const auto& text : shown) {
        const auto isIt = [&](const auto& other) { return other.rect == text.rect; };
        const auto meetsIt = [&](const auto& other) {
          return !other.rect.IntersectedWith(text.rect).IsEmpty();
        };
        // A box counts as one if its visible part is the whole of it, and as 100 if it was cut.
        // Three records therefore give 3 just when no box was divided.
        if (text.text == "box") boxes += std::ranges::any_of(whole, isIt) ? 1 : 100;
        // A text meets itself, so one is the most allowed. A second would mean that two texts
        // overlap.
        EXPECT_LE(std::ranges::count_if(shown, meetsIt), 1) << text.text;
      }
    }
    EXPECT_EQ(boxes, 3);
  }
}

// Counts the lines of x that are visible on all pages. The boxes begin with another letter and
// don't take part.
std::ptrdiff_t CountLines(const GeneratedPages& pages) {
  std::ptrdiff_t lines = 0;
  for (std::size_t page = 0; page < pages.Count(); ++page)
    for (const auto& shown : pages.TextsOf(page, GeneratedPages::Extent::Visible))
      if (shown.text[0] == 'x') lines += std::ranges::count(shown.text, 'x');
  return lines;
}

// The page ends above the box of the first card, and so between the lines of the second one.
TEST(DetailGridRows, SideBySideShowEachLineOnce) {
  for (int pixels = 100; pixels < 240; pixels += 4) {
    GridReport sales;
    BeginBelow(sales, pixels);
    ShowCardsWithBoxes(sales);
    sales.Fill("a 2, a 30");
    // The cards have 2 and 30 lines. A line shown on both sides of a break would make the sum
    // larger, a lost one smaller.
    EXPECT_EQ(CountLines(GeneratedPages(*sales.report)), 2 + 30) << pixels;
  }
}

// With the page count, the text has a line more than was counted.
TEST(DetailGridRows, ShowEachLineOfThePageCountOnce) {
  // Leaves between 1 and 40 pixels on the first page, so the end falls before, within and behind
  // the small text.
  for (int pixels = 200; pixels < 240; ++pixels) {
    GridReport sales;
    BeginBelow(sales, pixels);
    auto& text = ShowCardsWithBoxes(sales);
    sales.grid.PageColumnCount = 1;
    sales.grid.ColumnTitle->Visible = 0;
    text.SetBounds(0, 0, 0.9, 0.25);
    // The text has one line while the page count is 0 and two when it is known.
    text.GetDisplayTextScript = u"Sender.DisplayText = Report.SystemVarValue(2) ? 'x\\nx' : 'x'";
    sales.Fill("a 1");
    EXPECT_EQ(CountLines(GeneratedPages(*sales.report)), 2) << pixels;
  }
}

// Smaller letters make the text lower than it was counted, but the box below it keeps its place.
TEST(DetailGridRows, KeepTheirHeightWithThePageCount) {
  for (int lines = 10; lines <= 40; ++lines) {
    GridReport sales;
    auto& text = ShowCardsWithBoxes(sales);
    sales.grid.PageColumnCount = 1;
    // Gives spacings of 0, 4 and 8 in turn, so the height of a line changes from case to case.
    text.TextFormat->LineSpacing = lines % 3 * 4;
    // Adds one line once the page count is known. The letters may shrink for it, but the row has
    // to stay as high as it was counted, or the pages would no longer agree with their number.
    text.GetDisplayTextScript = u"Sender.DisplayText = Array(" + platform::TextOfDouble(lines) +
                                u" + (Report.SystemVarValue(2) ? 1 : 0)).join('x\\n') + 'x'";
    ShowPageCount(sales);
    sales.Fill("a 1, a 2, a 3, a 4, a 5, a 6, a 7");
    const GeneratedPages pages(*sales.report);
    EXPECT_EQ(pages.TextsOf(0).back().text, "of " + std::to_string(pages.Count())) << lines;
  }
}

// The upper part of the row may be as high as its share of the page, or as its texts need.
TEST(DetailGridRows, ShowEachLineOfAFormInTheirLowerPart) {
  // Three columns of 1.6 inches need 4.8, and the page has 4 less its margins, 3.375. So City and
  // Amount make the upper part of each row and the form the lower one.
  GridReport sales(
      uR"({
"Version":"6.8.0.0", "Unit":"Inch",
"Printer":{"Size":256, "Width":4, "Height":3.125,
  "LeftMargin":0.3125, "TopMargin":0.3125, "RightMargin":0.3125, "BottomMargin":0.3125},
"DetailGrid":{
  "PrintAdaptMethod":"Wrap",
  "Recordset":{"Field":[{"Name":"City"}, {"Name":"Amount", "Type":"Float"}]},
  "Column":[{"Name":"City", "Width":1.6}, {"Name":"Amount", "Width":1.6}, {"Name":"Form", "Width":1.6}],
  "ColumnContent":{"Height":0.5, "CanGrow":true, "KeepTogether":false, "RowsPerPage":4, "ColumnContentCell":[
    {"Column":"City", "DataField":"City"},
    {"Column":"Amount", "DataField":"Amount"},
    {"Column":"Form", "FreeCell":true, "Control":[
      {"Type":"FreeGrid", "Dock":"Fill", "Border":{"Styles":"[]"}, "ColumnCount":1, "RowCount":2,
       "FreeGridColumn":[{"index":1, "Width":1.5}],
       "FreeGridRow":[{"index":1, "Height":0.21}, {"index":2, "Height":0.21}],
       "FreeGridCell":[{"row":1, "col":1, "Text":"line"}, {"row":2, "col":1, "Text":"line"}]}]}]},
  "ColumnTitle":{"Visible":false}}
})");
  // Each part of the row shows a fixed column again.
  for (const int fixedColumns : {0, 1}) {
    // With a fixed column the city stands in both parts, which is why it is expected twice for
    // each record below.
    sales.grid.FixCols = fixedColumns;
    sales.Fill("a 1, a 2, a 3, a 4, a 5, a 6, a 7, a 8, a 9");
    const GeneratedPages pages(*sales.report);
    std::map<std::string, int> shown;
    for (std::size_t page = 0; page < pages.Count(); ++page) {
      // A text with a full line of height counts one, a cut one 100, which no expected number
      // could hide.
      for (const auto& [text, rect] : pages.TextsOf(page, GeneratedPages::Extent::Visible))
        shown[text] += rect.Height() >= 14 ? 1 : 100;
    }
    // Nine records with a form of two lines each.
    EXPECT_EQ(shown["line"], 2 * 9);
    EXPECT_EQ(shown["a"], (1 + fixedColumns) * 9);
  }
}

TEST(DetailGridRows, AreWrappedWithinTheirPageColumn) {
  GridReport sales;
  sales.grid.PrintAdaptMethod = zrcpamWrap;
  sales.grid.PageColumnCount = 2;
  sales.grid.Columns->ItemAt(1)->Width = sales.grid.Columns->ItemAt(2)->Width = 2;
  sales.Fill("a 1, a 2, a 3, a 4, a 5, a 6");
  const GeneratedPages pages(*sales.report);
  // The right ends of the two page columns, in pixels.
  constexpr int kMiddle = 193, kRight = 355;
  for (const auto& [text, rect] : pages.TextsOf(0, GeneratedPages::Extent::Visible)) {
    // A text that begins in the first page column has to end in it, and any other has to end with
    // the second.
    EXPECT_LE(rect.right, rect.left < kMiddle - 1 ? kMiddle : kRight) << text;
  }
}

// Each footer has one box for each column, placed by AlignColumn. It has to follow its column to
// the line, page or width where the method puts it.
TEST(DetailGridRows, HaveTheSumsOfTheirGroupBelowThemWhereverTheColumnsStand) {
  for (const auto method :
       {zrcpamWrap, zrcpamWrapExcludeGroup, zrcpamToNewPage, zrcpamResizeToFit}) {
    for (const bool staysAtLeft : {false, true}) {
      GridReport sales;
      sales.grid.PrintAdaptMethod = method;
      sales.grid.ColumnTitle->Visible = 0;
      auto& group = *sales.grid.Groups->Add();
      group.ByFields = u"City";
      group.Header->Visible = 0;
      group.Footer->Height = 0.25;
      group.Footer->HNewPageFixed = staysAtLeft;
      for (const auto* const name : {u"City", u"Amount"}) {
        sales.grid.Columns->ItemByName(name)->Width = 2;
        // Both boxes are designed at the left edge, so their place on the page comes from the
        // alignment alone.
        auto& sum = dynamic_cast<CZRStaticBox&>(*group.Footer->Controls->Add(zrctStaticBox));
        sum.SetBounds(0, 0, 1, 0.25);
        sum.AlignColumn = sum.Text = name;
      }
      sales.Fill("a 1");
      const GeneratedPages pages(*sales.report);
      std::map<std::string, std::vector<int>> lefts;
      for (std::size_t page = 0; page < pages.Count(); ++page) {
        for (const auto& [text, rect] : pages.TextsOf(page, GeneratedPages::Extent::Visible)) {
          // Leaves out what lies left of the content or shows nothing, so just the places where a
          // text can be seen are compared.
          if (rect.left >= 30 && !rect.IsEmpty()) lefts[text].push_back(rect.left);
        }
      }
      SCOPED_TRACE(testing::Message() << method << staysAtLeft);
      // The box of the city stands where the city's own text does, and as often.
      EXPECT_EQ(lefts["City"], lefts["a"]);
      EXPECT_EQ(lefts["Amount"].size(), 1u);
      if (method != zrcpamResizeToFit) {
        // Wrapped or on a page of its own, the second column begins at the left edge like the
        // first. When both shrink to fit they stay side by side, so this isn't asked there.
        EXPECT_EQ(lefts["Amount"], lefts["a"]);
      }
    }
  }
}

// A column of 200 pixels is printed with 162.
TEST(DetailGridRows, NarrowTheControlsOfALabelWhenOneNoLongerFits) {
  constexpr double kPixel = 1 / 96.0;
  struct Place {
    int left, right;
    bool operator==(const Place&) const = default;
  };
  // The left box keeps its place, or is scaled by 162 / 200, so 50 becomes 41. The one anchored on
  // both sides keeps 10 from the right: 162 - 10 = 152. The right one keeps its distance of 90, so
  // it ends at 72.
  constexpr struct {
    Place designed;
    int anchor;
    Place fitting, narrowed;
  } kControls[] = {{{0, 50}, zrasLeft, {0, 50}, {0, 41}},
                   {{10, 190}, zrasLeft | zrasRight, {10, 152}, {10, 152}},
                   {{60, 110}, zrasRight, {22, 72}, {22, 72}}};
  for (const bool isCut : {false, true}) {
    GridReport sales;
    auto& grid = sales.grid;
    grid.PageColumnCount = 2;
    // The first column is hidden, so the label is the sole column of its page column.
    grid.ColumnTitle->Visible = grid.Columns->ItemAt(1)->Visible = 0;
    grid.Border->Styles = {};
    grid.ShowColLine = grid.ShowRowLine = 0;
    grid.Columns->ItemAt(2)->Width = 200 * kPixel;
    auto& cell = *grid.Columns->ItemAt(2)->ContentCell();
    cell.SetFreeCell(1);
    const auto add = [&](Place place, int anchor) {
      auto& box = dynamic_cast<CZRStaticBox&>(*cell.Controls->Add(zrctStaticBox));
      box.SetBounds(place.left * kPixel, 0, place.right * kPixel, 0.25);
      box.Anchor = static_cast<ZRAnchorStyles>(anchor | zrasTop);
      // Without paddings the place of the text is that of the box.
      box.PaddingLeft = box.PaddingRight = 0;
      box.Text = u"x";
    };
    for (const auto& control : kControls) add(control.designed, control.anchor);
    // A fourth box decides the case. At 160 it still fits into 162 pixels, and at 190 it doesn't.
    add({100, isCut ? 190 : 160}, zrasLeft);
    sales.Fill("a 1");
    const auto texts = GeneratedPages(*sales.report).TextsOf(0);
    // The places below are read by index, so the test stops if a text is missing.
    ASSERT_EQ(texts.size(), 4u);
    const auto placeOf = [&](int i) {
      // The content begins 30 pixels from the left of the page.
      return Place{texts[i].rect.left - 30, texts[i].rect.right - 30};
    };
    for (int i = 0; i < 3; ++i) {
      EXPECT_EQ(placeOf(i), isCut ? kControls[i].narrowed : kControls[i].fitting) << i;
    }
    // The box that would be cut is scaled on both sides: 100 becomes 81, and 190 becomes 154.
    EXPECT_EQ(placeOf(3), isCut ? (Place{81, 154}) : (Place{100, 160}));
  }
}

// Of six rows on a page, each is half as high again as it was designed.
TEST(DetailGridRows, LeaveRoomForFootersThatWouldStandAlone) {
  using Define = void (*)(GridReport&);
  const Define addSum = [](GridReport& sales) {
    // Six stretched rows and the title would fill the page, and these 48 pixels would go to a page
    // with nothing else on it.
    sales.AddText(*sales.report->InsertReportFooter(), u"sum").Height = 0.5;
  };
  const Define addVouchers = [](GridReport& sales) {
    sales.AddGroup(u"City", u"g").Footer->NewPage = zrnpsAfter;
  };
  // The groups have headers and titles of their own, so the room for rows has to allow for several
  // of them.
  const Define addTitledGroups = [](GridReport& sales) {
    sales.AddGroup(u"City", u"g").Header->RepeatOnPage = 1;
    sales.grid.ColumnTitle->RepeatStyle = zrrsOnGroupHeader;
    sales.grid.ColumnContent->RowsPerPage = 4;
    sales.grid.ColumnContent->Height = 0.2;
  };
  const std::string six = "a 1, a 2, a 3, a 4, a 5, a 6",
                    twice = six + ", b 1, b 2, b 3, b 4, b 5, b 6";
  // Lists what is changed, the records and the number of pages. Rows of 0.3 inch take 173 pixels,
  // and with the title and a footer of 48 that is more than 240, so the last case needs a second
  // page.
  const struct {
    std::vector<Define> define;
    std::string records;
    std::size_t pages;
  } cases[] = {
      {{addSum}, six, 1},
      {{addSum}, "a 1, a 2, a 3, a 4, a 5", 1},
      {{addSum}, twice, 2},
      {{addVouchers}, twice, 2},
      {{addVouchers, [](GridReport& sales) { sales.grid.AppendBlankRow = 1; }}, twice, 2},
      {{addTitledGroups}, "a 1, a 2, b 1, b 2", 1},
      // The sum of all doesn't belong to the last voucher.
      {{addVouchers, addSum}, twice, 3},
      {{addSum, [](GridReport& sales) { sales.grid.ColumnContent->RowsPerPage = 1; }},
       "a 1, a 2",
       3},
      // The rows keep their designed height, and what they have when that isn't enough.
      {{addSum, [](GridReport& sales) { sales.grid.ColumnContent->Height = 0.3; }}, six, 2}};
  for (const auto& [define, records, count] : cases) {
    GridReport sales;
    // Set before the changes of the case, so that those may choose another number.
    sales.grid.ColumnContent->RowsPerPage = 6;
    for (const Define each : define) each(sales);
    sales.Fill(records);
    EXPECT_EQ(GeneratedPages(*sales.report).Count(), count) << records << define.size();
  }
}

// The outer sum waits for the end of the page, which an inner one has made to look fresh.
TEST(DetailGridRows, HaveTheSumOfEachGroupInNewspaperColumns) {
  GridReport sales;
  sales.grid.PageColumnCount = 3;
  sales.grid.Columns->ItemAt(1)->Width = sales.grid.Columns->ItemAt(2)->Width = 0.5;
  sales.AddGroup(u"City", u"c").Footer->RepeatOnPage = 1;
  auto& inner = sales.AddGroup(u"Amount", u"i");
  // The inner footer ends the page column, so each amount begins a new one.
  inner.Footer->NewPageColumn = zrncsAfter;
  for (const auto& group : *sales.grid.Groups) group->Header->Visible = 0;
  // On the first page a 2 begins the second column, and the city's sum comes in the third, behind
  // that break. On the second page it stands below the last inner footer.
  EXPECT_EQ(sales.Pages("a 1, a 1, a 2, b 3, b 3, b 4"),
            "City Amount a 2 /c | a 1 /i | a 1 | /i\n"
            "b 3 b 4 | b 3 /i | /i /c\n");
}

TEST(DetailGridRows, NeedNoPageForFootersThatRepeat) {
  // Four records, two city footers and the outer one make seven lines. The limit goes from below
  // that number to above it.
  for (int rows = 5; rows <= 10; ++rows) {
    GridReport sales;
    auto& content = *sales.grid.ColumnContent;
    sales.grid.AppendBlankRow = 1;
    content.RowsPerPage = rows;
    // The footers count as rows here, together with the blank ones that fill up the number.
    content.RowsIncludeGroup = 1;
    content.AdjustRowHeight = 0;
    sales.grid.ColumnTitle->Visible = 0;
    sales.AddGroup(u"", u"all").Footer->RepeatOnPage = 1;
    sales.AddGroup(u"City", u"city");
    for (const auto& group : *sales.grid.Groups) group->Header->Visible = 0;
    const std::string pages = sales.Pages("a 1, a 2, b 3, b 4");
    // One line break means one page, so neither the footers nor the blank rows have opened
    // another.
    EXPECT_EQ(std::ranges::count(pages, '\n'), 1) << rows << ' ' << pages;
  }
}

TEST(DetailGridRows, HaveTheirTitleAlsoOnAPageWithASingleOne) {
  GridReport sales;
  sales.grid.ColumnContent->RowsPerPage = 2;
  sales.grid.ColumnContent->AdjustRowHeight = 0;
  sales.grid.ColumnTitle->RepeatStyle = zrrsOnPage;
  // The second page holds a single record and still begins with the title.
  EXPECT_EQ(sales.Pages("a 1, a 2, a 3"), "City Amount | a 1 | a 2\nCity Amount | a 3\n");
}

TEST(DetailGridRows, AreBlankInFormsAndWithoutRecords) {
  GridReport sales;
  auto& footer = sales.AddText(*sales.report->InsertReportFooter(), u"foot");
  // In a run for forms only, this footer still prints its text, while title and rows leave empty
  // lines.
  footer.Controls->ItemAt(1)->PrintType = zrptForm;
  EXPECT_EQ(sales.Pages(kTwelve, zrpgsOnlyForm), "- | - | - | - | - | - | - | - | foot\n");
  sales.grid.AppendBlankRow = 1;
  sales.grid.ColumnContent->RowsPerPage = 4;
  // Without records, four blank rows share the page at two lines each, which gives eight dashes.
  EXPECT_EQ(sales.Pages(""), "City Amount | - | - | - | - | - | - | - | - | foot\n");
}

TEST(DetailGridRows, AreFilledUpOnContinuousPaperOnlyToTheirNumber) {
  GridReport sales;
  // Continuous paper has no end to fill up to, so without a number of rows no blank ones are
  // added.
  sales.report->ContinuePrint = sales.grid.AppendBlankRow = 1;
  sales.AddGroup(u"", u"g").Header->Visible = 0;
  EXPECT_EQ(sales.Pages("a 1, a 2"), "City Amount | a 1 | a 2 | /g\n");
  // Two records, two blank rows and the footer make the five.
  sales.grid.ColumnContent->RowsPerPage = 5;
  EXPECT_EQ(sales.Pages("a 1, a 2"), "City Amount | a 1 | a 2 | - | - | /g\n");
  // There are more records than the number asks for, so nothing is added and nothing is cut.
  sales.grid.ColumnContent->RowsPerPage = 1;
  EXPECT_EQ(sales.Pages("a 1, a 2"), "City Amount | a 1 | a 2 | /g\n");
}

TEST(DetailGridRoom, IsTooSmallForWhatRepeats) {
  // The title leaves 19 pixels, less than a row. The repeated footer of 2.1 inches leaves too
  // little beside title and header, and no width can be shared by so many page columns.
  void (*const kDefinitions[])(GridReport&) = {
      [](GridReport& sales) { sales.grid.ColumnTitle->Height = 2.3; },
      [](GridReport& sales) {
        auto& footer = *sales.AddGroup(u"City", u"g").Footer;
        footer.RepeatOnPage = 1;
        footer.Height = 2.1;
      },
      [](GridReport& sales) { sales.grid.PageColumnCount = INT32_MAX; },
  };
  for (const auto define : kDefinitions) {
    const RecordedMessages messages;
    GridReport sales;
    define(sales);
    // No page comes out at all, and the user is told why.
    EXPECT_EQ(sales.Pages(kTwelve), "");
    EXPECT_TRUE(messages.texts.at(0).starts_with(u"打印页面尺寸太小"));
  }
}

// A page ends with the data of its last row and begins with that of the next, whether a row did
// not fit or a footer broke the page.
TEST(DetailGridData, FollowsThePages) {
  GridReport sales;
  AddBox<CZRFieldBox>(*sales.report->InsertPageFooter(), zrctFieldBox).DataField = u"Amount";
  auto& header = *sales.report->InsertReportHeader();
  // The header repeats on each page and so shows with which record the page begins.
  header.RepeatOnPage = 1;
  AddBox<CZRFieldBox>(header, zrctFieldBox).DataField = u"Amount";
  auto& group = sales.AddGroup(u"City", u"g");
  // The break after a comes before the page is full, so the header has to show 7 and the footer
  // still 6.
  group.Footer->NewPage = zrnpsAfter;
  group.Header->Visible = 0;
  EXPECT_EQ(sales.Pages(kTwelve),
            "1 | City Amount | a 1 | a 2 | a 3 | a 4 | a 5 | a 6 | /g | - | 6\n"
            "7 | b 7 | b 8 | b 9 | b 10 | b 11 | /g | - | - | - | 11\n"
            "12 | c 12 | /g | - | - | - | - | - | - | - | 12\n");
}

// Beside its records, without a header and a footer, and in passes over the columns.
TEST(DetailGridData, CountsThePagesOfEachGroup) {
  const auto numbers = [](auto define) {
    GridReport sales;
    auto& group = sales.AddGroup(u"City", u"g");
    group.Footer->NewPage = zrnpsAfter;
    // Four rows of half an inch fit below the title, so the five records of a need two pages.
    sales.grid.ColumnContent->Height = 0.5;
    // Writes the page's number within its group and the number of pages the group has, as in
    // "1/2".
    AddBox<CZRMemoBox>(*sales.report->InsertPageFooter(), zrctMemoBox).Text =
        u"[#SystemVar(GroupPageNo,1)#]/[#SystemVar(GroupPageCount,1)#]";
    // Runs after the settings above and may replace them, such as the height of the rows.
    define(sales.grid, group);
    sales.Fill("a 1, a 2, a 3, a 4, a 5, b 6");
    const GeneratedPages pages(*sales.report);
    std::string result;
    for (std::size_t i = 0; i < pages.Count(); ++i) result += pages.TextsOf(i).back().text + ' ';
    return result;
  };
  const auto inPasses = [](ZRColumnPrintAdaptMethod method) {
    return [=](CZRDetailGrid& grid, CZRGroup&) {
      grid.AddColumn(u"X", u"X", u"Amount", 2);
      grid.PrintAdaptMethod = method;
    };
  };
  EXPECT_EQ(numbers([](CZRDetailGrid&, CZRGroup& group) { group.Header->OccupyColumn = 1; }),
            "1/2 2/2 1/1 ");
  EXPECT_EQ(numbers([](CZRDetailGrid& grid, CZRGroup& group) {
              group.Header->Visible = group.Footer->Visible = 0;
              grid.ColumnContent->Height = 0.25;
              // Neither header nor footer marks where a city begins. The limit of one group on a
              // page makes the break, and the count still starts anew.
              group.LimitsPerPage = 1;
            }),
            "1/1 1/1 ");
  // Each part runs through all records, so the count of each city begins again in the second part.
  EXPECT_EQ(numbers(inPasses(zrcpamToNewPage)), "1/2 2/2 1/1 1/2 2/2 1/1 ");
  // Here the parts alternate within a city, so its pages are counted through: two parts of two
  // pages make four.
  EXPECT_EQ(numbers(inPasses(zrcpamToNewPageEx)), "1/4 2/4 3/4 4/4 1/2 2/2 ");
}

// "Brought forward" has no place on the first page of an invoice.
TEST(DetailGridData, PagesHaveTheirSumsBelowAHeaderThatWaitsForTheSecondOne) {
  GridReport sales;
  sales.AddGroup(u"City", u"g").Footer->NewPage = zrnpsAfter;
  auto& page = sales.AddGroup(u"", u"p");
  page.PageGroup = 1;
  // The handler hides the header until the second page of its group, so the page begins without it
  // and yet needs its sum.
  page.Header->FormatScript = u"Sender.Visible = SystemVarValue2(24, 1) > 1;";
  page.Footer->Controls->RemoveAll();
  AddBox<CZRMemoBox>(*page.Footer, zrctMemoBox).Text =
      u"[#Sum(Amount)#] on page [#SystemVar(GroupPageNo)#]";
  // The first seven amounts of b make 127 and the other three 896, so each sum covers the records
  // of its own page.
  EXPECT_EQ(sales.Pages("a 1, b 1, b 2, b 4, b 8, b 16, b 32, b 64, b 128, b 256, b 512"),
            "City Amount | g | a 1 | 1 on page 1 | /g\n"
            "g | b 1 | b 2 | b 4 | b 8 | b 16 | b 32 | b 64 | 127 on page 1\n"
            "p | b 128 | b 256 | b 512 | 896 on page 2 | /g\n");
}

// The header looks at its records before they are placed, which is no time for a break.
TEST(DetailGridData, BreaksThePageWhereAHandlerAsks) {
  GridReport sales;
  sales.AddGroup(u"City", u"g").Header->GroupKeepTogether = zrgktsAll;
  // Keeping together formats the rows once to measure them, and the script runs then too. The
  // break must take effect when b 3 is placed, so b 2 stays with its header.
  sales.grid.ColumnContent->FormatScript =
      u"if (Report.FieldByName('Amount').AsInteger == 3) Report.ForceNewPage();";
  EXPECT_EQ(sales.Pages("a 1, b 2, b 3"), "City Amount | g | a 1 | /g | g | b 2\nb 3 | /g\n");
}

// The page count is 0 while pages are counted, so that pass hides what the pages show in the end.
TEST(DetailGridData, IsDividedAlikeWhetherFootersShowOrNot) {
  // Builds a grid whose footer shows the page's number under the given script, with a line behind
  // all records.
  const auto pages = [](std::u16string_view script, auto addFooter) {
    GridReport sales;
    CZRSection& footer = addFooter(sales);
    footer.FormatScript = script;
    footer.Controls->RemoveAll();
    AddBox<CZRMemoBox>(footer, zrctMemoBox).Text = u"[#SystemVar(PageNumber)#]";
    sales.AddText(*sales.report->InsertReportFooter(), u"end");
    return sales.Pages(kTwelve);
  };
  // The same test runs with the footer of a group of pages, a repeated group footer and a repeated
  // report footer.
  const auto ofPages = [](GridReport& sales) -> CZRSection& {
    auto& group = sales.AddGroup(u"", u"p");
    group.PageGroup = 1;
    group.Header->Visible = 0;
    return *group.Footer;
  };
  const auto ofGroup = [](GridReport& sales) -> CZRSection& {
    auto& group = sales.AddGroup(u"", u"g");
    group.Header->Visible = 0;
    group.Footer->RepeatOnPage = 1;
    return *group.Footer;
  };
  const auto ofReport = [](GridReport& sales) -> CZRSection& {
    auto& footer = *sales.report->InsertReportFooter();
    footer.RepeatOnPage = 1;
    return footer;
  };
  // The plus sign turns each lambda into a function pointer, which gives the list a single type.
  for (CZRSection& (*add)(GridReport&) : {+ofPages, +ofGroup, +ofReport}) {
    // Compares the page's number with the page count. While that is 0 the footer is hidden, but in
    // the end the first page shows it. Its room has to be kept from the start, so the page ends
    // with b 7.
    EXPECT_EQ(pages(u"Sender.Visible = Report.SystemVarValue(3) < Report.SystemVarValue(2)", add),
              "City Amount | a 1 | a 2 | a 3 | a 4 | a 5 | a 6 | b 7 | 1\n"
              "b 8 | b 9 | b 10 | b 11 | c 12 | end\n");
    // Now the second page has the footer. The first one still ends with b 7, because the room is
    // kept on each page.
    EXPECT_EQ(pages(u"Sender.Visible = Report.SystemVarValue(3) == Report.SystemVarValue(2)", add),
              "City Amount | a 1 | a 2 | a 3 | a 4 | a 5 | a 6 | b 7\n"
              "b 8 | b 9 | b 10 | b 11 | c 12 | 2 | end\n");
    // A footer that doesn't show on any page takes no room, and b 8 returns to the first page.
    EXPECT_EQ(pages(u"Sender.Visible = false", add),
              "City Amount | a 1 | a 2 | a 3 | a 4 | a 5 | a 6 | b 7 | b 8\n"
              "b 9 | b 10 | b 11 | c 12 | end\n");
  }
}

// Each handler looks at all records, and fails with one of them open.
TEST(DetailGridData, StaysWhereHandlersWalkTheRecords) {
  const RecordedMessages messages;  // The user is told of the first failure.
  // Gives the same script to the sections, groups, records, cells and pages, so it runs at many
  // moments of the run.
  const auto pages = [](const platform::Text& script) {
    GridReport sales;
    auto& page = sales.AddGroup(u"", u"p");
    page.PageGroup = 1;
    auto& group = sales.AddGroup(u"City", u"g");
    group.Header->RepeatOnPage = 1;
    for (CZRSection* const section : std::initializer_list<CZRSection*>{
             page.Footer.get(), group.Header.get(), group.Footer.get()}) {
      section->Controls->RemoveAll();
      AddBox<CZRMemoBox>(*section, zrctMemoBox).Text = u"[#City#][#Sum(Amount)#]";
      section->FormatScript = script;
    }
    auto& grid = sales.grid;
    page.GroupBeginScript = page.GroupEndScript = script;
    group.GroupBeginScript = group.GroupEndScript = script;
    grid.ColumnTitle->FormatScript = grid.ColumnContent->FormatScript = script;
    grid.Recordset->PageProcessRecordScript = grid.Recordset->ProcessRecordScript = script;
    grid.Recordset->FieldByName(u"City")->GetDisplayTextScript = script;
    grid.Columns->ItemAt(2)->ContentCell()->GetDisplayTextScript() = script;
    sales.report->PageStartScript = sales.report->PageEndScript = script;
    sales.report->InsertPageHeader()->FormatScript = script;
    return sales.Pages(kTwelve);
  };
  // With an empty script this gives the pages to compare with, and the next check makes sure that
  // they have rows.
  const auto usual = pages({});
  EXPECT_THAT(usual, testing::HasSubstr("a 6"));
  // The script moves through the records, leaves the first one open for editing and then calls a
  // function that doesn't exist. The run has to return to its own record each time.
  EXPECT_EQ(pages(u"var r = Report.DetailGrid.Recordset; for (r.First(); !r.Eof; r.Next());"
                  u"r.First(); r.Edit(); nope()"),
            usual);
}

// The text of the row is that of the template until a handler changes it.
TEST(DetailGridData, IsShownByTheTextsThatHandlersWrite) {
  GridReport sales;
  auto& cell = *sales.grid.Columns->ItemAt(2)->ContentCell();
  cell.SetFreeCell(1);
  auto& memo = dynamic_cast<CZRMemoBox&>(*cell.Controls->Add(zrctMemoBox));
  memo.Dock = zrdsFill;
  memo.Name = u"Memo";
  memo.Text = u"plain";
  // The handler leaves the box alone for amount 1. That row shows what was last written for amount
  // 3, since the text stays in the box. For amount 2 the new text has fields, which are worked
  // out: 2 of 6.
  sales.grid.ColumnContent->FormatScript =
      u"var b = Report.FieldByName('Amount').AsInteger;"
      u"if (b > 1) ControlByName('Memo').AsMemoBox.Text ="
      u"  b == 2 ? '[#Amount#] of [#Sum(Amount)#]' : 'cancelled';";
  EXPECT_EQ(sales.Pages("a 1, b 2, c 3"), "City Amount | a cancelled | b 2 of 6 | c cancelled\n");
}

TEST(DetailGridData, RestartsTotalsOfPagesWithTheirGroup) {
  GridReport sales;
  // The city lies around the group of pages, so each new city has to start the running total
  // again.
  auto& invoice = sales.AddGroup(u"City", u"");
  invoice.Header->Visible = 0;
  invoice.Footer->Controls->RemoveAll();
  // The section takes no room and is there for its page break.
  invoice.Footer->Height = 0;
  invoice.Footer->NewPage = zrnpsAfter;
  auto& page = sales.AddGroup(u"", u"");
  page.PageGroup = 1;
  page.Header->Visible = 0;
  page.Footer->Controls->RemoveAll();
  // Adds up over the pages of one city: a shows 2 and then 3, b begins again with 1.
  AddBox<CZRMemoBox>(*page.Footer, zrctMemoBox).Text = u"[#GroupSumAcc(Amount)#]";
  sales.grid.ColumnContent->RowsPerPage = 2;
  sales.grid.ColumnContent->AdjustRowHeight = 0;
  EXPECT_EQ(sales.Pages("a 1, a 1, a 1, b 1, c 1, c 1, c 1"),
            "City Amount | a 1 | a 1 | 2\na 1 | 3\nb 1 | 1\nc 1 | c 1 | 2\nc 1 | 3\n");
}

TEST(DetailGridData, IsSummedForGroupsAndPages) {
  GridReport sales;
  for (const auto fields : {u"", u"City"}) {
    auto& group = sales.AddGroup(fields, u"");
    group.Header->Visible = 0;
    // The empty field list makes the group of pages, and the other one that of the cities.
    group.PageGroup = !*fields;
    group.Footer->Controls->RemoveAll();
    auto& sum = AddBox<CZRSummaryBox>(*group.Footer, zrctSummaryBox);
    sum.DataField = u"Amount";
  }
  // On the second page 7 to 11 give 45, c gives 12, and the page has both, 57.
  EXPECT_EQ(sales.Pages(kTwelve),
            "City Amount | a 1 | a 2 | a 3 | a 4 | a 5 | a 6 | 21 | 21\n"
            "b 7 | b 8 | b 9 | b 10 | b 11 | 45 | c 12 | 12 | 57\n");
}

}  // namespace
