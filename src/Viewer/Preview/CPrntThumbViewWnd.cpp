/*
 * Fits a grid of reduced pages into the pane and numbers each one. A new size sets the grid's
 * columns and rows first, then the scroll bars, then the row that shows the current page. A change
 * of page here is handed on to the main view.
 */
#include "Viewer/Preview/CPrntThumbViewWnd.h"

#include "Reuse/Draw/CMeasureFont.h"
#include "Reuse/Text/AppendInteger.h"
#include "Viewer/Preview/CPrintViewerWnd.h"
#include "Viewer/UiPainting.h"

namespace ZRPrint {

using namespace ZRViewer;
using ZRReuse::IntegerText;

void CPrntThumbViewWnd::ResetPages() {
  ShowFirstPage();
  OnClientSize();
}

void CPrntThumbViewWnd::OnClientSize() {
  constexpr std::int32_t kReduction = 10;
  const auto [width, height] = Pages().GetMaxPageSize();
  if (width > 0 && height > 0) {
    // A client 500 pixels wide and pages of 800 give 500 * 10 / 800 = 6 columns. There is at least
    // one, because the grid divides by this number.
    multiPage_.ColPages = std::max(1, ClientRect().right * kReduction / width);
    multiPage_.RowPages = std::max(1, ClientRect().bottom * kReduction / height);
  }
  UpdateScrollBars();
  multiPage_.ScrollToCurrentPage();
}

void CPrntThumbViewWnd::OnCurPageChanged() { frame_.PageView.SetCurPage(GetCurPage()); }

// All labels are as wide as that of the last page.
void CPrntThumbViewWnd::PaintOverPage(DeviceContext& context, std::int32_t page) {
  // An OLE_COLOR keeps blue in its high byte and red in its low one.
  constexpr OLE_COLOR kBlue = 0xFF0000, kBlack = 0;
  const Size text =
      ZRReuse::CMeasureFont(CaptionFont()).MeasureText(IntegerText(Pages().GetCount()));
  const Rect paper = multiPage_.GetPaperRect(page);
  // Taking the larger of width and height keeps the label of a one-digit number from becoming a
  // narrow strip.
  const Rect label{paper.right - std::max(text.width, text.height) - 4, paper.top - 1, paper.right,
                   paper.top + text.height + 3};
  const bool isCurrent = page == GetCurPage();
  FillSolidRect(context, label, isCurrent ? kBlue : ZRReuse::kWhite);
  FrameRect(context, label, kBlack);
  PaintCenteredText(context, IntegerText(page), label, isCurrent ? ZRReuse::kWhite : kBlack);
}

void CPrntThumbViewWnd::OnMouseDown(const ZRReuse::MouseEvent& mouse) {
  if (mouse.Button == zrmbLeft) frame_.ActivateView(*this);
  if (mouse.Button != zrmbMiddle) ChoosePageAt(mouse.At);
}

void CPrntThumbViewWnd::OnMouseUp(const ZRReuse::MouseEvent& mouse) {
  if (mouse.Button == zrmbRight) frame_.ShowContextMenu(*this, mouse.At);
}

}  // namespace ZRPrint
