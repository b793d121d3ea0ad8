// Data show their values in place of those that a template has. They get neither into the template
// that is saved, nor into what a copy of the report shows for other data.
#include <gmock/gmock.h>

#include <fstream>

#include "Print/generated_pages.h"
#include "define/Control/CZRStaticBox.h"
#include "define/Report/CZRReport.h"
#include "platform/text/encoding.h"
#include "support/event_log.h"
#include "support/recorded_messages.h"
#include "support/temporary_folder.h"

namespace ZRDefine {
namespace {

using platform::ComPtr, platform::ToUtf8;

// The query answers a row only while the parameter No is 1, and its columns bear the names of a
// parameter and of controls. With No at 999 there is no row, so "Sir", "no address" and the other
// designed values show.
constexpr std::u16string_view kLetter = uR"({
"Version":"6.8.0.0", "QuerySQL":"SELECT 'Anna' Name, 'Elm 4' Street, 'A-1' Code, -3 Logo, 'B[#No#]' Memo WHERE :No = 1",
"Parameter":[{"Name":"No", "DataType":"Integer", "Value":"1"}, {"Name":"Name", "Value":"Sir"}],
"DetailGrid":{
  "Recordset":{"QuerySQL":"SELECT 'a' Tea, 2 Amount UNION SELECT 'b', 3",
    "Field":[{"Name":"Tea"}, {"Name":"Amount", "Type":"Float", "Format":"0.0"}]},
  "Column":[{"Name":"Tea"}, {"Name":"Amount"}],
  "ColumnContent":{"Height":1, "ColumnContentCell":[{"Column":"Tea", "DataField":"Tea"},
    {"Column":"Amount", "FreeCell":true, "Control":[
      {"Type":"Chart", "Width":2, "Height":1, "GroupField":"Tea", "SeriesCount":0,
       "Recordset":{"Field":[{"Name":"Tea"}, {"Name":"Amount", "Type":"Float"}]},
       "ChartSeries":[{"YValueField":"Amount"}]},
      {"Type":"SubReport", "Width":2, "Height":1, "Report":{"Version":"6.8.0.0",
       "Parameter":[{"Name":"Tea", "Value":"any"}],
       "ReportHeader":[{"Control":[{"Type":"StaticBox", "Width":2, "Height":1, "Parameter":"Tea"}]}]}}]}]}},
"ReportHeader":[{"Height":4, "Control":[
  {"Type":"MemoBox", "Width":4, "Height":1, "Text":"Dear [#{Name}#]"},
  {"Type":"StaticBox", "Name":"Street", "Width":4, "Height":1, "Text":"no address"},
  {"Type":"MemoBox", "Name":"Memo", "Width":4, "Height":1, "Text":"[#{No}#]"},
  {"Type":"PictureBox", "Name":"Logo", "Width":1, "Height":1, "Picture":"QUI="},
  {"Type":"Barcode", "Name":"Code", "Width":4, "Height":2, "BarcodeType":"Code25_Interleaved", "BarRatio":9, "Text":"12"},
  {"Type":"Chart", "Width":2, "Height":2, "GroupField":"Tea",
   "Recordset":{"Field":[{"Name":"Tea"}, {"Name":"Amount", "Type":"Float"}]},
   "ChartSeries":[{"YValueField":"Amount"}, {"YValueField":"Amount"}, {"YValueField":"Amount"}]}]}]
})";

struct CoveredValues : testing::Test {
  CoveredValues() {
    // The queries select nothing but literals, so an empty file is database enough.
    std::ofstream(folder.path / "a.db");
    EXPECT_TRUE(letter->LoadFromStr(kLetter));
    letter->ConnectionString = platform::FromUtf8((folder.path / "a.db").native());
  }
  // The texts of the first page in the order in which they are drawn.
  static std::string Texts(CZRReport& report) {
    // Declared before the pages, so that the data are released after them.
    auto data = report.GenerateData();
    const testing_support::GeneratedPages pages(report);
    std::string texts;
    // The bar closes each text, so the prefix "Elm 4|" cannot match a longer text such as "Elm
    // 45".
    for (const auto& text : pages.TextsOf(0)) texts += text.text + '|';
    return texts;
  }

