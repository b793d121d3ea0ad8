/*
 * Tests the number patterns: digit places, rounding, sections by sign, currency, scientific form,
 * amounts in Chinese words and the translation into spreadsheet formats. Most cases go through
 * Check, which builds a fresh formatter for each row and compares the text. Rounding comes before
 * the choice of section, so a change to it also moves values between sections. Colours leave the
 * formatter as a tag at the front of the text, which ParseColorTag takes off again.
 */
#include <gtest/gtest.h>

#include <cmath>
#include <limits>

#include "Reuse/Format/CValueFormatter.h"
#include "Reuse/Format/ColorTag.h"
#include "platform/text/encoding.h"

using ZRReuse::CValueFormatter;

namespace {

struct Case {
  const char16_t* format;
  double value;
  const char16_t* text;
};

// Compares in UTF-8, since a char16_t pointer sent to the failure message would not print its
// text.
void Check(std::initializer_list<Case> cases) {
  for (const Case& each : cases)
    EXPECT_EQ(platform::ToUtf8(CValueFormatter(each.format).Format(each.value)),
              platform::ToUtf8(each.text))
        << platform::ToUtf8(each.format) << " with " << each.value;
}

// A "0" forces a digit and a "#" allows one: "0.0#" prints 0 as 0.0. An empty format cuts the
// noise of binary fractions, so 231194408.39000002 loses its tail and a third stops after nine
// places.
TEST(NumberFormat, DigitsAndPlaces) {
  Check({{u"", 1.5, u"1.5"},
         {u"", 2, u"2"},
         {u"", 1.0 / 3, u"0.333333333"},
         {u"", 1234567890.1, u"1234567890.1"},
         {u"", 231194408.39000002, u"231194408.39"},
         {u"", 1234567890123456, u"1234567890123456"},
         {u"#,##0.00", -1234.5, u"-1,234.50"},
         {u"#,##0元", 1234567, u"1,234,567元"},
         {u"0.0#", 0, u"0.0"},
         {u"0.0#", 12.345, u"12.35"},
         {u"0.000", 0.0101, u"0.010"},
         {u"000", 7, u"007"},
         {u"0,000", 12, u"0,012"},
         {u"#.##", 0.001, u"0"},
         {u"#.##", 12.3, u"12.3"},
         {u"#,###", 0, u""}});
}

// 1.005 is stored slightly below the tie, yet has to give 1.01; likewise 0.285 times 100 falls
// just short of 28.5 and has to give 29%. The allowance for this must stay small enough to keep
// real digits, as the row with seven places checks.
TEST(NumberFormat, TiesRoundAwayFromZeroWhateverTheSize) {
  Check({{u"0.00", 1.005, u"1.01"},
         {u"0.00", -1.005, u"-1.01"},
         {u"0.00", 12345678.125, u"12345678.13"},
         {u"0.00", 123456789.135, u"123456789.14"},
         {u"0.00", 9.999, u"10.00"},
         {u"0", 0.5, u"1"},
         {u"0", 0.49, u"0"},
         {u"0%", 0.285, u"29%"},
         {u"0.00", 3 * 1.1 - 0.295, u"3.01"},  // computed a little below the tie
         {u"0.00", 8390.97 * 2152.5, u"18061562.93"},
         {u"0.0000000", 18061562.1234567, u"18061562.1234567"},
         {u"0.00", -0.001, u"0.00"},
         {u"$$", 12345678.125, u"壹仟贰佰叁拾肆万伍仟陆佰柒拾捌元壹角叁分"}});
}

// Sections stand for positive, negative and zero, and the rounded value decides. With two places
// -0.004 becomes zero and takes the third section, while -0.006 becomes -0.01 and takes the
// second. Percent is applied before that: 0.004 is 0.4%, rounds to 0% and prints the zero text.
// Without a third section, a value rounded to zero takes the first.
TEST(NumberFormat, SectionsByTheSignOfTheValue) {
  Check({{u"0.00;(0.00)", -2, u"(2.00)"},
         {u"0.00;rgb(255,0,0)0.00", -2, u"[_color#=rgb(255,0,0)]2.00"},
         {u"0.00;rgb(255,0,0)-0.00", -2, u"[_color#=rgb(255,0,0)]-2.00"},
         {u"0.00;-0.00;0.0", 0.004, u"0.0"},
         {u"0.00;-0.00;0.0", -0.004, u"0.0"},
         {u"0.00;-0.00;0.0", -0.006, u"-0.01"},
         {u"0.00;-0.00;0.0", 0.005, u"0.01"},
         {u"0.00;rgb(255,0,0)-0.00", -1e-14, u"0.00"},
         {u"0.00;0.00 CR", -1e-14, u"0.00"},
         {u"0%;;无", 0.004, u"无"},
         {u"0%;;无", 0.006, u"1%"}});
}

// A sign or bracket in the pattern marks where the sign goes, before or after the currency mark. A
// trailing minus shows for -3 but not for 3. With no place given, the minus stands right before
// the digits, even behind other text.
TEST(NumberFormat, SignsAndCurrency) {
  Check({{u"+0.0", 3, u"+3.0"},
         {u"+0.0", 0, u"+0.0"},
         {u"+0.0", -0.01, u"0.0"},
         {u"0.00-", -3, u"3.00-"},
         {u"0.00-", 3, u"3.00"},
         {u"0.00+", 3, u"3.00+"},
         {u"$#,##0.00", 1234, u"￥1,234.00"},
         {u"-$0.0", -3, u"-￥3.0"},
         {u"$-0.0", -3, u"￥-3.0"},
         {u"($0.0)", -3, u"(￥3.0)"},
         {u"$(0.0)", -3, u"￥(3.0)"},
         {u"$ 0.0", 3, u"￥ 3.0"},
         {u"0.0 $", 3, u"3.0 ￥"},
         {u"共0.0件", -3, u"共-3.0件"},
         {u"无", 5, u"无5"}});
}

// Brackets count as a sign only when they enclose the whole section: "(0.0 W/(m²K))" loses its
// outer pair for the sign, while "0.0 (net)" keeps its own and gets a minus. The dots of "Fr." and
// "kr." are not decimal points.
TEST(NumberFormat, OtherCharactersStayWhereTheyStand) {
  Check({{u"€0.00;-€0.00", -0.26, u"-€0.26"},
         {u"0.00 €;(0.00 €)", -5, u"(5.00 €)"},
         {u"0.00 W/(m²K)", 0.24, u"0.24 W/(m²K)"},
         {u"0.0 W/(m²K);(0.0 W/(m²K))", -2, u"(2.0 W/(m²K))"},
         {u"0.0 (net)", -5, u"-5.0 (net)"},
         {u"#,##0.00 €", -5.25, u"-5.25 €"},
         {u"€ 0.00", 5.25, u"€ 5.25"},
         {u"€ 0.00;- € 0.00", -5.25, u"- € 5.25"},
         {u"0;-US$0", -5, u"-US￥5"},
         {u"0.00 €-", -5, u"5.00 €-"},
         {u"0.0 %", 0.285, u"28.5 %"},
         {u"0%;(0.0 %)", -0.285, u"(28.5 %)"},
         {u"Fr. 0.00", 5, u"Fr. 5.00"},
         {u"#,##0.00 kr.", -1234.5, u"-1,234.50 kr."},
         {u"-$ 0.0", -3, u"-￥ 3.0"}});
}

// Digits in a unit stay text, so "0.0 l/100 km" prints 7.5 l/100 km. Places split by a space, an
// apostrophe or a dash still form one number, and the mark between them is not printed: "000-00"
// gives 12345.
TEST(NumberFormat, UnitsMayHaveDigits) {
  Check({{u"0.0 l/100 km", 7.5, u"7.5 l/100 km"},
         {u"0.0 l/100 km;-0.0 l/100 km", -7.5, u"-7.5 l/100 km"},
         {u"0.00 €/100 g", 1.5, u"1.50 €/100 g"},
         {u"0.00 $/100 g", 1.5, u"1.50 ￥/100 g"},
         {u"0元/10件", 5, u"5元/10件"},
         {u"# ##0.00", 1234.5, u"1234.50"},
         {u"#’##0.00", 1234.5, u"1234.50"},
         {u"000-00", 12345, u"12345"}});
}

// An underscore hides itself and the character after it, as in "_)". Before a digit place or at
// the very end it is ordinary text.
TEST(NumberFormat, PaddingOfSpreadsheetsPrintsNothing) {
  Check({{u"#,##0.00_);(#,##0.00)", 1234.5, u"1,234.50"},
         {u"#,##0.00_);(#,##0.00)", -1234.5, u"(1,234.50)"},
         {u"0_ ;-0 ", 5, u"5"},
         {u"SKU_0000", 5, u"SKU_0005"},
         {u"0_", 5, u"5_"}});
}

// A zero section without digit places is printed as it stands, with no 0 added and with its
// percent sign and brackets as plain characters.
TEST(NumberFormat, ZeroMayBeAPlainText) {
  Check({{u"0.0;-0.0;-", 0, u"-"},
         {u"0.0;-0.0;n.a. (%)", 0, u"n.a. (%)"},
         {u"$0;-$0;$ -", 0, u"￥ -"},
         {u"0;;rgb(1,2,3)egal", 0, u"[_color#=rgb(1,2,3)]egal"},
         {u"0;;-", 1, u"1"}});
}

// Rounding can carry into the exponent: -9999 is -9.999e+3, which rounds to -10.00 and so prints
// as -1.00e+4. The last row must not multiply by 100 in a double, as 1e310 would overflow to
// infinity.
TEST(NumberFormat, ScientificForm) {
  Check({{u"e0.00", 12345, u"1.23e+4"},
         {u"e0.00", 0.00012, u"1.20e-4"},
         {u"e0.00", -9999, u"-1.00e+4"},
         {u"e0.00", 0, u"0.00e+0"},
         {u"0.0", 1e70, u"1.0e+70"},
         {u"0", std::numeric_limits<double>::infinity(), u"∞"},
         {u"e0", -std::numeric_limits<double>::infinity(), u"-∞"},
         {u"$$", std::nan(""), u"NaN"},
         {u"0%", 1e308, u"1e+310%"}});
}

// The closing 整 appears when there are no hundredths. A run of zeros inside the amount is read as
// a single 零, as in 1001. The words reach twelve whole digits; the thirteen of the last row come
// back as figures.
TEST(NumberFormat, MoneyInWords) {
  Check({{u"$$", 0, u"零元整"},
         {u"$$", 0.004, u"零元整"},
         {u"$$", 0.05, u"伍分"},
         {u"$$", 0.5, u"伍角整"},
         {u"$$", 1.5, u"壹元伍角整"},
         {u"$$", -3, u"负叁元整"},
         {u"$$", 10.05, u"壹拾元零伍分"},
         {u"$$", 1001, u"壹仟零壹元整"},
         {u"$$", 100000, u"壹拾万元整"},
         {u"$$", 110000, u"壹拾壹万元整"},
         {u"$$", 100000000, u"壹亿元整"},
         {u"$$", 100010000, u"壹亿零壹万元整"},
         {u"$$", 1010000000, u"壹拾亿零壹仟万元整"},
         {u"$$", 999999999999.99, u"玖仟玖佰玖拾玖亿玖仟玖佰玖拾玖万玖仟玖佰玖拾玖元玖角玖分"},
         {u"$$", 1234567890123.45, u"1234567890123.45"}});
}

// "$$" with digit places reads the number in words with 点 for the point. "$$$" spells digit by
// digit and drops the point, so 1234 with two places gives six characters.
TEST(NumberFormat, NumbersAndDigitsInUpperCase) {
  Check({{u"$$0.0#", 1203.50, u"壹仟贰佰零叁点伍"},
         {u"$$0.00", -0.5, u"负零点伍零"},
         {u"$$第0名", 12, u"第壹拾贰名"},
         {u"$$第0名", 2e12, u"第2000000000000名"},
         {u"$$$", 12.5, u"壹贰伍"},
         {u"$$$rgb(1,2,3)0.00", 1234, u"壹贰叁肆零零"}});
}

// The fraction is cut, not rounded, so 2.9 finds entry 2. The later of two equal keys wins, blanks
// in a text are kept, and the entry without "=" is passed over. 4294967296 is 2^32, which would
// wrongly match 0 if cut to 32 bits.
TEST(NumberFormat, TextsForWholeNumbers) {
  Check({{u"{1=男,2=女}", 2.9, u"女"},
         {u"{1=男,2=女}", 3, u"3"},
         {u"{1=a,1= b ,x,-7=c}", 1, u" b "},
         {u"{1=a,1= b ,x,-7=c}", -7, u"c"},
         {u"{0=a}", 4294967296.0, u"4294967296"}});
}

// An empty result means that the format has no spreadsheet counterpart, as for "e0.00" and "$$".
// Where a negative section is written, a zero section follows. Plain text goes into quotes, so a
// quote in the text itself becomes ″. "0.00 CR" gains a minus in its spreadsheet form.
TEST(NumberFormat, SpreadsheetFormats) {
  const struct {
    const char16_t *format, *spreadsheet;
  } cases[] = {{u"", u""},
               {u"#,##0.00;(#,##0.00)", u"#,##0.00;(#,##0.00);#,##0.00"},
               {u"#,##0.00_);(#,##0.00)", u"#,##0.00;(#,##0.00);#,##0.00"},
               {u"(#,##0)", u"#,##0;(#,##0);#,##0"},
               {u"0.0%", u"0.0%"},
               {u"0000000.0#", u"0000000.0#"},
               {u"$#,##0.00", u"\"￥\"#,##0.00;\"￥\"-#,##0.00;\"￥\"#,##0.00"},
               {u"0;;无", u"0;-0;\"无\""},
               {u"+0.00;-0.00", u"+0.00;-0.00;+0.00"},
               {u"0.00;0.00 CR", u"0.00;-0.00 \"CR\";0.00"},
               {u"0.00;rgb(255,0,0)CR 0.00", u"0.00;\"CR\" -0.00;0.00"},
               {u"0;0\"", u"0;-0\"″\";0"},
               {u"0.0 %;(0.0 %)", u"0.0 %;(0.0 %);0.0 %"},
               {u"#,###.##", u"#,##0.##"},
               {u"e0.00", u""},
               {u"$$", u""}};
  for (const auto& each : cases)
    EXPECT_EQ(platform::ToUtf8(CValueFormatter(each.format).ToExcelFormat()),
              platform::ToUtf8(each.spreadsheet))
        << platform::ToUtf8(each.format);
}

TEST(ColorTag, IsTakenOffOnlyWhenWhole) {
  OLE_COLOR color = 1;
  std::u16string_view text = u"[_color#=rgb(255,16,1)]Total";
  EXPECT_TRUE(ZRReuse::ParseColorTag(text, color));
  EXPECT_EQ(text, u"Total");
  // Red is the lowest byte: 255, 16, 1 gives 0x0110FF.
  EXPECT_EQ(color, 0x0110FFu);
  for (const std::u16string_view other :
       {u"[_COLOR#=rgb(1,2,3)]x", u"[_color#=rgb(256,0,0)]x", u"[_color#=rgb(1,2)]x",
        u"[_color#=rgb(1, 2,3)]x", u"[_color#=rgb(1,2,3)x", u"[_color#=rgb(99999999999,2,3)]x",
        u"["}) {
    // A refused tag must leave both the text and the colour untouched; the colour is checked once
    // after the loop.
    text = other;
    EXPECT_FALSE(ZRReuse::ParseColorTag(text, color));
    EXPECT_EQ(text, other);
  }
  EXPECT_EQ(color, 0x0110FFu);
}

}  // namespace
