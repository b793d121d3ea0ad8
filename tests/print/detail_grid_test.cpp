// The detail grid on pages: its rows, what repeats on every page, and how the page ends.
#include "define/Control/CZRFieldBox.h"
#include "define/Control/CZRSummaryBox.h"
#include "print/grid_report.h"

namespace {

using namespace ZRDefine;
using testing_support::GridReport;

// Each record is a city and an amount. City a has six records, b five and c one, so groups by city
// differ in how they meet the end of a page.
constexpr auto kTwelve = "a 1, a 2, a 3, a 4, a 5, a 6, b 7, b 8, b 9, b 10, b 11, c 12";

struct Case {
  // This becomes part of the test's name, so it may hold just letters and digits and must be
  // unique within its table.
  const char* name;
  // The lambdas capture nothing, which lets them convert to a plain function pointer. The grid
  // passed in is the one inside sales.
  void (*define)(GridReport& sales, CZRDetailGrid& grid);
  // A line is a page, and bars part the strips on it from top to bottom. A dash is a strip without
  // text, such as a blank row or the lower half of a high one.
  const char* pages;
};

struct DetailGridPages : testing::TestWithParam<Case> {};

TEST_P(DetailGridPages, HoldRowsAndWhatRepeats) {
  // Every case gets a report of its own, so no setting reaches the next one.
  GridReport sales;
  GetParam().define(sales, sales.grid);
  EXPECT_EQ(sales.Pages(kTwelve), GetParam().pages);
}

// With nothing set, the title and eight records fill the first page, and the title does not come
// again. The other cases change one thing at a time from there, which makes this row the one to
// compare with.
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
       // Without this the rows would be stretched to share the page, as in RowsShareThePage, where
       // four rows take two strips or more each.
       grid.ColumnContent->AdjustRowHeight = 0;
     },
     "City Amount | a 1 | a 2 | a 3 | a 4 | a 5\n"
     "a 6 | b 7 | b 8 | b 9 | b 10\n"
     "b 11 | c 12\n"},
    {"RowsPerPageFilledUp",
     [](GridReport&, CZRDetailGrid& grid) {
       grid.ColumnContent->RowsPerPage = 5;
       grid.ColumnContent->AdjustRowHeight = 0;
       // Blank rows count towards RowsPerPage: two records are left for the last page, so three
       // blank rows bring it to five.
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
    {"ReportFootersBelowBlankRows",
     [](GridReport& sales, CZRDetailGrid& grid) {
       // The last page has six records, one blank row and both footers. Blank rows take what the
       // footers leave, so the footers must be measured first. The footer that repeats stands on
       // both pages, the total on the last one.
       grid.AppendBlankRow = 1;
       sales.AddText(*sales.report->InsertReportHeader(), u"head");
       sales.AddText(*sales.report->InsertReportFooter(), u"page").RepeatOnPage = 1;
       sales.AddText(*sales.report->InsertReportFooter(), u"total");
     },
     "head | City Amount | a 1 | a 2 | a 3 | a 4 | a 5 | a 6 | page\n"
     "b 7 | b 8 | b 9 | b 10 | b 11 | c 12 | - | page | total\n"},
};

// A group's header shows the text given to AddGroup, and its footer the same text behind a slash.
// In the first case c loses its footer to a third page, as the second is full with nine strips.
// The cases after it show the ways to prevent or shape such breaks.
const Case kGroups[] = {
    {"HeadersAndFooters", [](GridReport& sales, CZRDetailGrid&) { sales.AddGroup(u"City", u"g"); },
     "City Amount | g | a 1 | a 2 | a 3 | a 4 | a 5 | a 6 | /g\n"
     "g | b 7 | b 8 | b 9 | b 10 | b 11 | /g | g | c 12\n"
     "/g\n"},
    {"KeepAllTogether",
     [](GridReport& sales, CZRDetailGrid&) {
       // After the footer of b two strips are left, but c needs three for header, record and
       // footer. It moves to the next page as a whole.
       sales.AddGroup(u"City", u"g").Header->GroupKeepTogether = zrgktsAll;
     },
     "City Amount | g | a 1 | a 2 | a 3 | a 4 | a 5 | a 6 | /g\n"
     "g | b 7 | b 8 | b 9 | b 10 | b 11 | /g\n"
     "g | c 12 | /g\n"},
    {"KeepWithFirstRecordAndTitle",
     [](GridReport& sales, CZRDetailGrid& grid) {
       // The title follows the group header here, so header, title and first record must stay
       // together. One strip is left below b, too little for c.
       sales.AddGroup(u"City", u"g").Header->GroupKeepTogether = zrgktsFirstDetail;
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
       // The limit of two forces no break here. The first page holds a and the start of b, the
       // second the rest of b and c, and the page ends come from the height alone.
       group.LimitsPerPage = 2;
       group.Header->Visible = 0;
     },
     "City Amount | a 1 | a 2 | a 3 | a 4 | a 5 | a 6 | /g | b 7\n"
     "b 8 | b 9 | b 10 | b 11 | /g | c 12 | /g\n"},
    {"FooterAtBottom",
     [](GridReport& sales, CZRDetailGrid&) {
       auto& footer = *sales.AddGroup(u"City", u"g").Footer;
       // The footer stands at the bottom of the page, with empty strips between it and the last
       // record. The page break after it then starts the next city on a new page.
       footer.PrintAtBottom = 1;
       footer.NewPage = zrnpsAfter;
     },
     "City Amount | g | a 1 | a 2 | a 3 | a 4 | a 5 | a 6 | - | /g\n"
     "g | b 7 | b 8 | b 9 | b 10 | b 11 | - | - | - | /g\n"
     "g | c 12 | - | - | - | - | - | - | - | /g\n"},
    {"OnEveryPage",
     [](GridReport& sales, CZRDetailGrid& grid) {
       auto& group = sales.AddGroup(u"City", u"g");
       // Header and footer come again on each page that a group runs over, so their height must be
       // set aside before records are placed.
       group.Header->RepeatOnPage = group.Footer->RepeatOnPage = group.Footer->PrintAtBottom = 1;
       // A record now takes two strips. With title, header and footer, three records fill the
       // nine: 1 + 1 + 3 * 2 + 1. On the later pages a continued group has its header above the
       // title, and a new group has it below.
       grid.ColumnContent->Height = 0.5;
       grid.ColumnTitle->RepeatStyle = zrrsOnPage;
     },
     "g | City Amount | a 1 | - | a 2 | - | a 3 | - | /g\n"
     "g | City Amount | a 4 | - | a 5 | - | a 6 | - | /g\n"
     "City Amount | g | b 7 | - | b 8 | - | b 9 | - | /g\n"
     "g | City Amount | b 10 | - | b 11 | - | - | - | /g\n"
     "City Amount | g | c 12 | - | - | - | - | - | - | /g\n"},
    {"BlankRowsAboveLastFooters",
     [](GridReport& sales, CZRDetailGrid& grid) {
       // A group without a field holds all the records. Its footer is the last one and closes the
       // report.
       sales.AddGroup(u"", u"all");
       sales.AddGroup(u"City", u"g").Header->Visible = 0;
       // The last page is already full with six records, two footers of cities and the one of the
       // whole, so no blank row is added.
       grid.AppendBlankRow = 1;
     },
     "City Amount | all | a 1 | a 2 | a 3 | a 4 | a 5 | a 6 | /g\n"
     "b 7 | b 8 | b 9 | b 10 | b 11 | /g | c 12 | /g | /all\n"},
    {"BlankRowsAtLast",
     [](GridReport& sales, CZRDetailGrid& grid) {
       sales.AddGroup(u"City", u"g").Header->Visible = 0;
       // With both set, the blank rows go below the last footer and not above it: seven strips are
       // taken, two are filled up.
       grid.AppendBlankRow = grid.AppendBlankRowAtLast = 1;
     },
     "City Amount | a 1 | a 2 | a 3 | a 4 | a 5 | a 6 | /g | b 7\n"
     "b 8 | b 9 | b 10 | b 11 | /g | c 12 | /g | - | -\n"},
};

// Beside the records, in the column of the city.
CZRGroupHeader& AddOccupyingHeader(GridReport& sales) {
  auto& header = *sales.AddGroup(u"City", u"g").Header;
  header.OccupyColumn = 1;
  // The list is parted by semicolons. The header ends up in the left column, so the city shows
  // once per group and the other rows have just their amount.
  header.OccupiedColumns = u"none;(GridLeft)";
  return header;
}

// In these cases the city letter marks where the header puts its text among the records. Without
// RepeatOnPage the part of b on the second page has no letter at its top, and with it the row
// reads b 8.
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
       // At the bottom the letter stands beside the last record, a 6 and b 11. For c it is beside
       // c 12 and not beside the blank rows, which come between that record and the footer.
       AddOccupyingHeader(sales).VAlign = zrbaBottom;
       grid.AppendBlankRow = 1;
     },
     "City Amount | 1 | 2 | 3 | 4 | 5 | a 6 | /g | 7\n"
     "8 | 9 | 10 | b 11 | /g | c 12 | - | - | /g\n"},
    {"InTheMiddleOfRecordsAndFooter",
     [](GridReport& sales, CZRDetailGrid&) {
       auto& header = AddOccupyingHeader(sales);
       header.VAlign = zrbaMiddle;
       // The footer counts for the middle: a has seven strips, so its letter stands on the fourth.
       // Group b has six, 7 to 11 and the footer, and gets its letter on the third, 9, although 7
       // is on the page before. The footers' own strips show a dash.
       header.IncludeFooter = 1;
     },
     "City Amount | 1 | 2 | 3 | a 4 | 5 | 6 | - | 7\n"
     "8 | b 9 | 10 | 11 | - | c 12 | -\n"},
    {"HigherThanTheirRecords",
     [](GridReport& sales, CZRDetailGrid&) {
       auto& header = AddOccupyingHeader(sales);
       // The header then shows its own text g instead of the content of the column it covers.
       header.SameAsColumn = 0;
       // This is two strips high, while c has a single record. The group grows to the height of
       // its header, which leaves a dash below g 12.
       header.Height = 0.5;
       header.Group()->Footer->Visible = 0;
     },
     "City Amount | g 1 | 2 | 3 | 4 | 5 | 6 | g 7 | 8\n"
     "9 | 10 | 11 | g 12 | -\n"},
    {"InsideOneAnother",
     [](GridReport& sales, CZRDetailGrid&) {
       // City b would have one strip left below the footer of a, so it goes to the next page as a
       // whole.
       AddOccupyingHeader(sales).GroupKeepTogether = zrgktsAll;
       // Amounts differ in every record, so each inner group holds one record and its header
       // covers a single cell.
       auto& inner = sales.AddGroup(u"Amount", u"h");
       inner.Footer->Visible = 0;
       inner.Header->OccupyColumn = 1;
       inner.Header->OccupiedColumns = u"amount";
     },
     "City Amount | a 1 | 2 | 3 | 4 | 5 | 6 | /g\n"
     "b 7 | 8 | 9 | 10 | 11 | /g | c 12 | /g\n"},
};

