// The widget of every window that the engine paints. It hands its events to a CZRWindowBase.
#pragma once

#include <QTimer>
#include <QWidget>
#include <map>

#include "Reuse/Window/CZRWindowBase.h"
#include "ui/WindowFamily.h"

class ViewWidget final : public QWidget {
 public:
  ViewWidget(std::shared_ptr<WindowFamily> family, ZRReuse::CZRWindowBase& handler, QWidget* parent,
             Qt::WindowFlags flags = {});
  ~ViewWidget() override;

  // The handler is null once the window has ended.
  ZRReuse::CZRWindowBase* Handler() const { return handler_; }
  // Tells the handlers of this window and of its children that it ends. They hear nothing more
  // afterwards.
  void End();
  // Ends the window without a word to its handler, which is going away.
  void Detach();

  // Qt keeps the resize events of a hidden widget for later; the engine lays out at once.
  void ReportSize();
  QTimer& Timer(std::int32_t id);

  QSize sizeHint() const override { return preferredSize; }
  QSize preferredSize;

 private:
  bool event(QEvent* event) override;
  void paintEvent(QPaintEvent* event) override;

  bool IsFrame() const { return handler_ && family_->Frame == handler_; }
  void Run(const std::function<void(ZRReuse::CZRWindowBase&)>& call);
  void HandleMouse(const QMouseEvent& event);
  void HandleKey(const QKeyEvent& event);
  void HandleFocus(const QFocusEvent& event);
  void ShowCursor(ZRReuse::Cursor cursor);

  const std::shared_ptr<WindowFamily> family_;
  ZRReuse::CZRWindowBase* handler_;
  bool isEnding_ = false;
  bool hasFailedToPaint_ = false;
  QSize reportedSize_;
  ZRReuse::Cursor cursor_ = ZRReuse::Cursor::Arrow;
  std::map<std::int32_t, QTimer> timers_;
};
