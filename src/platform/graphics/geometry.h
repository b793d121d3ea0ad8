// Points, sizes and rectangles in whole units. A rectangle excludes its right and bottom edge.
#pragma once

#include <algorithm>
#include <cstdint>
#include <numbers>

namespace platform {

struct Point {
  std::int32_t x = 0, y = 0;
  bool operator==(const Point&) const = default;
};

struct Size {
  std::int32_t width = 0, height = 0;
  bool operator==(const Size&) const = default;
};

struct Rect {
  std::int32_t left = 0, top = 0, right = 0, bottom = 0;

  std::int32_t Width() const { return right - left; }
  std::int32_t Height() const { return bottom - top; }
  // Crossed edges count as empty too.
  bool IsEmpty() const { return right <= left || bottom <= top; }
  bool Contains(Point point) const {
    return point.x >= left && point.x < right && point.y >= top && point.y < bottom;
  }
  Rect MovedBy(std::int32_t dx, std::int32_t dy) const {
    return {left + dx, top + dy, right + dx, bottom + dy};
  }
  // Shrinking by more than half the size crosses the edges: 0..4 shrunk by 3 becomes 3..1, with a
  // width of -2. Callers should ask IsEmpty before using the size. A negative distance enlarges
  // the rectangle.
  Rect ShrunkBy(std::int32_t distance) const {
    return {left + distance, top + distance, right - distance, bottom - distance};
  }
  // Empty when the two have nothing in common.
  Rect IntersectedWith(const Rect& other) const {
    const Rect common{std::max(left, other.left), std::max(top, other.top),
                      std::min(right, other.right), std::min(bottom, other.bottom)};
    // Crossed edges don't get out of here: the width and height of an empty result are 0, not
    // negative, so loops and fills over it do nothing. Its position is lost, as it becomes 0, 0.
    return common.IsEmpty() ? Rect{} : common;
  }
  bool operator==(const Rect&) const = default;
};

constexpr double Radians(double degrees) { return degrees * std::numbers::pi / 180; }
constexpr double Degrees(double radians) { return radians * 180 / std::numbers::pi; }

}  // namespace platform
