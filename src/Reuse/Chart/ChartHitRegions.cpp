#include "Reuse/Chart/ChartHitRegions.h"

#include <cmath>

#include "Reuse/Chart/ChartTypes.h"

namespace ZRReuse {
namespace {

using platform::Point;
using platform::Rect;
using platform::Size;

// A thin bar is given a size that a mouse can find.
Rect Widened(Rect rect) {
  constexpr std::int32_t kLeastSide = 4;
  rect.right = std::max(rect.right, rect.left + kLeastSide);
  rect.top = std::min(rect.top, rect.bottom - kLeastSide);
  return rect;
}

// A point is on a face when the way from it to the front, against the depth, meets the bar's top
// or right edge.
bool FacesHold(const Rect& bar, Size depth, double x, double y) {
  if (depth == Size{}) return false;
  const double onTop = (bar.top - y) / depth.height, onSide = (x - bar.right) / depth.width;
  const double frontX = x - onTop * depth.width, frontY = y + onSide * depth.height;
  return (onTop >= 0 && onTop <= 1 && frontX >= bar.left && frontX < bar.right) ||
         (onSide >= 0 && onSide < 1 && frontY >= bar.top && frontY < bar.bottom);
}

// Angles count in whole tenths of a degree. The edge between two slices belongs to neither.
bool Holds(const ChartRegions::Slice& slice, Point point) {
  const double x = (point.x - static_cast<double>(slice.center.x)) / slice.radii.width;
  const double y = (static_cast<double>(slice.center.y) - point.y) / slice.radii.height;
  const double distance = std::hypot(x, y);
  if (!(distance > 0 && distance <= 1)) return false;
  const double angle = platform::Degrees(std::atan2(y, x));
  const double tenths = std::trunc((angle < 0 ? angle + 360 : angle) * 10);
  return tenths > std::trunc(slice.startAngle * 10) && tenths < std::trunc(slice.endAngle * 10);
}

}  // namespace

ChartItem ChartRegions::HitTestSeries(Point point) const {
  for (const Slice& slice : Slices) {
    if (Holds(slice, point)) return slice.item;
  }
  const Size depth = IsHorizontalType(Type) ? Size{} : Depth;
  ChartItem found;
  for (const auto& [item, rect] : Plot) {
    const Rect box = Widened(rect);
    if (!box.Contains(point) && !FacesHold(box, depth, point.x, point.y)) continue;
    if (IsXYType(Type)) return item;
    found = item;  // A later item may still cover it.
  }
  return found;
}

ChartItem ChartRegions::HitTestLegend(Point point) const {
  for (const auto& [item, rect] : Legend) {
    if (rect.Contains(point)) return item;
  }
  return {};
}

void ChartHitRegions::BeginHitRegions(std::int32_t key, std::int32_t id) {
  if (key != key_ || id == 0) drawings_.clear();
  key_ = key;
  id_ = id;
  isRecording_ = true;
}

ChartItem ChartHitRegions::HitTestSeries(Point point, std::int32_t id) const {
  const auto found = drawings_.find(id);
  return found == drawings_.end() ? ChartItem{} : found->second.HitTestSeries(point);
}

ChartItem ChartHitRegions::HitTestLegend(Point point, std::int32_t id) const {
  const auto found = drawings_.find(id);
  return found == drawings_.end() ? ChartItem{} : found->second.HitTestLegend(point);
}

}  // namespace ZRReuse
