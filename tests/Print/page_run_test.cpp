// Runs that handlers disturb, and runs of absurd reports.
#include <gmock/gmock.h>

#include "Print/generated_pages.h"
#include "platform/script/engine.h"
#include "support/recorded_messages.h"

namespace {

using namespace ZRDefine;
using testing_support::GeneratedPages;

// Two passes over the columns, with everything that raises events on the way.
constexpr std::u16string_view kTemplate =
    uR"({
"Version":"6.8.0.0", "Unit":"Inch", "Font":{"Name":"Liberation Sans", "Size":90000, "Weight":400},
"Printer":{"Size":256, "Width":2.5, "Height":2.5,
  "LeftMargin":0.25, "TopMargin":0.25, "RightMargin":0.25, "BottomMargin":0.25},
"DetailGrid":{"PrintAdaptMethod":"ToNewPageEx", "PrintAdaptTryToOnePage":false,
  "Recordset":{"Field":[{"Name":"City"}, {"Name":"Note"}]},
  "Column":[{"Name":"City", "Width":0.75}, {"Name":"Note", "Width":1}, {"Name":"More", "Width":1}],
  "ColumnContent":{"Height":0.25, "KeepTogether":false, "ColumnContentCell":[
    {"Column":"City", "DataField":"City"},
    {"Column":"Note", "DataField":"Note", "WordWrap":true, "TextAlign":"TopLeft", "CanGrow":true},
    {"Column":"More", "DataField":"City"}]},
  "ColumnTitle":{"Height":0.25, "RepeatStyle":"OnPage", "ColumnTitleCell":[
    {"GroupTitle":false, "Column":"City", "Text":"City"},
    {"GroupTitle":false, "Column":"Note", "Text":"Note"},
    {"GroupTitle":false, "Column":"More", "Text":"More"}]},
  "Group":[
    {"ByFields":"City", "GroupHeader":{"Height":0.25, "OccupyColumn":true, "OccupiedColumns":"City",
                                       "SameAsColumn":true, "VAlign":"Bottom"},
     "GroupFooter":{"Height":0.125, "Control":[{"Type":"SummaryBox", "SummaryFun":"Count",
                                                "AlignColumn":"Note", "Height":0.125}]}},
    {"PageGroup":true, "GroupHeader":{"Visible":false}, "GroupFooter":{"Height":0.125}}]},
"PageFooter":{"Height":0.25, "Control":[
  {"Type":"MemoBox", "Width":2, "Height":0.25, "Text":"[#SystemVar(PageNumber)#]"}]},
"ReportHeader":[{"Name":"Title", "Height":0.25, "BookmarkText":"[#City#]", "Control":[
  {"Type":"MemoBox", "Name":"a", "FlowTo":"b", "Width":1, "Height":0.25, "WordWrap":true,
   "ShrinkFontToFit":true, "Text":"A title that is much too long for its two boxes"},
  {"Type":"MemoBox", "Name":"b", "Left":1, "Width":0.5, "Height":0.25, "WordWrap":true}]}],
"ReportFooter":[{"Name":"Sum", "Height":0.125, "RepeatOnPage":true},
  {"Height":0.25, "PrintAtBottom":true, "BookmarkText":"End"}],
"Control":[{"Type":"StaticBox", "Width":1, "Height":0.25, "CustomDraw":true}]
})";

// The cities come in three runs, two rows of Oslo, two of Rome and one of Bari. The second note
// has nine lines, in a cell that may grow and a row that need not be kept together.
constexpr std::u16string_view kRecords =
    uR"({"sales":[
{"City":"Oslo", "Note":"One"}, {"City":"Oslo", "Note":"1\n2\n3\n4\n5\n6\n7\n8\n9"},
{"City":"Rome", "Note":"Two"}, {"City":"Rome", "Note":"Three"}, {"City":"Bari", "Note":"Four"}]})";

