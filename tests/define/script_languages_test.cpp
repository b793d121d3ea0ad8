// Scripts as the authors of templates write them, each run as an event script of a report.
#include <gmock/gmock.h>

#include "Print/generated_pages.h"
#include "define/Control/CZRStaticBox.h"
#include "define/Report/CZRReport.h"
#include "platform/text/encoding.h"
#include "support/recorded_messages.h"
#include "support/time_zone.h"

namespace ZRDefine {
namespace {

struct Case {
  std::u16string script;
  std::string wanted;
};

class ScriptLanguage : public testing::Test {
 protected:
  explicit ScriptLanguage(ZRScriptType language) {
    report->ScriptType = language;
    records.AddField(u"City", zrftString);
    records.AddField(u"Day", zrftDateTime);
    records.AddField(u"Price", zrftCurrency);
  }

  // Gives what the script leaves in the report's tag, or its error as "line: description".
  std::string Result(const std::u16string& script, const std::u16string& global = {}) {
    report->LoadDataFromXML(
        uR"({"rows": [{"City": "北京", "Day": "2023-05-06 14:30:00", "Price": 19.99},
                                           {"City": "Ulm", "Price": 0.01}]})");
    report->CloseScripts();
    report->GlobalScript = global;
    report->PageStartScript = script;
    report->Tag = u"";
    user.texts.clear();
    report->RaisePageStart();
    if (user.texts.empty()) return platform::ToUtf8(report->Tag);
    const std::u16string_view text = user.texts[0];
    return std::to_string(platform::LeadingInteger(text.substr(text.find(u'第') + 1))) +
           platform::ToUtf8(text.substr(text.find(u':')));
  }
  void Expect(std::initializer_list<Case> cases, const std::u16string& before = {},
              const std::u16string& global = {}) {
    for (const auto& [script, wanted] : cases) {
      EXPECT_EQ(Result(before + script, global), wanted) << platform::ToUtf8(script);
    }
  }

  // Two boxes have the same script, which names the members of its sender without an object.
  void ExpectBareNamesToMeanThePresentSender(const std::u16string& script) {
    for (const std::u16string name : {u"a", u"b"}) {
      auto& box =
          dynamic_cast<CZRStaticBox&>(*report->InsertReportHeader()->Controls->Add(zrctStaticBox));
      box.Text = name;
      box.GetDisplayTextScript = script;
      EXPECT_EQ(box.DisplayText().str(), name + u"!");
    }
  }

  RecordedMessages user;
  const platform::ComPtr<CZRReport> report = CZRReport::Create();
  CZRRecordset& records = *report->InsertDetailGrid()->Recordset;
};

// --- JScript -------------------------------------------------------------------------------------

struct JScript : ScriptLanguage {
  JScript() : ScriptLanguage(zrstJScript) {}
};

TEST_F(JScript, MembersNeedNoFittingParentheses) {
  Expect({{u"for (rs.First; !rs.Eof; rs.Next) Tag += rs.Fields('City').AsString", "北京Ulm"},
          {u"rs.Append; rs.Post; Tag = rs.RecordCount() + '' + rs . recordcount ( )", "33"},
          {u"Report.Parameters.Add.Name = 'p'; Tag = Report.Parameters().Item(1).Name", "p"},
          {u"var o = Object.create(null); o.next = 1; o.next++; o.count = function () { return "
           u"this.next };"
           u"Tag = [o.next, o.count(), delete o.next, 'next' in o, 'ab'.length]",
           "2,2,true,false,2"},
          {u"if (0) { Tag = 1; }; else if (0) for (;;) {} ;\n else { Tag = 2 }", "2"},
          {u"var o; if (1) o = {}; else o = 2; if (1) o = function () {}; else; Tag = typeof o",
           "function"},
          {u"\nrs.Post;", "2: IZRRecordset.Post failed (0x80004005)"}},
         u"var rs = Report.DetailGrid.Recordset; ");
}

TEST_F(JScript, BareNamesMeanThePresentSender) {
  ExpectBareNamesToMeanThePresentSender(u"DisplayText = Text + '!'");
}

