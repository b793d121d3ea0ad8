// The engine's handle of a ViewWidget.
#pragma once

#include "ui/QtWindow.h"
#include "ui/ViewWidget.h"

// Stands between the engine, which holds the handle, and a ViewWidget, which Qt may delete by
// itself. CreateFrame makes the first window of a family, and further windows and controls are
// made from a handle that exists. Calls to the handler come the other way, from the widget, and
// only while the handler's own window names that widget in GetWidget.
class QtViewWindow final : public QtWindow<ZRReuse::ViewWindow, ViewWidget> {
 public:
  static std::unique_ptr<ViewWindow> CreateFrame(ZRReuse::CZRWindowBase& handler,
                                                 platform::Object& owner, QWidget* parent,
                                                 platform::Size size);
  using QtWindow::QtWindow;
  ~QtViewWindow() override;

  // Ending a view takes its handler away at once, while the widget is deleted later. In between,
  // the window already counts as gone.
  bool Exists() const override { return QtWindow::Exists() && widget_->Handler(); }
  void SetRect(const platform::Rect& rect) override;
  void Destroy() override;
  // ViewWidget::Run compares this with itself before it calls the handler, so null here stops the
  // calls.
  QWidget* GetWidget() const override { return Exists() ? widget_.data() : nullptr; }

  std::unique_ptr<ViewWindow> CreateChild(ZRReuse::CZRWindowBase& handler) override;
  std::unique_ptr<ViewWindow> CreatePopup(ZRReuse::CZRWindowBase& handler, platform::Point at,
                                          platform::Size size) override;
  std::unique_ptr<ZRReuse::Toolbar> CreateToolbar(ZRReuse::ToolbarHandler& handler) override;
  std::unique_ptr<ZRReuse::ScrollBar> CreateScrollBar(ZRReuse::Axis axis,
                                                      ZRReuse::ScrollHandler handler) override;
  std::unique_ptr<ZRReuse::EditBox> CreateEditBox(ZRReuse::EditHandler handler) override;
  std::unique_ptr<ZRReuse::ListBox> CreateListBox(ZRReuse::ListHandler handler) override;
  std::unique_ptr<ZRReuse::FormWindow> OpenForm(ZRReuse::Form& form) override;

  void Invalidate(const std::optional<platform::Rect>& rect) override;
  void Scroll(const platform::Rect& area, std::int32_t dx, std::int32_t dy) override;

  std::int32_t TrackMenu(std::span<const ZRReuse::MenuItem> items, platform::Point at) override;
  void ShowTooltip(std::u16string_view text, platform::Point topLeft) override;
  void HideTooltip() override;
  void SetClipboardText(std::u16string_view text) override;
  void StartTimer(std::int32_t id, std::int32_t milliseconds) override;
  void StopTimer(std::int32_t id) override;

 private:
  // The tooltip is a child of the top-level window and may be deleted with it.
  QPointer<QWidget> tooltip_;
};
