#include "Print/PrintEngine/CPageRun.h"

#include <algorithm>
#include <iterator>

#include "Print/Grid/CPrintAdaptStrategy.h"
#include "Print/PageTree/CPrntReport.h"
#include "Reuse/Utility/ScopedValue.h"

namespace ZRPrint {

CPageRun::CPageRun(ZRDefine::CZRReport& report, CzrPageDevice& device, CPageSet& pageSet,
                   ZRPrintGenerateStyle style)
    : Report(report),
      Device(device),
      PageSet(pageSet),
      Style(style),
      Tree(std::make_unique<CPrntReport>(*this)) {}
CPageRun::~CPageRun() = default;

void CPageRun::Generate() {
  Layout = LoadPageLayout(Report);
  Tree->BuildTree();
  PageSet.Setup = Layout.Setup;

  const ZRReuse::ScopedValue mode(Report.Run.displayMode, zrrdmPrintGenerate);
  RunPass(0);
  if (Tree->Columns) {
    const ZRColumnPrintAdaptMethod method = Tree->Columns->Grid.PrintAdaptMethod;
    order_.Passes = Tree->Columns->Strategy->GetPassCount();
    order_.IsByRows = method == zrcpamToNewPageEx || method == zrcpamToNewPageRFCEx;
  }
  order_.PagesInPass = pagesInPass_;
  areMerged_ = FitOnOnePage();
  pageCount_ = areMerged_ ? 1 : order_.GetPageCount();

  Drawing = true;
  logicalPage_ = 0;
  const std::size_t firstPage = PageSet.Pages.size();
  const std::int32_t height = Y - GetContentRect().top;
  for (std::int32_t pass = 0; pass < order_.Passes; ++pass) RunPass(pass);
  if (areMerged_) {
    Device.JoinPages(firstPage, height);
  } else if (order_.Passes > 1) {
    OrderPages(firstPage);
  }
}

void CPageRun::RunPass(std::int32_t pass) {
  pass_ = pass;
  pagesInPass_ = 0;
  Tree->GeneratePass();
  if (pagesInPass_ == 0) NewPage();  // an empty report has a page too
  ClosePage();
  // The next pass begins on a new sheet.
  const std::int32_t pagesOnSheet = logicalPage_ % Layout.LogicalPages;
  if (!Drawing || pagesOnSheet == 0) return;
  EndSheet();
  logicalPage_ += Layout.LogicalPages - pagesOnSheet;
}

// --- passes ----------------------------------------------------------------------------------

void CPageRun::BeginRepeatedPages() {
  if (!Drawing && order_.First < 0) order_.First = std::max(pagesInPass_ - 1, 0);
}

void CPageRun::EndRepeatedPages() {
  if (!Drawing && order_.Last < 0) order_.Last = std::max(pagesInPass_ - 1, 0);
}

bool CPageRun::HasBookmarks() const {
  return pass_ == (pagesInPass_ - 1 > order_.Last ? order_.Passes - 1 : 0);
}

bool CPageRun::FitOnOnePage() const {
  if (order_.Passes < 2 || pagesInPass_ > 1 || !Tree->Columns->Grid.PrintAdaptTryToOnePage) {
    return false;
  }
  const Rect content = GetContentRect();
  return (Y - content.top) * order_.Passes < content.Height();
}

void CPageRun::OrderPages(std::size_t first) {
  const CPassOrder sheets = order_.OfSheets(Layout.LogicalPages);
  std::vector<CGeneratedPage> pages(sheets.GetPageCount());
  for (std::int32_t pass = 0; pass < sheets.Passes; ++pass) {
    for (std::int32_t page = 0; page < sheets.PagesInPass; ++page) {
      if (!sheets.IsKept(pass, page)) continue;
      pages[sheets.GetPosition(pass, page)] =
          std::move(PageSet.Pages[first + pass * sheets.PagesInPass + page]);
    }
  }
  PageSet.Pages.resize(first);
  std::ranges::move(pages, std::back_inserter(PageSet.Pages));
}

// --- pages -----------------------------------------------------------------------------------

void CPageRun::NewPage() {
  if (PageSet.Endless && pagesInPass_ > 0) return;
  ClosePage();
  ++logicalPage_;
  ++pagesInPass_;
  isPageOpen_ = true;
  const bool startsSheet = (logicalPage_ - 1) % Layout.LogicalPages == 0;
  if (Drawing && startsSheet) Device.StartPage();
  const Rect content = GetContentRect();
  Content = {content.left, content.right};
  Y = content.top;
  if (Drawing && !startsSheet && Report.PageDivideLine) DrawDivideLine();
  PageFresh = true;
  const ZRReuse::ScopedValue turning(TurningPage, true);
  Tree->StartPage();
  PageFresh = true;
}

void CPageRun::DrawDivideLine() {
  const Rect page = GetLogicalPageRect();
  SetBand(page, page, false);
  Device.DrawPenHLine(0, 0, page.Width(), {.Style = zrpsDashDotDot});
}

void CPageRun::ClosePage() {
  if (!isPageOpen_) return;
  {
    const ZRReuse::ScopedValue turning(TurningPage, true);
    Tree->EndPage();
  }
  isPageOpen_ = false;
  if (Drawing && logicalPage_ % Layout.LogicalPages == 0) EndSheet();
}

void CPageRun::EndSheet() {
  // Paper without end is cut below the last content.
  if (Report.ContinuePrint && GetCurrentPageNo() == pageCount_) {
    PageSetupRecord& setup = PageSet.Setup;
    setup.PageHeight = Y + 2 + setup.BottomMargin;
    setup.PaperSize = zrpkCustom;
    setup.PaperLength = Report.PixelsToUnit(setup.PageHeight);
  }
  Device.EndPage(&Report);
}

bool CPageRun::IsMirroredPage() const { return Report.MirrorMargins && logicalPage_ % 2 == 0; }

// --- bands -----------------------------------------------------------------------------------

void CPageRun::PlaceBandPiece(std::int32_t height, std::int32_t sectionHeight, std::int32_t offset,
                              bool clips) {
  const Rect visible{Content.left, Y, Content.right, Y + height};
  const std::int32_t top = Y - offset;
  Y += height;
  SetBand({Content.left, top, Content.right, top + sectionHeight}, visible,
          clips || height < sectionHeight);
}

void CPageRun::SetBand(const Rect& band, const Rect& visible, bool clips) {
  band_ = band;
  shift_ = {};
  visible_ = visible.MovedBy(-band.left, -band.top);
  if (!Drawing) return;
  Device.ResetClip();
  Device.SetViewOrigin(-band.left, -band.top);
  if (clips) Device.PushClipRect(visible_);
}

void CPageRun::MoveViewOrigin(std::int32_t dx, std::int32_t dy) {
  shift_ = {shift_.x + dx, shift_.y + dy};
  visible_ = visible_.MovedBy(dx, dy);
  if (Drawing) Device.MoveViewOrigin(dx, dy);
}

}  // namespace ZRPrint
