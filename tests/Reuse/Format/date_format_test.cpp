/*
 * Tests how dates and booleans become text under a pattern, and how texts are read back as
 * booleans. Each table row is a full example of pattern, input and result. The date texts also
 * depend on the current locale, which is shared by the process: the Chinese words in the first
 * table hold as long as it is 0x0804.
 */
#include <gtest/gtest.h>

#include <cmath>

#include "Reuse/Format/CBooleanFormat.h"
#include "Reuse/Format/CDateFormat.h"
#include "platform/text/encoding.h"
#include "platform/text/locale.h"

using namespace ZRReuse;

TEST(DateFormat, Patterns) {
  // A DATE counts days, with the time as a fraction: 15:04:09 is 54249 of 86400 seconds, about
  // 0.628.
  constexpr DATE kAfternoon = 45356 + (15 * 3600 + 4 * 60 + 9) / 86400.0;  // Tuesday, 2024-03-05
  constexpr DATE kMidnight = 38353;                                        // Saturday, 2005-01-01
  // In lower case, "mm" is month or minute depending on its neighbours: "dd/mm/yyyy" gives
  // 05/03/2024, "hh:mm d.m." gives 03:04 5.3., and alone it is the minute, 04. A lower-case "mmm"
  // also turns the names in the pattern into English ones.
  const struct {
    const char16_t* pattern;
    DATE date;
    const char16_t* text;
  } cases[] = {
      {u"yyyy-MM-dd HH:mm:ss", kAfternoon, u"2024-03-05 15:04:09"},
      {u"yyyy/M/d H:m:s", kAfternoon, u"2024/3/5 15:4:9"},
      {u"yy y yyy", kMidnight, u"05 5 2005"},
      {u"t hh:mm h", kAfternoon, u"下午 03:04 3"},
      {u"h t", kMidnight, u"12 上午"},
      {u"dddd ddd MMMM MMM", kAfternoon, u"星期二 周二 三月 3月"},
      {u"d mmm mmmm ddd t", kAfternoon, u"5 Mar March Tue PM"},
      {u"", kMidnight, u"2005/1/1 0:00:00"},
      {u"hhh", kMidnight, u"2005/1/1 0:00:00"},
      {u"%d|%t|%g", kAfternoon, u"2024/3/5|15:04:09|2024/3/5 15:04:09"},
      {u"100% yyyy年 %", kAfternoon, u"100% 2024年 %"},
      {u"yyyy//MM", kAfternoon, u"2024/03"},
      {u"dd/mm/yyyy", kAfternoon, u"05/03/2024"},
      {u"yyyy-mm-dd HH:mm", kAfternoon, u"2024-03-05 15:04"},
      {u"hh:mm d.m.", kAfternoon, u"03:04 5.3."},
      {u"mm:ss d", kAfternoon, u"04:09 5"},
      {u"mm", kAfternoon, u"04"},
      {u"yyyy", -1.5, u"1899"},
      {u"yyyy", 1e9, u"Invalid DateTime"},
      {u"yyyy", std::nan(""), u"Invalid DateTime"},
  };
  for (const auto& each : cases)
    EXPECT_EQ(platform::ToUtf8(CDateFormat(each.pattern).Format(each.date)),
              platform::ToUtf8(each.text))
        << platform::ToUtf8(each.pattern);
}

TEST(DateFormat, TheUsualFormIsThatOfTheLocale) {
  platform::SetLocale(0x0409);
  EXPECT_EQ(CDateFormat().Format(45356.75), u"3/5/2024 6:00:00 PM");
  platform::SetLocale(0x0407);
  EXPECT_EQ(CDateFormat(u"%d").Format(45356.75), u"05.03.2024");
  // Puts back the locale that the other tests expect.
  platform::SetLocale(0x0804);
}

// Units count from 0 for the year to 5 for the second. An empty pattern gives 5 because the usual
// form shows seconds.
TEST(DateFormat, FinestUnit) {
  EXPECT_EQ(FinestDateUnitOfFormat(u"yyyy"), 0);
  EXPECT_EQ(FinestDateUnitOfFormat(u"yyyy-MM"), 1);
  EXPECT_EQ(FinestDateUnitOfFormat(u"MM-dd HH:mm"), 4);
  EXPECT_EQ(FinestDateUnitOfFormat(u"mm/yyyy"), 1);
  EXPECT_EQ(FinestDateUnitOfFormat(u"mmm yy"), 1);
  EXPECT_EQ(FinestDateUnitOfFormat(u"hh:mm"), 4);
  EXPECT_EQ(FinestDateUnitOfFormat(u""), 5);
}

TEST(BooleanFormat, TextsForBothValues) {
  // The first colon splits the format, so ":x:y" has an empty text for true and "x:y" for false.
  // Without a colon, false has no text.
  const struct {
    const char16_t *format, *yes, *no;
  } cases[] = {
      {u"", u"是", u"否"}, {u"Y:N", u"Y", u"N"}, {u"OK", u"OK", u""}, {u":x:y", u"", u"x:y"}};
  for (const auto& each : cases) {
    const CBooleanFormat format(each.format);
    EXPECT_EQ(format.GetText(true), each.yes);
    EXPECT_EQ(format.GetText(false), each.no);
  }
}

TEST(BooleanFormat, ItsTextsComeBeforeTheUsualWords) {
  // The format's own texts are compared first and by exact case, then the usual words in any case.
  // Under "no:yes", "no" is therefore true, while "No" misses the own text and is false as a usual
  // word.
  const struct {
    const char16_t *format, *text;
    std::optional<bool> value;
  } cases[] = {{u"paid:open", u"y", true},
               {u"paid:open", u"NO", false},
               {u"paid:open", u"open", false},
               {u"no:yes", u"no", true},
               {u"no:yes", u"No", false},
               {u"J:N", u"J", true},
               {u"paid:open", u"J", {}},
               {u"OK", u"", {}},
               {u"", u"是", true}};
  for (const auto& each : cases) {
    EXPECT_EQ(CBooleanFormat(each.format).ValueOf(each.text), each.value)
        << platform::ToUtf8(each.text);
  }
}
