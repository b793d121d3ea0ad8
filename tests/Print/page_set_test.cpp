/*
 * Tests how sets of recorded pages share pictures and hand on their pages and bookmarks. A nested
 * set is made with the root set as its parent, and equal pictures get the same index through
 * either. Pages are recorded by a device bound to a set, one for each EndPage(), and merging
 * appends them to the root, where playing them into a tracing device shows what was drawn.
 */
#include <gmock/gmock.h>

#include "Print/Pages/PageReplay.h"
#include "Print/Recorders/CzrMetaDevice.h"
#include "Print/Records/CPageResources.h"
#include "Print/every_operation.h"
#include "define/Report/CZRReport.h"
#include "support/trace_device.h"

namespace {

using namespace ZRPrint;
using namespace testing_support;

TEST(PageSet, StoresEqualPicturesOnceAndKeepsThem) {
  CPageSet root(false), nested(false, &root);
  // Weak pointers show which object the store keeps without holding it themselves: the first lives
  // on after the block, the equal second is gone.
  std::weak_ptr<const Picture> kept, equal;
  {
    const auto first = std::make_shared<const Picture>(TestPicture()->Bytes());
    const auto second = std::make_shared<const Picture>(TestPicture()->Bytes());
    kept = first, equal = second;
    EXPECT_EQ(root.Resources()->AddPicture(*first), 0);
    EXPECT_EQ(nested.Resources()->AddPicture(*second), 0);
    EXPECT_EQ(root.Resources()->AddPicture(Picture("another")), 1);
  }
  EXPECT_EQ(root.Resources()->GetPicture(0), kept.lock().get());
  EXPECT_TRUE(equal.expired());
  EXPECT_EQ(root.Resources()->GetPicture(1)->Bytes(), "another");
  EXPECT_EQ(root.Resources()->GetPicture(2), nullptr);
  EXPECT_EQ(root.Resources()->GetPicture(-1), nullptr);
}

TEST(PageSet, TakesThePagesAndBookmarksOfNestedOnes) {
  const auto report = ZRDefine::CZRReport::Create();
  CPageSet root(false);
  CzrMetaDevice device(root);
  device.EndPage(nullptr);
  {
    CPageSet nested(false, &root);
    nested.Setup.PageWidth = 70;
    CzrMetaDevice nestedDevice(nested);
    nestedDevice.DrawLabelText(u"nested", 0, 0);
    nestedDevice.EndPage(nullptr);
    nested.Bookmarks.push_back({1, 1, 30, 20, u"Chapter"});
    // Page 1 of the nested set becomes page 2 of the root, and level 1 becomes 1 + 3 = 4.
    root.CopyBookmarks(nested, 2, 3);
    root.MergePages(nested, report.get());
  }
  ASSERT_EQ(root.Pages.size(), 2u);
  EXPECT_EQ(root.Pages[1].Setup.PageWidth, 70);
  EXPECT_EQ(root.Pages[1].Report.get(), report.get());
  TraceDevice trace;
  PlayPageRecords(root.Pages[1], trace);
  EXPECT_THAT(trace.Calls(), testing::HasSubstr("DrawLabelText \"nested\" 0 0\n"));
  EXPECT_EQ(root.Bookmarks[0].Page, 2);
  EXPECT_EQ(root.Bookmarks[0].Level, 4);
}

}  // namespace
