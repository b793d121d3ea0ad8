/*
 * Works out how much room a border takes on each side, and uses that to go from an outer rectangle
 * to the one within and back. A shadow counts only on the right and at the bottom.
 */
#include "Reuse/Draw/CBorderData.h"

namespace ZRReuse {
namespace {

// A pen is read only if its styles include this side, and must then be set. An outer pen of 2
// pixels, an indent of 3 and an inner pen of 1 make 6.
std::int32_t SideWidth(const CBorderData& border, ZRBorderStyles side) {
  std::int32_t width = border.Styles & side ? PenWidthPixels(*border.Pen) : 0;
  if (border.InnerStyles & side)
    width += LimitedDistance(border.InnerIndent) + PenWidthPixels(*border.InnerPen);
  return width;
}

std::int32_t ShadowExtent(const CBorderData& border) {
  return border.Shadow ? LimitedDistance(border.ShadowWidth) : 0;
}

}  // namespace

std::int32_t BorderLeftWidth(const CBorderData& border) { return SideWidth(border, zrbsDrawLeft); }
std::int32_t BorderTopWidth(const CBorderData& border) { return SideWidth(border, zrbsDrawTop); }
std::int32_t BorderRightWidth(const CBorderData& border) {
  return SideWidth(border, zrbsDrawRight) + ShadowExtent(border);
}
std::int32_t BorderBottomWidth(const CBorderData& border) {
  return SideWidth(border, zrbsDrawBottom) + ShadowExtent(border);
}

platform::Rect InsideBorder(const platform::Rect& outer, const CBorderData& border) {
  return {outer.left + BorderLeftWidth(border), outer.top + BorderTopWidth(border),
          outer.right - BorderRightWidth(border), outer.bottom - BorderBottomWidth(border)};
}

platform::Rect AroundBorder(const platform::Rect& inner, const CBorderData& border) {
  return {inner.left - BorderLeftWidth(border), inner.top - BorderTopWidth(border),
          inner.right + BorderRightWidth(border), inner.bottom + BorderBottomWidth(border)};
}

}  // namespace ZRReuse
