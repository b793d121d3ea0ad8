// The painters of one drawing share this: the device, the chart with the steps of its axes, and the
// list of regions.
#pragma once

#include "Reuse/Chart/CChartBaseImpl.h"
#include "Reuse/Chart/ChartHitRegions.h"
#include "Reuse/Draw/CDrawDevice.h"

namespace ZRReuse {

// In 3D the way into the picture rises by this angle.
inline constexpr double kDepthAngle = 35;

// A band is the part of the group axis that a group's bars take, in pixels from the start of the
// axis.
struct GroupBand {
  std::int32_t start, end;
  std::int32_t Middle() const { return (start + end) / 2; }
};

class ChartDrawing {
 public:
  // The regions may be null.
  ChartDrawing(CDrawDevice& device, const Rect& bounds, CChartBaseImpl& chart,
               ChartRegions* regions);

  CDrawDevice& Device;
  const Rect Bounds;  // They enclose the whole chart.
  CChartBaseImpl& Chart;
  ChartRegions* const Regions;
  const bool Is3D;
  // The back lies this far to the right of the front and above it. A flat chart has no depth.
  const Size Depth;
  double BubbleScale = 0;  // A bubble of one square centimetre has this Z.

  // These say where 0 lies on the Y axis. Both are false when a series is measured on Y2.
  bool CrossesZero() const { return usesYAlone_ && Chart.Y.Min < 0 && Chart.Y.Max > 0; }
  bool IsAllNegative() const { return usesYAlone_ && Chart.Y.Min < 0 && Chart.Y.Max <= 0; }
  // Answers whether the axis of groups runs along 0 of the scale, or bars begin at the plot's edge.
  bool HasAxisAtZero(const CChartScale& scale) const { return usesYAlone_ || scale.Min >= 0; }
  // Answers whether 0 lies within the plot, and no bar covers the names of groups beside the line.
  bool HasRoomAtZero() const { return CrossesZero() && !barsMeetNames_; }

  // A band has a place for each series of bars side by side, and one for each stack.
  std::int32_t CountBarSlots() const { return FirstBarSlot(nullptr); }
  std::int32_t FirstBarSlot(const CChartTypeGroup* types) const;
  GroupBand GetGroupBand(std::int32_t length, std::int32_t group) const;
  std::vector<ScaleMark> BuildScaleMarks(const CChartScale& scale, std::int32_t length) const;

  void AddPlotRegion(ChartItem item, const Rect& rect) const {
    if (Regions) Regions->Plot.push_back({item, rect});
  }

 private:
  const bool usesYAlone_, barsMeetNames_;
};

}  // namespace ZRReuse
