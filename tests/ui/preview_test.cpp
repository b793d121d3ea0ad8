// The print preview in real windows, used with the mouse and the keys of the X server.
#include <QtTest/qtestspontaneevent.h>
#include <gmock/gmock.h>

#include <QAbstractItemView>
#include <QClipboard>
#include <QComboBox>
#include <QFileDialog>
#include <QLineEdit>
#include <QListView>
#include <QMessageBox>
#include <QPlainTextEdit>
#include <QPointer>
#include <QScreen>
#include <QToolButton>

#include "Print/Pages/PageTexts.h"
#include "Print/grid_report.h"
#include "Viewer/Preview/CZRPrintViewer.h"
#include "support/event_log.h"
#include "support/painted_page.h"
#include "support/temporary_folder.h"
#include "ui/on_screen.h"

namespace testing_support {
namespace {

using platform::ComPtr;
using testing::HasSubstr;
using namespace ZRPrint;

// Drives the print preview with real mouse and key input and checks what the user then gets. The
// constructor writes a table of 56 rows and points the report at it. Open() shows that report in a
// control window, while the dialog tests let the report open its own window and take viewer and
// window from its ShowPreviewWnd event. Input goes out through xdotool, so its effects come later
// and the tests poll for them with WaitFor().
class PreviewOnScreen : public OnScreen {
 protected:
  PreviewOnScreen() {
    ZRProcessEvents(0);  // makes the application, without which no timer runs
    std::ofstream file(folder.path / "sales.csv");
    for (int row = 1; row <= 56; ++row) file << 'c' << row << ',' << row * 100 << '\n';
    report->ConnectionString = u"TXT";
    report->QuerySQL = (folder.path / "sales.csv").u16string();
  }
  ~PreviewOnScreen() override {
    viewer.reset();
    ZRProcessEvents(0);
  }

  // A failed ASSERT leaves only this method, not the test that called it. The last wait matters
  // because keys go to the window that has the focus.
  void Open() {
    viewer = CZRPrintViewer::Create();
    viewer->EditMode = zrpemDblClickToEdit;
    viewer->SetReport(report.get());
    QWidget* made = nullptr;
    ASSERT_EQ(viewer->Site.CreateControlWindow(nullptr, 900, 600, &made), S_OK);
    (window = made)->activateWindow();
    viewer->Start();
    ASSERT_TRUE(WaitFor([&] { return window->isActiveWindow(); }));
  }

  // The view converts rectangles, so the point goes in as one of 1 by 1 and comes back as its left
  // top corner. The result fits the zoom and scroll position at the time of the call.
  QString MoveOnPage(int page, int x, int y) const {
    const Rect place = viewer->PageView.PageRectToClient(page, {x, y, x + 1, y + 1});
    return MoveTo(*viewer->PageView.Window().GetWidget(), {place.left, place.top});
  }
  std::string TextOfPage(int page) const {
    return platform::ToUtf8(GetTextInRect(*viewer->Pages().GetPage(page), {0, 0, 999, 999}).Text);
  }

