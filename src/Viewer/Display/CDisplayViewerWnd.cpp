/*
 * Starts, stops and rebuilds the display and queues the work on its tree, so that one piece
 * doesn't change what another is using. DoWork adds a step and RunWaiting runs what it can, with a
 * timer to look again; TryWork runs at once or not at all, and ReadTree runs even within other
 * work. StartNow, StopNow and RebuildTree replace the tree and therefore run as steps of the
 * queue. Page commands take the same way to the detail grid, while keys go to the search, the
 * grid's selection and the scrolling in turn.
 */
#include "Viewer/Display/CDisplayViewerWnd.h"

#include "Viewer/Display/CSetColumnVisibleDlg.h"
#include "Viewer/Display/Grid/CDispDetailGrid.h"
#include "define/Report/DiagnosticFiles.h"
#include "define/Report/ReportFailure.h"

namespace ZRDisplay {

constexpr std::int32_t kWorkTimer = 1;

CDisplayViewerWnd::CDisplayViewerWnd(const ZRViewer::ControlClass& controlClass)
    : CViewerFrame(controlClass, ZRViewer::ViewerKind::Display, zrdvoShowContentMenu) {}

// --- work ----------------------------------------------------------------------------------------

bool CDisplayViewerWnd::CanWork() const {
  // Without a tree, only the queue counts. A root implies a helper, so the helper needs no check
  // of its own.
  return !queue_.IsWorking() && (!View.Root() || View.Helper()->IsReportFree());
}

// Nobody tells when the report is free again, so a timer looks.
void CDisplayViewerWnd::RunWaiting() {
  if (queue_.IsWorking()) return;
  // Without a window no timer could look again, so the steps then run even if the report is not
  // free.
  queue_.RunWaiting([this] { return CanWork() || !Window().Exists(); });
  if (!queue_.IsEmpty()) Window().StartTimer(kWorkTimer, 100);
}

void CDisplayViewerWnd::DoWork(Work work) {
  const auto held = Hold();
  queue_.AddWork([this, work = std::move(work)] {
    // Every step first takes rows that another viewer has changed, so the work never sees outdated
    // ones.
    View.TakeChangedRows();
    work();
  });
  RunWaiting();
}

void CDisplayViewerWnd::DoOnGrid(GridWork work) {
  DoWork([this, work = std::move(work)] {
    // The grid is looked up when the work runs, because a step ahead of it may have removed or
    // replaced it.
    if (View.Grid()) work(*View.Grid());
  });
}

void CDisplayViewerWnd::ReadTree(const Work& work) {
  const auto held = Hold();
  queue_.RunNow(work);
  // Within other work this returns at once, and the outer call runs what was queued.
  RunWaiting();
}

bool CDisplayViewerWnd::TryWork(const Work& work) {
  if (!CanWork()) return false;
  ReadTree([&] {
    // ReadTree itself leaves the rows alone, since outer work may be using them. Here CanWork has
    // ruled out outer work, so they may be renewed.
    View.TakeChangedRows();
    work();
  });
  return true;
}

bool CDisplayViewerWnd::TryOnGrid(const GridWork& work) {
  return View.Grid() && TryWork([&] { work(*View.Grid()); });
}

bool CDisplayViewerWnd::TryWorkAndWait(const Work& work) {
  if (!CanWork()) return false;
  const auto held = Hold();
  queue_.RunNow([&] {
    View.TakeChangedRows();
    work();
  });
  if (!Window().Exists()) RunWaiting();
  // The timer runs the waiting steps from the event loop, as a caller such as a paint must finish
  // first. Without a window they have already run above.
  if (!queue_.IsEmpty()) Window().StartTimer(kWorkTimer, 0);
  return true;
}

void CDisplayViewerWnd::NotifyStatusChange() {
  AfterWork([this] {
    Tools.UpdatePageIndicator();
    RaiseStatusChange();
  });
}

// --- starting and stopping -----------------------------------------------------------------------

void CDisplayViewerWnd::Start() {
  DoWork([this] { StartNow(); });
}

void CDisplayViewerWnd::StartNow() {
  if (Running) return;
  // Without a window the start is only noted, and OnLaidOut asks for it again.
  isStartPending_ = !Window().Exists();
  if (isStartPending_) return;
  // This stays set even if there is no report or its data fails, so that a later StopNow still
  // cleans up.
  Running = true;
  Batches.Begin(Report.get());
  if (Report && View.CreateHelper(*Report).GenerateData()) {
    View.BuildTree();
    if (Batches.Remain()) Batches.DoBatchFetchRecord();
  } else {
    Batches.End();
  }
  NotifyStatusChange();
}

// Whatever still waits was meant for the display that ends here.
void CDisplayViewerWnd::Stop() {
  const auto held = Hold();
  // Within work the tree is still in use further up the stack, so the stop is queued behind it.
  // Otherwise ReadTree runs it at once, without asking whether the report is free.
  queue_.Clear();
  const Work stop = [this] { StopNow(); };
  queue_.IsWorking() ? queue_.AddWork(stop) : ReadTree(stop);
}

void CDisplayViewerWnd::StopNow() {
  // This comes before the test, so that a stop also cancels a start that still waits for the
  // window.
  isStartPending_ = false;
  if (!std::exchange(Running, false)) return;
  Batches.End();
  View.Reset();
  // With the tree gone, this empties the scroll ranges and repaints the bare background.
  View.Layout();
  Tools.UpdatePageIndicator();
}

void CDisplayViewerWnd::Refresh() {
  queue_.Clear();
  // Both halves are one step, so nothing queued can run between them. A display that was stopped
  // is started.
  DoWork([this] {
    StopNow();
    StartNow();
  });
}

// A handler may ask for it at every row, and once is enough.
void CDisplayViewerWnd::QuickRefresh() {
  const auto held = Hold();
  // The step skips TakeChangedRows, which DoWork would call, because the grids are about to be
  // destroyed anyway.
  queue_.AddWork([this] { RebuildTree(); }, "QuickRefresh");
  RunWaiting();
}

void CDisplayViewerWnd::RebuildTree() {
  CDisplayHelper* const helper = View.Helper();
  if (!helper) return;
  // The selected row, the sort columns and the scroll position must be read before DestroyTree
  // ends the grid that holds them.
  std::int32_t row = 0;
  std::optional<std::u16string> sorted;
  if (const CDispDetailGrid* const old = View.Grid()) {
    row = old->Selection.Row();
    sorted = old->Sorting.GetSortColumns();
  }
  const std::int32_t scrolled = View.GetScrollPos(ZRReuse::Axis::Vertical);
  helper->DestroyTree();
  const auto* const grid = helper->Report->DetailGrid.get();
  const auto prepare = [&] {
    if (grid && !grid->IsCrossTab()) helper->PrepareDataAgain();
  };
  if (TryStep(*helper->Report, {"Display\\DisplayViewerWnd", "QuickRefresh", 0}, prepare)) {
    View.BuildTree();
  }
  if (View.Grid()) {
    if (sorted) View.Grid()->Sorting.KeepSortColumns(*sorted);
    View.Grid()->Selection.SelectCell(row, 0, false);
  }
  // Selecting the row may have scrolled the view, so the position is read again: 300 before and
  // 120 now gives a step of 180.
  View.ScrollBy(ZRReuse::Axis::Vertical, scrolled - View.GetScrollPos(ZRReuse::Axis::Vertical));
  Window().Invalidate();
  Tools.UpdatePageIndicator();
}

// A cross tab has replaced the records that were loaded, so its report must load them anew.
void CDisplayViewerWnd::SaveTestData() {
  // The copy keeps to one report through the stop, the saving and the restart.
  const auto report = Report;
  if (!report) return;
  const bool restarts = Running && report->DetailGrid && report->DetailGrid->IsCrossTab();
  if (restarts) Stop();
  SaveReportTestData(*report);
  if (restarts) Start();
  DoOnGrid([](CDispDetailGrid& grid) { grid.MoveToSelection(); });
}

// --- pages and columns ---------------------------------------------------------------------------

std::int32_t CDisplayViewerWnd::PageCount() const {
  return View.Grid() ? View.Grid()->PageCount() : 1;
}

std::int32_t CDisplayViewerWnd::CurPageNo() const {
  return View.Grid() ? View.Grid()->CurrentPage() + 1 : 1;
}

void CDisplayViewerWnd::SetCurPageNo(std::int32_t page) {
  // Page 1 becomes index 0, and everything below 1 becomes -1. The max also keeps the subtraction
  // from overflowing at the lowest integer.
  DoOnGrid([=](CDispDetailGrid& grid) { grid.GotoPage(std::max(page, 0) - 1); });
}

void CDisplayViewerWnd::NextPage() {
  DoOnGrid([](CDispDetailGrid& grid) { grid.GotoPage(grid.CurrentPage() + 1); });
}

void CDisplayViewerWnd::PriorPage() {
  DoOnGrid([](CDispDetailGrid& grid) { grid.GotoPage(grid.CurrentPage() - 1); });
}

// While batches remain, this goes to the first page that the next batch brings.
void CDisplayViewerWnd::LastPage() {
  // Indexes count from 0, so with 5 pages this asks for index 5, one past the last.
  DoOnGrid([](CDispDetailGrid& grid) { grid.GotoPage(grid.PageCount()); });
}

void CDisplayViewerWnd::OnRowsPerPageChanged(std::int32_t old) {
  const auto held = Hold();
  if (RowsPerPage > 0) LastRowsPerPage = RowsPerPage;
  DoOnGrid(&CDispDetailGrid::RefreshPaging);
  // The toolbar changes only when paging goes on or off: from 20 to 0 it does, from 20 to 50 it
  // doesn't.
  if ((old == 0) != (RowsPerPage == 0)) UpdateToolbar();
  NotifyStatusChange();
  RunWaiting();
}

void CDisplayViewerWnd::PostColumnLayout() {
  DoOnGrid([](CDispDetailGrid& grid) { grid.Columns.PostColumnLayout(); });
}

void CDisplayViewerWnd::ShowColumnVisibleDlg() {
  const auto held = Hold();
  std::shared_ptr<CSetColumnVisibleDlg> dialog;
  TryOnGrid([&](CDispDetailGrid& grid) {
    dialog = std::make_shared<CSetColumnVisibleDlg>(grid.Columns);
  });
  // The dialog runs outside any work, so the view can paint meanwhile. It is null if there was no
  // grid or the tree was busy. The step below shares its ownership, as it may run after this
  // method has returned.
  if (!dialog || !dialog->DoModal()) return;
  DoOnGrid([dialog](CDispDetailGrid& grid) {
    dialog->ApplyVisibility(grid.Columns);
    grid.UpdateColumnView();
  });
}

// --- the window ----------------------------------------------------------------------------------

void CDisplayViewerWnd::LayoutView(const Rect& area) {
  View.Window().Show(IsUserMode());
  View.Window().SetRect(area);
}

void CDisplayViewerWnd::OnLaidOut() {
  if (isStartPending_) Start();
}

void CDisplayViewerWnd::OnDeactivate() {
  SearchDlg.Close();
  Stop();
}

void CDisplayViewerWnd::OnSetFocus() {
  CViewerFrame::OnSetFocus();
  View.OnFrameFocus(true);
}

void CDisplayViewerWnd::OnKillFocus() {
  CViewerFrame::OnKillFocus();
  View.OnFrameFocus(false);
}

void CDisplayViewerWnd::OnCommand(std::int32_t id) {
  if (id != kPostLayoutBox) return CViewerFrame::OnCommand(id);
  ToPostColumnLayout = !ToPostColumnLayout;
  Tools.UpdatePageIndicator();
}

bool CDisplayViewerWnd::SearchByKey(std::int32_t shift, std::int32_t key) {
  if (!Searchable || !View.Grid() || View.Grid()->Rows.Count() == 0) return false;
  // F3 counts as handled whatever the search finds; Ctrl+F counts only if Open answers true.
  if (key == ZRReuse::VK_F3) return SearchDlg.SearchAgain(true), true;
  return key == 'F' && (shift & zrssCtrl) && SearchDlg.Open({}, false, true);
}

void CDisplayViewerWnd::OnKeyDown(std::int32_t shift, std::int32_t key) {
  bool isHandled = SearchByKey(shift, key);
  TryWork([&] {
    if (!isHandled && View.ActiveGrid())
      isHandled = View.ActiveGrid()->Selection.OnKeyDown(shift, key);
  });
  const auto scroll = ZRViewer::CZRScrollImpl::ScrollOfKey(shift, key);
  if (!isHandled && scroll) {
    CDispDetailGrid* const grid = View.GridToScroll(scroll->ScrollAxis, scroll->IsForward);
    // A key that neither the search nor the selection took scrolls the grid, or the view where
    // GridToScroll gave null.
    grid ? grid->Scrolling.ScrollByKey(shift, key) : View.ScrollByKey(shift, key);
  }
  RaiseKeyDown(shift, key);
}

void CDisplayViewerWnd::OnMouseWheel(const ZRReuse::WheelEvent& wheel) {
  // A negative delta means that the wheel turns towards the user, which scrolls forward.
  CDispDetailGrid* const grid = View.GridToScroll(ZRReuse::Axis::Vertical, wheel.Delta < 0);
  grid ? grid->Scrolling.ScrollOneStepByWheel(wheel) : View.ScrollByWheel(wheel);
}

}  // namespace ZRDisplay
