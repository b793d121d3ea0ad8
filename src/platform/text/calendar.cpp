/*
 * Converts between day numbers, calendar fields and local time. CalendarOfDate and DateOfCalendar
 * are the two directions, and both treat the fraction of a negative date as time forward from
 * midnight. The conversions to local time let the C library find the fields and pass them through
 * DateOfCalendar, so its limits on years hold for them too.
 */
#include "platform/text/calendar.h"

#include <chrono>
#include <cmath>
#include <ctime>

namespace platform {
namespace {
using namespace std::chrono;

constexpr sys_days kDayZero = year{1899} / December / 30;
constexpr DATE kFirstDay = -657434;  // This is 0100-01-01.
constexpr DATE kLastDay = 2958465;   // This is 9999-12-31.
constexpr std::int64_t kSecondsOfDay = 86400;

}  // namespace

CalendarTime CalendarOfDate(DATE date) {
  // Written as a negation so that NaN is refused as well. The first day reaches down to almost
  // kFirstDay - 1, since its hours make the number smaller.
  if (!(date > kFirstDay - 1 && date < kLastDay + 1)) return {};
  double wholeDays;
  const double dayPart = std::fabs(std::modf(date, &wholeDays));
  // Rounding may give a full 86400 seconds. Then 1.999999 becomes day 2 at 0:00:00, by the carry
  // in the next line.
  auto seconds = static_cast<std::int64_t>(std::lround(dayPart * kSecondsOfDay));
  const auto dayNumber = static_cast<int>(wholeDays) + static_cast<int>(seconds / kSecondsOfDay);
  seconds %= kSecondsOfDay;

  const sys_days day = kDayZero + days{dayNumber};
  const year_month_day fields(day);
  CalendarTime time;
  time.year = static_cast<int>(fields.year());
  time.month = static_cast<int>(static_cast<unsigned>(fields.month()));
  time.day = static_cast<int>(static_cast<unsigned>(fields.day()));
  time.hour = static_cast<int>(seconds / 3600);
  time.minute = static_cast<int>(seconds / 60 % 60);
  time.second = static_cast<int>(seconds % 60);
  time.weekday = static_cast<int>(weekday(day).c_encoding());
  time.dayOfYear = (day - sys_days(fields.year() / January / 1)).count() + 1;
  return time;
}

int FullYear(int year) { return year < 0 || year >= 100 ? year : year + (year < 30 ? 2000 : 1900); }

bool DateOfCalendar(const CalendarTime& time, DATE& date) {
  // Counting in months makes the carry simple: month 14 of 2024 is number 24301, which is February
  // 2025.
  const std::int64_t monthNumber = std::int64_t{FullYear(time.year)} * 12 + time.month - 1;
  if (monthNumber < 100 * 12 || monthNumber >= 10000 * 12) return false;

  const auto firstOfMonth = year{static_cast<int>(monthNumber / 12)} /
                            month{static_cast<unsigned>(monthNumber % 12 + 1)} / 1;
  std::int64_t dayNumber = (sys_days(firstOfMonth) - kDayZero).count() + std::int64_t{time.day} - 1;
  std::int64_t seconds =
      std::int64_t{time.hour} * 3600 + std::int64_t{time.minute} * 60 + time.second;
  dayNumber += seconds / kSecondsOfDay;
  seconds %= kSecondsOfDay;
  // The remainder of a negative time is negative. An hour of -1 gives -3600, which becomes 82800,
  // or 23:00 on the day before.
  if (seconds < 0) {
    seconds += kSecondsOfDay;
    --dayNumber;
  }
  if (dayNumber < kFirstDay || dayNumber > kLastDay) return false;
  const double dayPart = static_cast<double>(seconds) / kSecondsOfDay;
  // Below day 0 the time is subtracted: 6:00 on day -1 is -1.25, which CalendarOfDate reads back
  // the same way.
  date = static_cast<double>(dayNumber) + (dayNumber < 0 ? -dayPart : dayPart);
  return true;
}

// DateOfCalendar leaves the date alone when it fails, so the answer is then the fallback.
static DATE LocalTimeOf(std::time_t moment, DATE otherwise = 0) {
  std::tm local{};
  localtime_r(&moment, &local);
  DATE date = otherwise;
  DateOfCalendar({local.tm_year + 1900, local.tm_mon + 1, local.tm_mday, local.tm_hour,
                  local.tm_min, local.tm_sec},
                 date);
  return date;
}

DATE CurrentDate() { return LocalTimeOf(std::time(nullptr)); }

long OffsetOfLocalTime(std::time_t moment) {
  std::tm local{};
  localtime_r(&moment, &local);
  return local.tm_gmtoff;
}

DATE LocalTimeOfUtc(DATE utc) {
  constexpr DATE kFirstOf1970 = 25569;
  double day;
  const double dayPart = std::fabs(std::modf(utc, &day));
  // Adding the positive part gives an even count of time, which a negative DATE is not: -1.25
  // stands for -0.75 days from day 0.
  const auto moment = std::llround((day + dayPart - kFirstOf1970) * kSecondsOfDay);
  // Many data write 9999-12-31T23:59:59Z for "never". East of UTC that lies beyond the last day.
  const DATE local = LocalTimeOf(moment, utc);
  const bool isMidnight = dayPart == 0;
  // Five hours behind UTC, midnight of day 45000 would fall on day 44999, so it is kept. A time of
  // day other than midnight is always converted.
  return isMidnight && local < utc ? utc : local;
}

}  // namespace platform