TEST_F(JScript, DatesComeFromTheUsualTexts) {
  for (const std::u16string text : {u"2023/5/6 14:30", u"5/6/2023 2:30:00 PM",
                                    u"Sat May 6, 2023 14:30", u"2023-05-06 14:30:00"}) {
    EXPECT_EQ(Result(u"Tag = +new Date('" + text + u"') == +new Date(2023, 4, 6, 14, 30)"), "-1");
  }
  Expect(
      {{u"Date.parse('May 6, 2023 08:00 UTC+0800') - Date.UTC(2023, 4, 6)", "0"},
       {u"[isNaN(new Date('2023/2/30')), isNaN(Date.parse('soon')), new Date(0) instanceof Date]",
        "true,true,true"},
       {u"new Date((DetailGrid.Recordset.First(), FieldByName('Day').AsString)).getHours()", "14"},
       {u"[new Date(2023, 0).getYear(), new Date(1999, 0).getYear()]", "2023,99"},
       {u"new Date(2023, 4, 6).getVarDate()", "2023/5/6"},
       {u"new Date(2023, 4, 6, 9).toLocaleString()", "2023年5月6日 9:00:00"},
       {u"('' + new Date(2023, 4, 6, 9)).replace(/[+-]\\d+/, '')", "Sat May 6 09:00:00 UTC 2023"},
       {u"new Date(new Date(2023, 4, 6, 9).toString()).getHours() + '' + new Date('soon')",
        "9NaN"}},
      u"Tag = ");
}

TEST_F(JScript, DatesAreTheSameInEveryTimeZone) {
  for (const char* const name : {"UTC", "Asia/Shanghai", "America/New_York", "Asia/Beirut"}) {
    const TimeZone zone(name);
    Expect({{u"new Date(2024, 2, 31)", "2024/3/31"},  // Beirut's clocks skip this midnight,
            {u"new Date(2024, 2, 10, 2, 30)", "2024/3/10 2:30:00"},  // and New York's this hour.
            {u"new Date(new Date(2024, 2, 30).setDate(31)).getDate()", "31"},
            {u"new Date(2024, 2, 31).getHours()", "0"},
            {u"new Date('2024-03-31')", "2024/3/31"},
            {u"new Date('2024-03-31T08:00:00')", "2024/3/31 8:00:00"},
            {u"new Date('2024-03-31 08:00:00.123')", "2024/3/31 8:00:00"},
            {u"new Date('2024-03-31T08:00:00+0800').toISOString()", "2024-03-31T00:00:00.000Z"}},
           u"Tag = ");
  }
  const TimeZone zone("Europe/Berlin");  // It had no summer time in 1955.
  EXPECT_EQ(Result(u"Tag = new Date(1955, 6, 1).toISOString()"), "1955-06-30T23:00:00.000Z");
}

TEST_F(JScript, NumbersFollowTheLocale) {
  Expect({{u"(1234567.891).toLocaleString()", "1,234,567.89"},
          {u"(-0.5).toLocaleString() + [5, 1 / 0].toLocaleString()", "-0.505.00,Infinity"}},
         u"Tag = ");
}

TEST_F(JScript, ErrorsNameTheirLine) {
  Expect({{u"try { throw new Error(5, 'a') } catch (e) { Tag = e.number + e.description }", "5a"},
          {u"\n\nnone()", "3: ReferenceError: identifier 'none' undefined"},
          {u"\nthrow new Error('a')", "2: a"},
          // What is thrown need not be an error.
          {u"try { throw 1 } catch (e) {}\nfunction f() {\n throw 'a' }\nf()", "3: a"},
          {u"\nthrow { toString: function () { return 'b' } }", "2: b"}});
}

TEST_F(JScript, TheLastMatchLeavesItsGroups) {
  Expect({{u"/(y+)/.test('d yyyy'); /(z)/.test(''); Tag = RegExp.$1 + '|' + RegExp.$2", "yyyy|"},
          {u"'a1b2'.match(/(\\d)/g); Tag = RegExp.$1; 'x'.search(/(X)/i); Tag += RegExp.$1", "2x"},
          {u"Tag = 'a1b2'.replace(/(\\d)/g, function () { return RegExp.$1 * 2 })", "a2b4"},
          {u"Tag = 'ab'.replace(/(a)/, '$1$1') + RegExp.$1", "aaba"}});
}

