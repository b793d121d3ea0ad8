// Databases in circumstances that the template's author has not chosen: the host's locale, a
// network that fails, and the settings of a server.
#include <gmock/gmock.h>

#include <fstream>

#include "define/Report/CZRReport.h"
#include "platform/text/encoding.h"
#include "support/cut_connection.h"
#include "support/database_server.h"
#include "support/process_locale.h"
#include "support/recorded_messages.h"

namespace ZRDefine {
namespace {

using platform::FromUtf8;
using platform::ToUtf8;
using testing::ElementsAre;
using Texts = std::vector<std::u16string>;

// Gives each test a fresh SQLite database, a recorder for messages, and Names, which sends one
// query through a whole report. The constructor's body may use folder and sqlite because members
// are initialised before it runs.
struct Connections : testing::Test {
  Connections() {
    // SQLite takes an empty file for an empty database. The stream is a temporary that closes at
    // the end of the statement, and the bare path then serves as the connection text.
    std::ofstream(folder.path / "a.db");
    sqlite = FromUtf8((folder.path / "a.db").native());
  }

  // Answers the values of the column Name in each record, or one that says so after a failure.
  Texts Names(std::u16string_view connection, std::u16string_view query,
              std::u16string_view parameter = {}) {
    const auto report = CZRReport::Create();
    CZRRecordset& records = *report->InsertDetailGrid()->Recordset;
    auto& name = *records.AddField(u"Name", zrftString);
    records.ConnectionString = connection;
    records.QuerySQL = query;
    report->AddParameter(u"Name", zrptString)->SetAsString(parameter);
    const auto data = report->GenerateData();
    // A failure gives one text and a query without matching rows gives an empty list, so the tests
    // can tell the two apart.
    if (!data) return {u"failed"};
    Texts names;
    // The field reads from the current record, so the report that holds it has to live until the
    // loop is over.
    for (records.First(); !records.Eof(); records.Next()) names.push_back(name.AsString().str());
    return names;
  }

