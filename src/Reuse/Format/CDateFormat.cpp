/*
 * Writes dates as texts by a pattern that is compiled once into a list of fields. Init clears the
 * list and lets Compile fill it, which calls itself for the locale's usual patterns; Append then
 * splits a date into calendar parts and writes field after field. The locale's separators and
 * names are looked up while writing, but its patterns while compiling, so a later change of locale
 * reaches only the former. FinestDateUnitOfFormat reads a pattern by itself and shares only the
 * month rule with the class.
 */
#include "Reuse/Format/CDateFormat.h"

#include <algorithm>

#include "Reuse/Text/AppendInteger.h"
#include "platform/text/locale.h"

namespace ZRReuse {
namespace {

constexpr std::u16string_view kFieldLetters = u"dMyhHmst";

using platform::kEnglishMonths, platform::kEnglishWeekdays;

std::u16string_view MonthName(int month, bool inFull, bool english) {
  if (english) return kEnglishMonths[month - 1].substr(0, inFull ? std::u16string_view::npos : 3);
  const auto& names = platform::CurrentCalendarNames();
  return (inFull ? names.months : names.shortMonths)[month - 1];
}

std::u16string_view WeekdayName(int day, bool inFull, bool english) {
  if (english) return kEnglishWeekdays[day].substr(0, inFull ? std::u16string_view::npos : 3);
  const auto& names = platform::CurrentCalendarNames();
  return (inFull ? names.weekdays : names.shortWeekdays)[day];
}

std::u16string_view DayHalf(int hour, bool english) {
  if (english) return hour < 12 ? u"AM" : u"PM";
  return platform::CurrentCalendarNames().dayHalves[hour < 12 ? 0 : 1];
}

// Tells whether a run of "m" in a pattern is a month. So are "mmm" and "mmmm" everywhere, and "m"
// and "mm" beside a day or year. Minutes follow an hour, or stand before seconds.
bool IsMonth(std::u16string_view pattern, std::size_t begin, std::size_t end) {
  if (end - begin > 2) return true;
  const std::size_t before = pattern.substr(0, begin).find_last_of(kFieldLetters);
  const std::size_t behind = pattern.find_first_of(kFieldLetters, end);
  const char16_t last = before == pattern.npos ? u' ' : pattern[before];
  const char16_t next = behind == pattern.npos ? u' ' : pattern[behind];
  // The nearest field letters decide, and an hour before or seconds behind win over a day or year:
  // in "dd HH:mm" the run follows "H" and means minutes, in "yyyy-mm-dd" it follows "y" and means
  // the month. A run that stands alone means minutes.
  if (last == u'h' || last == u'H' || next == u's') return false;
  return last == u'd' || last == u'y' || next == u'd' || next == u'y';
}

}  // namespace

void CDateFormat::Init(std::u16string_view pattern) {
  fields_.clear();
  englishNames_ = false;
  Compile(pattern);
  // Dropped runs leave no field either, so "hhh" ends up as the usual date and time, just as an
  // empty pattern does.
  if (fields_.empty()) Compile(u"%g");
}

void CDateFormat::Compile(std::u16string_view pattern) {
  for (std::size_t next = 0; next < pattern.size();) {
    const char16_t c = pattern[next];
    const std::size_t end = std::min(pattern.find_first_not_of(c, next), pattern.size());
    const char16_t following = next + 1 < pattern.size() ? pattern[next + 1] : u'\0';
    if (kFieldLetters.find(c) != kFieldLetters.npos) {
      const int length = static_cast<int>(end - next);
      const bool isMonth = c == u'm' && IsMonth(pattern, next, end);
      next = end;
      if (length > 2 && (c == u'h' || c == u'H' || c == u's')) continue;
      // The flag holds for the whole pattern, so "ddd mmm" gives an English weekday too, and "t"
      // an English half of the day.
      if (length > 2 && c == u'm') englishNames_ = true;
      fields_.push_back({isMonth ? u'M' : c, length, {}});
      continue;
    }
    ++next;
    if (c == u'%' && (following == u'd' || following == u't' || following == u'g')) {
      ++next;
      // For "%g" all three conditions hold, which gives the date, a blank and the time.
      if (following != u't') Compile(platform::CurrentLocale().datePattern);
      if (following == u'g') AddLiteral(u' ');
      if (following != u'd') Compile(platform::CurrentLocale().timePattern);
    } else if (c == u'/' && following == u'/') {
      ++next;
      AddLiteral(c);
    } else if (c == u'/' || c == u':') {
      fields_.push_back({c, 1, {}});
    } else {
      AddLiteral(c);
    }
  }
}

void CDateFormat::AddLiteral(char16_t c) {
  if (fields_.empty() || fields_.back().letter != kLiteral) fields_.push_back({kLiteral, 0, {}});
  fields_.back().literal += c;
}

std::u16string CDateFormat::Format(DATE date) const {
  std::u16string text;
  Append(date, text);
  return text;
}

void CDateFormat::Append(DATE date, std::u16string& out) const {
  const auto time = platform::CalendarOfDate(date);
  // Month 0 marks a number that is no date. It must be caught before the fields are written, as
  // MonthName uses month - 1 as an index.
  if (time.month == 0) {
    out += u"Invalid DateTime";
    return;
  }
  for (const Field& field : fields_) AppendField(field, time, out);
}

void CDateFormat::AppendField(const Field& field, const platform::CalendarTime& time,
                              std::u16string& out) const {
  const bool asName = field.length > 2, inFull = field.length > 3;
  const int digits = std::min(field.length, 2);
  switch (field.letter) {
    case kLiteral: out += field.literal; break;
    case u'/': out += platform::CurrentLocale().dateSeparator; break;
    case u':': out += platform::CurrentLocale().timeSeparator; break;
    case u'd':
      if (asName) {
        out += WeekdayName(time.weekday, inFull, englishNames_);
      } else {
        AppendInteger(out, time.day, digits);
      }
      break;
    case u'M':
      if (asName) {
        out += MonthName(time.month, inFull, englishNames_);
      } else {
        AppendInteger(out, time.month, digits);
      }
      break;
    case u'y':
      if (field.length > 2) {
        AppendInteger(out, time.year, inFull ? 4 : 1);
      } else {
        // For 2005, "y" gives 5 and "yy" gives 05.
        AppendInteger(out, time.year % 100, digits);
      }
      break;
    // Adding 11 before the remainder turns hour 0 into 12, leaves 12 as it is and makes 1 of 13.
    case u'h': AppendInteger(out, (time.hour + 11) % 12 + 1, digits); break;
    case u'H': AppendInteger(out, time.hour, digits); break;
    case u'm': AppendInteger(out, time.minute, digits); break;
    case u's': AppendInteger(out, time.second, digits); break;
    case u't': out += DayHalf(time.hour, englishNames_); break;
  }
}

int FinestDateUnitOfFormat(std::u16string_view pattern) {
  // The place of a letter in this text is its answer, so "yyyy-MM" gives the larger of 0 and 1.
  // Seconds and the hour of 12 are not among them and change nothing.
  constexpr std::u16string_view kCoarsestFirst = u"yMdHm";
  int finest = -1;
  for (std::size_t next = 0, end; next < pattern.size(); next = end) {
    end = std::min(pattern.find_first_not_of(pattern[next], next), pattern.size());
    const bool isMonth = pattern[next] == u'm' && IsMonth(pattern, next, end);
    const std::size_t unit = kCoarsestFirst.find(isMonth ? u'M' : pattern[next]);
    if (unit != kCoarsestFirst.npos) finest = std::max(finest, static_cast<int>(unit));
  }
  return finest < 0 ? 5 : finest;
}

}  // namespace ZRReuse