// --- VBScript ------------------------------------------------------------------------------------

struct VBScript : ScriptLanguage {
  VBScript() : ScriptLanguage(zrstVBScript) {}

  // Each wanted text is the type of the expression's value and then that value.
  void ExpectValues(std::initializer_list<Case> cases) {
    Expect(cases, u"Show ", u"Sub Show(v)\n Tag = TypeName(v) & \" \" & v\nEnd Sub");
  }
};

TEST_F(VBScript, Operators) {
  ExpectValues({{u"1 + 2 * 3 ^ 2 - -2 ^ 2", "Double 23"},
                {u"7 \\ 2 * 2 & 7.5 Mod 3 & -7 Mod 3", "String 12-1"},
                {u"32767 + 1", "Long 32768"},
                {u"2147483647 * 2", "Double 4294967294"},
                {u"CByte(200) + CByte(50)", "Byte 250"},
                {u"1 / 3", "Double 0.333333333333333"},
                {u"CCur(0.1) * 3 + CCur(900000000000000)", "Currency 900000000000000.3"},
                {u"CSng(0.1) + 1", "Single 1.1"},
                {u"#12/31/2023# + 1.5", "Date 2024/1/1 12:00:00"},
                {u"#2024-03-01# - #2/1/2024#", "Double 29"},
                {u"\"1\" + \"2\" & (\"1\" + 2) & (Empty + \"a\"\"\")", "String 123a\""},
                {u"&HFFFF & \" \" & &HFFFF& & \" \" & &O17", "String -1 65535 15"},
                {u"Not 1 = 2 And 3 > 2", "Boolean True"},
                {u"6 And 3 Or 8 Xor True", "Integer -11"},
                {u"(True Imp False) & (False Eqv False)", "String FalseTrue"},
                {u"Null + 1", "Null "},
                {u"Null = Null", "Null "},
                {u"Null And True", "Null "},
                {u"(Null And False) & (Null Or True) & Null", "String FalseTrue"},
                {u"(Empty = 0) & (Empty = \"\") & (\"a\" < \"B\") & (\"10\" > 9)",
                 "String TrueTrueFalseTrue"},
                {u"DetailGrid Is Report.DetailGrid And Not Report Is Nothing", "Boolean True"}});
}

