// A pen's values.
#pragma once

#include <span>

#include "Reuse/Draw/PixelLimits.h"
#include "zregn6.h"

namespace ZRReuse {

struct CPenData {
  double Width = 1.0;  // pixels; 0 or less: no outline
  OLE_COLOR Color = 0;
  ZRPenStyle Style = zrpsSolid;

  bool operator==(const CPenData&) const = default;
};

// 0 without an outline, else the nearest whole width, at least 1.
constexpr std::int32_t PenWidthPixels(double width) {
  if (!(width > 0)) return 0;
  return width < 1 ? 1 : static_cast<std::int32_t>(LimitedDistance(width) + 0.5);
}
constexpr std::int32_t PenWidthPixels(const CPenData& pen) { return PenWidthPixels(pen.Width); }

// Line and gap in turn, in pen widths; nothing for a solid line.
std::span<const double> DashPattern(ZRPenStyle style);

}  // namespace ZRReuse
