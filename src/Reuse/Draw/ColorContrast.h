#pragma once

#include "platform/com/abi.h"

namespace ZRReuse {

// Answers how much two colours differ in lightness: from 1 for the same one to 21 for black and
// white. A text needs at least 3 to be read. System colours count as their RGB value.
double ContrastOf(OLE_COLOR one, OLE_COLOR other);
// Answers the colour for a text on that ground: the other one where the wanted one is hard to read
// and the other is easier.
OLE_COLOR ReadableColor(OLE_COLOR wanted, OLE_COLOR other, OLE_COLOR ground);

}  // namespace ZRReuse
