// Texts as content of HTML and XML files.
#pragma once

#include <string>
#include <string_view>

namespace ZRReuse {

// HTML keeps every blank, so a blank needs an escape there as well.
std::u16string HtmlEscapeText(std::u16string_view text);
std::u16string XmlEscapeText(std::u16string_view text);

// Whether a field's name can name an XML element. The empty name passes, the null one doesn't.
bool IsXmlName(std::u16string_view name);

}  // namespace ZRReuse
