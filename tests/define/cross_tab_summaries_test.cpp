// A summary says the same in every place of a cross tab and in every form: what it says in a plain
// grid over the records that the place stands for.
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <random>

#include "define/Control/CZRFieldBox.h"
#include "define/Summary/SummaryRules.h"
#include "enum_names.h"
#include "support/cross_tab_fixture.h"

namespace ZRDefine {
namespace {

// One summary in a neutral form. AddSummary turns it into the properties of a summary box or, by
// way of Text, into an expression for the other controls, so both ways must mean the same.
struct Summary {
  ZRSummaryFun function;
  View argument = u"Amount";
  int rank = 1;
  View displayField = {};

  std::u16string Text() const {
    std::u16string text(ZRReuse::FindNameById(ZRReuse::ZRSummaryFunNames, function));
    (text += u'(') += argument;
    // Rank 1 and an empty display field are left out, as they are the defaults: Min of Amount that
    // displays Shop becomes "[#Min(Amount,Shop)#]", without a rank between.
    if (rank > 1) text += u',' + platform::FromUtf8(std::to_string(rank));
    if (!displayField.empty()) (text += u',') += displayField;
    return u"[#" + text + u")#]";
  }
};

std::vector<Summary> ListSummaries() {
  // These four need more than a function and the field Amount: a rank, a display field, a product,
  // and a count without an argument.
  std::vector<Summary> summaries{{zrsfMaxN, u"Amount", 2},
                                 {zrsfMin, u"Amount", 1, u"Shop"},
                                 {zrsfSum, u"Amount*Amount"},
                                 {zrsfCount, u""}};
  // A function that is added to the table of names is tested without a change here, unless it is a
  // running total.
  for (const auto& [function, name] : ZRReuse::ZRSummaryFunNames) {
    const Summary summary{static_cast<ZRSummaryFun>(function)};
    if (!IsRunningTotal(summary.function)) summaries.push_back(summary);
  }
  return summaries;
}

constexpr ZRControlType kForms[] = {zrctMemoBox, zrctSummaryBox, zrctRichTextBox, zrctFreeGrid,
                                    zrctBarcode};

void AddSummary(CZRControls& controls, ZRControlType form, const Summary& summary,
                View column = {}) {
  // The kind of the new control decides where the summary goes. A form that none of the branches
  // knows ends in the cast of the last one, which throws instead of leaving a control without its
  // summary.
  auto* const control = controls.Add(form);
  control->AlignColumn = column;
  if (auto* const box = dynamic_cast<CZRSummaryBox*>(control)) {
    box->SummaryFun = summary.function;
    box->DataField = summary.argument;
    box->RankNo = summary.rank;
    box->DisplayField = summary.displayField;
  } else if (auto* const memo = dynamic_cast<CZRMemoBox*>(control)) {
    memo->Text = summary.Text();
  } else if (auto* const rich = dynamic_cast<CZRRichTextBox*>(control)) {
    // The text goes into the RTF as it is, so a summary must not contain braces or backslashes.
    rich->RTF = u"{\\rtf1\\ansi " + summary.Text() + u"}";
  } else if (auto* const table = dynamic_cast<CZRFreeGrid*>(control)) {
    dynamic_cast<CZRMemoBox&>(*table->CellAt(1, 1)->TextBox()).Text = summary.Text();
  } else {
    dynamic_cast<CZRBarcode&>(*control).Text = summary.Text();
  }
}

void FillCell(CZRColumnCell& cell, ZRControlType form, const Summary& summary) {
  cell.SetFreeCell(1);
  // The same cell is filled again for each form, so the control of the previous pass has to go
  // first.
  cell.Controls->RemoveAll();
  AddSummary(*cell.Controls, form, summary);
}

// The table has a row for each city and tea, and a column for each month and shop.
struct CrossSummaries : CrossTab {
  struct Sale {
    char city, tea, month, shop;
    std::string amount;
    // The amount is no part of the place. Sales of one place therefore compare as equal, and the
    // stable sort keeps the order in which they were made.
    auto Place() const { return std::tuple(city, tea, month, shop); }
  };
  using Filter = std::function<bool(const Sale&)>;

  std::vector<Sale> sales;
  CZRColumnTitleCell& month = *grid.AddGroupTitle(u"", u"");
  CZRGroup& group = Group(u"City");
  CZRControls& outside = *report->InsertReportFooter()->Controls;

  CrossSummaries() {
    // Shop becomes the last field, which is why Records writes it last. The tea travels in the
    // field Note.
    source.AddField(u"Shop", zrftString);
    cross.VCrossFields = u"City;Note";
    cross.HCrossFields = u"When;Shop";
    Column(u"cell", u"", u"", &month);
    Column(u"part", u"", u"", &month);
    Column(u"all", u"", u"");
    // Counted from the end, "all" is the total column and "part" the subtotal that closes each
    // month. Only "cell" is left to be repeated for each shop.
    cross.SubtotalCols = cross.TotalCols = 1;
    group.Header->Visible = 1;
  }