  const TemporaryFolder folder;
  std::u16string sqlite;
  RecordedMessages messages;
};

TEST_F(Connections, GiveTheSameInEveryLocaleOfTheProcess) {
  const DatabaseServer postgreSql(DatabaseServer::kPostgreSql), mariaDb(DatabaseServer::kMariaDb);
  // The table is not created through LibraryConnection(mariaDb), which is read below: it leads to
  // the same server, where a second create table would fail.
  for (const auto& connection : {sqlite, postgreSql.ConnectionText(), mariaDb.ConnectionText()}) {
    platform::Database database(connection);
    database.Run(u"create table money (amount decimal(12,2), rate float, due date)");
    // 20.25 lies between 20 and 20.5. If the parameter Least lost its fraction at a decimal comma,
    // the condition would be amount > 20 and the record count 2 instead of 1.
    database.Run(u"insert into money values (650.63, 1.5, '2024-01-31'), (20.25, 2.5, null)");
  }
  for (const std::string country : {"de_DE", "tr_TR"}) {
    const ProcessLocale locale(country);
    const std::string before = std::setlocale(LC_ALL, nullptr);
    for (const auto& connection : {sqlite, postgreSql.ConnectionText(), mariaDb.ConnectionText(),
                                   LibraryConnection(mariaDb)}) {
      SCOPED_TRACE(country + ' ' + ToUtf8(connection));
      const auto report = CZRReport::Create();
      report->ConnectionString = connection;
      report->QuerySQL = u"select sum(amount) total from money";
      // The report's own query fills this parameter from the column total: 650.63 + 20.25 =
      // 670.88.
      const auto& total = *report->AddParameter(u"Total", zrptFloat);
      report->AddParameter(u"Least", zrptFloat)->SetAsFloat(20.5);
      CZRRecordset& records = *report->InsertDetailGrid()->Recordset;
      records.QuerySQL = u"select * from money where amount > :Least";
      auto &amount = *records.AddField(u"Amount", zrftCurrency),
           &rate = *records.AddField(u"Rate", zrftFloat),
           &due = *records.AddField(u"Due", zrftDateTime);
      const auto data = report->GenerateData();
      ASSERT_TRUE(data);
      records.First();
      EXPECT_EQ(records.RecordCount(), 1);
      EXPECT_EQ(amount.AsFloat(), 650.63);
      EXPECT_EQ(rate.AsFloat(), 1.5);
      // Dates count in days from 1899-12-30: 2024-01-01 is 45292, and 30 days later it is 45322.
      EXPECT_EQ(due.AsDateTime(), 45322);
      EXPECT_NEAR(total.AsFloat(), 670.88, 1e-9);
    }
    EXPECT_THAT(messages.texts, testing::IsEmpty());
    EXPECT_THAT(Names(u"Driver=MariaDB Unicode;UID=x;Server=127.0.0.1;Port=1", u"select 1"),
                ElementsAre(u"failed"));
    ASSERT_EQ(messages.texts.size(), 1u);
    EXPECT_THAT(ToUtf8(messages.texts[0]), testing::HasSubstr("127.0.0.1"));
    // The next country expects an empty list after its successful reports, so the message of this
    // failure has to go.
    messages.texts.clear();
    EXPECT_EQ(std::setlocale(LC_ALL, nullptr), before);
  }
}

TEST_F(Connections, ThatBreakWhileRowsArriveFailTheReportAndNoMore) {
  const DatabaseServer postgreSql(DatabaseServer::kPostgreSql), mariaDb(DatabaseServer::kMariaDb);
  // Puts the port of the cutting connection in place of the server's. It looks from the end, as
  // the same digits might occur earlier in the text, and changes its own copy. Without the digits,
  // replace would throw.
  const auto through = [](std::u16string connection, int port, int cutPort) {
    const auto digits = FromUtf8(std::to_string(port));
    return connection.replace(connection.rfind(digits), digits.size(),
                              FromUtf8(std::to_string(cutPort)));
  };
  // Each row has 60 characters, 3 for tea times 20, so 50000 rows make about 3 MB: enough for a
  // break in the middle of the transfer.
  const struct {
    const DatabaseServer& server;
    std::u16string connection, query;
  } cases[] = {
      {postgreSql, postgreSql.ConnectionText(),
       u"select repeat('tea', 20) as name from generate_series(1, 50000)"},
      {mariaDb, mariaDb.ConnectionText(), u"select repeat('tea', 20) name from seq_1_to_50000"},
      {mariaDb, LibraryConnection(mariaDb), u"select repeat('tea', 20) name from seq_1_to_50000"},
  };
  for (const auto& [server, text, query] : cases) {
    SCOPED_TRACE(ToUtf8(text));
    CutConnection cut(server.Port());
    const auto connection = through(text, server.Port(), cut.Port());
    // The uncut run comes first because it measures how much passes, from which the limits are
    // derived. A whole of 3,500,000 would give 35,000, then 1,750,000, then 3,495,000, which is
    // shortly before the end.
    EXPECT_EQ(Names(connection, query).size(), 50000u);
    const std::size_t whole = cut.Passed;
    for (const std::size_t limit : {whole / 100, whole / 2, whole - 5000}) {
      cut.Limit = limit;
      messages.texts.clear();
      // Rows that arrived before the break must not pass for a result, however many they are.
      EXPECT_THAT(Names(connection, query), ElementsAre(u"failed")) << limit;
      EXPECT_EQ(messages.texts.size(), 1u);
    }
    // Without a limit the same connection text has to work again, so nothing of the broken runs
    // may linger.
    cut.Limit = SIZE_MAX;
    EXPECT_EQ(Names(connection, query).size(), 50000u);
  }
}

TEST_F(Connections, AParameterStaysAValueWhateverABackslashMeans) {
  const DatabaseServer server(DatabaseServer::kMariaDb);
  platform::Database database(server.ConnectionText());
  database.Run(u"create table customers (name varchar(20), folder varchar(20))");
  // The server gets 'a\\b' and stores a\b, as backslashes still escape at this point.
  database.Run(u"insert into customers values ('a\\\\b', 'D:'), ('it''s', 'D:')");
  for (const bool escapes : {true, false}) {
    // A global mode holds for sessions opened later, such as those that Names opens below.
    database.Run(escapes ? u"set global sql_mode = ''"
                         : u"set global sql_mode = 'NO_BACKSLASH_ESCAPES'");
    const std::u16string query = u"select name from customers # it's\nwhere folder <> 'C:" +
                                 std::u16string(escapes ? 2 : 1, u'\\') + u"' and name = :Name";
    for (const auto& connection : {server.ConnectionText(), LibraryConnection(server)}) {
      SCOPED_TRACE(ToUtf8(connection + u" " + query));
      // Pasted into the query as it is, this value would make the condition true for both rows.
      EXPECT_THAT(Names(connection, query, u"name or 1=1"), testing::IsEmpty());
      EXPECT_THAT(Names(connection, query, u"' or 1=1 #"), testing::IsEmpty());
      // Doubling the quote is not enough while backslashes escape: in '\'' the backslash takes the
      // first quote and the second one ends the text.
      EXPECT_THAT(Names(connection, query, u"\\' or 1=1 #"), testing::IsEmpty());
      EXPECT_THAT(Names(connection, query, u"a\\b"), ElementsAre(u"a\\b"));
      EXPECT_THAT(Names(connection, query, u"it's"), ElementsAre(u"it's"));
      EXPECT_THAT(messages.texts, testing::IsEmpty());
    }
  }
}

}  // namespace
}  // namespace ZRDefine
