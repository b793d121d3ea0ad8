// Reading what files and databases hold, which the locale and the ANSI code page don't decide.
#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace platform {

// Numbers are read as data write them, as the locale does, or else with the marks of other
// countries: "1.234,50" and "1'234.50" are the same everywhere. Only "1,234" and "1.234" mean
// different numbers, and this says who is asked first. The conversions of scripts ask the locale,
// and no country whose thousands are parted by blanks or apostrophes.
enum class NumberMarks { OfData, OfLocale, OfScripts };

// Reads like DoubleOfText, but data come first, so "1.234" has a decimal point in every locale.
bool DoubleOfStoredText(std::u16string_view text, double& value);
// These read the same for a number field. Of a text that is no number as a whole, such as "12 kg",
// they take the number at the front, or else 0. There is no integer when 64 bits can't hold it.
double FloatOfField(std::u16string_view text);
std::optional<std::int64_t> IntegerOfField(std::u16string_view text);
// Does so too, but answers false without a number, and for one that counts tens of thousands, such
// as "1.2万".
bool DoubleOfField(std::u16string_view text, NumberMarks first, double& value);
// Reads like DoubleOfField for an amount, and answers false too where the number is only a part of
// something else, as in "2026-09-12": an empty field shows that something is missing.
bool AmountOfField(std::u16string_view text, NumberMarks first, double& value);
// Answers the integer nearest to the number of DoubleOfStoredText, with all its digits, or 0
// without a number.
std::int64_t RoundedInteger(std::u16string_view text);
// Gives numbers that the locale has written the "." of stored ones, and no other marks.
std::u16string StoredNumber(std::u16string text);

// Reads the words by which data say yes and no: 1 T true Y yes, 0 F false N no. Case doesn't
// matter.
std::optional<bool> BooleanOfText(std::u16string_view text);

// Decodes an encoding as documents name it, such as "ISO-8859-1". There is no result for an
// unknown one, nor for one such as UTF-16 that takes several bytes for every character.
std::optional<std::u16string> FromBytesOfEncoding(std::string_view bytes, const std::string& name);

}  // namespace platform
