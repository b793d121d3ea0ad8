/*
 * Reads dates in the loose forms people write and formats dates for the user's locale. For
 * reading, Pieces splits the text into numbers, a month's name, a time and a half of the day, then
 * brings the numbers into the order of year, month and day; DateOfScriptText joins them into one
 * regular text for DateOfText. Formatting goes through ICU with the patterns of the current locale
 * settings.
 */
#include "platform/script/dates.h"

#include <unicode/smpdtfmt.h>

#include <algorithm>
#include <memory>
#include <span>
#include <vector>

#include "platform/text/calendar.h"
#include "platform/text/locale.h"

namespace platform {

namespace {

// Gives the number, from 1, of the name that begins with the word, or 0.
int NumberOfName(std::u16string_view word, std::span<const std::u16string_view> names) {
  // Shorter words count as no name, for "Ma" would fit both March and May. "Mar" gives 3.
  for (std::size_t i = 0; word.size() >= 3 && i < names.size(); ++i) {
    if (StartsWithName(names[i], word)) return static_cast<int>(i + 1);
  }
  return 0;
}

// The pieces of a date's text, which may stand in nearly any order.
struct Pieces {
  // These are views, so the text they come from must outlive the pieces.
  std::vector<std::u16string_view> dayNumbers;
  int month = 0;        // The month is here only when the text names it.
  std::u16string time;  // The time has the form that DateOfText reads.
  std::u16string_view dayHalf;

  bool Read(std::u16string_view rest) {
    const auto take = [&rest](auto test) {
      const auto piece = rest.substr(0, std::ranges::find_if_not(rest, test) - rest.begin());
      rest.remove_prefix(piece.size());
      return piece;
    };
    while (!rest.empty()) {
      if (IsDigit(rest[0])) {
        // Colons belong to the piece, so 10:30 is one time and not two numbers. A second time
        // makes the text invalid.
        const auto number = take([](char16_t c) { return IsDigit(c) || c == u':'; });
        const bool isTime = number.find(u':') != number.npos;
        if (isTime && !time.empty()) return false;
        isTime ? void(time = number) : dayNumbers.push_back(number);
      } else if (IsAsciiLetter(rest[0])) {
        if (!ReadWord(take(IsAsciiLetter))) return false;
      } else if (rest.starts_with(u"上午") || rest.starts_with(u"下午")) {
        dayHalf = rest[0] == u'上' ? u"AM" : u"PM";
        rest.remove_prefix(2);
      } else if (take([](char16_t c) {
                   return std::u16string_view(u" /-.,年月日").find(c) != std::u16string_view::npos;
                 }).empty()) {
        return false;
      }
    }
    return true;
  }

  bool ReadWord(std::u16string_view word) {
    if (SameName(word, u"AM") || SameName(word, u"PM")) {
      dayHalf = word;
      return true;
    }
    // Weekdays are skipped without a check against the date. The T is the one between date and
    // time in 2020-03-04T10:30.
    if (NumberOfName(word, kEnglishWeekdays) || word == u"T") return true;
    return !month && (month = NumberOfName(word, kEnglishMonths));
  }

  // Puts the day's numbers into the order of year, month and day.
  bool OrderDay(bool isDayFirst, std::u16string& monthNumber) {
    // A named month needs exactly two numbers beside it. "5 March 2020" becomes 3, 5, 2020, and
    // "2020 March 5" becomes 2020, 3, 5, which is in order already. The caller owns the month's
    // text because the list holds just a view of it.
    if (month) {
      monthNumber = TextOfDouble(month);
      if (dayNumbers.size() != 2) return false;
      dayNumbers.insert(dayNumbers.begin() + (dayNumbers[0].size() > 2), monthNumber);
      isDayFirst = false;
    }
    // No numbers at all is fine, for the text may be a time alone.
    if (dayNumbers.size() != 3) return dayNumbers.empty();
    if (dayNumbers[0].size() > 2) return true;
    // The index picks the number that would be the month. In 25/12/2020 with the month first that
    // is 25, so the order flips; the swap gives 12, 25, 2020 and the rotation 2020, 12, 25.
    if (LeadingInteger(dayNumbers[isDayFirst]) > 12) isDayFirst = !isDayFirst;
    if (isDayFirst) std::swap(dayNumbers[0], dayNumbers[1]);
    std::rotate(dayNumbers.begin(), dayNumbers.begin() + 2, dayNumbers.end());
    return true;
  }
};

icu::UnicodeString IcuPatternOf(std::u16string_view pattern) {
  icu::UnicodeString result(pattern.data(), static_cast<std::int32_t>(pattern.size()));
  // ICU writes the AM or PM mark as a, and the slash stands for the locale's separator: with a
  // dot, M/d/yyyy becomes M.d.yyyy.
  return result.findAndReplace(u"tt", u"a")
      .findAndReplace(u"/", CurrentLocale().dateSeparator.c_str());
}

}  // namespace

bool DateOfScriptText(std::u16string_view text, DayOrder order, DATE& date) {
  const bool isDayFirst =
      order == DayOrder::OfLocale && CurrentLocale().datePattern.starts_with(u'd');
  Pieces pieces;
  // The pieces come to hold views of the first two strings, so these must live until the text is
  // joined.
  std::u16string year, monthNumber, ordered;
  if (!pieces.Read(Trim(text)) || !pieces.OrderDay(isDayFirst, monthNumber)) return false;
  // With only two digits the year could be read as a day or month.
  if (!pieces.dayNumbers.empty() && pieces.dayNumbers[0].size() <= 2) {
    year = TextOfDouble(FullYear(LeadingInteger(pieces.dayNumbers[0])));
    pieces.dayNumbers[0] = year;
  }
  for (const std::u16string_view number : pieces.dayNumbers) ordered.append(number) += u'/';
  // The last slash turns into the gap before the time: 2020/3/5/ becomes "2020/3/5 ". The half of
  // the day follows the time, even if it stood before it.
  if (!ordered.empty()) ordered.back() = u' ';
  return DateOfText(ordered.append(pieces.time).append(pieces.dayHalf), date);
}

std::u16string LocalTextOfDate(DATE date, DateStyle style) {
  const LocaleSettings& settings = CurrentLocale();
  const icu::Locale locale(NameOfLocale(settings.language).c_str());
  UErrorCode status = U_ZERO_ERROR;
  std::unique_ptr<icu::DateFormat> format;
  if (style == DateStyle::LongDate) {
    format.reset(icu::DateFormat::createDateInstance(icu::DateFormat::kLong, locale));
  } else {
    const auto& pattern =
        style == DateStyle::ShortDate ? settings.datePattern : settings.timePattern;
    format = std::make_unique<icu::SimpleDateFormat>(IcuPatternOf(pattern), locale, status);
  }
  // When ICU can't provide a format, the date still gets a text.
  if (!format || U_FAILURE(status)) return TextOfDate(date);

  const CalendarTime time = CalendarOfDate(date);
  const std::unique_ptr<icu::Calendar> calendar(format->getCalendar()->clone());
  calendar->setTimeZone(*icu::TimeZone::getGMT());  // GMT skips no hour.
  // ICU counts months from 0, so March is 2.
  calendar->set(time.year, time.month - 1, time.day, time.hour, time.minute, time.second);
  icu::UnicodeString text;
  icu::FieldPosition unused;
  format->format(*calendar, text, unused);
  return {text.getBuffer(), static_cast<std::size_t>(text.length())};
}

}  // namespace platform
