/*
 * Drives a recordset through its states and checks what it refuses, shows and writes: appending,
 * editing, nested records, sorting, filters, XML, templates and bytes. The plain tests define
 * fields, open the data with PrepareData, write values between Append or Edit and Post, and read a
 * column back as a list of texts. That order is itself tested, since fields can't be added once
 * the data is open and records can't be appended before. The tests inside a report take the detail
 * grid's recordset, where scripts, event handlers, groups and column widths join in.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <cstring>
#include <fstream>

#include "define/Recordset/CZRRecordset.h"
#include "define/Report/CZRReport.h"
#include "define/Template/CRPropertyDecoderVeltrane.h"
#include "define/Template/CRPropertyEncoderVeltrane.h"
#include "platform/files/path.h"
#include "platform/script/engine.h"
#include "platform/text/locale.h"
#include "shells/IZorbelReport.h"
#include "support/recorded_messages.h"
#include "support/temporary_folder.h"

namespace ZRDefine {
namespace {

using platform::ComPtr;
using platform::HResultError;
using platform::Variant;
using testing::ElementsAre;

// Walks from First to Eof, so the caller's cursor ends behind the last record. One field pointer
// serves the whole walk because a field reads from the current record. Null becomes a dash.
std::vector<std::u16string> Column(CZRRecordset& recordset, std::u16string_view name) {
  std::vector<std::u16string> texts;
  CZRField* const field = recordset.FieldByName(name);
  for (recordset.First(); !recordset.Eof(); recordset.Next()) {
    texts.push_back(field->IsNull() ? u"-" : field->AsString().str());
  }
  return texts;
}

void DefineOrders(CZRRecordset& recordset) {
  recordset.AddField(u"City", zrftString)->SetLength(10);
  recordset.AddField(u"Amount", zrftInteger);
  recordset.AddField(u"Note", zrftString);
}

ComPtr<CZRRecordset> Orders() {
  auto recordset = CZRRecordset::Create(RecordsetOwner::Host);
  DefineOrders(*recordset);
  return recordset;
}

// Note stays null, and the lower-case name shows that FieldByName ignores case. In a report a
// script can cancel the record during Post, so a call doesn't guarantee one more record.
void AddRecord(CZRRecordset& recordset, std::u16string_view city, std::int32_t amount) {
  recordset.Append();
  recordset.FieldByName(u"city")->SetAsString(city);
  recordset.FieldByName(u"Amount")->SetAsInteger(amount);
  recordset.Post();
}

TEST(Recordset, RefusesWhatItsStateForbids) {
  const RecordedMessages messages;
  const auto recordset = Orders();
  CZRField& city = *recordset->FieldByName(u"City");
  CZRField& note = *recordset->FieldByName(u"Note");
  EXPECT_TRUE(recordset->Bof() && recordset->Eof());
  EXPECT_THROW(recordset->RecordNo(), HResultError);
  EXPECT_THROW(recordset->Append(), HResultError);
  EXPECT_THROW(recordset->First(), HResultError);

  recordset->PrepareData();
  // Open but empty, the recordset has position -1 instead of throwing. There is still no record to
  // edit or post, a field takes no value outside Append or Edit, and the field definitions are now
  // fixed.
  EXPECT_EQ(recordset->RecordNo(), -1);
  EXPECT_THROW(recordset->Edit(), HResultError);
  EXPECT_THROW(recordset->Post(), HResultError);
  EXPECT_THROW(city.SetAsString(u"x"), HResultError);
  EXPECT_THROW(recordset->AddField(u"Late", zrftString), HResultError);
  EXPECT_THROW(city.SetFieldType(zrftFloat), HResultError);
  EXPECT_THROW(city.SetLength(4), HResultError);

  recordset->Append();
  EXPECT_EQ(recordset->RecordNo(), 0);
  EXPECT_THROW(recordset->Next(), HResultError);
  EXPECT_FALSE(recordset->Resort(u"City", 1, 0));
  recordset->Post();
  recordset->Edit();
  city.SetAsString(u"ok");
  // The record was posted with both fields null. City has just taken two characters within its
  // length of ten, while Note, which has no length, can't take a text here and leaves one message
  // besides the exception.
  EXPECT_THROW(note.SetAsString(u"has no room"), HResultError);
  EXPECT_EQ(messages.texts.size(), 1u);
  recordset->Cancel();

  recordset->ReleaseData();
  EXPECT_EQ(recordset->RecordCount(), 0);
  EXPECT_TRUE(city.IsNull());
  recordset->Editable = 0;
  recordset->PrepareData();
  AddRecord(*recordset, u"a", 1);
  EXPECT_THROW(recordset->Edit(), HResultError);
}

TEST(Recordset, FillsOneRecordInsideAnother) {
  const auto recordset = Orders();
  recordset->PrepareData();
  recordset->Append();
  recordset->FieldByName(u"City")->SetAsString(u"outer");
  // Duplicate opens a second record with the City of the first, which stays unfinished meanwhile.
  // Two is the limit, so a third Append throws. Post and Cancel end the inner record and bring the
  // outer one back with its own values.
  recordset->Duplicate();
  EXPECT_THROW(recordset->Append(), HResultError);
  recordset->FieldByName(u"Amount")->SetAsInteger(1);
  recordset->Post();
  EXPECT_TRUE(recordset->IsAppending());
  recordset->Append();
  recordset->FieldByName(u"City")->SetAsString(u"dropped");
  recordset->Cancel();
  EXPECT_EQ(recordset->FieldByName(u"City")->AsString(), u"outer");
  recordset->Post();
  EXPECT_THAT(Column(*recordset, u"City"), ElementsAre(u"outer", u"outer"));
  // The inner record was posted first and took the Amount, so 1 stands before the null of the
  // outer one.
  EXPECT_THAT(Column(*recordset, u"Amount"), ElementsAre(u"1", u"-"));
}

TEST(Recordset, EditsTheRecordThatIsShown) {
  const auto recordset = Orders();
  recordset->PrepareData();
  for (const auto city : {u"c", u"a", u"b"}) AddRecord(*recordset, city, 1);
  CZRField& amount = *recordset->FieldByName(u"Amount");
  recordset->Resort(u"City", 1, 0);
  recordset->Edit();  // the first, since sorting left the cursor nowhere
  amount.SetAsInteger(10);
  recordset->Post();
  recordset->Last();
  recordset->Next();
  recordset->Edit();  // the last, from behind it
  amount.SetAsInteger(30);
  recordset->Post();
  recordset->Edit();
  amount.SetAsInteger(0);
  recordset->Cancel();
  EXPECT_EQ(amount.AsInteger(), 30);
  EXPECT_THAT(Column(*recordset, u"Amount"), ElementsAre(u"10", u"1", u"30"));
}

TEST(Recordset, FiltersByChoiceStepAndCount) {
  const auto recordset = Orders();
  recordset->PrepareData();
  for (int i = 0; i < 11; ++i) AddRecord(*recordset, u"x", i);
  // Eleven records cut to three give a stride of 10 / 2 = 5, so the first and the last stay and 5
  // lies between them.
  recordset->FilterByCount(3);
  EXPECT_THAT(Column(*recordset, u"Amount"), ElementsAre(u"0", u"5", u"10"));
  recordset->ReleaseData(true);  // keeps what a filter shows
  recordset->FilterReset();
  EXPECT_EQ(recordset->RecordCount(), 11);
  recordset->FilterByStep(4, 1);
  EXPECT_THAT(Column(*recordset, u"Amount"), ElementsAre(u"0", u"4", u"8", u"10"));

  recordset->FilterBegin();  // among the filtered ones
  // Positions count within the filtered 0, 4, 8, 10, so 3 picks 10 and 1 picks 4. The new filter
  // keeps the order of picking, not that of the records. Until FilterEnd the old filter stays in
  // force, hence still four records.
  for (const int position : {3, 1}) {
    recordset->MoveTo(position);
    recordset->FilterSelect();
  }
  EXPECT_EQ(recordset->RecordCount(), 4);
  recordset->FilterEnd();
  EXPECT_THAT(Column(*recordset, u"Amount"), ElementsAre(u"10", u"4"));
  // Emptying the records in the middle of a choice must leave no filter behind that would hide a
  // record added later.
  recordset->FilterBegin();
  recordset->Empty();
  recordset->FilterEnd();
  AddRecord(*recordset, u"x", 1);
  EXPECT_EQ(recordset->RecordCount(), 1);
}

TEST(Recordset, LoadsTextsAndWritesXml) {
  const auto recordset = Orders();
  // The DB field name takes the place of the field's name in XML, so the Note element of the first
  // row is ignored and remark in the second is read, whatever its case.
  recordset->FieldByName(u"Note")->SetDBFieldName(u"Remark");
  recordset->AddField(u"1st", zrftString);
  EXPECT_TRUE(recordset->LoadDataFromXML(
      u"<xml><row><CITY>A&amp;B</CITY><amount>5</amount><Note>?</Note></"
      u"row><row><remark>r</remark><_x0031_st>x</_x0031_st></row></xml>"));
  const std::u16string xml =
      u"<xml>\r\n<row><City>A&amp;B</City><Amount>5</Amount><Remark></Remark>"
      u"<_x0031_st></_x0031_st></row>\r\n"
      u"<row><City></City><Amount></Amount><Remark>r</Remark><_x0031_st>x</_x0031_st></row>\r\n"
      u"</xml>";
  EXPECT_EQ(recordset->SaveDataToXML(), xml);
  // Text that isn't XML is read as comma-separated lines without a header, matched to the fields
  // in order. Quotes protect the comma, doubled quotes stand for one, the fifth value has no field
  // and is dropped, and missing values are null. The two old records are replaced.
  EXPECT_TRUE(recordset->LoadDataFromXML(u"a,1,\"x, \"\"y\"\"\",four,five\r\nb\r\n"));
  EXPECT_THAT(Column(*recordset, u"City"), ElementsAre(u"a", u"b"));
  EXPECT_THAT(Column(*recordset, u"Note"), ElementsAre(u"x, \"y\"", u"-"));
  EXPECT_TRUE(recordset->LoadDataFromXML(xml));
  EXPECT_EQ(recordset->SaveDataToXML(), xml);
}

TEST(Recordset, DataTextsHaveAPointInTheirNumbersInEveryLocale) {
  const auto report = CZRReport::Create();
  platform::SetLocale(0x0407);  // German has a comma there.
  CZRParameter& rate = *report->AddParameter(u"Rate", zrptFloat);
  CZRRecordset& records = *report->InsertDetailGrid()->Recordset;
  CZRField& price = *records.AddField(u"Price", zrftCurrency);
  CZRField& weight = *records.AddField(u"Weight", zrftFloat);
  EXPECT_TRUE(
      report->LoadDataFromXML(uR"({"Rate": 7.25, "a": [{"Price": 1234.5, "Weight": 0.5}]})"));
  EXPECT_EQ(rate.AsFloat(), 7.25);
  const std::u16string xml =
      u"<xml>\r\n<row><Price>1234.5</Price><Weight>0.5</Weight></row>\r\n</xml>";
  EXPECT_EQ(records.SaveDataToXML(), xml);
  EXPECT_TRUE(records.LoadDataFromXML(xml));
  records.First();
  EXPECT_EQ(price.AsFloat(), 1234.5);
  EXPECT_EQ(weight.AsFloat(), 0.5);
  platform::SetLocale(0x0804);
}

TEST(Recordset, TemplatesKeepItsDefinition) {
  const std::u16string_view text =
      u"ConnectionString='xml'\r\nSortAsc=F\r\nItems Field\r\n"
      u"Item\r\nName=City\r\nLength=10\r\nDBFieldName=CITY_NAME\r\nEnd\r\n"
      u"Item\r\nName=Paid\r\nType=Boolean\r\nTrueText=yes\r\nFalseText=no\r\nEnd\r\n"
      u"Item\r\nName=Due\r\nType=DateTime\r\nFormat=yyyy-MM-dd\r\nEnd\r\n"
      u"End\r\nEnd\r\n";
  const auto loaded = CZRRecordset::Create(RecordsetOwner::Host);
  CRPropertyDecoderVeltrane reader(text);
  ASSERT_TRUE(loaded->LoadProperties(reader));
  const auto copy = CZRRecordset::Create(RecordsetOwner::Host);
  copy->Assign(loaded.get());
  for (const auto& recordset : {loaded, copy}) {
    EXPECT_EQ(recordset->SortAsc, 0);
    recordset->PrepareData();
    recordset->Append();
    // The text has 21 characters, and City's length of ten leaves "a long nam".
    recordset->FieldByDBName(u"city_name")->SetAsString(u"a long name of a city");
    recordset->FieldByName(u"Paid")->SetAsString(u"yes");
    recordset->FieldByName(u"Due")->SetValue(Variant(u"2024/2/29"));
    recordset->Post();
    EXPECT_EQ(recordset->FieldByName(u"City")->DisplayText(), u"a long nam");
    EXPECT_EQ(recordset->FieldByName(u"Paid")->DisplayText(), u"yes");
    EXPECT_EQ(recordset->FieldByName(u"Due")->DisplayText(), u"2024-02-29");

    CRPropertyEncoderVeltrane writer;
    writer.BeginObject(u"Recordset");
    recordset->SaveProperties(writer);
    // TrueText and FalseText come back as one Format, and City has no Type line because a string
    // is the default. The saved text thus equals the loaded one in meaning, not in wording.
    EXPECT_EQ(writer.GetText(),
              u"Object Recordset\r\n\tConnectionString='xml'\r\n\tSortAsc=F\r\n\tItems Field\r\n"
              u"\t\tItem\r\n\t\t\tName='City'\r\n\t\t\tLength=10\r\n\t\t\tDBFieldName='CITY_NAME'"
              u"\r\n\t\tEnd\r\n"
              u"\t\tItem\r\n\t\t\tName='Paid'\r\n\t\t\tType=Boolean\r\n\t\t\tFormat='yes:no'"
              u"\r\n\t\tEnd\r\n"
              u"\t\tItem\r\n\t\t\tName='Due'\r\n\t\t\tType=DateTime\r\n\t\t\tFormat='yyyy-MM-dd'"
              u"\r\n\t\tEnd\r\n"
              u"\tEnd\r\nEnd\r\n");
  }
}

TEST(Recordset, BinaryFieldsTakeBytes) {
  const TemporaryFolder folder;
  const auto recordset = CZRRecordset::Create(RecordsetOwner::Host);
  CZRField& picture = *recordset->AddField(u"Picture", zrftBinary);
  recordset->PrepareData();
  recordset->Append();
  EXPECT_THROW(picture.LoadFromMemory(0, 3), HResultError);
  picture.LoadFromMemory(reinterpret_cast<std::uint64_t>("abc"), 3);
  // The duplicate gets the three bytes too. It lies inside the first record, so two Posts are
  // needed.
  recordset->Duplicate();
  EXPECT_EQ(picture.DataSize(), 3);
  recordset->Post();
  recordset->Post();
  recordset->First();
  EXPECT_EQ(std::memcmp(reinterpret_cast<const void*>(picture.DataBuffer()), "abc", 3), 0);
}

// --- inside a report -------------------------------------------------------------------------

struct InReport : testing::Test {
  ComPtr<CZRReport> report = CZRReport::Create();
  ComPtr<CZRDetailGrid> grid = report->InsertDetailGrid();
  // Members are built in this order, from the report inwards. Holding the recordset itself lets a
  // test drop the report and go on using it.
  ComPtr<CZRRecordset> recordset = grid->Recordset;
  platform::ScriptEngine host;  // handles the report's events
  InReport() {
    DefineOrders(*recordset);
    host.AddItem(u"records", recordset->Dispatch());
  }
  void Handle(std::u16string_view functions) {
    // The functions are defined before the events are connected, and the prefix makes
    // onFetchRecord answer FetchRecord. A failed ASSERT leaves only this helper, not the test that
    // called it.
    ASSERT_FALSE(host.Run(functions));
    ASSERT_EQ(host.ConnectEvents(report->Dispatch(), u"on"), S_OK);
  }
};

TEST_F(InReport, HandlersCancelRecordsAndGiveTexts) {
  recordset->BeforePostRecordScript =
      u"if (Sender.FieldByName('City').AsString == 'skip') Sender.Cancel();";
  recordset->FieldByName(u"City")->GetDisplayTextScript =
      u"Sender.DisplayText = '<' + Sender.DisplayText + '>'; Sender.DisplayText;";
  recordset->PrepareData();
  for (const auto city : {u"a", u"skip", u"b"}) AddRecord(*recordset, city, 1);
  EXPECT_THAT(Column(*recordset, u"City"), ElementsAre(u"a", u"b"));
  recordset->First();
  EXPECT_EQ(recordset->FieldByName(u"City")->DisplayText(), u"<a>");
  EXPECT_EQ(recordset->FieldByName(u"Amount")->DisplayText(), u"1");
  // The recordset lives on through its own pointer, but without the report the display script no
  // longer runs.
  report.reset();
  EXPECT_EQ(recordset->FieldByName(u"City")->DisplayText(), u"a");
}

TEST_F(InReport, RecordsComeFromTheHostElseFromTheQuery) {
  // A record from the host makes the query unnecessary, and SkipQuery forbids it. With a designer
  // attached the query runs in spite of both, and its record comes before the host's. A
  // FetchRecordScript likewise replaces the query, except in the designer, where it adds to it.
  const struct {
    int host, script;
    bool isDesigned, skips;
    std::vector<std::u16string> cities;
  } cases[] = {
      {1, 0, false, false, {u"host"}},   {0, 0, false, false, {u"query"}},
      {0, 0, false, true, {}},           {1, 0, true, true, {u"query", u"host"}},
      {0, 1, false, false, {u"script"}}, {0, 1, true, false, {u"query", u"script"}},
  };
  const TemporaryFolder folder;
  std::ofstream(folder.path / "query.csv") << "query";
  recordset->ConnectionString = u"TXT";
  recordset->QuerySQL = platform::TextOfPath(folder.path / "query.csv");
  Handle(
      u"var count;"
      u"function onFetchRecord() {"
      u"  for (; count; --count) {"
      u"    records.Append(); records.FieldByName('City').AsString = 'host'; records.Post();"
      u"  }"
      u"}");
  for (const auto& [fromHost, script, isDesigned, skips, cities] : cases) {
    ASSERT_FALSE(host.Run(fromHost ? u"count = 1" : u"count = 0"));
    recordset->FetchRecordScript =
        script ? u"Sender.Append(); Sender.FieldByName('City').AsString = 'script'; Sender.Post();"
               : u"";
    report->CloseScripts();
    report->_AttachDesigner(isDesigned ? report->Dispatch() : nullptr);
    report->CancelLoadData();
    recordset->SkipQuery = skips;
    recordset->PrepareData();
    recordset->Fetch();
    EXPECT_EQ(Column(*recordset, u"City"), cities);
    EXPECT_EQ(report->DataLoaded(), !cities.empty());
    recordset->Fetch();  // now without asking the host or the query
    // The script runs again on a second Fetch and adds one more record: 1 + 1 in the fifth case, 2
    // + 1 in the sixth.
    EXPECT_EQ(recordset->RecordCount(), cities.size() + script);
    recordset->ReleaseData(true);
  }
}

TEST_F(InReport, GroupsSortFirst) {
  for (const auto fields : {u"City", u"City;Note"}) grid->Groups->Add()->ByFields = fields;
  // The groups' fields come before these, yet City takes its direction from here. An unknown name
  // is passed over, while Resort below, asked for nothing else, returns false.
  recordset->SortFields = u"Amount;City DESC;Unknown";
  recordset->PrepareData();
  int amount = 9;
  for (const auto city : {u"a", u"b", u"a", u"c", u"b"}) AddRecord(*recordset, city, amount--);
  Handle(u"function onBeforeSort(fields) { records.SortFields = fields + ';'; }");
  recordset->SortBySortFields();
  EXPECT_EQ(recordset->SortFields, u"Amount;City DESC;Unknown;");
  // City descending and then Amount ascending gives c 6, b 5, b 8, a 7, a 9.
  EXPECT_THAT(Column(*recordset, u"Amount"), ElementsAre(u"6", u"5", u"8", u"7", u"9"));
  EXPECT_FALSE(recordset->Resort(u"Unknown", 1, 0));
}

TEST_F(InReport, LongTextsContinueInFurtherRecords) {
  const RecordedMessages messages;
  grid->ColumnContent->GrowToNextRow = 1;
  auto* const column = grid->AddColumn(u"", u"", u"Note", 0);
  const int width = column->ContentCell()->Font->UsingFont()->CharacterWidth(u'1');
  column->Width = report->PixelsToUnit(3 * width + 3);  // three digits and the paddings
  recordset->SortFields = u"Amount";
  recordset->PrepareData(true);
  int amount = 3;
  for (const auto note : {u"12345678", u"", u"123"}) {
    recordset->Append();
    recordset->FieldByName(u"City")->SetAsString(u"c");
    recordset->FieldByName(u"Amount")->SetAsInteger(amount--);
    recordset->FieldByName(u"Note")->SetAsString(note);
    recordset->Post();
  }
  recordset->SortBySortFields();
  // Sorting could tear the pieces of a continued text apart, so the call leaves a message and the
  // order as it was. By Amount the last record would have come first.
  EXPECT_EQ(messages.texts.size(), 1u);
  // 12345678 is cut into 123, 456 and 78. The pieces repeat City but leave Amount null, so a sum
  // still counts the 3 once. The empty note is read back as null.
  EXPECT_THAT(Column(*recordset, u"Note"), ElementsAre(u"123", u"456", u"78", u"-", u"123"));
  EXPECT_THAT(Column(*recordset, u"City"), ElementsAre(u"c", u"c", u"c", u"c", u"c"));
  EXPECT_THAT(Column(*recordset, u"Amount"), ElementsAre(u"3", u"-", u"-", u"2", u"1"));
}

}  // namespace
}  // namespace ZRDefine
