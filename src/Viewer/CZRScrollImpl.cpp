/*
 * Keeps one position for each axis and turns bar events, wheel turns and keys into signed
 * distances. Bar events and keys go through OnScroll, while a wheel turn may add up several steps
 * first; both end in ScrollBy. Only there does the derived class hear of a move through
 * OnScrolled, so a position that is set directly must be followed by the caller's own repainting.
 */
#include "Viewer/CZRScrollImpl.h"

#include <algorithm>
#include <cstdlib>
#include <limits>

namespace ZRViewer {

using namespace ZRReuse;

namespace {

ScrollCode CodeOf(const WheelEvent& wheel) {
  const bool isUp = wheel.Delta > 0;
  if (wheel.Lines == WHEEL_PAGESCROLL) return isUp ? ScrollCode::PageBack : ScrollCode::PageForward;
  return isUp ? ScrollCode::LineBack : ScrollCode::LineForward;
}

}  // namespace

void CZRScrollImpl::CreateScrollBars(ViewWindow& parent) {
  for (const Axis axis : {Axis::Horizontal, Axis::Vertical}) {
    Of(axis).bar = parent.CreateScrollBar(
        axis,
        [this, axis](ScrollCode code, std::int32_t position) { OnScroll(axis, code, position); });
    Of(axis).bar->Show(false);
    // A range and position that were set before the window existed reach the new bar here.
    SetScrollPos(axis, GetScrollPos(axis));
  }
}

void CZRScrollImpl::SetScrollRange(Axis axis, std::int32_t maximum, std::int32_t page) {
  Of(axis).maximum = maximum;
  Of(axis).page = std::max(page, 0);
  // A smaller range may pull the position back. No OnScrolled tells of that.
  SetScrollPos(axis, GetScrollPos(axis));
}

void CZRScrollImpl::SetScrollPos(Axis axis, std::int32_t position) {
  Direction& direction = Of(axis);
  direction.position = std::clamp(position, 0, GetScrollMax(axis));
  direction.bar->SetState(GetScrollMax(axis), direction.page, direction.position);
}

std::int32_t CZRScrollImpl::GetScrollMax(Axis axis) const {
  const Direction& direction = Of(axis);
  // A vertical page of 0 leaves no position but 0, whereas a horizontal one still scrolls.
  if (direction.maximum < 1 || (axis == Axis::Vertical && direction.page == 0)) return 0;
  // The maximum itself belongs to the range, hence the 1: with a maximum of 99 and a page of 10
  // the last position is 90, which shows 90 to 99. In 32 bits the sum could overflow when the page
  // is 0.
  const std::int64_t last = std::int64_t{direction.maximum} - direction.page + 1;
  return static_cast<std::int32_t>(
      std::clamp<std::int64_t>(last, 0, std::numeric_limits<std::int32_t>::max()));
}

void CZRScrollImpl::ScrollBy(Axis axis, std::int64_t delta) {
  const std::int32_t old = GetScrollPos(axis);
  const auto position =
      static_cast<std::int32_t>(std::clamp<std::int64_t>(old + delta, 0, GetScrollMax(axis)));
  if (position == old) return;
  SetScrollPos(axis, position);
  // The position is stored already, and the distance is the one really moved: from 95 with a
  // largest position of 100, a delta of 10 gives 5.
  OnScrolled(axis, position - old);
}

std::int64_t CZRScrollImpl::GetScrollDelta(Axis axis, ScrollCode code, std::int32_t position) {
  switch (code) {
    case ScrollCode::LineBack: return -GetLineStep(axis);
    case ScrollCode::LineForward: return GetLineStep(axis);
    case ScrollCode::PageBack: return -GetPageStep(axis, false);
    case ScrollCode::PageForward: return GetPageStep(axis, true);
    case ScrollCode::ThumbTrack: return std::int64_t{position} - GetScrollPos(axis);
  }
  return 0;
}

void CZRScrollImpl::OnScroll(Axis axis, ScrollCode code, std::int32_t position) {
  const std::int64_t delta = GetScrollDelta(axis, code, position);
  // A dragged thumb goes exactly where it is put, so LimitStep applies to lines and pages alone.
  ScrollBy(axis, code == ScrollCode::ThumbTrack ? delta : LimitStep(axis, delta));
}

void CZRScrollImpl::ScrollByWheel(const WheelEvent& wheel) {
  const bool isByPages = wheel.Lines == WHEEL_PAGESCROLL;
  const std::int64_t lines = isByPages ? 1 : wheel.Lines;
  // Rounds up, so that a small turn still moves: with 3 lines, a delta of 120 gives 3 steps and a
  // delta of 30 gives (90 + 119) / 120 = 1.
  const std::int64_t steps = (std::abs(wheel.Delta) * lines + WHEEL_DELTA - 1) / WHEEL_DELTA;
  std::int64_t delta = steps * GetScrollDelta(Axis::Vertical, CodeOf(wheel), 0);
  const std::int64_t page = std::max(GetPageSize(Axis::Vertical), 1);
  // A fast turn by lines stops after one page, or rows would go by unseen.
  if (!isByPages) delta = std::clamp(delta, -page, page);
  ScrollBy(Axis::Vertical, LimitStep(Axis::Vertical, delta));
}

void CZRScrollImpl::ScrollOneStepByWheel(const WheelEvent& wheel) {
  OnScroll(Axis::Vertical, CodeOf(wheel));
}

auto CZRScrollImpl::ScrollOfKey(std::int32_t shift, std::int32_t key) -> std::optional<KeyScroll> {
  using enum ScrollCode;
  // Ctrl makes the arrows move by pages, and swaps the axis of the Page keys with that of Home and
  // End.
  const bool ctrl = shift & zrssCtrl;
  const Axis pageAxis = ctrl ? Axis::Horizontal : Axis::Vertical;
  const Axis endAxis = ctrl ? Axis::Vertical : Axis::Horizontal;
  switch (key) {
    case VK_LEFT: return KeyScroll{Axis::Horizontal, ctrl ? PageBack : LineBack, false};
    case VK_RIGHT: return KeyScroll{Axis::Horizontal, ctrl ? PageForward : LineForward, true};
    case VK_UP: return KeyScroll{Axis::Vertical, ctrl ? PageBack : LineBack, false};
    case VK_DOWN: return KeyScroll{Axis::Vertical, ctrl ? PageForward : LineForward, true};
    case VK_PRIOR: return KeyScroll{pageAxis, PageBack, false};
    case VK_NEXT: return KeyScroll{pageAxis, PageForward, true};
    case VK_HOME: return KeyScroll{endAxis, ThumbTrack, false};
    case VK_END: return KeyScroll{endAxis, ThumbTrack, true};
    default: return std::nullopt;
  }
}

void CZRScrollImpl::ScrollByKey(std::int32_t shift, std::int32_t key) {
  const auto scroll = ScrollOfKey(shift, key);
  if (!scroll) return;
  OnScroll(scroll->ScrollAxis, scroll->Code,
           scroll->IsForward ? GetScrollMax(scroll->ScrollAxis) : 0);
}

}  // namespace ZRViewer
