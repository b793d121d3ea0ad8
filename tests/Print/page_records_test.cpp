// What is drawn on the recording device, replayed.
#include <gmock/gmock.h>

#include "Print/Document/FlatPageRecords.h"
#include "Print/Recorders/CzrMetaDevice.h"
#include "Print/every_operation.h"
#include "Reuse/Draw/CDCDevice.h"
#include "Reuse/Messages/CZRException.h"
#include "support/painted_page.h"
#include "support/trace_device.h"

namespace {

using namespace ZRPrint;
using namespace testing_support;
using platform::Bitmap;

constexpr int kWidth = 300, kHeight = 160;

CPageSet NewPageSet() {
  CPageSet pageSet(false);
  pageSet.Setup.PageWidth = kWidth;
  pageSet.Setup.PageHeight = kHeight;
  return pageSet;
}

struct Recorder {
  CPageSet pageSet = NewPageSet();
  CzrMetaDevice device{pageSet};

  std::string Replayed() {
    device.EndPage(nullptr);
    TraceDevice trace;
    PlayPageRecords(pageSet.Pages.back(), trace);
    return trace.Calls();
  }
};

void DrawEverything(CDrawDevice& device) {
  DrawFigures(device);
  DrawLinesAndPictures(device);
  DrawTexts(device);
}

template <class Draw>
std::vector<std::uint32_t> Painted(double zoom, Draw draw) {
  Bitmap bitmap(int(kWidth * zoom), int(kHeight * zoom), 0xFFFFFFFF);
  platform::DeviceContext context(bitmap);
  draw(context);
  return {bitmap.Row(0), bitmap.Row(0) + bitmap.Width() * bitmap.Height()};
}

std::vector<std::uint32_t> Painted(double zoom, const CGeneratedPage& page) {
  return Painted(zoom, [&](platform::DeviceContext& context) {
    PrintPageToDC(page, context, {0, 0, int(kWidth * zoom), int(kHeight * zoom)});
  });
}

TEST(PageRecords, EveryOperationReplaysAndIsStoredPixelForPixel) {
  Recorder recorder;
  DrawEverything(recorder.device);
  recorder.device.EndPage(nullptr);
  CPageSet document(false, &recorder.pageSet);
  document.Setup = recorder.pageSet.Setup;
  UnflattenPageRecords(FlattenPageRecords(recorder.pageSet, recorder.pageSet.Pages[0]), document);

  for (const double zoom : {1.0, 2.5}) {
    const auto direct = Painted(zoom, [&](platform::DeviceContext& context) {
      context.SetTransform(platform::Transform::Scale(zoom, zoom));
      CDCDevice device(context);
      DrawEverything(device);
    });
    EXPECT_TRUE(Painted(zoom, recorder.pageSet.Pages[0]) == direct) << zoom;
    EXPECT_TRUE(Painted(zoom, document.Pages[0]) == direct) << zoom;
  }
}

TEST(PageRecords, SelectOnlyWhatIsDrawnWithAndOnlyOnce) {
  Recorder recorder;
  CDrawDevice& device = recorder.device;
  for (int row = 0; row < 2; ++row) {
    FontSelection font(device, FontOf(u"Sans", 9));
    PenSelection pen(device, CPenData{3});
    FillColorSelection fill(device, 0xFF);
    ClipSelection clip(device, Rect{0, 0, 100, 100});
    for (int column = 0; column < 2; ++column) {
      TextColorSelection color(device, column ? 0xFF : 0);
      device.DrawLabelText(u"a", column, row);
    }
  }
  EXPECT_EQ(recorder.Replayed(),
            "PushClipRect 0 0 100 100\n"
            "SelectFont \"Sans\" 9\n"
            "DrawLabelText \"a\" 0 0\n"
            "SelectTextColor #FF0000\n"
            "DrawLabelText \"a\" 1 0\n"
            "RestoreTextColor\n"
            "DrawLabelText \"a\" 0 1\n"
            "SelectTextColor #FF0000\n"
            "DrawLabelText \"a\" 1 1\n"
            "DeselectFont\n"
            "RestoreTextColor\n"
            "PopClipRect\n");
}

TEST(PageRecords, AClipHidesCutsOrChangesNothing) {
  Recorder recorder;
  CDrawDevice& device = recorder.device;
  device.SetViewOrigin(-100, -50);
  {
    ClipSelection clip(device, Rect{0, 0, 20, 20});
    device.FillRect({0, 0, 20, 20}, 1);
    device.FillRect({20, 0, 40, 20}, 2);
    device.DrawTextInRect(u"below", {0, 20, 20, 40}, {});
    device.FillRect({10, 0, 30, 20}, 3);
    ClipSelection nothing(device, Rect{50, 50, 60, 60});
    device.Rectangle({0, 0, 20, 20});
  }
  device.FillRect({0, 0, 5, 5}, 4);
  EXPECT_EQ(recorder.Replayed(),
            "FillRect 100 50 120 70 #010000\n"
            "PushClipRect 100 50 120 70\n"
            "FillRect 110 50 130 70 #030000\n"
            "FillRect 100 50 105 55 #040000\n"
            "PopClipRect\n");
}

TEST(PageRecords, GridLinesThatTouchAreOneAboveEverythingElse) {
  Recorder recorder;
  CzrPageDevice& device = recorder.device;
  const CPenData pen{1}, red{1, 0xFF};
  device.SetViewOrigin(-10, 0);
  for (int row = 0; row < 3; ++row) {
    for (int column = 0; column < 2; ++column) {
      device.DrawGridVLine(50 + column * 50, row * 20, row * 20 + 20, pen);
      device.DrawGridHLine(row * 20 + 19, column * 50, column * 50 + 50, column ? red : pen);
    }
  }
  device.PushClipRect({20, 0, 30, 100});
  device.DrawGridHLine(80, 0, 100, pen);
  device.DrawGridVLine(30, 0, 100, pen);
  device.ResetClip();
  device.FillRect({0, 0, 1, 1}, 0);
  device.SuppressGridHLine(39);
  device.SuppressGridHLine(80);
  EXPECT_EQ(recorder.Replayed(),
            "FillRect 10 0 11 1 #000000\n"
            "DrawBorderHLine 19 10 60 1 #000000\n"
            "DrawBorderHLine 19 60 110 1 #FF0000\n"
            "DrawBorderVLine 60 0 60 1 #000000\n"
            "DrawBorderHLine 59 10 60 1 #000000\n"
            "DrawBorderVLine 110 0 60 1 #000000\n"
            "DrawBorderHLine 59 60 110 1 #FF0000\n");
}

TEST(PageRecords, PagesAreInsertedMovedWithinTheClip) {
  Recorder nested, recorder;
  {
    ClipSelection clip(nested.device, Rect{0, 10, 50, 20});
    nested.device.FillRect({0, 0, 100, 100}, 1);
  }
  nested.device.EndPage(nullptr);

  recorder.device.SetViewOrigin(-1000, 0);
  for (const std::int32_t shift : {100, 200})
    recorder.device.InsertPageRecords(nested.pageSet.Pages[0], shift);
  ClipSelection clip(recorder.device, Rect{-1000, 0, -980, 400});
  recorder.device.InsertPageRecords(nested.pageSet.Pages[0], 300);
  recorder.device.FillRect({-1000, 0, -990, 1}, 2);
  EXPECT_EQ(recorder.Replayed(),
            "PushClipRect 0 110 50 120\n"
            "FillRect 0 100 100 200 #010000\n"
            "PopClipRect\n"
            "PushClipRect 0 210 50 220\n"
            "FillRect 0 200 100 300 #010000\n"
            "PopClipRect\n"
            "PushClipRect 0 310 20 320\n"
            "FillRect 0 300 100 400 #010000\n"
            "PopClipRect\n"
            "FillRect 0 0 10 1 #020000\n");
}

TEST(PageRecords, PagesBecomeOneBelowTheOther) {
  Recorder recorder;
  for (int page = 0; page < 3; ++page) {
    recorder.device.FillRect({0, 0, 10, 10}, page);
    recorder.device.EndPage(nullptr);
  }
  recorder.device.JoinPages(0, 50);
  ASSERT_EQ(recorder.pageSet.Pages.size(), 1u);
  TraceDevice trace;
  PlayPageRecords(recorder.pageSet.Pages[0], trace);
  EXPECT_EQ(trace.Calls(),
            "FillRect 0 0 10 10 #000000\n"
            "FillRect 0 50 10 60 #010000\n"
            "FillRect 0 100 10 110 #020000\n");
}

TEST(PageRecords, EmptyTextsAreKeptForEditingOnly) {
  Recorder recorder;
  recorder.device.DrawTextInRect(u"", {0, 0, 9, 9}, {});
  EXPECT_EQ(recorder.Replayed(), "");
  CzrMetaDevice editable(recorder.pageSet, true);
  editable.DrawTextInRect(u"", {0, 0, 9, 9}, {});
  editable.EndPage(nullptr);
  TraceDevice trace;
  PlayPageRecords(recorder.pageSet.Pages.back(), trace);
  EXPECT_THAT(trace.Calls(), testing::HasSubstr("DrawTextInRect \"\" 0 0 9 9"));
}

}  // namespace
