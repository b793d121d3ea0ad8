// Nested groups with breaks, repeated sections, kept groups, blank rows and sums by chance. Every
// record stands on the pages once, every sum is that of the rows it belongs to, and no page has
// only headings.
#include <array>
#include <random>
#include <set>

#include "Print/grid_report.h"
#include "define/Control/CZRMemoBox.h"
#include "support/recorded_messages.h"

namespace {

using namespace ZRDefine;
using testing_support::GeneratedPages;
using testing_support::GridReport;

constexpr int kCombinations = 500, kRecords = 32, kLineHeight = 14;
constexpr double kPixel = 1 / 96.0;

// Place has no data field, which leaves that column to the group headings. Neither title begins
// with a digit, "=" or a letter of kLetters, so ReadPage passes over both.
constexpr std::u16string_view kRegions =
    uR"({
"Version":"6.8.0.0", "Unit":"Inch",
"Printer":{"Size":256, "Width":4, "Height":3.125,
  "LeftMargin":0.3125, "TopMargin":0.3125, "RightMargin":0.3125, "BottomMargin":0.3125},
"DetailGrid":{
  "Recordset":{"Field":[{"Name":"Region"}, {"Name":"City"}, {"Name":"Shop"},
                        {"Name":"Amount", "Type":"Integer"}]},
  "Column":[{"Name":"Place", "Width":1}, {"Name":"Amount", "Width":1}],
  "ColumnContent":{"Height":0.25, "ColumnContentCell":[
    {"Column":"Place"}, {"Column":"Amount", "DataField":"Amount"}]},
  "ColumnTitle":{"Height":0.25, "ColumnTitleCell":[
    {"GroupTitle":false, "Column":"Place", "Text":"Place"},
    {"GroupTitle":false, "Column":"Amount", "Text":"Title"}]}}
})";

// The engine's sequence is fixed by the standard and is reduced with % instead of a library's
// distribution, so a seed gives the same numbers with any library. Each draw shifts the later
// ones: one more call in the middle changes what the seeds stand for. The end must be positive.
class Chance {
 public:
  explicit Chance(int seed) : engine_(seed) {}
  int Below(int end) { return static_cast<int>(engine_() % end); }
  bool OneIn(int count) { return Below(count) == 0; }

 private:
  std::mt19937 engine_;
};

// Outermost first. A field has the same index here as its letter in kLetters, and its name begins
// with that letter, on which LevelOf relies.
constexpr std::array<std::u16string_view, 3> kLevels{u"Region", u"City", u"Shop"};
constexpr std::string_view kLetters = "RCS";

// The places of each record, as texts that name their instance.
struct Places {
  // By level, then by record from 0. The number that a record shows on the pages is one higher.
  std::array<std::vector<std::string>, 3> of;

  explicit Places(Chance& chance) {
    std::array<int, 3> numbers{};
    const int longest = 2 + chance.Below(14);
    for (int record = 0; record < kRecords; ++record) {
      // The outermost level at which this record begins a new place, or 3 if it stays in all
      // places of the record before it.
      const int changed = record == 0             ? 0
                          : chance.OneIn(12)      ? 0
                          : chance.OneIn(longest) ? 1
                          : chance.OneIn(3)       ? 2
                                                  : 3;
      for (int level = 0; level < 3; ++level) {
        // Deeper levels count on and never start again, so a name belongs to one unbroken run of
        // records. After R2, C5, S9 a new city (changed is 1) gives R2, C6, S10.
        numbers[level] += level >= changed;
        of[level].push_back(kLetters[level] + std::to_string(numbers[level]));
      }
    }
  }

  void Fill(GridReport& sales) const {
    sales.grid.DestroyData();
    sales.grid.PrepareRecordset();
    CZRRecordset& records = *sales.grid.Recordset;
    for (int record = 0; record < kRecords; ++record) {
      records.Append();
      for (int level = 0; level < 3; ++level)
        records.FieldByName(kLevels[level])->SetAsString(platform::FromUtf8(of[level][record]));
      // Amounts run from 1 to 32, so a number on a page tells which record it is, and CheckSums
      // can add up record numbers.
      records.FieldByName(u"Amount")->SetAsInteger(record + 1);
      records.Post();
    }
    sales.grid.PrepareData();
  }
};

void SetText(CZRGroupSection& section, double left, std::u16string_view text, int lines = 1) {
  section.Height = 0.25 * lines;
  auto& box = dynamic_cast<CZRMemoBox&>(*section.Controls->Add(zrctMemoBox));
  box.SetBounds(left, 0, left + 1, section.Height);
  box.TextFormat->TextAlign = zrtaTopLeft;
  box.Text = text;
}

