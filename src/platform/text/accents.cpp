/*
 * Joins letters and loose accents into single characters by the composition pairs of Unicode's
 * NFC.
 */
#include "platform/text/accents.h"

#include <unicode/unorm2.h>

namespace platform {

std::u16string JoinAccents(std::u16string_view text) {
  UErrorCode error = U_ZERO_ERROR;
  const UNormalizer2* const rules = unorm2_getNFCInstance(&error);
  std::u16string joined;
  for (const char16_t c : text) {
    // Comparing with the end of the result lets accents pile up: u, U+0308 and U+0304 become ü and
    // then ǖ.
    const bool mayJoin = U_SUCCESS(error) && !joined.empty() && IsLooseAccent(c);
    const UChar32 both = mayJoin ? unorm2_composePair(rules, joined.back(), c) : U_SENTINEL;
    // Only a result of one UTF-16 unit can replace the last one.
    if (both > 0 && both < 0x10000) {
      joined.back() = static_cast<char16_t>(both);
    } else {
      joined += c;
    }
  }
  return joined;
}

}  // namespace platform
