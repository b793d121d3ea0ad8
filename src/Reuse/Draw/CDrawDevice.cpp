/*
 * Gives devices their common state, the stacks of fonts and pens and the view offset, and draws
 * borders and text lines by simpler operations that a device overrides. Pushes and pops change the
 * stack first and then call the Select... or Deselect... hook, so a hook that asks for the current
 * font or pen gets the new one. A pop needs a push before it, since the stacks aren't checked.
 */
#include "Reuse/Draw/CDrawDevice.h"

#include "Reuse/Draw/CMeasureFont.h"
#include "Reuse/Draw/Selections.h"
#include "platform/text/characters.h"

namespace ZRReuse {

void CDrawDevice::FillBackground(const Rect& rect, OLE_COLOR color) {
  if (color != kWhite) FillRect(rect, color);
}

void CDrawDevice::SelectSmallerFont() {
  // The size is an integer, so it is multiplied first: 120000 units become 100000.
  FontPointChangeTo(CY{CurrentFont()->Description().size.units * 5 / 6});
}

void CDrawDevice::FontPointChangeTo(CY size) { PushFont(CurrentFont()->WithSize(size)); }

void CDrawDevice::MoveViewOrigin(std::int32_t dx, std::int32_t dy) {
  // The offset is the negated origin: from an origin of 100, a move by 20 gives -120, and x = 120
  // is drawn at 0.
  ViewOffset = {ViewOffset.x - dx, ViewOffset.y - dy};
}

void CDrawDevice::SetViewOrigin(std::int32_t x, std::int32_t y) { ViewOffset = {-x, -y}; }

bool CDrawDevice::BeginFineMode() {
  // After false the caller must not call EndFineMode, which would end the outer mode.
  if (IsScaled()) return false;
  BeginScaled(6);
  return true;
}

void CDrawDevice::DrawRectSides(const Rect& rect, ZRBorderStyles sides, const CPenData& pen) {
  const std::int32_t width = PenWidthPixels(pen);
  if (width == 0) return;
  const auto& [left, top, right, bottom] = rect;
  if (sides & zrbsDrawLeft) FillRect({left, top, left + width, bottom}, pen.Color);
  if (sides & zrbsDrawTop) FillRect({left, top, right, top + width}, pen.Color);
  if (sides & zrbsDrawRight) FillRect({right - width, top, right, bottom}, pen.Color);
  if (sides & zrbsDrawBottom) FillRect({left, bottom - width, right, bottom}, pen.Color);
}

void CDrawDevice::DrawBorder(const Rect& rect, const CBorderData& border) {
  Rect frame = rect;
  if (border.Shadow) {
    const std::int32_t shadow = LimitedDistance(border.ShadowWidth);
    // The two strips don't overlap. For a rectangle of 100 by 50 and a shadow of 4, this one
    // covers 4, 46 to 100, 50 and the next 96, 4 to 100, 46, which leaves 96 by 46 for the frames.
    FillRect({rect.left + shadow, rect.bottom - shadow, rect.right, rect.bottom},
             border.ShadowColor);
    FillRect({rect.right - shadow, rect.top + shadow, rect.right, rect.bottom - shadow},
             border.ShadowColor);
    frame.right -= shadow;
    frame.bottom -= shadow;
  }
  DrawRectSides(frame, border.Styles, *border.Pen);
  if (!border.InnerStyles) return;

  const std::int32_t width = PenWidthPixels(*border.Pen);
  // Only a side that is drawn pushes the inner frame inwards. With a pen of 1 and an indent of 2,
  // the inner frame starts 3 pixels from a drawn side and 2 from another.
  if (border.Styles & zrbsDrawLeft) frame.left += width;
  if (border.Styles & zrbsDrawTop) frame.top += width;
  if (border.Styles & zrbsDrawRight) frame.right -= width;
  if (border.Styles & zrbsDrawBottom) frame.bottom -= width;
  DrawRectSides(frame.ShrunkBy(LimitedDistance(border.InnerIndent)), border.InnerStyles,
                *border.InnerPen);
}

void CDrawDevice::DrawPenHLine(std::int32_t y, std::int32_t x1, std::int32_t x2,
                               const CPenData& pen) {
  PenSelection selection(*this, pen);
  MoveTo(x1, y);
  LineTo(x2, y);
}

void CDrawDevice::DrawPenVLine(std::int32_t x, std::int32_t y1, std::int32_t y2,
                               const CPenData& pen) {
  PenSelection selection(*this, pen);
  MoveTo(x, y1);
  LineTo(x, y2);
}

void CDrawDevice::DrawLayoutLine(const CTextLine& line) {
  const CMeasureFont font(CurrentFont(), line.WidthRatio);
  const std::size_t count = platform::CountCharacters(line.Text);
  // Five characters that measure 90 in a width of 100 get a gap of 10 / 4 = 2.5. A single
  // character has no gap, and the test avoids a division by zero.
  const double gap = count > 1 ? (line.Width - font.MeasureLine(line.Text)) / (count - 1) : 0;
  double x = line.X;
  for (std::size_t position = 0; position < line.Text.size();) {
    const char32_t character = platform::NextCharacter(line.Text, position);
    // Only the drawn position is cut to whole pixels. As x keeps its fraction, the error doesn't
    // grow along the line.
    DrawLayoutChar(character, static_cast<std::int32_t>(x), static_cast<std::int32_t>(line.Y));
    x += font.MeasureChar(character) + gap;
  }
}

void CDrawDevice::DrawLayoutChar(char32_t character, std::int32_t x, std::int32_t y) {
  DrawLabelText(platform::TextOfCharacter(character), x, y);
}

void CDrawDevice::PushFont(const Font* font) {
  // After pushes of A, A and B, SelectFont has run twice; the pops then call DeselectFont for B
  // and for the last A only. The stack keeps bare pointers, so a font must outlive its entry.
  if (!fonts_.empty() && fonts_.back().font == font) {
    ++fonts_.back().count;
    return;
  }
  fonts_.push_back({1, font});
  SelectFont(font);
}

void CDrawDevice::PopFont() {
  if (--fonts_.back().count > 0) return;
  fonts_.pop_back();
  DeselectFont();
}

void CDrawDevice::PushPen(const CPenData& pen) {
  // The stack holds a copy, so the caller's pen may end before the pop. Its first entry is there
  // from the start and must stay, as CurrentPen reads the last one unchecked.
  pens_.push_back(pen);
  SelectPen(pen);
}

void CDrawDevice::PopPen() {
  pens_.pop_back();
  DeselectPen();
}

const Font* CDrawDevice::CurrentFont() const {
  const Font* font = fonts_.empty() ? nullptr : fonts_.back().font;
  return platform::FontOrDefault(font);
}

}  // namespace ZRReuse
