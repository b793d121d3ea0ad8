/*
 * Places a page header or footer beside the content, in the margin, and draws it there. The band
 * is computed after Measure, because a header starts its own height above the content.
 */
#include "Print/PageTree/CPrntPageHeaderFooter.h"

#include "define/Report/RecordsPlace.h"

namespace ZRPrint {

// A handler may choose the record that the section shows. What comes next shows its own.
void CPrntPHFSectionBase::Generate() {
  const ZRDefine::RecordsPlace place(Run.Report);
  Format();
  if (!IsVisible()) return;
  Measure();
  Rect content = Run.GetContentRect();
  if (Run.IsNestedInParentPages()) {
    const PageSetupRecord& paper = Run.GetPaperRun().Layout.Setup;
    content.top = paper.TopMargin;
    content.bottom = Run.GetLogicalPageRect().bottom - paper.BottomMargin;
  }
  // Nested runs share the margins of the outer paper, so a section that can't claim its width is
  // left out.
  if (Run.IsNestedInParentPages() &&
      !Run.TakeMargin(GetMargin(), {{content.left, content.right}})) {
    return;
  }
  const std::int32_t top = GetBandTop(content);
  const Rect band{content.left, top, content.right + kRoundingExcess, top + Height};
  // What reaches beyond the page is clipped, while the band keeps its full height.
  const Rect visible = band.IntersectedWith(Run.GetLogicalPageRect());
  Run.SetBand(band, visible, visible != band || NeedsClip());
  AddBookmark();
  DrawSection();
}

}  // namespace ZRPrint
