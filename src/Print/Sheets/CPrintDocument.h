// One print on its way to a printer. Sheets are collected until the document ends; only then the
// printer gets them. A job has a single paper, so each change of paper begins another job.
#pragma once

#include <deque>
#include <memory>
#include <string>

#include "Print/Sheets/SheetWriter.h"

namespace ZRPrint {

class CPrintDocument {
 public:
  // The settings have a printer.
  CPrintDocument(ZRDefine::DeviceSettings device, std::u16string title)
      : Device(std::move(device)), title_(std::move(title)) {}

  const ZRDefine::DeviceSettings Device;

  // A printer that can't collate gets the sheets of each copy in turn. This is how often the caller
  // must add all sheets.
  std::int32_t CountRounds() const;
  // Keeps the next round from beginning on the back of a sheet.
  void EndRound();

  // The caller draws the pages on the writer and ends the sheet there.
  SheetWriter& BeginSheet(const Sheet& sheet);

  // False when the printer does not take it. A document without sheets sends nothing.
  bool Send();

 private:
  struct Job {
    SheetPaper paper;
    ZRReuse::CTaskMemBuffer document{};
  };
  void CloseJob();

  const std::u16string title_;
  std::deque<Job> jobs_;
  std::unique_ptr<SheetWriter> writer_;  // of the last job, while that takes sheets
  Sheet lastSheet_;
  std::size_t sheetsInJob_ = 0;
};

}  // namespace ZRPrint
