#pragma once

#include "Reuse/Chart/ChartDrawing.h"

namespace ZRReuse {

// Paints series whose items are points, with their lines, markers and labels: lines and curves over
// groups, and all XY types. A bubble is a marker whose size follows from its Z.
void PaintPoints(const ChartDrawing& drawing, const CChartTypeGroup& types, const Rect& plot);

}  // namespace ZRReuse
