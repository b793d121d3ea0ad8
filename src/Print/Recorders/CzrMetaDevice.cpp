/*
 * Turns drawing calls into numbered records with their values, after moving them by the view
 * offset and testing them against the clip. Colours that a caller selects just go onto stacks. The
 * drawing methods then pass through PrepareRect, PrepareText or SelectForFigure, which compare the
 * state in force with selected_ and write the difference first. Grid lines take another way: they
 * wait in gridLines_ until the page ends. TakeContent ends it by undoing the selections, writing
 * those lines, storing the bytes and emptying the buffer, in that order.
 */
#include "Print/Recorders/CzrMetaDevice.h"

#include <functional>

#include "Print/Pages/PageReplay.h"
#include "Print/Recorders/MarkupPictures.h"
#include "Print/Records/DrawRecords.h"
#include "Reuse/RichText/Rtf.h"

namespace ZRPrint {
namespace {

// Finds the record type for a drawing method at compile time; just its return type is used. Each
// type adds itself or nothing to a joined tuple, whose first element is the answer. A method
// without a record therefore does not compile.
template <auto draw, class... Records>
auto FindRecord(std::tuple<Records...>*) {
  using Wanted = std::integral_constant<decltype(draw), draw>;
  return std::get<0>(
      std::tuple_cat(std::conditional_t<std::is_same_v<typename Records::Draw, Wanted>,
                                        std::tuple<Records>, std::tuple<>>{}...));
}
template <auto draw>
using RecordOf = decltype(FindRecord<draw>(static_cast<DrawRecords*>(nullptr)));

// The right and bottom edges do not belong to a rectangle: one that ends at x 10 is outside a clip
// that begins at 10. An empty rectangle in the midst of the clip is not outside.
bool IsOutside(const Rect& rect, const Rect& clip) {
  return rect.left >= clip.right || rect.top >= clip.bottom || rect.right <= clip.left ||
         rect.bottom <= clip.top;
}

bool IsInside(const Rect& rect, const Rect& clip) {
  return rect.left >= clip.left && rect.top >= clip.top && rect.right <= clip.right &&
         rect.bottom <= clip.bottom;
}

}  // namespace

// --- selections --------------------------------------------------------------------------------

template <auto draw>
void CzrMetaDevice::Put(const auto&... values) {
  using Record = RecordOf<draw>;
  // The values are converted to the record's own types first, so the bytes do not depend on the
  // types that a caller passes.
  records_.Append(Record::kNumber, typename Record::Values(values...));
}

// Selections of one kind do not nest in the records: an unusual value is undone before the next is
// selected. With white as the usual fill colour, going from white to red writes a selection, from
// red to blue an undoing and a selection, and from blue to white just an undoing.
template <auto select, class T, class Stored>
void CzrMetaDevice::Reselect(T Selected::*what, const T& wanted, Stored stored) {
  T& recorded = selected_.*what;
  if (recorded == wanted) return;
  const T usual = Selected().*what;
  if (recorded != usual) records_.Append(RecordOf<select>::kRestoringNumber, std::tuple<>());
  if (wanted != usual) Put<select>(stored(wanted));
  recorded = wanted;
}

void CzrMetaDevice::SelectRecordedFont(const Font* font) {
  // Fonts are compared by address. The function that adds one to the resources runs just when a
  // selection is written, so it never gets the null that stands for no font.
  Reselect<PlaySelectFont>(&Selected::font, font, [this](const Font* wanted) {
    return pageSet_.Resources()->AddFont(wanted);
  });
}

// A clip that cuts nothing off need not be selected.
void CzrMetaDevice::SelectClip(const Rect& drawn) {
  const bool isCut = !IsInside(drawn, Clip());
  // There are two reasons to write: the clip in force cuts the drawing, or the clip left in the
  // records would. In the second case the records go back to no clip. If they still have 0 to 100,
  // a drawing from 20 to 30 under a clip of 0 to 50 writes nothing, while one from 120 to 130
  // under 0 to 200 lifts the old clip.
  if (isCut || !IsInside(drawn, selected_.clip))
    Reselect<PlayPushClipRect>(&Selected::clip, isCut ? Clip() : kEverything);
}

void CzrMetaDevice::SelectView(const Rect& drawn) {
  SelectClip(drawn);
  Reselect<&CDrawDevice::BeginScaled>(&Selected::scale, ScaleFactor);
}

bool CzrMetaDevice::PrepareRect(const Rect& rect) {
  Rect drawn = rect;
  // With a scale, coordinates are that many times finer than the clip's. The division drops
  // fractions, so a pixel is added on each side: at scale 10, 105 to 198 becomes 9 to 20, which
  // surely covers 10.5 to 19.8.
  if (ScaleFactor > 0)
    drawn = {rect.left / ScaleFactor - 1, rect.top / ScaleFactor - 1, rect.right / ScaleFactor + 1,
             rect.bottom / ScaleFactor + 1};
  if (Clip().IsEmpty() || IsOutside(drawn, Clip())) return false;
  SelectView(drawn);
  return true;
}

bool CzrMetaDevice::PrepareText(std::u16string_view text, const Rect& rect) {
  // These tests come first, so that a text which is not recorded leaves no selections behind
  // either.
  if ((text.empty() && !recordEmptyTexts_) || !PrepareRect(rect)) return false;
  SelectRecordedFont(CurrentFont());
  Reselect<&CDrawDevice::SelectTextColor>(&Selected::textColor, textColors_.back());
  return true;
}

void CzrMetaDevice::SelectForFigure() {
  // The extent of a figure is not worked out here, so it counts as reaching everywhere, and a clip
  // that cuts anything off gets selected.
  SelectView(kEverything);
  Reselect<&CDrawDevice::PushPen>(&Selected::pen, CurrentPen());
  Reselect<&CDrawDevice::SelectFillColor>(&Selected::fillColor, fillColors_.back());
}

// Must run before a page's records are taken. The next page starts with an empty buffer but the
// same selected_, which would otherwise claim selections that its records do not contain.
void CzrMetaDevice::SelectNothing() {
  const Selected none;
  SelectRecordedFont(nullptr);
  Reselect<&CDrawDevice::SelectTextColor>(&Selected::textColor, none.textColor);
  Reselect<&CDrawDevice::PushPen>(&Selected::pen, none.pen);
  Reselect<&CDrawDevice::SelectFillColor>(&Selected::fillColor, none.fillColor);
  Reselect<&CDrawDevice::BeginScaled>(&Selected::scale, none.scale);
  Reselect<PlayPushClipRect>(&Selected::clip, none.clip);
}

void CzrMetaDevice::SelectTextColor(OLE_COLOR color) {
  // The colour 0 keeps the one in force. It is pushed all the same, because RestoreTextColor takes
  // one off for each call.
  textColors_.push_back(color ? color : textColors_.back());
}

Point CzrMetaDevice::At(std::int32_t x, std::int32_t y) const {
  // The offset is in page pixels and has to be brought to the finer scale. With offset 30 and
  // scale 10, x 105 becomes 405, which is 40.5 on the page. A factor of 0 means no scale and
  // counts as 1.
  const std::int32_t scale = ScaleFactor ? ScaleFactor : 1;
  return {x + ViewOffset.x * scale, y + ViewOffset.y * scale};
}

Rect CzrMetaDevice::At(const Rect& rect) const {
  const Point offset = At(0, 0);
  return rect.MovedBy(offset.x, offset.y);
}

// --- figures and paths ---------------------------------------------------------------------------

// Nothing can be selected within a path.
template <auto draw>
void CzrMetaDevice::PutFigure(const auto&... values) {
  if (Clip().IsEmpty()) return;
  // Within a path the selections made by BeginPath hold for all its figures.
  if (!PathOpen) SelectForFigure();
  Put<draw>(values...);
}

void CzrMetaDevice::Rectangle(const Rect& rect) { PutFigure<&CDrawDevice::Rectangle>(At(rect)); }

void CzrMetaDevice::FrameRectangle(const Rect& rect) {
  PutFigure<&CDrawDevice::FrameRectangle>(At(rect));
}

void CzrMetaDevice::RoundRect(const Rect& rect, std::int32_t width, std::int32_t height) {
  PutFigure<PlayRounded<&CDrawDevice::RoundRect>>(At(rect), ShortNumber{width},
                                                  ShortNumber{height});
}

void CzrMetaDevice::FrameRoundRect(const Rect& rect, std::int32_t width, std::int32_t height) {
  PutFigure<PlayRounded<&CDrawDevice::FrameRoundRect>>(At(rect), ShortNumber{width},
                                                       ShortNumber{height});
}

void CzrMetaDevice::Ellipse(const Rect& rect) { PutFigure<&CDrawDevice::Ellipse>(At(rect)); }

void CzrMetaDevice::FrameEllipse(const Rect& rect) {
  PutFigure<&CDrawDevice::FrameEllipse>(At(rect));
}

void CzrMetaDevice::Pie(Point center, std::int32_t radius, double start, double end, PieMode mode) {
  PutFigure<PlayPie>(At(center.x, center.y), mode, ShortNumber{radius}, start, end);
}

void CzrMetaDevice::AngleArc(Point center, std::int32_t radius, double start, double end) {
  PutFigure<PlayAngleArc>(At(center.x, center.y), ShortNumber{}, ShortNumber{radius}, start, end);
}

void CzrMetaDevice::EllipseArc(const Rect& rect, double start, double end, bool asPie, bool filled,
                               bool clockwise) {
  // Packs the three answers into one byte, a bit for each: a filled pie that is not clockwise
  // gives kArcAsPie | kArcFilled.
  const int flags = asPie * kArcAsPie | filled * kArcFilled | clockwise * kArcClockwise;
  PutFigure<PlayEllipseArc>(At(rect), start, end, static_cast<std::uint8_t>(flags));
}

void CzrMetaDevice::CurveTo(Point control1, Point control2, Point end) {
  PutFigure<&CDrawDevice::CurveTo>(At(control1.x, control1.y), At(control2.x, control2.y),
                                   At(end.x, end.y));
}

void CzrMetaDevice::MoveTo(std::int32_t x, std::int32_t y) {
  const Point place = At(x, y);
  PutFigure<&CDrawDevice::MoveTo>(place.x, place.y);
}

void CzrMetaDevice::LineTo(std::int32_t x, std::int32_t y) {
  const Point place = At(x, y);
  PutFigure<&CDrawDevice::LineTo>(place.x, place.y);
}

template <auto draw>
void CzrMetaDevice::PutPathLimit() {
  if (Clip().IsEmpty()) return;
  // Selects without asking for PathOpen: at the beginning for the figures that follow, and at the
  // painting call for the pen and fill colour that are in force by then.
  SelectForFigure();
  Put<draw>();
}

void CzrMetaDevice::BeginPath() { PutPathLimit<PlayBeginPath>(); }
void CzrMetaDevice::ClosePath() { PutFigure<PlayClosePath>(); }
void CzrMetaDevice::EndPath() { PutFigure<PlayEndOfPath<&CDrawDevice::EndPath>>(); }
void CzrMetaDevice::StrokePath() { PutPathLimit<PlayEndOfPath<&CDrawDevice::StrokePath>>(); }
void CzrMetaDevice::FillPath() { PutPathLimit<PlayEndOfPath<&CDrawDevice::FillPath>>(); }
void CzrMetaDevice::StrokeAndFillPath() {
  PutPathLimit<PlayEndOfPath<&CDrawDevice::StrokeAndFillPath>>();
}

// --- fillings and borders ------------------------------------------------------------------------

void CzrMetaDevice::FillRect(const Rect& rect, OLE_COLOR color) {
  // An empty rectangle within the clip would pass PrepareRect, so it is stopped here.
  if (!rect.IsEmpty() && PrepareRect(At(rect))) Put<&CDrawDevice::FillRect>(At(rect), color);
}

void CzrMetaDevice::FillScaledRect(const Rect& rect, OLE_COLOR color) {
  if (PrepareRect(At(rect))) Put<&CDrawDevice::FillScaledRect>(At(rect), color);
}

void CzrMetaDevice::DrawPixel(double x, double y, OLE_COLOR color) {
  // The casts cut off fractions toward zero, so 7.9 falls on pixel 7.
  const Point place = At(static_cast<std::int32_t>(x), static_cast<std::int32_t>(y));
  if (PrepareRect({place.x, place.y, place.x + 1, place.y + 1})) Put<PlayPixel>(place, color);
}

void CzrMetaDevice::DrawBorderSides(const Rect& rect, const CPenData& pen, ZRBorderStyles sides) {
  // The pen travels in the record itself, so none has to be selected for borders.
  if (sides && pen.Width > 0 && PrepareRect(At(rect))) Put<PlayBorderSides>(At(rect), sides, pen);
}

void CzrMetaDevice::DrawBorderHLine(std::int32_t y, std::int32_t x1, std::int32_t x2,
                                    const CPenData& pen) {
  // The line is tested with its full thickness, which grows downward from y. At y 98 and 3 pixels
  // thick it reaches 101, and is recorded though the clip begins at 100.
  const Rect line = At(Rect{x1, y, x2, y + PenWidthPixels(pen)});
  if (pen.Width > 0 && PrepareRect(line))
    Put<&CDrawDevice::DrawBorderHLine>(line.top, line.left, line.right, pen);
}

void CzrMetaDevice::DrawBorderVLine(std::int32_t x, std::int32_t y1, std::int32_t y2,
                                    const CPenData& pen) {
  const Rect line = At(Rect{x, y1, x + PenWidthPixels(pen), y2});
  if (pen.Width > 0 && PrepareRect(line))
    Put<&CDrawDevice::DrawBorderVLine>(line.left, line.top, line.bottom, pen);
}

void CzrMetaDevice::DrawBorder(const Rect& rect, const CBorderData& border) {
  const bool hasInner = border.InnerStyles && border.InnerPen->Width > 0;
  // A plain outer line takes the shorter record. The long one is for borders with an inner line or
  // a shadow, and is written even if the outer pen has no width.
  if (!hasInner && !border.Shadow) return DrawBorderSides(rect, *border.Pen, border.Styles);
  if (!PrepareRect(At(rect))) return;
  Put<PlayBorder>(At(rect), border.Styles, *border.Pen, ShortNumber{border.InnerIndent},
                  border.InnerStyles, *border.InnerPen, border.Shadow,
                  ShortNumber{border.ShadowWidth}, border.ShadowColor);
}

void CzrMetaDevice::DrawGridHLine(std::int32_t y, std::int32_t x1, std::int32_t x2,
                                  const CPenData& pen) {
  // The line is cut to the clip now, since no clip is selected any more when it is written. Here
  // it counts as one pixel thick, whatever its pen. With a clip from 20 to 120, a line from 0 to
  // 200 is kept as 20 to 120.
  const Rect line = At(Rect{x1, y, x2, y + 1}).IntersectedWith(Clip());
  if (pen.Width > 0 && !line.IsEmpty())
    gridLines_.Add({false, line.top, line.left, line.right, pen});
}

void CzrMetaDevice::DrawGridVLine(std::int32_t x, std::int32_t y1, std::int32_t y2,
                                  const CPenData& pen) {
  const Rect line = At(Rect{x, y1, x + 1, y2}).IntersectedWith(Clip());
  if (pen.Width > 0 && !line.IsEmpty())
    gridLines_.Add({true, line.left, line.top, line.bottom, pen});
}

void CzrMetaDevice::PutGridLines() {
  for (const auto& [isVertical, at, from, to, pen] : gridLines_.Lines()) {
    // Such a line lives on as part of a later one.
    if (from == to) continue;
    if (isVertical) {
      Put<&CDrawDevice::DrawBorderVLine>(at, from, to, pen);
    } else if (std::ranges::find(suppressedHLines_, at) == suppressedHLines_.end()) {
      Put<&CDrawDevice::DrawBorderHLine>(at, from, to, pen);
    }
  }
  // This also forgets the last line at each place, so lines of the next page cannot join those of
  // this one.
  gridLines_.Clear();
}

// --- pictures and texts --------------------------------------------------------------------------

void CzrMetaDevice::DrawSystemImage(ZRSystemImage image, const Rect& rect,
                                    const CPictureFormat& format) {
  if (PrepareRect(At(rect))) Put<PlaySystemImage>(At(rect), image, format, format.BackColor);
}

void CzrMetaDevice::DrawPicture(const Picture* picture, const Rect& rect,
                                const CPictureFormat& format) {
  // Without picture data, the background is still painted if the format has a normal one.
  if (!picture || picture->Bytes().empty()) {
    if (format.BackStyle == zrbkNormal) FillBackground(rect, format.BackColor);
  } else if (PrepareRect(At(rect))) {
    // The picture joins the resources just when it is recorded, and the record holds its number
    // instead of its bytes.
    const ShortNumber number{pageSet_.Resources()->AddPicture(*picture)};
    Put<PlayPicture>(At(rect), format, format.RotateMode, number, format.BackColor);
  }
}

void CzrMetaDevice::DrawLabelText(std::u16string_view text, std::int32_t x, std::int32_t y) {
  const Point place = At(x, y);
  // A label brings no rectangle, so just an empty clip hides it. Its text is tested here because
  // PrepareText lets empty ones pass when they are recorded.
  if (!text.empty() && PrepareText(text, kEverything))
    Put<&CDrawDevice::DrawLabelText>(text, place.x, place.y);
}

void CzrMetaDevice::DrawRotateText(std::u16string_view text, std::int32_t x, std::int32_t y,
                                   double angle) {
  const Point place = At(x, y);
  if (!text.empty() && PrepareText(text, kEverything))
    Put<&CDrawDevice::DrawRotateText>(text, place.x, place.y, angle);
}

void CzrMetaDevice::DrawTextInRect(std::u16string_view text, const Rect& rect,
                                   const CTextFormatData& format) {
  if (PrepareText(text, At(rect))) Put<PlayPlainText>(text, At(rect), PlainFormat{format});
}

void CzrMetaDevice::DrawFormatText(std::u16string_view text, const Rect& rect,
                                   const CTextFormatData& format, bool firstStartsParagraph,
                                   bool lastEndsParagraph) {
  if (PrepareText(text, At(rect)))
    Put<PlayPieceOfText>(text, At(rect), PieceFormat{format, firstStartsParagraph},
                         lastEndsParagraph);
}

void CzrMetaDevice::DrawOrientedText(std::u16string_view text, const Rect& rect,
                                     const CTextFormatData& format) {
  if (PrepareText(text, At(rect))) Put<&CDrawDevice::DrawOrientedText>(text, At(rect), format);
}

void CzrMetaDevice::DrawAngleText(std::u16string_view text, const Rect& rect,
                                  const CTextFormatData& format) {
  if (PrepareText(text, At(rect))) Put<PlayAngleText>(text, At(rect), format.TextAngle);
}

// A page of a document holds only the paragraphs that it shows.
void CzrMetaDevice::DrawRichText(const CRichText& text, const Rect& rect, std::int32_t first,
                                 std::int32_t last) {
  if (text.Content.Text.empty() || !PrepareText(text.Content.Text, At(rect))) return;
  // In memory the whole text goes to the resources, and first and last keep their meaning. Other
  // forms carry the RTF of the needed part in the record.
  if (records_.Form() == RecordForm::Memory) {
    return Put<PlayRichText>(At(rect), first, last,
                             StoredRichText{pageSet_.Resources()->AddRichText(text)});
  }
  const auto [rtf, start] = ZRReuse::WriteRtf(text.Content, std::max(first, 0),
                                              last < 0 ? text.Content.Text.size() : last);
  // Positions now count from where the written part starts. If that is 100, then 120 to 180
  // becomes 20 to 80. A negative last means up to the end and stays as it is, while another one
  // must not fall below 0, or it would take on that meaning.
  const auto skipped = static_cast<std::int32_t>(start);
  Put<PlayRichText>(At(rect), first - skipped, last < 0 ? last : std::max(last - skipped, 0),
                    StoredRichText{.Rtf = rtf});
}

void CzrMetaDevice::DrawMarkupText(const CMarkupTextSource& source, const Rect& rect,
                                   bool lastEndsParagraph) {
  // Start may equal the length of the text but not exceed it, or substr throws.
  if (!PrepareText(source.Text.substr(source.Start), At(rect))) return;
  // The stored text comes with a start of its own. The record must take both from here, as
  // source.Start counts in the other text.
  const CStoredMarkup markup = StoreMarkupPictures(source, *pageSet_.Resources());
  Put<PlayMarkupText>(std::u16string_view(markup.Text), At(rect), source.Format, lastEndsParagraph,
                      markup.Start);
}

// --- pages ---------------------------------------------------------------------------------------

std::unique_ptr<PageContent> CzrMetaDevice::TakeContent() {
  // The grid lines come after this, because they are cut already and in page pixels: a clip or
  // scale still selected would change them.
  SelectNothing();
  PutGridLines();
  auto content =
      std::make_unique<CPageRecords>(pages_.Store(records_.Bytes()), pageSet_.Resources());
  records_.Clear();
  return content;
}

void CzrMetaDevice::InsertContent(const PageContent& content) {
  // The cast is not checked, so the content must be CPageRecords. Playing it on this device sends
  // each drawing through the offset, clip and selections in force now.
  PlayRecords(static_cast<const CPageRecords&>(content), *this);
}

}  // namespace ZRPrint
