/*
 * Tests turn text into bytes, numbers, dates and widths and back, and compare the results with
 * tables of known values. A test walks its table row by row and prints the row's text, zone or
 * code page on failure, so a new case is usually one more row. Much of the tested code reads one
 * current locale, which SetLocale replaces for the tests that follow as well. Tests that switch it
 * therefore end with 0x0804, and others, such as the one that reads 下午 in a time, count on finding
 * it so.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>

#include "platform/text/accents.h"
#include "platform/text/calendar.h"
#include "platform/text/encoding.h"
#include "platform/text/fixed_width.h"
#include "platform/text/locale.h"
#include "platform/text/stored_text.h"
#include "support/time_zone.h"

namespace platform {
namespace {
using namespace std::literals;

TEST(Accents, AreJoinedWithTheirLetters) {
  // Marks are joined to the letter before them, two of them if need be: e, U+0323 and U+0302
  // become the one letter ệ. Korean and kana parts join in the same way. A mark at the start has
  // no letter, and an emoji has no joined form, so both stay as they are.
  const struct {
    std::u16string_view loose, joined;
  } cases[] = {
      {u"Mu\u0308ller", u"Müller"},
      {u"Vie\u0323\u0302t", u"Việt"},
      {u"\u1112\u1161\u11AB\u304B\u3099", u"한が"},
      {u"\u0308x\u0308\uFA19", u"\u0308ẍ\uFA19"},  // A name keeps its old form of 神.
      {u"😀\u0308", u"😀\u0308"},
  };
  for (const auto& [loose, joined] : cases) {
    // This is true for the emoji row too, where joining changes nothing. It tells that loose marks
    // are there, not that JoinAccents will give a different text.
    EXPECT_TRUE(HasLooseAccents(loose));
    EXPECT_EQ(JoinAccents(loose), joined);
  }
  EXPECT_FALSE(HasLooseAccents(u"Müller 神 한 €"));
}

TEST(Encoding, CodePagesGiveTheKnownBytesAndTextsBack) {
  const struct {
    std::uint32_t codePage;
    std::u16string_view text;
    std::string_view bytes;
  } cases[] = {
      {936, u"中a€", "\xD6\xD0\x61\x80"},
      {936, u"龚䶮ǹ⺁", "\xB9\xA8\xFE\x9F\xA8\xBF\xFE\x50"},  // Unicode took these in late.
      {950, u"中\\", "\xA4\xA4\\"},
      {932, u"日\\", "\x93\xFA\\"},
      {949, u"한", "\xC7\xD1"},
      {1251, u"Ж", "\xC6"},
      {1252, u"é€", "\xE9\x80"},
      {kUtf8, u"a中😀", "a\xE4\xB8\xAD\xF0\x9F\x98\x80"},
  };
  for (const auto& c : cases) {
    EXPECT_EQ(ToBytes(c.text, c.codePage), c.bytes) << c.codePage;
    EXPECT_EQ(FromBytes(c.bytes, c.codePage), c.text) << c.codePage;
  }
  // Code page 0 stands for the current ANSI code page, 936 here, hence the same two bytes as in
  // the first row above.
  EXPECT_EQ(ToBytes(u"中", 0), "\xD6\xD0");

  std::u16string text;  // longer than any buffer, ending in the middle of a character
  // These are 0x4200 = 16896 characters of two bytes each, 33792 bytes in all. A converter that
  // works piece by piece must carry half a character over to its next piece, or the text would not
  // come back whole.
  for (char16_t c = 0x4E00; c < 0x9000; ++c) text += c;
  EXPECT_EQ(FromBytes(ToBytes(text, 936), 936), text);
  // The two bytes left of a three-byte character give one replacement character together, not one
  // each.
  EXPECT_EQ(FromUtf8("a\xE4\xB8"), u"a\uFFFD");
  // Half a surrogate pair has no UTF-8 form, so the bytes of U+FFFD take its place and the letters
  // around it survive.
  EXPECT_EQ(ToUtf8(u"a\xD800z"), "a\xEF\xBF\xBDz");
}

// Files in GB18030 come as Chinese ones of the usual code page. They differ where a rare character
// takes four bytes, whose digits mean others behind a whole character.
TEST(Encoding, GbkIsReadWithTheFourBytesOfGb18030) {
  // The bytes split as C0EE, 9534B235, 31, 80, 9534B235, 8139EE39, A1A4. Byte 31 is thus the digit
  // 1, though it follows a 35 that belongs to a character. The last three bytes begin a four-byte
  // character that never ends. What becomes of them is left open, which is why the results are
  // compared with starts_with.
  const std::string bytes =
      "\xC0\xEE\x95\x34\xB2\x35\x31\x80\x95\x34\xB2\x35\x81\x39\xEE\x39\xA1\xA4\x95\x34\xAF";
  const std::u16string text = u"李𠮷1€𠮷㐀·";
  for (const std::string name : {"GBK", "gb2312"}) {
    const auto read = FromBytesOfEncoding(bytes, name);
    ASSERT_TRUE(read) << name;
    EXPECT_TRUE(read->starts_with(text)) << name << ToUtf8(*read);
  }
  EXPECT_TRUE(FromBytes(bytes, 0).starts_with(text));
  // 35 cannot follow C0 in a two-byte character. Just the C0 is replaced, and the digit 5 must not
  // be swallowed with it.
  EXPECT_EQ(FromBytes("1\xC0\x35", 0), u"1\uFFFD5");  // The end of a character was cut off.
}

TEST(Encoding, TellsWhatACodePageLacks) {
  EXPECT_EQ(ToBytes(u"a中b", 1252), "a?b");
  EXPECT_FALSE(Encodable(u"a中b", 1252));
  EXPECT_EQ(ToBytes(u"a中b", 1252), "a?b");  // the question left the converter as it was
  EXPECT_TRUE(Encodable(u"a中b䶮", 936));
  // Code page 936 reads the four-byte form of this character but does not write it. In the next
  // line its two UTF-16 units become a single question mark.
  EXPECT_FALSE(Encodable(u"𠮷", 936));
  EXPECT_EQ(ToBytes(u"𠮷1", 936), "?1");
  // An unknown code page is refused, and the one in use stays.
  EXPECT_FALSE(SetAnsiCodePage(12345));
  EXPECT_EQ(AnsiCodePage(), 936u);
}

TEST(Locale, OrdersDigitsThenLatinThenChinese) {
  std::vector<std::u16string> texts = {u"中", u"b", u"啊", u"B", u"a", u"10", u"é", u"f"};
  const auto sort = [&](auto before) { std::stable_sort(texts.begin(), texts.end(), before); };
  sort([](const auto& a, const auto& b) { return CompareText(a, b, true) < 0; });
  const std::vector<std::u16string> expected = {u"10", u"a", u"b", u"B", u"é", u"f", u"啊", u"中"};
  EXPECT_EQ(texts, expected);
  // The order is turned round first, since texts still sorted from above would pass with sort keys
  // that are all equal.
  std::reverse(texts.begin(), texts.end());
  // Keys are compared as plain bytes and must give the same order as CompareText, with capitals
  // told apart in both.
  const auto keyOf = [](std::u16string_view text) {
    std::string key;
    AppendSortKey(key, text, true);
    return key;
  };
  sort([&](const auto& a, const auto& b) { return keyOf(a) < keyOf(b); });
  EXPECT_EQ(texts, expected);
  EXPECT_EQ(CompareText(u"Name", u"nAME", false), 0);
  EXPECT_NE(CompareText(u"Name", u"nAME", true), 0);
  // An empty braced view has a null pointer, while u"" has a valid one. They count as equal.
  EXPECT_EQ(CompareText({}, u"", true), 0);
}

TEST(ValueText, NumbersReadToTheirLastCharacter) {
  // LeadingDouble takes the longest number at the front and gives 0 without one, so 1,234.5 ends
  // at the comma with 1. DoubleOfText wants the whole text to be a number and also knows grouping,
  // currency signs and parentheses for negative amounts. Too large a number is cut to the largest
  // double by the first and refused by the second, whereas 1e-999 is 0 for both.
  const struct {
    std::u16string_view text;
    double leading;
    double whole;  // NaN: no value
  } cases[] = {
      {u"12.5", 12.5, 12.5},
      {u" -1e3 ", -1000, -1000},
      {u"+.5", .5, .5},
      {u"1,234.5", 1, 1234.5},
      {u"1 234.5", 1, NAN},
      {u"12ab", 12, NAN},
      {u"12e", 12, NAN},
      {u"0x10", 0, NAN},
      {u"inf", 0, NAN},
      {u"nan", 0, NAN},
      {u"", 0, NAN},
      {u"-", 0, NAN},
      {u".", 0, NAN},
      {u"1e999", 1.7976931348623157e308, NAN},
      {u"1e-999", 0, 0},
      {u"0.1", 0.1, 0.1},
      {u"1,", 1, NAN},
      {u"-￥1,200.5", 0, -1200.5},
      {u"¥ -5", 0, -5},
      {u"(5￥)", 0, -5},
      {u"(-5)", 0, NAN},
      {u"1￥2", 1, NAN},
      {u"￥", 0, NAN},
  };
  for (const auto& c : cases) {
    EXPECT_EQ(LeadingDouble(c.text), c.leading) << ToUtf8(c.text);
    double whole = NAN;
    EXPECT_EQ(DoubleOfText(c.text, whole), !std::isnan(c.whole)) << ToUtf8(c.text);
    // NaN equals nothing, itself included, so rows without a value must skip the comparison.
    EXPECT_TRUE(std::isnan(c.whole) || whole == c.whole) << ToUtf8(c.text);
  }
  EXPECT_EQ(LeadingInteger(u" -12.9"), -12);
  // Integers are cut to the limits of 32 bits, unlike IntegerOfField, which gives no value when 64
  // bits do not suffice.
  EXPECT_EQ(LeadingInteger(u"99999999999999999999999"), 2147483647);
  EXPECT_EQ(LeadingInteger(u"-99999999999"), -2147483647 - 1);
}

// Data write their numbers with a point in every locale, and people as their country does. What
// fits neither has the marks of other countries.
TEST(ValueText, FieldsReadTheNumbersOfDataAndOfTheLocale) {
  constexpr LANGID kEnglish = 0x0409, kGerman = 0x0407, kSwiss = 0x0807, kFrench = 0x040C,
                   kChinese = 0x0804;
  // A lone mark is the hard case. In German 1.234 is 1.234 as data but 1234 as a typed amount, and
  // with a euro sign behind it 1234 throughout. In English 1,5 is 1.5, because one digit is no
  // group of thousands, while 0,500 is 500. Two different marks settle it in either language: the
  // last one is the decimal mark.
  const struct {
    LANGID language;
    std::u16string_view text;
    double field;
    double whole;  // This is the number of a text field, and NaN without one.
    double typed;  // This is what a user of that country means by it as an amount.
  } cases[] = {
      {kEnglish, u"1,234.50", 1234.5, 1234.5, 1234.5},
      {kGerman, u"1,234.50", 1234.5, 1234.5, 1234.5},
      {kGerman, u"-12,345,678.5", -12345678.5, -12345678.5, -12345678.5},
      {kEnglish, u"1,234", 1234, 1234, 1234},
      {kGerman, u"1,234", 1.234, 1.234, 1.234},
      {kEnglish, u"1.234", 1.234, 1.234, 1.234},
      {kGerman, u"1.234", 1.234, 1.234, 1234},
      {kEnglish, u"0,500", 500, 500, 500},
      {kEnglish, u"1,5", 1.5, 1.5, 1.5},
      {kGerman, u"1,5", 1.5, 1.5, 1.5},
      {kEnglish, u"12,50", 12.5, 12.5, 12.5},
      {kChinese, u"12,50", 12.5, 12.5, 12.5},
      {kGerman, u"12.50", 12.5, 12.5, 12.5},
      {kEnglish, u"1.234,50", 1234.5, 1234.5, 1234.5},
      {kGerman, u"1.234,50", 1234.5, 1234.5, 1234.5},
      {kGerman, u"1.234.567", 1234567, 1234567, 1234567},
      {kGerman, u"1,234,567", 1234567, 1234567, 1234567},
      {kEnglish, u"12,34,567.50", 1234567.5, 1234567.5, 1234567.5},
      {kFrench, u"1 234,50", 1234.5, 1234.5, 1234.5},
      {kFrench, u"1 234.50", 1234.5, 1234.5, 1234.5},
      {kSwiss, u"1'234.50", 1234.5, 1234.5, 1234.5},
      {kEnglish, u"1’234’567.50", 1234567.5, 1234567.5, 1234567.5},
      {kEnglish, u"-1 234\u00A0567\u2009890\u202F000,5", -1234567890000.5, -1234567890000.5,
       -1234567890000.5},
      {kGerman, u"1 234.567", 1234.567, 1234.567, 1234.567},
      {kChinese, u"1 234.50-", -1234.5, -1234.5, -1234.5},
      // These are several numbers.
      {kEnglish, u"1 234 56", 1, NAN, NAN},
      {kEnglish, u"2026 123", 2026, NAN, NAN},
      {kEnglish, u"1\t234", 1, NAN, NAN},
      {kEnglish, u"2026-09-12", 2026, NAN, NAN},
      {kFrench, u"12/2026", 12, NAN, NAN},
      {kEnglish, u" +42 ", 42, 42, 42},
      {kEnglish, u"12.00-", -12, -12, -12},
      {kGerman, u"1.234,50-", -1234.5, -1234.5, -1234.5},
      {kGerman, u"12,-", 12, NAN, 12},
      {kGerman, u"12.50 €", 12.5, 12.5, 12.5},
      {kGerman, u"1.234 €", 1234, 1234, 1234},
      {kEnglish, u"1,234.50 €", 1234.5, NAN, 1234.5},
      {kEnglish, u"12 kg", 12, NAN, 12},
      {kEnglish, u"12.50 (19 % VAT)", 12.5, NAN, 12.5},
      {kChinese, u"12.50（19 %）", 12.5, NAN, 12.5},
      {kEnglish, u"1,99 €/100 g", 1.99, NAN, 1.99},
      {kChinese, u"1.2万", 1.2, NAN, NAN},
      {kEnglish, u"n/a", 0, NAN, NAN},
  };
  for (const auto& c : cases) {
    SCOPED_TRACE(ToUtf8(c.text) + " in " + NameOfLocale(c.language));
    SetLocale(c.language);
    EXPECT_EQ(FloatOfField(c.text), c.field);
    // The fraction is cut off towards zero, as the cast does: -1234.5 gives -1234.
    EXPECT_EQ(IntegerOfField(c.text), static_cast<std::int64_t>(c.field));
    double whole = NAN, typed = NAN;
    EXPECT_EQ(DoubleOfStoredText(c.text, whole), !std::isnan(c.whole));
    EXPECT_TRUE(std::isnan(c.whole) || whole == c.whole) << whole;
    EXPECT_EQ(AmountOfField(c.text, NumberMarks::OfLocale, typed), !std::isnan(c.typed));
    EXPECT_TRUE(std::isnan(c.typed) || typed == c.typed) << typed;
  }
  SetLocale(0x0804);
  EXPECT_EQ(IntegerOfField(u"-9223372036854775808"), INT64_MIN);
  // This is 2^53 + 1, which a double cannot hold. Whole numbers must therefore be read without a
  // detour through floating point.
  EXPECT_EQ(IntegerOfField(u"9,007,199,254,740,993"), 9007199254740993);
  EXPECT_EQ(IntegerOfField(u"9223372036854775808"), std::nullopt);
  EXPECT_EQ(IntegerOfField(u"1e19"), std::nullopt);
}

TEST(Locale, HasTheMoneyAndDatesOfItsCountry) {
  // The date patterns are written with slashes throughout, and the country's own separator stands
  // beside them: Hungary has yyyy/MM/dd and a point with a space.
  const struct {
    LANGID language;
    std::u16string_view decimal, thousands, currency, date, dateSeparator, time;
  } cases[] = {
      {0x0809, u".", u",", u"£", u"dd/MM/yyyy", u"/", u"HH:mm:ss"},        // United Kingdom
      {0x500A, u".", u",", u"$", u"MM/dd/yyyy", u"/", u"h:mm:ss tt"},      // Puerto Rico
      {0x0807, u".", u"’", u"CHF", u"dd/MM/yyyy", u".", u"HH:mm:ss"},      // Switzerland
      {0x0C09, u".", u",", u"$", u"d/M/yyyy", u"/", u"h:mm:ss tt"},        // Australia
      {0x0415, u",", u"\u00A0", u"zł", u"d/MM/yyyy", u".", u"HH:mm:ss"},   // Poland
      {0x041E, u".", u",", u"฿", u"d/M/yyyy", u"/", u"HH:mm:ss"},          // Thailand
      {0x0C0C, u",", u"\u00A0", u"$", u"yyyy/MM/dd", u"-", u"HH:mm:ss"},   // Canada, in French
      {0x040E, u",", u"\u00A0", u"Ft", u"yyyy/MM/dd", u". ", u"H:mm:ss"},  // Hungary
      {0x0409, u".", u",", u"$", u"M/d/yyyy", u"/", u"h:mm:ss tt"},
  };
  for (const auto& c : cases) {
    SCOPED_TRACE(NameOfLocale(c.language));
    SetLocale(c.language);
    const auto& locale = CurrentLocale();
    EXPECT_EQ(locale.decimalSeparator, c.decimal);
    EXPECT_EQ(locale.thousandsSeparator, c.thousands);
    EXPECT_EQ(locale.currencySymbol, c.currency);
    EXPECT_EQ(locale.datePattern, c.date);
    EXPECT_EQ(locale.dateSeparator, c.dateSeparator);
    EXPECT_EQ(locale.timePattern, c.time);
  }
  SetLocale(0x0804);
}

TEST(ValueText, ValuesBecomeShortTexts) {
  // The sum is really 0.30000000000000004, so the text has to be rounded to fewer digits than a
  // double can show.
  EXPECT_EQ(TextOfDouble(0.1 + 0.2), u"0.3");
  EXPECT_EQ(TextOfDouble(-1234567), u"-1234567");
  EXPECT_EQ(TextOfDouble(1e20), u"1E+20");
  // Currency counts ten-thousandths: -1050 is -0.1050, written without the last zero. The smallest
  // value below has no positive counterpart in 64 bits, so its sign cannot simply be turned round
  // first.
  EXPECT_EQ(TextOfCurrency({-1050}), u"-0.105");
  EXPECT_EQ(TextOfCurrency({INT64_MIN}), u"-922337203685477.5808");
  EXPECT_EQ(TextOfDate(45285), u"2023/12/25");
  EXPECT_EQ(TextOfDate(45285.4375), u"2023/12/25 10:30:00");
  EXPECT_EQ(TextOfDate(0.4375), u"10:30:00");
  // Day 0 is 1899/12/30. Below zero the whole part counts days back, but the fraction still runs
  // forward: -1.25 is one day earlier, at a quarter of that day, 6:00.
  EXPECT_EQ(TextOfDate(-1.25), u"1899/12/29 6:00:00");

  SetLocale(0x0407);
  EXPECT_EQ(TextOfDouble(1.5), u"1,5");
  double value = 0;
  EXPECT_TRUE(DoubleOfText(u"1.234,5", value));
  EXPECT_EQ(value, 1234.5);
  EXPECT_EQ(CurrentCalendarNames().months[2], u"März");
  SetLocale(0x0804);
  EXPECT_EQ(CurrentCalendarNames().weekdays[0], u"星期日");
}

TEST(ValueText, DatesAreReadYearFirst) {
  const struct {
    std::u16string_view text;
    DATE date;  // -1: none
  } cases[] = {
      {u"2023-12-25", 45285},      {u"2023/12/25 10:30", 45285.4375},
      {u"23-12-25", 45285},        {u"10:30:00", 0.4375},
      {u"10:30 PM", 0.9375},       {u"下午 10:30", 0.9375},
      {u"2023-02-30", -1},         {u"2023-12/25", -1},
      {u"12/25/2023", -1},         {u"2023-12-25 24:00", -1},
      {u"2023-12-25x", -1},        {u"", -1},
      {u"1899-12-29 6:00", -1.25},
  };
  for (const auto& c : cases) {
    // A refused text must leave the date untouched, as the second check below expects the -1 from
    // here.
    DATE date = -1;
    EXPECT_EQ(DateOfText(c.text, date), c.date != -1) << ToUtf8(c.text);
    EXPECT_EQ(date, c.date) << ToUtf8(c.text);
  }
}

// Each row is a moment in UTC and what the clocks show then.
TEST(Calendar, TimesInUtcBecomeLocal) {
  // Shanghai adds eight hours, but 8:05:43 in 1886, which brings 15:54:17 to midnight. The last
  // second of 9999 stays, since its local time would lie in the year 10000. Midnight in UTC stays
  // in New York, where it would fall on the day before, while Berlin adds its hour.
  const struct {
    const char* zone;
    CalendarTime utc, local;
  } cases[] = {
      {"Asia/Shanghai", {2026, 1, 30, 16}, {2026, 1, 31}},
      {"Asia/Shanghai", {1886, 5, 7, 15, 54, 17}, {1886, 5, 8}},
      {"Asia/Shanghai", {9999, 12, 31, 23, 59, 59}, {9999, 12, 31, 23, 59, 59}},
      {"Europe/Berlin", {2026, 1, 30, 23}, {2026, 1, 31}},
      {"Europe/Berlin", {2026, 7, 30, 22}, {2026, 7, 31}},
      {"America/New_York", {2026, 1, 31, 5}, {2026, 1, 31}},
      {"America/New_York", {2026, 1, 31, 0, 0, 1}, {2026, 1, 30, 19, 0, 1}},
      {"America/New_York", {2026, 1, 31}, {2026, 1, 31}},  // This is a mere date.
      {"Europe/Berlin", {2026, 1, 31}, {2026, 1, 31, 1}},
      {"UTC", {2026, 1, 31, 12, 30}, {2026, 1, 31, 12, 30}},
  };
  for (const auto& c : cases) {
    // LocalTimeOfUtc is given no zone, so this object must live until the call is done.
    const TimeZone zone(c.zone);
    DATE utc = 0, local = 0;
    ASSERT_TRUE(DateOfCalendar(c.utc, utc) && DateOfCalendar(c.local, local));
    EXPECT_EQ(LocalTimeOfUtc(utc), local) << c.zone << ' ' << utc;
  }
}

TEST(Calendar, FieldsCarryOverAndComeBack) {
  DATE date = 0;
  // 30 February is 2 March, hour 25 makes it 3 March 1:00, and second -1 goes back to 0:59:59.
  // This is a Friday, 5 counted from Sunday as 0, and day 31 + 28 + 3 = 62 of the year.
  ASSERT_TRUE(DateOfCalendar({2023, 2, 30, 25, 0, -1}, date));
  const CalendarTime time = CalendarOfDate(date);
  EXPECT_EQ((std::array{time.year, time.month, time.day, time.hour, time.minute, time.second}),
            (std::array{2023, 3, 3, 0, 59, 59}));
  EXPECT_EQ(time.weekday, 5);
  EXPECT_EQ(time.dayOfYear, 62);
  EXPECT_FALSE(DateOfCalendar({2147483647, 2147483647, 1}, date));
  EXPECT_EQ(CalendarOfDate(NAN).year, 0);
  // Every second of a day survives the way through a number.
  for (int second = 0; second < 86400; ++second) {
    // Most seconds are no exact fraction of a day, and a day number this large leaves fewer bits
    // for them. Reading one back must round, as cutting off could give the second before.
    ASSERT_TRUE(DateOfCalendar({2999, 1, 1, 0, 0, second}, date));
    const CalendarTime back = CalendarOfDate(date);
    ASSERT_EQ(back.hour * 3600 + back.minute * 60 + back.second, second);
  }
}

TEST(FixedWidth, ATextTakesThePlacesOfItsCharacters) {
  // Chinese gives two places to letters whose width Unicode calls ambiguous. In Müßigbräu these
  // are ü and ß but not ä, hence 9 + 2 = 11. Combining marks and the zero-width space take no
  // place in either language.
  const struct {
    std::u16string_view text;
    std::int32_t german, chinese;
  } cases[] = {{u"Muller", 6, 6},     {u"Müßigbräu", 9, 11},     {u"Αθήνα", 5, 9}, {u"Чехов", 5, 10},
               {u"龙井，茶", 8, 8}, {u"ｱ e\u0301 \u200B", 4, 4}, {u"🍵", 2, 2}};
  for (const auto& [text, german, chinese] : cases) {
    SetLocale(0x0407);
    EXPECT_EQ(PlacesOf(text), german) << ToUtf8(text);
    SetLocale(0x0804);
    EXPECT_EQ(PlacesOf(text), chinese) << ToUtf8(text);
  }
}

}  // namespace
}  // namespace platform
