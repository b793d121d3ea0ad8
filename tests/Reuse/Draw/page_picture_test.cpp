// Draws pages with every operation, at several resolutions, into BUILD_FOLDER/pictures: to be
// looked at after changes. dc_device_test.cpp checks what can be counted.
#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>

#include "Reuse/Draw/CDCDevice.h"
#include "Reuse/Draw/CMarkupTextSource.h"
#include "Reuse/Draw/DrawShape.h"
#include "Reuse/Draw/DrawText.h"
#include "Reuse/Draw/MoneyColumn.h"
#include "Reuse/Draw/Selections.h"
#include "platform/imaging/picture.h"
#include "support/folders.h"

namespace {

using namespace ZRReuse;

// Points become the ten-thousandths that CY holds, so 10.5 gives 105000.
const Font* FontOf(const char16_t* name, double points, int weight = 400, bool italic = false) {
  platform::FontDescription font{name, CY{std::int64_t(points * 10000)}};
  font.weight = static_cast<std::int16_t>(weight);
  font.italic = italic;
  return Font::Get(font);
}

void DrawFigures(CDrawDevice& device) {
  // The fill lasts for the whole function, while each pen below lasts for one row and gives way
  // before the next is selected.
  FillColorSelection fill(device, 0xF0E0C0);
  const CPenData pens[] = {{1, 0}, {2, 0x0000C0}, {3, 0x00A000, zrpsDash}, {0, 0}};
  std::int32_t y = 10;
  for (const CPenData& pen : pens) {
    PenSelection selection(device, pen);
    device.Rectangle({10, y, 60, y + 40});
    device.FrameRectangle({70, y, 120, y + 40});
    device.RoundRect({130, y, 180, y + 40}, 16, 16);
    device.Ellipse({190, y, 240, y + 40});
    device.FrameEllipse({250, y, 300, y + 40});
    device.Pie({330, y + 20}, 20, 30, 330, PieMode::StrokeAndFill);
    device.AngleArc({375, y + 20}, 18, 0, 120);
    device.EllipseArc({400, y, 450, y + 40}, 0, 200, true, true, false);
    device.EllipseArc({460, y, 510, y + 40}, 90, 0, true, false, true);
    device.MoveTo(520, y);
    device.LineTo(560, y);
    device.LineTo(560, y + 30);
    device.LineTo(520, y + 38);
    device.MoveTo(570, y);
    device.CurveTo({580, y + 60}, {600, y - 20}, {620, y + 38});
    // This is a setting of the device and outlives the path, so it is put back below; otherwise it
    // would still hold for later figures.
    device.PathOpen = true;
    device.BeginPath();
    device.MoveTo(630, y);
    device.LineTo(680, y + 10);
    device.LineTo(640, y + 38);
    device.ClosePath();
    device.StrokeAndFillPath();
    device.PathOpen = false;
    y += 50;
  }
}

void DrawBorders(CDrawDevice& device) {
  std::int32_t x = 10;
  for (const double width : {0.5, 1.0, 1.5, 2.0, 3.0}) {
    // The border holds pointers to both pens, so they have to live until DrawBorder is done.
    const CPenData pen{width, 0}, inner{1, 0x808080, zrpsDot};
    CBorderData border;
    border.Styles = ZRBorderStyles(15);
    border.Pen = &pen;
    border.InnerPen = &inner;
    // The extras are shown once each: the width 2 gets inner lines, the width 1 a shadow.
    border.InnerStyles = ZRBorderStyles(width == 2 ? 15 : 0);
    border.Shadow = width == 1;
    border.ShadowColor = 0xB0B0B0;
    device.DrawBorder({x, 220, x + 60, 250}, border);
    // x runs 10, 80, 150, 220, 290, and divided by 70 that gives 0 to 4, so each frame has another
    // pen style.
    device.DrawBorderSides({x, 260, x + 60, 280}, {width, 0, ZRPenStyle(x / 70 % 5)},
                           ZRBorderStyles(15));
    x += 70;
  }
  // Neighbouring cells with background: no seams, all lines alike.
  for (std::int32_t row = 0; row < 5; ++row)
    for (std::int32_t column = 0; column < 7; ++column) {
      // A cell begins exactly where its neighbour ends. At 150 dpi the scale is 1.5625, so many of
      // these edges fall between pixels, and that is where a seam would show.
      const Rect cell{380 + column * 41, 220 + row * 13, 380 + column * 41 + 41, 233 + row * 13};
      device.FillRect(cell, row % 2 ? 0xFFE8D8 : 0xD8F0E0);
      // The next cell is filled after these lines are drawn, so a fill that reached too far would
      // cover them.
      device.DrawRectSides(cell, ZRBorderStyles(12), {1, 0});
    }
}

void DrawLabels(CDrawDevice& device) {
  const std::int32_t y = 310;
  FontSelection font(device, FontOf(u"宋体", 12, 700, true));
  // Red is the lowest byte. The colour holds to the end of the function, also for the fonts
  // selected later.
  TextColorSelection color(device, 0x0000FF);
  device.DrawLabelText(u"粗斜体 Bold italic", 10, y);
  // All six texts turn about one point; the leading blanks keep their characters apart in the
  // middle.
  for (const double angle : {0.0, 45.0, 90.0, 180.0, 225.0, 300.0})
    device.DrawRotateText(u"   旋转", 320, y + 50, angle);
  platform::FontDescription lines = FontOf(u"Arial", 12)->Description();
  lines.underline = lines.strikethrough = true;
  FontSelection decorated(device, Font::Get(lines));
  device.DrawLabelText(u"Underlined, struck out", 10, y + 30);
  device.DrawRotateText(u"Underlined", 420, y + 60, 45);
  // This selection also lasts to the end, so the two layout lines below are drawn in the smaller
  // font too.
  SmallerFontSelection smaller(device);
  device.DrawLabelText(u"smaller", 170, y + 30);
  // The fourth value is the width to fill: here the characters are spread to reach 220, in the
  // next line they are narrowed by the ratio 0.6 as well.
  device.DrawLayoutLine({u"spread over a given width", 10, double(y + 60), 220});
  device.DrawLayoutLine({u"narrowed to 60 percent", 10, double(y + 80), 90, 0.6});
}

platform::Picture TestPicture() {
  platform::Bitmap bitmap(60, 30, 0xFFFFFFFF);
  platform::DeviceContext context(bitmap);
  CDCDevice device(context);
  FillColorSelection fill(device, 0x40C0FF);
  device.Ellipse({4, 4, 40, 26});
  device.DrawLabelText(u"Ab", 40, 8);
  // Encoding the bitmap and making the picture from the result takes the same way as a picture
  // that comes from a file.
  return platform::Picture(EncodeImage(bitmap, platform::ImageFormat::Png));
}

void DrawPictures(CDrawDevice& device) {
  const platform::Picture picture = TestPicture();
  CPictureFormat format;
  format.BackStyle = zrbkNormal;
  format.BackColor = 0xE0E0E0;
  // Size modes to the right, alignments downwards; in a box that is large enough and one that is
  // not.
  for (int mode = zrpsmClip; mode <= zrpsmTile; ++mode)
    for (int alignment = zrpaTopLeft; alignment <= zrpaBottomRight; ++alignment) {
      format.SizeMode = ZRPictureSizeMode(mode);
      format.Alignment = ZRPictureAlignment(alignment);
      // A size mode takes 125 across: a box of 70, a gap of 5, a box of 40 and a gap of 10.
      // Alignments are 50 apart with boxes 45 high. The picture of 60 by 30 fits into the first
      // box but not into the second.
      const std::int32_t x = mode * 125 - 115, y = 380 + alignment * 50;
      device.DrawPicture(&picture, {x, y, x + 70, y + 45}, format);
      device.DrawPicture(&picture, {x + 75, y, x + 115, y + 25}, format);
    }
  for (int mode = 1; mode <= 4; ++mode) {
    // Starting afresh drops the background and the alignment that the loops above have left in the
    // format.
    format = {};
    format.SizeMode = zrpsmZoom;
    format.RotateMode = ZRPictureRotateMode(mode);
    // The remainder takes the values 1, 2, 0, 1, so every one of the three occurs beside the four
    // rotations.
    format.TransparentMode = ZRPictureTransparentMode(mode % 3);
    const Rect box{640, 368 + mode * 62, 690, 425 + mode * 62};
    // A coloured ground shows which parts of the picture are transparent.
    device.FillRect(box, 0x80FFFF);
    device.DrawPicture(&picture, box, format);
  }
  // The numbers are negative, so subtracting them moves to the right: -1 stands from 10 to 30, -10
  // from 190 to 210.
  for (int image = -1; image >= -10; --image)
    device.DrawSystemImage(ZRSystemImage(image), {-10 - image * 20, 690, 10 - image * 20, 710}, {});
}

void DrawFigurePage(CDrawDevice& device) {
  DrawFigures(device);
  DrawBorders(device);
  DrawLabels(device);
  DrawPictures(device);
  // From here on coordinates are tenths: 5600 is 560. The bars are 0.8 wide and 1.7 apart, finer
  // than whole units could place them.
  ScaledMode scaled(device, 10);
  for (std::int32_t i = 0; i < 60; ++i)
    device.FillScaledRect({5600 + i * 17, 3100, 5608 + i * 17, 3400}, 0);
}

// The faces that templates name most, in the usual sizes and in every style.
void DrawFacePage(CDrawDevice& device) {
  std::int32_t y = 6;
  // The last name belongs to no font, so that the page also shows what stands in for an unknown
  // family.
  for (const char16_t* name : {u"宋体", u"黑体", u"楷体", u"微软雅黑", u"Arial", u"Times New Roman",
                               u"Courier New", u"no such face"}) {
    for (const double points : {9.0, 10.5}) {
      // Plain, bold and italic stand side by side, 232 apart.
      for (const int style : {0, 1, 2}) {
        FontSelection font(device, FontOf(name, points, style == 1 ? 700 : 400, style == 2));
        device.DrawLabelText(u"增值税发票，合计：Qty 1,234.56。", 6 + style * 232, y);
      }
      y += 19;
    }
    FontSelection font(device, FontOf(name, 15, 700));
    device.DrawLabelText(u"销售单（“副本”）、¥￥€ ±×℃ №① m² é 𠮷？！Billing", 6, y);
    // Each face takes 2 * 19 + 46 = 84, so the eight of them end at 678, within the page of 720.
    y += 46;
  }
}

// Adjacent literals are joined, so the amount reads 1,234,567.89. Wrapping meets Chinese text, a
// long number, quotation marks, Latin words and a hard line break here.
constexpr std::u16string_view kContract =
    u"本合同一式两份，双方各执一份，自签字之日起生效（含附件）。付款金额为￥1,234,567."
    u"89元，逾期按日加收"
    u"“万分之五”的违约金；Any change must be made in writing and signed by both parties.\r\n"
    u"*壹佰贰拾叁万肆仟伍佰陆拾柒元捌角玖分";

// Texts in frames, as text boxes draw them.
void DrawTextPage(CDrawDevice& device) {
  const FontSelection font(device, FontOf(u"宋体", 9));
  const auto box = [&](std::u16string_view text, const Rect& rect, const CTextFormatData& format) {
    device.FrameRectangle(rect);
    // The text keeps 2 away from the frame on every side, so whatever overflows is easy to see
    // against the line.
    DrawTextByFormat(device, text, rect.ShrunkBy(2), format);
  };

  std::int32_t x = 10;
  // Besides its alignment, three of the four boxes show one more setting each: an indent, line
  // spacing or character spacing.
  for (const int align : {17, 34, 68, 144}) {
    CTextFormatData format;
    format.WordWrap = 1;
    format.TextAlign = ZRTextAlign(align);
    if (align == 17) format.FirstCharIndent = 24;
    if (align == 68) format.LineSpacing = 3;
    if (align == 144) format.CharacterSpacing = 1;
    box(kContract, {x, 10, x + 165, 150}, format);
    x += 170;
  }

  x = 10;
  // The seven boxes are 97 apart and end at 684, just inside the page width of 700.
  for (const int orientation : {5, 9, 22, 25, 38, 54, 58}) {
    CTextFormatData format;
    format.WordWrap = 1;
    format.TextAlign = zrtaTopLeft;
    format.TextOrientation = ZRTextOrientation(orientation);
    box(u"竖排文字，共三行：Vertical 12.5，完。", {x, 160, x + 92, 270}, format);
    x += 97;
  }

  x = 10;
  for (const double angle : {30.0, 90.0, 135.0, 200.0, 300.0, -45.0}) {
    CTextFormatData format;
    format.TextAngle = angle;
    box(u"斜排 angle", {x, 280, x + 92, 350}, format);
    x += 97;
  }

  // The boxes below are too narrow for some of their texts: one is narrowed, one ends in an
  // ellipsis, and one is aligned to the right without either.
  CTextFormatData narrow, shortened;
  narrow.FontWidthRatio = 0.6;
  shortened.EndEllipsis = 1;
  box(u"收缩到百分之六十的宽度 60%", {10, 360, 130, 380}, narrow);
  box(u"放不下的文字以省略号结束", {140, 360, 230, 380}, shortened);
  box(u"右对齐且放不下的文字 0123456789", {240, 360, 330, 380}, {0, 0, zrtaMiddleRight});
  box(u"[_color#=rgb(200,0,0)]红色 -12.50", {340, 360, 430, 380}, {0, 0, zrtaMiddleRight});

  // Ten places over 200 pixels are 20 each.
  const CMoneyGrid grid{10, 200, 0x808080, 0x0000FF};
  device.FrameRectangle({10, 390, 211, 470});
  DrawMoneyTitleCell(device, {10, 390, 210, 430}, grid, u"金额");
  DrawMoneyValueCell(device, {10, 430, 210, 450}, grid, u"¥12,345.67");
  // Thirteen digits are more than the ten places, and the cell is no wider than its grid, so the
  // amount is drawn as one text instead of digit by digit.
  DrawMoneyValueCell(device, {10, 450, 210, 470}, grid, u"12345678901.25");
  DrawMoneyTitleValueCell(device, {230, 390, 430, 430}, grid, u"-8.5");

  x = 450;
  // Fourteen markers of 13, 17 apart, reach from 450 to 684.
  for (int style = 0; style <= 13; ++style, x += 17)
    DrawFilledPointMarker(device, {x, 395, x + 13, 408}, ZRPointMarkerStyle(style), {1}, 0x60D0FF);
  const std::vector<Point> curve{{450, 460}, {480, 420}, {510, 450},
                                 {560, 425}, {620, 462}, {680, 430}};
  DrawSmoothPolyline(device, curve, {2, 0xC04000});
  CMarkupTextSource markup;
  // The last tag stays open on purpose of the line it draws: after 姓名 it goes on to the right edge
  // of the box.
  markup.Text =
      u"<b>合同</b>金额<font color=#FF0000><font size=14>12,345.67</font></font>元，面积 "
      u"20m<sup>2</sup>，"
      u"H<sub>2</sub>O；<icon>1</icon>同意 <icon>0</icon>不同意。<br><u>签字</u> <i>italic</i> "
      u"<strike>作废</strike> <font face=Wingdings>þ¨ýü</font><p><U>姓名：</U>";
  markup.Format.WordWrap = 1;
  markup.Format.TextAlign = zrtaTopLeft;
  device.FrameRectangle({450, 480, 680, 590});
  device.DrawMarkupText(markup, {452, 482, 678, 588}, true);

  const FontSelection large(device, FontOf(u"Arial", 12));
  // Thirteen digits share the 200 pixels from 10 to 210, about 15.4 each.
  DrawCharsSpread(device, u"6901234567892", 10, 210, 480);
  // Turned by 90 degrees the span is vertical: eight digits climb from 560 to 480 at x 230, 10
  // pixels each.
  DrawCharsSpread(device, u"69012345", 560, 480, 230, 90);
}

platform::Bitmap Render(void (*draw)(CDrawDevice&), int dotsPerInch) {
  // The pages are laid out in units of 1/96 inch, so at 96 dpi a unit is one pixel and at 300 dpi
  // it is 3.125.
  const double scale = dotsPerInch / 96.0;
  platform::Bitmap bitmap(int(700 * scale), int(720 * scale), 0xFFFFFFFF);
  platform::DeviceContext context(bitmap);
  // The scale belongs to the context, so the drawing functions use the same coordinates at every
  // resolution.
  context.SetTransform(platform::Transform::Scale(scale, scale));
  CDCDevice device(context);
  draw(device);
  return bitmap;
}

void Save(const platform::Bitmap& bitmap, const std::string& name) {
  const std::filesystem::path folder = BUILD_FOLDER "/pictures";
  // Folders that already exist are no error, so the test can be repeated and replaces its earlier
  // pictures.
  std::filesystem::create_directories(folder);
  std::ofstream(folder / name, std::ios::binary) << EncodeImage(bitmap, platform::ImageFormat::Png);
}

// How dark the page is in each of 10 by 10 squares, from 0 to 1.
std::vector<double> Shades(const platform::Bitmap& bitmap) {
  std::vector<double> shades(100);
  // Dividing by the pixels of one square makes the sums comparable between bitmaps of different
  // sizes.
  const double pixels = bitmap.Width() * bitmap.Height() / 100.0;
  // Whole-number division finds the square: on a page of 700 by 720 the pixel (350, 100) is in row
  // 1 and column 5, index 15. Only the lowest colour byte counts; at 255 it adds nothing, at 0 a
  // full pixel.
  for (int y = 0; y < bitmap.Height(); ++y)
    for (int x = 0; x < bitmap.Width(); ++x)
      shades[y * 10 / bitmap.Height() * 10 + x * 10 / bitmap.Width()] +=
          (255 - (bitmap.Row(y)[x] & 0xFF)) / 255.0 / pixels;
  return shades;
}

TEST(PagePicture, LooksAlikeAtEveryResolution) {
  for (const auto& [name, draw] :
       {std::pair("figures", &DrawFigurePage), std::pair("texts", &DrawTextPage),
        std::pair("faces", &DrawFacePage)}) {
    // It is emptied for each page, so that a page is compared with itself at 96 dpi and not with
    // another one.
    std::vector<double> first;
    for (const int dotsPerInch : {96, 150, 300}) {
      const platform::Bitmap page = Render(draw, dotsPerInch);
      Save(page, name + ('-' + std::to_string(dotsPerInch)) + ".png");
      const auto shades = Shades(page);
      // The first resolution sets the measure. A square may differ by 0.015 plus a third of its
      // shade, so one of 0.3 passes from 0.185 to 0.415.
      if (first.empty()) first = shades;
      // Blank pages would all look alike, so at least one square has to be darker than a tenth.
      EXPECT_GT(std::ranges::max(shades), 0.1) << name;
      // At 150 dpi a line of one pixel gets two.
      for (std::size_t i = 0; i < shades.size(); ++i)
        EXPECT_NEAR(shades[i], first[i], 0.015 + first[i] / 3) << name << dotsPerInch << ' ' << i;
    }
  }
}

}  // namespace
