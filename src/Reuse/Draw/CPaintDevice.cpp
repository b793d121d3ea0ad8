/*
 * Carries out the larger drawing requests with a few simple device calls. Text is first placed by
 * a layout function, then drawn line by line, with clipping, amount marks or underlines added
 * where the layout asks for them. Pictures are turned, placed and set on their background, then
 * painted once or as tiles. Text colours and clip rectangles are kept on stacks, so nested
 * selections return to what held before, and changes of origin or scale end in UpdateView.
 */
#include "Reuse/Draw/CPaintDevice.h"

#include <cmath>
#include <optional>

#include "Reuse/Draw/CMeasureFont.h"
#include "Reuse/Draw/DrawShape.h"
#include "Reuse/Draw/MarkupLayout.h"
#include "Reuse/Draw/PicturePlacement.h"
#include "Reuse/Draw/Selections.h"
#include "Reuse/Draw/SystemImages.h"
#include "Reuse/Draw/TextLayout.h"
#include "Reuse/Model/ScopedValue.h"
#include "Reuse/RichText/RichLayout.h"
#include "platform/imaging/image_head.h"
#include "platform/imaging/picture.h"

namespace ZRReuse {
namespace {

constexpr int kMostTiles = 1024;  // A picture is repeated at most so often each way.

using platform::Turn;

std::optional<Turn> TurnOf(ZRPictureRotateMode mode) {
  switch (mode) {
    case zrprmNone: break;
    case zrprmLeft: return Turn::Left;
    case zrprmRight: return Turn::Right;
    case zrprmFlip: return Turn::Flip;
    case zrprmMirror: return Turn::Mirror;
  }
  return {};
}

bool IsQuarter(std::optional<Turn> turn) { return turn == Turn::Left || turn == Turn::Right; }

// Many templates turn the photos of a phone that lie on their side. Such a photo stands upright by
// itself, so it is not turned once more.
bool IsUprightAlready(const platform::Picture& picture, std::optional<Turn> turn) {
  if (!IsQuarter(turn)) return false;
  // The turn is dropped only if the photo's own orientation needs exactly this one turn. An
  // orientation that needs two steps, or the opposite quarter, leaves the requested turn in force.
  const auto turns = platform::TurnsUpright(platform::OrientationOfJpeg(picture.Bytes()));
  return turns.size() == 1 && turns.front() == turn;
}

// Draws the circled cross that keeps others from writing digits before an amount.
void DrawAmountMark(CDrawDevice& device, const Rect& rect) {
  const PenSelection pen(device, CPenData{2.0});
  device.FrameEllipse(rect);
  const Rect cross = rect.ShrunkBy(rect.Width() * 3 / 10);
  device.MoveTo(cross.left, cross.top);
  device.LineTo(cross.right, cross.bottom);
  device.MoveTo(cross.right, cross.top);
  device.LineTo(cross.left, cross.bottom);
}

void DrawPlacedText(CDrawDevice& device, const CPlacedText& text) {
  // The clip must last until the marks are drawn too, so it is held outside the condition.
  std::optional<ClipSelection> clip;
  if (text.Clip) clip.emplace(device, *text.Clip);
  for (const CTextLine& line : text.Lines) device.DrawLayoutLine(line);
  for (const Rect& mark : text.AmountMarks) DrawAmountMark(device, mark);
}

void DrawMarkupPiece(CDrawDevice& device, const CMarkupPiece& piece,
                     const CMarkupTextSource& source) {
  const CMarkupRun& run = *piece.Run;
  if (run.Kind == CMarkupRun::Kind::Text) {
    const FontSelection font(device, run.Style.Font);
    const TextColorSelection color(device, run.Style.Color);
    device.DrawLayoutLine(piece.Line);
  } else if (run.Kind == CMarkupRun::Kind::Icon) {
    DrawFilledPointMarker(device, piece.Box, static_cast<ZRPointMarkerStyle>(run.Number), {},
                          kWhite);
  } else if (const auto* picture = source.GetImage ? source.GetImage(run.Number) : nullptr) {
    // Stretching fills the box that the layout reserved. If GetImage is not set or answers null,
    // that place stays empty.
    CPictureFormat format;
    format.SizeMode = zrpsmStretch;
    device.DrawPicture(picture, piece.Box, format);
  }
}

}  // namespace

void CPaintDevice::DrawTextInRect(std::u16string_view text, const Rect& rect,
                                  const CTextFormatData& format) {
  // The line buffer moves into the layout and comes back after drawing, so its storage can serve
  // the next call. In between, lines_ holds nothing to rely on.
  CPlacedText placed = PlacePlainText(text, rect, format, CurrentFont(), std::move(lines_));
  DrawPlacedText(*this, placed);
  lines_ = std::move(placed.Lines);
}

void CPaintDevice::DrawFormatText(std::u16string_view text, const Rect& rect,
                                  const CTextFormatData& format, bool firstStartsParagraph,
                                  bool lastEndsParagraph) {
  DrawPlacedText(*this, PlaceFormattedText(text, rect, format, CurrentFont(), firstStartsParagraph,
                                           lastEndsParagraph));
}

void CPaintDevice::DrawOrientedText(std::u16string_view text, const Rect& rect,
                                    const CTextFormatData& format) {
  DrawPlacedText(*this, PlaceOrientedText(text, rect, format, CurrentFont()));
}

void CPaintDevice::DrawMarkupText(const CMarkupTextSource& source, const Rect& rect,
                                  bool lastEndsParagraph) {
  const CMarkupText text(source.Text, CurrentFont());
  const CPlacedMarkup placed =
      PlaceMarkupText(text, source, rect, CurrentFont(), lastEndsParagraph);
  for (const CMarkupPiece& piece : placed.Pieces) DrawMarkupPiece(*this, piece, source);
  for (const CMarkupRule& rule : placed.Rules) {
    // The colour is selected and read back instead of being used directly, so that 0 becomes the
    // current text colour and a system colour is resolved.
    const TextColorSelection color(*this, rule.Color);
    DrawPenHLine(rule.Y, rule.Left, rule.Right, {1.0, TextColor()});
  }
}

void CPaintDevice::DrawRichText(const CRichText& text, const Rect& rect, std::int32_t first,
                                std::int32_t last) {
  if (rect.IsEmpty()) return;
  // The usual colour must be read before the next line replaces the colour stack by a single black
  // entry; afterwards it would be 0. The old stack returns at the end of the function.
  const OLE_COLOR usualColor = TextColor();
  const ScopedValue black(textColors_, std::vector<OLE_COLOR>{0});
  text.LayoutFor(rect.Width())
      ->Draw(*this, rect, std::max(first, 0), last < 0 ? text.Content.Text.size() : last,
             usualColor);
}

void CPaintDevice::DrawLabelText(std::u16string_view text, std::int32_t x, std::int32_t y) {
  DrawRotateText(text, x, y, 0);
}

void CPaintDevice::DrawRotateText(std::u16string_view text, std::int32_t x, std::int32_t y,
                                  double angle) {
  if (!std::isfinite(angle)) angle = 0;
  const double width = CMeasureFont(CurrentFont()).MeasureLine(text);
  DrawLayoutLine({text, double(x), double(y), width, 1.0, angle});
}

// The text leans on the side of the rectangle that its angle leads away from.
void CPaintDevice::DrawAngleText(std::u16string_view text, const Rect& rect,
                                 const CTextFormatData& format) {
  double angle = std::fmod(format.TextAngle, 360);
  if (angle < 0) angle += 360;
  // Whole turns are drawn as ordinary text in the rectangle. Written this way, the test also
  // catches an angle that is not a number, which fmod gives for an infinite one.
  if (!(angle > 0)) return DrawTextInRect(text, rect, format);

  const double height = CurrentFont()->Height(), radians = platform::Radians(angle);
  const auto across = static_cast<std::int32_t>(std::sin(radians) * height);
  const auto down = static_cast<std::int32_t>(std::cos(radians) * height);
  // Each quarter starts at its own corner, moved by the font's height along the slope. With a
  // height of 20, 45 degrees starts 14 above the bottom left corner and 135 starts 14 left of the
  // bottom right one. Beyond 180 the sine is negative, so at 315 subtracting across moves the
  // start 14 to the right of the top left corner.
  Point start{rect.left, rect.bottom - down};
  if (angle > 270) {
    start = {rect.left - across, rect.top};
  } else if (angle > 180) {
    start = {rect.right, rect.top - down};
  } else if (angle > 90) {
    start = {rect.right - across, rect.bottom};
  }
  ClipSelection clip(*this, rect);
  DrawRotateText(text, start.x, start.y, angle);
}

void CPaintDevice::DrawSystemImage(ZRSystemImage image, const Rect& rect,
                                   const CPictureFormat& format) {
  DrawPicture(GetSystemImage(image), rect, format);
}

void CPaintDevice::DrawPicture(const platform::Picture* picture, const Rect& rect,
                               const CPictureFormat& format) {
  // Without a picture the size is empty, and only the background is filled.
  Size natural = picture ? picture->Size() : Size{};
  platform::PictureChange change{TurnOf(format.RotateMode),
                                 format.TransparentMode == zrptmBackground};
  if (picture && IsUprightAlready(*picture, change.turn)) change.turn.reset();
  // Placement needs the size after the turn: 40 by 30 becomes 30 by 40. A turn dropped above must
  // not swap it, so the order matters.
  if (IsQuarter(change.turn)) std::swap(natural.width, natural.height);
  const bool drawn = natural.width > 0;
  const Rect place = drawn ? PlacePicture(natural, rect, format) : Rect{};
  if (format.BackStyle == zrbkNormal) {
    // What lies under a transparent picture shows through it, so it may not be covered.
    const bool showsThrough = drawn && format.TransparentMode != zrptmNone;
    // Tiles cover the whole rectangle, so behind transparent ones nothing is filled. An opaque
    // picture passes an empty hole instead: everything is filled and the picture painted over it.
    const Rect covered = format.SizeMode == zrpsmTile ? rect : place.IntersectedWith(rect);
    FillAround(showsThrough ? covered : Rect{}, rect, format.BackColor);
  }
  if (!drawn || place.IsEmpty()) return;

  std::optional<ClipSelection> clip;
  if (format.SizeMode == zrpsmTile || place.IntersectedWith(rect) != place)
    clip.emplace(*this, rect);
  const auto blend =
      format.TransparentMode == zrptmOverlying ? platform::Blend::Multiply : platform::Blend::Over;
  if (format.SizeMode != zrpsmTile) return PaintPicture(*picture, change, place, blend);
  // A picture of one row or column looks the same stretched as repeated.
  const Size tile{natural.width == 1 ? rect.Width() : natural.width,
                  natural.height == 1 ? rect.Height() : natural.height};
  // Tiles keep their full size and the clip cuts the last ones. A width of 100 with tiles of 30
  // takes four columns, of which the fourth shows 10.
  for (int column = 0, x = rect.left; x < rect.right && column < kMostTiles;
       ++column, x += tile.width)
    for (int row = 0, y = rect.top; y < rect.bottom && row < kMostTiles; ++row, y += tile.height)
      PaintPicture(*picture, change, {x, y, x + tile.width, y + tile.height}, blend);
}

void CPaintDevice::FillAround(const Rect& hole, const Rect& rect, OLE_COLOR color) {
  if (hole.IsEmpty()) return FillRect(rect, color);
  // The hole must lie within the rectangle. The upper and lower strips take the full width and the
  // side strips only the hole's height, so no pixel is filled twice. In a square of 100, a hole
  // from 20,30 to 60,70 leaves 100 by 30 above and below, 20 by 40 at the left and 40 by 40 at the
  // right.
  for (const Rect& strip : {Rect{rect.left, rect.top, rect.right, hole.top},
                            Rect{rect.left, hole.top, hole.left, hole.bottom},
                            Rect{hole.right, hole.top, rect.right, hole.bottom},
                            Rect{rect.left, hole.bottom, rect.right, rect.bottom}})
    if (!strip.IsEmpty()) FillRect(strip, color);
}

void CPaintDevice::SelectTextColor(OLE_COLOR color) {
  // A colour of 0 repeats the current one, but still adds an entry, so each selection has one to
  // take back.
  textColors_.push_back(color ? ResolveSystemColor(color) : TextColor());
}

void CPaintDevice::PushClipRect(const Rect& rect) {
  // The clip is stored with the view's offset at this moment, so moving the origin later doesn't
  // shift it. Cutting it with the one below means a nested clip can only narrow, and the top entry
  // alone describes the whole clip.
  const Rect clip = rect.MovedBy(ViewOffset.x, ViewOffset.y);
  clips_.push_back(clips_.empty() ? clip : clip.IntersectedWith(clips_.back()));
  SetClip(&clips_.back());
}

void CPaintDevice::PopClipRect() {
  if (clips_.empty()) return;  // ResetClip has emptied the stack.
  clips_.pop_back();
  SetClip(clips_.empty() ? nullptr : &clips_.back());
}

void CPaintDevice::ResetClip() {
  clips_.clear();
  SetClip(nullptr);
}

void CPaintDevice::MoveViewOrigin(std::int32_t dx, std::int32_t dy) {
  // The base class must move the origin before UpdateView takes it over.
  CDrawDevice::MoveViewOrigin(dx, dy);
  UpdateView();
}

void CPaintDevice::SetViewOrigin(std::int32_t x, std::int32_t y) {
  CDrawDevice::SetViewOrigin(x, y);
  UpdateView();
}

void CPaintDevice::BeginScaled(std::int32_t factor) {
  // Scaling doesn't nest: a second call replaces the factor, and one EndScaled sets it back to 0.
  ScaleFactor = factor;
  UpdateView();
}

void CPaintDevice::EndScaled() {
  ScaleFactor = 0;
  UpdateView();
}

}  // namespace ZRReuse
