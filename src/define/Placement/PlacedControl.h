// A control at its place in a section or a cell, in pixels. Pages and the grid on screen place
// their controls by the same rules; each derives a class that measures and draws in its own way.
#pragma once

#include <optional>

#include "define/Control/CZRControl.h"

namespace ZRDefine {

// The columns of the detail grid with which a control stands, in the coordinates of its cell.
struct AlignedColumns {
  std::int32_t Left = 0, Right = 0;  // Each column includes the line at its right.
  std::int32_t LineWidth = 0;
  // These are set where the columns reach the grid's frame. A control that has a border at that
  // side reaches so far beyond the columns.
  std::optional<std::int32_t> LeftFrame{}, RightFrame{};
  std::int32_t Down = 0;  // The control stands so much lower than it was designed.
};

class PlacedControl {
 public:
  PlacedControl(CZRControl& control, const CZRReport& report);
  PlacedControl(const PlacedControl&) = delete;
  PlacedControl& operator=(const PlacedControl&) = delete;
  virtual ~PlacedControl() = default;

  const platform::ComPtr<CZRControl> Definition;
  bool CanGrow = false, CanShrink = false;

  platform::Point DesignPlace;  // It counts from the top left of the cell.
  platform::Size DesignSize;
  // This size is the one before docking and anchoring, which decide the rectangle in the end.
  std::int32_t Width = 0, Height = 0;
  // Growth counts from this height, which the control has in a cell that has not grown.
  std::int32_t BaseHeight = 0;
  std::int32_t Shift = 0;  // The controls above it pushed it down by so much.
  platform::Rect Rectangle;

  // Docking, anchors and columns leave the control where it was designed, whatever width its cell
  // has.
  bool KeepsDesignPlace() const;
  std::int32_t GetDesignRight() const;
  void Narrow(double ratio);
  bool IsNarrowed() const { return narrowing_ != 1; }
  // Takes the place and size that a handler may have given to the definition meanwhile, and answers
  // whether they are others. What the control has grown by stays.
  bool FollowDefinition(const CZRReport& report);

  // A docked control takes its place off the area. The changes are those of the cell since its
  // design; anchored controls follow them.
  void Place(const platform::Rect& cell, platform::Rect& area, std::int32_t widthChange,
             std::int32_t heightChange);

  std::int32_t BottomDisplacement() const { return Height - BaseHeight + Shift; }
  void ApplyShift(std::int32_t shift);
  void ResetSize();  // The control gets its designed size, and is no longer shifted.
  // Takes the size that the content needs, as far as the control may grow or shrink.
  virtual void GrowControl();
  // Answers by how much the ends of pages make the content higher, as far as the designed height
  // shows it. A cell that may not grow still grows by that.
  virtual std::int32_t GetGrowthOverPages() { return 0; }

 protected:
  // Answers the size that the whole content needs, with border and paddings.
  virtual platform::Size GetGrowSize() { return {Width, BaseHeight}; }
  // Answers nothing for a control that does not stand with columns of the detail grid.
  virtual std::optional<AlignedColumns> GetAlignedColumns() const { return std::nullopt; }

  void SetSize(platform::Size size);
  // Replaces the size that the definition has.
  void SetDesignSize(platform::Size size);
  // Fills what lies within the border, unless the control is transparent.
  void FillBackground(ZRReuse::CDrawDevice& device, OLE_COLOR color) const;

 private:
  bool AlignWithColumns();
  std::int32_t GetLeftInCell() const;
  void TakeDesign(const platform::Rect& designed);

  platform::Rect designed_;  // It counts from the top left of the cell as well, but isn't narrowed.
  double narrowing_ = 1;
};

}  // namespace ZRDefine
