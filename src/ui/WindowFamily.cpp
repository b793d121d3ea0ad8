/*
 * Keeps the family and the control alive through each call into the engine, and gathers small
 * wheel turns into whole notches.
 */
#include "ui/WindowFamily.h"

#include <QApplication>
#include <QWheelEvent>

#include "Reuse/Window/CZRWindowBase.h"
#include "ui/failures.h"
#include "ui/input.h"

void WindowFamily::Run(const std::function<void()>& call) {
  if (!Frame || !owner_) return;
  const auto self = shared_from_this();
  const platform::ComPtr<platform::Object> owner(owner_.get());
  RunAndShowFailure(call);
}

void WindowFamily::TurnWheel(QWheelEvent& event) {
  event.accept();
  const int turn = event.angleDelta().y();
  if (turn == 0) return;
  // A turn the other way drops the rest. With a WHEEL_DELTA of 120, turns of 80 and 80 send 120
  // and keep 40.
  wheelRest_ = (turn > 0) == (wheelRest_ > 0) ? wheelRest_ + turn : turn;
  const int delta = wheelRest_ - wheelRest_ % ZRReuse::WHEEL_DELTA;
  if (delta == 0) return;
  wheelRest_ -= delta;
  const ZRReuse::WheelEvent wheel{delta, ShiftStatesOf(event.modifiers()),
                                  static_cast<std::uint32_t>(QApplication::wheelScrollLines())};
  Run([&] { Frame->OnMouseWheel(wheel); });
}
