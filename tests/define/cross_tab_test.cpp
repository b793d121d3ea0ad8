// What a cross tab makes of its records, read as the texts of the generated grid.
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <fstream>
#include <random>

#include "Reuse/Messages/Language.h"
#include "define/Chart/CZRChart.h"
#include "define/Control/CZRFieldBox.h"
#include "define/Control/CZRPictureBox.h"
#include "define/Control/CZRStaticBox.h"
#include "define/Control/CZRSubReport.h"
#include "define/FreeGrid/CZRFreeGrid.h"
#include "define/Report/DiagnosticFiles.h"
#include "platform/database/database.h"
#include "platform/files/path.h"
#include "platform/files/read_file.h"
#include "platform/script/engine.h"
#include "support/cross_tab_fixture.h"
#include "support/temporary_folder.h"
#include "support/trace_device.h"
#include "user_texts.h"

namespace ZRDefine {
namespace {

using testing::ElementsAre;
using testing::ElementsAreArray;
using testing::HasSubstr;

// Such as "tea=15".
Lines BarsOf(const CZRChart& chart) {
  Lines bars;
  // Groups count from 0, unlike columns and controls. Only the first series is read, and its
  // values are rounded to whole numbers.
  for (std::int32_t group = 0; group < chart.GroupCount(); ++group) {
    bars.push_back(ToUtf8(chart.GroupLabel(group)) + '=' +
                   std::to_string(std::lround(chart.Value(0, group))));
  }
  return bars;
}

// --- against a database ----------------------------------------------------------------------

TEST_F(CrossTab, EveryNumberIsWhatSqlGives) {
  const TemporaryFolder folder;
  std::ofstream(folder.path / "sales.db").close();
  report->ConnectionString = platform::TextOfPath(folder.path / "sales.db");
  platform::Database database(report->ConnectionString);
  // The fields of the fixture give way to those of the table that is created below.
  source.RemoveAllFields();
  for (const auto* const name : {u"Region", u"City"}) source.AddField(name, zrftString);
  for (const auto* const name : {u"Year", u"Month"}) source.AddField(name, zrftInteger);
  source.AddField(u"Amount", zrftCurrency)->SetFormat(u"0.00");
  source.QuerySQL = u"select * from sales";
  source.Editable = 0;
  cross.VCrossFields = u"Region;City";
  cross.HCrossFields = u"Year;Month";
  // Six digits, as in the "%.6f" of the query, so that shares can be compared as texts.
  cross.PercentFormat = u"0.000000";
  auto* const year = grid.AddGroupTitle(u"Year", u"[#Year#]");
  auto* const month = year->AddSubGroupTitle(u"Month", u"[#Month#]");
  for (const auto* const name : {u"v", u"h", u"c"}) Column(name, name, u"Amount", month);
  auto* const subtotal = year->AddSubGroupTitle(u"Subtotal", u"all");
  for (const auto* const name : {u"sv", u"sh", u"sc"}) Column(name, name, u"Amount", subtotal);
  for (const auto* const name : {u"tv", u"th", u"tc"}) Column(name, name, u"Amount");
  // The columns are told apart by their place from the end: the last three are totals, the three
  // before them subtotals, and the first three are repeated for each month.
  cross.SubtotalCols = cross.TotalCols = 3;
  // In each set of three the second column is the share of the row's total and the third the share
  // of the column's total. The query builds its cells in the same order.
  cross.HPercentColumns = u"h;sh";
  cross.VPercentColumns = u"c;sc";
  cross.TotalHPercentColumns = u"th";
  cross.TotalVPercentColumns = u"tc";
  Group(u"Region");

  // Answers the first value of each row. It is read as a text, and any other type would throw, so
  // the queries join or print their values into texts.
  const auto ask = [&](const std::string& sql) {
    Lines answers;
    for (const auto rows = database.Run(platform::FromUtf8(sql)); rows->Next();) {
      answers.push_back(ToUtf8(std::get<View>(rows->Value(0))));
    }
    return answers;
  };
  for (const int seed : {1, 2}) {  // The second run has other keys and rows.
    std::mt19937 random(seed);
    std::string values;
    for (int i = 0; i < 3000; ++i) {
      // The range of months grows with the number of the city, so cities with low numbers lack the
      // last columns. With seed 1, city 24 reaches key 43, which is month 43 % 12 + 1 = 8 of 2020
      // + 43 / 12 = 2023.
      const auto city = random() % (20 + 5 * seed), key = random() % (20 * seed + city);
      values += (i ? ",('r" : "('r") + std::to_string(city % 4) + "','c" + std::to_string(city) +
                "'," + std::to_string(2020 + key / 12) + ',' + std::to_string(key % 12 + 1) + ',' +
                std::to_string(random() % 100000) + "/100.0)";
    }
    // The second pass needs a table without the records of the first.
    ask("drop table if exists sales");
    ask("create table sales (Region text, City text, Year int, Month int, Amount real)");
    ask("insert into sales values " + values);
    // Each key is a condition in SQL, in the order of the columns: the months of a year, then the
    // year alone for its subtotal, and at the end "1", which holds for all records, for the total.
    Lines keys;
    for (const auto& y : ask("select distinct 'Year=' || Year from sales order by Year")) {
      for (const auto& m : ask("select distinct ' and Month=' || Month from sales where " + y +
                               " order by Month")) {
        keys.push_back(y + m);
      }
      keys.push_back(y);
    }
    keys.push_back("1");
    std::string cells;
    for (const auto& key : keys) {
      // In this database total() gives 0.0 for no records, where sum() would give null and spoil
      // the whole line.
      const auto sum = "total(Amount) filter (where " + key + ")";
      // An amount is left empty only for a month in the row of a city. Subtotals, totals and the
      // sums of a region show 0.00, and shares are printed in any case.
      const auto isEmpty = key.find("Month") == key.npos
                               ? "0"
                               : "kind = 'row' and count() filter (where " + key + ") = 0";
      cells += " || printf('|%s|%.6f|%.6f', iif(" + isEmpty + ", '', printf('%.2f', " + sum +
               ")), " + sum + "/ total(Amount), " + sum +
               "/ (select total(Amount) from sales where " + key + "))";
    }
    // Joining with the two kinds uses each record twice: once for the row of its city and once for
    // the sum of its region. "row" sorts before "sum", so the sum follows its cities.
    const Lines wanted = ask("select iif(kind = 'row', City, '>')" + cells +
                             " from sales, (select 'row' kind union select 'sum')"
                             " group by Region, kind, iif(kind = 'row', City, '')"
                             " order by Region, kind, City");

    auto data = report->GenerateData();
    ASSERT_TRUE(data);
    auto sheet = Sheet();
    // The run ends before the next pass replaces the table. The sheet has been read by then.
    data.End();
    // One piece of the titles shows that the subtotal closes a year after month 12 and that the
    // next year starts again at 1. The query has no titles, so the line is then removed.
    EXPECT_THAT(sheet[0], HasSubstr("12(v h c) all(sv sh sc)) 2021(1(v h c) 2(v h c)"));
    sheet.erase(sheet.begin());
    // There are 20 + 5 * seed cities and 4 regions, 29 lines for the first seed. A city that got
    // no record would make the comparison weaker unnoticed.
    ASSERT_EQ(wanted.size(), 24u + 5 * seed);
    EXPECT_THAT(sheet, ElementsAreArray(wanted));
  }
  EXPECT_THAT(messages.texts, testing::IsEmpty());
}

// The cells hold counts, means, extremes and sums of each month, and the chart the sums by region.
// One text stands in titles, in the groups and outside the table.
TEST_F(CrossTab, SummariesGroupsPeriodsAndChartsAreWhatSqlGives) {
  const TemporaryFolder folder;
  std::ofstream(folder.path / "sales.db").close();
  report->ConnectionString = platform::TextOfPath(folder.path / "sales.db");
  platform::Database database(report->ConnectionString);
  const auto ask = [&](const std::string& sql) {
    Lines answers;
    for (const auto rows = database.Run(platform::FromUtf8(sql)); rows->Next();) {
      answers.push_back(ToUtf8(std::get<View>(rows->Value(0))));
    }
    return answers;
  };
  // The name "When" is quoted here and in the queries below because it is a word of SQL.
  ask("create table sales (City text, \"When\" text, Amount int, Note text)");
  std::mt19937 random(1);
  std::string values;
  for (int i = 0; i < 400; ++i) {
    // Month 0 stands for a missing date and amounts below 20 for missing ones, so about a tenth of
    // the dates and a fifth of the amounts are null.
    const auto city = random() % 12, month = random() % 10, amount = random() % 100;
    values += (i ? ",('c" : "('c") + std::to_string(city) + "'," +
              (month == 0 ? "null"
                          : "'2024-0" + std::to_string(month) + "-1" +
                                std::to_string(random() % 10) + '\'') +
              ',' + (amount < 20 ? "null" : std::to_string(amount)) + ",'r" +
              std::to_string(city % 3) + "')";
  }
  ask("insert into sales values " + values);

  source.QuerySQL = u"select * from sales";
  source.Editable = 0;
  source.FieldByName(u"Amount")->SetFormat(u"0.000");
  // The dates lie inside their months, yet February and July count as a whole. The queries say so
  // with the limits 2024-02-01 and 2024-07-31, and records of other months or without a date count
  // nowhere.
  UsePeriods(zrptMonth, u"2024-02-20", u"2024-07-01");
  cross.VCrossFields = u"Note;City";
  cross.TotalCols = 4;
  // The first four columns are repeated for each month, and the four of the second pass are the
  // totals.
  for (int i = 0; i < 2; ++i) {
    for (const auto function : {zrsfCount, zrsfAvgA, zrsfMin, zrsfSum})
      SummaryColumn(u"c", function);
  }
  // Seven summaries with formats of their own in one text. The function below writes the same in
  // SQL, where substr from the 6th character cuts "2024-02-10" down to "02-10".
  const View beside =
      u"[#Sum(Amount*Amount):0#]/[#AvgA(Amount):0.000#]/[#Count()#]/[#Distinct(City)#]/"
      u"[#Max(Amount):0#]/[#Min(When):MM-dd#]/[#Sum(Amount):0#]";
  const auto besideInSql = [](const std::string& filter) {
    return "printf('%d/%.3f/%d/%d/%d/%s/%d', sum(Amount*Amount)" + filter + ", avg(Amount)" +
           filter + ", count()" + filter + ", count(distinct City)" + filter + ", max(Amount)" +
           filter + ", substr(min(\"When\")" + filter + ", 6), sum(Amount)" + filter + ")";
  };
  // Column 1 is City, so 2 and 6 are the first of the monthly columns and the first of the totals.
  // The other titles remain "c".
  for (const int column : {2, 6}) grid.Columns->ItemAt(column)->TitleCell()->SetText(beside);
  auto& ofGroup = Add<CZRMemoBox>(*Group(u"Note").Footer->Controls, zrctMemoBox);
  ofGroup.AlignColumn = u"City";
  auto& inHeader = Add<CZRMemoBox>(*report->InsertPageHeader()->Controls, zrctMemoBox);
  auto& inFooter = Add<CZRMemoBox>(*report->InsertReportFooter()->Controls, zrctMemoBox);
  for (auto* const memo : {&ofGroup, &inHeader, &inFooter}) memo->Text = beside;
  auto& chart = Add<CZRChart>(*report->InsertReportFooter()->Controls, zrctChart);
  // The chart gets the names of fields but no query and no records of its own, so it has to draw
  // from those of the cross tab.
  chart.Recordset->AddField(u"Note", zrftString);
  chart.Recordset->AddField(u"Amount", zrftInteger);
  chart.GroupField = u"Note";
  chart.Series->Add()->YValueField = u"Amount";

  std::string cells, titles = "'City'";
  const std::string counted = "\"When\" between '2024-02-01' and '2024-07-31'";
  // The months 2 to 7 are the periods. The pass for 8 is the total, which takes the filter for the
  // whole span.
  for (int month = 2; month <= 8; ++month) {
    const auto number = std::to_string(month);
    const auto filter =
        " filter (where " + (month < 8 ? "\"When\" like '2024-0" + number + "%'" : counted) + ')';
    titles += " || ' ' || " + besideInSql(filter) + " || ' c c c'";
    // The order is that of the summary columns. A count has to go through nullif to leave a cell
    // empty, since it gives 0 where the others give null.
    for (const std::string summary : {"count()", "avg(Amount)", "min(Amount)", "sum(Amount)"}) {
      const auto shown = [&](const std::string& value) {
        return "printf('" + std::string(summary == "count()" ? "%d" : "%.3f") + "'," + value + ')';
      };
      // A cell without values is empty, where a group says 0.
      cells += " || '|' || iif(kind = 'sum', " + shown("coalesce(" + summary + filter + ", 0)") +
               ", coalesce(iif(nullif(" + summary + filter + ", " +
               (summary == "count()" ? "0" : "null") + ") is null, null, " +
               shown(summary + filter) + "), ''))";
    }
  }
  const auto all = " filter (where " + counted + ')';
  const Lines wanted =
      ask("select iif(kind = 'row', City, '>' || " + besideInSql(all) + ')' + cells +
          " from sales, (select 'row' kind union select 'sum')"
          " group by Note, kind, iif(kind = 'row', City, '')"
          " order by Note, kind, City");
  auto data = report->GenerateData();
  ASSERT_TRUE(data);
  auto sheet = Sheet();
  EXPECT_EQ(sheet[0], ask("select " + titles + " from sales")[0]);
  // Page header and report footer lie outside the table, so their texts cover all the records that
  // the periods admit.
  for (auto* const memo : {&inHeader, &inFooter}) {
    EXPECT_EQ(ToUtf8(memo->DisplayText()), ask("select " + besideInSql(all) + " from sales")[0]);
  }
  sheet.erase(sheet.begin());
  // Twelve cities and three regions.
  ASSERT_EQ(wanted.size(), 15u);
  EXPECT_THAT(sheet, ElementsAreArray(wanted));
  // The bars exist only after this call, and it has to come before the data end.
  chart.PrepareSnapShot();
  EXPECT_THAT(BarsOf(chart),
              ElementsAreArray(ask("select Note || '=' || sum(Amount) from sales where " + counted +
                                   " group by Note order by Note")));
  data.End();
}

// --- keys and rows ---------------------------------------------------------------------------

TEST_F(CrossTab, SettingsOrderKeysAndRows) {
  Column(u"Note", u"Note", u"Note");  // A list field is that of the row's first record.
  Column(u"Amount", u"[#When#]", u"Amount");
  // City and Note stand once in each row, and the keys begin after them.
  cross.ListCols = 2;
  // Each case turns off one setting. Without HResort only neighbours with the same key share a
  // column, so the keys y, x, x, y and none give four columns. Without VResort the records B, A,
  // B, B, B give three rows in the same way.
  const struct {
    VARIANT_BOOL CrossTabSettings::*off;
    Lines sheet;
  } cases[] = {
      {&CZRCrossTab::GroupAutoSum, {"City Note  x y", "A|2||2|", "B|5|16|4|9"}},
      {&CZRCrossTab::HSortAsc, {"City Note y x ", "A|2||2|", "B|5|9|4|16"}},
      {&CZRCrossTab::VSortAsc, {"City Note  x y", "B|1|16|4|9", "A|2||2|"}},
      {&CZRCrossTab::HResort, {"City Note y x y ", "A|2||2||", "B|5|1|4|8|16"}},
      {&CZRCrossTab::VResort, {"City Note  x y", "B|1|||1", "A|2||2|", "B|3|16|4|8"}},
  };
  for (const auto& [off, sheet] : cases) {
    cross.*off = 0;
    EXPECT_EQ(Run(u"B,y,1,1;A,x,2,2;B,x,4,3;B,y,8,4;B,-,16,5"), sheet);
    // Turned on again, so that the next case differs from the others in one setting alone.
    cross.*off = 1;
  }
}

TEST_F(CrossTab, AddedItemsMakeKeysOrRowsAlone) {
  Column(u"Amount", u"[#When#]", u"Amount");
  Load(u"");
  // Records loaded between the two calls only make keys: w and x get columns, but there is no row
  // H and their 100 appears nowhere.
  cross.HBeginAddItem();
  Load(u"H,w,100;H,x,100");
  cross.HEndAddItem();
  Load(u"B,x,1");
  // Here the records only make rows: A appears although it has no amounts, there is no column v,
  // and the 100 of B is not added to its 1.
  cross.VBeginAddItem();
  Load(u"A,v,100;B,x,100");
  cross.VEndAddItem();
  EXPECT_THAT(Run(u"B,y,2"), ElementsAre("City w x y", "A|||", "B||1|2"));
  // The added keys and rows hold for one run. The next one has only what its own records give.
  EXPECT_THAT(Run(u"C,z,3"), ElementsAre("City z", "C|3"));
}

TEST_F(CrossTab, TotalsSummarizeTheKeysOfARow) {
  Column(u"Amount", u"[#When#]", u"Amount");
  // Avg divides by the number of keys and AvgA by the keys with a value. B has only 4 under y, so
  // Avg gives 4 / 2 = 2.0 and AvgA 4.0, while Count says 2 and CountA 1.
  for (const auto function : {zrsfSum, zrsfAvg, zrsfAvgA, zrsfCount, zrsfCountA, zrsfMin}) {
    SummaryColumn(u"t", function, function == zrsfCount ? u"" : u"Amount");
  }
  SummaryColumn(u"t", zrsfMax).Format = u"0";
  SummaryColumn(u"texts", zrsfCountA, u"Note");
  Column(u"Note", u"Note", u"Note");
  // The six of the loop, the largest value, "texts" and Note.
  cross.TotalCols = 9;
  source.FieldByName(u"Amount")->SetFormat(u"0.0");
  EXPECT_THAT(
      Run(u"A,x,10,n;A,y,-5;A,x,1;B,y,4"),
      ElementsAre("City x y t t t t t t t texts Note", "A|11.0|-5.0|6.0|3.0|3.0|2|2|-5.0|11|1|",
                  "B||4.0|4.0|2.0|4.0|2|1|4.0|4|0|"));
  cross.HTotalAtFirst = 1;
  // An excluded column stands among the totals but does not summarize: Note shows the "n" of the
  // record, where it was empty before.
  cross.TotalExcludeColumns = u"Note;texts";
  EXPECT_THAT(Run(u"A,x,1,n"),
              ElementsAre("City t t t t t t t texts Note x", "A|1.0|1.0|1.0|1|1|1.0|1||n|1.0"));
  // Without records the titles still appear, with no keys and no rows, and the run does not fail.
  EXPECT_THAT(Run(u""), ElementsAre("City t t t t t t t texts Note"));
}

TEST_F(CrossTab, SharesOfNothingStayEmpty) {
  SummaryColumn(u"h", zrsfSum);
  SummaryColumn(u"v", zrsfSum);
  cross.HPercentColumns = u"h";
  // The list finds the column "v" although it is written with a capital letter.
  cross.VPercentColumns = u"V";
  source.FieldByName(u"Amount")->SetFormat(u"0.0");  // The boxes take it, but show percentages.
  Group(u"City");
  // A has a total of 0, so its shares of the row are empty. Its share under y is 0 of 2, which is
  // 0%. B has 0 of 2 and 2 of 2 in its row, but nothing under x, where the column adds up to 0.
  EXPECT_THAT(Run(u"A,x,0;B,x,0;B,y,2"), ElementsAre("City h v h v", "A||||0%", ">|0%|0%|0%|0%",
                                                     "B|0%||100%|100%", ">|0%|0%|100%|100%"));
}

TEST_F(CrossTab, LargeSumsAreRightToTheCent) {
  Column(u"Amount", u"[#When#]", u"Amount");
  source.FieldByName(u"Amount")->SetFormat(u"0.00");
  // The records of all calls gather in the source until the run. Their sum is exactly 100,000 *
  // 99,999.99 = 9,999,999,000.00, and an error from adding so often would show in the last digits.
  for (int i = 0; i < 100'000; ++i) Load(u"A,x,99999.99");
  EXPECT_THAT(Run(u""), ElementsAre("City x", "A|9999999000.00"));
}

// --- summaries -------------------------------------------------------------------------------

// In these the total covers the records of the row, since the cells show the same summary.
TEST_F(CrossTab, SummariesOfACellCoverItsRecords) {
  source.FieldByName(u"Note")->SetFieldType(zrftInteger);
  Group(u"");
  // For Avg the missing amount counts as a record: N has 12 / 3 = 4 under tea and 17 / 4 = 4.25 in
  // total. AvgA leaves it out: 12 / 2 = 6 and 17 / 3. The footer starts from the records again, 26
  // / 5 = 5.2, and does not take the mean of the rows.
  const struct {
    ZRSummaryFun function;
    View field;
    std::string north, south, footer;
  } cases[] = {
      {zrsfCount, u"", "N|1|3|4", "S||1|1", ">|1|4|5"},
      {zrsfCount, u"When", "N|1|3|4", "S||1|1", ">|1|4|5"},
      {zrsfCountA, u"Amount", "N|1|2|3", "S||1|1", ">|1|3|4"},
      {zrsfAvg, u"Amount", "N|5|4|4.25", "S||9|9", ">|5|5.25|5.2"},
      {zrsfAvgA, u"Amount", "N|5|6|5.666666667", "S||9|9", ">|5|7|6.5"},
      {zrsfMin, u"Amount", "N|5|4|4", "S||9|9", ">|5|4|4"},
      {zrsfMax, u"Amount*Note", "N|10|24|24", "S||18|18", ">|10|24|24"},
      {zrsfSum, u"Amount*Note", "N|10|40|50", "S||18|18", ">|10|58|68"},
      {zrsfDistinct, u"Note", "N|1|2|3", "S||1|1", ">|1|3|3"},
      {zrsfStrMax, u"When", "N|oil|tea|tea", "S||tea|tea", ">|||"},
  };
  for (const auto& [function, field, north, south, footer] : cases) {
    while (grid.Columns->Count() > 1) grid.Columns->Remove(platform::Variant(2));
    // The cells and the total get the same function and field, which is what makes the total look
    // at records instead of cells.
    SummaryColumn(u"cell", function, field);
    SummaryColumn(u"total", function, field);
    cross.TotalCols = 1;
    EXPECT_THAT(Run(u"N,tea,4,4;N,tea,-,3;N,tea,8,3;N,oil,5,2;S,tea,9,2"),
                ElementsAre("City cell cell total", north, south, footer));
  }
}

TEST_F(CrossTab, CountingTheFieldOfTheRowsKeepsTheirNames) {
  source.FieldByName(u"City")->SetFieldType(zrftInteger);
  SummaryColumn(u"n", zrsfCount, u"City");
  SummaryColumn(u"sum", zrsfSum, u"City");
  Column(u"Year", u"Year", u"City");
  cross.TotalCols = 1;
  // City is the name of the row and is also counted and summed. Under x that gives 2 and 2 * 2024
  // = 4048, under y 1 and 2024. The total column shows the year itself and not the sum of 6072.
  EXPECT_EQ(Run(u"2024,x,1;2024,x,2;2024,y,3")[1], "2024|2|4048|1|2024|2024");
}

TEST_F(CrossTab, GroupsComputeMeansExtremesAndQuotientsAnew) {
  source.FieldByName(u"Note")->SetFieldType(zrftInteger);
  // N has 5 and 10 under its keys, S only 9. AvgA gives 15 / 2 = 7.5 and 9, and the group 24 / 3 =
  // 8, where the mean of the two rows would be 8.25. Avg also counts the empty key of S, so the
  // group has 24 / 4 = 6.
  const struct {
    View total;
    std::string sheet;
  } cases[] = {
      {u"[#Min(Amount)#]", "5 9 >5"},
      {u"[#Avg(Amount)#]", "7.5 4.5 >6"},
      {u"[#AvgA(Amount)#]", "7.5 9 >8"},
      {u"[#Sum(Amount)/Count(Amount)#]", "7.5 4.5 >6"},
      {u"[#Max(Amount)-Min(Amount)#]", "5 0 >5"},
      {u"[#round(100*Sum(Amount)/(Count()+Sum(Note)))#]", "188 225 >200"},
      {u"[#Amount/Note#]", "2.5 4.5 >3"},
      {u"[#Count(Amount)#]", "2 2 >4"},
      {u"[#Sum(Amount)/3#]", "5 3 >8"},
      {u"[#Sum(Amount*Note)#]", "30 18 >48"},
      {u"[#Amount*Note#]", "30 18 >48"},
      {u"[#Distinct(Note)#]", "1 1 >1"},
      {u"[#Max(Note)#]", "2 2 >2"},
  };
  auto& group = Group(u"");
  Column(u"Amount", u"[#When#]", u"Amount");
  cross.TotalCols = 1;
  // In the first pass the footer is left to the automatic sums. In the second it holds a memo with
  // the same text as the total column.
  for (const bool isDesigned : {false, true}) {
    for (const auto& [total, sheet] : cases) {
      while (grid.Columns->Count() > 2) grid.Columns->Remove(platform::Variant(3));
      Column(u"Total", u"", total);
      group.Footer->Controls->RemoveAll();
      if (isDesigned) {
        auto& box = Add<CZRMemoBox>(*group.Footer->Controls, zrctMemoBox);
        box.AlignColumn = u"Total";
        box.Text = total;
      }
      std::string totals;
      for (const auto& line : Run(u"N,tea,4,2;N,tea,6,2;N,oil,5,2;S,tea,9,2")) {
        const auto cell = line.rfind('|');
        // The line of titles has no bar and is passed over. From the others only the last cell is
        // taken, which is the total.
        if (cell == line.npos) continue;
        totals += (totals.empty() ? "" : " ") +
                  (line[0] == '>' ? ">" + line.substr(cell + 1) : line.substr(cell + 1));
      }
      // True for a text with a function and without division or subtraction, such as
      // "[#Sum(Amount*Note)#]". Only these are compared in the second pass. The others are still
      // generated there.
      const bool isOwnSummary =
          total.find_first_of(u"/-") == total.npos && total.find(u'(') != total.npos;
      if (isDesigned && !isOwnSummary) continue;
      EXPECT_EQ(totals, sheet) << ToUtf8(total) << isDesigned;
    }
  }
}

// The sum of what the cells show is no sum of the records, though it may be written like one.
TEST_F(CrossTab, GroupsAddUpExpressionsOfTheRows) {
  Column(u"c", u"[#When#]", u"Amount");
  // The rows show 3 + 1 = 4 and 4 + 1 = 5, and the group adds these to 9. Computed from the
  // records it would be 7 + 1 = 8.
  Column(u"t", u"t", u"[#Sum(Amount)+1#]");
  cross.TotalCols = 1;
  Group(u"");
  Add<CZRMemoBox>(*report->InsertReportFooter()->Controls, zrctMemoBox).Text = u"[#Max(Amount)#]";
  EXPECT_THAT(Run(u"A,x,1;A,y,2;B,x,4"), ElementsAre("City x y t", "A|1|2|4", "B|4||5", ">|5|2|9"));
}

// What has one value in each row counts once for each row.
TEST_F(CrossTab, SummariesOutsideTheColumnsCoverTheRecords) {
  source.FieldByName(u"Note")->SetFieldType(zrftInteger);
  // Note is summed within a cell: N has 10 - (2 + 2) = 6 under tea and 5 - 2 = 3 under oil.
  Column(u"c", u"[#When#]", u"[#Sum(Amount)-Note#]");
  auto& box = Add<CZRMemoBox>(*report->InsertReportFooter()->Controls, zrctMemoBox);
  box.Text =
      u"[#Sum(Amount)#] [#Sum(Note)#] [#Sum(Amount*Note)#] [#Avg(Amount)#] [#Count()#] "
      u"[#Count(City)#] [#Distinct(When)#] [#Max(Amount,When)#] [#Sum(Amount_1)#]";
  auto& group = Group(u"City");
  Add<CZRSummaryBox>(*group.Footer->Controls, zrctSummaryBox).DataField = u"Amount";
  group.Footer->Controls->ItemAt(1)->AlignColumn = u"City";
  Load(u"N,tea,4,2;N,tea,6,2;N,oil,5,2;S,tea,9,2");
  auto data = report->GenerateData();
  ASSERT_TRUE(data);
  EXPECT_THAT(Sheet(), ElementsAre("City oil tea", "N|3|6", ">15|3|6", "S||7", ">9|0|7"));
  // The values in the order of the text. Sum(Amount) is 24 over four records, so Avg is 6.
  // Count(City) is 2, once for each row, where Count() is 4. Amount_1 is a field of the generated
  // grid, and only N has a value in it, the 5 of oil.
  EXPECT_EQ(ToUtf8(box.DisplayText()), "24 8 48 6 4 2 2 tea 5");
  data.End();
}

TEST_F(CrossTab, SourceFieldsKeepTheirNamesBesideGeneratedOnes) {
  // These names look like those that are generated for keys and totals, so the generated fields
  // have to avoid them.
  for (const auto* const name : {u"Amount_1", u"Amount_hta", u"When_1", u"Note_1"}) {
    source.AddField(name, zrftInteger);
  }
  Column(u"c", u"[#When#]", u"Amount");
  Column(u"m", u"m", u"[#When#]: [#Sum(Amount)*2#]");
  auto& controls = *Column(u"p", u"p", u"").ContentCell()->Controls;
  Add<CZRPictureBox>(controls, zrctPictureBox).DataField = u"Note";
  Add<CZRBarcode>(controls, zrctBarcode).Text = u"[#Note#]";
  SummaryColumn(u"avg", zrsfAvg);
  Column(u"own", u"own", u"Amount_1");
  cross.TotalCols = 2;
  Group(u"");
  // The last four values belong to the added fields. Their 100 is easy to recognize, should a cell
  // read a source field in place of a generated one.
  Load(u"N,x,1,7,100,100,100,100;N,y,2,8,100,100,100,100");
  auto data = report->GenerateData();
  ASSERT_TRUE(data);
  EXPECT_THAT(Sheet(), ElementsAre("City x m p y m p avg own", "N|1|x: 2|7|2|y: 4|8|1.5|200",
                                   ">|1|||2|||1.5|200"));
  const auto& cell = *report->GeneratedGrid->Columns->ItemAt(4)->ContentCell();
  const auto& picture = dynamic_cast<CZRPictureBox&>(*cell.Controls->ItemAt(1));
  // Column 4 is "p" of the first key. Its picture must point to a generated field with the 7 of x,
  // not to Note_1 of the source, which has 100.
  EXPECT_EQ(report->FieldByName(picture.DataField)->AsString(), u"7");
  // The source has no Amount_2, so this name is free for the second key, with its amount of 2.
  EXPECT_EQ(report->FieldByName(u"Amount_2")->AsFloat(), 2);
  data.End();
}

TEST_F(CrossTab, TheSumOfATruthFieldCounts) {
  source.FieldByName(u"Note")->SetFieldType(zrftBoolean);
  // A true value counts as 1 and a false one as 0: A has 2 under x and 0 under y. The 0 is shown,
  // as there is a record, while B has none under x and stays empty.
  for (const auto* const name : {u"cell", u"total"}) SummaryColumn(name, zrsfSum, u"Note");
  cross.TotalCols = 1;
  Group(u"");
  EXPECT_THAT(Run(u"A,x,1,true;A,x,2,true;A,y,4,false;B,y,8,true"),
              ElementsAre("City cell cell total", "A|2|0|2", "B||1|1", ">|2|1|3"));
}

TEST_F(CrossTab, AListColumnShowsTheValueThatCellsComputeWith) {
  source.FieldByName(u"Note")->SetFieldType(zrftInteger);
  Column(u"Price", u"Price", u"Note");
  Column(u"c", u"[#When#]", u"[#Amount*Note#]");
  Column(u"t", u"t", u"[#Amount*Note#]");
  // Because Note is listed once for the row, the cells take it as one price: (1 + 2) * 3 = 9 and 4
  // * 3 = 12. If it were summed in the cell, x would give 3 * 6 = 18.
  cross.ListCols = 2;
  cross.TotalCols = 1;
  EXPECT_EQ(Run(u"A,x,1,3;A,x,2,3;A,y,4,3")[1], "A|3|9|12|21");
}

TEST_F(CrossTab, NullsAreNoValues) {
  Column(u"Amount", u"[#When#]", u"Amount");
  Column(u"memo", u"m", u"[#Amount:0.0#]");
  for (const auto function : {zrsfAvgA, zrsfMin, zrsfAvg}) SummaryColumn(u"t", function);
  cross.TotalCols = 3;
  // The empty amount of y stays empty in the field and in the memo. AvgA is (8 + 6) / 2 = 7 and
  // Min is 6 and not 0, but Avg divides by all three keys: 14 / 3.
  EXPECT_EQ(Run(u"A,x,8;A,y,-;A,z,6")[1], "A|8|8.0|||6|6.0|7|6|4.666666667");
}

// --- charts ----------------------------------------------------------------------------------

TEST_F(CrossTab, ChartsShowTheRecordsThatTheTableCounts) {
  UsePeriods(zrptMonth, u"2024-01-01", u"2024-02-01");
  Column(u"Amount", u"[#When#]", u"Amount");
  // Adds a chart with one series whose recordset has only names of fields. Where its values come
  // from depends on these names and on the place of the chart.
  const auto addChart = [&](CZRControls & controls, View group, View value) -> auto& {
    auto& chart = Add<CZRChart>(controls, zrctChart);
    chart.Recordset->AddField(group, zrftString);
    chart.Recordset->AddField(value, zrftFloat);
    chart.GroupField = group;
    chart.Series->Add()->YValueField = value;
    return chart;
  };
  auto& footer = *report->InsertReportFooter()->Controls;
  auto& ofNotes = addChart(footer, u"Note", u"Amount");
  // Amount_1 is a field of the generated grid, so this chart draws the rows of the table and not
  // the records of the source.
  auto& ofColumn = addChart(footer, u"City", u"Amount_1");
  auto& ofGroups = *Group(u"City").Footer->Controls;
  addChart(ofGroups, u"Note", u"Amount");
  auto& withRecords = *addChart(ofGroups, u"Note", u"Amount").Recordset;
  // This chart has records of its own, loaded below. City is the field of the group, so each group
  // shows only its part of them.
  withRecords.AddField(u"City", zrftString);
  // The two amounts of 100 lie outside the periods. A chart that read all records would show a=105
  // and b=102.
  Load(u"N,2024-01-05,1,a;N,2024-01-06,2,b;N,2023-12-31,100,a;S,2024-02-01,4,a;S,2024-03-01,100,b");
  withRecords.LoadDataFromXML(u"x,7,S\ny,8,N\nz,9,S");
  auto data = report->GenerateData();
  ASSERT_TRUE(data);
  // The run has emptied the source, so the charts cannot be reading from it any more.
  EXPECT_EQ(source.RecordCount(), 0);
  ofNotes.PrepareSnapShot();
  ofColumn.PrepareSnapShot();
  EXPECT_THAT(BarsOf(ofNotes), ElementsAre("a=5", "b=2"));
  EXPECT_THAT(BarsOf(ofColumn), ElementsAre("N=0", "S=4"));

  auto& generated = *report->GeneratedGrid;
  const auto& controls = *generated.Groups->ItemAt(1)->Footer->Controls;
  const auto barsInRow = [&](std::int32_t row, std::int32_t control) {
    // A chart in a group depends on the current row, so the grid moves first and the chart is
    // drawn before its bars are read.
    generated.MoveToRow(generated.CurrentRow = row);
    testing_support::TraceDevice device;
    auto& chart = dynamic_cast<CZRChart&>(*controls.ItemAt(control));
    chart.Draw(device, {0, 0, 400, 300});
    return BarsOf(chart);
  };
  // Row 1 lies in the group N and row 3 in the group S.
  EXPECT_THAT(barsInRow(1, 1), ElementsAre("a=1", "b=2"));
  EXPECT_THAT(barsInRow(3, 1), ElementsAre("a=4"));
  EXPECT_THAT(barsInRow(1, 2), ElementsAre("y=8"));
  EXPECT_THAT(barsInRow(3, 2), ElementsAre("x=7", "z=9"));
  data.End();
}

// --- titles ----------------------------------------------------------------------------------

TEST_F(CrossTab, TitlesMergeAndSubtotalsCloseThem) {
  cross.HCrossFields = u"When;Note";
  // Clears columns and group titles, as each design starts anew, and puts City back in front. Only
  // the line of titles is answered.
  const auto titlesOf = [&](int subtotals, int totals, const std::function<void()>& design) {
    grid.ClearColumns();
    grid.ClearGroupTitles();
    Column(u"City", u"City", u"City");
    design();
    cross.SubtotalCols = subtotals;
    cross.TotalCols = totals;
    return Run(u"A,23,b,a;A,24,1,a;A,23,2,b;A,23,4,a")[0];
  };
  const auto under = [&](View title, std::initializer_list<View> columns) {
    auto* const group = grid.AddGroupTitle(u"", title);
    for (const auto column : columns) Column(u"", column, u"Amount", group);
  };
  // The keys 23 and 24 each get one title over their notes, and the subtotal column belongs to the
  // same title.
  EXPECT_EQ(titlesOf(1, 0,
                     [&] {
                       under(u"[#When#]", {u"[#Note#]", u"all"});
                     }),
            "City 23(a b all) 24(a all)");
  // The subtotal has a group title of its own here. It shows the same text as its neighbour and
  // merges with it, while "of 23" in the next case differs and stays apart.
  EXPECT_EQ(titlesOf(1, 0, [&] { under(u"[#When#]", {u"[#Note#]"}), under(u"[#When#]", {u"s"}); }),
            "City 23(a b s) 24(a s)");
  EXPECT_EQ(
      titlesOf(1, 0, [&] { under(u"[#When#]", {u"[#Note#]"}), under(u"of [#When#]", {u"s"}); }),
      "City 23(a b) of 23(s) 24(a) of 24(s)");
  EXPECT_EQ(titlesOf(0, 1,
                     [&] {
                       under(u"Sales", {u"[#When#][#Note#]", u"all"});
                     }),
            "City Sales(23a 23b 24a all)");
  // Columns under different fixed titles are gathered by title. In the order of the keys, "One"
  // and "Two" would take turns and could not merge.
  EXPECT_EQ(titlesOf(0, 0, [&] { under(u"One", {u"[#Note#]"}), under(u"Two", {u"[#When#]"}); }),
            "City One(a b a) Two(23 23 24)");
}

TEST_F(CrossTab, ValuesInTitlesAreNoExpressions) {
  Column(u"Amount", u"[#When#]: [#Amount_1#]", u"Amount");
  // The value of the key looks like an expression. It is shown as it stands, while the expression
  // of the design beside it gives 7.
  EXPECT_EQ(Run(u"A,[#Sum(Amount)#],7")[0], "City [#Sum(Amount)#]: 7");
}

TEST_F(CrossTab, TitlesSumUpBelowNamesWithLooseAccents) {
  // The name in the data has its accent as a character of its own after the u. The title must
  // still find the records of that key to reach 3 + 4 = 7.
  Column(u"Amount", u"[#When#]: [#Sum(Amount)#]", u"Amount");
  EXPECT_EQ(Run(u"A,Mu\u0308nchen,3;B,Mu\u0308nchen,4")[0], "City München: 7");
}

TEST_F(CrossTab, RichTextsKeepTheirLook) {
  auto& column = Column(u"Amount", u"", u"");
  for (CZRColumnCell* const cell :
       std::initializer_list<CZRColumnCell*>{column.TitleCell(), column.ContentCell()}) {
    cell->SetFreeCell(1);
    Add<CZRRichTextBox>(*cell->Controls, zrctRichTextBox).RTF =
        u"{\\rtf1\\ansi [#When#] \\b [#Sum(Amount)#]}";
  }
  // The key is itself written like a field. It must appear as it is and not be replaced a second
  // time.
  Load(u"A,[#When#],7");
  auto data = report->GenerateData();
  ASSERT_TRUE(data);
  EXPECT_THAT(Sheet(), ElementsAre("City [#When#] 7", "A|[#When#] 7"));
  const auto& title = *report->GeneratedGrid->Columns->ItemAt(2)->TitleCell();
  const auto text = dynamic_cast<CZRRichTextBox&>(*title.Controls->ItemAt(1)).CurrentText();
  ASSERT_EQ(text->Content.Text, u"[#When#] 7\r");
  // "[#When#]" takes the places 0 to 7 and the space 8, so 9 is the sum, which follows the \b of
  // the design. Weights above 400 are bolder than normal.
  for (const std::size_t at : {0, 9}) {
    EXPECT_EQ(text->Content.Runs[text->Content.RunAt(at)].Style.Font->Description().weight > 400,
              at == 9);
  }
  data.End();
}

TEST_F(CrossTab, AHeaderOccupiesTheCopiesOfItsSubtotalColumn) {
  Column(u"Amount", u"[#When#]", u"Amount");
  Column(u"Sub", u"Sub", u"Amount");
  cross.SubtotalCols = 1;
  auto& header = *Group(u"City").Header;
  header.OccupyColumn = 1;
  // The header names the designed subtotal column. The generated list has to name its copy too, or
  // the header would end before it.
  header.OccupiedColumns = u"City;Sub";
  Load(u"A,x,1");
  auto data = report->GenerateData();
  ASSERT_TRUE(data);
  EXPECT_EQ(report->GeneratedGrid->Groups->ItemAt(1)->Header->OccupiedColumns.str(),
            u"City;Sub;Sub_S1");
  data.End();
}

// Each control is tested in a title and in a content cell, where it has to show values of its own
// key.
TEST_F(CrossTab, PicturesAndBarcodesAreThoseOfTheirKey) {
  auto& column = Column(u"c", u"", u"");
  column.TitleCell()->SetFreeCell(1);
  for (auto* const controls : {&column.TitleCell()->Controls, &column.ContentCell()->Controls}) {
    Add<CZRPictureBox>(**controls, zrctPictureBox).DataField = u"Note";
    Add<CZRBarcode>(**controls, zrctBarcode).Text = u"[#When#]-[#Amount#]";
  }
  // Under x there are two records. The first one decides: the barcode says "x-1", not the sum of
  // 5, and the picture takes 3 and not 5.
  Load(u"A,x,1,3;A,y,2,a.png;A,x,4,5");
  auto data = report->GenerateData();
  ASSERT_TRUE(data);
  EXPECT_THAT(Sheet(), ElementsAre("City x-1 y-2", "A|x-1|y-2"));
  const auto picture = [](CZRColumnCell* cell) {
    return dynamic_cast<CZRPictureBox*>(cell->Controls->ItemAt(1));
  };
  const auto& columns = *report->GeneratedGrid->Columns;
  // In a title there is no record to read from later, so the value is set in the control itself: a
  // number as an index, other text as the name of a file.
  EXPECT_EQ(picture(columns.ItemAt(2)->TitleCell())->ImageIndex, 3);
  EXPECT_EQ(picture(columns.ItemAt(3)->TitleCell())->ImageFile, u"a.png");
  EXPECT_EQ(report->FieldByName(picture(columns.ItemAt(2)->ContentCell())->DataField)->AsString(),
            u"3");
  data.End();
}

// --- controls --------------------------------------------------------------------------------

TEST_F(CrossTab, MemosShowTheirKeyAndTheirTotal) {
  source.AddField(u"Unit price", zrftInteger);
  // A product is formed for each record before it is summed: 1 * 10 + 2 * 20 = 50 under x. The
  // footer sums up where a text is a single number, and stays empty below mixed texts such as "2
  // of 2".
  const struct {
    View text;
    std::string row, footer;
  } cases[] = {
      {u"[#Amount*Unit price:0.0#]", "A|50.0|4.0|54.0|54.0", ">|50.0|4.0|54.0|54.0"},
      {u"[#-Sum(Amount+Unit price)*2#]", "A|-66|-10|-76|-76", ">|-66|-10|-76|-76"},
      {u"[#round(Avg(Amount))#]", "A|2|4|2|2", ">|2|4|2|2"},
      {u"[#Max(Amount)#] of [#Count()#]", "A|2 of 2|4 of 1|4 of 3|4 of 3", ">||||"},
      {u"[#Note#][#Amount#]", "A|p1|r4|7|7", ">||||"},
      {u"[#Join(Note):+#]", "A|p+q|r|p+q+r|p+q+r", ">||||"},
  };
  Group(u"");
  // There is only one cross field, so subtotal and total cover the same records and must agree.
  cross.SubtotalCols = cross.TotalCols = 1;
  for (const auto& [text, row, footer] : cases) {
    while (grid.Columns->Count() > 1) grid.Columns->Remove(platform::Variant(2));
    for (const auto* const title : {u"[#When#]", u"s", u"t"}) Column(u"", title, text);
    EXPECT_THAT(Run(u"A,x,1,p,10;A,x,2,q,20;A,y,4,r,1"), ElementsAre("City x y s t", row, footer));
  }
}

TEST_F(CrossTab, DesignedControlsOfGroupsGoWithTheirColumns) {
  Column(u"Amount", u"[#When#]", u"Amount");
  Column(u"Share", u"%", u"Amount");
  Column(u"Total", u"Total", u"Amount");
  cross.TotalCols = 1;
  cross.HPercentColumns = u"Share";
  auto& group = Group(u"");
  // Sets the column below which a control stands and hands the control back for further settings.
  const auto aligned = [&](auto& control, View column) -> auto& {
    control.AlignColumn = column;
    return control;
  };
  auto& controls = *group.Footer->Controls;
  aligned(Add<CZRStaticBox>(controls, zrctStaticBox), u"City").Text = u"All";
  // "amount" finds the column Amount in spite of the small letter. The second largest value is 1
  // of 1 and 2, and 3 of 3 and 4.
  aligned(Add<CZRMemoBox>(controls, zrctMemoBox), u"amount").Text = u"[#MaxN(Amount,2):0.0#]";
  // Below a column of shares the box shows a share too: 3 of 10 and 7 of 10. Total has no designed
  // control and gets its sum automatically.
  aligned(Add<CZRSummaryBox>(controls, zrctSummaryBox), u"Share").DataField = u"Amount";
  EXPECT_THAT(Run(u"A,x,1;B,x,2;A,y,3;B,y,4"),
              ElementsAre("City x % y % Total", "A|1|25%|3|75%|4", "B|2|33.33%|4|66.67%|6",
                          ">All|1.0|30%|3.0|70%|10"));
  controls.RemoveAll();
  // With a footer that is empty and has no height, the visible header takes over the automatic
  // sums.
  group.Footer->Height = 0;
  group.Header->Visible = 1;
  EXPECT_EQ(Run(u"A,x,1;B,y,3")[1], "<|1|25%|3|75%|4");
  // Without automatic sums the header remains, but all its cells are empty.
  cross.GroupAutoSum = 0;
  EXPECT_EQ(Run(u"A,x,1;B,y,3")[1], "<|||||");
}

TEST_F(CrossTab, TitlesOfAnyKindHoldTheirKeysTogether) {
  cross.HCrossFields = u"Note;When";
  auto& title = *grid.AddGroupTitle(u"", u"");
  Column(u"c", u"[#When#]", u"Amount", &title);
  Column(u"s", u"all", u"Amount", &title);
  cross.SubtotalCols = 1;
  // The title now takes its text from a control, and the keys below it can only be held together
  // by what that control shows.
  title.SetFreeCell(1);
  for (const auto kind : {zrctMemoBox, zrctRichTextBox, zrctFreeGrid}) {
    title.Controls->RemoveAll();
    auto* const control = title.Controls->Add(kind);
    auto* const table = dynamic_cast<CZRFreeGrid*>(control);
    if (auto* const rich = dynamic_cast<CZRRichTextBox*>(control)) {
      rich->RTF = u"{\\rtf1 [#Note#]}";
    } else {
      // A free grid keeps its text in the box of its first cell, and a memo is that box itself.
      // The rich text has its own property and is handled above.
      dynamic_cast<CZRMemoBox&>(table ? *table->CellAt(1, 1)->TextBox() : *control).Text =
          u"[#Note#]";
    }
    EXPECT_THAT(Run(u"A,x,1,N;A,y,2,N;A,x,4,S;A,y,8,S"),
                ElementsAre("City N(x y all) S(x y all)", "A|1|2|3|4|8|12"))
        << kind;
  }
}

TEST_F(CrossTab, SubReportsGetTheParametersOfTheirKey) {
  auto& controls = *Column(u"c", u"[#When#]", u"").ContentCell()->Controls;
  auto& child = *Add<CZRSubReport>(controls, zrctSubReport).Report();
  child.AddParameter(u"Amount", zrptFloat);
  // The source has no field Other, so this parameter keeps its 7, while Amount gets the value of
  // the key.
  child.AddParameter(u"Other", zrptFloat)->SetAsFloat(7);
  auto& header = *child.InsertReportHeader()->Controls;
  Add<CZRMemoBox>(header, zrctMemoBox).Text = u"[#{Amount}#] [#{Other}#]";
  Add<CZRStaticBox>(header, zrctStaticBox).Parameter = u"Amount";
  auto& table = Add<CZRFreeGrid>(header, zrctFreeGrid);
  dynamic_cast<CZRMemoBox&>(*table.CellAt(1, 1)->TextBox()).Text = u"[#{Amount}#]";
  Add<CZRBarcode>(header, zrctBarcode).Text = u"+[#{Amount}#]";
  // The name of the parameter is broken up by escaped braces and by bold type, and has to be found
  // all the same.
  Add<CZRRichTextBox>(header, zrctRichTextBox).RTF = u"{\\rtf1 +[#\\{\\b Amount\\b0\\}:0.0#]}";
  Load(u"A,x,1;A,y,2");
  auto data = report->GenerateData();
  ASSERT_TRUE(data);
  // Column 3 belongs to the second key, y, with the amount 2.
  const auto& cell = *report->GeneratedGrid->Columns->ItemAt(3)->ContentCell();
  auto& copy = dynamic_cast<CZRSubReport&>(*cell.Controls->ItemAt(1));
  report->GeneratedGrid->MoveToRow(0);
  // The row has to be chosen first, because the parameters of the sub-report come from it.
  ASSERT_TRUE(copy.Data.GenerateChildData());
  const auto& shown = *copy.Report()->CollectSections()[0]->Controls;
  // The five controls in turn: "2 7" from the memo, "2" from the static box, "2" from the table,
  // "+2" from the barcode and "+2.0" from the rich text.
  EXPECT_EQ(TextOf(shown), "2 722+2+2.0");
  copy.Data.EndOccurrence();
  // The generated copies deal with the parameter for themselves. The designed report keeps it.
  EXPECT_NE(child.ParameterByName(u"Amount"), nullptr);
  data.End();
}

// --- periods ---------------------------------------------------------------------------------

TEST_F(CrossTab, PeriodsLieBetweenTheParameters) {
  auto& title = *Column(u"Amount", u"", u"Amount").TitleCell();
  title.SetFreeCell(1);
  Add<CZRFieldBox>(*title.Controls, zrctFieldBox).DataField = u"When";
  // A period that is touched counts as a whole. The quarters begin at 2024-03-15, yet the first
  // one shows 4 + 8 = 12 from January. A period without records keeps its column, and the last
  // case stands at the end of the calendar.
  const struct {
    ZRPeriodType type;
    View first, last;
    std::string titles, row;
  } cases[] = {
      {zrptDay, u"2023-12-31 18:00", u"2024-01-02", "12-31 01-01 01-02", "A|2|4|"},
      {zrptWeek, u"2023-12-25", u"2024-01-08", "第1周 第2周 第3周", "A|2|4|8"},
      {zrptThirdMonth, u"2023-12-31", u"2024-01-11", "12月下旬 1月上旬 1月中旬", "A|2|4|8"},
      {zrptHalfMonth, u"2023-12-15", u"2024-01-01", "12月上半月 12月下半月 1月上半月", "A||2|12"},
      {zrptMonth, u"2023-12-31", u"2024-02-01", "12-01 01-01 02-01", "A|2|12|"},
      {zrptQuarter, u"2024-03-15", u"2024-07-01", "24-1季度 24-2季度 24-3季度", "A|12||16"},
      {zrptHalfYear, u"2023-07-01", u"2024-06-30", "23下半年 24上半年", "A|2|12"},
      {zrptYear, u"9999-01-01", u"9999-12-31", "01-01", "A|"},
  };
  for (const auto& [type, first, last, titles, row] : cases) {
    UsePeriods(type, first, last);
    // The order setting changes from type to type, but the periods always run forward in time.
    cross.HSortAsc = type % 2;  // Records find their periods in any order.
    // The amounts are powers of two, so each sum tells which records it holds. The 1 of 2020 and
    // the 32 without a date fit no period and must not appear.
    EXPECT_THAT(Run(u"A,2024-07-01,16;A,2023-12-31 23:59:59,2;A,2024-01-11,8;A,2020-01-01,1;"
                    u"A,2024-01-01,4;A,-,32"),
                ElementsAre("City " + titles, row));
  }
  cross.HCrossPeriodType = static_cast<ZRPeriodType>(77);
  // A type that does not exist makes no periods: there is a row for A but no column for a key.
  EXPECT_THAT(Run(u"A,2024-01-01,1"), ElementsAre("City", "A"));
}

TEST_F(CrossTab, SubtotalsCloseYearsWithoutRecords) {
  // The first day of 2024 is enough for the half-year that begins with it, so the amount of May
  // counts.
  UsePeriods(zrptHalfYear, u"2022-01-01", u"2024-01-01");
  auto* const year = grid.AddGroupTitle(u"", u"[#When:yy#]");
  Column(u"Amount", u"[#When:M#]", u"Amount", year);
  Column(u"Year", u"all [#When:yy#]", u"Amount", year);
  // 2023 has no records but still gets its two halves and its subtotal. The halves are empty and
  // the subtotal says 0.
  cross.SubtotalCols = 1;
  EXPECT_THAT(Run(u"A,2022-03-01,1;A,2022-09-01,2;A,2024-05-05,4"),
              ElementsAre("City 22(1 7 all 22) 23(1 7 all 23) 24(1 all 24)", "A|1|2|3|||0|4|4"));
}

TEST_F(CrossTab, TooLargeATableFailsWithAMessage) {
  Column(u"Amount", u"[#When#]", u"Amount");
  source.FieldByName(u"Note")->SetLength(1 << 28);
  // A thousand years have some 365,000 days, more than the 100,000 keys that the message names.
  UsePeriods(zrptDay, u"1024-01-01", u"2024-01-01");
  EXPECT_THAT(Run(u""), ElementsAre("failed"));
  // The source keeps no room for the long texts that it lacks, but the rows would.
  source.Editable = 0;
  UsePeriods(zrptDay, u"2024-01-01", u"2024-01-02");
  // Eight rows with only two keys are few, but each would need room for texts of up to 1 << 28
  // characters. The message names both numbers.
  EXPECT_THAT(Run(u"A;B;C;D;E;F;G;H"), ElementsAre("failed"));
  EXPECT_THAT(messages.texts,
              ElementsAre(ZRReuse::GetLangString(TextId::TooManyCrossItems, {u"100000"}),
                          ZRReuse::GetLangString(TextId::CrossTabTooLarge, {u"8", u"2"})));
}

// --- calendars -------------------------------------------------------------------------------

struct Calendar : CrossTab {
  Calendar() {
    // A calendar has no column for the rows, so City goes as well.
    grid.ClearColumns();
    // The cell joins the day, the city and the amount, which its format begins with "=": "5A=9" is
    // day 5, city A and amount 9. A day without records shows its number alone.
    auto& controls = *Column(u"Day", u"[#When:d#]", u"[#When:d#][#City#]").ContentCell()->Controls;
    Add<CZRFieldBox>(controls, zrctFieldBox).DataField = u"Amount";
    source.FieldByName(u"Amount")->SetFormat(u"=0");
    cross.Tag = u"CALENDAR";
  }
};

TEST_F(Calendar, HasARowForEachWeek) {
  // The parameters stand in reverse order, and the calendar still runs from March 1 to March 10.
  UsePeriods(zrptNone, u"2024-03-10 08:00", u"2024-03-01");
  // A second column is the pattern for the weekend. Its colour must appear in the first and the
  // last day of the week, and in no other.
  Column(u"Weekend", u"", u"").ContentCell()->BackColor = 0xFF;
  // March 5 has two records, one with a time of day, which add up to 9. February 29, March 11 and
  // the record without a date stay out.
  Load(u"A,2024-03-05 12:00,1;A,2024-03-01,2;A,2024-02-29,4;A,2024-03-05,8;A,-,16;A,2024-03-11,1");
  auto data = report->GenerateData();
  ASSERT_TRUE(data);
  EXPECT_THAT(Sheet(),
              ElementsAre("30 31 1 2 3 4 5", "|||||1A=2|2", "3|4|5A=9|6|7|8|9", "10||||||"));
  for (const auto& column : *report->GeneratedGrid->Columns) {
    const bool isWeekend = column->Name == u"Day_0" || column->Name == u"Day_6";
    EXPECT_EQ(column->ContentCell()->BackColor == 0xFF, isWeekend);
  }
  data.End();
  EXPECT_EQ(Run(u"")[2], "3|4|5|6|7|8|9");
}

TEST_F(Calendar, GroupsHaveTheirOwnAndMonthsEndRows) {
  // The dates cross the end of a month: January 30 and 31 end one row, and February 1 begins
  // another in the same week.
  UsePeriods(zrptNone, u"2024-01-30", u"2024-02-02");
  for (const auto* const fields : {u"City", u"Note"}) Group(fields).Footer->Visible = 0;
  auto& label = Add<CZRMemoBox>(*Group(u"").Footer->Controls, zrctMemoBox);
  label.Text = u"[#When:M#] [#City#]";
  Load(u"B,2024-02-01,1;B,2024-01-31,2;A,2024-02-02,4");
  auto data = report->GenerateData();
  ASSERT_TRUE(data);
  // The columns for the days exist only in the generated grid, so the label is aligned after the
  // data have been generated.
  report->GeneratedGrid->Groups->ItemAt(3)->Footer->Controls->ItemAt(1)->AlignColumn = u"Day_0";
  // Each city has all four days, even those without records. B comes before A, as in the records,
  // and the label closes each month.
  EXPECT_THAT(Sheet(),
              ElementsAre("30 31 1 2 3 4 5", "||30|31B=2|||", ">1 B||||||", "||||1B=1|2|",
                          ">2 B||||||", "||30|31|||", ">1 A||||||", "||||1|2A=4|", ">2 A||||||"));
  data.End();
}

TEST_F(Calendar, AMistypedYearFailsWithAMessage) {
  // From 2024 to 9999 there are nearly three million days, far above the limit of 100,000 in the
  // message.
  UsePeriods(zrptNone, u"2024-01-01", u"9999-01-31");
  EXPECT_THAT(Run(u"A,2024-01-01,1"), ElementsAre("failed"));
  EXPECT_THAT(messages.texts,
              ElementsAre(ZRReuse::GetLangString(TextId::CalendarTooLong, {u"100000"})));
}

// --- runs ------------------------------------------------------------------------------------

TEST_F(CrossTab, AWrongDefinitionIsToldAndPrintsTheRecords) {
  Column(u"Amount", u"Amount", u"Amount");
  // A text that reads like a date is still no date parameter, and the next one has the right type
  // but no value.
  report->AddParameter(u"Text", zrptString)->SetAsString(u"2024-01-01");
  report->AddParameter(u"Empty", zrptDateTime);
  const auto periodsBy = [&](View name) {
    cross.HCrossPeriodType = zrptMonth;
    cross.BeginDateParameter = cross.EndDateParameter = name;
  };
  const std::pair<std::function<void()>, std::string> cases[] = {
      {[&] { cross.HCrossFields = u"Unknown"; }, "横向交叉数据字段"},
      {[&] { cross.SubtotalCols = 1; }, "不存在交叉数据列"},
      {[&] { cross.HResort = cross.VResort = 0; }, "不能同时"},
      {[&] { periodsBy(u"Unknown"); }, "必须定义"},
      {[&] { periodsBy(u"Text"); }, "日期时间类型"},
      {[&] { periodsBy(u"Empty"); }, "必须要设置值"},
      {[&] { cross.HCrossPeriodType = zrptCalendar; }, "None data field!"},
  };
  // Only the settings are copied, so the cross tab itself and its grid stay the same when they are
  // put back before each case.
  const CrossTabSettings sound = cross;
  for (const auto& [spoil, message] : cases) {
    static_cast<CrossTabSettings&>(cross) = sound;
    spoil();
    messages.texts.clear();
    // The run does not fail. It prints a plain grid, with B before A as they were loaded.
    EXPECT_THAT(Run(u"B,x,1;A,y,2"), ElementsAre("City Amount", "B|1", "A|2"));
    // Exactly one message for each run. The list is emptied before, so that one of an earlier case
    // cannot count.
    ASSERT_EQ(messages.texts.size(), 1u);
    EXPECT_THAT(ToUtf8(messages.texts[0]), HasSubstr(message));
  }
}

TEST_F(CrossTab, DataLoadedAfterPullingMakeAnotherTable) {
  Column(u"Amount", u"[#When#]", u"Amount");
  Load(u"A,x,1");
  report->_PullData();
  // Pulling has taken the records out of the source and into the table.
  EXPECT_EQ(source.RecordCount(), 0);
  report->PrepareLoadData();
  // After this call names lead to the fields of the source again, no longer to those of the
  // generated grid. The next table has B alone, and nothing of A remains.
  EXPECT_EQ(report->FieldByName(u"Amount"), source.FieldByName(u"Amount"));
  EXPECT_THAT(Run(u"B,y,2"), ElementsAre("City y", "B|2"));
}

TEST_F(CrossTab, AFilteredSourceKeepsItsRecords) {
  Column(u"Amount", u"[#When#]", u"Amount");
  Load(u"A,x,1;B,y,2;C,z,4");
  // Keeps the first and the third record. The run leaves the filtered source as it is, so all
  // three are there after the reset.
  source.FilterByStep(2, 0);
  EXPECT_THAT(Run(u""), ElementsAre("City x z", "A|1|", "C||4"));
  source.FilterReset();
  EXPECT_EQ(source.RecordCount(), 3);
}

TEST_F(CrossTab, InASubReportEachOccurrenceHasItsRecords) {
  Column(u"Amount", u"[#When#]", u"Amount");
  const auto parent = CZRReport::Create();
  auto& masters = *parent->InsertDetailGrid();
  masters.Recordset->AddField(u"City", zrftString);
  auto& cell = *masters.AddColumn(u"c", u"", u"", 2)->ContentCell();
  cell.SetFreeCell(1);
  auto& control = Add<CZRSubReport>(*cell.Controls, zrctSubReport);
  // The cross tab of the fixture becomes the child, so Load and Sheet still speak of it.
  control.SetReport(report.get());
  for (const bool isRelated : {false, true}) {
    // With the relation each city sees its own records and only the keys that these have. Without
    // it both occurrences show the whole table.
    control.RelationFields = isRelated ? u"City" : u"";
    parent->LoadDataFromXML(uR"({"rows": [{"City": "A"}, {"City": "B"}]})");
    Load(u"A,x,1;B,y,2");
    auto data = parent->GenerateData();
    ASSERT_TRUE(data);
    for (const int row : {0, 1}) {
      masters.MoveToRow(row);
      ASSERT_TRUE(control.Data.GenerateChildData());
      const Lines related[] = {{"City x", "A|1"}, {"City y", "B|2"}};
      EXPECT_EQ(Sheet(), isRelated ? related[row] : Lines({"City x y", "A|1|", "B||2"}));
      // An occurrence has to end before the grid moves on, since the same control serves the next
      // row.
      control.Data.EndOccurrence();
    }
    data.End();
  }
}

TEST_F(CrossTab, HandlersMayWreckTheDesignOrTheRecords) {
  for (const auto* const script :
       {u"ClearColumns()", u"IsCrossTab = false", u"Recordset.Empty()"}) {
    // The script of the previous pass has changed the design, so the cross tab is set up from the
    // start.
    grid.SetIsCrossTab(1);
    grid.CrossTab->HCrossFields = u"When";
    // No column names the rows, hence "1|2" without a city.
    grid.CrossTab->ListCols = 0;
    grid.ClearColumns();
    Column(u"Amount", u"[#When#]", u"Amount").TitleCell()->GetDisplayTextScript() =
        u"Report.DetailGrid." + std::u16string(script);
    // The first two scripts change the design while the table is made, which does not harm the
    // run. Only the one that empties the records makes it fail.
    EXPECT_EQ(Run(u"A,x,1;A,y,2").back(), script[0] == u'R' ? "failed" : "1|2");
  }
}

TEST_F(CrossTab, ReportsCanBeUsedAfterAFailedSaveOfTheirTestData) {
  Column(u"Amount", u"[#When#]", u"Amount");
  // /dev/null is no folder, so nothing can be written below it. The exception must leave the
  // report stopped, or the template could not be loaded afterwards.
  EXPECT_THROW(SaveTemplateAndData(*report, u"/dev/null/none"), ZRReuse::CZRException);
  EXPECT_FALSE(report->Running());
  EXPECT_TRUE(report->LoadFromStr(report->SaveToStr()));
}

TEST_F(CrossTab, DiagnosticFilesHoldTheSourceRecords) {
  Column(u"Amount", u"[#When#]", u"Amount");
  // Adds one record while the report fetches its data. The same script is then used from three
  // places.
  const std::u16string append =
      u"var records = Report.DetailGrid.Recordset; records.Append();"
      u"Report.FieldByName('When').AsString = 'x'; records.Post();";
  const auto check = [&] {
    // Declared outside the loop, because the run of the second pass is still needed for the sheet
    // below.
    DataUse data;
    for (const bool isRunning : {false, true}) {
      const TemporaryFolder folder;
      if (isRunning) data = report->GenerateData();
      SaveTemplateAndData(*report, platform::TextOfPath(folder.path));
      // The file has to show the record as the source had it, under the name When, even while the
      // generated grid is in use.
      EXPECT_THAT(platform::ReadFile(folder.path / "zorbelreport.txt"),
                  HasSubstr("<When>x</When>"));
      // Saving leaves a running report running and a stopped one stopped.
      EXPECT_EQ(report->GeneratedGrid != nullptr, isRunning);
    }
    EXPECT_THAT(Sheet(), ElementsAre("City x", "|"));
    data.End();
  };
  source.FetchRecordScript = append;
  check();
  // Each way of adding the record is removed before the next one, so the sheet has one row and not
  // several.
  source.FetchRecordScript = {};
  // This script runs before the fetching, so it has to prepare the source for records first.
  report->InitializeScript = u"Report.PrepareLoadData();" + append;
  check();
  report->InitializeScript = {};
  platform::ScriptEngine host;
  host.AddItem(u"Report", report->Dispatch());
  ASSERT_FALSE(host.Run(u"function onFetchRecord() {" + append + u"}"));
  // Binds the functions of the host to events by the prefix "on". The engine must live as long as
  // the check that depends on it.
  ASSERT_EQ(host.ConnectEvents(report->Dispatch(), u"on"), S_OK);
  check();
}

}  // namespace
}  // namespace ZRDefine
