#include "platform/text/locale.h"

#include <unicode/dtfmtsym.h>
#include <unicode/uloc.h>

#include <optional>

namespace platform {
namespace {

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

LocaleSettings SettingsFor(LANGID language) {
  const auto family = [](LANGID id) { return id & 0x3FF; };
  LocaleSettings settings = kLocales[0];
  for (const LocaleSettings& locale : kLocales) {
    if (locale.language == language) return locale;
    if (family(locale.language) == family(language)) settings = locale;
  }
  settings.language = language;
  return settings;
}

LocaleSettings& Settings() {
  static LocaleSettings settings = SettingsFor(0x0804);
  return settings;
}

template <std::size_t count>
void CopyNames(std::array<std::u16string, count>& names, const icu::UnicodeString* source) {
  for (std::u16string& name : names) {
    name.assign(source->getBuffer(), static_cast<std::size_t>(source->length()));
    ++source;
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

void SetLocale(LANGID language) { Settings() = SettingsFor(language); }

const LocaleSettings& CurrentLocale() { return Settings(); }

const CalendarNames& CurrentCalendarNames() {
  thread_local std::optional<LANGID> language;
  thread_local CalendarNames names;
  if (language != CurrentLocale().language) {
    names = NamesFor(CurrentLocale().language);
    language = CurrentLocale().language;
  }
  return names;
}

}  // namespace platform
