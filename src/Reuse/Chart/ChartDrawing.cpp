/*
 * Works out what the painters of one drawing need in common: whether it has depth, how its bars
 * stand to the line of 0, and where groups and marks lie along an axis. The constructor settles
 * the first two from the chart's series and values, so these must be complete by then. The places
 * are computed at each call from the length given.
 */
#include "Reuse/Chart/ChartDrawing.h"

#include <algorithm>

#include "Reuse/Chart/ChartTexts.h"

namespace ZRReuse {
namespace {

bool HasDepth(const CChartSeriesImpl& series) {
  return IsBarType(series.ChartType) || series.ChartType == zrctPieChart;
}

// The name of a group leaves the side of the line to the bar of the first series. Answers whether
// another bar of some group stands on the other side.
bool DoBarsMeetNames(const CChartBaseImpl& chart) {
  for (std::int32_t group = 0; group < chart.GroupCount; ++group) {
    // Where the first series has -3 the name stands above the line, so a bar of 5 in another
    // series meets it.
    const bool isNameAbove = chart.GetValue(0, group) < 0;
    for (std::int32_t series = 0; series < chart.SeriesCount; ++series) {
      const double value = chart.GetValue(series, group);
      if ((isNameAbove ? value > 0 : value < 0) && IsBarType(chart.Series(series).ChartType))
        return true;
    }
  }
  return false;
}

Size BarDepth() {
  constexpr double kPixels = 25;
  const Slant slant(kDepthAngle);
  // At 35 degrees this gives 20 pixels to the right and 14 up.
  return {ChartPixels(slant.cosine * kPixels), ChartPixels(slant.sine * kPixels)};
}

}  // namespace

// Depth reads Is3D, and members are initialized in the order of the class, so Is3D has to stay
// declared before it.
ChartDrawing::ChartDrawing(CDrawDevice& device, const Rect& bounds, CChartBaseImpl& chart,
                           ChartRegions* regions)
    : Device(device),
      Bounds(bounds),
      Chart(chart),
      Regions(regions),
      Is3D(chart.Input.Chart3D && std::ranges::all_of(chart.Input.Series, HasDepth)),
      Depth(Is3D ? BarDepth() : Size{}),
      usesYAlone_(std::ranges::none_of(chart.Input.Series, &CChartSeriesImpl::ByY2Axis)),
      barsMeetNames_(DoBarsMeetNames(chart)) {
  if (Regions) *Regions = {chart.Type, Depth};
}

std::int32_t ChartDrawing::FirstBarSlot(const CChartTypeGroup* types) const {
  std::size_t slots = 0;
  for (const CChartTypeGroup& earlier : Chart.TypeGroups()) {
    // Addresses are compared, so null matches no entry and the sum covers them all. A stack of 3
    // series, then 2 series side by side, make 1 + 2 = 3 slots.
    if (&earlier == types) break;
    if (IsBarType(earlier.Type)) slots += IsStackedType(earlier.Type) ? 1 : earlier.Series.size();
  }
  return static_cast<std::int32_t>(slots);
}

// The axis is shared out by weights, of which 100 are the distance between two groups.
GroupBand ChartDrawing::GetGroupBand(std::int32_t length, std::int32_t group) const {
  const CChartAxisImpl& axis = Chart.X.Axis;
  const std::int64_t before = std::clamp(axis.MarginBeginWeight, 0, kLargestDistance);
  const std::int64_t behind = std::clamp(axis.MarginEndWeight, 0, kLargestDistance);
  const std::int64_t bars = CountBarSlots() ? std::clamp(Chart.Input.BarWidthPercent, 1, 100) : 0;
  // Three groups with margins of 50 and bars of 60 percent weigh 50 + 260 + 50 = 360. Over 360
  // pixels, group 1 then takes 150 to 210.
  const std::int64_t groups = 100 * (Chart.GroupCount - 1) + bars;
  const std::int64_t total = std::max<std::int64_t>(before + groups + behind, 1);
  const std::int64_t first = before * length / total;
  const std::int64_t inner = length - first - behind * length / total;
  const auto at = [&](std::int64_t weight) {
    // A single group without bars weighs nothing, and stands where the first margin ends.
    return static_cast<std::int32_t>(first + (groups > 0 ? weight * inner / groups : 0));
  };
  return {at(100 * group), at(100 * group + bars)};
}

std::vector<ScaleMark> ChartDrawing::BuildScaleMarks(const CChartScale& scale,
                                                     std::int32_t length) const {
  if (scale.IsNumeric) return scale.BuildScaleMarks(length, WholePoints(Chart.Input.Font));
  std::vector<ScaleMark> marks;
  for (std::int32_t group = 0; group < Chart.GroupCount; ++group) {
    marks.push_back(
        {0, GetGroupBand(length, group).Middle(), std::u16string(Chart.GetGroupLabel(group))});
  }
  return marks;
}

}  // namespace ZRReuse
