#pragma once

#include "Reuse/Chart/ChartDrawing.h"

namespace ZRReuse {

inline constexpr double kPixelsPerCm = platform::kLayoutDpi / 2.54;

// Chooses the steps of the axes and the scale of bubbles. The room is that of the chart without its
// title, and includes the legend.
void ChooseSteps(ChartDrawing& drawing, Size room);

}  // namespace ZRReuse
