/*
 * Adds up the places of a text from the Unicode properties of its characters, asking once for the
 * locale, which decides on those of ambiguous width.
 */
#include "platform/text/fixed_width.h"

#include <unicode/uchar.h>

#include "platform/text/locale.h"

namespace platform {
namespace {

bool IsLocaleEastAsian() {
  constexpr LANGID kMainLanguage = 0x3FF, kChinese = 0x04, kJapanese = 0x11, kKorean = 0x12;
  // The low ten bits hold the main language, so 0x0804 and 0x0404 both give 0x04.
  const LANGID language = CurrentLocale().language & kMainLanguage;
  return language == kChinese || language == kJapanese || language == kKorean;
}

std::int32_t PlacesOf(char32_t character, bool isEastAsian) {
  constexpr std::uint32_t kMarks = U_GC_MN_MASK | U_GC_ME_MASK | U_GC_CF_MASK;
  // This comes before the width, since many combining marks have an ambiguous one and would take
  // room.
  if (U_GET_GC_MASK(character) & kMarks) return 0;
  switch (u_getIntPropertyValue(character, UCHAR_EAST_ASIAN_WIDTH)) {
    case U_EA_WIDE:
    case U_EA_FULLWIDTH: return 2;
    case U_EA_AMBIGUOUS: return isEastAsian ? 2 : 1;
    default: return 1;
  }
}

}  // namespace

std::int32_t PlacesOf(std::u16string_view text) {
  const bool isEastAsian = IsLocaleEastAsian();
  std::int32_t places = 0;
  for (std::size_t position = 0; position < text.size();) {
    const char32_t character = NextCharacter(text, position);
    places += character < 0x80 ? 1 : PlacesOf(character, isEastAsian);
  }
  return places;
}

}  // namespace platform
