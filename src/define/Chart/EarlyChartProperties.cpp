/*
 * Maps the chart properties of early templates to the objects that now hold those settings. One
 * table serves the first series, one each axis, and the chart's table includes all three beside a
 * few names of its own. Some early names feed several members at once. The tables are built at the
 * first call and shared by all charts.
 */
#include "define/Chart/EarlyChartProperties.h"

#include "define/Chart/CZRChart.h"
#include "enum_names.h"

namespace ZRDefine {
namespace {

using Chart = CZRChart;

// Positions count from 1. A series must be in place before the early names are read.
CZRChartSeries* FirstSeries(Chart& chart) { return chart.Series->ItemAt(1); }

// The mere presence of such a switch turns the labels on, whatever its value.
auto LabelSwitch(std::u16string_view name, const char16_t* label) {
  // Both switches set LabelText, so the one read later decides between the value and its
  // percentage.
  return Property(name, OnRead<VARIANT_BOOL>([=](CZRChartSeries& series, VARIANT_BOOL) {
                    series.LabelText = label;
                  }));
}

const PropertyTable<CZRChartSeries>& EarlySeriesProperties() {
  using Series = CZRChartSeries;
  // The two format names lead to the same member; the later one read replaces the other.
  static const PropertyTable<Series> table{
      EnumProperty(u"ChartType", &Series::ChartType, ZRReuse::ZRChartTypeNames),
      LabelSwitch(u"ValueVisible", u"[#ChartVar(YVal)#]"),
      LabelSwitch(u"ValueAsPercent", u"[#ChartVar(YVal100ByGroup)#]"),
      StringProperty(u"ValueFormat", &Series::ValueFormat),
      StringProperty(u"ZValueFormat", &Series::ValueFormat),
      Property(u"LineWeight", OnRead<std::int32_t>([](Series& series, std::int32_t width) {
                 // The width belongs to the series' pen, not to the series, so a handler passes it
                 // on.
                 series.BorderPen->Width = width;
               })),
      Property(u"PointWeight", &Series::MarkerSize),
  };
  return table;
}

}  // namespace

const PropertyTable<CZRChart>& EarlyChartProperties() {
  using Axis = CZRChartAxis;
  static const PropertyTable<Axis> x{
      Property(u"XAxisVisible", &Axis::LineVisible),
      StringProperty(u"XAxisLabel", &Axis::Label),
      Property(u"XAxisMaximum", &Axis::Max),
      Property(u"XAxisMinimum", &Axis::Min),
      Property(u"XAxisSpace", &Axis::Space),
      StringProperty(u"XAxisTextFormat", &Axis::TextFormat),
      Property(u"XAxisTextAngle", OnRead<std::int32_t>([](Axis& axis, std::int32_t angle) {
                 axis.TextAngle = angle;
               })),
      Property(u"XAxisTextVisible", &Axis::TextVisible),
  };
  // Unlike the X axis, this one has no early name for a text angle.
  static const PropertyTable<Axis> y{
      Property(u"YAxisVisible", &Axis::LineVisible),
      StringProperty(u"YAxisLabel", &Axis::Label),
      Property(u"YAxisMaximum", &Axis::Max),
      Property(u"YAxisMinimum", &Axis::Min),
      Property(u"YAxisSpace", &Axis::Space),
      StringProperty(u"YAxisTextFormat", &Axis::TextFormat),
      Property(u"YAxisTextVisible", &Axis::TextVisible),
  };
  static const PropertyTable<Chart> table{
      Include(EarlySeriesProperties(), FirstSeries),
      Include(x, &Chart::XAxis),
      Include(y, &Chart::YAxis),
      Property(u"MarginGap", OnRead<std::int32_t>([](Chart& chart, std::int32_t gap) {
                 // A single gap fills all four paddings.
                 chart.PaddingLeft = chart.PaddingRight = chart.PaddingTop = chart.PaddingBottom =
                     gap;
               })),
      Property(u"CoordLineVisible", OnRead<VARIANT_BOOL>([](Chart& chart, VARIANT_BOOL visible) {
                 // Both axes get the same setting, here and for the colour below.
                 chart.XAxis->CoordLineVisible = chart.YAxis->CoordLineVisible = visible;
               })),
      Property(u"CoordLineColor", OnRead<OLE_COLOR>([](Chart& chart, OLE_COLOR color) {
                 chart.XAxis->CoordLinePen->Color = chart.YAxis->CoordLinePen->Color = color;
               })),
      Property(u"BarSingleSeriesColor", &Chart::SingleSeriesColored),
  };
  return table;
}

}  // namespace ZRDefine
