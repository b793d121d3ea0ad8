/*
 * Turns Qt's events into calls of a window handler. The event method sorts them: mouse, size and
 * closing concern every view, while keys and focus are handled in the frame alone. Calls go
 * through Run, which drops them when the handler is gone or its window has another widget. A
 * handler may end or delete the widget during a call, so code that goes on afterwards checks a
 * QPointer first. End reports the destruction once, ends the inner views and then detaches the
 * handler.
 */
#include "ui/ViewWidget.h"

#include <QPaintEvent>

#include "ui/QtWindow.h"
#include "ui/icons.h"
#include "ui/input.h"
#include "ui/painting.h"

using ZRReuse::CZRWindowBase;

ViewWidget::ViewWidget(std::shared_ptr<WindowFamily> family, CZRWindowBase& handler,
                       QWidget* parent, Qt::WindowFlags flags)
    : QWidget(parent, flags), family_(std::move(family)), handler_(&handler) {
  setAttribute(Qt::WA_OpaquePaintEvent);
  // Closing the last of these windows must not quit the host's application.
  setAttribute(Qt::WA_QuitOnClose, false);
  // Without this, moves would arrive only while a button is held.
  setMouseTracking(true);
  setCursor(Qt::ArrowCursor);
}

// Qt may delete a view along with its parent, without a close event. The handler still hears of it
// here, unless the view has already ended or been detached.
ViewWidget::~ViewWidget() { End(); }

void ViewWidget::Run(const std::function<void(CZRWindowBase&)>& call) {
  // A window that is still being made is not yet its handler's.
  if (handler_ && handler_->Window().GetWidget() == this) family_->Run([&] { call(*handler_); });
}

void ViewWidget::End() {
  // OnDestroy may lead back here, for instance through the handle's Destroy.
  if (std::exchange(isEnding_, true)) return;
  const QPointer<ViewWidget> alive(this);
  // The handler is told while it is still attached, and before the views inside are ended.
  Run([](CZRWindowBase& handler) { handler.OnDestroy(); });
  if (!alive) return;
  const auto inner = findChildren<QWidget*>(Qt::FindDirectChildrenOnly);
  // Ending one child may delete others, so the list holds pointers that notice it.
  for (const auto& child : std::vector<QPointer<QWidget>>(inner.begin(), inner.end())) {
    if (auto* view = dynamic_cast<ViewWidget*>(child.data())) view->End();
    // Menus and dialogs are windows of their own, which would stay on the screen.
    if (child && child->isWindow()) child->hide();
  }
  if (alive) Detach();
}

void ViewWidget::Detach() {
  // Without a frame, no handle of the family exists for the engine any more.
  if (IsFrame()) family_->Frame = nullptr;
  handler_ = nullptr;
}

void ViewWidget::ReportSize() {
  // SetRect and the resize event both come here, and the second one finds the size already
  // reported.
  if (std::exchange(reportedSize_, size()) == size()) return;
  Run([](CZRWindowBase& handler) { handler.OnSize(); });
}

QTimer& ViewWidget::Timer(std::int32_t id) {
  // The first call for an id makes its timer and connects it. Later calls get the same one, so
  // starting and stopping concern one timer.
  const auto [entry, isNew] = timers_.try_emplace(id);
  QTimer& timer = entry->second;
  if (isNew) {
    timer.setSingleShot(true);
    timer.callOnTimeout([this, id] { Run([=](CZRWindowBase& handler) { handler.OnTimer(id); }); });
  }
  return timer;
}

// A handler may end this widget, so each case returns without touching it afterwards.
bool ViewWidget::event(QEvent* event) {
  switch (event->type()) {
    case QEvent::Resize: ReportSize(); return true;
    case QEvent::MouseButtonPress:
    case QEvent::MouseButtonDblClick:
    case QEvent::MouseButtonRelease:
    case QEvent::MouseMove: HandleMouse(static_cast<QMouseEvent&>(*event)); return true;
    case QEvent::Leave: Run([](CZRWindowBase& handler) { handler.OnMouseLeave(); }); return true;
    case QEvent::Wheel: family_->TurnWheel(static_cast<QWheelEvent&>(*event)); return true;
    case QEvent::Close:
      // This comes before End, because the widget may be gone once the handler has run.
      deleteLater();
      End();
      return true;
    default: break;
  }
  if (!IsFrame()) return QWidget::event(event);

  // Keys that a box of the toolbar left alone travel up to here, and must end here too.
  switch (event->type()) {
    case QEvent::KeyPress:
    case QEvent::KeyRelease:
      if (hasFocus()) HandleKey(static_cast<QKeyEvent&>(*event));
      return true;
    case QEvent::ShortcutOverride: {
      const auto key = VirtualKeyOf(static_cast<QKeyEvent&>(*event));
      // Accepting makes Qt deliver the key as a normal press, where a shortcut of the host would
      // otherwise take it.
      event->setAccepted(hasFocus() && key >= ZRReuse::VK_PRIOR && key <= ZRReuse::VK_DOWN);
      return true;
    }
    case QEvent::FocusIn:
    case QEvent::FocusOut: HandleFocus(static_cast<QFocusEvent&>(*event)); return true;
    case QEvent::ContextMenu: {
      // Qt asks for the mouse's menu before the button is released, which is too early. Left
      // unanswered, the event goes on to the host.
      const auto& menu = static_cast<QContextMenuEvent&>(*event);
      const platform::Point at = FromQt(menu.pos());
      if (menu.reason() != QContextMenuEvent::Keyboard) return QWidget::event(event);
      Run([=](CZRWindowBase& handler) { handler.OnMenuKey(at); });
      return true;
    }
    default: return QWidget::event(event);
  }
}

