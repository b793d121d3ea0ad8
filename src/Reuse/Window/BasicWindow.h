// The windows of the viewer controls, as the engine sees them: it places each one by its rectangle
// and knows no toolkit. The window module implements these classes, and tests do with bitmaps.
//
// An object of these classes is a handle that the engine owns, and destroying it ends the window.
// The window may also end first, because the user or the host closed it, even in the middle of an
// event. The handle stays valid then and does nothing, as the operations in these headers do.
//
// All lengths are logical pixels, 96 to the inch, however dense the screen is.
#pragma once

#include "platform/graphics/geometry.h"

namespace ZRReuse {

class BasicWindow {
 public:
  BasicWindow() = default;
  BasicWindow(const BasicWindow&) = delete;
  BasicWindow& operator=(const BasicWindow&) = delete;
  virtual ~BasicWindow() = default;

  virtual bool Exists() const { return false; }

  // The rectangle counts from the parent's top left. A new child is shown, with an empty one.
  virtual platform::Rect GetRect() const { return {}; }
  virtual void SetRect(const platform::Rect&) {}
  virtual void Show(bool) {}
  virtual bool IsShown() const { return false; }  // It doesn't matter whether the parent is shown.

  virtual void SetFocus() {}
  virtual bool HasFocus() const { return false; }
};

}  // namespace ZRReuse
