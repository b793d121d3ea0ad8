// The chart engine: draws settings and data on any device, and knows nothing of reports.
//
//   CChartBaseImpl   takes both together: series by type, totals, the ranges of the axes, texts
//   ChartSteps       chooses the steps of the axes for the room that there is
//   ChartLegend      and the title take their room off the chart's rectangle
//   AxesAndPlot      divides the rest, and draws axes (CAxisPainter) and series (BarPainter,
//                    PointPainter); pies take all of the rest (PiePainter)
//
// The regions for the mouse are a by-product of drawing. Nothing is kept from one drawing to the
// next, and the drawing is cut at the rectangle's edges. The control (define/Chart/CZRChart.h)
// fills the structs of settings and data.
#pragma once

#include <optional>
#include <span>

#include "Reuse/Chart/CChartData.h"
#include "Reuse/Chart/ChartHitRegions.h"
#include "Reuse/Chart/ChartInput.h"
#include "Reuse/Draw/CDrawDevice.h"

enum class TextId : std::uint32_t;

namespace ZRReuse {

// Answers the message that says why these series cannot share a chart, if they cannot.
std::optional<TextId> FindTypeConflict(std::span<const CChartSeriesImpl> series);

// Without series nothing is drawn. When their types conflict, or there are too many values, a
// message takes the chart's place. The regions, if given, become those of this drawing.
void DrawChart(CDrawDevice& device, const Rect& rect, const ChartInput& input,
               const CChartData& data, ChartRegions* regions = nullptr);

}  // namespace ZRReuse
