// Duktape counts a text in UTF-16 units but keeps each unit as its own UTF-8 sequence, both
// halves of a surrogate pair included.
#pragma once

#include <string>
#include <string_view>

namespace platform {

std::string ToScriptText(std::u16string_view text);
std::u16string FromScriptText(std::string_view text);

}  // namespace platform
