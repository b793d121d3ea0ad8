/*
 * Turns the items of each series into markers in device coordinates and draws lines, markers and
 * labels from them. PaintPoints draws the line of a series while points beyond the plot are still
 * in its list, and drops those only afterwards. Markers wait until all lines are drawn, and labels
 * until all markers are, so that no line or marker covers a label.
 */
#include "Reuse/Chart/PointPainter.h"

#include <algorithm>

#include "Reuse/Chart/ChartSteps.h"
#include "Reuse/Chart/ChartTexts.h"
#include "Reuse/Draw/DrawShape.h"
#include "Reuse/Draw/Selections.h"

namespace ZRReuse {
namespace {

struct Marker {
  std::int32_t item;  // It is the group, or the index of the point.
  Point center;
  std::int32_t radius;

  Rect Square() const { return Rect{center.x, center.y, center.x, center.y}.ShrunkBy(-radius); }
  // A point beyond the range of an axis has no marker and no label.
  bool LiesIn(const Rect& plot) const {
    return center.x >= plot.left && center.x <= plot.right && center.y >= plot.top &&
           center.y <= plot.bottom;
  }
};

// The markers stand in ascending order of their items, without null groups and undrawable points.
// The search for gaps in a line relies on that.
struct PlacedSeries {
  std::int32_t index;
  std::vector<Marker> markers{};
};

PlacedSeries PlaceSeries(const ChartDrawing& drawing, std::int32_t series, const Rect& plot) {
  const CChartBaseImpl& chart = drawing.Chart;
  const std::int32_t size = std::clamp(chart.Series(series).MarkerSize, 0, kLargestDistance);
  PlacedSeries placed{series};
  const auto add = [&](std::int32_t item, std::int32_t x, double value, std::int32_t radius) {
    const std::int32_t y = chart.ValueScale(series).Position(value, plot.Height());
    placed.markers.push_back({item, {plot.left + x, plot.bottom - y}, radius});
  };
  const ZRChartType type = chart.Series(series).ChartType;
  for (std::int32_t group = 0; IsLineType(type) && group < chart.GroupCount; ++group) {
    if (chart.IsNull(series, group)) continue;
    add(group, drawing.GetGroupBand(plot.Width(), group).Middle(), chart.GetValue(series, group),
        size);
  }
  const auto points = chart.Points(series);
  for (std::int32_t index = 0; index < std::ssize(points); ++index) {
    const ChartPoint& point = points[index];
    if (!IsDrawablePoint(point)) continue;
    // Z sets the area, so the diameter follows from its root: at Z equal to BubbleScale it is one
    // centimeter, at four times that two. Without a scale the radius is 0.
    const double area = drawing.BubbleScale > 0 ? DrawableOrZero(point.Z) / drawing.BubbleScale : 0;
    add(index, chart.X.Position(point.X, plot.Width()), point.Y,
        type == zrctBubble ? LimitedDistance(ChartPixels(std::sqrt(area) * kPixelsPerCm / 2))
                           : size);
  }
  return placed;
}

// A single point has no line, so it gets a dot.
void DrawLineOrDot(CDrawDevice& device, std::span<const Point> points, const CPenData& pen,
                   bool isCurve) {
  const auto [x, y] = points[0];
  if (points.size() == 1) {
    const std::int32_t radius = std::max(PenWidthPixels(pen), 2);
    return DrawFilledPointMarker(device, Rect{x, y, x, y}.ShrunkBy(-radius), zrpmsCircle,
                                 {1, pen.Color}, pen.Color);
  }
  if (isCurve) return DrawSmoothPolyline(device, points, pen);
  const PenSelection selection(device, pen);
  const OpenPath path(device);
  device.MoveTo(x, y);
  for (const Point& point : points.subspan(1)) device.LineTo(point.x, point.y);
  device.StrokePath();
}

void DrawSeriesLine(const ChartDrawing& drawing, const PlacedSeries& placed, const Rect& plot) {
  const CChartSeriesImpl& series = drawing.Chart.Series(placed.index);
  const ZRChartType type = series.ChartType;
  const bool isCurve = type == zrctCurveLineChart || type == zrctXYCurveLineChart;
  const bool hasLine = isCurve || type == zrctLineChart || type == zrctXYLineChart;
  const bool hasMarkers = series.MarkerStyle != zrpmsNone && series.MarkerSize > 0;
  // A marker already shows a lone point, so a line then needs two. Without markers, values in
  // groups 0, 1 and 3 give a line and a dot; with them, the line alone.
  const std::size_t fewest = hasMarkers ? 2 : 1;
  if (!hasLine || !(series.BorderPen.Width > 0) || placed.markers.size() < fewest) return;

  const CPenData pen{series.BorderPen.Width, drawing.Chart.GetSeriesColor(placed.index),
                     series.BorderPen.Style};
  // Lines to points outside the plot are cut here. The clip is wider than the plot by the pen's
  // width, or a line along the edge would lose part of its thickness.
  const ClipSelection clip(drawing.Device, plot.ShrunkBy(-PenWidthPixels(pen)));
  std::vector<Point> points;
  for (auto marker = placed.markers.begin(); marker != placed.markers.end(); ++marker) {
    points.push_back(marker->center);
    // Only line types have gaps. The points of an XY series form a single run, even where
    // PlaceSeries left one out.
    const auto next = marker + 1;
    // Where a value is null, the line has a gap.
    const bool goesOn =
        next != placed.markers.end() && (!IsLineType(type) || next->item == marker->item + 1);
    if (goesOn) continue;
    if (points.size() >= fewest) DrawLineOrDot(drawing.Device, points, pen, isCurve);
    points.clear();
  }
}

void DrawSeriesMarkers(const ChartDrawing& drawing, const PlacedSeries& placed) {
  const CChartSeriesImpl& series = drawing.Chart.Series(placed.index);
  const FillColorSelection fill(drawing.Device, series.MarkerColorAuto
                                                    ? drawing.Chart.GetSeriesColor(placed.index)
                                                    : series.MarkerColor);
  const PenSelection pen(drawing.Device, series.MarkerPen);
  for (const Marker& marker : placed.markers) {
    if (marker.radius > 0) DrawPointMarker(drawing.Device, marker.Square(), series.MarkerStyle);
    // The region is added even for a marker of radius 0, as when a series shows only its line.
    drawing.AddPlotRegion({placed.index, marker.item}, marker.Square());
  }
}

void DrawSeriesLabels(const ChartDrawing& drawing, const PlacedSeries& placed, const Rect& plot) {
  const CChartBaseImpl& chart = drawing.Chart;
  const CChartSeriesImpl& series = chart.Series(placed.index);
  if (!chart.HasDataLabels(placed.index)) return;
  for (const auto& [item, center, radius] : placed.markers) {
    const std::u16string text = chart.GetDataLabelText(placed.index, item);
    const std::int32_t width = MeasureChartText(chart.Input.ValueFont, text).width;
    Point foot{center.x, center.y - radius};
    // Five groups and a label 40 wide give shifts of 20, 10, 0, -10 and -20. A single group gets
    // no shift, as the division would be by 0.
    if (IsLineType(series.ChartType)) {
      // The first label begins at its point and the last one ends at its, so all stay in the plot.
      if (chart.GroupCount > 1) foot.x += width / 2 - item * width / (chart.GroupCount - 1);
      // Without a marker style the size may still be set, so the radius must not lift the label.
      foot.y = center.y - (series.MarkerStyle == zrpmsNone ? 0 : radius / 2);
    } else if (series.LabelTextAngle == 0) {  // The label keeps clear of the axes' texts.
      // In a plot from 100 to 300, a label 40 wide has its foot between 123 and 280. The left
      // limit is applied last, so it wins when the label is too wide for both.
      foot.x = std::max(std::min(foot.x, plot.right - width / 2), plot.left + width / 2 + 3);
    }
    DrawLabelAbove(drawing.Device, text, foot, series.LabelTextAngle, drawing.Bounds);
  }
}

}  // namespace

void PaintPoints(const ChartDrawing& drawing, const CChartTypeGroup& types, const Rect& plot) {
  std::vector<PlacedSeries> all;
  for (const std::int32_t series : types.Series) {
    // The reference holds only until the next series is added, as the vector may then move its
    // elements.
    PlacedSeries& placed = all.emplace_back(PlaceSeries(drawing, series, plot));
    DrawSeriesLine(drawing, placed, plot);
    std::erase_if(placed.markers, [&](const Marker& marker) { return !marker.LiesIn(plot); });
  }
  for (const PlacedSeries& placed : all) DrawSeriesMarkers(drawing, placed);
  for (const PlacedSeries& placed : all) DrawSeriesLabels(drawing, placed, plot);
}

}  // namespace ZRReuse
