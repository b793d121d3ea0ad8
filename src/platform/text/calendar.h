// Dates as calendar fields, and how a language names them.
#pragma once

#include <array>
#include <string>

#include "platform/com/abi.h"
#include "platform/text/locale.h"

namespace platform {

struct CalendarTime {
  int year = 1899, month = 12, day = 30;
  int hour = 0, minute = 0, second = 0;
  int weekday = 6;  // 0 is Sunday; ignored when fields become a date
  bool operator==(const CalendarTime&) const = default;
};

// False outside the years 100 to 9999. Seconds are rounded.
bool CalendarOfDate(DATE date, CalendarTime& time);

// Fields beyond their range run on into the next one (February 30 is March 1 or 2); the years
// 0 to 29 mean 2000 to 2029, 30 to 99 mean 1930 to 1999.
DATE DateOfCalendar(const CalendarTime& time);

struct DateNames {
  std::array<std::u16string, 7> weekdays, shortWeekdays;  // from Sunday
  std::array<std::u16string, 12> months, shortMonths;
  std::u16string am, pm;
  // The usual texts of a date and of a time: y, M, d, H (of 24), h (of 12), m, s and t
  // (am or pm) stand for the fields, doubled with a leading zero, yyyy with four digits.
  std::u16string datePattern, timePattern;
};
const DateNames& DateNamesOf(LANGID language);

}  // namespace platform
