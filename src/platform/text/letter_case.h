#pragma once

namespace platform {

// Answers the small form of a letter of any script, the same in every locale. Other characters
// stay.
char16_t LowerCase(char16_t character);
// These know the letters of every script, and the signs of every currency.
bool IsLetter(char16_t character);
bool IsCurrencySign(char16_t character);

}  // namespace platform
