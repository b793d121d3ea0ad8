#include "Print/PrintEngine/CPageRun.h"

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
  RunPass();
  pageCount_ = pagesInPass_;

  Drawing = true;
  pageNumber_ = logicalPage_ = 0;
  RunPass();
}

void CPageRun::RunPass() {
  pagesInPass_ = 0;
  Tree->GeneratePass();
  if (pagesInPass_ == 0) NewPage();  // an empty report has a page too
  ClosePage();
  if (Drawing && logicalPage_ % Layout.LogicalPages != 0) EndSheet();
}

// --- pages -----------------------------------------------------------------------------------

void CPageRun::NewPage() {
  if (PageSet.Endless && pageNumber_ > 0) return;
  ClosePage();
  ++logicalPage_;
  ++pageNumber_;
  ++pagesInPass_;
  isPageOpen_ = true;
  const bool startsSheet = (logicalPage_ - 1) % Layout.LogicalPages == 0;
  if (Drawing && startsSheet) Device.StartPage();
  const Rect content = GetContentRect();
  Content = {content.left, content.right};
  Y = content.top;
  if (Drawing && !startsSheet && Report.PageDivideLine) DrawDivideLine();
  PageFresh = true;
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
  Tree->EndPage();
  isPageOpen_ = false;
  if (Drawing && logicalPage_ % Layout.LogicalPages == 0) EndSheet();
}

void CPageRun::EndSheet() {
  // Paper without end is cut below the last content.
  if (Report.ContinuePrint && pageNumber_ == pageCount_) {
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
