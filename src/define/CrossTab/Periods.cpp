/*
 * Works in whole days held as DATE numbers: WholeDay cuts a time down to its day, PeriodOf finds
 * the period around a day, and PeriodCaption names it. A period runs from its begin up to its end,
 * which is already the first day of the next one.
 */
#include "define/CrossTab/Periods.h"

#include <algorithm>
#include <cmath>

#include "Reuse/Format/DateTimeText.h"
#include "Reuse/Messages/Language.h"
#include "Reuse/Text/AppendInteger.h"
#include "user_texts.h"

namespace ZRDefine {

namespace {

constexpr DATE kFirstDay = -657434, kLastDay = 2958465;  // They lie in the years 100 and 9999.
constexpr DATE kHalfSecond = 0.5 / 86400;

DATE FirstOfMonth(int year, int month) {
  // Months past 12 carry into the next year: month 13 of 2024 gives 2024 + 12 / 12 = 2025 and 12 %
  // 12 + 1 = 1, January. A date that can't be made counts as the day after the last.
  return ZRReuse::MakeDateTime(year + (month - 1) / 12, (month - 1) % 12 + 1, 1, 0, 0, 0)
      .value_or(kLastDay + 1);
}

CrossPeriod MonthsAround(const platform::CalendarTime& day, int months) {
  // May in quarters gives 4 / 3 * 3 + 1 = 4, so the period runs from April 1 to July 1.
  const int first = (day.month - 1) / months * months + 1;
  return {FirstOfMonth(day.year, first), FirstOfMonth(day.year, first + months)};
}

// The last part takes the rest of the month.
int PartOfMonth(const platform::CalendarTime& day, int parts) {
  // With three parts of ten days, day 31 gives 30 / 10 = 3, which is held to part 2.
  return std::min((day.day - 1) / (30 / parts), parts - 1);
}

CrossPeriod PartOfMonthAround(const platform::CalendarTime& day, int parts) {
  const CrossPeriod month = MonthsAround(day, 1);
  const int part = PartOfMonth(day, parts), days = 30 / parts;
  const DATE begin = month.begin + part * days;
  return {begin, part == parts - 1 ? month.end : begin + days};
}

}  // namespace

// Before day 0 the time still counts forward within its day.
DATE WholeDay(DATE time) {
  if (std::isnan(time)) return 0;
  // The time -1.25 is six o'clock on day -1, which ceil finds and floor would miss.
  const DATE day = time < 0 ? std::ceil(time) : std::floor(time + kHalfSecond);
  return std::clamp(day, kFirstDay, kLastDay);
}

std::optional<CrossPeriod> PeriodOf(ZRPeriodType type, DATE day) {
  const auto date = platform::CalendarOfDate(day);
  switch (type) {
    case zrptDay: return CrossPeriod{day, day + 1};
    case zrptWeek: return CrossPeriod{day, day + 7};
    case zrptThirdMonth: return PartOfMonthAround(date, 3);
    case zrptHalfMonth: return PartOfMonthAround(date, 2);
    case zrptMonth: return MonthsAround(date, 1);
    case zrptQuarter: return MonthsAround(date, 3);
    case zrptHalfYear: return MonthsAround(date, 6);
    case zrptYear: return MonthsAround(date, 12);
    default: return std::nullopt;
  }
}

std::u16string PeriodCaption(ZRPeriodType type, const CrossPeriod& period, DATE firstDay) {
  using ZRReuse::GetLangString, ZRReuse::IntegerText, ZRReuse::TextAfter;
  const auto date = platform::CalendarOfDate(period.begin);
  const auto month = IntegerText(date.month);
  const auto year = (date.year % 100 < 10 ? u" " : u"") + IntegerText(date.year % 100);
  switch (type) {
    case zrptWeek:
      // A week that begins 14 days after the first day is number 14 / 7 + 1 = 3.
      return GetLangString(TextId::Week,
                           {IntegerText(static_cast<int>(period.begin - firstDay) / 7 + 1)});
    case zrptThirdMonth:
      return GetLangString(TextAfter(TextId::FirstThirdOfMonth, PartOfMonth(date, 3)), {month});
    case zrptHalfMonth:
      return GetLangString(TextAfter(TextId::FirstHalfOfMonth, PartOfMonth(date, 2)), {month});
    case zrptQuarter:
      return GetLangString(TextId::Quarter, {year, IntegerText((date.month + 2) / 3)});
    case zrptHalfYear:
      return GetLangString(TextAfter(TextId::FirstHalfOfYear, date.month > 6), {year});
    default: return {};
  }
}

}  // namespace ZRDefine
