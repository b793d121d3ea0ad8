// A scroll bar only shows a position and reports what the user asks for. Whoever handles that owns
// the position (Viewer/CZRScrollImpl.h).
#pragma once

#include <functional>

#include "Reuse/Window/BasicWindow.h"

namespace ZRReuse {

// The thickness of scroll bars, whatever the desktop's style says.
inline constexpr std::int32_t SM_CXVSCROLL = 17, SM_CYHSCROLL = 17;

enum class Axis { Horizontal, Vertical };

enum class ScrollCode { LineBack, LineForward, PageBack, PageForward, ThumbTrack };

// The position is where the user has dragged the thumb; the other codes ignore it.
using ScrollHandler = std::function<void(ScrollCode code, std::int32_t position)>;

class ScrollBar : public BasicWindow {
 public:
  // It never calls the handler.
  virtual void SetState(std::int32_t /*lastPosition*/, std::int32_t /*page*/,
                        std::int32_t /*position*/) {}
};

}  // namespace ZRReuse
