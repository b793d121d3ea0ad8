// Draws a page with every operation, at two resolutions, into BUILD_FOLDER/pictures: to be
// looked at after changes. The checks here are those that a picture can't fail by taste.
#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>

#include "Reuse/Draw/CDCDevice.h"
#include "Reuse/Draw/Selections.h"
#include "platform/imaging/picture.h"

namespace {

using namespace ZRReuse;

const Font* FontOf(const char16_t* name, double points, int weight = 400, bool italic = false) {
  // CY counts in ten-thousandths, so 10.5 points become 105000.
  platform::FontDescription font{name, CY{std::int64_t(points * 10000)}};
  font.weight = static_cast<std::int16_t>(weight);
  font.italic = italic;
  return Font::Get(font);
}

void DrawFigures(CDrawDevice& device) {
  FillColorSelection fill(device, 0xF0E0C0);
  // Each pen gets a row of its own, 50 units below the last, so the four rows begin at 10, 60, 110
  // and 160. The last pen has width 0.
  const CPenData pens[] = {{1, 0}, {2, 0x0000C0}, {3, 0x00A000, zrpsDash}, {0, 0}};
  std::int32_t y = 10;
  for (const CPenData& pen : pens) {
    // Holds for one round. The fill colour above holds for all rows.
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
    // Set for this one path and taken back after it, so that the figures of the next row are drawn
    // without it.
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
  // One column for each width. Width 1 also gets a shadow and width 2 the inner lines, so each
  // extra can be seen beside columns without it.
  for (const double width : {0.5, 1.0, 1.5, 2.0, 3.0}) {
    const CPenData pen{width, 0}, inner{1, 0x808080, zrpsDot};
    CBorderData border;
    border.Styles = ZRBorderStyles(15);
    border.Pen = &pen;
    border.InnerPen = &inner;
    border.InnerStyles = ZRBorderStyles(width == 2 ? 15 : 0);
    border.Shadow = width == 1;
    border.ShadowColor = 0xB0B0B0;
    device.DrawBorder({x, 220, x + 60, 250}, border);
    // As x runs through 10, 80, 150, 220 and 290, x / 70 % 5 gives 0 to 4, so each column has
    // another pen style.
    device.DrawBorderSides({x, 260, x + 60, 280}, {width, 0, ZRPenStyle(x / 70 % 5)},
                           ZRBorderStyles(15));
    x += 70;
  }
  // Neighbouring cells with background: no seams, all lines alike.
  for (std::int32_t row = 0; row < 5; ++row)
    for (std::int32_t column = 0; column < 7; ++column) {
      // The right edge of a cell is the left edge of the next, 421 for the first two, so a gap or
      // an overlap from rounding would show between the backgrounds.
      const Rect cell{380 + column * 41, 220 + row * 13, 380 + column * 41 + 41, 233 + row * 13};
      device.FillRect(cell, row % 2 ? 0xFFE8D8 : 0xD8F0E0);
      device.DrawRectSides(cell, ZRBorderStyles(12), {1, 0});
    }
}

void DrawTexts(CDrawDevice& device) {
  std::int32_t y = 300;
  for (const char16_t* name :
       {u"宋体", u"黑体", u"楷体", u"Arial", u"Times New Roman", u"Courier New"}) {
    std::int32_t x = 10;
    for (const double points : {9.0, 10.5, 15.75}) {
      FontSelection font(device, FontOf(name, points));
      device.DrawLabelText(u"合计金额 Invoice total 1,234.56", x, y);
      // Leaves more room after larger type: 207 units after 9 points, 241 after 10.5.
      x += static_cast<std::int32_t>(points * 23);
    }
    y += 24;
  }
  // This selection and those below last until the function ends, where they are undone in reverse
  // order. Each text is therefore drawn with the font selected last before it.
  FontSelection font(device, FontOf(u"宋体", 12, 700, true));
  TextColorSelection color(device, 0x0000FF);
  device.DrawLabelText(u"粗斜体 Bold italic", 10, y);
  for (const double angle : {0.0, 30.0, 90.0, 180.0, 225.0, 300.0})
    device.DrawRotateText(u"旋转 turn", 320, y + 60, angle);
  // A copy, so the font it comes from stays as it is. Font::Get then supplies the one with both
  // lines.
  platform::FontDescription lines = FontOf(u"Arial", 12)->Description();
  lines.underline = lines.strikethrough = true;
  FontSelection decorated(device, Font::Get(lines));
  device.DrawLabelText(u"Underlined, struck out", 10, y + 30);
  device.DrawRotateText(u"Underlined", 500, y + 60, 45);
  SmallerFontSelection smaller(device);
  device.DrawLabelText(u"smaller", 170, y + 30);
  // The third number is the width to fill. The line after it also passes 0.6, the narrowing its
  // text speaks of.
  device.DrawLayoutLine({u"spread over a given width", 10, double(y + 60), 220});
  device.DrawLayoutLine({u"narrowed to 60 percent", 10, double(y + 80), 90, 0.6});
}

// Draws a picture of 60 by 30 and returns it as encoded PNG data, so that the page needs no
// picture file and DrawPicture gets one that came from an encoded image.
platform::Picture TestPicture() {
  platform::Bitmap bitmap(60, 30, 0xFFFFFFFF);
  platform::DeviceContext context(bitmap);
  CDCDevice device(context);
  FillColorSelection fill(device, 0x40C0FF);
  device.Ellipse({4, 4, 40, 26});
  device.DrawLabelText(u"Ab", 40, 8);
  return platform::Picture(EncodeImage(bitmap, platform::ImageFormat::Png));
}

void DrawPictures(CDrawDevice& device) {
  const platform::Picture picture = TestPicture();
  CPictureFormat format;
  format.BackStyle = zrbkNormal;
  format.BackColor = 0xE0E0E0;
  std::int32_t x = 10;
  // Each mode is drawn into a frame larger than the picture, 80 by 80, and into a smaller one, 40
  // by 20.
  for (const auto mode : {zrpsmClip, zrpsmStretch, zrpsmZoom, zrpsmEnsureFullView, zrpsmTile}) {
    format.SizeMode = mode;
    // The number of the mode doubles as the alignment, so that the alignment changes from column
    // to column too.
    format.Alignment = ZRPictureAlignment(mode);
    device.DrawPicture(&picture, {x, 600, x + 80, 680}, format);
    device.DrawPicture(&picture, {x, 690, x + 40, 710}, format);
    x += 90;
  }
  // Goes on at x = 460, where the five columns above have ended. The remainder gives the
  // transparent modes 1, 2, 0 and 1.
  for (int mode = 1; mode <= 4; ++mode, x += 50) {
    format = {};
    format.SizeMode = zrpsmZoom;
    format.RotateMode = ZRPictureRotateMode(mode);
    format.TransparentMode = ZRPictureTransparentMode(mode % 3);
    // A coloured ground makes visible which parts of the picture let it through.
    device.FillRect({x, 600, x + 45, 680}, 0x80FFFF);
    device.DrawPicture(&picture, {x, 600, x + 45, 680}, format);
  }
  // The numbers are negative, so subtracting them moves to the right: image -1 starts at 470 and
  // image -10 at 650.
  for (int image = -1; image >= -10; --image)
    device.DrawSystemImage(ZRSystemImage(image), {450 - image * 20, 690, 470 - image * 20, 710},
                           {});
}

void DrawPage(CDrawDevice& device) {
  // Has to come first, as it covers the whole page. The test later looks for this white at the
  // left edge.
  device.FillRect({0, 0, 700, 720}, kWhite);
  DrawFigures(device);
  DrawBorders(device);
  DrawTexts(device);
  DrawPictures(device);
  // From here on coordinates are tenths of a unit. The bars are 0.8 wide and start 1.7 apart, so
  // most of them don't begin on a whole pixel, and uneven rounding would show as a pattern.
  ScaledMode scaled(device, 10);
  for (std::int32_t i = 0; i < 60; ++i)
    device.FillScaledRect({4600 + i * 17, 3000, 4608 + i * 17, 3300}, 0);
}

// The bitmap and the transform grow by the same factor, so DrawPage can use the same 700 by 720
// units at each scale. At 0.6 the bitmap has 420 by 432 pixels.
platform::Bitmap Render(double scale) {
  platform::Bitmap bitmap(int(700 * scale), int(720 * scale));
  platform::DeviceContext context(bitmap);
  context.SetTransform(platform::Transform::Scale(scale, scale));
  CDCDevice device(context);
  DrawPage(device);
  return bitmap;
}

void Save(const platform::Bitmap& bitmap, const std::string& name) {
  const std::filesystem::path folder = BUILD_FOLDER "/pictures";
  std::filesystem::create_directories(folder);
  // Opened as binary, since a text stream may change line ends and so spoil the PNG data.
  std::ofstream(folder / name, std::ios::binary) << EncodeImage(bitmap, platform::ImageFormat::Png);
}

TEST(PagePicture, IsDrawnAtEveryResolution) {
  for (const double scale : {1.0, 0.6, 2.5}) {
    const platform::Bitmap page = Render(scale);
    Save(page, "page-" + std::to_string(int(scale * 100)) + ".png");
    // The figures start at x = 10 or further right, so the first pixel of a row must be the white
    // ground. Another colour means that the ground misses the edge at this scale.
    for (int y = 0; y < page.Height(); y += 7) EXPECT_EQ(page.Row(y)[0], 0xFFFFFFFF);
  }
}

}  // namespace