  // Every row has sales in each month. Beside a missing amount stands one that is not.
  void MakeSales(int seed) {
    std::mt19937 random(seed);
    // The twelve numbers run through all cities, teas and months. Place 7 is city 'A' + 7 / 4 = B,
    // tea 'a' + 3 % 2 = b and month 'x' + 1 = y.
    for (unsigned place = 0; place < 3 * 2 * 2; ++place) {
      for (auto count = 1 + random() % 3; count > 0; --count) {
        Sale sale{char('A' + place / 4), char('a' + place / 2 % 2), char('x' + place % 2),
                  char('p' + random() % 2), "-"};
        // About every fourth sale is first stored with "-" for its amount and then again with a
        // number. A missing amount thus has a number in the same cell, where it can disturb counts
        // and means.
        if (random() % 4 == 0) sales.push_back(sale);
        // The amounts lie between -9 and 80, so extremes and sums meet negative numbers and zero
        // too.
        sale.amount = std::to_string(int(random() % 90) - 9);
        sales.push_back(sale);
      }
    }
    std::ranges::stable_sort(sales, {}, &Sale::Place);
  }

  std::u16string Records(const Filter& filter = {}) const {
    std::string records;
    for (const auto& sale : sales) {
      // An empty filter takes all sales. A record reads like "A,x,12,a,p;", in the order of the
      // fields of the source.
      if (filter && !filter(sale)) continue;
      const auto& [city, tea, month, shop, amount] = sale;
      records += {city, ',', month, ','};
      records += amount;
      records += {',', tea, ',', shop, ';'};
    }
    return platform::FromUtf8(records);
  }

  // Answers what the summary says in a plain grid over the sales.
  std::string InPlainGrid(const Summary& summary, const Filter& filter) const {
    const auto plain = CZRReport::Create();
    auto& records = *plain->InsertDetailGrid()->Recordset;
    // The fields are copied with their present type and format, so the plain grid follows the
    // change of type that the test makes between its passes.
    for (const auto& field : *source.Fields) records.Fields->Add()->Assign(field.get());
    auto& controls = *plain->InsertReportFooter()->Controls;
    AddSummary(controls, zrctMemoBox, summary);
    LoadRecords(*plain, Records(filter));
    // The data are held until the text has been read from the footer.
    const auto data = plain->GenerateData();
    return TextOf(controls);
  }

  // Answers the sheet that has the summary everywhere, and what stands beside it.
  Lines WantedSheet(const Summary& summary) const {
    // The filters are gathered while the titles are built, in the order of the columns, and the
    // lines below use them. There are seven: two shops and a subtotal for each of two months, and
    // the total.
    std::vector<Filter> columns;
    const auto answer = [&](const Filter& a, const Filter& b) {
      return InPlainGrid(summary, [&](const Sale& sale) { return a(sale) && b(sale); });
    };
    const Filter all = [](const Sale&) { return true; };
    const auto addColumn = [&](const Filter& filter) {
      columns.push_back(filter);
      return answer(filter, all);
    };
    std::string titles = "City";
    for (const char month : {'x', 'y'}) {
      const Filter ofMonth = [=](const Sale& sale) { return sale.month == month; };
      // The title of a month holds the summary of the whole month, and in brackets follow those of
      // its shops and its subtotal.
      titles += std::string(" ") + month + ':' + answer(ofMonth, all) + '(';
      for (const char shop : {'p', 'q'}) {
        titles +=
            addColumn([=](const Sale& s) { return s.month == month && s.shop == shop; }) + ' ';
      }
      titles += addColumn(ofMonth) + ')';
    }
    Lines lines{titles + ' ' + addColumn(all)};
    for (const char city : {'A', 'B', 'C'}) {
      const Filter ofCity = [=](const Sale& sale) { return sale.city == city; };
      // The line of a group begins with the summary of the whole city, which stands in the column
      // City. Header and footer show the same, marked by '<' and '>'.
      std::string sums = answer(ofCity, all);
      for (const auto& column : columns) sums += '|' + answer(ofCity, column);
      lines.push_back('<' + sums);
      for (const char tea : {'a', 'b'}) {
        auto& line = lines.emplace_back(1, city);
        const Filter ofRow = [=](const Sale& s) { return s.city == city && s.tea == tea; };
        for (const auto& column : columns) {
          // A cell of a row without sales stays empty, even for a count. In a group the same place
          // says what a plain grid says without records.
          const bool isEmpty = std::ranges::none_of(
              sales, [&](const Sale& sale) { return ofRow(sale) && column(sale); });
          line += '|' + (isEmpty ? std::string() : answer(ofRow, column));
        }
      }
      lines.push_back('>' + sums);
    }
    lines.push_back(answer(all, all));
    return lines;
  }

