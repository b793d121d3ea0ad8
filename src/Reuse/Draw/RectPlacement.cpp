/*
 * Moves and cuts rectangles by arithmetic on their edges, and keeps no state between calls.
 * Centring, docking and anchoring all change the caller's rectangle in place and let the docking
 * style decide which axes they touch. Docking depends on the order of calls, because each call
 * takes a strip off the area that the next one receives.
 */
#include "Reuse/Draw/RectPlacement.h"

#include <algorithm>

namespace ZRReuse {
namespace {

using platform::Rect;

// The size is taken before low changes. A span of 10 between 0 and 25 goes to 7..17, and one of 30
// between 0 and 20 stands out on both sides, at -5..25.
void CenterBetween(std::int32_t& low, std::int32_t& high, std::int32_t from, std::int32_t to) {
  const std::int32_t size = high - low;
  low = (from + to - size) / 2;
  high = low + size;
}

// A control that is anchored at both edges stretches, and one anchored at the far edge alone moves.
// If it is docked at the near edge, it stays there and grows.
void Follow(std::int32_t& low, std::int32_t& high, bool nearAnchored, bool farAnchored,
            bool dockedNear, std::int32_t change) {
  // With a change of 5, a span of 10..30 becomes 10..35 when both edges are anchored and 15..35
  // when only the far one is.
  if (!farAnchored) return;
  high += change;
  if (!nearAnchored && !dockedNear) low += change;
}

}  // namespace

void CenterRectIn(Rect& rect, ZRCenterStyle center, ZRDockStyle dock, const Rect& container) {
  if (dock != zrdsNone) return;
  if (center == zrcsHorizontal || center == zrcsBoth)
    CenterBetween(rect.left, rect.right, container.left, container.right);
  if (center == zrcsVertical || center == zrcsBoth)
    CenterBetween(rect.top, rect.bottom, container.top, container.bottom);
}

void DockRect(Rect& rect, ZRDockStyle dock, Rect& area) {
  // The size must be read first, because the rectangle is overwritten with the whole area below.
  const std::int32_t width = rect.Width(), height = rect.Height();
  if (dock < zrdsLeft || dock > zrdsFill) return;
  rect = area;
  switch (dock) {
    // The strip ends where the area ends: a width of 80 in an area of 0..50 gives 0..50 and leaves
    // an empty area at 50.
    case zrdsLeft: area.left = rect.right = std::min(area.right, area.left + width); break;
    case zrdsTop: area.top = rect.bottom = std::min(area.bottom, area.top + height); break;
    case zrdsRight: area.right = rect.left = std::max(area.left, area.right - width); break;
    case zrdsBottom: area.bottom = rect.top = std::max(area.top, area.bottom - height); break;
    default: area.left = area.right; area.top = area.bottom;
  }
}

void ApplyAnchors(Rect& rect, ZRAnchorStyles anchors, ZRDockStyle dock, std::int32_t dx,
                  std::int32_t dy) {
  // A control docked at the top or bottom already spans the container's width, so anchors leave
  // that axis alone.
  if (dock != zrdsTop && dock != zrdsBottom)
    Follow(rect.left, rect.right, anchors & zrasLeft, anchors & zrasRight, dock == zrdsLeft, dx);
  if (dock != zrdsLeft && dock != zrdsRight)
    Follow(rect.top, rect.bottom, anchors & zrasTop, anchors & zrasBottom, dock == zrdsTop, dy);
}

Rect CenterSquareInRect(const Rect& rect) {
  Rect square = rect;
  const std::int32_t side = std::min(rect.Width(), rect.Height());
  square.right = square.left + side;
  square.bottom = square.top + side;
  CenterBetween(square.left, square.right, rect.left, rect.right);
  CenterBetween(square.top, square.bottom, rect.top, rect.bottom);
  return square;
}

}  // namespace ZRReuse
