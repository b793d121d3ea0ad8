/*
 * Writes one sample through the shared encoder interface in the keyword format and in JSON and
 * compares the whole text, then reads hand-made texts with the two decoders. The writer tests
 * share WriteSample, while several reader tests use ElementsOf, which calls ReadNext until it
 * returns false and keeps what it saw as a flat list. Closing marks arrive as End elements of
 * their own, so such a list shows nesting as well as values.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "define/Template/CRPropertyDecoderJsonPure.h"
#include "define/Template/CRPropertyDecoderVeltrane.h"
#include "define/Template/CRPropertyEncoderJsonPure.h"
#include "define/Template/CRPropertyEncoderVeltrane.h"
#include "enum_names.h"
#include "platform/text/encoding.h"

namespace ZRDefine {
namespace {
using namespace std::literals;

// Every kind of element and value, as the two formats write them.
void WriteSample(CRPropertyEncoderBase& writer) {
  writer.BeginObject(u"Report");
  // WriteString and WriteText differ in the keyword format only: there the line break in the title
  // becomes one space, while the tag keeps its break as escapes. JSON escapes both.
  writer.WriteString(u"Title", u"It's\r\nnew");
  writer.WriteText(u"Tag", u"a\r\nb\\\"c\"");
  writer.WriteBool(u"ShowGrid", false);
  writer.WriteInteger(u"CodePage", -936);
  writer.WriteDouble(u"Half", 0.5);
  writer.WriteDouble(u"Tiny", 1e-7);
  // Doubles get six significant digits, so a third becomes 0.333333. The next value has seven
  // digits and must still come out whole, not as 1.23457e+06.
  writer.WriteDouble(u"Third", 1.0 / 3);
  writer.WriteDouble(u"Exact", 1234567);
  // Red is the lowest byte of the value. JSON writes the value as six hexadecimal digits, 0000FF,
  // without swapping the bytes into the order used on the web.
  writer.WriteColor(u"Named", 0xFF);
  // The high bit marks a system colour, here index 15, the button face. The keyword format keeps
  // its name, while JSON writes a plain colour, F0F0F0.
  writer.WriteColor(u"Face", 0x8000000F);
  // All 64 bits are set. The keyword format writes the low half unsigned, 4294967295, and then the
  // high half signed, -1; JSON writes the value as a single -1.
  writer.WriteCurrency(u"Size", {-1});
  writer.WriteEnum(u"Unit", ZRReuse::ZRUnitNames, 2);
  // The value 9 has no name, so neither expected text has a line for it.
  writer.WriteEnum(u"Nameless", ZRReuse::ZRUnitNames, 9);
  writer.WriteFlags(u"Anchor", ZRReuse::ZRAnchorStylesNames, 3);
  writer.WriteFlags(u"None", ZRReuse::ZRAnchorStylesNames, 0);
  // Three bytes become TWFu in Base64. The keyword format announces them as -3, where the minus
  // sign tells Base64 from hexadecimal; JSON holds just the encoded text.
  writer.WriteBinary(u"Image", "Man");
  writer.WriteBinary(u"NoImage", "");
  writer.BeginItems(u"Row");
  writer.BeginIndexedItem(3);
  writer.End();
  writer.BeginCellItem(1, 2);
  writer.WriteInteger(u"Span", 2);
  writer.End();
  writer.EndItems();
  writer.BeginItems(u"Empty");
  writer.EndItems();
  writer.BeginItems(u"Control");
  writer.BeginItem();
  {
    // While this object lives, the nested report is written from the left edge. The inner braces
    // end it before the item is closed, because the End of the item has to be indented again.
    const CRPropertyEncoderBase::LeftMargin inner(writer);
    writer.BeginObject(u"Report");
    writer.WriteString(u"Version", u"6");
    writer.End();
  }
  writer.End();
  writer.EndItems();
  writer.End();
}

// The last line gets its CR LF too, as the keyword writer ends its text with one.
std::u16string Lines(std::initializer_list<std::u16string_view> lines) {
  std::u16string text;
  for (const auto line : lines) text.append(line).append(u"\r\n");
  return text;
}

TEST(TemplateWriter, KeywordText) {
  CRPropertyEncoderVeltrane writer;
  WriteSample(writer);
  EXPECT_EQ(writer.GetText(), Lines({u"Object Report",
                                     u"\tTitle='It's new'",
                                     u"\tTag='a\\r\\nb\\\\\"c\"'",
                                     u"\tShowGrid=F",
                                     u"\tCodePage=-936",
                                     u"\tHalf=0.5",
                                     u"\tTiny=1e-07",
                                     u"\tThird=0.333333",
                                     u"\tExact=1234567",
                                     u"\tNamed=Red",
                                     u"\tFace=BtnFace",
                                     u"\tSize=4294967295,-1",
                                     u"\tUnit=inch",
                                     u"\tAnchor=[Left|Top]",
                                     u"\tNone=[]",
                                     u"\tImage=-3",
                                     u"TWFu",
                                     u"\tNoImage=0",
                                     u"\tItems Row",
                                     u"\t\tItem[3]",
                                     u"\t\tEnd",
                                     u"\t\tItem[1,2]",
                                     u"\t\t\tSpan=2",
                                     u"\t\tEnd",
                                     u"\tEnd",
                                     u"\tItems Empty",
                                     u"\tEnd",
                                     u"\tItems Control",
                                     u"\t\tItem",
                                     u"Object Report",
                                     u"\tVersion='6'",
                                     u"End",
                                     u"\t\tEnd",
                                     u"\tEnd",
                                     u"End"}));
  // The first GetText has emptied the writer, so the second one returns this End alone. With no
  // level left to close, the margin has to stay at zero.
  writer.End();  // nothing is open
  EXPECT_EQ(writer.GetText(), u"End\r\n");
}

TEST(TemplateWriter, Json) {
  CRPropertyEncoderJsonPure writer;
  WriteSample(writer);
  auto expected = Lines({u"{",
                         u"\t\"Title\":\"It's\\r\\nnew\",",
                         u"\t\"Tag\":\"a\\r\\nb\\\\\\\"c\\\"\",",
                         u"\t\"ShowGrid\":false,",
                         u"\t\"CodePage\":-936,",
                         u"\t\"Half\":0.5,",
                         u"\t\"Tiny\":1e-07,",
                         u"\t\"Third\":0.333333,",
                         u"\t\"Exact\":1234567,",
                         u"\t\"Named\":\"0000FF\",",
                         u"\t\"Face\":\"F0F0F0\",",
                         u"\t\"Size\":-1,",
                         u"\t\"Unit\":\"inch\",",
                         u"\t\"Anchor\":\"[Left|Top]\",",
                         u"\t\"None\":\"[]\",",
                         u"\t\"Image\":\"TWFu\",",
                         u"\t\"NoImage\":\"\",",
                         u"\t\"Row\":[",
                         u"\t\t{",
                         u"\t\t\t\"index\":3",
                         u"\t\t},",
                         u"\t\t{",
                         u"\t\t\t\"row\":1,",
                         u"\t\t\t\"col\":2,",
                         u"\t\t\t\"Span\":2",
                         u"\t\t}",
                         u"\t],",
                         u"\t\"Empty\":[",
                         u"\t],",
                         u"\t\"Control\":[",
                         u"\t\t{",
                         u"\"Report\":{",
                         u"\t\"Version\":\"6\"",
                         u"}",
                         u"\t\t}",
                         u"\t]",
                         u"}"});
  // The JSON text stops right at its closing brace, so the final CR LF from Lines, two characters,
  // is cut off.
  expected.resize(expected.size() - 2);
  EXPECT_EQ(writer.GetText(), expected);
}

struct Element {
  ElementKind kind;
  std::u16string name, value;
  // EXPECT_EQ on two lists needs this; elements are equal when kind, name and value all are.
  bool operator==(const Element&) const = default;
};
// Googletest prints the elements of a failed comparison with this operator. The kind appears as
// its number.
std::ostream& operator<<(std::ostream& out, const Element& element) {
  return out << static_cast<int>(element.kind) << " " << platform::ToUtf8(element.name) << "="
             << platform::ToUtf8(element.value);
}

template <class Reader>
std::vector<Element> ElementsOf(std::u16string_view text) {
  Reader reader(text);
  std::vector<Element> elements;
  while (reader.ReadNext()) {
    // Only a property is asked for its text. One that yields none is recorded as (none), which
    // keeps it apart from a property whose text is empty.
    elements.push_back({reader.Kind(), std::u16string(reader.GetName()),
                        reader.IsProperty() ? reader.GetText().value_or(u"(none)").str() : u""});
  }
  return elements;
}

using enum ElementKind;

// A lone CR ends a line as well, and blank lines are skipped. After an opening quote the last
// character goes, whatever it is, so 'abc without its closing quote gives ab. In the escapes, \q
// and a single backslash at the end both become a line feed. Ends is not a keyword: reading stops
// there, and the End after it is not reported.
TEST(TemplateReader, KeywordText) {
  EXPECT_EQ(ElementsOf<CRPropertyDecoderVeltrane>(
                u"\n\r\r\n Object  A \n\n\tItems B\rItem\r\nItem[2]\nA='It's'\nA=abc\nA='abc\n"
                u" A\t= 'x' \t\nA='a=b '\nA='a\\qb\\\\\\r\\'\nA=\nA='\nEnd\nEnds\nEnd"),
            (std::vector<Element>{{Object, u"A", u""},
                                  {Items, u"B", u""},
                                  {Item, u"", u""},
                                  {Item, u"", u""},
                                  {Property, u"A", u"It's"},
                                  {Property, u"A", u"abc"},
                                  {Property, u"A", u"ab"},
                                  {Property, u"A", u"x"},
                                  {Property, u"A", u"a=b "},
                                  {Property, u"A", u"a\nb\\\r\n"},
                                  {Property, u"A", u"(none)"},
                                  {Property, u"A", u"(none)"},
                                  {End, u"", u""}}));
}

// The outermost brace has no name and so counts as an Item. Commas may be missing, and a ] closes
// a level just as a } does, which gives the final End. The last "C" has no colon, so reading stops
// there.
TEST(TemplateReader, Json) {
  EXPECT_EQ(ElementsOf<CRPropertyDecoderJsonPure>(
                u"{ \"A\" : {\"B\":[ {} , {\"C\":\"a\\t\\\"\\u0041\\/\"\r\n\"C\":-1.5}]}"
                u"\"N\":null, \"C\":true, \"C\":\"\" ] \"C\" 1 }"),
            (std::vector<Element>{{Item, u"", u""},
                                  {Object, u"A", u""},
                                  {Items, u"B", u""},
                                  {Item, u"", u""},
                                  {End, u"", u""},
                                  {Item, u"", u""},
                                  {Property, u"C", u"a\t\"A/"},
                                  {Property, u"C", u"-1.5"},
                                  {End, u"", u""},
                                  {End, u"", u""},
                                  {End, u"", u""},
                                  {Property, u"C", u"true"},
                                  {Property, u"C", u""},
                                  {End, u"", u""}}));
  // What is null was left out, unless it is a text.
  EXPECT_EQ(ElementsOf<CRPropertyDecoderJsonPure>(u"{\"A\":null,\"B\":\"null\",\"C\":null}"),
            (std::vector<Element>{{Item, u"", u""}, {Property, u"B", u"null"}, {End, u"", u""}}));
  // None of these gets as far as a first element. Even the number 12 is refused, as nothing
  // follows to end it.
  for (const auto broken :
       {u"\"a", u"\"a\"", u"\"a\":", u"\"a\":\"b\\\"", u"\"a\":12", u"x", u""}) {
    EXPECT_TRUE(ElementsOf<CRPropertyDecoderJsonPure>(broken).empty()) << platform::ToUtf8(broken);
  }
}

TEST(TemplateReader, EndsAtUnreasonableDepth) {
  std::u16string keywords, json;
  // Nothing is ever closed here, so a reader without a limit on depth would report all 1000
  // elements.
  for (int i = 0; i < 1000; ++i) {
    keywords += u"Item\n";
    json += u"{";
  }
  EXPECT_LT(ElementsOf<CRPropertyDecoderVeltrane>(keywords).size(), 300u);
  EXPECT_LT(ElementsOf<CRPropertyDecoderJsonPure>(json).size(), 300u);
}

TEST(TemplateReader, PlacesOfItems) {
  CRPropertyDecoderVeltrane keywords(u"Item[7]\nItem[2,-3]\nItem");
  CRPropertyDecoderJsonPure json(u"{\"index\":7}{\"row\":2,\"col\":-3}{}");
  // The list needs one common type, so both readers are passed as pointers to their base class.
  for (CRPropertyDecoderBase* reader : {static_cast<CRPropertyDecoderBase*>(&keywords),
                                        static_cast<CRPropertyDecoderBase*>(&json)}) {
    std::int32_t index, row, column;
    ASSERT_TRUE(reader->ReadNext() && reader->GetItemIndex(index));
    EXPECT_EQ(index, 7);
    // The JSON items are closed, so their End has to be read past before the next item. The
    // keyword items have no End and simply nest.
    if (reader == &json) reader->ReadNext();
    ASSERT_TRUE(reader->ReadNext() && reader->GetItemRowCol(row, column));
    // One number checks both values and their signs: 2 * 10 - 3 = 17.
    EXPECT_EQ(row * 10 + column, 17);
    if (reader == &json) reader->ReadNext();
    EXPECT_TRUE(reader->ReadNext());
    // The last item gives no place, which has to be told apart from index 0.
    EXPECT_FALSE(reader->GetItemIndex(index));
  }
}

TEST(TemplateReader, BinaryLinesOfEveryVersion) {
  const std::string kilobyte(1000, 'x');
  CRPropertyEncoderVeltrane writer;
  writer.WriteBinary(u"Image", kilobyte);
  const auto written = writer.GetText();
  // 1000 bytes make 1336 Base64 characters. They fill 11 lines below the one that announces the
  // length, hence 12 line ends.
  EXPECT_EQ(std::count(written.begin(), written.end(), u'\n'), 12);

  const struct {
    std::u16string text;
    // Empty bytes and no bytes are different results: a length of 0 gives an empty string, a
    // length that cannot be met gives nullopt. The most negative length is a case of its own,
    // since its positive counterpart does not fit in 32 bits.
    std::optional<std::string> bytes;
  } cases[] = {
      {written, kilobyte},
      {u"Image=0\n", ""},
      {u"Image=3\n4D616E\n", "Man"},                 // hexadecimal
      {u"Image=-6\nTWFu\n", "Man\0\0\0"s},           // cut short: as long as announced
      {u"Image=-2147483648\nTWFu\n", std::nullopt},  // more than the text can hold
      {u"Image=2147483647\nTWFu\n", std::nullopt},
  };
  for (const auto& each : cases) {
    const auto text = each.text + u"End";
    CRPropertyDecoderVeltrane reader(text);
    ASSERT_TRUE(reader.ReadNext());
    EXPECT_EQ(reader.GetBinary(), each.bytes) << "case " << &each - cases;
    // Once the bytes are read, the reader must stand behind their lines and find the End added
    // above. After a refused length it must not report that End.
    EXPECT_EQ(reader.ReadNext() && reader.IsEnd(), each.bytes.has_value());
  }
}

}  // namespace
}  // namespace ZRDefine
