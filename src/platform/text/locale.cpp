/*
 * Holds the one set of locale settings and the calendar names that go with it. The settings for a
 * language come from a fixed table, else from ICU if it has a name for the language, else from the
 * table's first row. Calendar names come from ICU even for languages in the table. Each thread
 * keeps its own copy of them and renews it when it next asks after a change of language.
 */
#include "platform/text/locale.h"

#include <unicode/dcfmtsym.h>
#include <unicode/dtfmtsym.h>
#include <unicode/smpdtfmt.h>
#include <unicode/uloc.h>

#include <memory>
#include <optional>

namespace platform {
namespace {

// The first row must stay first, since SettingsFor also gives it to unknown languages.
const LocaleSettings kLocales[] = {
    {0x0409, u".", u",", u"$", u"/", u":", u"M/d/yyyy", u"h:mm:ss tt"},
    {0x0804, u".", u",", u"￥", u"/", u":", u"yyyy/M/d", u"H:mm:ss"},
    {0x0404, u".", u",", u"NT$", u"/", u":", u"yyyy/M/d", u"tt hh:mm:ss"},
    {0x0411, u".", u",", u"¥", u"/", u":", u"yyyy/MM/dd", u"H:mm:ss"},
    {0x0412, u".", u",", u"₩", u"-", u":", u"yyyy/MM/dd", u"tt h:mm:ss"},
    {0x0419, u",", u"\u00A0", u"₽", u".", u":", u"dd/MM/yyyy", u"H:mm:ss"},
    {0x0407, u",", u".", u"€", u".", u":", u"dd/MM/yyyy", u"HH:mm:ss"},
    {0x040C, u",", u"\u00A0", u"€", u"/", u":", u"dd/MM/yyyy", u"HH:mm:ss"},
    {0x0410, u",", u".", u"€", u"/", u":", u"dd/MM/yyyy", u"HH:mm:ss"},
    {0x040A, u",", u".", u"€", u"/", u":", u"dd/MM/yyyy", u"H:mm:ss"},
    {0x0816, u",", u".", u"€", u"/", u":", u"dd/MM/yyyy", u"HH:mm:ss"},
};

std::u16string TextOf(const icu::UnicodeString& text) {
  return {text.getBuffer(), static_cast<std::size_t>(text.length())};
}

struct Pattern {
  std::u16string fields;     // The separators between them are "/" or ":".
  std::u16string separator;  // It really stands between the first two.
};

// Reads a pattern such as "dd.MM.yy" or "h:mm:ss a". Words in it are left out.
Pattern ReadPattern(const icu::DateFormat* format, char16_t mark) {
  // From "dd.MM.yy" and the mark "/" come the fields "dd/MM/yyyy" and the separator ".". From
  // "h:mm:ss a" and ":" come "h:mm:ss tt" and ":". A format of another class leaves the fields
  // empty and the separator equal to the mark.
  Pattern result;
  icu::UnicodeString pattern;
  if (const auto* const simple = dynamic_cast<const icu::SimpleDateFormat*>(format)) {
    simple->toPattern(pattern);
  }
  std::u16string between;
  bool hasNumber = false, isQuoted = false;
  for (std::int32_t i = 0; i < pattern.length(); ++i) {
    const char16_t c = pattern[i];
    if (c == u'\'') isQuoted = !isQuoted;
    // Marks of writing direction can't be seen, and would otherwise end up in the separator.
    if (isQuoted || c == u'\'' || c == u'\u200E' || c == u'\u200F') continue;
    if (c == u'a') {
      // The half of the day isn't a number: it neither gets a mark before it nor sets the
      // separator.
      result.fields += hasNumber ? u" tt" : u"tt ";
    } else if (std::u16string_view(u"dMyHhms").find(c) == std::u16string_view::npos) {
      if (!IsAsciiLetter(c)) between += IsWhiteSpace(c) ? u' ' : c;
    } else if (hasNumber && result.fields.back() == c) {
      // A year has its four letters already, however many the pattern gives it.
      if (c != u'y') result.fields += c;
    } else {
      // Only what stands between the first two numbers counts: "y. M. d." gives ". ", and the last
      // point is dropped.
      if (hasNumber && result.separator.empty()) result.separator = between;
      if (hasNumber) result.fields += mark;
      result.fields.append(c == u'y' ? 4 : 1, c);
      hasNumber = true;
      between.clear();
    }
  }
  if (Trim(result.separator).empty()) result.separator = mark;
  return result;
}

// Asks the library for what its country writes, in the calendar and the digits of the engine.
LocaleSettings LibrarySettings(LANGID language, const std::string& name) {
  UErrorCode status = U_ZERO_ERROR;
  const icu::Locale locale((name + "@calendar=gregorian;numbers=latn").c_str());
  const icu::DecimalFormatSymbols symbols(locale, status);
  using Symbol = icu::DecimalFormatSymbols::ENumberFormatSymbol;
  const auto symbol = [&](Symbol which) { return TextOf(symbols.getConstSymbol(which)); };
  auto thousands = symbol(Symbol::kGroupingSeparatorSymbol);
  if (IsWhiteSpace(thousands.front())) thousands = u"\u00A0";  // More fonts have this blank.

  using icu::DateFormat;
  // The medium time has seconds, which the short one leaves out.
  const std::unique_ptr<DateFormat> date(
      DateFormat::createDateInstance(DateFormat::kShort, locale)),
      time(DateFormat::createTimeInstance(DateFormat::kMedium, locale));
  const auto [dateFields, dateSeparator] = ReadPattern(date.get(), u'/');
  const auto [timeFields, timeSeparator] = ReadPattern(time.get(), u':');
  // The values are matched by position, so their order must be that of the members of
  // LocaleSettings.
  return {language,      symbol(Symbol::kDecimalSeparatorSymbol),
          thousands,     symbol(Symbol::kCurrencySymbol),
          dateSeparator, timeSeparator,
          dateFields,    timeFields};
}

LocaleSettings SettingsFor(LANGID language) {
  for (const LocaleSettings& locale : kLocales) {
    if (locale.language == language) return locale;
  }
  if (const auto name = NameOfLocale(language); !name.empty())
    return LibrarySettings(language, name);
  LocaleSettings settings = kLocales[0];
  // The language asked for is kept, so CurrentLocale reports it even with borrowed settings.
  settings.language = language;
  return settings;
}

LocaleSettings& Settings() {
  static LocaleSettings settings = SettingsFor(0x0804);
  return settings;
}

// Reads as many names as the array holds, so the source must have no fewer.
template <std::size_t count>
void CopyNames(std::array<std::u16string, count>& names, const icu::UnicodeString* source) {
  for (std::u16string& name : names) {
    name = TextOf(*source++);
  }
}

CalendarNames NamesFor(LANGID language) {
  UErrorCode status = U_ZERO_ERROR;  // An unknown language gets the root locale's names.
  const icu::DateFormatSymbols symbols(icu::Locale(NameOfLocale(language).c_str()), status);

  using Symbols = icu::DateFormatSymbols;
  std::int32_t count;
  CalendarNames names;
  CopyNames(names.months, symbols.getMonths(count, Symbols::FORMAT, Symbols::WIDE));
  CopyNames(names.shortMonths, symbols.getMonths(count, Symbols::FORMAT, Symbols::ABBREVIATED));
  // Weekdays are numbered from 1.
  CopyNames(names.weekdays, symbols.getWeekdays(count, Symbols::FORMAT, Symbols::WIDE) + 1);
  // Here too entry 1 is Sunday, which belongs at index 0.
  CopyNames(names.shortWeekdays,
            symbols.getWeekdays(count, Symbols::FORMAT, Symbols::ABBREVIATED) + 1);
  CopyNames(names.dayHalves, symbols.getAmPmStrings(count));
  return names;
}

}  // namespace

std::string NameOfLocale(LANGID language) {
  char name[ULOC_FULLNAME_CAPACITY] = "";
  UErrorCode status = U_ZERO_ERROR;
  uloc_getLocaleForLCID(language, name, sizeof name, &status);
  return name;
}

// Assigns in place: references from CurrentLocale stay valid and show the new settings, but views
// of the old texts may not outlive this call.
void SetLocale(LANGID language) { Settings() = SettingsFor(language); }

const LocaleSettings& CurrentLocale() { return Settings(); }

const CalendarNames& CurrentCalendarNames() {
  thread_local std::optional<LANGID> language;
  thread_local CalendarNames names;
  // An empty optional differs from every language, so the first call in a thread loads the names.
  // The language is noted last, so that a load that throws is tried again. The reference handed
  // out is to this thread's copy, whose names change with a later call.
  if (language != CurrentLocale().language) {
    names = NamesFor(CurrentLocale().language);
    language = CurrentLocale().language;
  }
  return names;
}

}  // namespace platform
