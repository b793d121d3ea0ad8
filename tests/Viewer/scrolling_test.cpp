/*
 * Checks the rounding of MulDiv at compile time, then a scrolling window drawn into a bitmap. A
 * resize sets the ranges and places the bars. Bars, keys and the wheel change the position, which
 * reaches OnScrolled as a delta and shifts the pixels. The tests judge by positions, by the count
 * of moves and by pixel colours that carry row numbers.
 */
#include <gmock/gmock.h>

#include "Viewer/CScrollingWindow.h"
#include "Viewer/MulDiv.h"
#include "Viewer/UiPainting.h"
#include "define/Report/CZRReport.h"
#include "support/bitmap_window.h"

using namespace ZRReuse;
using namespace ZRViewer;

namespace {

// Halves round away from zero: 0.5 gives 1, -0.5 gives -1, and minus a third gives 0.
static_assert(MulDiv(1, 1, 2) == 1 && MulDiv(-1, 1, 2) == -1 && MulDiv(1, 1, -3) == 0);
static_assert(MulDiv(2'000'000'000, 96, 192) == 1'000'000'000);
static_assert(MulDiv(5, 7, 0) == -1 && MulDiv(2'000'000'000, 2, 1) == -1);

// Shows a sheet whose rows of pixels each have their number as their colour.
class Sheet final : public CScrollingWindow {
 public:
  Sheet(Size content, Size window) : content_(content) {
    Attach(BitmapDesktop().CreateFrame(*this, *owner_, nullptr, window));
    static_cast<CZRWindowBase&>(*this).OnSize();
  }
  StatedScrollBar& Bar(Axis axis) { return static_cast<StatedScrollBar&>(GetScrollBar(axis)); }
  Point Position() const { return {GetScrollPos(Axis::Horizontal), GetScrollPos(Axis::Vertical)}; }

  int moves = 0;

 private:
  void OnClientSize() override {
    // The range ends at the last pixel: 250 rows in a window of 100 allow positions up to 249 -
    // 100 + 1 = 150.
    SetScrollRange(Axis::Horizontal, content_.width - 1, ClientRect().Width());
    SetScrollRange(Axis::Vertical, content_.height - 1, ClientRect().Height());
    PlaceScrollBars();
  }
  void OnPaintClient(DeviceContext& context, const Rect& exposed) override {
    for (std::int32_t y = exposed.top; y < exposed.bottom; ++y) {
      context.FillRect({exposed.left, y, exposed.right, y + 1}, (y + Position().y) << 8);
    }
  }
  std::int32_t GetLineStep(Axis) override { return 10; }
  void OnScrolled(Axis axis, std::int32_t delta) override {
    ++moves;
    ScrollClient(axis, delta);
  }

  const Size content_;
  const platform::ComPtr<ZRDefine::CZRReport> owner_ = ZRDefine::CZRReport::Create();
};

TEST(Scrolling, BarsShowOnlyWhereNeededAndOneMayCallForTheOther) {
  // A bar takes 17 pixels, leaving 83 of 100. A width of 83 still fits beside the vertical bar; 84
  // brings in the horizontal one.
  const std::tuple<Size, bool, bool> cases[] = {{{100, 100}, false, false},
                                                {{83, 101}, false, true},
                                                {{84, 101}, true, true},
                                                {{101, 83}, true, false}};
  for (const auto& [content, horizontal, vertical] : cases) {
    Sheet sheet(content, {100, 100});
    EXPECT_EQ(sheet.Bar(Axis::Horizontal).IsShown(), horizontal) << content.width;
    EXPECT_EQ(sheet.Bar(Axis::Vertical).IsShown(), vertical) << content.width;
  }
}

TEST(Scrolling, OnlyTheUserMovesTheViewAndNeverPastItsEnds) {
  Sheet sheet({50, 250}, {100, 100});
  sheet.SetScrollPos(Axis::Vertical, 999);
  EXPECT_EQ(sheet.Bar(Axis::Vertical).position, 150);
  sheet.Bar(Axis::Vertical).handler(ScrollCode::LineForward, 0);
  EXPECT_EQ(sheet.moves, 0);

  BitmapWindow& window = BitmapWindow::Of(sheet);
  window.Look();
  sheet.Bar(Axis::Vertical).handler(ScrollCode::ThumbTrack, 120);
  const platform::Bitmap picture = window.Look();
  // Going from 150 to 120 shifts the picture down by 30, so the seam between fresh and moved rows
  // lies between 29 and 30.
  for (const int y : {0, 29, 30, 99}) EXPECT_EQ(picture.Row(y)[5] >> 8 & 0xFF, 120u + y);

  window.SetRect({0, 0, 100, 200});
  EXPECT_EQ(sheet.Position().y, 50);
  EXPECT_EQ(sheet.moves, 1);
}

TEST(Scrolling, KeysAndTheWheel) {
  Sheet sheet({1000, 1000}, {117, 117});
  // Each entry starts where the one before it ended. The client area is 117 - 17 = 100, which is a
  // page, and the last position is 900.
  const std::tuple<int, int, Point> keys[] = {
      {0, VK_DOWN, {0, 10}},        {0, VK_NEXT, {0, 110}},   {zrssCtrl, VK_NEXT, {100, 110}},
      {0, VK_END, {900, 110}},      {0, VK_LEFT, {890, 110}}, {zrssCtrl, VK_END, {890, 900}},
      {zrssCtrl, VK_HOME, {890, 0}}};
  for (const auto& [shift, key, position] : keys) {
    sheet.ScrollByKey(shift, key);
    EXPECT_EQ(sheet.Position(), position) << key;
  }
  // Two notches of 3 lines of 10 pixels give 60. An eighth of a notch is less than a line, yet
  // moves one.
  const std::pair<WheelEvent, int> turns[] = {
      {{-240, 0, 3}, 60}, {{15, 0, 3}, 50}, {{-120, 0, WHEEL_PAGESCROLL}, 150}};
  for (const auto& [wheel, y] : turns) {
    sheet.ScrollByWheel(wheel);
    EXPECT_EQ(sheet.Position().y, y);
  }
}

}  // namespace
