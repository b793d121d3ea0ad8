/*
 * Tests record fields: what each field type makes of a value put into it, and what its helper
 * gives back as another type, as a host variant or as display text. A put may convert the value,
 * leave the field null or throw, and the tables tell these three apart. Putting and getting follow
 * different rules for rounding and for texts that are partly numbers. The last test covers the
 * saved copy against which a field is compared.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <functional>
#include <optional>

#include "Reuse/Record/RecordField.h"
#include "platform/com/object.h"

namespace ZRReuse {
namespace {

using platform::HResultError;
using platform::Variant;

struct Field : RecordField {
  explicit Field(ZRFieldType type, std::u16string_view format = {}) {
    Format = format;
    SetFieldType(type);
    // Comes last, when both the format and the type are in place.
    FormatChanged();
  }
  // Marks null with a visible word, so that a table can tell it from an empty text.
  std::u16string Text() { return IsNull() ? u"(null)" : Helper().GetString(); }
};

// The order is that of the result columns in the table below.
constexpr ZRFieldType kTypes[] = {zrftString,  zrftInteger,  zrftFloat, zrftCurrency,
                                  zrftBoolean, zrftDateTime, zrftBinary};

// What each type makes of one value: string, integer, float, currency, boolean, date, binary.
TEST(FieldValue, EveryTypeTakesEveryOther) {
  using Put = std::function<void(RecordField&)>;
  // Numbers put into an integer field lose their fraction: -2.75 gives -2. As a date, -2.75 is day
  // -2 plus 0.75 of a day, hence 18:00 on 28 December. True is 1 when put as a boolean but -1 from
  // a variant. Binary fields read text as Base64, skip other characters and keep groups of four:
  // "12.5 kg" leaves "125kg", of which "125k" remains, while "yes" is filled up to "yes=".
  const struct {
    const char* name;
    Put put;
    // A null pointer means that the put must throw, and "(null)" that it succeeds but leaves no
    // value.
    const char16_t* texts[std::size(kTypes)];
  } cases[] = {
      {"integer",
       [](auto& f) { f.PutInteger(70000); },
       {u"70000", u"70000", u"70000", u"70000", u"1", u"2091/8/25", nullptr}},
      {"float",
       [](auto& f) { f.PutFloat(-2.75); },
       {u"-2.75", u"-2", u"-2.75", u"-2.75", u"1", u"1899/12/28 18:00:00", nullptr}},
      {"currency",
       [](auto& f) { f.PutCurrency({25000}); },
       {u"2.5", u"2", u"2.5", u"2.5", u"1", u"1900/1/1 12:00:00", nullptr}},
      {"boolean",
       [](auto& f) { f.PutBoolean(true); },
       {u"是", u"1", u"1", u"1", u"1", u"1899/12/31", nullptr}},
      {"date",
       [](auto& f) { f.PutDateTime(45000.25); },
       {u"2023/3/15 6:00:00", u"45000", u"45000.25", u"45000.25", u"1", u"2023/3/15 6:00:00",
        nullptr}},
      {"text",
       [](auto& f) { f.PutString(u"12.5ab"); },
       {u"12.5ab", u"12", u"12.5", u"12.5", u"0", u"(null)", u"125a"}},
      {"yes",
       [](auto& f) { f.PutString(u"Y"); },
       {u"Y", u"0", u"0", u"(null)", u"1", u"(null)", u"(null)"}},
      {"yes of a host",
       [](auto& f) { f.PutVariant(Variant(u"yes")); },
       {u"yes", u"(null)", u"(null)", u"(null)", u"1", u"(null)", u"yes="}},
      {"weight of a host",
       [](auto& f) { f.PutVariant(Variant(u"12.5 kg")); },
       {u"12.5 kg", u"12", u"12.5", u"12.5", u"(null)", u"(null)", u"125k"}},
      // A false amount harms more than none. Of other numbers, the digits at the front always
      // counted.
      {"day of a host",
       [](auto& f) { f.PutVariant(Variant(u"2026-09-12")); },
       {u"2026-09-12", u"2026", u"2026", u"(null)", u"(null)", u"2026/9/12", u"20260912"}},
      {"day of data",
       [](auto& f) { f.PutString(u"2026-09-12"); },
       {u"2026-09-12", u"2026", u"2026", u"(null)", u"0", u"2026/9/12", u"20260912"}},
      {"variant",
       [](auto& f) { f.PutVariant(Variant(true)); },
       {u"-1", u"-1", u"-1", u"-1", u"1", u"1899/12/29", u"(null)"}},
      {"no value",
       [](auto& f) { f.PutVariant(Variant(u"")); },
       {u"(null)", u"(null)", u"(null)", u"(null)", u"(null)", u"(null)", u"(null)"}},
  };
  for (const auto& [name, put, texts] : cases) {
    for (std::size_t i = 0; i < std::size(kTypes); ++i) {
      // A new field for each pair, because an unreadable text can leave an earlier value in place.
      Field field(kTypes[i]);
      if (texts[i]) {
        put(field);
        EXPECT_EQ(field.Text(), texts[i]) << name << " into type " << kTypes[i];
      } else {
        EXPECT_THROW(put(field), HResultError) << name;
      }
    }
  }
}

TEST(FieldValue, TextsAreReadAsOtherTypes) {
  // Here the text stays in a string field and the helper converts it. The whole text must be a
  // number: "12ab" gives 0, whereas a put into an integer field takes the digits at the front. A
  // row without a truth value expects GetBoolean to throw.
  const struct {
    const char16_t* text;
    double number;
    std::optional<bool> truth;
  } cases[] = {{u"TRUE", 0, true}, {u"f", 0, false},   {u"是", 0, true}, {u"否", 0, false},
               {u"1", 1, true},    {u"0", 0, false},   {u"yes", 0, {}},  {u"2.5", 2.5, {}},
               {u"12ab", 0, {}},   {u"-3.5", -3.5, {}}};
  for (const auto& [text, number, truth] : cases) {
    Field field(zrftString);
    field.PutString(text);
    EXPECT_EQ(field.Helper().GetFloat(), number);
    // Rounds to the nearest whole number, with ties to the even one: 2.5 gives 2 and -3.5 gives
    // -4. A put into an integer field cuts instead.
    EXPECT_EQ(field.Helper().GetInteger(), std::nearbyint(number));
    // Currency is counted in units of a ten-thousandth, so 2.5 is 25000.
    EXPECT_EQ(field.Helper().GetCurrency().units, number * 10000);
    if (truth) {
      EXPECT_EQ(field.Helper().GetBoolean(), *truth);
    } else {
      EXPECT_THROW(field.Helper().GetBoolean(), HResultError);
    }
  }
  Field date(zrftString);
  date.PutString(u"12/25/2023");
  EXPECT_EQ(date.Helper().GetDateTime(), 45285);
}

TEST(FieldValue, HostsSeeBooleansAsShortsAndDatesAsNumbers) {
  Field boolean(zrftBoolean);
  boolean.PutVariant(Variant(true));
  EXPECT_EQ(boolean.Helper().GetVariant().vt, VT_I2);
  // -1 is the true value of COM booleans.
  EXPECT_EQ(boolean.Helper().GetVariant().i2, -1);
  Field date(zrftDateTime);
  date.PutVariant(Variant(u"2024/1/2"));
  EXPECT_EQ(date.Helper().GetVariant().vt, VT_R8);
  EXPECT_EQ(date.Helper().GetVariant().r8, 45293);
}

TEST(FieldValue, LimitsOfNumbers) {
  Field integer(zrftInteger), currency(zrftCurrency);
  integer.PutFloat(1e12);
  EXPECT_EQ(integer.Helper().GetInteger(), 1000000000000);
  // This is one beyond 2^53 in size, which a double cannot hold, so the text must be read as an
  // integer directly.
  integer.PutString(u"-9007199254740993");
  EXPECT_EQ(integer.Text(), u"-9007199254740993");
  // The largest 64-bit integer is about 9.22e18.
  EXPECT_THROW(integer.PutFloat(1e19), HResultError);
  EXPECT_THROW(integer.PutString(u"99999999999999999999"), HResultError);
  currency.PutFloat(2.5);
  EXPECT_THROW(currency.PutFloat(1e300), HResultError);
  // Neither the amount refused above nor this unreadable text replaces the 2.5. In a field still
  // empty, such a text leaves null.
  currency.PutString(u"no amount");
  EXPECT_EQ(currency.Text(), u"2.5");
  EXPECT_EQ(currency.Helper().GetInteger(), 2);
}

TEST(FieldValue, TrimsTextsAndDecodesBytes) {
  Field text(zrftString);
  text.RTrimBlankChars = 1;
  // Blanks go from the end only, here a space, a tab and a full-width space. A text of nothing but
  // blanks becomes null.
  text.PutString(u" a \t　");
  EXPECT_EQ(text.Text(), u" a");
  text.PutString(u"  ");
  EXPECT_TRUE(text.IsNull());

  Field binary(zrftBinary);
  binary.PutString(u"AAECAw==");
  EXPECT_EQ(binary.Helper().GetRawData().size(), 4u);
  EXPECT_EQ(binary.Text(), u"AAECAw==");
  // The bytes must survive the way through a variant into another field.
  const Variant bytes = binary.Helper().GetVariant();
  Field copy(zrftBinary);
  copy.PutVariant(bytes);
  EXPECT_EQ(copy.Text(), u"AAECAw==");
  // No bytes at all count as no value and clear the field.
  copy.PutVariant(Variant::Bytes("", 0));
  EXPECT_TRUE(copy.IsNull());
}

// The value kind turns to string when the format replaces figures by words, as "$$" and
// "{1=on,2=off}" do; "#,##0.00" keeps the field's own type. A string field ignores a number
// format, and a binary field shows nothing.
TEST(FieldValue, ShowsByItsFormat) {
  const struct {
    ZRFieldType type;
    const char16_t *format, *text, *shown;
    ZRFieldType kind;
  } cases[] = {
      {zrftFloat, u"#,##0.00", u"1234.5", u"1,234.50", zrftFloat},
      {zrftCurrency, u"$$", u"10.05", u"壹拾元零伍分", zrftString},
      {zrftInteger, u"{1=on,2=off}", u"2", u"off", zrftString},
      {zrftBoolean, u"on:off", u"off", u"off", zrftBoolean},
      {zrftBoolean, u"on:off", u"7", u"on", zrftBoolean},
      {zrftDateTime, u"yyyy-MM-dd", u"2024/1/2", u"2024-01-02", zrftDateTime},
      {zrftString, u"0.00", u"7", u"7", zrftString},
      {zrftBinary, u"", u"AAEC", u"", zrftBinary},
  };
  for (const auto& [type, format, text, shown, kind] : cases) {
    Field field(type, format);
    field.PutString(text);
    EXPECT_EQ(field.Helper().GetDisplayText(), shown);
    EXPECT_EQ(field.Helper().ValueKind(), kind);
  }
}

TEST(FieldValue, ComparesWithItsSavedCopy) {
  for (const auto type : kTypes) {
    Field field(type);
    // The value must not be null, or Clear below would change nothing. Dates get a text of their
    // own for that.
    field.PutString(type == zrftDateTime ? u"2024/1/2" : u"1234");
    field.SaveValue();
    EXPECT_FALSE(field.IsChangedFromSaved()) << type;
    field.Clear();
    EXPECT_TRUE(field.IsChangedFromSaved()) << type;
    field.RestoreValue();
    EXPECT_FALSE(field.IsChangedFromSaved()) << type;
  }
}

}  // namespace
}  // namespace ZRReuse
