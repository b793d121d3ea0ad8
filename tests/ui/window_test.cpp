// Runs the window module on a display of its own. The order matters when all tests run in one
// process: the first ones need a process without windows.
#include <fcntl.h>
#include <gmock/gmock.h>
#include <signal.h>
#include <sys/prctl.h>
#include <sys/wait.h>
#include <unistd.h>

#include <QAbstractButton>
#include <QApplication>
#include <QDialog>
#include <QFileDialog>
#include <QLineEdit>
#include <QMessageBox>
#include <QTimer>
#include <clocale>
#include <cstdio>
#include <thread>

#include "Reuse/Utility/UserInterface.h"
#include "support/temporary_folder.h"

using namespace ZRReuse;

namespace {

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
  const QCoreApplication bare(count, nullptr);  // a host without windows
  EXPECT_TRUE(MessageIsLogged());
}

// A display that is named but not there ends many programs.
TEST(WithoutDisplay, AMissingServerDoesNotEndTheHost) {
  const auto ask = [] {
    setenv("DISPLAY", ":4711", 1);
    unsetenv("QT_QPA_PLATFORM");
    std::exit(AskYesNo(u"text"));
  };
  EXPECT_EXIT(ask(), testing::ExitedWithCode(0), "^message: text\n$");
}

class Display : public testing::Test {
 protected:
  static void SetUpTestSuite() {
    int ends[2];
    ASSERT_EQ(pipe(ends), 0);
    server = fork();
    if (server == 0) {
      prctl(PR_SET_PDEATHSIG, SIGKILL);
      const auto end = std::to_string(ends[1]);
      const int nowhere = open("/dev/null", O_WRONLY);
      dup2(nowhere, STDOUT_FILENO);
      dup2(nowhere, STDERR_FILENO);
      execlp("Xvfb", "Xvfb", "-displayfd", end.c_str(), "-nolisten", "tcp", nullptr);
      _exit(127);
    }
    close(ends[1]);
    FILE* answer = fdopen(ends[0], "r");
    int number = 0;
    ASSERT_EQ(fscanf(answer, "%d", &number), 1) << "Xvfb does not start";
    fclose(answer);
    setenv("DISPLAY", (":" + std::to_string(number)).c_str(), 1);
    setenv("QT_QPA_PLATFORM", "xcb", 1);
  }
  static void TearDownTestSuite() {
    delete QCoreApplication::instance();  // before its display goes
    kill(server, SIGTERM);
    waitpid(server, nullptr, 0);
  }

  // Does something with the next dialog of the engine.
  template <class Dialog, class Action>
  static void WhenShown(Action action) {
    QTimer::singleShot(10, [action] {
      if (auto* dialog = qobject_cast<Dialog*>(QApplication::activeModalWidget())) {
        action(*dialog);
      } else {
        WhenShown<Dialog>(action);
      }
    });
  }

  static inline pid_t server = 0;
};

TEST_F(Display, QuestionsAreAnsweredByTheUser) {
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

  std::thread([] { EXPECT_TRUE(MessageIsLogged()); }).join();
}

TEST_F(Display, SaveDialogProposesAndReturnsAPath) {
  const TemporaryFolder folder;
  const auto proposed = (folder.path / "a.txt").u16string();
  const auto careless = folder.path.u16string() + u"\\a:.t?xt";
  UserInterface& windows = CurrentUserInterface();
  WhenShown<QFileDialog>([](QFileDialog& dialog) {
    EXPECT_EQ(dialog.nameFilters(), QStringList({"文本文件(*.txt)", "全部文件(*)"}));
    dialog.findChild<QLineEdit*>()->setText("b");
    static_cast<QDialog&>(dialog).accept();
  });
  EXPECT_EQ(windows.ChooseSaveFile(u"文本文件", u"txt", proposed), (folder.path / "b").u16string());
  WhenShown<QFileDialog>([&](QFileDialog& dialog) {
    EXPECT_EQ(dialog.selectedFiles().value(0).toStdU16String(), proposed);
    dialog.reject();
  });
  EXPECT_EQ(windows.ChooseSaveFile(u"文本文件", u"txt", careless), u"");
}

TEST_F(Display, OnlyWebAddressesOpen) {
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
