/*
 * Records what the drawing helpers ask of a device instead of looking at pixels. Most tests give a
 * TraceDevice to one helper and compare the text from Calls(), one line for each operation, so
 * both the order and the numbers of the calls count. A bare Calls() after a selection drops what
 * has been recorded so far, and the expected text then begins with the helper's own work. The
 * placement tests need no device and compare rectangles directly.
 */
#include <gtest/gtest.h>

#include <sstream>

#include "Reuse/Draw/DrawShape.h"
#include "Reuse/Draw/DrawText.h"
#include "Reuse/Draw/MoneyColumn.h"
#include "Reuse/Draw/RectPlacement.h"
#include "Reuse/Draw/Selections.h"
#include "support/trace_device.h"

namespace {

using namespace testing_support;

TEST(DrawText, TheFormatPicksTheOperation) {
  struct Case {
    const char* operation;
    CTextFormatData format;
  };
  CTextFormatData angle, oriented, justified, narrow;
  angle.TextAngle = 30;
  // This format has an angle as well as an orientation, so its case shows that the orientation
  // decides before the angle does.
  oriented.TextOrientation = zrtoU2DR2L0;
  oriented.TextAngle = 30;
  justified.TextAlign = zrtaTopJustiy;
  narrow.FontWidthRatio = 0.9;
  for (const auto& [operation, format] :
       {Case{"DrawTextInRect", {}}, Case{"DrawAngleText", angle},
        Case{"DrawOrientedText", oriented}, Case{"DrawFormatText", justified},
        Case{"DrawFormatText", narrow}}) {
    TraceDevice device;
    DrawTextByFormat(device, u"x", {0, 0, 10, 10}, format);
    const std::string calls = device.Calls();
    // The text up to the first blank is the name of the first recorded call, so the operation has
    // to come before any other call.
    EXPECT_EQ(calls.substr(0, calls.find(' ')), operation);
  }
}

TEST(DrawText, AColourTagColoursTheRest) {
  TraceDevice device;
  DrawTextByFormat(device, u"[_color#=rgb(255,0,0)]Total", {0, 0, 10, 10}, {});
  // The tag is matched by case: in capitals it is drawn as part of the text, and no colour is
  // selected or restored.
  DrawTextByFormat(device, u"[_COLOR#=rgb(255,0,0)]x", {0, 0, 10, 10}, {});
  EXPECT_EQ(device.Calls(),
            "SelectTextColor #FF0000\n"
            "DrawTextInRect \"Total\" 0 0 10 10 align 33\n"
            "RestoreTextColor\n"
            "DrawTextInRect \"[_COLOR#=rgb(255,0,0)]x\" 0 0 10 10 align 33\n");
}

TEST(DrawText, SpreadCharactersStandInTheMiddleOfTheirShares) {
  TraceDevice device;
  // The widths of the characters come from the selected font, so the selection has to last until
  // the last spread text is drawn.
  const FontSelection font(device, Font::Get({u"宋体", CY{90000}}));  // digits of 6 pixels
  device.Calls();
  // Two characters over 40 pixels get 20 each, and a digit of 6 leaves (20 - 6) / 2 = 7 before it,
  // hence 7 and 27. Running from 40 down to 0 gives 33 and 13. At 90 and 270 degrees the span runs
  // along y and the 5 is the x.
  DrawCharsSpread(device, u"12", 0, 40, 5);
  DrawCharsSpread(device, u"12", 40, 0, 5, 180);
  DrawCharsSpread(device, u"12", 40, 0, 5, 90);
  DrawCharsSpread(device, u"12", 0, 40, 5, 270);
  EXPECT_EQ(device.Calls(),
            "DrawRotateText \"1\" 7 5 0\nDrawRotateText \"2\" 27 5 0\n"
            "DrawRotateText \"1\" 33 5 180\nDrawRotateText \"2\" 13 5 180\n"
            "DrawRotateText \"1\" 5 33 90\nDrawRotateText \"2\" 5 13 90\n"
            "DrawRotateText \"1\" 5 7 270\nDrawRotateText \"2\" 5 27 270\n");
}

TEST(DrawShape, KeepsItsKindOfSides) {
  struct Case {
    ZRShapeType type;
    ZRBackStyle fill;
    double pen;
    const char* call;
  };
  // Circle and square take the shorter side, 40, and stand in the middle of the 100: from 30 to
  // 70. A pen of width 0 leaves the fill alone, so a transparent shape or a line then draws
  // nothing.
  for (const auto& [type, fill, pen, call] :
       std::initializer_list<Case>{{zrsbtCircle, zrbkNormal, 1, "Ellipse 30 0 70 40\n"},
                                   {zrsbtEllipse, zrbkTransparent, 1, "FrameEllipse 0 0 100 40\n"},
                                   {zrsbtSquare, zrbkTransparent, 1, "FrameRectangle 30 0 70 40\n"},
                                   {zrsbtRoundRect, zrbkNormal, 0, "RoundRect 0 0 100 40 8 6\n"},
                                   {zrsbtRectangle, zrbkTransparent, 0, ""},
                                   {zrsbtLine, zrbkNormal, 1, "MoveTo 50 0\nLineTo 50 40\n"},
                                   {zrsbtLine, zrbkNormal, 0, ""}}) {
    TraceDevice device;
    DrawShape(device, {type, zrltTopCenterToBottomCenter, 8, 6, fill}, {0, 0, 100, 40}, {pen});
    std::string figures, line;
    // Selecting pens and fill colours is left out, so that a case names just its figure.
    for (std::istringstream calls(device.Calls()); std::getline(calls, line);)
      if (line.find("Pen") == line.npos && line.find("FillColor") == line.npos)
        figures += line + '\n';
    EXPECT_EQ(figures, call) << type;
  }
}

TEST(DrawShape, MarkersWithoutAPenAreOnlyFilled) {
  TraceDevice device;
  const PenSelection pen(device, CPenData{0});
  device.Calls();
  // Without a pen the check inside the square is not drawn, the cross leaves no call at all, and
  // the triangle fills its path without stroking it.
  DrawPointMarker(device, {0, 0, 8, 8}, zrpmsSquareCheck);
  DrawPointMarker(device, {0, 0, 8, 8}, zrpmsCross);
  DrawPointMarker(device, {0, 0, 8, 8}, zrpmsTriangle);
  EXPECT_EQ(device.Calls(),
            "Rectangle 0 0 8 8\n"
            "BeginPath\nMoveTo 4 0\nLineTo 0 8\nLineTo 8 8\nClosePath\nFillPath\n");
}

TEST(DrawShape, CurvesPassThroughTheirPoints) {
  TraceDevice device;
  const std::vector<Point> points{{0, 0}, {10, 0}, {20, 10}};
  // One point makes no curve, and not even a pen is selected for it.
  DrawSmoothPolyline(device, std::span(points).first(1), {});
  EXPECT_EQ(device.Calls(), "");
  // Each CurveTo ends in a given point. The controls around the middle point, (7,-1) and (15,2),
  // lie on opposite sides of it, so that the curve runs through (10,0) without a sharp corner.
  DrawSmoothPolyline(device, points, {});
  EXPECT_EQ(device.Calls(),
            "SelectPen 1 #000000\nBeginPath\nMoveTo 0 0\n"
            "CurveTo 4 0 7 -1 10 0\nCurveTo 15 2 16 6 20 10\n"
            "StrokePath\nDeselectPen\n");
}

// The digits from the right, as the cells of 10 pixels show them.
std::string MoneyDigits(std::u16string_view value, int places) {
  TraceDevice device;
  // The cell is 20 pixels wider than its grid, which leaves room for two more characters of 10
  // pixels to the left of the places.
  DrawMoneyValueCell(device, {0, 0, places * 10 + 20, 20}, {places, places * 10}, value);
  std::string digits, line;
  // Lines without quotation marks are not texts; from the others the part between the first and
  // the last mark is taken.
  for (std::istringstream calls(device.Calls()); std::getline(calls, line);)
    if (const auto start = line.find('"'); start != line.npos)
      digits += line.substr(start + 1, line.rfind('"') - start - 1);
  return digits;
}

TEST(MoneyColumn, GivesEveryDigitItsPlace) {
  // Amounts are filled up to two decimals, 1234.5 to 1234.50, and lose their point and commas; a
  // sign follows the highest digit. Without a whole part no zero is added before the decimals, and
  // an empty value draws nothing.
  EXPECT_EQ(MoneyDigits(u"1234.5", 10), "054321");
  EXPECT_EQ(MoneyDigits(u"-12", 10), "0021-");
  EXPECT_EQ(MoneyDigits(u"¥1,234.56", 10), "654321¥");
  EXPECT_EQ(MoneyDigits(u".5", 10), "05");
  EXPECT_EQ(MoneyDigits(u"", 10), "");
  // Eight digits on six places: the two left over take the 20 pixels beside the grid. The ten
  // digits of the next amount would not fit even so, and it is drawn as one text, from left to
  // right.
  EXPECT_EQ(MoneyDigits(u"123456.78", 6), "87654321");  // the cell has room beside the grid
  // Never a shortened amount.
  EXPECT_EQ(MoneyDigits(u"12345678.90", 6), "12345678.90");
}

TEST(MoneyColumn, LinesAndNamesFollowThePlaces) {
  TraceDevice device;
  // Four places over 40 pixels are 10 each, with the title above and the names below the middle.
  // The line between 元 and 角 has the second colour and full width, the others are thinner. Colours
  // keep red in the lowest byte, so 0x0000FF is recorded as #FF0000.
  DrawMoneyTitleCell(device, {0, 0, 40, 20}, {4, 40, 0, 0x0000FF}, u"金额");
  EXPECT_EQ(device.Calls(),
            "DrawPenHLine 10 0 40 1 #000000\n"
            "DrawTextInRect \"金额\" 0 0 40 10 align 34\n"
            "DrawPenVLine 29 11 20 0.5 #000000\n"
            "DrawPenVLine 19 11 20 1 #FF0000\n"
            "DrawPenVLine 9 11 20 0.5 #000000\n"
            "SelectSmallerFont\n"
            "DrawTextInRect \"分\" 30 11 40 20 align 34\n"
            "DrawTextInRect \"角\" 20 11 30 20 align 34\n"
            "DrawTextInRect \"元\" 10 11 20 20 align 34\n"
            "DrawTextInRect \"十\" 0 11 10 20 align 34\n"
            "RestoreSmallerFont\n");
}

TEST(RectPlacement, DocksAnchorsAndCentres) {
  Rect area{0, 0, 100, 50}, first{5, 5, 35, 20}, second{5, 5, 35, 20}, rest{1, 2, 3, 4};
  // Each docked rectangle keeps its own extent in one direction and is cut from the area, so the
  // order matters: the left one takes 30 of the width, and the bottom one gets the 70 that are
  // left.
  DockRect(first, zrdsLeft, area);
  DockRect(second, zrdsBottom, area);
  EXPECT_EQ(first, (Rect{0, 0, 30, 50}));
  EXPECT_EQ(second, (Rect{30, 35, 100, 50}));
  DockRect(rest, zrdsFill, area);
  EXPECT_EQ(rest, (Rect{30, 0, 100, 35}));
  EXPECT_TRUE(area.IsEmpty());

  const auto anchored = [](int anchors, ZRDockStyle dock) {
    Rect rect{10, 10, 20, 20};
    // The parent has grown by 5 in width and 7 in height. Both sides anchored stretch the
    // rectangle, the right one alone moves it. A rectangle docked to the top can still grow
    // downwards by 7, but one docked to the left ignores the bottom anchor.
    ApplyAnchors(rect, ZRAnchorStyles(anchors), dock, 5, 7);
    return rect;
  };
  EXPECT_EQ(anchored(zrasLeft | zrasRight, zrdsNone), (Rect{10, 10, 25, 20}));
  EXPECT_EQ(anchored(zrasRight | zrasTop, zrdsNone), (Rect{15, 10, 25, 20}));
  EXPECT_EQ(anchored(zrasBottom, zrdsTop), (Rect{10, 10, 20, 27}));
  EXPECT_EQ(anchored(zrasBottom, zrdsLeft), (Rect{10, 10, 20, 20}));

  Rect centred{0, 0, 10, 10};
  // Half of the free width, (100 - 10) / 2 = 45, goes before the rectangle; its vertical place is
  // left as it was.
  CenterRectIn(centred, zrcsHorizontal, zrdsNone, {0, 0, 100, 100});
  EXPECT_EQ(centred, (Rect{45, 0, 55, 10}));
}

}  // namespace