  Lines SheetWith(const Summary& summary, ZRControlType inCells, ZRControlType beside) {
    // The title of the months is a text in all passes, since it also has to show the key. The
    // other places take the form that is asked for.
    month.SetText(u"[#When#]:" + summary.Text());
    for (auto* const controls : {&*group.Header->Controls, &*group.Footer->Controls, &outside}) {
      controls->RemoveAll();
    }
    for (const auto& column : *grid.Columns) {
      AddSummary(*group.Header->Controls, beside, summary, column->Name);
      AddSummary(*group.Footer->Controls, beside, summary, column->Name);
      // The cells of City name the rows and keep their design. The column still gets its summaries
      // in header and footer, as these are added before.
      if (column->Name == u"City") continue;
      FillCell(*column->TitleCell(), beside, summary);
      FillCell(*column->ContentCell(), inCells, summary);
    }
    AddSummary(outside, beside, summary);
    Load(Records());
    const auto data = report->GenerateData();
    // A failed run gives a line of its own, so the comparison reports it and the test goes on.
    Lines lines = data ? Sheet() : Lines{"failed"};
    lines.push_back(TextOf(outside));
    return lines;
  }
};

TEST_F(CrossSummaries, SayEverywhereWhatAPlainGridSays) {
  MakeSales(1);
  for (const auto type : {zrftCurrency, zrftString}) {  // Data without types are texts.
    source.FieldByName(u"Amount")->SetFieldType(type);
    for (const auto& summary : ListSummaries()) {
      // What is wanted does not depend on the form, so the many plain grids are generated once for
      // each summary and type.
      const auto wanted = testing::ElementsAreArray(WantedSheet(summary));
      for (std::size_t i = 0; i < std::size(kForms); ++i) {
        // Each form meets its successor, and the last one meets the first: for i = 4 the index is
        // 5 % 5 = 0. With both directions that makes ten sheets for each summary.
        const auto beside = kForms[(i + 1) % std::size(kForms)];
        EXPECT_THAT(SheetWith(summary, kForms[i], beside), wanted)
            << ToUtf8(summary.Text()) << kForms[i];
        EXPECT_THAT(SheetWith(summary, beside, kForms[i]), wanted)
            << ToUtf8(summary.Text()) << beside;
      }
    }
  }
}

// Here no two places show the same, and each date is the only one of its cell or the first.
TEST_F(CrossTab, EverySummaryFindsItsRecordsBesideOthers) {
  source.FieldByName(u"Note")->SetFieldType(zrftDateTime);
  source.FieldByName(u"Note")->SetFormat(u"dd");
  auto& footer = *Group(u"").Footer->Controls;
  auto& cell = *Column(u"cell", u"", u"").ContentCell();
  auto& totalCell = *Column(u"total", u"", u"").ContentCell();
  cross.TotalCols = 1;
  // In the first case A has 4 + 6 = 10 under x and 1 under y. Its largest single amount is 6, of
  // January 3, so the total shows 03 and not the date of another record. Below x stand both
  // cities, "AB", and below y only A.
  const struct {
    View shown;
    Summary total, below;
    std::string rows, footer;
  } cases[] = {
      {u"Amount",
       {zrsfMax, u"Amount", 1, u"Note"},
       {zrsfJoinUnique, u"City"},
       "A|10|1|03 B|7||04",
       ">|AB|A|AB"},
      {u"Amount",
       {zrsfCount, u"Amount*Amount"},
       {zrsfMax, u"Amount", 1, u"Note"},
       "A|10|1|2 B|7||2",
       ">|04|02|04"},
      {u"Amount", {zrsfMin}, {zrsfMax, u"Amount", 1, u"City"}, "A|10|1|1 B|7||7", ">|A|A|B"},
      {u"Amount",
       {zrsfCount, u"Note"},
       {zrsfCount, u"Amount*Amount"},
       "A|10|1|2 B|7||2",
       ">|2|2|4"},
      {u"Note", {zrsfMax, u"Note"}, {zrsfMax, u"Note"}, "A|01|02|03 B|04||04", ">|04|02|04"},
  };
  for (const auto& [shown, total, below, rows, sums] : cases) {
    for (const auto form : kForms) {
      // Only the total and the footer change their form. The cell shows a plain field, which for
      // Note is that of its first record: 01 for A under x, though 03 is there as well.
      cell.SetFreeCell(0);
      cell.DataField() = shown;
      FillCell(totalCell, form, total);
      footer.RemoveAll();
      // No control is aligned to City, hence the nothing between '>' and the first bar.
      for (const auto* const column : {u"cell", u"total"}) AddSummary(footer, form, below, column);
      const auto lines =
          Run(u"A,x,4,2024-01-01;A,x,6,2024-01-03;A,y,1,2024-01-02;B,x,7,2024-01-04");
      EXPECT_EQ(lines[1] + ' ' + lines[2], rows) << ToUtf8(total.Text()) << form;
      EXPECT_EQ(lines[3], sums) << ToUtf8(below.Text()) << form;
    }
  }
}

TEST_F(CrossTab, RecordsAreCountedBesideMereMarks) {
  // The cell shows a fixed "x" and no field, so nothing in it tells how many records it has. The
  // total of A must still say 3 where two marks stand, and B has no mark under 1, where it has no
  // record.
  Add<CZRMemoBox>(*Column(u"c", u"[#When#]", u"").ContentCell()->Controls, zrctMemoBox).Text = u"x";
  auto& total = *Column(u"t", u"", u"").ContentCell();
  cross.TotalCols = 1;
  for (const auto form : kForms) {
    FillCell(total, form, {zrsfCount, u""});
    EXPECT_THAT(Run(u"A,1;A,1;A,2;B,2"), testing::ElementsAre("City 1 2 ", "A|x|x|3", "B||x|1"))
        << form;
  }
}

TEST_F(CrossTab, NumbersAndWhatStandsBelowThemLookLikeTheirField) {
  source.FieldByName(u"Amount")->SetFormat(u"0.0");
  source.FieldByName(u"Note")->SetFieldType(zrftDateTime);
  source.FieldByName(u"Note")->SetFormat(u"dd");
  auto& footer = *Group(u"").Footer->Controls;
  Column(u"cell", u"", u"[#Amount#]");
  for (const auto form : kForms) {
    // Both summaries end at the same date: 2024-01-03 is the latest, and it belongs to the largest
    // amount, 4. It appears as "03" in the format of Note, although it stands below numbers with
    // the format "0.0".
    for (const auto& below : {Summary{zrsfMax, u"Note"}, {zrsfMax, u"Amount", 1, u"Note"}}) {
      footer.RemoveAll();
      AddSummary(footer, form, below, u"cell");
      EXPECT_THAT(Run(u"A,x,4,2024-01-03;B,x,3,2024-01-02"),
                  testing::ElementsAre("City ", "A|4.0", "B|3.0", ">|03"))
          << form;
    }
  }
}

TEST_F(CrossTab, EachSummaryBoxHasItsOwnFormat) {
  source.FieldByName(u"Amount")->SetFormat(u"0.00");
  source.FieldByName(u"Note")->SetFieldType(zrftDateTime);
  source.FieldByName(u"Note")->SetFormat(u"MM-dd");
  // All boxes take the same amounts but round for themselves: 1.25 + 1.5 = 2.75 becomes "3", "2.8
  // kg" and "2.750", and "2.75" in the column that follows the format of the field. The footer
  // adds the exact sums, 2.75 + 4 = 6.75, and not the rounded ones.
  SummaryColumn(u"whole", zrsfSum).Format = u"0";
  SummaryColumn(u"kg", zrsfSum).Format = u"0.0 kg";
  Column(u"plain", u"plain", u"Amount");
  SummaryColumn(u"day", zrsfMax).DisplayField = u"Note";
  auto& year = SummaryColumn(u"year", zrsfMax);
  year.DisplayField = u"Note";
  year.Format = u"yyyy";
  SummaryColumn(u"total", zrsfSum).Format = u"0.000";
  cross.TotalCols = 1;
  Group(u"");
  Load(u"A,x,1.25,2026-01-17;A,x,1.5,2026-01-18;B,x,4,2026-01-19");
  const auto data = report->GenerateData();
  ASSERT_TRUE(data);
  EXPECT_THAT(Sheet(), testing::ElementsAre(
                           "City whole kg plain day year total", "A|3|2.8 kg|2.75|01-18|2026|2.750",
                           "B|4|4.0 kg|4.00|01-19|2026|4.000", ">|7|6.8 kg|6.75|||6.750"));
  // Scripts find what a box shows by its field.
  auto& generated = *report->RunningDetailGrid();
  // Items count from 1, and the first column is City, which was not made by SummaryColumn.
  for (std::int32_t i = 2; i <= generated.Columns->Count(); ++i) {
    auto& control = *generated.Columns->ItemAt(i)->ContentCell()->Controls->ItemAt(1);
    const auto* const box = dynamic_cast<CZRFieldBox*>(&control);
    EXPECT_TRUE(box && report->FindRecordsetField(box->DataField)) << i;
  }
}

}  // namespace
}  // namespace ZRDefine
