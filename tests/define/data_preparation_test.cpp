// What a detail grid makes of its records: rows, groups and their summaries.
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <cmath>
#include <numeric>
#include <random>

#include "define/Control/CZRMemoBox.h"
#include "define/Control/CZRStaticBox.h"
#include "define/Control/CZRSummaryBox.h"
#include "define/Grid/ColumnTextWidths.h"
#include "define/Report/CZRReport.h"
#include "platform/script/engine.h"
#include "platform/text/encoding.h"
#include "support/recorded_messages.h"

namespace ZRDefine {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

// Builds a report with one detail grid in memory, fills its records with sales and checks the
// rows, group instances and summaries that the grid makes of them. A test first adds its groups
// and boxes, then Prepare fills the records and runs PrepareData, and Rows, Instances and Shown
// turn the outcome into short texts to compare. What a field or a box shows depends on where the
// grid stands, so these helpers move it before they read. PreparationEvents adds a script whose
// handlers run in the midst of the preparation.
struct Sale {
  std::u16string city, street;
  // Without a value the field stays null, which many summaries tell apart from 0.
  std::optional<double> amount = std::nullopt;
};

struct Preparation : testing::Test {
  platform::ComPtr<CZRReport> report = CZRReport::Create();
  // The references are bound in the order of declaration, the grid from the report and the records
  // from the grid, so these three members must keep their order.
  CZRDetailGrid& grid = *report->InsertDetailGrid();
  CZRRecordset& records = *grid.Recordset;

  Preparation() {
    records.AddField(u"City", zrftString);
    records.AddField(u"Street", zrftString);
    records.AddField(u"Amount", zrftFloat);
  }

  CZRGroup& AddGroup(std::u16string_view fields) {
    auto& group = *grid.Groups->Add();
    group.ByFields = fields;
    return group;
  }

  template <class Control>
  static Control& Add(CZRSection& section, ZRControlType type) {
    // A control type that doesn't fit the class throws std::bad_cast here, instead of giving a
    // null pointer to trip over later.
    return dynamic_cast<Control&>(*section.Controls->Add(type));
  }
  static CZRSummaryBox& AddSummary(CZRSection& section, ZRSummaryFun function) {
    auto& box = Add<CZRSummaryBox>(section, zrctSummaryBox);
    box.SummaryFun = function;
    box.DataField = u"Amount";
    return box;
  }

  void Fill(const std::vector<Sale>& sales) {
    // What an earlier preparation left goes first, so that one test can fill the same grid several
    // times. Fill stops short of PrepareData, which leaves room to sort, edit or replace the
    // records before rows are made of them.
    grid.DestroyData();
    report->Run.BeginGeneration();
    grid.PrepareRecordset();
    for (const auto& sale : sales) {
      records.Append();
      records.FieldByName(u"City")->SetAsString(sale.city);
      records.FieldByName(u"Street")->SetAsString(sale.street);
      if (sale.amount) records.FieldByName(u"Amount")->SetAsFloat(*sale.amount);
      records.Post();
    }
  }
  void Prepare(const std::vector<Sale>& sales) {
    Fill(sales);
    grid.PrepareData();
  }

  // A header as "<group.instance", a footer as "group.instance>", a record as its amount.
  std::string Rows() {
    std::string text;
    for (std::size_t i = 0; i < grid.RowList.size(); ++i) {
      const auto& row = grid.RowList[i];
      const auto instance = std::to_string(row.group) + '.' + std::to_string(row.record);
      if (!text.empty()) text += ' ';
      if (row.kind == DetailRowKind::GroupHeader) text += '<' + instance;
      if (row.kind == DetailRowKind::GroupFooter) text += instance + '>';
      if (row.kind != DetailRowKind::Content) continue;
      // The amount is read through the recordset, which has to stand on the record of this row.
      grid.MoveToRow(static_cast<std::int32_t>(i));
      text += platform::ToUtf8(records.FieldByName(u"Amount")->AsString());
    }
    return text;
  }

  // The first and the last record of each instance.
  std::string Instances(std::int32_t group) const {
    // Groups count from 1 here but from 0 in RowList: the instances that Rows shows as 0.0 and 0.1
    // are those of Instances(1). The walk leaves the dataset at its end.
    auto& instances = *grid.InstancesOfGroup(group);
    std::string text;
    for (instances.First(); !instances.Eof(); instances.Next()) {
      if (!text.empty()) text += ' ';
      text += std::to_string(instances.FieldByName(u"_BgNo")->AsInteger()) + '-' +
              std::to_string(instances.FieldByName(u"_EdNo")->AsInteger());
    }
    return text;
  }

