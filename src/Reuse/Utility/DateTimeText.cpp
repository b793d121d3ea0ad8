/*
 * Reads dates from free text. The platform tries first; only when it fails are six numbers picked
 * out and sorted into year, month and day by their size. MakeDateTime then has the last word on
 * whether such a date exists.
 */
#include "Reuse/Utility/DateTimeText.h"

#include <array>
#include <utility>

#include "platform/text/locale.h"

namespace ZRReuse {
namespace {

struct Numbers {
  std::array<int, 6> values{};
  bool timeFirst = false;
};

Numbers ReadNumbers(std::u16string_view text) {
  Numbers numbers;
  std::size_t i = 0;
  for (std::size_t count = 0; count < numbers.values.size(); ++count) {
    while (i < text.size() && !platform::IsDigit(text[i])) ++i;
    numbers.values[count] = platform::LeadingInteger(text.substr(i));
    while (i < text.size() && platform::IsDigit(text[i])) ++i;
    // A colon right after the first number, as in "12:30 2024-5-6", shows that the time comes
    // before the date.
    if (count == 0) numbers.timeFirst = i < text.size() && text[i] == u':';
  }
  return numbers;
}

// The month written after a four-digit year and one more character; 0 when none.
int ChineseMonth(std::u16string_view text) {
  constexpr std::u16string_view kNumbers = u"一二三四五六七八九十";
  constexpr std::size_t kPlace = 5;
  if (text.size() <= kPlace) return 0;
  // When nothing is found, npos + 1 wraps round to 0, which means no month.
  const int month = static_cast<int>(kNumbers.find(text[kPlace]) + 1);
  // Ten may be the start of eleven or twelve, so the next character decides.
  if (month != 10 || text.size() == kPlace + 1) return month;
  const char16_t next = text[kPlace + 1];
  return next == u'一' ? 11 : next == u'二' ? 12 : 10;
}

bool IsInCalendar(int month, int day) { return month >= 1 && month <= 12 && day >= 1 && day <= 31; }

}  // namespace

std::optional<DATE> MakeDateTime(int year, int month, int day, int hour, int minute, int second) {
  DATE date;
  if (!platform::DateOfCalendar({year, month, day, hour, minute, second}, date)) return {};
  // Converting back exposes a date that the conversion has shifted, as could happen to 31 April;
  // only an unchanged one is answered.
  const platform::CalendarTime back = platform::CalendarOfDate(date);
  const bool same = back.year == year && back.month == month && back.day == day &&
                    back.hour == hour && back.minute == minute && back.second == second;
  return same ? std::optional(date) : std::nullopt;
}

std::optional<DATE> ParseDateTimeText(std::u16string_view text) {
  if (DATE date; platform::DateOfText(text, date)) return date;

  const auto [values, timeFirst] = ReadNumbers(text);
  const std::size_t dayPart = timeFirst ? 3 : 0;
  const std::size_t timePart = 3 - dayPart;
  int year = values[dayPart];
  int month = values[dayPart + 1];
  int day = values[dayPart + 2];
  // 12/25/2024 is read as year 12, month 25, day 2024; the two swaps make it 2024, 12, 25.
  if (day > 31) {  // month, day, year
    std::swap(year, day);
    std::swap(month, day);
  }
  // 25/12/2024 arrives here with month 25 and day 12.
  if (month > 12) std::swap(month, day);
  if (!IsInCalendar(month, day)) {
    // In "2024年五月6日" the digits give only 2024 and 6, so the 6 stands in the month's place and is
    // really the day.
    if (day == 0) day = month;
    month = ChineseMonth(text);
    if (!IsInCalendar(month, day)) return {};
  }
  return MakeDateTime(year, month, day, values[timePart], values[timePart + 1],
                      values[timePart + 2]);
}

}  // namespace ZRReuse
