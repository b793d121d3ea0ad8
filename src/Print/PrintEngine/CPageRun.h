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

#include <algorithm>
#include <exception>
#include <functional>
#include <memory>
#include <optional>
#include <string>

#include "Print/PrintEngine/CPageLayout.h"
#include "Print/PrintEngine/CPassOrder.h"
#include "Print/PrintEngine/PageBody.h"
#include "Print/Recorders/CzrPageDevice.h"
#include "Reuse/Model/ScopedValue.h"
#include "define/Report/CZRReport.h"

namespace ZRPrint {

class CPrntReport;

// Lengths are rounded one by one, so a control as wide as the content may end a pixel behind it. A
// line that stands there takes one more.
inline constexpr std::int32_t kRoundingExcess = 2;

// How much a band shows of what is drawn in it.
struct BandView {
  bool clips = false;
  std::int32_t excess = 0;  // The band shows so much more at the right of the content.
};

// Says how the pages of a nested run relate to those of its parent.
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
  // The report, the device and the page set outlive the run. The page set must be empty.
  CPageRun(ZRDefine::CZRReport& report, CzrPageDevice& device, CPageSet& pageSet,
           ZRPrintGenerateStyle style);
  CPageRun(CPageRun& parent, NestedPlace place, ZRDefine::CZRReport& report, CzrPageDevice& device,
           CPageSet& pageSet);
  ~CPageRun();

  // A run does one of these three, once. What fails is thrown; the page set is of no use then.
  // The first makes the pages of the report's sections. The second makes those of something else,
  // while the tree stays empty. The third counts the report's pages without drawing them.
  void Generate();
  void Generate(PageBody& body);
  void CountReportPages();

  ZRDefine::CZRReport& Report;
  CzrPageDevice& Device;
  CellRecorder* const Cells = Device.GetCellRecorder();  // It is null unless cells are exported.
  CPageSet& PageSet;
  const ZRPrintGenerateStyle Style;
  CPageLayout Layout;
  const std::unique_ptr<CPrntReport> Tree;

  bool Drawing = false;  // It is false in the counting pass.
  // It is set around the events that come between bands, where a handler may end the page.
  bool HostMayBreak = false;

  // Answers whether the run's style prints what belongs to the form, or to the content.
  bool Prints(ZRPrintType part) const { return Style >= zrpgsAll || Style == int{part}; }

  // --- nested runs ---------------------------------------------------------------------------

  CPageRun* const Parent = nullptr;  // Only a nested run has one.
  bool IsNestedInParentPages() const { return place_.GetRoom != nullptr; }
  // The page is what a parent's page has left, so that a break brings more room even at its top.
  bool IsOnUsedPage() const;
  // Answers the run whose paper the pages are on: this one, unless it is nested in its parent's.
  const CPageRun& GetPaperRun() const;
  // A sub-report shows its page header and page footer only in margins that nobody else uses.
  bool ShowsSectionInNestedRun() const;
  // Takes stretches of a margin of the present page for what nested runs show there. Answers false,
  // and takes none, if one of them meets what stands there already.
  bool TakeMargin(std::vector<HorizontalSpan> MarginUse::*margin,
                  const std::vector<HorizontalSpan>& stretches);
  // Ends the open page and counts those of a nested run with page settings of its own behind it.
  // The drawing pass takes them out of their set, with their bookmarks.
  void AppendPages(std::int32_t count, CPageSet& nested, ZRDefine::CZRReport& report,
                   std::int32_t bookmarkLevel);
  // Does the same in a pass over the columns that leaves those pages to another one.
  void SkipPages(std::int32_t count);

  // --- pages ---------------------------------------------------------------------------------

  void NewPage();
  void ClosePage();
  // Ends the page because a handler asks for it. What fails in the break ends the run once the
  // handler has returned.
  void ForceNewPage();
  // It is true while the sections that begin or end every page are being placed.
  bool IsTurningPage() const { return isTurning_; }
  bool IsPageOpen() const { return isPageOpen_; }
  bool IsPageBlank() const { return y_ == pageTop_; }

  // A page is fresh while only what repeats on every page stands on it, so that a break would bring
  // no more room. Rules that ask for a new page leave a fresh one alone; that is why a run ends.
  bool IsPageFresh() const { return isPageFresh_; }
  // Whoever has placed something that does not repeat says so; the page is no longer fresh.
  void NoteContentOnPage() { isPageFresh_ = false; }
  // The detail grid does this when a new page column begins, and when it has placed what repeats.
  void CountPageAsFresh() { isPageFresh_ = true; }

  // --- page numbers --------------------------------------------------------------------------

  std::int32_t GetPagesInPass() const { return pagesInPass_; }
  // Answers the number, from 1, that the present page will have once the pages of all passes are
  // in their order. It is 0 before the first page.
  std::int32_t GetCurrentPageNo() const;
  // Answers those numbers for the first and the last of some pages of the pass, which count from 1.
  std::pair<std::int32_t, std::int32_t> GetPageNumbers(std::int32_t first, std::int32_t last) const;
  std::int32_t GetPageCount() const { return pageCount_; }  // It is 0 in the counting pass.
  // These two are what the pages show, which in a nested run may be the parent's numbering.
  std::int32_t GetPageNumber() const;
  std::int32_t ReadPageCount();
  // Tells how often the page count was read, by nested runs too. It is right only in drawing.
  std::int64_t GetPageCountReads() const { return pageCountReads_; }
  // Handlers ask here whether the pages are only counted yet.
  bool ReadIsFirstPass();
  // Tells how often something was read that may differ in the next pass: whether it is the first
  // one, or the page count.
  std::int64_t GetPassBoundReads() const { return pageCountReads_ + passReads_; }
  // Handlers and expressions read the page number here.
  std::int32_t ReadPageNumber();
  // Handlers ask here how much room the page has left.
  std::int32_t ReadPageBlankHeight();
  // Tells how often something was read that may differ on another page or in the next pass. A page
  // that a handler has ended counts too.
  std::int64_t GetPageBoundReads() const { return GetPassBoundReads() + pageReads_; }

