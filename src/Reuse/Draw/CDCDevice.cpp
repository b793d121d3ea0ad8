#include "Reuse/Draw/CDCDevice.h"

#include <cmath>

#include "platform/imaging/picture.h"

namespace ZRReuse {
namespace {

platform::Pen PenOf(const CPenData& pen) { return {pen.Width, pen.Color, DashPattern(pen.Style)}; }

platform::PictureChange ChangeFor(const CPictureFormat& format) {
  platform::PictureChange change;
  switch (format.RotateMode) {
    case zrprmNone: break;
    case zrprmLeft: change.turn = platform::Turn::Left; break;
    case zrprmRight: change.turn = platform::Turn::Right; break;
    case zrprmFlip: change.turn = platform::Turn::Flip; break;
    case zrprmMirror: change.turn = platform::Turn::Mirror; break;
  }
  change.withoutBackground = format.TransparentMode == zrptmBackground;
  return change;
}

// The turn from start to end in the wanted direction, a full one for angles that meet.
double Sweep(double start, double end, bool clockwise) {
  if (end == start) return 0;
  double sweep = std::fmod(clockwise ? start - end : end - start, 360);
  if (sweep <= 0) sweep += 360;
  return clockwise ? -sweep : sweep;
}

}  // namespace

CDCDevice::CDCDevice(platform::DeviceContext& context)
    : context_(context), page_(context.GetTransform()), pageClip_(context.Clip()) {
  UsePen();
}

CDCDevice::~CDCDevice() {
  context_.SetTransform(page_);
  context_.SetClip(pageClip_);
}

void CDCDevice::UpdateTransform() {
  const double scale = ScaleFactor ? 1.0 / ScaleFactor : 1.0;
  context_.SetTransform(platform::Transform::Scale(scale, scale)
                            .Then(platform::Transform::Translation(ViewOffset.x, ViewOffset.y))
                            .Then(page_));
}

void CDCDevice::UsePen() { context_.SetPen(PenOf(CurrentPen())); }

// --- figures -------------------------------------------------------------------------------

// An outline runs along the last pixels inside the rectangle.
void CDCDevice::AddFigure(const Rect& rect, Size corner) {
  const double edge = CurrentPen().Width > 0 ? 1 : 0;
  const double left = rect.left, top = rect.top;
  const double right = rect.right - edge, bottom = rect.bottom - edge;
  const double dx = std::min(corner.width / 2.0, (right - left) / 2);
  const double dy = std::min(corner.height / 2.0, (bottom - top) / 2);
  if (!(dx > 0) || !(dy > 0)) {
    context_.MoveTo(left, top);
    context_.LineTo(right, top);
    context_.LineTo(right, bottom);
    context_.LineTo(left, bottom);
  } else {
    context_.BeginFigure();
    context_.Arc(right - dx, top + dy, dx, dy, 0, 90);
    context_.Arc(left + dx, top + dy, dx, dy, 90, 90);
    context_.Arc(left + dx, bottom - dy, dx, dy, 180, 90);
    context_.Arc(right - dx, bottom - dy, dx, dy, 270, 90);
  }
  context_.ClosePath();
}

void CDCDevice::DrawFigure(const Rect& rect, Size corner, bool filled) {
  if (PathOpen) return AddFigure(rect, corner);
  const bool stroked = CurrentPen().Width > 0;
  if (filled && !stroked && corner == Size{}) return FillRect(rect, FillColor());
  AddFigure(rect, corner);
  PaintPath(filled, stroked);
}

void CDCDevice::PaintPath(bool filled, bool stroked) {
  if (filled) context_.FillPath(FillColor());
  if (stroked) context_.StrokePath();
  context_.EndPath();
}

void CDCDevice::RoundRect(const Rect& rect, std::int32_t cornerWidth, std::int32_t cornerHeight) {
  DrawFigure(rect, {cornerWidth, cornerHeight}, true);
}

void CDCDevice::FrameRoundRect(const Rect& rect, std::int32_t cornerWidth,
                               std::int32_t cornerHeight) {
  DrawFigure(rect, {cornerWidth, cornerHeight}, false);
}

void CDCDevice::Ellipse(const Rect& rect) { DrawFigure(rect, {rect.Width(), rect.Height()}, true); }

void CDCDevice::FrameEllipse(const Rect& rect) {
  DrawFigure(rect, {rect.Width(), rect.Height()}, false);
}

void CDCDevice::Pie(Point center, std::int32_t radius, double startAngle, double endAngle,
                    PieMode mode) {
  context_.MoveTo(center.x, center.y);
  context_.Arc(center.x, center.y, radius, radius, startAngle, endAngle - startAngle);
  context_.ClosePath();
  if (!PathOpen) PaintPath(mode != PieMode::Stroke, mode != PieMode::Fill);
}

void CDCDevice::AngleArc(Point center, std::int32_t radius, double startAngle, double endAngle) {
  context_.Arc(center.x, center.y, radius, radius, startAngle, endAngle - startAngle);
  if (!PathOpen) PaintPath(false, true);
}

void CDCDevice::EllipseArc(const Rect& rect, double startAngle, double endAngle, bool asPie,
                           bool filled, bool clockwise) {
  const double sweep = Sweep(startAngle, endAngle, clockwise);
  if (std::abs(sweep) > 359.99) return filled ? Ellipse(rect) : FrameEllipse(rect);
  const double x = (rect.left + rect.right - 1) / 2.0, y = (rect.top + rect.bottom - 1) / 2.0;
  if (asPie) context_.MoveTo(x, y);
  context_.Arc(x, y, (rect.Width() - 1) / 2.0, (rect.Height() - 1) / 2.0, startAngle, sweep);
  if (asPie) context_.ClosePath();
  if (!PathOpen) PaintPath(asPie && filled, true);
}

// --- lines ---------------------------------------------------------------------------------

void CDCDevice::MoveTo(std::int32_t x, std::int32_t y) {
  current_ = {x, y};
  if (PathOpen) context_.MoveTo(x, y);
}

void CDCDevice::LineTo(std::int32_t x, std::int32_t y) {
  if (PathOpen) {
    context_.LineTo(x, y);
  } else {
    context_.DrawLine(current_.x, current_.y, x, y);
  }
  current_ = {x, y};
}

void CDCDevice::CurveTo(Point control1, Point control2, Point end) {
  if (!PathOpen) context_.MoveTo(current_.x, current_.y);
  context_.CurveTo(control1.x, control1.y, control2.x, control2.y, end.x, end.y);
  if (!PathOpen) PaintPath(false, true);
  current_ = end;
}

void CDCDevice::DrawPixel(double x, double y, OLE_COLOR color) {
  const auto left = static_cast<std::int32_t>(x), top = static_cast<std::int32_t>(y);
  FillRect({left, top, left + 1, top + 1}, color);
}

// A dashed line runs through the middle of the strip that a solid one fills.
void CDCDevice::DrawSide(const Rect& rect, platform::Side side, const CPenData& pen) {
  if (!(pen.Width > 0)) return;
  if (pen.Style == zrpsSolid) return context_.FillSide(rect, side, pen.Width, pen.Color);

  const std::int32_t width = PenWidthPixels(pen), middle = width / 2;
  Point start{rect.left, rect.top}, end{rect.right, rect.bottom};
  switch (side) {
    case platform::Side::Left: start.x = end.x = rect.left + middle; break;
    case platform::Side::Top: start.y = end.y = rect.top + middle; break;
    case platform::Side::Right: start.x = end.x = rect.right - width + middle; break;
    case platform::Side::Bottom: start.y = end.y = rect.bottom - width + middle; break;
  }
  context_.SetPen(PenOf(pen));
  context_.DrawLine(start.x, start.y, end.x, end.y);
  UsePen();
}

void CDCDevice::DrawBorderSides(const Rect& rect, const CPenData& pen, ZRBorderStyles sides) {
  if (sides & zrbsDrawLeft) DrawSide(rect, platform::Side::Left, pen);
  if (sides & zrbsDrawTop) DrawSide(rect, platform::Side::Top, pen);
  if (sides & zrbsDrawRight) DrawSide(rect, platform::Side::Right, pen);
  if (sides & zrbsDrawBottom) DrawSide(rect, platform::Side::Bottom, pen);
}

void CDCDevice::DrawBorderHLine(std::int32_t y, std::int32_t x1, std::int32_t x2,
                                const CPenData& pen) {
  DrawSide({x1, y, x2, y + PenWidthPixels(pen)}, platform::Side::Top, pen);
}

void CDCDevice::DrawBorderVLine(std::int32_t x, std::int32_t y1, std::int32_t y2,
                                const CPenData& pen) {
  DrawSide({x, y1, x + PenWidthPixels(pen), y2}, platform::Side::Left, pen);
}

void CDCDevice::DrawRectSides(const Rect& rect, ZRBorderStyles sides, const CPenData& pen) {
  DrawBorderSides(rect, pen, sides);
}

void CDCDevice::DrawPenHLine(std::int32_t y, std::int32_t x1, std::int32_t x2,
                             const CPenData& pen) {
  DrawBorderHLine(y, x1, x2, pen);
}

void CDCDevice::DrawPenVLine(std::int32_t x, std::int32_t y1, std::int32_t y2,
                             const CPenData& pen) {
  DrawBorderVLine(x, y1, y2, pen);
}

// --- texts and pictures --------------------------------------------------------------------

void CDCDevice::DrawLayoutLine(const CTextLine& line) {
  const Font* font = CurrentFont();
  const platform::GlyphLine glyphs(font, line.Text, line.Width, line.WidthRatio);
  context_.DrawGlyphs(glyphs, line.X, line.Y, line.Angle, TextColor());

  const auto& [underline, strikethrough] =
      std::pair(font->Description().underline, font->Description().strikethrough);
  if (!underline && !strikethrough) return;
  const platform::Transform present = context_.GetTransform();
  context_.SetTransform(platform::Transform::Rotation(line.Angle)
                            .Then(platform::Transform::Translation(line.X, line.Y))
                            .Then(present));
  const auto width = static_cast<std::int32_t>(std::lround(line.Width));
  const std::int32_t bottom = font->Height(), middle = font->Height() / 2;
  if (underline) FillRect({0, bottom - 1, width, bottom}, TextColor());
  if (strikethrough) FillRect({0, middle, width, middle + 1}, TextColor());
  context_.SetTransform(present);
}

void CDCDevice::PaintPicture(const platform::Picture& picture, const Rect& place,
                             const CPictureFormat& format) {
  const auto blend =
      format.TransparentMode == zrptmOverlying ? platform::Blend::Multiply : platform::Blend::Over;
  context_.DrawBitmap(picture.Pixels(ChangeFor(format)), place, blend);
}

// --- view, clip and scale ------------------------------------------------------------------

void CDCDevice::SetClip(const Rect* clip) {
  context_.SetClip(clip ? page_.Of(*clip).IntersectedWith(pageClip_) : pageClip_);
}

void CDCDevice::MoveViewOrigin(std::int32_t dx, std::int32_t dy) {
  CPaintDevice::MoveViewOrigin(dx, dy);
  UpdateTransform();
}

void CDCDevice::SetViewOrigin(std::int32_t x, std::int32_t y) {
  CPaintDevice::SetViewOrigin(x, y);
  UpdateTransform();
}

void CDCDevice::BeginScaled(std::int32_t factor) {
  ScaleFactor = factor;
  UpdateTransform();
}

void CDCDevice::EndScaled() {
  ScaleFactor = 0;
  UpdateTransform();
}

}  // namespace ZRReuse
