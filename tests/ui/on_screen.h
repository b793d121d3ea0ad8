// The fixture of tests with real windows, which run on an X server of their own.
#pragma once

#include <fcntl.h>
#include <gtest/gtest.h>
#include <signal.h>
#include <sys/prctl.h>
#include <sys/wait.h>
#include <unistd.h>

#include <QApplication>
#include <QProcess>
#include <QTimer>
#include <QWidget>
#include <cstdio>
#include <functional>

#include "platform/com/control.h"

class OnScreen : public testing::Test {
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
    // The clicks fit the usual size and Qt's own look, not the desktop of whoever runs the tests.
    setenv("XDG_CURRENT_DESKTOP", "none", 1);
    setenv("QT_QPA_PLATFORMTHEME", "gnome", 1);  // where Enter presses buttons
    for (const char* wish : {"QT_STYLE_OVERRIDE", "QT_SCALE_FACTOR", "QT_FONT_DPI"}) unsetenv(wish);
  }
  static void TearDownTestSuite() {
    delete QCoreApplication::instance();  // before its display goes
    kill(server, SIGTERM);
    waitpid(server, nullptr, 0);
  }

  // Does something with the next dialog or menu of the engine.
  template <class Widget, class Action>
  static void WhenShown(Action action) {
    QTimer::singleShot(10, [action] {
      QWidget* const menu = QApplication::activePopupWidget();
      if (auto* shown = qobject_cast<Widget*>(menu ? menu : QApplication::activeModalWidget())) {
        action(*shown);
      } else {
        WhenShown<Widget>(action);
      }
    });
  }

  static bool WaitFor(const std::function<bool()>& holds) {
    for (int turn = 0; turn < 1000 && !holds(); ++turn) ZRProcessEvents(10);
    return holds();
  }
  // The commands are those of xdotool.
  static void Do(const QString& commands) {
    QProcess user;
    user.start("xdotool", commands.split(' '));
    ASSERT_TRUE(WaitFor([&] { return user.state() == QProcess::NotRunning; }));
    QApplication::sync();
  }
  static QString MoveTo(const QWidget& widget, QPoint point) {
    const QPoint place = widget.mapToGlobal(point) * widget.devicePixelRatioF();
    return QString("mousemove %1 %2").arg(place.x()).arg(place.y());
  }
  static void Click(const QWidget& widget) {
    Do(MoveTo(widget, widget.rect().center()) + " click 1");
  }

  // The widget of a form's item or a toolbar's, by its id.
  template <class Widget>
  static Widget& Item(const QWidget& window, int id) {
    auto* const item = window.findChild<Widget*>(QString::number(id));
    if (!item) throw std::out_of_range("the window has no such item: " + std::to_string(id));
    return *item;
  }

  // Keeps a picture of the window for a look, where ZR_SCREENSHOTS names a folder.
  static void Screenshot(QWidget& window, const QString& name) {
    const QString folder = qEnvironmentVariable("ZR_SCREENSHOTS");
    if (!folder.isEmpty()) window.grab().save(folder + '/' + name + ".png");
  }

  static inline pid_t server = 0;
};
