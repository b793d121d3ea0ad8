// Texts on devices that paint: line by line, as the layout engine places them.
#include <optional>

#include "Reuse/Draw/CPaintDevice.h"
#include "Reuse/Draw/DrawShape.h"
#include "Reuse/Draw/MarkupLayout.h"
#include "Reuse/Draw/Selections.h"
#include "Reuse/Draw/TextLayout.h"
#include "Reuse/Model/ScopedValue.h"
#include "Reuse/RichText/RichLayout.h"

namespace ZRReuse {

// The layout engine works with the font that is current at the call, so the caller selects the
// font first.
void CPaintDevice::DrawTextInRect(std::u16string_view text, const Rect& rect,
                                  const CTextFormatData& format) {
  DrawPlacedText(PlacePlainText(text, rect, format, CurrentFont()));
}

void CPaintDevice::DrawFormatText(std::u16string_view text, const Rect& rect,
                                  const CTextFormatData& format, bool firstStartsParagraph,
                                  bool lastEndsParagraph) {
  DrawPlacedText(PlaceFormattedText(text, rect, format, CurrentFont(), firstStartsParagraph,
                                    lastEndsParagraph));
}

void CPaintDevice::DrawOrientedText(std::u16string_view text, const Rect& rect,
                                    const CTextFormatData& format) {
  DrawPlacedText(PlaceOrientedText(text, rect, format, CurrentFont()));
}

// The pieces are drawn before the rules, so a rule lies on top of the letters it crosses.
void CPaintDevice::DrawMarkupText(const CMarkupTextSource& source, const Rect& rect,
                                  bool lastEndsParagraph) {
  const CMarkupText text(source.Text, CurrentFont());
  const CPlacedMarkup placed =
      PlaceMarkupText(text, source, rect, CurrentFont(), lastEndsParagraph);
  for (const CMarkupPiece& piece : placed.Pieces) DrawMarkupPiece(piece, source);
  for (const CMarkupRule& rule : placed.Rules) {
    const TextColorSelection color(*this, rule.Color);
    // The pen takes its colour from the top of the text colour stack, where the selection has just
    // put the rule's colour.
    DrawPenHLine(rule.Y, rule.Left, rule.Right, {1.0, TextColor()});
  }
}

void CPaintDevice::DrawMarkupPiece(const CMarkupPiece& piece, const CMarkupTextSource& source) {
  const CMarkupRun& run = *piece.Run;
  if (run.Kind == CMarkupRun::Kind::Text) {
    // Both selections last to the end of this block, so the line is drawn under them and the next
    // piece starts from the usual font and colour.
    const FontSelection font(*this, run.Style.Font);
    const TextColorSelection color(*this, run.Style.Color);
    DrawLayoutLine(piece.Line);
  } else if (run.Kind == CMarkupRun::Kind::Icon) {
    DrawFilledPointMarker(*this, piece.Box, static_cast<ZRPointMarkerStyle>(run.Number), {},
                          kWhite);
  } else if (const auto* picture = source.GetImage ? source.GetImage(run.Number) : nullptr) {
    CPictureFormat format;
    // The picture has to fill the box that the layout gave it, whereas the default mode would clip
    // it. Without a GetImage function, or if it answers null, the box stays empty.
    format.SizeMode = zrpsmStretch;
    DrawPicture(picture, piece.Box, format);
  }
}

void CPaintDevice::DrawRichText(const CRichText& text, const Rect& rect, std::int32_t first,
                                std::int32_t last) {
  if (rect.IsEmpty()) return;
  // The usual colour must be read before the next line, which replaces the whole colour stack by
  // one that holds only black until the method returns.
  const OLE_COLOR usualColor = TextColor();
  const ScopedValue black(textColors_, std::vector<OLE_COLOR>{0});
  // A negative first counts as 0, and a negative last means the end of the text: -1 and -1 draw
  // all 12 characters of a text of 12.
  text.LayoutFor(rect.Width())
      ->Draw(*this, rect, std::max(first, 0), last < 0 ? text.Content.Text.size() : last,
             usualColor);
}

void CPaintDevice::DrawPlacedText(const CPlacedText& text) {
  // The clip lives until the method returns, so it holds for the amount marks as well as for the
  // lines.
  std::optional<ClipSelection> clip;
  if (text.Clip) clip.emplace(*this, *text.Clip);
  for (const CTextLine& line : text.Lines) DrawLayoutLine(line);
  for (const Rect& mark : text.AmountMarks) DrawAmountMark(mark);
}

// A circled cross: it keeps others from writing digits before an amount.
void CPaintDevice::DrawAmountMark(const Rect& rect) {
  const PenSelection pen(*this, CPenData{2.0});
  FrameEllipse(rect);
  // The cross keeps clear of the circle by three tenths of the width, in whole pixels: 6 for a
  // mark 20 wide.
  const Rect cross = rect.ShrunkBy(rect.Width() * 3 / 10);
  MoveTo(cross.left, cross.top);
  LineTo(cross.right, cross.bottom);
  MoveTo(cross.right, cross.top);
  LineTo(cross.left, cross.bottom);
}

}  // namespace ZRReuse
