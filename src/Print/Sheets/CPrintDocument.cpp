/*
 * Gathers drawn sheets in jobs and sends these when the print ends. BeginSheet opens a writer when
 * there is none, CloseJob fills the last job's document from it, and Send closes that job before
 * it prints all in order. The caller ends each sheet itself and calls EndRound between rounds.
 */
#include "Print/Sheets/CPrintDocument.h"

namespace ZRPrint {

using platform::PrintJob;

static PrintJob::Sides SidesOf(ZRDuplexKind duplex) {
  if (duplex == zrdkVertical) return PrintJob::BothSidesLongEdge;
  return duplex == zrdkHorizontal ? PrintJob::BothSidesShortEdge : PrintJob::OneSide;
}

std::int32_t CPrintDocument::CountRounds() const {
  return Device.copies > 1 && Device.collate && !Device.printer->CanCollate() ? Device.copies : 1;
}

void CPrintDocument::EndRound() {
  // Three sheets printed on both sides get a blank fourth, while a job without sheets gets none.
  if (SidesOf(Device.duplex) == PrintJob::OneSide || sheetsInJob_ % 2 == 0) return;
  BeginSheet(lastSheet_).EndSheet();
}

SheetWriter& CPrintDocument::BeginSheet(const Sheet& sheet) {
  if (writer_ && sheet.Paper != lastSheet_.Paper && !Device.printer->TakesSeveralPapersInAJob()) {
    CloseJob();
  }
  if (!writer_) {
    writer_ = createWriter_(title_);
    jobs_.push_back({sheet.Paper});
  }
  lastSheet_ = sheet;
  ++sheetsInJob_;
  writer_->BeginSheet(sheet);
  return *writer_;
}

void CPrintDocument::CloseJob() {
  if (writer_) std::exchange(writer_, nullptr)->Close(jobs_.back().document);
  sheetsInJob_ = 0;
}

bool CPrintDocument::Send() {
  CloseJob();
  std::int32_t copies = CountRounds() > 1 ? 1 : std::max(Device.copies, 1), repeats = 1;
  // The printer collates only within a job.
  if (Device.collate && jobs_.size() > 1) std::swap(copies, repeats);
  // If the printer can collate, three copies of two jobs go out as three passes with one copy of
  // each job.
  for (std::int32_t i = 0; i < repeats; ++i) {
    for (const auto& [paper, document] : jobs_) {
      const PrintJob job{title_,      copies,       Device.collate, SidesOf(Device.duplex),
                         paper.Width, paper.Length, paper.Tray};
      if (!Device.printer->Print(document.Bytes(), job)) return false;
    }
  }
  return true;
}

}  // namespace ZRPrint
