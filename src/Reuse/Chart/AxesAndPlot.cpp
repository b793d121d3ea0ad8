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
bool HasLabelsOutside(const CChartSeriesImpl& series) {
  return HasLabels(series) && !series.LabelInBar;
}

std::int32_t WidthOfLargestValue(const CChartBaseImpl& chart) {
  return MeasureChartText(chart.Input.ValueFont, chart.FormatValue(0, chart.LargestValue)).width;
}

// Lists the axes of values on which bars begin within the plot, or at its upper end.
std::vector<const CChartScale*> ListScalesWithBarsWithin(const CChartBaseImpl& chart) {
  std::vector<const CChartScale*> scales;
  for (const CChartScale* scale : {&chart.Y, &chart.Y2}) {
    const auto hasBars = [&](const CChartTypeGroup& types) {
      return IsBarType(types.Type) && std::ranges::any_of(types.Series, [&](std::int32_t series) {
               return &chart.ValueScale(series) == scale;
             });
    };
    if (scale->Min < 0 && std::ranges::any_of(chart.TypeGroups(), hasBars)) scales.push_back(scale);
  }
  return scales;
}

// The margins above and below the plot take the labels of the highest and lowest items, and the
// texts of the outermost marks.
struct Margins {
  std::int32_t top = 0, bottom = 0;
};

Margins MeasureMargins(const ChartDrawing& drawing) {
  const CChartBaseImpl& chart = drawing.Chart;
  const bool hasLabelsOutside = std::ranges::any_of(chart.Input.Series, HasLabelsOutside);
  if (!chart.Input.Title.empty() && !hasLabelsOutside) return {};
  const std::int32_t line = MeasureChartText(chart.Input.ValueFont, u"9").height;
  const std::int32_t margin = chart.HasDataLabels(0) || hasLabelsOutside ? line : line / 2;
  const double slanted = Slant(chart.Series(0).LabelTextAngle).sine * WidthOfLargestValue(chart);
  const bool reachesBelowZero =
      drawing.CrossesZero() || drawing.IsAllNegative() || !ListScalesWithBarsWithin(chart).empty();
  return {std::max(margin, ChartPixels(std::abs(slanted))), reachesBelowZero ? margin : 0};
}

// Answers whether the bars of a group have one label, which is that of the first series.
bool SharesLabels(const CChartBaseImpl& chart, const CChartTypeGroup& types) {
  return IsStackedType(types.Type) ||
         (IsBarType(types.Type) && chart.Series(types.Series[0]).LabelAsGroup);
}

// Answers the value at whose height that label stands.
double ValueOfBars(const CChartBaseImpl& chart, const CChartTypeGroup& types, std::int32_t group) {
  if (IsPercentType(types.Type)) return types.Sums[group].Magnitude() > 0 ? 100 : 0;
  if (IsStackedType(types.Type)) return types.Sums[group].Above;
  double highest = 0;
  for (const std::int32_t series : types.Series)
    highest = std::max(highest, chart.GetValue(series, group));
  return highest;
}

// Answers how much of that length, which reaches up from the end of the plot, must be left free
// above it for the labels that read upwards.
std::int32_t MeasureUprightLabels(const ChartDrawing& drawing, std::int32_t length) {
  const CChartBaseImpl& chart = drawing.Chart;
  double room = 0;
  const auto include = [&](std::int32_t series, std::int32_t item, double value) {
    const CChartSeriesImpl& settings = chart.Series(series);
    const bool isBar = IsBarType(settings.ChartType);
    const CChartScale& scale = chart.ValueScale(series);
    const double share = (value - scale.Min) / (scale.Max - scale.Min);
    // The label of a loss hangs below its bar, and a point beyond the axis has none.
    if (!(share > 0) || (isBar ? value < 0 : share > 1)) return;
    const auto [width, height] =
        MeasureChartText(chart.Input.ValueFont, chart.GetDataLabelText(series, item));
    const auto [sine, cosine] = Slant(settings.LabelTextAngle);
    const std::int32_t gap = isBar ? 2 + drawing.Depth.height : settings.MarkerSize / 2;
    const double reach = sine * width + std::abs(cosine) * height + gap;
    room = std::max(room, (reach - (1 - std::min(share, 1.0)) * length) / std::min(share, 1.0));
  };
  for (const CChartTypeGroup& types : chart.TypeGroups()) {
    const bool isShared = SharesLabels(chart, types);
    for (const std::int32_t series : types.Series) {
      const CChartSeriesImpl& settings = chart.Series(series);
      if (!HasLabelsOutside(settings) || Slant(settings.LabelTextAngle).sine <= 0) continue;
      if (isShared && series != types.Series[0]) break;
      for (std::int32_t group = 0; group < chart.GroupCount; ++group) {
        if (isShared || !chart.IsNull(series, group))
          include(series, group,
                  isShared ? ValueOfBars(chart, types, group) : chart.GetValue(series, group));
      }
      const auto points = chart.Points(series);
      for (std::int32_t i = 0; i < std::ssize(points); ++i) include(series, i, points[i].Y);
    }
  }
  return std::min(ChartPixels(room), length / 2);
}

