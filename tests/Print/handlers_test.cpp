// What a handler sets in a box, or in the controls of its section, shows in the row for which it
// was asked.
#include <gmock/gmock.h>

#include "Print/nested_report.h"
#include "define/Control/CZRFieldBox.h"
#include "define/Control/CZRSummaryBox.h"
#include "define/Control/CZRSystemVarBox.h"
#include "platform/script/engine.h"
#include "support/event_log.h"

namespace testing_support {
namespace {

using namespace ZRDefine;

// Only the second amount is above the 30 that PageWith asks for, so a setting that outlasted its
// row would show in the third.
constexpr std::string_view kDebtors = "Adler 5, Berg 120, Clausen 3, Dorn 8";

// --- texts -----------------------------------------------------------------------------------

CZRTextBox& AddBox(GridReport& report, ZRControlType type) {
  // Items count from 1, so this is the cell of Amount. It becomes a free cell before the control
  // is put in.
  auto& cell = *report.grid.Columns->ItemAt(2)->ContentCell();
  if (!type) return *cell.TextBox();  // The cell is plain.
  cell.SetFreeCell(1);
  auto& box = dynamic_cast<CZRTextBox&>(*cell.Controls->Add(type));
  box.SetBounds(0.05, 0.02, 0.7, 0.22);
  // A cast that does not fit gives null, so each box gets the content that suits its class.
  if (auto* const fixed = dynamic_cast<CZRStaticBox*>(&box)) fixed->Text = u"debt";
  if (auto* const memo = dynamic_cast<CZRMemoBox*>(&box)) memo->Text = u"[#Amount#] days";
  if (auto* const field = dynamic_cast<CZRFieldBox*>(&box)) field->DataField = u"Amount";
  if (auto* const number = dynamic_cast<CZRSystemVarBox*>(&box)) number->SystemVar = zrsvRowNo;
  return box;
}

// Where PageWith puts the settings: nowhere, in the handler of the text, or in that of its row.
enum class Asked { Never, ForTheText, ForTheRow };

// Both handlers define box and late, so the same settings run in either. They differ in how they
// reach the box: one is given it as Sender, the other looks it up through its column. The answer
// holds the drawing calls, since texts alone would not tell a change of colour or border.
std::string PageWith(ZRControlType type, const std::u16string& settings, Asked asked) {
  GridReport report;
  auto& box = AddBox(report, type);
  const std::u16string late = u"var late = Report.FieldByName('Amount').AsInteger > 30; ";
  if (asked == Asked::ForTheText)
    box.GetDisplayTextScript = u"var box = Sender; " + late + settings;
  if (asked == Asked::ForTheRow) {
    report.grid.ColumnContent->FormatScript =
        u"var box = Report.ColumnByName('Amount').ContentCell.Controls.Item(1).AsTextBox; " + late +
        settings;
  }
  report.Fill(kDebtors);
  return GeneratedPages(*report.report).Calls(0);
}

TEST(Handlers, OfATextSetWhatItsRowShows) {
  // Zero stands for no control at all, which AddBox tests with !type.
  constexpr ZRControlType kPlainCell{};
  for (const auto type : {kPlainCell, zrctStaticBox, zrctMemoBox, zrctFieldBox, zrctSystemVarBox}) {
    for (const std::u16string settings :
         {u"box.ForeColor = late ? 0x0000FF : 0", u"box.PaddingLeft = late ? 9 : 2",
          u"box.BackStyle = 1; box.BackColor = late ? 0x0000FF : 0xFFFFFF", u"box.Font.Bold = late",
          u"box.TextAlign = late ? 17 : 20", u"box.Border.Styles = late ? 15 : 0"}) {
      SCOPED_TRACE(platform::ToUtf8(settings) + " in " + std::to_string(type));
      // The page made by the row's handler is the measure for the text's handler. It must also
      // differ from the page without a handler, or two equal pages would prove nothing.
      const std::string ofRow = PageWith(type, settings, Asked::ForTheRow);
      EXPECT_EQ(PageWith(type, settings, Asked::ForTheText), ofRow);
      EXPECT_NE(PageWith(type, settings, Asked::Never), ofRow);
    }
  }
}

TEST(Handlers, AreAskedOnceForEachTextOfAPage) {
  GridReport report;
  const auto events = EventLog::Connect(*report.report, _IZorbelReportEvents::info);
  report.Pages(kDebtors);
  // Two titles and two cells in each of the four rows, all on one page, make ten.
  EXPECT_EQ(events->Count("TextBoxGetDisplayText"), 2 + 4 * 2);
}

// --- places ----------------------------------------------------------------------------------

// Nothing stands around the boxes, so that their places count from the top left of the rows.
struct MovedBoxes {
  // With City hidden, the cell of Amount begins at the left edge. The script looks for the box
  // named bar only when it runs, so a test may add that box afterwards.
  explicit MovedBoxes(const std::u16string& script = {}) {
    auto& grid = report.grid;
    grid.ColumnTitle->Visible = grid.Columns->ItemAt(1)->Visible = 0;
    grid.ShowColLine = grid.ShowRowLine = 0;
    grid.Border->Styles = {};
    grid.ColumnContent->FormatScript = ScriptOf(u"bar", script);
  }
  // The variable in the script is named like the box. Lengths are in inches, so n / 96 is n
  // pixels: an amount of 5 moves or sizes the box by 5. Without a script there is no handler
  // either.
  static std::u16string ScriptOf(const std::u16string& name, const std::u16string& script) {
    if (script.empty()) return {};
    return u"var " + name + u" = Report.ControlByName('" + name +
           u"'), n = Report.FieldByName('Amount').AsInteger; " + script;
  }

