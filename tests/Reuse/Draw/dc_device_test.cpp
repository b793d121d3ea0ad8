/*
 * Draws through a CDCDevice onto an in-memory bitmap and compares the pixels with expected rows,
 * ink bounds or single points. Each drawing test builds a Canvas, whose transform scales logical
 * coordinates to bitmap pixels, then paints and reads the bitmap back. Selection objects hold a
 * font, pen, fill, clip or path for their scope, so the braces inside a test decide what is in
 * force at a call. The last test checks picture placement as plain arithmetic, without a canvas.
 */
#include <gtest/gtest.h>

#include <cmath>
#include <set>

#include "Reuse/Draw/CDCDevice.h"
#include "Reuse/Draw/CMeasureFont.h"
#include "Reuse/Draw/CutFigure.h"
#include "Reuse/Draw/DrawText.h"
#include "Reuse/Draw/PicturePlacement.h"
#include "Reuse/Draw/Selections.h"
#include "platform/imaging/picture.h"
#include "support/arcs_and_paths.h"

namespace {

using namespace ZRReuse;
using namespace testing_support;

// Bitmap pixels run alpha, red, green, blue from the top byte, whereas device colours have red in
// the lowest byte, so 0x0000FF paints red.
constexpr std::uint32_t kPaper = 0xFFFFFFFF, kBlack = 0xFF000000;
// Fractional factors put edges between pixels: a cell edge at 15 lands on 5.55 at scale 0.37.
constexpr double kScales[] = {0.37, 0.5, 0.8, 1, 1.25, 1.3333, 2, 3.125, 6.25};

struct Canvas {
  // The device draws through the context and the context into the bitmap, so construction and
  // destruction rely on this member order.
  platform::Bitmap bitmap;
  platform::DeviceContext context;
  CDCDevice device;

  Canvas(int width, int height, double scale = 1)
      : bitmap(int(width * scale), int(height * scale), kPaper),
        context(bitmap),
        device(Scaled(context, scale)) {}

