// The page engine that every report owns: it makes the report's pages and keeps those of its last
// run for views, printing and export.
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

  // From the report's data. The user sees why it fails; there are no pages then. Handlers can't
  // begin a run in the middle of another.
  bool GenerateRecordedPages(ZRPrintGenerateStyle style, bool recordEmptyTexts = false);
  // Handlers may replace the pages at any time, so whoever raises events while it uses them keeps
  // a copy of the pointer.
  const std::shared_ptr<CPageSet>& GetResultPages() const { return result_; }
  void SetResultPages(std::shared_ptr<CPageSet> pages) { result_ = std::move(pages); }
  std::shared_ptr<CPageSet> DetachResultPages() { return std::move(result_); }
  void FreeResultPages() { result_.reset(); }
  // Adds the pages of one more run to those of a loop. A run that fails adds none.
  void LoopGeneratePages(CPageSet& loop, ZRPrintGenerateStyle style);

  // These turn the result pages into a document (Print/Document/DocumentData.h) and back. The user
  // sees why they fail. Loading also gives the report the document's title, unit and paper; when it
  // fails there are no pages.
  std::string SaveDocumentData();  // empty after a failure
  bool LoadDocumentData(std::string_view bytes);

  // Lays the report out on a device that collects cells, and leaves the result pages alone.
  bool GenerateCellPages(CzrPageDevice& device, CPageSet& pageSet);
  // Answers that of the last run's layout, and 8 before the first run.
  std::int32_t GetAverageCharWidth() const { return averageCharWidth_; }

  // --- for the report, while its pages are made ------------------------------------------------

  // Until the end of the scope the report's questions are answered by a nested run: that of a
  // sub-report which shows this report, or that of one of its free grids.
  ZRReuse::ScopedValue<CPageRun*> FollowNestedRun(CPageRun& run) { return {run_, &run}; }

  bool FirstPass() const override;
  double PageBlankHeight() const override;
  double PageContentHeight() const override;
  platform::Point PageOffsetInPaper() const override;
  std::int64_t PageCount() override;
  std::int64_t PageNumber() const override;
  std::int32_t CurrentPageNo() const override;
  void ForceNewPage() override;

 private:
  bool MayBeginRun() const;
  bool GeneratePages(CzrPageDevice& device, CPageSet& pageSet, ZRPrintGenerateStyle style);

  ZRDefine::CZRReport& report_;
  CPageRun* run_ = nullptr;     // at the moment
  std::int32_t pageCount_ = 0;  // of the last run, for handlers of the events after it
  std::int32_t averageCharWidth_ = 8;
  std::shared_ptr<CPageSet> result_;
};

}  // namespace ZRPrint