TEST_F(VBScript, Functions) {
  ExpectValues({
      {u"CInt(2.5) & CInt(\"3.5\") & CLng(\"&H10\") & CStr(True) & CBool(\"0\")",
       "String 2416TrueFalse"},
      {u"CCur(\"￥1,200.5\") - CDbl(\"(5)\") & IsNumeric(\"1￥2\")", "String 1205.5False"},
      {u"IsNumeric(\"1e3\") & IsNumeric(\"a\") & IsDate(\"2023/2/30\") & "
       u"IsDate(\"0001-01-01\") & IsEmpty(x) & VarType(Array())",
       "String TrueFalseFalseFalseTrue8204"},
      {u"Int(-1.5) & Fix(-1.5) & Round(2.5) & Round(CCur(-0.135), 2) & Sgn(-3) & Abs(-32768)",
       "String -2-12-0.14-132768"},
      {u"Hex(-1) & Hex(255) & Oct(8) & RGB(1, 2, 300)", "String FFFFFF1016712193"},
      {u"Rnd(-1) = Rnd(-1) And Rnd < 1 And Rnd <> Rnd", "Boolean True"},
      {u"Left(\"北京市\", 2) & Right(\"abc\", 9) & Mid(\"abc\", 2) & Mid(\"abc\", 9, 1) & Len(123)",
       "String 北京abcbc3"},
      {u"InStr(\"abab\", \"b\") & InStr(3, \"abab\", \"B\", 1) & InStrRev(\"abab\", \"a\", 2) & "
       u"InStr(\"\", \"\")",
       "String 2410"},
      {u"Replace(\"aAaa\", \"a\", \"-\", 2, 2, vbTextCompare) & Replace(\"a\", \"\", \"b\")",
       "String --aa"},
      {u"Join(Split(\"a,,b,c\", \",\", 3), \"|\") & UBound(Split(\"\")) & Split(\"x y\")(1)",
       "String a||b,c-1y"},
      {u"Join(Filter(Array(\"ab\", \"B\", \"c\"), \"b\", True, 1)) & Filter(Array(1, 2), 2, "
       u"False)(0)",
       "String ab B1"},
      {u"Trim(\" a \") & UCase(\"é\") & String(2, 65) & StrReverse(\"ab\") & StrComp(\"a\", \"A\", "
       u"1)",
       "String aÉAAba0"},
      {u"Asc(\"中\") & Chr(-10544) & AscW(\"中\") & ChrW(20013)", "String -10544中20013中"},
      {u"Len(Null)", "Null "},
      {u"FormatNumber(1234567.005) & FormatNumber(-0.5, 1, vbFalse, vbTrue) & FormatNumber(999.5, "
       u"0, , , 0)",
       "String 1,234,567.01(.5)1000"},
      {u"FormatCurrency(-1.005) & FormatPercent(0.0004) & FormatNumber(-0.001)",
       "String -￥1.010.04%0.00"},
      {u"DateAdd(\"m\", 1, #1/31/2024 2:30 PM#)", "Date 2024/2/29 14:30:00"},
      {u"DateAdd(\"h\", -25, DateSerial(2024, 13, 0)) + TimeSerial(0, 90, 0)",
       "Date 2024/12/30 0:30:00"},
      {u"DateDiff(\"yyyy\", #12/31/2023#, #1/1/2024#) & DateDiff(\"ww\", #5/6/2023#, #5/7/2023#) & "
       u"DateDiff(\"w\", #5/6/2023#, #5/7/2023#) & DateDiff(\"n\", #10:00:59#, #9:00#)",
       "String 110-60"},
      {u"DatePart(\"ww\", #1/1/2023#, vbMonday, vbFirstFourDays) & DatePart(\"q\", \"6 May 2023\") "
       u"& Weekday(#5/6/2023#, vbMonday)",
       "String 5226"},
      {u"MonthName(5) & WeekdayName(1, False, vbMonday) & FormatDateTime(#5/6/2023 9:05#, "
       u"vbLongDate) & FormatDateTime(#9:05#, 4)",
       "String 五月星期一2023年5月6日09:05"},
      {u"DateValue(Now) - Date + Year(\"2023年5月6日\")", "Double 2023"},
  });
}

// Date literals have the month in front everywhere.
TEST_F(VBScript, TextsOfDatesFollowTheLocale) {
  const std::u16string dates =
      u"FormatDateTime(CDate(FormatDateTime(#3/5/2026#, 2)), 2) & \" \" & CDate(\"3/5/10\")";
  for (const auto& [language, wanted] :
       {std::pair<platform::LANGID, const char*>{0x0809, "String 05/03/2026 2010/5/3"},
        {0x0407, "String 05.03.2026 2010/5/3"},
        {0x0409, "String 3/5/2026 2010/3/5"},
        {0x0804, "String 2026/3/5 2010/3/5"}}) {
    platform::SetLocale(language);
    ExpectValues({{dates, wanted}});
  }
  platform::SetLocale(0x0804);
}

TEST_F(VBScript, Statements) {
  Expect(
      {{u"Dim 合计 : For i = 10 To 1 Step -3 : 合计 = 合计 & i : Next : Tag = 合计 & _\n i ' Rem",
        "10741-2"},
       {u"If 0 Then Tag = 1 Else Tag = 2 : Tag = Tag & 3\nIf Null Then\n Tag = 0\nElseIf 1 Then "
        u"Tag = Tag & 4\nEnd If",
        "234"},
       {u"Select Case 3\n Case 1, 2: Tag = \"a\"\n Case \"3\": Tag = \"b\"\n Case Else: Tag = "
        u"\"c\"\nEnd Select",
        "b"},
       {u"Do: i = i + 1: Loop Until i > 1\nDo While 1\n While 1\n Exit Do\n Wend\nLoop\nWhile i < "
        u"5: i = i + 2: Wend\nTag = i",
        "6"},
       {u"Const A = -2\nDim m(1, 2)\nm(1, 2) = A\nc = m\nc(1, 2) = 5\nTag = m(1, 2) & c(1, 2) & "
        u"UBound(c, 2)\nErase m\nTag = Tag & IsEmpty(m(1, 2))",
        "-252True"},
       {u"ReDim a(0)\na(0) = Array(1)\nReDim Preserve a(2)\na(0)(0) = 7\nFor Each x In a: Tag = "
        u"Tag & TypeName(x): Next\nTag = Tag & a(0)(0)",
        "Variant()EmptyEmpty7"},
       {u"Tag = 1\nExit Sub\nTag = 2", "1"}});
}

