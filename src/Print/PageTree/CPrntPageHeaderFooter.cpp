#include "Print/PageTree/CPrntPageHeaderFooter.h"

namespace ZRPrint {

void CPrntPHFSectionBase::Generate() {
  Format();
  if (!IsVisible()) return;
  Measure();
  Rect content = Run.GetContentRect();
  if (Run.IsNestedInParentPages()) {
    const PageSetupRecord& paper = Run.GetPaperRun().Layout.Setup;
    content.top = paper.TopMargin;
    content.bottom = Run.GetLogicalPageRect().bottom - paper.BottomMargin;
  }
  const std::int32_t top = GetBandTop(content);
  const Rect band{content.left, top, content.right, top + Height};
  const Rect visible = band.IntersectedWith(Run.GetLogicalPageRect());
  Run.SetBand(band, visible, visible != band || NeedsClip());
  AddBookmark();
  DrawSection();
}

}  // namespace ZRPrint
