/*
 * Replays recorded drawing calls on a device, with one function for each kind of record. Records
 * name shared fonts, pictures and rich texts by number, which the replay's resources resolve; a
 * missing font or picture is noted in MissesResource instead of ending the replay. The replay also
 * carries state from record to record: the view origin and, in its device, whether a path is open.
 * Records must therefore be played in the order in which they were made.
 */
#include "Print/PrintEngine/DrawRecords.h"

#include <utility>

#include "Reuse/Draw/CMarkupTextSource.h"
#include "Reuse/RichText/Rtf.h"

namespace ZRPrint {
namespace {

// The format is taken by value, so the stored record keeps its own color and can be played again.
CPictureFormat WithBackColor(CPictureFormat format, OLE_COLOR color) {
  format.BackColor = color;
  return format;
}

}  // namespace

void PlayPlainText(CPageReplay& replay, std::u16string_view text, const Rect& rect,
                   const PlainFormat& format) {
  replay.Device.DrawTextInRect(text, rect, format);
}

void PlayPieceOfText(CPageReplay& replay, std::u16string_view text, const Rect& rect,
                     const PieceFormat& format, bool lastEndsParagraph) {
  replay.Device.DrawFormatText(text, rect, format, format.StartsParagraph, lastEndsParagraph);
}

void PlayAngleText(CPageReplay& replay, std::u16string_view text, const Rect& rect, double angle) {
  // Only the angle is recorded; everything else in the format keeps its default.
  CTextFormatData format;
  format.TextAngle = angle;
  replay.Device.DrawAngleText(text, rect, format);
}

// The recorder has numbered the pictures as the page's resources do.
void PlayMarkupText(CPageReplay& replay, std::u16string_view text, const Rect& rect,
                    const CTextFormatData& format, bool lastEndsParagraph, std::int32_t start) {
  // The markup counts pictures from 1 and the resources from 0, so picture 1 is fetched with index
  // 0.
  const auto picture = [&](std::int32_t number) { return replay.Resources.GetPicture(number - 1); };
  // The start is held within the text: for 10 characters, -3 becomes 0 and 12 becomes 10.
  const std::size_t length = std::min<std::size_t>(std::max(start, 0), text.size());
  replay.Device.DrawMarkupText({text, length, format, picture}, rect, lastEndsParagraph);
}

void PlayRichText(CPageReplay& replay, const Rect& rect, std::int32_t first, std::int32_t last,
                  const StoredRichText& stored) {
  // A negative number means that the record carries the text itself as RTF, which is read anew at
  // each replay; otherwise the number leads to a shared text.
  const CRichText::Pointer text = stored.Number < 0
                                      ? ZRReuse::ReadRtf(stored.Rtf, *platform::DefaultReportFont())
                                      : replay.Resources.GetRichText(stored.Number);
  replay.Device.DrawRichText(replay.Colors == PageColors::Gray ? text->InGray() : *text, rect,
                             first, last);
}

void PlaySystemImage(CPageReplay& replay, const Rect& rect, ZRSystemImage image,
                     const CPictureFormat& format, OLE_COLOR backColor) {
  replay.Device.DrawSystemImage(image, rect, WithBackColor(format, backColor));
}

void PlayPicture(CPageReplay& replay, const Rect& rect, const CPictureFormat& stored,
                 ZRPictureRotateMode rotateMode, ShortNumber number, OLE_COLOR backColor) {
  const auto* const picture = replay.Resources.GetPicture(number);
  CPictureFormat format = WithBackColor(stored, backColor);
  format.RotateMode = rotateMode;
  // The flag is only ever added to, so a later picture that is found doesn't hide an earlier one
  // that was missing.
  replay.MissesResource |= !picture;
  if (picture) replay.Device.DrawPicture(picture, rect, format);
}

void PlayPie(CPageReplay& replay, Point center, PieMode mode, ShortNumber radius, double start,
             double end) {
  replay.Device.Pie(center, radius, start, end, mode);
}

void PlayAngleArc(CPageReplay& replay, Point center, ShortNumber, ShortNumber radius, double start,
                  double end) {
  replay.Device.AngleArc(center, radius, start, end);
}

void PlayEllipseArc(CPageReplay& replay, const Rect& rect, double start, double end,
                    std::uint8_t flags) {
  // One byte holds three independent choices, each tested by its own bit.
  replay.Device.EllipseArc(rect, start, end, flags & kArcAsPie, flags & kArcFilled,
                           flags & kArcClockwise);
}

void PlayBorderSides(CPageReplay& replay, const Rect& rect, ZRBorderStyles sides,
                     const CPenData& pen) {
  replay.Device.DrawBorderSides(rect, pen, sides);
}

void PlayBorder(CPageReplay& replay, const Rect& rect, ZRBorderStyles sides, const CPenData& pen,
                ShortNumber innerIndent, ZRBorderStyles innerSides, const CPenData& innerPen,
                VARIANT_BOOL shadow, ShortNumber shadowWidth, OLE_COLOR shadowColor) {
  replay.Device.DrawBorder(
      rect, {sides, innerIndent, innerSides, shadow, shadowWidth, shadowColor, &pen, &innerPen});
}

void PlayPixel(CPageReplay& replay, Point place, OLE_COLOR color) {
  replay.Device.DrawPixel(place.x, place.y, color);
}

void PlayBeginPath(CPageReplay& replay) {
  // The exchange sets the flag and answers its old value, so a path that begins inside an open one
  // goes on with it.
  if (std::exchange(replay.Device.PathOpen, true)) return;
  replay.Device.BeginPath();
}

void PlayClosePath(CPageReplay& replay) {
  // A close without an open path is passed over.
  if (replay.Device.PathOpen) replay.Device.ClosePath();
}

void PlaySelectFont(CPageReplay& replay, std::int32_t number) {
  const Font* const font = replay.Resources.GetFont(number);
  replay.MissesResource |= !font;
  // Unlike a missing picture, a missing font is still handed on, as null, so that each of these
  // records makes one push.
  replay.Device.PushFont(font);
}

void PlayPushClipRect(CPageReplay& replay, const Rect& rect) {
  // The recorded rectangle is relative to the view origin, but the device gets it with the origin
  // added: a left edge of 10 with the origin at 100 becomes 110.
  replay.Device.PushClipRect(rect.MovedBy(replay.ViewOrigin.x, replay.ViewOrigin.y));
}

void PlayMoveViewOrigin(CPageReplay& replay, Point distance) {
  // The replay's copy and the device must move together, since clipping and absolute moves are
  // worked out from the copy.
  replay.ViewOrigin.x += distance.x;
  replay.ViewOrigin.y += distance.y;
  replay.Device.MoveViewOrigin(distance.x, distance.y);
}

void PlaySetViewOrigin(CPageReplay& replay, Point origin) {
  // An absolute origin is played as the distance from the present one: from 30 to 50 it moves by
  // 20.
  PlayMoveViewOrigin(replay, {origin.x - replay.ViewOrigin.x, origin.y - replay.ViewOrigin.y});
}

}  // namespace ZRPrint
