#include "Print/PageTree/CPrntTextBox.h"

#include <algorithm>
#include <optional>

#include "Print/PageTree/CPrntReport.h"
#include "Reuse/Draw/LinePlacing.h"
#include "Reuse/Messages/CZRException.h"
#include "Reuse/Model/ScopedValue.h"
#include "define/Control/CZRStaticBox.h"
#include "user_texts.h"

namespace ZRPrint {

CPrntTextBox::CPrntTextBox(CPrntCellRoot& cell, ZRDefine::CZRTextBox& box)
    : CPrntControl(cell, box), box_(box) {
  CanGrow = box.CanGrow;
  CanShrink = box.CanShrink;
}

void CPrntTextBox::Prepare() {
  // The only text of a cell has the cell's width.
  if (!Cell.FreeCell && !box_.WordWrap() && !box_.ShrinkFontToFit) CanGrow = false;
  const bool hasLines = HasDivisibleLines();
  // A text beside several rows of a free grid may meet the end of a page without having grown.
  if (hasLines && IsAlignedAtTop() && Cell.CoversSeveralRows() && !Cell.Section.IsPageRepeated()) {
    CanGrow = Cell.CanGrow = true;
  }
  spansPages_ = hasLines && CanGrow && Cell.CanGrow;
}

bool CPrntTextBox::HasDivisibleLines() const {
  const auto& format = box_.TextFormat->Values();
  const bool hasLines =
      format.HtmlTags || (format.WordWrap && format.TextOrientation == zrtoDefault);
  // A text that may grow has no need to get smaller.
  const bool shrinks = box_.ShrinkFontToFit && !box_.CanGrow;
  const bool isWhole = shrinks || box_.ShowMoneyLabel || box_.ShowMoneyLine ||
                       Cell.Definition->OwnerKind() == ZRDefine::ControlOwnerKind::TitleCell;
  // A handler paints over a text that goes on, but in place of any other.
  const bool isPainted = box_.CustomDraw && !IsAlignedAtTop();
  return hasLines && !isWhole && !isPainted;
}

bool CPrntTextBox::SpansPages() const { return spansPages_ && !Cell.KeepsTextsWhole; }

void CPrntTextBox::DropKeyState(std::int32_t key) {
  CPrntControl::DropKeyState(key);
  pieces_.clear();
}

Size CPrntTextBox::MeasureText() { return box_.CalcTextHeight(Rectangle.Width(), BaseHeight); }

Size CPrntTextBox::GetGrowSize() {
  const std::int64_t reads = Run.GetPageCountReads();
  Size text = MeasureText();
  const std::int32_t key = Cell.Section.GetMeasureKey();
  if (!Run.Drawing && Run.GetPageCountReads() != reads) {
    pageCountsShown_ = std::max(pageCountsShown_, Run.GetPageCountReads() - reads);
    counted_[key].height = text.height;
  }
  const std::int32_t excess = GetExcessOfPageCount(text.height);
  text.height -= excess;
  pieces_.clear();
  if (SpansPages() && key >= 0 && text.height > GetFirstPiece().bottom) {
    const std::int32_t bottom = GetPieces().back().place.bottom;
    if (!Run.Drawing && pageCountsShown_ > 0) counted_[key].bottom = bottom;
    // Smaller letters may need fewer lines, but what stands below has its place.
    return {Width, excess > 0 ? std::max(bottom, counted_[key].bottom) : bottom};
  }
  const bool keepsWidth = box_.TextFormat->Wraps() || box_.ShrinkFontToFit;
  if (keepsWidth) return {Width, text.height};
  return {CanGrow ? std::max(text.width, DesignSize.width) : text.width, text.height};
}

bool CPrntTextBox::IsDivided() { return Cell.Section.GetPieceIndex() >= 0 && GoesOn(); }

bool CPrntTextBox::GoesOn() {
  const bool mayGoOn = SpansPages() && Cell.Section.GetMeasureKey() >= 0;
  return mayGoOn && Rectangle.Height() > GetFirstPiece().bottom && GetPieces().size() > 1;
}

// --- several pages ---------------------------------------------------------------------------

// The box may have shown the text of another occurrence since this one was measured, and the page
// may have got less room.
const std::vector<CPrntTextBox::TextPiece>& CPrntTextBox::GetPieces() {
  const std::int32_t key = Cell.Section.GetMeasureKey();
  const std::int32_t top = Cell.Section.GetTopOfCells(Rectangle.left);
  const std::int32_t end = GetFirstPiece().bottom;
  if (pieces_.empty() || dividedKey_ != key || dividedTop_ != top || dividedEnd_ != end)
    SplitOverPages();
  dividedKey_ = key;
  dividedTop_ = top;
  dividedEnd_ = end;
  return pieces_;
}

// Each count may need one more line. Handlers that show much more then have it their way.
std::int32_t CPrntTextBox::GetExcessOfPageCount(std::int32_t height) {
  if (!Run.Drawing || pageCountsShown_ == 0) return 0;
  const Counted* const counted = counted_.Find(Cell.Section.GetMeasureKey());
  const std::int32_t excess =
      counted && counted->height > 0 ? std::max(height - counted->height, 0) : 0;
  const ZRReuse::LineSteps steps(box_.TextFormat->Values(), box_.Font->UsingFont()->Height());
  return excess <= pageCountsShown_ * std::max(steps.line, steps.paragraph) ? excess : 0;
}

std::int32_t CPrntTextBox::GetCountedBottom() {
  if (!Run.Drawing || pageCountsShown_ == 0) return INT32_MAX;
  if (GetExcessOfPageCount(box_.CalcTextHeight(Rectangle.Width()).height) == 0) return INT32_MAX;
  const Counted& counted = *counted_.Find(Cell.Section.GetMeasureKey());
  return counted.bottom > 0 ? counted.bottom : counted.height;
}

// All that comes below the text stays on its page, so a text that has become longer gets smaller
// letters.
void CPrntTextBox::SplitOverPages() {
  TextPiece first{GetFirstPiece(), GetFirstPart()};
  platform::Text buffer;
  // The text is copied, because asking for the room on a page runs handlers.
  const std::u16string text(box_.GetWholeText(first.part, buffer));
  SplitOverPages(text, first);
  const std::int32_t bottom = first.part.textOf ? INT32_MAX : GetCountedBottom();
  const double points = box_.Font->UsingFont()->Description().Points();
  for (int percent = 99; percent >= 50 && pieces_.back().place.bottom > bottom; --percent) {
    first.part.points = points * percent / 100;
    SplitOverPages(text, first);
  }
}

void CPrntTextBox::SplitOverPages(std::u16string_view text, TextPiece piece) {
  const std::int32_t width = box_.InnerWidth(Rectangle.Width()), frame = box_.OuterHeight(0);
  pieces_.clear();
  // A page that ends above a box beside the text may have no room for a line.
  for (int pagesWithoutText = 0;;) {
    auto& [place, part] = piece;
    const auto fit = box_.FitPart(text, part, {width, place.Height() - frame});
    pagesWithoutText = fit.Length == 0 && !fit.All ? pagesWithoutText + 1 : 0;
    if (pagesWithoutText > 2) throw ZRReuse::CZRException(TextId::PageTooSmall);
    part.end = part.start + fit.Length;
    part.endsParagraph = fit.Length == 0 || fit.EndsParagraph;
    if (fit.All) place.bottom = std::min(place.bottom, place.top + fit.Height + frame);
    pieces_.push_back(piece);
    if (fit.All) return;
    piece = {GetPieceAfter(place), box_.PartAfter(text, part)};
  }
}

// A text that fits the page on which its box begins is aligned there, and stands on that page
// alone, wherever other texts make the box end.
Rect CPrntTextBox::GetPlaceOfWholeText() {
  if (Cell.Section.GetPieceIndex() < 0) return Rectangle;
  Rect place = Rectangle;
  place.bottom = std::min(place.bottom, place.top + GetFirstPiece().bottom);
  const Rect content = box_.GetContentRect(place);
  platform::Text buffer;
  const auto fit =
      box_.FitPart(box_.GetDisplayText(buffer), {}, {content.Width(), content.Height()});
  // The page count may need a line more than that, and gets smaller letters.
  return fit.All || (pageCountsShown_ > 0 && GetPieces().size() == 1) ? place : Rectangle;
}

// A static box without a text is there to be painted by a handler. As a text, its cell would show
// the last word of that picture.
CPrntControl::ExportKind CPrntTextBox::GetExportKind() const {
  if (!box_.CustomDraw || box_.ControlType != zrctStaticBox) return ExportKind::Content;
  const auto& canvas = static_cast<const ZRDefine::CZRStaticBox&>(box_);
  const bool isEmpty = canvas.Text.empty() && canvas.Parameter.empty();
  return isEmpty ? ExportKind::Picture : ExportKind::Content;
}

// Handlers that paint the box are asked for its text only if they draw the usual content.
void CPrntTextBox::OutputControl() {
  std::optional<ZRDefine::CZRTextBox::AskedHandlers> asked;
  if (IsPrinted() && IsOnPresentPage(Rectangle) && ShowsOwnText() && !box_.CustomDraw)
    asked.emplace(box_);
  CPrntControl::OutputControl();
}

// Each piece has its place in the box, so that a page finds its own however often it is drawn.
void CPrntTextBox::Draw() {
  if (!IsDivided()) {
    if (!SpansPages()) {
      const std::int32_t change = Alignment ? Alignment->GetWidthChange() : Cell.GetWidthChange();
      const ZRReuse::ScopedValue lost(box_.LostWidth,
                                      std::max(-change, 0) + GetWidthOfPageCount(Rectangle));
      return CPrntControl::Draw();
    }
    if (box_.CustomDraw) {
      return box_.DrawPart(Run.Device, {.end = std::u16string_view::npos}, Rectangle);
    }
    const Rect place = GetPlaceOfWholeText();
    if (!IsOnPresentPage(place)) return;
    // The box has grown already. A text that had room then gets narrower letters.
    const std::int32_t wider = GetWidthOfPageCount(place);
    const ZRReuse::ScopedValue lost(box_.LostWidth, wider);
    const ZRReuse::ScopedValue grows(box_.CanGrow, wider > 0 ? VARIANT_BOOL{0} : box_.CanGrow);
    Definition->Draw(Run.Device, place);
    return;
  }
  for (const auto& [place, part] : GetPieces()) {
    const Rect rect = GetPieceRect(place);
    if (IsOnPresentPage(rect)) box_.DrawPart(Run.Device, part, rect);
  }
}

std::int32_t CPrntTextBox::GetWidthOfPageCount(const Rect& place) {
  if (pageCountsShown_ == 0) return 0;
  const Size text = box_.CalcTextHeight(place.Width());
  const bool isTooWide = !SpansPages() && text.width > place.Width();
  if (text.height <= place.Height() && !isTooWide) return 0;
  const auto digits = static_cast<std::int32_t>(std::to_string(Run.GetPageCount()).size());
  return digits * box_.Font->UsingFont()->Height();
}

bool CPrntTextBox::IsFramed() const {
  const auto& border = box_.Border->Values();
  return border.Styles || border.InnerStyles || border.Shadow || box_.BackStyle != zrbkTransparent;
}

Rect CPrntTextBox::GetRectOfText() const {
  Rect line = Rectangle;
  const std::int32_t height = box_.CalcTextHeight(Rectangle.Width(), Rectangle.Height()).height;
  const std::int32_t align = box_.TextAlign();
  if (align & ZRReuse::kAlignMiddle) line.top += (Rectangle.Height() - height) / 2;
  if (align & ZRReuse::kAlignBottom) line.top += Rectangle.Height() - height;
  line.bottom = line.top + height;
  return line;
}

// The box of a row may be as high as the row, so only its lines stay together.
Rect CPrntTextBox::GetUnitRect() {
  return IsAloneInRow() && !IsFramed() ? GetRectOfText().IntersectedWith(Rectangle) : Rectangle;
}

bool CPrntTextBox::HasText() {
  platform::Text buffer;
  const auto part = GetFirstPart();
  return (part.textOf || ShowsOwnText()) && part.start < box_.GetWholeText(part, buffer).size();
}

std::optional<CPrntControl::Shown> CPrntTextBox::GetShown() {
  if (!HasText()) {
    const bool hasMore = box_.CustomDraw || (Cell.FreeCell && IsFramed());
    return hasMore ? CPrntControl::GetShown() : std::nullopt;
  }
  if (GoesOn()) {
    const auto hasLines = [](const TextPiece& piece) { return piece.part.start < piece.part.end; };
    const auto first = std::ranges::find_if(GetPieces(), hasLines);
    if (first == GetPieces().end()) return std::nullopt;
    return Shown{Rectangle.top + first->place.top, Rectangle.top + GetPieces().back().place.bottom};
  }
  if (SpansPages()) {
    const std::int32_t pageEnd = Rectangle.top + GetFirstPiece().bottom;
    return Shown{Rectangle.top, std::min(Rectangle.bottom, pageEnd)};
  }
  const Rect lines = GetRectOfText().IntersectedWith(Rectangle).MovedBy(0, GetShiftAtPageEnd());
  return Shown{lines.top, lines.bottom};
}

std::int32_t CPrntTextBox::GetLeastHeight(bool stretches) {
  const std::int32_t height = Rectangle.Height();
  if (GoesOn() || (!stretches && IsFramed())) return height;
  const Rect text = GetRectOfText();
  return std::min(stretches ? text.Height() : text.bottom - Rectangle.top, height);
}

bool CPrntTextBox::HasTextOnPresentPage() {
  if (Cell.Section.GetPieceIndex() < 0) return true;
  if (IsDivided()) {
    return std::ranges::any_of(GetPieces(), [&](const TextPiece& piece) {
      return IsOnPresentPage(GetPieceRect(piece.place));
    });
  }
  if (SpansPages() && !box_.CustomDraw) return IsOnPresentPage(GetPlaceOfWholeText());
  const Rect lines = GetRectOfText().IntersectedWith(Rectangle).MovedBy(0, GetShiftAtPageEnd());
  const std::int32_t middle = (lines.top + lines.bottom) / 2;
  return middle >= Run.VisibleBand().top && middle < Run.VisibleBand().bottom;
}

}  // namespace ZRPrint
