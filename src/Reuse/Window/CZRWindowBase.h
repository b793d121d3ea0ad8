// The base of the engine's own windows: it owns a ViewWindow and hears what happens in it.
//
// The object exists before and after its window. Window() is then a handle that does nothing, so
// callers need not ask first. While a handler runs, the control that the window belongs to stays
// alive, and what the handler throws is shown to the user.
#pragma once

#include "Reuse/Window/Input.h"
#include "Reuse/Window/ViewWindow.h"

namespace platform {
class DeviceContext;
}

namespace ZRReuse {

class CZRWindowBase {
 public:
  CZRWindowBase() = default;
  CZRWindowBase(const CZRWindowBase&) = delete;
  CZRWindowBase& operator=(const CZRWindowBase&) = delete;
  // A window that still exists ends here without OnDestroy.
  virtual ~CZRWindowBase() = default;

  ViewWindow& Window() const { return *window_; }
  void Create(CZRWindowBase& parent) { Attach(parent.Window().CreateChild(*this)); }
  // Takes a window that was made with this object as its handler, and calls OnCreate.
  void Attach(std::unique_ptr<ViewWindow> window) {
    window_ = std::move(window);
    if (window_->Exists()) OnCreate();
  }

  virtual platform::Rect ClientRect() const {
    const platform::Rect rect = window_->GetRect();
    return {0, 0, rect.Width(), rect.Height()};
  }

  virtual void OnCreate() {}
  virtual void OnDestroy() {}
  virtual void OnSize() {}  // It runs within the SetRect that changes the size.
  // The context draws in the window's pixels and clips to the exposed part, which must be painted
  // all over. Only its transform knows how dense the screen is.
  virtual void OnPaint(platform::DeviceContext&, const platform::Rect& /*exposed*/) {}

  // A double click takes the place of the second press, and a release follows each of them.
  virtual void OnMouseDown(const MouseEvent&) {}
  virtual void OnMouseDblClk(const MouseEvent&) {}
  virtual void OnMouseUp(const MouseEvent&) {}
  virtual void OnMouseMove(const MouseEvent&) {}
  virtual void OnMouseLeave() {}
  // It is asked for the cursor after each mouse event.
  virtual Cursor OnSetCursor(platform::Point) { return Cursor::Arrow; }
  virtual void OnTimer(std::int32_t /*id*/) {}

  // Only a frame hears these. The shift word holds the ZRShiftStates of the keys.
  virtual void OnKeyDown(std::int32_t /*shift*/, std::int32_t /*key*/) {}
  virtual void OnKeyUp(std::int32_t /*shift*/, std::int32_t /*key*/) {}
  virtual void OnChar(char32_t) {}
  virtual void OnMouseWheel(const WheelEvent&) {}
  virtual void OnMenuKey(platform::Point) {}  // The keyboard asks for the context menu.
  virtual void OnSetFocus() {}
  virtual void OnKillFocus() {}

 private:
  std::unique_ptr<ViewWindow> window_ = std::make_unique<ViewWindow>();
};

}  // namespace ZRReuse
