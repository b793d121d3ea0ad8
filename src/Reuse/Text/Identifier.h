// Names as the expression language writes them.
#pragma once

#include <string>
#include <string_view>

namespace ZRReuse {

constexpr bool IsIdentifierStartChar(char16_t c) {
  return (c >= u'A' && c <= u'Z') || (c >= u'a' && c <= u'z') || c == u'_' || c >= 0x100;
}
constexpr bool IsIdentifierChar(char16_t c) {
  return IsIdentifierStartChar(c) || (c >= u'0' && c <= u'9');
}

bool IsPlainIdentifier(std::u16string_view text);
// Any other name stands in square brackets.
std::u16string BracketNameIfNeeded(std::u16string_view name);

}  // namespace ZRReuse
