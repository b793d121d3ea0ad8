// Sections of any kind with boxes by chance, which shrink, grow and meet the ends of pages: every
// line of text stands on the pages once, whole, and on nothing else, and no page is empty. Handlers
// change the pages between the passes.
#include <random>

#include "Print/nested_report.h"
#include "define/Control/CZRMemoBox.h"

namespace {

using namespace ZRDefine;
using namespace testing_support;

constexpr int kCombinations = 400, kLine = 15, kColumnWidth = 60;
constexpr Rect kContent{30, 30, 354, 270};

class Chance {
 public:
  explicit Chance(int seed) : engine_(seed) {}
  int Between(int first, int last) {
    return first + static_cast<int>(engine_() % (last - first + 1));
  }
  bool OneIn(int count) { return Between(1, count) == 1; }

 private:
  std::mt19937 engine_;
};

// Adds boxes in columns that nothing keeps in step. Each line of their texts is unique.
class BoxMaker {
 public:
  explicit BoxMaker(Chance& chance) : chance_(chance) {}

  std::vector<std::string> Lines;

  // Texts longer than a page, which some boxes have, get a line more for each page of the report.
  void NamePageCount() {
    for (CZRMemoBox* const box : longBoxes_) {
      box->GetDisplayTextScript =
          u"Sender.DisplayText = Array(Report.SystemVarValue(2) + 1).join('p\\n') + "
          u"Sender.DisplayText";
    }
  }

  // Answers how high the section must be.
  int Fill(CZRControls& controls) {
    int bottom = 0;
    for (int column = 0, columns = chance_.Between(1, 3); column < columns; ++column) {
      int top = chance_.Between(0, 20);
      for (int boxes = chance_.Between(1, 4); boxes > 0; --boxes) {
        top =
            Add(controls, column * (kColumnWidth + 5), kColumnWidth, top) + chance_.Between(0, 12);
      }
      bottom = std::max(bottom, top);
    }
    if (chance_.OneIn(2)) bottom = Add(controls, 0, 3 * kColumnWidth, bottom);
    return bottom + chance_.Between(0, 10);
  }

 private:
  int Add(CZRControls& controls, int left, int width, int top) {
    const int room = chance_.Between(1, 4);  // in lines
    auto& box = dynamic_cast<CZRMemoBox&>(*controls.Add(zrctMemoBox));
    box.PaddingTop = box.PaddingBottom = 0;
    const int bottom = top + room * kLine + chance_.Between(0, 3);
    box.SetBounds(left * kPixel, top * kPixel, (left + width) * kPixel, bottom * kPixel);
    box.Font->SetName(u"AR PL UMing CN");
    box.TextFormat->TextAlign = zrtaTopLeft;
    box.SetWordWrap(1);
    box.CanGrow = chance_.OneIn(3);
    box.CanShrink = chance_.OneIn(3);
    box.ShrinkFontToFit = box.CanGrow && chance_.OneIn(4);
    if (chance_.OneIn(4)) box.ShiftMode = zrsmWhenOverLapped;
    const int lines = chance_.Between(1, box.CanGrow ? (chance_.OneIn(4) ? 40 : 6) : room);
    std::u16string text;
    for (int line = 0; line < lines; ++line) {
      Lines.push_back("t" + std::to_string(Lines.size()));
      text += (line ? u"\n" : u"") + platform::FromUtf8(Lines.back());
    }
    box.Text = text;
    if (lines * kLine > kContent.Height()) longBoxes_.push_back(&box);
    return bottom;
  }

