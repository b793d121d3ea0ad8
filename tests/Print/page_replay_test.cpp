// Recorded pages on paper and in a view: turned, with a background, in grey, and their texts.
#include <gmock/gmock.h>

#include "Print/Pages/PageTexts.h"
#include "Print/Recorders/CzrMetaDevice.h"
#include "Print/every_operation.h"
#include "define/Report/CZRReport.h"
#include "support/painted_page.h"
#include "support/trace_device.h"

namespace {

using namespace ZRPrint;
using namespace testing_support;

struct Page {
  CPageSet pageSet{false};
  CzrMetaDevice device{pageSet};
  explicit Page(Size size = {100, 100}) {
    pageSet.Setup.PageWidth = size.width;
    pageSet.Setup.PageHeight = size.height;
  }
  const CGeneratedPage& Done() {
    device.EndPage(nullptr);
    return pageSet.Pages.back();
  }
};

TEST(PageReplay, TurnsThePageIntoItsRectangle) {
  Page page({2, 4});
  page.device.FillRect({0, 0, 1, 1}, 0);
  page.device.FillRect({-5, 2, 9, 3}, 0xFF);  // ends at the paper's edges
  const CGeneratedPage& recorded = page.Done();

  const auto painted = [&](Rect target, ZRDrawRotation rotation) {
    platform::Bitmap bitmap(6, 6, 0xFFFFFFFF);
    platform::DeviceContext context(bitmap);
    PrintPageToDC(recorded, context, target, rotation);
    std::string rows;
    for (int y = 0; y < 6; ++y, rows += '\n')
      for (int x = 0; x < 6; ++x)
        rows += bitmap.Row(y)[x] == 0xFFFFFFFF ? '.' : bitmap.Row(y)[x] == 0xFF000000 ? '#' : '-';
    return rows;
  };
  EXPECT_EQ(painted({1, 1, 3, 5}, zrprRotate0), "......\n.#....\n......\n.--...\n......\n......\n");
  EXPECT_EQ(painted({1, 1, 5, 3}, zrprRotate90),
            "......\n..-.#.\n..-...\n......\n......\n......\n");
  EXPECT_EQ(painted({1, 1, 3, 5}, zrprRotate180),
            "......\n......\n.--...\n......\n..#...\n......\n");
  EXPECT_EQ(painted({1, 1, 5, 3}, zrprRotate270),
            "......\n...-..\n.#.-..\n......\n......\n......\n");
}

TEST(PageReplay, StretchesTheBackgroundOverEachLogicalPage) {
  Page page({30, 41});
  page.device.FillRect({0, 0, 1, 1}, 0);
  const auto report = ZRDefine::CZRReport::Create();
  report->BackImage = ZRDefine::CZRPicture::Create(TestPicture()->Bytes());
  report->BackImagePrint = 1;
  report->PageDivideCount = 2;
  page.device.EndPage(report.get());
  TraceDevice preview, trace;
  PaintPageWithBackground(page.pageSet.Pages[0], preview, PagePurpose::Preview);
  EXPECT_EQ(preview.Calls(), "FillRect 0 0 1 1 #000000\n");
  PaintPageWithBackground(page.pageSet.Pages[0], trace, PagePurpose::Print);
  const std::string format = " align 1 size 2 transparent 1\n";
  const std::string picture = "DrawPicture " + std::to_string(TestPicture()->Bytes().size());
  EXPECT_EQ(trace.Calls(), picture + " 0 0 30 20" + format + picture + " 0 20 30 41" + format +
                               "FillRect 0 0 1 1 #000000\n");
}

TEST(PageReplay, PrintsGreyAndLeavesThePageColoured) {
  Page page;
  page.device.FillRect({0, 0, 1, 1}, 0x0000FF);
  page.device.DrawPenHLine(5, 0, 9, {1, 0x00FF00});
  page.device.SelectTextColor(0xFF0000);
  page.device.DrawLabelText(u"a", 1, 2);
  const CGeneratedPage& recorded = page.Done();
  TraceDevice trace;
  PlayPageRecords(recorded, trace, PageColors::Gray);
  const std::string gray = trace.Calls();
  EXPECT_THAT(gray, testing::HasSubstr("FillRect 0 0 1 1 #636363\n"
                                       "DrawBorderHLine 5 0 9 1 #808080\n"));
  EXPECT_THAT(gray, testing::HasSubstr("SelectTextColor #1C1C1C\n"));
  PlayPageRecords(recorded, trace);
  EXPECT_THAT(trace.Calls(), testing::HasSubstr("FillRect 0 0 1 1 #FF0000\n"));
}

// One line of two texts and a label, one below it of markup.
struct Texts : Page {
  Texts() {
    device.SetViewOrigin(-10, -10);
    device.DrawTextInRect(u"Name", {0, 0, 30, 12}, {});
    device.DrawTextInRect(u"Value", {40, 5, 70, 17}, {});
    device.DrawLabelText(u"label", 35, 5);
    device.DrawMarkupText({u"<i>cut</i> <b>bold</b> &", 11, {}, nullptr}, {0, 20, 70, 32}, true);
  }
};

TEST(PageTexts, AreFoundWhereThePageShowsThem) {
  Texts page;
  const CGeneratedPage& recorded = page.Done();
  const auto found = FindTextRecordAt(recorded, {50, 20});
  ASSERT_TRUE(found);
  EXPECT_EQ(found->Text, u"Value");
  EXPECT_EQ(found->Place, (Rect{50, 15, 80, 27}));
  EXPECT_FALSE(FindTextRecordAt(recorded, {46, 16})) << "a label";
}

TEST(PageTexts, AreCopiedAsLines) {
  Texts page;
  const CGeneratedPage& recorded = page.Done();
  const CSelectedText selected = GetTextInRect(recorded, {30, 15, 60, 40});
  EXPECT_EQ(selected.Text, u"Name Value\r\nbold &");
  EXPECT_EQ(selected.Area, (Rect{10, 10, 80, 42}));
  EXPECT_EQ(GetTextInRect(recorded, {42, 11, 49, 20}).Text, u"");
  EXPECT_EQ(GetTextInRect(recorded, {}).Text, u"");
}

TEST(PageTexts, OfTheNextPageColumnBeginALine) {
  Page page;
  for (const int column : {0, 50})
    for (const int row : {0, 20}) {
      page.device.DrawTextInRect(u"Name", {column, row, column + 20, row + 20}, {});
      page.device.DrawTextInRect(u"Value", {column + 20, row + 3, column + 40, row + 15}, {});
    }
  EXPECT_EQ(GetTextInRect(page.Done(), {0, 0, 100, 100}).Text,
            u"Name Value\r\nName Value\r\nName Value\r\nName Value");
}

TEST(PageTexts, AreHighlightedWhereTheSelectionTouchesThem) {
  Texts page;
  TraceDevice trace;
  HighlightTexts(page.Done(), trace, {42, 11, 60, 16});
  const std::string calls = trace.Calls();
  EXPECT_THAT(calls, testing::HasSubstr("DrawTextInRect \"Value\""));
  EXPECT_THAT(calls, testing::HasSubstr("DrawRotateText \"label\""));
  EXPECT_THAT(calls, testing::Not(testing::HasSubstr("Name")));
  EXPECT_THAT(calls, testing::HasSubstr("FillRect 50 15 80 27"));
}

}  // namespace
