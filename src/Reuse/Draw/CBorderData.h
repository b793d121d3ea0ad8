// A border's values: an outer and an inner frame and a shadow at the right and bottom.
#pragma once

#include "Reuse/Draw/CPenData.h"
#include "platform/graphics/geometry.h"

namespace ZRReuse {

inline constexpr CPenData kDefaultPen;

struct CBorderData {
  ZRBorderStyles Styles{};  // These sides of the outer frame are drawn.
  std::int32_t InnerIndent = 2;
  ZRBorderStyles InnerStyles{};
  VARIANT_BOOL Shadow = 0;
  std::int32_t ShadowWidth = 4;
  OLE_COLOR ShadowColor = 0;
  const CPenData* Pen = &kDefaultPen;  // Whoever owns the border owns its two pens.
  const CPenData* InnerPen = &kDefaultPen;
};

// Each answers how many pixels that side takes from the bordered rectangle.
std::int32_t BorderLeftWidth(const CBorderData& border);
std::int32_t BorderTopWidth(const CBorderData& border);
std::int32_t BorderRightWidth(const CBorderData& border);
std::int32_t BorderBottomWidth(const CBorderData& border);
// InsideBorder answers what the border leaves of a rectangle. AroundBorder is its reverse.
platform::Rect InsideBorder(const platform::Rect& outer, const CBorderData& border);
platform::Rect AroundBorder(const platform::Rect& inner, const CBorderData& border);

}  // namespace ZRReuse
