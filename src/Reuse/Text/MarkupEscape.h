// Texts as content of HTML and XML files.
#pragma once

#include <string>
#include <string_view>

namespace ZRReuse {

// A browser would drop repeated blanks, so for HTML every blank is escaped as well.
std::u16string HtmlEscapeText(std::u16string_view text);
// Characters that no XML text can hold, such as a vertical tab, are left out.
std::u16string XmlEscapeText(std::u16string_view text);
constexpr bool IsXmlCharacter(char32_t c) {
  if (c < u' ') return c == u'\t' || c == u'\n' || c == u'\r';
  return c < 0xD800 || (c >= 0xE000 && c != 0xFFFE && c != 0xFFFF);
}

// Answers whether a field's name can name an XML element. The empty name passes, the null one
// doesn't.
bool IsXmlName(std::u16string_view name);
// Answers a name for the XML element of a field. Characters that can't stand there are written as
// SQL/XML does, so that "Unit Price" becomes "Unit_x0020_Price".
std::u16string XmlNameOf(std::u16string_view name);

}  // namespace ZRReuse
