// A chart's data for one row of the detail grid, with the ranges and scales that handlers gave its
// axes for that row.
#pragma once

#include <array>

#include "Reuse/Chart/CChartData.h"
#include "Reuse/Chart/ChartInput.h"

namespace ZRDefine {

class CZRChart;

class CChartSnapShot {
 public:
  // It takes only what is drawn: values or points, and none beyond the counts.
  explicit CChartSnapShot(const CZRChart& chart);

  const ZRReuse::CChartData& Data() const { return data_; }
  // Gives the chart its counts, labels and axes back. The chart's own values stay as they are.
  void Restore(CZRChart& chart) const;

 private:
  struct AxisState {
    double max, min, space;
    std::vector<ZRReuse::CustomScale> scales;
  };

  ZRReuse::CChartData data_;
  std::array<AxisState, 3> axes_;
};

}  // namespace ZRDefine
