/*
 * Runs drawing code against a TraceDevice, which records calls as text, and compares the trace.
 * Reading the trace also empties it, so each comparison covers the calls since the last one.
 */
#include <gtest/gtest.h>

#include "Reuse/Draw/Selections.h"
#include "support/trace_device.h"

namespace {

using namespace testing_support;

TEST(DrawDevice, BordersAreStripsInsideTheRectangle) {
  TraceDevice device;
  const CPenData wide{3, 0x0000FF}, thin{0.4, 0};
  CBorderData border;
  border.Shadow = 1;
  device.DrawBorder({10, 20, 110, 70}, border);
  EXPECT_EQ(device.Calls(),
            "FillRect 14 66 110 70 #000000\n"
            "FillRect 106 24 110 66 #000000\n");

  border = {};
  border.Styles = ZRBorderStyles(zrbsDrawLeft | zrbsDrawBottom);
  border.InnerStyles = ZRBorderStyles(zrbsDrawLeft | zrbsDrawRight);
  border.Pen = &wide;
  // The inner strip starts at 3 + 2 = 5 on the left, after the outer pen and a gap of 2. The right
  // has no outer side, so its strip ends 2 short of 100. The 0.4 pen is drawn 1 wide.
  border.InnerPen = &thin;
  device.DrawBorder({0, 0, 100, 50}, border);
  EXPECT_EQ(device.Calls(),
            "FillRect 0 0 3 50 #FF0000\n"
            "FillRect 0 47 100 50 #FF0000\n"
            "FillRect 5 2 6 45 #000000\n"
            "FillRect 97 2 98 45 #000000\n");
  EXPECT_EQ(BorderLeftWidth(border), 3 + 2 + 1);
  EXPECT_EQ(BorderRightWidth(border), 2 + 1);
}

TEST(DrawDevice, SelectionsEndOnEveryWayOut) {
  TraceDevice device;
  const Font* font = platform::DefaultGuiFont();
  try {
    FontSelection outer(device, font);
    // Selecting the font already in use leaves no trace, on entry or on exit.
    FontSelection same(device, font);
    PenSelection pen(device, CPenData{2, 0xFF0000, zrpsDash});
    EXPECT_EQ(device.CurrentPen().Width, 2);
    // Unwinding destroys the selections in reverse order, so the pen is deselected before the
    // font.
    throw 1;
  } catch (int) {
  }
  EXPECT_EQ(device.Calls(),
            "SelectFont \"宋体\" 9\n"
            "SelectPen 2 #0000FF dash\n"
            "DeselectPen\n"
            "DeselectFont\n");
  EXPECT_EQ(device.CurrentPen(), CPenData{});
}

}  // namespace