TEST_F(VBScript, Procedures) {
  Expect({{u"a = 1: b = 1: Bump a, b: Bump (a), b: Call Bump(a, b): Tag = a & b", "31"},
          {u"a = Array(1): Bump a(0), 0: Bump (1) + 1, 0: Tag = a(0)", "2"},
          {u"Tag = Factorial(20) & \" \" & Calls & \" \" & IsEmpty(n)",
           "2.43290200817664E+18 20 True"},
          {u"With Report: Bump .Title & 1, 0: .Tag = \"w\": End With", "w"},
          {u"Bump 1", "1: Wrong number of arguments: 'Bump'"},
          {u"Endless", "9: Out of stack space"}},
         u"",
         u"Option Explicit\nPrivate Calls\nSub Bump(x, ByVal y): x = x + 1: y = y + 1: End Sub\n"
         u"Public Function Factorial(n)\n Calls = Calls + 1: Factorial = 1\n If n < 2 Then Exit "
         u"Function\n"
         u" Factorial = Factorial(n - 1) * n\nEnd Function\nSub Endless: Endless: End Sub");
}

TEST_F(VBScript, TheObjectModel) {
  Expect({{u"rs.First\nDo Until rs.Eof\n sum = sum + rs.Fields(\"Price\").Value: "
           u"rs.Next\nLoop\nTag = TypeName(sum) & sum",
           "Currency20"},
          {u"For Each f In rs.Fields: Tag = Tag & f.Name: Next", "CityDayPrice"},
          {u"rs.Append: rs.Fields(1).AsString = \"x\": rs.Post: rs.Last: Tag = rs.RecordCount() & "
           u"rs.Fields(1).Value",
           "3x"},
          {u"Tag = CStr(Not DetailGrid.ColumnTitle.Visible)", "False"},
          {u"With rs.Fields: Set f = .Item(2): End With: rs.First: Tag = Hour(f.Value)", "14"},
          {u"DetailGrid.ColumnTitle.BackColor = &H8000000F: Tag = "
           u"Hex(DetailGrid.ColumnTitle.BackColor)",
           "8000000F"},
          {u"x = rs", "1: Object doesn't support this property or method: 'IZRRecordset'"},
          {u"Report.[_ObjSave]",
           "1: Object doesn't support this property or method: 'IZorbelReport._ObjSave'"},
          {u"rs.Fields(\"none\").AsString = 1", "1: Object required: '.AsString'"},
          {u"rs.RecordCount = 1", "1: IZRRecordset.RecordCount cannot be set"}},
         u"Set rs = Report.DetailGrid.Recordset: ");
  Result(u"");
  report->CloseScripts();
  report->PageStartScript = u"MsgBox 1 = 1, vbInformation";
  report->RaisePageStart();
  EXPECT_THAT(user.texts, testing::ElementsAre(u"True"));
}

TEST_F(VBScript, BareNamesMeanThePresentSender) {
  ExpectBareNamesToMeanThePresentSender(u"DisplayText = Left(Text & \"!?\", 2)");
}

