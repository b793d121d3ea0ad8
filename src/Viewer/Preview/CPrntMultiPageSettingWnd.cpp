/*
 * Lets the user pick a grid of pages with the mouse and applies it to the main view. Each mouse
 * move turns the pointer's place into selected_ and repaints, so the highlight, the caption and
 * the release share that one value. While a button is down, a move past the right or bottom edge
 * changes grid_ too, and with it the window's size. The release closes the pop-up first and sets
 * the view mode and the grid's sides afterwards.
 */
#include "Viewer/Preview/CPrntMultiPageSettingWnd.h"

#include "Reuse/Messages/Language.h"
#include "Reuse/Text/AppendInteger.h"
#include "Viewer/Preview/CPrintViewerWnd.h"
#include "Viewer/UiPainting.h"
#include "user_texts.h"

namespace ZRPrint {

using namespace ZRViewer;
using ZRReuse::GetLangString, ZRReuse::IntegerText, ZRReuse::MouseEvent;

namespace {

constexpr std::int32_t kEdge = 2, kCell = 32, kCaption = 24;

void PaintPageSymbol(DeviceContext& context, const Rect& cell) {
  const Rect page{cell.left + 7, cell.top + 5, cell.right - 7, cell.bottom - 5};
  FillSolidRect(context, page, COLOR_WINDOW);
  FrameRect(context, page, COLOR_3DDKSHADOW);
  for (std::int32_t y = page.top + 4; y < page.bottom - 3; y += 3) {
    FillSolidRect(context, {page.left + 3, y, page.right - 3, y + 1}, COLOR_BTNSHADOW);
  }
}

}  // namespace

// The object may open more than once, so it drops what the last pick left. The grid is set before
// the window is made because the size comes from it: 3 by 2 cells give 100 by 92 pixels.
void CPrntMultiPageSettingWnd::ShowMultiPagePicker(Point topLeft) {
  grid_ = {3, 2};
  selected_ = {};
  isPressed_ = false;
  Attach(frame_.Window().CreatePopup(*this, topLeft, GetWindowSize()));
}

Rect CPrntMultiPageSettingWnd::GetCellsRect() const {
  return Rect{0, 0, kCell * grid_.width, kCell * grid_.height}.MovedBy(kEdge, kEdge);
}

Size CPrntMultiPageSettingWnd::GetWindowSize() const {
  return {GetCellsRect().right + kEdge, GetCellsRect().bottom + kCaption + kEdge};
}

void CPrntMultiPageSettingWnd::OnPaint(DeviceContext& context, const Rect&) {
  FillSolidRect(context, ClientRect(), COLOR_BTNFACE);
  DrawEdge(context, ClientRect(), Edge::Raised);
  for (std::int32_t row = 0; row < grid_.height; ++row) {
    for (std::int32_t column = 0; column < grid_.width; ++column) {
      const Rect cell =
          Rect{0, 0, kCell, kCell}.MovedBy(kEdge + kCell * column, kEdge + kCell * row).ShrunkBy(2);
      // A selection of 2 columns and 1 row colours the first two cells of the top row, and an
      // empty one colours none.
      const bool isSelected = column < selected_.width && row < selected_.height;
      FillSolidRect(context, cell, isSelected ? COLOR_HIGHLIGHT : COLOR_WINDOW);
      PaintPageSymbol(context, cell);
      FrameRect(context, cell, 0);
    }
  }
  const Rect cells = GetCellsRect();
  const Rect caption = Rect{cells.left, cells.bottom, cells.right, cells.bottom + kCaption};
  DrawEdge(context, caption.ShrunkBy(4), Edge::SunkenOuter);
  // The caption puts rows first, though the size holds columns first: 3 columns and 2 rows read 2
  // X 3.
  const std::u16string text = selected_ == Size{} ? GetLangString(TextId::CancelPages)
                                                  : IntegerText(selected_.height) + u" X " +
                                                        IntegerText(selected_.width) + u" " +
                                                        GetLangString(TextId::Pages);
  PaintCenteredText(context, text, caption);
}

void CPrntMultiPageSettingWnd::OnMouseMove(const MouseEvent& mouse) {
  const Rect cells = GetCellsRect();
  const auto [x, y] = mouse.At;
  const bool isRight = x >= cells.right, isBelow = y >= cells.bottom;
  if (cells.Contains(mouse.At)) {
    // Past the edge of 2 pixels, x = 33 still gives column 1 and x = 34 gives column 2.
    selected_ = {(x - kEdge) / kCell + 1, (y - kEdge) / kCell + 1};
  } else if (isPressed_ && (isRight || isBelow)) {
    // A move out there adds one column, one row or both, up to the main view's limits. The grid
    // takes the selection's size, so 3 by 2 dragged to the right becomes 4 by 2.
    grid_ = selected_ = {std::clamp(selected_.width + isRight, 1, kMostColPages),
                         std::clamp(selected_.height + isBelow, 1, kMostRowPages)};
    Window().SetRect({0, 0, GetWindowSize().width, GetWindowSize().height});
  } else {
    selected_ = {};
  }
  Window().Invalidate();
}

void CPrntMultiPageSettingWnd::OnMouseUp(const MouseEvent&) {
  const Size picked = selected_;
  Window().Destroy();
  CPrntPageViewWnd& view = frame_.PageView;
  // Without a selection the release only closes the pop-up.
  if (picked == Size{}) return;
  if (picked == Size{1, 1}) return view.SetViewMode(zrpvmSinglePage);
  view.SetViewMode(zrpvmMultiPage);
  view.SetColPages(picked.width);
  view.SetRowPages(picked.height);
}

}  // namespace ZRPrint
