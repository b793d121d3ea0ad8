// Values that a database gives as bytes, for a field of texts.
#pragma once

#include <string>
#include <string_view>

namespace ZRReuse {

// Databases give texts as bytes when they don't know the characters, but most such values are
// pictures. Answers a "data:image" address for these, and else the text.
std::u16string TextOfBytes(std::string_view bytes);

}  // namespace ZRReuse
