/*
 * Runs one shared set of statements against the embedded database, PostgreSQL and MariaDB, then
 * checks what is particular to each. The Shown functions flatten results into lists of strings
 * whose prefixes tell the kinds of values apart, so a value of the wrong kind fails as a wrong one
 * does. The translation of connection texts is tested by itself, without a database.
 */
#include "platform/database/database.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <clocale>
#include <fstream>

#include "platform/database/connection_text.h"
#include "platform/text/encoding.h"
#include "platform/text/locale.h"
#include "support/database_server.h"
#include "support/time_zone.h"

namespace platform {
namespace {

using testing::ElementsAre;

// Rows as texts that tell the kinds apart.
std::string Shown(const DatabaseValue& value) {
  // std::visit picks the overload for the kind the value holds. A kind that no overload fits stops
  // the compilation.
  struct {
    std::string operator()(std::monostate) { return "null"; }
    std::string operator()(std::int64_t number) { return "i" + std::to_string(number); }
    std::string operator()(double number) { return "f" + ToUtf8(TextOfDouble(number)); }
    std::string operator()(bool value) { return value ? "true" : "false"; }
    std::string operator()(DatabaseDate value) { return "d" + ToUtf8(TextOfDate(value.date)); }
    // The value counts days, so 30.25 hours arrive as about 1.26 and are multiplied back by 24.
    std::string operator()(DatabaseDuration value) {
      return ToUtf8(TextOfDouble(24 * value.days)) + " hours: " + ToUtf8(value.text);
    }
    std::string operator()(std::u16string_view text) { return ToUtf8(text); }
    std::string operator()(std::span<const std::byte> bytes) {
      return "b" + std::string(reinterpret_cast<const char*>(bytes.data()), bytes.size());
    }
  } show;
  return std::visit(show, value);
}

// Uses up the rows. The list runs along each row in turn, so 2 rows of 10 columns give 20 strings
// without a mark between the rows.
std::vector<std::string> Shown(DatabaseRows& rows) {
  std::vector<std::string> result;
  while (rows.Next()) {
    for (std::size_t i = 0; i < rows.ColumnNames().size(); ++i) {
      result.push_back(Shown(rows.Value(i)));
    }
  }
  return result;
}

// The rows from Run live until the end of the statement, long enough for Shown to copy them into
// strings.
std::vector<std::string> Query(Database& database, std::u16string_view sql) {
  return Shown(*database.Run(sql));
}

// The statements run in the order given, and none may return a row.
void Execute(Database& database, std::initializer_list<std::u16string_view> statements) {
  for (const auto sql : statements) EXPECT_FALSE(database.Run(sql)->Next());
}

// What every database has to give, whatever its driver is like.
void TestDatabase(Database& database, std::u16string_view bytesType, std::u16string_view bytes) {
  // The timestamp column says null outright because MariaDB may otherwise make such a column not
  // null, and the second insert leaves it out. The type and the literal for bytes come from the
  // caller, as they differ between databases.
  Execute(database, {u"create table 订单 (n int, s smallint, b bigint, f double precision, "
                     u"c decimal(10,2), 名称 varchar(20), t text, d date, m timestamp null, bin " +
                         std::u16string(bytesType) + u")",
                     u"insert into 订单 values (-7, -1, 5000000000, 0.5, 12.5, '单价😀', 'x', "
                     u"'2024-02-29', '2024-01-31 13:05:09', null)",
                     u"insert into 订单 (n, bin) values (1, " + std::u16string(bytes) + u")"});
  const auto rows = database.Run(u"select * from 订单 order by n");
  EXPECT_EQ(rows->ColumnNames()[5], u"名称");
  // A decimal may come as a number or as text, so both forms pass. The row with -7 sorts first;
  // the second one has only its number and its bytes.
  EXPECT_THAT(
      Shown(*rows),
      ElementsAre("i-7", "i-1", "i5000000000", "f0.5", testing::AnyOf("f12.5", "12.5"), "单价😀",
                  "x", "d2024/2/29", "d2024/1/31 13:05:09", "null",  //
                  "i1", "null", "null", "null", "null", "null", "null", "null", "null", "bA\xFF"));

  // Values of any length, in blocks of rows and alone.
  const std::u16string longText(10000, u'长');
  // The name fills its varchar(20) to the last character, and the long text takes 30,000 bytes in
  // UTF-8. It is asked for twice with a number between, so one long value must not disturb its
  // neighbours.
  Execute(database, {u"update 订单 set t = '" + longText + u"', 名称 = '12345678901234567890'"});
  EXPECT_THAT(Query(database, u"select t, n, t, 名称 from 订单 where n = 1"),
              ElementsAre(ToUtf8(longText), "i1", ToUtf8(longText), "12345678901234567890"));
  Execute(database,
          {u"create table many (i int, v varchar(8))", u"insert into many values (0, 'v0')"});
  // Each pass copies all rows with count added to their number. One row becomes 4096 after twelve
  // passes, numbered 0 to 4095 without gaps, so the row at index 2777 must hold 2777.
  for (int count = 1; count < 4096; count *= 2) {
    const auto text = FromUtf8(std::to_string(count));
    Execute(database, {u"insert into many select i + " + text + u", v from many"});
  }
  const auto all = Query(database, u"select i from many order by i");
  ASSERT_EQ(all.size(), 4096u);
  EXPECT_EQ(all[2777], "i2777");

  // Bound values change nothing but what they stand for.
  const std::u16string quotes = u"a'b\\";
  // The first value holds a quote and a backslash, the two characters that could end or alter a
  // literal. Neither value equals what is stored, so both rows come back.
  const auto bound =
      database.RunWithValues(u"select n from 订单 where 名称 <> ? and t <> ?", {quotes, u""});
  ASSERT_TRUE(bound);
  EXPECT_EQ(Shown(*bound).size(), 2u);
  // A bound text can't become part of the statement. The mark stands where no value may, so the
  // statement fails, and it does so with an empty result, not an exception.
  EXPECT_FALSE(database.RunWithValues(u"select n from 订单 ?", {u"where 1=1"}));
  EXPECT_FALSE(database.DatesInHashes());

  try {
    database.Run(u"select * from 没有");
    FAIL() << "found a table that is not there";
  } catch (const DatabaseError& error) {
    // The driver's message must arrive with the table's name readable, which takes a right
    // conversion of its encoding.
    EXPECT_NE(error.reason.find(u"没有"), std::u16string::npos) << ToUtf8(error.reason);
  }
}

// A bare path becomes a text for SQLite, and driver names are mapped to the installed driver of
// the same family. Provider items get their ODBC names, such as User ID to UID, and quoted values
// move into braces with a closing brace doubled: "a;}b" becomes {a;}}b}. Defaults are added only
// where the text has no such item, so NoCreat=0 and CONN_TIMEOUT=60 stay.
TEST(Database, TurnsConnectionTextsIntoThoseOfTheDriversHere) {
  struct {
    std::u16string_view text, odbc;
  } const cases[] = {
      {u"/data/orders.db",
       u"Driver={SQLite3};Database=/data/orders.db;StepAPI=1;NoCreat=1;"
       u"LongNames=1;ShortNames=1;"},
      {u"driver=SQLite3 ODBC Driver;NoCreat=0;Database=a",
       u"Driver={SQLite3};NoCreat=0;Database=a;StepAPI=1;LongNames=1;ShortNames=1;"},
      {u"Driver={MySQL ODBC 8.0 Unicode Driver};Server=db;UID=u;PWD={a;}}b}",
       u"Driver={MariaDB Unicode};Server=db;UID=u;PWD={a;}}b};CONN_TIMEOUT=15;"},
      {u"Provider=PostgreSQL.1 ; User ID = 'it''s' ; Password=\"a;}b\";Data Source=db;"
       u"Initial Catalog=orders; ; Extended Properties=\"Port=1;SSLmode=require\"",
       u"Driver={PostgreSQL Unicode};UID={it's};PWD={a;}}b};Server=db;Database=orders;"
       u"Port=1;SSLmode=require;"},
      {u"Provider=MSDASQL.1;Persist Security Info=False;Data Source=orders",
       u"Persist Security Info=False;DSN=orders;CONN_TIMEOUT=15;"},
      // The data link dialog puts the items of an ODBC text into one of its own.
      {u"Provider=MSDASQL.1;Extended Properties=\"DRIVER={MySQL ODBC 5.1 Driver};SERVER=db;UID=u\"",
       u"Driver={MariaDB Unicode};SERVER=db;UID=u;CONN_TIMEOUT=15;"},
      // The ANSI driver can't read texts.
      {u"Driver={PostgreSQL ANSI};UseDeclareFetch=1",
       u"Driver={PostgreSQL Unicode};UseDeclareFetch=1;"},
      {u"DSN=orders;CONN_TIMEOUT=60", u"DSN=orders;CONN_TIMEOUT=60;"},
      {u"UID=\"open", u"UID=\"open;CONN_TIMEOUT=15;"},
  };
  for (const auto& [text, odbc] : cases) EXPECT_EQ(OdbcConnectionText(text), odbc);
  // A provider that is not known has no driver to map to and throws, whereas the unclosed quote
  // above is passed on as it is.
  EXPECT_THROW(OdbcConnectionText(u"Provider=Unheard.Of;Data Source=x"), DatabaseError);
}

TEST(Database, OpensFilesOfTheEmbeddedOne) {
  const TemporaryFolder folder;
  const auto path = FromUtf8((folder.path / "订单.db").native());
  // Opening must not create a missing file, or a mistyped path would pass for an empty database.
  EXPECT_THROW(Database missing(path), DatabaseError);
  EXPECT_FALSE(std::filesystem::exists(folder.path / "订单.db"));
  // SQLite takes a file of no bytes as an empty database, so this is enough to make one.
  std::ofstream(folder.path / "订单.db");

  Database database(path);
  TestDatabase(database, u"blob", u"x'41FF'");
  EXPECT_FALSE(database.BackslashEscapes());

  Execute(database,
          {u"create table t (\"No.\" int, Price int)", u"create view v as select * from t"});
  // Names come without the table in front, so v.Price is Price, while a dot inside a quoted name
  // stays.
  const std::pair<std::u16string_view, std::vector<std::u16string>> queries[] = {
      {u"select * from t", {u"No.", u"Price"}},
      {u"select *, v.Price as \"List.Price\" from v", {u"No.", u"Price", u"List.Price"}},
      {u"select a.Price, b.\"No.\", sum(a.Price) Total from t a join v b",
       {u"Price", u"No.", u"Total"}},
  };
  for (const auto& [sql, names] : queries) EXPECT_EQ(database.Run(sql)->ColumnNames(), names);
}

TEST(Database, GivesValuesOfTheEmbeddedOneAsTheyAreWhateverTheirColumnDeclares) {
  // Fixes the answer for the time that ends in Z: 01:02:03.9 there is 9:02:03 in Shanghai, eight
  // hours ahead, with the fraction dropped.
  const TimeZone zone("Asia/Shanghai");
  const TemporaryFolder folder;
  std::ofstream(folder.path / "a.db");
  Database database((folder.path / "a.db").u16string());
  const std::string longText(300, 'x');
  // In SQLite each value has a type of its own, whatever its column declares. Text that reads as
  // the declared type is converted, and the rest stays as it is: 20240601 becomes a date, but
  // 2024-02-30 remains text, as there is no such day. The integer 12345678901234567 must not pass
  // through a double, which can't hold it exactly.
  const struct {
    std::u16string type;
    std::string values;
    std::vector<std::string> shown;
  } cases[] = {
      {u"datetime",
       "('2024-06-01 08:15:47'), (null), ('2024-06-02 10:00'), ('2024-06-03T01:02:03.9Z')",
       {"d2024/6/1 8:15:47", "null", "d2024/6/2 10:00:00", "d2024/6/3 9:02:03"}},
      {u"date",
       "('13/03/2024'), ('2024年6月1日'), ('20240601'), ('2024-02-30'), ('')",
       {"13/03/2024", "2024年6月1日", "d2024/6/1", "2024-02-30", ""}},
      {u"time", "('13:30'), ('13:30:05.5'), ('noon')", {"d13:30:00", "d13:30:05", "noon"}},
      {u"boolean",
       "(1), (0), ('t'), ('False'), ('maybe'), (null)",
       {"true", "false", "true", "false", "maybe", "null"}},
      // Bytes that a column has not declared.
      {u"", "(x'41FF'), ('X''41'), (x''), (5)", {"bA\xFF", "X'41", "b", "5"}},
      {u"numeric",
       "(1.5), ('B-9'), (12345678901234567), ('" + longText + "'), (1e20), ('nan')",
       {"f1.5", "B-9", "i12345678901234567", longText, "f1E+20", "nan"}},
  };
  for (const auto& [type, values, shown] : cases) {
    Execute(database,
            {u"create table t (v " + type + u")", u"insert into t values " + FromUtf8(values)});
    EXPECT_EQ(Query(database, u"select v from t"), shown);
    // Each case creates the table anew under the same name.
    Execute(database, {u"drop table t"});
  }
}

TEST(Database, AsksPostgreSql) {
  // Copied into a string because a later setlocale may overwrite what the pointer shows.
  // Connecting must leave the program's locale alone.
  const std::string locale = std::setlocale(LC_ALL, nullptr);
  // Declared before the database, so it is destroyed after it.
  const DatabaseServer server(DatabaseServer::kPostgreSql);
  Database database(server.ConnectionText());
  EXPECT_EQ(std::setlocale(LC_ALL, nullptr), locale);
  TestDatabase(database, u"bytea", u"'\\x41ff'");
  EXPECT_FALSE(database.BackslashEscapes());
  // A numeric without a fraction comes as an integer. A date before Christ lies below the range of
  // DATE, which starts in the year 100, and comes as null.
  EXPECT_THAT(Query(database,
                    u"select time '13:30', 7::numeric, date '0044-03-15 BC', "
                    u"'00112233-4455-6677-8899-aabbccddeeff'::uuid"),
              ElementsAre("d13:30:00", "i7", "null", "{00112233-4455-6677-8899-AABBCCDDEEFF}"));
  // The infinities have no DATE either. Of the last value only the year is checked, because the
  // day and the hour depend on the time zone.
  EXPECT_THAT(Query(database,
                    u"select date 'infinity', timestamp '-infinity', "
                    u"timestamptz '2024-01-31 13:05:09.7+00'"),
              ElementsAre("null", "null", testing::StartsWith("d2024/")));
}

TEST(Database, AsksMariaDb) {
  const DatabaseServer server(DatabaseServer::kMariaDb);
  Database database(server.ConnectionText());
  TestDatabase(database, u"blob", u"x'41FF'");
  EXPECT_TRUE(database.BackslashEscapes());
  // The empty sql_mode has to be set before the insert: it lets MariaDB accept 0 as a date, which
  // then reads as null. The unsigned number is beyond a signed 32-bit one, and the float must come
  // back as 19.99 without the digits that widening it to a double would add.
  Execute(database,
          {u"create table odd (u int unsigned, b bit, t time, d date, f float)",
           u"set sql_mode = ''", u"insert into odd values (4294967295, 1, '13:30', 0, 19.99)"});
  EXPECT_THAT(Query(database, u"select * from odd"),
              ElementsAre("i4294967295", "true", "d13:30:00", "null", "f19.99"));
  // A time below zero or past 24 hours is no time of day, so it comes as a duration with its text,
  // unlike the 13:30 above.
  EXPECT_THAT(Query(database, u"select cast('-10:00:00' as time), cast('30:15:00' as time)"),
              ElementsAre("-10 hours: -10:00:00", "30.25 hours: 30:15:00"));
}

}  // namespace
}  // namespace platform
