/*
 * Raises report events and checks what report scripts and a connected host make of them. Both
 * write into the report's tag, so reading the tag shows who ran, in which order and with which
 * argument. The first tests cover the order of handlers, an event that causes itself and the state
 * left behind by custom drawing. The later ones cover the script engine: how long globals live,
 * what scripts can reach, and how an error is reported once for each run with the element and line
 * it came from. Recorded messages stand for what a user would be shown.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <functional>

#include "define/Control/CZRStaticBox.h"
#include "define/Report/CZRReport.h"
#include "platform/script/engine.h"
#include "support/recorded_messages.h"
#include "support/trace_device.h"

namespace ZRDefine {
namespace {

using platform::ComPtr;
using testing::ElementsAre;
using testing::IsEmpty;

// Looks for a part of the message, so the tests depend on the name and line in it but not on the
// full wording.
MATCHER_P(Says, text, "") { return arg.find(text) != arg.npos; }

// Scripts and the host write what they see into the report's tag.
struct RaisedEvents : testing::Test {
  // Declared before the report, so it exists before the report is made and is destroyed after it.
  RecordedMessages messages;
  ComPtr<CZRReport> report = CZRReport::Create();
  platform::ScriptEngine host;

  RaisedEvents() { host.AddItem(u"report", report->Dispatch()); }
  // Connects the function named "on" plus the event name to each event of the report. The
  // functions have to run first, because they must exist when the events are connected. A failed
  // ASSERT here leaves just this helper, and the calling test goes on.
  void Handle(std::u16string_view functions) {
    ASSERT_FALSE(host.Run(functions));
    ASSERT_EQ(host.ConnectEvents(report->Dispatch(), u"on"), S_OK);
  }
  // Empties the tag while reading it, so each call returns what was written since the last one.
  std::u16string Seen() { return std::exchange(report->Tag, {}).str(); }
};

TEST_F(RaisedEvents, ScriptsAndHostsHandleThemInTheirOrder) {
  // Each name in the list gets a handler that writes the Name of its argument, else the argument
  // itself, else nothing. A group thus gives (Cities), a page number (3), and an event without an
  // argument ().
  Handle(
      u"['Initialize', 'FetchRecord', 'BeforePostRecord', 'BeforeSort', 'ProcessBegin',"
      u" 'ProcessEnd', 'GroupBegin', 'GroupEnd', 'ProcessRecord', 'GeneratePagesBegin',"
      u" 'GeneratePagesEnd', 'PageProcessRecord', 'PageStart', 'PageEnd', 'SectionFormat',"
      u" 'FieldGetDisplayText', 'TextBoxGetDisplayText', 'ChartRequestData', 'PrintBegin',"
      u" 'PrintEnd', 'PrintPage', 'PrintAborted', 'ExportBegin', 'ExportEnd', 'ShowPreviewWnd'"
      u"].forEach(function (name) {"
      u"  this['on' + name] = function (argument) {"
      u"    report.Tag += 'host ' + name + '(' + (argument && argument.Name || argument || '')"
      u"        + ') ';"
      u"  };"
      u"});");
  CZRDetailGrid& grid = *report->InsertDetailGrid();
  CZRRecordset& records = *grid.Recordset;
  CZRField& field = *records.AddField(u"City", zrftString);
  CZRGroup& group = *grid.Groups->Add();
  group.Name = u"Cities";
  CZRSection& section = *report->InsertPageHeader();
  section.Name = u"Top";
  const auto box = ComPtr<CZRControl>(section.Controls->Add(zrctStaticBox));
  CZRTextBox& text = dynamic_cast<CZRTextBox&>(*box);
  text.Name = u"Title";
  // This record set belongs to a chart, not to the grid. Its events run their scripts, but the
  // host is not told of them, as the rows that use it show.
  const auto others = CZRRecordset::Create(RecordsetOwner::Chart, report.get());
  CZRField& other = *others->AddField(u"Other", zrftString);

  CZRReport& r = *report;
  // Script and host usually run in this order; FetchRecord, PrintEnd and PrintPage call the host
  // first. FetchRecord leaves the host out when its flag is false. The script pointer is null
  // where the test sets no script, as with ChartRequestData.
  const struct {
    std::function<void()> raise;
    platform::Text* script;
    std::u16string_view seen;
  } cases[] = {
      {[&] { r.RaiseInitialize(); }, &r.InitializeScript, u"script host Initialize() "},
      {[&] { r.RaiseFetchRecord(records, true); }, &records.FetchRecordScript,
       u"host FetchRecord() script "},
      {[&] { r.RaiseFetchRecord(records, false); }, &records.FetchRecordScript, u"script "},
      {[&] { r.RaiseBeforePostRecord(records); }, &records.BeforePostRecordScript,
       u"script host BeforePostRecord() "},
      {[&] { r.RaiseBeforePostRecord(*others); }, &others->BeforePostRecordScript, u"script "},
      {[&] { r.RaiseBeforeSort(u"City", records); }, &r.BeforeSortScript,
       u"script host BeforeSort(City) "},
      {[&] { r.RaiseBeforeSort(u"City", *others); }, &r.BeforeSortScript, u"script "},
      {[&] { r.RaiseProcessBegin(); }, &r.ProcessBeginScript, u"script host ProcessBegin() "},
      {[&] { r.RaiseProcessEnd(); }, &r.ProcessEndScript, u"script host ProcessEnd() "},
      {[&] { r.RaiseGroupBegin(group); }, &group.GroupBeginScript,
       u"script Cities host GroupBegin(Cities) "},
      {[&] { r.RaiseGroupEnd(group); }, &group.GroupEndScript,
       u"script Cities host GroupEnd(Cities) "},
      {[&] { r.RaiseProcessRecord(records); }, &records.ProcessRecordScript,
       u"script host ProcessRecord() "},
      {[&] { r.RaiseGeneratePagesBegin(); }, &r.GeneratePagesBeginScript,
       u"script host GeneratePagesBegin() "},
      {[&] { r.RaiseGeneratePagesEnd(); }, &r.GeneratePagesEndScript,
       u"script host GeneratePagesEnd() "},
      {[&] { r.RaisePageProcessRecord(records); }, &records.PageProcessRecordScript,
       u"script host PageProcessRecord() "},
      {[&] { r.RaisePageStart(); }, &r.PageStartScript, u"script host PageStart() "},
      {[&] { r.RaisePageEnd(); }, &r.PageEndScript, u"script host PageEnd() "},
      {[&] { r.RaiseSectionFormat(section); }, &section.FormatScript,
       u"script Top host SectionFormat(Top) "},
      {[&] { r.RaiseFieldGetDisplayText(field); }, &field.GetDisplayTextScript,
       u"script City host FieldGetDisplayText(City) "},
      {[&] { r.RaiseFieldGetDisplayText(other); }, &other.GetDisplayTextScript, u"script Other "},
      {[&] { r.RaiseTextBoxGetDisplayText(text); }, &text.GetDisplayTextScript,
       u"script Title host TextBoxGetDisplayText(Title) "},
      {[&] { r.RaiseChartRequestData(text); }, nullptr, u"host ChartRequestData(Title) "},
      {[&] { r.RaisePrintBegin(); }, &r.PrintBeginScript, u"script host PrintBegin() "},
      {[&] { r.RaisePrintEnd(); }, &r.PrintEndScript, u"host PrintEnd() script "},
      {[&] { r.RaisePrintPage(3); }, &r.PrintPageScript, u"host PrintPage(3) script "},
      {[&] { r.AbortPrint(); }, nullptr, u"host PrintAborted() "},
      {[&] { r.RaiseExportBegin(text); }, &r.ExportBeginScript,
       u"script Title host ExportBegin(Title) "},
      {[&] { r.RaiseExportEnd(text); }, &r.ExportEndScript, u"script Title host ExportEnd(Title) "},
      {[&] { r.RaiseShowPreviewWnd(text); }, &r.ShowPreviewWndScript,
       u"script Title host ShowPreviewWnd(Title) "},
  };
  for (const auto& [raise, script, seen] : cases) {
    // The script is stored just before its event is raised. It tests Sender with typeof because
    // some events have none, and reading an undeclared name would be an error. Senders without a
    // Name, such as record sets, add nothing.
    if (script) {
      *script =
          u"Report.Tag += 'script ';"
          u"if (typeof Sender != 'undefined' && 'Name' in Sender)"
          u"  Report.Tag += Sender.Name + ' ';";
    }
    raise();
    EXPECT_EQ(Seen(), seen);
    // FiringReport is set during an event only and must be cleared after each one.
    EXPECT_EQ(r.FiringReport(), nullptr);
  }
  EXPECT_TRUE(r.Run.abortPrint);
  grid.Groups->RemoveAll();
  // With the grid entered as the generated one and its groups removed, the call that wrote both
  // script and host above must reach neither, though the script is still set.
  r.GeneratedGrid = &grid;
  r.RaiseBeforePostRecord(records);
  EXPECT_EQ(Seen(), u"");
  EXPECT_THAT(messages.texts, IsEmpty());
}

TEST_F(RaisedEvents, ThoseThatCauseThemselvesComeToAnEnd) {
  CZRRecordset& records = *report->InsertDetailGrid()->Recordset;
  records.AddField(u"City", zrftString);
  // The script posts the same record set whose posting it is called from. Without a guard against
  // nesting this would never return; expected are a single record and no message.
  records.BeforePostRecordScript = u"Sender.Post()";
  records.PrepareData();
  records.Append();
  records.Post();
  EXPECT_EQ(records.RecordCount(), 1);
  EXPECT_THAT(messages.texts, IsEmpty());
}

// The script selects a pen and throws, and the host restores the font three times and leaves a
// clip rectangle behind. Draw has to balance this: the font is deselected once, and clip and pen
// are released at the end.
TEST_F(RaisedEvents, PaintingLeavesNothingSelected) {
  Handle(
      u"function onControlCustomDraw(box, graphics) {"
      u"  for (var i = 0; i < 3; ++i) graphics.RestoreFont();"
      u"  graphics.PushClipRect(0, 0, 1, 1);"
      u"}");
  const ComPtr<CZRControl> box(report->FloatControls->Add(zrctStaticBox));
  box->CustomDraw = 1;
  box->CustomDrawScript = u"Report.Graphics.SelectPen(2, 255, 0); throw 1;";
  testing_support::TraceDevice device;
  // Graphics coordinates start at the corner of the box, so the rectangle 0, 0, 1, 1 arrives as
  // 10, 20, 11, 21. The pen colour 255 arrives as #FF0000, red being the lowest byte.
  box->Draw(device, {10, 20, 30, 40});
  EXPECT_EQ(device.Calls(),
            "SelectFont \"宋体\" 10.5\n"
            "SelectPen 2 #FF0000\n"
            "DeselectFont\n"
            "PushClipRect 10 20 11 21\n"
            "PopClipRect\n"
            "DeselectPen\n");
  // The one message belongs to the script's throw, which does not keep the host from drawing.
  EXPECT_EQ(messages.texts.size(), 1u);
}

// --- scripts ---------------------------------------------------------------------------------

TEST_F(RaisedEvents, ScriptsOfARunShareTheirGlobals) {
  report->GlobalScript = u"var count = 0;\nfunction add(text) { Tag += text + ++count; }";
  // The script ends in a line comment without a line break. Code joined directly behind it would
  // become part of the comment.
  report->PageStartScript = u"add('start'); // the end";
  report->PageEndScript = u"add('end')";
  report->RaisePageStart();
  report->PageStartScript = u"add('changed')";  // for the next run
  report->RaisePageEnd();
  report->RaisePageStart();
  // The counter runs on across both events, and the third entry is still start, not changed: a
  // script set during the run is not read until CloseScripts. After that the globals begin anew,
  // hence changed1.
  EXPECT_EQ(Seen(), u"start1end2start3");
  report->CloseScripts();
  report->RaisePageStart();
  EXPECT_EQ(Seen(), u"changed1");
}

TEST_F(RaisedEvents, ScriptsMayEndTheirEngineAndTheirReport) {
  // Clear() is called from inside the script that the report is running. The script must still
  // come to its end and be able to set the tag afterwards.
  report->PageStartScript = u"Report.Clear(); Report.Tag = 'cleared';";
  report->RaisePageStart();
  EXPECT_EQ(Seen(), u"cleared");

  // The global kept makes the report's own engine refer back to the report. That circle must not
  // keep it alive: once the host's item and the fixture's reference are gone, the weak pointer has
  // to be empty.
  const platform::WeakPtr<CZRReport> life(report);
  report->PageStartScript = u"kept = Report; kept.Tag = '' + (Report.FiringReport === kept);";
  report->RaisePageStart();
  EXPECT_EQ(Seen(), u"true");
  host.AddItem(u"report", nullptr);
  report.reset();
  EXPECT_FALSE(life);
}

TEST_F(RaisedEvents, ScriptsReachNothingButTheObjectModel) {
  // Asks for names without calling them. ActiveXObject is undefined, two names that exist in no
  // script-visible form are not found, and SaveToFile shows that the question itself works.
  report->PageStartScript =
      u"Report.Tag = [typeof ActiveXObject, '_ObjSave' in Report, 'LoadFromMemory' in Report,"
      u"              'SaveToFile' in Report].join()";
  report->RaisePageStart();
  EXPECT_EQ(Seen(), u"undefined,false,false,true");
}

TEST_F(RaisedEvents, EachRunShowsOneScriptError) {
  report->PageStartScript = u"var a;\nReport.NoSuchMember();";
  report->PageEndScript = u"{";
  Handle(u"function onPageStart() { report.Tag = 'host'; }");
  // The first event fails in its second line and uses up the one message of the run. The second
  // script cannot even be parsed, yet it adds no message. The host still gets its event after the
  // failed script.
  report->RaisePageStart();
  report->RaisePageEnd();
  EXPECT_EQ(Seen(), u"host");
  EXPECT_THAT(messages.texts, ElementsAre(Says(u"\"PageStartScript\" 在第 2 行")));

  const auto child = CZRReport::Create();
  // A child report counts as part of its parent's run, whose error has already been shown, so its
  // own stays silent. Without a parent it shows the error.
  child->ParentReport = report;
  child->PageStartScript = u"throw 1";
  child->RaisePageStart();
  EXPECT_EQ(messages.texts.size(), 1u);
  child->ParentReport = {};
  child->RaisePageStart();
  EXPECT_EQ(messages.texts.size(), 2u);

  const struct {
    std::u16string_view global, event, message;
  } cases[] = {
      {u"", u"\nvar", u"\"PageStartScript\" 在第 2 行"},
      {u"\n\nfail()", u"", u"\"GlobalScript\" 在第 3 行"},
      {u"function f() {\n  fail();\n}", u"f()", u"\"GlobalScript\" 在第 2 行"},
  };
  for (const auto& [global, event, message] : cases) {
    messages.texts.clear();
    // A new generation lets an error be shown again, and CloseScripts makes the changed texts take
    // effect. The event is raised twice to prove that the second failure stays silent.
    ++report->Run.generation;
    report->GlobalScript = global;
    report->PageStartScript = std::u16string(event) + u";";
    report->CloseScripts();
    report->RaisePageStart();
    report->RaisePageStart();
    EXPECT_THAT(messages.texts, ElementsAre(Says(message)));
  }
}

TEST_F(RaisedEvents, AScriptErrorNamesTheElement) {
  CZRDetailGrid& grid = *report->InsertDetailGrid();
  CZRField& field = *grid.Recordset->AddField(u"City", zrftString);
  CZRColumn& column = *grid.AddColumn(u"Town", u"", u"City", 1);
  CZRGroup& group = *grid.Groups->Add();
  group.ByFields = u"City";
  CZRSection& header = *report->InsertPageHeader();
  // Returns the first control, as items count from 1. The cast to a reference throws if that
  // control is no text box.
  const auto textIn = [](CZRControls& controls) -> CZRTextBox& {
    return dynamic_cast<CZRTextBox&>(*controls.ItemAt(1));
  };
  header.Controls->Add(zrctMemoBox);
  CZRTextBox &inCell = *column.ContentCell()->TextBox(), &unnamed = textIn(*header.Controls);
  const auto named = ComPtr<CZRControl>(header.Controls->Add(zrctStaticBox));
  named->Name = u"Total";
  CZRTextBox& total = dynamic_cast<CZRTextBox&>(*named);
  CZRReport& r = *report;
  // An element's own name comes first. Without one, a control or section gives its type, a content
  // cell its column, here Town, and a group its ByFields, here City. A group's footer puts the
  // group before its own type, giving City.GroupFooter.
  const struct {
    std::function<void()> raise;
    platform::Text* script;
    std::u16string_view name;
  } cases[] = {
      {[&] { r.RaiseTextBoxGetDisplayText(total); }, &total.GetDisplayTextScript, u"Total."},
      {[&] { r.RaiseTextBoxGetDisplayText(unnamed); }, &unnamed.GetDisplayTextScript, u"MemoBox."},
      {[&] { r.RaiseTextBoxGetDisplayText(inCell); }, &inCell.GetDisplayTextScript, u"Town."},
      {[&] { r.RaiseFieldGetDisplayText(field); }, &field.GetDisplayTextScript, u"City."},
      {[&] { r.RaiseGroupBegin(group); }, &group.GroupBeginScript, u"City."},
      {[&] { r.RaiseSectionFormat(*group.Footer); }, &group.Footer->FormatScript,
       u"City.GroupFooter."},
      {[&] { r.RaiseSectionFormat(*grid.ColumnContent); }, &grid.ColumnContent->FormatScript,
       u"ColumnContent."},
      {[&] { r.RaiseSectionFormat(header); }, &header.FormatScript, u"PageHeader."},
  };
  for (const auto& [raise, script, name] : cases) {
    messages.texts.clear();
    // Each case needs a generation of its own, or the first error would silence the others.
    ++report->Run.generation;
    *script = u"fail()";
    raise();
    EXPECT_THAT(messages.texts, ElementsAre(Says(u"\"" + std::u16string(name))));
  }
}

TEST_F(RaisedEvents, AnUnknownLanguageHasNoEngine) {
  // The value 3 stands for no known language, so a single message says that no engine could be
  // created.
  report->ScriptType = static_cast<ZRScriptType>(3);
  report->PageStartScript = u"Report.Tag = \"a\"";
  report->RaisePageStart();
  EXPECT_THAT(messages.texts, ElementsAre(u"不能创建报表脚本引擎，任务已经中止。"));
}

}  // namespace
}  // namespace ZRDefine
