// The same orders from every place that data can come from.
#include <gtest/gtest.h>

#include <fstream>

#include "Reuse/ZRDataSource/ConnectionMessages.h"
#include "define/Control/CZRMemoBox.h"
#include "define/Control/CZRPictureBox.h"
#include "define/Control/CZRStaticBox.h"
#include "define/Report/CZRReport.h"
#include "platform/script/engine.h"
#include "platform/text/encoding.h"
#include "support/database_server.h"
#include "support/http_server.h"
#include "support/loopback_port.h"
#include "support/recorded_messages.h"
#include "support/temporary_folder.h"
#include "user_texts.h"

namespace ZRDefine {
namespace {

using platform::ComPtr;
using platform::FromUtf8;
using platform::ToUtf8;

constexpr std::u16string_view kOrders =
    u"<xml>\r\n"
    u"<row><No>1</No><City>北京</City><Amount>12.5</Amount><Paid>1</Paid>"
    u"<Due>2024/1/31 13:05:09</Due><Note>a &quot;b&quot;, &lt;c&gt; 😀</Note></row>\r\n"
    u"<row><No>-2</No><City>O'Neil</City><Amount>0.25</Amount><Paid>0</Paid>"
    u"<Due>1899/12/1</Due><Note></Note></row>\r\n"
    u"<row><No>3</No><City></City><Amount></Amount><Paid></Paid><Due></Due><Note>\\</Note></row>"
    u"\r\n</xml>";

// English, German, French and British ways of writing numbers and dates, and the usual one last.
constexpr platform::LANGID kLanguages[] = {0x0409, 0x0407, 0x040C, 0x0809, 0x0804};

ComPtr<CZRReport> ReportOfOrders() {
  auto report = CZRReport::Create();
  CZRRecordset& records = *report->InsertDetailGrid()->Recordset;
  records.AddField(u"No", zrftInteger);
  records.AddField(u"City", zrftString)->SetLength(20);
  records.AddField(u"Amount", zrftCurrency);
  records.AddField(u"Paid", zrftBoolean);
  records.AddField(u"Due", zrftDateTime);
  records.AddField(u"Note", zrftString);
  return report;
}

std::u16string RecordsOfRun(CZRReport& report) {
  auto data = report.GenerateData();
  EXPECT_TRUE(data);
  auto text = report.DetailGrid->Recordset->SaveDataToXML();
  data.End();
  EXPECT_EQ(report.DetailGrid->Recordset->RecordCount(), 0);
  return text;
}

ComPtr<CZRReport> ReportOfQuery(std::u16string_view connection, std::u16string_view query) {
  auto report = ReportOfOrders();
  report->ConnectionString = connection;
  report->DetailGrid->Recordset->QuerySQL = query;
  return report;
}

void CreateOrders(std::u16string_view connection, bool readsBackslashes = false) {
  platform::Database database(connection);
  database.Run(
      u"create table orders (no int, city varchar(20), amount decimal(10,2), "
      u"paid boolean, due timestamp null, note text)");
  // Dates before 1970 are no timestamps everywhere.
  if (readsBackslashes) database.Run(u"alter table orders modify due datetime");
  const std::u16string backslash = readsBackslashes ? u"\\\\" : u"\\";
  database.Run(
      u"insert into orders values (1, '北京', 12.5, true, '2024-01-31 13:05:09', "
      u"'a \"b\", <c> 😀'), (-2, 'O''Neil', 0.25, false, '1899-12-01', ''), "
      u"(3, null, null, null, null, '" +
      backslash + u"')");
}

// Finds all orders but those of one city, whose name no text can break out of.
void TestParameters(std::u16string_view connection) {
  SCOPED_TRACE(ToUtf8(connection));
  const auto report = ReportOfOrders();
  report->ConnectionString = connection;
  const auto parameter = report->AddParameter(u"City", zrptString);
  const auto count = [&](std::u16string_view query, std::u16string_view city) {
    parameter->SetAsString(city);
    report->DetailGrid->Recordset->QuerySQL = query;
    auto data = report->GenerateData();
    EXPECT_TRUE(data);
    const auto records = report->DetailGrid->Recordset->RecordCount();
    data.End();
    return records;
  };
  for (const auto query : {u"select no from orders where city = :City",
                           u"select no from orders where city like '%:City%'",
                           u"select no from orders where '10:30' <> '' and city = '::City'",
                           u"/* ; */ select no from orders where city = :City;",
                           u"select no /* don't :City */ from orders where city = :City"}) {
    EXPECT_EQ(count(query, u"O'Neil"), 1);
    for (const auto city : {u"' or 1=1 -- ", u"\\' or 1=1 -- ", u"\\", u"北京' or '1'='1"}) {
      EXPECT_EQ(count(query, city), 0) << ToUtf8(query) << " " << ToUtf8(city);
    }
  }
  EXPECT_EQ(count(u"select no from orders where ::City", u"no > 0"), 2);
  // Two minus signs in a row would end the query.
  report->AddParameter(u"Less", zrptInteger)->SetAsInteger(-2);
  EXPECT_EQ(count(u"select no from orders where no = 1-:Less", u""), 1);
  if (connection.ends_with(u".db")) return;
  // A place that takes no value but in the query itself.
  EXPECT_EQ(count(u"select no from orders where due > date :City", u"2000-01-01"), 1);
}

TEST(DataSources, GiveTheSameRecords) {
  RecordedMessages messages;
  const TemporaryFolder folder;
  const auto path = [&](const char* name) { return FromUtf8((folder.path / name).native()); };
  const auto write = [&](const char* name, std::u16string_view text) {
    std::ofstream(folder.path / name) << ToUtf8(text);
    return path(name);
  };
  const DatabaseServer postgreSql(DatabaseServer::kPostgreSql), mariaDb(DatabaseServer::kMariaDb);
  std::ofstream(folder.path / "orders.db");
  CreateOrders(path("orders.db"));
  CreateOrders(postgreSql.ConnectionText());
  CreateOrders(mariaDb.ConnectionText(), true);
  const auto library = LibraryConnection(mariaDb);

  const auto xml = write("orders.xml", kOrders);
  const std::u16string jsonText =
      uR"({"Orders": [{"No": 1, "City": "北京", "Amount": 12.5, "Paid": true,
                       "Due": "2024-01-31 13:05:09", "Note": "a \"b\", <c> \ud83d\ude00"},
                      {"No": -2, "City": "O'Neil", "Amount": 0.25, "Paid": false,
                       "Due": "1899-12-01"}, {"No": 3, "Note": "\\"}]})";
  const auto json = write("orders.json", jsonText);
  const auto csv = write("orders.csv",
                         u"1,北京,12.5,1,2024-01-31 13:05:09,\"a \"\"b\"\", <c> 😀\"\r\n"
                         u"-2,O'Neil,0.25,0,1899-12-01,\r\n3,,,,,\\\r\n");
  HttpServer server(
      [&](const HttpServer::Request&) { return HttpServer::Answer{.body = ToUtf8(kOrders)}; });

  const std::u16string query = u"select * from orders order by abs(no)";
  const struct {
    std::u16string connection, query;
  } sources[] = {
      {path("orders.db"), query},
      {postgreSql.ConnectionText(), query},
      {u"OLEDB;Provider=MySQLProv;Data Source=127.0.0.1;Initial Catalog=orders;User "
       u"ID=report;Port=" +
           FromUtf8(std::to_string(mariaDb.Port())),
       query},
      {library, query},
      {u"XML", xml},
      {u"xml", json},
      {u"TXT", csv},
      {u"XML", FromUtf8(server.Url("/orders"))},
  };
  for (const platform::LANGID language : kLanguages) {
    platform::SetLocale(language);
    for (const auto& [connection, text] : sources) {
      EXPECT_EQ(RecordsOfRun(*ReportOfQuery(connection, text)), kOrders)
          << platform::NameOfLocale(language) << " " << ToUtf8(connection) << " " << ToUtf8(text);
    }
  }
  for (const auto& connection :
       {path("orders.db"), postgreSql.ConnectionText(), mariaDb.ConnectionText(), library}) {
    TestParameters(connection);
  }

  const auto report = ReportOfOrders();
  EXPECT_TRUE(report->LoadDataFromURL(csv));
  EXPECT_EQ(RecordsOfRun(*report), kOrders);
  EXPECT_TRUE(report->LoadDataFromXML(kOrders));
  EXPECT_EQ(RecordsOfRun(*report), kOrders);
  platform::ScriptEngine host;
  host.AddItem(u"records", report->DetailGrid->Recordset->Dispatch());
  ASSERT_FALSE(
      host.Run(u"function onFetchRecord() { orders.Orders.forEach(function (order) {"
               u"  records.Append();"
               u"  for (var name in order) records.FieldByName(name).Value = order[name];"
               u"  records.Post();"
               u"}); }"));
  ASSERT_FALSE(host.Run(u"var orders = " + jsonText));
  ASSERT_EQ(host.ConnectEvents(report->Dispatch(), u"on"), S_OK);
  EXPECT_EQ(RecordsOfRun(*report), kOrders);
  EXPECT_EQ(messages.texts, std::vector<std::u16string>());

  // A server that refuses somebody says whom.
  auto stranger = postgreSql.ConnectionText();
  stranger.replace(stranger.find(u"UID=report"), 10, u"UID=secret");
  EXPECT_FALSE(ReportOfQuery(stranger, query)->GenerateData());
  ASSERT_EQ(messages.texts.size(), 1u);
  EXPECT_EQ(messages.texts[0].find(u"secret"), std::u16string::npos) << ToUtf8(messages.texts[0]);
  EXPECT_NE(messages.texts[0].find(u"role ******"), std::u16string::npos);
}

