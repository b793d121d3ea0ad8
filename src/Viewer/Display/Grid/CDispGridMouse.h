// What the left mouse button does in the grid: it selects cells and sorts by titles, and a title or
// its edge can be dragged. Each of the three is a state, and a drag ends in the normal one.
#pragma once

#include <memory>
#include <optional>

#include "Reuse/Window/Input.h"

namespace ZRDisplay {

class CDispDetailGrid;

class CDispDetailGridStateBase {
 public:
  // A move of the mouse gives the state that follows, or null where the state stays.
  using Next = std::unique_ptr<CDispDetailGridStateBase>;

  explicit CDispDetailGridStateBase(CDispDetailGrid& grid) : grid_(grid) {}
  virtual ~CDispDetailGridStateBase() = default;

  virtual void OnLButtonDown(platform::Point) {}
  virtual void OnLButtonDblClk(platform::Point) {}
  virtual Next OnMouseMove(platform::Point point) = 0;
  virtual void OnLButtonUp(const ZRReuse::MouseEvent& mouse) = 0;
  virtual void OnTimer() {}

  virtual std::optional<ZRReuse::Cursor> CursorAt(platform::Point point) const = 0;
  // Gives the line that shows where the drag would put the column or its edge.
  virtual platform::Rect Marker() const { return {}; }

 protected:
  CDispDetailGrid& grid_;
};

class CDispGridMouse {
 public:
  explicit CDispGridMouse(CDispDetailGrid& grid);

  const CDispDetailGridStateBase& State() const { return *state_; }
  void OnLButtonDown(platform::Point point);
  void OnLButtonDblClk(platform::Point point);
  void OnMouseMove(platform::Point point);
  void OnLButtonUp(const ZRReuse::MouseEvent& mouse);
  void OnTimer();
  // Ends a drag without its effect.
  void Cancel();

 private:
  void RepaintMarker(const platform::Rect& old) const;

  CDispDetailGrid& grid_;
  std::unique_ptr<CDispDetailGridStateBase> state_;
};

}  // namespace ZRDisplay
