/*
 * Computes where pages lie in each view mode and how scrolling, keys and clicks move between them.
 * Frames are derived afresh from the view's scroll position, its client area and the page sizes,
 * so no layout is stored that could become stale. Hit tests use the visible range and the paper
 * inside each frame. Scroll positions count pixels in the continuous and single modes but rows in
 * the grid, so a delta has a meaning only within its mode. Scrolling can change the current page,
 * and choosing a page can scroll, which is why the continuous mode guards its own scrolls with
 * keepsPage_.
 */
#include "Viewer/Preview/CViewModeState.h"

#include "Reuse/Model/ScopedValue.h"
#include "Viewer/MulDiv.h"
#include "Viewer/Preview/CPrntBasePageViewWnd.h"

namespace ZRPrint {

using namespace ZRReuse;
using ZRViewer::MulDiv;

namespace {

constexpr std::int32_t kLineStep = 24;

}  // namespace

std::int32_t CViewModeState::PageAtPoint(Point point) const {
  const auto [first, last] = GetVisiblePageRange();
  // An empty range runs from 1 to 0, so the loop does nothing when no page is visible.
  for (std::int32_t page = first; page <= last; ++page) {
    // The paper excludes the ring, so a point on a border or in a gap belongs to no page.
    if (GetPaperRect(page).Contains(point)) return page;
  }
  return 0;
}

void CViewModeState::ShowPagePosition(std::int32_t page, std::int32_t, std::int32_t) {
  view_.SetCurPage(page);
}

// --- pages at the view's zoom --------------------------------------------------------------------

void CNormalPageViewModeState::OnScrolled(Axis axis, std::int32_t delta) {
  view_.ScrollClient(axis, delta);
}

std::int32_t CNormalPageViewModeState::PlaceFrame(Axis axis, std::int32_t paperLength) const {
  const Rect client = view_.ClientRect();
  const std::int32_t room = axis == Axis::Horizontal ? client.right : client.bottom;
  // In a room of 1000 a paper of 600 begins its frame at (1000 - 600 - 8) / 2 = 196. A paper of
  // 990 would get 1, so the gap of 8 is used instead, and the rest is reached by scrolling.
  return std::max(kPageGap, (room - paperLength - 2 * kPageRing) / 2) - view_.GetScrollPos(axis);
}

Rect CNormalPageViewModeState::FrameAt(std::int32_t page, Point topLeft) const {
  const auto [width, height] = view_.Pages().GetPageSize(page, zoom_);
  return Rect{0, 0, width + 2 * kPageRing, height + 2 * kPageRing}.MovedBy(topLeft.x, topLeft.y);
}

std::int32_t CNormalPageViewModeState::ToZoomedPixels(std::int32_t page,
                                                      std::int32_t length) const {
  const Size size = view_.Pages().GetPageSize(page);
  // This also covers a number that no page has, and keeps the division below from a zero divisor.
  if (size.width == 0) return 0;
  // The ratio of the widths serves for heights too: on a page 800 wide that is shown 400 wide, a
  // length of 300 becomes 150.
  return MulDiv(std::clamp(length, 0, size.height), view_.Pages().GetPageSize(page, zoom_).width,
                size.width);
}

// --- continuous ----------------------------------------------------------------------------------

PageRange CContinousPageViewModeState::GetVisiblePageRange() const {
  const CShownPages& pages = view_.Pages();
  if (pages.GetCount() == 0) return {};
  const std::int64_t top = view_.GetScrollPos(Axis::Vertical);
  return {pages.GetPageAtHeight(top, zoom_),
          pages.GetPageAtHeight(top + view_.ClientRect().bottom, zoom_)};
}

Rect CContinousPageViewModeState::GetPageRect(std::int32_t page) const {
  const CShownPages& pages = view_.Pages();
  // The largest width places every frame, so pages of different widths share one left edge.
  return FrameAt(page, {PlaceFrame(Axis::Horizontal, pages.GetMaxPageSize(zoom_).width),
                        pages.GetPageTop(page, zoom_) - view_.GetScrollPos(Axis::Vertical)});
}

ScrollMetrics CContinousPageViewModeState::GetScrollMetrics(Axis axis) const {
  const Rect client = view_.ClientRect();
  if (axis == Axis::Horizontal) {
    return {view_.Pages().GetMaxPageSize(zoom_).width + kAroundPaper, client.right, kLineStep};
  }
  return {view_.Pages().GetContinuousHeight(zoom_), client.bottom - kLineStep, kLineStep};
}

void CContinousPageViewModeState::ScrollToCurrentPage() {
  const std::int32_t page = view_.GetCurPage();
  const Rect frame = GetPageRect(page);
  const auto [first, last] = GetVisiblePageRange();
  const bool isWhole = frame.top >= 0 && frame.bottom <= view_.ClientRect().bottom;
  // Nothing moves if the page is wholly in sight, or if it is the only visible one, as when the
  // user reads the middle of a page taller than the view.
  if (!isWhole && (first != page || last != page)) ScrollKeepingPage(frame.top - kPageGap);
}

void CContinousPageViewModeState::ShowPagePosition(std::int32_t page, std::int32_t top,
                                                   std::int32_t) {
  view_.SetCurPage(page);
  // The frame's position depends on the scroll position, so it is read only after SetCurPage, in
  // case that call scrolls. The sum is widened because a far page's top can be close to the 32-bit
  // limit.
  ScrollKeepingPage(std::int64_t{GetPageRect(page).top} + ToZoomedPixels(page, top));
}

// The page that was asked for stays current, though in a small zoom another one is in the middle.
void CContinousPageViewModeState::ScrollKeepingPage(std::int64_t delta) {
  const ScopedValue keeps(keepsPage_, true);
  view_.ScrollBy(Axis::Vertical, delta);
}

void CContinousPageViewModeState::OnScrolled(Axis axis, std::int32_t delta) {
  CNormalPageViewModeState::OnScrolled(axis, delta);
  if (axis == Axis::Horizontal || keepsPage_) return;
  const Rect client = view_.ClientRect();
  // In a gap PageAtPoint gives 0, and the current page stays as it is.
  if (const auto page = PageAtPoint({client.right / 2, client.bottom / 2})) {
    view_.SetCurPage(page, false);
  }
}

void CContinousPageViewModeState::OnPageMouseDown(std::int32_t page) {
  view_.SetCurPage(page, false);
}

// --- a single page -------------------------------------------------------------------------------

PageRange CSinglePageViewModeState::GetVisiblePageRange() const {
  const std::int32_t page = view_.GetCurPage();
  return view_.Pages().GetPage(page) ? PageRange{page, page} : PageRange{};
}

Rect CSinglePageViewModeState::GetPageRect(std::int32_t page) const {
  const auto [width, height] = view_.Pages().GetPageSize(page, zoom_);
  // Unlike in the continuous mode, each page is centred by its own size.
  return FrameAt(page, {PlaceFrame(Axis::Horizontal, width), PlaceFrame(Axis::Vertical, height)});
}

ScrollMetrics CSinglePageViewModeState::GetScrollMetrics(Axis axis) const {
  const auto [width, height] = view_.Pages().GetPageSize(view_.GetCurPage(), zoom_);
  const Rect client = view_.ClientRect();
  if (axis == Axis::Horizontal) return {width + kAroundPaper, client.right, kLineStep};
  return {height + kAroundPaper, client.bottom, kLineStep};
}

// A band that is not in sight comes to the middle of the view.
void CSinglePageViewModeState::ShowPagePosition(std::int32_t page, std::int32_t top,
                                                std::int32_t height) {
  view_.SetCurPage(page);
  const std::int32_t room = view_.ClientRect().bottom;
  const std::int32_t above = ToZoomedPixels(page, top) - view_.GetScrollPos(Axis::Vertical);
  const std::int32_t band = ToZoomedPixels(page, height);
  const std::int32_t below = above + band + kPageGap - room;
  // The margin is what centres the band. With a room of 600, a band of 50 and above at 900, below
  // is 358 and the margin 271, so the view scrolls by 629 and above becomes 271. A band at -100
  // scrolls by -371 and ends at the same place. A band taller than the room gets no margin.
  const std::int32_t margin = std::max(0, (room - band - kPageGap) / 2);
  if (above < 0) {
    view_.ScrollBy(Axis::Vertical, above - margin);
  } else if (below >= 0) {
    view_.ScrollBy(Axis::Vertical, below + margin);
  }
}

bool CSinglePageViewModeState::OnKeyDown(std::int32_t shift, std::int32_t key) {
  // Without Ctrl these keys are left to scroll within the page.
  if (!(shift & zrssCtrl) || (key != VK_PRIOR && key != VK_NEXT)) return false;
  view_.SetCurPage(view_.GetCurPage() + (key == VK_NEXT ? 1 : -1));
  return true;
}

// --- a grid of pages -----------------------------------------------------------------------------

PageRange CMultiPageViewModeState::GetVisiblePageRange() const {
  const std::int32_t before = view_.GetScrollPos(Axis::Vertical) * ColPages;
  // Scrolled by 2 rows in a grid of 3 columns and 2 rows, the range is 7 to 12, or 7 to 10 if
  // there are only 10 pages.
  const std::int64_t last = before + std::int64_t{ColPages} * RowPages;
  return {before + 1,
          static_cast<std::int32_t>(std::min<std::int64_t>(last, view_.Pages().GetCount()))};
}

// Every cell has the proportions of the largest page, and smaller pages lie in its top left corner.
Rect CMultiPageViewModeState::GetPageRect(std::int32_t page) const {
  const Rect area = view_.ClientRect().ShrunkBy(kPageGap);
  const auto [maxWidth, maxHeight] = view_.Pages().GetMaxPageSize();
  if (!view_.Pages().GetPage(page) || maxWidth == 0 || maxHeight == 0 || area.IsEmpty()) return {};
  const std::int32_t column = (page - 1) % ColPages;
  // Rows out of sight are all placed just above or just below the grid, which keeps the products
  // below small however many pages there are.
  const std::int32_t row =
      std::clamp((page - 1) / ColPages - view_.GetScrollPos(Axis::Vertical), -1, RowPages);
  const std::int32_t allWidths = ColPages * maxWidth, allHeights = RowPages * maxHeight;

  Point corner;
  // The scale is the ratio of these two: a side of a cell, and the same side of the largest page.
  std::int64_t cell, largest;
  // Comparing cross products finds the tighter side without the rounding of a division. Here the
  // width limits the grid, which is then centred vertically.
  if (std::int64_t{area.Width()} * allHeights <= std::int64_t{area.Height()} * allWidths) {
    // Take an area from 8 to 908 across and 8 to 808 down, with 3 by 2 pages of 600 by 400. The
    // grid is 800 * 900 / 1800 = 400 high and begins at 208. Page 5, in column 1 and row 1, has
    // its corner at 308, 408 and measures 300 by 200.
    const std::int32_t gridHeight = MulDiv(allHeights, area.Width(), allWidths);
    corner = {area.left + MulDiv(area.Width(), column, ColPages),
              (area.top + area.bottom - gridHeight) / 2 +
                  MulDiv(row * maxHeight, area.Width(), allWidths)};
    cell = area.Width() / ColPages, largest = maxWidth;
  } else {
    // Here the height limits the grid, and the spare width is split between left and right.
    const std::int32_t gridWidth = MulDiv(allWidths, area.Height(), allHeights);
    corner = {(area.left + area.right - gridWidth) / 2 +
                  MulDiv(column * maxWidth, area.Height(), allHeights),
              area.top + MulDiv(area.Height(), row, RowPages)};
    cell = area.Height() / RowPages, largest = maxHeight;
  }
  const auto [width, height] = view_.Pages().GetPageSize(page);
  return {corner.x, corner.y, corner.x + static_cast<std::int32_t>(cell * width / largest),
          corner.y + static_cast<std::int32_t>(cell * height / largest)};
}

ScrollMetrics CMultiPageViewModeState::GetScrollMetrics(Axis axis) const {
  if (axis == Axis::Horizontal) return {};
  // The maximum is the index of the last row: 7 pages in 3 columns give 2.
  return {(view_.Pages().GetCount() - 1) / ColPages, RowPages, 1};
}

void CMultiPageViewModeState::ScrollToCurrentPage() {
  const std::int32_t page = view_.GetCurPage();
  if (GetVisiblePageRange().Contains(page)) return;
  // The page's row becomes the top one as far as the scroll range allows; with 3 columns page 8 is
  // in row 2.
  view_.ScrollBy(Axis::Vertical, (page - 1) / ColPages - view_.GetScrollPos(Axis::Vertical));
}

void CMultiPageViewModeState::OnScrolled(Axis, std::int32_t) {
  // The delta counts rows and not pixels, so the client is repainted instead of shifted.
  view_.Window().Invalidate();
  const PageRange visible = GetVisiblePageRange();
  // Thumbnails may scroll away from their current page, because changing it would also turn the
  // page in the main view.
  if (view_.IsThumbnailView() || visible.Contains(view_.GetCurPage())) return;
  view_.SetCurPage(visible.first);
}

void CMultiPageViewModeState::OnPageMouseDown(std::int32_t page) { view_.SetCurPage(page); }

bool CMultiPageViewModeState::OnKeyDown(std::int32_t shift, std::int32_t key) {
  // The four arrow keys have consecutive codes, from VK_LEFT through VK_UP and VK_RIGHT to
  // VK_DOWN.
  if (shift & zrssCtrl || key < VK_LEFT || key > VK_DOWN) return false;
  // Up and down move by a whole row: in 3 columns they lead from page 5 to 2 and 8.
  const std::int32_t step = key == VK_LEFT || key == VK_RIGHT ? 1 : ColPages;
  view_.SetCurPage(view_.GetCurPage() + (key == VK_LEFT || key == VK_UP ? -step : step));
  return true;
}

}  // namespace ZRPrint
