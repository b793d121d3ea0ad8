/*
 * Picks the dash pattern of a pen style from static arrays, so the span it answers stays valid
 * after the call.
 */
#include "Reuse/Draw/CPenData.h"

namespace ZRReuse {

std::span<const double> DashPattern(ZRPenStyle style) {
  static constexpr double kDash[] = {3, 3}, kDot[] = {1, 1}, kDashDot[] = {3, 1, 1, 1},
                          kDashDotDot[] = {3, 1, 1, 1, 1, 1};
  switch (style) {
    case zrpsSolid: break;
    case zrpsDash: return kDash;
    case zrpsDot: return kDot;
    case zrpsDashDot: return kDashDot;
    case zrpsDashDotDot: return kDashDotDot;
  }
  // A solid pen and a value outside the enumeration get the empty pattern.
  return {};
}

}  // namespace ZRReuse