  // Returns the context it was given, so that the transform can be set within the initializer
  // list, before the device is constructed.
  static platform::DeviceContext& Scaled(platform::DeviceContext& context, double scale) {
    context.SetTransform(platform::Transform::Scale(scale, scale));
    return context;
  }
  // One row of a small picture: '#' black, '.' white, '+' between.
  std::string Row(int y) const {
    std::string text;
    for (int x = 0; x < bitmap.Width(); ++x)
      text += bitmap.Row(y)[x] == kBlack ? '#' : bitmap.Row(y)[x] == kPaper ? '.' : '+';
    return text;
  }
  // The first and last column and row that hold ink.
  Rect Ink() const {
    // Starts inside out, so the first inked pixel sets all four sides. Right and bottom lie one
    // past the last ink, and a blank bitmap keeps left greater than right.
    Rect ink{bitmap.Width(), bitmap.Height(), 0, 0};
    for (int y = 0; y < bitmap.Height(); ++y)
      for (int x = 0; x < bitmap.Width(); ++x)
        if (bitmap.Row(y)[x] != kPaper)
          ink = {std::min(ink.left, x), std::min(ink.top, y), std::max(ink.right, x + 1),
                 std::max(ink.bottom, y + 1)};
    return ink;
  }
};

TEST(DCDevice, PaintsSystemColoursAsTheirValues) {
  constexpr OLE_COLOR kButtonFace = 0x8000000F;
  Canvas canvas(4, 2);
  canvas.device.FillRect({0, 0, 1, 2}, kButtonFace);
  canvas.device.DrawPenVLine(1, 0, 2, {1, kButtonFace});
  canvas.device.DrawPenVLine(2, 0, 2, {1, kButtonFace, zrpsDash});
  const FillColorSelection fill(canvas.device, kButtonFace);
  // A zero-width pen gives no outline, which would otherwise cover this one-pixel column and hide
  // the fill.
  const PenSelection noOutline(canvas.device, CPenData{0});
  canvas.device.Rectangle({3, 0, 4, 2});
  for (int x = 0; x < 4; ++x) EXPECT_EQ(canvas.bitmap.Row(0)[x], 0xFFF0F0F0) << x;
}

// Rows are often lower than their font.
TEST(DCDevice, EdgesCutANarrowedFigureLikeTheOneBesideIt) {
  for (const auto align : {zrtaTopRight, zrtaMiddleRight, zrtaBottomRight}) {
    const auto inkOf = [&](std::u16string_view figure) {
      Canvas canvas(60, 40);
      // Five units lower than the font, so the alignment decides which edge of the digits is cut.
      const Rect box{10, 15, 50, 15 + canvas.device.CurrentFont()->Height() - 5};
      CMarkupTextSource source{figure, 0, {.TextAlign = align}, {}};
      // Filled just when the figure must be narrowed, and declared out here because the narrowed
      // font has to stay selected until the text is drawn.
      std::optional<ShrunkFontSelection> shrunk;
      ShowFigureWhole(shrunk, canvas.device, source, {box.Width(), box.Height()});
      EXPECT_EQ(shrunk.has_value(), figure.size() > 4);
      DrawTextSource(canvas.device, source, box);
      return canvas.Ink();
    };
    // Eight digits overflow the 40 units of width and four fit. Equal top and bottom ink shows
    // that narrowing changes neither the height nor the cut.
    const Rect narrowed = inkOf(u"88888888"), beside = inkOf(u"8888");
    EXPECT_EQ(narrowed.top, beside.top) << align;
    EXPECT_EQ(narrowed.bottom, beside.bottom) << align;
    EXPECT_GE(narrowed.left, 10);
    EXPECT_LE(narrowed.right, 50);
  }
}

TEST(DCDevice, CellsLeaveNoSeamsAndLinesAreEquallyThick) {
  for (const double scale : kScales) {
    Canvas canvas(300, 60, scale);
    for (int row = 0; row < 4; ++row)
      for (int column = 0; column < 20; ++column) {
        const Rect cell{column * 15, row * 15, column * 15 + 15, row * 15 + 15};
        canvas.device.FillRect(cell, 0x00FF00);
        canvas.device.DrawRectSides(cell, zrbsDrawRight, {1, 0});
      }
    // Collects the widths of the black runs. A run counts once a green pixel follows it, so the
    // last line, at the bitmap's right edge, is left out.
    std::set<int> thicknesses;
    int run = 0;
    for (int x = 0; x < canvas.bitmap.Width(); ++x) {
      // The middle row lies where the second and third rows of cells meet, so a gap there would
      // show as paper or a blended colour and stop the test.
      const std::uint32_t pixel = canvas.bitmap.Row(canvas.bitmap.Height() / 2)[x];
      ASSERT_TRUE(pixel == 0xFF00FF00 || pixel == kBlack) << scale << ' ' << x;
      if (pixel == kBlack) {
        ++run;
      } else if (run) {
        thicknesses.insert(std::exchange(run, 0));
      }
    }
    EXPECT_EQ(thicknesses.size(), 1u) << scale;
  }
}

TEST(DCDevice, LinesOfTextHaveTheSameExtentAtEveryResolution) {
  for (const char16_t* text : {u"Illinois, 1,234.56 WWW", u"合计金额：123元"}) {
    // CY counts ten-thousandths, so 105000 is 10.5 points.
    const Font* font = Font::Get({u"宋体", CY{105000}});
    const double width = CMeasureFont(font).MeasureLine(text);
    for (const double scale : kScales) {
      Canvas canvas(200, 20, scale);
      FontSelection selection(canvas.device, font);
      canvas.device.DrawLabelText(text, 10, 2);
      const Rect ink = canvas.Ink();
      // Dividing by the scale returns to logical units, in which a bitmap pixel is 1 / scale wide.
      // The tolerance is therefore 3 units at scale 0.5 and 1.16 at 6.25.
      EXPECT_NEAR(ink.left / scale, 10.5, 1 + 1 / scale) << scale;
      EXPECT_NEAR(ink.right / scale, 10 + width, 1.5 + 1 / scale) << scale;
    }
  }
}

TEST(DCDevice, OutlinesEndInsideTheirRectangle) {
  Canvas canvas(8, 5);
  FillColorSelection fill(canvas.device, 0x8080FF);
  // Right and bottom are exclusive: the outline takes columns 1 to 6 and rows 1 to 3, and the fill
  // gets what is left inside.
  canvas.device.Rectangle({1, 1, 7, 4});
  EXPECT_EQ(canvas.Row(0), "........");
  EXPECT_EQ(canvas.Row(1), ".######.");
  EXPECT_EQ(canvas.Row(2), ".#++++#.");
  EXPECT_EQ(canvas.Row(3), ".######.");
  EXPECT_EQ(canvas.Row(4), "........");
}

TEST(DCDevice, ArcsAndPathsPutInkWhereTheyShould) {
  // Pairs each helper with a point its ink must reach and one it must miss. Blended edge pixels
  // count as ink, since the checks look just for paper.
  const struct {
    void (*draw)(CDrawDevice&);
    Point inked, blank;
  } cases[] = {{DrawLineFromArc, {100, 20}, {75, 10}},
               {DrawLineFromEllipseArc, {100, 60}, {75, 30}},
               {DrawTwoHalfCircles, {40, 110}, {40, 130}},
               {DrawRing, {205, 80}, {240, 80}}};
  for (const auto& [draw, inked, blank] : cases) {
    Canvas canvas(300, 160);
    draw(canvas.device);
    EXPECT_NE(canvas.Row(inked.y)[inked.x], '.') << inked.x << ' ' << inked.y;
    EXPECT_EQ(canvas.Row(blank.y)[blank.x], '.') << blank.x << ' ' << blank.y;
  }
}

TEST(DCDevice, APathOutlastsClipsAndPictures) {
  Canvas canvas(8, 3);
  const FillColorSelection fill(canvas.device, OLE_COLOR{0});
  const platform::Picture dot(
      EncodeImage(platform::Bitmap(1, 1, kBlack), platform::ImageFormat::Png));
  {
    const PenSelection noPen(canvas.device, CPenData{0});
    // While the path is open, the rectangle is collected instead of painted, and the picture and
    // clip that follow must leave it intact. FillPath then fills columns 1 to 6, which the clip
    // ending at 4 reduces to 1 to 3.
    const OpenPath path(canvas.device);
    canvas.device.Rectangle({1, 0, 7, 1});
    canvas.device.DrawPicture(&dot, {0, 2, 1, 3}, {.SizeMode = zrpsmStretch});
    const ClipSelection clip(canvas.device, Rect{0, 0, 4, 3});
    canvas.device.FillPath();
  }
  EXPECT_EQ(canvas.Row(0), ".###....");
  EXPECT_EQ(canvas.Row(2), "#.......");
}

TEST(DCDevice, ALineStopsBeforeItsEnd) {
  Canvas canvas(8, 3);
  canvas.device.MoveTo(1, 1);
  canvas.device.LineTo(6, 1);
  EXPECT_EQ(canvas.Row(1), ".#####..");
  // Dashes and gaps are three pixels each at this width, and the second dash is cut short at
  // column 8.
  canvas.device.DrawPenHLine(2, 0, 8, {1, 0, zrpsDash});
  EXPECT_EQ(canvas.Row(2), "###...##");
}

TEST(DCDevice, ClipsNestAndStayWhenTheViewMoves) {
  Canvas canvas(8, 1);
  {
    ClipSelection outer(canvas.device, Rect{1, 0, 6, 1});
    // Logical 100 now falls on column 0, yet the outer clip stays on columns 1 to 5. The inner
    // clip covers 4 to 7, so together they leave 4 and 5.
    canvas.device.SetViewOrigin(100, 0);
    ClipSelection inner(canvas.device, Rect{104, 0, 108, 1});
    canvas.device.FillRect({100, 0, 108, 1}, 0);
  }
  EXPECT_EQ(canvas.Row(0), "....##..");
  // Both clips have ended but the moved origin remains: 107 is column 7, and the rest lies off the
  // bitmap.
  canvas.device.FillRect({107, 0, 110, 1}, 0);
  EXPECT_EQ(canvas.Row(0), "....##.#");
}

TEST(DCDevice, ScaledBarsNeverVanish) {
  Canvas canvas(8, 1);
  // Ten units make one pixel. The bar from 20 to 21 would be a tenth of a pixel wide and is
  // widened to fill column 2, while 40 to 60 gives columns 4 and 5.
  ScaledMode scaled(canvas.device, 10);
  canvas.device.FillScaledRect({20, 0, 21, 1}, 0);
  canvas.device.FillScaledRect({40, 0, 60, 10}, 0);
  EXPECT_EQ(canvas.Row(0), "..#.##..");
}

TEST(DCDevice, HugeLettersAreDrawnWhereTheyShow) {
  Canvas canvas(8, 1);
  // At 3000 points the letter dwarfs the bitmap, which shows the blank margin beside the stem at
  // offset 0 and the inside of the stem at -550.
  const FontSelection font(canvas.device, Font::Get({u"Arial", CY{3000 * 10000}}));
  canvas.device.DrawLabelText(u"I", 0, -2000);
  EXPECT_EQ(canvas.Row(0), "........");
  canvas.device.DrawLabelText(u"I", -550, -2000);
  EXPECT_EQ(canvas.Row(0), "########");
}

TEST(DCDevice, TheBackgroundLeavesOutATransparentPicture) {
  const platform::Picture white(
      EncodeImage(platform::Bitmap(4, 1, kPaper), platform::ImageFormat::Png));
  for (const auto mode : {zrptmOverlying, zrptmBackground}) {
    Canvas canvas(8, 1);
    canvas.device.FillRect({3, 0, 4, 1}, 0x0000FF);
    // The picture is centred on columns 2 to 5 and the black background fills just the columns
    // beside it. The red at column 3 still shows, so neither the background nor the picture's
    // white covers it.
    canvas.device.DrawPicture(&white, {0, 0, 8, 1}, {zrpaCenter, zrpsmClip, 0, zrbkNormal, mode});
    EXPECT_EQ(canvas.Row(0), "##.+..##") << mode;
  }
}

// Nothing hangs or crashes, and the device still draws afterwards.
TEST(DCDevice, OutlivesAbsurdValues) {
  using Format = CTextFormatData;
  const platform::Picture picture(
      EncodeImage(platform::Bitmap(2, 2, kBlack), platform::ImageFormat::Png));
  const Rect rect{2, 2, 60, 40};
  for (const double value : {std::nan(""), HUGE_VAL, -HUGE_VAL, 1e300, 3e9, -1e6, 1e-300, 0.0}) {
    Canvas canvas(64, 48);
    CDCDevice& device = canvas.device;
    // Converting NaN or an out-of-range double to an integer is undefined, and clamp passes NaN
    // through, hence the separate test. 3e9 becomes 2147483647.
    const auto whole =
        std::isnan(value) ? 0 : std::int32_t(std::clamp(value, -2147483648.0, 2147483647.0));

    for (const auto field : {&Format::TextAngle, &Format::CharacterSpacing, &Format::LineSpacing,
                             &Format::ParagraphSpacing, &Format::FontWidthRatio})
      for (const int kind : {0, 1, 2, 3}) {
        CMarkupTextSource source;
        source.Text = u"*壹万元 <u>and <img>1,2147483647,2147483647</img></u>\nmore";
        source.Format.*field = value;
        source.Format.FirstCharIndent = whole;
        source.Format.WordWrap = kind > 0;
        source.Format.HtmlTags = kind == 2;
        if (kind == 3) source.Format.TextOrientation = zrtoU2DR2L0;
        // Kind 0 shifts the value into the upper half of the 64-bit amount, so the font size comes
        // close to the type's limits. The other kinds keep 9 points and vary the layout instead.
        const FontPointSelection size(device, CY{kind == 0 ? std::int64_t{whole} << 32 : 90000});
        DrawTextSource(device, source, rect);
        const ShrunkFontSelection shrunk(device, source, {58, 38}, device.CurrentFont());
        DrawTextSource(device, source, rect);
      }

    const CPenData pen{value, 0, zrpsDash};
    device.DrawBorder(rect,
                      {ZRBorderStyles(15), whole, ZRBorderStyles(15), 1, whole, 0, &pen, &pen});
    {
      const PenSelection selection(device, pen);
      device.Pie({20, 20}, 10, value, 90, PieMode::StrokeAndFill);
      device.AngleArc({20, 20}, whole, 0, value);
      device.EllipseArc(rect, value, 0, true, true, false);
      device.RoundRect(rect, whole, whole);
      device.DrawRotateText(u"a", 5, 5, value);
    }
    // The box can be 536870911 units wide, where laying a two-pixel picture tile by tile would
    // take some 268 million steps.
    for (const auto mode : {zrpsmStretch, zrpsmTile})
      device.DrawPicture(&picture, {0, 0, whole / 4, 10}, {zrpaTopLeft, mode});

    // The ink must match the frame exactly, which would fail if a call above had left a stray clip
    // or transform behind.
    device.FillRect({0, 0, 64, 48}, kWhite);
    device.FrameRectangle(rect);
    EXPECT_EQ(canvas.Ink(), rect) << value;
  }
}

TEST(PicturePlacement, FollowsSizeModeAndAlignment) {
  struct Case {
    Size natural;
    Rect box;
    ZRPictureSizeMode mode;
    ZRPictureAlignment alignment;
    Rect place;
  };
  // The box is 200 by 200. Zoom doubles 100 by 50 to 200 by 100, and centring leaves 50 above and
  // below. EnsureFullView shrinks 400 by 100 to 200 by 50 but leaves 16 by 16 alone. Clip keeps
  // 300 by 300, which overhangs each side by 50.
  const Rect box{10, 20, 210, 220};
  for (const auto& [natural, rect, mode, alignment, place] : std::initializer_list<Case>{
           {{100, 50}, box, zrpsmClip, zrpaBottomRight, {110, 170, 210, 220}},
           {{100, 50}, box, zrpsmStretch, zrpaCenter, box},
           {{100, 50}, box, zrpsmZoom, zrpaTopLeft, {10, 20, 210, 120}},
           {{100, 50}, box, zrpsmZoom, zrpaCenter, {10, 70, 210, 170}},
           {{50, 100}, box, zrpsmZoom, zrpaTopRight, {110, 20, 210, 220}},
           {{16, 16}, box, zrpsmEnsureFullView, zrpaTopLeft, {10, 20, 26, 36}},
           {{400, 100}, box, zrpsmEnsureFullView, zrpaBottomLeft, {10, 170, 210, 220}},
           {{300, 300}, box, zrpsmClip, zrpaCenter, {-40, -30, 260, 270}}}) {
    EXPECT_EQ(PlacePicture(natural, rect, {alignment, mode}), place) << mode << ' ' << alignment;
  }
}

}  // namespace
