/*
 * Checks the conversion between a DATE, which counts days from 30 December 1899, and calendar
 * fields, and the names of days and months by language. Weekdays count from Sunday as 0, both in
 * the fields and in the lists of names.
 */
#include "platform/text/calendar.h"

#include <gtest/gtest.h>

#include <cmath>

using namespace platform;

TEST(Calendar, FieldsAndDatesMatchBothWays) {
  const struct {
    // The fraction counts forward from midnight even below zero: -1.25 is day -1 plus a quarter,
    // 06:00 on the 29th, not 18:00 on the 28th.
    DATE date;
    CalendarTime time;
  } cases[] = {
      {0, {1899, 12, 30, 0, 0, 0, 6}},     {0.5, {1899, 12, 30, 12, 0, 0, 6}},
      {-1.25, {1899, 12, 29, 6, 0, 0, 5}},  // a quarter into the day before
      {45351, {2024, 2, 29, 0, 0, 0, 4}},  {45292 + 86399 / 86400.0, {2024, 1, 1, 23, 59, 59, 1}},
      {-657434, {100, 1, 1, 0, 0, 0, 5}},  {2958465, {9999, 12, 31, 0, 0, 0, 5}},
  };
  for (const auto& each : cases) {
    CalendarTime time;
    ASSERT_TRUE(CalendarOfDate(each.date, time)) << each.date;
    EXPECT_EQ(time, each.time) << each.date;
    EXPECT_DOUBLE_EQ(DateOfCalendar(each.time), each.date);
  }
}

TEST(Calendar, HalfASecondBeforeMidnightIsTheNextDay) {
  CalendarTime time;
  // The fraction is 86399.91 seconds, which rounds to 86400 and carries into the day, the month
  // and the weekday.
  ASSERT_TRUE(CalendarOfDate(45351.999999, time));
  EXPECT_EQ(time, (CalendarTime{2024, 3, 1, 0, 0, 0, 5}));
}

TEST(Calendar, RefusesWhatIsNoDate) {
  CalendarTime time;
  // The first two lie one day outside the range. 2958465.9999999 is still within the last day, but
  // rounding to a second would carry it into the year 10000.
  for (const double date : {-657435.0, 2958466.0, 2958465.9999999, 1e300, std::nan("")})
    EXPECT_FALSE(CalendarOfDate(date, time)) << date;
}

TEST(Calendar, FieldsBeyondTheirRangeRunOn) {
  EXPECT_EQ(DateOfCalendar({2023, 2, 30}), DateOfCalendar({2023, 3, 2}));
  EXPECT_EQ(DateOfCalendar({2023, 13, 1, 25}), DateOfCalendar({2024, 1, 2, 1}));
  // Two-digit years up to 29 belong to 2000, those from 30 on to 1900.
  EXPECT_EQ(DateOfCalendar({29, 1, 1}), DateOfCalendar({2029, 1, 1}));
  EXPECT_EQ(DateOfCalendar({30, 1, 1}), DateOfCalendar({1930, 1, 1}));
}

TEST(Calendar, NamesFollowTheLanguage) {
  const DateNames& chinese = DateNamesOf(0x0804);
  EXPECT_EQ(chinese.weekdays[0], u"星期日");
  EXPECT_EQ(chinese.shortMonths[11], u"12月");
  EXPECT_EQ(chinese.pm, u"下午");
  EXPECT_EQ(DateNamesOf(0x0409).shortWeekdays[1], u"Mon");
}