  // Members end in reverse order, so the folder comes first to outlast the report that queries its
  // file.
  TemporaryFolder folder;
  ComPtr<ZRDefine::CZRReport> report = GridReport().report;
  ComPtr<CZRPrintViewer> viewer;
  // Turns null when the widget is deleted, which is how the tests notice that a window is gone.
  QPointer<QWidget> window;
};

// The 56 rows come to seven pages, so ctrl+End lands on page 7. Page Down and Page Up move by two
// pages here, from 3 to 5 and back.
TEST_F(PreviewOnScreen, AUserMovesAmongThePages) {
  Open();
  const auto comesTo = [&](int page) {
    return WaitFor([&] { return viewer->CurPageNo() == page; });
  };
  Click(Item<QToolButton>(*window, ZRViewer::kNextPageButton));
  EXPECT_TRUE(comesTo(2));
  Do("key ctrl+End");
  EXPECT_TRUE(comesTo(7));
  Click(Item<QLineEdit>(*window, kPageBox));
  Do("key 3 Return");
  EXPECT_TRUE(comesTo(3));
  Do("key Next");
  EXPECT_TRUE(comesTo(5));
  Click(Item<QComboBox>(*window, kZoomBox));
  Do("key Prior");
  EXPECT_TRUE(comesTo(3));
  EXPECT_EQ(viewer->ZoomPercent(), 100);

  Click(Item<QToolButton>(*window, ZRViewer::kBookmarkButton));
  ASSERT_TRUE(WaitFor([&] { return window->findChild<QListView*>("list"); }));
  Do(MoveTo(*window->findChild<QListView*>("list"), {20, 8}) + " click 1 key Down");
  EXPECT_TRUE(comesTo(2));

  // After scrolling, the screen still shows what a fresh picture of the page does.
  Do(MoveOnPage(2, 9, 9) + " click 1 click 5 click 5 click 4 click 4");
  ZRProcessEvents(100);
  // Takes the pixels from the screen, since QWidget::grab() would paint the window afresh and hide
  // what scrolling left behind.
  const QImage screen = window->screen()->grabWindow(window->winId()).toImage();
  const Rect paper = viewer->PageView.State().GetPaperRect(2);
  const QPoint corner =
      viewer->PageView.Window().GetWidget()->pos() + QPoint(paper.left, paper.top);
  // The paper measures 384 by 300 pixels at 100 percent, so the comparison depends on the zoom
  // checked above.
  platform::Bitmap picture(384, 300, 0xFFFFFFFF);
  platform::DeviceContext context(picture);
  PrintPageToDC(*viewer->Pages().GetPage(2), context, {0, 0, 384, 300});
  int differences = 0;
  for (int y = 31; y < 269; ++y) {  // between the corners of the margins
    for (int x = 31; x < 353; ++x)
      differences += screen.pixel(corner + QPoint(x, y)) != picture.Row(y)[x];
  }
  EXPECT_EQ(differences, 0);
}

TEST_F(PreviewOnScreen, TheListOfTheZoomBoxOpensAtTheTypedText) {
  Open();
  auto& box = Item<QComboBox>(*window, kZoomBox);
  for (const auto& [typed, offered] : {std::pair("20", "200%"), {"100%", "100%"}}) {
    Click(box);
    // The click has to select the old text, or the typed characters would join it and the check of
    // currentText() would fail.
    Do(QString("type %1").arg(typed));
    Do("key alt+Down");
    EXPECT_TRUE(WaitFor([&] { return box.view()->isVisible(); }));
    EXPECT_EQ(box.view()->currentIndex().data().toString(), offered);
    EXPECT_EQ(box.currentText(), typed) << "the list is only open";
    Do("key Escape");
  }
}

TEST_F(PreviewOnScreen, AUserEditsAndCopiesTexts) {
  Open();
  // Opens the editor with a double click, types the keys and waits until the focus is back on the
  // window. The keys must therefore end with one that closes the editor, such as Return or Escape.
  const auto edit = [&](int y, const QString& keys) {
    Do(MoveOnPage(1, 40, y) + " click --repeat 2 --delay 1 1");
    const auto editor = [&] { return window->findChild<QPlainTextEdit*>(); };
    ASSERT_TRUE(WaitFor([&] { return editor() && editor()->hasFocus(); }));
    Do("key " + keys);
    ASSERT_TRUE(WaitFor([&] { return window->hasFocus(); }));
  };
  // Shift+Return breaks the line and Return accepts, so c1 becomes c1a and b on two lines. Escape
  // drops the x, so c2 stays.
  edit(60, "End a shift+Return b Return");
  edit(90, "x Escape");
  EXPECT_THAT(TextOfPage(1), HasSubstr("c1a\r\nb 100\r\nc2 200"));

  Click(Item<QToolButton>(*window, kMouseSelectButton));
  Do(MoveOnPage(1, 40, 90) + " mousedown 1 " + MoveOnPage(1, 190, 110) + " mouseup 1 key ctrl+c");
  EXPECT_TRUE(WaitFor([] { return QApplication::clipboard()->text() == "c2 200\r\nc3 300"; }));

  // Chinese characters are higher than the box's own font, and a line must not scroll away.
  Click(Item<QToolButton>(*window, kMouseDragButton));
  QApplication::clipboard()->setText("茶");
  edit(90, "ctrl+a ctrl+v Return");
  viewer->SetZoomPercent(50);
  // Does without edit(), which waits for the editor to close, while the checks below need it open.
  Do(MoveOnPage(1, 40, 90) + " click --repeat 2 --delay 1 1");
  const auto* const editor = window->findChild<QPlainTextEdit*>();
  ASSERT_TRUE(WaitFor([&] { return editor->hasFocus(); }));
  EXPECT_EQ(editor->toPlainText(), "茶");
  EXPECT_TRUE(editor->viewport()->rect().contains(editor->cursorRect()));
}

TEST_F(PreviewOnScreen, ItsDialogHoldsTheReportUntilTheUserClosesIt) {
  const auto events = EventLog::Connect(*report, _IZorbelReportEvents::info);
  int offers = 0;
  events->Handler = [&](std::string_view event) {
    if (event != "ShowPreviewWnd") return;
    ++offers;
    viewer = dynamic_cast<CZRPrintViewer*>(events->LastObject);
    viewer->RemoveToolbarControl(zrtctPrint);
    window = viewer->Window().GetWidget()->window();
  };
  // Set before the call below, which returns only once the dialog has closed.
  WhenShown<QWidget>([&](QWidget& dialog) {
    EXPECT_EQ(dialog.windowTitle(), "打印预览");
    EXPECT_FALSE(dialog.findChild<QToolButton*>("25044"));
    Item<QToolButton>(dialog, ZRViewer::kCloseButton).click();
  });
  report->PrintPreview(true);
  EXPECT_EQ(offers, 1);
  EXPECT_FALSE(report->Running());

  report->Title = u"Sales";
  report->PrintPreviewEx(zrpgsOnlyContent, false, false);
  EXPECT_EQ(offers, 3);
  EXPECT_EQ(window->windowTitle(), "打印预览 - Sales");
  EXPECT_EQ(viewer->GenerateStyle, zrpgsOnlyContent);
  const platform::WeakPtr<ZRDefine::CZRReport> shown(report);
  // Gives up the test's own references, so that the report lives on only through its dialog; the
  // weak pointer shows when it ends.
  viewer.reset(), report.reset();
  window->activateWindow();
  EXPECT_TRUE(WaitFor([&] { return window->isActiveWindow(); }) && shown);
  Do("key Escape");
  EXPECT_TRUE(WaitFor([&] { return !window && !shown; }));
}

TEST_F(PreviewOnScreen, ItsDialogKeepsCorrectionsThatTheUserWouldLose) {
  const auto events = EventLog::Connect(*report, _IZorbelReportEvents::info);
  events->On["ShowPreviewWnd"] = [&] {
    viewer = dynamic_cast<CZRPrintViewer*>(events->LastObject);
    window = viewer->Window().GetWidget()->window();
  };
  report->PrintPreviewEx(zrpgsAll, false, false);
  const auto text = FindTextRecordAt(*viewer->Pages().GetPage(1), {40, 60});
  ReplaceRecordText(*viewer->Pages().GetPage(1), text->Record, u"Bern");
  // No must keep the window, which the next round checks, and Yes lets it close.
  for (const auto answer : {QMessageBox::NoRole, QMessageBox::YesRole}) {
    ASSERT_TRUE(window && window->isVisible());
    WhenShown<QMessageBox>([=](QMessageBox& box) {
      for (auto* const button : box.buttons()) {
        if (box.buttonRole(button) == answer) return button->click();
      }
    });
    QCloseEvent byUser;
    // Marks the event as one from the window system, as when a user closes the window.
    // QCoreApplication::sendEvent() would clear the mark, hence notify().
    QSpontaneKeyEvent::setSpontaneous(&byUser);
    qApp->notify(window, &byUser);
  }
  viewer.reset();
  EXPECT_TRUE(WaitFor([&] { return !window; }));
}

TEST_F(PreviewOnScreen, ItsDialogDoesNotEndWithAWindowThatHasJustBeenClosed) {
  Open();
  // The widget is still there after this call, so the dialog below opens before the old window is
  // quite gone.
  viewer->Window().Destroy();
  window->activateWindow();  // A late message of the window system does this.
  report->PrintPreviewEx(zrpgsAll, false, false);
  ZRProcessEvents(50);
  EXPECT_TRUE(report->Running());
  QApplication::closeAllWindows();
  EXPECT_TRUE(WaitFor([&] { return !report->Running(); }));
}

TEST_F(PreviewOnScreen, AWindowThatEndsBelowADialogCancelsIt) {
  Open();
  // Runs inside the command below while the file dialog is open. The command must then return
  // although its window no longer exists.
  WhenShown<QFileDialog>([&](QFileDialog&) { delete window; });
  viewer->DoToolbarCommand(zrtctSaveDocument);
  EXPECT_FALSE(window || report->Running());
}

TEST_F(PreviewOnScreen, AHandlerMayEndTheWindowOrTheControlInAnyEvent) {
  const std::function<void()> ends[] = {
      [&] { viewer.reset(); },
      [&] { delete window; },
      [&] { window->close(), viewer.reset(); },
  };
  for (const auto& end : ends) {
    for (const std::string_view moment :
         {"MouseDown", "PageClick", "CurPageChange", "StatusChange", "DblClick", "MouseUp",
          "KeyDown", "KeyPress", "ToolbarCommandClick"}) {
      Open();
      const auto events = EventLog::Connect(*viewer, _IZRPrintViewerEvents::info);
      bool hasEnded = false;
      events->Handler = [&](std::string_view event) {
        // Ends things once only, as a later event of the same name would find the viewer or the
        // window already null.
        if (event == moment && !std::exchange(hasEnded, true)) end();
      };
      const auto& button = Item<QToolButton>(*window, ZRViewer::kZoomInButton);
      // Both positions are worked out before the first event, so no deleted widget is asked for
      // one. The input has to set off each of the nine events, since a round whose event never
      // comes keeps its window and fails the wait below.
      Do(MoveOnPage(2, 40, 40) + " click --repeat 2 --delay 1 1 " + MoveTo(button, {9, 9}) +
         " key Escape equal click 1");
      EXPECT_TRUE(WaitFor([&] { return !window; })) << moment;
      EXPECT_FALSE(report->Running()) << moment;
    }
  }
}

}  // namespace
}  // namespace testing_support
