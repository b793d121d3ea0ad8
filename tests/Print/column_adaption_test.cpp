// The columns of the detail grid across the page.
#include <gmock/gmock.h>

#include "Print/Grid/Columns/CPrintAdaptStrategy.h"
#include "Print/Recorders/CzrMetaDevice.h"
#include "Reuse/Messages/CZRException.h"

namespace {

using namespace ZRDefine;
using namespace ZRPrint;

constexpr double kPixel = 1 / 96.0;  // in inches

// On a page whose content is 700 pixels wide, without borders and lines.
platform::ComPtr<CZRReport> NewReport(const std::vector<int>& widths) {
  auto report = CZRReport::Create();
  report->SetUnit(zrmuInch);
  report->SetDesignPaperWidth(700 * kPixel);
  report->SetDesignLeftMargin(0);
  report->SetDesignRightMargin(0);
  auto& grid = *report->InsertDetailGrid();
  // Borders and column lines would take pixels of their own, and the widths below would no longer
  // add up to 700.
  grid.Border->Styles = {};
  grid.ShowColLine = 0;
  for (const int width : widths) grid.AddColumn(u"", u"", u"", width * kPixel);
  return report;
}

// Each column with its width, each group with its columns: "300 400 | 0-1:700". Each pass has a
// bar, and a plus when the fixed columns stand in it.
std::string Adapted(CZRReport& report) {
  CPageSet pages(false);
  CzrMetaDevice device(pages);
  CPageRun run(report, device, pages, zrpgsAll);
  run.Layout = LoadPageLayout(report);
  CPrntColumns columns(run, *report.DetailGrid);
  std::ostringstream text;
  for (const auto& column : columns.Columns) text << column.Width << ' ';
  for (int pass = 0; pass < columns.Strategy->GetPassCount(); ++pass) {
    // Beginning a pass settles its column groups and whether the fixed columns repeat, so both are
    // read after this call.
    columns.Strategy->BeginPass(pass);
    // The list of widths ends with a space, so the first bar needs none before it; a later one
    // follows a group directly.
    text << (pass ? " |" : "|") << (columns.RepeatsFixed ? "+" : "");
    for (const auto& group : columns.Groups) {
      text << ' ' << group.first << '-' << group.last << ':' << group.width;
    }
  }
  return text.str();
}

TEST(ColumnAdaption, CutsWrapsOrScalesWhatIsTooWide) {
  struct {
    std::vector<int> widths;
    ZRColumnPrintAdaptMethod method;
    int fixedColumns;
    // Discarding cuts 1200 pixels at 700, so the third column stays in part and the fourth drops
    // out. Shrinking three times 700 gives 233 + 233 + 234, with the rest in the last column. A
    // pass with another one behind it is a pixel narrower: 300 + 300 gives 599. Nine fixed columns
    // of three, or -1, leave the last column to move.
    const char* adapted;
  } const kCases[] = {
      {{300, 300, 100}, zrcpamShrinkToFit, 0, "300 300 100 | 0-2:700"},  // fits
      {{300, 300, 300, 300}, zrcpamDiscard, 0, "300 300 300 300 | 0-2:700"},
      {{300, 300, 300}, zrcpamWrap, 0, "300 300 300 | 0-1:600 2-2:300"},
      {{100, 300, 300, 800, 50},
       zrcpamWrap,
       1,
       "100 300 300 800 50 |+ 1-1:300 2-2:300 3-3:800 4-4:50"},
      {{700, 700, 700}, zrcpamShrinkToFit, 0, "233 233 234 | 0-2:700"},
      {{100, 100}, zrcpamResizeToFit, 0, "350 350 | 0-1:700"},
      {{0, 0}, zrcpamResizeToFit, 0, "0 0 | 0-1:700"},
      {{300, 300, 300}, zrcpamToNewPage, 0, "300 300 300 | 0-1:599 | 2-2:300"},
      {{300, 300, 300}, zrcpamToNewPageRFC, 0, "300 300 300 | 0-1:599 | 2-2:300"},
      {{300, 300, 300}, zrcpamToNewPageRFC, 1, "300 300 300 |+ 1-1:299 |+ 2-2:300"},
      {{300, 300, 300}, zrcpamToNewPageRFC, 9, "300 300 300 |+ 2-2:300"},
      {{300, 300, 300}, zrcpamWrap, -1, "300 300 300 |+ 2-2:300"},
  };
  for (const auto& test : kCases) {
    const auto report = NewReport(test.widths);
    report->DetailGrid->PrintAdaptMethod = test.method;
    report->DetailGrid->FixCols = test.fixedColumns;
    EXPECT_EQ(Adapted(*report), test.adapted);
  }
}

// The fixed column takes 200 of 700, so a pass that repeats it has room for one more column of
// 300, and a pass without it for two.
TEST(ColumnAdaption, RepeatsFixedColumnsInEveryNthPass) {
  const auto report = NewReport({200, 300, 300, 300, 300, 300, 300, 300});
  auto& grid = *report->DetailGrid;
  grid.PrintAdaptMethod = zrcpamToNewPageRFC;
  grid.FixCols = 1;
  grid.PrintAdaptRFCStep = 2;
  EXPECT_THAT(Adapted(*report),
              testing::EndsWith("|+ 1-1:299 | 2-3:599 |+ 4-4:299 | 5-6:599 |+ 7-7:300"));
  // Three fixed columns need 200 + 300 + 300 = 800 pixels, which leaves no room for any other, and
  // this is refused with an exception.
  grid.FixCols = 3;
  EXPECT_THROW(Adapted(*report), ZRReuse::CZRException);
}

// Two page columns have 350 pixels each. Methods that would need further pages or excluded groups
// shrink there to 116 + 117 + 117, and discarding cuts at 350. Wrapping beside an occupying header
// moves columns to new pages instead.
TEST(ColumnAdaption, LosesNoColumnWhereItsMethodCannotApply) {
  constexpr struct {
    ZRColumnPrintAdaptMethod method;
    int pageColumns;
    bool hasOccupyingHeader;
    const char* adapted;
  } kCases[] = {
      {zrcpamToNewPage, 2, false, "116 117 117 | 0-2:350"},
      {zrcpamToNewPageRFCEx, 2, false, "116 117 117 | 0-2:350"},
      {zrcpamWrapExcludeGroup, 2, true, "116 117 117 | 0-2:350"},
      {zrcpamWrap, 1, true, "300 300 300 | 0-1:599 | 2-2:300"},
      {zrcpamDiscard, 2, true, "300 300 300 | 0-1:350"},
  };
  for (const auto& test : kCases) {
    const auto report = NewReport({300, 300, 300});
    auto& grid = *report->DetailGrid;
    grid.PrintAdaptMethod = test.method;
    grid.PageColumnCount = test.pageColumns;
    // The group is added in each case, and what differs is whether its header stands beside the
    // rows.
    grid.Groups->Add()->Header->OccupyColumn = test.hasOccupyingHeader;
    EXPECT_EQ(Adapted(*report), test.adapted) << test.method;
  }
}

TEST(ColumnAdaption, KeepsFixedWidthsAndFillsThePageWithBlankColumns) {
  const auto report = NewReport({100, 100, 250});
  auto& grid = *report->DetailGrid;
  // The columns take 450 pixels, so 250 are left, which one blank column fills.
  grid.AppendBlankCol = 1;
  EXPECT_EQ(Adapted(*report), "100 100 250 250 | 0-3:700");
  // Blank columns are added whole: four of 60 fit into 250, and ten pixels stay empty, which makes
  // 690.
  grid.AppendBlankColWidth = 60 * kPixel;
  EXPECT_EQ(Adapted(*report), "100 100 250 60 60 60 60 | 0-6:690");
  grid.AppendBlankCol = 0;
  grid.PrintAdaptMethod = zrcpamResizeToFit;
  // The fixed column keeps its 250, and the other two share the remaining 450 as 225 each.
  grid.Columns->ItemAt(3)->FixedWidth = 1;
  EXPECT_EQ(Adapted(*report), "225 225 250 | 0-2:700");
}

TEST(ColumnAdaption, PageColumnsShareTheContent) {
  // Two gaps of 20 leave 660 of the 700 pixels, so each of three columns is 220 wide.
  CPageColumns columns{.Count = 3, .Spacing = 20};
  const auto bounds = [&](int column) {
    const auto [left, right] = columns.GetBounds(column, {10, 710});
    return std::pair(left, right);
  };
  EXPECT_EQ(bounds(0), std::pair(10, 230));
  EXPECT_EQ(bounds(1), std::pair(250, 470));
  EXPECT_EQ(bounds(2), std::pair(490, 710));
  // With shared borders there is no gap: the columns meet at 361, and the first is two pixels
  // wider than the second.
  columns = {.Count = 2, .ShareBorders = true, .BorderWidth = 2};
  EXPECT_EQ(bounds(0), std::pair(10, 361));
  EXPECT_EQ(bounds(1), std::pair(361, 710));
}

}  // namespace
