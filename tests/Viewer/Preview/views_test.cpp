// Where the pages lie, how the user moves among them, and what the windows show.
#include "Viewer/Preview/preview.h"
#include "Viewer/UiPainting.h"

namespace testing_support {
namespace {

using testing::ElementsAre;

TEST_F(Preview, ContinuousPagesStandBelowOneAnother) {
  GivePages({{600, 800}});
  OpenBare({1000 + SM_CXVSCROLL, 700});
  // The rectangle is 8 pixels larger than the page each way, so 600 by 800 becomes 608 by 808.
  // Centred in the 1000 pixels beside the scroll bar, it begins at (1000 - 608) / 2 = 196.
  EXPECT_EQ(PageRect(1), (Rect{196, 8, 804, 816}));
  EXPECT_EQ(View().GetScrollMax(Axis::Vertical), 824 - 676 + 1);
  EXPECT_EQ(View().GetScrollMax(Axis::Horizontal), 0);

  viewer->Stop();
  GivePages({{600, 800}, {400, 101}, {0, 0}, {600, 300}});
  viewer->Start();
  viewer->SetZoomPercent(50);
  // The stack now ends at 673 and needs no vertical bar, whose width goes to the view. With a bar
  // of 16 pixels, the widest page begins at (1016 - 308) / 2 = 354. The height of 101 halves to
  // 50.5 and is rounded up, which gives 51 + 8 = 59.
  EXPECT_EQ(PageRect(2), (Rect{354, 424, 562, 483})) << "all share the left edge of the widest";
  // Each page above adds its scaled height and 16 pixels, 8 for its rectangle and 8 for the gap.
  // The heights are 400, 51 and 0, so even an empty page takes its 16.
  EXPECT_EQ(PageRect(4).top, 8 + 3 * 16 + 451);
  EXPECT_EQ(View().State().PageAtPoint({400, 440}), 2);
  // This point is within the width of the first page but right of the second one's edge at 562, so
  // it belongs to no page.
  EXPECT_EQ(View().State().PageAtPoint({600, 440}), 0);
}

TEST_F(Preview, AGridKeepsTheProportionsOfItsPages) {
  GivePages({{600, 800}, {300, 400}, {600, 800}, {600, 800}, {600, 800}, {600, 800}, {600, 800}});
  viewer->SetViewMode(zrpvmMultiPage);
  OpenBare({916 + SM_CXVSCROLL, 1016});
  // Three columns share 916 - 16 pixels, so a page of 600 by 800 becomes 300 by 400. Two such rows
  // are centred in the height, from (1016 - 800) / 2 = 108. The smaller page keeps the same scale
  // and stands at the top left of its cell.
  EXPECT_EQ(PageRect(2), (Rect{308, 108, 458, 308})) << "the width decides";
  EXPECT_EQ(PageRect(6), (Rect{608, 508, 908, 908}));
  Frame().SetRect({0, 0, 916 + SM_CXVSCROLL, 416});
  // Two rows share 416 - 16 pixels, so a large page is 200 high and 150 wide. Three columns take
  // 450 and begin at (916 - 450) / 2 = 233, which puts the third at 533.
  EXPECT_EQ(PageRect(6), (Rect{533, 208, 683, 408})) << "the height decides";

  // In a grid the scroll position counts rows. Seven pages make three rows, of which two are in
  // sight, so 1 is as far as it goes.
  Turn(-1);
  EXPECT_EQ(ScrollPos(), 1);
  EXPECT_EQ(viewer->CurPageNo(), 4) << "the first page is out of sight";
  // Down adds a row of three pages, 4 to 7. Left and Up then lead over 6 to 3, which lies in the
  // first row and scrolls the grid back.
  Press(VK_DOWN);
  EXPECT_EQ(viewer->CurPageNo(), 7);
  Press(VK_LEFT), Press(VK_UP);
  EXPECT_EQ(viewer->CurPageNo(), 3);
  EXPECT_EQ(ScrollPos(), 0);
}

TEST_F(Preview, TheWheelPassesNoPageOver) {
  GivePages(std::vector<Size>(40, {200, 300}));
  OpenBare({600, 600});
  viewer->SetViewMode(zrpvmMultiPage);
  // A notch moves by the two rows in sight, six pages, so the page after the last visible one
  // comes first: 1, 7, 13.
  for (const int page : {7, 13}) {
    Turn(-1);
    EXPECT_EQ(viewer->CurPageNo(), page);
  }
}

TEST_F(Preview, NoSizeOfPageOrWindowBreaksALayout) {
  // The sizes cover empty, tiny, negative and largest possible pages, the last of which would
  // overflow a careless sum or product.
  for (const Size page : {Size{0, 0}, Size{1, 1}, Size{-5, 700}, Size{INT32_MAX, INT32_MAX}}) {
    viewer->Site.CreateControlWindow(nullptr, 300, 200, nullptr);
    GivePages(std::vector(40, page));
    viewer->SetReport(report.get());
    viewer->SetShowBookmark(1);
    viewer->Start();
    for (const auto mode : {zrpvmSinglePage, zrpvmMultiPage, zrpvmContinuousPage}) {
      viewer->SetViewMode(mode);
      for (const Size window : {Size{0, 0}, Size{70, 75}, Size{300, 200}}) {
        Frame().SetRect({0, 0, window.width, window.height});
        viewer->ZoomToWidth(), viewer->LastPage(), viewer->SetZoomPercent(800);
        ViewWindow().Click({30, 30});
        // The click may have made another page current, so this must come after it for the
        // expectation below to hold.
        viewer->FirstPage();
        Frame().Look();
        EXPECT_EQ(viewer->CurPageNo(), 1);
      }
    }
    // The next size creates the control window again, so this one has to go first.
    viewer->Window().Destroy();
  }
}

TEST_F(Preview, ScrollingMakesThePageInTheMiddleCurrent) {
  OpenBare({500, 400});
  Turn(-1);
  // Page 1 ends at 316. After one notch the middle of the view is at 72 + 200 = 272, still on that
  // page; after two it is at 344, on page 2, and only then do events follow.
  EXPECT_EQ(ScrollPos(), 72);
  EXPECT_EQ(events->Take(), "");
  Turn(-1);
  EXPECT_EQ(events->Take(), "CurPageChange(2) StatusChange");
  // The fixture's 56 rows, eight to a page, make seven pages.
  Press(VK_END, zrssCtrl);
  EXPECT_EQ(viewer->CurPageNo(), 7);

  const int before = ScrollPos();
  Drag(ViewWindow(), {{250, 200}, {250, 230}, {250, 250}});
  EXPECT_EQ(ScrollPos(), before - 50) << "the paper follows the hand";
}

TEST_F(Preview, ThePageThatWasAskedForStaysCurrentAndInSight) {
  WriteRows(900);
  OpenBare({500, 400});
  // Pages this small stand several to a view, so the page asked for need not be the one in the
  // middle. The scrolling it causes must not report a second change.
  viewer->SetZoomPercent(20);
  for (const int page : {50, 100, 7}) {
    events->Take();
    viewer->SetCurPageNo(page);
    EXPECT_EQ(events->Take(), "CurPageChange(" + std::to_string(page) + ") StatusChange");
    EXPECT_EQ(viewer->CurPageNo(), page) << "though another one is in the middle";
  }
  // Page 50 has enough pages below it to reach the top even at 10 percent, where a later one could
  // be held back by the end of the scroll range.
  viewer->SetCurPageNo(50);
  for (const int zoom : {400, 100, 10}) {
    viewer->SetZoomPercent(zoom);
    EXPECT_EQ(PageRect(50).top, 8) << zoom;
  }
  for (const auto mode : {zrpvmMultiPage, zrpvmSinglePage, zrpvmContinuousPage}) {
    viewer->SetViewMode(mode);
    EXPECT_EQ(viewer->CurPageNo(), 50);
    // The intersection equals the page's rectangle only if the whole page is in sight.
    EXPECT_EQ(PageRect(50).IntersectedWith(View().ClientRect()), PageRect(50)) << mode;
  }
}

TEST_F(Preview, ZoomGoesInStepsAndFitsThePage) {
  // Less 24 pixels each way, this leaves 768 by 300: exactly the height of a page at 100 percent,
  // and twice its width.
  OpenBare({792, 324});
  const auto after = [&](int zoom, auto step) {
    viewer->SetZoomPercent(zoom);
    step();
    return viewer->ZoomPercent();
  };
  const auto in = [&] { Frame().handler.OnChar('='); };
  const auto out = [&] { Turn(-3, zrssCtrl); };
  // The braces evaluate from left to right, and each call sets its own zoom first. From 95 the
  // step stops at 100, from 100 it goes to 150, and from 780 it is held at 800.
  EXPECT_THAT((std::array{after(95, in), after(100, in), after(780, in)}),
              ElementsAre(100, 150, 800));
  EXPECT_THAT((std::array{after(120, out), after(100, out), after(15, out)}),
              ElementsAre(100, 90, 10));
  EXPECT_EQ(after(50, [&] { viewer->ZoomToFit(); }), 100);
  EXPECT_EQ(after(50, [&] { viewer->ZoomToHeight(); }), 100);
  // The vertical bar takes its share of the width first. One percent less than the quotient keeps
  // rounding from calling up a horizontal bar, as the next line checks.
  EXPECT_EQ(after(50, [&] { viewer->ZoomToWidth(); }), (768 - SM_CXVSCROLL) * 100 / 384 - 1);
  EXPECT_EQ(View().GetScrollMax(Axis::Horizontal), 0);
}

TEST_F(Preview, ADoubleClickGoesToTheGridAndBack) {
  viewer->SetViewMode(zrpvmSinglePage);
  OpenBare({500, 400});
  DoubleClick(ViewWindow(), {250, 200});
  EXPECT_EQ(viewer->ViewMode(), zrpvmMultiPage);
  // The grid of three by two shows pages 1 to 6, so page 5 can be clicked without scrolling.
  DoubleClick(ViewWindow(), At(5, 100, 100));
  EXPECT_EQ(viewer->ViewMode(), zrpvmSinglePage);
  EXPECT_EQ(viewer->CurPageNo(), 5);
  Press(VK_NEXT, zrssCtrl);
  EXPECT_EQ(viewer->CurPageNo(), 6);

  viewer->SetOptionValue(zrpvoDblClickSwitchViewMode, 0);
  DoubleClick(ViewWindow(), {250, 200});
  EXPECT_EQ(viewer->ViewMode(), zrpvmSinglePage);
}

TEST_F(Preview, TheHostHearsOfTheMouseInPixelsOfTheFrame) {
  Open();
  EXPECT_EQ(ViewWindow().rect, (Rect{26, 54, 798, 598}));
  // The view begins at 26, 54 in the frame, so a click at 400, 400 is reported as 426, 454.
  ViewWindow().Click({400, 400}, zrssShift);
  EXPECT_EQ(events->Take(),
            "MouseDown(1,1,426,454) Click PageClick CurPageChange(2) StatusChange "
            "MouseUp(1,1,426,454)");
  ViewWindow().handler.OnMouseMove({{5, 5}});
  ViewWindow().handler.OnMouseDblClk({{5, 5}, zrmbMiddle});
  EXPECT_EQ(events->Take(), "MouseMove(64,31,59) MouseDown(4,64,31,59)");
  // The second ruler begins at 2, 54, hence 5, 57. The second press of a double click is reported
  // as MouseDown and DblClick, without another Click.
  DoubleClick(Child<CPrntRulerBaseWnd>(1), {3, 3});
  EXPECT_EQ(events->Take(),
            "MouseDown(1,0,5,57) Click RulerClick(0) MouseUp(1,0,5,57) "
            "MouseDown(1,64,5,57) DblClick RulerDblClick(0) MouseUp(1,0,5,57)");
  Press(VK_ESCAPE);
  EXPECT_EQ(events->Take(), "CloseButtonClick KeyDown(0,27)");
}

// --- what is painted -----------------------------------------------------------------------------

TEST_F(Preview, ShowsThePixelsOfAnExportedPictureOnEveryScreen) {
  platform::Bitmap scan(900, 700);
  for (int y = 0; y < scan.Height(); ++y) {
    // Neighbouring pixels differ in both directions, so a shift by a single pixel shows. The sums
    // stay below 256 in their bytes (192 + 59 and 192 + 49), so nothing carries over into the next
    // colour.
    for (int x = 0; x < scan.Width(); ++x) scan.Row(y)[x] = 0xFFC0C0C0 + x % 60 + (y % 50 << 8);
  }
  std::ofstream(folder.path / "scan.png") << EncodeImage(scan, platform::ImageFormat::Png);
  report->LoadBackImageFromFile(PathOf("scan.png"));
  report->BackImagePreview = report->BackImagePrint = 1;
  report->Printer->SetDesignPaperLength(301 / 96.0);  // which is no whole number of pixels at 1.5
  WriteRows(8);
  viewer->ShowMarginCorner = 0;
  OpenBare({451, 350});

  for (const double ratio : {1.0, 1.5, 2.0}) {
    auto& option = dynamic_cast<ZRDefine::CZRE2IMGOption&>(*report->PrepareExport(zretIMG));
    option.FileName = PathOf("page.png");
    option.ImageType = zreitPNG;
    option.DPI = static_cast<int>(96 * ratio);
    option.DrawPageBox = 0;
    ASSERT_TRUE(report->Export(false));
    std::ifstream file(folder.path / "page.png");
    const auto exported = platform::DecodeImage((std::stringstream() << file.rdbuf()).str());

    // The bitmap holds the whole view at the largest ratio: 451 by 350 becomes 902 by 700.
    platform::Bitmap screen(1000, 800);
    platform::DeviceContext context(screen);
    context.SetTransform(platform::Transform::Scale(ratio, ratio));
    ViewWindow().handler.OnPaint(context, View().ClientRect());
    // The paper is turned into device pixels by the transform used for painting, so its corner can
    // be laid on that of the exported picture. The outermost three pixels are left out of the
    // comparison.
    const Rect paper = context.GetTransform().Of(View().State().GetPaperRect(1));
    constexpr int kBorder = 3;
    EXPECT_EQ(CountDifferences(screen, paper, exported, kBorder), 0) << ratio;
  }
}

TEST_F(Preview, RepaintsAllThatAnActionChanges) {
  viewer->ShowBookmark = 1;
  viewer->EditMode = zrpemDblClickToEdit;
  Open({700, 500});
  BitmapWindow& navigation = Child<CPrntNavWnd>();
  // Each action goes on from the state the one before it left, so their order matters. One drag,
  // for instance, is spread over three of them: it begins without a release, moves on and then
  // ends.
  const std::function<void()> actions[] = {
      [&] {
        navigation.Click({100, 15});
      },
      [&] { Turn(-3); },
      [&] { viewer->NextPage(); },
      [&] { ViewWindow().Click(At(4, 9, 9)); },
      [&] { viewer->ZoomIn(); },
      [&] { Press(VK_RIGHT); },
      [&] { viewer->ZoomOut(), viewer->OnCommand(kMouseSelectButton); },
      [&] {
        Drag(ViewWindow(), {At(4, 40, 60), At(4, 190, 130)}, false);
      },
      [&] {
        ViewWindow().handler.OnMouseMove({At(4, 150, 90), zrmbLeft, zrssLeft});
      },
      [&] { ViewWindow().handler.OnMouseUp({At(4, 150, 90)}); },
      [&] { viewer->PriorPage(); },
      [&] { viewer->NextPage(); },
      [&] { viewer->OnCommand(kMouseDragButton); },
      [&] { DoubleClick(ViewWindow(), At(4, 40, 60)), Family().editBox->Type(u"new", true); },
      [&] { viewer->SetShowMarginCorner(0); },
      [&] { viewer->SetViewMode(zrpvmSinglePage); },
      [&] { viewer->LastPage(); },
      [&] { viewer->SetViewMode(zrpvmMultiPage); },
      [&] { Press(VK_UP); },
      [&] { viewer->SetColPages(2); },
      [&] {
        Drag(Child<CzrSplitterWindow>(), {{1, 9}, {60, 9}});
      },
      [&] { viewer->Stop(); },
  };
  // A lambda can't call itself by name, so it is held in a std::function that it captures by
  // reference.
  const std::function<void(BitmapWindow&)> invalidate = [&](BitmapWindow& window) {
    window.Invalidate();
    for (BitmapWindow* child : window.children) invalidate(*child);
  };
  platform::Bitmap before = Frame().Look();
  for (const auto& action : actions) {
    action();
    // This picture relies on what the action itself invalidated. It must differ from the one
    // before, or the action would prove nothing, and must equal the one taken after every window
    // is invalidated.
    const platform::Bitmap seen = Frame().Look();
    invalidate(Frame());
    EXPECT_NE(CountDifferences(seen, Frame().rect, before), 0) << "action " << &action - actions;
    before = Frame().Look();
    EXPECT_EQ(CountDifferences(seen, Frame().rect, before), 0) << "action " << &action - actions;
  }
}

TEST_F(Preview, TheRulersShowTheCurrentPageWithItsMargins) {
  report->MirrorMargins = 1;
  report->Printer->SetDesignLeftMargin(1);
  Open();
  // Each stretch of one colour along the edge of the band, by where it ends.
  const auto stretches = [&] {
    const platform::Bitmap ruler = Child<CPrntRulerBaseWnd>().Look();
    std::vector<int> ends;
    for (int x = 1; x < ruler.Width(); ++x) {
      // Subtracting 24 and the left edge of the paper makes 0 the paper's edge. Page 1 serves for
      // page 2 as well, since both are equally wide and share that edge.
      if (ruler.Row(17)[x] != ruler.Row(17)[x - 1]) ends.push_back(x - 24 - At(1, 0, 0).x);
    }
    return ends;
  };
  // The left margin of one inch ends at 96, and the right one of 30 begins at 384 - 30 = 354.
  EXPECT_THAT(stretches(), ElementsAre(0, 96, 354, 384));
  viewer->NextPage(), viewer->SetZoomPercent(50);
  // On page 2 the margins change sides, and all is halved: 30 / 2 = 15, (384 - 96) / 2 = 144 and
  // 384 / 2 = 192.
  EXPECT_THAT(stretches(), ElementsAre(0, 15, 144, 192));
  viewer->Stop();
  EXPECT_THAT(stretches(), ElementsAre());
}

// --- the windows around the view -----------------------------------------------------------------

TEST_F(Preview, TheListLeadsToPagesOrBookmarks) {
  viewer->ShowBookmark = 1;
  OpenBare({1000, 200});
  StatedListBox& list = *Family().listBox;
  EXPECT_EQ(list.count, 7);
  EXPECT_EQ(list.textOf(3), u"第 4 页");
  list.handler(3);
  EXPECT_EQ(viewer->CurPageNo(), 4);
  // The list puts the page right at the top of the view, without the 8 pixels that SetCurPageNo
  // leaves above it.
  EXPECT_EQ(PageRect(4).top, 0);

  viewer->Stop();
  // The second bookmark is one level deep, which indents its text by two spaces, and points to
  // page 2 at 500 pixels from the top, with a height of 40.
  GivePages({{400, 900}, {400, 900}}).Bookmarks = {{0, 1, 0, 20, u"All"}, {1, 2, 500, 40, u"Rome"}};
  viewer->Start();
  EXPECT_EQ(list.count, 2);
  EXPECT_EQ(list.textOf(1), u"  Rome");
  list.handler(1);
  EXPECT_EQ(PageRect(2).top, -500);
  viewer->SetViewMode(zrpvmSinglePage);
  list.handler(1);
  // In this mode the middle of the bookmark, 500 + 40 / 2 = 520, comes to the middle of the view,
  // give or take 8 pixels.
  EXPECT_NEAR(At(2, 0, 520).y, View().ClientRect().bottom / 2, 8);
}

TEST_F(Preview, ThumbnailsAndTheMainViewFollowEachOther) {
  GivePages(std::vector(30, Size{794, 1123}));
  viewer->ShowBookmark = 1;
  OpenBare({1000, 630});
  BitmapWindow& navigation = Child<CPrntNavWnd>();
  navigation.Click({150, 15});
  BitmapWindow& window = *navigation.children.at(0);
  auto& thumbnails = dynamic_cast<CPrntThumbViewWnd&>(window.handler);
  // Two columns of five rows are in sight, which is why Down leads from page 4 to 6 below.
  EXPECT_EQ(thumbnails.State().GetVisiblePageRange().last, 2 * 5);

  const Rect fourth = thumbnails.State().GetPaperRect(4);
  window.Click({fourth.left + 9, fourth.top + 9});
  EXPECT_EQ(events->Take(), "CurPageChange(4) StatusChange");
  Press(VK_DOWN);
  EXPECT_EQ(viewer->CurPageNo(), 6);
  window.Click({fourth.left + 9, fourth.top + 9}, 0, zrmbRight);
  EXPECT_EQ(viewer->CurPageNo(), 4) << "the menu that opens speaks of this page";
  viewer->LastPage();
  EXPECT_TRUE(thumbnails.State().GetVisiblePageRange().Contains(30));

  viewer->DoToolbarCommand(zrtctBookmark);
  const int before = ScrollPos();
  Press(VK_UP);
  EXPECT_EQ(ScrollPos(), before - 24) << "keys go to the main view again";
}

TEST_F(Preview, TheSplitterBeginsAtAFifthAndStaysWhereItIsPut) {
  viewer->ShowBookmark = 1;
  OpenBare({40, 300});
  Frame().SetRect({0, 0, 2000, 300});
  // A fifth of 2000 would be 400, but the width stops at 300. The first width of 40 has not fixed
  // it either.
  EXPECT_EQ(Child<CPrntNavWnd>().rect.right, 300);
  BitmapWindow& bar = Child<CzrSplitterWindow>();
  Drag(bar, {{1, 9}, {-99, 9}}, false);
  EXPECT_EQ(Child<CPrntNavWnd>().rect.right, 300) << "only the bar has moved";
  // The bar has moved along with the mouse, so the same spot is 1, 9 within it again. The release
  // applies the 100 pixels, 300 to 200, and this width then outlasts a resize whose fifth would be
  // 120.
  bar.handler.OnMouseUp({{1, 9}});
  Frame().SetRect({0, 0, 600, 300});
  EXPECT_EQ(Child<CPrntNavWnd>().rect.right, 200);
  EXPECT_EQ(ViewWindow().rect, (Rect{206, 2, 600, 298}));
}

TEST_F(Preview, ThePickerSetsTheGrid) {
  Open();
  const auto pick = [&](const std::vector<Point>& way) {
    viewer->OnCommand(kMultiPageButton);
    Drag(Child<CPrntMultiPageSettingWnd>(), way);
    EXPECT_FALSE(Child<CPrntMultiPageSettingWnd>().Exists());
    return std::array<int, 3>{viewer->ViewMode(), viewer->ColPages(), viewer->RowPages()};
  };
  // Releasing outside the picker changes nothing. A single cell chooses the single page and keeps
  // the 3 by 2 of the grid, while two cells set both the mode and the grid.
  EXPECT_THAT(pick({{9, 9}, {-5, 9}}), ElementsAre(zrpvmContinuousPage, 3, 2));
  EXPECT_THAT(pick({{9, 9}}), ElementsAre(zrpvmSinglePage, 3, 2));
  EXPECT_THAT(pick({{40, 9}}), ElementsAre(zrpvmMultiPage, 2, 1));
  // Many moves far outside, after a press within the picker, show that the grid ends at 20 by 16.
  std::vector<Point> far(30, {2000, 2000});
  far.front() = {90, 60};
  EXPECT_THAT(pick(far), ElementsAre(zrpvmMultiPage, 20, 16));
}

// --- selecting -----------------------------------------------------------------------------------

TEST_F(Preview, SelectedTextsAreCopiedAsLines) {
  Open();
  viewer->OnCommand(kMouseSelectButton);
  // The drag runs past the right edge and ends in the second row. Page 2 begins with row 9, so c9
  // and c10 are selected.
  Drag(ViewWindow(), {At(2, 40, 60), {2000, At(2, 0, 90).y}});
  EXPECT_TRUE(Toolbar().states[kCopyButton].isEnabled);
  // The selection must survive a zoom made before it is copied.
  viewer->ZoomIn();
  Press('C', zrssCtrl);
  EXPECT_EQ(Family().clipboard, u"c9 900\r\nc10 1000");

  // The clipboard is emptied first, so that a copy made without a selection would show.
  Family().clipboard.clear();
  Drag(ViewWindow(), {{1, 1}, {400, 300}});
  EXPECT_FALSE(Toolbar().states[kCopyButton].isEnabled) << "the press was beside the paper";
  viewer->OnCommand(kCopyButton);
  EXPECT_EQ(Family().clipboard, u"");
}

}  // namespace
}  // namespace testing_support
