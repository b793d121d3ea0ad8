// A window on the desktop that one control fills, and that the user can resize and close.
// Destroying this handle closes it. When the window has ended first, the handle does nothing.
#pragma once

#include <functional>
#include <string_view>

#include "platform/graphics/geometry.h"

class QWidget;

namespace ZRReuse {

class DialogWindow {
 public:
  virtual ~DialogWindow() = default;

  virtual QWidget* GetWidget() const = 0;  // It is the parent for the control's window.
  virtual void SetTitle(std::u16string_view title) = 0;
  // When the user closes the window, it asks this function first. A program needs no permission.
  virtual void SetCloseQuestion(std::function<bool()> mayClose) = 0;
  // The size is that of the window while it is not maximized.
  virtual void Show(platform::Size size, bool isMaximized, bool isModal) = 0;
  virtual void WaitForEnd() = 0;
  virtual void Close() = 0;
  virtual void PostClose() = 0;  // Closes the window once the present event is over.
};

}  // namespace ZRReuse
