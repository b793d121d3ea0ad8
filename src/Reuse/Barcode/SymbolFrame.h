// A rectangle as a barcode sees it, whichever way that is turned: places count along its direction
// of reading, and across from its own top.
#pragma once

#include "platform/graphics/geometry.h"
#include "zregn6.h"

namespace ZRReuse {

struct SymbolFrame {
  platform::Rect Area;
  ZRBarcodeDirection Direction;

  bool IsHorizontal() const { return Direction == zrbdLeftToRight || Direction == zrbdRightToLeft; }
  std::int32_t Length() const { return IsHorizontal() ? Area.Width() : Area.Height(); }
  std::int32_t Height() const { return IsHorizontal() ? Area.Height() : Area.Width(); }
  std::int32_t Angle() const {
    return Direction == zrbdLeftToRight   ? 0
           : IsHorizontal()               ? 180
           : Direction == zrbdTopToBottom ? 270
                                          : 90;
  }

  platform::Point PointAt(std::int32_t along, std::int32_t across) const {
    switch (Direction) {
      case zrbdLeftToRight: return {Area.left + along, Area.top + across};
      case zrbdRightToLeft: return {Area.right - along, Area.bottom - across};
      case zrbdTopToBottom: return {Area.right - across, Area.top + along};
      default: return {Area.left + across, Area.bottom - along};
    }
  }
  // The part's left and right count along, and its top and bottom across.
  platform::Rect RectOf(const platform::Rect& part) const {
    const platform::Point a = PointAt(part.left, part.top), b = PointAt(part.right, part.bottom);
    return {std::min(a.x, b.x), std::min(a.y, b.y), std::max(a.x, b.x), std::max(a.y, b.y)};
  }
  // Gives the strip that lies between these places across.
  SymbolFrame Strip(std::int32_t top, std::int32_t bottom) const {
    return {RectOf({0, top, Length(), bottom}), Direction};
  }
};

}  // namespace ZRReuse
