// Texts as content of HTML and XML files.
#pragma once

#include <string>
#include <string_view>

namespace ZRReuse {

// A browser would drop repeated blanks, so for HTML every blank is escaped as well.
std::u16string HtmlEscapeText(std::u16string_view text);
std::u16string XmlEscapeText(std::u16string_view text);

// Answers whether a field's name can name an XML element. The empty name passes, the null one
// doesn't.
bool IsXmlName(std::u16string_view name);

}  // namespace ZRReuse