  // What the box shows in each of the rows of its section.
  std::vector<std::u16string> Shown(CZRTextBox& box, std::int32_t group, DetailRowKind kind) {
    std::vector<std::u16string> texts;
    for (std::size_t i = 0; i < grid.RowList.size(); ++i) {
      // Content rows belong to no group and are asked for with group -1.
      if (grid.RowList[i].kind != kind || grid.RowList[i].group != group) continue;
      // The move comes before the reading, since the text of a box is that of the current row.
      grid.MoveToRow(static_cast<std::int32_t>(i));
      texts.push_back(box.DisplayText().str());
    }
    return texts;
  }
  std::vector<std::u16string> InFooters(CZRTextBox& box, std::int32_t group = 0) {
    return Shown(box, group, DetailRowKind::GroupFooter);
  }
};

// --- rows ------------------------------------------------------------------------------------

const std::vector<Sale> kSales = {
    {u"A", u"x", 1}, {u"A", u"x", 2}, {u"A", u"y", 3}, {u"B", u"y", 4}, {u"C", u"y", 5}};

TEST_F(Preparation, RowsFollowGroups) {
  Prepare(kSales);
  EXPECT_EQ(Rows(), "1 2 3 4 5");
  Prepare({});
  EXPECT_THAT(grid.RowList, IsEmpty());

  auto& city = AddGroup(u"City");
  // There is no field None; the rows come out as if Street stood alone.
  auto& street = AddGroup(u"Street;None");
  Prepare(kSales);
  // Street y runs through records 2 to 4, yet begins anew with each city. Its instances 1, 2 and 3
  // are counted on through the whole grid, not from 0 within a city.
  EXPECT_EQ(Rows(),
            "<0.0 <1.0 1 2 1.0> <1.1 3 1.1> 0.0> <0.1 <1.2 4 1.2> 0.1> <0.2 <1.3 5 1.3> 0.2>");
  EXPECT_EQ(Instances(1), "0-2 3-3 4-4");
  EXPECT_EQ(Instances(2), "0-1 2-2 3-3 4-4");
  // Row 7 is the footer "1.1>", whose instance holds nothing but record 2. A row beyond the last
  // one, such as 99, leaves the records where they are.
  grid.MoveToRow(2 + 5);
  EXPECT_EQ(records.RecordNo(), 2);
  grid.MoveToRow(99);
  EXPECT_EQ(records.RecordNo(), 2);

  Prepare({});  // headers and footers stand without records
  EXPECT_EQ(Rows(), "<0.0 <1.0 1.0> 0.0>");

  // A section without height is there only to begin a new page.
  street.Header->Visible = 0;
  // Being invisible and having no height come to the same: neither section gets a row.
  street.Footer->Height = 0;
  city.Header->Height = 0;
  Prepare(kSales);
  EXPECT_EQ(Rows(), "1 2 3 0.0> 4 0.1> 5 0.2>");
  // The height is still 0, but a header that begins a new page gets its rows back.
  city.Header->NewPage = zrnpsBefore;
  grid.ColumnContent->Visible = 0;
  Prepare(kSales);
  EXPECT_EQ(Rows(), "<0.0 0.0> <0.1 0.1> <0.2 0.2>");
}

// Headers that occupy a column have no rows of their own. They go to RangeList instead, with the
// first and the last row they stand beside.
TEST_F(Preparation, HeadersBesideRowsHaveRanges) {
  auto& city = AddGroup(u"City");
  auto& street = AddGroup(u"Street");
  city.Header->OccupyColumn = street.Header->OccupyColumn = 1;
  city.Header->IncludeFooter = 1;
  const auto ranges = [&] {
    std::string text;
    for (const auto& range : grid.RangeList) {
      text += std::to_string(range.group) + '.' + std::to_string(range.record) + ':' +
              std::to_string(range.firstRow) + '-' + std::to_string(range.lastRow) + ' ';
    }
    return text;
  };
  Prepare({kSales.begin(), kSales.end() - 1});
  EXPECT_EQ(Rows(), "1 2 1.0> 3 1.1> 0.0> 4 1.2> 0.1>");
  // Row 5 is the footer of the first city, and IncludeFooter draws it into the range 0-5. The
  // street 1.0 ends at row 1, before its own footer in row 2.
  EXPECT_EQ(ranges(), "0.0:0-5 1.0:0-1 1.1:3-3 0.1:6-8 1.2:6-6 ");

  // A range without rows is none.
  grid.ColumnContent->Visible = 0;
  Prepare({kSales.begin(), kSales.end() - 1});
  EXPECT_EQ(Rows(), "1.0> 1.1> 0.0> 1.2> 0.1>");
  // With no content rows a street has nothing but its footer, which its range leaves out, so no
  // range of a street remains.
  EXPECT_EQ(ranges(), "0.0:0-2 0.1:3-4 ");
  Prepare({});
  // In RowsFollowGroups a grid without records still had its header and footer rows; here neither
  // rows nor ranges are left.
  EXPECT_EQ(Rows() + ranges(), "");
  EXPECT_EQ(Instances(1), "");
}

TEST_F(Preparation, SortingKeepsTheSpellingsOfAGroupApart) {
  Fill({{u"a", u"x", 1}, {u"A", u"X", 2}, {u"a", u"x", 3}, {u"b", u"X", 4}});
  records.Resort(u"Street", 1, 0);  // Without a group the case still doesn't count.
  grid.PrepareData();
  EXPECT_EQ(Rows(), "1 2 3 4");
  AddGroup(u"City").Footer->Visible = 0;
  // The second pass sorts by Street alone, where x and X count as equal, and the cities must stay
  // together all the same.
  for (const auto* const fields : {u"City", u"Street"}) {
    records.Resort(fields, 1, 0);
    grid.PrepareData();
    // Record 2, of city A, moves before 1 and 3, of city a. Left in the order a, A, a the two
    // spellings would make three instances instead of two.
    EXPECT_EQ(Rows(), "<0.0 2 <0.1 1 3 <0.2 4");
  }
}

// The five sales are pulled first and then replaced in three ways: through the report, through the
// recordset, and through the recordset with another pull after it. None of the old sales may turn
// up in the rows.
TEST_F(Preparation, DataLoadedAfterPullingMakeRowsOfTheirOwn) {
  auto& sum = AddSummary(*AddGroup(u"City").Footer, zrsfSum);
  const auto others = uR"({"a": [{"City": "D", "Amount": 7}, {"City": "D", "Amount": 8}]})";
  const std::function<void()> loads[] = {
      [&] { records.Empty(), report->LoadDataFromXML(others); },
      [&] { records.LoadDataFromXML(others); },
      [&] { records.LoadDataFromXML(others), report->_PullData(), report->PrepareLoadData(); },
  };
  for (const auto& load : loads) {
    Fill(kSales);
    report->_PullData();
    load();
    auto data = report->GenerateData();
    ASSERT_TRUE(data);
    EXPECT_EQ(Rows(), "<0.0 7 8 0.0>");
    // 7 + 8; a sum of more would have old records in it.
    EXPECT_THAT(InFooters(sum), ElementsAre(u"15"));
    data.End();
  }
}

// --- order by a summary ----------------------------------------------------------------------

TEST_F(Preparation, SummariesOrderInstances) {
  auto& city = AddGroup(u"City");
  auto& street = AddGroup(u"Street");
  AddSummary(*city.Footer, zrsfSum).Name = u"Total";
  auto& most = AddSummary(*street.Header, zrsfMax);
  most.Name = u"Most";
  auto& texts = AddSummary(*city.Footer, zrsfJoin);
  const std::vector<Sale> sales = {{u"A", u"x", 1}, {u"A", u"y", 3}, {u"B", u"x", 9},
                                   {u"C", u"x", 2}, {u"C", u"y", 1}, {u"C", u"z", 1},
                                   {u"D", u"x", 7}};
  // The name is found in spite of its case. The totals are A 4, B 9, C 4 and D 7, and the order is
  // descending unless SortAsc is set: B, D, then A and C, which are equal and keep their order.
  city.SortSummaryBox = u"total";
  Prepare(sales);
  EXPECT_EQ(Rows().substr(0, 40), "<0.0 <1.0 9 1.0> 0.0> <0.1 <1.1 7 1.1> 0");
  const auto order = [&] {
    std::string text;
    // Walks the recordset itself, not the rows, to show that the records have been put in the new
    // order.
    for (records.First(); !records.Eof(); records.Next()) {
      text += platform::ToUtf8(records.FieldByName(u"Amount")->AsString());
    }
    return text;
  };
  EXPECT_EQ(order(), "9713211");
  EXPECT_EQ(Instances(1), "0-0 1-1 2-3 4-6");
  EXPECT_EQ(Instances(2), "0-0 1-1 2-2 3-3 4-4 5-5 6-6");
  EXPECT_THAT(InFooters(texts), ElementsAre(u"9", u"7", u"13", u"211"));

  street.SortSummaryBox = u"Most";  // siblings only, and equal ones stay
  Prepare(sales);
  // Within A the street with 3 now precedes the one with 1. C keeps 2, 1, 1, and the cities stand
  // as before.
  EXPECT_EQ(order(), "9731211");
  street.SortAsc = 1;
  city.SortAsc = 1;
  Prepare(sales);
  // Ascending is the exact reverse of "9731211", equal ones included: C now precedes A.
  EXPECT_EQ(order(), "1121379");
  EXPECT_EQ(records.FieldByName(u"Street")->AsString(), u"x");
  records.First();
  // The first record is the last street of C, since its equal streets y and z have changed places
  // too.
  EXPECT_EQ(records.FieldByName(u"Street")->AsString(), u"z");

  // The records are put in order even when they have no rows to show.
  grid.ColumnContent->Visible = 0;
  Prepare(sales);
  EXPECT_EQ(order(), "1121379");
  city.Footer->Visible = 0;  // the box is no more
  street.SortSummaryBox = {};
  Prepare(sales);
  // The city still names its box, but with the footer hidden there is none to sort by, so the
  // records keep the order in which they were filled.
  EXPECT_EQ(order(), "1392117");
}

// --- summaries -------------------------------------------------------------------------------

using Values = std::vector<std::optional<double>>;

// Made from the definition of each function alone.
double ExpectedSummary(ZRSummaryFun function, const Values& all, std::size_t rank) {
  // A null counts as 0 in every and is left out of given. For 2, null and 4 zrsfAvg is 6 / 3 = 2,
  // while zrsfAvgA is 6 / 2 = 3. The extremes work on given as well.
  std::vector<double> given, every;
  for (const auto& value : all) {
    every.push_back(value.value_or(0));
    if (value) given.push_back(*value);
  }
  const auto sum = [](const std::vector<double>& values) {
    return std::accumulate(values.begin(), values.end(), 0.0);
  };
  // less is 1 for a sample and 0 for a whole population: 1 and 3 give (10 - 16 / 2) / 1 = 2 or,
  // divided by 2, 1. Fewer than two values give 0, which also avoids dividing by zero.
  const auto variance = [&](const std::vector<double>& values, int less) {
    const double n = static_cast<double>(values.size());
    if (n < 2) return 0.0;
    double squares = 0;
    for (const double value : values) squares += value * value;
    return (squares - sum(values) * sum(values) / n) / (n - less);
  };
  const auto deviation = [&](const std::vector<double>& values) {
    if (values.size() < 2) return 0.0;
    const double n = static_cast<double>(values.size()), mean = sum(values) / n;
    double total = 0;
    for (const double value : values) total += std::abs(value - mean);
    return total / n;
  };
  auto sorted = given;
  std::sort(sorted.begin(), sorted.end());
  const auto n = static_cast<double>(all.size()), nulls = n - static_cast<double>(given.size());
  switch (function) {
    case zrsfSum: return sum(every);
    case zrsfSumAbs:
      return std::accumulate(every.begin(), every.end(), 0.0,
                             [](double total, double value) { return total + std::abs(value); });
    case zrsfAvg: return sum(every) / n;
    case zrsfAvgA: return given.empty() ? 0 : sum(given) / (n - nulls);
    case zrsfCount: return n;
    case zrsfCountA: return n - nulls;
    case zrsfCountBlank: return nulls;
    case zrsfMin: return sorted.empty() ? 0 : sorted.front();
    case zrsfMax: return sorted.empty() ? 0 : sorted.back();
    case zrsfMinN: return sorted.empty() ? 0 : sorted[std::min(rank, sorted.size()) - 1];
    case zrsfMaxN:
      // Of 1, 2, 5 and 9 rank 2 is 5. A rank beyond the count gives the largest value, here as for
      // zrsfMinN.
      return sorted.empty() ? 0 : sorted[sorted.size() - (rank > sorted.size() ? 1 : rank)];
    case zrsfVar: return variance(every, 1);
    case zrsfVarP: return variance(every, 0);
    case zrsfStdDev: return std::sqrt(variance(every, 1));
    case zrsfStdDevP: return std::sqrt(variance(every, 0));
    case zrsfAveDev: return deviation(every);
    // The population variance was divided by n, so multiplying by n gives back the sum of squared
    // deviations.
    case zrsfDevSq: return variance(every, 0) * n;
    case zrsfVarA: return variance(given, 1);
    case zrsfVarPA: return variance(given, 0);
    case zrsfStdDevA: return std::sqrt(variance(given, 1));
    case zrsfStdDevPA: return std::sqrt(variance(given, 0));
    case zrsfAveDevA: return deviation(given);
    case zrsfDevSqA: return variance(given, 0) * (n - nulls);
    case zrsfDistinct: {
      std::sort(every.begin(), every.end());
      const bool hasZero = std::count(given.begin(), given.end(), 0.0) > 0;
      // Nulls were put in as 0 and fall together with real zeros, so one is added when there are
      // both: 0, null and 3 are two different numbers but three different values.
      return static_cast<double>(std::unique(every.begin(), every.end()) - every.begin()) +
             (nulls > 0 && hasZero);  // no text differs from "0"
    }
    // NaN is near nothing, so a function that has no definition here fails the comparison.
    default: return NAN;
  }
}

TEST_F(Preparation, SummariesMatchSumsMadeByHand) {
  auto& city = AddGroup(u"City");
  auto& street = AddGroup(u"Street");
  auto& total = *report->InsertReportFooter();
  std::vector<std::array<CZRSummaryBox*, 3>> boxes;
  for (int function = zrsfSum; function <= zrsfSumAbs; ++function) {
    // These two give texts and are tested in TextsAndRecordsAreSummariesToo.
    if (function == zrsfStrMin || function == zrsfStrMax) continue;
    boxes.emplace_back();
    // Each function gets a box in three places, at index 0 for the city header, 1 for the street
    // footer and 2 for the report footer. check takes the same index as its section.
    for (int i = 0; CZRSection* const section : {static_cast<CZRSection*>(city.Header.get()),
                                                 static_cast<CZRSection*>(street.Footer.get()),
                                                 static_cast<CZRSection*>(&total)}) {
      boxes.back()[i] = &AddSummary(*section, static_cast<ZRSummaryFun>(function));
      // The rank has to be the one that check passes to ExpectedSummary.
      boxes.back()[i++]->RankNo = 2;
    }
  }

  std::mt19937 random(7);
  std::vector<Sale> sales;
  for (int i = 0; i < 300; ++i) {
    // 60 records to a city and 9 to a street make 5 cities and 34 streets, the last of them with 3
    // records.
    auto& sale = sales.emplace_back(Sale{{char16_t(u'A' + i / 60)}, {char16_t(u'a' + i / 9)}});
    // About a quarter of the amounts stay null. The others run from -3 to 7 in steps of a quarter,
    // which a double holds exactly, and the fixed seed gives the same sales in each run.
    if (random() % 4) sale.amount = static_cast<int>(random() % 41) / 4.0 - 3;
  }
  Prepare(sales);

  const auto check = [&](int section, std::size_t first, std::size_t last) {
    Values values;
    for (auto i = first; i <= last; ++i) values.push_back(sales[i].amount);
    for (const auto& box : boxes) {
      const auto function = box[section]->SummaryFun;
      EXPECT_NEAR(box[section]->Value(), ExpectedSummary(function, values, 2), 1e-9)
          << function << " of records " << first << " to " << last;
    }
  };
  // The report footer covers all records and needs no move to a row.
  check(2, 0, sales.size() - 1);
  int checked = 0;
  for (std::size_t i = 0; i < grid.RowList.size(); ++i) {
    const auto& row = grid.RowList[i];
    const bool isStreet = row.kind == DetailRowKind::GroupFooter && row.group == 1;
    if (!isStreet && (row.kind != DetailRowKind::GroupHeader || row.group != 0)) continue;
    grid.MoveToRow(static_cast<std::int32_t>(i));
    // After the move the dataset of the group stands on the instance of this row, so its fields
    // give the records to compare with.
    auto& instances = *grid.InstancesOfGroup(row.group + 1);
    // isStreet serves as the index of the box: false is 0, the city header, and true is 1, the
    // street footer.
    check(isStreet, instances.FieldByName(u"_BgNo")->AsInteger(),
          instances.FieldByName(u"_EdNo")->AsInteger());
    ++checked;
  }
  // The cities change at records 60, 120, 180 and 240. Only 180 is a multiple of 9, so at the
  // other three a street is cut in two: 34 + 3 = 37.
  EXPECT_EQ(checked, 5 + 37);  // 3 of 34 streets go on in the next city
}

TEST_F(Preparation, WhatIsComputedOfNothingIsNothing) {
  auto& footer = *report->InsertReportFooter();
  const std::pair<ZRSummaryFun, double> cases[] = {
      {zrsfMin, 5}, {zrsfAvgA, 6}, {zrsfCountA, 2}, {zrsfCountBlank, 1}, {zrsfCount, 3}};
  for (const auto& [function, value] : cases) {
    // The values are 5, null and 7. Were the null to become 0 on its way through abs, the minimum
    // would be 0 and zrsfAvgA 12 / 3 = 4 instead of 6.
    AddSummary(footer, function).DataField = u"abs(Amount)";
  }
  Prepare({{u"A", u"a", -5}, {u"A", u"a"}, {u"A", u"a", 7}});
  std::int32_t position = 0;
  for (const auto& [function, value] : cases) {
    // Controls are counted from 1, in the order in which they were added.
    auto& box = dynamic_cast<CZRSummaryBox&>(*footer.Controls->ItemAt(++position));
    EXPECT_EQ(box.Value(), value) << function;
  }
}

TEST_F(Preparation, TextsAndRecordsAreSummariesToo) {
  auto& footer = *AddGroup(u"City").Footer;
  const std::vector<Sale> sales = {
      {u"A", u"b", 2}, {u"A", u"B", 5}, {u"A", u"a;", 5}, {u"A", u"a;", 1}, {u"B", u"c"}};
  const auto summary = [&](ZRSummaryFun function, const char16_t* field, const char16_t* shown) {
    auto& box = AddSummary(footer, function);
    box.DataField = field;
    box.DisplayField = shown;
    // The rank is set on all boxes but shows only with zrsfMinN: the second smallest of 1, 2, 5
    // and 5 is 2, in the record of street b.
    box.RankNo = 2;
    return &box;
  };
  // Capitals come before small letters, so B is the least text and b the greatest, and
  // zrsfJoinUnique lists B, a; and b in that order. City B has a single record without an amount,
  // hence the empty second results.
  const struct {
    CZRSummaryBox* box;
    std::u16string first, second;
  } cases[] = {
      {summary(zrsfStrMin, u"Street", u""), u"B", u"c"},
      {summary(zrsfStrMax, u"Street", u""), u"b", u"c"},
      {summary(zrsfJoin, u"Street", u""), u"bBa;a;", u"c"},  // without a separator
      {summary(zrsfJoinUnique, u"Street", u""), u"Ba;b", u"c"},
      {summary(zrsfMax, u"Amount", u"Street"), u"B", u""},  // the first of equals; none of nulls
      {summary(zrsfMin, u"Amount", u"Street"), u"a;", u""},
      {summary(zrsfMinN, u"Amount", u"Street"), u"b", u""},
      {summary(zrsfSum, u"Amount", u"Street"), u"13", u"0"},  // of no single record
  };
  Prepare(sales);
  for (const auto& [box, first, second] : cases) {
    EXPECT_THAT(InFooters(*box), ElementsAre(first, second));
  }
  EXPECT_EQ(Instances(1), "0-3 4-4");
}

TEST_F(Preparation, TheColoursOfFormatsAreNoPartOfTheTexts) {
  auto& footer = *AddGroup(u"City").Footer;
  // The part after the semicolon is for negative amounts, and its rgb(...) is a colour. -3 has the
  // text "-3", which joined to "2" without a separator makes "2-3".
  records.FieldByName(u"Amount")->SetFormat(u"0;rgb(255,0,0)-0");
  auto &last = AddSummary(footer, zrsfStrMax), &joined = AddSummary(footer, zrsfJoin);
  Prepare({{u"A", u"a", 2}, {u"A", u"b", -3}});
  EXPECT_THAT(InFooters(last), ElementsAre(u"2"));
  EXPECT_THAT(InFooters(joined), ElementsAre(u"2-3"));
}

TEST_F(Preparation, AFoundRecordWithoutTheShownValueShowsNothing) {
  records.AddField(u"Due", zrftDateTime);
  auto& box = AddSummary(*AddGroup(u"City").Footer, zrsfMax);
  // Due is never filled. The record with the maximum is found, but its null shows as an empty text
  // and not as the maximum, 2.
  box.DisplayField = u"Due";
  Prepare({{u"A", u"a", 2}});
  EXPECT_THAT(InFooters(box), ElementsAre(u""));
}

TEST_F(Preparation, MemosShowAFieldOfTheRecordThatASummaryFinds) {
  records.AddField(u"Due", zrftDateTime)->SetFormat(u"yyyy/M/d");
  auto& groupFooter = *AddGroup(u"City").Footer;
  auto& reportFooter = *report->InsertReportFooter();
  // In the last case the format in the memo holds in the group footer, while the report footer
  // keeps the format of the field Due.
  const struct {
    const char16_t *text, *inGroup, *inReport;
  } cases[] = {
      {u"[#Max(Due,Street)#]", u"01", u"01"},
      {u"[#Max(Amount,Due)#]", u"2023/3/15", u"2023/3/15"},
      {u"[#Max(Amount,Due):dd.MM#]", u"15.03", u"2023/3/15"},
  };
  std::vector<std::pair<CZRMemoBox*, CZRMemoBox*>> boxes;
  for (const auto& [text, inGroup, inReport] : cases) {
    boxes.emplace_back(&Add<CZRMemoBox>(groupFooter, zrctMemoBox),
                       &Add<CZRMemoBox>(reportFooter, zrctMemoBox));
    boxes.back().first->Text = boxes.back().second->Text = text;
  }
  Fill({{u"A", u"01", 1}, {u"A", u"02", 2}});
  for (const int record : {0, 1}) {
    records.MoveTo(record);
    records.Edit();
    // The dates run against the amounts: record 0 gets 45001, which is 2023/3/16, and record 1
    // gets 45000, 2023/3/15. The latest date thus finds street 01, but the greatest amount finds
    // 2023/3/15.
    records.FieldByName(u"Due")->SetAsDateTime(45001 - record);
    records.Post();
  }
  // Due has to be filled before this, as the group footers take their values from the preparation.
  grid.PrepareData();
  for (std::size_t i = 0; i < boxes.size(); ++i) {
    EXPECT_THAT(InFooters(*boxes[i].first), ElementsAre(cases[i].inGroup));
    EXPECT_EQ(boxes[i].second->DisplayText(), cases[i].inReport);
  }
  // Workbooks keep the text "01", which is no number.
  EXPECT_EQ(boxes[0].second->GetCellValue().Type, zrftString);
}

TEST_F(Preparation, RunningTotalsStartAnewWithTheirGroup) {
  auto& city = AddGroup(u"City");
  // The page group stands between the two others and makes Street group 2. The totals within a
  // city still start anew with City and take no notice of the page group.
  auto& page = AddGroup(u"");
  page.PageGroup = 1;
  auto& street = AddGroup(u"Street");
  auto& all = AddSummary(*street.Footer, zrsfSumAcc);
  auto& inCity = AddSummary(*street.Footer, zrsfGroupSumAcc);
  auto& cities = AddSummary(*city.Footer, zrsfGroupSumAcc);
  auto& total = AddSummary(*report->InsertReportFooter(), zrsfSumAcc);
  for (int run = 0; run < 2; ++run) {
    // The second run prepares the same records again. Totals that were not set back would go on
    // from 15.
    run == 0 ? Prepare(kSales) : grid.PrepareData();
    EXPECT_THAT(InFooters(all, 2), ElementsAre(u"3", u"6", u"10", u"15"));
    EXPECT_THAT(InFooters(inCity, 2), ElementsAre(u"3", u"6", u"4", u"5"));
    // No group encloses City, so here the total runs on through the whole report.
    EXPECT_THAT(InFooters(cities), ElementsAre(u"6", u"10", u"15"));
    EXPECT_EQ(total.Value(), 15);
  }
}

TEST_F(Preparation, RunningTotalsFollowTheOrderOfInstances) {
  auto& city = AddGroup(u"City");
  auto& street = AddGroup(u"Street");
  for (auto* const group : {&city, &street}) {
    // Both boxes are called Sum, and each group is sorted by the one in its own footer. By the sum
    // of the city all its streets would be equal and stay unsorted.
    group->SortSummaryBox = AddSummary(*group->Footer, zrsfSum).Name = u"Sum";
  }
  auto& cities = AddSummary(*city.Footer, zrsfSumAcc);
  auto& inCity = AddSummary(*street.Footer, zrsfGroupSumAcc);
  auto& all = Add<CZRMemoBox>(*street.Footer, zrctMemoBox);
  all.Text = u"[#SumAcc(Amount)#]";
  Prepare({{u"A", u"x", 1}, {u"A", u"y", 4}, {u"B", u"x", 5}, {u"C", u"x", 2}, {u"C", u"y", 7}});
  // The cities add up to 5, 5 and 9 and come in the order C, A, B. The totals run in that order,
  // 9, 14, 19, and not in the order of filling, 5, 10, 19.
  EXPECT_THAT(InFooters(cities), ElementsAre(u"9", u"14", u"19"));
  EXPECT_THAT(InFooters(inCity, 1), ElementsAre(u"7", u"9", u"4", u"5", u"5"));
  // The streets come as 7, 2, 4, 1, 5. The memo runs on through all of them, while inCity starts
  // anew at 4 and at the last 5.
  EXPECT_THAT(InFooters(all, 1), ElementsAre(u"7", u"9", u"13", u"14", u"19"));
}

TEST_F(Preparation, LargeSumsAreRightToTheCent) {
  auto& footer = *AddGroup(u"City").Footer;
  std::vector<CZRSummaryBox*> boxes;
  for (const auto function : {zrsfSum, zrsfSumAbs, zrsfSumAcc, zrsfAvg, zrsfAvgA}) {
    boxes.push_back(&AddSummary(footer, function));
    // The box is already in the list when its size is read, so the first three, the sums, get two
    // decimals and the averages eight.
    boxes.back()->Format = boxes.size() <= 3 ? u"0.00" : u"0.00000000";
  }
  // 99,999.99 has no exact binary form, so small errors could build up over 100,000 additions. The
  // eight decimals of the averages would show them even where the two of the sums do not.
  Prepare(std::vector<Sale>(100'000, {u"A", u"x", 99'999.99}));
  for (auto* const box : boxes) {
    EXPECT_THAT(InFooters(*box),
                ElementsAre(box->Format == u"0.00" ? u"9999999000.00" : u"99999.99000000"));
  }
}

