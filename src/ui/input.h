// Turns Qt's input events into the numbers that the engine and its hosts know.
#pragma once

#include <QKeyEvent>
#include <QMouseEvent>
#include <optional>

#include "Reuse/Window/Input.h"

std::int32_t ShiftStatesOf(Qt::KeyboardModifiers modifiers);
// Gives the keys that are down once the event has taken effect.
std::int32_t ShiftStatesOf(const QKeyEvent& event);
// Gives 0 for a key that has no number.
std::int32_t VirtualKeyOf(const QKeyEvent& event);
// Gives nothing for the press or release of a button beyond the three that hosts know.
std::optional<ZRReuse::MouseEvent> MouseEventOf(const QMouseEvent& event);
