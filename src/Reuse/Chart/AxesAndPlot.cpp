#include "Reuse/Chart/AxesAndPlot.h"

#include <algorithm>

#include "Reuse/Chart/BarPainter.h"
#include "Reuse/Chart/CAxisPainter.h"
#include "Reuse/Chart/ChartTexts.h"
#include "Reuse/Chart/PointPainter.h"
#include "Reuse/Draw/Selections.h"

namespace ZRReuse {
namespace {

bool HasLabels(const CChartSeriesImpl& series) { return !series.LabelText.empty(); }
bool HasLabelsOutside(const CChartSeriesImpl& series) { return HasLabels(series) && !series.LabelInBar; }

std::int32_t WidthOfLargestValue(const CChartBaseImpl& chart) {
  return MeasureChartText(chart.Input.ValueFont, chart.FormatValue(0, chart.LargestValue)).width;
}

// The room above and below the plot, for the labels of the longest bars and the outermost marks.
struct Margins {
  std::int32_t top = 0, bottom = 0;
};

Margins MeasureMargins(const ChartDrawing& drawing) {
  const CChartBaseImpl& chart = drawing.Chart;
  if (!chart.Input.Title.empty() && std::ranges::none_of(chart.Input.Series, HasLabelsOutside)) return {};
  const std::int32_t line = MeasureChartText(chart.Input.ValueFont, u"9").height;
  const std::int32_t margin = chart.HasDataLabels(0) ? line : line / 2;
  const double slanted = Slant(chart.Series(0).LabelTextAngle).sine * WidthOfLargestValue(chart);
  return {std::max(margin, ChartPixels(std::abs(slanted))),
          drawing.CrossesZero() || drawing.IsAllNegative() ? margin : 0};
}

void PaintTypeGroups(const ChartDrawing& drawing, const Rect& plot) {
  if (plot.Width() <= drawing.Depth.width || plot.Height() <= drawing.Depth.height) return;
  const FontSelection font(drawing.Device, drawing.Chart.Input.ValueFont);
  for (const CChartTypeGroup& types : drawing.Chart.TypeGroups()) {
    IsBarType(types.Type) ? PaintBars(drawing, types, plot) : PaintPoints(drawing, types, plot);
  }
}

}  // namespace

void DrawVerticalChart(const ChartDrawing& drawing, const Rect& room) {
  const CChartBaseImpl& chart = drawing.Chart;
  const CAxisPainter x(drawing, chart.X), y(drawing, chart.Y), y2(drawing, chart.Y2);
  const std::int32_t xLabel = x.GetAxisLabelThickness(), xAxis = x.GetThicknessAcross();
  const std::int32_t left = room.left + y.GetAxisLabelThickness();
  const std::int32_t right = room.right - y2.GetAxisLabelThickness();
  const Margins margins = MeasureMargins(drawing);
  const bool hangs = drawing.IsAllNegative();
  const Rect plot{left + y.GetThicknessUpright(), room.top + (hangs ? xLabel + xAxis : margins.top),
                  right - y2.GetThicknessUpright(),
                  room.bottom - margins.bottom - (hangs ? 0 : xLabel + xAxis)};

  y.DrawVerticalAxisLabel({room.left, plot.top, left, plot.bottom});
  y2.DrawVerticalAxisLabel({right, plot.top, room.right, plot.bottom});
  y.DrawVerticalAxis({left, plot.top, plot.left, plot.bottom}, plot, false, false);
  y2.DrawVerticalAxis({plot.right, plot.top, right, plot.bottom}, plot, true, false);

  const std::int32_t labelTop = hangs ? room.top : room.bottom - xLabel;
  x.DrawHorizontalAxisLabel({plot.left, labelTop, plot.right, labelTop + xLabel});
  std::int32_t axisTop = hangs ? plot.top - xAxis : plot.bottom;
  if (drawing.CrossesZero()) axisTop -= chart.Y.Position(0, plot.Height() - drawing.Depth.height);
  // On the zero line the axis needs no room of its own for its texts.
  const std::int32_t thickness = xAxis ? xAxis : chart.X.Axis.TextVisible != 0;
  x.DrawHorizontalAxis({plot.left, axisTop, plot.right, axisTop + thickness}, plot, false);
  PaintTypeGroups(drawing, plot);
}

void DrawHorizontalBarChart(const ChartDrawing& drawing, const Rect& room) {
  const CChartBaseImpl& chart = drawing.Chart;
  const CAxisPainter x(drawing, chart.X), y(drawing, chart.Y), y2(drawing, chart.Y2);
  const std::int32_t left = room.left + x.GetAxisLabelThickness();
  const std::int32_t axisRight = left + x.GetThicknessUpright();
  const std::int32_t top = room.top + y.GetAxisLabelThickness();
  const std::int32_t bottom = room.bottom - y2.GetAxisLabelThickness();
  const std::int32_t labels =
      std::ranges::any_of(chart.Input.Series, HasLabels) ? WidthOfLargestValue(chart) : 0;
  const Rect plot{axisRight + (drawing.CrossesZero() ? labels : 0), top + y.GetThicknessAcross(),
                  room.right - labels, bottom - y2.GetThicknessAcross()};

  y.DrawHorizontalAxisLabel({plot.left, room.top, plot.right, top});
  y2.DrawHorizontalAxisLabel({plot.left, bottom, plot.right, room.bottom});
  y.DrawHorizontalAxis({plot.left, top, plot.right, plot.top}, plot, true);
  y2.DrawHorizontalAxis({plot.left, plot.bottom, plot.right, bottom}, plot, false);
  x.DrawVerticalAxisLabel({room.left, plot.top, left, plot.bottom});
  PaintTypeGroups(drawing, plot);
  x.DrawVerticalAxis({left, plot.top, axisRight, plot.bottom}, plot, false, chart.Y.InUse);
}

}  // namespace ZRReuse
