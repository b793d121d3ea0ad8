// What a control's frame and all its children share. Every way from a widget into the engine leads
// through Run.
#pragma once

#include <QPointer>
#include <QWidget>
#include <functional>
#include <memory>

#include "platform/com/object.h"

class QWheelEvent;

namespace ZRReuse {
class CZRWindowBase;
}

class WindowFamily : public std::enable_shared_from_this<WindowFamily> {
 public:
  explicit WindowFamily(platform::Object& owner) : owner_(&owner) {}

  // This is what handles the frame's events, and null once the frame has ended.
  ZRReuse::CZRWindowBase* Frame = nullptr;

  // Runs the call while the control is kept alive, and shows the user what it throws. Nothing runs
  // after the end of the frame or of the control. The calling widget may be gone afterwards.
  void Run(const std::function<void()>& call);
  // Hands the wheel to the frame, whichever widget it was turned over.
  void TurnWheel(QWheelEvent& event);

 private:
  const platform::WeakPtr<platform::Object> owner_;
  // Touchpads send parts of a notch, which add up here.
  int wheelRest_ = 0;
};
