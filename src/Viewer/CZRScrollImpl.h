// The scroll position of a view, in both directions, with the two bars that show it. It turns the
// bars, the wheel and the keys into moves, and tells the derived class how far each one went.
//
// A range reaches from 0 to its maximum, and a page of it is visible. Positions always lie between
// 0 and GetScrollMax. They are kept here, so they work without a window too.
#pragma once

#include <array>
#include <optional>

#include "Reuse/Window/Input.h"
#include "Reuse/Window/ViewWindow.h"

namespace ZRViewer {

using ZRReuse::Axis;
using ZRReuse::ScrollCode;

class CZRScrollImpl {
 public:
  // The bars begin hidden. Whoever derives from this class places and shows them.
  void CreateScrollBars(ZRReuse::ViewWindow& parent);
  ZRReuse::ScrollBar& GetScrollBar(Axis axis) const { return *Of(axis).bar; }

  // These two clamp the position and never call OnScrolled.
  void SetScrollRange(Axis axis, std::int32_t maximum, std::int32_t page);
  void SetScrollPos(Axis axis, std::int32_t position);

  std::int32_t GetScrollPos(Axis axis) const { return Of(axis).position; }
  std::int32_t GetPageSize(Axis axis) const { return Of(axis).page; }
  // Gives the largest position, which is 0 when all is visible.
  std::int32_t GetScrollMax(Axis axis) const;

  void ScrollBy(Axis axis, std::int64_t delta);
  // Does what the user asks for on a bar. Only ThumbTrack reads the position.
  virtual void OnScroll(Axis axis, ScrollCode code, std::int32_t position = 0);
  // Scrolls as many lines as the user wants for that turn of the wheel, but passes nothing over.
  void ScrollByWheel(const ZRReuse::WheelEvent& wheel);
  // Scrolls one line, or one page, however far the wheel was turned.
  void ScrollOneStepByWheel(const ZRReuse::WheelEvent& wheel);
  void ScrollByKey(std::int32_t shift, std::int32_t key);

  // What a key asks for. Home and End are a ThumbTrack to the one or the other end.
  struct KeyScroll {
    Axis ScrollAxis;
    ScrollCode Code;
    bool IsForward;
  };
  // Gives nothing for a key that doesn't scroll.
  static std::optional<KeyScroll> ScrollOfKey(std::int32_t shift, std::int32_t key);
  bool CanScroll(Axis axis, bool isForward) const {
    return isForward ? GetScrollPos(axis) < GetScrollMax(axis) : GetScrollPos(axis) > 0;
  }

 protected:
  ~CZRScrollImpl() = default;

  virtual std::int32_t GetLineStep(Axis axis) = 0;
  virtual std::int32_t GetPageStep(Axis axis, bool /*isForward*/) { return GetPageSize(axis); }
  // Steps by lines and pages may end earlier, where the user must not pass something over.
  virtual std::int64_t LimitStep(Axis, std::int64_t delta) { return delta; }
  // Runs when the position has changed by the delta, which is never 0.
  virtual void OnScrolled(Axis axis, std::int32_t delta) = 0;

 private:
  struct Direction {
    std::int32_t maximum = 0, page = 0, position = 0;
    std::unique_ptr<ZRReuse::ScrollBar> bar = std::make_unique<ZRReuse::ScrollBar>();
  };

  Direction& Of(Axis axis) { return directions_[static_cast<std::size_t>(axis)]; }
  const Direction& Of(Axis axis) const { return directions_[static_cast<std::size_t>(axis)]; }
  std::int64_t GetScrollDelta(Axis axis, ScrollCode code, std::int32_t position);

  std::array<Direction, 2> directions_;
};

}  // namespace ZRViewer
