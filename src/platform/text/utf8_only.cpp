// UTF-8 until the code pages are here: their definitions take the place of these weak ones.
#include <unicode/unistr.h>

#include "platform/text/encoding.h"

namespace platform {

__attribute__((weak)) std::string ToBytes(std::u16string_view text, std::uint32_t) {
  std::string bytes;
  icu::UnicodeString(text.data(), static_cast<int>(text.size())).toUTF8String(bytes);
  return bytes;
}

__attribute__((weak)) std::u16string FromBytes(std::string_view bytes, std::uint32_t) {
  const auto text = icu::UnicodeString::fromUTF8({bytes.data(), static_cast<int>(bytes.size())});
  return {text.getBuffer(), static_cast<std::size_t>(text.length())};
}

}  // namespace platform
