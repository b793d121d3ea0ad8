// One print on its way to a printer. Sheets are collected until the document ends; only then the
// printer gets them. A job has a single paper, so each change of paper begins another job.
//
// CReportPrinting.cpp holds the course of a print with its events. define/Printer/PageSelection.h
// says which pages it prints, and CSheetLayout.h where each one lies on its sheet. Printers take
// PDF, so the PDF device draws the sheets (SheetWriter.h).
#pragma once

#include <deque>
#include <memory>
#include <string>

#include "Print/Sheets/SheetWriter.h"

namespace ZRPrint {

class CPrintDocument {
 public:
  // The settings must have a printer.
  CPrintDocument(ZRDefine::DeviceSettings device, std::u16string title,
                 SheetWriterCreator createWriter)
      : Device(std::move(device)), title_(std::move(title)), createWriter_(createWriter) {}

  const ZRDefine::DeviceSettings Device;

  // A printer that can't collate gets the sheets of each copy in turn. This is how often the caller
  // must add all sheets.
  std::int32_t CountRounds() const;
  // Keeps the next round from beginning on the back of a sheet.
  void EndRound();

  // The caller draws the pages on the writer and ends the sheet there.
  SheetWriter& BeginSheet(const Sheet& sheet);

  // Answers false when the printer does not take the document. One without sheets sends nothing.
  bool Send();

 private:
  struct Job {
    SheetPaper paper;
    ZRReuse::CTaskMemBuffer document{};
  };
  void CloseJob();

  const std::u16string title_;
  const SheetWriterCreator createWriter_;
  std::deque<Job> jobs_;
  std::unique_ptr<SheetWriter> writer_;  // It writes the last job, until that is closed.
  Sheet lastSheet_;
  std::size_t sheetsInJob_ = 0;
};

}  // namespace ZRPrint
