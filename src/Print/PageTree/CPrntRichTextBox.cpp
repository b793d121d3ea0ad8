#include "Print/PageTree/CPrntRichTextBox.h"

#include <algorithm>

#include "Print/PageTree/CPrntReport.h"
#include "Print/PageTree/CellExport.h"
#include "Reuse/RichText/RichLayout.h"
#include "user_texts.h"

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
  if (!CanGrow || !Cell.CanGrow || key < 0 || height <= GetFirstPiece().bottom)
    return {Width, height};
  return {Width, (divided_[key] = {text, SplitOverPages(*layout)}).pieces.back().place.bottom};
}

std::int32_t CPrntRichTextBox::GetLeastHeight(bool stretches) {
  if (!stretches || divided_.contains(Cell.Section.GetMeasureKey())) return Rectangle.Height();
  const auto layout = box_.CurrentText()->LayoutFor(box_.InnerWidth(Rectangle.Width()));
  return std::min(box_.OuterHeight(layout->Height()), Rectangle.Height());
}

std::vector<CPrntRichTextBox::TextPiece> CPrntRichTextBox::SplitOverPages(
    const ZRReuse::RichLayout& layout) const {
  const std::int32_t frame = box_.OuterHeight(0);
  std::vector<TextPiece> pieces;
  for (TextPiece piece{GetFirstPiece()};;) {
    PagePiece& place = piece.place;
    const PagePiece next = GetPieceAfter(place);
    const std::int32_t room = place.Height() - frame, wholePage = next.Height() - frame;
    if (std::max(room, wholePage) <= 0 && !pieces.empty())
      throw ZRReuse::CZRException(TextId::PageTooSmall);
    const auto part =
        layout.Fit(piece.first, room, pieces.empty() ? wholePage : std::max(room, wholePage));
    piece.end = part.End;
    if (part.IsLast) place.bottom = std::min(place.bottom, place.top + part.Height + frame);
    pieces.push_back(piece);
    if (part.IsLast) return pieces;
    piece = {next, piece.end};
  }
}

CPrntControl::ExportKind CPrntRichTextBox::GetExportKind() const {
  const RichTextForm form = Run.Cells->Layout().RichTexts;
  if (form == RichTextForm::Picture) return ExportKind::Picture;
  return form == RichTextForm::Text || FillsCell(*this) ? ExportKind::Content : ExportKind::Nothing;
}

// The file has the whole text where it begins.
bool CPrntRichTextBox::HasTextOnPresentPage() const {
  const auto found = divided_.find(Cell.Section.GetMeasureKey());
  if (found == divided_.end()) return true;
  const auto hasLines = [](const TextPiece& piece) { return piece.first < piece.end; };
  const auto first = std::ranges::find_if(found->second.pieces, hasLines);
  return first != found->second.pieces.end() && IsOnPresentPage(GetPieceRect(first->place));
}

void CPrntRichTextBox::Draw() { DrawOn(Run.Device); }
void CPrntRichTextBox::DrawForExport(CDrawDevice& device) { DrawOn(device); }

// Each piece has its place in the box, so that a page finds its own however often it is drawn.
void CPrntRichTextBox::DrawOn(CDrawDevice& device) {
  const auto found = divided_.find(Cell.Section.GetMeasureKey());
  if (found == divided_.end()) return box_.Draw(device, Rectangle);
  for (const TextPiece& piece : found->second.pieces) {
    const Rect place = GetPieceRect(piece.place);
    if (piece.first == piece.end || !IsOnPresentPage(place)) continue;
    device.DrawRichText(*found->second.text, box_.GetContentRect(place),
                        static_cast<std::int32_t>(piece.first),
                        static_cast<std::int32_t>(piece.end));
  }
}

}  // namespace ZRPrint
