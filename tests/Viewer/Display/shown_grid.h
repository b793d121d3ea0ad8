// A display control in a window of bitmaps, with a small report whose lengths are whole pixels:
// columns of 100, titles and rows of 20, and no border around anything.
#pragma once

#include <gmock/gmock.h>

#include "Viewer/Display/CZRDisplayViewer.h"
#include "Viewer/Display/Grid/CDispDetailGrid.h"
#include "define/Control/CZRStaticBox.h"
#include "platform/text/encoding.h"
#include "support/bitmap_window.h"
#include "support/event_log.h"

using namespace ZRDefine;
using namespace ZRDisplay;
using namespace ZRReuse;
using platform::ComPtr;
using testing::ElementsAre, testing::IsEmpty;

// Converts at 96 pixels to the inch, so that lengths set in the report come back as whole pixels
// in the view.
constexpr double Inches(int pixels) { return pixels / 96.0; }

// Builds the report and connects the viewer, but runs nothing yet. A test changes what it needs,
// calls Show, and then acts through the input helpers and reads the result from the window, the
// rows or the event logs.
struct ShownGrid : testing::Test {
  ShownGrid() {
    // Comes first because the lengths below are given in inches.
    report->SetUnit(zrmuInch);
    grid.Border->Styles = ZRBorderStyles{};
    grid.ColumnTitle->Height = grid.ColumnContent->Height = Inches(20);
    for (const std::u16string_view name : {u"City", u"No", u"Name"}) {
      grid.Recordset->AddField(name, name == u"No" ? zrftInteger : zrftString);
      grid.AddColumn(name, name, name, Inches(100));
    }
    viewer->Report = report;
    viewer->BorderStyle = zrvbsNone;
    viewer->GridCenterView = 0;
  }

  // Record n is "n" in the city "C" + n / 5, and is named "item n".
  void Append(int first, int count) {
    // A count of zero or less appends nothing, which ends a batch handler asked beyond its total.
    for (int no = first; no < first + count; ++no) {
      grid.Recordset->Append();
      Field(u"City").SetAsString(platform::FromUtf8("C" + std::to_string(no / 5)));
      Field(u"No").SetAsInteger(no);
      Field(u"Name").SetAsString(platform::FromUtf8("item " + std::to_string(no)));
      grid.Recordset->Post();
    }
  }
  // The view has room for the titles and five rows, and for three columns beside a scroll bar.
  void Show(int records, platform::Size size = {317, 120}) {
    // The handler stays connected after Show has returned and serves later runs too, so it holds
    // the count by value.
    reportEvents->On["FetchRecord"] = [=, this] { Append(0, records); };
    viewer->Start();
    ASSERT_EQ(viewer->Site.CreateControlWindow(nullptr, size.width, size.height, nullptr), S_OK);
    // Drops the events of the start, so that a test sees only those it causes itself.
    events->Take();
  }

  CZRField& Field(std::u16string_view name) { return *report->FieldByName(name); }
  // Each city then adds two rows of the same height as a record, which the tests count among the
  // rows.
  CZRGroup& AddCityGroup() {
    CZRGroup& group = *grid.Groups->Add();
    group.ByFields = u"City";
    group.Header->Height = group.Footer->Height = Inches(20);
    return group;
  }
  // The place is given in pixels; the edges are converted one by one.
  static CZRStaticBox& AddText(ControlOwner& owner, std::u16string_view text, Rect place) {
    auto& box = dynamic_cast<CZRStaticBox&>(*owner.OwnedControls().Add(zrctStaticBox));
    box.Text = text;
    box.SetBounds(Inches(place.left), Inches(place.top), Inches(place.right), Inches(place.bottom));
    return box;
  }

  // Needs a grid in the view, so it is for use after Show.
  CDispDetailGrid& Shown() { return *viewer->View.Grid(); }
  BitmapWindow& View() { return BitmapWindow::Of(viewer->View); }
  CZRWindowBase& Frame() { return *viewer; }
  StatedToolbar& Tools() { return dynamic_cast<StatedToolbar&>(viewer->GetToolbar()); }
  StatedScrollBar& Bar(Axis axis) {
    return dynamic_cast<StatedScrollBar&>(Shown().Scrolling.GetScrollBar(axis));
  }
  // The mask drops the top byte, so that the result can be compared with a plain colour.
  std::uint32_t Pixel(Point at) { return View().Look().Row(at.y)[at.x] & 0xFFFFFF; }
  void Press(std::int32_t key, std::int32_t shift = 0) { Frame().OnKeyDown(shift, key); }
  void Drag(Point from, Point to) {
    View().handler.OnMouseDown({from, zrmbLeft, zrssLeft});
    View().handler.OnMouseMove({to, zrmbLeft, zrssLeft});
    View().handler.OnMouseUp({to});
  }

  // At least one row must be visible, since front and back of an empty list are undefined.
  std::pair<int, int> VisibleRows() {
    return {Shown().Rows.Visible.front().Row, Shown().Rows.Visible.back().Row};
  }
  // The listed columns with their widths, such as "City100 No100".
  std::string Columns() {
    std::string text;
    for (const CDispColumn* column : Shown().Columns.List) {
      if (!text.empty()) text += ' ';
      text += platform::ToUtf8(column->Definition->Name) + std::to_string(column->Width);
    }
    return text;
  }
  // Selecting the row also moves the recordset to its record, which is why the field can be read
  // afterwards. The selection stays changed.
  std::string NoOfRow(int row) {
    viewer->SetSelRowNo(row);
    return platform::ToUtf8(Field(u"No").AsString());
  }

  // The order matters: grid is taken from report, and the logs connect to objects declared above
  // them. Destruction runs backwards, so the desktop outlasts the viewer and its window.
  BitmapDesktop desktop;
  const ComPtr<CZRReport> report = CZRReport::Create();
  CZRDetailGrid& grid = *report->InsertDetailGrid();
  ComPtr<CZRDisplayViewer> viewer = CZRDisplayViewer::Create();
  const ComPtr<EventLog> events = EventLog::Connect(*viewer, _IZRDisplayViewerEvents::info);
  const ComPtr<EventLog> reportEvents = EventLog::Connect(*report, _IZorbelReportEvents::info);
};