  // The top is in pixels. Scripts find the box by its name and PlacesOf finds it by its text, so
  // both are the same. Without padding, the rectangle of the text is that of the box.
  static CZRStaticBox& Add(CZRControls& controls, std::u16string_view name, int top = 0) {
    auto& box = dynamic_cast<CZRStaticBox&>(*controls.Add(zrctStaticBox));
    box.Name = box.Text = name;
    box.SetBounds(0, top * kPixel, 10 * kPixel, (top + 10) * kPixel);
    box.PaddingLeft = box.PaddingTop = box.PaddingRight = box.PaddingBottom = 0;
    return box;
  }
  // Answers "left top widthxheight" of each box with that text.
  std::string PlacesOf(std::string_view text, std::string_view data) {
    report.Fill(data);
    std::ostringstream places;
    const GeneratedPages pages(*report.report);
    for (std::size_t page = 0; page < pages.Count(); ++page) {
      for (const auto& [shown, rect] : pages.TextsOf(page)) {
        if (shown != text) continue;
        // Margins of 0.3125 inches are 30 pixels, so a box in the top left corner of the rows is
        // at 0 0.
        places << rect.left - 30 << ' ' << rect.top - 30 << ' ' << rect.Width() << 'x'
               << rect.Height() << ", ";
      }
    }
    return places.str();
  }

