// Reading what files and databases hold, which the locale and the ANSI code page don't decide.
#pragma once

#include <optional>
#include <string>
#include <string_view>

namespace platform {

// Reads like DoubleOfText, but "." is the decimal point whatever the locale.
bool DoubleOfStoredText(std::u16string_view text, double& value);
// Answers a stored number as the locale writes it, or nothing when the text can stay as it is.
std::optional<std::u16string> StoredNumberInLocale(std::u16string_view text);
// Gives a number that the locale has written the "." of stored ones.
std::u16string StoredNumber(std::u16string text);

// Decodes an encoding as documents name it, such as "ISO-8859-1". There is no result for an
// unknown one, nor for one such as UTF-16 that takes several bytes for every character.
std::optional<std::u16string> FromBytesOfEncoding(std::string_view bytes, const std::string& name);

}  // namespace platform
