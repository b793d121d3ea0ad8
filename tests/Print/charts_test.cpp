// Charts that repeat with the rows of the detail grid, and charts that query.
#include <gmock/gmock.h>

#include "Print/grid_report.h"
#include "define/Chart/CZRChart.h"
#include "support/event_log.h"
#include "support/recorded_messages.h"
#include "support/temporary_folder.h"

namespace {

using namespace ZRDefine;
using testing_support::GeneratedPages;

// The chart in each city's footer draws no texts but its labels.
class ChartInGroups : public testing::Test {
 protected:
  // Builds two nested groups, Land around City, and puts the chart into the footer of the inner
  // one. GroupField makes one place on the axis for each Item, and the label writes item and value
  // with an equals sign between them.
  ChartInGroups() {
    report->LoadFromStr(
        uR"json({"Version": "6.0.0.0",
      "Parameter": [{"Name": "Rate", "DataType": "Float", "Value": "10"}],
      "DetailGrid": {
        "Recordset": {"XmlTableName": "sales", "Field": [{"Name": "Land"}, {"Name": "City"},
                      {"Name": "Item"}, {"Name": "Amount", "Type": "Float"}]},
        "Column": [{"Name": "A", "Width": 9}],
        "Group": [{"ByFields": "Land"}, {"ByFields": "City", "GroupFooter": {"Height": 3, "Control": [{
          "Type": "Chart", "Name": "Chart", "Width": 8, "Height": 3, "GroupField": "Item",
          "LegendVisible": false, "XAxis": {"TextVisible": false}, "YAxis": {"TextVisible": false},
          "Recordset": {"XmlTableName": "plan", "Field": [{"Name": "Land"}, {"Name": "City"},
                        {"Name": "Item"}, {"Name": "Amount", "Type": "Float"}]},
          "ChartSeries": [{"YValueField": "Amount",
            "LabelText": "[#ChartVar(XVal)#]=[#ChartVar(YVal)#]",
            "TooltipText": "[#{Rate} * ChartVar(YVal)#]"}]}]}}]}})json");
    // The cast to a reference throws when the control of that name is no chart, so a wrong
    // definition fails here and not later in a test.
    chart = &dynamic_cast<CZRChart&>(*report->ControlByName(u"Chart"));
    // Bern occurs in two lands, which shows whether the chart regards the outer group as well: Tea
    // is 1 + 4 in CH and 16 in US.
    report->DetailGrid->Recordset->LoadDataFromXML(
        u"CH,Bern,Tea,1\nCH,Bern,Oil,2\nCH,Bern,Tea,4\nCH,Chur,Oil,8\nUS,Bern,Tea,16");
  }

  // Generates the pages anew and joins the texts that hold an equals sign, in the order of the
  // pages. Titles and rows have no such sign, so what remains are the chart's labels.
  std::string Labels() {
    const GeneratedPages pages(*report);
    std::string labels;
    for (std::size_t page = 0; page < pages.Count(); ++page) {
      for (const auto& placed : pages.TextsOf(page)) {
        if (placed.text.find('=') != std::string::npos) labels += placed.text + ' ';
      }
    }
    return labels;
  }

  const platform::ComPtr<CZRReport> report = CZRReport::Create();
  // Points into the report declared above it, so it is usable just as long as that one.
  CZRChart* chart;
};

TEST_F(ChartInGroups, ShowsTheRecordsOfItsGroupInEveryRun) {
  auto data = report->GenerateData();
  ASSERT_TRUE(data);
  EXPECT_EQ(Labels(), "Tea=5 Oil=2 Oil=8 Tea=16 ");
  // The run leaves no store behind in the chart's own recordset, so the second run has to give the
  // same labels from the grid's records again.
  EXPECT_FALSE(chart->Recordset->Store());
  EXPECT_EQ(Labels(), "Tea=5 Oil=2 Oil=8 Tea=16 ");
}

// A missing amount is skipped in a sum, so Tea is 1. Oil in Bern has nothing but a null and gets
// no label, while the real 0 in Chur gets one.
TEST_F(ChartInGroups, HasNoBarWhereAllRecordsOfAPlaceAreNull) {
  report->DetailGrid->Recordset->LoadDataFromXML(
      u"CH,Bern,Tea,1\nCH,Bern,Oil,\nCH,Bern,Tea,\nCH,Chur,Oil,0");
  auto data = report->GenerateData();
  ASSERT_TRUE(data);
  EXPECT_EQ(Labels(), "Tea=1 Oil=0 ");
}

