#include "Print/PageTree/CPrntTextBox.h"

#include <algorithm>

#include "Print/PageTree/CPrntReport.h"
#include "Reuse/Messages/CZRException.h"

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
  // A handler paints over a text that goes on, but in place of any other.
  const bool isPainted = box_.CustomDraw && !IsAlignedAtTop();
  return hasLines && !isWhole && !isPainted && CanGrow && Cell.CanGrow;
}

bool CPrntTextBox::SpansPages() const {
  return spansPages_ && (!Cell.StandsBesideRows || IsAlignedAtTop());
}

void CPrntTextBox::DropKeyState(std::int32_t key) {
  CPrntControl::DropKeyState(key);
  pieces_.erase(key);
}

Size CPrntTextBox::GetGrowSize() {
  const Size text = box_.CalcTextHeight(Rectangle.Width());
  const std::int32_t key = Cell.Section.GetMeasureKey();
  if (!pieces_.empty()) pieces_.erase(key);
  if (SpansPages() && key >= 0 && text.height > GetPageEnd(0)) {
    return {Width, (pieces_[key] = SplitOverPages()).back().bottom};
  }
  const bool keepsWidth = box_.WordWrap() || box_.TextFormat->HtmlTags || box_.ShrinkFontToFit;
  if (keepsWidth) return {Width, text.height};
  return {CanGrow ? std::max(text.width, DesignSize.width) : text.width, text.height};
}

// --- several pages ---------------------------------------------------------------------------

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

// A text that fits the page on which its box begins is aligned there, or the page's end could cut
// it where other texts make the box higher.
Rect CPrntTextBox::GetPlaceOfWholeText() const {
  if (Cell.Section.GetPieceIndex() < 0 || IsAlignedAtTop()) return Rectangle;
  Rect place = Rectangle;
  place.bottom = std::min(place.bottom, Cell.Section.GetPageEndInView(place.top));
  const Rect content = box_.GetContentRect(place);
  platform::Text buffer;
  const auto fit =
      box_.FitPart(box_.GetDisplayText(buffer), {}, {content.Width(), content.Height()});
  return fit.All ? place : Rectangle;
}

// Each piece has its place in the box, so that a page finds its own however often it is drawn.
void CPrntTextBox::Draw() {
  const auto found = pieces_.find(Cell.Section.GetMeasureKey());
  if (found == pieces_.end()) {
    if (!SpansPages()) return CPrntControl::Draw();
    if (box_.CustomDraw) {
      return box_.DrawPart(Run.Device, {.end = std::u16string_view::npos}, Rectangle);
    }
    const Rect place = GetPlaceOfWholeText();
    if (!place.IntersectedWith(Run.VisibleBand()).IsEmpty()) Definition->Draw(Run.Device, place);
    return;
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
