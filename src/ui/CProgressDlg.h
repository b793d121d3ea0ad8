// The small window with a text and an endless bar that shows while a report works.
//
// No event loop runs during that work, and running one would also run the host's timers in the
// middle of the report. So events are processed only until the window is on the screen; from then
// on it paints itself directly.
#pragma once

#include <QFrame>

class QLabel;
class QProgressBar;

class CProgressDlg final : public QFrame {
 public:
  // Gives null while no progress is shown.
  static CProgressDlg* Current();
  static void ShowText(const QString& text);
  static void End();

  void Appear();
  void Advance();

 private:
  CProgressDlg();

  QLabel* const text_;
  QProgressBar* const bar_;
};
