/*
 * Compares the template text that borders write, load and copy, and checks what hosts reach
 * through the interfaces. Saved runs a border through the encoder; the decoder feeds text of the
 * same format back. A border leaves out what is usual for its kind, so the expected text depends
 * on the kind given to Create. A text format is tested for cloning alone.
 */
#include <gtest/gtest.h>

#include "define/Element/CZRBorder.h"
#include "define/Element/CZRTextFormat.h"
#include "define/Template/CRPropertyDecoderVeltrane.h"
#include "define/Template/CRPropertyEncoderVeltrane.h"
#include "support/recorded_messages.h"

namespace ZRDefine {
namespace {

std::u16string Saved(CZRBorder& border) {
  CRPropertyEncoderVeltrane writer;
  border.SaveProperties(writer);
  return writer.GetText();
}

TEST(Border, IsDefaultAsItsOwnerMadeIt) {
  const struct {
    BorderKind kind;
    int styles;
    std::u16string_view other;  // what it writes with a cell's sides
  } cases[] = {{BorderKind::Control, 0, u"Styles=[DrawRight|DrawBottom]\r\nEnd\r\n"},
               {BorderKind::Cell, 12, u"End\r\n"},
               {BorderKind::DetailGrid, 15, u"Styles=[DrawRight|DrawBottom]\r\nEnd\r\n"}};
  for (const auto& each : cases) {
    const auto border = CZRBorder::Create(each.kind);
    EXPECT_EQ(border->Styles, each.styles);
    EXPECT_TRUE(border->IsDefault());
    EXPECT_EQ(Saved(*border), u"End\r\n");
    // 12 stands for DrawRight|DrawBottom. That is usual for a cell, which therefore writes no
    // Styles line, while the other kinds do.
    border->Styles = static_cast<ZRBorderStyles>(12);
    EXPECT_EQ(Saved(*border), each.other);
    border->Styles = border->UsualStyles();
    border->Pen()->Width = 1.000001;  // no default pen, yet nothing to say of it
    EXPECT_FALSE(border->IsDefault());
    EXPECT_EQ(Saved(*border), u"Object Pen\r\nEnd\r\nEnd\r\n");
  }
}

TEST(Border, KeepsItsValuesInTemplatesAndCopies) {
  const auto border = CZRBorder::Create(BorderKind::Control);
  // The lines stand in the order in which the border writes them, since the saved text must match
  // to the letter.
  const std::u16string text =
      u"Styles=[DrawLeft]\r\nInnerIndent=5\r\nInnerStyles=[DrawTop]\r\nShadow=T\r\n"
      u"ShadowWidth=6\r\nShadowColor=Red\r\nObject Pen\r\n\tWidth=2.5\r\n\tColor=Blue\r\n"
      u"\tStyle=Dot\r\nEnd\r\nObject InnerPen\r\n\tWidth=3\r\nEnd\r\nEnd\r\n";
  CRPropertyDecoderVeltrane reader(text);
  ASSERT_TRUE(border->LoadProperties(reader));
  EXPECT_EQ(Saved(*border), text);

  // A different kind, whose usual sides are 12, shows that the copy takes its sides from the
  // source.
  const auto copy = CZRBorder::Create(BorderKind::Cell);
  copy->AssignProperties(*border);
  EXPECT_EQ(Saved(*copy), text);
  // The copy has to own its pen: the change to 7 leaves its 2.5 alone.
  border->Pen()->Width = 7;
  EXPECT_EQ(border->Values().Pen->Width, 7);  // what drawing sees
  EXPECT_EQ(copy->Values().Pen->Width, 2.5);
}

TEST(Border, RefusesForeignObjects) {
  const RecordedMessages messages;
  const auto border = CZRBorder::Create(BorderKind::Control);
  // An unknown property costs one message and the load goes on; an unknown, misplaced or wrongly
  // cased object fails it.
  CRPropertyDecoderVeltrane tolerable(u"Colour=1\nObject Pen\nWidth=2\nEnd\nEnd");
  EXPECT_TRUE(border->LoadProperties(tolerable));
  EXPECT_EQ(messages.texts.size(), 1u);
  for (const auto broken : {u"Object pen\nEnd\nEnd", u"Object Pen\nObject Pen\nEnd\nEnd\nEnd",
                            u"Items Pen\nEnd\nEnd"}) {
    CRPropertyDecoderVeltrane reader(broken);
    EXPECT_FALSE(border->LoadProperties(reader));
  }
}

TEST(Border, HostsReachThePens) {
  const auto border = platform::QueryFor<IZRBorder>(CZRBorder::Create(BorderKind::Cell).get());
  platform::ComPtr<IZRPen> pen;
  ASSERT_EQ(border->get_InnerPen(pen.Out()), S_OK);
  EXPECT_EQ(pen->put_Style(zrpsDash), S_OK);
  // Asking again must lead to the pen that was changed, not to a fresh or copied one.
  ASSERT_EQ(border->get_InnerPen(pen.Out()), S_OK);
  ZRPenStyle style;
  EXPECT_EQ(pen->get_Style(&style), S_OK);
  EXPECT_EQ(style, zrpsDash);
}

TEST(TextFormat, ClonesAreIndependent) {
  const auto format = CZRTextFormat::Create();
  format->TextAlign = zrtaMiddleCenter;
  format->HtmlTags = 1;
  platform::ComPtr<IZRTextFormat> clone;
  ASSERT_EQ(platform::QueryFor<IZRTextFormat>(format.get())->Clone(clone.Out()), S_OK);
  const auto* copy = platform::EngineObject<CZRTextFormat>(clone.get());
  EXPECT_EQ(copy->Values(), format->Values());
  clone->put_TextAlign(zrtaTopLeft);
  EXPECT_EQ(format->TextAlign, zrtaMiddleCenter);
}

}  // namespace
}  // namespace ZRDefine
