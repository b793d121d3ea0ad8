// The frame of the display control, which shows a report without making pages. It starts and stops
// the display and takes the keys; CZRDisplayViewer adds what else hosts call.
//
// Tree/ mirrors the report's sections and controls, which are placed by the same rules as on pages
// (define/Placement/). Grid/ has one object for each column and group, and puts it on row after
// row. Only row heights are kept, measured at the first need, and every paint draws all that is in
// view, so a million rows scroll like ten. The user's columns stay in the display until
// PostColumnLayout. In batch mode CDisplayBatches is the report's BatchSource.
//
// Painting and measuring raise the report's events. So every use of the tree is one piece of work
// (Viewer/CWorkQueue.h): what handlers ask of the control waits until it is over, and the control's
// own events are raised only then.
#pragma once

#include "Viewer/CViewerFrame.h"
#include "Viewer/CWorkQueue.h"
#include "Viewer/Display/CDisplayBatches.h"
#include "Viewer/Display/CDisplaySearchDlg.h"
#include "Viewer/Display/CDisplayToolbar.h"
#include "Viewer/Display/CDisplayViewWnd.h"

namespace ZRDisplay {

class CDisplayViewerWnd : public ZRViewer::CViewerFrame, public DisplaySettings, public BatchState {
 public:
  using Work = ZRViewer::CWorkQueue::Step;
  using GridWork = std::function<void(CDispDetailGrid&)>;

  CDisplayViewWnd View{*this};
  CDisplayBatches Batches{*this};
  CDisplayToolbar Tools{*this};
  CDisplaySearchDlg SearchDlg{*this};

  // Called by a handler of the report or of BatchFetchRecord, these take effect when the work that
  // raised the event is over. So do all members that change what the display shows.
  void Start();
  void Stop();
  void Refresh() final;
  // Builds the display anew from the records that the report has.
  void QuickRefresh();

  std::int32_t PageCount() const;
  // Pages count from 1.
  std::int32_t CurPageNo() const;
  void SetCurPageNo(std::int32_t page);
  void NextPage() final;
  void PriorPage() final;
  void FirstPage() final { SetCurPageNo(1); }
  void LastPage() final;
  // This is the last value of RowsPerPage that was above 0.
  std::int32_t LastRowsPerPage = 20;
  void OnRowsPerPageChanged(std::int32_t old);

  void PostColumnLayout();
  void ShowColumnVisibleDlg();
  void SaveTestData();

  // --- work; handlers may have ended the tree by the time that any of these returns --------------

  // These two run the work now, or else as soon as the tree and the report are free. Work on the
  // grid is dropped where there is no grid.
  void DoWork(Work work);
  void DoOnGrid(GridWork work);
  // These two run the work now and answer true, or don't run it at all.
  bool TryWork(const Work& work);
  bool TryOnGrid(const GridWork& work);
  // Works like TryWork, but what handlers ask for waits until the caller has returned to the event
  // loop.
  bool TryWorkAndWait(const Work& work);
  // Runs the work even within other work. It may raise the report's events, but must change
  // nothing.
  void ReadTree(const Work& work);
  void AfterWork(Work event) { queue_.AddAfterWork(std::move(event)); }
  void NotifyStatusChange();

 protected:
  explicit CDisplayViewerWnd(const ZRViewer::ControlClass& controlClass);

 private:
  bool CanWork() const;
  void RunWaiting();
  void StartNow();
  void StopNow();
  void RebuildTree();

  void CreateChildren() override { View.Create(*this); }
  void LayoutView(const Rect& area) override;
  void OnLaidOut() override;
  void OnDeactivate() override;
  void OnTimer(std::int32_t) override { RunWaiting(); }

  void OnSetFocus() override;
  void OnKillFocus() override;
  void OnKeyDown(std::int32_t shift, std::int32_t key) override;
  bool SearchByKey(std::int32_t shift, std::int32_t key);
  void OnChar(char32_t character) override { RaiseKeyPress(character); }
  void OnMouseWheel(const ZRReuse::WheelEvent& wheel) override;

  void PlaceTool(ZRViewer::ToolCommand command, std::vector<ZRReuse::ToolItem>& items) override {
    Tools.PlaceTool(command, items);
  }
  void OnToolbarBuilt() override { Tools.UpdatePageIndicator(); }
  void RunCommand(ZRViewer::ToolCommand command) override { Tools.RunCommand(command); }
  void OnCommand(std::int32_t id) override;
  void OnBoxInput(std::int32_t id, const ZRReuse::BoxInput& input) override {
    Tools.OnBoxInput(id, input);
  }
  void OnBoxChoice(std::int32_t, std::int32_t index) override { Tools.OnPageModeChanged(index); }

  ZRViewer::CWorkQueue queue_;
  // While this is set, the display starts as soon as there is a window.
  bool isStartPending_ = false;
};

}  // namespace ZRDisplay
