// What a cross tab shows on pages only.
#include <gmock/gmock.h>

#include "Print/generated_pages.h"
#include "support/cross_tab_fixture.h"

namespace ZRDefine {
namespace {

Lines BookmarksOf(CZRReport& report) {
  // The generated data is held in a local while the pages are made from it.
  const auto data = report.GenerateData();
  Lines marks;
  for (const auto& mark : testing_support::GeneratedPages(report).set->Bookmarks) {
    marks.push_back(ToUtf8(mark.Text));
  }
  return marks;
}

TEST_F(CrossTab, BookmarksSayWhatTheirSectionSays) {
  // Note has to be a number here, because a bookmark multiplies it with the amount.
  source.FieldByName(u"Note")->SetFieldType(zrftInteger);
  cross.VCrossFields = u"City;Note";
  Column(u"c", u"[#When#]", u"Amount");
  auto& header = *Group(u"City").Header;
  header.Visible = 1;
  header.BookmarkText = u"[#City#]: [#Max(Amount)#] [#Count()#] [#Sum(Amount*Note)#]";
  report->InsertReportFooter()->BookmarkText = u"[#AvgA(Amount)#]";
  grid.ColumnContent->BookmarkText = u"[#Note#] [#Max(Amount)#]";
  // For A the products give 7 + 5 + 9 + 4 * 3 = 33. Max in a row's bookmark is that of the city,
  // hence 9 also for note 3. The null of B is counted as a record but not in AvgA: 25 / 4 = 6.25.
  Load(u"A,x,7,1;A,x,5,1;A,y,9,1;A,x,4,3;B,y,-,1");
  EXPECT_THAT(BookmarksOf(*report),
              testing::ElementsAre("A: 9 4 33", "1 9", "3 9", "B: 0 1 0", "1 9", "6.25"));
}

TEST_F(CrossTab, BookmarksShowSumsWhereTheirSectionShowsShares) {
  Column(u"c", u"[#When#]", u"Amount");
  Column(u"t", u"", u"Amount");
  cross.TotalCols = 1;
  // The cells show percentages, but the bookmark's Sum still has to be 7 + 9 = 16.
  cross.HPercentColumns = u"c";
  cross.TotalHPercentColumns = u"t";
  auto& header = *Group(u"City").Header;
  header.Visible = 1;
  header.BookmarkText = u"[#City#]: [#Sum(Amount)#]";
  Load(u"A,x,7;A,y,9;B,y,3");
  EXPECT_THAT(BookmarksOf(*report), testing::ElementsAre("A: 16", "B: 3"));
}

}  // namespace
}  // namespace ZRDefine
