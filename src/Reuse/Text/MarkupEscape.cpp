#include "Reuse/Text/MarkupEscape.h"

#include <algorithm>

#include "platform/text/locale.h"

namespace ZRReuse {
namespace {

constexpr std::u16string_view kXmlSpecial = u"&<>\"";
constexpr std::u16string_view kHtmlSpecial = u"&<>\" ";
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
  for (std::size_t next = 0; next < escaped.size();) {
    const std::size_t at = next;
    const char32_t character = platform::NextCharacter(escaped, next);
    if (IsXmlCharacter(character)) result.append(escaped, at, next - at);
  }
  return result;
}

bool IsXmlName(std::u16string_view name) {
  const auto cannotStart = [](char16_t c) {
    return c == u'-' || c == u'.' || platform::IsDigit(c);
  };
  const auto isAllowed = [&](char16_t c) {
    return cannotStart(c) || platform::IsAsciiLetter(c) || c == u'_' || c == 0xB7 || c >= 0xC1;
  };
  return name.data() && (name.empty() || !cannotStart(name[0])) &&
         std::all_of(name.begin(), name.end(), isAllowed);
}

}  // namespace ZRReuse