// Where no axis runs along 0, the bars stand on a line behind them. With two axes of values there
// may be two such lines, which must not cross each other's bars.
void DrawLinesBehindBars(const ChartDrawing& drawing, const Rect& plot) {
  const CChartBaseImpl& chart = drawing.Chart;
  if (drawing.Is3D || !chart.X.Axis.LineVisible) return;
  const CPenData& pen = chart.X.Axis.LinePen;
  for (const CChartScale* scale : ListScalesWithBarsWithin(chart)) {
    if (drawing.HasAxisAtZero(*scale)) continue;
    if (IsHorizontalType(chart.Type)) {
      const std::int32_t x = plot.left + scale->Position(0, plot.Width());
      drawing.Device.DrawPenVLine(x, plot.top, plot.bottom + 1, pen);
    } else {
      const std::int32_t y = plot.bottom - scale->Position(0, plot.Height());
      drawing.Device.DrawPenHLine(y, plot.left, plot.right, pen);
    }
  }
}

void PaintTypeGroups(const ChartDrawing& drawing, const Rect& plot) {
  if (plot.Width() <= drawing.Depth.width || plot.Height() <= drawing.Depth.height) return;
  DrawLinesBehindBars(drawing, plot);
  const FontSelection font(drawing.Device, drawing.Chart.Input.ValueFont);
  for (const CChartTypeGroup& types : drawing.Chart.TypeGroups()) {
    IsBarType(types.Type) ? PaintBars(drawing, types, plot) : PaintPoints(drawing, types, plot);
  }
}

// Bars across have no outline where they begin, and the axis of groups stays at the left.
void DrawZeroLine(const ChartDrawing& drawing, const Rect& plot) {
  const CChartAxisImpl& axis = drawing.Chart.X.Axis;
  if (plot.IsEmpty() || !axis.LineVisible || !(drawing.CrossesZero() || drawing.IsAllNegative()))
    return;
  drawing.Device.DrawPenVLine(plot.left + drawing.Chart.Y.Position(0, plot.Width()), plot.top,
                              plot.bottom + 1, axis.LinePen);
}

// Answers the height of the X axis in a vertical chart. Where values lie below 0, it is that of 0.
std::int32_t FindAxis(const ChartDrawing& drawing, const Rect& plot) {
  if (!drawing.CrossesZero() && !drawing.IsAllNegative()) return plot.bottom;
  return plot.bottom - drawing.Chart.Y.Position(0, plot.Height() - drawing.Depth.height);
}

// Answers what the texts of the X axis and the margins leave of the room.
Rect TakeOffTexts(const CAxisPainter& x, const ChartDrawing& drawing, Rect room) {
  const std::int32_t texts = x.GetAxisLabelThickness() + x.GetThicknessAcross();
  const auto [top, bottom] = MeasureMargins(drawing);
  room.top += drawing.IsAllNegative() ? texts : top;
  room.bottom -= bottom + (drawing.IsAllNegative() ? 0 : texts);
  return room;
}

// Finds a form and a place for the names of groups on an axis of that length. The room lies between
// the upright axes, and the answer is the plot.
Rect PlaceNames(CAxisPainter& x, const ChartDrawing& drawing, const Rect& room,
                std::int32_t length) {
  x.FitNames(length - drawing.Depth.width, true);
  const Rect plot = TakeOffTexts(x, drawing, room);
  if (x.HasTextsAtZero() && !x.DoTextsFitAtZero(FindAxis(drawing, plot), room)) {
    x.StandBelowPlot(true);
    const std::int32_t line = MeasureChartText(drawing.Chart.Input.Font, u"9").height;
    const bool leavesPlot = TakeOffTexts(x, drawing, room).Height() >= 2 * line;
    if (!leavesPlot) x.StandBelowPlot(false);
  }
  return x.LeaveRoomForTexts(TakeOffTexts(x, drawing, room));
}

}  // namespace

