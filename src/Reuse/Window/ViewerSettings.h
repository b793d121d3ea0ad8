// What hosts set through the utility object for all viewer controls of the process. Like every
// setting of the process, these are set before other threads use the engine.
#pragma once

#include <cstdint>

namespace ZRReuse {

struct WindowSkin {
  std::uint8_t red = 0, green = 0, blue = 0;
  std::int32_t style = 1;
};

struct CViewerSettings {
  WindowSkin Skin;
  // The pointer rests so many milliseconds over the grid display before a tooltip shows.
  std::int32_t TooltipHoverTime = 500;
};

CViewerSettings& ViewerSettings();

}  // namespace ZRReuse
