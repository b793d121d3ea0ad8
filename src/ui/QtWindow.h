// The part that all handles of windows have in common: a widget that may go away by itself.
#pragma once

#include <QPointer>
#include <QWidget>

#include "ui/WindowFamily.h"
#include "ui/geometry.h"

// A widget may be in the middle of an event when the engine lets go of it. So it is hidden now and
// deleted later.
inline void Retire(QWidget& widget) {
  widget.hide();
  widget.deleteLater();
}

// Handle is one of the engine's window classes, and Widget what stands for it on the screen.
template <class Handle, class Widget>
class QtWindow : public Handle {
 public:
  // The widget belongs to its parent, if it has one, and to this handle.
  QtWindow(std::shared_ptr<WindowFamily> family, Widget* widget)
      : family_(std::move(family)), widget_(widget) {
    widget->setAttribute(Qt::WA_NoMousePropagation);
  }
  ~QtWindow() override {
    if (!widget_) return;
    widget_->blockSignals(true);
    Retire(*widget_);
  }

  bool Exists() const override { return widget_ && family_->Frame; }

  platform::Rect GetRect() const override {
    return this->Exists() ? FromQt(widget_->geometry()) : platform::Rect{};
  }
  void SetRect(const platform::Rect& rect) override {
    if (this->Exists()) widget_->setGeometry(ToQt(rect));
  }
  void Show(bool isShown) override {
    if (this->Exists()) widget_->setVisible(isShown);
  }
  bool IsShown() const override { return this->Exists() && !widget_->isHidden(); }
  void SetFocus() override {
    if (this->Exists()) widget_->setFocus();
  }
  bool HasFocus() const override { return this->Exists() && widget_->hasFocus(); }

 protected:
  const std::shared_ptr<WindowFamily> family_;
  const QPointer<Widget> widget_;
};
