#pragma once

namespace platform {

// Answers the small form of a letter of any script, the same in every locale. Other characters
// stay.
char16_t LowerCase(char16_t character);
bool IsLetter(char16_t character);  // It knows the letters of every script.

}  // namespace platform