  GridReport report;
  // Must stay below report: members are initialized in the order of their declaration, and this
  // one refers into it.
  CZRControls& row = ControlsInRow(report);
};

TEST(MovedBoxes, StandWhereTheScriptOfTheirRowPutsThem) {
  // Rows of 24 pixels begin at 0, 24 and 48. In the scripts % and / are worked from left to right,
  // so n % 10 / 96 is 5, 0 and 3 pixels for the amounts 5, 120 and 3, and the last box stands at
  // 48 + 3 = 51.
  const struct {
    std::u16string script;
    std::string places;
  } cases[] = {
      {u"bar.Width = n / 96", "0 0 5x10, 0 24 120x10, 0 48 3x10, "},
      {u"bar.Left = n / 96", "5 0 10x10, 120 24 10x10, 3 48 10x10, "},
      {u"bar.Top = n % 10 / 96", "0 5 10x10, 0 24 10x10, 0 51 10x10, "},
      {u"bar.Height = (n % 10 + 10) / 96", "0 0 10x15, 0 24 10x10, 0 48 10x13, "},
      {u"bar.SetBounds(0, 0, n / 96, 0.125)", "0 0 5x12, 0 24 120x12, 0 48 3x12, "},
  };
  for (const auto& [script, places] : cases) {
    MovedBoxes boxes(script);
    MovedBoxes::Add(boxes.row, u"bar");
    // The same report runs twice, for what the scripts set in the first run must not change the
    // second.
    for (int run = 0; run < 2; ++run) {
      EXPECT_EQ(boxes.PlacesOf("bar", "a 5, b 120, c 3"), places) << platform::ToUtf8(script);
    }
  }
}

TEST(MovedBoxes, StandWhereTheScriptOfAnySectionPutsThem) {
  MovedBoxes boxes;
  auto& group = *boxes.report.grid.Groups->Add();
  // The sections gather in one report, so each is tried along with the handlers of those before
  // it. The section type in the name keeps their boxes apart.
  for (CZRSection* const section : std::initializer_list<CZRSection*>{
           group.Header.get(), group.Footer.get(), boxes.report.report->InsertReportHeader(),
           boxes.report.report->InsertReportFooter(), boxes.report.report->InsertPageHeader()}) {
    section->Height = 0.25;
    const std::u16string name = u"in" + platform::FromUtf8(std::to_string(section->SectionType));
    MovedBoxes::Add(*section->Controls, name);
    section->FormatScript = MovedBoxes::ScriptOf(name, name + u".SetBounds(n / 96, 0, 1, 0.1)");
    // The place must follow the change from 3 to 7, and must be the same when 7 comes again.
    for (const int left : {3, 7, 7}) {
      const std::string places =
          boxes.PlacesOf(platform::ToUtf8(name), "a " + std::to_string(left));
      // Only the left is compared, one digit and a space, since the top depends on where the
      // section stands.
      EXPECT_EQ(places.substr(0, 2), std::to_string(left) + ' ') << platform::ToUtf8(name);
    }
  }
}

TEST(MovedBoxes, KeepTheirDistanceToATextThatGrowsAboveThem) {
  MovedBoxes boxes(u"bar.Width = n / 96");
  auto& text = MovedBoxes::Add(boxes.row, u"long long long");
  text.SetBounds(0, 0, 0.5, 10 * kPixel);
  text.SetWordWrap(1);
  text.CanGrow = boxes.report.grid.ColumnContent->CanGrow = 1;
  boxes.report.grid.Columns->ItemAt(2)->ContentCell()->SetCanGrow(1);
  // The bar begins at 12, just below the 10 pixels of the text, which has to wrap in a width of
  // 48. The script sets only the bar's width, so its top is left to the layout.
  MovedBoxes::Add(boxes.row, u"bar", 12);
  const std::string places = boxes.PlacesOf("bar", "a 5, b 120");
  EXPECT_THAT(places, testing::MatchesRegex("0 [0-9]+ 5x10, 0 [0-9]+ 120x10, "));
  // After "0 " comes the top of the first bar. It would be 12 if the text had not grown.
  EXPECT_GT(std::stoi(places.substr(2)), 24);
}

// The bars of all rows must be narrowed alike, also those that would still fit.
TEST(MovedBoxes, AreNarrowedWithTheirColumn) {
  MovedBoxes boxes(u"bar.Width = n / 96");
  boxes.report.grid.PageColumnCount = 2;
  // The page has 4 - 2 * 0.3125 = 3.375 inches between its margins, 324 pixels, and half of that
  // is 162. The column of 200 is narrowed to this by the factor 0.81, so a bar of 100 becomes 81
  // and one of 200 becomes 162.
  boxes.report.grid.Columns->ItemAt(2)->Width = 200 * kPixel;
  MovedBoxes::Add(boxes.row, u"bar");
  EXPECT_EQ(boxes.PlacesOf("bar", "a 100, b 200"), "0 0 81x10, 0 24 162x10, ");
}

// --- what handlers remember ------------------------------------------------------------------

// Each report has a title and a text above its rows, so that room is looked for before they begin.
TEST(Handlers, HearOfNoRowThatIsOnlyPlanned) {
  // Each function sets up its case and returns the section whose handler is watched.
  const std::map<std::string, CZRSection& (*)(GridReport&)> cases{
      {"a row below the titles",
       [](GridReport& report) -> CZRSection& { return *report.grid.ColumnContent; }},
      {"a row below a header that repeats",
       [](GridReport& report) -> CZRSection& {
         report.AddGroup(u"City", u"g").Header->RepeatOnPage = 1;
         return *report.grid.ColumnContent;
       }},
      {"a row below titles that follow its header",
       [](GridReport& report) -> CZRSection& {
         report.AddGroup(u"City", u"g");
         report.grid.ColumnTitle->RepeatStyle = zrrsOnGroupHeader;
         return *report.grid.ColumnContent;
       }},
      {"a header", [](GridReport& report) -> CZRSection& {
         report.grid.ColumnTitle->RepeatStyle = zrrsOnGroupHeader;
         return *report.AddGroup(u"City", u"g").Header;
       }}};
  for (const auto& [name, define] : cases) {
    GridReport report;
    report.AddText(*report.report->InsertReportHeader(), u"head");
    report.report->GlobalScript = u"var seen = '';";
    // Only the first pass adds to seen, so a city that comes twice shows that the handler was also
    // asked while room was being looked for.
    define(report).FormatScript =
        u"if (Report.FirstPass) seen += Report.FieldByName('City').AsString";
    AddMemo(*report.report->InsertReportFooter(), u"").GetDisplayTextScript =
        u"Sender.DisplayText = 'seen ' + seen";
    EXPECT_THAT(report.Pages("a 1, b 2, c 3"), testing::HasSubstr("seen abc\n")) << name;
  }
}

// A header looks whether the row below it has room, and the fifth one goes on to the next page with
// its row. There the row's handler is asked again if its answer may have changed.
TEST(Handlers, HearOfTheRowBelowAHeaderOnceWhilePagesAreCounted) {
  // The row text is added to the script of the row, while page and title are the scripts for the
  // start of a page and for the titles. A dot in seen marks a new page, after which "e" is asked
  // again. The last three row scripts read something that may differ once the row has its final
  // place, so counting asks twice for each of the rows listed, but drawing still asks once.
  const struct {
    std::u16string row, page, title;
    std::string counted;  // It begins with the second row, for not every header asks for the first.
    std::string drawn;
  } cases[] = {{u"", u"", u"", "bcdef", "abcdef"},
               {u"", u"seen += '.'", u"", "bcde.ef", ".abcd.ef"},
               {u"", u"", u"seen += '.'", "bcde.ef", ".abcd.ef"},
               {u"SystemVarValue(3)", u"", u"", "bbccddeeff", "abcdef"},
               {u"Report.FirstPass", u"", u"", "bbccddeeff", "abcdef"},
               {u"Report.PageBlankHeight", u"", u"", "bbccddeeff", "abcdef"}};
  for (const auto& [row, page, title, counted, drawn] : cases) {
    for (const bool repeats : {false, true}) {
      SCOPED_TRACE(platform::ToUtf8(row + page + title) +
                   (repeats ? " below one that repeats" : ""));
      GridReport report;
      report.report->GlobalScript = u"var seen = '';";
      report.report->PageStartScript = page;
      report.grid.ColumnTitle->FormatScript = title;
      report.grid.ColumnTitle->RepeatStyle = zrrsOnPage;
      auto& content = *report.grid.ColumnContent;
      // A row that may grow has no fixed height, so a header that looks for room has to learn what
      // the row's handler does.
      content.CanGrow = 1;
      auto& cell = *report.grid.Columns->ItemAt(1)->ContentCell();
      cell.WordWrap() = 1;
      cell.SetCanGrow(1);
      content.FormatScript = u"seen += Report.FieldByName('City').AsString; " + row;
      auto& group = report.AddGroup(u"City", u"g");
      group.Footer->Visible = 0;
      // Titles of 0.25 and four groups of 0.22 + 0.25 reach 2.13 inches. The fifth header would
      // end at 2.35, but its row at 2.6, beyond the 2.5 of the page.
      group.Header->Height = 0.22;
      group.Header->RepeatOnPage = repeats;
      // Either setting makes a header look at the row below it: that it repeats, or that it is
      // kept with its first row.
      group.Header->GroupKeepTogether = repeats ? zrgktsNone : zrgktsFirstDetail;
      AddMemo(*report.report->InsertReportFooter(), u"").GetDisplayTextScript =
          u"Sender.DisplayText = seen";
      // Nothing clears seen between the passes, so the letters from drawing follow directly on
      // those from counting.
      EXPECT_THAT(report.Pages("a 1, b 2, c 3, d 4, e 5, f 6"),
                  testing::HasSubstr(counted + drawn + "\n"));
    }
  }
}

// The second group is kept together, so its footer is asked ahead, before its rows are counted.
TEST(Handlers, OfAFooterHearOfItBelowItsRows) {
  GridReport report;
  report.report->GlobalScript = u"var rows = 0, seen = '';";
  report.grid.Recordset->PageProcessRecordScript = u"rows++";
  auto& group = report.AddGroup(u"City", u"g");
  group.Header->GroupKeepTogether = zrgktsAll;
  group.Footer->FormatScript = u"seen += rows; rows = 0";
  AddMemo(*report.report->InsertReportFooter(), u"").GetDisplayTextScript =
      u"Sender.DisplayText = 'seen ' + seen";
  // Counting gives 2 for the first group, 0 for the second when asked ahead, and 1 below its row.
  // Drawing gives 2 and 1.
  EXPECT_THAT(report.Pages("a 1, a 2, b 3"), testing::HasSubstr("seen 20121\n"));
}

// Counted pages have more headers than those that are drawn, for a header that is kept with its
// first row asks for that ahead. Each row must be drawn all the same.
TEST(Handlers, ThatHideWhatTheyHaveSeenHearOfEachRowOnceInDrawing) {
  GridReport report;
  report.report->GlobalScript = u"var last = '';";
  report.grid.ColumnTitle->Visible = 0;
  // Asked again for the same row, the handler would find that row's city in last and hide the row.
  // Counting leaves "i" in last, which does not hide the first row of the drawing.
  report.grid.ColumnContent->FormatScript =
      u"var city = Report.FieldByName('City').AsString; Sender.Visible = city != last; last = city";
  auto& group = report.AddGroup(u"City", u"g");
  group.Header->GroupKeepTogether = zrgktsFirstDetail;
  group.Header->RepeatOnPage = 1;
  group.Footer->Visible = 0;
  report.AddText(*report.report->InsertReportHeader(), u"head");
  EXPECT_EQ(report.Pages("a 1, b 2, c 3, d 4, e 5, f 6, g 7, h 8, i 9"),
            "head | g | a 1 | g | b 2 | g | c 3 | g | d 4\n"
            "g | e 5 | g | f 6 | g | g 7 | g | h 8\n"
            "g | i 9\n");
}

// The cell may grow, so its text is measured too.
TEST(Handlers, OfAFieldThatAskForThePassAreAskedOnceInDrawing) {
  GridReport report;
  report.report->GlobalScript = u"var count = 0;";
  auto& cell = *report.grid.Columns->ItemAt(1)->ContentCell();
  cell.WordWrap() = 1;
  cell.SetCanGrow(1);
  // The count rises only in drawing, so one more question, such as for measuring the text, would
  // skip a number.
  report.grid.Recordset->FieldByName(u"City")->GetDisplayTextScript =
      u"if (!Report.FirstPass) ++count; Sender.DisplayText = 'row' + count";
  EXPECT_EQ(report.Pages("a 1, b 2, c 3"), "City Amount | row1 1 | row2 2 | row3 3\n");
}

// --- the next run ----------------------------------------------------------------------------

// What suits the last city, "c", would else be there for all from the start.
TEST(Handlers, LeaveNoSectionAndNoFormatToTheNextRun) {
  // isLast holds for the city c alone, so only the third group differs: its row, its header or its
  // footer is missing, or its amount reads 3.00.
  const struct {
    CZRSection& (*section)(CZRDetailGrid& grid);
    std::u16string script;
    std::string_view pages;
  } cases[] = {
      {[](CZRDetailGrid& grid) -> CZRSection& { return *grid.ColumnContent; },
       u"Sender.Visible = !isLast", "g | a 1 | =1 | g | b 2 | =2 | g | =3\n"},
      {[](CZRDetailGrid& grid) -> CZRSection& { return *grid.Groups->ItemAt(1)->Header; },
       u"Sender.Visible = !isLast", "g | a 1 | =1 | g | b 2 | =2 | c 3 | =3\n"},
      {[](CZRDetailGrid& grid) -> CZRSection& { return *grid.Groups->ItemAt(1)->Footer; },
       u"Sender.Height = isLast ? 0 : 0.25", "g | a 1 | =1 | g | b 2 | =2 | g | c 3\n"},
      {[](CZRDetailGrid& grid) -> CZRSection& { return *grid.ColumnContent; },
       u"Report.FieldByName('Amount').Format = isLast ? '0.00' : ''",
       "g | a 1 | =1 | g | b 2 | =2 | g | c 3.00 | =3\n"},
  };
  for (const auto& [findSection, script, pages] : cases) {
    // The same handler is tried as the section's own script and as an event function in a script
    // engine outside the report.
    for (const bool isOfHost : {false, true}) {
      SCOPED_TRACE(platform::ToUtf8(script) + (isOfHost ? " by the host" : ""));
      GridReport sales;
      sales.grid.ColumnTitle->Visible = 0;
      auto& group = *sales.grid.Groups->Add();
      group.ByFields = u"City";
      GridReport::AddText(*group.Header, u"g");
      AddMemo(*group.Footer, u"=[#Sum(Amount)#]");
      CZRSection& section = findSection(sales.grid);
      // The host's function hears of other sections too, so the tag picks out the one under test.
      section.Tag = u"changed";
      const std::u16string handler =
          u"if (Sender.Tag == 'changed') {"
          u"var isLast = Report.FieldByName('City').AsString == 'c'; " +
          script + u"}";
      // Declared outside the condition, so that the engine with its connected function lasts
      // through all runs.
      platform::ScriptEngine host;
      if (isOfHost) {
        host.AddItem(u"Report", sales.report->Dispatch());
        ASSERT_FALSE(host.Run(u"function onSectionFormat(Sender) {" + handler + u"}"));
        ASSERT_EQ(host.ConnectEvents(sales.report->Dispatch(), u"on"), S_OK);
      } else {
        section.FormatScript = handler;
      }
      // Taken before the first run, since a change that stays behind may show in the saved
      // definition even where the pages look right.
      const auto saved = sales.report->SaveToStr();
      for (int run = 0; run < 3; ++run) EXPECT_EQ(sales.Pages("a 1, b 2, c 3"), pages);
      EXPECT_TRUE(sales.report->SaveToStr() == saved);
    }
  }
}

// Hosts read results from the controls, and some set the report up once.
TEST(Handlers, LeaveAllElseToTheNextRunAndToTheHost) {
  GridReport sales;
  auto& last = AddMemo(*sales.report->InsertReportFooter(), u"");
  last.Name = u"last";
  // The row's handler changes a control of another section. This change is kept: after each run
  // the text is that of the last row, and the host can read it.
  sales.grid.ColumnContent->FormatScript =
      u"Report.ControlByName('last').AsMemoBox.Text = 'to ' + Report.FieldByName('City').AsString";
  const auto events = EventLog::Connect(*sales.report, _IZorbelReportEvents::info);
  // The lambda is mutable so that it can clear its own isFirst. It hides the titles in the first
  // run only, and the second must still come without them.
  events->On["Initialize"] = [&, isFirst = true]() mutable {
    if (std::exchange(isFirst, false)) sales.grid.ColumnTitle->Visible = 0;
  };
  for (int run = 0; run < 2; ++run) {
    sales.report->LoadDataFromXML(u"a,1\nb,2");
    EXPECT_EQ(RunToTexts(*sales.report), "a 1 b 2 to b\n");
  }
  EXPECT_EQ(last.Text, u"to b");
}

}  // namespace
}  // namespace testing_support
