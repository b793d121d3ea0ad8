// One run over a report: it goes through the report twice and makes its pages.
//
// The counting pass measures and places everything, so that the number of pages is known; the
// drawing pass places everything again, from the stored measurements, and draws it. What the run
// needs of the report it keeps in a tree of its own (CPrntReport), which ends with the run: the
// report's definition is only read.
//
// Sections stand below one another in bands. A section draws in coordinates of its band, from
// its top left; the part of a band that this page shows may be smaller.
//
// A control with content of its own (a sub-report, a free grid) makes a nested run in the middle of
// its parent's. Such a run has its own device, of the same kind, and its own page set.
#pragma once

#include <exception>
#include <functional>
#include <memory>
#include <optional>
#include <string>

#include "Print/PrintEngine/CPageLayout.h"
#include "Print/PrintEngine/CPassOrder.h"
#include "Print/PrintEngine/PageBody.h"
#include "Print/Recorders/CzrPageDevice.h"
#include "define/Report/CZRReport.h"

namespace ZRPrint {

class CPrntReport;

// Message: what repeats on every page leaves no room for anything else.
inline constexpr std::uint32_t kPageTooSmall = 26008;

struct HorizontalSpan {
  std::int32_t left = 0, right = 0;
};

// How the pages of a nested run relate to those of its parent.
struct NestedPlace {
  // Both are set when the pages are pieces of the parent's pages; else the report's own page
  // settings count. The function answers how much room a page has, by its index from 0: the content
  // begins so far above the bottom margin. A finished piece has its top and bottom margins where
  // its content begins and ends.
  CPageLayout Layout;
  std::function<std::int32_t(std::int32_t page)> GetRoom;
  // The pieces lie where the parent's pages have their content, so the margins are the parent's.
  bool MayUseMargins = false;
  // Page numbers go on from this one, and the page count is the parent's. Without it the run
  // numbers its pages itself.
  std::optional<std::int32_t> PageNumberBefore;
};

class CPageRun {
 public:
  // All live longer than the run. The page set is empty.
  CPageRun(ZRDefine::CZRReport& report, CzrPageDevice& device, CPageSet& pageSet,
           ZRPrintGenerateStyle style);
  CPageRun(CPageRun& parent, NestedPlace place, ZRDefine::CZRReport& report, CzrPageDevice& device,
           CPageSet& pageSet);
  ~CPageRun();

  // A run does one of these, once. What fails is thrown; the page set is of no use then.
  void Generate();                // the report's sections
  void Generate(PageBody& body);  // something else in their place, while the tree stays empty
  void CountReportPages();        // as Generate, but no page is drawn

  ZRDefine::CZRReport& Report;
  CzrPageDevice& Device;
  CellRecorder* const Cells = Device.GetCellRecorder();  // It is null unless cells are exported.
  CPageSet& PageSet;
  const ZRPrintGenerateStyle Style;
  CPageLayout Layout;
  const std::unique_ptr<CPrntReport> Tree;

  CPageRun* const Parent = nullptr;  // of a nested run
  bool IsNestedInParentPages() const { return place_.GetRoom != nullptr; }
  // The page is what a parent's page has left, so that a break brings more room even at its top.
  bool IsOnUsedPage() const { return pagesInPass_ == 1 && pageTop_ > GetContentRect().top; }
  bool IsPageBlank() const { return Y == pageTop_; }
  // Answers the run whose paper the pages are on: this one, unless it is nested in its parent's.
  const CPageRun& GetPaperRun() const;
  // A sub-report shows its page header and page footer only in margins that nobody else uses.
  bool ShowsSectionInNestedRun() const;

  bool Prints(ZRPrintType part) const { return Style >= zrpgsAll || Style == int{part}; }

  bool Drawing = false;  // else the run is in its counting pass
  // Nothing stands on the page yet but what repeats on each: no break makes room there.
  bool PageFresh = false;
  // Set around the events that come between bands, where a page can end.
  bool HostMayBreak = false;

  // --- pages ---------------------------------------------------------------------------------

