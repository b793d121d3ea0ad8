/*
 * Copies what a chart would draw for one row and later puts part of it back. Restore returns only
 * the counts, labels and axis state to the chart; the copied values or points are read through
 * Data() instead.
 */
#include "define/Chart/CChartSnapShot.h"

#include <algorithm>

#include "define/Chart/CZRChart.h"

namespace ZRDefine {

// The constructor and Restore both walk this order, so axes_[1] belongs to the Y axis.
static std::array<CZRChartAxis*, 3> AxesOf(const CZRChart& chart) {
  return {chart.XAxis.get(), chart.YAxis.get(), chart.Y2Axis.get()};
}

CChartSnapShot::CChartSnapShot(const CZRChart& chart)
    : data_{chart.Data.Series, chart.Data.Groups} {
  // With 2 series in the data and 3 in the template the count becomes 3, and the filters below
  // keep the indexes 0 to 2.
  data_.Series.Count = std::max(data_.Series.Count, chart.Series->Count());
  const auto isSeries = [&](std::int32_t index) {
    return index >= 0 && index < data_.Series.Count;
  };
  if (chart.HasPoints()) {
    data_.Groups.Count = 0;
    data_.Points = chart.Data.Points;
    std::erase_if(data_.Points, [&](const auto& points) { return !isSeries(points.first); });
  } else {
    data_.Values = chart.Data.Values;
    std::erase_if(data_.Values, [&](const auto& value) {
      const auto [series, group] = value.first;
      return !isSeries(series) || group < 0 || group >= data_.Groups.Count;
    });
  }
  std::ranges::transform(AxesOf(chart), axes_.begin(), [](const CZRChartAxis* axis) {
    return AxisState{axis->Max, axis->Min, axis->Space, axis->Scales};
  });
}

void CChartSnapShot::Restore(CZRChart& chart) const {
  chart.Data.KeepGiven();
  chart.Data.Series = data_.Series;
  chart.Data.Groups = data_.Groups;
  auto state = axes_.begin();
  for (CZRChartAxis* const axis : AxesOf(chart)) {
    axis->Max = state->max;
    axis->Min = state->min;
    axis->Space = state->space;
    // The iterator moves on only here, at its last use for this axis.
    axis->Scales = state++->scales;
  }
}

}  // namespace ZRDefine