TEST(DataSources, ValuesArriveWholeOrTheFailureIsShown) {
  RecordedMessages messages;
  const TemporaryFolder folder;
  const DatabaseServer postgreSql(DatabaseServer::kPostgreSql), mariaDb(DatabaseServer::kMariaDb);
  std::ofstream(folder.path / "a.db");
  const auto sqlite = FromUtf8((folder.path / "a.db").native());
  platform::Database(sqlite).Run(u"create table loose as select cast(1 as int) note");
  platform::Database(sqlite).Run(u"insert into loose values ('A-17'), (123456789012345678)");
  const auto postgres = postgreSql.ConnectionText(), maria = mariaDb.ConnectionText();
  const auto library = LibraryConnection(mariaDb);

  const std::u16string large = u"123456789012345678", longText(5000, u'中');
  const struct {
    std::vector<std::u16string> connections;
    std::u16string query;
    std::vector<std::u16string> notes;
    bool fails = false;
  } cases[] = {
      {{postgres, maria, library}, u"select " + large + u" note", {large}},
      {{postgres, maria, library}, u"select repeat('中', 5000) note", {longText}},
      // Bytes in a field for texts: a picture stays one, and a text may begin like a picture.
      {{sqlite, maria, library},
       u"select x'89504E470D0A1A0A00' note union all select x'424D5720333230'",
       {u"data:image/png;base64,iVBORw0KGgoA", u"BMW 320"}},
      {{postgres},
       u"select cast('\\x89504E470D0A1A0A00' as bytea) note",
       {u"data:image/png;base64,iVBORw0KGgoA"}},
      {{library}, u"select cast('-00:30' as time) note", {u"-00:30:00"}},
      {{library}, u"select cast('100:30' as time) note", {u"100:30:00"}},
      {{sqlite}, u"select * from loose", {u"1", u"A-17", large}},
      // A column without a size, in the middle of a block of rows.
      {{postgres},
       u"select cast(repeat('中', n) as varchar) note from (values (1), (5000), (2)) t (n)",
       {u"中", longText, u"中中"}},
      // Statements without a result run once.
      {{sqlite, postgres, maria}, u"create table t (note int)", {}},
      {{sqlite, postgres, library}, u"insert into t values (7)", {}},
      {{sqlite, postgres, maria}, u"select * from t", {u"7"}},
      {{postgres}, u"insert into t values (8); select * from t", {u"7", u"8"}},
      // A batch gives its first result, and all of it runs.
      {{sqlite},
       u"create temp table z(x); insert into z values('a;b');; select x note from z; select 2 "
       u"note; delete from t",
       {u"a;b"}},
      {{sqlite}, u"select count(*) note from t; -- it's; empty", {u"0"}},
      {{sqlite},
       u"create temp table z(x); /* ; */ create temp trigger more after insert on z begin "
       u"insert into t values (case when 1 then 5 end); insert into t values (6); end; "
       u"insert into z values (1); select * from t",
       {u"5", u"6"}},
      {{sqlite}, u"select 1 note; select * from missing", {}, true},
      // Failures behind the first rows.
      {{postgres}, u"select 1 / (5000 - n) note from generate_series(1, 6000) n", {}, true},
      {{maria, library},
       u"select (select 1 union select if(seq > 5000, 2, 1)) note from seq_1_to_6000",
       {},
       true},
  };
  for (const auto& [connections, query, notes, fails] : cases) {
    for (const auto& connection : connections) {
      SCOPED_TRACE(ToUtf8(connection + u" " + query));
      messages.texts.clear();
      const auto report = ReportOfOrders();
      CZRRecordset& records = *report->DetailGrid->Recordset;
      records.ConnectionString = connection;
      records.QuerySQL = query;
      report->_PullData();
      std::vector<std::u16string> found;
      for (std::int32_t i = 0; i < records.RecordCount(); ++i) {
        records.MoveTo(i);
        found.push_back(records.FieldByName(u"Note")->AsString().str());
      }
      EXPECT_EQ(found, notes);
      EXPECT_EQ(messages.texts.size(), fails ? 1u : 0u);
      report->CancelLoadData();
    }
  }
}

