// Backslash escapes, for files that have one line for each text.
#pragma once

#include <string>
#include <string_view>

namespace platform {

// Escapes the line feeds and the backslashes of a text.
std::u16string WithBackslashEscapes(std::u16string_view text);

// Reads \n, \r and \t. A backslash before any other character stands for that character.
std::u16string WithoutBackslashEscapes(std::u16string_view text);

}  // namespace platform
