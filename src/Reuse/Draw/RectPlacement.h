// How a control stands in its container.
#pragma once

#include "platform/graphics/geometry.h"
#include "zregn6.h"

namespace ZRReuse {

// A docked control is not centred.
void CenterRectIn(platform::Rect& rect, ZRCenterStyle center, ZRDockStyle dock,
                  const platform::Rect& container);

// Places a control in the area that those docked before it left free, and takes its place off
// that area.
void DockRect(platform::Rect& rect, ZRDockStyle dock, platform::Rect& area);

// Follows a container that grew by dx and dy.
void ApplyAnchors(platform::Rect& rect, ZRAnchorStyles anchors, ZRDockStyle dock, std::int32_t dx,
                  std::int32_t dy);

// The largest square in the middle.
platform::Rect CenterSquareInRect(const platform::Rect& rect);

}  // namespace ZRReuse