TEST(DataSources, ANumberThatItsFieldCannotHoldFailsTheQuery) {
  RecordedMessages messages;
  const TemporaryFolder folder;
  std::ofstream(folder.path / "a.db");
  const auto sqlite = FromUtf8((folder.path / "a.db").native());
  const DatabaseServer mariaDb(DatabaseServer::kMariaDb);
  const struct {
    std::u16string query;
    bool succeeds;
  } cases[] = {{u"select -9223372036854775808 no", true},
               {u"select 9223372036854775807 no", true},
               {u"select 9223372036854775808 no", false},
               {u"select 1e19 no", false},
               {u"select 1e18 amount", false}};
  for (const auto& connection : {sqlite, mariaDb.ConnectionText(), LibraryConnection(mariaDb)}) {
    for (const auto& [query, succeeds] : cases) {
      SCOPED_TRACE(ToUtf8(connection + u" " + query));
      messages.texts.clear();
      const auto report = ReportOfQuery(connection, query);
      EXPECT_EQ(report->GenerateData().Report() != nullptr, succeeds);
      EXPECT_EQ(messages.texts.size(), succeeds ? 0u : 1u);
    }
  }
}

TEST(DataSources, WholeNumbersKeepAllTheirDigits) {
  RecordedMessages messages;
  const TemporaryFolder folder;
  std::ofstream(folder.path / "a.db");
  const auto sqlite = FromUtf8((folder.path / "a.db").native());
  const DatabaseServer postgreSql(DatabaseServer::kPostgreSql), mariaDb(DatabaseServer::kMariaDb);
  const std::u16string large = u"9007199254740993";  // The next double is one less.
  for (const auto& connection : {sqlite, postgreSql.ConnectionText(), mariaDb.ConnectionText(),
                                 LibraryConnection(mariaDb)}) {
    SCOPED_TRACE(ToUtf8(connection));
    platform::Database(connection.starts_with(u"MYSQL") ? mariaDb.ConnectionText() : connection)
        .Run(u"create table if not exists calls (no bigint, city varchar(20))");
    const auto report = ReportOfQuery(connection, u"select " + large + u" no where :No = " + large);
    auto& number = *report->DetailGrid->Recordset->FieldByName(u"No");
    number.SetFormat(u"#,##0");
    auto& parameter = *report->AddParameter(u"No", zrptInteger);
    parameter.SetAsString(large);
    auto data = report->GenerateData();
    ASSERT_TRUE(data);
    ASSERT_EQ(report->DetailGrid->Recordset->RecordCount(), 1);
    EXPECT_EQ(number.AsString().str(), large);
    EXPECT_EQ(number.DisplayText(), u"9,007,199,254,740,993");
    EXPECT_EQ(number.AsInteger(), INT32_MAX);
    data.End();
  }
  const auto report = ReportOfOrders();
  const auto& records = *report->DetailGrid->Recordset;
  for (const std::u16string before : {u"{\"t\":[{\"No\":", u"<x><r><No>", u"<x><r No='", u""}) {
    const std::u16string after = before.starts_with(u'{')  ? u"}]}"
                                 : before.ends_with(u'>')  ? u"</No></r></x>"
                                 : before.ends_with(u'\'') ? u"'/></x>"
                                                           : u",x";
    EXPECT_TRUE(report->LoadDataFromXML(before + u"13800138000" + after));
    EXPECT_EQ(records.FieldByName(u"No")->AsString(), u"13800138000");
    EXPECT_EQ(messages.texts.size(), 0u);
    EXPECT_FALSE(report->LoadDataFromXML(before + u"99999999999999999999" + after));
    ASSERT_EQ(messages.texts.size(), 1u);
    EXPECT_NE(messages.texts[0].find(u"'No'"), std::u16string::npos) << ToUtf8(messages.texts[0]);
    messages.texts.clear();
    report->CancelLoadData();
  }
}

