// The frame of the display control: it starts and stops the display, takes the keys, and sees to it
// that only one piece of work uses the display tree at a time (CWorkQueue.h).
#pragma once

#include "Viewer/CViewerFrame.h"
#include "Viewer/Display/CDisplayBatches.h"
#include "Viewer/Display/CDisplaySearchDlg.h"
#include "Viewer/Display/CDisplayToolbar.h"
#include "Viewer/Display/CDisplayViewWnd.h"
#include "Viewer/Display/CWorkQueue.h"

namespace ZRDisplay {

class CDisplayViewerWnd : public ZRViewer::CViewerFrame, public DisplaySettings, public BatchState {
 public:
  using Work = CWorkQueue::Step;
  using GridWork = std::function<void(CDispDetailGrid&)>;

  CDisplayViewWnd View{*this};
  CDisplayBatches Batches{*this};
  CDisplayToolbar Tools{*this};
  CDisplaySearchDlg SearchDlg{*this};

  // Called by a handler of the report or of BatchFetchRecord, these take effect when the work that
  // raised the event is over. So do all members that change what the display shows.
  void Start();
  void Stop();
  void Refresh();
  void QuickRefresh();  // It builds the display anew from the records that the report has.

  std::int32_t PageCount() const;
  std::int32_t CurPageNo() const;  // from 1
  void SetCurPageNo(std::int32_t page);
  void NextPage();
  void PriorPage();
  void FirstPage() { SetCurPageNo(1); }
  void LastPage() { SetCurPageNo(INT32_MAX); }
  std::int32_t LastRowsPerPage = 20;  // It keeps the last value of RowsPerPage that was above 0.
  void OnRowsPerPageChanged(std::int32_t old);

  void PostColumnLayout();
  void ShowColumnVisibleDlg();
  void SaveTestData();

  // --- work; handlers may have ended the tree by the time that any of these returns --------------

  void DoWork(Work work);  // It runs now, or else as soon as it can.
  void DoOnGrid(GridWork work);
  // These run it now and answer true, or not at all.
  bool TryWork(const Work& work);
  bool TryOnGrid(const GridWork& work);
  // What handlers ask for in this work waits until the caller has returned to the event loop.
  bool TryWorkAndWait(const Work& work);
  // Runs the work even within another. It may raise the report's events, but change nothing.
  void ReadTree(const Work& work);
  void AfterWork(CWorkQueue::Step event) { queue_.AddEvent(std::move(event)); }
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

  CWorkQueue queue_;
  bool isStartPending_ = false;  // The display starts as soon as there is a window.
};

}  // namespace ZRDisplay