  // --- passes over the columns of the detail grid ----------------------------------------------

  std::int32_t GetPass() const { return pass_; }
  bool IsLastPass() const { return pass_ + 1 == order_.Passes; }
  // These mark the present page as the first, or the last, of those that every pass makes anew.
  // Only the first call of each in a pass counts.
  void BeginRepeatedPages();
  void EndRepeatedPages();
  // Whatever has been placed so far comes from the first pass alone.
  void DropRepeatedPages() { firstRepeated_ = -1; }
  // An earlier pass began the page, with everything that stands beside its content.
  bool ContinuesPage() const { return arePassesOnOnePage_ && pass_ > 0; }

  // --- the place on the page, in its pixels ----------------------------------------------------

  // The next band begins at this height. Placing a band moves it down, and so does MoveDown, which
  // leaves the room to the caller.
  std::int32_t GetY() const { return y_; }
  void MoveDown(std::int32_t height) { y_ += height; }
  // Goes on below something that reaches down to there, unless the run is lower already.
  void MoveBelow(std::int32_t bottom) { y_ = std::max(y_, bottom); }
  // Goes back up, in order to go on beside what stands there, or in its place.
  void ReturnTo(std::int32_t top) { y_ = top; }
  // Lets the caller try out how much fits: the run returns to its height at the end of the scope.
  struct Trial : ZRReuse::ScopedValue<std::int32_t> {
    explicit Trial(CPageRun& run) : ScopedValue(run.y_, run.y_) {}
  };

  HorizontalSpan Content;  // The next bands reach from its left to its right.

  Rect GetLogicalPageRect() const { return Layout.GetLogicalPageRect(logicalPage_); }
  Rect GetContentRect() const { return Layout.GetContentRect(logicalPage_, IsMirroredPage()); }
  std::int32_t PageBlankHeight() const { return GetRoomBottom() - y_; }
  // A footer that is hidden now may show in another pass. The page keeps its room free until it
  // ends, so that every pass divides the content alike. Each page column begins without such room.
  void KeepRoom(std::int32_t height) { keptRoom_ += height; }
  void GiveBackRoom() { keptRoom_ = 0; }
  std::int32_t GetRoomBottom() const { return GetContentRect().bottom - keptRoom_; }

  // --- bands ---------------------------------------------------------------------------------

  // Begins a band at the present height, and moves below it.
  void PlaceBand(std::int32_t height, BandView view) { PlaceBandPiece(height, height, 0, view); }
  // Does the same for a part of a section that is too high for the page, from the offset on.
  void PlaceBandPiece(std::int32_t height, std::int32_t sectionHeight, std::int32_t offset,
                      BandView view);
  // Begins a band anywhere on the page, without moving.
  void SetBand(const Rect& band, const Rect& visible, bool clips);
  // Answers the part of the band that the page shows, in coordinates of the band.
  const Rect& VisibleBand() const { return visible_; }
  // The first bookmark leads to what the page shows of the band, the second to a part of the band.
  void AddBookmark(std::int32_t level, std::u16string text);
  void AddBookmark(std::int32_t level, std::u16string text, std::int32_t topInBand,
                   std::int32_t height);
  // Answers where on the page the point (0, 0) of the drawing lies, with every ViewShift.
  Point BandOrigin() const { return {band_.left - shift_.x, band_.top - shift_.y}; }
  // What is drawn from now on stands so much further left and up, until the next band begins.
  void MoveViewOrigin(std::int32_t dx, std::int32_t dy);

 private:
  void Prepare();
  void CountPages();
  void DrawPages();
  void RunPass(std::int32_t pass);
  bool FitOnOnePage() const;
  void CloseLastPage();
  void FinishSheet();
  void EndSheet();
  bool IsMirroredPage() const;
  std::int32_t GetContentBottom() const;
  void DrawDivideLine();

  const NestedPlace place_;
  PageBody* body_ = nullptr;
  std::exception_ptr failedBreak_;  // A break that a handler asked for has thrown this.

  std::int32_t pass_ = 0, pagesInPass_ = 0, pageCount_ = 0;
  std::int64_t pageCountReads_ = 0, passReads_ = 0, pageReads_ = 0;
  // These pages of the pass, from 0, are the first and the last that every pass makes anew.
  std::int32_t firstRepeated_ = -1, lastRepeated_ = -1;
  PassSheets sheets_{};  // The drawing pass notes on which sheets they are.
  CPassOrder order_;
  MarginUse margins_;  // It is that of the present page.
  // Passes that are low enough may stand below one another on a single page.
  bool arePassesOnOnePage_ = false;
  std::int32_t passHeight_ = 0;

  // It counts the pages from 1, and skips to the next sheet after each pass.
  std::int32_t logicalPage_ = 0;
  bool isPageOpen_ = false, isTurning_ = false, isPageFresh_ = false;
  std::int32_t pageTop_ = 0;  // The content of the present page begins here.
  std::int32_t y_ = 0, keptRoom_ = 0;
  Rect band_, visible_;
  Point shift_;
};

// Whatever is drawn until the end of the scope is moved by the offset.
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
