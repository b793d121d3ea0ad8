// Colours for monochrome printing.
#pragma once

#include <algorithm>

#include "Reuse/Draw/ColorNames.h"
#include "platform/com/abi.h"

namespace ZRReuse {

// The weights add up to 1 and the last 0.5 rounds. Red gives 99.95, cut to 99, and the product
// repeats that level in the three channels: 0x636363.
inline OLE_COLOR ColorToGray(OLE_COLOR color) {
  color = ResolveSystemColor(color);
  const double level =
      0.39 * (color & 0xFF) + 0.5 * (color >> 8 & 0xFF) + 0.11 * (color >> 16 & 0xFF) + 0.5;
  return std::min(255u, static_cast<OLE_COLOR>(level)) * 0x010101;
}

}  // namespace ZRReuse
