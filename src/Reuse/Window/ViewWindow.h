// A window that the engine paints itself. What happens in it goes to a CZRWindowBase.
//
// The window that a control makes in its host is its frame. Only the frame gets keys, and the
// wheel over any of its children. While a button is held, the mouse belongs to the window in which
// it was pressed.
#pragma once

#include <memory>
#include <optional>
#include <span>
#include <string>

#include "Reuse/Window/EditBox.h"
#include "Reuse/Window/Form.h"
#include "Reuse/Window/ListBox.h"
#include "Reuse/Window/ScrollBar.h"
#include "Reuse/Window/Toolbar.h"

class QWidget;

namespace ZRReuse {

class CZRWindowBase;

struct MenuItem {
  std::int32_t Id = 0;    // The id 0 makes a separator.
  std::u16string Text{};  // An "&" stands before the item's key.
  bool IsEnabled = true;
  bool IsChecked = false;
  bool IsDefault = false;
};

class ViewWindow : public BasicWindow {
 public:
  // The handler's OnDestroy runs first, while the window and its children still exist.
  virtual void Destroy() {}
  virtual QWidget* GetWidget() const { return nullptr; }

  // --- children; each handler lives at least as long as its handle -----------------------------

  virtual std::unique_ptr<ViewWindow> CreateChild(CZRWindowBase&) {
    return std::make_unique<ViewWindow>();
  }
  // A pop-up stands above all windows, with its top left at this point of this one, and gets all
  // mouse input. A click outside of it or Escape destroys it. SetRect changes only its size.
  virtual std::unique_ptr<ViewWindow> CreatePopup(CZRWindowBase&, platform::Point, platform::Size) {
    return std::make_unique<ViewWindow>();
  }
  virtual std::unique_ptr<Toolbar> CreateToolbar(ToolbarHandler&) {
    return std::make_unique<Toolbar>();
  }
  virtual std::unique_ptr<ScrollBar> CreateScrollBar(Axis, ScrollHandler) {
    return std::make_unique<ScrollBar>();
  }
  virtual std::unique_ptr<EditBox> CreateEditBox(EditHandler) {
    return std::make_unique<EditBox>();
  }
  virtual std::unique_ptr<ListBox> CreateListBox(ListHandler) {
    return std::make_unique<ListBox>();
  }
  // Shows a form that is not modal, above this window, until its Result is set or this window ends.
  // Answers null without a window.
  virtual std::unique_ptr<FormWindow> OpenForm(Form&) { return nullptr; }

  // --- painting ----------------------------------------------------------------------------------

  // The handler will be asked to paint that part again, by default the whole window.
  virtual void Invalidate(const std::optional<platform::Rect>& = std::nullopt) {}
  // Moves the pixels inside the area and invalidates what that uncovers. Children stay in place.
  virtual void Scroll(const platform::Rect& /*area*/, std::int32_t /*dx*/, std::int32_t /*dy*/) {}

  // --- the user ----------------------------------------------------------------------------------

  // Returns when the menu has closed, with the chosen id or 0. The menu stays on the screen
  // wherever the point lies. Anything may have happened meanwhile, the window's end included.
  virtual std::int32_t TrackMenu(std::span<const MenuItem>, platform::Point) { return 0; }
  virtual void ShowTooltip(std::u16string_view /*plainText*/, platform::Point /*topLeft*/) {}
  virtual void HideTooltip() {}
  virtual void SetClipboardText(std::u16string_view) {}

  // The handler's OnTimer runs once. Starting a timer that runs begins its time anew; one of 0
  // milliseconds runs as soon as the present event is over.
  virtual void StartTimer(std::int32_t /*id*/, std::int32_t /*milliseconds*/) {}
  virtual void StopTimer(std::int32_t /*id*/) {}
};

}  // namespace ZRReuse
