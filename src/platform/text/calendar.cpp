#include "platform/text/calendar.h"

#include <unicode/dtfmtsym.h>
#include <unicode/uloc.h>

#include <chrono>
#include <cmath>
#include <map>

namespace platform {
namespace {

using namespace std::chrono;

constexpr sys_days kDayZero = year{1899} / December / 30;
constexpr DATE kFirstDate = -657434, kEndDate = 2958466;  // years 100 to 9999
constexpr std::int64_t kSecondsOfDay = 86400;

struct DatePatterns {
  LANGID language;
  const char16_t* date;
  const char16_t* time;
};
// The first row serves every other language.
constexpr DatePatterns kPatterns[] = {
    {0x0409, u"M/d/yyyy", u"h:mm:ss t"},   {0x0804, u"yyyy/M/d", u"H:mm:ss"},
    {0x0404, u"yyyy/M/d", u"t hh:mm:ss"},  {0x0411, u"yyyy/MM/dd", u"H:mm:ss"},
    {0x0412, u"yyyy-MM-dd", u"t h:mm:ss"}, {0x0419, u"dd.MM.yyyy", u"H:mm:ss"},
    {0x0407, u"dd.MM.yyyy", u"HH:mm:ss"},  {0x040C, u"dd/MM/yyyy", u"HH:mm:ss"},
    {0x0410, u"dd/MM/yyyy", u"HH:mm:ss"},  {0x040A, u"dd/MM/yyyy", u"H:mm:ss"},
    {0x0816, u"dd/MM/yyyy", u"HH:mm:ss"},
};

const DatePatterns& PatternsOf(LANGID language) {
  for (const auto& row : kPatterns)
    if (row.language == language) return row;
  return kPatterns[0];
}

template <std::size_t count>
void Take(std::array<std::u16string, count>& names, const icu::UnicodeString* source) {
  for (std::size_t i = 0; i < count; ++i)
    names[i].assign(source[i].getBuffer(), static_cast<std::size_t>(source[i].length()));
}

DateNames MakeNames(LANGID language) {
  using icu::DateFormatSymbols;
  UErrorCode status = U_ZERO_ERROR;
  char name[ULOC_FULLNAME_CAPACITY] = "en";
  uloc_getLocaleForLCID(language, name, sizeof name, &status);
  status = U_ZERO_ERROR;
  const DateFormatSymbols symbols(icu::Locale(name), status);

  DateNames names;
  std::int32_t count = 0;
  const auto format = DateFormatSymbols::FORMAT;
  // ICU's weekdays begin with an unused entry.
  Take(names.weekdays, symbols.getWeekdays(count, format, DateFormatSymbols::WIDE) + 1);
  Take(names.shortWeekdays, symbols.getWeekdays(count, format, DateFormatSymbols::ABBREVIATED) + 1);
  Take(names.months, symbols.getMonths(count, format, DateFormatSymbols::WIDE));
  Take(names.shortMonths, symbols.getMonths(count, format, DateFormatSymbols::ABBREVIATED));
  std::array<std::u16string, 2> halves;
  Take(halves, symbols.getAmPmStrings(count));
  names.am = halves[0];
  names.pm = halves[1];
  names.datePattern = PatternsOf(language).date;
  names.timePattern = PatternsOf(language).time;
  return names;
}

}  // namespace

bool CalendarOfDate(DATE date, CalendarTime& time) {
  if (!(date > kFirstDate - 1 && date < kEndDate)) return false;
  // Below zero too the fraction counts forward from the start of the day.
  const double wholeDays = std::trunc(date);
  const std::int64_t seconds = static_cast<std::int64_t>(wholeDays) * kSecondsOfDay +
                               std::llround(std::abs(date - wholeDays) * kSecondsOfDay);
  const sys_seconds moment = kDayZero + std::chrono::seconds(seconds);
  const sys_days dayStart = floor<days>(moment);
  const year_month_day day(dayStart);
  const hh_mm_ss clock(moment - dayStart);
  if (int(day.year()) > 9999) return false;
  time = {int(day.year()),
          static_cast<int>(unsigned(day.month())),
          static_cast<int>(unsigned(day.day())),
          static_cast<int>(clock.hours().count()),
          static_cast<int>(clock.minutes().count()),
          static_cast<int>(clock.seconds().count()),
          static_cast<int>(weekday(dayStart).c_encoding())};
  return true;
}

DATE DateOfCalendar(const CalendarTime& time) {
  const int century = time.year < 0 || time.year > 99 ? 0 : time.year < 30 ? 2000 : 1900;
  const year_month first = year{time.year + century} / January + months(time.month - 1);
  const sys_seconds moment = sys_days(first / 1) + days(time.day - 1) + hours(time.hour) +
                             minutes(time.minute) + std::chrono::seconds(time.second);
  const sys_days dayStart = floor<days>(moment);
  const double wholeDays = static_cast<double>((dayStart - kDayZero).count());
  const double fraction = static_cast<double>((moment - dayStart).count()) / kSecondsOfDay;
  return wholeDays < 0 ? wholeDays - fraction : wholeDays + fraction;
}

const DateNames& DateNamesOf(LANGID language) {
  static std::map<LANGID, DateNames> known;
  const auto found = known.find(language);
  return found != known.end() ? found->second
                              : known.emplace(language, MakeNames(language)).first->second;
}

}  // namespace platform
