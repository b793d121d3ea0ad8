// The controls that show something in a cell or a section: in place of a free grid those of its
// cells. They are held, because handlers may change the design meanwhile.
#pragma once

#include <algorithm>

#include "define/Control/CZRControls.h"

namespace ZRDefine {

ControlList ControlsWithin(const CZRControls& controls);
ControlList ControlsWithin(CZRControl& control);

// Calls take(designed, copy) for each control and its copy.
template <class Take>
void ForEachCopy(const ControlList& designed, const ControlList& copies, const Take& take) {
  for (std::size_t i = 0; i < std::min(designed.size(), copies.size()); ++i) {
    if (designed[i]->ControlType == copies[i]->ControlType) take(*designed[i], *copies[i]);
  }
}

}  // namespace ZRDefine
