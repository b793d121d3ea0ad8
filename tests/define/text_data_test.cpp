/*
 * Feeds XML, JSON and comma-separated texts to the loader and compares what it passes on. Recorder
 * stands in for the receiving report or recordset and turns the calls it gets into one string, so
 * the order of the calls is checked along with their content. Check sends a text through twice,
 * once for each sort of receiver. Further tests damage the texts, fetch them from a local server
 * or a file, and read the kind of data source from a connection text.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <optional>

#include "Reuse/Files/TextFile.h"
#include "Reuse/ZRDataSource/DataSourceKind.h"
#include "Reuse/ZRDataSource/TextDataLoader.h"
#include "platform/http/http.h"
#include "platform/text/encoding.h"
#include "support/http_server.h"
#include "support/recorded_messages.h"
#include "support/temporary_folder.h"
#include "user_texts.h"

namespace ZRReuse {
namespace {
using namespace std::literals;

// Writes down what a text brings: "Title=T" for a parameter, "orders:" for a table that begins,
// "[a=1,b=x]" for a record.
struct Recorder : IzrTextDataAdaptorBase {
  Recorder(bool isReport, bool hasRecordset) : isReport(isReport), hasRecordset(hasRecordset) {}

  void SetParameterValue(std::u16string_view name, std::u16string_view value) override {
    // The space at the end parts a parameter from what follows, as in "Title=T [a=1]".
    Add(name, u"=", value, u" ");
  }
  void BeginTable(std::u16string_view name) override {
    // Names are written only after PrepareTables. A single recordset takes the records of all
    // tables in one row, so there the expected text has no names.
    if (hasTables) Add(name, u":");
  }
  void AppendRecord() override {
    // A record may begin only when the one before it was posted or cancelled.
    EXPECT_FALSE(appending);
    seen += u'[';
    appending = true;
  }
  void SetFieldValue(std::u16string_view name, std::u16string_view value) override {
    // The first field of a record follows the bracket directly: "[a=1", then ",b=x".
    if (!seen.ends_with(u'[')) seen += u',';
    Add(name, u"=", value);
  }
  void SetFieldValueAt(std::size_t position, std::u16string_view value) override {
    // Comma-separated values have no field names, so the position, counted from 0, is written as
    // the name.
    SetFieldValue(platform::FromUtf8(std::to_string(position)), value);
  }
  void PostRecord() override {
    EXPECT_TRUE(appending);
    seen += u']';
    appending = false;
  }
  void CancelRecord() override {
    // Writes something only if a record was open. In the expected texts "[a=1cancelled" is thus a
    // record that was begun and given up, with no closing bracket.
    if (std::exchange(appending, false)) seen += u"cancelled";
  }
  void PrepareTable() override { seen += u"one "; }
  void PrepareCSVTable() override { PrepareTable(); }
  // Gives each table as its name, its number of records and its fields: "row*2(a,b) ".
  void PrepareTables(TextTables tables) override {
    hasTables = true;
    for (const auto& [name, table] : tables) {
      Add(name, u"*", platform::FromUtf8(std::to_string(table.recordCount)), u"(");
      // The last field is known by its address, not its text, so two fields of the same name would
      // still be parted by a comma.
      for (const auto& field : table.fieldNames)
        Add(field, &field == &table.fieldNames.back() ? u"" : u",");
      seen += u") ";
    }
  }
  void EmptyRecordset() override { seen += u" emptied"; }
  bool HasRecordset() const override { return hasRecordset; }
  bool AcceptsParameters() const override { return isReport; }
  void ReadBatchTotal(const platform::HttpResponse& response) override {
    batchTotal = response.Header("zr_batch_total");
  }
  void ShowProgressText(TextId text) override { progress.push_back(text); }
  // Kept in the same list as the texts, so that a test sees that the end comes after them.
  void EndProgress() override { progress.push_back(std::nullopt); }

  template <class... Texts>
  void Add(const Texts&... texts) {
    (seen.append(texts), ...);
  }

  const bool isReport, hasRecordset;
  bool hasTables = false, appending = false;
  std::u16string seen;
  std::string batchTotal;
  std::vector<std::optional<TextId>> progress;  // An end has no text.
};

// An empty chart means that both receivers get the same. A text that brings only the recordset
// nothing can't be written as a Case.
struct Case {
  std::u16string text;
  std::u16string report;   // what a report with a detail grid receives
  std::u16string chart{};  // what a single recordset receives, if that differs
};

void Check(const Case& c, TextDataKind kind = TextDataKind::Detect) {
  for (const bool isReport : {true, false}) {
    // The recordset is there in both rounds; only the answer of AcceptsParameters changes.
    Recorder recorder(isReport, true);
    EXPECT_TRUE(LoadTextData(recorder, c.text, kind, u"x"));
    EXPECT_EQ(recorder.seen, isReport || c.chart.empty() ? c.report : c.chart)
        << testing::PrintToString(c.text);
  }
}

// Fields may be attributes or child elements. An empty element is a field with an empty value,
// "[a=]", while an empty row is a record without fields, "[]". Tables are counted without regard
// to case: m and M make "m*2(id)", yet the calls that follow keep the spelling of the text,
// "M:[ID=2]".
TEST(TextData, XmlLayouts) {
  const Case cases[] = {
      {u"  <xml><row><a>1</a><b>x&amp;y</b></row><row><a/></row></xml>\r\n\0"s,
       u"row*2(a,b) row:[a=1,b=x&y][a=]", u"one [a=1,b=x&y][a=]"},
      {u"<xml><row a='1' b='x'/><row a='2'/></xml>", u"one [a=1,b=x][a=2]"},
      {u"<xml><row/><row a='2'/></xml>", u"one [][a=2]"},
      {u"<xml><teas><row a='1'/><row b='2'/></teas></xml>", u"one [a=1][b=2]"},
      {u"<xml><row><price unit='kg'>5</price><note by='x'/></row></xml>",
       u"row*1(note,price) row:[price=5,note=]", u"one [price=5,note=]"},
      {u"<xml><m><id>1</id></m><d><id>1</id><q>2</q></d><M><ID>2</ID></M></xml>",
       u"d*1(id,q) m*2(id) m:[id=1]d:[id=1,q=2]M:[ID=2]", u"one [id=1][id=1,q=2][ID=2]"},
      {u"<xml><data><row><a>1</a></row></data><_zrparam><Title>T</Title></_zrparam></xml>",
       u"one [a=1]Title=T "},
      {u"<xml><_ZRParam><Title>T</Title></_ZRParam><data><row><a>1</a></row></data></xml>",
       u"one Title=T [a=1]"},
      {u"<xml><_zrparam><Title>T</Title></_zrparam></xml>", u"Title=T "},
      // Where records stand in sections, a mere text is none, whether its section comes first or
      // last.
      {u"<o><buyer><name>Ann</name></buyer><lines><line><id>1</id></line><line/></lines></o>",
       u"one [id=1][]"},
      {u"<o><lines><line><id>1</id></line><line/></lines><buyer><name>Ann</name></buyer></o>",
       u"one [id=1][]"},
      {u"<o><lines><line>x<id>1</id></line></lines><no>5</no></o>", u"one [id=1]"},
      {u"<xml/>", u""},
      {u"<xml>text</xml>", u""},
      {u"", u""},
  };
  for (const Case& c : cases) Check(c);
}

// Records and parameters arrive in the order of the text, so Title comes before the records of D
// and x after them. Null and empty strings set no field: {"a":2,"b":null} gives "[a=2]". A number
// keeps its digits, 1.50, and a nested array arrives as text, without its spaces and with its
// escapes resolved. The escape for character 0 is the exception and stays as written.
TEST(TextData, JsonTablesAndParameters) {
  const Case cases[] = {
      {uR"({"Title":"T","D":[{"a":1,"b":"x"},{"a":2,"b":null}],"p":{"x":1,"y":"2"}})",
       u"one Title=T [a=1,b=x][a=2]x=1 y=2 "},
      {uR"({ "m":[{"id" : 1.50 }], "d":[ {"id":""} , {"k":[1, {"n":"\u4ef7"}]} ] })",
       u"d*2(id,k) m*1(id) m:[id=1.50]d:[][k=[1,{\"n\":\"价\"}]]",
       u"one [id=1.50][][k=[1,{\"n\":\"价\"}]]"},
      {uR"({"\u5355":[{"\u4ef7\"":"a\\\/\n\u0000\x"}]})", u"单*1(价\") 单:[价\"=a\\/\n\\u0000x]",
       u"one [价\"=a\\/\n\\u0000x]"},
      {u"\uFEFF{\"a\":1}", u"a=1 "},
      {u"{}", u""},
      {u"{\n}", u""},
  };
  for (const Case& c : cases) Check(c);
}

// Empty values are skipped but still counted, so ",,3" gives "[2=3]". A blank line between others
// is an empty record; at the end of the text it is none. Quotes have a meaning only where they
// open a value: in " a\"b " they are plain characters. The last five texts begin like XML or JSON
// and still have to be taken for comma-separated values.
TEST(TextData, CommaSeparatedValues) {
  const Case cases[] = {
      {u"1,x,\r\n\"a \"\"b\"\", c\",中\n,,3\n\n\0"s, u"one [0=1,1=x][0=a \"b\", c,1=中][2=3]"},
      {u"0.5, a\"b \r2,\"\"", u"one [0=0.5,1= a\"b ][0=2]"},
      {u"a\r\n\r\nb,\"c\"", u"one [0=a][][0=b,1=c]"},
      {u"<p><b>tea</b></p>,5", u"one [0=<p><b>tea</b></p>,1=5]"},
      {u"{\"a\":\"{\"},5", u"one [0={\"a\":\"{\"},1=5]"},
      {u"[{\"a\":1}],[5]x", u"one [0=[{\"a\":1}],1=[5]x]"},
      {u"[a],[b]", u"one [0=[a],1=[b]]"},
      {u"<b>,{x}", u"one [0=<b>,1={x}]"},
  };
  for (const Case& c : cases) Check(c);
  // With the kind given nothing is detected, so a text that is whole JSON becomes a single value.
  Check({u"{\"a\":1}", u"one [0={\"a\":1}]"}, TextDataKind::Csv);
}

// What was received by the time of the fault depends on the layout. The JSON texts bring nothing,
// even when two whole records precede the fault. XML that has already begun to deliver cancels an
// open record and then empties the recordset. The comma-separated text cancels its open record and
// keeps the first one.
TEST(TextData, DamagedTextsLeaveNoHalfRecord) {
  const std::pair<std::u16string, std::u16string> cases[] = {
      {u"<xml><row><a>1</a></row><row></xml>", u""},
      {u"<xml><row a='1'/><row a='2></xml>", u"one [a=1] emptied"},
      {u"<xml><s><r><a>1</a><b></r></s></xml>", u"one [a=1cancelled emptied"},
      {uR"({"D":[{"a":1},{"a":2}],"b" 1})", u""},
      {uR"({"D":[1]})", u""},
      {uR"({"D":[{"a":[1}]})", u""},
      // Texts that are cut off are no comma-separated values.
      {uR"({"t":[{"A":"1"},{"A":"2"},{"A":)", u""},
      {uR"({"t":[{"A":"}]})", u""},
      {u"<x><r><A>1</A></r><r><A", u""},
      {u"<x>\n<x><A>1</A></x><x><A>2", u""},
      {u"<?xml version='1.0'?><x", u""},
      // Neither is an array of records that lacks the object around it.
      {uR"([ {"A":"1"},{"A":"2"} ])", u""},
      {uR"([{"A":"1"},{"A")", u""},
      {u"[]", u""},
      {u"1,2\n3\t4", u""},
      {u"1,2\n3,\"4\"5\"", u"one [0=1,1=2][0=3cancelled"},
  };
  for (const auto& [text, seen] : cases) {
    // Made anew for each text, so that the one message counted below belongs to this text.
    RecordedMessages messages;
    Recorder recorder(false, true);
    EXPECT_FALSE(LoadTextData(recorder, text, TextDataKind::Detect, u"orders.txt"));
    EXPECT_EQ(recorder.seen, seen) << testing::PrintToString(text);
    // Has to stop the test on failure, since the first message is read next.
    ASSERT_EQ(messages.texts.size(), 1);
    for (const std::u16string& part : {u"'orders.txt'"s, u"数据格式不符合要求"s, text}) {
      EXPECT_NE(messages.texts[0].find(part), std::u16string::npos);
    }
  }
}

// Each text with one character changed or its end cut off: whatever it is then, records begin and
// end in turn.
TEST(TextData, NoDamageConfusesTheReaders) {
  const std::u16string texts[] = {
      u"<x><m a='&lt;'><id>1</id></m><_zrparam><T>2</T></_zrparam><d><r><q/></r></d></x>",
      uR"({"t":[{"a":"\u4ef7\"","b":[1,{"c":2}]},{"a":null}],"p":{"q":3},"r":4})",
      u"1,\"a \"\"b\"\"\",\r\n\"c\",,2\n3",
  };
  RecordedMessages messages;
  // Each text is read as all three kinds, whichever it was written as, so every reader also meets
  // texts that are foreign to it. Whether a load succeeds doesn't matter here.
  const auto load = [](std::u16string_view text) {
    for (const auto kind : {TextDataKind::Xml, TextDataKind::Json, TextDataKind::Csv}) {
      Recorder recorder(true, true);
      LoadTextData(recorder, text, kind, u"x");
      // The expectations inside Recorder check the turns during the load; this one finds a record
      // left open at its end.
      EXPECT_FALSE(recorder.appending) << testing::PrintToString(text);
    }
  };
  for (const std::u16string& text : texts) {
    for (std::size_t i = 0; i < text.size(); ++i) {
      // Starts with the empty text and ends one character short of the whole.
      load(text.substr(0, i));
      // Copied afresh for each position, so that exactly one character differs from the whole
      // text.
      std::u16string changed = text;
      // Fourteen characters that matter to one of the readers or are odd in themselves: half a
      // surrogate pair, and a zero, which the sv literal counts as part of the text. A text of n
      // characters so gives 14n changed ones besides its n cuts.
      for (const char16_t c : u"\"\\{}[]<>/,\n&\xD83D\0"sv) {
        changed[i] = c;
        load(changed);
      }
    }
  }
}

TEST(TextData, ComesFromServersAndFiles) {
  std::string request;
  HttpServer server([&](const HttpServer::Request& received) -> HttpServer::Answer {
    request = received.method + " " + received.body;
    // Only /x succeeds. The other paths answer with the same body but status 500, which the
    // failing load at the end relies on.
    return {received.path == "/x" ? 200 : 500, R"({"a":"单"})", "zr_batch_total: 7\r\n"};
  });
  Recorder recorder(true, true);
  const auto load = [&](std::u16string_view location) {
    return LoadDataFromURL(recorder, location, u"查询", TextDataKind::Detect);
  };
  EXPECT_TRUE(load(platform::FromUtf8(server.Url("/x"))));
  EXPECT_EQ(recorder.seen, u"a=单 ");
  EXPECT_EQ(recorder.batchTotal, "7");
  EXPECT_THAT(recorder.progress, testing::ElementsAre(TextId::FetchingServerData,
                                                      TextId::ReadingServerData, std::nullopt));
  EXPECT_EQ(request, "POST 查询");

  // 單 has these two bytes in Big5, and means something else in the engine's own code page.
  const std::string big5 = "\xB3\xE6", utf8 = "單";
  const std::string declared = "<?xml version='1.0' encoding='big5'?>";
  const auto xml = [](const std::string& text) { return "<x><r><a>" + text + "</a></r></x>"; };
  // The rows settle which encoding wins. The charset of the header counts in either case and with
  // or without quotes. An XML declaration overrides it, as big5 does koi8-r in the third row, and
  // so does a UTF-8 byte order mark in the fourth. ISO-8859-1 and an unknown name are both read as
  // UTF-8 here.
  const std::pair<std::string, std::string> answers[] = {
      {"application/json; charset=big5", R"({"a":")" + big5 + R"("})"},
      {"text/xml;Charset=\"Big5\"; x=y", xml(big5)},
      {"text/xml; charset=koi8-r", declared + xml(big5)},
      {"text/xml; charset=big5", "\xEF\xBB\xBF" + xml(utf8)},
      {"text/xml; charset=ISO-8859-1", xml(utf8)},
      {"text/xml; charset=unheard-of", xml(utf8)},
  };
  for (const auto& [type, body] : answers) {
    HttpServer typed([&type = type, &body = body](const HttpServer::Request&) {
      return HttpServer::Answer{200, body, "Content-Type: " + type + "\r\n"};
    });
    Recorder answer(false, true);
    EXPECT_TRUE(
        LoadDataFromURL(answer, platform::FromUtf8(typed.Url("/")), {}, TextDataKind::Detect));
    // The JSON answer brings a parameter and the others a record, so only the part they share is
    // looked for.
    EXPECT_NE(answer.seen.find(u"a=單"), std::u16string::npos) << type;
  }

  const TemporaryFolder folder;
  const std::u16string file = platform::FromUtf8((folder.path / "x.txt").native());
  SaveTextFileOrThrow(u"{\"b\":2}", zrtemUnicode, file);
  EXPECT_TRUE(load(file));
  // The recorder is the one from above, so the new parameter is added to what the server had sent.
  EXPECT_EQ(recorder.seen, u"a=单 b=2 ");

  RecordedMessages messages;
  EXPECT_FALSE(load(platform::FromUtf8(server.Url("/absent"))));
  EXPECT_FALSE(load(file + u".absent"));
  EXPECT_FALSE(load(u""));
  // Three loads fail but only two give a message: the empty location fails silently.
  ASSERT_EQ(messages.texts.size(), 2);
  EXPECT_NE(messages.texts[0].find(u"HTTP 500"), std::u16string::npos);
  EXPECT_NE(messages.texts[1].find(u"x.txt.absent"), std::u16string::npos);
}

TEST(DataSourceKind, IsReadFromTheConnectionText) {
  // The leading word decides, so "MySQL;a=b" is recognised in spite of what follows it. A text
  // that starts with none of the known words, like "Provider=x", counts as a database connection.
  const std::pair<const char16_t*, ZRDataSourceKind> cases[] = {
      {u"", ZRDataSourceKind::None},
      {u"xml:", ZRDataSourceKind::DataText},
      {u"TXT", ZRDataSourceKind::DataText},
      {u"MySQL;a=b", ZRDataSourceKind::MySqlLibrary},
      {u"Oracle", ZRDataSourceKind::OracleLibrary},
      {u"Provider=x", ZRDataSourceKind::Database},
  };
  for (const auto& [text, kind] : cases) EXPECT_EQ(DataSourceKindOf(text), kind);
}

}  // namespace
}  // namespace ZRReuse
