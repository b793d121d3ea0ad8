// A control at its place in a section or a cell, in pixels. Pages and the grid on screen place
// their controls by the same rules; each derives a class that measures and draws in its own way.
#pragma once

#include "define/Control/CZRControl.h"

namespace ZRDefine {

class PlacedControl {
 public:
  PlacedControl(CZRControl& control, const CZRReport& report);
  PlacedControl(const PlacedControl&) = delete;
  PlacedControl& operator=(const PlacedControl&) = delete;
  virtual ~PlacedControl() = default;

  const platform::ComPtr<CZRControl> Definition;
  bool CanGrow = false, CanShrink = false;

  platform::Point DesignPlace;  // within the cell
  platform::Size DesignSize;
  // This size is the one before docking and anchoring, which decide the rectangle in the end.
  std::int32_t Width = 0, Height = 0;
  // Growth counts from this height, which the control has in a cell that has not grown.
  std::int32_t BaseHeight = 0;
  std::int32_t Shift = 0;  // The controls above it pushed it down by so much.
  platform::Rect Rectangle;

  // A docked control takes its place off the area. The changes are those of the cell since its
  // design; anchored controls follow them.
  void Place(const platform::Rect& cell, platform::Rect& area, std::int32_t widthChange,
             std::int32_t heightChange);

  std::int32_t BottomDisplacement() const { return Height - BaseHeight + Shift; }
  void ApplyShift(std::int32_t shift);
  void ResetSize();  // The control gets its designed size, and is no longer shifted.
  // Takes the size that the content needs, as far as the control may grow or shrink.
  virtual void GrowControl();

 protected:
  // The size for the whole content, with border and paddings.
  virtual platform::Size GetGrowSize() { return {Width, BaseHeight}; }
  // A control that stands with columns of the detail grid sets the left and right of its rectangle
  // and answers true.
  virtual bool AlignWithColumns() { return false; }

  void SetSize(platform::Size size);
  // Fills what lies within the border, unless the control is transparent.
  void FillBackground(ZRReuse::CDrawDevice& device, OLE_COLOR color) const;
};

}  // namespace ZRDefine
