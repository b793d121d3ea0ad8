// The sections of the report itself on its pages.
#include <gmock/gmock.h>

#include "Print/Pages/PageTexts.h"
#include "Print/generated_pages.h"
#include "define/Control/CZRMemoBox.h"
#include "define/Control/CZRStaticBox.h"
#include "define/Control/CZRSystemVarBox.h"
#include "support/recorded_messages.h"

namespace {

using namespace ZRDefine;
using testing_support::GeneratedPages;
using ReportPtr = platform::ComPtr<CZRReport>;

constexpr double kPixel = 1 / 96.0;  // in inches

// Content from 50 to 250 of a page of 300 pixels.
ReportPtr NewReport() {
  auto report = CZRReport::Create();
  // Sizes are in inches, as kPixel expects, so a test that writes 0.25 means 24 pixels. The
  // margins leave 300 by 200 pixels for the content.
  report->SetUnit(zrmuInch);
  report->SetDesignPaperSize(256);
  report->SetDesignPaperWidth(400 * kPixel);
  report->SetDesignPaperLength(300 * kPixel);
  report->SetDesignLeftMargin(50 * kPixel);
  report->SetDesignRightMargin(50 * kPixel);
  report->SetDesignTopMargin(50 * kPixel);
  report->SetDesignBottomMargin(50 * kPixel);
  return report;
}

// Box must be a class that fits type, or the cast throws std::bad_cast. Without padding above and
// below, the top of a text is the top of its box. SetBounds takes left, top, right and bottom, so
// the box is 100 pixels wide at the left edge.
template <class Box = CZRStaticBox>
Box& AddBox(CZRSection& section, ZRControlType type, int top, int height) {
  auto& box = dynamic_cast<Box&>(*section.Controls->Add(type));
  box.PaddingTop = box.PaddingBottom = 0;
  box.SetBounds(0, top * kPixel, 100 * kPixel, (top + height) * kPixel);
  return box;
}

// The box is 20 pixels high whatever the height of the section, so the top of the text tells where
// the section begins. The section is returned so that a caller can set one more property in the
// same statement.
template <class Section>
Section& WithText(Section* section, std::u16string_view text, int height) {
  section->Height = height * kPixel;
  AddBox(*section, zrctStaticBox, 0, 20).Text = text;
  return *section;
}

TEST(ReportSections, DivideATextThatGrowsWithThePageCount) {
  const ReportPtr report = NewReport();
  auto& header = *report->InsertReportHeader();
  header.KeepTogether = 0;
  header.CanGrow = 1;
  header.Height = 0.25;
  auto& box = dynamic_cast<CZRMemoBox&>(*header.Controls->Add(zrctMemoBox));
  box.SetBounds(0, 0, 100 * kPixel, 0.25);  // A count of two digits needs another line.
  box.SetWordWrap(1);
  box.CanGrow = 1;
  std::u16string text = u"All [#SystemVar(PageCount)#] pages hold";
  for (int line = 0; line < 70; ++line) text += u"\n~";
  box.Text = text;
  // Eleven footers that each begin a page make the page count a number of two digits. With a
  // single page for the header there would be 12, so more than 12 means that its text was divided.
  for (int page = 0; page < 11; ++page) {
    auto& footer = *report->InsertReportFooter();
    footer.Height = 0.25;
    footer.NewPage = zrnpsBefore;
  }
  const GeneratedPages pages(*report);
  EXPECT_GT(pages.Count(), 12u);
  std::ptrdiff_t lines = 0;
  for (std::size_t page = 0; page < pages.Count(); ++page) {
    // A piece counts for the marks it has, but at most for one in each 12 pixels of its visible
    // height. A line that is in a piece yet cut off on the page is thus missing from the sum.
    for (const auto& [part, rect] : pages.TextsOf(page, GeneratedPages::Extent::Visible))
      lines += std::min<std::ptrdiff_t>(std::ranges::count(part, '~'), rect.Height() / 12);
  }
  EXPECT_EQ(lines, 70);
}

// The page header of 30 ends at the margin, so it begins at 50 - 30 = 20. title takes 50 to 90 and
// a 90 to 190, which leaves too little for b with its 100. On the last page end stands at the
// bottom, at 250 - 30 = 220. Once sum does so too, it stands above end, at 220 - 10 = 210.
TEST(ReportSections, StandBetweenTheMarginsWithWhatRepeatsOnEveryPage) {
  const auto report = NewReport();
  WithText(report->InsertPageHeader(), u"page header", 30);
  auto& footer = WithText(report->InsertPageFooter(), u"page footer", 30);
  AddBox<CZRSystemVarBox>(footer, zrctSystemVarBox, 5, 20).SystemVar = zrsvPageNumber;
  AddBox<CZRSystemVarBox>(footer, zrctSystemVarBox, 10, 20).SystemVar = zrsvPageCount;
  WithText(report->InsertReportHeader(), u"title", 40).RepeatOnPage = 1;
  WithText(report->InsertReportHeader(), u"a", 100);
  WithText(report->InsertReportHeader(), u"b", 100);
  auto& sum = WithText(report->InsertReportFooter(), u"sum", 10);
  sum.RepeatOnPage = 1;
  WithText(report->InsertReportFooter(), u"end", 30).PrintAtBottom = 1;
  EXPECT_EQ(GeneratedPages(*report).Texts(),
            "page header 20, title 50, a 90, sum 190, page footer 250, 1 255, 2 260\n"
            "page header 20, title 50, b 90, sum 190, end 220, page footer 250, 2 255, 2 260\n");
  sum.PrintAtBottom = 1;
  EXPECT_EQ(GeneratedPages(*report).Texts(),
            "page header 20, title 50, a 90, sum 240, page footer 250, 1 255, 2 260\n"
            "page header 20, title 50, b 90, sum 210, end 220, page footer 250, 2 255, 2 260\n");
}

// Pages that end while the report footers are being placed have it too, until its own turn.
TEST(ReportSections, RepeatAFooterUntilItStandsInItsPlace) {
  // On the second page sum keeps 20 of the 200 pixels, so 180 of before are shown there and 70 on
  // the third page, where sum has its own place at 50 + 70 = 120. From 140 on, after would end at
  // 290, so it moves to a page without sum.
  const auto report = NewReport();
  WithText(report->InsertReportHeader(), u"a", 100);
  auto& before = WithText(report->InsertReportFooter(), u"before", 250);
  before.NewPage = zrnpsBefore;
  WithText(report->InsertReportFooter(), u"sum", 20).RepeatOnPage = 1;
  WithText(report->InsertReportFooter(), u"after", 150);
  EXPECT_EQ(GeneratedPages(*report).Texts(),
            "a 50, sum 150\nbefore 50, sum 230\nsum 120\nafter 50\n");
}

TEST(ReportSections, StandAtTheBottomAboveThoseOfTheirPageAlone) {
  const auto report = NewReport();
  WithText(report->InsertReportFooter(), u"a", 30).PrintAtBottom = 1;
  auto& next = WithText(report->InsertReportFooter(), u"b", 40);
  // b is not set to print at the bottom, but a takes it along: a stands at 250 - 40 - 30 = 180 and
  // b at 210. With b on a page of its own, a goes down to 220.
  EXPECT_EQ(GeneratedPages(*report).Texts(), "a 180, b 210\n");
  next.NewPage = zrnpsBefore;
  EXPECT_EQ(GeneratedPages(*report).Texts(), "a 220\nb 50\n");
  next.PrintAtBottom = 1;
  (*report->ReportFooters->begin())->PrintAtBottom = 0;
  EXPECT_EQ(GeneratedPages(*report).Texts(), "a 50\nb 210\n");
}

// What follows 100 pixels on a page that holds 200.
TEST(ReportSections, MoveToTheNextPageOrAreSplit) {
  // 3 pixels too many move a section that is kept together, while one that may be divided stays
  // and carries nothing over. With 5 too many the rest goes on and after stands at 55. A section
  // that no page holds is divided even if kept together: 250 leave 150 for the next page, and 500
  // fill 100, 200 and 200, so after comes on the fourth.
  constexpr struct {
    int height;
    bool keepTogether;
    ZRNewPageStyle newPage;
    const char* texts;
  } kCases[] = {
      {100, true, zrnpsNone, "before 50, it 150\nafter 50\n"},
      {103, true, zrnpsNone, "before 50\nit 50, after 153\n"},
      {103, false, zrnpsNone, "before 50, it 150\nafter 50\n"},  // too little for a split
      {105, false, zrnpsNone, "before 50, it 150\nafter 55\n"},
      {101, false, zrnpsNone, "before 50, it 150\nafter 50\n"},
      {250, true, zrnpsNone, "before 50, it 150\nafter 200\n"},  // no page holds it
      {500, true, zrnpsNone, "before 50, it 150\n\n\nafter 50\n"},
      {10, true, zrnpsBefore, "before 50\nit 50, after 60\n"},
      {10, true, zrnpsAfter, "before 50, it 150\nafter 50\n"},
  };
  for (const auto& test : kCases) {
    const auto report = NewReport();
    // On a fresh page a break before changes nothing.
    WithText(report->InsertReportHeader(), u"before", 100).NewPage = zrnpsBefore;
    auto& section = WithText(report->InsertReportHeader(), u"it", test.height);
    section.KeepTogether = test.keepTogether;
    section.NewPage = test.newPage;
    WithText(report->InsertReportFooter(), u"after", 30).NewPage = zrnpsAfter;
    EXPECT_EQ(GeneratedPages(*report).Texts(), test.texts) << test.height;
  }
}

// With this font a line is 15 pixels high, on which the expected places below rest. Three lines,
// for example, need 45 and make the box of 20 grow by 25.
CZRMemoBox& AddGrowing(CZRSection& section, int top, std::u16string_view text) {
  auto& box = AddBox<CZRMemoBox>(section, zrctMemoBox, top, 20);
  box.Font->SetName(u"AR PL UMing CN");
  box.TextFormat->TextAlign = zrtaTopLeft;
  box.SetWordWrap(1);
  box.CanGrow = 1;
  box.Text = text;
  return box;
}

TEST(ReportSections, NeedNoPageForTheRoomBelowWhatHasGrown) {
  const auto report = NewReport();
  auto& section = *report->InsertReportHeader();
  section.Height = 60 * kPixel;
  section.CanGrow = 1;
  AddGrowing(section, 0, u"1\n2\n3\n4\n5\n6\n7\n8\n9\n10\n11\n12");
  // Twelve lines need 180 pixels, 160 more than the box had, and the section would be 60 + 160 =
  // 220 high. The 40 at its end are blank, so one page of 200 is enough. The box added next is
  // pushed from 40 to 200 and needs a second one.
  EXPECT_EQ(GeneratedPages(*report).Count(), 1u);
  AddBox(section, zrctStaticBox, 40, 20).Text = u"below";
  EXPECT_EQ(GeneratedPages(*report).Count(), 2u);
}

TEST(ReportSections, GrowForTheirTextsAndMoveWhatIsBelow) {
  const auto report = NewReport();
  // The box of three lines grows by 25, so below goes from 75 to 100, next from 110 to 135, and
  // anchored moves with the bottom of the section from 90 to 115. still may not move, and nothing
  // that grows stands over the box named not under, for the text is 2 inches to the right.
  auto& section = WithText(report->InsertReportHeader(), u"beside", 60);
  section.CanGrow = 1;
  AddGrowing(section, 0, u"1\n2\n3").SetBounds(2, 0, 3, 20 * kPixel);
  AddBox(section, zrctStaticBox, 25, 20).Text = u"below";
  auto& anchored = AddBox(section, zrctStaticBox, 40, 20);
  anchored.Text = u"anchored";
  anchored.Anchor = zrasBottom;
  auto& still = AddBox(section, zrctStaticBox, 30, 20);
  still.Text = u"still";
  still.ShiftMode = zrsmNever;
  auto& notUnder = AddBox(section, zrctStaticBox, 35, 20);
  notUnder.Text = u"not under";
  notUnder.ShiftMode = zrsmWhenOverLapped;
  WithText(report->InsertReportFooter(), u"next", 20);
  EXPECT_EQ(GeneratedPages(*report).Texts(),
            "beside 50, 1|2|3 50, below 100, anchored 115, still 80, not under 85, next 135\n");
}

TEST(ReportSections, MoveBoxesUpOnlyBelowWhatShrankAndOnlyAsFarAsThereIsRoom) {
  const auto report = NewReport();
  auto& section = *report->InsertReportHeader();
  section.Height = 1;
  // address shrinks from 60 to a line of 15 and frees 45 pixels. label could go up from 120 to 75,
  // but number ends at 90 and stops it there, and value beside it goes no further. alone heeds
  // only what stands over it, which is address, and gets to 75.
  auto& address = AddGrowing(section, 0, u"address");
  address.SetBounds(2, 0, 3, 60 * kPixel);
  address.CanShrink = 1;
  AddBox(section, zrctStaticBox, 20, 20).Text = u"number";
  AddBox(section, zrctStaticBox, 70, 20).Text = u"label";
  auto& value = AddBox(section, zrctStaticBox, 70, 20);
  value.Text = u"value";
  value.Left = 2;
  auto& alone = AddBox(section, zrctStaticBox, 70, 20);
  alone.Text = u"alone";
  alone.Left = 2;
  alone.ShiftMode = zrsmWhenOverLapped;
  EXPECT_EQ(GeneratedPages(*report).Texts(),
            "address 50, number 70, label 90, value 90, alone 75\n");
}

TEST(ReportSections, KeepTheEdgeOfABoxToWhichItsTextIsAligned) {
  struct {
    ZRTextAlign align;
    std::u16string_view text;
    const char* span;  // 100 to 200 is designed, and the section begins at 0.
  } const kCases[] = {{zrtaTopLeft, u"123456", "100-142"},
                      {zrtaTopCenter, u"123456", "129-171"},
                      {zrtaTopRight, u"123456", "158-200"},
                      {zrtaTopLeft, u"12345678901234567890", "100-240"},
                      {zrtaTopCenter, u"12345678901234567890", "80-220"},
                      {zrtaTopRight, u"12345678901234567890", "60-200"},
                      {zrtaTopRight, u"1234567890123456789012345678901234", "0-238"}};
  // Six digits are 42 pixels wide, 7 each, so centred on 150 they span 129 to 171. Twenty need
  // 140, and a centred box widens on both sides, to 80 and 220. The last text needs 238 but has
  // only 200 on its left, so it begins at 0 and goes on to the right.
  for (const auto& [align, text, span] : kCases) {
    const auto report = NewReport();
    auto& section = *report->InsertReportHeader();
    section.Height = 1;
    auto& box = AddGrowing(section, 0, text);
    box.SetBounds(100 * kPixel, 0, 200 * kPixel, 20 * kPixel);
    box.PaddingLeft = box.PaddingRight = 0;
    box.CanGrow = text.size() > 10;
    box.CanShrink = !box.CanGrow;
    box.SetWordWrap(0);
    box.TextFormat->TextAlign = align;
    const platform::Rect rect = GeneratedPages(*report).TextsOf(0).at(0).rect.MovedBy(-50, 0);
    EXPECT_EQ(std::to_string(rect.left) + '-' + std::to_string(rect.right), span);
  }
}

// The text was measured while the page count was 0.
TEST(ReportSections, NarrowATextWhosePageCountNeedsAnotherLine) {
  int narrowed = 0;
  // Whether the second digit tips the text over to another line depends on the letters before it,
  // so 30 lengths are tried. The text must be narrowed at just those lengths where 12 needs more
  // height than 0.
  for (int letters = 0; letters < 30; ++letters) {
    const ReportPtr report = NewReport();
    auto& header = *report->InsertReportHeader();
    header.CanGrow = 1;
    const std::u16string before(letters, u'i');
    const auto textOf = [&](std::u16string_view count) {
      return before + u" of " + std::u16string(count) + u" pages";
    };
    auto& box = AddGrowing(header, 0, textOf(u"[#SystemVar(PageCount)#]"));
    for (int page = 0; page < 11; ++page) {
      auto& footer = *report->InsertReportFooter();
      footer.Height = 0.25;
      footer.NewPage = zrnpsBefore;
    }
    const GeneratedPages pages(*report);
    ASSERT_EQ(pages.Count(), 12u);
    const auto heightOf = [&](std::u16string_view count) {
      box.Text = textOf(count);
      return box.CalcTextHeight(100).height;
    };
    const bool isNarrowed = pages.Calls(0).find("ratio") != std::string::npos;
    EXPECT_EQ(isNarrowed, heightOf(u"12") > heightOf(u"0")) << letters;
    narrowed += isNarrowed;
  }
  // Without one length that needs narrowing, the comparisons above would hold even if nothing was
  // ever narrowed.
  EXPECT_GT(narrowed, 0);
}

// Only what holds the content of others is a frame, which the end of the page may cut.
TEST(ReportSections, DivideNoTextWithALineOrABoxOnIt) {
  for (const ZRControlType type : {zrctLine, zrctShapeBox, zrctStaticBox}) {
    SCOPED_TRACE(type);
    const auto report = NewReport();
    // This leaves 40 pixels, and signature spans 30 to 50 of the next section, so the end of the
    // page would cut it. The control added last ends right at 40, on that text, and must not make
    // the cut acceptable.
    WithText(report->InsertReportHeader(), u"before", 160);
    auto& section = WithText(report->InsertReportHeader(), u"a", 60);
    section.KeepTogether = 0;
    AddBox(section, zrctStaticBox, 30, 20).Text = u"signature";
    section.Controls->Add(type)->SetBounds(0, 30 * kPixel, 20 * kPixel, 40 * kPixel);
    EXPECT_EQ(GeneratedPages(*report).Texts(), "before 50, a 210\nsignature 50\n");
  }
}

// What follows 140 pixels on a page that holds 200.
TEST(ReportSections, AreDividedBetweenTheirBoxes) {
  const auto report = NewReport();
  // 60 pixels are left and c spans 45 to 65, so the section is cut at 45. The frame is drawn on
  // both pages: its top lies 43 above the cut, at 50 - 43 = 7 on the second. What remains of the
  // section is 70 - 45 = 25, so after stands at 75.
  WithText(report->InsertReportHeader(), u"before", 140);
  auto& section = WithText(report->InsertReportHeader(), u"a", 70);
  section.KeepTogether = 0;
  AddBox(section, zrctStaticBox, 25, 20).Text = u"b";
  AddBox(section, zrctStaticBox, 45, 20).Text = u"c";
  auto& frame = AddBox(section, zrctStaticBox, 2, 66);
  frame.Text = u"frame";
  WithText(report->InsertReportFooter(), u"after", 20);
  EXPECT_EQ(GeneratedPages(*report).Texts(),
            "before 50, a 190, b 215, frame 192\nc 50, frame 7, after 75\n");
  // When not even the first box has room, the section begins on the next page.
  (*section.Controls->begin())->SetBounds(2, 0, 3, 65 * kPixel);
  EXPECT_EQ(GeneratedPages(*report).Texts(), "before 50\na 50, b 75, c 95, frame 52, after 120\n");
}

TEST(ReportSections, DivideTheTextBesideABoxThatMovesOn) {
  const auto report = NewReport();
  auto& section = *report->InsertReportHeader();
  section.Height = 50 * kPixel;
  section.CanGrow = 1;
  std::u16string text;
  for (char16_t line = u'a'; line <= u'x'; ++line) text.append({line, u'\n'});
  AddGrowing(section, 0, text).SetBounds(0, 0, 1, 20 * kPixel);
  AddBox(section, zrctStaticBox, 20, 20).Text = u"signature";
  AddBox(section, zrctStaticBox, 40, 20).Text = u"date";
  // This box would span 190 to 210 and cross the end of the page, so the first page ends at 190 of
  // the section. 12 whole lines of 15 fit there, not the 13 that 200 would hold.
  auto& beside = AddBox(section, zrctStaticBox, 190, 20);
  beside.Text = u"beside";
  beside.Left = 2;
  beside.ShiftMode = zrsmNever;
  EXPECT_EQ(GeneratedPages(*report).Texts(),
            "a|b|c|d|e|f|g|h|i|j|k|l| 50\n"
            "m|n|o|p|q|r|s|t|u|v|w|x| 50, beside 50\n"
            "signature 50, date 70\n");
}

// 15 pixels a line, on pages of 200.
TEST(ReportSections, GoOnOnTheNextPageLineByLine) {
  const auto report = NewReport();
  WithText(report->InsertReportHeader(), u"before", 100);
  auto& section = WithText(report->InsertReportHeader(), u"title", 60);
  section.CanGrow = 1;
  section.KeepTogether = 0;
  std::u16string text;
  // The space after c tests a line that ends by wrapping: the box is 20 pixels wide, so d has a
  // line of its own though the expected text shows both together.
  for (char16_t line = u'a'; line <= u't'; ++line) text.append({line, line == u'c' ? u' ' : u'\n'});
  auto& box = AddGrowing(section, 20, text);
  // Each piece gets the padding of 5 and the border of 1 anew, so the text begins at 170 + 6 = 176
  // and on later pages at 56. 12 lines with these 6 need 186; a 13th would make 201, one more than
  // a page has.
  box.PaddingTop = 5;
  box.Border->Styles = zrbsDrawTop;
  box.SetBounds(0, 20 * kPixel, 20 * kPixel, 60 * kPixel);
  AddBox(section, zrctStaticBox, 50, 10).Text = u"below";
  WithText(report->InsertReportFooter(), u"after", 20);
  EXPECT_EQ(GeneratedPages(*report).Texts(),
            "before 50, title 150, a|b|c d| 176\n"
            "e|f|g|h|i|j|k|l|m|n|o|p| 56\n"
            "q|r|s|t| 56, below 122, after 132\n");
}

// Footers that repeat before this one stand on none of its pages, which so have more room.
TEST(ReportSections, DivideTheirTextsByTheRoomThatPagesHave) {
  const auto report = NewReport();
  // Below sum 100 pixels are left, enough for 6 lines of 15, while the later pages have 200 and
  // take 13.
  WithText(report->InsertReportFooter(), u"sum", 100).RepeatOnPage = 1;
  auto& section = *report->InsertReportFooter();
  section.Height = 20 * kPixel;
  section.CanGrow = 1;
  std::u16string text;
  for (char16_t line = u'a'; line <= u'z'; ++line) text.append({line, u'\n'});
  AddGrowing(section, 0, text).SetBounds(0, 0, 1, 20 * kPixel);
  auto& shorter = AddGrowing(section, 0, u"1\n2\n3\n4\n5\n6\n7\n8");
  shorter.SetBounds(1, 0, 2, 20 * kPixel);
  shorter.Anchor = static_cast<ZRAnchorStyles>(zrasTop | zrasBottom);
  EXPECT_EQ(GeneratedPages(*report).Texts(),
            "sum 50, a|b|c|d|e|f| 150, 1|2|3|4|5|6| 150\n"
            "g|h|i|j|k|l|m|n|o|p|q|r|s| 50, 7|8 50\n"
            "t|u|v|w|x|y|z| 50\n");

  // Handlers paint over each piece, and that is what they get as the usual content.
  shorter.CustomDraw = 1;
  shorter.CustomDrawScript = u"Sender.DrawDefault()";
  // The last piece is found twice, once drawn as usual and once by DrawDefault(), which must show
  // 7 and 8 alone and not the whole text.
  EXPECT_THAT(GeneratedPages(*report).Texts(), testing::HasSubstr(", 7|8 50, 7|8 50\n"));
}

TEST(ReportSections, LeaveARepeatedFooterItsPlaceWhenTheyAreALittleTooHigh) {
  const auto report = NewReport();
  // sum keeps 20 of the 200 pixels, so a is 3 too high, too little for a split. It stays whole and
  // sum follows it at 50 + 183 = 233, reaching 3 pixels past the margin.
  WithText(report->InsertReportHeader(), u"a", 183).KeepTogether = 0;
  WithText(report->InsertReportHeader(), u"b", 20);
  WithText(report->InsertReportFooter(), u"sum", 20).RepeatOnPage = 1;
  EXPECT_EQ(GeneratedPages(*report).Texts(), "a 50, sum 233\nb 50, sum 70\n");
}

TEST(ReportSections, HaveTheirBookmarksOnTheSheetsThatShowThem) {
  const auto report = NewReport();
  report->SetDesignPaperLength(600 * kPixel);
  // Two pages of 300 share a sheet of 600. The second section lands on the lower one, at 300 + 50
  // = 350. Its text is 2, the number of the page, while its mark has 1, the number of the sheet.
  // The colour in the format must not show in the mark.
  report->PageDivideCount = 2;
  for (const auto* text : {u"a", u"[#SystemVar(PageNumber):rgb(255,0,0)0#]", u"c"}) {
    WithText(report->InsertReportHeader(), u"", 150).BookmarkText = text;
  }
  std::ostringstream marks;
  for (const auto& mark : GeneratedPages(*report).set->Bookmarks) {
    marks << platform::ToUtf8(mark.Text) << ' ' << mark.Page << ' ' << mark.Top << ", ";
  }
  EXPECT_EQ(marks.str(), "a 1 50, 2 1 350, c 2 50, ");
}

TEST(ReportSections, TextsFlowFromBoxToBox) {
  const auto report = NewReport();
  auto& section = *report->InsertReportHeader();
  section.Height = 1;
  const auto add = [&](std::u16string_view name, std::u16string_view next) {
    auto& box = AddGrowing(section, 0, u"its own text");
    box.CanGrow = 0;
    box.Name = name;
    box.FlowTo = next;
    box.SetBounds(0, 0, 1, 32 * kPixel);
    return &box;
  };
  // The boxes are added out of order, for the text must follow FlowTo. Two lines fit in each, and
  // last takes all that is left. Middle finds middle, so case does not matter. The box that names
  // itself must not go round in a circle and keeps its own text.
  add(u"last", u"");
  auto& first = *add(u"first", u"Middle");
  first.Text = u"1\n2\n3\n4\n5\n6\n7";
  add(u"middle", u"last");
  add(u"itself", u"itself");
  EXPECT_EQ(GeneratedPages(*report).Texts(), "5|6|7 50, 1|2| 50, 3|4| 50, its own text 50\n");
  first.ShrinkFontToFit = 1;
  // With smaller letters the first two boxes hold all seven lines, and last shows nothing, not
  // even its own text.
  EXPECT_EQ(GeneratedPages(*report).Texts(), "1|2|3|4| 50, 5|6|7 50, its own text 50\n");
}

// Letters that shrink until all lines have room would leave the amount in two.
TEST(ReportSections, ShowAmountsInOneLineThoughTheyHaveRoomForSeveral) {
  for (const bool shrinks : {false, true}) {
    const auto report = NewReport();
    // The nine digits alone, at 7 pixels each, are 63 wide, more than the 60 of the box, and its
    // height has room for three lines. Breaking the amount is thus possible, and just that must
    // not happen.
    auto& box = AddGrowing(*report->InsertReportHeader(), 0, u"1,234,567.89");
    box.SetBounds(0, 0, 60 * kPixel, 50 * kPixel);
    box.ShrinkFontToFit = shrinks;
    EXPECT_EQ(GeneratedPages(*report).Calls(0).find("wrap"), std::string::npos) << shrinks;
  }
}

TEST(ReportSections, KeepTheTagsOfATextThatFlowsFromBoxToBox) {
  const auto report = NewReport();
  auto& section = *report->InsertReportHeader();
  section.Height = 1;
  constexpr std::u16string_view kNames[] = {u"first", u"second", u"third", u""};
  for (int i = 0; i < 3; ++i) {
    auto& box = AddGrowing(section, 0, u"");
    box.CanGrow = 0;
    box.Name = kNames[i];
    box.FlowTo = kNames[i + 1];
    box.SetBounds(i, 0, i + 1, 32 * kPixel);
  }
  auto& first = dynamic_cast<CZRMemoBox&>(*report->ControlByName(u"first"));
  first.TextFormat->HtmlTags = 1;  // The others need not say so again.
  const auto texts = [&] {
    const GeneratedPages pages(*report);
    std::string result;
    // The boxes begin at 50, 146 and 242. The rectangle lies well within each, so that it finds
    // the text of that box alone.
    for (int left = 50; left < 338; left += 96) {
      const platform::Rect box{left + 9, 55, left + 80, 75};
      result += platform::ToUtf8(ZRPrint::GetTextInRect(pages.set->Pages[0], box).Text) + '/';
    }
    return result;
  };
  first.Text = u"<b>1<br>2<br>3<br>4<br>5</b>";
  EXPECT_EQ(texts(), "1\n2\n/3\n4\n/5/");
  first.Text = u"<b>1<br>2<br>3<br>4<br>5<br>6<br>7<br>8<br>9</b>";
  // At full size two lines fit in a box, six in all. Nine have room only with smaller letters,
  // three to a box.
  first.ShrinkFontToFit = 1;
  EXPECT_EQ(texts(), "1\n2\n3\n/4\n5\n6\n/7\n8\n9/");
}

TEST(ReportSections, LetAUserCorrectALaterPieceOfATaggedText) {
  const auto report = NewReport();
  auto& section = *report->InsertReportHeader();
  section.Height = 1;
  section.CanGrow = 1;
  section.KeepTogether = 0;
  std::u16string text = u"<b>";
  for (char16_t line = u'a'; line <= u'z'; ++line) text.append({line}).append(u"<br>");
  AddGrowing(section, 0, text).TextFormat->HtmlTags = 1;
  const GeneratedPages pages(*report);
  ASSERT_GT(pages.Count(), 1u);
  auto& page = pages.set->Pages[1];
  // 26 lines of 15 need 390 pixels and so a second page. The piece found there must not begin with
  // a tag, and once it is replaced nothing of the old text may remain on the page.
  const auto found = ZRPrint::FindTextRecordAt(page, {60, 60});
  ASSERT_TRUE(found);
  EXPECT_NE(found->Text.front(), u'<');
  ZRPrint::ReplaceRecordText(page, found->Record, u"new");
  EXPECT_EQ(ZRPrint::GetTextInRect(page, {0, 0, 999, 999}).Text, u"new");
}

TEST(ReportSections, GrowForTheTextThatFlowsIntoTheirLastBox) {
  const auto report = NewReport();
  auto& section = *report->InsertReportHeader();
  section.Height = 40 * kPixel;
  section.CanGrow = 1;
  std::u16string text = u"[_color#=rgb(255,0,0)]";
  for (char16_t line = u'a'; line <= u'z'; ++line) text.append({line, u'\n'});
  // This box holds two lines and may not grow, so the rest goes to last, which grows with the
  // section: 13 lines make 195 of the 200 pixels of the first page, and 11 go on. The colour tag
  // must not appear among the texts.
  auto& first = AddGrowing(section, 0, text);
  first.CanGrow = 0;
  first.FlowTo = u"last";
  first.SetBounds(0, 0, 1, 32 * kPixel);
  auto& last = AddGrowing(section, 0, u"");
  last.Name = u"last";
  last.SetBounds(1, 0, 2, 32 * kPixel);
  WithText(report->InsertReportFooter(), u"after", 20);
  EXPECT_EQ(GeneratedPages(*report).Texts(),
            "a|b| 50, c|d|e|f|g|h|i|j|k|l|m|n|o| 50\n"
            "p|q|r|s|t|u|v|w|x|y|z| 50\n"
            "after 50\n");
  // In a section that can't grow, a box passes on what does not fit.
  section.CanGrow = 0;
  first.CanGrow = 1;
  last.CanGrow = 0;
  EXPECT_EQ(GeneratedPages(*report).Texts(),
            "a|b| 50, c|d|e|f|g|h|i|j|k|l|m|n|o|p|q|r|s|t|u|v|w|x|y|z| 50, after 90\n");
}

TEST(ReportSections, ShowEveryPieceOfATextInTheColourOfItsTag) {
  for (const bool flows : {false, true}) {
    const auto report = NewReport();
    auto& section = *report->InsertReportHeader();
    section.Height = 1;
    section.CanGrow = 1;
    section.KeepTogether = 0;
    std::u16string text;
    for (char16_t line = u'a'; line <= u't'; ++line) text.append({line, u'\n'});
    auto& box = AddGrowing(section, 0, text);
    if (flows) {
      auto& next = AddGrowing(section, 40, u"");
      box.CanGrow = next.CanGrow = 0;
      box.FlowTo = next.Name = u"next";
    }
    const std::string untagged = GeneratedPages(*report).Texts();
    box.Text = u"[_color#=rgb(255,0,0)]" + text;
    const GeneratedPages pages(*report);
    // The tag may change the colour but not where the text is divided. Unless it flows, 20 lines
    // need 300 pixels and so two pages.
    EXPECT_EQ(pages.Texts(), untagged);
    ASSERT_EQ(pages.Count(), flows ? 1u : 2u);
    for (std::size_t page = 0; page < pages.Count(); ++page) {
      const std::string calls = pages.Calls(page);
      // The pieces of a plain text stay plain, or their lines would be stretched.
      const char* const draw = flows ? "DrawFormatText" : "DrawTextInRect";
      // The last selection of the colour must come before the first text, and the first release
      // after the last text. A missing selection fails as well, since npos is greater than any
      // position.
      EXPECT_LT(calls.rfind("SelectTextColor #FF0000"), calls.find(draw));
      EXPECT_GT(calls.find("RestoreTextColor"), calls.rfind(draw));
    }
  }
}

TEST(ReportSections, StandWithTheColumnsOfTheDetailGrid) {
  const auto report = NewReport();  // 300 pixels wide between 50 and 350
  auto& grid = *report->InsertDetailGrid();
  // Three columns of 40 pixels centred in 300 make the grid span 140 to 260. A box aligned on one
  // side keeps its width of 100, at 140 to 240 or 160 to 260. The two columns may be named in
  // either order, but nowhere is not drawn, since its AlignColumn does not exist. Even free, which
  // names no column, moves with the centred grid.
  grid.CenterView = 1;
  grid.Border->Styles = {};
  grid.ShowColLine = grid.ShowRowLine = 0;
  for (const auto* name : {u"a", u"b", u"c"}) grid.AddColumn(name, u"", u"", 40 * kPixel);
  auto& section = WithText(report->InsertReportHeader(), u"free", 100);
  const struct {
    std::u16string_view text, column, columnEx;
    ZRAlignColumnStyle side;
  } kBoxes[] = {{u"b", u"b", u"", zracsBoth},
                {u"a to c", u"c", u"a", zracsBoth},
                {u"left", u"a", u"", zracsLeft},
                {u"right", u"", u"(GridRight)", zracsRight},
                {u"nowhere", u"none", u"a", zracsBoth}};
  for (const auto& [text, column, columnEx, side] : kBoxes) {
    auto& box = AddBox(section, zrctStaticBox, 0, 20);
    box.Text = text;
    box.PaddingLeft = box.PaddingRight = 0;
    box.AlignColumn = column;
    box.AlignColumnEx = columnEx;
    box.AlignColumnSide = side;
  }
  EXPECT_EQ(GeneratedPages(*report).Calls(0),
            "SelectFont \"宋体\" 10.5\n"
            "DrawTextInRect \"free\" 142 50 239 70 align 33\n"
            "DrawTextInRect \"b\" 180 50 220 70 align 33\n"
            "DrawTextInRect \"a to c\" 140 50 260 70 align 33\n"
            "DrawTextInRect \"left\" 140 50 240 70 align 33\n"
            "DrawTextInRect \"right\" 160 50 260 70 align 33\n"
            "DeselectFont\n");
}

// Three columns of 140 pixels stand on pages of 300.
TEST(ReportSections, ShowEachSumOnceBelowItsColumn) {
  constexpr struct {
    ZRColumnPrintAdaptMethod method;
    bool repeats;
    int heightAbove;
    const char* sums;  // Each has its left and its top.
  } kCases[] = {
      {zrcpamWrap, true, 10, "free 50 60, a 50 70, b 190 70, c 50 90\n"},
      {zrcpamToNewPage, true, 10, "free 50 60, a 50 70, b 190 70\nfree 50 60, c 50 70\n"},
      {zrcpamToNewPage, false, 10, "a 50 70, b 190 70\nfree 50 60, c 50 70\n"},
      {zrcpamToNewPageEx, true, 175, "\n\nfree 50 50, a 50 60, b 190 60\nfree 50 50, c 50 60\n"},
      {zrcpamToNewPage, false, 175, "\na 50 60, b 190 60\n\nfree 50 50, c 50 60\n"},
  };
  // Two columns fit on a page, and the sum of the third must go where that column goes. Without
  // PrintAdaptRepeat, free appears once, with the last columns. 175 pixels above leave 25, too
  // little for the footer of 30: zrcpamToNewPage then prints the sums of a and b before the page
  // of c, while zrcpamToNewPageEx prints all columns first.
  for (const auto& test : kCases) {
    const auto report = NewReport();
    auto& grid = *report->InsertDetailGrid();
    grid.PrintAdaptMethod = test.method;
    grid.PrintAdaptRepeat = test.repeats;
    grid.PrintAdaptTryToOnePage = 0;
    grid.Border->Styles = {};
    grid.ShowColLine = grid.ShowRowLine = 0;
    // Wrapped columns have two rows of titles, so each row gets half: 5 and 5 make the 10 of the
    // table.
    grid.ColumnTitle->Height = test.heightAbove / (test.method == zrcpamWrap ? 2 : 1) * kPixel;
    auto& footer = WithText(report->InsertReportFooter(), u"free", 30);
    for (const auto* const name : {u"a", u"b", u"c"}) {
      grid.AddColumn(name, u"", u"", 140 * kPixel);
      auto& sum = AddBox(footer, zrctStaticBox, 10, 20);
      sum.Text = sum.AlignColumn = name;
      sum.PaddingLeft = 0;
    }
    (*footer.Controls->begin())->PaddingLeft = 0;
    const GeneratedPages pages(*report);
    std::ostringstream sums;
    for (std::size_t page = 0; page < pages.Count(); ++page) {
      const char* separator = "";
      for (const auto& [text, rect] : pages.TextsOf(page)) {
        if (rect.left < 0) continue;
        sums << std::exchange(separator, ", ") << text << ' ' << rect.left << ' ' << rect.top;
      }
      sums << '\n';
    }
    EXPECT_EQ(sums.str(), test.sums) << &test - kCases;
  }
}

// Four columns of 140 pixels stand on pages of 300, and short passes over them share a page.
TEST(ReportSections, ShowTheTextsOfAllColumnsWhicheverPassPrintsThem) {
  const auto report = NewReport();
  auto& grid = *report->InsertDetailGrid();
  grid.PrintAdaptMethod = zrcpamToNewPage;
  grid.PrintAdaptRepeat = 0;
  grid.ColumnTitle->Visible = 0;
  for (const auto* const name : {u"a", u"b", u"c", u"d"}) grid.AddColumn(name, u"", u"", 1.4);
  const auto align = [](CZRSection& section, const char16_t* first, const char16_t* last) {
    auto& box = AddBox(section, zrctStaticBox, 0, 20);
    box.Text = std::u16string(first) + u" to " + last;
    box.AlignColumn = first;
    box.AlignColumnEx = last;
  };
  auto& footer = *report->InsertReportFooter();
  footer.Height = 20 * kPixel;
  align(footer, u"a", u"c");
  align(footer, u"d", u"d");
  // The passes print a and b, then c and d. The first text spans both and shows in each, d to d
  // just in the second, which goes on below the first at 50 + 20 = 70.
  EXPECT_EQ(GeneratedPages(*report).Texts(), "a to c 50, a to c 70, d to d 70\n");
  auto& header = *report->InsertPageHeader();
  header.Height = 20 * kPixel;
  align(header, u"d", u"d");
  // The header has a text for d alone, so the second pass no longer shares the first page. It gets
  // one whose header shows that text, at 50 - 20 = 30.
  EXPECT_EQ(GeneratedPages(*report).Texts(), "a to c 50\nd to d 30, a to c 50, d to d 50\n");
}

// A box may be a pixel wider than the page by rounding, and docking makes up for any width.
TEST(ReportSections, AreNotAsWideAsTheGridWhenTheirControlsFitThePage) {
  for (const bool isDocked : {false, true}) {
    const auto report = NewReport();
    auto& grid = *report->InsertDetailGrid();
    grid.PrintAdaptMethod = zrcpamToNewPage;
    grid.PrintAdaptTryToOnePage = 0;
    grid.ColumnTitle->Visible = 0;
    grid.AddColumn(u"a", u"", u"", 2);
    grid.AddColumn(u"b", u"", u"", 2);
    auto& box = AddBox(*report->InsertReportFooter(), zrctStaticBox, 0, 20);
    box.Text = u"whole";
    box.PaddingLeft = box.PaddingRight = 0;
    // 301 pixels are one more than the page has; 500 are far more, but docking fits the box to the
    // 300. Either way the box begins at the margin on both pages instead of being spread over
    // them.
    box.Width = (isDocked ? 500 : 301) * kPixel;
    box.Dock = isDocked ? zrdsFill : zrdsNone;
    const GeneratedPages pages(*report);
    ASSERT_EQ(pages.Count(), 2u);
    for (std::size_t page = 0; page < 2; ++page) {
      const auto texts = pages.TextsOf(page, GeneratedPages::Extent::Visible);
      ASSERT_EQ(texts.size(), 1u);
      EXPECT_EQ(texts[0].rect.left, 50);
      EXPECT_EQ(texts[0].rect.right, isDocked ? 350 : 351);
    }
  }
}

TEST(ReportSections, PrintTheirFormOrTheirContentAlone) {
  const auto report = NewReport();
  auto& section = WithText(report->InsertReportHeader(), u"content", 40);
  section.BackColor = 0xFF;
  auto& form = AddBox(section, zrctStaticBox, 20, 20);
  form.Text = u"form";
  form.PrintType = zrptForm;
  (*section.Controls->begin())->PrintType = zrptContent;
  for (const auto style : {zrpgsOnlyForm, zrpgsOnlyContent}) {
    // The engine is called directly, since the style has to be passed. The background of the
    // section counts as form, so FillRect goes with the form and not with the content.
    auto& engine = ZRPrint::CPrintEngine::Of(*report);
    ASSERT_TRUE(engine.GenerateRecordedPages(style));
    testing_support::TraceDevice device;
    ZRPrint::PlayPageRecords(engine.GetResultPages()->Pages.at(0), device);
    const std::string calls = device.Calls();
    const auto shows = [&](const char* text) { return calls.find(text) != calls.npos; };
    EXPECT_EQ(shows("content"), style == zrpgsOnlyContent);
    EXPECT_EQ(shows("form"), style == zrpgsOnlyForm);
    EXPECT_EQ(shows("FillRect"), style == zrpgsOnlyForm);
  }
}

TEST(ReportSections, FailWhenNothingButRepeatedOnesFitsAPage) {
  RecordedMessages messages;
  const auto report = NewReport();
  auto& header = WithText(report->InsertReportHeader(), u"title", 150);
  header.RepeatOnPage = 1;
  WithText(report->InsertReportHeader(), u"text", 30);
  // 150 for title and 30 for text fit in 200, so the failure below has to come from sum. With its
  // 50 the repeated sections fill the page and leave no room for text, on this page or a later
  // one.
  ASSERT_TRUE(GeneratedPages(*report).done);
  WithText(report->InsertReportFooter(), u"sum", 50).RepeatOnPage = 1;
  const auto definition = report->SaveToStr();

  const GeneratedPages pages(*report);
  EXPECT_FALSE(pages.done);
  EXPECT_FALSE(pages.set);
  ASSERT_EQ(messages.texts.size(), 2u);
  EXPECT_TRUE(messages.texts[0].starts_with(u"打印页面尺寸太小"));
  EXPECT_TRUE(messages.texts[1].starts_with(u"没有成功生成打印页面"));
  EXPECT_EQ(report->SaveToStr(), definition);
  EXPECT_EQ(report->DisplayMode(), zrrdmIdle);

  // 0.5 inch is 48 pixels. With 50 for sum, 102 are left for text, and the same report succeeds
  // after its failure.
  header.Height = 0.5;
  EXPECT_TRUE(GeneratedPages(*report).done);
}

}  // namespace
