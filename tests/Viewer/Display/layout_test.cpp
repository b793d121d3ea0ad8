// What the display shows where.
#include "Viewer/Display/Tree/CDispReport.h"
#include "Viewer/Display/shown_grid.h"
#include "define/Control/CZRMemoBox.h"
#include "define/Control/CZRShapeBox.h"
#include "define/Control/CZRSubReport.h"
#include "define/FreeGrid/CZRFreeGrid.h"

namespace {

constexpr std::uint32_t kRed = 0xFF0000, kBlue = 0x0000FF, kGreen = 0x00FF00;  // as pixels
constexpr OLE_COLOR kRedColor = 0x0000FF, kBlueColor = 0xFF0000, kGreenColor = 0x00FF00;

using Layout = ShownGrid;

TEST_F(Layout, OnlyRowsInViewAndAtTheEndAreFormatted) {
  Show(5000);
  const auto formats = [&] {
    View().Look();
    const int count = reportEvents->Count("SectionFormat");
    reportEvents->Take();
    return count;
  };
  EXPECT_LT(formats(), 25);
  for (const int position : {2500, 4990, 1}) {
    viewer->SetVScrollPos(position);
    EXPECT_EQ(VisibleRows(), std::pair(position, position + 4));
    EXPECT_LE(formats(), 11);  // The titles, and each row for its height and its picture.
  }
  viewer->SetVScrollPos(9999);
  EXPECT_EQ(VisibleRows(), std::pair(4995, 4999));
}

TEST_F(Layout, HandlersSetColoursAndPlacesForTheirRow) {
  auto& cell = *grid.Columns->ItemAt(3)->ContentCell();
  cell.SetFreeCell(1);
  auto& bar = AddText(cell, u"", {0, 0, 10, 19});
  bar.Name = u"bar";
  bar.BackStyle = zrbkNormal;
  bar.BackColor = kRedColor;
  grid.ColumnContent->FormatScript =
      u"Report.ControlByName('bar').Left = Report.FieldByName('No').AsInteger * 20 / 96;";
  grid.Columns->ItemAt(2)->ContentCell()->GetDisplayTextScript() =
      u"Sender.BackStyle = 1; Sender.DisplayText = '';"
      u"Sender.BackColor = Report.FieldByName('No').AsInteger % 2 ? 0xFF0000 : 0x00FF00;";
  Show(5);
  for (int row = 1; row < 5; ++row) {  // The first one is selected.
    const int y = 30 + row * 20;
    EXPECT_EQ(Pixel({150, y}), row % 2 ? kBlue : kGreen) << row;
    EXPECT_EQ(Pixel({205 + row * 20, y}), kRed) << row;
    EXPECT_NE(Pixel({215 + row * 20, y}), kRed) << row;
  }
}

TEST_F(Layout, FixedColumnsStayAndTheLastOneComesIntoView) {
  grid.AddColumn(u"Wide", u"", u"Name", Inches(190));
  grid.FixCols = 1;
  Show(20);
  EXPECT_EQ(Bar(Axis::Horizontal).rect, (Rect{0, 103, 300, 120}));
  EXPECT_EQ(Bar(Axis::Vertical).rect, (Rect{300, 0, 317, 103}));
  Press(VK_END);
  EXPECT_EQ(viewer->HScrollPos(), 2);
  EXPECT_EQ(viewer->GetTitleCellFromPos(50, 10)->Column()->Name, u"City");
  EXPECT_EQ(viewer->GetContentCellFromPos(101, 30)->Column()->Name, u"Wide");
  viewer->SetSelColumnName(u"no");
  EXPECT_EQ(viewer->HScrollPos(), 0);
}

TEST_F(Layout, ThePreviewLineMarksTheEndOfAPrintedPage) {
  report->Printer->DesignPaperWidth = Inches(280);
  report->Printer->DesignLeftMargin = report->Printer->DesignRightMargin = Inches(10);
  Show(5);
  const auto dots = [&] {
    int count = 0;
    for (int y = 41; y < 59; ++y) count += Pixel({260, y}) == 0;
    return count;
  };
  EXPECT_EQ(dots(), 0);
  viewer->SetShowPreviewLine(1);
  EXPECT_THAT(dots(), testing::AllOf(testing::Gt(2), testing::Lt(18)));
}

TEST_F(Layout, GroupTitlesSpanTheirShownColumns) {
  grid.ColumnTitle->Height = Inches(25);
  CZRColumnTitleCell& both = *grid.AddGroupTitle(u"Both", u"Both");
  both.EncloseColumn(platform::Variant(u"No"));
  both.EncloseColumn(platform::Variant(u"Name"));
  grid.AddGroupTitle(u"Empty", u"");
  viewer->GridCenterView = 1;
  Show(1, {400, 120});
  const auto places = [&] {
    std::vector<Rect> rects;
    for (const auto* cell : Shown().Title.ShownCells()) rects.push_back(cell->Place);
    return rects;
  };
  EXPECT_THAT(places(), ElementsAre(Rect{50, 0, 150, 26}, Rect{150, 0, 350, 13},
                                    Rect{150, 13, 250, 26}, Rect{250, 13, 350, 26}));
  EXPECT_EQ(Shown().HitTest({249, 20}).Code, HitCode::TitleEdge);
  EXPECT_EQ(Shown().HitTest({247, 20}).Code, HitCode::Title);
  EXPECT_EQ(Shown().HitTest({249, 5}).Code, HitCode::GroupTitle);

  viewer->SetColumnVisible(u"Both", false);
  EXPECT_EQ(places().size(), 4);
  viewer->UpdateColumnView();
  EXPECT_THAT(places(), ElementsAre(Rect{150, 0, 250, 26}));
  viewer->SetColumnVisible(u"City", false);
  viewer->UpdateColumnView();
  EXPECT_EQ(Pixel({200, 10}), kWhite);
}

TEST_F(Layout, RowsGrowWithTheirTextsAndFormatsHideThem) {
  CZRColumnContentCell& name = *report->ColumnByName(u"Name")->ContentCell();
  name.WordWrap() = 1;
  name.SetCanGrow(1);
  reportEvents->On["SectionFormat"] = [&] {
    grid.ColumnContent->Visible = Field(u"No").AsInteger() % 2 == 0;
    grid.ColumnContent->Height = 0;
    Field(u"No").SetFormat(u"000");
  };
  Show(10);
  EXPECT_EQ(Shown().Rows.GetRowHeight(0), 20);
  EXPECT_EQ(Shown().Rows.GetRowHeight(9), 0);
  Press(VK_DOWN);
  EXPECT_EQ(viewer->SelRowNo(), 2);
  Drag({299, 10}, {232, 10});
  EXPECT_GT(Shown().Rows.GetRowHeight(0), 20);

  reportEvents->On.erase("SectionFormat");
  viewer->QuickRefresh();  // The row that was formatted last must not have hidden them all.
  EXPECT_EQ(viewer->RowCount(), 10);
  EXPECT_EQ(Shown().Rows.GetRowHeight(1), 20);
  EXPECT_EQ(Field(u"No").Format, u"");
  EXPECT_EQ(viewer->SelRowNo(), 2);
}

TEST_F(Layout, ColoursAlternateWithinGroupsAndTheSelectionPalesWithoutFocus) {
  AddCityGroup().Footer->Visible = 0;
  grid.ColumnContent->AlternatingBackColor = kGreenColor;
  viewer->SelectionBackColor = kBlueColor;
  Show(10, {317, 300});
  const auto colorOfRow = [&](int row) { return Pixel({290, 30 + 20 * row}); };
  EXPECT_EQ(colorOfRow(0), 0x3232FF);
  EXPECT_EQ(colorOfRow(5), kWhite);  // the fifth record of the first city
  EXPECT_EQ(colorOfRow(7), kWhite);  // the first of the second
  EXPECT_EQ(colorOfRow(8), kGreen);

  View().Click({10, 30 + 20 * 8});
  EXPECT_EQ(colorOfRow(0), kWhite);
  EXPECT_EQ(colorOfRow(8), kBlue);
  viewer->RowSelection = 0;
  viewer->UpdateSelRow();
  EXPECT_EQ(colorOfRow(8), kGreen);
}

TEST_F(Layout, OnAScaledScreenTheColourOfCellsReachesUpToTheirLines) {
  report->ColumnByName(u"City")->ContentCell()->BackColor = kGreenColor;
  grid.ColumnContent->Height = Inches(21);
  Show(9);
  viewer->SetSelRowNo(8);
  viewer->SetVScrollPos(0);
  platform::Bitmap screen(400, 150);
  platform::DeviceContext context(screen);
  context.SetTransform(platform::Transform::Scale(1.25, 1.25));
  View().handler.OnPaint(context, {0, 0, 317, 120});
  std::set<std::uint32_t> colors;
  for (int y = 25; y < 150; ++y) colors.insert(screen.Row(y)[120] & 0xFFFFFF);
  EXPECT_THAT(colors, ElementsAre(0, kGreen));
}

TEST_F(Layout, TheArrowInASortedTitleHasTheColourOfItsText) {
  CZRColumnTitleCell& title = *report->ColumnByName(u"No")->TitleCell();
  title.SetText(u"");
  title.ForeColor() = kGreenColor;
  viewer->Resortable = 1;
  Show(2);
  View().Click({150, 10});
  EXPECT_EQ(Pixel({110, 11}), kGreen);
}

TEST_F(Layout, ASortedTitleShowsAllThatHasRoomBesideItsArrow) {
  CZRColumnTitleCell& title = *report->ColumnByName(u"No")->TitleCell();
  title.WordWrap() = 1;
  viewer->Resortable = 1;
  Show(2, {317, 140});
  const struct {
    std::u16string_view text;
    int height;
    Rect place;
    bool isDrawnOn;
    std::string_view what;
  } cases[] = {{u"HHHHHHH HHHHHHH", 40, {0, 26, 75, 38}, true, "two lines"},
               {u"HHHHHH HHHHHH", 20, {50, 2, 75, 18}, true, "one, for the second has no room"},
               {u"<b>H</b>", 20, {20, 2, 75, 18}, false, "no tags"}};
  for (const auto& [text, height, place, isDrawnOn, what] : cases) {
    viewer->Stop();
    title.SetText(text);
    title.TextBox()->TextFormat->HtmlTags = text.starts_with(u'<');
    grid.ColumnTitle->Height = Inches(height);
    viewer->Start();
    viewer->SetSortColumns(u"No");
    const platform::Bitmap shown = View().Look();
    int dark = 0;
    for (int y = place.top; y < place.bottom; ++y) {
      for (const std::uint32_t pixel : std::span(shown.Row(y) + 100 + place.left, place.Width()))
        dark += (pixel & 0xFF) < 100;
    }
    EXPECT_EQ(dark > 0, isDrawnOn) << what;
  }
}

TEST_F(Layout, AHeaderBesideItsRowsSpansThemAndMakesThemGrow) {
  CZRGroup& group = AddCityGroup();
  group.Footer->Visible = 0;
  group.Header->OccupyColumn = 1;
  group.Header->OccupiedColumns = u"Nothing;(GridLeft)";
  group.Header->SameAsColumn = 0;
  group.Header->Height = Inches(50);
  group.Header->BackColor = kRedColor;
  Show(11);
  EXPECT_EQ(Shown().Rows.GetRowHeight(4), 20);
  EXPECT_EQ(Shown().Rows.GetRowHeight(10), 50);  // The last city has only this record.

  viewer->SetVScrollPos(2);
  const auto& spans = Shown().Rows.OccupyingHeaders[0]->Spans;
  ASSERT_EQ(spans.size(), 2);
  EXPECT_EQ(std::tuple(spans[0].Top, spans[0].Bottom, spans[1].Bottom), std::tuple(-20, 80, 180));
  EXPECT_EQ(Pixel({50, 39}), kRed);  // No line of a row crosses it.
  EXPECT_EQ(Pixel({50, 79}), 0);
  EXPECT_EQ(Pixel({90, 5}), kWhite);
  EXPECT_EQ(viewer->GetSectionFromPos(50, 110), group.Header.get());
  EXPECT_EQ(Field(u"No").AsInteger(), 5);
}

TEST_F(Layout, SectionsStandAroundTheGridAndControlsWithItsColumns) {
  CZRReportHeader& header = *report->InsertReportHeader();
  header.Height = Inches(20);
  header.CanGrow = 1;
  CZRStaticBox& growing = AddText(header, u"a\r\nb\r\nc", {0, 0, 50, 20});
  growing.CanGrow = 1;
  CZRReportFooter& footer = *report->InsertReportFooter();
  footer.Height = Inches(30);
  CZRStaticBox& aligned = AddText(footer, u"", {0, 0, 10, 30});
  aligned.AlignColumn = u"No";
  Show(2, {400, 300});
  const auto rectOf = [&](CZRControl& control) {
    return viewer->View.Root()->FindControl(control)->Rectangle;
  };
  const int top = rectOf(growing).bottom;
  EXPECT_GT(top, 30);
  EXPECT_EQ(rectOf(aligned), (Rect{100, top + 59, 199, top + 89}));
  EXPECT_EQ(viewer->GetControlFromPos(150, top + 60), &aligned);

  viewer->GridCanShrink = 0;
  viewer->SetShowHeader(0);
  Drag({99, 10}, {50, 10});
  EXPECT_EQ(rectOf(aligned), (Rect{50, 270, 149, 300}));
}

TEST_F(Layout, AReportWithoutGridScrollsInPixelsAndASubReportByItself) {
  const auto outer = CZRReport::Create();
  outer->SetUnit(zrmuInch);
  CZRReportHeader& header = *outer->InsertReportHeader();
  header.Height = Inches(600);
  auto& sub = dynamic_cast<CZRSubReport&>(*header.Controls->Add(zrctSubReport));
  sub.SetBounds(0, Inches(100), Inches(317), Inches(220));
  sub.SetReport(report.get());
  viewer->Report = outer;
  Show(20, {400, 300});
  const CDispDetailGrid& inner = *viewer->View.ActiveGrid();
  const auto& bar = inner.Scrolling.GetScrollBar(Axis::Vertical);
  EXPECT_EQ(viewer->RowCount(), 0);

  // It is as high as the window now, which is less than its rows need.
  viewer->SetVScrollPos(70);
  EXPECT_EQ(bar.GetRect(), (Rect{300, 30, 317, 313}));
  EXPECT_EQ(viewer->GetControlFromPos(10, 31), &sub);
  View().Click({10, 75});
  EXPECT_EQ(inner.Selection.Row(), 1);
  Frame().OnMouseWheel({-WHEEL_DELTA});
  EXPECT_EQ(std::pair(viewer->VScrollPos(), inner.Rows.Visible.front().Row), std::pair(100, 0));
  Frame().OnMouseWheel({-WHEEL_DELTA});
  EXPECT_EQ(std::pair(viewer->VScrollPos(), inner.Rows.Visible.front().Row), std::pair(100, 1));

  viewer->SetShowHeader(0);
  EXPECT_FALSE(bar.IsShown());
  viewer->Stop();
  EXPECT_FALSE(report->Running());
}

TEST_F(Layout, ASubReportThatFillsItsSectionGrowsWithIt) {
  const auto outer = CZRReport::Create();
  outer->SetUnit(zrmuInch);
  CZRReportHeader& header = *outer->InsertReportHeader();
  header.Height = Inches(20);
  auto& sub = dynamic_cast<CZRSubReport&>(*header.Controls->Add(zrctSubReport));
  sub.Dock = zrdsFill;
  sub.SetReport(report.get());
  viewer->Report = outer;
  Show(3, {400, 300});
  EXPECT_EQ(viewer->View.Root()->FindControl(sub)->Rectangle.Height(), 79);
}

TEST_F(Layout, TextsFlowFromBoxToBoxWithTheirTags) {
  auto& header = *report->InsertReportHeader();
  header.Height = Inches(34);
  constexpr std::u16string_view kNames[] = {u"first", u"second", u"third", u""};
  for (int i = 0; i < 3; ++i) {
    auto& box = dynamic_cast<CZRMemoBox&>(*header.Controls->Add(zrctMemoBox));
    box.Name = kNames[i];
    box.FlowTo = kNames[i + 1];
    box.SetWordWrap(1);
    box.SetTextAlign(zrtaTopLeft);
    box.SetBounds(Inches(i * 60), 0, Inches(i * 60 + 60), Inches(34));
  }
  auto& first = dynamic_cast<CZRMemoBox&>(*report->ControlByName(u"first"));
  Show(1);
  // Tells which boxes show something red.
  const auto redBoxes = [&] {
    const platform::Bitmap& shown = View().Look();
    std::string boxes;
    for (int i = 0; i < 3; ++i) {
      int count = 0;
      for (int y = 0; y < 34; ++y) {
        for (const auto pixel : std::span(shown.Row(y) + i * 60, 60))
          count += (pixel >> 16 & 0xFF) > (pixel >> 8 & 0xFF) + 99;
      }
      if (count > 0) boxes += std::to_string(i);
    }
    return boxes;
  };
  const auto tooltip = [&] {
    View().handler.OnMouseMove({{150, 10}});
    View().RunTimers();
    return View().family->tooltip;
  };
  for (const bool hasTags : {false, true}) {
    const auto show = [&](int lines) {
      std::u16string text = hasTags ? u"<font color=#FF0000>中" : u"[_color#=rgb(255,0,0)]中";
      while (--lines > 0) text.append(hasTags ? u"<br>" : u"\r\n").append(u"中");
      first.TextFormat->HtmlTags = hasTags;
      first.Text = text;
      viewer->UpdateViewer();
    };
    show(2);
    EXPECT_EQ(redBoxes(), "0") << hasTags;
    show(5);
    EXPECT_EQ(redBoxes(), "012") << hasTags;
    EXPECT_EQ(tooltip(), u"") << hasTags;
    show(7);
    EXPECT_EQ(tooltip(), u"中\r\n中\r\n中\r\n中\r\n中\r\n中\r\n中") << hasTags;
    View().handler.OnMouseMove({{10, 60}});
  }
}

TEST_F(Layout, TheTableComesIntoViewBelowAHeaderThatIsHigherThanTheWindow) {
  report->InsertReportHeader()->Height = Inches(200);
  Show(20);
  const auto table = [&] { return Shown().GetRect(); };
  EXPECT_EQ(table().top, 200);
  for (int turn = 0; turn < 2; ++turn) Frame().OnMouseWheel({-WHEEL_DELTA});
  EXPECT_EQ(std::pair(table().bottom, viewer->VScrollPos()), std::pair(120, 0));
  EXPECT_GE(Shown().GetRowsRect().Height(), 59) << "the room of three rows";
  Frame().OnMouseWheel({-WHEEL_DELTA});
  EXPECT_EQ(std::pair(table().bottom, viewer->VScrollPos()), std::pair(120, 1));

  for (int turn = 0; turn < 3; ++turn) Frame().OnMouseWheel({WHEEL_DELTA});
  EXPECT_EQ(table().top, 200);
  Press(VK_DOWN);
  EXPECT_EQ(Shown().Rows.FindVisible(1)->Bottom(), 103) << "right above the scroll bar";
}

TEST_F(Layout, SectionsThatAreWiderThanTheWindowFollowTheColumns) {
  CZRReportFooter& footer = *report->InsertReportFooter();
  footer.Height = Inches(20);
  CZRStaticBox& total = AddText(footer, u"total", {450, 0, 500, 20});
  Show(2, {300, 200});
  const auto right = [&] { return viewer->View.Root()->FindControl(total)->Rectangle.right; };
  EXPECT_EQ(right(), 500);
  Press(VK_END);
  EXPECT_EQ(right(), 300) << "though all columns fit";

  viewer->Stop();
  grid.AddColumn(u"Amount", u"", u"No", Inches(200));
  viewer->Start();
  for (const int end : {500, 400, 300}) {
    EXPECT_EQ(right(), end);
    EXPECT_EQ(Shown().Columns.List.back()->Right(), end);
    Press(VK_RIGHT);
  }
}

TEST_F(Layout, ALastColumnThatIsWiderThanTheWindowIsGoneThrough) {
  grid.AddColumn(u"Wide", u"", u"Name", Inches(450));
  Show(2, {300, 200});
  for (const int end : {750, 650, 550, 450, 370, 300}) {
    EXPECT_EQ(Shown().Columns.List.back()->Right(), end);
    Press(VK_RIGHT);
  }
  EXPECT_EQ(viewer->HScrollPos(), 5);
  View().Click({150, 30});
  EXPECT_EQ(std::pair(viewer->SelColumnNo(), viewer->HScrollPos()), std::pair(3, 5));
}

// The page is 700 wide, and the table 300.
TEST_F(Layout, AnchoredBoxesKeepTheirWidthWhileTheWindowHasRoom) {
  report->Printer->DesignPaperWidth = Inches(700);
  report->Printer->DesignLeftMargin = report->Printer->DesignRightMargin = 0;
  viewer->GridCenterView = 1;
  CZRReportHeader& header = *report->InsertReportHeader();
  CZRStaticBox& title = AddText(header, u"title", {0, 0, 300, 20});
  title.Anchor = ZRAnchorStyles(zrasLeft | zrasTop | zrasRight);
  Show(2, {900, 200});
  const struct {
    int left, right, window;  // The first two are designed.
    std::pair<int, int> shown;
  } cases[] = {{0, 300, 900, {300, 600}},   {0, 300, 400, {50, 350}},  {0, 300, 250, {0, 250}},
               {100, 600, 900, {250, 750}}, {0, 700, 900, {100, 800}}, {0, 700, 500, {0, 500}}};
  for (const auto& [left, right, window, shown] : cases) {
    viewer->Stop();
    title.SetBounds(Inches(left), 0, Inches(right), Inches(20));
    viewer->Start();
    BitmapWindow::Of(Frame()).SetRect({0, 0, window, 200});
    const Rect& place = viewer->View.Root()->FindControl(title)->Rectangle;
    EXPECT_EQ(std::pair(place.left, place.right), shown) << right << " in " << window;
  }
}

TEST_F(Layout, ARowThatIsHigherThanTheWindowIsGoneThroughBeforeTheNext) {
  grid.ColumnContent->Height = Inches(250);
  Show(2);
  // The number of the first row in view, and how much of it is above.
  const auto place = [&] {
    const VisibleRow& first = Shown().Rows.Visible.front();
    return std::pair(first.Row, Shown().GetRowsRect().top - first.Top);
  };
  const int hidden = 250 - Shown().GetRowsRect().Height() - 1;
  const struct {
    int notches;
    std::pair<int, int> place;
  } turns[] = {{-1, {0, 80}},         {-1, {0, hidden}}, {-1, {1, 0}},
               {-1, {1, 80}},         {-1, {1, hidden}}, {-1, {1, hidden}},
               {1, {1, hidden - 80}}, {1, {1, 0}},       {1, {0, hidden}}};
  for (const auto& [notches, wanted] : turns) {
    Frame().OnMouseWheel({notches * WHEEL_DELTA});
    EXPECT_EQ(place(), wanted);
    EXPECT_EQ(viewer->VScrollPos(), wanted.first);
  }
  Bar(Axis::Vertical).handler(ScrollCode::ThumbTrack, Bar(Axis::Vertical).last);
  EXPECT_EQ(place(), std::pair(1, hidden));
  EXPECT_EQ(Bar(Axis::Vertical).position, Bar(Axis::Vertical).last);
}

TEST_F(Layout, TextsOfTheSelectedRowStayReadable) {
  constexpr OLE_COLOR kYellowColor = 0x00FFFF;
  report->ColumnByName(u"City")->ContentCell()->ForeColor() = 0xF02020;
  report->ColumnByName(u"Name")->ContentCell()->ForeColor() = kYellowColor;
  viewer->SelectionBackColor = 0xFF9933;
  viewer->SelectionForeColor = 0xFFFFFF;
  Show(2);
  {
    const platform::Bitmap picture = View().Look();
    std::uint32_t green = 0xFF;  // the least of it
    for (int y = 22; y < 38; ++y) {
      for (int x = 102; x < 190; ++x) green = std::min(green, picture.Row(y)[x] >> 8 & 0xFF);
    }
    EXPECT_LT(green, 100) << "black on light blue, while the view has no focus";
  }
  viewer->SelectionBackColor = kBlueColor;
  View().Click({10, 30});
  viewer->UpdateSelRow();
  const platform::Bitmap picture = View().Look();
  // Gives the most of red and of blue that any pixel of the cell has.
  const auto brightest = [&](int left) {
    int red = 0, blue = 0;
    for (int y = 22; y < 38; ++y) {
      for (int x = left; x < left + 90; ++x) {
        const std::uint32_t pixel = picture.Row(y)[x];
        if ((pixel >> 16 & 0xFF) < 200) continue;  // The ground is blue.
        red = 255, blue = std::max<int>(blue, pixel & 0xFF);
      }
    }
    return std::pair(red, blue > 200);
  };
  EXPECT_EQ(brightest(2), std::pair(255, true)) << "white in place of blue";
  EXPECT_EQ(brightest(202), std::pair(255, false)) << "yellow stays";

  viewer->SelectionBackColor = 0xFF9933;
  View().family->focus = nullptr;
  View().Invalidate(View().rect);
  const platform::Bitmap pale = View().Look();
  std::uint32_t green = 0xFF;  // the least of it
  for (int y = 22; y < 38; ++y) {
    for (int x = 102; x < 190; ++x) green = std::min(green, pale.Row(y)[x] >> 8 & 0xFF);
  }
  EXPECT_LT(green, 100) << "black on light blue, while the view has no focus";
}

TEST_F(Layout, ATextOnAFilledShapeKeepsItsColourInTheSelectedRow) {
  CZRColumnContentCell& cell = *report->ColumnByName(u"Name")->ContentCell();
  cell.SetFreeCell(1);
  auto& shape = dynamic_cast<CZRShapeBox&>(*cell.Controls->Add(zrctShapeBox));
  shape.SetBounds(0, 0, Inches(50), Inches(19));
  shape.FillColor = kGreenColor;
  AddText(cell, u"HHH", {5, 0, 45, 19});
  AddText(cell, u"HHH", {55, 0, 95, 19});
  viewer->SelectionBackColor = kBlueColor;
  viewer->SelectionForeColor = kWhite;
  Show(2);
  View().Click({10, 30});
  // The shape is green and the selection blue, so only a white text has any red.
  const auto isWhite = [&](int left) {
    viewer->UpdateViewer();
    const platform::Bitmap shown = View().Look();
    std::uint32_t red = 0, least = 0xFF;
    for (int y = 23; y < 37; ++y) {
      for (const std::uint32_t pixel : std::span(shown.Row(y) + left, 40)) {
        red = std::max(red, pixel >> 16 & 0xFF);
        least = std::min(least, (pixel >> 8 | pixel) & 0xFF);
      }
    }
    EXPECT_NE(red > 150, least < 100) << left;
    return red > 150;
  };
  EXPECT_TRUE(isWhite(205)) << "The shape is not filled.";
  shape.FillStyle = zrbkNormal;
  EXPECT_FALSE(isWhite(205));
  EXPECT_TRUE(isWhite(255)) << "on the selection's colour";
}

TEST_F(Layout, AFreeGridInTheRowsGrowsWithEachRecord) {
  CZRColumnContentCell& cell = *report->ColumnByName(u"Name")->ContentCell();
  cell.SetFreeCell(1);
  cell.SetCanGrow(1);
  auto& table = dynamic_cast<CZRFreeGrid&>(*cell.Controls->Add(zrctFreeGrid));
  table.Dock = zrdsFill;
  table.Border->Styles = ZRBorderStyles{};
  table.RowCount = table.ColumnCount = 2;
  for (const int row : {1, 2}) table.RowAt(row)->Height = Inches(20);
  CZRFreeGridCell& joined = *table.CellAt(1, 1);
  joined.RowSpan = 5;
  joined.SetCanGrow(1);
  joined.GetDisplayTextScript() =
      u"Sender.DisplayText = Report.FieldByName('No').AsInteger == 1 ? '1\\n2\\n3\\n4\\n5' : '';";
  table.CellAt(2, 2)->BackColor = kRedColor;
  Show(3, {317, 300});
  const int grown = Shown().Rows.GetRowHeight(1);
  EXPECT_EQ(std::pair(Shown().Rows.GetRowHeight(0), Shown().Rows.GetRowHeight(2)),
            std::pair(40, 40));
  EXPECT_GT(grown, 55);
  // Only the upper row has grown, and the two columns share the cell's width.
  EXPECT_EQ(Pixel({252, 60 + grown - 19}), kRed);
  EXPECT_EQ(Pixel({252, 60 + grown - 23}), kWhite);
  EXPECT_EQ(Pixel({248, 60 + grown - 19}), kWhite);
}

TEST_F(Layout, TheTooltipShowsTheHoveredRowAndLeavesTheSelectedOneCurrent) {
  report->ColumnByName(u"Name")->Width = Inches(25);
  Show(5);
  View().handler.OnMouseMove({{210, 70}});
  EXPECT_EQ(View().family->tooltip, u"");
  View().RunTimers();
  EXPECT_EQ(View().family->tooltip, u"item 2");
  EXPECT_EQ(Field(u"No").AsInteger(), 0);
  View().handler.OnMouseMove({{110, 70}});
  View().RunTimers();
  EXPECT_EQ(View().family->tooltip, u"");
}

}  // namespace
