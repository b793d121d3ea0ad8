// The settings of the detail grid in combinations by chance: every record stands on the pages once,
// nothing stands on something else, and the pages are those that were counted. Only wrapped rows
// get higher than a page, so the check takes any other row that is divided for a fault.
#include <random>
#include <set>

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
// The paper of 384 by 600 pixels without 30 at each side: 384 - 30 = 354 and 600 - 30 = 570. It
// must change together with NarrowColumnsOnLongPaper.
constexpr Rect kContent{30, 30, 354, 570};

// Draws the settings from a seed. The sequence of this engine is fixed by the C++ standard, and
// the remainder is taken by hand because the distributions of the library may differ, so a seed
// means the same everywhere. An added, removed or moved draw changes all later ones, and the
// listed seeds then stand for other reports.
class Chance {
 public:
  explicit Chance(int seed) : engine_(seed) {}
  int Below(int end) { return static_cast<int>(engine_() % end); }
  bool OneIn(int count) { return Below(count) == 0; }
  // Mostly the first one.
  template <class T>
  T Of(std::initializer_list<T> values) {
    // Of three values the first comes in 1/2 + 1/6 = 2/3 of the cases. A value that is listed
    // twice gets more weight.
    return values.begin()[OneIn(2) ? 0 : Below(static_cast<int>(values.size()))];
  }

 private:
  std::mt19937 engine_;
};

// The given ones have shown faults that are too rare for the others.
std::vector<int> SeedsAfter(std::vector<int> seeds) {
  for (int seed = 0; seed < kCombinations; ++seed) seeds.push_back(seed);
  return seeds;
}

// Expects the section to have its text already, as it moves the first control.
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
  // Only a group without fields may become a page group. For the others no number is drawn here,
  // as the left side decides.
  group.PageGroup = fields.empty() && chance.OneIn(2);
  group.LimitsPerPage = chance.Of({0, 0, 2});
  group.Footer->PrintAtBottom = chance.OneIn(4);
  group.Header->GroupKeepTogether = chance.Of({zrgktsNone, zrgktsFirstDetail, zrgktsAll});
  // Only groups with fields go on from here, one in three of them, to a header that stands in a
  // column beside its records.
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
  // Two columns take 4 inches on a page without page columns, but the content is 324 pixels or
  // 3.375 inches wide. Dividing by the number of page columns keeps them too wide in each, so that
  // number must be set before.
  grid.Columns->ItemAt(1)->Width = grid.Columns->ItemAt(2)->Width = 2.0 / grid.PageColumnCount;
}

void NarrowColumnsOnLongPaper(GridReport& sales) {
  sales.report->Printer->DesignPaperLength = 600 * kPixel;
  sales.report->Printer->DesignPaperWidth = 384 * kPixel;
  sales.report->Printer->OnDesignMarginChanged();
  // Three page columns of two such columns need 3 inches, and two gaps of 0.1 still fit into the
  // 3.375 inches.
  sales.grid.Columns->ItemAt(1)->Width = sales.grid.Columns->ItemAt(2)->Width = 0.5;
}

void Vary(GridReport& sales, Chance& chance) {
  auto& grid = sales.grid;
  NarrowColumnsOnLongPaper(sales);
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
    // The height follows from the record: amount 23 gives 0.25 + 3 * 0.2 = 0.85 inches.
    content.FormatScript =
        u"Sender.Height = 0.25 + Report.FieldByName('Amount').AsInteger % 5 * 0.2;";
  }
  if (chance.OneIn(2)) AddGroup(sales, u"", chance);
  if (!chance.OneIn(4)) AddGroup(sales, u"City", chance);
  if (chance.OneIn(5)) AddGroup(sales, u"", chance);
  if (chance.OneIn(2)) {
    // The content is 540 pixels or 5.625 inches high, so the large headers leave only 60 or about
    // 31 pixels for the grid on the first page.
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
    // Joining an array of n empty items repeats the separator n - 1 times: amount 7 gives 7 % 6 +
    // 2 = 3 items and thus two lines. The text starts with "a" and so still passes for a city in
    // Faults.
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
  // These settings are drawn after all those of Vary, so they do not change what a seed gives
  // there.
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
  // A repeated footer may stand on several pages, so its sums cannot be expected exactly once.
  return !footer.RepeatOnPage;
}