// The host does its deed in some of the times that it hears of an event.
constexpr std::u16string_view kHost =
    uR"(
var event, deed, due, heard = 0, done = 0, succeeded = 0;
['GeneratePagesBegin', 'GeneratePagesEnd', 'PageStart', 'PageEnd', 'SectionFormat',
 'PageProcessRecord', 'TextBoxGetDisplayText', 'FieldGetDisplayText', 'ControlCustomDraw'
].forEach(function (name) {
  this['on' + name] = function (sender) {
    if (name != event || !due(++heard, report.FirstPass)) return;
    ++done;
    try { deed(sender, report.DetailGrid); ++succeeded; } catch (refused) {}
  };
});)";

struct PageRun : testing::Test {
  RecordedMessages messages;
  platform::ComPtr<CZRReport> report = CZRReport::Create();
  platform::ScriptEngine host;

  PageRun() {
    host.AddItem(u"report", report->Dispatch());
    // Run() gives something that tests as true when a script throws, so an expected false means
    // that the script went through. The handlers get the prefix that ConnectEvents is given below.
    EXPECT_FALSE(host.Run(kHost));
    EXPECT_EQ(host.ConnectEvents(report->Dispatch(), u"on"), S_OK);
    Load();
  }
  void Load() { EXPECT_TRUE(report->LoadFromStr(kTemplate)); }

  // Arms the host: deed runs at the hearings of event for which the expression due is true. In
  // due, n counts the hearings of that event since this call, counts is the report's FirstPass,
  // and done is the number of deeds begun. succeeded is left alone, so that it adds up over
  // several calls.
  void Let(const std::string& event, const std::string& due, const std::string& deed) {
    EXPECT_FALSE(host.Run(platform::FromUtf8(
        "heard = done = 0; event = '" + event + "';" + "due = function (n, counts) { return " +
        due + "; }; deed = function (sender, grid) {" + deed + "};")));
  }

  // Everything on the pages; empty when the run fails.
  std::string Run() {
    messages.texts.clear();
    EXPECT_TRUE(report->LoadDataFromXML(kRecords));
    auto data = report->GenerateData();
    EXPECT_TRUE(data);
    // The pages are made while data is open, so End() comes after them. The report must then be
    // idle again whether or not the run succeeded.
    const GeneratedPages pages(*report);
    data.End();
    EXPECT_FALSE(report->Running());
    EXPECT_EQ(report->DisplayMode(), zrrdmIdle);
    EXPECT_EQ(pages.done, pages.Count() > 0);
    EXPECT_TRUE(pages.done || !messages.texts.empty());
    std::string calls;
    // Each page closes with a form feed, so counting these gives the number of pages, even where a
    // page has no calls.
    for (std::size_t page = 0; page < pages.Count(); ++page) calls += pages.Calls(page) + '\f';
    return calls;
  }

  // Tries deed in nine events at four moments each, 36 runs: at the first or third hearing, at the
  // first one outside the first pass, or, outside that pass, at each hearing whose number divides
  // by three. The deed may make a run fail; check looks at what is left afterwards.
  void TryEverywhere(const std::string& deed, const std::function<void()>& check) {
    for (const char* event : {"GeneratePagesBegin", "GeneratePagesEnd", "PageStart", "PageEnd",
                              "SectionFormat", "PageProcessRecord", "TextBoxGetDisplayText",
                              "FieldGetDisplayText", "ControlCustomDraw"}) {
      for (const char* due : {"n == 1", "n == 3", "!counts && !done", "!counts && n % 3 == 0"}) {
        SCOPED_TRACE(deed + " in " + event + " when " + due);
        Let(event, due, deed);
        Run();
        // An event without a name matches none in the host, so whatever check runs next is
        // undisturbed.
        Let("", "false", "");
        check();
      }
    }
    // The host swallows what a deed throws. Unless the deed went through at least once in the 36
    // runs, the loop has shown nothing. The script then clears the count for the next deed.
    EXPECT_FALSE(host.Run(u"if (!succeeded) throw 'never'; succeeded = 0")) << deed;
  }
};

