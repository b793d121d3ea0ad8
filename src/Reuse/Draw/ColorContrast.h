#pragma once

#include "platform/com/abi.h"

namespace ZRReuse {

// Answers how much two colours differ in lightness: from 1 for the same one to 21 for black and
// white. A text needs at least 3 to be read. System colours count as their RGB value.
double ContrastOf(OLE_COLOR one, OLE_COLOR other);

}  // namespace ZRReuse
