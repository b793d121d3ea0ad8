// Runs the window module on a display of its own.
#include <gmock/gmock.h>

#include <QAbstractButton>
#include <QApplication>
#include <QDialog>
#include <QFileDialog>
#include <QLineEdit>
#include <QMessageBox>
#include <clocale>
#include <thread>

#include "Reuse/Window/UserInterface.h"
#include "support/temporary_folder.h"
#include "ui/on_screen.h"

using namespace ZRReuse;

namespace {

// Checks that a question is written to stderr, and nothing else with it, where no dialog can be
// shown. The tests without a display use this for a process with no application or with a bare
// one, and a later test uses it for a second thread. The tests on the X server set a WhenShown()
// action first and then make the call, which blocks until that action has closed the dialog.
bool MessageIsLogged() {
  testing::internal::CaptureStderr();
  AskYesNo(u"text");
  return testing::internal::GetCapturedStderr() == "message: text\n";
}

TEST(WithoutDisplay, MessagesAreLogged) {
  setenv("QT_QPA_PLATFORM", "offscreen", 1);
  EXPECT_TRUE(MessageIsLogged());
  EXPECT_FALSE(QCoreApplication::instance());
  int count = 0;
  // Qt keeps a reference to the count, so the variable is declared before the application to
  // outlive it.
  const QCoreApplication bare(count, nullptr);  // a host without windows
  EXPECT_TRUE(MessageIsLogged());
}

// A display that is named but not there ends many programs. The second application is for a host
// that has ended the first one.
TEST(WithoutDisplay, AMissingServerDoesNotEndTheHost) {
  GTEST_FLAG_SET(death_test_style, "threadsafe");  // Other tests may have started threads.
  const auto ask = [] {
    setenv("DISPLAY", ":4711", 1);
    // Without this, a platform named in the environment would be used and the missing display
    // never tried.
    unsetenv("QT_QPA_PLATFORM");
    AskYesNo(u"first");
    delete QCoreApplication::instance();
    // An unanswered question counts as no, so false becomes the exit code 0 that the test expects.
    std::exit(AskYesNo(u"second"));
  };
  EXPECT_EXIT(ask(), testing::ExitedWithCode(0), "^message: first\nmessage: second\n$");
}

TEST_F(OnScreen, QuestionsAreAnsweredByTheUser) {
  // Copied into a string, since a later setlocale() may overwrite what the pointer shows.
  // QApplication sets the locale from the environment when it is made, and the host must not
  // notice.
  const std::string locale = std::setlocale(LC_ALL, nullptr);
  UserInterface& windows = CurrentUserInterface();
  ASSERT_TRUE(QCoreApplication::instance());
  EXPECT_EQ(std::setlocale(LC_ALL, nullptr), locale);

  WhenShown<QMessageBox>([](QMessageBox& box) {
    EXPECT_EQ(box.windowTitle(), "消息");
    EXPECT_EQ(box.textFormat(), Qt::PlainText);
    EXPECT_EQ(box.text(), "<b>保存?</b>");
    for (auto* button : box.buttons()) {
      if (button->text() == "是") button->click();
    }
  });
  EXPECT_TRUE(windows.ShowMessage(u"<b>保存?</b>", MessageStyle::YesNo));
  WhenShown<QMessageBox>([](QMessageBox& box) { box.close(); });
  EXPECT_FALSE(windows.ShowMessage(u"?", MessageStyle::YesNo));

  // Qt allows widgets in the main thread only, so a question from another one is logged although a
  // display is there.
  std::thread([] { EXPECT_TRUE(MessageIsLogged()); }).join();
}

// A small screen shows the button, and the text has its beginning and its end.
TEST_F(OnScreen, LongMessagesLeaveRoomForTheirButton) {
  UserInterface& windows = CurrentUserInterface();
  std::u16string query = u"select";
  // Each line has 27 characters, so 80 of them make 2160 and exceed both the 2000 characters and
  // the 30 lines checked below. The other two texts exceed mainly one limit each.
  for (int line = 0; line < 80; ++line) query += u"\n  price * amount as total,";
  for (const std::u16string& text :
       {query, std::u16string(30000, u'茶'), std::u16string(3000, u'\n')}) {
    WhenShown<QMessageBox>([&](QMessageBox& box) {
      EXPECT_LT(box.height(), 700);
      EXPECT_LE(box.text().size(), 2000);
      EXPECT_LT(box.text().count('\n'), 30);
      EXPECT_TRUE(box.text().startsWith("select") && box.text().endsWith("no such table"));
      box.close();
    });
    windows.ShowMessage(u"select" + text + u"no such table", MessageStyle::Error);
  }
}

TEST_F(OnScreen, SaveDialogProposesAndReturnsAPath) {
  const TemporaryFolder folder;
  const auto proposed = (folder.path / "a.txt").u16string();
  // The backslash must count as a separator, and the colon and the question mark must go, which
  // leaves a.txt in the folder.
  const auto careless = folder.path.u16string() + u"\\a:.t?xt";
  UserInterface& windows = CurrentUserInterface();
  WhenShown<QFileDialog>([](QFileDialog& dialog) {
    EXPECT_EQ(dialog.nameFilters(), QStringList({"文本文件(*.txt)", "全部文件(*)"}));
    dialog.findChild<QLineEdit*>()->setText("b");
    // QFileDialog makes accept() protected, but it is public in QDialog, and the virtual call
    // still reaches the file dialog's own.
    static_cast<QDialog&>(dialog).accept();
  });
  EXPECT_EQ(windows.ChooseSaveFile(u"文本文件", u"txt", proposed), (folder.path / "b").u16string());
  WhenShown<QFileDialog>([&](QFileDialog& dialog) {
    EXPECT_EQ(dialog.selectedFiles().value(0).toStdU16String(), proposed);
    dialog.reject();
  });
  EXPECT_EQ(windows.ChooseSaveFile(u"文本文件", u"txt", careless), u"");
}

TEST_F(OnScreen, OnlyWebAddressesOpen) {
  UserInterface& windows = CurrentUserInterface();
  for (const bool web : {true, false}) {
    WhenShown<QDialog>([web](QDialog& dialog) {
      for (auto* button : dialog.findChildren<QAbstractButton*>()) {
        EXPECT_TRUE(!button->text().startsWith("打开") || button->isEnabled() == web);
      }
      dialog.reject();
    });
    windows.ShowRequestFailure(u"失败", web ? u"http://x/a" : u"file:///bin/sh");
  }
}

}  // namespace
