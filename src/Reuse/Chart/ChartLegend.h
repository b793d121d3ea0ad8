// A chart's legend has an item for each series, or for each group when a single series has a colour
// for each. An item for the sum may follow.
#pragma once

#include "Reuse/Chart/ChartDrawing.h"

namespace ZRReuse {

// Draws the legend in centred rows along the chart's bottom. Answers their height, which is 0
// without any items.
std::int32_t DrawBottomLegend(const ChartDrawing& drawing);

// Draws the legend in columns at the chart's right, and records its regions. Items for which there
// is no room give way to dots. Answers the width, which is 0 when nothing is drawn.
std::int32_t DrawRightLegend(const ChartDrawing& drawing);

}  // namespace ZRReuse
