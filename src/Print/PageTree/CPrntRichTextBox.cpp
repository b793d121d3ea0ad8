/*
 * Measures, divides and draws a rich text whose box may run over several pages. GetGrowSize()
 * gives the box its height. GetPieces() divides the text when somebody first asks for it;
 * GetShown(), HasTextOnPresentPage() and DrawOn() read the same pieces. A piece joins a place,
 * counted from the top of the box, to a range of the text. The pieces hold for one measure key, so
 * DropKeyState() and GetGrowSize() empty them.
 */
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
  pieces_.clear();
}

// A text that fits the rest of the page needs its own height. One that goes on needs the bottom of
// its last piece, which may be lower, because earlier pieces reach to the end of their pages even
// where no further line fits.
Size CPrntRichTextBox::GetGrowSize() {
  const auto layout = box_.CurrentText()->LayoutFor(box_.InnerWidth(Rectangle.Width()));
  const std::int32_t height = box_.OuterHeight(layout->Height());
  // The text or the width may have changed under the same key, which GetPieces() can't notice.
  pieces_.clear();
  const bool mayGoOn = CanGrow && Cell.CanGrow && Cell.Section.GetMeasureKey() >= 0;
  if (!mayGoOn || height <= GetFirstPiece().bottom) return {Width, height};
  return {Width, GetPieces().back().place.bottom};
}

// A text that goes on needs the whole box, since its pieces have fixed places in it.
std::int32_t CPrntRichTextBox::GetLeastHeight(bool stretches) {
  if (!stretches || GoesOn()) return Rectangle.Height();
  const auto layout = box_.CurrentText()->LayoutFor(box_.InnerWidth(Rectangle.Width()));
  return std::min(box_.OuterHeight(layout->Height()), Rectangle.Height());
}

// Unless both box and cell may grow, the text is never divided, so it has to move as a unit.
CPrntControl::AtPageEnd CPrntRichTextBox::GetAtPageEnd() const {
  const AtPageEnd usual = CPrntControl::GetAtPageEnd();
  return usual == AtPageEnd::Flows && !(CanGrow && Cell.CanGrow) ? AtPageEnd::IsUnit : usual;
}

std::optional<CPrntControl::Shown> CPrntRichTextBox::GetShown() {
  if (!GoesOn()) {
    const std::int32_t top = Rectangle.top + GetShiftAtPageEnd();
    return Shown{top, top + GetLeastHeight(true)};
  }
  const auto hasText = [](const TextPiece& piece) { return piece.first < piece.end; };
  // The first page may have had no room for a line. Such an empty piece shows nothing, so the top
  // is that of the first piece with text.
  const auto first = std::ranges::find_if(GetPieces(), hasText);
  if (first == GetPieces().end()) return std::nullopt;
  return Shown{Rectangle.top + first->place.top, Rectangle.top + GetPieces().back().place.bottom};
}

bool CPrntRichTextBox::IsDivided() { return Cell.Section.GetPieceIndex() >= 0 && GoesOn(); }

bool CPrntRichTextBox::GoesOn() {
  const bool mayGoOn = CanGrow && Cell.CanGrow && Cell.Section.GetMeasureKey() >= 0;
  // Other content may have made the box higher than the page while the text still fits, so the
  // number of pieces decides. The height is compared first, which spares dividing a text that ends
  // on its page.
  return mayGoOn && Rectangle.Height() > GetFirstPiece().bottom && GetPieces().size() > 1;
}

// The box may have shown the text of another occurrence since this one was measured.
const std::vector<CPrntRichTextBox::TextPiece>& CPrntRichTextBox::GetPieces() {
  const std::int32_t key = Cell.Section.GetMeasureKey();
  if (pieces_.empty() || dividedKey_ != key) {
    // The pieces hold positions in just this text, so it is kept for drawing even if the box shows
    // another one by then.
    text_ = box_.CurrentText();
    SplitOverPages(*text_->LayoutFor(box_.InnerWidth(Rectangle.Width())));
  }
  dividedKey_ = key;
  return pieces_;
}

void CPrntRichTextBox::SplitOverPages(const ZRReuse::RichLayout& layout) {
  const std::int32_t frame = box_.OuterHeight(0);
  pieces_.clear();
  for (TextPiece piece{GetFirstPiece()};;) {
    PagePiece& place = piece.place;
    const PagePiece next = GetPieceAfter(place);
    const std::int32_t room = place.Height() - frame, wholePage = next.Height() - frame;
    // The first piece may stay empty and leave the text to the next page. Later, if neither this
    // page nor the next has room inside the frame, the loop would add empty pieces for ever.
    if (std::max(room, wholePage) <= 0 && !pieces_.empty())
      throw ZRReuse::CZRException(TextId::PageTooSmall);
    const auto part =
        layout.Fit(piece.first, room, pieces_.empty() ? wholePage : std::max(room, wholePage));
    piece.end = part.End;
    // Only the last piece shrinks to its text. With a top of 120, a part 40 high and a frame of 6
    // it ends at 166, or at the page's end if that comes first.
    if (part.IsLast) place.bottom = std::min(place.bottom, place.top + part.Height + frame);
    pieces_.push_back(piece);
    if (part.IsLast) return;
    piece = {next, piece.end};
  }
}

CPrntControl::ExportKind CPrntRichTextBox::GetExportKind() const {
  const RichTextForm form = Run.Cells->Layout().RichTexts;
  if (form == RichTextForm::Picture) return ExportKind::Picture;
  return form == RichTextForm::Text || FillsCell(*this) ? ExportKind::Content : ExportKind::Nothing;
}

// The file has the whole text where it begins.
bool CPrntRichTextBox::HasTextOnPresentPage() {
  if (!IsDivided()) return true;
  const auto hasLines = [](const TextPiece& piece) { return piece.first < piece.end; };
  const auto first = std::ranges::find_if(GetPieces(), hasLines);
  return first != GetPieces().end() && IsOnPresentPage(GetPieceRect(first->place));
}

void CPrntRichTextBox::Draw() { DrawOn(Run.Device); }
void CPrntRichTextBox::DrawForExport(CDrawDevice& device) { DrawOn(device); }

// Each piece has its place in the box, so that a page finds its own however often it is drawn.
void CPrntRichTextBox::DrawOn(CDrawDevice& device) {
  if (!IsDivided()) return box_.Draw(device, Rectangle);
  for (const TextPiece& piece : GetPieces()) {
    const Rect place = GetPieceRect(piece.place);
    if (piece.first == piece.end || !IsOnPresentPage(place)) continue;
    device.DrawRichText(*text_, box_.GetContentRect(place), static_cast<std::int32_t>(piece.first),
                        static_cast<std::int32_t>(piece.end));
  }
}

}  // namespace ZRPrint
