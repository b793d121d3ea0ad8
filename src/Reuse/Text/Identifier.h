// The characters of a name that needs neither quotes nor brackets.
#pragma once

#include "platform/text/characters.h"

namespace ZRReuse {

constexpr bool IsIdentifierStartChar(char16_t c) {
  return platform::IsAsciiLetter(c) || c == u'_' || c >= 0x100;
}

constexpr bool IsIdentifierChar(char16_t c) {
  return IsIdentifierStartChar(c) || platform::IsDigit(c);
}

}  // namespace ZRReuse