TEST_F(PageRun, LeavesTheDefinitionAsItWasHoweverItEnds) {
  const auto definition = report->SaveToStr();
  const std::string pages = Run();
  ASSERT_THAT(messages.texts, testing::IsEmpty());
  for (const char* deed : {
           "report.ExportDirect(5, '/dev/null/none', false, false)",
           "if (report.DisplayMode == 2) report.Clear()",
           "report.CancelLoadData(); report.PrepareLoadData()",
           "grid.Recordset.Last(); grid.Recordset.Next()", "grid.Recordset.Empty()",
           "report.LoadDataFromXML(JSON.stringify({sales: [{City: 'Kiel'}]}))",
           "report.ReportFooter('Sum').Height = 9",  // no room is left
       }) {
    // The deed that makes Sum 9 high changes the definition itself. The check therefore gives the
    // first footer, which is Sum, its 0.125 from the template back before it compares.
    TryEverywhere(deed, [&] {
      (*report->ReportFooters->begin())->Height = 0.125;
      EXPECT_TRUE(report->SaveToStr() == definition);
      EXPECT_TRUE(Run() == pages);
    });
  }
}

TEST_F(PageRun, OutlivesWhatHandlersRemoveOrChange) {
  const std::string pages = Run();
  for (const char* deed : {
           "report.DeleteDetailGrid()",
           "report.DeletePageFooter(); report.ReportHeaders.RemoveAll();"
           "report.ReportFooters.RemoveAll(); report.FloatControls.RemoveAll()",
           "sender.Parent.Controls.RemoveAll()",
           "grid.Columns.RemoveAll()",
           "grid.Groups.RemoveAll()",
           "grid.Groups.Add()",
           "grid.Columns.Item(2).ContentCell.FreeCell = true",
           "grid.ColumnContent.Visible = false",
           "grid.ColumnContent.Height = 1.25",
           "report.Unit = 1",
           "report.ContinuePrint = true; report.PageDivideCount = 3",
       }) {
    // These deeds change the definition on purpose, so the template is loaded again after each
    // run. Until all 36 are over, what counts are the checks inside Run().
    TryEverywhere(deed, [&] { Load(); });
    EXPECT_TRUE(Run() == pages) << deed;
  }
}

TEST_F(PageRun, EndsWithPagesOrAMessageWhateverTheLengths) {
  // Each entry is the start of a script that the loop completes with an equals sign and a value,
  // so an entry may set something else first, as the one with PageDivideCount does. The assignment
  // must go through even for NaN; only the run may refuse the value.
  for (const std::string length : {
           "report.DesignPaperWidth",
           "report.DesignPaperLength",
           "report.DesignTopMargin",
           "report.DesignLeftMargin",
           "report.ReportFooter('Sum').Height",
           "report.PageFooter.Height",
           "report.PageDivideCount = 2; report.PageDivideSpacing",
           "report.ControlByName('a').Top",
           "report.ControlByName('a').Height",
           "report.ControlByName('b').Width",
       }) {
    for (const char* value : {"0", "-1", "1e300", "-1e300", "NaN"}) {
      SCOPED_TRACE(length + " = " + value);
      Load();
      ASSERT_FALSE(host.Run(platform::FromUtf8(length + " = " + value)));
      Run();
    }
  }
  // With a spacing of 1000 inches, 1000 or INT32_MAX parts have no room and the run gives no
  // pages. INT32_MIN and 0 must still give some.
  for (const std::int32_t count : {INT32_MIN, 0, 1000, INT32_MAX}) {
    Load();
    report->PageDivideCount = count;
    report->PageDivideSpacing = 1000;
    EXPECT_EQ(Run().empty(), count > 0);
  }
}