TEST_F(Preparation, TheExtremeOfNoDatesIsBlank) {
  records.FieldByName(u"Amount")->SetFieldType(zrftDateTime);
  records.FieldByName(u"Amount")->SetFormat(u"yyyy");
  auto& footer = *AddGroup(u"City").Footer;
  auto& first = AddSummary(footer, zrsfMin);
  auto& last = Add<CZRMemoBox>(footer, zrctMemoBox);
  // Boxes outside the group cover all records, so that blanks are tested there as well as in group
  // footers.
  auto& firstOfAll = AddSummary(*report->InsertReportFooter(), zrsfMinN);
  auto& lastOfAll = Add<CZRMemoBox>(*report->InsertReportFooter(), zrctMemoBox);
  last.Text = lastOfAll.Text = u"to [#Max(Amount)#]";
  Prepare({{u"A", u"x"}});
  EXPECT_EQ(firstOfAll.DisplayText().str() + lastOfAll.DisplayText().str(), u"to ");
  // The value is 0 although the text is empty; formatted as a date, that 0 would show a year.
  EXPECT_EQ(first.Value(), 0);
  Prepare({{u"A", u"x", 45'000}, {u"B", u"x"}});
  // 45,000 is a day in 2023. The second city has no date and stays blank, while the report footers
  // still find that of the first.
  EXPECT_THAT(InFooters(first), ElementsAre(u"2023", u""));
  EXPECT_THAT(InFooters(last), ElementsAre(u"to 2023", u"to "));
  EXPECT_EQ(firstOfAll.DisplayText().str() + lastOfAll.DisplayText().str(), u"2023to 2023");
}

// The memo stands in a free cell of each row, and may get another text at any time.
TEST_F(Preparation, SummariesCoverAllRecordsOutsideGroups) {
  auto& city = AddGroup(u"City");
  // B with 6 comes before A with 1 + 3 = 4, so the rows below start with the record of B.
  city.SortSummaryBox = AddSummary(*city.Footer, zrsfSum).Name = u"Sum";
  auto& footer = Add<CZRMemoBox>(*city.Footer, zrctMemoBox);
  grid.AddColumn(u"A", u"[#Count(City)#] rows", u"", 1);
  auto& cell = *grid.Columns->ItemAt(1)->ContentCell();
  cell.SetFreeCell(1);
  auto& memo = dynamic_cast<CZRMemoBox&>(*cell.Controls->Add(zrctMemoBox));
  memo.Text = u"[#Amount/Sum(Amount):0%#] [#SumAcc(Amount)#] [#GroupSumAcc(Amount)#]";
  Prepare({{u"A", u"x", 1}, {u"A", u"x", 3}, {u"B", u"x", 6}});
  EXPECT_EQ(grid.Columns->ItemAt(1)->TitleCell()->TextBox()->DisplayText(), u"3 rows");
  const auto inRows = [&] { return Shown(memo, -1, DetailRowKind::Content); };
  // The share is taken of all records, 6 / 10, 1 / 10 and 3 / 10, and the second number runs
  // through all rows. The last one starts anew with A: 6, then 1 and 4.
  EXPECT_THAT(inRows(), ElementsAre(u"60% 6 6", u"10% 7 1", u"30% 10 4"));

  // Prepare is not called again: the new text is worked out from the rows already made. Summing
  // the constant 1 numbers the rows.
  memo.Text = u"[#Max(Amount, City)#] [#SumAcc(1)#]";
  EXPECT_THAT(inRows(), ElementsAre(u"B 1", u"B 2", u"B 3"));
  // In a group footer Sum covers the group, 6 and 4, where the same function in a row covers
  // everything.
  footer.Text = u"[#Avg(Amount)#] [#SumAcc(Amount)#] [#Sum(Amount)#] [#Join(Amount)#]";
  EXPECT_THAT(InFooters(footer), ElementsAre(u"6 6 6 6", u"2 10 4 13"));
  // A record that is being filled must not be left.
  memo.Text = u"[#Sum(Amount*2)#]";
  records.Append();
  EXPECT_EQ(memo.DisplayText(), u"0");
  records.Cancel();
  // The 0 shown during the append isn't kept: with the record gone, the same text gives 2 * (6 + 1
  // + 3) = 20.
  EXPECT_EQ(memo.DisplayText(), u"20");
}

TEST_F(Preparation, FurtherLinesOfATextAreNoRecordsOfTheirOwn) {
  grid.ColumnContent->GrowToNextRow = 1;
  // Room for two digits and 3 pixels of padding, so that "111111" breaks into three lines and
  // "2222" into two.
  grid.AddColumn(u"Street", u"", u"Street",
                 report->PixelsToUnit(2 * report->Font->UsingFont()->CharacterWidth(u'1') + 3));
  auto& inGroup = Add<CZRMemoBox>(*AddGroup(u"City").Footer, zrctMemoBox);
  auto& inReport = Add<CZRMemoBox>(*report->InsertReportFooter(), zrctMemoBox);
  inGroup.Text = inReport.Text = u"[#Count(City)#] [#Avg(Amount)#] [#CountBlank(Amount)#]";
  Prepare({{u"A", u"111111", 1}, {u"A", u"2222", 3}});
  // Further lines become records too, 3 + 2 of them. The summaries must pass over these three, or
  // the count would be 5 and three amounts would be blank.
  EXPECT_EQ(records.RecordCount(), 5);
  EXPECT_THAT(InFooters(inGroup), ElementsAre(u"2 2 0"));
  EXPECT_EQ(inReport.DisplayText(), u"2 2 0");
  // An expression is worked out anew from the records and has to leave out the further lines as
  // well: (2 + 6) / 2 = 4.
  inReport.Text = u"[#Avg(Amount*2)#]";
  EXPECT_EQ(inReport.DisplayText(), u"4");
}

// Preparing the data makes no rows and no instances for a page group. The test plays the part of
// the page layout, with a call to begin a page, one for each record and one to end it.
TEST_F(Preparation, PageGroupsAreFormedByTheirPages) {
  auto& page = AddGroup(u"");
  page.PageGroup = 1;
  auto& sum = AddSummary(*page.Footer, zrsfSum);
  auto& total = AddSummary(*page.Footer, zrsfSumAcc);
  Prepare(kSales);
  EXPECT_EQ(Rows(), "1 2 3 4 5");
  for (const auto& [first, last] : {std::pair(0, 4), {0, 2}, {3, 4}}) {
    // The first pass puts all records on one page. The pair that starts at 0 again drops it, so
    // that in the end just the pages 0-2 and 3-4 are left.
    if (first == 0) page._Dataset()->Empty();  // the pages are made anew
    records.MoveTo(first);
    page._BeginOneGroup();
    for (int i = first; i <= last; ++i) records.MoveTo(i), page._ProcessGroupRecord();
    // Before the last page ends the records are moved away to 0. Its instance still ends at 4, so
    // the end comes from the records processed and not from the current one.
    records.MoveTo(last == 4 ? 0 : last);
    page._EndOneGroup();
  }
  EXPECT_EQ(Instances(1), "0-2 3-4");
  records.MoveTo(1);
  // The box follows the page of the current record: 1 + 2 + 3 on the first and 4 + 5 on the
  // second.
  EXPECT_EQ(sum.Value(), 6);
  records.MoveTo(3);
  EXPECT_EQ(sum.Value(), 9);
  EXPECT_EQ(total.Value(), 15);

  // Nothing is left to form when the data are others.
  ++report->Run.generation;
  // After the change of generation the three calls leave the instances as they were.
  page._BeginOneGroup();
  page._ProcessGroupRecord();
  page._EndOneGroup();
  EXPECT_EQ(Instances(1), "0-2 3-4");
  grid.DestroyData();
  // With the data destroyed the call returns without making a dataset.
  page._BeginOneGroup();
  EXPECT_EQ(page._Dataset(), nullptr);
}

// Whatever shows the pages of a group, wherever it stands, gives it rows by which to count them.
TEST_F(Preparation, CountedPagesHaveTheirFields) {
  auto& city = AddGroup(u"City");
  // Hidden and without height, the two sections would get no rows by themselves.
  city.Header->Visible = 0;
  city.Footer->Height = 0;
  auto& cell = *grid.Columns->Add()->TitleCell();
  // A page number of the group in a column title, outside the group, is enough to bring both rows
  // back.
  cell.SetText(u"[#SystemVar(GroupPageNo)#]");
  Prepare(kSales);
  EXPECT_EQ(Rows(), "<0.0 1 2 3 0.0> <0.1 4 0.1> <0.2 5 0.2>");
  EXPECT_NE(grid.InstancesOfGroup(1)->FieldByName(u"_EdPg"), nullptr);
  EXPECT_EQ(report->SystemVarValue2(zrsvGroupRowCount, 1), 1);

  // With the text gone nothing counts the pages, and the next preparation leaves the rows out
  // again.
  cell.SetText(u"");
  Prepare(kSales);
  EXPECT_EQ(Rows(), "1 2 3 4 5");
}

TEST_F(Preparation, ColumnsAreAsWideAsTheirWidestText) {
  grid.AddColumn(u"City", u"Titles do not count", u"City", 1);
  grid.AddColumn(u"Amount", u"", u"Amount", 1);
  grid.AddColumn(u"Street", u"", u"Street", 1)->ContentCell()->WordWrap() = 1;
  auto& footer = *AddGroup(u"City").Footer;
  // Aligned to the column Amount alone, this box counts for its width; the one across two columns
  // counts for neither.
  AddSummary(footer, zrsfSum).AlignColumnEx = u"Amount";
  auto& across = Add<CZRStaticBox>(footer, zrctStaticBox);
  across.Text = u"Stands in two columns";
  across.AlignColumn = u"City";
  across.AlignColumnEx = u"Amount";
  Prepare({{u"111", u"x", 900}, {u"111", u"x", 900}, {u"1", u"x", 1}});

  const auto digit = report->Font->UsingFont()->CharacterWidth(u'1');
  constexpr int kPaddings = 3;
  // City needs three digits for "111". Amount needs four, since the sum of the first city, 1800,
  // is wider than any single amount. Street wraps its text and gets 0.
  EXPECT_THAT(CalcColumnTextWidths(grid, grid.ColumnsInShowOrder()),
              ElementsAre(3 * digit + kPaddings, 4 * digit + kPaddings, 0));
}

// --- handlers --------------------------------------------------------------------------------

struct PreparationEvents : Preparation {
  // As a member of the derived fixture, the engine is destroyed before the report that its script
  // uses.
  platform::ScriptEngine script;

  void Handle(std::u16string_view functions) {
    // The report has to be known before the code runs, since statements outside functions may use
    // it at once.
    script.AddItem(u"report", report->Dispatch());
    const auto error = script.Run(functions);
    ASSERT_FALSE(error) << platform::ToUtf8(error->description);
    // A handler is a function whose name is "on" and the name of the event. The assertions leave
    // Handle alone on failure, not the test that called it.
    ASSERT_EQ(script.ConnectEvents(report->Dispatch(), u"on"), S_OK);
  }
};

TEST_F(PreparationEvents, ComeInTheirOrder) {
  auto& city = AddGroup(u"City");
  auto& sum = AddSummary(*city.Footer, zrsfSum);
  sum.Name = u"Sum";
  auto& log = *report->AddParameter(u"Log", zrptString);
  auto& last = *report->AddParameter(u"Last", zrptString);
  auto& box = Add<CZRStaticBox>(*city.Header, zrctStaticBox);
  box.Parameter = u"Last";
  auto& memo = Add<CZRMemoBox>(*city.Header, zrctMemoBox);
  memo.Text = u"{Last}: [#{Last}#] [#Sum(Amount)#] of [#Count(Amount)#]";
  Handle(
      u"function log(text) {"
      u"  report.ParameterByName('Log').AsString += text + report.FieldByName('Amount').AsString;"
      u"}"
      u"function onGroupBegin(group) { log('<'); }"
      u"function onProcessRecord() { log(' '); }"
      u"function onGroupEnd(group) {"
      u"  log('>');"
      u"  var sum = group.Footer.Controls('Sum').AsSummaryBox;"
      u"  report.ParameterByName('Last').AsString = '=' + sum.Value;"
      u"  if (sum.Value == 4) sum.Value = 40;"
      u"}"
      u"function onProcessEnd() { log('.'); }");
  Prepare({kSales.begin(), kSales.end() - 1});
  // Each mark is followed by the amount of the current record. The end of the first group sees 3,
  // the last record of its own, and not 4, with which the next one begins.
  EXPECT_EQ(log.AsString(), u"<1 1 2 3>3<4 4>4.4");
  EXPECT_EQ(last.AsString(), u"=4");
  // The 40 from the handler holds for the second instance alone. The parameter was set before it
  // and the memo makes its own sum, so both still say 4.
  EXPECT_THAT(InFooters(sum), ElementsAre(u"6", u"40"));
  // The header comes before its records, yet shows what onGroupEnd set for the same instance.
  // Outside the brackets, {Last} is plain text.
  EXPECT_THAT(Shown(box, 0, DetailRowKind::GroupHeader), ElementsAre(u"=6", u"=4"));
  EXPECT_THAT(Shown(memo, 0, DetailRowKind::GroupHeader),
              ElementsAre(u"{Last}: =6 6 of 3", u"{Last}: =4 4 of 1"));
}

TEST_F(PreparationEvents, ParametersInMemosAreThoseOfTheInstance) {
  report->AddParameter(u"Last", zrptFloat);
  auto& memo = Add<CZRMemoBox>(*AddGroup(u"City").Footer, zrctMemoBox);
  memo.Text = u"[#Abs({Last})#] [#Last:0.0#]";
  Handle(
      u"function onGroupEnd() {"
      u"  var last = report.ParameterByName('Last');"
      u"  last.AsFloat = -report.FieldByName('Amount').AsFloat;"
      u"  if (last.AsFloat == -5) last.Clear();"
      u"}");
  Prepare(kSales);
  // By now the parameter is cleared, but each footer shows the value it had when its group ended.
  // A null counts as 0 for Abs and is an empty text under a format.
  EXPECT_THAT(InFooters(memo), ElementsAre(u"3 -3.0", u"4 -4.0", u"0 "));
}

TEST_F(PreparationEvents, LinesOfLongTextsStayWithTheirRecord) {
  grid.ColumnContent->GrowToNextRow = 1;
  const auto twoDigits =
      report->PixelsToUnit(2 * report->Font->UsingFont()->CharacterWidth(u'1') + 3);
  for (const auto name : {u"City", u"Street"}) grid.AddColumn(name, u"", name, twoDigits);
  AddGroup(u"City");
  Handle(
      u"function onBeforePostRecord() {"
      u"  if (report.FieldByName('Amount').AsFloat == 2) report.DetailGrid.Recordset.Cancel();"
      u"}");
  Prepare({{u"1111", u"111111", 1}, {u"1111", u"222222", 2}, {u"2222", u"33", 3}});
  // The three lines of "111111" are records 0 to 2, and the cancelled record leaves no lines
  // behind. The group's own field is not broken into lines: "2222" is too wide for its column, but
  // has record 3 alone.
  EXPECT_EQ(Instances(1), "0-2 3-3");
}

TEST_F(PreparationEvents, BeginGroupsAnew) {
  AddGroup(u"City").Name = u"City";
  AddGroup(u"Street").Name = u"Street";
  Handle(
      u"var wanted = {1: 'City', 2: 'City', 3: 'Street', 4: 'City'};"
      u"function begin() {"
      u"  report.DetailGrid.StartNewGroup(wanted[report.FieldByName('Amount').AsFloat] || 1);"
      u"}"
      u"function onProcessRecord() { begin(); }"
      u"function onGroupBegin() { begin(); }"  // which has no effect
      u"function onProcessEnd() { begin(); }");
  const std::vector<Sale> sales = {
      {u"A", u"x", 1}, {u"A", u"x", 2}, {u"A", u"x", 3}, {u"A", u"y", 4}, {u"B", u"y", 5}};
  Prepare(sales);
  // A wish for City at 2 and at 4 begins instances at records 1 and 3, though the city is still A.
  // At 3 only the street begins anew, so 1-2 stays one city. At 1 and 5 a group begins there
  // anyway, and nothing is added.
  EXPECT_EQ(Instances(1), "0-0 1-2 3-3 4-4");
  EXPECT_EQ(Instances(2), "0-0 1-1 2-2 3-3 4-4");
  // Once the preparation is over there is no group to begin, and the call throws.
  EXPECT_THROW(grid.StartNewGroup(platform::Variant(1)), platform::HResultError);
}

TEST_F(PreparationEvents, HandlersMayLeaveAMess) {
  const RecordedMessages messages;
  auto& city = AddGroup(u"City");
  // The handler removes the controls of the footer while the data are being prepared; this
  // reference keeps the box alive.
  const platform::ComPtr sum(&AddSummary(*city.Footer, zrsfSum));
  Handle(
      u"var grid = report.DetailGrid, records = grid.Recordset;"
      u"function onProcessRecord() {"
      u"  var amount = report.FieldByName('Amount');"
      u"  if (amount.AsFloat == 1) records.Edit(), amount.AsFloat = 11;"
      u"  if (amount.AsFloat == 2) records.Append(), records.Append();"
      u"  if (amount.AsFloat == 3) records.Last();"
      u"  if (amount.AsFloat == 4) { records.Edit(); amount.AsFloat = 44; records.Post(); }"
      u"}"
      u"function onGroupBegin(group) { records.First(); group.Footer.Controls.RemoveAll(); }"
      u"function onGroupEnd(group) { records.Append(); }");
  Prepare(kSales);
  // The 11 was never posted, so the row keeps 1. The appended records vanish, and moving to the
  // last or the first record skips nothing. Only 44, which was posted, remains.
  EXPECT_EQ(Rows(), "<0.0 1 2 3 0.0> <0.1 44 0.1> <0.2 5 0.2>");
  EXPECT_EQ(Instances(1), "0-2 3-3 4-4");
  EXPECT_EQ(grid.InstancesOfGroup(1)->RecordCount(), 3);

  Handle(u"function onProcessRecord() { grid.Groups.RemoveAll(); report.DeleteDetailGrid(); }");
  // The script deletes the grid from the report during the preparation. This reference keeps it
  // alive for the calls below and for the references in the fixture.
  const platform::ComPtr kept(&grid);
  Fill(kSales);
  grid.PrepareData();
  // Five records with a header and a footer for each of three cities, 5 + 3 * 2, as if the group
  // had not been removed on the way.
  EXPECT_EQ(grid.RowList.size(), 11u);
}

}  // namespace
}  // namespace ZRDefine
