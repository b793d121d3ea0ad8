// While a dialog waits for the user in the middle of a report's work, the wait cursor and the
// progress window step aside: the one would say that nothing can be clicked, and the other, which
// stays on top, could hide the dialog.
//
// When the dialog has closed, the work goes on and no events run for a while. So the screen first
// gets the time to show what lay below it.
#pragma once

#include <QApplication>
#include <QEventLoop>
#include <QPointer>
#include <QTimer>

#include "ui/CProgressDlg.h"

class UserTurn {
 public:
  UserTurn() : progress_(CProgressDlg::Current()), isBusy_(QApplication::overrideCursor()) {
    if (progress_ && progress_->isHidden()) progress_.clear();
    if (progress_) progress_->hide();
    if (isBusy_) QApplication::setOverrideCursor(Qt::ArrowCursor);
  }
  UserTurn(const UserTurn&) = delete;
  UserTurn& operator=(const UserTurn&) = delete;
  ~UserTurn() {
    ShowWhatLayBelow();
    if (isBusy_) QApplication::restoreOverrideCursor();
    if (progress_) progress_->Appear();
  }

 private:
  // The window system needs a moment to ask for it. Keys and clicks wait until the work is done.
  static void ShowWhatLayBelow() {
    constexpr int kMoment = 50;
    QEventLoop loop;
    QTimer::singleShot(kMoment, &loop, &QEventLoop::quit);
    loop.exec(QEventLoop::ExcludeUserInputEvents);
  }

  QPointer<CProgressDlg> progress_;
  const bool isBusy_;
};
