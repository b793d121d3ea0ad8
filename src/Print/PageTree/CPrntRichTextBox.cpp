#include "Print/PageTree/CPrntRichTextBox.h"

#include "Print/PageTree/CPrntReport.h"
#include "Reuse/RichText/RichLayout.h"

namespace ZRPrint {

CPrntRichTextBox::CPrntRichTextBox(CPrntCellRoot& cell, ZRDefine::CZRRichTextBox& box)
    : CPrntControl(cell, box), box_(box) {
  CanGrow = box.CanGrow;
  CanShrink = box.CanShrink;
}

void CPrntRichTextBox::DropKeyState(std::int32_t key) {
  CPrntControl::DropKeyState(key);
  divided_.erase(key);
}

Size CPrntRichTextBox::GetGrowSize() {
  const CRichText::Pointer text = box_.CurrentText();
  const auto layout = text->LayoutFor(box_.InnerWidth(Rectangle.Width()));
  const std::int32_t height = box_.OuterHeight(layout->Height()),
                     key = Cell.Section.GetMeasureKey();
  divided_.erase(key);
  if (!CanGrow || !Cell.CanGrow || key < 0 || height <= GetPageEnd(0)) return {Width, height};
  return {Width, (divided_[key] = {text, SplitOverPages(*layout)}).pieces.back().bottom};
}

std::vector<CPrntRichTextBox::PagePiece> CPrntRichTextBox::SplitOverPages(
    const ZRReuse::RichLayout& layout) const {
  const std::int32_t covered = Cell.Section.GetCoveredTop(), frame = box_.OuterHeight(0);
  std::vector<PagePiece> pieces;
  for (PagePiece piece{0, 0, 0, GetPageEnd(0)};;) {
    const std::int32_t room = piece.bottom - piece.top - frame, nextEnd = GetPageEnd(piece.bottom);
    if (room <= 0 && !pieces.empty()) throw ZRReuse::CZRException(kPageTooSmall);
    const auto part = layout.Fit(piece.first, room,
                                 pieces.empty() ? nextEnd - piece.bottom - covered - frame : room);
    piece.end = part.End;
    if (part.IsLast) piece.bottom = std::min(piece.bottom, piece.top + part.Height + frame);
    pieces.push_back(piece);
    if (part.IsLast) return pieces;
    piece = {piece.end, piece.end, piece.bottom + covered, nextEnd};
  }
}

void CPrntRichTextBox::Draw() { DrawOn(Run.Device); }
void CPrntRichTextBox::DrawForExport(CDrawDevice& device) { DrawOn(device); }

// Each piece has its place in the box, so that a page finds its own however often it is drawn.
void CPrntRichTextBox::DrawOn(CDrawDevice& device) {
  const auto found = divided_.find(Cell.Section.GetMeasureKey());
  if (found == divided_.end()) return box_.Draw(device, Rectangle);
  for (const PagePiece& piece : found->second.pieces) {
    const Rect place{Rectangle.left, Rectangle.top + piece.top, Rectangle.right,
                     Rectangle.top + piece.bottom};
    if (piece.first == piece.end || place.IntersectedWith(Run.VisibleBand()).IsEmpty()) continue;
    device.DrawRichText(*found->second.text, box_.GetContentRect(place),
                        static_cast<std::int32_t>(piece.first),
                        static_cast<std::int32_t>(piece.end));
  }
}

}  // namespace ZRPrint
