// The functions for dates and times.
#include <algorithm>
#include <chrono>
#include <cmath>

#include "platform/script/dates.h"
#include "platform/script/vbscript/builtins.h"
#include "platform/text/calendar.h"
#include "platform/text/locale.h"

namespace platform::vbscript {

namespace {

constexpr std::int64_t kSecondsOfDay = 86400;

// The order matters: IntervalOf and PartOf use the position as an index, and comparisons with
// Month separate what is counted in months from the rest.
enum class Interval { Year, Quarter, Month, DayOfYear, Day, Weekday, Week, Hour, Minute, Second };

// The position of the name is the interval, so "n" is the minute and "m" the month. Unknown names
// fail.
Interval IntervalOf(const Arguments& a) {
  constexpr std::u16string_view kNames[] = {u"yyyy", u"q",  u"m", u"y", u"d",
                                            u"w",    u"ww", u"h", u"n", u"s"};
  const std::u16string name = a.Text(0);
  const auto found =
      std::ranges::find_if(kNames, [&](auto known) { return SameName(known, name); });
  if (found == std::end(kNames)) Fail(kInvalidArgument);
  return static_cast<Interval>(found - kNames);
}

CalendarTime TimeOf(const Value& value) { return CalendarOfDate(value.ToDate()); }

// Fields may lie outside their usual range, as day 0 or month 14 do, because DateOfCalendar
// carries them. What it cannot represent fails here.
Value DateOf(const CalendarTime& time) {
  DATE date;
  if (!DateOfCalendar(time, date)) Fail(kInvalidArgument);
  return Value::Date(date);
}
Value DayOf(const CalendarTime& t) { return DateOf({t.year, t.month, t.day}); }
// 30 December 1899 is day 0 of a DATE, so just the time of day remains.
Value ClockOf(const CalendarTime& t) { return DateOf({1899, 12, 30, t.hour, t.minute, t.second}); }

// The clock is dropped first, so that an afternoon cannot round up to the next day.
std::int64_t DayNumberOf(const CalendarTime& time) { return DayOf(time).ToLong(); }
// Rounds down where plain division rounds toward zero: -1 by 7 gives -1. The divisor must be
// positive.
std::int64_t FloorDivide(std::int64_t a, std::int64_t b) { return a / b - (a % b < 0); }

// Gives the weekday that the argument names as the first one, counting from Sunday as 0.
int FirstWeekday(const Arguments& a, std::size_t i) { return std::max(a.LongIn(i, 0, 7) - 1, 0); }
// The second modulo lifts negative remainders: from Monday (1) to Sunday (0) gives 6. WeekOf
// passes weekdays far below 0.
int DaysSince(int firstWeekday, int weekday) { return ((weekday - firstWeekday) % 7 + 7) % 7; }

// The rule says which week is the first: 1 that of 1 January, 2 the first with four days in the
// year, 3 the first whole one. Days before it belong to the last week of the year before.
int WeekOf(const CalendarTime& time, int firstWeekday, int rule) {
  // Counts the days of 1 January's week that fall in the old year. With weeks from Monday and 1
  // January a Friday, that is 4, so under rule 2 the days up to Sunday get week 0 and Monday the
  // 4th starts week 1.
  const int daysBefore = DaysSince(firstWeekday, time.weekday - time.dayOfYear + 1);
  const bool startsInFirstWeek = daysBefore <= (rule == 3 ? 0 : rule == 2 ? 3 : 6);
  const int week = (time.dayOfYear - 1 + daysBefore) / 7 + startsInFirstWeek;
  // Day 0 of January is 31 December of the year before, whose week is at least 52, so this recurs
  // just once.
  return week > 0 ? week : WeekOf(TimeOf(DateOf({time.year, 1, 0})), firstWeekday, rule);
}

// The length of one interval, in the unit that it is counted in.
int MonthsOf(Interval interval) {
  return interval == Interval::Year ? 12 : interval == Interval::Quarter ? 3 : 1;
}
// The default covers the day, the day of the year and the weekday, so adding "w" adds single days.
std::int64_t SecondsOf(Interval interval) {
  switch (interval) {
    case Interval::Week: return 7 * kSecondsOfDay;
    case Interval::Hour: return 3600;
    case Interval::Minute: return 60;
    case Interval::Second: return 1;
    default: return kSecondsOfDay;
  }
}

Value Add(const Arguments& a) {
  const Interval interval = IntervalOf(a);
  if (a[2].IsNull()) return a[2];
  // The count loses its fraction before ToLong could round it: 1.9 adds 1.
  const std::int64_t count = Value(std::trunc(a[1].ToDouble())).ToLong();
  // A clamped count still leads past the years that a DATE can hold and fails, while a bare cast
  // could wrap to a small, valid one.
  const auto narrowed = [](std::int64_t number) {
    return static_cast<int>(std::clamp<std::int64_t>(number, -4'000'000, 4'000'000));
  };
  CalendarTime time = TimeOf(a[2]);
  if (interval <= Interval::Month) {
    time.month += narrowed(count * MonthsOf(interval));
    // A month after 31 January is the last of February.
    const CalendarTime carried = TimeOf(DateOf(time));
    // 31 January plus a month is first 31 February, which carries to 3 March. Taking those 3 days
    // off gives 28 February, or 29 in a leap year, where it carries to 2 March.
    if (carried.day != time.day) time.day -= carried.day;
  } else {
    const std::int64_t seconds = count * SecondsOf(interval);
    // Days and the remaining seconds go in separately to keep both within an int: -25 hours are -1
    // day and -3600 seconds.
    time.day += narrowed(seconds / kSecondsOfDay);
    time.second += static_cast<int>(seconds % kSecondsOfDay);
  }
  return DateOf(time);
}

// It counts the beginnings of intervals that lie between the dates. Only "w" counts whole weeks.
Value Difference(const Arguments& a) {
  const Interval interval = IntervalOf(a);
  if (a[1].IsNull() || a[2].IsNull()) return Value::Null();
  const auto numberOf = [&](const CalendarTime& time) -> std::int64_t {
    // From 31 December to 1 January the year, the quarter and the month all advance by 1, however
    // short the time between.
    if (interval <= Interval::Month) return (time.year * 12 + time.month - 1) / MonthsOf(interval);
    const std::int64_t day = DayNumberOf(time);
    // The day number of a week's first day grows by 7 from week to week, so dividing it by 7 gives
    // consecutive numbers.
    if (interval == Interval::Week)
      return FloorDivide(day - DaysSince(FirstWeekday(a, 3), time.weekday), 7);
    return FloorDivide(day * kSecondsOfDay + time.hour * 3600 + time.minute * 60 + time.second,
                       SecondsOf(interval));
  };
  const std::int64_t count = numberOf(TimeOf(a[2])) - numberOf(TimeOf(a[1]));
  // A weekday was counted in days up to here, so 13 days make 1 whole week.
  return Value::Whole(interval == Interval::Weekday ? count / 7 : count, VT_I4).As(VT_I4);
}

// The arguments are the date, the first day of a week, and the rule for the first week.
Value PartOf(Interval interval, const Arguments& a) {
  if (a[0].IsNull()) return a[0];
  const CalendarTime time = TimeOf(a[0]);
  // The entries must follow the order of Interval. All are computed whichever is wanted, so a bad
  // first day or week rule fails even for an hour.
  const int parts[] = {time.year,
                       (time.month + 2) / 3,
                       time.month,
                       time.dayOfYear,
                       time.day,
                       DaysSince(FirstWeekday(a, 1), time.weekday) + 1,
                       WeekOf(time, FirstWeekday(a, 1), a.LongIn(2, 0, 3)),
                       time.hour,
                       time.minute,
                       time.second};
  return Value::Whole(parts[static_cast<int>(interval)]);
}

// Makes the interval part of the type, because a Builtin holds a plain function pointer that
// cannot carry it.
template <Interval interval>
Value Part(const Arguments& a) {
  return PartOf(interval, a);
}

Value Timer(const Arguments&) {
  using namespace std::chrono;
  // CalendarTime has whole seconds, so the fraction is taken from the system clock.
  const auto sinceSecond = system_clock::now().time_since_epoch() % seconds(1);
  const CalendarTime now = CalendarOfDate(CurrentDate());
  return Value(now.hour * 3600 + now.minute * 60 + now.second +
               duration<double>(sinceSecond).count())
      .As(VT_R4);
}

// Surplus fields are left for DateOf to carry: 2024, 3, 0 is 29 February 2024, and 0, 90, 0 is
// half past one.
CalendarTime SerialOf(const Arguments& a, bool isDay) {
  const auto field = [&](std::size_t i) { return a[i].As(VT_I2).ToLong(); };
  if (isDay) return {field(0), field(1), field(2)};
  return {1899, 12, 30, field(0), field(1), field(2)};
}

Value MonthName(const Arguments& a) {
  const CalendarNames& names = CurrentCalendarNames();
  return (a.Long(1) ? names.shortMonths : names.months)[a.LongIn(0, 1, 12) - 1];
}

Value WeekdayName(const Arguments& a) {
  const CalendarNames& names = CurrentCalendarNames();
  // The names start with Sunday. With Monday as first day, number 1 gives (0 + 1) % 7, which is
  // Monday.
  return (a.Long(1) ? names.shortWeekdays
                    : names.weekdays)[(a.LongIn(0, 1, 7) - 1 + FirstWeekday(a, 2)) % 7];
}

Value Format(const Arguments& a) {
  const DATE date = a[0].ToDate();
  const int style = a.LongIn(1, 0, 4);
  if (style == 0) return TextOfDate(date);
  if (style < 4) return LocalTextOfDate(date, static_cast<DateStyle>(style - 1));
  const CalendarTime time = CalendarOfDate(date);
  // Adding 100 and dropping the first digit pads to two places: 9:05 gives "109" and "105", hence
  // "09:05".
  return TextOfDouble(100 + time.hour).substr(1) + u':' + TextOfDouble(100 + time.minute).substr(1);
}

using A = const Arguments&;

// No entry sets a kind, so Null reaches the functions themselves. DatePart drops its first
// argument, so that PartOf finds the date at 0 as it does for Year or Weekday.
constexpr Builtin kFunctions[] = {
    {u"Now", 0, 0, [](A) { return Value::Date(CurrentDate()); }},
    {u"Date", 0, 0, [](A) { return DayOf(CalendarOfDate(CurrentDate())); }},
    {u"Time", 0, 0, [](A) { return ClockOf(CalendarOfDate(CurrentDate())); }},
    {u"Timer", 0, 0, Timer},
    {u"Year", 1, 1, Part<Interval::Year>},
    {u"Month", 1, 1, Part<Interval::Month>},
    {u"Day", 1, 1, Part<Interval::Day>},
    {u"Hour", 1, 1, Part<Interval::Hour>},
    {u"Minute", 1, 1, Part<Interval::Minute>},
    {u"Second", 1, 1, Part<Interval::Second>},
    {u"Weekday", 1, 2, Part<Interval::Weekday>},
    {u"DatePart", 2, 4, [](A a) { return PartOf(IntervalOf(a), a.From(1)); }},
    {u"DateSerial", 3, 3, [](A a) { return DateOf(SerialOf(a, true)); }},
    {u"TimeSerial", 3, 3, [](A a) { return DateOf(SerialOf(a, false)); }},
    {u"DateValue", 1, 1, [](A a) { return DayOf(TimeOf(a[0])); }},
    {u"TimeValue", 1, 1, [](A a) { return ClockOf(TimeOf(a[0])); }},
    {u"DateAdd", 3, 3, Add},
    {u"DateDiff", 3, 5, Difference},
    {u"MonthName", 1, 2, MonthName},
    {u"WeekdayName", 1, 3, WeekdayName},
    {u"FormatDateTime", 1, 2, Format},
};

}  // namespace

// The table is static, so pointers that FindBuiltin takes from this span stay valid.
std::span<const Builtin> DateFunctions() { return kFunctions; }

}  // namespace platform::vbscript
