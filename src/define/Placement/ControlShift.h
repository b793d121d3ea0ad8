// How far a control moves down when controls above it grew, or up when they shrank.
#pragma once

#include <span>

#include "define/Placement/PlacedControl.h"

namespace ZRDefine {

// Answers the shift of the control at the position, in a cell that begins at that top. The controls
// are ordered by the tops that they have without shifts, and those before the position have their
// final sizes and shifts.
std::int32_t ComputeShift(std::span<PlacedControl* const> byTop, std::size_t position,
                          std::int32_t cellTop);

}  // namespace ZRDefine