TEST(DataSources, SumsAreTheSameInEveryLocale) {
  const RecordedMessages messages;
  const TemporaryFolder folder;
  std::ofstream(folder.path / "a.db");
  const auto connection = FromUtf8((folder.path / "a.db").native());
  platform::Database(connection).Run(u"create table money (amount decimal(10,2))");
  platform::Database(connection).Run(u"insert into money values (100.25), (20.50)");
  const auto report = CZRReport::Create();
  report->ConnectionString = connection;
  report->QuerySQL = u"select sum(amount) total from money";
  const auto* const total = report->AddParameter(u"Total", zrptFloat);
  CZRRecordset& records = *report->InsertDetailGrid()->Recordset;
  records.QuerySQL = u"select amount from money order by amount desc";
  records.AddField(u"Amount", zrftString);  // It has no type of its own.
  auto& controls = *report->InsertReportFooter()->Controls;
  const struct {
    std::u16string_view name, text;
    double value;
  } boxes[] = {
      {u"Sum", u"[#Sum(Amount)#]", 120.75},
      {u"Large", u"Total: [#Sum(Amount)*10:#,##0.00#] in all", 0},
      {u"", u"[#Large*2#]", 2415},
      {u"Price", u"Price: [#Amount#]", 0},
      {u"", u"[#Price*2#]", 200.5},
      {u"Plain", u"About 12.5", 0},
      {u"", u"[#Plain*2#]", 25},
      {u"Shown", u"[#Large#]", 0},
      {u"", u"[#Shown*2#]", 2415},
  };
  std::vector<ComPtr<CZRControl>> made;
  for (const auto& [name, text, value] : boxes) {
    made.push_back(controls.Add(zrctMemoBox));
    made.back()->Name = name;
    dynamic_cast<CZRMemoBox&>(*made.back()).Text = text;
  }
  for (const platform::LANGID language : kLanguages) {
    SCOPED_TRACE(platform::NameOfLocale(language));
    platform::SetLocale(language);
    auto data = report->GenerateData();
    ASSERT_TRUE(data);
    EXPECT_EQ(total->AsFloat(), 120.75);
    records.First();
    for (std::size_t i = 0; i < made.size(); ++i) {
      auto& box = dynamic_cast<CZRMemoBox&>(*made[i]);
      if (boxes[i].value == 0) continue;  // The next box reads this one.
      EXPECT_EQ(box.AsFloat(), boxes[i].value) << ToUtf8(boxes[i].text);
    }
    data.End();
  }
  EXPECT_TRUE(messages.texts.empty());
}