// Groups are added from the outside in. A footer reads like "=C6 57", the form that ReadPage takes
// apart.
void AddGroup(GridReport& sales, std::u16string_view field, bool isInnermost, Chance& chance) {
  auto& group = *sales.grid.Groups->Add();
  group.ByFields = field;
  auto& header = *group.Header;
  auto& footer = *group.Footer;
  const std::u16string name = u"[#" + std::u16string(field) + u"#]";
  // Only the innermost heading may stand beside its rows. Its three lines make it 0.75 inches
  // high, more than two rows even of 0.35, so short groups are lower than their heading.
  const bool standsBeside = isInnermost && chance.OneIn(3);
  SetText(header, 0, standsBeside ? name + u"\n...\n..." : name, standsBeside ? 3 : 1);
  SetText(footer, 1, u"=" + name + u" [#Sum(Amount)#]");
  header.Visible = !chance.OneIn(4);
  header.RepeatOnPage = chance.OneIn(3);
  header.NewPage = chance.OneIn(4) ? zrnpsBefore : zrnpsNone;
  // One of three consecutive values, from zrgktsNone on.
  header.GroupKeepTogether = static_cast<ZRGrpKpTogetherStyle>(zrgktsNone + chance.Below(3));
  if (standsBeside) {
    header.OccupyColumn = 1;
    header.OccupiedColumns = u"Place";
    header.IncludeFooter = chance.OneIn(2);
  }
  footer.Visible = !chance.OneIn(4);
  footer.RepeatOnPage = chance.OneIn(3);
  footer.NewPage = chance.OneIn(4) ? zrnpsAfter : zrnpsNone;
  footer.PrintAtBottom = chance.OneIn(4);
}

void Vary(GridReport& sales, Chance& chance) {
  auto& grid = sales.grid;
  grid.AppendBlankRow = chance.OneIn(5);
  grid.ColumnTitle->Visible = chance.OneIn(2);
  grid.ColumnTitle->RepeatStyle = chance.OneIn(2) ? zrrsOnPage : zrrsNone;
  // Rows of 0.35 do not fill a page evenly: seven of them take 2.45 of its 2.5 inches.
  grid.ColumnContent->Height = chance.OneIn(3) ? 0.35 : 0.25;
  if (chance.OneIn(2)) {
    auto& page = *grid.Groups->Add();
    page.PageGroup = 1;
    page.Header->Visible = 0;
    SetText(*page.Footer, 1, u"=page [#Sum(Amount)#]");
  }
  // first is 0 or 1 and last is 1 or 2, so there are one to three of these groups, and City is
  // always among them.
  const int first = chance.Below(2), last = 1 + chance.Below(2);
  for (int level = first; level <= last; ++level)
    AddGroup(sales, kLevels[level], level == last, chance);
}

class PagesCheck {
 public:
  // Does the whole check. What the groups allow must be known before ReadPage judges a page, and
  // records and sums can be counted only when all pages are read.
  PagesCheck(const GeneratedPages& pages, const GridReport& sales, const Places& places)
      : places_(places) {
    bool isInner = false;
    for (const auto& group : *sales.grid.Groups) {
      // The page group has no field from which LevelOf could take a letter. ReadPage checks its
      // sums.
      if (group->PageGroup) continue;
      if (group->Footer->RepeatOnPage) repeatedSums_ += LevelOf(*group);
      // Its author has asked for a heading on a page of its own.
      mayLeaveHeadingAlone_ |=
          isInner && group->Header->Visible && group->Header->NewPage == zrnpsBefore;
      // A break before an inner heading can leave the outer one alone above it. Before the
      // outermost heading there is none to leave.
      isInner = true;
    }
    for (std::size_t page = 0; page < pages.Count(); ++page) ReadPage(pages, page);
    for (int record = 1; record <= kRecords; ++record) {
      // A record that no page has shown gets a count of 0 here, so lost ones are reported as well
      // as doubled ones.
      if (const int count = records_[record]; count != 1)
        faults_ << "record " << record << " stands " << count << " times\n";
    }
    for (const auto& group : *sales.grid.Groups) {
      if (group->PageGroup || !group->Footer->Visible) continue;
      const auto& all = places.of[kLetters.find(LevelOf(*group))];
      for (const auto& place : std::set(all.begin(), all.end()))
        CheckSums(place, group->Footer->RepeatOnPage);
    }
  }
  std::string Faults() const { return faults_.str(); }

 private:
  static char LevelOf(const CZRGroup& group) { return static_cast<char>(group.ByFields.view()[0]); }

