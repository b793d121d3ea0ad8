// What the user does in a window, as the engine and its hosts see it.
#pragma once

#include <cstdint>

#include "platform/graphics/geometry.h"
#include "zregn6.h"

namespace ZRReuse {

// The key numbers that the engine tests. Letters and digits have the codes of their ASCII capitals.
enum VirtualKey : std::int32_t {
  VK_RETURN = 13,
  VK_ESCAPE = 27,
  VK_SPACE = 32,
  VK_PRIOR = 33,
  VK_NEXT = 34,
  VK_END = 35,
  VK_HOME = 36,
  VK_LEFT = 37,
  VK_UP = 38,
  VK_RIGHT = 39,
  VK_DOWN = 40,
  VK_F3 = 114,
};

struct MouseEvent {
  platform::Point At;               // The point counts in the window that gets the event.
  ZRMouseButton Button = zrmbLeft;  // This button went down or up. It means nothing in a move.
  std::int32_t Shift = 0;  // It holds the ZRShiftStates of the keys and buttons that are down now.
};

inline constexpr std::uint32_t WHEEL_PAGESCROLL = 0xFFFFFFFF;
inline constexpr std::int32_t WHEEL_DELTA = 120;

struct WheelEvent {
  std::int32_t Delta = 0;  // It is WHEEL_DELTA for each notch away from the user, and never 0.
  std::int32_t Shift = 0;  // It holds the ZRShiftStates of the keys that are down.
  // The user wants a notch to scroll so many lines, or with WHEEL_PAGESCROLL a page.
  std::uint32_t Lines = 3;
};

// A drag begins where the pointer leaves a box of this size around the press.
inline constexpr std::int32_t SM_CXDRAG = 4, SM_CYDRAG = 4;
constexpr bool IsDragged(platform::Point from, platform::Point to) {
  const std::int32_t dx = to.x - from.x, dy = to.y - from.y;
  return (dx < 0 ? -dx : dx) > SM_CXDRAG / 2 || (dy < 0 ? -dy : dy) > SM_CYDRAG / 2;
}

enum class Cursor {
  Arrow,
  IBeam,
  Hand,
  GrabbingHand,
  Finger,
  Magnify,
  Affirm,
  Negative,
  ResizeColumn,
  MoveColumn,
};

}  // namespace ZRReuse
