/*
 * Turns loosely written dates into DATE values. The locale's own reading comes first; if it fails,
 * the zone is cut off, up to six numbers are collected, and these are put in order by their size
 * and the locale. A Chinese month is looked for when they give no valid month and day. All
 * readings by numbers end in MakeDateTime, which has the last word on validity.
 */
#include "Reuse/Format/DateTimeText.h"

#include <algorithm>
#include <array>
#include <utility>

#include "platform/text/locale.h"

namespace ZRReuse {
namespace {

struct Numbers {
  std::array<int, 6> values{};
  bool timeFirst = false;
  // This is the part of the text in which the time stands, with any word for the half of the day.
  std::u16string_view aroundTime;
};

Numbers ReadNumbers(std::u16string_view text) {
  Numbers numbers;
  std::size_t i = 0;
  for (std::size_t count = 0; count < numbers.values.size(); ++count) {
    while (i < text.size() && !platform::IsDigit(text[i])) ++i;
    // With the time in front, the date starts at the fourth number, so the text before that holds
    // the time and its AM or PM.
    if (count == 3 && numbers.timeFirst) numbers.aroundTime = text.substr(0, i);
    numbers.values[count] = platform::LeadingInteger(text.substr(i));
    while (i < text.size() && platform::IsDigit(text[i])) ++i;
    if (count == 0) numbers.timeFirst = i < text.size() && text[i] == u':';
    if (count == 2 && !numbers.timeFirst) numbers.aroundTime = text.substr(i);
  }
  return numbers;
}

bool HasWord(std::u16string_view text, std::u16string_view word) {
  // At i = 0 the index i - 1 wraps to the largest value, which the size test turns into "no
  // letter". Digits may touch the word, as in 3:20PM.
  const auto isLetterAt = [&](std::size_t i) {
    return i < text.size() && platform::IsAsciiLetter(text[i]);
  };
  for (std::size_t i = 0; i < text.size(); ++i) {
    if (platform::SameName(text.substr(i, word.size()), word) && !isLetterAt(i - 1) &&
        !isLetterAt(i + word.size()))
      return true;
  }
  return false;
}

int HourOfDay(int hour, std::u16string_view aroundTime) {
  // Hour 0 and hours from 13 on are already on the 24-hour clock.
  if (hour < 1 || hour > 12) return hour;
  const auto& local = platform::CurrentCalendarNames().dayHalves;
  // The remainder makes 12 PM 12 and 12 AM 0, while 3 PM becomes 15.
  if (HasWord(aroundTime, u"PM") || HasWord(aroundTime, local[1])) return hour % 12 + 12;
  if (HasWord(aroundTime, u"AM") || HasWord(aroundTime, local[0])) return hour % 12;
  return hour;
}

// Answers the month that stands in Chinese numerals behind a four-digit year and one more
// character, or 0.
int ChineseMonth(std::u16string_view text) {
  constexpr std::u16string_view kNumbers = u"一二三四五六七八九十";
  constexpr std::size_t kPlace = 5;
  if (text.size() <= kPlace) return 0;
  // A character that isn't found gives npos, and adding 1 wraps that to 0.
  const int month = static_cast<int>(kNumbers.find(text[kPlace]) + 1);
  if (month != 10 || text.size() == kPlace + 1) return month;
  const char16_t next = text[kPlace + 1];
  return next == u'一' ? 11 : next == u'二' ? 12 : 10;
}

bool IsInCalendar(int month, int day) { return month >= 1 && month <= 12 && day >= 1 && day <= 31; }

// Takes the zone, such as "Z" or "+08:00", off the end of a time. Answers whether it was UTC's "Z".
bool TakeZone(std::u16string_view& text) {
  // The search starts at the first colon, so the hyphens of a date in front don't count. A text
  // without a colon has no zone.
  const std::size_t zone = text.find_first_of(u"Z+-", text.find(u':'));
  if (zone == text.npos) return false;
  const auto isOffset = [](char16_t c) { return platform::IsDigit(c) || c == u':'; };
  // In 10:20:30 06-05-2024 another hyphen follows the first, so this is a date and stays.
  if (!std::ranges::all_of(text.substr(zone + 1), isOffset)) return false;
  const bool isUtc = text.substr(zone) == u"Z";
  text = text.substr(0, zone);
  return isUtc;
}

}  // namespace

std::optional<DATE> MakeDateTime(int year, int month, int day, int hour, int minute, int second) {
  DATE date;
  if (!platform::DateOfCalendar({year, month, day, hour, minute, second}, date)) return {};
  // Converting back exposes fields that were carried over, such as 30 February turned into a day
  // in March.
  const platform::CalendarTime back = platform::CalendarOfDate(date);
  const bool same = back.year == year && back.month == month && back.day == day &&
                    back.hour == hour && back.minute == minute && back.second == second;
  return same ? std::optional(date) : std::nullopt;
}

std::optional<DATE> ParseDateTimeText(std::u16string_view text) {
  if (DATE date; platform::DateOfText(text, date)) return date;
  text = platform::Trim(text);
  if (TakeZone(text)) {
    // The text has lost its "Z", so the locale's reading gets another try before the shift to
    // local time.
    const auto utc = ParseDateTimeText(text);
    return utc ? std::optional(platform::LocalTimeOfUtc(*utc)) : utc;
  }

  const auto [values, timeFirst, aroundTime] = ReadNumbers(text);
  const std::size_t dayPart = timeFirst ? 3 : 0;
  const std::size_t timePart = 3 - dayPart;
  int year = values[dayPart];
  int month = values[dayPart + 1];
  int day = values[dayPart + 2];
  if (day > 31) {  // The year comes last, and the locale says what comes first.
    std::swap(year, day);
    // After the first swap 05/06/2024 stands as 5 June; a pattern that doesn't start with the day
    // makes it 6 May.
    if (!platform::CurrentLocale().datePattern.starts_with(u'd')) std::swap(month, day);
  }
  // This also mends a wrong guess by the locale: 25/12/2024 can't have month 25.
  if (month > 12) std::swap(month, day);
  if (!IsInCalendar(month, day)) {
    // In 2024年十二月5日 the 5 was read as the month. From 13 on, the swap above has already moved such
    // a day.
    if (day == 0) day = month;
    month = ChineseMonth(text);
    if (!IsInCalendar(month, day)) return {};
  }
  return MakeDateTime(year, month, day, HourOfDay(values[timePart], aroundTime),
                      values[timePart + 1], values[timePart + 2]);
}

}  // namespace ZRReuse
