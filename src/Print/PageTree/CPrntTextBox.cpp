#include "Print/PageTree/CPrntTextBox.h"

#include <algorithm>

#include "Print/PageTree/CPrntReport.h"
#include "Reuse/Utility/CZRException.h"

namespace ZRPrint {

CPrntTextBox::CPrntTextBox(CPrntCellRoot& cell, ZRDefine::CZRTextBox& box)
    : CPrntControl(cell, box), box_(box), designWidth_(Width) {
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
  const bool isWhole = box_.ShrinkFontToFit || box_.CustomDraw || box_.ShowMoneyLabel ||
                       box_.ShowMoneyLine ||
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
  if (spansPages_ && key >= 0 && text.height > GetRoom()) {
    return {Width, (pieces_[key] = SplitOverPages()).back().bottom};
  }
  if (box_.WordWrap() || box_.ShrinkFontToFit) return {Width, text.height};
  return {CanGrow ? std::max(text.width, designWidth_) : text.width, text.height};
}

// --- several pages ---------------------------------------------------------------------------

// Above what goes on on another page, and below it.
CPrntTextBox::GridBorders CPrntTextBox::GetGridBorders() const {
  const auto* const grid = Cell.Section.IsInGrid() ? Cell.Section.Tree.DetailGrid.get() : nullptr;
  return grid ? GridBorders{grid->TopBorder(), grid->BottomBorder()} : GridBorders{};
}

std::int32_t CPrntTextBox::GetPageRoom() const {
  CPrntSectionRoot& section = Cell.Section;
  const std::int32_t room = Run.Layout.GetPageContentHeight() - section.GetReservedTop() -
                            section.GetReservedBottom() - GetGridBorders().bottom;
  if (room <= box_.OuterHeight(0)) throw ZRReuse::CZRException(kPageTooSmall);
  return room;
}

std::int32_t CPrntTextBox::GetRoom() const {
  const std::int32_t room = Cell.Section.GetHeightLimit() - Rectangle.top;
  if (room > 0) return room;
  const std::int32_t page = GetPageRoom();
  return page - -room % page;
}

CPrntTextBox::PagePieces CPrntTextBox::SplitOverPages() const {
  const std::int32_t page = GetPageRoom(), frame = box_.OuterHeight(0);
  std::int32_t room = GetRoom();
  platform::Text buffer;
  const std::u16string_view text = box_.GetDisplayText(buffer);
  PagePieces pieces;
  PagePiece piece{{0, 0, true, true}, 0};
  std::int32_t taken = frame;  // of the room, by what is no text
  for (;;) {
    const Size content{box_.InnerWidth(Rectangle.Width()), room - taken};
    const auto fit = box_.FitPart(text, piece, content);
    if (fit.Length == 0 && !fit.All && !pieces.empty()) throw ZRReuse::CZRException(kPageTooSmall);
    piece.end = piece.start + fit.Length;
    piece.endsParagraph = fit.Length == 0 || fit.EndsParagraph;
    piece.bottom += fit.All ? fit.Height + taken : room;
    pieces.push_back(piece);
    if (fit.All) return pieces;
    piece.start = piece.end;
    piece.startsParagraph = piece.endsParagraph;
    room = page;
    taken = frame + GetGridBorders().top;
  }
}

void CPrntTextBox::Draw() {
  const auto found = pieces_.find(Cell.Section.GetMeasureKey());
  if (found == pieces_.end()) return CPrntControl::Draw();
  const Rect visible = Rectangle.IntersectedWith(Run.VisibleBand());
  const std::int32_t middle = (visible.top + visible.bottom) / 2 - Rectangle.top;
  const PagePieces& pieces = found->second;
  const auto piece = std::ranges::find_if(pieces.begin(), pieces.end() - 1,
                                          [&](const auto& piece) { return piece.bottom > middle; });
  Rect shown{Rectangle.left, visible.top, Rectangle.right, visible.bottom};
  if (piece != pieces.begin()) shown.top += GetGridBorders().top;
  box_.DrawPart(Run.Device, *piece, box_.GetContentRect(shown));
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
