// Draws every kind of control into BUILD_FOLDER/pictures/controls.png: to be looked at after
// changes.
#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>

#include "Reuse/Draw/CDCDevice.h"
#include "Reuse/Draw/Selections.h"
#include "define/Report/CZRReport.h"
#include "define/Template/CRPropertyDecoderVeltrane.h"
#include "platform/imaging/picture.h"
#include "platform/text/encoding.h"
#include "support/folders.h"

namespace ZRDefine {
namespace {

using platform::Rect;

// Each text is what a template holds between a control's type and its End, in UTF-8. A nested
// Object has an End of its own, so some entries close twice.
constexpr struct {
  ZRControlType type;
  std::string_view text;
} kControls[] = {
    {zrctStaticBox, "Text='Plain text 中文'\nEnd"},
    {zrctStaticBox,
     "TextAlign=MiddleCenter\nObject Border\nStyles=[DrawLeft|DrawTop|DrawRight|"
     "DrawBottom]\nShadow=T\nEnd\nText='Border and shadow'\nEnd"},
    {zrctStaticBox,
     "Object Font\nName='Arial'\nSize=140000,0\nItalic=T\nEnd\nForeColor=Blue\n"
     "TextAlign=TopRight\nText='Own font'\nEnd"},
    {zrctStaticBox,
     "WordWrap=T\nTextAlign=TopLeft\nText='A text that wraps to the next line when "
     "it comes to the edge of its box'\nEnd"},
    {zrctStaticBox, "ShrinkFontToFit=T\nText='Narrower, as the text is a bit too wide'\nEnd"},
    {zrctStaticBox,
     "ShrinkFontToFit=T\nText='Narrower and smaller, as this text is so much wider "
     "than its box that narrow characters are not enough'\nEnd"},
    {zrctStaticBox, "HtmlTags=T\nText='Markup <b>bold</b> <font color=#FF0000>red</font>'\nEnd"},
    {zrctStaticBox, "TextOrientation=U2DR2L0\nText='竖排文字 Vertical'\nEnd"},
    {zrctStaticBox, "ShowMoneyLine=T\nText='1234.56'\nEnd"},
    {zrctStaticBox, "ShowMoneyLine=T\nShowMoneyLabel=T\nText='1234.56'\nEnd"},
    {zrctShapeBox, "FillColor=Yellow\nFillStyle=Normal\nCornerDx=20\nCornerDy=20\nEnd"},
    {zrctShapeBox, "ShapeType=Ellipse\nObject Pen\nWidth=3\nColor=Red\nEnd\nEnd"},
    {zrctLine, "Object Pen\nWidth=2\nStyle=Dash\nEnd\nU2D=F\nEnd"},
    {zrctPictureBox, "ImageIndex=-1\nEnd"},
    {zrctSystemVarBox, "SystemVar=CurrentDateTime\nFormat='yyyy-MM-dd'\nEnd"},
    {zrctBarcode, "Name='Barcode1'\nText='12345'\nEnd"},
    {zrctChart, "GroupCount=2\nValue='1,2,3,4'\nItems ChartSeries\nItem\nEnd\nEnd\nEnd"},
};

TEST(ControlPicture, ShowsEveryKind) {
  const auto report = CZRReport::Create();
  report->Run.displayMode = zrrdmPrintGenerate;
  const auto& controls = *report->InsertPageHeader()->Controls;

  platform::Bitmap bitmap(640, 300);
  // Bitmap, context, device and font selection each build on the one before, so they are declared
  // in this order and go in the reverse one.
  platform::DeviceContext context(bitmap);
  ZRReuse::CDCDevice device(context);
  const ZRReuse::FontSelection font(device, report->Font->UsingFont());
  // The check for painted pixels below counts whatever is not white, so the ground has to be white
  // first.
  device.FillRect({0, 0, bitmap.Width(), bitmap.Height()}, 0xFFFFFF);

  std::int32_t place = 0;
  for (const auto& [type, text] : kControls) {
    auto& control = *report->PageHeader->Controls->Add(type);
    const auto wide = platform::FromUtf8(text);
    CRPropertyDecoderVeltrane reader(wide);
    ASSERT_TRUE(control.LoadProperties(reader)) << text;
    // Four places in a row, 157 apart, with 147 by 50 for each control. The seventeenth has place
    // 16, so left is 10 and top is 10 + 4 * 60 = 250; it ends at 300, the height of the bitmap.
    // Places up to 19 fit; more controls need a higher bitmap, or the loop over the rows would
    // leave it.
    const std::int32_t left = 10 + place % 4 * 157, top = 10 + place / 4 * 60;
    const Rect rect{left, top, left + 147, top + 50};
    // A grey line shows in the picture where the control's place begins.
    device.DrawRectSides(rect, zrbsDrawTop, {1, 0xE0E0E0});
    device.DrawBorder(rect, control.Border->Values());
    const ZRReuse::TextColorSelection color(device, control.ForeColor);
    control.Draw(device, rect);
    ++place;

    bool isPainted = false;
    // Starts below the grey line, which would otherwise count as something painted by the control.
    for (std::int32_t y = rect.top + 2; y < rect.bottom; ++y) {
      const auto* const row = bitmap.Row(y);
      // Pixels carry an opaque alpha in their top byte, hence eight digits here and six in the
      // fill colour.
      isPainted |=
          std::any_of(row + left, row + rect.right, [](auto pixel) { return pixel != 0xFFFFFFFF; });
    }
    EXPECT_TRUE(isPainted) << text;
  }
  // InsertPageHeader gave the collection that report->PageHeader has too, so the count covers what
  // the loop added.
  EXPECT_EQ(controls.Count(), place);

  std::filesystem::create_directories(BUILD_FOLDER "/pictures");
  // Binary mode keeps the bytes of the PNG as they are on platforms that translate line ends.
  std::ofstream(BUILD_FOLDER "/pictures/controls.png", std::ios::binary)
      << EncodeImage(bitmap, platform::ImageFormat::Png);
}

}  // namespace
}  // namespace ZRDefine
