/*
 * Divides a content width into page columns of one rounded width, which overlap by the border line
 * where they share it.
 */
#include "Print/Grid/Columns/CPageColumns.h"

namespace ZRPrint {

std::int32_t CPageColumns::GetSharedWidth(std::int32_t contentWidth) const {
  if (Spacing >= 1) return contentWidth - (Count - 1) * Spacing;
  return ShareBorders ? contentWidth + (Count - 1) * BorderWidth : contentWidth;
}

std::int32_t CPageColumns::GetWidth(std::int32_t contentWidth) const {
  return static_cast<std::int32_t>(double(GetSharedWidth(contentWidth)) / Count + 0.5);
}

std::int32_t CPageColumns::GetRemainder(std::int32_t contentWidth) const {
  return GetSharedWidth(contentWidth) - Count * GetWidth(contentWidth);
}

// With a content from 0 to 601, two page columns and a shared border of 1, the width is 301 and
// the step 300: the first spans 0 to 301, the second 301 to 601. The last one ends with the
// content, whatever the rounding.
HorizontalSpan CPageColumns::GetBounds(std::int32_t column, HorizontalSpan content) const {
  const std::int32_t width = GetWidth(content.right - content.left);
  const std::int32_t step = ShareBorders ? width - BorderWidth : width + Spacing;
  HorizontalSpan bounds = content;
  bounds.left += step * column;
  if (column < Count - 1) bounds.right = bounds.left + width;
  // The line between the two belongs to the column before.
  if (ShareBorders && column > 0) bounds.left += BorderWidth;
  return bounds;
}

}  // namespace ZRPrint
