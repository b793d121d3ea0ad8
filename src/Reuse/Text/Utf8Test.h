// Tells whether bytes are UTF-8.
#pragma once

#include <string_view>

namespace ZRReuse {

// Decides between UTF-8 and the ANSI code page for texts without a mark. A character cut off
// at the end passes: the text may be the beginning of a longer one.
bool IsUtf8Text(std::string_view bytes);
// Here a character that is cut off at the end does not pass.
bool IsStrictUtf8(std::string_view bytes);

}  // namespace ZRReuse