// Page columns stand side by side, so a strip joins what both have at that height: a 1 b 9 is the
// first record of the left column and the first of the right one.
const Case kPageColumns[] = {
    {"DownAcross",
     [](GridReport&, CZRDetailGrid& grid) {
       grid.PageColumnCount = 2;
       // The title is repeated in the right column, so both columns start their records at the
       // same height.
       grid.ColumnTitle->RepeatStyle = zrrsOnPageColumn;
     },
     "City Amount City Amount | a 1 b 9 | a 2 b 10 | a 3 b 11 | a 4 c 12 | a 5 | a 6 | b 7 | b "
     "8\n"},
    {"DownAcrossEqual",
     [](GridReport&, CZRDetailGrid& grid) {
       grid.PageColumnCount = 2;
       // The columns are balanced: title and twelve records make 13 strips, 7 on the left and 6 on
       // the right. The title is not repeated, so b 7 stands beside it.
       grid.PageColumnDirection = zrpcdDownAcrossEqual;
     },
     "City Amount b 7 | a 1 b 8 | a 2 b 9 | a 3 b 10 | a 4 b 11 | a 5 c 12 | a 6\n"},
    {"AcrossDown",
     [](GridReport& sales, CZRDetailGrid& grid) {
       grid.PageColumnCount = 2;
       // Records now run across first, a 1 beside a 2. A group's header and footer take the full
       // width, so b 11 stays alone in its strip and c starts below.
       grid.PageColumnDirection = zrpcdAcrossDown;
       grid.ColumnTitle->RepeatStyle = zrrsOnPage;
       sales.AddGroup(u"City", u"g");
     },
     "City Amount City Amount | g | a 1 a 2 | a 3 a 4 | a 5 a 6 | /g | g | b 7 b 8 | b 9 b 10\n"
     "City Amount City Amount | b 11 | /g | g | c 12 | /g\n"},
    {"OfEachGroup",
     [](GridReport& sales, CZRDetailGrid& grid) {
       grid.PageColumnCount = 2;
       // The columns start anew in each group, with a title under its header. The six records of a
       // are split into 3 and 3. Of b, the one strip left on the first page takes two records, and
       // the other three are split into 2 and 1.
       grid.PageColumnGroupNA = 1;
       sales.AddGroup(u"City", u"g");
     },
     "g | City Amount City Amount | a 1 a 4 | a 2 a 5 | a 3 a 6 | /g | g | City Amount City Amount"
     " | b 7 b 8\n"
     "City Amount City Amount | b 9 b 11 | b 10 | /g | g | City Amount City Amount | c 12 | /g\n"},
    {"WrappedColumns",
     [](GridReport& sales, CZRDetailGrid& grid) {
       grid.AddColumn(u"X", u"X", u"Amount", 1.5);
       grid.AddColumn(u"Y", u"Y", u"City", 1.5);
       grid.PrintAdaptMethod = zrcpamWrap;
       // The fixed column comes again in the wrapped line, which therefore reads City Y and not
       // just Y.
       grid.FixCols = 1;
       // Six rows are allowed, but a wrapped record takes two strips. Four records use eight of
       // the nine strips, and a fifth does not fit. The first page has room for two, since title
       // and group header are wrapped as well.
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
  // X and Y move under the group title in this order and so stand behind Z, which stays beside
  // City and Amount on the first page.
  grid.AddGroupTitle(u"XY", u"X and Y");
  grid.ColumnMoveTo(u"X", u"XY", -1);
  grid.ColumnMoveTo(u"Y", u"XY", -1);
  // The title needs two strips, the group title above the names of its columns. City, Amount and Z
  // reach over both, which shows as a dash in the second.
  grid.ColumnTitle->Height = 0.5;
  grid.PrintAdaptMethod = method;
  grid.FixCols = 1;
  sales.AddText(*sales.report->InsertReportHeader(), u"head");
  sales.AddText(*sales.report->InsertReportFooter(), u"foot").NewPage = zrnpsBefore;
  sales.AddGroup(u"", u"g").Footer->Visible = 0;
}

// A pass prints the records with as many columns as fit across the page. In the first case all
// pages of one pass come before those of the next, with the report header on both, and the footer
// closes the report once, after the last pass.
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
       // Here the passes take turns: a 1 to a 5 with both sets of columns, then the rest of the
       // records with both.
       AddWideColumns(sales, grid, zrcpamToNewPageEx);
       // The report header is left out of the second pass, but its strip stays empty, so that the
       // rows of both passes stand at the same height.
       grid.PrintAdaptRepeat = 0;
     },
     "head | City Amount Z | - | g | a 1 1 | a 2 2 | a 3 3 | a 4 4 | a 5 5\n"
     "- | X and Y | X Y | - | 1 1 | 2 2 | 3 3 | 4 4 | 5 5\n"
     "a 6 6 | b 7 7 | b 8 8 | b 9 9 | b 10 10 | b 11 11 | c 12 12\n"
     "6 6 | 7 7 | 8 8 | 9 9 | 10 10 | 11 11 | 12 12\n"
     "foot\n"},
    {"FixedColumnsInEveryPass",
     [](GridReport& sales, CZRDetailGrid& grid) {
       // City is repeated in the later passes and takes up width, so X and Y no longer fit
       // together. That makes three passes instead of two.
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
       // With a step of 2 the second pass goes without City. X and Y then fit side by side again,
       // and two passes are enough.
       grid.PrintAdaptRFCStep = 2;
     },
     "head | City Amount Z | - | g | a 1 1 | a 2 2 | a 3 3 | a 4 4 | a 5 5\n"
     "a 6 6 | b 7 7 | b 8 8 | b 9 9 | b 10 10 | b 11 11 | c 12 12\n"
     "- | X and Y | X Y | - | 1 1 | 2 2 | 3 3 | 4 4 | 5 5\n"
     "6 6 | 7 7 | 8 8 | 9 9 | 10 10 | 11 11 | 12 12\n"
     "foot\n"},
};

