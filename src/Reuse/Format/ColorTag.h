// The colour that a formatted text can carry in front: [_color#=rgb(255,0,0)]12.50. Whoever
// draws, measures or exports the text takes the tag off first.
#pragma once

#include <string>
#include <string_view>

#include "platform/com/abi.h"

namespace ZRReuse {

// Each takes what it reads off the start of the text. When the text begins with something else, it
// answers false and changes nothing.
bool ParseRgbColor(std::u16string_view& text, OLE_COLOR& color);  // It reads "rgb(255,0,0)".
bool ParseColorTag(std::u16string_view& text, OLE_COLOR& color);
std::u16string_view WithoutColorTag(std::u16string_view text);

void AppendColorTag(std::u16string& text, OLE_COLOR color);

}  // namespace ZRReuse
