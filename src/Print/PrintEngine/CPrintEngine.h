// The page engine that every report owns: it makes the report's pages and keeps those of its last
// run for views, printing and export.
//
// A run (CPageRun.h) goes through the report twice: the counting pass measures and places
// everything, the drawing pass places it again and draws it on a recorder. What it needs of the
// report stands in a tree of its own, which ends with the run, so a run that fails leaves nothing
// behind. Handlers run in the middle of it: the tree holds what it uses of the definition, and
// nothing relies on the drawing pass making the pages that were counted.
//
// The other folders of Print/, each with the header to read first:
//   PageTree/   CPrntReport.h           sections, cells and controls during a run
//   Grid/       CPrntDetailGrid.h       the detail grid in that tree
//   Nested/     CPrntCompositControl.h  sub-reports and free grids in that tree
//   Recorders/  CzrPageDevice.h         the devices that a run draws on
//   Records/    DrawRecords.h           the form in which drawing calls are kept
//   Pages/      CPageSet.h              finished pages, and how they are replayed
//   Sheets/     CPrintDocument.h        pages on their way to a printer
//   Document/   DocumentData.h          pages in a document file
#pragma once

#include <memory>

#include "Print/Pages/CPageSet.h"
#include "Reuse/Model/ScopedValue.h"
#include "define/Report/PageGeneration.h"

namespace ZRPrint {

class CPageRun;
class CzrPageDevice;

class CPrintEngine final : public ZRDefine::PageGeneration {
 public:
  explicit CPrintEngine(ZRDefine::CZRReport& report) : report_(report) {}
  static CPrintEngine& Of(const ZRDefine::CZRReport& report);

  // Makes the result pages from the report's data. When it fails, the user is told why and there
  // are no pages. Handlers can't begin a run in the middle of another.
  bool GenerateRecordedPages(ZRPrintGenerateStyle style, bool recordEmptyTexts = false);
  // Handlers may replace the pages at any time, so whoever raises events while it uses them keeps
  // a copy of the pointer.
  const std::shared_ptr<CPageSet>& GetResultPages() const { return result_; }
  void SetResultPages(std::shared_ptr<CPageSet> pages) { result_ = std::move(pages); }
  std::shared_ptr<CPageSet> DetachResultPages() { return std::move(result_); }
  // Adds the pages of one more run to those of a loop. A run that fails adds none.
  void LoopGeneratePages(CPageSet& loop, ZRPrintGenerateStyle style);

  // These turn the result pages into a document (Print/Document/DocumentData.h) and back. The user
  // sees why they fail. Loading also gives the report the document's title, unit and paper; when it
  // fails there are no pages.
  std::string SaveDocumentData();  // It is empty after a failure.
  bool LoadDocumentData(std::string_view bytes);

  // Lays the report out on a device that collects cells, and leaves the result pages alone.
  bool GenerateCellPages(CzrPageDevice& device, CPageSet& pageSet);

  // --- for the report, while its pages are made ------------------------------------------------

  // Until the end of the scope the report's questions are answered by a nested run: that of a
  // sub-report which shows this report, or that of one of its free grids.
  ZRReuse::ScopedValue<CPageRun*> FollowNestedRun(CPageRun& run) { return {run_, &run}; }

  bool FirstPass() const override;
  double PageBlankHeight() const override;
  platform::Point PageOffsetInPaper() const override;
  std::int64_t PageCount() override;
  std::int64_t PageNumber() const override;
  std::int32_t CurrentPageNo() const override;
  void ForceNewPage() override;
  bool HasCorrectedTexts() const override;
  void FreeResultPages() override { result_.reset(); }

 private:
  bool MayBeginRun() const;
  bool GeneratePages(CzrPageDevice& device, CPageSet& pageSet, ZRPrintGenerateStyle style);

  ZRDefine::CZRReport& report_;
  CPageRun* run_ = nullptr;     // It is null unless pages are being made.
  std::int32_t pageCount_ = 0;  // Handlers may ask for it after the run has ended.
  std::shared_ptr<CPageSet> result_;
};

}  // namespace ZRPrint
