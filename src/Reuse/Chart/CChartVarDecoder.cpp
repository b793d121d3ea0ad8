/*
 * Answers a chart variable for the series and item that the shared subject names at that moment,
 * so one operand serves label after label. GetValue gives the number for calculations,
 * GetDisplayText the text of a variable that stands alone, and IsNull lets the expression around
 * it come out empty. The type of the chart decides which variables have a text and which scale or
 * format shapes it.
 */
#include "Reuse/Chart/CChartVarDecoder.h"

#include "Reuse/Chart/CChartBaseImpl.h"
#include "enum_names.h"
#include "platform/text/locale.h"

namespace ZRReuse {
namespace {

std::u16string PercentText(double share) {
  // The format multiplies by 100, so a share of 0.256 reads 25.60%.
  static const CValueFormatter percent(u"0.00%");
  return percent.Format(share);
}

}  // namespace

std::unique_ptr<CChartVarDecoder> CChartVarDecoder::Create(std::u16string_view function,
                                                           std::u16string_view argument,
                                                           const ChartLabelSubject& subject) {
  const auto variable = FindIdByName(ChartLabelVarNames, argument);
  if (!variable || !platform::SameName(function, u"ChartVar")) return nullptr;
  return std::make_unique<CChartVarDecoder>(static_cast<Variable>(*variable), subject);
}

std::u16string CChartVarDecoder::GetName() const {
  const auto name = FindNameById(ChartLabelVarNames, static_cast<std::int32_t>(variable_));
  return u"ChartVar(" + std::u16string(name) + u')';
}

ChartPoint CChartVarDecoder::Point() const {
  const auto& [chart, series, item] = subject_;
  const auto points = chart.Points(series);
  // Any index is past the end of an empty list, so a chart without points takes this way, with 0
  // for X and Z.
  if (item < 0 || item >= std::ssize(points)) return {0, chart.GetValue(series, item), 0};
  return {points[item].X, points[item].Y, DrawableOrZero(points[item].Z)};
}

double CChartVarDecoder::GetValue() {
  using enum Variable;
  const auto& [chart, series, item] = subject_;
  const ChartPoint point = Point();
  switch (variable_) {
    case XVal: return point.X;
    case YVal: return point.Y;
    case ZVal: return point.Z;
    case YVal100ByGroup: return chart.GetShareOfGroup(series, item);
    case YVal100BySeries:
      // In an XY chart the share is that of Z, not of Y.
      return chart.GetShareOfSeries(series, IsXYType(chart.Type) ? point.Z : point.Y);
    case YValTotalByGroup: return chart.GetTypeGroupTotal(series, item);
    case YValTotalBySeries: return chart.GetSeriesTotal(series);
    // The labels have no number, so within a calculation they count as 0.
    default: return 0;
  }
}

bool CChartVarDecoder::IsNull() {
  using enum Variable;
  // Totals and labels still have something to tell when this one value is absent.
  const bool tellsValue =
      variable_ == YVal || variable_ == YVal100ByGroup || variable_ == YVal100BySeries;
  return tellsValue && subject_.chart.IsNull(subject_.series, subject_.item);
}

// Values look alike in all series: they take the format and the axis of the first.
std::u16string CChartVarDecoder::GetDisplayText() {
  using enum Variable;
  const auto& [chart, series, item] = subject_;
  const bool isXY = IsXYType(chart.Type);
  const double value = GetValue();
  switch (variable_) {
    case XVal:
      // A group has no X of its own, so its label is shown instead.
      return isXY ? chart.X.FormatScaleValue(value) : std::u16string(chart.GetGroupLabel(item));
    case YVal:
      return isXY ? chart.ValueScale(0).FormatScaleValue(value) : chart.FormatValue(0, value);
    case ZVal: return isXY ? chart.FormatValue(0, value) : u"";
    case YVal100ByGroup: return isXY ? u"" : PercentText(value);
    case YVal100BySeries: return PercentText(value);
    case YValTotalByGroup: return isXY ? u"" : chart.FormatValue(0, value);
    case YValTotalBySeries: return chart.FormatValue(0, value);
    case SeriesLabel: return std::u16string(chart.GetSeriesLabel(series));
    case GroupLabel: return std::u16string(isXY ? u"" : chart.GetGroupLabel(item));
  }
  return {};
}

}  // namespace ZRReuse
