/*
 * Checks how ScriptEngine lets scripts use COM objects: reading, calling and assigning members,
 * errors with their lines, events, and lifetimes. Parameter, Parameters and Chart are small
 * objects that the scripts work on. ScriptTest gives an engine the objects list and out; scripts
 * write to out.AsString, and Result() returns that text or the error. What one script defines or
 * changes remains for the next in the same engine, and several tests build on this.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "platform/com/events.h"
#include "platform/com/shell.h"
#include "platform/script/engine.h"
#include "platform/text/encoding.h"
#include "shells/IZRChart.h"
#include "shells/IZRParameter.h"
#include "shells/IZRParameters.h"

namespace platform {
namespace {

// Members of IZRParameter that are absent here, such as Clear and Format, are what the tests for
// unimplemented members use. IsNull has no setter and so serves as a read-only member.
class Parameter : public Object {
 public:
  using Interface = IZRParameter;
  Text Name, AsString;
  Variant Value;
  double AsFloat = 1.5;
  DATE AsDateTime = 0;
  VARIANT_BOOL IsNull() const { return 0; }
  ZRLockType Lock{};
  void _ObjSave() {}
};

class Parameters : public Object {
 public:
  using Interface = IZRParameters;
  EventSource Events{*this, _IZorbelReportEvents::info};
  HRESULT QueryMore(const IID& id, void** result) { return Events.Query(id, result); }

  // Numbers count from 1, and one outside the list makes at() throw, 0 included, as it wraps to a
  // huge index. A string finds the first item of that name; no match, or another kind of index,
  // gives null.
  ComPtr<Parameter> Item(const VARIANT& index) {
    if (index.vt == VT_I4) return items.at(static_cast<std::size_t>(index.i4 - 1));
    for (const auto& item : items) {
      if (index.vt == VT_BSTR && item->Name == ViewOf(index.bstr)) return item;
    }
    return nullptr;
  }
  std::int32_t Count() const { return static_cast<std::int32_t>(items.size()); }
  ComPtr<Parameter> Add() {
    items.push_back(MakeObject<Parameter>());
    // Fired once the item is in the list, so the page number is the new count: after the two items
    // of Start() the next is page 3.
    Events.Fire(_IZorbelReportEvents::PrintPage, Count());
    return items.back();
  }
  void RemoveAll() { items.clear(); }

  std::vector<ComPtr<Parameter>> items;
};

class Chart : public Object {
 public:
  using Interface = IZRChart;
  double Value(std::int32_t series, std::int32_t group) const { return values[series][group]; }
  // A script cannot normally assign to a call; the engine turns chart.Value(0, 1) = 3 into a call
  // of this setter. Both indices must be 0 or 1.
  void SetValue(std::int32_t series, std::int32_t group, double value) {
    values[series][group] = value;
  }
  std::int32_t ValueCount(std::int32_t) const { return 2; }
  double values[2][2]{};
};

class ScriptTest : public testing::Test {
 protected:
  // The members below are initialized before this body runs, so Start() can use list and out.
  ScriptTest() { Start({}); }

  void Start(ScriptOptions options, bool lends = false) {
    engine = std::make_unique<ScriptEngine>(std::move(options));
    list->items.clear();
    for (const char16_t* name : {u"甲", u"乙"}) list->Add()->Name = name;
    engine->AddItem(u"list", list->Dispatch(), lends);
    engine->AddItem(u"out", out->Dispatch());
  }
  // The result of a script as text, or its error as "line: description".
  std::string Result(std::u16string_view script) {
    // Emptied first, so that a script which writes nothing gives an empty result and not the text
    // of an earlier one.
    out->AsString = u"";
    const auto error = engine->Run(script);
    return error ? std::to_string(error->line) + ": " + ToUtf8(error->description)
                 : ToUtf8(out->AsString);
  }

  ComPtr<Parameters> list = MakeObject<Parameters>();
  ComPtr<Parameter> out = MakeObject<Parameter>();
  // Declared last and so destroyed first, while the fixture still holds the objects it uses.
  std::unique_ptr<ScriptEngine> engine;
};

struct Case {
  std::u16string_view script;
  std::string_view wanted;
};

TEST_F(ScriptTest, ObjectsServeTheirMembers) {
  // True written to a text member arrives as -1, the COM value for true, and the comparisons below
  // expect that.
  const Case cases[] = {
      {u"out.AsString = list.Count", "2"},
      {u"OUT = out; OUT.asSTRING = LIST = list.item(2).name", "乙"},
      {u"out.AsString = list('甲').Name + list(2).Name", "甲乙"},
      {u"out.AsString = list(1) === list.Item(1)", "-1"},
      {u"var s = ''; for (var e = new Enumerator(list); !e.atEnd(); e.moveNext()) s += "
       u"e.item().Name;"
       u"out.AsString = s",
       "甲乙"},
      {u"with (list(1)) { AsFloat = 2; out.AsString = AsFloat + Name }", "2甲"},
      {u"var names = []; for (var n in list) names.push(n); out.AsString = names.join()",
       "Item,Count,Add,Remove,RemoveAll,IndexByName,ItemAt,ChangeItemOrder"},
      {u"out.AsString = typeof out._ObjSave + ('_objsave' in out) + ('lock' in out)",
       "undefinedfalsetrue"},
      {u"out.AsString = typeof ActiveXObject + typeof Duktape", "undefinedundefined"},
      {u"out.AsString = '😀'.length + '😀\\u0000'", std::string_view("2😀", 5)},
      // Values keep their kind on the way through an object.
      {u"out.Value = null; out.AsString = out.Value === null", "-1"},
      {u"out.Value = 1e10; out.AsString = out.Value === 1e10", "-1"},
      {u"out.Value = new Uint8Array([7, 8]); out.AsString = out.Value[1]", "8"},
      {u"out.Value = new Date(1850, 0, 2, 3, 4, 5); out.AsString = +out.Value == "
       u"+new Date(1850, 0, 2, 3, 4, 5)",
       "-1"},
      {u"out.Value = [1, 'b']; out.AsString = out.Value", "1,b"},
      {u"out.AsDateTime = new Date(1899, 11, 31, 12); out.AsString = out.AsDateTime.getHours()",
       "12"},
  };
  for (const auto& [script, wanted] : cases) EXPECT_EQ(Result(script), wanted) << ToUtf8(script);
  // A DATE counts days from midnight on 30 December 1899, so noon on the 31st, set by the last
  // case, is 1.5.
  EXPECT_EQ(out->AsDateTime, 1.5);
}

TEST_F(ScriptTest, FailuresNameMemberReasonAndLine) {
  const Case cases[] = {
      {u"\nout.Clear()", "2: IZRParameter.Clear is not implemented"},
      {u"out.Format = 'x'", "1: IZRParameter.Format is not implemented"},
      {u"out.AsFloat = 'x'", "1: IZRParameter.AsFloat: the value has the wrong type"},
      {u"out.IsNull = 1", "1: IZRParameter.IsNull cannot be set"},
      {u"\n\nout.Colour = 1", "3: IZRParameter has no member Colour"},
      {u"list.Add(1)", "1: IZRParameters.Add: wrong number of arguments"},
      {u"list.Add.call(out)", "1: Add is called on an object that lacks it"},
      {u"out.Value = {toString: function () { throw new Error('no text') }}", "1: Error: no text"},
      {u"\nvar a b", "2: SyntaxError: unterminated statement"},
      {u"\n\nnothing()", "3: ReferenceError: identifier 'nothing' undefined"},
      {u"\nnew Enumerator(null)", "2: TypeError: cannot read property 'Count' of null"},
      {u"throw 'plain'", "1: plain"},
      {u"try { out.Clear() } catch (e) { out.AsString = e.number + e.description }",
       "-2147467263IZRParameter.Clear is not implemented"},
  };
  for (const auto& [script, wanted] : cases) EXPECT_EQ(Result(script), wanted) << ToUtf8(script);
}

TEST_F(ScriptTest, LentMembersYieldToTheScriptsOwnNames) {
  Start({}, true);
  EXPECT_EQ(Result(u"out.AsString = count + Item(1).Name"), "2甲");
  EXPECT_EQ(Result(u"function Add() { return 'own' } var Count = 5; out.AsString = Count + Add()"),
            "5own");
  EXPECT_EQ(Result(u"out.AsString = Count"), "5");
  // The script's own Count does not match this spelling, so the assignment goes to the lent
  // member, which ignores case and has no setter.
  EXPECT_EQ(Result(u"\nCOUNT = 7"), "2: IZRParameters.Count cannot be set");
}

TEST_F(ScriptTest, EventsReachFunctionsByPrefix) {
  ASSERT_EQ(Result(u"function on_PrintPage(page) { out.AsString = 'page ' + page;"
                   u" if (page == 4) throw new Error('handler') }"),
            "");
  ASSERT_EQ(engine->ConnectEvents(list->Dispatch(), u"on_"), S_OK);
  EXPECT_TRUE(list->Events.Handled(_IZorbelReportEvents::PrintPage));
  EXPECT_FALSE(list->Events.Handled(_IZorbelReportEvents::PrintEnd));
  EXPECT_EQ(Result(u"list.Add()"), "page 3");
  EXPECT_EQ(Result(u"\nlist.Add(); out.AsString = 'not reached'"), "1: handler");
  engine->DisconnectEvents(list->Dispatch());
  EXPECT_EQ(Result(u"list.Add()"), "");
  EXPECT_EQ(engine->ConnectEvents(out->Dispatch(), u"on_"), CONNECT_E_NOCONNECTION);
}

TEST_F(ScriptTest, IndexedPropertiesAreAssigned) {
  const auto chart = MakeObject<Chart>();
  engine->AddItem(u"chart", chart->Dispatch());
  const Case cases[] = {
      {u"chart.Value(0, 1) = 3; out.AsString = chart.value(0, 1)", "3"},
      {u"chart . // a comment (\n value (chart.ValueCount(0) - 1, 0)\n = chart.Value(0, 1) + 1;"
       u"out.AsString = chart.Value(1, 0)",
       "4"},
      // What only looks like it stays as it is.
      {u"out.AsString = /[/'](.x(1) = )/.source + ' .Value(0) = ' + (chart.Value(0, 1) == 3)",
       "[\\/'](.x(1) = ) .Value(0) = true"},
      {u"\nchart.ValueCount(0) = 1", "2: IZRChart.ValueCount cannot be set"},
  };
  for (const auto& [script, wanted] : cases) EXPECT_EQ(Result(script), wanted) << ToUtf8(script);
}

TEST_F(ScriptTest, EndlessRecursionThroughEventsIsAnError) {
  ASSERT_EQ(Result(u"function on_PrintPage() { list.Add() }"), "");
  ASSERT_EQ(engine->ConnectEvents(list->Dispatch(), u"on_"), S_OK);
  // Add fires the event, whose handler calls Add again. The engine must end this before the native
  // stack runs out, and stay usable.
  EXPECT_THAT(Result(u"list.Add()"), testing::HasSubstr("RangeError"));
  EXPECT_EQ(Result(u"out.AsString = 'alive'"), "alive");
}

// Garbage in cycles is found by the collector at moments of its own.
TEST_F(ScriptTest, ObjectsInCyclesComeAndGo) {
  EXPECT_EQ(Result(u"for (var i = 0; i < 20000; ++i) {"
                   u"  var node = {item: list.Item(i % 2 + 1)}; node.self = node;"
                   u"  if (list.Item(1) !== list(1)) throw 'two objects for one';"
                   u"}"
                   u"out.AsString = 'done'"),
            "done");
}

TEST_F(ScriptTest, LetsGoOfObjectsWithTheirLastReference) {
  const auto locks = ModuleLockCount();
  EXPECT_EQ(Result(u"var kept = list.Add(); list.RemoveAll();"), "");
  // One parameter was added and the first two are gone with the list's references, which makes -1;
  // the third lives on through kept alone.
  EXPECT_EQ(ModuleLockCount(), locks - 1);
  EXPECT_EQ(Result(u"kept = null;"), "");
  EXPECT_EQ(ModuleLockCount(), locks - 2);
}

}  // namespace
}  // namespace platform
