/*
 * Recognises white space and trims it from both ends without copying, so the view that Trim
 * answers lives no longer than the text it was given.
 */
#include "platform/text/characters.h"

namespace platform {

bool IsWhiteSpace(char16_t c) {
  if (c < 0x80) return c == u' ' || (c >= 9 && c <= 13);
  return c == 0x85 || c == 0xA0 || c == 0x1680 || (c >= 0x2000 && c <= 0x200A) || c == 0x2028 ||
         c == 0x2029 || c == 0x202F || c == 0x205F || c == 0x3000;
}

std::u16string_view Trim(std::u16string_view text) {
  while (!text.empty() && IsWhiteSpace(text.front())) text.remove_prefix(1);
  while (!text.empty() && IsWhiteSpace(text.back())) text.remove_suffix(1);
  return text;
}

}  // namespace platform
