// What the thirteen chart types have in common. In their names "bars" stand upright and "columns"
// lie across.
#pragma once

#include "zregn6.h"

namespace ZRReuse {

// The data of these types are points. All others have a value for each series and group.
constexpr bool IsXYType(ZRChartType type) {
  return type == zrctXYScatterChart || type == zrctXYLineChart || type == zrctXYCurveLineChart ||
         type == zrctBubble;
}

constexpr bool IsHorizontalType(ZRChartType type) {
  return type == zrctColumnChart || type == zrctStackedColumnChart ||
         type == zrctStackedColumn100Chart;
}

constexpr bool IsPercentType(ZRChartType type) {
  return type == zrctStackedBar100Chart || type == zrctStackedColumn100Chart;
}

constexpr bool IsStackedType(ZRChartType type) {
  return type == zrctStackedBarChart || type == zrctStackedColumnChart || IsPercentType(type);
}

// Bar types are all that draw bars: upright or across, stacked or side by side.
constexpr bool IsBarType(ZRChartType type) {
  return type == zrctBarChart || type == zrctColumnChart || IsStackedType(type);
}

constexpr bool IsLineType(ZRChartType type) {
  return type == zrctLineChart || type == zrctCurveLineChart;
}

}  // namespace ZRReuse
