// The display control as a person uses it: the X server moves the mouse and presses the keys.
#include <gmock/gmock.h>

#include <QAbstractButton>
#include <QComboBox>
#include <QDialog>
#include <QKeyEvent>
#include <QLabel>
#include <QLineEdit>
#include <QMenu>
#include <QPointer>
#include <QTreeWidget>

#include "Viewer/Display/CZRDisplayViewer.h"
#include "Viewer/Display/Grid/CDispDetailGrid.h"
#include "Viewer/Display/Tree/CDispReport.h"
#include "support/desktop_programs.h"
#include "support/event_log.h"
#include "support/folders.h"
#include "ui/on_screen.h"

using namespace ZRDisplay;

namespace {

// Works the display control from outside, through real mouse and key input. SetUp loads a report,
// starts the viewer and opens its window; a test then joins commands into a string, much of it
// from MoveTo, and passes it to Do. Input takes effect only later, so each step waits with WaitFor
// until the viewer's state shows the result. Positions are read from the current layout when a
// command is built, so a step that moves columns or scrolls must be awaited before the next one is
// aimed.
class DisplayViewer : public OnScreen {
 protected:
  void SetUp() override {
    ASSERT_TRUE(report->LoadFromFile(u"" TEST_DATA "/display/orders.zrf"));
    viewer->Report = report;
    viewer->ShowToolbar = viewer->Resortable = 1;
    viewer->Start();
    ASSERT_EQ(viewer->Site.CreateControlWindow(nullptr, 800, 620, &window), S_OK);
    Activate(*window);
  }

  // The server has no window manager that would do this.
  static void Activate(QWidget& widget) {
    // The call only asks for activation. Keys sent before the window is active would not reach it.
    widget.activateWindow();
    ASSERT_TRUE(WaitFor([&] { return QApplication::activeWindow() == &widget; }));
  }

  using OnScreen::MoveTo;
  // Takes a point in the view's own coordinates, not the outer window's, which also holds the
  // toolbar. It only returns the command; the mouse moves when Do runs it.
  QString MoveTo(Point point) {
    return MoveTo(*viewer->View.Window().GetWidget(), {point.x, point.y});
  }

  // Looks the label up at every call and gives an empty text when there is none, so it can be
  // polled.
  QString Tooltip() {
    const auto* const tooltip = window->findChild<QLabel*>("tooltip");
    return tooltip ? tooltip->text() : QString();
  }

  CDispDetailGrid& Grid() { return *viewer->View.Grid(); }
  // Reads the title's place afresh, so it follows resizing and scrolling. The name must belong to
  // a column, as the result of the search is not checked.
  Rect Title(std::u16string_view name) { return Grid().Columns.FindTitleByName(name)->Place; }
  // Aims inside the title, away from its edges, since pressing at the right edge resizes the
  // column.
  QString MoveToTitle(std::u16string_view name) {
    return MoveTo({Title(name).left + 10, Title(name).top + 5});
  }

