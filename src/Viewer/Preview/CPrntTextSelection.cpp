/*
 * Follows a drag over one page and paints or reads the texts under the band. Begin fixes the
 * anchor, TrackSelectionBand moves the other corner, and Finish ends the drag; Begin has to come
 * first, since the other two do nothing until it sets isDragged_. Painting, invalidation and text
 * all start from GetSelectionPageRect, which is empty once another page is current.
 */
#include "Viewer/Preview/CPrntTextSelection.h"

#include "Print/Pages/PageTexts.h"
#include "Viewer/Preview/CPrntPageViewWnd.h"
#include "Viewer/Preview/PagePainting.h"

namespace ZRPrint {

void CPrntTextSelection::Begin(std::int32_t page, Point point) {
  Clear();
  page_ = page;
  anchor_ = end_ = view_.ClientToPage(page, point);
  isDragged_ = true;
}

void CPrntTextSelection::TrackSelectionBand(Point point) {
  if (!isDragged_) return;
  // The old band must be invalidated before end_ moves and the new one after it, or a shrinking
  // band would leave inverted pixels behind.
  Invalidate();
  const Point onPage = view_.ClientToPage(page_, point);
  const auto [width, height] = view_.Pages().GetPageSize(page_);
  end_ = {std::clamp(onPage.x, 0, width), std::clamp(onPage.y, 0, height)};
  Invalidate();
}

void CPrntTextSelection::Finish(Point point) {
  TrackSelectionBand(point);
  // The flag is already false here, so Invalidate covers the whole page, where the highlight
  // replaces the inverted band.
  if (std::exchange(isDragged_, false)) Invalidate();
}

void CPrntTextSelection::Clear() {
  Invalidate();
  page_ = 0;
  isDragged_ = false;
}

Rect CPrntTextSelection::GetSelectionPageRect() const {
  if (page_ == 0 || page_ != view_.GetCurPage()) return {};
  // The user may drag in any direction, so the corners are put in order here.
  return {std::min(anchor_.x, end_.x), std::min(anchor_.y, end_.y), std::max(anchor_.x, end_.x),
          std::max(anchor_.y, end_.y)};
}

// Highlighted texts reach beyond the band, but not beyond their page.
void CPrntTextSelection::Invalidate() const {
  const Rect band = GetSelectionPageRect();
  if (band.IsEmpty()) return;
  const Rect changed =
      isDragged_ ? view_.PageRectToClient(page_, band) : view_.State().GetPageRect(page_);
  view_.Window().Invalidate(changed.IntersectedWith(view_.ClientRect()));
}

std::u16string CPrntTextSelection::GetText() const {
  const CGeneratedPage* const page = view_.Pages().GetPage(page_);
  return page ? GetTextInRect(*page, GetSelectionPageRect()).Text : std::u16string();
}

void CPrntTextSelection::Paint(platform::DeviceContext& context, std::int32_t page) const {
  const Rect band = GetSelectionPageRect();
  if (page != page_ || band.IsEmpty()) return;
  if (isDragged_) return context.InvertRect(view_.PageRectToClient(page, band));
  PaintSelectedTexts(context, *view_.Pages().GetPage(page), view_.State().GetPaperRect(page), band);
}

}  // namespace ZRPrint