void DrawVerticalChart(const ChartDrawing& drawing, const Rect& room) {
  const CChartBaseImpl& chart = drawing.Chart;
  const CAxisPainter y(drawing, chart.Y), y2(drawing, chart.Y2);
  const std::int32_t left = room.left + y.GetAxisLabelThickness();
  const std::int32_t right = room.right - y2.GetAxisLabelThickness();
  const std::int32_t plotLeft = left + y.GetThicknessUpright();
  const std::int32_t plotRight = right - y2.GetThicknessUpright();
  CAxisPainter x(drawing, chart.X);
  const Rect inner{plotLeft, room.top, plotRight, room.bottom};
  // A single name may be wider than the plot.
  const bool isSingle = chart.GroupCount == 1;
  Rect plot = PlaceNames(x, drawing, inner, isSingle ? kLargestDistance : inner.Width());
  // The first and the last name may have narrowed the plot, so that the names need another form.
  if (x.LacksRoomForNames(plot))
    plot = PlaceNames(x, drawing, inner, isSingle ? inner.Width() : plot.Width());
  plot.top = std::max(plot.top, room.top + MeasureUprightLabels(drawing, plot.bottom - room.top));

  y.DrawVerticalAxisLabel({room.left, plot.top, left, plot.bottom});
  y2.DrawVerticalAxisLabel({right, plot.top, room.right, plot.bottom});
  y.DrawVerticalAxis({left, plot.top, plot.left, plot.bottom}, plot, false, false);
  y2.DrawVerticalAxis({plot.right, plot.top, right, plot.bottom}, plot, true, false);

  const std::int32_t xLabel = x.GetAxisLabelThickness(), xAxis = x.GetThicknessAcross();
  const bool hangs = drawing.IsAllNegative(), isRaised = hangs || drawing.CrossesZero();
  const std::int32_t labelTop = hangs ? room.top : room.bottom - xLabel;
  x.DrawHorizontalAxisLabel({plot.left, labelTop, plot.right, labelTop + xLabel});
  const std::int32_t axisTop = FindAxis(drawing, plot);
  // On the zero line the axis needs no room of its own for its texts.
  const std::int32_t thickness = xAxis ? xAxis : chart.X.Axis.TextVisible != 0;
  // Flat bars that hang from the axis would cover its line.
  const bool isInFront = isRaised && drawing.CountBarSlots() > 0 && !drawing.Is3D;
  if (!hangs && !x.HasTextsAtZero()) x.MoveTextsDown(room.bottom - xLabel - xAxis - axisTop);
  if (isInFront) PaintTypeGroups(drawing, plot);
  x.DrawHorizontalAxis({plot.left, axisTop, plot.right, axisTop + thickness}, plot, false);
  if (!isInFront) PaintTypeGroups(drawing, plot);
}

void DrawHorizontalBarChart(const ChartDrawing& drawing, const Rect& room) {
  const CChartBaseImpl& chart = drawing.Chart;
  const CAxisPainter y(drawing, chart.Y), y2(drawing, chart.Y2);
  const std::int32_t top = room.top + y.GetAxisLabelThickness();
  const std::int32_t bottom = room.bottom - y2.GetAxisLabelThickness();
  const std::int32_t plotTop = top + y.GetThicknessAcross();
  const std::int32_t plotBottom = bottom - y2.GetThicknessAcross();
  CAxisPainter x(drawing, chart.X);
  const std::int32_t left = room.left + x.GetAxisLabelThickness();
  // A single name may take as much of the room as leaves an eighth of it to the plot.
  if (chart.GroupCount > 1 || 8 * (left + x.GetThicknessUpright()) > room.left + 7 * room.right)
    x.FitNames(plotBottom - plotTop - drawing.Depth.height, false);
  const std::int32_t axisRight = left + x.GetThicknessUpright();
  const std::int32_t labels =
      std::ranges::any_of(chart.Input.Series, HasLabels) ? WidthOfLargestValue(chart) + 4 : 0;
  const Rect plot =
      y2.LeaveRoomForTexts(y.LeaveRoomForTexts({axisRight + (drawing.CrossesZero() ? labels : 0),
                                                plotTop, room.right - labels, plotBottom}));

  y.DrawHorizontalAxisLabel({plot.left, room.top, plot.right, top});
  y2.DrawHorizontalAxisLabel({plot.left, bottom, plot.right, room.bottom});
  y.DrawHorizontalAxis({plot.left, top, plot.right, plot.top}, plot, true);
  // In 3D the Y axis lifts the whole box by its depth.
  const std::int32_t lift = chart.Y.InUse ? -drawing.Depth.height : 0;
  y2.DrawHorizontalAxis(Rect{plot.left, plot.bottom, plot.right, bottom}.MovedBy(0, lift),
                        plot.MovedBy(0, lift), false);
  x.DrawVerticalAxisLabel({room.left, plot.top, left, plot.bottom});
  // In 3D the axis has a wall, whose back edge must not run over the bars.
  if (!drawing.Is3D) {
    PaintTypeGroups(drawing, plot);
    DrawZeroLine(drawing, plot);
  }
  x.DrawVerticalAxis({left, plot.top, axisRight, plot.bottom}, plot, false, chart.Y.InUse);
  if (drawing.Is3D) PaintTypeGroups(drawing, plot);
}

}  // namespace ZRReuse
