/*
 * Feeds reports with data from JSON and XML texts, queries and scripts, and checks which recordset
 * or parameter takes a table and how long the records last. The reports are built in memory, often
 * with a chart or a subreport beside the detail grid, so that several takers compete for one text.
 * LoadDataFromXML adds to what is already loaded until CancelLoadData clears it, so a loop over
 * several texts ends a case with that call or with a run. GenerateData returns a handle that keeps
 * the data until it ends, and a false one after a failed run.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <fstream>

#include "define/Chart/CZRChart.h"
#include "define/Control/CZRSubReport.h"
#include "define/Report/CZRReport.h"
#include "define/Report/DiagnosticFiles.h"
#include "platform/com/memory.h"
#include "platform/files/path.h"
#include "platform/text/encoding.h"
#include "support/recorded_messages.h"
#include "support/temporary_folder.h"

namespace ZRDefine {
namespace {

using platform::ComPtr;
using testing::ElementsAre;

TEST(ReportData, LastsUntilTheOutermostRunEnds) {
  const auto report = CZRReport::Create();
  CZRRecordset& records = *report->InsertDetailGrid()->Recordset;
  records.AddField(u"City", zrftString);
  records.FetchRecordScript = u"Sender.Append(); Sender.Post();";
  for (int run = 0; run < 2; ++run) {
    // The inner run shares the data of the outer one: the script ran once, so there is one record
    // and not two. The data goes when the last handle ends, and the second round shows that a new
    // run fetches afresh.
    DataUse outer = report->GenerateData(), inner = report->GenerateData();
    EXPECT_TRUE(outer && inner);
    inner.End();
    inner.End();  // It has nothing left to end.
    EXPECT_EQ(records.RecordCount(), 1);
    EXPECT_TRUE(report->Running());
    outer = {};
    EXPECT_EQ(records.RecordCount(), 0);
    EXPECT_FALSE(report->Running());
  }
}

TEST(ReportData, AFailedRunLeavesTheReportAsItWas) {
  RecordedMessages messages;
  const auto report = CZRReport::Create();
  CZRRecordset& records = *report->InsertDetailGrid()->Recordset;
  records.AddField(u"City", zrftString);
  report->DetailGrid->Groups->Add();
  const TemporaryFolder folder;
  // SQLite takes an empty file for an empty database.
  std::ofstream(folder.path / "a.db");
  records.ConnectionString = platform::TextOfPath(folder.path / "a.db");
  // hex writes two digits for a byte, so the text has 2,000,000 characters, more than the largest
  // block of 1 << 20 = 1,048,576 bytes allows. The query thus fails while it delivers its record.
  records.QuerySQL = u"select hex(zeroblob(1000000)) city";
  platform::SetLargestBlock(1 << 20);
  report->_PullData();
  EXPECT_FALSE(report->GenerateData());
  // The limit outlasts the runs above, so it must be lifted before the good run and before other
  // tests.
  platform::SetLargestBlock(SIZE_MAX);
  EXPECT_EQ(messages.texts.size(), 2u);  // one for each run
  EXPECT_FALSE(report->Running() || report->DataLoaded());
  auto data = report->GenerateData();
  EXPECT_TRUE(data);
  EXPECT_EQ(records.RecordCount(), 1);
  data.End();
}

TEST(ReportData, TablesFindTheirPlaces) {
  const auto report = CZRReport::Create();
  report->AddParameter(u"Company", zrptString);
  report->AddParameter(u"Printed", zrptString);
  CZRRecordset& records = *report->InsertDetailGrid()->Recordset;
  records.AddField(u"City", zrftString);
  // The DB field name SUM draws a table here, while the subreport's Amount goes by its own name.
  records.AddField(u"Amount", zrftInteger)->SetDBFieldName(u"SUM");
  const ComPtr<CZRControl> box = report->InsertReportHeader()->Controls->Add(zrctSubReport);
  CZRReport& inner = *dynamic_cast<CZRSubReport&>(*box).Report();
  CZRRecordset& innerRecords = *inner.InsertDetailGrid()->Recordset;
  innerRecords.AddField(u"Month", zrftString);
  innerRecords.AddField(u"Amount", zrftInteger);

  // In the first case a table of one record fills the parameters, City and sum lead to the outer
  // grid, Month to the inner one, and Other fits nothing. In the second the names B and a, matched
  // without regard to case, outweigh the fields, so the outer grid gets the one Month record.
  const struct {
    std::u16string_view text, name, innerName;
    std::int32_t records, innerRecords;
    std::u16string_view company;
  } cases[] = {
      // By their fields.
      {uR"({"a": [{"Company": "x", "Printed": "y"}], "b": [{"City": "p", "sum": 1}, {"City": "q"}],
            "c": [{"Month": "1", "Amount": 2}, {"Month": "2"}, {"Month": "3"}], "d": [{"Other": 1}]})",
       u"", u"", 2, 3, u"x"},
      // By their names, whatever they hold.
      {uR"({"a": [{"City": "p", "sum": 1}, {"City": "q"}], "b": [{"Month": "1"}]})", u"B", u"a", 1,
       2, u""},
      // One record with exactly its fields is still for the recordset.
      {uR"({"a": [{"City": "p", "sum": 1}], "b": [{"Company": "z"}]})", u"", u"", 1, 0, u"z"},
  };
  for (const auto& [text, name, innerName, count, innerCount, company] : cases) {
    records.XmlTableName = name;
    innerRecords.XmlTableName = innerName;
    // The second case brings no Company, so the value of the first must not remain and pass for
    // its own.
    report->ParameterByName(u"Company")->Clear();
    EXPECT_TRUE(report->LoadDataFromXML(text));
    EXPECT_EQ(records.RecordCount(), count);
    EXPECT_EQ(innerRecords.RecordCount(), innerCount);
    EXPECT_EQ(report->ParameterByName(u"Company")->AsString(), company);
    // The parts remember their tables, and more records join the others.
    EXPECT_TRUE(report->LoadDataFromXML(text));
    EXPECT_EQ(records.RecordCount(), 2 * count);
    report->CancelLoadData();
  }
}

// Attributes and sections bring tables as plain elements do, but records of one kind under several
// names belong together.
TEST(ReportData, TablesOfAttributesAndSectionsFindTheirPlaces) {
  const auto report = CZRReport::Create();
  report->AddParameter(u"No", zrptString);
  CZRRecordset& records = *report->InsertDetailGrid()->Recordset;
  records.AddField(u"Item", zrftString);
  records.AddField(u"Price", zrftInteger);
  const ComPtr<CZRControl> box = report->InsertReportHeader()->Controls->Add(zrctSubReport);
  CZRRecordset& plan = *dynamic_cast<CZRSubReport&>(*box).Report()->InsertDetailGrid()->Recordset;
  plan.AddField(u"Month", zrftString);
  // Without a table name, north, south and north together make three records, while XmlTableName
  // north keeps its own two. One empty line element is an empty table, but two are two records
  // without values.
  const struct {
    std::u16string_view text, name, planName;
    std::int32_t records, plan;
    std::u16string_view number;
  } cases[] = {
      {u"<d><head No='7'/><line Item='x' Price='1'/><line Item='y'/><plan Month='May'/></d>", u"",
       u"", 2, 1, u"7"},
      {u"<d><head><r No='7'/></head><line><r Item='x'/><r Price='2'/></line><plan><r Month='5'/>"
       u"</plan></d>",
       u"", u"", 2, 1, u"7"},
      {u"<d><head><r><No>7</No></r></head><line><r><Item>x</Item></r></line></d>", u"", u"", 1, 0,
       u"7"},
      {u"<d><north Item='x'/><south Item='y'/><north Item='z'/></d>", u"", u"", 3, 0, u""},
      {u"<d><north Item='x'/><south Item='y'/><north Item='z'/></d>", u"north", u"", 2, 0, u""},
      {u"<d><north><r Item='x'/></north><south><r Item='y'/></south></d>", u"", u"", 2, 0, u""},
      {u"<d><north><r Item='x'/></north><south><r Item='y'/></south></d>", u"south", u"", 1, 0,
       u""},
      // Values that are left out make no other table.
      {u"<d><north Item='x' Price='1'/><south Item='y'/></d>", u"", u"", 2, 0, u""},
      // The records' own name counts where no section has it.
      {u"<d><all><line Item='x'/><plan Month='5'/><plan Month='6'/></all></d>", u"line", u"plan", 1,
       2, u""},
      // An element with the table's name and nothing in it is an empty table.
      {u"<d><line/></d>", u"line", u"", 0, 0, u""},
      {u"<d><line/><line/></d>", u"line", u"", 2, 0, u""},
  };
  for (const auto& [text, name, planName, count, planCount, number] : cases) {
    SCOPED_TRACE(platform::ToUtf8(text) + " " + platform::ToUtf8(name));
    records.XmlTableName = name;
    plan.XmlTableName = planName;
    report->ParameterByName(u"No")->Clear();
    EXPECT_TRUE(report->LoadDataFromXML(text));
    EXPECT_EQ(records.RecordCount(), count);
    EXPECT_EQ(plan.RecordCount(), planCount);
    EXPECT_EQ(report->ParameterByName(u"No")->AsString(), number);
    report->CancelLoadData();
  }
}

TEST(ReportData, EveryRecordsetGetsTheTableThatItNames) {
  const auto report = CZRReport::Create();
  CZRRecordset& records = *report->InsertDetailGrid()->Recordset;
  records.AddField(u"City", zrftString);
  const auto footer = report->InsertReportFooter()->Controls;
  const ComPtr<CZRControl> box = footer->Add(zrctSubReport);
  const auto inner = dynamic_cast<CZRSubReport&>(*box).Report()->InsertReportFooter()->Controls;
  std::vector<ComPtr<CZRRecordset>> charts;
  // Two charts sit beside each other and the third lies in the subreport. All three name the table
  // sales, and each must get both of its records, not a share of them.
  for (const auto& controls : {footer, footer, inner}) {
    charts.push_back(dynamic_cast<CZRChart&>(*controls->Add(zrctChart)).Recordset);
    charts.back()->AddField(u"Amount", zrftFloat);
    charts.back()->XmlTableName = u"sales";
  }
  // In the first text the unnamed grid shares sales with the charts, as City is found there. In
  // the others it has towns for itself.
  for (const auto text :
       {uR"({"sales": [{"City": "a", "Amount": 1}, {"City": "b", "Amount": 2}]})",
        uR"({"towns": [{"City": "a"}, {"City": "b"}], "sales": [{"Amount": 1}, {"Amount": 2}]})",
        u"<d><towns City='a'/><towns City='b'/><sales Amount='1'/><sales Amount='2'/></d>"}) {
    EXPECT_TRUE(report->LoadDataFromXML(text));
    EXPECT_EQ(records.RecordCount(), 2);
    for (const auto& chart : charts) EXPECT_EQ(chart->RecordCount(), 2);
    report->CancelLoadData();
  }
}

// The grid lists the teas with a remark, which few of them have, and a chart shows their amounts.
class ChartBesideGrid : public testing::Test {
 protected:
  // The members below are initialized before this body runs. Tea and Amount are common to both
  // recordsets, Remark and Origin belong to the grid alone and Month to the chart, and these
  // differences help decide who takes a table.
  ChartBesideGrid() {
    for (const auto name : {u"Tea", u"Amount", u"Remark", u"Origin"}) {
      grid->AddField(name, zrftString);
    }
    for (const auto name : {u"Tea", u"Amount", u"Month"}) chart->AddField(name, zrftString);
  }
  // Nothing is cancelled here, so the counts after one load include the records of those before
  // it.
  std::pair<int, int> Load(std::u16string_view text) {
    EXPECT_TRUE(report->LoadDataFromXML(text));
    return {grid->RecordCount(), chart->RecordCount()};
  }
  using Counts = std::pair<int, int>;  // of the grid's records and of the chart's

  const ComPtr<CZRReport> report = CZRReport::Create();
  const ComPtr<CZRRecordset> grid = report->InsertDetailGrid()->Recordset;
  const ComPtr<CZRRecordset> chart =
      dynamic_cast<CZRChart&>(*report->InsertReportFooter()->Controls->Add(zrctChart)).Recordset;
};

// A chart without records of its own shows the grid's.
TEST_F(ChartBesideGrid, GridsListRecordsThatSuitTheChartBetter) {
  // Tea and Amount fill two of the chart's three fields but two of the grid's four, so the chart
  // suits them better, and the grid lists the record too: {1, 1}. With a Remark the grid alone
  // takes it. Tea and Amount as attributes, in a section or as several JSON records also go to the
  // grid alone. Month, which the grid lacks, leaves a table to the chart.
  const std::pair<std::u16string_view, Counts> cases[] = {
      {u"<x><r><Tea>a</Tea><Amount>1</Amount></r></x>", {1, 1}},
      {u"<x><r><Tea>a</Tea><Amount>1</Amount></r><r><Tea>b</Tea><Amount>2</Amount></r></x>",
       {2, 2}},
      {u"<x><r><Tea>a</Tea><Amount>1</Amount><Remark>new</Remark></r></x>", {1, 0}},
      {u"<x><r Tea='a' Amount='1'/></x>", {1, 0}},
      {u"<x><r Tea='a' Amount='1'/><r Tea='b' Amount='2'/></x>", {2, 0}},
      {u"<x><s><r><Tea>a</Tea><Amount>1</Amount></r></s></x>", {1, 0}},
      {uR"({"t": [{"Tea": "a", "Amount": 1}]})", {1, 1}},
      {uR"({"t": [{"Tea": "a", "Amount": 1}, {"Tea": "b", "Amount": 2}]})", {2, 0}},
      // The grid lacks what the chart shows.
      {u"<x><r><Month>5</Month><Amount>1</Amount></r></x>", {0, 1}},
      {uR"({"t": [{"Month": 5}]})", {0, 1}},
      {uR"({"t": [{"Month": 5}, {"Month": 6}]})", {0, 2}},
      // Neither does it take a table of several.
      {u"<x><r><Tea>a</Tea><Amount>1</Amount></r><n><No>1</No></n></x>", {0, 1}},
  };
  for (const auto& [text, counts] : cases) {
    EXPECT_EQ(Load(text), counts) << platform::ToUtf8(text);
    report->CancelLoadData();
  }
  chart->XmlTableName = u"r";
  EXPECT_EQ(Load(u"<x><r><Tea>a</Tea><Amount>1</Amount></r></x>"), Counts(0, 1));
}

TEST_F(ChartBesideGrid, RecordsOfTheGridsOwnReplaceThoseOfTheChart) {
  const auto sums = u"<x><sum><Tea>a</Tea><Amount>1</Amount></sum></x>";
  const auto lines =
      u"<x><line><Tea>a</Tea><Remark>new</Remark></line><line><Tea>b</Tea></line></x>";
  EXPECT_EQ(Load(sums), Counts(1, 1));
  EXPECT_EQ(Load(sums), Counts(2, 2));
  // The two lines are the grid's own, so they replace the two sums it had shown, giving 2 and not
  // 4, while the chart keeps its sums. Later sums go to the chart alone, which then has three.
  EXPECT_EQ(Load(lines), Counts(2, 2));
  EXPECT_EQ(Load(sums), Counts(2, 3));
  report->CancelLoadData();
  // In the other order the grid has its own records from the start, so it takes none of the sums.
  EXPECT_EQ(Load(lines), Counts(2, 0));
  EXPECT_EQ(Load(sums), Counts(2, 1));
  report->CancelLoadData();
  EXPECT_EQ(Load(sums), Counts(1, 1));
  // A record appended by hand also counts as the grid's own. The first one drives out the borrowed
  // sum, so two remain and not three.
  for (int i = 0; i < 2; ++i) {
    grid->Append();
    grid->Post();
  }
  EXPECT_EQ(grid->RecordCount(), 2);
}

TEST(ReportData, ATextForOthersIsNoDayWithoutData) {
  const auto report = CZRReport::Create();
  report->AddParameter(u"Shop", zrptString);
  CZRRecordset& records = *report->InsertDetailGrid()->Recordset;
  records.AddField(u"item", zrftString);
  records.AddField(u"Unit Price", zrftInteger);
  // The list with only art is refused, but one item among the records is enough to load both, even
  // with null as its value. An error answer loads as a day without records, and the next run names
  // the values that found no place, here error and code.
  const struct {
    std::u16string_view text;
    bool isLoaded;
    std::int32_t records;
    std::u16string_view unknown{};  // A message names these values when the report runs.
  } cases[] = {
      {uR"({"items": [{"art": "tea"}, {"art": "cup"}]})", false, 0},
      {uR"({"items": [{"art": "tea"}]})", false, 0},
      {uR"({"items": [{"art": "tea"}, {"item": "cup"}]})", true, 2},
      {uR"({"items": [{"art": "tea", "item": null}, {}]})", true, 2},
      {uR"({"data": {"items": [{"item": "tea"}]}})", false, 0},
      {uR"({"data": {"page": {"items": [{"item": "tea [1]"}]}}, "Shop": "Oslo"})", true, 0},
      {uR"({"data": {"items": []}})", true, 0},
      {uR"({"items": []})", true, 0},
      {uR"({"error": "token [{\"expired", "code": 401})", true, 0, u"error, code"},
      {uR"({"error": null})", true, 0},
      {u"<x><row><art>tea</art></row></x>", false, 0},
      {u"<x><row art='tea'/><row art='cup'/></x>", false, 0},
      {u"<x><row><art>tea</art></row><rest/></x>", true, 0},
      {u"<x><row><Unit_x0020_Price>5</Unit_x0020_Price></row></x>", true, 1},
      {u"<error><code>401</code><text>expired</text></error>", true, 0, u"code, text"},
      {u"<error>expired</error>", true, 0, u"error"},
      {u"<x/>", true, 0},
      {u"<html><head><title>Sign in</title></head><body><p>Name<br/></p></body></html>", false, 0},
  };
  for (const auto& [text, isLoaded, count, unknown] : cases) {
    SCOPED_TRACE(platform::ToUtf8(text));
    RecordedMessages messages;
    EXPECT_EQ(report->LoadDataFromXML(text), isLoaded);
    EXPECT_EQ(records.RecordCount(), count);
    EXPECT_EQ(messages.texts.size(), isLoaded ? 0u : 1u);
    // The returned handle is a temporary and ends at once, which also clears the records before
    // the next case. A refused text doesn't spoil the run and adds no second message.
    EXPECT_TRUE(report->GenerateData());
    ASSERT_EQ(messages.texts.size(), isLoaded && unknown.empty() ? 0u : 1u);
    if (!unknown.empty()) {
      EXPECT_TRUE(messages.texts[0].ends_with(unknown));
    }
  }

  // What a template asks for by name is never for others. Neither is a text that comes by a query.
  RecordedMessages messages;
  records.XmlTableName = u"items";
  // The art records fit no field, but their table is asked for by name, so the text that was
  // refused above now loads.
  EXPECT_TRUE(report->LoadDataFromXML(cases[0].text));
  report->CancelLoadData();
  const TemporaryFolder folder;
  std::ofstream(folder.path / "a.json") << R"({"rows": [{"art": "tea"}]})";
  records.ConnectionString = u"XML";
  records.QuerySQL = platform::TextOfPath(folder.path / "a.json");
  EXPECT_FALSE(report->GenerateData());
  EXPECT_EQ(messages.texts.size(), 1u);
  records.RemoveAllFields();
  EXPECT_TRUE(report->LoadDataFromXML(cases[0].text));
}

TEST(ReportData, ItsFilesShowTheReportElsewhere) {
  RecordedMessages messages;
  const TemporaryFolder folder;
  const auto report = CZRReport::Create();
  // The password is quoted and holds a semicolon, so cutting the connection string at semicolons
  // would leave a part of it in the saved file.
  ASSERT_TRUE(
      report->LoadFromStr(uR"({"Version": "6.0.0.0", "ReportFooter": [{"Control": [
      {"Type": "Chart", "Recordset": {"ConnectionString": "Password=\"a;secret\";Port=1"}}]}]})"));
  report->ConnectionString = u"PWD=secret";
  report->QuerySQL = u"select";
  CZRRecordset& records = *report->InsertDetailGrid()->Recordset;
  records.AddField(u"City", zrftString);
  records.FetchRecordScript =
      u"Sender.Append(); Sender.FieldByName('City').AsString = '北京'; Sender.Post();";
  // No database stands behind these connection strings, so the queries are skipped and the script
  // gives the one record.
  records.SkipQuery = report->SkipQuery = 1;
  const ComPtr<CZRControl> box = report->InsertReportHeader()->Controls->Add(zrctSubReport);
  CZRReport& inner = *dynamic_cast<CZRSubReport&>(*box).Report();
  inner.InsertReportHeader();
  inner.ConnectionString = u"Server=db;PWD=secret";

  messages.chosenPath = platform::TextOfPath(folder.path);
  DoSaveReportDataToXMLAndSelDir(*report);
  ASSERT_EQ(messages.texts.size(), 1u);
  const auto copy = CZRReport::Create();
  EXPECT_TRUE(copy->LoadFromFile(platform::TextOfPath(folder.path / "zorbelreport.zrf")));
  const auto text = copy->SaveToStr();
  EXPECT_EQ(text.find(u"secret"), text.npos);
  EXPECT_NE(text.find(u"Server=db;PWD=******"), text.npos);
  EXPECT_NE(text.find(u"Password=******;Port=1"), text.npos);
  CZRRecordset& copied = *copy->DetailGrid->Recordset;
  // The copy takes its data from a file named without a folder, so the test puts in the full path
  // before it runs the copy.
  EXPECT_EQ(copied.QuerySQL, u"zorbelreport.txt");
  copied.QuerySQL = platform::TextOfPath(folder.path / "zorbelreport.txt");
  auto data = copy->GenerateData();
  EXPECT_TRUE(data);
  EXPECT_EQ(copied.RecordCount(), 1);
  EXPECT_EQ(copied.FieldByName(u"City")->AsString(), u"北京");
  data.End();
}

TEST(ReportData, DesignersSeeSampleRecords) {
  const auto report = CZRReport::Create();
  CZRDetailGrid& grid = *report->InsertDetailGrid();
  CZRRecordset& records = *grid.Recordset;
  for (const auto& [name, type] :
       std::initializer_list<std::pair<std::u16string_view, ZRFieldType>>{{u"City", zrftString},
                                                                          {u"Amount", zrftInteger},
                                                                          {u"Street", zrftString},
                                                                          {u"Price", zrftFloat}}) {
    records.AddField(name, type);
  }
  grid.Groups->Add()->ByFields = u"City";
  grid.Groups->Add()->ByFields = u"Street";
  // With a designer attached and no source of data, a run makes up 100 records instead of none.
  report->_AttachDesigner(report->Dispatch());
  auto data = report->GenerateData();
  EXPECT_TRUE(data);
  ASSERT_EQ(records.RecordCount(), 100);
  std::map<std::u16string, int> cities, streets;
  int nulls = 0;
  for (records.First(); !records.Eof(); records.Next()) {
    ++cities[records.FieldByName(u"City")->AsString().str()];
    ++streets[records.FieldByName(u"Street")->AsString().str()];
    nulls += records.FieldByName(u"Amount")->IsNull();
  }
  EXPECT_TRUE(cities.contains(u"City 1"));
  EXPECT_GT(cities.size(), 3u);
  // Street is the inner group, so it must show more different values than City. Nulls occur in
  // Amount, but in fewer than one record of five.
  EXPECT_GT(streets.size(), cities.size());
  EXPECT_GT(nulls, 0);
  EXPECT_LT(nulls, 20);
  data.End();
}

}  // namespace
}  // namespace ZRDefine