// A parameter without a type takes what it is given.
TEST(DataSources, ADateFindsItsDayAndANumberItsRate) {
  const RecordedMessages messages;
  const TemporaryFolder folder;
  std::ofstream(folder.path / "a.db");
  const auto sqlite = FromUtf8((folder.path / "a.db").native());
  const DatabaseServer postgreSql(DatabaseServer::kPostgreSql), mariaDb(DatabaseServer::kMariaDb);
  platform::SetLocale(0x0407);  // It writes 0,5.
  for (const auto& connection : {sqlite, postgreSql.ConnectionText(), mariaDb.ConnectionText(),
                                 LibraryConnection(mariaDb)}) {
    if (!connection.starts_with(u"MYSQL")) {
      platform::Database database(connection);
      database.Run(u"create table days (day date, rate double precision)");
      database.Run(
          u"insert into days values ('2026-07-31', 5), ('2026-08-01', 0.5), ('2026-08-02', 0)");
    }
    const auto report = ReportOfQuery(connection, {});
    report->AddParameter(u"R", zrptString)->SetAsFloat(0.5);
    auto& day = *report->AddParameter(u"D", zrptString);
    day.SetAsDateTime(46235);  // 1 August 2026
    for (const auto& [type, format] :
         {std::pair(zrptString, u""), std::pair(zrptDateTime, u""),
          std::pair(zrptDateTime, u"yyyy年M月d日"), std::pair(zrptDateTime, u"yyyy-MM-dd")}) {
      day.DataType = type;
      day.Format = format;
      for (const auto& [query, count] : {std::pair(u"select 1 no from days where day = :D", 1),
                                         std::pair(u"select 1 no from days where day >= :D", 2),
                                         std::pair(u"select 1 no from days where rate = :R", 1)}) {
        report->DetailGrid->Recordset->QuerySQL = query;
        auto data = report->GenerateData();
        EXPECT_TRUE(data);
        EXPECT_EQ(report->DetailGrid->Recordset->RecordCount(), count)
            << ToUtf8(connection) << " " << type << " " << ToUtf8(format) << " " << ToUtf8(query);
        data.End();
      }
    }
  }
  platform::SetLocale(0x0804);
  EXPECT_TRUE(messages.texts.empty());
}

