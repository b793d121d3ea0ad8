/*
 * Escapes text for HTML and XML, and turns field names into names of XML elements. Escape does the
 * replacing for both formats, each with its own set of special characters. XmlNameOf relies on the
 * same character tests as IsXmlName, so what one refuses the other rewrites.
 */
#include "Reuse/Text/MarkupEscape.h"

#include <algorithm>
#include <utility>

#include "Reuse/Text/HexDigits.h"
#include "platform/text/locale.h"

namespace ZRReuse {
namespace {

constexpr std::u16string_view kXmlSpecial = u"&<>\"";
constexpr std::u16string_view kHtmlSpecial = u"&<>\" ";
// In the order of the special characters above, since Escape uses a character's position there as
// the index here: "<" is at 1 and gives "&lt;".
constexpr std::u16string_view kEscapes[] = {u"&amp;", u"&lt;", u"&gt;", u"&quot;", u"&nbsp;"};

std::u16string Escape(std::u16string_view text, std::u16string_view special) {
  std::u16string result;
  result.reserve(text.size() + text.size() / 8);
  while (!text.empty()) {
    const std::size_t plain = std::min(text.find_first_of(special), text.size());
    result += text.substr(0, plain);
    if (plain == text.size()) break;
    result += kEscapes[special.find(text[plain])];
    text.remove_prefix(plain + 1);
  }
  return result;
}

}  // namespace

std::u16string HtmlEscapeText(std::u16string_view text) { return Escape(text, kHtmlSpecial); }

std::u16string XmlEscapeText(std::u16string_view text) {
  const std::u16string escaped = Escape(text, kXmlSpecial);
  std::u16string result;
  result.reserve(escaped.size());
  // NextCharacter moves `next` on, so a character of two code units is kept or dropped whole.
  for (std::size_t next = 0; next < escaped.size();) {
    const std::size_t at = next;
    const char32_t character = platform::NextCharacter(escaped, next);
    if (IsXmlCharacter(character)) result.append(escaped, at, next - at);
  }
  return result;
}

// XML 1.0 leaves these characters out of its names.
static bool IsXmlNameCharacter(char16_t c) {
  // From 0xC1 on, all is allowed but these ranges. Surrogates aren't among them, so characters
  // beyond 0xFFFF pass.
  constexpr std::pair<char16_t, char16_t> kOthers[] = {
      {0xD7, 0xD7},     {0xF7, 0xF7},     {0x37E, 0x37E},   {0x2000, 0x200B},
      {0x200E, 0x203E}, {0x2041, 0x206F}, {0x2190, 0x2BFF}, {0x2FF0, 0x3000},
      {0xE000, 0xF8FF}, {0xFDD0, 0xFDEF}, {0xFFFE, 0xFFFF}};
  if (c < 0xC1) {
    return platform::IsDigit(c) || platform::IsAsciiLetter(c) || c == u'_' || c == u'-' ||
           c == u'.' || c == 0xB7;
  }
  return std::ranges::none_of(
      kOthers, [c](const auto& range) { return c >= range.first && c <= range.second; });
}

static bool CanBeginXmlName(char16_t c) {
  const bool isMark = c == 0xB7 || (c >= 0x300 && c <= 0x36F) || c == 0x203F || c == 0x2040;
  return IsXmlNameCharacter(c) && !isMark && !platform::IsDigit(c) && c != u'-' && c != u'.';
}

bool IsXmlName(std::u16string_view name) {
  return name.data() && (name.empty() || CanBeginXmlName(name[0])) &&
         std::ranges::all_of(name, IsXmlNameCharacter);
}

std::u16string XmlNameOf(std::u16string_view name) {
  std::u16string result;
  if (IsXmlName(name)) return result += name;
  for (std::size_t i = 0; i < name.size(); ++i) {
    const char16_t c = name[i];
    // An underscore before an x is escaped itself, or it would read as the start of an escape:
    // "a_x b" becomes "a_x005F_x_x0020_b".
    const bool looksLikeEscape = name.substr(i).starts_with(u"_x");
    // The first character is judged more strictly: "1st" becomes "_x0031_st".
    if (!looksLikeEscape && (i == 0 ? CanBeginXmlName(c) : IsXmlNameCharacter(c))) {
      result += c;
      continue;
    }
    result += u"_x";
    // The high byte comes first, which always gives four digits.
    for (const int byte : {c >> 8, c & 0xFF}) {
      for (const char digit : ByteToHexDigits(static_cast<std::uint8_t>(byte))) result += digit;
    }
    result += u'_';
  }
  return result;
}

}  // namespace ZRReuse
