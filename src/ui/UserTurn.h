// While a dialog waits for the user in the middle of a report's work, the wait cursor and the
// progress window step aside: the one would say that nothing can be clicked, and the other, which
// stays on top, could hide the dialog.
#pragma once

#include <QApplication>
#include <QPointer>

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
    if (isBusy_) QApplication::restoreOverrideCursor();
    if (progress_) progress_->Appear();
  }

 private:
  QPointer<CProgressDlg> progress_;
  const bool isBusy_;
};
