// What a paint hands down through the display tree. All rectangles of the tree are in the pixels of
// the view window.
#pragma once

#include <optional>

#include "Reuse/Draw/CDrawDevice.h"
#include "Viewer/UiPainting.h"

namespace ZRDisplay {

using platform::Point;
using platform::Rect;
using platform::Size;

struct SelectionColors {
  OLE_COLOR Back, Fore;
};

struct CellPaint {
  ZRReuse::CDrawDevice& Device;
  platform::DeviceContext& Context;  // The device draws on it.
  std::int32_t Counter;              // It tells one paint from the next.
  std::optional<SelectionColors> Selection{};
  std::optional<bool> SortsAscending{};  // It is set in the title of a sorted column.
};

}  // namespace ZRDisplay
