/*
 * Stands between stored values and the device wherever the two differ: these functions reorder
 * arguments, build formats, and look up fonts and pictures by number. Record::Play calls them with
 * the values already read and, for a gray page, with plain colors and pens already turned gray.
 * They share the player's view origin and its note of missing resources, as well as the device's
 * PathOpen, which PlayBeginPath sets and PlayEndOfPath clears.
 */
#include "Print/Records/DrawRecords.h"

#include <utility>

#include "Reuse/Draw/CMarkupTextSource.h"
#include "Reuse/RichText/Rtf.h"

namespace ZRPrint {
namespace {

// The back color is a value of its own in the record, so TurnGray reaches it. The color within a
// stored CPictureFormat would be passed over, and is replaced here.
CPictureFormat WithBackColor(CPictureFormat format, OLE_COLOR color) {
  format.BackColor = color;
  return format;
}

}  // namespace

void PlayPlainText(CRecordPlayer& player, std::u16string_view text, const Rect& rect,
                   const PlainFormat& format) {
  player.Device.DrawTextInRect(text, rect, format);
}

void PlayPieceOfText(CRecordPlayer& player, std::u16string_view text, const Rect& rect,
                     const PieceFormat& format, bool lastEndsParagraph) {
  player.Device.DrawFormatText(text, rect, format, format.StartsParagraph, lastEndsParagraph);
}

void PlayAngleText(CRecordPlayer& player, std::u16string_view text, const Rect& rect,
                   double angle) {
  // Only the angle is stored, so the rest of the format has its default values.
  CTextFormatData format;
  format.TextAngle = angle;
  player.Device.DrawAngleText(text, rect, format);
}

// The recorder has numbered the pictures as the page's resources do.
void PlayMarkupText(CRecordPlayer& player, std::u16string_view text, const Rect& rect,
                    const CTextFormatData& format, bool lastEndsParagraph, std::int32_t start) {
  // The text counts pictures from 1. Its 0 for a picture that wasn't found becomes -1 here, for
  // which GetPicture gives null.
  const auto picture = [&](std::int32_t number) { return player.Resources.GetPicture(number - 1); };
  // A stored start may lie outside the text. In a text of 20 units, -3 becomes 0 and 50 becomes
  // 20.
  const std::size_t length = std::min<std::size_t>(std::max(start, 0), text.size());
  player.Device.DrawMarkupText({text, length, format, picture}, rect, lastEndsParagraph);
}

void PlayRichText(CRecordPlayer& player, const Rect& rect, std::int32_t first, std::int32_t last,
                  const StoredRichText& stored) {
  // A negative number means that the record holds the text itself as RTF, and otherwise it is an
  // index into the page's rich texts.
  const CRichText::Pointer text = stored.Number < 0
                                      ? ZRReuse::ReadRtf(stored.Rtf, *platform::DefaultReportFont())
                                      : player.Resources.GetRichText(stored.Number);
  // TurnGray doesn't reach the colors inside a rich text, so it is turned gray here.
  player.Device.DrawRichText(player.Colors == PageColors::Gray ? text->InGray() : *text, rect,
                             first, last);
}

void PlaySystemImage(CRecordPlayer& player, const Rect& rect, ZRSystemImage image,
                     const CPictureFormat& format, OLE_COLOR backColor) {
  player.Device.DrawSystemImage(image, rect, WithBackColor(format, backColor));
}

void PlayPicture(CRecordPlayer& player, const Rect& rect, const CPictureFormat& stored,
                 ZRPictureRotateMode rotateMode, ShortNumber number, OLE_COLOR backColor) {
  const auto* const picture = player.Resources.GetPicture(number);
  CPictureFormat format = WithBackColor(stored, backColor);
  format.RotateMode = rotateMode;
  // A missing picture is only noted, and the records after it are still drawn.
  player.MissesResource |= !picture;
  if (picture) player.Device.DrawPicture(picture, rect, format);
}

void PlayPie(CRecordPlayer& player, Point center, PieMode mode, ShortNumber radius, double start,
             double end) {
  player.Device.Pie(center, radius, start, end, mode);
}

// The stored mode is read to keep the values in their places, but this record draws the outline
// whatever it says.
void PlayPieOutline(CRecordPlayer& player, Point center, PieMode, ShortNumber radius, double start,
                    double end) {
  player.Device.Pie(center, radius, start, end, PieMode::Stroke);
}

void PlayAngleArc(CRecordPlayer& player, Point center, ShortNumber, ShortNumber radius,
                  double start, double end) {
  player.Device.AngleArc(center, radius, start, end);
}

void PlayEllipseArc(CRecordPlayer& player, const Rect& rect, double start, double end,
                    std::uint8_t flags) {
  // Each flag is one bit: 5 is 1 + 4, a clockwise arc drawn as a pie and not filled.
  player.Device.EllipseArc(rect, start, end, flags & kArcAsPie, flags & kArcFilled,
                           flags & kArcClockwise);
}

void PlayBorderSides(CRecordPlayer& player, const Rect& rect, ZRBorderStyles sides,
                     const CPenData& pen) {
  player.Device.DrawBorderSides(rect, pen, sides);
}

void PlayBorder(CRecordPlayer& player, const Rect& rect, ZRBorderStyles sides, const CPenData& pen,
                ShortNumber innerIndent, ZRBorderStyles innerSides, const CPenData& innerPen,
                VARIANT_BOOL shadow, ShortNumber shadowWidth, OLE_COLOR shadowColor) {
  // The border takes the pens by address. They lie in the tuple of values in PlayRecord, which
  // lasts until the call is over.
  player.Device.DrawBorder(
      rect, {sides, innerIndent, innerSides, shadow, shadowWidth, shadowColor, &pen, &innerPen});
}

void PlayPixel(CRecordPlayer& player, Point place, OLE_COLOR color) {
  player.Device.DrawPixel(place.x, place.y, color);
}

void PlayBeginPath(CRecordPlayer& player) {
  // A second begin within an open path is skipped, so the path that was begun first goes on.
  if (std::exchange(player.Device.PathOpen, true)) return;
  player.Device.BeginPath();
}

void PlayClosePath(CRecordPlayer& player) {
  if (player.Device.PathOpen) player.Device.ClosePath();
}

void PlaySelectFont(CRecordPlayer& player, std::int32_t number) {
  const Font* const font = player.Resources.GetFont(number);
  player.MissesResource |= !font;
  // A null font is pushed too, because the selection is noted in any case and its PopFont needs a
  // push to take back.
  player.Device.PushFont(font);
}

void PlaySelectNoFont(CRecordPlayer& player) { player.Device.PushFont(nullptr); }

void PlayPushClipRect(CRecordPlayer& player, const Rect& rect) {
  // Adding the view origin makes up for the device's own shift, so that the clip keeps its place
  // on the page. With an origin of 30, a left edge of 10 is passed on as 40.
  player.Device.PushClipRect(rect.MovedBy(player.ViewOrigin.x, player.ViewOrigin.y));
}

void PlayMoveViewOrigin(CRecordPlayer& player, Point distance) {
  // The sum of all moves is kept here, since PlaySetViewOrigin and PlayPushClipRect need the
  // present origin.
  player.ViewOrigin.x += distance.x;
  player.ViewOrigin.y += distance.y;
  player.Device.MoveViewOrigin(distance.x, distance.y);
}

void PlaySetViewOrigin(CRecordPlayer& player, Point origin) {
  // The device is moved by the difference only. From an origin of 30, setting 100 moves it by 70.
  PlayMoveViewOrigin(player, {origin.x - player.ViewOrigin.x, origin.y - player.ViewOrigin.y});
}

}  // namespace ZRPrint
