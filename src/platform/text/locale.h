// The locale by which values become text and back, and texts compare.
//
// It is a setting of this layer, zh-CN with code page 936 from the start; the process's C
// locale is neither read nor changed. Set it before work begins: values are not locked.
#pragma once

#include <array>
#include <cstdint>
#include <string>
#include <string_view>

#include "platform/com/abi.h"

namespace platform {

using LANGID = std::uint16_t;

struct LocaleSettings {
  LANGID language = 0x0804;
  std::u16string decimalSeparator, thousandsSeparator, currencySymbol;
  std::u16string dateSeparator, timeSeparator;
  std::u16string datePattern, timePattern;  // the usual ones; "/" and ":" stand for the separators
};
// A language without settings of its own takes those of its family, else the English ones.
void SetLocale(LANGID language);
const LocaleSettings& CurrentLocale();
// Such as "zh_CN"; empty for an unknown language.
std::string NameOfLocale(LANGID language);

struct CalendarNames {
  std::array<std::u16string, 12> months, shortMonths;
  std::array<std::u16string, 7> weekdays, shortWeekdays;  // from Sunday
  std::array<std::u16string, 2> dayHalves;                // before and after noon
};
const CalendarNames& CurrentCalendarNames();

// Linguistic order, digits and Latin before Chinese: below 0, 0 or above 0.
int CompareText(std::u16string_view a, std::u16string_view b, bool caseSensitive);
// Bytes that compare as the text does, for sorting many. Their only 0 is the last.
void AppendSortKey(std::string& keys, std::u16string_view text, bool caseSensitive);

// A to Z fold to a to z and nothing else: how names of the object model compare.
constexpr char16_t FoldAscii(char16_t c) { return c >= u'A' && c <= u'Z' ? c + 32 : c; }
bool SameName(std::u16string_view a, std::u16string_view b);
// The same for ordered containers.
struct NameLess {
  using is_transparent = void;
  bool operator()(std::u16string_view a, std::u16string_view b) const;
};

constexpr bool IsDigit(char16_t c) { return c >= u'0' && c <= u'9'; }
// Blanks and breaks of every script, the ideographic blank among them.
bool IsWhiteSpace(char16_t c);
std::u16string_view Trim(std::u16string_view text);

// Texts of values as variant conversions give them (15 significant digits; yyyy/M/d H:mm:ss
// with a midnight time or the day 0 left out; currency with up to 4 decimals).
std::u16string TextOfDouble(double value, int digits = 15);
std::u16string TextOfCurrency(CY value);
std::u16string TextOfDate(DATE value);
// The whole text must be a value, with the locale's separators; else false.
bool DoubleOfText(std::u16string_view text, double& value);
bool DateOfText(std::u16string_view text, DATE& value);  // a day, a time, or both

// Reads as far as the number goes ("12ab" is 12, "x" is 0): always "." and never hexadecimal,
// infinity or not-a-number. Both stay at the nearest limit.
double LeadingDouble(std::u16string_view text);
std::int32_t LeadingInteger(std::u16string_view text);

}  // namespace platform