void ViewWidget::paintEvent(QPaintEvent* event) {
  const QPointer<ViewWidget> alive(this);
  Run([&](CZRWindowBase& handler) {
    try {
      PaintWithEngine(*this, event->rect(), Qt::white,
                      [&](auto& context, const auto& rect) { handler.OnPaint(context, rect); });
    } catch (...) {
      // A message box would uncover this window and make it fail again, so there is only one.
      if (!alive || std::exchange(hasFailedToPaint_, true)) return;
      // The failure is thrown again inside the family's Run once this paint event is over. With
      // the widget as its context, the timer's call is dropped if the widget is deleted first.
      QTimer::singleShot(0, this, [this, failure = std::current_exception()] {
        family_->Run([&] { std::rethrow_exception(failure); });
      });
    }
  });
}

void ViewWidget::HandleMouse(const QMouseEvent& event) {
  const auto mouse = MouseEventOf(event);
  if (!mouse) return;
  const bool isPress = event.type() == QEvent::MouseButtonPress;
  // An open popup also gets the presses outside it. Such a press closes it and doesn't reach the
  // handler.
  if (isPress && windowType() == Qt::Popup && !rect().contains(ToQt(mouse->At))) {
    close();
    return;
  }
  const QPointer<ViewWidget> alive(this);
  Run([&](CZRWindowBase& handler) {
    switch (event.type()) {
      case QEvent::MouseButtonPress: handler.OnMouseDown(*mouse); break;
      case QEvent::MouseButtonDblClick: handler.OnMouseDblClk(*mouse); break;
      case QEvent::MouseButtonRelease: handler.OnMouseUp(*mouse); break;
      default: handler.OnMouseMove(*mouse);
    }
    // The widget may still live although the handler has been detached, so both are tested.
    if (alive && handler_) ShowCursor(handler.OnSetCursor(mouse->At));
  });
}

void ViewWidget::ShowCursor(ZRReuse::Cursor cursor) {
  // The cursor is built only when its kind changes, not with each move of the mouse.
  if (std::exchange(cursor_, cursor) != cursor) setCursor(CursorOf(cursor, devicePixelRatioF()));
}

void ViewWidget::HandleKey(const QKeyEvent& event) {
  const std::int32_t shift = ShiftStatesOf(event), key = VirtualKeyOf(event);
  // Keys with Alt belong to the host's menus.
  if ((shift & (zrssAlt | zrssCtrl)) == zrssAlt) return;
  if (event.type() == QEvent::KeyRelease) {
    // A key that is held down repeats its press, but its release is reported once, at the end.
    if (!key || event.isAutoRepeat()) return;
    return Run([=](CZRWindowBase& handler) { handler.OnKeyUp(shift, key); });
  }
  const QPointer<ViewWidget> alive(this);
  // Qt gives the Delete key a control character as its text, which must not count as typed. A
  // character outside the 16-bit range arrives as one number, not as two halves.
  const auto characters = event.key() == Qt::Key_Delete ? QList<uint>() : event.text().toUcs4();
  if (key) Run([=](CZRWindowBase& handler) { handler.OnKeyDown(shift, key); });
  for (const char32_t character : characters) {
    // The handler may delete the widget at the key or at any character, so this is checked before
    // each.
    if (alive) Run([=](CZRWindowBase& handler) { handler.OnChar(character); });
  }
}

void ViewWidget::HandleFocus(const QFocusEvent& event) {
  // A menu or list that opens takes the focus only for a while, so the handler isn't told.
  if (event.reason() == Qt::PopupFocusReason) return;
  Run([&](CZRWindowBase& handler) {
    event.gotFocus() ? handler.OnSetFocus() : handler.OnKillFocus();
  });
}
