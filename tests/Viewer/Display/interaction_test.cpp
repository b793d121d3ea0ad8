// What the user does with the grid.
#include "Viewer/Display/shown_grid.h"
#include "support/folders.h"

namespace {

using Interaction = ShownGrid;

TEST_F(Interaction, AClickSelectsBeforeTheHostHearsOfIt) {
  CZRColumnContentCell& cell = *report->ColumnByName(u"Name")->ContentCell();
  cell.SetFreeCell(1);
  AddText(cell, u"button", {0, 0, 40, 19});
  Show(9);
  std::u16string clicked;
  events->On["ControlClick"] = [&] { clicked = Field(u"Name").AsString(); };
  View().Click({210, 70});
  EXPECT_EQ(events->Take(),
            "SelectionCellChange(0,0) MouseDown(1,0,210,70) Click ControlClick "
            "ContentCellClick SectionClick MouseUp(1,0,210,70)");
  EXPECT_EQ(clicked, u"item 2");
  EXPECT_EQ(viewer->SelColumnName(), u"Name");
  EXPECT_EQ(viewer->GetSelRowCellText(1), u"2");

  View().handler.OnMouseDblClk({{50, 10}});
  EXPECT_EQ(events->Take(), "MouseDown(1,64,50,10) DblClick TitleCellDblClick SectionDblClick");
}

TEST_F(Interaction, KeysMoveTheSelectionOrScroll) {
  Show(30);
  const struct {
    int key, shift, row, column, top;
  } steps[] = {
      {VK_UP, 0, 0, 0, 0},     {VK_DOWN, 0, 1, 0, 0},        {VK_RIGHT, 0, 1, 1, 0},
      {VK_NEXT, 0, 1, 1, 4},   {VK_DOWN, 0, 2, 1, 2},        {VK_END, zrssCtrl, 2, 1, 25},
      {VK_PRIOR, 0, 2, 1, 20}, {VK_HOME, zrssCtrl, 2, 1, 0}, {VK_DOWN, zrssCtrl, 2, 1, 4},
      {VK_LEFT, 0, 2, 0, 2},
  };
  viewer->RowSelection = 0;
  for (const auto& [key, shift, row, column, top] : steps) {
    Press(key, shift);
    EXPECT_EQ(std::tuple(viewer->SelRowNo(), viewer->SelColumnNo(), viewer->VScrollPos()),
              std::tuple(row, column, top))
        << key;
  }
  viewer->SelectionFollowScroll = 1;
  Bar(Axis::Vertical).handler(ScrollCode::ThumbTrack, 10);
  EXPECT_EQ(viewer->SelRowNo(), 14);
  viewer->SetSelRowNo(99);
  EXPECT_EQ(std::pair(viewer->SelRowNo(), viewer->VScrollPos()), std::pair(29, 25));
}

TEST_F(Interaction, TitlesSortByOneColumnOrSeveral) {
  Show(12);
  View().Click({150, 10});
  EXPECT_EQ(viewer->SortColumns(), u"");
  viewer->Resortable = 1;
  const struct {
    int x, shift;
    std::u16string_view columns;
    std::string_view first;
  } clicks[] = {{150, 0, u"No", "0"},
                {150, 0, u"No DESC", "11"},
                {50, 0, u"City", "0"},
                {150, zrssShift, u"City;No", "0"},
                {50, zrssCtrl, u"City DESC;No", "10"}};
  for (const auto& [x, shift, columns, first] : clicks) {
    View().Click({x, 10}, shift);
    EXPECT_EQ(viewer->SortColumns(), columns);
    EXPECT_EQ(NoOfRow(0), first);
  }
  EXPECT_TRUE(grid.Recordset->SortFields.empty());

  reportEvents->On["BeforeSort"] = [&] { grid.Recordset->SortFields = u"Nothing"; };
  viewer->SetSortColumns(u"(GridRight) DESC");
  EXPECT_EQ(viewer->SortColumns(), u"City DESC;No");
}

TEST_F(Interaction, ColumnsWithBlanksInTheirNamesSort) {
  Show(12);
  report->ColumnByName(u"No")->Name = u"City No";
  viewer->SetSortColumns(u"City No DESC; City");
  EXPECT_EQ(viewer->SortColumns(), u"City No DESC;City");
  EXPECT_EQ(NoOfRow(0), "11");
}

TEST_F(Interaction, SortingKeepsGroupsTogether) {
  AddCityGroup();
  Show(12);
  viewer->SetSortColumns(u"Unknown;No DESC");
  EXPECT_EQ(viewer->RowCount(), 18);
  EXPECT_EQ(NoOfRow(1) + NoOfRow(5) + NoOfRow(8), "409");
}

TEST_F(Interaction, ACrossTabShowsAndSortsItsGeneratedColumns) {
  const std::u16string gallery = u"" TEST_DATA "/../gallery/reports/";
  const auto crossTab = CZRReport::Create();
  ASSERT_TRUE(crossTab->LoadFromFile(gallery + u"cross_tab_months.zrf"));
  ASSERT_TRUE(crossTab->LoadDataFromURL(gallery + u"orders.csv"));
  viewer->Report = crossTab;
  viewer->Resortable = viewer->BatchGetRecord = 1;
  Show(0, {800, 200});
  ASSERT_EQ(std::pair(Shown().Columns.Count(), viewer->RowCount()), std::pair(15, 6));
  EXPECT_EQ(viewer->GetSelRowCellText(0), u"Bergen");

  const Point total{Shown().Columns.List.back()->X + 10, Shown().GetRowsRect().top - 5};
  View().Click(total);
  View().Click(total);
  viewer->QuickRefresh();
  EXPECT_EQ(viewer->GetSelRowCellText(0), u"Oslo");
  EXPECT_EQ(viewer->GetSelRowCellText(14), u"160.00");
}

TEST_F(Interaction, ColumnsChangeOnScreenUntilTheyArePosted) {
  grid.FixCols = 1;
  viewer->Resortable = 1;
  Show(3, {400, 120});
  Drag({150, 10}, {160, 10});
  Drag({250, 10}, {50, 10});  // No column goes among the fixed ones.
  EXPECT_EQ(Columns(), "City100 Name100 No100");
  EXPECT_EQ(events->Count("ColumnLayoutChange"), 1);
  EXPECT_EQ(viewer->SortColumns(), u"");
  Drag({50, 10}, {250, 10});
  Drag({199, 10}, {20, 10});
  EXPECT_EQ(Columns(), "City100 Name0 No100");
  Drag({100, 10}, {160, 10});
  viewer->SetColumnVisible(u"City", false);
  viewer->UpdateColumnView();
  EXPECT_EQ(Columns(), "Name60 No100");
  EXPECT_EQ(grid.ColumnByShowOrder(1)->Name, u"No");

  viewer->PostColumnLayout();
  viewer->Refresh();
  EXPECT_EQ(Columns(), "Name60 No100");
  viewer->ResizeColumnToFit();
  EXPECT_EQ(Columns(), "Name150 No250");
}

TEST_F(Interaction, ColumnsFitTheirTexts) {
  report->ColumnByName(u"Name")->Width = Inches(10);
  Show(200);
  viewer->ResizeColumnToFitText();
  const int fitted = Shown().Columns.List[2]->Width;
  EXPECT_EQ(Columns(), "City100 No100 Name" + std::to_string(fitted));
  viewer->SetSelRowNo(199);
  EXPECT_EQ(fitted, report->ColumnByName(u"Name")->ContentCell()->TextBox()->CalcTextWidth() + 1);
  View().handler.OnMouseDblClk({{199, 10}});
  EXPECT_LT(Shown().Columns.List[1]->Width, 40);
  EXPECT_EQ(Field(u"No").AsInteger(), 199);
}

TEST_F(Interaction, TheTagsOfATextAreNeitherFoundNorShownNorMeasured) {
  CZRColumn& name = *report->ColumnByName(u"Name");
  name.Width = Inches(25);
  name.ContentCell()->TextBox()->TextFormat->HtmlTags = 1;
  reportEvents->On["BeforePostRecord"] = [&] {
    Field(u"Name").SetAsString(u"<b>item</b> " + Field(u"No").AsString().str());
  };
  Show(5);
  EXPECT_FALSE(viewer->Search(u"b", false, false, false, false, false, false));
  EXPECT_TRUE(viewer->Search(u"item 2", false, false, false, false, false, false));
  const auto tooltip = [&] {
    View().handler.OnMouseMove({{210, 70}});
    View().RunTimers();
    return View().family->tooltip;
  };
  EXPECT_EQ(tooltip(), u"item 2");
  View().handler.OnMouseMove({{10, 70}});
  viewer->ResizeColumnToFitText();
  EXPECT_EQ(tooltip(), u"");
  EXPECT_LT(Shown().Columns.List[2]->Width, 60);
}

TEST_F(Interaction, ATitleHeldBeyondTheEdgeScrollsAtTheTimersPace) {
  for (const auto* name : {u"D", u"E", u"F"}) grid.AddColumn(name, name, u"No", Inches(100));
  Show(1);
  View().handler.OnMouseDown({{50, 10}, zrmbLeft, zrssLeft});
  for (const int x : {400, 401, 402}) View().handler.OnMouseMove({{x, 10}, zrmbLeft, zrssLeft});
  EXPECT_EQ(viewer->HScrollPos(), 1);
  View().RunTimers();
  EXPECT_EQ(viewer->HScrollPos(), 2);
  View().handler.OnMouseUp({{402, 10}});
  EXPECT_EQ(Columns(), "No100 Name100 D100 E100 City100 F100");
}

TEST_F(Interaction, ASearchGoesAroundOnce) {
  AddText(*AddCityGroup().Footer, u"subtotal total", {0, 0, 90, 19});
  Show(12);
  const auto hits = [&](std::u16string_view text, bool matchCase, bool wholeWord, bool up) {
    std::string found;
    for (bool isFound = viewer->Search(text, matchCase, wholeWord, up, false, false, false);
         isFound; isFound = viewer->SearchAgain(false)) {
      const GridCell hit = *Shown().Search.Hit();
      EXPECT_TRUE(Shown().Rows.FindVisible(hit.Row));
      found += std::to_string(hit.Row) + ' ';
    }
    return found;
  };
  EXPECT_EQ(hits(u"ITEM 1", false, false, false), "2 15 16 ");
  EXPECT_EQ(hits(u"ITEM 1", true, false, false), "");
  EXPECT_EQ(hits(u"item 1", true, true, false), "2 ");
  EXPECT_EQ(hits(u"total", false, true, true), "17 13 6 ");
  EXPECT_THAT(desktop.texts, IsEmpty());

  // The column in which it started has gone.
  viewer->SetSelRowNo(1);
  viewer->SetSelColumnNo(2);
  EXPECT_TRUE(viewer->Search(u"item 3", false, false, false, true, false, true));
  viewer->SetColumnVisible(u"Name", false);
  viewer->UpdateColumnView();
  EXPECT_FALSE(viewer->SearchAgain(true));
  EXPECT_THAT(desktop.texts, ElementsAre(u"查找到达了搜索的起始点。"));
}

TEST_F(Interaction, TheSearchDialogFindsOneCellAfterTheOther) {
  Show(30);
  Press('F', zrssCtrl);
  Form& dialog = *View().family->form;
  dialog[250].Text = u"item 2";
  dialog.Command(IDOK);
  dialog.Command(IDOK);
  EXPECT_EQ(Shown().Search.Hit(), (GridCell{20, 2}));
  EXPECT_TRUE(viewer->Search(u"other", false, false, false, false, true, true));
  EXPECT_EQ(dialog[250].Text, u"item 2");
  dialog.Command(285);
  EXPECT_EQ(dialog.Result, IDCANCEL);
  Press(VK_F3);
  EXPECT_EQ(Shown().Search.Hit(), (GridCell{21, 2}));
}

TEST_F(Interaction, TheColumnsDialogKeepsGroupTitlesInStepWithTheirColumns) {
  CZRColumnTitleCell& outer = *grid.AddGroupTitle(u"Outer", u"Outer");
  outer.AddSubGroupTitle(u"Inner", u"Inner")->EncloseColumn(platform::Variant(u"No"));
  outer.EncloseColumn(platform::Variant(u"Name"));
  grid.FixCols = 1;
  Show(1);
  desktop.inForm = [&](Form& form) {
    FormItem& tree = form[213];
    const auto toggled = [&](int node) {
      tree.Nodes[node].IsChecked ^= true;
      tree.Value = node;
      form.Command(213);
      std::u16string checked;
      for (const FormNode& one : tree.Nodes) checked += one.IsChecked ? one.Text : u"-";
      return checked;
    };
    EXPECT_EQ(toggled(1), u"Outer--Name");
    EXPECT_EQ(toggled(3), u"----");
    form.Command(IDOK);
    EXPECT_TRUE(form.WantsBeep && !form.Result);
    EXPECT_EQ(toggled(2), u"OuterInnerNo-");
    viewer->Refresh();  // The choice holds for the display that there is in the end.
    form.Command(IDOK);
  };
  viewer->ShowColumnVisibleDlg();
  EXPECT_EQ(Columns(), "City100 No100");
}

}  // namespace
