// The regions record where the items of a chart were drawn, so that a window can tell what is under
// the mouse.
#pragma once

#include <map>
#include <vector>

#include "platform/graphics/geometry.h"
#include "zregn6.h"

namespace ZRReuse {

// In a chart of points the group is a point's index. An item of the legend has -1 for the series or
// the group when it doesn't stand for a single one.
struct ChartItem {
  std::int32_t Series = -1, Group = -1;

  bool IsHit() const { return Series >= 0 || Group >= 0; }
  bool operator==(const ChartItem&) const = default;
};

// The regions of one drawing.
struct ChartRegions {
  struct Box {
    ChartItem item;
    platform::Rect rect;
  };
  struct Slice {
    ChartItem item;
    platform::Point center;
    platform::Size radii;
    double startAngle, endAngle;
  };

  ZRChartType Type = zrctBarChart;
  platform::Size Depth{};  // Bars in 3D reach this far to the right and upwards.
  std::vector<Box> Plot{}, Legend{};
  std::vector<Slice> Slices{};

  ChartItem HitTestSeries(platform::Point point) const;
  ChartItem HitTestLegend(platform::Point point) const;
};

// The regions of a chart that a window draws once for each of several rows.
class ChartHitRegions {
 public:
  // The next drawing is recorded under the id, which is its row or else 0. The key, from 0, counts
  // the window's paintings: a new one, like the id 0, discards all earlier regions.
  void BeginHitRegions(std::int32_t key, std::int32_t id);
  // Drawings are no longer recorded. The regions stay, and those of the same painting's next row
  // add to them.
  void ResetHitRegions() { isRecording_ = false; }
  // Answers where a drawing is to put its regions, or null while none are recorded.
  ChartRegions* Recording() { return isRecording_ ? &drawings_[id_] : nullptr; }

  ChartItem HitTestSeries(platform::Point point, std::int32_t id) const;
  ChartItem HitTestLegend(platform::Point point, std::int32_t id) const;

 private:
  std::int32_t key_ = -1, id_ = 0;
  bool isRecording_ = false;
  std::map<std::int32_t, ChartRegions> drawings_;
};

}  // namespace ZRReuse
