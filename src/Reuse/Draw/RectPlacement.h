// How a control stands in its container.
#pragma once

#include "platform/graphics/geometry.h"
#include "zregn6.h"

namespace ZRReuse {

// Centres a control in its container, unless it is docked.
void CenterRectIn(platform::Rect& rect, ZRCenterStyle center, ZRDockStyle dock,
                  const platform::Rect& container);

// Places a control in the area that those docked before it left free, and takes its place off
// that area.
void DockRect(platform::Rect& rect, ZRDockStyle dock, platform::Rect& area);

// Moves or stretches a control whose container has grown by dx and dy.
void ApplyAnchors(platform::Rect& rect, ZRAnchorStyles anchors, ZRDockStyle dock, std::int32_t dx,
                  std::int32_t dy);

// Answers the largest square in the middle of the rectangle.
platform::Rect CenterSquareInRect(const platform::Rect& rect);

}  // namespace ZRReuse
