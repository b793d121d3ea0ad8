// The colours of a chart's series, and the shades of their sides in 3D.
#pragma once

#include <cstdint>
#include <span>

#include "platform/com/abi.h"

namespace ZRReuse {

// Without custom colours the built-in ones serve. Beyond the end of either the colours come again,
// shifted so that they differ.
OLE_COLOR PaletteColor(std::span<const OLE_COLOR> custom, std::int32_t index);

OLE_COLOR DarkenColor(OLE_COLOR color);
OLE_COLOR LightenColor(OLE_COLOR color);

}  // namespace ZRReuse
