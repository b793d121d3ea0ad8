// Dates as numbers (days since 1899-12-30) and as calendar fields.
#pragma once

#include <ctime>
#include <string_view>

#include "platform/com/abi.h"

namespace platform {

inline constexpr std::u16string_view kEnglishMonths[] = {
    u"January", u"February", u"March",     u"April",   u"May",      u"June",
    u"July",    u"August",   u"September", u"October", u"November", u"December"};
inline constexpr std::u16string_view kEnglishWeekdays[] = {
    u"Sunday", u"Monday", u"Tuesday", u"Wednesday", u"Thursday", u"Friday", u"Saturday"};

struct CalendarTime {
  int year = 0, month = 0, day = 0;
  int hour = 0, minute = 0, second = 0;
  int weekday = 0;    // It counts from Sunday as 0, and is not read when a date is made.
  int dayOfYear = 0;  // It counts from 1, and is not read either.
};

// Rounds to the nearest second. Below day 0 the time still counts forward in its day. All fields
// are 0 outside the years 100 to 9999.
CalendarTime CalendarOfDate(DATE date);
// Years below 100 mean 1930 to 2029.
int FullYear(int year);
// The year may be short. Fields beyond their range carry over into the next one. Outside the years
// 100 to 9999 it answers false.
bool DateOfCalendar(const CalendarTime& time, DATE& date);

DATE CurrentDate();  // Answers the local time, to the second.
// Answers the seconds that local time is ahead of UTC at a moment.
long OffsetOfLocalTime(std::time_t moment);
// Answers the local time of a moment in UTC. Many services write a mere date as its midnight in
// UTC. Where that is still the day before, it stays midnight of that date.
DATE LocalTimeOfUtc(DATE utc);

}  // namespace platform
