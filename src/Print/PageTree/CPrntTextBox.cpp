#include "Print/PageTree/CPrntTextBox.h"

#include <algorithm>

#include "Print/PageTree/CPrntReport.h"
#include "Reuse/Utility/CZRException.h"

namespace ZRPrint {

CPrntTextBox::CPrntTextBox(CPrntCellRoot& cell, ZRDefine::CZRTextBox& box)
    : CPrntControl(cell, box), box_(box) {
  CanGrow = box.CanGrow;
  CanShrink = box.CanShrink;
}

void CPrntTextBox::Prepare() {
  // The only text of a cell has the cell's width.
  if (!Cell.FreeCell && !box_.WordWrap() && !box_.ShrinkFontToFit) CanGrow = false;
  spansPages_ = CanSpanPages();
}

bool CPrntTextBox::CanSpanPages() const {
  const auto& format = box_.TextFormat->Values();
  const bool hasLines =
      format.HtmlTags || (format.WordWrap && format.TextOrientation == zrtoDefault);
  const bool isWhole = box_.ShrinkFontToFit || box_.ShowMoneyLabel || box_.ShowMoneyLine ||
                       Cell.Definition->OwnerKind() == ZRDefine::ControlOwnerKind::TitleCell;
  return hasLines && !isWhole && (format.TextAlign & ZRReuse::kAlignTop) && CanGrow && Cell.CanGrow;
}

void CPrntTextBox::DropKeyState(std::int32_t key) {
  CPrntControl::DropKeyState(key);
  pieces_.erase(key);
}

Size CPrntTextBox::GetGrowSize() {
  const Size text = box_.CalcTextHeight(Rectangle.Width());
  const std::int32_t key = Cell.Section.GetMeasureKey();
  if (!pieces_.empty()) pieces_.erase(key);
  if (spansPages_ && key >= 0 && text.height > GetPageEnd(0)) {
    return {Width, (pieces_[key] = SplitOverPages()).back().bottom};
  }
  const bool keepsWidth = box_.WordWrap() || box_.TextFormat->HtmlTags || box_.ShrinkFontToFit;
  if (keepsWidth) return {Width, text.height};
  return {CanGrow ? std::max(text.width, DesignSize.width) : text.width, text.height};
}

// --- several pages ---------------------------------------------------------------------------

std::int32_t CPrntTextBox::GetPageEnd(std::int32_t y) const {
  return Cell.Section.GetPageEnd(Rectangle.top + y) - Rectangle.top;
}

CPrntTextBox::PagePieces CPrntTextBox::SplitOverPages() const {
  const std::int32_t covered = Cell.Section.GetCoveredTop();
  const std::int32_t width = box_.InnerWidth(Rectangle.Width()), frame = box_.OuterHeight(0);
  platform::Text buffer;
  const std::u16string text(box_.GetDisplayText(buffer));  // handlers run on the way
  PagePieces pieces;
  PagePiece piece{{}, 0, GetPageEnd(0)};
  for (;;) {
    const auto fit = box_.FitPart(text, piece, {width, piece.bottom - piece.top - frame});
    if (fit.Length == 0 && !fit.All && !pieces.empty()) throw ZRReuse::CZRException(kPageTooSmall);
    piece.end = piece.start + fit.Length;
    piece.endsParagraph = fit.Length == 0 || fit.EndsParagraph;
    if (fit.All) piece.bottom = std::min(piece.bottom, piece.top + fit.Height + frame);
    pieces.push_back(piece);
    if (fit.All) return pieces;
    piece = {box_.PartAfter(text, piece), piece.bottom + covered, GetPageEnd(piece.bottom)};
  }
}

// Each piece has its place in the box, so that a page finds its own however often it is drawn.
void CPrntTextBox::Draw() {
  const auto found = pieces_.find(Cell.Section.GetMeasureKey());
  if (found == pieces_.end()) {
    if (!spansPages_ || !box_.CustomDraw) return CPrntControl::Draw();
    return box_.DrawPart(Run.Device, {.end = std::u16string_view::npos}, Rectangle);
  }
  for (const PagePiece& piece : found->second) {
    const Rect place{Rectangle.left, Rectangle.top + piece.top, Rectangle.right,
                     Rectangle.top + piece.bottom};
    if (!place.IntersectedWith(Run.VisibleBand()).IsEmpty())
      box_.DrawPart(Run.Device, piece, place);
  }
}

LineCut CPrntTextBox::GetCutAdjust() const {
  const auto& border = box_.Border->Values();
  if (border.Styles || border.InnerStyles || border.Shadow || box_.BackStyle != zrbkTransparent) {
    return {};
  }
  Rect line = Rectangle;
  const std::int32_t height = box_.CalcTextHeight(Rectangle.Width()).height;
  const std::int32_t align = box_.TextAlign();
  if (align & ZRReuse::kAlignMiddle) line.top += (Rectangle.Height() - height) / 2;
  if (align & ZRReuse::kAlignBottom) line.top += Rectangle.Height() - height;
  line.bottom = line.top + height;
  return Cell.TestLineCut(line);
}

}  // namespace ZRPrint
