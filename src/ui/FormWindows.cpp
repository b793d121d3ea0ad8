/*
 * Shows a form through a FormWidget, either in a dialog or inside another widget. The modal way
 * blocks until the dialog is done, and the outcome is left in the form. The other two return at
 * once with a QtFormWindow, through which the owner refreshes the content, moves the window and
 * finally closes it by destroying the object. The form must outlive that object, whose destructor
 * still detaches the content from it.
 */
#include "ui/FormWindows.h"

#include <QDialog>
#include <QScreen>
#include <QVBoxLayout>
#include <optional>

#include "ui/FormWidget.h"
#include "ui/QtWindow.h"
#include "ui/UserTurn.h"
#include "ui/application.h"
#include "ui/failures.h"
#include "ui/texts.h"

namespace {

using ZRReuse::Form;

class FormDialog final : public QDialog {
 public:
  FormDialog(Form& form, FormWidget::Runner run, QWidget* parent)
      : QDialog(parent), Content(new FormWidget(form, std::move(run), this)) {
    setWindowTitle(ToQt(form.Title));
    setAttribute(Qt::WA_QuitOnClose, false);
    auto* const layout = new QVBoxLayout(this);
    layout->setContentsMargins({});
    layout->addWidget(Content);
    // The dialog's own code says nothing of the outcome: any result of the form ends it as
    // accepted.
    Content->OnResult = [this] { done(Accepted); };
  }

  FormWidget* const Content;

 private:
  // Escape and the window's close button come here.
  void reject() override {
    const QPointer<FormDialog> alive(this);
    // The form hears of the cancellation first. The dialog then closes whether or not the form has
    // set a result, unless the command has already destroyed it.
    Content->Command(ZRReuse::IDCANCEL);
    if (alive) QDialog::reject();
  }
};

class QtFormWindow final : public ZRReuse::FormWindow {
 public:
  QtFormWindow(QWidget* window, FormWidget* content) : window_(window), content_(content) {
    window->show();
  }
  ~QtFormWindow() override {
    // Detaching comes first, so that nothing the window does while it is retired reaches the form.
    // Either pointer is null if Qt has already deleted its widget along with a parent.
    if (content_) content_->Detach();
    if (window_) Retire(*window_);
  }

  // A child widget counts as open as long as it exists. A dialog is only hidden when it is done,
  // so a hidden window counts as closed.
  bool IsOpen() const override { return window_ && !(window_->isWindow() && window_->isHidden()); }
  QWidget* GetWidget() const override { return window_; }
  void Update() override {
    if (content_) content_->Update();
  }
  void Uncover(const platform::Rect& place) override;

 private:
  const QPointer<QWidget> window_;
  const QPointer<FormWidget> content_;
};

// The window goes where it moves least, among the places beside the one that it covers.
void QtFormWindow::Uncover(const platform::Rect& place) {
  if (!IsOpen() || !window_->isWindow() || !window_->parentWidget()) return;
  // The place is given in the parent's coordinates, while windows are moved in those of the
  // screen.
  const QRect covered(window_->parentWidget()->mapToGlobal(ToQt(place).topLeft()),
                      ToQt(place).size());
  const QRect now = window_->frameGeometry(), screen = window_->screen()->availableGeometry();
  if (!now.intersects(covered)) return;
  // Say the window is 300 by 200 at (100, 100) and covers a place of 200 by 40 at (150, 150). The
  // corners tried are (100, 190), (100, -50), (350, 100) and (-150, 100), at distances of 90, 150,
  // 250 and 250. The first wins if the window fits on the screen there. If no place fits, the
  // window stays.
  std::optional<QPoint> nearest;
  for (const QPoint corner :
       {QPoint(now.x(), covered.bottom() + 1), QPoint(now.x(), covered.top() - now.height()),
        QPoint(covered.right() + 1, now.y()), QPoint(covered.left() - now.width(), now.y())}) {
    const bool isNearer = !nearest || (corner - now.topLeft()).manhattanLength() <
                                          (*nearest - now.topLeft()).manhattanLength();
    if (isNearer && screen.contains(QRect(corner, now.size()))) nearest = corner;
  }
  if (nearest) window_->move(*nearest);
}

}  // namespace

// The dialog is not on the stack, for the host may destroy its parent while it is shown.
void RunFormDialog(Form& form) {
  const QPointer<FormDialog> dialog = new FormDialog(form, RunAndShowFailure, OwnerOfNewWindow());
  const UserTurn turn;
  dialog->exec();
  // If the dialog went with its parent, the pointer is null and this does nothing.
  delete dialog;
}

std::unique_ptr<ZRReuse::FormWindow> OpenFormDialog(Form& form, QWidget& parent,
                                                    std::shared_ptr<WindowFamily> family) {
  // A result left from an earlier showing would close the dialog at its next Update.
  form.Result.reset();
  auto* const dialog = new FormDialog(
      form, [family](const auto& call) { family->Run(call); }, &parent);
  return std::make_unique<QtFormWindow>(dialog, dialog->Content);
}

std::unique_ptr<ZRReuse::FormWindow> EmbedFormWidget(Form& form, QWidget* parent) {
  // The widget is both window and content here. OnResult is not set, so a result closes nothing by
  // itself.
  auto* const widget = new FormWidget(form, RunAndShowFailure, parent);
  widget->setAttribute(Qt::WA_QuitOnClose, false);
  widget->adjustSize();
  return std::make_unique<QtFormWindow>(widget, widget);
}
