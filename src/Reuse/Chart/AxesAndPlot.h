// The two layouts of charts with axes. Each divides the room that legend and title have left into
// the bands of the axes and the plot, and draws them.
#pragma once

#include "Reuse/Chart/ChartDrawing.h"

namespace ZRReuse {

// X runs along the bottom, along the zero line, or along the top when no value is above 0. Y is at
// the left and Y2 at the right.
void DrawVerticalChart(const ChartDrawing& drawing, const Rect& room);

// X runs down the left side, Y along the top and Y2 along the bottom.
void DrawHorizontalBarChart(const ChartDrawing& drawing, const Rect& room);

}  // namespace ZRReuse
