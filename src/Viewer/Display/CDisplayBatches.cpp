/*
 * Runs the exchange with the host that delivers records in batches. Begin registers this object
 * with the report; each AskHost then fires the event and judges by the growth of the recordset
 * whether more will come. The display fetches single batches through DoBatchFetchRecord, and the
 * report fetches all the rest through FetchRemainingBatches.
 */
#include "Viewer/Display/CDisplayBatches.h"

#include "Viewer/Display/CDisplayViewerWnd.h"
#include "Viewer/Display/Grid/CDispDetailGrid.h"
#include "define/Report/ReportFailure.h"
#include "user_texts.h"

namespace ZRDisplay {

void CDisplayBatches::Begin(ZRDefine::CZRReport* report) {
  const auto* const grid = report ? report->DetailGrid.get() : nullptr;
  frame_.BatchFinished = !frame_.BatchGetRecord || !grid || grid->IsCrossTab();
  if (frame_.BatchFinished) return;
  // A total of -1 means that none is known yet.
  frame_.TotalRecord = AnnouncedTotal = -1;
  frame_.BatchNo = frame_.BatchStartRecNo = 0;
  report_ = report;
  report->Run.batches = this;
}

void CDisplayBatches::Detach() {
  if (report_ && report_->Run.batches == this) report_->Run.batches = nullptr;
}

void CDisplayBatches::End() {
  Detach();
  // Clearing the report first makes a second End harmless: it leaves BatchFinished alone.
  if (std::exchange(report_, nullptr)) frame_.BatchFinished = 1;
}

bool CDisplayBatches::Remain() const { return report_ && !frame_.BatchFinished; }

bool CDisplayBatches::AskHost() {
  const platform::ComPtr<ZRDefine::CZRRecordset> records(report_->DetailRecordset());
  // Without a recordset the batches end, and the answer is true because nothing is left to retry.
  if (!records) return End(), true;
  report_->Run.batches = this;  // The host may have taken BatchFinished back.
  const std::int32_t before = records->RecordCount();
  ++frame_.BatchNo;
  HasFailedToLoad = false;
  frame_.Events.Fire(_IZRDisplayViewerEvents::BatchFetchRecord);
  records->CancelAll();

  // A total that the host's handler set itself wins over the announced one.
  if (frame_.BatchNo == 1 && frame_.TotalRecord < 0) frame_.TotalRecord = AnnouncedTotal;
  const std::int32_t arrived = std::max(records->RecordCount() - before, 0);
  if (arrived == 0 && HasFailedToLoad && !frame_.BatchFinished) {
    // Taking the number back makes the next attempt ask for the same batch.
    --frame_.BatchNo;
    return false;
  }
  frame_.BatchStartRecNo += arrived;
  // A short batch is the last: 30 records where 50 were wanted end the run. The lower bound of 1
  // lets an empty batch end it even when no number is set.
  if (arrived < std::max(frame_.BatchWantRecords, 1)) frame_.BatchFinished = 1;
  if (frame_.BatchFinished) Detach();
  return true;
}

void CDisplayBatches::ShowNewRecords() {
  CDispDetailGrid* const grid = frame_.View.Grid();
  if (grid) grid->Sorting.SortNewRecords();
  frame_.View.Helper()->PrepareDataAgain();
  if (grid) grid->ResetRows();
  frame_.AfterWork([this] { frame_.Tools.UpdatePageIndicator(); });
}

void CDisplayBatches::DoBatchFetchRecord() {
  const auto report = report_;
  TryStep(*report, {"Display\\DisplayViewerWnd", "DoBatchFetchRecord", 0}, [this] {
    if (AskHost()) ShowNewRecords();
  });
}

// The rows are prepared once for all batches together. What handlers ask of the control waits until
// the report has begun its run, or a Stop would take the records from under it.
void CDisplayBatches::FetchRemainingBatches() {
  if (!Remain()) return Detach();
  bool areLoaded = true;
  const bool hasFetched = frame_.TryWorkAndWait([&] {
    while (areLoaded && Remain()) areLoaded = AskHost();
    // Runs after a failed batch too, since earlier ones may have brought rows.
    ShowNewRecords();
  });
  if (!hasFetched) throw ZRReuse::CZRException(TextId::ReportIsRunning);
  if (!areLoaded) throw ZRReuse::CZRException(TextId::RecordsMissing);
}

}  // namespace ZRDisplay