// GoogleTest would number the cases otherwise. The prefix of each table is part of the full name,
// so OnEveryPage may stand in two tables.
const auto kNameOf = [](const auto& test) { return std::string(test.param.name); };
INSTANTIATE_TEST_SUITE_P(Rows, DetailGridPages, testing::ValuesIn(kRows), kNameOf);
INSTANTIATE_TEST_SUITE_P(Groups, DetailGridPages, testing::ValuesIn(kGroups), kNameOf);
INSTANTIATE_TEST_SUITE_P(OccupyingHeaders, DetailGridPages, testing::ValuesIn(kOccupyingHeaders),
                         kNameOf);
INSTANTIATE_TEST_SUITE_P(Passes, DetailGridPages, testing::ValuesIn(kPasses), kNameOf);
INSTANTIATE_TEST_SUITE_P(PageColumns, DetailGridPages, testing::ValuesIn(kPageColumns), kNameOf);

TEST(DetailGridPasses, StandBelowOneAnotherWhenOnePageHoldsThem) {
  GridReport sales;
  AddWideColumns(sales, sales.grid, zrcpamToNewPage);
  // The footer made by AddWideColumns asks for a page of its own and would break up the single
  // page that this test is about.
  sales.report->ReportHeaders->RemoveAll();
  sales.report->ReportFooters->RemoveAll();
  sales.AddText(*sales.report->InsertPageFooter(), u"page");
  // One record makes each pass four strips high: two of title, the group header and the record.
  // Both passes fit above the page footer, so the second follows the first without a break.
  EXPECT_EQ(sales.Pages("a 1"),
            "City Amount Z | - | g | a 1 1 | X and Y | X Y | - | 1 1 | - | - | page\n");
  // Joining the passes on one page is on unless it is switched off. The same record then takes two
  // pages.
  sales.grid.PrintAdaptTryToOnePage = 0;
  EXPECT_EQ(sales.Pages("a 1"),
            "City Amount Z | - | g | a 1 1 | - | - | - | - | - | - | page\n"
            "X and Y | X Y | - | 1 1 | - | - | - | - | - | - | page\n");
}

