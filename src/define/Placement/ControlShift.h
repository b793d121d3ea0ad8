// How far a control moves down when controls above it grew, or up when they shrank.
#pragma once

#include <span>

#include "define/Placement/PlacedControl.h"

namespace ZRDefine {

// For the control at the position, of controls in the order of their tops without shifts. Those
// above it have their sizes and shifts.
std::int32_t ComputeShift(std::span<PlacedControl* const> byTop, std::size_t position);

}  // namespace ZRDefine