TEST_F(PageRun, KeepsThePagesThatOnlyADrawingPassMakes) {
  const auto count = [](const std::string& pages) { return std::ranges::count(pages, '\f'); };
  const auto usual = count(Run());
  // The breaks come only outside the first pass, so drawing makes more pages than that pass could
  // count.
  Let("PageProcessRecord", "!counts", "report.ForceNewPage()");
  const std::string pages = Run();
  EXPECT_GT(count(pages), usual);
  // Calls() puts texts in quotes, so a note followed by a quote is the end of a text. 9 is the
  // last line of the long note, which must not get lost at the added breaks.
  for (const char* note : {"One", "9", "Two", "Three", "Four"}) {
    EXPECT_THAT(pages, testing::HasSubstr(note + std::string("\"")));
  }
}

TEST_F(PageRun, BreaksNoPageWhileItMeasuresOrDraws) {
  const std::string pages = Run();
  for (const char* event : {"TextBoxGetDisplayText", "ControlCustomDraw", "PageStart", "PageEnd"}) {
    Let(event, "true", "report.ForceNewPage()");
    EXPECT_TRUE(Run() == pages) << event;
  }
}

TEST_F(PageRun, FailsWhenTheBreakOfAHandlerFails) {
  // Sum is 9 inches high, on paper of 2.5, while the handler breaks the page. Where the call
  // returns, the old height is back before the run goes on, so that the break alone can be what
  // fails.
  Let("PageProcessRecord", "!counts && !done",
      "var sum = report.ReportFooter('Sum'); sum.Height = 9; report.ForceNewPage();"
      "sum.Height = 0.125");
  EXPECT_EQ(Run(), "");
  ASSERT_EQ(messages.texts.size(), 2u);
  EXPECT_TRUE(messages.texts[0].starts_with(u"打印页面尺寸太小"));
}

TEST_F(PageRun, TellsWhyItFails) {
  Let("GeneratePagesBegin", "true", "grid.Groups.RemoveAll()");
  EXPECT_EQ(Run(), "");
  ASSERT_EQ(messages.texts.size(), 2u);
  EXPECT_NE(messages.texts[0].find(u"：a group was removed"), std::u16string::npos);
}

TEST_F(PageRun, MirrorsCutsAndMarksPagesByWhereTheyStandInTheEnd) {
  report->MirrorMargins = report->ContinuePrint = 1;
  report->SetDesignRightMargin(0.125);
  report->LoadDataFromXML(kRecords);
  auto data = report->GenerateData();
  ASSERT_TRUE(data);
  const GeneratedPages pages(*report);
  data.End();
  const std::size_t count = pages.Count();
  ASSERT_GE(count, 4u);
  for (std::size_t i = 0; i < count; ++i) {
    // The left margin of 0.25 inch is 24 pixels and the right one of 0.125 is 12. The text begins
    // 2 pixels further in, at 26 on odd pages and at 14 on even ones, where the margins have
    // changed sides.
    const auto footer = '"' + std::to_string(i + 1) + (i % 2 ? "\" 14 " : "\" 26 ");
    EXPECT_THAT(pages.Calls(i), testing::HasSubstr(footer));
    EXPECT_EQ(pages.set->Pages[i].Setup.PageHeight == 240, i + 1 < count);
  }
  const auto& marks = pages.set->Bookmarks;
  // One mark is from the title on the first page, the other from the footer with End, which must
  // be on the last page however many there are.
  ASSERT_EQ(marks.size(), 2u);
  EXPECT_EQ(marks[0].Page, 1);
  EXPECT_EQ(marks[1].Page, static_cast<std::int32_t>(count));
}

TEST_F(PageRun, TellsItsPageCountAfterwards) {
  Let("GeneratePagesEnd", "true", "report.Tag = report.SystemVarValue(2)");
  const auto count = std::ranges::count(Run(), '\f');
  EXPECT_EQ(platform::ToUtf8(report->Tag), std::to_string(count));
}

}  // namespace
