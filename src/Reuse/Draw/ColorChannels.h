// Makes a colour from another one, channel by channel.
#pragma once

#include <concepts>

#include "platform/com/abi.h"

namespace ZRReuse {

// The function turns a channel's value, 0 to 255, into the new one. If it takes a second argument,
// that is the channel's number: 0 for red, 1 for green, 2 for blue.
template <class Change>
OLE_COLOR ChangeChannels(OLE_COLOR color, Change change) {
  OLE_COLOR changed = 0;
  for (int channel = 0; channel < 3; ++channel) {
    const OLE_COLOR value = color >> 8 * channel & 0xFF;
    if constexpr (std::invocable<Change, OLE_COLOR, int>) {
      changed |= static_cast<OLE_COLOR>(change(value, channel)) << 8 * channel;
    } else {
      changed |= static_cast<OLE_COLOR>(change(value)) << 8 * channel;
    }
  }
  return changed;
}

}  // namespace ZRReuse
