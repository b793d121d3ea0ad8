/*
 * Looks up single UTF-16 units in ICU's character properties, so half a surrogate pair is no
 * letter.
 */
#include "platform/text/letter_case.h"

#include <unicode/uchar.h>

namespace platform {

char16_t LowerCase(char16_t character) { return static_cast<char16_t>(u_tolower(character)); }

bool IsLetter(char16_t character) { return u_isalpha(character); }

bool IsCurrencySign(char16_t character) { return u_charType(character) == U_CURRENCY_SYMBOL; }

}  // namespace platform