// Sets the section to one strip in height and fills it with a box of the given type. Box and type
// have to match, as the cast to a reference throws std::bad_cast otherwise.
template <class Box>
Box& AddBox(CZRSection& section, ZRControlType type) {
  section.Height = 0.25;
  auto& box = dynamic_cast<Box&>(*section.Controls->Add(type));
  box.SetBounds(0, 0, 1, 0.25);
  return box;
}

// A page ends with the data of its last row and begins with that of the next, whether a row did
// not fit or a footer broke the page.
TEST(DetailGridData, FollowsThePages) {
  GridReport sales;
  // The boxes in page footer and report header show the current record at the time they are
  // printed: 1 above and 6 below on the first page. The record must not advance before the page
  // footer is done, or 7 would stand there.
  AddBox<CZRFieldBox>(*sales.report->InsertPageFooter(), zrctFieldBox).DataField = u"Amount";
  auto& header = *sales.report->InsertReportHeader();
  header.RepeatOnPage = 1;
  AddBox<CZRFieldBox>(header, zrctFieldBox).DataField = u"Amount";
  auto& group = sales.AddGroup(u"City", u"g");
  // This breaks the page after each city, although there would be room for more.
  group.Footer->NewPage = zrnpsAfter;
  group.Header->Visible = 0;
  EXPECT_EQ(sales.Pages(kTwelve),
            "1 | City Amount | a 1 | a 2 | a 3 | a 4 | a 5 | a 6 | /g | - | 6\n"
            "7 | b 7 | b 8 | b 9 | b 10 | b 11 | /g | - | - | - | 11\n"
            "12 | c 12 | /g | - | - | - | - | - | - | - | 12\n");
}

TEST(DetailGridData, IsSummedForGroupsAndPages) {
  GridReport sales;
  // The group added first is the outer one, so its sum comes below that of the city.
  for (const auto fields : {u"", u"City"}) {
    auto& group = sales.AddGroup(fields, u"");
    group.Header->Visible = 0;
    // The group without a field ends with each page instead of with a value. The first page sums 1
    // to 6 to 21 for both groups. On the second, the cities have 45 and 12, and the page has 57,
    // without the 21 from before.
    group.PageGroup = !*fields;
    group.Footer->Controls->RemoveAll();
    auto& sum = AddBox<CZRSummaryBox>(*group.Footer, zrctSummaryBox);
    sum.DataField = u"Amount";
  }
  EXPECT_EQ(sales.Pages(kTwelve),
            "City Amount | a 1 | a 2 | a 3 | a 4 | a 5 | a 6 | 21 | 21\n"
            "b 7 | b 8 | b 9 | b 10 | b 11 | 45 | c 12 | 12 | 57\n");
}

}  // namespace
