/*
 * Exercises a PropertyTable, which lists an object's properties once and serves both Save and
 * Load. Shape's table combines plain members, nested objects, conditional and read-only entries;
 * Tip has a small table that is used nested, as list items and included in Shape's. The tests
 * check what is left out when writing, that both formats restore what they wrote, and how odd or
 * broken input is treated.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "define/Template/CRPropertyDecoderJsonPure.h"
#include "define/Template/CRPropertyDecoderVeltrane.h"
#include "define/Template/CRPropertyEncoderJsonPure.h"
#include "define/Template/CRPropertyEncoderVeltrane.h"
#include "define/Template/PropertyTable.h"
#include "enum_names.h"
#include "support/recorded_messages.h"

namespace ZRDefine {
namespace {

struct Tip {
  platform::Text Hint;
  bool operator==(const Tip&) const = default;

  static const PropertyTable<Tip>& Properties() {
    static const PropertyTable<Tip> table{TextProperty(u"Hint", &Tip::Hint)};
    return table;
  }
  void SaveProperties(CRPropertyEncoderBase& writer) { Properties().Save(writer, *this); }
  bool LoadProperties(CRPropertyDecoderBase& reader) { return Properties().Load(reader, *this); }
  bool IsDefault() const { return Hint.empty(); }
};

// Owns the tips that Add creates and deletes them at the end. Add returns a borrowed pointer, and
// a copy of the list would delete the same tips again.
struct Tips : std::vector<Tip*> {
  ~Tips() {
    for (auto* tip : *this) delete tip;
  }
  Tip* Add() { return emplace_back(new Tip); }
};

// Kept apart from Shape so that the default comparison and the braced assignment in
// ExpectRoundTrip work on the plain values; that assignment depends on the order of the members.
struct Fields {
  platform::Text Name, Script;
  VARIANT_BOOL Visible = 1;
  VARIANT_BOOL Locked = 0;
  std::int32_t Padding = 2;
  double Width = 3.0;
  OLE_COLOR Color = 0;
  CY Size{97500};
  ZRLockType Lock = zrltInherited;
  ZRAnchorStyles Anchor{};
  bool operator==(const Fields&) const = default;
};

struct Shape : Fields {
  double Height = 0;  // as wide as high, from the start
  std::string Picture;
  Tip FirstTip;
  Tips MoreTips;
  std::unique_ptr<Tip> Inner;
  std::int32_t Dots = 0;
  bool HasDots = false;

  double UsualHeight() const { return Width; }
  std::string_view PictureBytes() const { return Picture; }
  void SetPicture(std::string bytes) { Picture = std::move(bytes); }

  static const PropertyTable<Shape>& Properties() {
    using namespace ZRReuse;
    // Entries are written in this order. Height is compared with Width instead of a fixed default.
    // Dots takes part only while HasDots is set, and the included Hint stands directly among the
    // shape's own properties, provided Inner exists. Colour, Percent and Ancient are accepted when
    // reading but not written.
    static const PropertyTable<Shape> table{
        StringProperty(u"Name", &Shape::Name),
        EnumProperty(u"Lock", &Shape::Lock, ZRLockTypeNames),
        Property(u"Visible", &Shape::Visible),
        Property(u"Locked", &Shape::Locked),
        NestedObject(u"Tip", [](Shape& shape) { return &shape.FirstTip; }),
        Property(u"Padding", &Shape::Padding),
        Property(u"Width", &Shape::Width),
        Property(u"Height", &Shape::Height, &Shape::UsualHeight),
        Property(u"Color", &Shape::Color),
        Property(u"Size", &Shape::Size),
        FlagsProperty(u"Anchor", &Shape::Anchor, ZRAnchorStylesNames),
        BinaryProperty(u"Picture", &Shape::PictureBytes, &Shape::SetPicture),
        TextProperty(u"Script", &Shape::Script),
        When(&Shape::HasDots, Property(u"Dots", &Shape::Dots, 0)),
        NestedItems(u"Tips", [](Shape& shape) { return &shape.MoreTips; }),
        Include(Tip::Properties(), [](Shape& shape) { return shape.Inner.get(); }),
        ReadOnly(Property(u"Colour", [](Shape& shape) -> OLE_COLOR& { return shape.Color; })),
        Property(u"Percent", OnRead<std::int32_t>([](Shape& shape, std::int32_t value) {
                   // Converts another unit while reading: Percent=250 sets Width to 2.5.
                   shape.Width = value / 100.0;
                 })),
        IgnoredProperty(u"Ancient"),
    };
    return table;
  }
};

template <class Writer>
std::u16string Saved(Shape& shape) {
  Writer writer;
  writer.BeginObject(u"Shape");
  Shape::Properties().Save(writer, shape);
  return writer.GetText();
}

TEST(PropertyTable, WritesOnlyWhatDiffers) {
  Shape shape;
  // Close enough to the width of 3 to be left out. Once Width becomes 3.0001 the same height
  // differs and is written, as 3.
  shape.Height = 3.000001;  // equal for a template
  EXPECT_EQ(Saved<CRPropertyEncoderVeltrane>(shape), u"Object Shape\r\nEnd\r\n");
  shape.Visible = -1;  // a host's true
  shape.Width = 3.0001;
  // Does not appear in the output, because HasDots is still false.
  shape.Dots = 5;
  shape.Inner = std::make_unique<Tip>();
  shape.Inner->Hint = u"x";
  EXPECT_EQ(
      Saved<CRPropertyEncoderVeltrane>(shape),
      u"Object Shape\r\n\tVisible=T\r\n\tWidth=3.0001\r\n\tHeight=3\r\n\tHint='x'\r\nEnd\r\n");
}

template <class Writer, class Reader>
void ExpectRoundTrip() {
  Shape shape;
  static_cast<Fields&>(shape) = {
      u"N\"ame", u"line\r\nline\\", 0,          1,       7,
      1e-3,      0x123456,          {-1234567}, zrltAll, static_cast<ZRAnchorStyles>(5)};
  shape.Height = 1e10;
  shape.Picture = std::string(200, '\xFE');
  shape.HasDots = true;
  shape.Dots = -3;
  shape.FirstTip.Hint = u"提示";
  // The first tip stays empty and must still be written, or the second would come back in its
  // place.
  shape.MoreTips.Add();
  shape.MoreTips.Add()->Hint = u"2";

  const auto text = Saved<Writer>(shape);
  Reader reader(text);
  Shape copy;
  // The table does not store HasDots, so without this line Dots would be skipped on loading.
  copy.HasDots = true;
  // Consumes the line that opens the object; Load then reads up to its end, after which nothing
  // may follow.
  ASSERT_TRUE(reader.ReadNext());
  EXPECT_TRUE(Shape::Properties().Load(reader, copy));
  EXPECT_FALSE(reader.ReadNext());
  EXPECT_EQ(static_cast<Fields&>(copy), static_cast<Fields&>(shape));
  EXPECT_EQ(copy.FirstTip, shape.FirstTip);
  ASSERT_EQ(copy.MoreTips.size(), 2u);
  EXPECT_EQ(copy.MoreTips[1]->Hint, u"2");
  // Saving the copy again also covers Height, Picture and Dots, which are not compared above.
  EXPECT_EQ(Saved<Writer>(copy), text);
}

TEST(PropertyTable, ReadsBackWhatItWrote) {
  ExpectRoundTrip<CRPropertyEncoderVeltrane, CRPropertyDecoderVeltrane>();
  ExpectRoundTrip<CRPropertyEncoderJsonPure, CRPropertyDecoderJsonPure>();
}

TEST(PropertyTable, ReadsValuesOfEveryForm) {
  const struct {
    std::u16string_view line;
    double value;
    double Shape::*unused = nullptr;
  } widths[] = {
      {u"Width=2.5x", 2.5}, {u"Width=abc", 0}, {u"Width=-1e2", -100}, {u"Percent=250", 2.5}};
  RecordedMessages messages;
  for (const auto& each : widths) {
    const auto text = std::u16string(each.line) + u"\nEnd";
    CRPropertyDecoderVeltrane reader(text);
    Shape shape;
    EXPECT_TRUE(Shape::Properties().Load(reader, shape));
    EXPECT_EQ(shape.Width, each.value);
  }
  // Enum values match in any case, and an unknown one keeps the earlier All. One unknown flag
  // leaves the whole set empty. An empty Script keeps its former text, whereas an empty Name
  // becomes null. Hint has no effect because Inner is null, and the oversized Padding stops at the
  // largest 32-bit value. None of this raises a message.
  CRPropertyDecoderVeltrane reader(
      u"Lock=ALL\nLock=Sometimes\nAnchor=[Left|Nope]\nSize=120000\nColour=btnface\nAncient=1\n"
      u"Hint='no effect'\nScript='a'\nScript=\nName='a'\nName=\nPadding=99999999999\nEnd");
  Shape shape;
  EXPECT_TRUE(Shape::Properties().Load(reader, shape));
  EXPECT_EQ(shape.Lock, zrltAll);
  EXPECT_EQ(shape.Anchor, 0);
  EXPECT_EQ(shape.Size, CY{120000});
  EXPECT_EQ(shape.Color, 0xF0F0F0u);
  EXPECT_EQ(shape.Script, u"a");
  EXPECT_TRUE(shape.Name.IsNull());
  EXPECT_EQ(shape.Padding, 2147483647);
  EXPECT_TRUE(messages.texts.empty());
}

TEST(PropertyTable, SkipsUnknownPropertiesAndRefusesUnknownElements) {
  RecordedMessages messages;
  // Property names, unlike enum values, must match in case. The line with "lock" is reported and
  // dropped, and loading goes on.
  CRPropertyDecoderVeltrane reader(u"lock=All\nPadding=5\nEnd");
  Shape shape;
  EXPECT_TRUE(Shape::Properties().Load(reader, shape));
  EXPECT_EQ(shape.Padding, 5);
  EXPECT_THAT(messages.texts,
              testing::ElementsAre(u"遇到无法解析的数据行 'lock=All'，本行数据被丢弃。"));
  // Nested elements are stricter than properties: a wrong kind, an unknown name or a missing End
  // makes Load fail. In "Object Tip" with one End, that End closes only the tip and the shape
  // stays open.
  for (const auto broken :
       {u"Object Tips\nEnd\nEnd", u"Items Tip\nEnd\nEnd", u"Item\nEnd\nEnd", u"Padding=1",
        u"Object Tip\nEnd", u"Items Tips\nObject X\nEnd\nEnd\nEnd"}) {
    CRPropertyDecoderVeltrane reader(broken);
    EXPECT_FALSE(Shape::Properties().Load(reader, shape));
  }
}

}  // namespace
}  // namespace ZRDefine
