/*
 * Turns the definition of a control, in the report's unit, into a rectangle of pixels in its cell.
 * Designed places and sizes come in through TakeDesign, which carries over what the control has
 * grown by. Place builds the rectangle from size and shift, then applies columns or docking,
 * anchors and centring in that order. ApplyShift and SetSize later alter both the rectangle and
 * the fields it was made from, so that the next Place starts from the same values.
 */
#include "define/Placement/PlacedControl.h"

#include <algorithm>
#include <cmath>

#include "Reuse/Draw/CDrawDevice.h"
#include "Reuse/Draw/RectPlacement.h"
#include "define/Control/CZRTextBox.h"
#include "define/Report/CZRReport.h"

namespace ZRDefine {

using platform::Rect;
using platform::Size;

// The edges are converted, not the size, so that two controls that meet at one length also meet at
// one pixel.
static Rect GetDesign(const CZRControl& control, const CZRReport& report) {
  return {report.UnitToPixels(control.Left), report.UnitToPixels(control.Top),
          report.UnitToPixels(control.Left + control.Width),
          report.UnitToPixels(control.Top + control.Height)};
}

PlacedControl::PlacedControl(CZRControl& control, const CZRReport& report) : Definition(&control) {
  TakeDesign(GetDesign(control, report));
}

void PlacedControl::TakeDesign(const Rect& designed) {
  designed_ = designed;
  const auto narrowed = [this](std::int32_t x) {
    return static_cast<std::int32_t>(std::lround(x * narrowing_));
  };
  const Size before = DesignSize;
  DesignPlace = {narrowed(designed.left), designed.top};
  DesignSize = {narrowed(designed.right) - DesignPlace.x, designed.Height()};
  // Only the difference is added, so growth survives. If a design height of 20 has grown to 35, a
  // new design height of 30 gives a height of 45 over a base of 30. In the constructor all of
  // these start at 0 and so take the designed size.
  Width += DesignSize.width - before.width;
  Height += DesignSize.height - before.height;
  BaseHeight += DesignSize.height - before.height;
}

void PlacedControl::SetDesignSize(Size size) {
  TakeDesign(Rect{0, 0, size.width, size.height}.MovedBy(designed_.left, designed_.top));
}

// A free grid is as large as its columns and rows.
bool PlacedControl::FollowDefinition(const CZRReport& report) {
  Rect designed = GetDesign(*Definition, report);
  // The size held so far is put back, so only a new place counts as a change.
  if (Definition->ControlType == zrctFreeGrid) {
    designed.right = designed.left + designed_.Width();
    designed.bottom = designed.top + designed_.Height();
  }
  // Both rectangles are without narrowing, so a narrowed control does not look changed.
  if (designed == designed_) return false;
  TakeDesign(designed);
  return true;
}

bool PlacedControl::KeepsDesignPlace() const {
  const CZRControl& control = *Definition;
  return control.Dock == zrdsNone && !(control.Anchor & zrasRight) && control.AlignColumn.empty() &&
         control.AlignColumnEx.empty();
}

std::int32_t PlacedControl::GetDesignRight() const {
  const ZRCenterStyle center = Definition->Center;
  const bool isCentered = center == zrcsHorizontal || center == zrcsBoth;
  // The left of a centred control depends on the cell, so only its width tells whether it fits.
  return (isCentered ? 0 : DesignPlace.x) + DesignSize.width;
}

void PlacedControl::Narrow(double ratio) {
  narrowing_ = ratio;
  // TakeDesign starts from the rectangle that is not narrowed, so a second call replaces the ratio
  // and does not multiply it.
  TakeDesign(designed_);
}

void PlacedControl::Place(const Rect& cell, Rect& area, std::int32_t widthChange,
                          std::int32_t heightChange) {
  const CZRControl& definition = *Definition;
  Rectangle = Rect{0, 0, Width, Height}.MovedBy(cell.left + GetLeftInCell(),
                                                cell.top + DesignPlace.y + Shift);
  const bool isAligned = AlignWithColumns();
  if (!isAligned) ZRReuse::DockRect(Rectangle, definition.Dock, area);
  if (definition.Dock == zrdsFill) return;
  // What the control grew or moved by already is no longer a change to follow.
  const std::int32_t rest = heightChange - BottomDisplacement();
  // The columns have already set the width of an aligned control, so it follows no change of
  // width. If a control that can grow is 40 higher in a cell that is 30 higher, the rest of -10
  // counts as 0, and the anchors do not take the growth back.
  ZRReuse::ApplyAnchors(Rectangle, definition.Anchor, definition.Dock, isAligned ? 0 : widthChange,
                        CanGrow ? std::max(rest, 0) : rest);
  if (!isAligned) ZRReuse::CenterRectIn(Rectangle, definition.Center, definition.Dock, cell);
}

// A box that is as wide as its text keeps the edge, or the middle, to which the text is aligned. It
// grows out of its cell only to the right.
std::int32_t PlacedControl::GetLeftInCell() const {
  const std::int32_t wider = Width - DesignSize.width;
  const auto* const box = wider != 0 ? dynamic_cast<const CZRTextBox*>(Definition.get()) : nullptr;
  if (!box) return DesignPlace.x;
  const std::int32_t align = box->TextAlign();
  const std::int32_t toLeft = align & ZRReuse::kAlignRight    ? wider
                              : align & ZRReuse::kAlignCenter ? wider / 2
                                                              : 0;
  // The left stops at the cell's edge: from 10, a right-aligned text that is 30 wider would start
  // at -20, but starts at 0. A box designed at -5 does not go further left than that.
  return std::max(DesignPlace.x - toLeft, std::min(DesignPlace.x, 0));
}

// A control with a border puts it on the grid's lines; one without stays between them.
bool PlacedControl::AlignWithColumns() {
  const auto columns = GetAlignedColumns();
  if (!columns) return false;
  const auto& border = Definition->Border->Values();
  std::int32_t left = columns->Left, right = columns->Right;
  // The line at the left belongs to the column before. Columns from 100 to 200 with lines of 1 and
  // no frame give 99 to 200 with borders, and 100 to 199 without.
  if (ZRReuse::BorderLeftWidth(border) > 0) left -= columns->LeftFrame.value_or(columns->LineWidth);
  if (ZRReuse::BorderRightWidth(border) > 0) {
    right += columns->RightFrame.value_or(0);
  } else if (!columns->RightFrame) {
    right -= columns->LineWidth;
  }
  // With a side chosen, the control keeps its own width and stands at that edge. Otherwise it
  // spans the columns.
  Rectangle.left = Definition->AlignColumnSide == zracsRight ? right - Width : left;
  Rectangle.right = Definition->AlignColumnSide == zracsLeft ? left + Width : right;
  Rectangle = Rectangle.MovedBy(0, columns->Down);
  return true;
}

void PlacedControl::ApplyShift(std::int32_t shift) {
  const ZRDockStyle dock = Definition->Dock;
  // These controls keep a Shift of 0 after ResetSize. For the others, the rectangle must have been
  // placed without a shift, since the whole shift is added to it here.
  if (dock == zrdsLeft || dock == zrdsRight || dock == zrdsFill) return;
  Shift = shift;
  Rectangle = Rectangle.MovedBy(0, shift);
}

void PlacedControl::ResetSize() {
  Width = DesignSize.width;
  Height = BaseHeight = DesignSize.height;
  Shift = 0;
}

void PlacedControl::SetSize(Size size) {
  // GetLeftInCell depends on Width, so the former left must be taken before Width changes. Moving
  // by the difference keeps what docking or centring did to the rectangle.
  const std::int32_t left = GetLeftInCell(), width = Width;
  Width = size.width;
  Height = size.height;
  Rectangle.left += GetLeftInCell() - left;
  Rectangle.right += GetLeftInCell() - left + Width - width;
  Rectangle.bottom = Rectangle.top + Height;
}

void PlacedControl::GrowControl() {
  if (!CanGrow && !CanShrink) return;
  // Growth starts from BaseHeight and not from Height, so growing again does not add up. A hidden
  // control goes back to its base height.
  Size size{Width, BaseHeight};
  if (Definition->Visible) {
    const Size wanted = GetGrowSize();
    size.width = wanted.width;
    // Over a base of 20, a wanted height of 35 needs CanGrow and one of 12 needs CanShrink.
    // Without it the height stays 20, while the width is taken in both cases.
    if (wanted.height > BaseHeight ? CanGrow : CanShrink) size.height = wanted.height;
  }
  SetSize(size);
}

void PlacedControl::FillBackground(ZRReuse::CDrawDevice& device, OLE_COLOR color) const {
  if (Definition->BackStyle == zrbkTransparent) return;
  device.FillRect(ZRReuse::InsideBorder(Rectangle, Definition->Border->Values()), color);
}

}  // namespace ZRDefine
