// A small page that uses every operation of the drawing interface.
#pragma once

#include "Reuse/Draw/CMarkupTextSource.h"
#include "Reuse/Draw/Selections.h"
#include "platform/imaging/picture.h"

namespace testing_support {

using namespace ZRReuse;

// CY counts in ten-thousandths, so 9 points are passed as 90000.
inline const Font* FontOf(const char16_t* name, int points, bool italic = false) {
  platform::FontDescription font{name, CY{points * 10000}};
  font.italic = italic;
  return Font::Get(font);
}

// Two pixels: red and blue.
inline const std::shared_ptr<const platform::Picture>& TestPicture() {
  // The picture is encoded at the first call and lives until the program ends, so the raw pointers
  // that callers take with get() stay valid while they draw.
  static const auto picture = [] {
    platform::Bitmap bitmap(2, 1, 0xFFFF0000);
    bitmap.Row(0)[1] = 0xFF0000FF;
    return std::make_shared<const platform::Picture>(
        platform::EncodeImage(bitmap, platform::ImageFormat::Png));
  }();
  return picture;
}

// The pen and the fill colour are held by objects that live to the end of the function, so the
// figures, the arcs and the path are all drawn under the same two selections.
inline void DrawFigures(CDrawDevice& device) {
  const PenSelection pen(device, CPenData{2, 0x0000C0});
  const FillColorSelection fill(device, 0xC0FFC0);
  device.Rectangle({5, 5, 35, 25});
  device.FrameRectangle({40, 5, 70, 25});
  device.RoundRect({75, 5, 105, 25}, 8, 10);
  device.FrameRoundRect({110, 5, 140, 25}, 8, 10);
  device.Ellipse({145, 5, 175, 25});
  device.FrameEllipse({180, 5, 210, 25});
  device.Pie({230, 15}, 10, 20, 300.5, PieMode::Fill);
  device.AngleArc({255, 15}, 10, 0, 120);
  device.EllipseArc({270, 5, 295, 25}, 30, 200, true, true, false);
  // Differs from the arc above in all three flags, so each of them is passed once on and once off.
  device.EllipseArc({270, 5, 295, 25}, 300, 220, false, false, true);
  device.MoveTo(5, 30);
  device.LineTo(40, 45);
  device.CurveTo({60, 60}, {80, 20}, {100, 45});
  // PathOpen is on from before BeginPath until the path is painted, so the device sees it set
  // during each call that builds the path.
  device.PathOpen = true;
  device.BeginPath();
  device.MoveTo(110, 30);
  device.LineTo(140, 30);
  device.LineTo(125, 48);
  device.ClosePath();
  device.StrokeAndFillPath();
  device.PathOpen = false;
}

inline void DrawLinesAndPictures(CDrawDevice& device) {
  const CPenData thin{0.5, 0x00A000}, dashed{1, 0xFF0000, zrpsDash};
  CBorderData border;
  border.Styles = ZRBorderStyles(zrbsDrawLeft | zrbsDrawTop);
  // The border holds only the address of a pen. Both pens are declared before it and so outlive
  // it.
  border.Pen = &dashed;
  device.DrawBorder({150, 30, 170, 48}, border);
  // The styles and the pen set above stay in force: the second border has its outer left and top
  // edges too.
  border.InnerStyles = zrbsDrawRight;
  border.InnerPen = &thin;
  border.Shadow = 1;
  border.ShadowColor = 0x808080;
  device.DrawBorder({180, 30, 210, 50}, border);
  device.DrawRectSides({215, 30, 235, 48}, zrbsDrawBottom, thin);
  device.DrawPenHLine(52, 5, 290, thin);
  device.DrawPenVLine(293, 5, 150, dashed);
  device.FillRect({240, 30, 250, 40}, 0x123456);
  device.DrawPixel(255, 35, 0);
  {
    // Ten units make a pixel here: the first bar runs from 260 to 261.5, the second from 262.2 to
    // 262.5, less than a pixel. The block ends the mode before the picture is placed in plain
    // coordinates.
    const ScaledMode bars(device, 10);
    device.FillScaledRect({2600, 300, 2615, 480}, 0);
    device.FillScaledRect({2622, 300, 2625, 480}, 0);
  }
  CPictureFormat format;
  format.SizeMode = zrpsmStretch;
  format.BackStyle = zrbkNormal;
  format.BackColor = 0x00FFFF;
  format.RotateMode = zrprmLeft;
  device.DrawPicture(TestPicture().get(), {270, 30, 280, 48}, format);
  device.DrawSystemImage(zrsiChecked, {5, 55, 25, 75}, {});
}

inline void DrawTexts(CDrawDevice& device) {
  const FontSelection font(device, FontOf(u"DejaVu Sans", 9));
  device.DrawLabelText(u"Label", 30, 55);
  device.DrawRotateText(u"Turned", 80, 90, 35.5);
  const TextColorSelection color(device, 0xA00000);
  CTextFormatData format;
  format.TextAlign = zrtaMiddleRight;
  format.EndEllipsis = 1;
  device.DrawTextInRect(u"Far too long for its rectangle", {130, 55, 240, 75}, format);
  format.TextAlign = zrtaTopLeft;
  // The format is changed step by step, so EndEllipsis is still on for the wrapped text.
  format.WordWrap = 1;
  format.CharacterSpacing = 0.3;
  format.FirstCharIndent = 12;
  format.FontWidthRatio = 0.9;
  device.DrawFormatText(u"goes on here and is wrapped\nthen begins anew", {5, 95, 110, 150}, format,
                        false, true);
  {
    const SmallerFontSelection smaller(device);
    format.TextOrientation = zrtoU2DR2L1;
    device.DrawOrientedText(u"Upright", {115, 80, 140, 150}, format);
  }
  format.TextAngle = 45;
  device.DrawAngleText(u"Angle", {150, 80, 190, 120}, format);
  // Starts afresh, as the angle, the orientation and the indent would otherwise carry over to the
  // markup text.
  format = {};
  // Answers the picture for number 7, which the img tag below names, and null for other numbers.
  const auto picture = [](std::int32_t number) {
    return number == 7 ? TestPicture().get() : nullptr;
  };
  device.DrawMarkupText({u"<b>Bold</b> <img>7,12,12</img> and <i>slanted</i>", 0, format, picture},
                        {200, 80, 290, 120}, true);
}

}  // namespace testing_support
