/*
 * Paints a page, the marks of its margins and the highlight of selected texts onto a paper
 * rectangle of the view. The page and the highlight both go through PaintOnPaper, so they share
 * one transform and the highlight falls exactly on the texts. PaintPage fills the paper with
 * white, so it must run before the other two.
 */
#include "Viewer/Preview/PagePainting.h"

#include "Print/Pages/PageReplay.h"
#include "Print/Pages/PageTexts.h"
#include "Viewer/UiPainting.h"
#include "define/Report/CZRReport.h"

namespace ZRPrint {

using namespace ZRViewer;

namespace {

constexpr OLE_COLOR kBlack = 0, kMarginCorner = 0xC4C4C4;

// The page begins on a whole pixel of the screen and has the screen's exact scale, so at 100 % it
// has the pixels of a picture that was exported at that resolution.
void PaintOnPaper(DeviceContext& context, const PageSetupRecord& setup, const Rect& paper,
                  const std::function<void(CDrawDevice&)>& paint) {
  using platform::Transform;
  const Transform screen = context.GetTransform();
  const Rect pixels = screen.Of(paper);
  // The page is first laid out on a paper at the origin, then scaled, and moved last. That way the
  // offset is already in whole pixels and is not scaled again.
  const Transform toPixels =
      PageTransform(setup, {0, 0, paper.Width(), paper.Height()}, zrprRotate0)
          .Then(Transform::Scale(screen.xx, screen.yy))
          .Then(Transform::Translation(pixels.left, pixels.top));
  PaintOnPage(context, toPixels, pixels, paint);
}

}  // namespace

void PaintPage(DeviceContext& context, const CGeneratedPage& page, const Rect& paper) {
  FillSolidRect(context, paper, ZRReuse::kWhite);
  PaintOnPaper(context, page.Setup, paper, [&](CDrawDevice& device) {
    PaintPageWithBackground(page, device, PagePurpose::Preview);
  });
  // The border comes after the content, so nothing on the page covers it. For a paper from 0 to
  // 100, its lines lie at -1 and 99, and the shadow adds a second line at 100 on the right and at
  // the bottom.
  FrameRect(context, {paper.left - 1, paper.top - 1, paper.right, paper.bottom}, kBlack);
  FillSolidRect(context, {paper.left - 1, paper.bottom, paper.right, paper.bottom + 1}, kBlack);
  FillSolidRect(context, {paper.right, paper.top - 1, paper.right + 1, paper.bottom}, kBlack);
}

void PaintMarginCorners(DeviceContext& context, const PageSetupRecord& setup, const Rect& paper) {
  constexpr std::int32_t kStroke = 30;
  // Converts a length of the page to pixels of the paper. With a page 2100 wide on a paper of 420
  // pixels, a margin of 300 gives 60. Clamping keeps a negative or too large margin on the paper,
  // and the 64-bit product cannot overflow. The page's width must be above zero, as it is the
  // divisor.
  const auto across = [&](std::int64_t length) {
    return static_cast<std::int32_t>(std::clamp<std::int64_t>(length, 0, setup.PageWidth) *
                                     paper.Width() / setup.PageWidth);
  };
  const auto down = [&](std::int64_t length) {
    return static_cast<std::int32_t>(std::clamp<std::int64_t>(length, 0, setup.PageHeight) *
                                     paper.Height() / setup.PageHeight);
  };
  // The horizontal scale serves both arms of a mark, so they are equally long.
  const std::int32_t stroke = across(kStroke);
  // The marks stay inside the paper's border.
  const Rect inside{paper.left, paper.top, paper.right - 1, paper.bottom - 1};
  const auto line = [&](std::int32_t x1, std::int32_t y1, std::int32_t x2, std::int32_t y2) {
    // The ends may come in either order, because some arms run left or up. The added pixel
    // includes the far end, so even a stroke of 0 leaves a dot.
    const Rect rect{std::min(x1, x2), std::min(y1, y2), std::max(x1, x2) + 1, std::max(y1, y2) + 1};
    FillSolidRect(context, rect.IntersectedWith(inside), kMarginCorner);
  };
  // Each sign leads away from the area within the margins: the arms at the left margin run left,
  // those at the top margin run up. The marks thus lie in the margins and not over the content.
  for (const auto& [x, dx] : {std::pair(paper.left + across(setup.LeftMargin), -stroke),
                              std::pair(paper.right - across(setup.RightMargin), stroke)}) {
    for (const auto& [y, dy] : {std::pair(paper.top - 1 + down(setup.TopMargin), -stroke),
                                std::pair(paper.bottom - down(setup.BottomMargin), stroke)}) {
      line(x, y, x + dx, y);
      line(x, y, x, y + dy);
    }
  }
}

void PaintSelectedTexts(DeviceContext& context, const CGeneratedPage& page, const Rect& paper,
                        const Rect& selection) {
  PaintOnPaper(context, page.Setup, paper,
               [&](CDrawDevice& device) { HighlightTexts(page, device, selection); });
}

}  // namespace ZRPrint
