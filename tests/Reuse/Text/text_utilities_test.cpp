/*
 * Pins down the small helpers for text, names, encodings, numbers and sort specifications, mostly
 * with tables of input and wanted result. The cases sit at the borders where similar rules part:
 * strict or lenient, HTML or XML, ties up or to even.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "Reuse/Draw/ColorToGray.h"
#include "Reuse/Numbers/Currency.h"
#include "Reuse/Numbers/Rounding.h"
#include "Reuse/Record/SortSpec.h"
#include "Reuse/Text/Base64.h"
#include "Reuse/Text/HexDigits.h"
#include "Reuse/Text/Identifier.h"
#include "Reuse/Text/MarkupEscape.h"
#include "Reuse/Text/SplitText.h"
#include "Reuse/Text/Utf8Test.h"
#include "platform/text/encoding.h"
#include "platform/xml/xml.h"

namespace ZRReuse {
namespace {
using namespace std::literals;
using testing::ElementsAre;
using testing::IsEmpty;

TEST(SplitText, SkipsEmptyPiecesButKeepsEmptyLines) {
  EXPECT_THAT(SplitText(u",a,,b;", u",;"), ElementsAre(u"a", u"b"));
  EXPECT_THAT(SplitText(u",,,", u","), IsEmpty());
  EXPECT_THAT(SplitText({}, u","), IsEmpty());
  EXPECT_THAT(SplitLines(u"a\r\n\r\nb\n"), ElementsAre(u"a", u"", u"b"));
  // Only CR LF counts as one break. LF CR is two, with an empty line between them, and a break at
  // the end adds no line.
  EXPECT_THAT(SplitLines(u"a\rb\n\rc"), ElementsAre(u"a", u"b", u"", u"c"));
  EXPECT_THAT(SplitLines({}), IsEmpty());
  std::u16string_view left, right = u"old";
  // Without the separator the right part is left as it was. Otherwise the first one divides, and
  // both parts lose their outer blanks, the wide U+3000 among them.
  SplitAtChar(u" a \u3000", u'=', left, right);
  EXPECT_EQ(left, u"a");
  EXPECT_EQ(right, u"old");
  SplitAtChar(u" a = b=c ", u'=', left, right);
  EXPECT_EQ(left, u"a");
  EXPECT_EQ(right, u"b=c");
  // The LF of a CR LF pair is left alone, so nothing is doubled.
  EXPECT_EQ(ExpandLfToCrLf(u"\na\r\nb\n\n"), u"\r\na\r\nb\r\n\r\n");
}

TEST(MarkupEscape, OnlyHtmlKeepsBlanks) {
  EXPECT_EQ(HtmlEscapeText(u"a < \"b\""), u"a&nbsp;&lt;&nbsp;&quot;b&quot;");
  EXPECT_EQ(XmlEscapeText(u"a < b & <c>"), u"a &lt; b &amp; &lt;c&gt;");
  // Control characters, half a surrogate pair and U+FFFF may not stand in XML and are dropped,
  // while tab, line feed and the whole pair stay.
  EXPECT_EQ(XmlEscapeText(u"a\v\tb\n\x1F😀\xD83D\xFFFF."), u"a\tb\n😀.");
}

TEST(Names, PassWhereTheyCanStand) {
  for (const auto name : {u"a-1"sv, u"_x"sv, u"单价"sv, u""sv}) EXPECT_TRUE(IsXmlName(name));
  for (const auto name : {u"1a"sv, u".a"sv, u"a b"sv, std::u16string_view()}) {
    EXPECT_FALSE(IsXmlName(name));
  }
  // A character that can't stand in its place becomes _xHHHH_. An underscore that only looks like
  // the start of such a code is written as one itself, but a complete code is left as it is.
  const std::pair<const char16_t*, const char16_t*> names[] = {
      {u"Unit Price", u"Unit_x0020_Price"},
      {u"2024", u"_x0032_024"},
      {u"A&B", u"A_x0026_B"},
      {u"a_x b", u"a_x005F_x_x0020_b"},
      {u"Unit_x0020_Price", u"Unit_x0020_Price"}};
  for (const auto& [name, written] : names) EXPECT_EQ(XmlNameOf(name), written);
}

// Whatever a field is called, the text that names an element after it can be read.
TEST(Names, OfElementsAreKnownToTheReaderOfXml) {
  std::u16string text = u"<x>";
  for (char16_t c = 1; c != 0xD800; ++c) {
    // Tried both first and second, as fewer characters may start a name. The loop ends before the
    // surrogates, and a single bad name among the 110,590 would make the whole document
    // unreadable.
    for (const auto& name : {std::u16string{c}, std::u16string{u'a', c}}) {
      text += u'<' + XmlNameOf(name) + u"/>";
    }
  }
  EXPECT_TRUE(platform::LoadXml(text + u"</x>"));
}

TEST(Base64, ComesBackWhateverStandsBetween) {
  // One, two and three bytes need two, one and no padding signs. The last case holds a zero byte,
  // so it needs a view with a length.
  const struct {
    std::string_view bytes, text;
  } cases[] = {{"f", "Zg=="}, {"fo", "Zm8="}, {"foo", "Zm9v"}, {"\xFB\xFF\0a"sv, "+/8AYQ=="}};
  for (const auto& c : cases) {
    EXPECT_EQ(Base64EncodeBytes(c.bytes), c.text);
    EXPECT_EQ(DecodeBase64Text(platform::FromUtf8(c.text)), c.bytes);
  }
  EXPECT_EQ(Base64EncodeBytes(""), "");
  EXPECT_EQ(Base64DecodeToBytes("Zm9v\r\nZm9v\r\n"), "foofoo");
  // Text that isn't Base64 gives no value at all, not an empty one.
  EXPECT_EQ(Base64DecodeToBytes("a text, not Base64: 中文中文中文"), std::nullopt);

  EXPECT_TRUE(LooksLikeBase64("Zg=="));
  EXPECT_FALSE(LooksLikeBase64("Object Report\r\n"));
  const std::u16string data(100, u'Q');
  EXPECT_EQ(GetImageBase64Payload(data), data);
  EXPECT_EQ(GetImageBase64Payload(u"DATA:image/png;base64," + data), data);
  // Without a comma there is no data behind the header.
  EXPECT_TRUE(GetImageBase64Payload(u"data:image/png;base64").empty());
  EXPECT_TRUE(GetImageBase64Payload(u"picture.png").empty());
}

TEST(Utf8Test, AcceptsRareCharactersAndCutOffEnds) {
  // The lenient test lets a character be cut off at the end, as in the first bytes of a longer
  // text; the strict one doesn't. C1 AA has the form of a two-byte character, but C1 could only
  // encode what fits in one byte, so both refuse it.
  const struct {
    std::string_view bytes;
    bool isText, isStrict;
  } cases[] = {
      {"", true, true},
      {"a\xE4\xB8\xAD", true, true},
      {"\xF0\x9F\x98\x80", true, true},
      {"\xE4\xB8", true, false},
      {"\xD6\xD0\xCE\xC4", false, false},
      {"\xC1\xAA\xCD\xA8", false, false},  // 联通 in the Chinese code page
      {"\x80", false, false},
      {"\xF8\x80\x80\x80", false, false},
  };
  for (const auto& c : cases) {
    EXPECT_EQ(IsUtf8Text(c.bytes), c.isText);
    EXPECT_EQ(IsStrictUtf8(c.bytes), c.isStrict);
  }
}

TEST(Rounding, BothRules) {
  // Round45 sends ties upwards, so -2.5 becomes -2, and Round465 sends them to the even digit. A
  // value a hair off a tie counts as one: 1.005 is stored slightly too low and still gives 1.01.
  // Negative places round before the point, 1250 to 1300 or 1200. With 20 places 1e300 would
  // overflow when scaled, and it comes back unchanged.
  const struct {
    double value;
    int places;
    double up, even;
  } cases[] = {
      {2.5, 0, 3, 2},         {3.5, 0, 4, 4},
      {2.7, 0, 3, 3},         {-2.5, 0, -2, -2},
      {-3.5, 0, -3, -4},      {-2.7, 0, -3, -3},
      {0.125, 2, 0.13, 0.12}, {0.135, 2, 0.14, 0.14},
      {1250, -2, 1300, 1200}, {1e300, 20, 1e300, 1e300},
      {1.005, 2, 1.01, 1},    {1.015, 2, 1.02, 1.02},
      {-1.005, 2, -1, -1},    {-1.006, 2, -1.01, -1.01},
      {99.995, 2, 100, 100},  {-1.25e13, -12, -1.2e13, -1.2e13},
      {0.0005, 3, 0.001, 0},  {3 * 1.1 - 0.295, 2, 3.01, 3},  // computed a little below the tie
  };
  for (const auto& c : cases) {
    EXPECT_EQ(Round45(c.value, c.places), c.up) << c.value;
    EXPECT_EQ(Round465(c.value, c.places), c.even) << c.value;
  }
  // The exact product is 18061562.925, a tie.
  EXPECT_EQ(Round45(8390.97 * 2152.5, 2), 18061562.93);  // The last digits of the product are lost.
}

TEST(Values, ConvertWithinTheirRange) {
  // A unit is a ten-thousandth, and the fifth decimal doesn't round it up. Values out of range end
  // at the limit.
  EXPECT_EQ(DoubleToCy(10.55555).units, 105555);
  EXPECT_EQ(DoubleToCy(-1e30).units, INT64_MIN);
  EXPECT_EQ(ColorToGray(0x0000FF), 0x636363u);
  EXPECT_EQ(ColorToGray(0xFFFFFF), 0xFFFFFFu);
  EXPECT_EQ(ByteToHexDigits(0xA5), "A5");
  EXPECT_EQ(HexDigit(u'F'), 15);
  EXPECT_EQ(HexDigit(u'f'), 15);
  EXPECT_EQ(HexDigit(u'K'), -1);
}

TEST(SortSpec, WordsOverrideTheDefaults) {
  const auto isUnknown = [](auto) { return false; };
  // What the words leave open comes from the two defaults. Case doesn't matter, empty parts give
  // no field, and the unknown "what" is passed over.
  EXPECT_THAT(ParseSortSpec(u"Name DESC; City  case asc what;;", true, false, isUnknown),
              ElementsAre(SortField{u"Name", false, false}, SortField{u"City", true, true}));
  EXPECT_THAT(ParseSortSpec(u"Name CASEIN", false, true, isUnknown),
              ElementsAre(SortField{u"Name", false, false}));
}

TEST(SortSpec, TakesTheLongestName) {
  const auto isName = [](auto name) {
    return name == u"Date" || name == u"Date Paid" || name == u" No." || name == u"Date desc";
  };
  // The longest known name wins, so "Date desc desc" sorts by "Date desc", descending. The blank
  // before "No." belongs to its name. Where no known name fits, as in "Paid Date", the first word
  // is taken.
  EXPECT_THAT(
      ParseSortSpec(u"Date Paid DESC; Date  due; No. DESC;Date desc desc;Paid Date", true, false,
                    isName),
      ElementsAre(SortField{u"Date Paid", false}, SortField{u"Date"}, SortField{u" No.", false},
                  SortField{u"Date desc", false}, SortField{u"Paid"}));
}

}  // namespace
}  // namespace ZRReuse
