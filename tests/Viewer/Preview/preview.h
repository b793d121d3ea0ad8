// A print preview on bitmaps, with a report of sales and a host that writes its events down.
#pragma once

#include <gmock/gmock.h>

#include "Print/Pages/PageTexts.h"
#include "Print/grid_report.h"
#include "Viewer/Preview/CZRPrintViewer.h"
#include "support/bitmap_window.h"
#include "support/event_log.h"
#include "support/temporary_folder.h"

namespace testing_support {

using namespace ZRPrint;
using namespace ZRViewer;
using namespace ZRReuse;
using platform::ComPtr;

// A page is 384 by 300 pixels, with margins of 30. Below its titles it has eight rows of 24 pixels,
// whose cities are c1, c2 and so on.
class Preview : public testing::Test {
 protected:
  Preview() {
    report->DetailGrid->ColumnTitle->RepeatStyle = zrrsOnPage;
    report->ConnectionString = u"TXT";
    report->QuerySQL = PathOf("sales.csv");
    WriteRows(56);
  }

  std::u16string PathOf(const char* name) const { return (folder.path / name).u16string(); }

  void WriteRows(int count) const {
    std::ofstream file(folder.path / "sales.csv");
    for (int row = 1; row <= count; ++row) file << 'c' << row << ',' << row * 100 << '\n';
  }

  // The main view has exactly this size, and nothing stands around it.
  void OpenBare(Size size) {
    viewer->ShowToolbar = viewer->ShowRuler = 0;
    viewer->BorderStyle = zrvbsNone;
    Open(size);
  }
  void Open(Size size = {800, 600}) {
    ASSERT_EQ(viewer->Site.CreateControlWindow(nullptr, size.width, size.height, nullptr), S_OK);
    viewer->SetReport(report.get());
    viewer->Start();
    events->Take();
  }
  // The preview will show blank pages of these sizes.
  CPageSet& GivePages(const std::vector<Size>& sizes) {
    const auto set = std::make_shared<CPageSet>(false);
    for (const auto [width, height] : sizes) {
      set->Pages.push_back(
          {{.PageWidth = width, .PageHeight = height},
           {},
           std::make_unique<CPageRecords>(platform::ChunkBytes{}, set->Resources())});
    }
    CPrintEngine::Of(*report).SetResultPages(set);
    return *set;
  }

  CPrntPageViewWnd& View() const { return viewer->PageView; }
  BitmapWindow& Frame() const { return BitmapWindow::Of(*viewer); }
  BitmapWindow& ViewWindow() const { return BitmapWindow::Of(View()); }
  BitmapFamily& Family() const { return *Frame().family; }
  StatedToolbar& Toolbar() const { return dynamic_cast<StatedToolbar&>(viewer->GetToolbar()); }
  template <class Handler>
  BitmapWindow& Child(int skipped = 0) const {
    for (BitmapWindow* child : Frame().children) {
      if (dynamic_cast<Handler*>(&child->handler) && skipped-- == 0) return *child;
    }
    throw std::out_of_range("the frame has no such child");
  }

  Rect PageRect(int page) const { return View().State().GetPageRect(page); }
  // The point of the main view that shows this pixel of the page.
  Point At(int page, int x, int y) const {
    const Rect place = View().PageRectToClient(page, {x, y, x + 1, y + 1});
    return {place.left, place.top};
  }
  int ScrollPos(Axis axis = Axis::Vertical) const { return View().GetScrollPos(axis); }
  std::string TextOfPage(int page) const {
    return platform::ToUtf8(GetTextInRect(*viewer->Pages().GetPage(page), {0, 0, 999, 999}).Text);
  }

  void Press(int key, int shift = 0) const { Frame().handler.OnKeyDown(shift, key); }
  void Turn(int notches, int shift = 0) const {
    Frame().handler.OnMouseWheel({notches * WHEEL_DELTA, shift});
  }
  static void Drag(BitmapWindow& window, const std::vector<Point>& way, bool releases = true) {
    window.handler.OnMouseDown({way.front(), zrmbLeft, zrssLeft});
    for (const Point point : way) window.handler.OnMouseMove({point, zrmbLeft, zrssLeft});
    if (releases) window.handler.OnMouseUp({way.back()});
  }
  static void DoubleClick(BitmapWindow& window, Point at, int shift = 0) {
    window.Click(at, shift);
    window.handler.OnMouseDblClk({at, zrmbLeft, shift});
    window.handler.OnMouseUp({at, zrmbLeft, shift});
  }

  BitmapDesktop desktop;
  TemporaryFolder folder;
  ComPtr<ZRDefine::CZRReport> report = GridReport().report;
  ComPtr<EventLog> reportEvents = EventLog::Connect(*report, _IZorbelReportEvents::info);
  ComPtr<CZRPrintViewer> viewer = CZRPrintViewer::Create();
  ComPtr<EventLog> events = EventLog::Connect(*viewer, _IZRPrintViewerEvents::info);
};

// How many pixels of that part of the first picture differ from the second one's, from its corner.
inline int CountDifferences(const platform::Bitmap& picture, const Rect& part,
                            const platform::Bitmap& other, int inset = 0) {
  int count = 0;
  for (int y = inset; y < part.Height() - inset; ++y) {
    for (int x = inset; x < part.Width() - inset; ++x) {
      count += picture.Row(part.top + y)[part.left + x] != other.Row(y)[x];
    }
  }
  return count;
}

}  // namespace testing_support