// MariaDB's texts and times reach fields of other types the same way through both drivers.
TEST(DataSources, FieldsConvertWhatIsNotOfTheirType) {
  const RecordedMessages messages;
  const DatabaseServer mariaDb(DatabaseServer::kMariaDb);
  const std::pair<std::u16string_view, std::u16string_view> cases[] = {
      {u"select '' due, ' 42' no, '+4.5' amount, 'true' paid",
       u"<No>42</No><City></City><Amount>4.5</Amount><Paid>1</Paid><Due></Due><Note></Note>"},
      {u"select 'n/a' due, '1,234.5' amount, 'F' paid, cast('-10:00' as time) note",
       u"<No></No><City></City><Amount>1234.5</Amount><Paid>0</Paid><Due></Due>"
       u"<Note>-10:00:00</Note>"},
      {u"select cast('30:15:00' as time) amount, cast('30:15:00' as time) note, "
       u"cast('13:30' as time) due",
       u"<No></No><City></City><Amount>1.2604</Amount><Paid></Paid><Due>13:30:00</Due>"
       u"<Note>30:15:00</Note>"},
  };
  for (const auto& [query, record] : cases) {
    for (const auto& connection : {mariaDb.ConnectionText(), LibraryConnection(mariaDb)}) {
      EXPECT_EQ(RecordsOfRun(*ReportOfQuery(connection, query)),
                u"<xml>\r\n<row>" + std::u16string(record) + u"</row>\r\n</xml>")
          << ToUtf8(connection);
    }
  }
  EXPECT_TRUE(messages.texts.empty());
}