TEST_F(ChartInGroups, HasNoValuesForASeriesThatOnlyGivesALook) {
  chart->SeriesField = u"City";
  // The second series has a label but no YValueField. If it took part with values of its own,
  // further labels would appear beside the four expected ones.
  chart->Series->Add()->LabelText = chart->Series->ItemAt(1)->LabelText;
  auto data = report->GenerateData();
  ASSERT_TRUE(data);
  EXPECT_EQ(Labels(), "Tea=5 Oil=2 Oil=8 Tea=16 ");
}

TEST_F(ChartInGroups, ChoosesAmongItsOwnRecordsByAllGroupsAroundIt) {
  // With records of its own the chart picks by Land and City: CH and Bern give 2 + 8 = 10. Genf
  // has no footer in the grid, and Chur finds nothing.
  chart->Recordset->LoadDataFromXML(u"US,Bern,Mu\u0308sli,1\nCH,Bern,Ham,2\nCH,Genf,Ham,4\nCH,Bern,Ham,8");
  auto data = report->GenerateData();
  ASSERT_TRUE(data);
  EXPECT_EQ(Labels(), "Ham=10 Müsli=1 ");
  // Choosing records for a footer takes none of them out of the chart's recordset.
  EXPECT_EQ(chart->Recordset->RecordCount(), 4);
}

TEST_F(ChartInGroups, AnswersForEachRowAfterOthersWereDrawn) {
  auto data = report->GenerateData();
  ASSERT_TRUE(data);
  Labels();
  constexpr int kFirstFooter = 6, kSecondFooter = 9;
  // The later footer is asked first, to show that the answer follows the given key and not the
  // last drawing. Rate is 10, so Chur's Oil gives 10 * 8 = 80 and Bern's Oil 10 * 2 = 20.
  EXPECT_EQ(chart->GetSeriesTooltipText({0, 0}, kSecondFooter), u"80");
  EXPECT_EQ(chart->GetSeriesTooltipText({0, 1}, kFirstFooter), u"20");
  chart->CurrentSnapShotKey = kFirstFooter;
  EXPECT_EQ(chart->Value(0, 0), 5);
  // A series index below zero answers 0 instead of failing.
  EXPECT_EQ(chart->Value(-1, 0), 0);
}

TEST(ChartInAHeader, MayBeRemovedWhenTheyAskForTheirData) {
  testing_support::GridReport sales;
  auto& header = *sales.report->InsertReportHeader();
  auto& chart = dynamic_cast<CZRChart&>(*header.Controls->Add(zrctChart));
  chart.Recordset->AddField(u"Amount", zrftFloat);
  chart.Series->Add()->YValueField = u"Amount";
  const auto events = EventLog::Connect(*sales.report, _IZorbelReportEvents::info);
  // The handler deletes the header that holds the asking chart, in the middle of its request. The
  // references to header and chart are not used after that.
  events->On["ChartRequestData"] = [&] { sales.report->DeleteReportHeader(platform::Variant(1)); };
  EXPECT_EQ(sales.Pages("a 1"), "City Amount | a 1\n");
}

TEST_F(ChartInGroups, QueriesAndEndsTheRunWhenThatFails) {
  const TemporaryFolder folder;
  const auto file = folder.path / "plan.csv";
  chart->Recordset->ConnectionString = u"TXT";
  chart->Recordset->QuerySQL = file.u16string();
  auto data = report->GenerateData();
  ASSERT_TRUE(data);
  {
    const RecordedMessages messages;
    // The file doesn't exist yet, so the query fails: the run is not done and a message is
    // recorded.
    EXPECT_FALSE(GeneratedPages(*report).done);
    EXPECT_FALSE(messages.texts.empty());
  }
  // The temporary stream closes the file at the end of this statement, so the text is complete
  // before the next query reads it. The single record then appears in each of the three city
  // footers, whatever their group.
  std::ofstream(file) << "CH,Bern,Jam,3";
  EXPECT_EQ(Labels(), "Jam=3 Jam=3 Jam=3 ");
}

}  // namespace
