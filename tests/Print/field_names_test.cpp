// Fields of real data have names that look like numbers, like expressions or like several words.
// The report shows the same with them as with plain names.
#include "Print/generated_pages.h"
#include "Reuse/Text/MarkupEscape.h"
#include "define/Control/CZRSubReport.h"
#include "support/recorded_messages.h"
#include "support/temporary_folder.h"

namespace {

using namespace ZRDefine;
using platform::ToUtf8;
using testing_support::GeneratedPages;

// In the template, $0 to $4 stand for these fields, and $; for what separates names.
struct Fields {
  std::array<std::u16string, 5> names;  // of the customer, the day, the tea, the amount, the number
  std::u16string separator;
};

// A dollar sign must be followed by a semicolon or a digit from 0 to 4. With plain names "$1
// DESC$;$4" becomes "Paid DESC;No". The records have no values for the fields Customer, Date and
// Tea; these share words with names such as "Customer Name" or "List.Tea", so a name that is taken
// apart can meet a field that is not meant.
const std::u16string kTemplate =
    uR"json({"Version": "6.0.0.0", "Unit": "Inch",
  "Printer": {"Size": 256, "Width": 6.5, "Height": 6.5, "LeftMargin": 0.25, "TopMargin": 0.25,
              "RightMargin": 0.25, "BottomMargin": 0.25},
  "DetailGrid": {
    "Recordset": {"XmlTableName": "sales", "SortFields": "$1 DESC$;$4", "Field": [
      {"Name": "Customer"}, {"Name": "Date"}, {"Name": "Tea"}, {"Name": "$0"}, {"Name": "$1"},
      {"Name": "$2"}, {"Name": "$3", "Type": "Float"}, {"Name": "$4", "Type": "Integer"}]},
    "Column": [{"Name": "A", "Width": 1}, {"Name": "B", "Width": 2}],
    "ColumnContent": {"Height": 0.2, "ColumnContentCell": [
      {"Column": "A", "DataField": "$4"}, {"Column": "B", "FreeCell": true, "Control": [
        {"Type": "MemoBox", "Width": 2, "Height": 0.2, "Text": "[#$2#] [#$3#] [#[$3]*2#]"}]}]},
    "Group": [{"ByFields": "$0$;$1", "GroupFooter": {"Height": 0.2, "Control": [
      {"Type": "SummaryBox", "Width": 1, "Height": 0.2, "DataField": "$3"},
      {"Type": "MemoBox", "Left": 1, "Width": 3, "Height": 0.2,
       "Text": "[#$0#]: [#Sum($3)#], most for [#Max($3, [$2])#]"}]}}]},
  "ReportFooter": [{"Height": 3, "Control": [
    {"Type": "SummaryBox", "Width": 1, "Height": 0.2, "DataField": "$3", "SummaryFun": "Max",
     "DisplayField": "$2"},
    {"Type": "Chart", "Top": 0.2, "Width": 3, "Height": 2.8, "GroupField": "$2",
     "Recordset": {"Field": [{"Name": "$2"}, {"Name": "$3", "Type": "Float"}]},
     "ChartSeries": [{"YValueField": "$3", "LabelText": "[#ChartVar(YVal)#]"}]},
    {"Type": "SubReport", "Name": "Sub", "Left": 3, "Width": 3, "Height": 3, "Report": {
      "Version": "6.0.0.0", "Unit": "Inch", "DetailGrid": {"IsCrossTab": true,
        "Recordset": {"XmlTableName": "sales", "Field": [{"Name": "$0"}, {"Name": "$1"},
          {"Name": "$2"}, {"Name": "$3", "Type": "Float"}]},
        "Column": [{"Name": "A", "Width": 1}, {"Name": "B", "Width": 0.5}, {"Name": "C", "Width": 0.5}],
        "ColumnContent": {"Height": 0.2, "ColumnContentCell": [
          {"Column": "A", "DataField": "$0"}, {"Column": "B", "DataField": "$3"},
          {"Column": "C", "DataField": "$3"}]},
        "ColumnTitle": {"Height": 0.2, "ColumnTitleCell": [
          {"GroupTitle": false, "Column": "A", "Text": ""},
          {"GroupTitle": false, "Column": "B", "Text": "[#$1#]"},
          {"GroupTitle": false, "Column": "C", "Text": "All"}]},
        "Group": [{}],
        "CrossTab": {"HCrossFields": "$1", "VCrossFields": "$0$;$2", "TotalCols": 1}}}}]}]})json";

// The expected texts follow from these amounts: all five make 460, Pu-erh has 250 + 5 = 255, and
// Ann's only record of June has 75. The largest amount, 250, belongs to Pu-erh.
const std::array<std::u16string, 5> kRecords[] = {
    {u"Ann", u"May", u"Keemun", u"100", u"1"}, {u"Bo", u"May", u"Pu-erh", u"250", u"2"},
    {u"Ann", u"June", u"Keemun", u"75", u"3"}, {u"Bo", u"June", u"Keemun", u"30", u"4"},
    {u"Ann", u"May", u"Pu-erh", u"5", u"5"},
};

std::u16string Template(const Fields& fields) {
  std::u16string text;
  for (std::size_t i = 0; i < kTemplate.size(); ++i) {
    if (kTemplate[i] != u'$') {
      text += kTemplate[i];
    } else if (kTemplate[++i] == u';') {
      text += fields.separator;
    } else {
      // The condition above has already moved the index on to the digit, so '3' picks names[3],
      // the amount.
      text += fields.names[kTemplate[i] - u'0'];
    }
  }
  return text;
}

