/*
 * Checks how a parameter converts its value between numbers, texts, booleans and dates, and how it
 * shows, queries, loads and saves it. DataType and Format steer the results, and PrepareFormat has
 * to run after they are set for DisplayText to follow them. The locale is shared by the whole
 * process, so tests that change it end with 0x0804, which later tests run under.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "define/Parameter/CZRParameter.h"
#include "define/Template/CRPropertyDecoderVeltrane.h"
#include "define/Template/CRPropertyEncoderVeltrane.h"
#include "platform/text/encoding.h"
#include "platform/text/locale.h"

namespace ZRDefine {
namespace {
using platform::Text;
using platform::Variant;

TEST(Parameter, ReadsItsValueAsEachType) {
  // Integers are cut towards zero, so -2.9 gives -2. A text is true unless it reads as a no, which
  // makes even "abc" true. The date text gives the day 45322 as a date but 0 as a number.
  const struct {
    Variant value;
    std::int32_t integer;
    double number;
    Text text;
    bool boolean;
    DATE date;
  } cases[] = {
      {2.9, 2, 2.9, u"2.9", true, 2.9},
      {-2.9, -2, -2.9, u"-2.9", true, -2.9},
      {0, 0, 0, u"0", false, 0},
      {u"12.5", 12, 12.5, u"12.5", true, 0},
      {u"abc", 0, 0, u"abc", true, 0},
      {u"no", 0, 0, u"no", false, 0},
      {u"2024年1月31日", 0, 0, u"2024年1月31日", true, 45322},
      {Variant(), 0, 0, Text(), false, 0},
  };
  const auto parameter = CZRParameter::Create();
  for (const auto& each : cases) {
    SCOPED_TRACE(&each - cases);
    parameter->SetValue(each.value);
    EXPECT_EQ(parameter->AsInteger(), each.integer);
    EXPECT_EQ(parameter->AsFloat(), each.number);
    EXPECT_EQ(parameter->AsString(), each.text);
    EXPECT_EQ(parameter->AsBoolean() != 0, each.boolean);
    EXPECT_EQ(parameter->AsDateTime(), each.date);
  }
}

TEST(Parameter, ShowsAndQueriesItsValue) {
  // The query text mostly ignores the format: 0.00001 is shown as 0.00 but queried in full.
  // 9007199254740993 is 2^53+1, which a double cannot hold, so its digits must not pass through
  // one. In a boolean format the first word stands for true; with "no:yes" the value "no"
  // therefore means True.
  const struct {
    ZRParameterDataType type;
    Text format;
    Variant value;
    std::u16string_view shown, sql;
  } cases[] = {
      {zrptString, {}, u"O'Neil", u"O'Neil", u"'O''Neil'"},
      {zrptInteger, u"#,##0", 1234, u"1,234", u"1234"},
      {zrptFloat, u"#,##0.00", 1234.5, u"1,234.50", u"1234.5"},
      {zrptInteger, {}, 1000000, u"1000000", u"1000000"},
      {zrptInteger, {}, 3e9, u"3000000000", u"3000000000"},
      {zrptInteger, u"#,##0", u"9007199254740993", u"9,007,199,254,740,993", u"9007199254740993"},
      {zrptDateTime, u"yyyy年M月d日", 45322.0, u"2024年1月31日", u"'2024-01-31 00:00:00'"},
      {zrptFloat, u"0.00", 0.00001, u"0.00", u"0.00001"},
      {zrptBoolean, u"是:否", true, u"是", u"True"},
      {zrptDateTime, u"yyyy/M", 45322.5, u"2024/1", u"'2024/1'"},
      {zrptDateTime, {}, 45322.5, u"2024/1/31 12:00:00", u"'2024-01-31 12:00:00'"},
      {zrptFloat, {}, Variant(), u"", u"NULL"},
      {zrptBoolean, u"paid:open", u"Y", u"paid", u"True"},
      {zrptBoolean, u"no:yes", u"no", u"no", u"True"},
      {zrptString, {}, u"007", u"007", u"'007'"},
      {zrptString, {}, 0.5, u"0.5", u"'0.5'"},
      {zrptString, {}, Variant::Date(45322), u"2024/1/31", u"'2024-01-31 00:00:00'"},
  };
  for (const auto& each : cases) {
    SCOPED_TRACE(&each - cases);
    const auto parameter = CZRParameter::Create();
    parameter->DataType = each.type;
    parameter->Format = u"00.0:d";  // of an earlier run
    // Prepares a foreign format first, so the second PrepareFormat must replace whatever the first
    // one left behind.
    parameter->PrepareFormat();
    parameter->Format = each.format;
    parameter->Value = each.value;
    parameter->PrepareFormat();
    EXPECT_EQ(parameter->DisplayText(), each.shown);
    EXPECT_EQ(parameter->GetSQLText({}), each.sql);
  }
}

TEST(Parameter, TextsKeepWithinTheirQuotes) {
  const auto parameter = CZRParameter::Create();
  parameter->Value = u"a\\' OR 1=1 --";
  // Where the dialect escapes with backslashes, these are doubled as well as the quote. With quote
  // given, the surrounding quotes are left to the caller and only inner ones are doubled; isRaw
  // returns the value unchanged.
  EXPECT_EQ(parameter->GetSQLText({.dialect = {.backslashEscapes = true}}), u"'a\\\\'' OR 1=1 --'");
  EXPECT_EQ(parameter->GetSQLText({.quote = u'\''}), u"a\\'' OR 1=1 --");
  EXPECT_EQ(parameter->GetSQLText({.isRaw = true}), u"a\\' OR 1=1 --");
}

TEST(Parameter, TemplateValuesFitTheirType) {
  // Loading rounds halves to the even number, 12.5 to 12 and 13.5 to 14, unlike AsInteger, which
  // cuts. A value that does not fit its type is loaded as empty.
  const struct {
    std::u16string type, value;
    Variant loaded;
  } cases[] = {
      {u"Integer", u"12.5", 12},
      {u"Integer", u"13.5", 14},
      {u"Integer", u"abc", Variant()},
      {u"Integer", u"9007199254740993", std::int64_t{9007199254740993}},
      {u"Boolean", u"False", false},
      {u"Boolean", u"Y", true},
      {u"DateTime", u"2024.1.31", Variant::Date(45322)},
      {u"DateTime", u"soon", Variant()},
      {u"String", u"12", u"12"},
  };
  for (const auto& each : cases) {
    SCOPED_TRACE(&each - cases);
    const auto parameter = CZRParameter::Create();
    const auto text = u"DataType=" + each.type + u"\nValue='" + each.value + u"'\nEnd";
    CRPropertyDecoderVeltrane reader(text);
    ASSERT_TRUE(parameter->LoadProperties(reader));
    // Compares the stored type too, since the number 12 and the text "12" look alike as strings.
    EXPECT_EQ(parameter->Value.vt, each.loaded.vt);
    const auto expected = CZRParameter::Create();
    expected->Value = each.loaded;
    EXPECT_EQ(parameter->AsString(), expected->AsString());
  }
}

TEST(Parameter, ReadsWhatItWritesInEveryLocale) {
  const auto loaded = [](std::u16string_view text) {
    const auto parameter = CZRParameter::Create();
    CRPropertyDecoderVeltrane reader(text);
    EXPECT_TRUE(parameter->LoadProperties(reader));
    return parameter;
  };
  for (const platform::LANGID language :
       {0x0409, 0x0404, 0x0411, 0x0412, 0x0419, 0x040C, 0x0407, 0x0804}) {
    SCOPED_TRACE(language);
    platform::SetLocale(language);
    const auto date = CZRParameter::Create();
    date->DataType = zrptDateTime;
    date->PrepareFormat();
    // Day and month are both below 13, so a mixed-up order would yield another valid date. The
    // times are midnight, 18:00, noon and 00:45, where twelve-hour clocks are easily misread, and
    // their fractions are exact in binary.
    for (const DATE value : {45052.0, 45052.75, 45052.5, 45052.03125}) {  // 6 May 2023
      date->SetAsDateTime(value);
      date->SetAsString(date->DisplayText());
      EXPECT_EQ(date->AsDateTime(), value);
    }

    // Templates use the decimal point whatever the locale. Under 0x0407, which writes a decimal
    // comma, 12,5 is accepted as well.
    const auto number = loaded(u"DataType=Float\nValue='12.5'\nEnd");
    EXPECT_EQ(number->AsFloat(), 12.5);
    CRPropertyEncoderVeltrane writer;
    number->SaveProperties(writer);
    EXPECT_NE(writer.GetText().find(u"12.5"), std::u16string::npos);
    if (language == 0x0407) {
      EXPECT_EQ(loaded(u"DataType=Float\nValue='12,5'\nEnd")->AsFloat(), 12.5);
    }
  }
}

// Scripts calculate with the number, and everybody else sees the date.
TEST(Parameter, RemembersThatItsNumberIsADate) {
  for (const auto type : {zrptString, zrptDateTime}) {
    const auto parameter = CZRParameter::Create();
    parameter->DataType = type;
    parameter->SetAsDateTime(45322);
    // Value is a plain double, so the fact that it is a date is kept apart from it. The text, the
    // query, the saved template and the copy made by Assign must all respect it.
    EXPECT_EQ(parameter->Value.vt, VT_R8);
    EXPECT_EQ(parameter->AsString(), u"2024/1/31");
    EXPECT_EQ(parameter->GetSQLText({.dialect = {.datesAreTexts = true}}), u"'2024-01-31'");
    EXPECT_FALSE(parameter->QueryText());
    CRPropertyEncoderVeltrane writer;
    parameter->SaveProperties(writer);
    EXPECT_NE(writer.GetText().find(u"2024/1/31"), std::u16string::npos);
    const auto copy = CZRParameter::Create();
    copy->Assign(parameter.get());
    EXPECT_EQ(copy->AsString(), u"2024/1/31");
    // A new plain number ends the date meaning for a string parameter, which shows 45352. The date
    // type shows 2024/3/1, 30 days after 31 January in a leap year.
    parameter->SetValue(Variant(parameter->Value.r8 + 30));
    EXPECT_EQ(parameter->AsString(), type == zrptString ? u"45352" : u"2024/3/1");
  }
  platform::SetLocale(0x0407);
  const auto rate = CZRParameter::Create();
  rate->SetAsFloat(0.5);
  EXPECT_EQ(rate->AsString(), u"0,5");
  // QueryText keeps the decimal point while AsString follows the locale. For the date above it
  // gave no text.
  EXPECT_EQ(rate->QueryText(), u"0.5");
  platform::SetLocale(0x0804);
}

// A query may fill it with any text.
TEST(Parameter, CalculatesWithWhatItsTextMeans) {
  // The same text counts differently by type: "yes" is 1 for a boolean and 0 for a string.
  const struct {
    ZRParameterDataType type;
    std::u16string_view text;
    double number;
  } cases[] = {{zrptDateTime, u"2024-01-31", 45322},
               {zrptDateTime, u"45322", 45322},
               {zrptBoolean, u"yes", 1},
               {zrptBoolean, u"N", 0},
               {zrptFloat, u"12,50", 12.5},
               {zrptString, u"yes", 0}};
  for (const auto& each : cases) {
    const auto parameter = CZRParameter::Create();
    parameter->DataType = each.type;
    parameter->SetValue(Variant(each.text));
    EXPECT_EQ(parameter->AsFloat(), each.number) << platform::ToUtf8(each.text);
  }
}

TEST(Parameter, DatesTakeOnlyDates) {
  const auto parameter = CZRParameter::Create();
  parameter->DataType = zrptDateTime;
  parameter->SetAsString(u"2024/1/31");
  EXPECT_EQ(parameter->AsDateTime(), 45322);
  parameter->SetAsString(u"abc");
  // A text that is no date clears the parameter; the earlier date is not kept.
  EXPECT_TRUE(parameter->IsNull());
}

}  // namespace
}  // namespace ZRDefine