  Chance& chance_;
  std::vector<CZRMemoBox*> longBoxes_;
};

// Puts the boxes into one of the places that can hold them. Answers whether pages may be empty: a
// handler may end them, the header may be too low for its text, and a section other than a row may
// be designed higher than what it shows.
bool Build(GridReport& sales, GridReport& child, BoxMaker& boxes, Chance& chance) {
  CZRReport& report = *sales.report;
  sales.grid.ColumnTitle->Visible = 0;
  auto& spacer = *report.InsertReportHeader();
  GridReport::AddText(spacer, u"above").Height = chance.Between(0, 200) * kPixel;
  CZRSection* filled = sales.grid.ColumnContent.get();
  const auto fill = [&](CZRSection& section) {
    filled = &section;
    section.KeepTogether = chance.OneIn(2);
    section.CanGrow = section.CanShrink = 1;
    section.Height = boxes.Fill(*section.Controls) * kPixel;
  };
  switch (chance.Between(0, 4)) {
    case 0: fill(*report.InsertReportHeader()); break;
    case 1: fill(*report.InsertReportFooter()); break;
    case 2: fill(*sales.AddGroup(u"", u"g").Header); break;
    case 3: {
      auto& section = *report.InsertReportHeader();
      section.Height = 0.25;
      auto& control = dynamic_cast<CZRSubReport&>(*section.Controls->Add(zrctSubReport));
      control.Dock = zrdsFill;
      child.report->DeleteDetailGrid();
      fill(*child.report->InsertReportHeader());
      control.SetReport(child.report.get());
      break;
    }
    default: {
      auto& content = *sales.grid.ColumnContent;
      auto& controls = ControlsInRow(sales);
      auto& cell = *sales.grid.Columns->ItemAt(2)->ContentCell();
      cell.SetCanGrow(1);
      cell.SetCanShrink(1);
      content.KeepTogether = chance.OneIn(2);
      content.Height = boxes.Fill(controls) * kPixel;
    }
  }
  // The header above may stand in one pass only, so that the boxes are drawn in another place than
  // they were counted.
  if (chance.OneIn(4)) {
    spacer.FormatScript = chance.OneIn(2) ? u"Sender.Visible = Report.SystemVarValue(2) > 0"
                                          : u"Sender.Visible = Report.SystemVarValue(2) == 0";
  }
  if (chance.OneIn(2)) boxes.NamePageCount();
  const bool endsPages = chance.OneIn(6);
  if (endsPages) {  // in both passes, or in one of them
    constexpr const char16_t* kPasses[] = {u"", u"if (Report.SystemVarValue(2) > 0) ",
                                           u"if (Report.SystemVarValue(2) == 0) "};
    filled->FormatScript = kPasses[chance.Between(0, 2)] + std::u16string(u"Report.ForceNewPage()");
  }
  sales.Fill("a 1");
  const bool isRow = filled == sales.grid.ColumnContent.get();
  return endsPages || spacer.Height < kLine * kPixel || !isRow;
}

std::string Faults(const GeneratedPages& pages, const std::vector<std::string>& lines,
                   bool mayLeaveEmptyPages) {
  std::map<std::string, int> counts;
  std::ostringstream faults;
  for (std::size_t page = 0; page < pages.Count(); ++page) {
    std::vector<Rect> taken;
    if (pages.TextsOf(page).empty() && !mayLeaveEmptyPages)
      faults << "page " << page + 1 << " is empty\n";
    const auto visible = pages.TextsOf(page, GeneratedPages::Extent::Visible);
    auto shown = visible.begin();
    for (const auto& text : pages.TextsOf(page)) {
      const Rect clip = (shown++)->rect;
      std::istringstream parts(text.text);
      Rect line = text.rect;
      for (std::string part; std::getline(parts, part, '|'); line.top = line.bottom) {
        line.bottom = line.top + kLine;
        if (part.empty() || part[0] != 't') continue;
        ++counts[part];
        const auto covers = [&](const Rect& other) {
          return !other.IntersectedWith(line).IsEmpty();
        };
        const bool isWhole = line.top >= clip.top && line.bottom <= clip.bottom + 1 &&
                             line.top >= kContent.top && line.bottom <= kContent.bottom + 4;
        if (!isWhole) faults << part << " is cut on page " << page + 1 << '\n';
        if (std::ranges::any_of(taken, covers)) faults << part << " covers another line\n";
        taken.push_back(line);
      }
    }
  }
  for (const std::string& line : lines) {
    if (counts[line] != 1) faults << line << " stands " << counts[line] << " times\n";
  }
  return faults.str();
}

TEST(SectionsWithBoxes, ShowEachTextOnceAndWhole) {
  std::vector<int> seeds{19864,
                         67432};  // These have shown faults that are too rare for the others.
  for (int seed = 0; seed < kCombinations; ++seed) seeds.push_back(seed);
  for (const int seed : seeds) {
    Chance chance(seed);
    GridReport sales, child;
    BoxMaker boxes(chance);
    const bool endsPages = Build(sales, child, boxes, chance);
    const GeneratedPages pages(*sales.report);
    EXPECT_EQ(pages.done ? Faults(pages, boxes.Lines, endsPages) : "no pages", "")
        << "seed " << seed << ":\n"
        << platform::ToUtf8(sales.report->SaveToStr());
  }
}

}  // namespace
