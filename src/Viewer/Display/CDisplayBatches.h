// Asks the host for the report's records batch by batch, as the user comes to their end.
#pragma once

#include "define/Report/BatchSource.h"
#include "define/Report/CZRReport.h"

namespace ZRDisplay {

class CDisplayViewerWnd;

class CDisplayBatches final : private ZRDefine::BatchSource {
 public:
  explicit CDisplayBatches(CDisplayViewerWnd& frame) : frame_(frame) {}
  ~CDisplayBatches() { Detach(); }

  // Call this before the report generates its data. A cross tab never comes in batches.
  void Begin(ZRDefine::CZRReport* report);
  void End();
  bool Remain() const;

  // Fetches one batch and shows its rows, or shows the user what fails. Call it only within the
  // frame's work (CDisplayViewerWnd::DoWork).
  void DoBatchFetchRecord();

 private:
  void FetchRemainingBatches() override;
  // Answers false when the host could not load the batch. It is asked for the same one again then.
  bool AskHost();
  void ShowNewRecords();
  void Detach();

  CDisplayViewerWnd& frame_;
  // The report is set while the display runs in batches.
  platform::ComPtr<ZRDefine::CZRReport> report_;
};

}  // namespace ZRDisplay