TEST(DataSources, AQueryWithoutRowsShowsNothingOfAnEarlierOne) {
  const RecordedMessages messages;
  const TemporaryFolder folder;
  std::ofstream(folder.path / "a.db");
  const auto report = CZRReport::Create();
  report->ConnectionString = FromUtf8((folder.path / "a.db").native());
  auto& number = *report->AddParameter(u"No", zrptInteger);
  auto& customer = *report->AddParameter(u"Customer", zrptString);
  auto& controls = *report->InsertReportHeader()->Controls;
  const ComPtr<CZRControl> title = controls.Add(zrctStaticBox), logo = controls.Add(zrctPictureBox);
  title->Name = u"Title";
  logo->Name = u"Logo";
  auto& text = dynamic_cast<CZRStaticBox&>(*title).Text;
  auto& picture = dynamic_cast<CZRPictureBox&>(*logo);
  text = u"none";
  picture.Picture()->SetBytes("own");
  report->QuerySQL =
      u"select no No, 'Anna' customer, 'of ' || no title, x'4142' logo "
      u"from (select 1 no union select 2) where no = :No";
  const auto export_ = [&](std::int32_t wanted) {
    number.SetAsInteger(wanted);
    auto data = report->GenerateData();
    EXPECT_TRUE(data);
    data.End();
    return ToUtf8(number.AsString()) + " " + ToUtf8(customer.AsString()) + " " + ToUtf8(text) +
           " " + picture.Picture()->Bytes();
  };
  EXPECT_EQ(export_(1), "1 Anna of 1 AB");
  EXPECT_EQ(export_(999), "999  none own");
  EXPECT_EQ(export_(2), "2 Anna of 2 AB");
  // The host gives what the query has given, and that is the host's from then on.
  customer.SetAsString(u"Anna");
  text = u"of 2";
  picture.Picture()->SetBytes("AB");
  EXPECT_EQ(export_(999), "999 Anna of 2 AB");
  EXPECT_EQ(export_(1), "1 Anna of 1 AB");
  EXPECT_TRUE(report->LoadDataFromXML(u"{\"Title\": \"loaded\"}"));
  EXPECT_EQ(export_(999), "999 Anna loaded AB");
  const auto noPicture = ZRReuse::GetLangString(TextId::PictureNotReadable, {u"Logo"});
  EXPECT_EQ(messages.texts, std::vector(3, noPicture)) << "each run that finds the logo tells so";
}

// The limit for connecting is 15 seconds, and the threads wait side by side.
TEST(DataSources, ASilentServerCountsAsMissing) {
  RecordedMessages messages;
  const LoopbackPort port;
  port.Listen();
  const auto place = u"Server=127.0.0.1;Port=" + FromUtf8(std::to_string(port.Number()));
  const auto start = std::chrono::steady_clock::now();
  std::vector<std::thread> threads;
  for (const std::u16string driver :
       {u"Driver=PostgreSQL Unicode;Database=x;UID=x;", u"Driver=MariaDB;UID=x;"}) {
    threads.emplace_back(
        [&, driver] { EXPECT_THROW(platform::Database(driver + place), platform::DatabaseError); });
  }
  EXPECT_FALSE(ReportOfQuery(u"MYSQL;User=x;" + place, u"select 1")->GenerateData());
  for (auto& thread : threads) thread.join();
  EXPECT_LT(std::chrono::steady_clock::now() - start, std::chrono::seconds(40));
  EXPECT_EQ(messages.texts.size(), 1u);
}

TEST(DataSources, TheReportsOwnQueryGivesItsValues) {
  const RecordedMessages messages;
  const TemporaryFolder folder;
  std::ofstream(folder.path / "a.db");
  const auto report = CZRReport::Create();
  report->ConnectionString = FromUtf8((folder.path / "a.db").native());
  report->AddParameter(u"Total", zrptFloat);
  report->AddParameter(u"From", zrptDateTime)->SetAsDateTime(45322.5);
  auto& controls = *report->InsertReportHeader()->Controls;
  const ComPtr<CZRControl> title = controls.Add(zrctStaticBox), logo = controls.Add(zrctPictureBox);
  title->Name = u"Title";
  logo->Name = u"Logo";
  report->QuerySQL =
      u"select 12.5 total, 'from ' || :From title, -3 logo, 1 union select 1, 2, 3, 4 "
      u"order by 1 desc";
  auto data = report->GenerateData();
  EXPECT_TRUE(data);
  EXPECT_EQ(report->ParameterByName(u"Total")->AsFloat(), 12.5);
  EXPECT_EQ(dynamic_cast<CZRStaticBox&>(*title).Text, u"from 2024-01-31 12:00:00");
  data.End();
  EXPECT_TRUE(messages.texts.empty());
}