  // Tells the texts apart by how they begin: a digit is a record, "=page " the sum of the page,
  // another "=" the sum of a place, a letter of kLetters a heading. "=page " must be tried before
  // the plain "=".
  void ReadPage(const GeneratedPages& pages, std::size_t page) {
    int sum = 0;
    bool isUsed = mayLeaveHeadingAlone_;
    std::string sumOfPage;
    for (const auto& [text, rect] : pages.TextsOf(page, GeneratedPages::Extent::Visible)) {
      if (std::isdigit(text[0])) {
        const int record = std::stoi(text);
        ++records_[record];
        sum += record;
        for (const auto& level : places_.of) pagesOf_[level[record - 1]].insert(page);
      } else if (text.starts_with("=page ")) {
        sumOfPage = text.substr(6);
      } else if (text[0] == '=') {
        // A sum that repeats is no evidence. If it marked its place as shown on this page,
        // CheckSums would expect it wherever it stands, and a stray one would justify itself.
        const bool repeats = repeatedSums_.find(text[1]) != repeatedSums_.npos;
        isUsed |= !repeats;
        if (!repeats) NoteOnPage(text.substr(1, text.find(' ') - 1), page);
        // "=C6 57" becomes the sum "57" of the place "C6".
        sums_[text.substr(1, text.find(' ') - 1)].push_back(
            {page, text.substr(text.find(' ') + 1)});
      } else if (kLetters.find(text[0]) != kLetters.npos) {
        NoteOnPage(text.substr(0, text.find('|')), page);
        // A "|" marks the heading of three lines, of which at least 42 pixels must be visible.
        if (text.find('|') != text.npos && rect.Height() < 3 * kLineHeight)
          faults_ << text << " is cut on page " << page + 1 << '\n';
      }
    }
    if (sum == 0 && !isUsed) faults_ << "page " << page + 1 << " has no rows\n";
    if (!sumOfPage.empty() && sumOfPage != std::to_string(sum))
      faults_ << "page " << page + 1 << " says " << sumOfPage << " for " << sum << '\n';
  }

  // The sums of a place stand on each page that shows something of it.
  void NoteOnPage(const std::string& place, std::size_t page) {
    // The first record of the place leads to the places around it: C6 also marks its region, but
    // no shop, for the heading of a city does not tell which shop is shown. The place must be one
    // from Places, since the record found is used as an index.
    const auto own = kLetters.find(place[0]);
    const auto record = std::ranges::find(places_.of[own], place) - places_.of[own].begin();
    for (std::size_t level = 0; level <= own; ++level)
      pagesOf_[places_.of[level][record]].insert(page);
  }

  void CheckSums(const std::string& place, bool repeats) {
    const auto& level = places_.of[kLetters.find(place[0])];
    int sum = 0;
    for (int record = 1; record <= kRecords; ++record)
      if (level[record - 1] == place) sum += record;
    for (const auto& [page, text] : sums_[place]) {
      if (text != std::to_string(sum))
        faults_ << place << " has " << text << " for " << sum << '\n';
    }
    // A sum that repeats is due once for each page noted for its place, any other just once. A
    // place without sums has an empty list and is reported too.
    const std::size_t expected = repeats ? pagesOf_[place].size() : 1;
    if (sums_[place].size() != expected)
      faults_ << place << " has " << sums_[place].size() << " sums for " << expected << '\n';
  }

  struct Sum {
    std::size_t page;
    std::string text;
  };
  const Places& places_;
  std::string repeatedSums_;
  bool mayLeaveHeadingAlone_ = false;
  std::map<int, int> records_;
  std::map<std::string, std::set<std::size_t>> pagesOf_;
  std::map<std::string, std::vector<Sum>> sums_;
  std::ostringstream faults_;
};

TEST(NestedGroups, KeepTheirRowsAndSums) {
  const RecordedMessages messages;
  for (int seed = 0; seed < kCombinations; ++seed) {
    // Settings are drawn first and places next from the same sequence, so the seed alone brings
    // back a failed case.
    Chance chance(seed);
    GridReport sales(kRegions);
    Vary(sales, chance);
    const Places places(chance);
    places.Fill(sales);
    const GeneratedPages pages(*sales.report);
    EXPECT_EQ(pages.done ? PagesCheck(pages, sales, places).Faults()
                         : "no pages: " + platform::ToUtf8(messages.texts.back()),
              "")
        << "seed " << seed << ":\n"
        << pages.Texts() << platform::ToUtf8(sales.report->SaveToStr());
  }
}

}  // namespace
