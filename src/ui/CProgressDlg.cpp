/*
 * Keeps at most one progress window: the first ShowText makes it, later ones reuse it and set the
 * bar back to its first step, and End deletes it. Events are processed only while a hidden window
 * comes up; after that, Appear and Advance repaint directly.
 */
#include "ui/CProgressDlg.h"

#include <QApplication>
#include <QDeadlineTimer>
#include <QLabel>
#include <QPointer>
#include <QProgressBar>
#include <QScreen>
#include <QThread>
#include <QVBoxLayout>
#include <QWindow>

#include "ui/application.h"

namespace {

constexpr int kSteps = 10, kWidth = 360;
// The wait for the window ends after this time, in case the window system never answers.
constexpr std::chrono::milliseconds kLongestWait{500};

// Only the thread of the application gets here.
QPointer<CProgressDlg> current;

}  // namespace

CProgressDlg::CProgressDlg()
    : QFrame(nullptr, Qt::Tool | Qt::FramelessWindowHint | Qt::WindowStaysOnTopHint |
                          Qt::WindowDoesNotAcceptFocus),
      text_(new QLabel),
      bar_(new QProgressBar) {
  setObjectName("progress");
  setAttribute(Qt::WA_ShowWithoutActivating);
  // The window doesn't count when Qt decides whether the last one has closed and the application
  // should quit.
  setAttribute(Qt::WA_QuitOnClose, false);
  setFrameStyle(QFrame::Box | QFrame::Plain);
  setFixedWidth(kWidth);
  text_->setObjectName("1003");
  text_->setTextFormat(Qt::PlainText);
  bar_->setObjectName("1001");
  bar_->setRange(0, kSteps);
  bar_->setTextVisible(false);
  auto* const layout = new QVBoxLayout(this);
  layout->addWidget(text_);
  layout->addWidget(bar_);
}

CProgressDlg* CProgressDlg::Current() { return current; }

void CProgressDlg::ShowText(const QString& text) {
  if (!current) current = new CProgressDlg;
  current->text_->setText(text);
  current->bar_->setValue(1);
  current->Appear();
}

// Without a progress this deletes null, which does nothing. The pointer clears itself, so the next
// ShowText makes a new window.
void CProgressDlg::End() { delete current; }

void CProgressDlg::Appear() {
  // The host's timers may end the progress while events are processed.
  const QPointer<CProgressDlg> alive(this);
  if (isHidden()) {
    adjustSize();
    const QWidget* const owner = OwnerOfNewWindow();
    move((owner ? owner->frameGeometry() : screen()->availableGeometry()).center() -
         rect().center());
    show();
    const QDeadlineTimer deadline(kLongestWait);
    while (alive && isVisible() && !windowHandle()->isExposed() && !deadline.hasExpired()) {
      // Clicks and keys stay in the queue, so they can't start anything in the middle of the
      // report.
      QApplication::processEvents(QEventLoop::ExcludeUserInputEvents);
      QThread::msleep(1);
    }
  }
  if (alive) repaint();
}

void CProgressDlg::Advance() {
  // Goes from 1 to 10 and around: 9 becomes 10, and 10 becomes 1, so the bar is never empty again.
  bar_->setValue(bar_->value() % kSteps + 1);
  repaint();
}
