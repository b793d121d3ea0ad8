/*
 * Makes the engine's windows out of ViewWidgets and carries out its calls on them. CreateFrame
 * founds a WindowFamily, and what is made from the frame or its children shares it. A widget may
 * end before its handle does, so calls that need it ask Exists first. Without it, the calls that
 * make a window or control turn to the base class, and OpenForm gives null.
 */
#include "ui/QtViewWindow.h"

#include <QApplication>
#include <QClipboard>
#include <QMenu>
#include <QScreen>

#include "ui/FormWindows.h"
#include "ui/QtEditBox.h"
#include "ui/QtListBox.h"
#include "ui/QtScrollBar.h"
#include "ui/QtToolbar.h"
#include "ui/TooltipWidget.h"
#include "ui/texts.h"

using namespace ZRReuse;

std::unique_ptr<ViewWindow> QtViewWindow::CreateFrame(CZRWindowBase& handler,
                                                      platform::Object& owner, QWidget* parent,
                                                      platform::Size size) {
  auto family = std::make_shared<WindowFamily>(owner);
  auto* const widget = new ViewWidget(family, handler, parent);
  // Exists of every handle in the family asks for this pointer, so it has to be set before the
  // engine uses the frame.
  family->Frame = &handler;
  widget->preferredSize = {size.width, size.height};
  widget->resize(widget->preferredSize);
  widget->setSizePolicy(QSizePolicy::Expanding, QSizePolicy::Expanding);
  // The engine says which clicks give the frame the focus.
  widget->setFocusPolicy(Qt::TabFocus);
  if (!parent) widget->setFocus();
  return std::make_unique<QtViewWindow>(std::move(family), widget);
}

QtViewWindow::~QtViewWindow() {
  HideTooltip();
  // The base class hides the widget after this. Detaching first keeps the events of that from the
  // handler, which gets no OnDestroy on this path either. For a frame it also makes the family's
  // other handles stop existing.
  if (widget_) widget_->Detach();
}

void QtViewWindow::SetRect(const platform::Rect& rect) {
  if (!Exists()) return;
  // A window of its own keeps its place and takes only the size.
  widget_->isWindow() ? widget_->resize(ToQt(rect).size()) : widget_->setGeometry(ToQt(rect));
  // Qt puts off the resize event of a hidden widget, so the size is reported here. Where the event
  // did come, the handler may have ended the widget, hence the second test, and ReportSize doesn't
  // report the same size twice.
  if (Exists()) widget_->ReportSize();
}

// The handler may replace this handle, so nothing of it is used after End.
void QtViewWindow::Destroy() {
  if (!Exists()) return;
  const QPointer<ViewWidget> widget = widget_;
  widget->End();
  // The local pointer is null if the widget was deleted during End.
  if (widget) Retire(*widget);
}

std::unique_ptr<ViewWindow> QtViewWindow::CreateChild(CZRWindowBase& handler) {
  if (!Exists()) return ViewWindow::CreateChild(handler);
  auto* const child = new ViewWidget(family_, handler, widget_);
  // The child has no area until SetRect gives it one. Qt doesn't show a child that is added to a
  // visible parent, so show is called here.
  child->resize(0, 0);
  child->show();
  return std::make_unique<QtViewWindow>(family_, child);
}

std::unique_ptr<ViewWindow> QtViewWindow::CreatePopup(CZRWindowBase& handler, platform::Point at,
                                                      platform::Size size) {
  if (!Exists()) return ViewWindow::CreatePopup(handler, at, size);
  auto* const popup = new ViewWidget(family_, handler, widget_, Qt::Popup);
  const QRect screen = widget_->screen()->availableGeometry();
  QPoint place = widget_->mapToGlobal(ToQt(at));
  // On a screen from 0 to 1919, a popup 200 wide that is asked for at 1800 moves to 1719. If it is
  // wider than the screen, its left edge wins.
  place.setX(std::max(std::min(place.x(), screen.right() - size.width), screen.left()));
  popup->setGeometry({place, QSize(size.width, size.height)});
  popup->show();
  return std::make_unique<QtViewWindow>(family_, popup);
}

