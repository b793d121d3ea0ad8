/*
 * Lays a report out on pages by running its body several times. A first run without drawing counts
 * the pages and measures the pass; then each pass is run with Drawing set, and the sheets are
 * joined or put in order. The body calls back for new pages and bands, and y_ moves down the page
 * with each band piece. A nested run may share its parent's pages, and then takes its layout and
 * the room on a page from the place it was given.
 */
#include "Print/PrintEngine/CPageRun.h"

#include <algorithm>
#include <utility>
#include <vector>

#include "Print/Grid/Columns/CPrintAdaptStrategy.h"
#include "Print/PageTree/CPrntReport.h"
#include "Print/PrintEngine/ReportAsFound.h"
#include "Reuse/Messages/CZRException.h"
#include "Reuse/Window/CProgressIndicator.h"
#include "user_texts.h"

namespace ZRPrint {

CPageRun::CPageRun(ZRDefine::CZRReport& report, CzrPageDevice& device, CPageSet& pageSet,
                   ZRPrintGenerateStyle style)
    : Report(report),
      Device(device),
      PageSet(pageSet),
      Style(style),
      Tree(std::make_unique<CPrntReport>(*this)) {}

CPageRun::CPageRun(CPageRun& parent, NestedPlace place, ZRDefine::CZRReport& report,
                   CzrPageDevice& device, CPageSet& pageSet)
    : Report(report),
      Device(device),
      PageSet(pageSet),
      Style(parent.Style),
      Layout(place.Layout),
      Tree(std::make_unique<CPrntReport>(*this)),
      Parent(&parent),
      place_(std::move(place)) {}

CPageRun::~CPageRun() = default;

void CPageRun::Prepare() {
  if (!IsNestedInParentPages()) Layout = LoadPageLayout(Report);
  Tree->BuildTree();
}

void CPageRun::Generate() {
  const ReportAsFound found(Report);
  Prepare();
  Generate(*Tree);
}

void CPageRun::Generate(PageBody& body) {
  const ZRReuse::ScopedValue mode(Report.Run.displayMode, zrrdmPrintGenerate);
  body_ = &body;
  CountPages();
  DrawPages();
}

void CPageRun::CountReportPages() {
  const ReportAsFound found(Report);
  Prepare();
  const ZRReuse::ScopedValue mode(Report.Run.displayMode, zrrdmPrintGenerate);
  body_ = Tree.get();
  CountPages();
}

const CPageRun& CPageRun::GetPaperRun() const {
  return IsNestedInParentPages() ? Parent->GetPaperRun() : *this;
}

// The parent may go on in page columns that are as low as the first one.
bool CPageRun::IsOnUsedPage() const {
  if (!IsNestedInParentPages() || pagesInPass_ == 0) return false;
  if (pagesInPass_ == 1) return pageTop_ > GetContentRect().top;
  // GetRoom takes a page index from 0, so pagesInPass_ is the next page and one less is this page.
  // More room on the next page means that this one was partly used; kRoundingExcess keeps rounding
  // from counting as a difference.
  return place_.GetRoom(pagesInPass_) > place_.GetRoom(pagesInPass_ - 1) + kRoundingExcess;
}

bool CPageRun::ShowsSectionInNestedRun() const {
  if (!IsNestedInParentPages()) return true;
  const auto& owner = GetPaperRun().Report;
  return place_.MayUseMargins && !owner.PageHeader && !owner.PageFooter;
}

// Takes all the stretches or none. Stretches that just meet do not collide, so 0 to 100 and 100 to
// 200 can both be taken. NewPage clears what was taken.
bool CPageRun::TakeMargin(std::vector<HorizontalSpan> MarginUse::*margin,
                          const std::vector<HorizontalSpan>& stretches) {
  auto& taken = margins_.*margin;
  const auto isTaken = [&](const HorizontalSpan& stretch) {
    return std::ranges::any_of(taken, [&](const HorizontalSpan& other) {
      return stretch.left < other.right && other.left < stretch.right;
    });
  };
  if (std::ranges::any_of(stretches, isTaken)) return false;
  taken.insert(taken.end(), stretches.begin(), stretches.end());
  return true;
}

// --- passes ----------------------------------------------------------------------------------

void CPageRun::CountPages() {
  // One pass stands for all of them when pages are counted. The order and the height must be
  // stored before FitOnOnePage, which reads both.
  RunPass(0);
  order_ = {.PagesInPass = pagesInPass_, .First = firstRepeated_, .Last = lastRepeated_};
  if (Tree->Columns) {
    const ZRColumnPrintAdaptMethod method = Tree->Columns->Grid.PrintAdaptMethod;
    order_.Passes = Tree->Columns->Strategy->GetPassCount();
    order_.IsByRows = method == zrcpamToNewPageEx || method == zrcpamToNewPageRFCEx;
  }
  passHeight_ = y_ - pageTop_;
  arePassesOnOnePage_ = FitOnOnePage();
  pageCount_ = arePassesOnOnePage_ ? 1 : order_.GetPageCount();
}

bool CPageRun::FitOnOnePage() const {
  // Joined passes stand below one another, so a pass must need a single page and the sum must fit:
  // three passes of 300 need more than 900 pixels of room. The product is taken in 64 bits so that
  // it cannot overflow.
  return order_.Passes > 1 && pagesInPass_ == 1 && Tree->Columns->Grid.PrintAdaptTryToOnePage &&
         !Tree->NeedsPageForEachPass() &&
         std::int64_t{passHeight_} * order_.Passes < GetContentRect().bottom - pageTop_;
}

void CPageRun::DrawPages() {
  Drawing = true;
  // Counting has moved this on, and the first drawn page must start a sheet.
  logicalPage_ = 0;
  std::vector<PassSheets> passes;
  for (std::int32_t pass = 0; pass < order_.Passes; ++pass) {
    sheets_.begin = PageSet.Pages.size();
    RunPass(pass);
    sheets_.end = PageSet.Pages.size();
    passes.push_back(sheets_);
  }
  if (arePassesOnOnePage_ && PageSet.Pages.size() == passes.size()) {
    Device.JoinPages(0, passHeight_);
  } else if (passes.size() > 1) {
    PageSet.Reorder(OrderSheets(passes, order_.IsByRows));
  }
}

void CPageRun::RunPass(std::int32_t pass) {
  pass_ = pass;
  pagesInPass_ = 0;
  firstRepeated_ = lastRepeated_ = -1;
  body_->GeneratePass();
  // ForceNewPage keeps its exception instead of throwing it, so a failure that no later NewPage
  // has raised comes out here.
  if (failedBreak_) std::rethrow_exception(failedBreak_);
  if (pagesInPass_ == 0) NewPage();  // An empty report has a page too.
  CloseLastPage();
  FinishSheet();
}

// What follows begins on a new sheet.
void CPageRun::FinishSheet() {
  const std::int32_t pagesOnSheet = logicalPage_ % Layout.LogicalPages;
  if (!Drawing || pagesOnSheet == 0) return;
  EndSheet();
  // With three logical pages to a sheet and 4 used, this goes to 6, so that page 7 starts a sheet.
  // A full sheet was already ended by ClosePage.
  logicalPage_ += Layout.LogicalPages - pagesOnSheet;
}

void CPageRun::BeginRepeatedPages() {
  if (firstRepeated_ >= 0) return;
  // Just the first call in a pass counts. The index runs from 0 and names the open page, or else
  // the next one.
  firstRepeated_ = isPageOpen_ ? pagesInPass_ - 1 : pagesInPass_;
  sheets_.gridBegin = PageSet.Pages.size();
}

void CPageRun::EndRepeatedPages() {
  if (lastRepeated_ >= 0) return;
  lastRepeated_ = std::max(pagesInPass_ - 1, 0);
  // The open sheet joins the list when it ends, so it is added here to keep gridEnd one past the
  // last sheet.
  sheets_.gridEnd = PageSet.Pages.size() + isPageOpen_;
}

// --- pages -----------------------------------------------------------------------------------

void CPageRun::NewPage() {
  if (failedBreak_) std::rethrow_exception(failedBreak_);
  if (PageSet.Endless && isPageOpen_) return;
  // If what begins or ends a page needs a new one, so it would on the next page.
  if (isTurning_) throw ZRReuse::CZRException(TextId::PageTooSmall);
  ClosePage();
  ZRReuse::CProgressIndicator::Tick();
  ++logicalPage_;
  ++pagesInPass_;
  isPageOpen_ = true;
  const bool startsSheet = (logicalPage_ - 1) % Layout.LogicalPages == 0;
  if (Drawing && startsSheet) Device.StartPage();
  const Rect content = GetContentRect();
  Content = {content.left, content.right};
  margins_ = {};
  // A nested run starts as far above the bottom as the room it is given: with the bottom at 1000
  // and room for 300 it starts at 700.
  y_ = pageTop_ = place_.GetRoom ? content.bottom - place_.GetRoom(pagesInPass_ - 1) : content.top;
  if (Drawing && !startsSheet && Report.PageDivideLine) DrawDivideLine();
  GiveBackRoom();
  isPageFresh_ = true;
  const ZRReuse::ScopedValue turning(isTurning_, true);
  body_->StartPage();
  isPageFresh_ = true;
}

void CPageRun::ForceNewPage() {
  ++pageReads_;  // No page ends while a row is only measured, so the handler must be asked again.
  if (!HostMayBreak || isTurning_) return;
  // A further break asked for during this one is ignored. The detail grid may handle the break
  // itself; otherwise a page is begun directly.
  const ZRReuse::ScopedValue refused(HostMayBreak, false);
  try {
    if (!Tree->DetailGrid || !Tree->DetailGrid->ForceNewPage()) NewPage();
  } catch (...) {
    failedBreak_ = std::current_exception();
  }
}

void CPageRun::DrawDivideLine() {
  const Rect page = GetLogicalPageRect();
  SetBand(page, page, false);
  Device.DrawPenHLine(0, 0, page.Width(), {.Style = zrpsDashDotDot});
}

void CPageRun::ClosePage() {
  if (!isPageOpen_) return;
  {
    const ZRReuse::ScopedValue turning(isTurning_, true);
    // The footer of an endless page stands right below its content.
    std::optional<ZRReuse::ScopedValue<std::int32_t>> cut;
    if (PageSet.Endless) cut.emplace(Layout.Setup.PageHeight, y_ + Layout.Setup.BottomMargin);
    body_->EndPage();
  }
  isPageOpen_ = false;
  if (Drawing && logicalPage_ % Layout.LogicalPages == 0) EndSheet();
}

// Paper without end is cut below the last content. The page footer comes up with the margin.
void CPageRun::CloseLastPage() {
  const bool isEndless = Report.ContinuePrint && !IsNestedInParentPages() && !PageSet.Endless;
  if (!Drawing || !isEndless || !(arePassesOnOnePage_ || IsLastPass())) return ClosePage();
  // The cut setup must be in Layout while ClosePage runs, because EndSheet copies it to the page
  // set. With the content bottom at 700 and a margin of 50, the page is 752 high.
  PageSetupRecord cut = Layout.Setup;
  cut.PageHeight = GetContentBottom() + 2 + cut.BottomMargin;
  cut.PaperSize = zrpkCustom;
  cut.PaperLength = Report.PixelsToUnit(cut.PageHeight);
  const ZRReuse::ScopedValue paper(Layout.Setup, cut);
  ClosePage();
}

std::int32_t CPageRun::GetContentBottom() const {
  return arePassesOnOnePage_ ? pageTop_ + order_.Passes * passHeight_ : y_;
}

void CPageRun::EndSheet() {
  PageSet.Setup = Layout.Setup;
  if (IsNestedInParentPages()) {
    // For a nested run the margins describe the strip it used, from pageTop_ to the content
    // bottom.
    PageSet.Setup.TopMargin = pageTop_;
    PageSet.Setup.BottomMargin = Layout.Setup.PageHeight - GetContentBottom();
  }
  Device.EndPage(&Report);
  PageSet.Pages.back().Margins = std::exchange(margins_, {});
}

void CPageRun::SkipPages(std::int32_t count) {
  // The sheet is finished first, so that what follows starts on a new one. The count is added in
  // the counting run too, which keeps page numbers the same in both runs.
  ClosePage();
  FinishSheet();
  pagesInPass_ += count;
}

void CPageRun::AppendPages(std::int32_t count, CPageSet& nested, ZRDefine::CZRReport& report,
                           std::int32_t bookmarkLevel) {
  SkipPages(count);
  if (!Drawing) return;
  // Bookmarks go first, because merging adds sheets and would move this number on: after 4 sheets
  // the nested report begins at 5.
  PageSet.CopyBookmarks(nested, static_cast<std::int32_t>(PageSet.Pages.size()) + 1, bookmarkLevel);
  PageSet.MergePages(nested, &report);
}

std::int32_t CPageRun::GetCurrentPageNo() const {
  return arePassesOnOnePage_ ? pagesInPass_ : order_.GetPosition(pass_, pagesInPass_ - 1) + 1;
}

std::int32_t CPageRun::GetPageNumber() const {
  return place_.PageNumberBefore.value_or(0) + GetCurrentPageNo();
}

std::int32_t CPageRun::ReadPageNumber() {
  ++pageReads_;
  return GetPageNumber();
}

std::int32_t CPageRun::ReadPageBlankHeight() {
  ++pageReads_;
  return PageBlankHeight();
}

std::int32_t CPageRun::ReadPageCount() {
  ++pageCountReads_;
  return place_.PageNumberBefore ? Parent->ReadPageCount() : pageCount_;
}

bool CPageRun::ReadIsFirstPass() {
  ++passReads_;
  // The parent's answer is dropped; the call is there for the parent's own count of reads.
  if (place_.PageNumberBefore) Parent->ReadIsFirstPass();
  return !Drawing;
}

bool CPageRun::IsMirroredPage() const {
  return Report.MirrorMargins && !IsNestedInParentPages() && GetCurrentPageNo() % 2 == 0;
}

std::pair<std::int32_t, std::int32_t> CPageRun::GetPageNumbers(std::int32_t first,
                                                               std::int32_t last) const {
  if (arePassesOnOnePage_) return {first, last};
  const bool spansPasses = order_.IsByRows;
  return {order_.GetPosition(spansPasses ? 0 : pass_, first - 1) + 1,
          order_.GetPosition(spansPasses ? order_.Passes - 1 : pass_, last - 1) + 1};
}

// --- bands -----------------------------------------------------------------------------------

void CPageRun::PlaceBandPiece(std::int32_t height, std::int32_t sectionHeight, std::int32_t offset,
                              BandView view) {
  const Rect visible{Content.left, y_, Content.right + view.excess, y_ + height};
  // The offset is the part of the section above this piece. With y_ at 50, an offset of 200 and
  // 300 of 500 pixels to show, the band runs from -150 to 350 and is visible from 50 to 350.
  const std::int32_t top = y_ - offset;
  y_ += height;
  SetBand({Content.left, top, Content.right, top + sectionHeight}, visible,
          view.clips || height < sectionHeight);
}

void CPageRun::SetBand(const Rect& band, const Rect& visible, bool clips) {
  band_ = band;
  shift_ = {};
  visible_ = visible.MovedBy(-band.left, -band.top);
  if (!Drawing) return;
  Device.ResetClip();
  // The clip rectangle counts from the band's corner, so the origin has to be set before it.
  Device.SetViewOrigin(-band.left, -band.top);
  if (clips) Device.PushClipRect(visible_);
}

void CPageRun::AddBookmark(std::int32_t level, std::u16string text) {
  AddBookmark(level, std::move(text), visible_.top, visible_.Height());
}

void CPageRun::AddBookmark(std::int32_t level, std::u16string text, std::int32_t topInBand,
                           std::int32_t height) {
  if (text.empty() || Cells) return;
  const auto sheet = static_cast<std::int32_t>(PageSet.Pages.size()) + 1;
  PageSet.Bookmarks.push_back({level, sheet, BandOrigin().y + topInBand, height, std::move(text)});
}

void CPageRun::MoveViewOrigin(std::int32_t dx, std::int32_t dy) {
  shift_ = {shift_.x + dx, shift_.y + dy};
  // The visible part moves with the origin, so it still names the same spot on the page.
  visible_ = visible_.MovedBy(dx, dy);
  if (Drawing) Device.MoveViewOrigin(dx, dy);
}

}  // namespace ZRPrint
