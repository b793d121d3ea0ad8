/*
 * Finds the definitions of what lies under a point and raises the click events for them. The
 * lookups answer with counted pointers to definitions and not with objects of the display tree, so
 * a sender outlives a change of the tree by a handler. RaiseClicks and RaiseDoubleClicks go from
 * the control to the cells and end with the section.
 */
#include "Viewer/Display/DisplayClicks.h"

#include "Reuse/Model/ScopedValue.h"
#include "Viewer/Display/Grid/CDispDetailGrid.h"
#include "Viewer/Display/Tree/CDispReport.h"
#include "define/Chart/CZRChart.h"

namespace ZRDisplay {

using namespace ZRDefine;
using platform::ComPtr;

namespace {

using Event = _IZRDisplayViewerEvents;

// The data stay on the row of the control.
ComPtr<CZRControl> FindControlAt(CDisplayViewerWnd& frame, Point point) {
  ComPtr<CZRControl> found;
  frame.TryWork([&] {
    // The search narrows from the report to a cell and then to the innermost control. If any of
    // these is missing, found stays null.
    const CDispReport* const root = frame.View.Root();
    const CDispCellRoot* const cell = root ? root->ObjectFromPoint(point) : nullptr;
    const CDispControl* const control = cell ? cell->ControlAtPointDeep(point) : nullptr;
    if (control) found = control->Definition;
  });
  return found;
}

// Without a grid the caller gets an empty hit, so it needs no test of its own.
GridHit HitGrid(const CDisplayViewerWnd& frame, Point point) {
  return frame.View.Grid() ? frame.View.Grid()->HitTest(point) : GridHit{};
}

// The answer tells whether there was a sender, which lets RaiseDoubleClicks try the title cell
// only when no content cell was hit.
template <class Sender>
bool RaiseFor(CDisplayViewerWnd& frame, DISPID event, const ComPtr<Sender>& sender) {
  if (sender) frame.Events.Fire(event, sender->Dispatch());
  return bool(sender);
}

// One set of ids for single clicks and one for double clicks let RaiseForControl serve both.
struct ControlEvents {
  DISPID ofControl, ofSeries, ofLegend;
};

void RaiseForControl(CDisplayViewerWnd& frame, Point point, const ControlEvents& events) {
  const ComPtr<CZRControl> control = FindControlAt(frame, point);
  auto* const chart = dynamic_cast<CZRChart*>(control.get());
  // The row is read before the first event, while the data are still on the row of the control. A
  // handler may move them.
  const std::int32_t row = chart ? chart->GetDetailRowNo() : 0;
  RaiseFor(frame, events.ofControl, control);
  if (!chart) return;

  const ZRReuse::ChartItem ofSeries = chart->HitRegions.HitTestSeries(point, row);
  // The legend is asked only when no series was hit, so one click raises at most one of the two
  // chart events.
  const auto item = ofSeries.IsHit() ? ofSeries : chart->HitRegions.HitTestLegend(point, row);
  if (!item.IsHit()) return;
  // The handler reads the values that the chart shows in that row.
  const ZRReuse::ScopedValue bound(chart->CurrentSnapShotKey, row);
  frame.Events.Fire(ofSeries.IsHit() ? events.ofSeries : events.ofLegend, chart->Dispatch(),
                    item.Series, item.Group);
}

}  // namespace

ComPtr<CZRControl> ControlFromPoint(CDisplayViewerWnd& frame, Point point) {
  auto control = FindControlAt(frame, point);
  // The search has left the data on the control's row, so they go back to the selected one.
  // RaiseForControl calls FindControlAt directly, and its handlers see the row that was clicked.
  frame.TryOnGrid([](CDispDetailGrid& grid) { grid.MoveToSelection(); });
  return control;
}

ComPtr<CZRSection> SectionFromPoint(CDisplayViewerWnd& frame, Point point) {
  const CDispReport* const root = frame.View.Root();
  // Sections of the report itself come first; the grid is asked only when none of them is hit.
  if (const auto* const section = root ? root->SectionFromPoint(point) : nullptr) {
    return &section->Section;
  }
  ComPtr<CZRSection> found;
  frame.TryOnGrid([&](CDispDetailGrid& grid) {
    const GridHit hit = grid.HitTest(point);
    if (hit.Title) found = grid.Definition->ColumnTitle;
    // A row below 0 means that no row was hit, and the title's section or null remains the answer.
    if (hit.Row < 0) return;
    // Where the hit names no section of its own, the row belongs to the content section. The cast
    // gives both branches the common type CZRSection*.
    found =
        hit.Section ? static_cast<CZRSection*>(&hit.Section->Section) : &grid.Rows.Content.Section;
    grid.Rows.MoveToRow(hit.Row);
  });
  return found;
}

ComPtr<CZRColumnCell> ContentCellFromPoint(CDisplayViewerWnd& frame, Point point) {
  const GridHit hit = HitGrid(frame, point);
  // Column is used only after the code has shown that a content cell was hit.
  return hit.Code == HitCode::ContentCell ? &hit.Column->ContentCell.ColumnCell : nullptr;
}

ComPtr<CZRColumnCell> TitleCellFromPoint(CDisplayViewerWnd& frame, Point point) {
  const GridHit hit = HitGrid(frame, point);
  return hit.Title ? &hit.Title->ColumnCell : nullptr;
}

void RaiseClicks(CDisplayViewerWnd& frame, Point point) {
  frame.RaiseClick();
  RaiseForControl(frame, point,
                  {Event::ControlClick, Event::ChartClickSeries, Event::ChartClickLegend});
  RaiseFor(frame, Event::ContentCellClick, ContentCellFromPoint(frame, point));
  RaiseFor(frame, Event::TitleCellClick, TitleCellFromPoint(frame, point));
  RaiseFor(frame, Event::SectionClick, SectionFromPoint(frame, point));
}

void RaiseDoubleClicks(CDisplayViewerWnd& frame, Point point) {
  frame.RaiseDblClick();
  RaiseForControl(frame, point,
                  {Event::ControlDblClick, Event::ChartDblClickSeries, Event::ChartDblClickLegend});
  // A double click raises either the content cell's event or the title cell's, whereas RaiseClicks
  // looks for both in turn.
  if (!RaiseFor(frame, Event::ContentCellDblClick, ContentCellFromPoint(frame, point))) {
    RaiseFor(frame, Event::TitleCellDblClick, TitleCellFromPoint(frame, point));
  }
  RaiseFor(frame, Event::SectionDblClick, SectionFromPoint(frame, point));
}

}  // namespace ZRDisplay
