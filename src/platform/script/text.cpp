/*
 * Converts texts between UTF-16 and the form that Duktape keeps. A unit takes one to three bytes,
 * and surrogates are not joined on the way in: D83D DE00 becomes ED A0 BD ED B8 80.
 */
#include "platform/script/text.h"

namespace platform {

std::string ToScriptText(std::u16string_view text) {
  std::string result;
  result.reserve(text.size());
  for (const char16_t unit : text) {
    if (unit < 0x80) {
      result += static_cast<char>(unit);
    } else if (unit < 0x800) {
      result += static_cast<char>(0xC0 | unit >> 6);
      result += static_cast<char>(0x80 | (unit & 0x3F));
    } else {
      result += static_cast<char>(0xE0 | unit >> 12);
      result += static_cast<char>(0x80 | (unit >> 6 & 0x3F));
      result += static_cast<char>(0x80 | (unit & 0x3F));
    }
  }
  return result;
}

std::u16string FromScriptText(std::string_view text) {
  std::u16string result;
  result.reserve(text.size());
  for (std::size_t i = 0; i < text.size();) {
    const auto lead = static_cast<unsigned char>(text[i++]);
    // A stray continuation byte counts as a character of its own, and a sequence cut off by the
    // end of the text gives what was read so far.
    const int more = lead < 0xC0 ? 0 : lead < 0xE0 ? 1 : lead < 0xF0 ? 2 : 3;
    char32_t c = more ? lead & (0x3F >> more) : lead;
    for (int k = 0; k < more && i < text.size(); ++k) c = c << 6 | (text[i++] & 0x3F);
    result += TextOfCharacter(c);  // Some functions of Duktape give ordinary UTF-8.
  }
  return result;
}

}  // namespace platform