  const RecordedMessages messages;
  const TemporaryFolder folder;
  // Declared last and so destroyed first, before the folder that holds its database.
  const ComPtr<CZRReport> letter = CZRReport::Create();
};

TEST_F(CoveredValues, StayOutOfSavedTemplates) {
  for (const ZRDocType form : {zrdtJSON, zrdtObject}) {
    letter->DocType = form;
    const auto designed = letter->SaveToStr();
    const auto events = EventLog::Connect(*letter, _IZorbelReportEvents::info);
    // The template is also saved in the middle of a run, while the data cover its values. The
    // handlers stay connected for the second run below, since the connection lives until the end
    // of the pass.
    events->On["ProcessEnd"] = events->On["PageEnd"] = [&] {
      EXPECT_EQ(ToUtf8(letter->SaveToStr()), ToUtf8(designed));
    };
    EXPECT_THAT(Texts(*letter), testing::StartsWith("Dear Anna|Elm 4|"));
    EXPECT_EQ(ToUtf8(letter->SaveToStr()), ToUtf8(designed));

    EXPECT_TRUE(letter->LoadDataFromXML(
        uR"({"Name": "Bert", "Street": "Oak 5", "Logo": "QUJD", "Code": "34", "Memo": "x"})"));
    // Memo is covered as a whole: it says "x" and no longer the value of No.
    EXPECT_THAT(Texts(*letter), testing::StartsWith("Dear Bert|Oak 5|x|"));
    EXPECT_EQ(ToUtf8(letter->SaveToStr()), ToUtf8(designed));
  }
}

TEST_F(CoveredValues, OfOneCustomerDoNotReachTheCopyForTheNext) {
  const auto copyFor = [&](std::int32_t no) {
    const auto copy = CZRReport::Create();
    copy->Assign(letter.get());
    copy->ParameterByName(u"No")->SetAsInteger(no);
    return Texts(*copy);
  };
  // This run covers the letter's own values. Without it the copies would come from a template that
  // has not met any data, and a leak could not show.
  Texts(*letter);
  EXPECT_THAT(copyFor(1), testing::StartsWith("Dear Anna|Elm 4|"));
  EXPECT_THAT(copyFor(999), testing::StartsWith("Dear Sir|no address|999|"));
  // A data text holds for all copies, until another one comes.
  EXPECT_TRUE(letter->LoadDataFromXML(uR"({"Street": "Oak 5"})"));
  letter->CancelLoadData();
  // The loaded text outlives the cancelling and covers Street alone, so the name is still "Sir".
  // For No = 1 the row of the query goes before it, and "Elm 4" returns.
  EXPECT_THAT(copyFor(999), testing::StartsWith("Dear Sir|Oak 5|999|"));
  EXPECT_THAT(copyFor(1), testing::StartsWith("Dear Anna|Elm 4|"));
}

TEST_F(CoveredValues, GiveWayToWhatTheHostSets) {
  Texts(*letter);
  // The text is set while "Elm 4" from the run still covers the box. It has to replace the
  // designed text for good: it is in the saved template, and with No at 999, where no row covers
  // it, the letter says "Ash 6" and not "no address".
  dynamic_cast<CZRStaticBox&>(*letter->ControlByName(u"Street")).Text = u"Ash 6";
  const auto saved = letter->SaveToStr();
  EXPECT_NE(saved.find(u"Ash 6"), saved.npos);
  letter->ParameterByName(u"No")->SetAsInteger(999);
  EXPECT_THAT(Texts(*letter), testing::StartsWith("Dear Sir|Ash 6|"));
}

}  // namespace
}  // namespace ZRDefine
