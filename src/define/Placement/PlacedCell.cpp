/*
 * Lays out the controls of a cell and measures the height that they need. FitToContent resets
 * them, places them, and then goes from top to bottom, where each one is shifted before it grows
 * itself. Two lists hold the same pointers, which are not owned: docking depends on placed_, the
 * order of adding, while byTop_ is sorted anew at each measuring.
 */
#include "define/Placement/PlacedCell.h"

#include <algorithm>

#include "define/Placement/ControlShift.h"

namespace ZRDefine {

using platform::Rect;

void PlacedCell::AddPlaced(PlacedControl& control) {
  HasGrowableContent |= control.CanGrow || control.CanShrink;
  placed_.push_back(&control);
  byTop_.push_back(&control);
}

void PlacedCell::RemovePlaced() {
  placed_.clear();
  byTop_.clear();
  HasGrowableContent = CanGrow = false;
}

bool PlacedCell::IsSingleFillControl() const {
  return placed_.size() == 1 && placed_.front()->Definition->Dock == zrdsFill;
}

void PlacedCell::NarrowControls(std::int32_t designWidth, std::int32_t width) {
  constexpr std::int32_t kRounding = 2;  // Lengths are rounded one by one.
  if (!FreeCell || width >= designWidth) return;
  designWidth_ = designWidth;
  width_ = width;
  // With a design width of 200 and a width of 150, a right edge at 180 is cut. One at 151 passes
  // as rounding, and one at 230 stood out of the cell by design already.
  const auto isCut = [=](const PlacedControl* control) {
    const std::int32_t right = control->KeepsDesignPlace() ? control->GetDesignRight() : 0;
    return right > width + kRounding && right <= designWidth + kRounding;
  };
  if (std::ranges::none_of(placed_, isCut)) return;
  for (auto* const control : placed_) {
    if (control->KeepsDesignPlace()) control->Narrow(static_cast<double>(width) / designWidth);
  }
  // Equal widths make the next call from FollowDefinitions return at once, for the narrowed
  // controls now keep the ratio themselves.
  designWidth_ = width_ = 0;
}

bool PlacedCell::FollowDefinitions(const CZRReport& report) {
  bool isChanged = false;
  // The call stands at the right of |=, so the later controls follow their definitions even after
  // one has changed.
  for (auto* const control : placed_) isChanged |= control->FollowDefinition(report);
  if (isChanged) NarrowControls(designWidth_, width_);
  return isChanged;
}

void PlacedCell::LayoutControls(const Rect& rect, std::int32_t widthChange,
                                std::int32_t heightChange) {
  rect_ = rect;
  if (placed_.empty()) return;
  if (!FreeCell) {
    placed_.front()->Rectangle = rect;
    return;
  }
  Rect area = rect;  // Each docked control takes its place off the area.
  for (auto* const control : placed_) control->Place(rect_, area, widthChange, heightChange);
}

bool PlacedCell::NeedsClip() const {
  return std::ranges::any_of(placed_, [&](const PlacedControl* control) {
    const Rect& rect = control->Rectangle;
    return rect.left < rect_.left || rect.top < rect_.top || rect.right > rect_.right ||
           rect.bottom > rect_.bottom;
  });
}

std::int32_t PlacedCell::FitToContent(const Rect& rect, std::int32_t widthChange) {
  if (rect.Width() <= 0 || placed_.empty()) return 0;
  for (auto* const control : placed_) control->ResetSize();
  LayoutControls(rect, widthChange, 0);
  for (auto* const control : placed_) {
    // Docking and anchors may have changed the height, so growth counts from what the control has
    // now.
    control->BaseHeight = control->Height = control->Rectangle.Height();
  }
  // Tops are final only after docking, and must be compared before the loop shifts anything.
  std::ranges::sort(byTop_, {}, [](auto* control) { return control->Rectangle.top; });
  for (std::size_t i = 0; i < byTop_.size(); ++i) {
    if (i > 0) byTop_[i]->ApplyShift(ComputeShift(byTop_, i, rect.top));
    byTop_[i]->GrowControl();
  }
  const PlacedControl& lowest = **std::ranges::max_element(
      byTop_, {}, [](auto* control) { return control->Rectangle.bottom; });
  std::int32_t change = lowest.BottomDisplacement();
  // A control may be designed to stand out of the cell, but once it has grown, all of it shows. A
  // free grid stands out without having grown, for it is as high as its rows.
  constexpr std::int32_t kRounding = 2;  // Lengths are rounded one by one.
  for (const PlacedControl* const control : placed_) {
    const std::int32_t excess = control->Rectangle.bottom - rect.bottom;
    const bool isFreeGrid = control->Definition->ControlType == zrctFreeGrid;
    // In a cell that ends at 100, a control designed to end at 110 grows by 20 and ends at 130.
    // The excess of 30 is more than 20 + 2, so the cell grows by 30.
    const bool isCut = control->BottomDisplacement() > 0 && excess > change + kRounding;
    if (control->Definition->Visible && (isFreeGrid || isCut)) change = std::max(change, excess);
  }
  if (change <= 0 || CanGrow) return change > 0 || CanShrink ? change : 0;
  std::int32_t growth = 0;
  for (PlacedControl* const control : placed_) growth += control->GetGrowthOverPages();
  // With a change of 30 and 12 of growth over pages, a cell that may not grow becomes 12 higher.
  return std::min(change, growth);
}

}  // namespace ZRDefine
