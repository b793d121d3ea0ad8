#pragma once

#include "Reuse/Chart/ChartDrawing.h"

namespace ZRReuse {

// Paints series of bars with their labels: upright or across, side by side or stacked, flat or 3D.
void PaintBars(const ChartDrawing& drawing, const CChartTypeGroup& types, const Rect& plot);

}  // namespace ZRReuse
