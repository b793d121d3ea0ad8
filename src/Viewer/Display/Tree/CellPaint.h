// What a paint hands down through the display tree. All rectangles of the tree are in the pixels of
// the view window.
#pragma once

#include <optional>

#include "Viewer/Display/Tree/CDisplayDevice.h"
#include "Viewer/UiPainting.h"

namespace ZRDisplay {

using platform::Point;
using platform::Rect;
using platform::Size;

struct CellPaint {
  CDisplayDevice& Device;
  // The device draws on this context.
  platform::DeviceContext& Context;
  // The counter tells one paint from the next.
  std::int32_t Counter;
  // These colours are set in a selected cell.
  std::optional<SelectionColors> Selection{};
  // The direction is set in the title of a sorted column.
  std::optional<bool> SortsAscending{};
};

}  // namespace ZRDisplay
