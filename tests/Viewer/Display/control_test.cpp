// The control among its host's handlers and in a container.
#include "Viewer/Display/shown_grid.h"

namespace {

using Control = ShownGrid;

// Every event of the control and of its report meets a handler that ends or rebuilds the display.
struct Upsets : ShownGrid, testing::WithParamInterface<std::tuple<std::string, std::string>> {};

TEST_P(Upsets, LeaveTheControlAndTheReportInOrder) {
  const auto [event, deed] = GetParam();
  CZRColumnContentCell& cell = *report->ColumnByName(u"Name")->ContentCell();
  cell.SetFreeCell(1);
  AddText(cell, u"button", {0, 0, 40, 19}).CustomDraw = 1;
  AddCityGroup();
  viewer->Resortable = viewer->BatchGetRecord = viewer->SelectionFollowScroll = 1;
  events->On["BatchFetchRecord"] = [&] { Append(0, 10); };
  Show(0);

  const platform::WeakPtr<CZRDisplayViewer> alive(viewer.get());
  int upsets = 0;
  const auto upset = [&, deed = deed] {
    ++upsets;
    if (deed == "Stop") alive->Stop();
    if (deed == "Refresh") alive->Refresh();
    if (deed == "QuickRefresh") alive->QuickRefresh();
    if (deed == "Close") alive->Window().Destroy();
    if (deed == "Release") viewer.reset();
  };
  events->On[event] = reportEvents->On[event] = upset;

  const std::function<void(CZRDisplayViewer&, BitmapWindow&)> steps[] = {
      [](auto&, auto& view) { view.Look(); },
      [](auto&, auto& view) {
        view.Click({210, 50});
      },
      [](auto&, auto& view) {
        view.handler.OnMouseMove({{10, 50}});
      },
      [](auto&, auto& view) {
        view.handler.OnMouseDblClk({{210, 50}});
      },
      [](auto&, auto& view) {
        view.Click({150, 10});
      },
      [](auto& control, auto&) { control.ResizeColumnToFitText(); },
      [](auto& control, auto&) { control.Search(u"none", 0, 0, 0, 0, 0, 0); },
      [](CZRWindowBase& frame, auto&) { frame.OnKeyDown(zrssCtrl, VK_END); },
      [](auto& control, auto&) { control.SetRowsPerPage(-1); },
      [](auto& control, auto&) { control.OnToolbarCommand(zrdtctLastPage); },
  };
  for (const auto& step : steps) {
    const ComPtr<CZRDisplayViewer> held(alive.get());  // as its window or its caller holds it
    if (!held || !held->Window().Exists()) break;
    BitmapWindow& view = BitmapWindow::Of(held->View);
    step(*held, view);
    BitmapWindow::Of(*held).RunTimers();
  }
  EXPECT_GT(upsets, 0);
  EXPECT_EQ(bool(alive), deed != "Release");
  EXPECT_EQ(report->Running(), deed.ends_with("Refresh"));
  viewer.reset();
  EXPECT_FALSE(report->Running() || report->Run.batches);
  EXPECT_THAT(desktop.texts, IsEmpty());
}

INSTANTIATE_TEST_SUITE_P(
    Events, Upsets,
    testing::Combine(testing::Values("SectionFormat", "ControlCustomDraw", "FieldGetDisplayText",
                                     "BeforeSort", "ProcessRecord", "BatchFetchRecord",
                                     "SelectionCellChange", "ColumnLayoutChange", "StatusChange",
                                     "MouseDown", "MouseMove", "MouseUp", "Click", "ControlClick",
                                     "ContentCellClick", "ControlDblClick", "TitleCellClick",
                                     "KeyDown", "ToolbarCommandClick"),
                     testing::Values("Stop", "Refresh", "QuickRefresh", "Close", "Release")),
    [](const auto& info) { return std::get<0>(info.param) + std::get<1>(info.param); });

TEST_F(Control, AReportWhoseRecordIsBeingEditedIsLeftAlone) {
  Show(9);
  grid.Recordset->Edit();
  Field(u"No").SetAsInteger(77);
  viewer->SetSelRowNo(5);
  View().Look();
  grid.Recordset->Post();
  BitmapWindow::Of(*viewer).RunTimers();
  EXPECT_EQ(viewer->SelRowNo(), 5);
  viewer->SetSelRowNo(0);
  EXPECT_EQ(viewer->GetSelRowCellText(1), u"77");
  EXPECT_THAT(desktop.texts, IsEmpty());
}

TEST_F(Control, TakesTheRowsThatAnotherViewerHasMade) {
  Show(20);
  viewer->SetSelRowNo(19);
  grid.Recordset->Empty();
  Append(0, 2);
  grid.PrepareData();
  View().Look();
  EXPECT_EQ(VisibleRows(), std::pair(0, 1));
  EXPECT_EQ(viewer->SelRowNo(), 1);
}

TEST_F(Control, AFailureWhilePaintingIsShownOnceAndAfterwards) {
  Show(9);
  grid.Columns->ItemAt(1)->TitleCell()->SetText(u"[#pow(1)#]");  // An argument is missing.
  for (const std::size_t shown : {0, 1}) {
    viewer->UpdateViewer();
    View().Look();
    EXPECT_EQ(desktop.texts.size(), shown);
    BitmapWindow::Of(*viewer).RunTimers();
    EXPECT_EQ(desktop.texts.size(), 1);
  }
}

}  // namespace
