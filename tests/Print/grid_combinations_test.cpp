// The settings of the detail grid in combinations by chance: every record stands on the pages once,
// nothing stands on something else, and the pages are those that were counted. Only wrapped rows
// get higher than a page, so the check takes any other row that is divided for a fault.
#include <random>

#include "Print/grid_report.h"
#include "define/Control/CZRMemoBox.h"
#include "support/recorded_messages.h"

namespace {

using namespace ZRDefine;
using platform::Rect;
using testing_support::GeneratedPages;
using testing_support::GridReport;

constexpr int kCombinations = 500, kRecords = 23;
constexpr double kPixel = 1 / 96.0;
constexpr Rect kContent{30, 30, 354, 570};

class Chance {
 public:
  explicit Chance(int seed) : engine_(seed) {}
  int Below(int end) { return static_cast<int>(engine_() % end); }
  bool OneIn(int count) { return Below(count) == 0; }
  // Mostly the first one.
  template <class T>
  T Of(std::initializer_list<T> values) {
    return values.begin()[OneIn(2) ? 0 : Below(static_cast<int>(values.size()))];
  }

 private:
  std::mt19937 engine_;
};

void Vary(CZRGroupSection& section, Chance& chance) {
  section.Controls->ItemAt(1)->SetBounds(0.2, 0, 0.3, 0.2);
  section.Visible = !chance.OneIn(4);
  section.Height = chance.Of({0.25, 0.4, 0.0});
  section.RepeatOnPage = chance.OneIn(5);
  section.PrintGridBorder = !chance.OneIn(5);
  section.NewPage = chance.Of({zrnpsNone, zrnpsNone, zrnpsBefore, zrnpsAfter});
  section.NewPageColumn = chance.Of({zrncsNone, zrncsNone, zrncsBefore, zrncsAfter});
}

void AddGroup(GridReport& sales, std::u16string_view fields, Chance& chance) {
  auto& group = sales.AddGroup(fields, u"g");
  Vary(*group.Header, chance);
  Vary(*group.Footer, chance);
  group.PageGroup = fields.empty() && chance.OneIn(2);
  group.LimitsPerPage = chance.Of({0, 0, 2});
  group.Footer->PrintAtBottom = chance.OneIn(4);
  group.Header->GroupKeepTogether = chance.Of({zrgktsNone, zrgktsFirstDetail, zrgktsAll});
  if (fields.empty() || !chance.OneIn(3)) return;
  group.Header->OccupyColumn = 1;
  group.Header->OccupiedColumns = u"City";
  group.Header->IncludeFooter = chance.OneIn(2);
  group.Header->VAlign = chance.Of({zrbaTop, zrbaMiddle, zrbaBottom});
}

// Too wide to stand side by side.
void WidenColumns(CZRDetailGrid& grid, Chance& chance) {
  grid.PrintAdaptMethod = chance.Of({zrcpamWrap, zrcpamWrapExcludeGroup, zrcpamToNewPage,
                                     zrcpamToNewPageEx, zrcpamToNewPageRFC, zrcpamToNewPageRFCEx});
  grid.Columns->ItemAt(1)->Width = grid.Columns->ItemAt(2)->Width = 2.0 / grid.PageColumnCount;
}

void Vary(GridReport& sales, Chance& chance) {
  auto& grid = sales.grid;
  sales.report->Printer->DesignPaperLength = 600 * kPixel;
  sales.report->Printer->DesignPaperWidth = 384 * kPixel;
  sales.report->Printer->OnDesignMarginChanged();
  grid.Columns->ItemAt(1)->Width = grid.Columns->ItemAt(2)->Width = 0.5;
  grid.PageColumnCount = chance.Of({1, 2, 3});
  grid.PageColumnDirection = chance.Of({zrpcdDownAcross, zrpcdAcrossDown, zrpcdDownAcrossEqual});
  grid.PageColumnSpacing = chance.Of({0.0, 0.1});
  grid.PageColumnGroupNA = chance.OneIn(3);
  grid.CenterView = chance.OneIn(2);
  grid.BorderWidth() = chance.Of({1, 3});
  grid.AppendBlankRow = chance.OneIn(3);
  grid.AppendBlankRowAtLast = chance.OneIn(4);
  grid.GrowToBottom = chance.OneIn(4);
  grid.ColumnTitle->BeforeHeaders = chance.OneIn(3);
  grid.ColumnTitle->RepeatStyle =
      chance.Of({zrrsOnPage, zrrsNone, zrrsOnPageColumn, zrrsOnGroupHeader, zrrsOnGroupHeaderPage});
  auto& content = *grid.ColumnContent;
  content.Height = chance.Of({0.25, 0.7});
  content.RowsPerPage = chance.Of({0, 0, 1, 4});
  content.AdjustRowHeight = chance.OneIn(2);
  content.RowsIncludeGroup = chance.OneIn(3);
  if (chance.OneIn(3)) {
    content.FormatScript =
        u"Sender.Height = 0.25 + Report.FieldByName('Amount').AsInteger % 5 * 0.2;";
  }
  if (chance.OneIn(2)) AddGroup(sales, u"", chance);
  if (!chance.OneIn(4)) AddGroup(sales, u"City", chance);
  if (chance.OneIn(5)) AddGroup(sales, u"", chance);
  if (chance.OneIn(2)) {
    sales.AddText(*sales.report->InsertReportHeader(), u"head").Height =
        chance.Of({0.25, 5.0, 5.3});
  }
  if (chance.OneIn(2)) {
    sales.AddText(*sales.report->InsertReportFooter(), u"foot").RepeatOnPage = chance.OneIn(3);
  }
  if (chance.OneIn(3)) {  // texts of up to six lines
    auto& city = *content.ContentCells->ItemAt(1);
    city.SetCanGrow(1);
    city.WordWrap() = 1;
    city.TextAlign() = zrtaTopLeft;
    city.GetDisplayTextScript() =
        u"Sender.DisplayText = Array(Report.FieldByName('Amount').AsInteger % 6 + 2).join('a\\n');";
  }
  auto& count =
      dynamic_cast<CZRMemoBox&>(*sales.report->InsertPageFooter()->Controls->Add(zrctMemoBox));
  count.SetBounds(0, 0, 1, 0.25);
  count.Text = u"of [#SystemVar(PageCount)#]";
  if (chance.OneIn(3)) WidenColumns(grid, chance);
  sales.report->ContinuePrint = chance.OneIn(10);
}

// What stands around the grid, and how its passes over wide columns share it.
void VaryReport(GridReport& sales, Chance& chance) {
  auto& grid = sales.grid;
  grid.NewPage = chance.Of({zrnpsNone, zrnpsBefore, zrnpsAfter});
  grid.FixCols = chance.OneIn(2);
  grid.PrintAdaptRFCStep = chance.Of({1, 2});
  grid.PrintAdaptRepeat = chance.OneIn(2);
  grid.PrintAdaptTryToOnePage = chance.OneIn(2);
  for (const auto& group : *grid.Groups) group->Header->HNewPageFixed = chance.OneIn(2);
  for (const auto& footer : *sales.report->ReportFooters) {
    footer->PrintAtBottom = chance.OneIn(2);
    footer->NewPage = chance.Of({zrnpsNone, zrnpsBefore, zrnpsAfter});
  }
}

// The report footer gets a text for each column. Answers whether it stands once.
bool AddSums(CZRReport& report) {
  if (report.ReportFooters->empty()) return false;
  auto& footer = **report.ReportFooters->begin();
  footer.Height = 0.5;
  for (const auto* const column : {u"City", u"Amount"}) {
    auto& sum = dynamic_cast<CZRMemoBox&>(*footer.Controls->Add(zrctMemoBox));
    sum.SetBounds(0, 0.25, 0.3, 0.5);
    sum.Text = std::u16string(u"sum of ") + column;
    sum.AlignColumn = column;
  }
  return !footer.RepeatOnPage;
}

// What is wrong with the pages.
std::string Faults(const GeneratedPages& pages, bool wraps, bool hasSums) {
  const auto extent = wraps ? GeneratedPages::Extent::Visible : GeneratedPages::Extent::Whole;
  std::map<std::string, int> counts;
  std::ostringstream faults;
  // Beside their records they may be cut by the end of a page.
  const auto isCity = [](const auto& text) { return text.text[0] >= 'a' && text.text[0] <= 'd'; };
  for (std::size_t page = 0; page < pages.Count(); ++page) {
    const auto texts = pages.TextsOf(page, extent);
    for (auto text = texts.begin(); text != texts.end(); ++text) {
      if (text->rect.right <= kContent.left) continue;  // shifted out with the columns before
      ++counts[text->text];
      if (text->text.starts_with("of ") || isCity(*text)) continue;
      const auto overlaps = [&](const auto& other) {
        return !isCity(other) && !other.rect.IntersectedWith(text->rect).IsEmpty();
      };
      if (text->rect.bottom > kContent.bottom + 4 || text->rect.left < kContent.left) {
        faults << text->text << " is in the margin of page " << page + 1 << '\n';
      } else if (std::any_of(texts.begin(), text, overlaps)) {
        faults << text->text << " stands on another text of page " << page + 1 << '\n';
      }
    }
  }
  for (int record = 1; record <= kRecords; ++record) {
    const int count = counts[std::to_string(record)];
    if (count != 1) faults << "record " << record << " stands " << count << " times\n";
  }
  for (const char* const sum : {"sum of City", "sum of Amount"}) {
    if (hasSums && counts[sum] != 1) faults << sum << " stands " << counts[sum] << " times\n";
  }
  if (!counts["of " + std::to_string(pages.Count())]) faults << "the pages were counted wrongly\n";
  return faults.str();
}

TEST(DetailGridSettings, MakeSoundPagesInCombination) {
  std::string records;
  for (int record = 1; record <= kRecords; ++record) {
    const char* const city = record < 4 ? "a" : record < 5 ? "b" : record < 21 ? "c" : "d";
    records += std::string(city) + ' ' + std::to_string(record) + ", ";
  }
  const RecordedMessages messages;
  // These have shown faults that are too rare for the first ones.
  std::vector<int> seeds = {16891, 56594, 90328, 92943, 137458, 151073, 151814};
  for (int seed = 0; seed < kCombinations; ++seed) seeds.push_back(seed);
  for (const int seed : seeds) {
    Chance chance(seed);
    GridReport sales;
    Vary(sales, chance);
    if (seed < kCombinations) VaryReport(sales, chance);
    const bool hasSums = seed < kCombinations && AddSums(*sales.report);
    sales.Fill(records);
    const GeneratedPages pages(*sales.report);
    const auto method = sales.grid.PrintAdaptMethod;
    const bool wraps = method == zrcpamWrap || method == zrcpamWrapExcludeGroup;
    EXPECT_EQ(pages.done ? Faults(pages, wraps, hasSums) : "no pages", "")
        << "seed " << seed << ":\n"
        << platform::ToUtf8(sales.report->SaveToStr());
  }
}

}  // namespace
