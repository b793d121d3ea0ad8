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
  const std::int32_t top = DesignTop(*byTop[position]);
  const auto takesPart = [&](const PlacedControl& above) {
    return top - DesignTop(above) > kSameRow && width.Overlaps(ExtentOf(above));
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

}  // namespace

std::int32_t ComputeShift(std::span<PlacedControl* const> byTop, std::size_t position) {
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
        if (isShown && displacement < 0) up = std::max(up, displacement);
      },
      [&] { return up != -kFar; });
  return up == -kFar ? 0 : up;
}

}  // namespace ZRDefine
