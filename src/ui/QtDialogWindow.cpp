/*
 * Provides a window that a caller fills with its own controls, shows and, if it likes, waits for.
 * The controls are created as children of the widget from GetWidget and must exist before Show,
 * which puts them into the layout. WaitForEnd then runs a nested event loop. The user's close, a
 * call of Close and the widget's destruction all lead to End, which stops that loop and runs the
 * callback at most once.
 */
#include "ui/QtDialogWindow.h"

#include <QCloseEvent>
#include <QScreen>
#include <QVBoxLayout>

#include "ui/QtWindow.h"
#include "ui/UserTurn.h"
#include "ui/application.h"
#include "ui/failures.h"
#include "ui/icons.h"
#include "ui/texts.h"

namespace {

// Window managers don't maximize what Qt calls a dialog, so this is an ordinary window.
class DialogWidget final : public QWidget {
 public:
  explicit DialogWidget(std::function<void()> onEnd)
      : QWidget(OwnerOfNewWindow(), Qt::Window), onEnd_(std::move(onEnd)) {
    setObjectName("print preview");
    setAttribute(Qt::WA_QuitOnClose, false);
    setWindowIcon(IconOf(ZRReuse::glyphs::kPrintPreview, palette().windowText().color()));
    (new QVBoxLayout(this))->setContentsMargins({});
  }
  // An owner that is destroyed takes this window with it. The waiting loop must be released and
  // the end reported then too; after Close there is nothing left to do.
  ~DialogWidget() override { End(); }

  void Close() {
    Retire(*this);
    End();
  }

  QPointer<QEventLoop> Waiting;
  std::function<bool()> MayClose;

 private:
  // Qt marks what comes from the user as spontaneous. The window may end during the question.
  void closeEvent(QCloseEvent* event) override {
    const QPointer<DialogWidget> alive(this);
    bool mayClose = true;
    // A close that the program asks for goes ahead without the question. The lambda holds its own
    // copy of the question, which stays valid if the window is destroyed while it is asked.
    if (event->spontaneous() && MayClose)
      RunAndShowFailure([&, ask = MayClose] { mayClose = ask(); });
    event->setAccepted(mayClose);
    if (mayClose && alive) Close();
  }

  void End() {
    if (Waiting) Waiting->quit();
    // The callback is taken out before it runs, so coming here again, even from within it, finds
    // none.
    if (const auto onEnd = std::exchange(onEnd_, nullptr)) RunAndShowFailure(onEnd);
  }

  std::function<void()> onEnd_;
};

class QtDialogWindow final : public ZRReuse::DialogWindow {
 public:
  explicit QtDialogWindow(DialogWidget* widget) : widget_(widget) {}
  ~QtDialogWindow() override {
    if (widget_) Retire(*widget_);
  }

  QWidget* GetWidget() const override { return widget_; }

  void SetTitle(std::u16string_view title) override {
    if (widget_) widget_->setWindowTitle(ToQt(title));
  }

  void SetCloseQuestion(std::function<bool()> mayClose) override {
    if (widget_) widget_->MayClose = std::move(mayClose);
  }

  void Show(platform::Size size, bool isMaximized, bool isModal) override {
    if (!widget_) return;
    const QWidget* const owner = widget_->parentWidget();
    const QRect screen = (owner ? owner : widget_.data())->screen()->availableGeometry();
    // On a screen of 1920 by 1080 a wish for 2400 by 800 becomes 1920 by 800.
    QRect place({}, QSize(size.width, size.height).boundedTo(screen.size()));
    place.moveCenter((owner ? owner->geometry() : screen).center());
    // Centring on a small owner can put the corner off the screen. For an owner of 600 by 400 at
    // (0, 0), a window of 1000 by 800 would start at (-200, -200) and is moved to (0, 0).
    place.moveTopLeft({std::max(place.x(), screen.x()), std::max(place.y(), screen.y())});
    widget_->setGeometry(place);
    for (QWidget* control : widget_->findChildren<QWidget*>(Qt::FindDirectChildrenOnly)) {
      // Child windows, such as dialogs, are children too but must not be drawn into the layout.
      if (!control->isWindow()) widget_->layout()->addWidget(control);
    }
    // Qt applies a change of modality only to a hidden window, so this precedes showing it.
    widget_->setWindowModality(isModal ? Qt::ApplicationModal : Qt::NonModal);
    isMaximized ? widget_->showMaximized() : widget_->show();
  }

  void WaitForEnd() override {
    // Once the window is gone or hidden, nothing might be left to quit the loop.
    if (!widget_ || widget_->isHidden()) return;
    const UserTurn turn;
    QEventLoop loop;
    // The pointer clears itself when the loop leaves the stack, so a later End doesn't touch it.
    widget_->Waiting = &loop;
    loop.exec(QEventLoop::DialogExec);
  }

  void Close() override {
    if (widget_) widget_->Close();
  }

  void PostClose() override {
    // The caller returns to the event loop before the window closes. Qt drops the call if the
    // widget dies first.
    if (widget_) QMetaObject::invokeMethod(widget_, &DialogWidget::Close, Qt::QueuedConnection);
  }

 private:
  const QPointer<DialogWidget> widget_;
};

}  // namespace

std::unique_ptr<ZRReuse::DialogWindow> CreateQtDialogWindow(std::function<void()> onEnd) {
  return std::make_unique<QtDialogWindow>(new DialogWidget(std::move(onEnd)));
}
