/*
 * Fits the axis steps to the room, then scales the bubbles. The order matters: the upright axes
 * come first, because their thickness narrows the room for the X axis, and bubbles need the plot
 * that both leave.
 */
#include "Reuse/Chart/ChartSteps.h"

#include <algorithm>

#include "Reuse/Chart/CAxisPainter.h"
#include "Reuse/Chart/ChartTexts.h"

namespace ZRReuse {
namespace {

// The automatic ends of the axes move out by the radius of the largest bubble.
void ScaleBubbles(ChartDrawing& drawing, Size plot) {
  CChartBaseImpl& chart = drawing.Chart;
  const double quarterInCm = 0.25 * plot.width * plot.height / (kPixelsPerCm * kPixelsPerCm);
  const double given = chart.Input.BubbleScalePerCm;
  // With a total of 100, a quarter of 20 square centimetres gives a scale of 5.
  drawing.BubbleScale = given > 0 ? given : chart.GetGrandTotal() / quarterInCm;
  // The negated test also stops NaN.
  if (!(drawing.BubbleScale > 0)) return;

  double largest = 0;
  for (std::int32_t series = 0; series < chart.SeriesCount; ++series) {
    for (const ChartPoint& point : chart.Points(series)) {
      if (IsDrawablePoint(point)) largest = std::max(largest, DrawableOrZero(point.Z));
    }
  }
  // The root of the area is the bubble's width, so an area of 4 gives a radius of 1 cm.
  const double radius = std::sqrt(largest / drawing.BubbleScale) * kPixelsPerCm / 2;
  const auto widen = [&](CChartScale& scale, std::int32_t length) {
    // Only a Max that isn't set moves, by at most the whole range.
    if (scale.Axis.Max == 0) scale.Max += (scale.Max - scale.Min) * std::min(radius / length, 1.0);
  };
  widen(chart.Y, plot.height);
  widen(chart.X, plot.width);
}

}  // namespace

void ChooseSteps(ChartDrawing& drawing, Size room) {
  CChartBaseImpl& chart = drawing.Chart;
  const CAxisPainter x(drawing, chart.X), y(drawing, chart.Y), y2(drawing, chart.Y2);
  const std::int32_t points = WholePoints(chart.Input.Font);
  room.height -= x.GetAxisLabelThickness();
  for (CChartScale* scale : {&chart.Y, &chart.Y2}) {
    // The X step of a point chart isn't chosen yet, so its thickness is a guess.
    scale->ChooseAxisStep(room.height - x.GuessThicknessAcross(), 3 * points,
                          IsPercentType(chart.Type));
  }
  if (!IsXYType(chart.Type)) return;

  room.width -= y.GetThicknessUpright() + y.GetAxisLabelThickness() + y2.GetThicknessUpright() +
                y2.GetAxisLabelThickness();
  chart.X.ChooseAxisStep(room.width, 6 * points, false);
  if (chart.Type != zrctBubble) return;
  // At least 1 keeps the divisions by the plot's sides valid.
  ScaleBubbles(drawing,
               {std::max(room.width, 1), std::max(room.height - x.GetThicknessAcross(), 1)});
}

}  // namespace ZRReuse