TEST_F(VBScript, ErrorsHaveTheirUsualNumbers) {
  const std::pair<std::u16string, int> cases[] = {
      {u"x = Left(\"a\", -1)", 5},
      {u"x = CInt(40000)", 6},
      {u"ReDim a(9999, 9999)", 7},
      {u"x = \"a\": Do: x = x & x: Loop While Err = 0", 7},
      {u"Dim a(1): a(2) = 0", 9},
      {u"Dim a(1): ReDim a(2)", 10},
      {u"x = 1 Mod 0", 11},
      {u"x = \"a\" * 2", 13},
      {u"x = CStr(Null)", 94},
      {u"Set x = 1", 424},
      {u"Set x = CreateObject(\"a\")", 429},
      {u"Report.Nothing", 438},
      {u"Const C = 1: C = 2", 501},
      {u"Err.Raise 77", 77},
      {u"Err.Raise 77: Err.Clear", 0},
      {u"a = 0: For i = 1 To 200000: a = Array(a): Next", 0}};
  for (const auto& [script, number] : cases) {
    EXPECT_EQ(Result(u"On Error Resume Next\n" + script + u"\nTag = Err.Number"),
              std::to_string(number))
        << platform::ToUtf8(script);
  }
}

TEST_F(VBScript, ErrorsNameTheirLine) {
  Expect(
      {{u"On Error Resume Next\nFails\nTag = Tag & Err.Source & Err.Description", "stext"},
       {u"On Error Resume Next\nOn Error GoTo 0\nFails", "2: text"},
       {u"Do\r\n\r\nLoop While 1 / 0", "3: Division by zero"},
       {u"Option Explicit\ny = 1", "2: Variable is undefined: 'y'"},
       {u"\nIf 1 Then\nTag = 1", "3: Syntax error: expected 'End If'"},
       {u"x = 1 2", "1: Syntax error: expected the end of the statement at '2'"},
       {u"Misspelt 1", "1: 'Misspelt' is no procedure or array"},
       {u"Class A", "1: Syntax error: 'Class' is not supported"},
       {u"Set r = New RegExp", "1: Not supported: 'RegExp'"},
       {u"Execute \"x\"", "1: Not supported: 'Execute'"},
       {u"x = " + std::u16string(5000, u'('), "1: Syntax error: the script is nested too deeply"}},
      u"", u"Sub Fails\n Err.Raise 1000, \"s\", \"text\"\n Tag = \"not reached\"\nEnd Sub");
}

// --- both ----------------------------------------------------------------------------------------

std::string PagesOf(ZRScriptType language, const char16_t* global, const char16_t* fetch,
                    const char16_t* text, const char16_t* format) {
  const RecordedMessages user;
  const auto report = CZRReport::Create();
  report->ScriptType = language;
  report->GlobalScript = global;
  CZRDetailGrid& grid = *report->InsertDetailGrid();
  grid.Recordset->FetchRecordScript = fetch;
  grid.Recordset->AddField(u"n", zrftInteger)->GetDisplayTextScript = text;
  grid.AddColumn(u"n", u"n", u"n", 5);
  grid.ColumnContent->FormatScript = format;
  auto data = report->GenerateData();
  EXPECT_TRUE(data);
  const testing_support::GeneratedPages pages(*report);
  EXPECT_THAT(user.texts, testing::IsEmpty());
  return pages.Calls(0) + pages.Calls(1);
}

TEST(ScriptLanguages, GiveTheSamePages) {
  const std::string pages = PagesOf(
      zrstJScript, u"function Square(n) { return n * n }",
      u"for (var i = 1; i <= 60; i++) { Sender.Append; Fields(1).AsInteger = i; Sender.Post; }",
      u"DisplayText = AsInteger + '² = ' + Square(AsInteger)",
      u"SetCellsBackColor(FieldByName('n').AsInteger % 2 ? 0xFFFF : 0xFFFFFF)");
  EXPECT_THAT(pages,
              testing::AllOf(testing::HasSubstr("60² = 3600"), testing::HasSubstr("#FFFF00")));
  EXPECT_EQ(PagesOf(zrstVBScript, u"Function Square(n): Square = n ^ 2: End Function",
                    u"For i = 1 To 60: Sender.Append: Fields(1).AsInteger = i: Sender.Post: Next",
                    u"DisplayText = AsInteger & \"² = \" & Square(AsInteger)",
                    u"If FieldByName(\"n\").AsInteger Mod 2 Then SetCellsBackColor vbYellow Else "
                    u"SetCellsBackColor vbWhite"),
            pages);
}

}  // namespace
}  // namespace ZRDefine