TEST(DataSources, AFailedQueryExportsNothingAndOneWithoutRowsDoes) {
  RecordedMessages messages;
  const TemporaryFolder folder;
  const auto path = [&](const char* name) { return (folder.path / name).u16string(); };
  std::ofstream(folder.path / "a.db");
  std::ofstream(folder.path / "none.xml") << "<xml></xml>";
  std::ofstream(folder.path / "bad.xml") << "<xml><row></xml>";
  HttpServer server([](const HttpServer::Request&) { return HttpServer::Answer{.status = 500}; });
  const struct {
    std::u16string connection, query;
    bool succeeds = false;
  } cases[] = {
      {path("a.db"), u"select 1 no where 0", true},
      {u"XML", path("none.xml"), true},
      {path("missing.db"), u"select 1"},
      {path("a.db"), u"select * from missing"},
      {u"MYSQL;server=127.0.0.1;port=1", u"select 1"},
      {u"XML", path("missing.xml")},
      {u"XML", path("bad.xml")},
      {u"TXT", FromUtf8(server.Url("/orders"))},
  };
  for (const auto& [connection, query, succeeds] : cases) {
    for (const bool isReportsOwn : {false, true}) {
      SCOPED_TRACE(ToUtf8(connection + u" " + query) + (isReportsOwn ? ", the report's own" : ""));
      messages.texts.clear();
      const auto report = ReportOfQuery(connection, isReportsOwn ? u"" : query);
      if (isReportsOwn) report->QuerySQL = query;
      EXPECT_EQ(report->ExportDirect(zretPDF, path("a.pdf"), 0, 0), succeeds);
      EXPECT_EQ(std::filesystem::remove(folder.path / "a.pdf"), succeeds);
      EXPECT_EQ(messages.texts.size(), succeeds ? 0u : 1u);
      EXPECT_FALSE(report->Running() || report->DataLoaded());
    }
  }
}

TEST(DataSources, FailuresSayWhatFailedAndHideWhoAsked) {
  RecordedMessages messages;
  const TemporaryFolder folder;
  const auto missing = FromUtf8((folder.path / "none.db").native());
  std::ofstream(folder.path / "a.db");
  const auto empty = FromUtf8((folder.path / "a.db").native());
  const struct {
    std::u16string connection, query;
    std::vector<std::u16string> said;
  } cases[] = {
      {u"Driver=SQLite3;User=me;Database=" + missing + u";Password='a;b'",
       u"select 1",
       {u"明细记录集", u"User=******;Database=" + missing + u";Password=******'"}},
      {empty,
       u"select * from 没有",
       {u"明细记录集", u"'select * from 没有'", u"no such table: 没有"}},
      {empty, u"select 1 limit :Unknown", {u"‘Unknown’"}},
      {u"Provider=Unheard.Of;Extended Properties=\"UID=secret;Port=1\"",
       u"select 1",
       {u"Unheard.Of;Extended Properties=\"UID=******;Port=1\""}},
      {u"MYSQL;server=127.0.0.1;port=1;pwd=secret", u"select 1", {u"pwd=******", u"Can't connect"}},
      {u"Provider=x;Database Password=secret", u"select 1", {u"Database Password=******"}},
      {u"Provider=x;Key=secret;Server=db", u"select 1", {u"Key=******;Server=db"}},
      {u"Provider=x;pqopt={user=a password=secret};Port=1", u"select 1", {u"pqopt=******;Port=1"}},
      {u"XML",
       u"http://127.0.0.1:1/a?id=5&access_token=secret&Password=secret#b",
       {u"/a?id=5&access_token=******&Password=******#b"}},
      {u"postgresql://user:secret@host/db", u"select 1", {u"postgresql://user:***@host/db"}},
      {u"mysql://user:secret@host/db?port=1&password=secret",
       u"select 1",
       {u"mysql://user:***@host/db?port=1&password=******"}},
      {u"ORACLE", u"select 1", {u"Oracle"}},
  };
  for (const auto& [connection, query, said] : cases) {
    messages.texts.clear();
    EXPECT_FALSE(ReportOfQuery(connection, query)->GenerateData()) << ToUtf8(query);
    ASSERT_FALSE(messages.texts.empty());
    for (const auto& text : said) {
      EXPECT_NE(messages.texts[0].find(text), std::u16string::npos)
          << ToUtf8(messages.texts[0]) << "\nlacks " << ToUtf8(text);
    }
    for (const auto& text : messages.texts) {
      EXPECT_EQ(text.find(u"secret"), std::u16string::npos) << ToUtf8(text);
    }
  }
}

}  // namespace
}  // namespace ZRDefine
