// Colours as templates store them: by name or as hexadecimal digits, blue first.
#pragma once

#include <string>
#include <string_view>

#include "platform/com/abi.h"

namespace ZRReuse {

// Answers the RGB value of a system colour (0x80000000 + index), and any other colour as it is.
OLE_COLOR ResolveSystemColor(OLE_COLOR color);

std::u16string ColorToText(OLE_COLOR color);
// System colours become their RGB value. Hexadecimal digits are read as far as they go.
OLE_COLOR ColorFromText(std::u16string_view text);

}  // namespace ZRReuse
