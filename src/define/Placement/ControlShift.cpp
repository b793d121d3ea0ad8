#include "define/Placement/ControlShift.h"

#include <algorithm>
#include <array>
#include <limits>
#include <memory_resource>
#include <vector>

namespace ZRDefine {
namespace {

// Controls whose tops differ by no more pixels stand in one row.
constexpr std::int32_t kSameRow = 3;

struct Extent {
  std::int32_t left, right;
  bool Overlaps(const Extent& other) const { return left < other.right && other.left < right; }
  bool Encloses(const Extent& other) const { return left <= other.left && other.right <= right; }
};

Extent ExtentOf(const PlacedControl& control) {
  return {control.Rectangle.left, control.Rectangle.right};
}
std::int32_t DesignTop(const PlacedControl& control) {
  return control.Rectangle.top - control.Shift;
}

std::int32_t DesignBottom(const PlacedControl& control) {
  return DesignTop(control) + control.BaseHeight;
}
bool StandsBelowRowOf(const PlacedControl& control, const PlacedControl& above) {
  return DesignTop(control) - DesignTop(above) > kSameRow;
}
bool StandsBelow(const PlacedControl& control, const PlacedControl& above) {
  return StandsBelowRowOf(control, above) && DesignBottom(above) - DesignTop(control) <= kSameRow;
}

// Seen upwards from a control, these are the parts of its width that no row of controls has hidden
// yet.
class OpenView {
 public:
  explicit OpenView(const Extent& width) : width_(width), parts_(&memory_) {
    parts_.push_back(width);
  }

  bool IsClosed() const { return parts_.empty(); }

  // A control that reaches beyond an open part counts when it covers the last one, or when the
  // part lies at an end of the width.
  bool Shows(const Extent& control) const {
    return std::ranges::any_of(parts_, [&](const Extent& part) {
      if (part.Encloses(control)) return true;
      if (control.Encloses(part)) return parts_.size() == 1;
      return part.Overlaps(control) && (part.left == width_.left || part.right == width_.right);
    });
  }

  void Hide(const Extent& control) {
    const std::size_t count = parts_.size();
    for (std::size_t i = 0; i < count; ++i) {
      const Extent part = parts_[i];
      if (!part.Overlaps(control)) continue;
      parts_[i].right = std::max(part.left, control.left);
      if (control.right < part.right) parts_.push_back({control.right, part.right});
    }
    std::erase_if(parts_, [](const Extent& part) { return part.left >= part.right; });
  }

 private:
  const Extent width_;
  std::array<std::byte, 512> buffer_;
  std::pmr::monotonic_buffer_resource memory_{buffer_.data(), buffer_.size()};
  std::pmr::vector<Extent> parts_;
};

// Visits the controls above, the nearest first; after each row the visitor may end the walk.
template <class Visit, class IsDone>
void WalkUp(std::span<PlacedControl* const> byTop, std::size_t position, const Extent& width,
            Visit visit, IsDone isDone) {
  OpenView view(width);
  const auto takesPart = [&](const PlacedControl& above) {
    return StandsBelowRowOf(*byTop[position], above) && width.Overlaps(ExtentOf(above));
  };
  std::size_t row = position;  // This is the index of the first control of the present row.
  for (std::size_t i = position; i-- > 0;) {
    const PlacedControl& above = *byTop[i];
    if (!takesPart(above)) continue;
    if (row == position) row = i;
    if (DesignTop(*byTop[row]) - DesignTop(above) > kSameRow) {
      for (; row > i; --row) {
        if (takesPart(*byTop[row])) view.Hide(ExtentOf(*byTop[row]));
      }
      if (isDone() || view.IsClosed()) return;
    }
    visit(above, view.Shows(ExtentOf(above)));
  }
}

// Answers how far up the control may come, as a shift of 0 or less, without leaving the cell or
// covering what stood above it.
std::int32_t HighestShift(std::span<PlacedControl* const> byTop, const PlacedControl& control,
                          std::int32_t cellTop) {
  const std::int32_t top = DesignTop(control);
  std::int32_t highest = cellTop - top;
  for (const PlacedControl* const above : byTop) {
    if (!StandsBelowRowOf(control, *above)) break;
    const bool isInWay = above->Definition->Visible && StandsBelow(control, *above) &&
                         ExtentOf(control).Overlaps(ExtentOf(*above));
    if (!isInWay) continue;
    highest = std::max(highest, above->Rectangle.bottom - std::max(top, DesignBottom(*above)));
  }
  return std::min(highest, 0);
}

// Does the same for all that stand in the control's row, so that a label stays beside its value.
std::int32_t HighestShiftOfRow(std::span<PlacedControl* const> byTop, std::size_t position,
                               std::int32_t cellTop) {
  const PlacedControl& control = *byTop[position];
  std::int32_t highest = HighestShift(byTop, control, cellTop);
  if (control.Definition->ShiftMode != zrsmAlways) return highest;
  for (const PlacedControl* const other : byTop) {
    if (StandsBelowRowOf(*other, control)) break;
    const bool comesAlong = other != &control && !StandsBelowRowOf(control, *other) &&
                            other->Definition->ShiftMode == zrsmAlways;
    if (comesAlong) highest = std::max(highest, HighestShift(byTop, *other, cellTop));
  }
  return highest;
}

}  // namespace

std::int32_t ComputeShift(std::span<PlacedControl* const> byTop, std::size_t position,
                          std::int32_t cellTop) {
  const PlacedControl& control = *byTop[position];
  const ZRShiftMode mode = control.Definition->ShiftMode;
  if (mode == zrsmNever) return 0;
  constexpr auto kFar = std::numeric_limits<std::int32_t>::max();
  const Extent width = mode == zrsmAlways ? Extent{-kFar, kFar} : ExtentOf(control);

  std::int32_t down = 0;
  WalkUp(
      byTop, position, width,
      [&](const PlacedControl& above, bool isShown) {
        if (mode == zrsmAlways || isShown) down = std::max(down, above.BottomDisplacement());
      },
      [] { return false; });
  if (down > 0) return down;

  std::int32_t up = -kFar;
  WalkUp(
      byTop, position, width,
      [&](const PlacedControl& above, bool isShown) {
        const std::int32_t displacement = above.BottomDisplacement();
        const bool pulls = isShown && displacement < 0 && StandsBelow(control, above);
        if (pulls) up = std::max(up, displacement);
      },
      [&] { return up != -kFar; });
  return up == -kFar ? 0 : std::max(up, HighestShiftOfRow(byTop, position, cellTop));
}

}  // namespace ZRDefine
