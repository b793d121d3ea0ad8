// Duktape counts a text in UTF-16 units but keeps each unit as its own UTF-8 sequence, both
// halves of a surrogate pair included.
#pragma once

#include <string>
#include <string_view>

#include "platform/text/characters.h"

namespace platform {

// Answers whether a unit can stand in a name, digits included.
inline bool IsScriptNamePart(char16_t c) {
  return IsAsciiLetter(c) || IsDigit(c) || c == u'_' || c == u'$' || c >= 0x80;
}

std::string ToScriptText(std::u16string_view text);
std::u16string FromScriptText(std::string_view text);

}  // namespace platform
