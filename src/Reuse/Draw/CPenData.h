// A pen's values.
#pragma once

#include <span>

#include "Reuse/Draw/PixelLimits.h"
#include "zregn6.h"

namespace ZRReuse {

struct CPenData {
  double Width = 1.0;  // The width is in pixels. With 0 or less the pen draws nothing.
  OLE_COLOR Color = 0;
  ZRPenStyle Style = zrpsSolid;

  bool operator==(const CPenData&) const = default;
};

// Answers the nearest whole width, at least 1, or 0 for a pen that draws nothing.
constexpr std::int32_t PenWidthPixels(double width) {
  if (!(width > 0)) return 0;
  return width < 1 ? 1 : static_cast<std::int32_t>(LimitedDistance(width) + 0.5);
}
constexpr std::int32_t PenWidthPixels(const CPenData& pen) { return PenWidthPixels(pen.Width); }

// Answers the lengths of line and gap in turn, in pen widths. A solid line has none.
std::span<const double> DashPattern(ZRPenStyle style);

}  // namespace ZRReuse
