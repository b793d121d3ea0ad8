// One run over a report: it goes through the report twice and makes its pages.
//
// The counting pass measures and places everything, so that the number of pages is known; the
// drawing pass places everything again, from the stored measurements, and draws it. What the run
// needs of the report it keeps in a tree of its own (CPrntReport), which ends with the run: the
// report's definition is only read.
//
// Sections stand below one another in bands. A section draws in coordinates of its band, from
// its top left; the part of a band that this page shows may be smaller.
#pragma once

#include <memory>

#include "Print/PrintEngine/CPageLayout.h"
#include "Print/PrintEngine/CPassOrder.h"
#include "Print/PrintEngine/CzrPageDevice.h"
#include "define/Report/CZRReport.h"

namespace ZRPrint {

class CPrntReport;

// Message: what repeats on every page leaves no room for anything else.
inline constexpr std::uint32_t kPageTooSmall = 26008;

struct HorizontalSpan {
  std::int32_t left = 0, right = 0;
};

class CPageRun {
 public:
  // All live longer than the run.
  CPageRun(ZRDefine::CZRReport& report, CzrPageDevice& device, CPageSet& pageSet,
           ZRPrintGenerateStyle style);
  ~CPageRun();

  // What fails is thrown; the page set is of no use then.
  void Generate();

  ZRDefine::CZRReport& Report;
  CzrPageDevice& Device;
  CPageSet& PageSet;
  const ZRPrintGenerateStyle Style;
  CPageLayout Layout;
  const std::unique_ptr<CPrntReport> Tree;

  bool Prints(ZRPrintType part) const { return Style >= zrpgsAll || Style == int{part}; }

  bool Drawing = false;  // else the run is in its counting pass
  // Nothing stands on the page yet but what repeats on each: no break makes room there.
  bool PageFresh = false;
  bool TurningPage = false;  // a page begins or ends; the host can't ask for another one then

  // --- pages ---------------------------------------------------------------------------------

  void NewPage();
  void ClosePage();
  bool IsPageOpen() const { return isPageOpen_; }
  std::int32_t GetPagesInPass() const { return pagesInPass_; }
  // In the end, when each page stands in its place; from 1, 0 before the first.
  std::int32_t GetCurrentPageNo() const { return order_.GetPosition(pass_, pagesInPass_ - 1) + 1; }
  std::int32_t GetPageCount() const { return pageCount_; }  // 0 in the counting pass
  bool IsMirroredPage() const;

  // --- passes over the columns of the detail grid ----------------------------------------------

  std::int32_t GetPass() const { return pass_; }
  // The counting pass tells where the pages begin and end that every pass has.
  void BeginRepeatedPages();
  void EndRepeatedPages();
  bool HasBookmarks() const;  // of the present page; the other passes would repeat them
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
  const Rect& VisibleBand() const { return visible_; }  // in coordinates of the band

  // Draws further left and up, until the next band or the reset.
  void MoveViewOrigin(std::int32_t dx, std::int32_t dy);
  void ResetViewShift() { MoveViewOrigin(-shift_.x, -shift_.y); }
  Point BandOrigin() const { return {band_.left - shift_.x, band_.top - shift_.y}; }

 private:
  void RunPass(std::int32_t pass);
  bool FitOnOnePage() const;
  void OrderPages(std::size_t first);
  void EndSheet();
  void DrawDivideLine();

  std::int32_t pass_ = 0, pagesInPass_ = 0, pageCount_ = 0;
  CPassOrder order_{.First = -1, .Last = -1};
  bool areMerged_ = false;        // the passes, one below the other on one page
  std::int32_t logicalPage_ = 0;  // counts on to the next sheet after each pass
  bool isPageOpen_ = false;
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