std::unique_ptr<Toolbar> QtViewWindow::CreateToolbar(ToolbarHandler& handler) {
  if (!Exists()) return ViewWindow::CreateToolbar(handler);
  return CreateQtToolbar(family_, *widget_, handler);
}

std::unique_ptr<ScrollBar> QtViewWindow::CreateScrollBar(Axis axis, ScrollHandler handler) {
  if (!Exists()) return ViewWindow::CreateScrollBar(axis, {});
  return CreateQtScrollBar(family_, *widget_, axis, std::move(handler));
}

std::unique_ptr<EditBox> QtViewWindow::CreateEditBox(EditHandler handler) {
  if (!Exists()) return ViewWindow::CreateEditBox({});
  return CreateQtEditBox(family_, *widget_, std::move(handler));
}

std::unique_ptr<ListBox> QtViewWindow::CreateListBox(ListHandler handler) {
  if (!Exists()) return ViewWindow::CreateListBox({});
  return CreateQtListBox(family_, *widget_, std::move(handler));
}

std::unique_ptr<FormWindow> QtViewWindow::OpenForm(Form& form) {
  return Exists() ? OpenFormDialog(form, *widget_, family_) : nullptr;
}

void QtViewWindow::Invalidate(const std::optional<platform::Rect>& rect) {
  // Without a rectangle the whole view is painted again. The painting itself comes later, with
  // Qt's next paint event.
  if (Exists()) widget_->update(rect ? ToQt(*rect) : widget_->rect());
}

void QtViewWindow::Scroll(const platform::Rect& area, std::int32_t dx, std::int32_t dy) {
  if (!Exists()) return;
  // An area 100 wide that moves by 100 keeps none of its pixels, so it is only painted anew. The
  // 64 bits let even the smallest 32-bit number have an absolute value.
  const bool keepsPixels =
      std::abs(std::int64_t{dx}) < area.Width() && std::abs(std::int64_t{dy}) < area.Height();
  keepsPixels ? widget_->scroll(dx, dy, ToQt(area)) : widget_->update(ToQt(area));
}

std::int32_t QtViewWindow::TrackMenu(std::span<const MenuItem> items, platform::Point at) {
  if (!Exists() || items.empty()) return 0;
  // The menu is a child of the view and runs its own event loop. If the view is deleted meanwhile,
  // the menu goes with it and this pointer turns null.
  const QPointer<QMenu> menu = new QMenu(widget_);
  for (const MenuItem& item : items) {
    // Id 0 marks a separator, which can't be chosen, so 0 is free to mean that nothing was chosen.
    QAction* const action = item.Id ? menu->addAction(ToQt(item.Text)) : menu->addSeparator();
    // The id travels as the action's name: 57 becomes "57" and is turned back into 57 at the end.
    action->setObjectName(QString::number(item.Id));
    action->setEnabled(item.IsEnabled);
    action->setCheckable(item.IsChecked);
    action->setChecked(item.IsChecked);
    if (item.IsDefault) menu->setDefaultAction(action);
  }
  const QAction* const chosen = menu->exec(widget_->mapToGlobal(ToQt(at)));
  if (!menu) return 0;
  // The chosen action belongs to the menu, and the delayed deletion keeps it alive for the next
  // line.
  menu->deleteLater();
  return chosen ? chosen->objectName().toInt() : 0;
}

void QtViewWindow::ShowTooltip(std::u16string_view text, platform::Point topLeft) {
  if (!Exists()) return;
  HideTooltip();
  tooltip_ = new TooltipWidget(*widget_, ToQt(text), ToQt(topLeft));
}

// The pointer clears itself on deletion, so a second call does nothing, even if the top-level
// window has already deleted the tooltip.
void QtViewWindow::HideTooltip() { delete tooltip_; }

void QtViewWindow::SetClipboardText(std::u16string_view text) {
  if (Exists()) QApplication::clipboard()->setText(ToQt(text));
}

void QtViewWindow::StartTimer(std::int32_t id, std::int32_t milliseconds) {
  // Starting a timer that still runs begins its wait anew. It fires once for each start, and a
  // negative time counts as 0.
  if (Exists()) widget_->Timer(id).start(std::max(milliseconds, 0));
}

void QtViewWindow::StopTimer(std::int32_t id) {
  if (Exists()) widget_->Timer(id).stop();
}