  const platform::ComPtr<ZRDefine::CZRReport> report = ZRDefine::CZRReport::Create();
  const platform::ComPtr<CZRDisplayViewer> viewer = CZRDisplayViewer::Create();
  const platform::ComPtr<EventLog> events =
      EventLog::Connect(*viewer, _IZRDisplayViewerEvents::info);
  QWidget* window = nullptr;
};

TEST_F(DisplayViewer, TheMouseAndTheKeysWorkTheGrid) {
  const int thirdRow = Grid().Rows.Visible[2].Top + 5;
  // Button 5 is the wheel turned down. Counting from 0, the click selects row 2 and the Down key
  // row 3, and two notches scroll by two.
  Do(MoveTo({Title(u"Tea").left + 5, thirdRow}) + " click 1 key Down click 5 click 5");
  EXPECT_TRUE(WaitFor([&] { return viewer->SelRowNo() == 3 && viewer->VScrollPos() == 2; }));

  Do(MoveToTitle(u"Amount") + " click 1");
  EXPECT_TRUE(WaitFor([&] { return viewer->SortColumns() == u"Amount"; }));
  Screenshot(*window, "display");

  // A copy from before the drag: the right edge is pulled to 130 pixels from the old left edge,
  // which makes the width 130.
  const Rect tea = Title(u"Tea");
  Do(MoveTo({tea.right, tea.top + 5}) + " mousedown 1 " + MoveTo({tea.left + 130, 0}) +
     " mouseup 1");
  EXPECT_TRUE(WaitFor([&] { return Title(u"Tea").Width() == 130; }));
  Do(MoveToTitle(u"Sold") + " mousedown 1 " + MoveToTitle(u"No"));
  // Checked while the button is still held, as the marker belongs to the drag; the release follows
  // only after the screenshot.
  EXPECT_TRUE(WaitFor([&] { return Grid().Mouse.State().Marker().left == Title(u"No").left - 2; }));
  Screenshot(*window, "display_dragging");
  Do("mouseup 1 key End");
  EXPECT_TRUE(WaitFor([&] { return viewer->HScrollPos() > 0; }));
  EXPECT_EQ(Grid().Columns.List[1]->Definition->Name, u"Qty");

  // Aimed only after the End key's scrolling was seen, because that changes where the title of
  // Note is.
  Do(MoveTo({Title(u"Note").left + 20, thirdRow}));
  ASSERT_TRUE(WaitFor([&] { return Tooltip().contains("call ahead"); }));
  ZRProcessEvents(100);  // It covers the mouse, and stays all the same.
  EXPECT_FALSE(Tooltip().isEmpty());
  Screenshot(*window, "display_scrolled");

  window->close();
  // Closing the window must stop both the viewer and the report.
  EXPECT_FALSE(viewer->Running || report->Running());
}

TEST_F(DisplayViewer, TheToolbarPagesFindsAndHidesColumns) {
  window->resize(1100, 620);  // The whole toolbar needs that much.
  Click(Item<QComboBox>(*window, kPageModeBox));
  ASSERT_TRUE(WaitFor(QApplication::activePopupWidget));
  // End goes to the last entry of the open list and Return takes it.
  Do("key End Return");
  ASSERT_TRUE(WaitFor([&] { return viewer->PageCount() == 7; }));
  ZRProcessEvents(50);  // The toolbar has new items, which must find their places.
  Click(Item<QWidget>(*window, ZRViewer::kNextPageButton));
  EXPECT_TRUE(WaitFor([&] { return viewer->GetToolbar().GetText(kPageBox) == u"2/7"; }));

  Click(Item<QLineEdit>(*window, kFindBox));
  Do("key 1 1 0 0 Return");
  EXPECT_TRUE(WaitFor([&] { return viewer->CurPageNo() == 6; }));
  Screenshot(*window, "display_found");

  Click(Item<QWidget>(*window, ZRViewer::kFindDialogButton));
  ASSERT_TRUE(WaitFor([&] { return window->findChild<QDialog*>(); }));
  // The dialog may be deleted when it closes. QPointer then turns null, and the wait after Escape
  // accepts that as well as a hidden dialog.
  const QPointer<QDialog> search = window->findChild<QDialog*>();
  Activate(*search);
  Do("key 1 0 0 3 Return");
  EXPECT_TRUE(WaitFor([&] { return viewer->CurPageNo() == 1; }));
  Screenshot(*search, "display_search_dialog");
  Do("key Escape");
  EXPECT_TRUE(WaitFor([&] { return !search || search->isHidden(); }));

  // Must be set before the click on the columns button, which makes the dialog appear.
  WhenShown<QDialog>([](QDialog& dialog) {
    Activate(dialog);
    Screenshot(dialog, "display_columns_dialog");
    const auto& tree = Item<QTreeWidget>(dialog, 213);
    const QRect sold = tree.visualItemRect(tree.topLevelItem(2));
    // visualItemRect gives coordinates within the viewport, so the mouse is moved relative to that
    // and not to the tree.
    Do(MoveTo(*tree.viewport(), {sold.left() + 10, sold.center().y()}) + " click 1 key Return");
  });
  Click(Item<QWidget>(*window, ZRViewer::kColumnsButton));
  EXPECT_TRUE(WaitFor([&] { return Grid().Columns.Count() == 4; }));
}

TEST_F(DisplayViewer, TheToolbarGoesToBothEndsFindsAgainAndAsksToClose) {
  using namespace ZRViewer;
  viewer->AddToolbarControl(zrdtctClose);
  viewer->SetRowsPerPage(20);
  // Wider than in the test before, for the toolbar has a close button as well.
  window->resize(1200, 620);
  ZRProcessEvents(50);
  Click(Item<QWidget>(*window, kLastPageButton));
  EXPECT_TRUE(WaitFor([&] { return viewer->CurPageNo() == 7; }));
  Click(Item<QWidget>(*window, kFirstPageButton));
  EXPECT_TRUE(WaitFor([&] { return viewer->CurPageNo() == 1; }));

  Click(Item<QLineEdit>(*window, kFindBox));
  // No Return here: the search is to be started by the button.
  Do("key 1 0 5");
  Click(Item<QWidget>(*window, kFindButton));
  ASSERT_TRUE(WaitFor([&] { return Grid().Search.Hit().has_value(); }));
  // Copied, so that the first hit can still be compared after the search has moved on.
  const GridCell first = *Grid().Search.Hit();
  Click(Item<QWidget>(*window, kFindAgainButton));
  EXPECT_TRUE(WaitFor([&] { return Grid().Search.Hit() != first; }));

  Click(Item<QWidget>(*window, kCloseButton));
  EXPECT_TRUE(WaitFor([&] { return events->Count("CloseButtonClick") == 1; }));
}

TEST_F(DisplayViewer, TheToolbarOpensThePrintersDialogs) {
  using namespace ZRViewer;
  QStringList titles;
  for (const ToolId button : {kPrintButton, kPageSetupButton, kPrinterSetupButton}) {
    // The click goes through the X server and the dialog opens later, so the list's growth shows
    // that this button's dialog has come and been dismissed.
    const auto before = titles.size();
    WhenShown<QDialog>([&](QDialog& dialog) {
      titles << dialog.windowTitle();
      dialog.reject();
    });
    Click(Item<QWidget>(*window, button));
    ASSERT_TRUE(WaitFor([&] { return titles.size() > before; }));
  }
  // removeDuplicates returns how many it took out, so 0 means that the three buttons opened three
  // different dialogs.
  EXPECT_EQ(titles.removeDuplicates(), 0);
}

// It has a window of its own: the end of a dialog can take the focus from the menu, which closes
// it.
TEST_F(DisplayViewer, TheToolbarMailsWithoutOpening) {
  const DesktopPrograms programs;
  const TemporaryFolder folder;
  const auto file = folder.path / "orders.csv";
  const auto reportEvents = EventLog::Connect(*report, _IZorbelReportEvents::info);
  // Sets the name at the start of the export, so that the file lands in the temporary folder under
  // a name the test knows.
  reportEvents->On["ExportBegin"] = [&] {
    dynamic_cast<ZRDefine::CZRExportOption&>(*reportEvents->LastObject).FileName = file.u16string();
  };
  WhenShown<QDialog>([](QDialog& dialog) { Item<QAbstractButton>(dialog, ZRReuse::IDOK).click(); });
  // Set before the click, like the function for the dialog; each waits for its own kind of window.
  WhenShown<QMenu>([](QMenu& menu) {
    // postEvent takes over the event, so it must be made with new. The menu handles the key only
    // after this function has returned.
    QApplication::postEvent(&menu, new QKeyEvent(QEvent::KeyPress, Qt::Key_C, {}, "c"));
  });
  Click(Item<QWidget>(*window, ZRViewer::kMailButton));
  ASSERT_TRUE(WaitFor([&] { return reportEvents->Count("ExportEnd"); }));
  // The file must be handed to the mail program, and nothing may be started to open it.
  EXPECT_THAT(programs.Arguments("xdg-email"), testing::Contains(file));
  EXPECT_FALSE(programs.Started("xdg-open"));
}

TEST_F(DisplayViewer, ChartsAndSubReportsAnswerTheMouse) {
  // Goes from the name to the report's control and from there to its displayed counterpart, whose
  // rectangle is in the view's coordinates. Both must exist.
  const auto placeOf = [&](std::u16string_view name) {
    return viewer->View.Root()->FindControl(*report->ControlByName(name))->Rectangle;
  };
  const Rect chart = placeOf(u"Chart"), teas = placeOf(u"Teas");
  Do(MoveTo({chart.right - 55, chart.bottom - 40}));
  EXPECT_TRUE(WaitFor([&] { return Tooltip().contains("West: "); }));
  Do("click 1");
  EXPECT_TRUE(WaitFor([&] { return events->Count("MouseUp"); }));
  EXPECT_THAT(events->Take(), testing::HasSubstr("ControlClick ChartClickSeries(0,3)"));

  Do(MoveTo({teas.right - 8, teas.bottom - 25}) + " click 1");  // on its scroll bar
  ASSERT_TRUE(WaitFor([&] { return viewer->View.ActiveGrid() != &Grid(); }));
  // The click must scroll the sub-report's grid, so that its first visible row is no longer row 0,
  // while the outer grid stays at the top.
  EXPECT_GT(viewer->View.ActiveGrid()->Rows.Visible.front().Row, 0);
  EXPECT_EQ(viewer->VScrollPos(), 0);
}

}  // namespace