// Calls write(name, value) for each value, between the texts around a record.
template <class Write>
std::u16string Written(const Fields& fields, std::u16string_view before, std::u16string_view after,
                       const Write& write) {
  std::u16string text;
  for (const auto& record : kRecords) {
    text += before;
    // The index goes along so that a writer can leave out the comma before the first field.
    for (std::size_t i = 0; i < record.size(); ++i) text += write(fields.names[i], record[i], i);
    text += after;
  }
  return text;
}

// Writes each value as a string, numbers too, and escapes nothing: names and values must be free
// of quotes and backslashes.
std::u16string Json(const Fields& fields) {
  const auto records = Written(fields, u"{", u"},", [](auto& name, auto& value, auto i) {
    return (i ? u", \"" : u"\"") + name + u"\": \"" + value + u'"';
  });
  // Each record ends in a comma, and the last one is cut off. This needs at least one record.
  return u"{\"sales\": [" + records.substr(0, records.size() - 1) + u"]}";
}

std::u16string Xml(const Fields& fields) {
  return u"<d>" +
         Written(fields, u"<sales>", u"</sales>",
                 [](auto& name, auto& value, auto) {
                   // Names such as "2024" or "A&B" cannot be names of elements, so they are
                   // converted first. The values are written as they are and must not contain
                   // markup characters.
                   const auto element = ZRReuse::XmlNameOf(name);
                   return u'<' + element + u'>' + value + u"</" + element + u'>';
                 }) +
         u"</d>";
}

// Makes a SELECT of constants for each record, such as SELECT 'Ann' AS "Buyer", and joins them.
// The quotes around the alias let it hold spaces, dots and signs.
std::u16string Query(const Fields& fields) {
  const auto rows =
      Written(fields, u"SELECT ", u" UNION ALL ", [](auto& name, auto& value, auto i) {
        return (i ? u", '" : u"'") + value + u"' AS \"" + name + u'"';
      });
  // Cuts the UNION ALL that follows the last record, where no SELECT comes after it.
  return rows.substr(0, rows.rfind(u" UNION"));
}

class FieldNames : public testing::Test {
 protected:
  // Opening the stream creates an empty file. That is enough for the connection, as the query
  // names no table.
  FieldNames() { std::ofstream(folder_.path / "a.db"); }

  // Answers what is drawn, from each source of the records in turn.
  std::vector<std::string> Drawn(const Fields& fields) const {
    // The order is JSON, XML, query; the test compares the answers by these positions.
    return {Drawn(fields, Json(fields), false), Drawn(fields, Xml(fields), false),
            Drawn(fields, Query(fields), true)};
  }

 private:
  std::string Drawn(const Fields& fields, const std::u16string& source, bool isQuery) const {
    const auto report = CZRReport::Create();
    EXPECT_TRUE(report->LoadFromStr(Template(fields)));
    if (isQuery) {
      auto& box = dynamic_cast<CZRSubReport&>(*report->ControlByName(u"Sub"));
      report->ConnectionString = (folder_.path / "a.db").u16string();
      report->DetailGrid->Recordset->QuerySQL = source;
      // The report inside the box has a recordset of its own and needs the query as well. The
      // other sources are loaded once, and both recordsets find them under the table name "sales".
      box.Report()->DetailGrid->Recordset->QuerySQL = source;
    } else {
      // Takes the JSON text as well as the XML, in spite of its name.
      EXPECT_TRUE(report->LoadDataFromXML(source));
    }
    auto data = report->GenerateData();
    EXPECT_TRUE(data);
    const GeneratedPages pages(*report);
    std::string calls;
    for (std::size_t page = 0; page < pages.Count(); ++page) calls += pages.Calls(page);
    return calls;
  }

  const TemporaryFolder folder_;
};

// The plain names give the pages that the others must match. Known texts are looked for in the
// first source only, since the other two must then be equal to it.
TEST_F(FieldNames, MakeNoDifferenceToThePages) {
  const RecordedMessages messages;
  const auto plain = Drawn({{u"Buyer", u"Paid", u"Article", u"Amount", u"No"}, u";"});
  for (const auto text : {"\"Ann: 75, most for Keemun\"", "\"460\"", "\"Pu-erh\"", "\"255\""}) {
    EXPECT_NE(plain[0].find(text), std::string::npos) << text;
  }
  EXPECT_EQ(plain[1], plain[0]);
  EXPECT_EQ(plain[2], plain[0]);
  // The names have spaces, signs, a leading digit or only digits, and the separators have spaces
  // on either side, on one or on none.
  const Fields cases[] = {
      {{u"Customer Name", u"Date Paid", u"Tea-Name", u"2024", u"No."}, u" ; "},
      {{u"1月", u"Date (paid)", u"List.Tea", u"VAT-Rate", u"A&B"}, u"; "},
      {{u"Customer/Land", u"2024-05", u"Tea, black", u"Amount (EUR)", u"% of all"}, u";"},
  };
  for (const auto& fields : cases) {
    SCOPED_TRACE(ToUtf8(fields.names[0]));
    // Compares the answers of all three sources at once, call by call.
    EXPECT_EQ(Drawn(fields), plain);
  }
  // A message that came up during any of the runs fails the test, even if the pages are right.
  for (const auto& text : messages.texts) ADD_FAILURE() << ToUtf8(text);
}

}  // namespace
