// A section or a cell with its controls at their places. It lays them out in its rectangle and
// measures how much it must grow for them. The derived class owns the controls.
//
// The rules of this folder stand once for pages (Print/PageTree/) and for the grid on screen
// (Viewer/Display/Tree/): docking, anchors, centring, standing with columns, growing, and the shift
// of what lies below a control that grew.
#pragma once

#include <vector>

#include "define/Placement/PlacedControl.h"

namespace ZRDefine {

class PlacedCell {
 public:
  explicit PlacedCell(ControlOwner& definition) : Definition(&definition) {}
  PlacedCell(const PlacedCell&) = delete;
  PlacedCell& operator=(const PlacedCell&) = delete;
  virtual ~PlacedCell() = default;

  const platform::ComPtr<ControlOwner> Definition;
  bool FreeCell = true;  // The one control of a plain cell takes all of it.
  bool CanGrow = false, CanShrink = false;
  bool HasGrowableContent = false;

  bool IsSingleFillControl() const;

  // Tells how wide the cell was designed and how wide it is. If a control no longer fits, all of
  // them are placed and narrowed in that ratio.
  void NarrowControls(std::int32_t designWidth, std::int32_t width);
  // Lets the controls take the places and sizes that a handler has given to them. After the answer
  // true the cell must be laid out again.
  bool FollowDefinitions(const CZRReport& report);

  // The changes are those since the design; anchored controls follow them.
  void LayoutControls(const platform::Rect& rect, std::int32_t widthChange,
                      std::int32_t heightChange);
  const platform::Rect& GetRect() const { return rect_; }
  bool NeedsClip() const;  // A control stands out of the cell.

  // Answers how much higher, or lower, the cell must be for what its controls show now.
  std::int32_t FitToContent(const platform::Rect& rect, std::int32_t widthChange);

 protected:
  // Controls are added in the order of their definitions, once they know whether they can grow.
  void AddPlaced(PlacedControl& control);
  void RemovePlaced();

 private:
  std::int32_t designWidth_ = 0, width_ = 0;  // These are set while controls may be narrowed.
  std::vector<PlacedControl*> placed_;
  std::vector<PlacedControl*> byTop_;  // They are ordered by their tops without shifts.
  platform::Rect rect_;
};

}  // namespace ZRDefine