// What is wrong with the pages.
std::string Faults(const GeneratedPages& pages, bool wraps, bool hasSums) {
  // Wrapped rows can be higher than a page and are then cut by clips, so only their visible part
  // counts. Otherwise the whole rectangle is taken, which also finds a row that was divided.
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
      // The page footer stands below the content and would count as being in the margin.
      if (text->text.starts_with("of ") || isCity(*text)) continue;
      // Each text is compared with those before it on the page only, so a pair is reported once.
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
    // The amounts are the numbers of the records, so each number must be found once as a text. One
    // that is missing counts 0 and is reported too.
    const int count = counts[std::to_string(record)];
    if (count != 1) faults << "record " << record << " stands " << count << " times\n";
  }
  for (const char* const sum : {"sum of City", "sum of Amount"}) {
    if (hasSums && counts[sum] != 1) faults << sum << " stands " << counts[sum] << " times\n";
  }
  // The page footers show the number of pages counted beforehand. If it differs from the real one,
  // no text has this number.
  if (!counts["of " + std::to_string(pages.Count())]) faults << "the pages were counted wrongly\n";
  return faults.str();
}

TEST(DetailGridSettings, MakeSoundPagesInCombination) {
  std::string records;
  for (int record = 1; record <= kRecords; ++record) {
    // Makes groups of 3, 1, 16 and 3 records: short ones, a single one, and one long enough to
    // cross pages.
    const char* const city = record < 4 ? "a" : record < 5 ? "b" : record < 21 ? "c" : "d";
    records += std::string(city) + ' ' + std::to_string(record) + ", ";
  }
  const RecordedMessages messages;
  for (const int seed : SeedsAfter({16891, 56594, 90328, 92943, 137458, 151073, 151814})) {
    Chance chance(seed);
    GridReport sales;
    Vary(sales, chance);
    // The given seeds are all above the range of the loop and take only the settings of Vary, the
    // ones they were listed for.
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

// --- long texts and sums ---------------------------------------------------------------------

constexpr int kOrders = 40;

// The city changes with every tenth order or so, and the amount with every third: both have sums.
struct Orders {
  std::vector<int> inner, outer;  // Each order has the numbers of its instances.
  std::string records;

  explicit Orders(Chance& chance) {
    int amount = 1, city = 0;
    for (int order = 0; order < kOrders; ++order) {
      const bool isNewCity = order > 0 && chance.OneIn(10);
      city += isNewCity;
      // A new city also begins a new amount, so a group by amount never reaches into two cities.
      // If the city stays, the amount changes in one of three cases.
      amount += order > 0 && (isNewCity || chance.OneIn(3));
      inner.push_back(amount);
      outer.push_back(city);
      records +=
          std::string(1, static_cast<char>('a' + city)) + ' ' + std::to_string(amount) + ", ";
    }
  }
};

CZRMemoBox& AddMemo(CZRSection& section, std::u16string_view text) {
  // Each call sets the height of the section again, so a caller that wants another one must set it
  // afterwards.
  section.Height = 0.2;
  auto& box = dynamic_cast<CZRMemoBox&>(*section.Controls->Add(zrctMemoBox));
  box.SetBounds(0, 0, 0.9, 0.2);
  box.Text = text;
  return box;
}

void VarySums(GridReport& sales, Chance& chance) {
  auto& grid = sales.grid;
  NarrowColumnsOnLongPaper(sales);
  grid.PageColumnCount = chance.Of({1, 2, 3});
  grid.PageColumnDirection = chance.Of({zrpcdDownAcross, zrpcdAcrossDown, zrpcdDownAcrossEqual});
  grid.PageColumnGroupNA = chance.OneIn(3);
  grid.AppendBlankRow = chance.OneIn(4);
  grid.GrowToBottom = chance.OneIn(4);
  grid.ColumnTitle->Visible = chance.OneIn(3);
  auto& content = *grid.ColumnContent;
  content.Height = chance.Of({0.2, 0.5});
  content.RowsPerPage = chance.Of({0, 4, 12, 25});
  content.AdjustRowHeight = !chance.OneIn(4);
  auto& lines = *content.ContentCells->ItemAt(1);
  lines.SetCanGrow(1);
  lines.WordWrap() = 1;
  lines.TextAlign() = zrtaTopLeft;
  // An order in ten is long, and one of these is longer than a page.
  lines.GetDisplayTextScript() =
      u"var order = Report.SystemVarValue(4), texts = [];"
      u"var count = order % 10 == 3 ? order == 13 ? 50 : 6 : 1;"
      u"for (var line = 1; line <= count; ++line) texts.push('r' + order + '.' + line);"
      u"Sender.DisplayText = texts.join('\\n');";
  // The second column stays empty, so only the lines that start with "r" stand for the records.
  content.ContentCells->ItemAt(2)->GetDisplayTextScript() = u"Sender.DisplayText = '';";
  for (const auto fields : {u"City", u"Amount"}) {
    auto& group = *grid.Groups->Add();
    group.ByFields = fields;
    const bool isOuter = *fields == u'C';
    // Headers start with a capital and footers with the same letter in lower case. SumsCheck gets
    // the name of a header from that of its footer in this way.
    AddMemo(*group.Header, isOuter ? u"O[#City#]" : u"I[#Amount#]");
    group.Header->Visible = chance.OneIn(3);
    group.Header->RepeatOnPage = chance.OneIn(4);
    AddMemo(*group.Footer, isOuter ? u"o[#City#]" : u"i[#Amount#]");
    group.Footer->RepeatOnPage = chance.OneIn(2);
    group.Footer->PrintAtBottom = chance.OneIn(4);
  }
  const auto hide = [&](CZRSection& section) {
    section.FormatScript = chance.Of<const char16_t*>(
        {u"", u"Sender.Visible = Report.SystemVarValue(3) < Report.SystemVarValue(2)",
         u"Sender.Visible = Report.SystemVarValue(3) == Report.SystemVarValue(2)"});
  };
  if (chance.OneIn(2)) {
    auto& group = *grid.Groups->Add();
    group.PageGroup = 1;
    group.Header->Visible = 0;
    AddMemo(*group.Footer, u"p[#Count(Amount)#]");
    // The sum of this group is not counted by SumsCheck, so it may be hidden on some pages. It
    // still must not be cut or cover another text.
    hide(*group.Footer);
  }
  if (chance.OneIn(2)) {
    AddMemo(*sales.report->InsertReportHeader(), u"head");
    (*sales.report->ReportHeaders->begin())->Height = chance.Of({0.2, 3.0, 5.0});
  }
  for (const auto text : {u"f1", u"f2", u"f3"}) {
    auto& footer = *sales.report->InsertReportFooter();
    AddMemo(footer, text);
    footer.RepeatOnPage = chance.OneIn(3);
    footer.NewPage = chance.Of({zrnpsNone, zrnpsBefore});
    if (footer.RepeatOnPage) hide(footer);
  }
  AddMemo(*sales.report->InsertPageFooter(), u"of [#SystemVar(PageCount)#]");
}

// Lets handlers end pages and hide the report header, in both passes or in one of them. Answers
// whether the passes may have other pages.
bool Disturb(GridReport& sales, Chance& chance) {
  constexpr const char16_t* kPasses[] = {u"", u"Report.SystemVarValue(2) > 0 && ",
                                         u"Report.SystemVarValue(2) == 0 && "};
  // 0 leaves the condition empty and disturbs both passes alike, so the count must still be right.
  // 1 and 2 disturb one pass only, and the pages may then differ from those counted.
  const int pass = chance.Below(3);
  const std::u16string when = kPasses[pass];
  if (chance.OneIn(6)) {
    // Ends the page at orders 5, 14, 23 and 32.
    sales.grid.ColumnContent->FormatScript =
        u"if (" + when + u"Report.SystemVarValue(4) % 9 == 5) Report.ForceNewPage()";
    return pass > 0;
  }
  if (sales.report->ReportHeaders->empty() || !chance.OneIn(4)) return false;
  (*sales.report->ReportHeaders->begin())->FormatScript = u"Sender.Visible = !(" + when + u"true)";
  return pass > 0;
}

// Reads all pages first and notes for each line of text the pages it stands on. From that it
// derives the pages of each order, and from these where the sums of the groups have to stand. All
// checks run in the constructor, in an order they depend on: pages, lines, inner group, outer
// group.
class SumsCheck {
 public:
  SumsCheck(const GeneratedPages& pages, const GridReport& sales, const Orders& orders,
            bool isCounted)
      : pages_(pages) {
    for (std::size_t page = 0; page < pages.Count(); ++page) ReadPage(page);
    for (int order = 1; order <= kOrders; ++order) CheckLines(order);
    // The inner group comes first, as it adds the pages of its headers and sums to its orders, and
    // the outer group is expected on those pages too.
    CheckGroup(*sales.grid.Groups->ItemAt(2), orders.inner,
               [](int amount) { return "i" + std::to_string(amount); });
    CheckGroup(*sales.grid.Groups->ItemAt(1), orders.outer,
               [](int city) { return "o" + std::string(1, static_cast<char>('a' + city)); });
    const int count = static_cast<int>(pages.Count());
    // Here each page must have the right number, not just one of them.
    if (isCounted && Count("of " + std::to_string(count)) != count) {
      faults_ << "the pages were counted wrongly\n";
    }
  }
  std::string Faults() const { return faults_.str(); }

 private:
  void ReadPage(std::size_t page) {
    constexpr int kLineHeight = 14;
    const auto texts = pages_.TextsOf(page, GeneratedPages::Extent::Visible);
    const auto isOfPage = [](const auto& text) {
      return text.text.empty() || text.text.starts_with("of ");
    };
    if (std::ranges::all_of(texts, isOfPage)) faults_ << "page " << page + 1 << " is empty\n";
    for (std::size_t i = 0; i < texts.size(); ++i) {
      const auto& [text, rect] = texts[i];
      if (text.empty()) continue;
      // A bar at the end closes the last line and does not begin another: "r3.1|r3.2" and
      // "r3.1|r3.2|" both have two lines and need 28 pixels.
      const auto lines = std::ranges::count(text, '|') + !text.ends_with('|');
      if (rect.Height() < lines * kLineHeight) {
        faults_ << text << " is cut to " << rect.Height() << " pixels\n";
      }
      if (!text.starts_with("of ") && rect.bottom > kContent.bottom + 4) {
        faults_ << text << " is in the margin\n";
      }
      for (std::size_t other = 0; other < i; ++other) {
        if (texts[other].text.empty()) continue;
        // A row may be a little higher than its room.
        if (texts[other].rect.IntersectedWith(rect).Height() <= 4) continue;
        faults_ << text << " covers " << texts[other].text << " on page " << page + 1 << '\n';
      }
      std::istringstream parts(text);
      // The pages are read in order, so the numbers noted for a line ascend, and a line that
      // stands twice on a page has that page twice.
      for (std::string part; std::getline(parts, part, '|');) pagesOf_[part].push_back(page);
    }
  }
  int Count(const std::string& text) { return static_cast<int>(pagesOf_[text].size()); }

  void CheckLines(int order) {
    // The same rule as in the script of VarySums; the two must change together.
    const int lines = order % 10 != 3 ? 1 : order == 13 ? 50 : 6;
    for (int line = 1; line <= lines; ++line) {
      const std::string text = "r" + std::to_string(order) + '.' + std::to_string(line);
      if (Count(text) != 1) faults_ << text << " stands " << Count(text) << " times\n";
      for (const std::size_t page : pagesOf_[text]) pagesOfOrder_[order].insert(page);
    }
  }

  // A sum that repeats stands once on each page that shows something of its instance.
  template <class NameOf>
  void CheckGroup(const CZRGroup& group, const std::vector<int>& instances, const NameOf& nameOf) {
    std::map<int, std::set<std::size_t>> pages;
    for (int order = 1; order <= kOrders; ++order) {
      // Merging takes the items out of its source, so it gets a copy. The orders still need their
      // own pages below.
      pages[instances[order - 1]].merge(std::set(pagesOfOrder_[order]));
    }
    for (auto& [instance, shown] : pages) {
      std::string name = nameOf(instance);
      const auto sums = pagesOf_[name];
      name[0] = static_cast<char>(std::toupper(name[0]));
      const auto heads = pagesOf_[name];
      shown.insert(heads.begin(), heads.end());
      const std::vector<std::size_t> all(shown.begin(), shown.end());
      const bool hasHead = group.Header->Visible;
      // A header that repeats may not stand twice on a page, but need not be on each page; any
      // other stands exactly once.
      const bool areHeadsRight = group.Header->RepeatOnPage
                                     ? std::set(heads.begin(), heads.end()).size() == heads.size()
                                     : heads.size() == 1;
      if (hasHead && !areHeadsRight) Report(name, heads, all);
      // Both lists ascend, so they can be compared directly: a page without the sum, one too many,
      // or a sum drawn twice on a page makes them differ.
      if (group.Footer->RepeatOnPage ? sums != all : sums.size() != 1) {
        Report(nameOf(instance), sums, all);
      }
      // Added only after the comparison, or a sum on a wrong page would confirm itself.
      shown.insert(sums.begin(), sums.end());
    }
    // The groups around it have all that on their pages.
    for (int order = 1; order <= kOrders; ++order) {
      pagesOfOrder_[order].merge(std::set(pages[instances[order - 1]]));
    }
  }

  // Pages count from 1 in the message and from 0 everywhere else in the check.
  void Report(const std::string& text, const std::vector<std::size_t>& found,
              const std::vector<std::size_t>& expected) {
    faults_ << text << " stands on pages";
    for (const std::size_t page : found) faults_ << ' ' << page + 1;
    faults_ << ", its records on";
    for (const std::size_t page : expected) faults_ << ' ' << page + 1;
    faults_ << '\n';
  }

  const GeneratedPages& pages_;
  std::map<std::string, std::vector<std::size_t>> pagesOf_;
  std::map<int, std::set<std::size_t>> pagesOfOrder_;
  std::ostringstream faults_;
};

TEST(DetailGridSettings, ShowEachTextAndSumOnce) {
  const RecordedMessages messages;
  for (const int seed : SeedsAfter({2899, 5105, 6315})) {
    Chance chance(seed);
    GridReport sales;
    VarySums(sales, chance);
    // Taken from the seed and not drawn, so it does not shift the draws that follow.
    sales.grid.ColumnContent->KeepTogether = seed % 2;
    // The orders are drawn between the settings and the disturbance; moving this line would give
    // each seed another report.
    const Orders orders(chance);
    const bool isCounted = !Disturb(sales, chance);
    sales.Fill(orders.records);
    const GeneratedPages pages(*sales.report);
    EXPECT_EQ(pages.done ? SumsCheck(pages, sales, orders, isCounted).Faults()
                         : "no pages: " + platform::ToUtf8(messages.texts.front()),
              "")
        << "seed " << seed << ":\n"
        << platform::ToUtf8(sales.report->SaveToStr());
  }
}

}  // namespace
