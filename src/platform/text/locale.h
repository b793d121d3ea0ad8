// The locale by which values become text and back, and texts compare.
//
// It is a setting of this layer, zh-CN with code page 936 from the start; the process's C locale is
// neither read nor changed. Set it before work begins: values are not locked.
//
// This is the folder's main header. It brings the headers for characters, for comparing, and for
// the texts of numbers and dates with it.
#pragma once

#include <array>
#include <cstdint>
#include <string>
#include <string_view>

#include "platform/com/abi.h"
#include "platform/text/characters.h"
#include "platform/text/compare.h"
#include "platform/text/date_text.h"
#include "platform/text/number_text.h"

namespace platform {

using LANGID = std::uint16_t;

struct LocaleSettings {
  LANGID language = 0x0804;
  std::u16string decimalSeparator, thousandsSeparator, currencySymbol;
  std::u16string dateSeparator, timeSeparator;
  // In these usual patterns, "/" and ":" stand for the separators.
  std::u16string datePattern, timePattern;
};
// An unknown language takes the English settings.
void SetLocale(LANGID language);
const LocaleSettings& CurrentLocale();
// Answers a name such as "zh_CN", which is empty for an unknown language.
std::string NameOfLocale(LANGID language);

struct CalendarNames {
  std::array<std::u16string, 12> months, shortMonths;
  std::array<std::u16string, 7> weekdays, shortWeekdays;  // The week begins with Sunday.
  std::array<std::u16string, 2> dayHalves;  // These name the halves before and after noon.
};
const CalendarNames& CurrentCalendarNames();

}  // namespace platform
