// A chart's legend has an item for each series, or for each group when a single series has a colour
// for each. An item for the sum may follow. Items for which there is no room give way to dots.
#pragma once

#include "Reuse/Chart/ChartDrawing.h"

namespace ZRReuse {

// Draws the legend in centred rows along the chart's bottom, of which it takes at most half.
// Answers their height, which is 0 when nothing is drawn.
std::int32_t DrawBottomLegend(const ChartDrawing& drawing);

// Draws the legend in columns at the chart's right, and records its regions. Answers the width,
// which is 0 when nothing is drawn, as where most names would lose a third or more.
std::int32_t DrawRightLegend(const ChartDrawing& drawing);

}  // namespace ZRReuse
