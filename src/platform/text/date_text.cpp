/*
 * Turns a date into text in one fixed form, and reads one back from several. Reading tries a day
 * in the locale's order, then one with the year in front, each with an optional time behind it,
 * and at last a time alone. Every try starts with a new reader and new fields, so that a failed
 * one leaves nothing behind. The caller's value changes only when the whole text has been read and
 * the calendar has such a day.
 */
#include "platform/text/date_text.h"

#include <cstdio>

#include "platform/text/calendar.h"
#include "platform/text/locale.h"

namespace platform {
namespace {

// Reads the fields of a date or time one after the other.
class FieldReader {
 public:
  explicit FieldReader(std::u16string_view text) : rest_(text) {}
  bool AtEnd() const { return rest_.empty(); }
  bool Take(char16_t c) {
    if (rest_.empty() || rest_.front() != c) return false;
    rest_.remove_prefix(1);
    return true;
  }
  // Answers whether there were blanks, since a time behind a day must be parted from it.
  bool TakeBlanks() {
    const std::size_t size = rest_.size();
    rest_ = Trim(rest_);
    return rest_.size() < size;
  }
  bool TakeName(std::u16string_view name) {
    if (name.empty() || !StartsWithName(rest_, name)) return false;
    rest_.remove_prefix(name.size());
    return true;
  }
  // Fails on a longer run of digits instead of splitting it, so "123" is no day of two digits. The
  // limit also keeps the sum within an int. A failure may leave a partial value in number.
  bool TakeNumber(int& number, std::size_t mostDigits) {
    std::size_t count = 0;
    for (number = 0; count < rest_.size() && IsDigit(rest_[count]); ++count) {
      if (count == mostDigits) return false;
      number = number * 10 + (rest_[count] - u'0');
    }
    rest_.remove_prefix(count);
    return count > 0;
  }
  // Many programs write the year 0001 for "no date", which must not become 2001.
  bool TakeYear(int& year, std::size_t fewestDigits) {
    const std::size_t size = rest_.size();
    if (!TakeNumber(year, 4)) return false;
    const std::size_t digits = size - rest_.size();
    return digits >= fewestDigits && (digits <= 2 || year >= 100);
  }

 private:
  std::u16string_view rest_;
};

// Answers 0 for the half before noon, 1 for the one after it, -1 for none.
int ReadDayHalf(FieldReader& reader) {
  const auto& local = CurrentCalendarNames().dayHalves;
  const std::u16string_view english[] = {u"AM", u"PM"};
  for (int half = 0; half < 2; ++half) {
    // The English marks count in every locale. TakeName refuses an empty name, which would
    // otherwise match any text.
    if (reader.TakeName(local[static_cast<std::size_t>(half)]) || reader.TakeName(english[half])) {
      reader.TakeBlanks();
      return half;
    }
  }
  return -1;
}

bool ReadTime(FieldReader& reader, CalendarTime& time) {
  int half = ReadDayHalf(reader);
  if (!reader.TakeNumber(time.hour, 2) || !reader.Take(u':') || !reader.TakeNumber(time.minute, 2))
    return false;
  if (reader.Take(u':') && !reader.TakeNumber(time.second, 2)) return false;
  reader.TakeBlanks();
  // The mark may stand on either side, as in "PM 3:05" and "3:05 PM", but not on both.
  if (half < 0) half = ReadDayHalf(reader);
  if (half >= 0) {
    if (time.hour < 1 || time.hour > 12) return false;
    // An hour of 12 counts as 0 here: 12 AM becomes 0, 12 PM 12 and 3 PM 15.
    time.hour = time.hour % 12 + half * 12;
  }
  return reader.AtEnd() && time.hour < 24 && time.minute < 60 && time.second < 60;
}

// A short year may come first only where the locale writes it there. Elsewhere it is a day or a
// month, and nobody can tell which.
bool ReadYearFirst(FieldReader& reader, CalendarTime& time) {
  const bool mayBeShort = CurrentLocale().datePattern.starts_with(u'y');
  if (!reader.TakeYear(time.year, mayBeShort ? 1 : 4)) return false;
  // Both separators must be the same, so "2024-5/6" fails.
  const char16_t separator = reader.Take(u'-') ? u'-' : u'/';
  return (separator == u'-' || reader.Take(u'/')) && reader.TakeNumber(time.month, 2) &&
         reader.Take(separator) && reader.TakeNumber(time.day, 2);
}

bool ReadYearLast(FieldReader& reader, CalendarTime& time) {
  const LocaleSettings& locale = CurrentLocale();
  if (locale.datePattern.starts_with(u'y')) return false;
  const bool isDayFirst = locale.datePattern.starts_with(u'd');
  // With "/" between the fields, "3/4/2024" is 3 April under "dd/MM/yyyy" and March 4 under
  // "M/d/yyyy".
  return reader.TakeNumber(isDayFirst ? time.day : time.month, 2) &&
         reader.TakeName(locale.dateSeparator) &&
         reader.TakeNumber(isDayFirst ? time.month : time.day, 2) &&
         reader.TakeName(locale.dateSeparator) && reader.TakeYear(time.year, 1);
}

bool DateOfFields(const CalendarTime& time, DATE& value) {
  DATE date;
  if (!DateOfCalendar(time, date)) return false;
  const CalendarTime check = CalendarOfDate(date);
  // The month has no such day.
  if (check.month != time.month || check.day != time.day) return false;
  value = date;
  return true;
}

}  // namespace

std::u16string TextOfDate(DATE value) {
  const CalendarTime time = CalendarOfDate(value);
  char buffer[64];
  int length = 0;
  if (!time.year) return {};
  // Day 0 of a DATE is 30 December 1899.
  const bool hasDay = time.year != 1899 || time.month != 12 || time.day != 30;
  if (hasDay) {
    length = std::snprintf(buffer, sizeof buffer, "%d/%d/%d", time.year, time.month, time.day);
  }
  // At midnight of day 0 both parts could be left out, so the time is written then, as "0:00:00".
  if (!hasDay || time.hour || time.minute || time.second) {
    length +=
        std::snprintf(buffer + length, sizeof buffer - static_cast<std::size_t>(length),
                      "%s%d:%02d:%02d", hasDay ? " " : "", time.hour, time.minute, time.second);
  }
  return {buffer, buffer + length};
}

bool DateOfText(std::u16string_view text, DATE& value) {
  text = Trim(text);
  for (const auto readDay : {ReadYearLast, ReadYearFirst}) {
    FieldReader reader(text);
    CalendarTime time;
    const bool isRead = readDay(reader, time) &&
                        (reader.AtEnd() || (reader.TakeBlanks() && ReadTime(reader, time)));
    if (isRead && DateOfFields(time, value)) return true;
  }
  FieldReader reader(text);
  // A time alone belongs to day 0, so "6:00" gives 0.25.
  CalendarTime time{1899, 12, 30};
  return ReadTime(reader, time) && DateOfFields(time, value);
}

}  // namespace platform