  void NewPage();
  void ClosePage();
  // As a handler asks for it. What fails in it ends the run once the handler has returned.
  void ForceNewPage();
  bool IsTurningPage() const { return isTurning_; }  // what every page has is being placed
  bool IsPageOpen() const { return isPageOpen_; }
  std::int32_t GetPagesInPass() const { return pagesInPass_; }
  // In the end, when each page stands in its place; from 1, 0 before the first.
  std::int32_t GetCurrentPageNo() const;
  std::int32_t GetPageCount() const { return pageCount_; }  // 0 in the counting pass
  // These two are what the pages show, which in a nested run may be the parent's numbering.
  std::int32_t GetPageNumber() const;
  std::int32_t ReadPageCount();
  // Tells how often the page count was read, by nested runs too. It is right only in drawing.
  std::int64_t GetPageCountReads() const { return pageCountReads_; }
  // Ends the open page and counts those of a nested run with page settings of its own behind it.
  // The drawing pass takes them out of their set, with their bookmarks.
  void AppendPages(std::int32_t count, CPageSet& nested, ZRDefine::CZRReport& report,
                   std::int32_t bookmarkLevel);
  bool IsMirroredPage() const;
  // The numbers between which these pages of the pass (from 1) stand in the end.
  std::pair<std::int32_t, std::int32_t> GetPageNumbers(std::int32_t first, std::int32_t last) const;

  // --- passes over the columns of the detail grid ----------------------------------------------

  std::int32_t GetPass() const { return pass_; }
  bool IsLastPass() const { return pass_ + 1 == order_.Passes; }
  // The present page is the first, or the last, of those that every pass has. The first call of
  // each counts.
  void BeginRepeatedPages();
  void EndRepeatedPages();
  // An earlier pass began the page, with everything that stands beside its content.
  bool ContinuesPage() const { return areMerged_ && pass_ > 0; }

  // --- the page, in its pixels ---------------------------------------------------------------

  std::int32_t Y = 0;      // where the next band begins
  HorizontalSpan Content;  // of the next bands

  Rect GetLogicalPageRect() const { return Layout.GetLogicalPageRect(logicalPage_); }
  Rect GetContentRect() const { return Layout.GetContentRect(logicalPage_, IsMirroredPage()); }
  std::int32_t PageBlankHeight() const { return GetContentRect().bottom - Y; }

  // --- bands ---------------------------------------------------------------------------------

  // At the present Y, which moves below it.
  void PlaceBand(std::int32_t height, bool clips) { PlaceBandPiece(height, height, 0, clips); }
  // Shows a part of a section that is too high for the page, from the offset on.
  void PlaceBandPiece(std::int32_t height, std::int32_t sectionHeight, std::int32_t offset,
                      bool clips);
  // Anywhere on the page.
  void SetBand(const Rect& band, const Rect& visible, bool clips);
  const Rect& VisibleBand() const { return visible_; }        // in coordinates of the band
  void AddBookmark(std::int32_t level, std::u16string text);  // of what the page shows of the band
  void AddBookmark(std::int32_t level, std::u16string text, std::int32_t topInBand,
                   std::int32_t height);

  // Draws further left and up, until the next band or the reset.
  void MoveViewOrigin(std::int32_t dx, std::int32_t dy);
  void ResetViewShift() { MoveViewOrigin(-shift_.x, -shift_.y); }
  Point BandOrigin() const { return {band_.left - shift_.x, band_.top - shift_.y}; }

 private:
  void Prepare();
  void CountPages();
  void DrawPages();
  void RunPass(std::int32_t pass);
  bool FitOnOnePage() const;
  void CloseLastPage();
  void FinishSheet();
  void EndSheet();
  std::int32_t GetContentBottom() const;
  void DrawDivideLine();

  const NestedPlace place_;
  PageBody* body_ = nullptr;
  std::int64_t pageCountReads_ = 0;
  std::int32_t pageTop_ = 0;  // where the content of the present page begins
  std::int32_t pass_ = 0, pagesInPass_ = 0, pageCount_ = 0;
  std::int32_t firstRepeated_ = -1, lastRepeated_ = -1;  // of the pass's pages, from 0
  CPassOrder order_;
  bool areMerged_ = false;        // the passes, one below the other on one page
  std::int32_t passHeight_ = 0;   // of each one then
  std::int32_t logicalPage_ = 0;  // counts on to the next sheet after each pass
  bool isPageOpen_ = false, isTurning_ = false;
  std::exception_ptr failure_;  // of a break that a handler asked for
  Rect band_, visible_;
  Point shift_;
};

// Draws moved by the offset until the end of the scope.
class ViewShift {
 public:
  ViewShift(CPageRun& run, Point offset) : run_(run), offset_(offset) {
    if (offset != Point{}) run.MoveViewOrigin(-offset.x, -offset.y);
  }
  ViewShift(const ViewShift&) = delete;
  ViewShift& operator=(const ViewShift&) = delete;
  ~ViewShift() {
    if (offset_ != Point{}) run_.MoveViewOrigin(offset_.x, offset_.y);
  }

 private:
  CPageRun& run_;
  const Point offset_;
};

}  // namespace ZRPrint
