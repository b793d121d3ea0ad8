// Colours as templates store them: by name or as hexadecimal digits, blue first.
#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "platform/com/abi.h"

namespace ZRReuse {

// Answers the RGB value of a system colour (0x80000000 + index), and any other colour as it is.
OLE_COLOR ResolveSystemColor(OLE_COLOR color);

std::u16string ColorToText(OLE_COLOR color);
// System colours become their RGB value. Nothing is the answer to a text that is neither a name nor
// hexadecimal digits.
std::optional<OLE_COLOR> ColorFromText(std::u16string_view text);

}  // namespace ZRReuse
