/*
 * Builds each figure as a path on the canvas and paints it at once, or, while PathOpen is set,
 * leaves it there for the caller to paint. Closed figures go through DrawFigure and AddFigure,
 * arcs and pies through AddArc, and PaintPath ends the path after painting. Border lines take
 * another way: DrawSide draws them directly, without a path. The current point is kept here and
 * not read from the canvas, because single lines and curves need it when no path is open.
 */
#include "Reuse/Draw/CFigureDevice.h"

#include <algorithm>
#include <cmath>

#include "Reuse/Draw/DrawShape.h"

namespace ZRReuse {
namespace {

platform::Pen PenOf(const CPenData& pen) {
  return {LimitedDistance(pen.Width), ResolveSystemColor(pen.Color), DashPattern(pen.Style)};
}

// Answers the turn from start to end in the wanted direction. Angles that are whole turns apart
// give a full one.
double Sweep(double start, double end, bool clockwise) {
  // Equal angles must leave here, as the step below would turn their 0 into a full turn.
  if (end == start) return 0;
  double sweep = std::fmod(clockwise ? start - end : end - start, 360);
  // From 350 to 10 the remainder is -340 and becomes 20. Clockwise it is 340, answered as -340.
  if (sweep <= 0) sweep += 360;
  return clockwise ? -sweep : sweep;
}

}  // namespace

void CFigureDevice::UsePen() { canvas_.SetPen(PenOf(CurrentPen())); }

// An outline runs along the last pixels inside the rectangle.
void CFigureDevice::AddFigure(const Rect& rect, Size corner) {
  // With a pen, a rectangle from 0 to 100 gets its corners at 0 and 99. Without one it reaches
  // 100, so that the filling covers all its pixels.
  const double edge = CurrentPen().Width > 0 ? 1 : 0;
  const double left = rect.left, top = rect.top;
  const double right = rect.right - edge, bottom = rect.bottom - edge;
  // Corners are held to half the figure. An ellipse asks for corners as large as its rectangle, so
  // its four quarter arcs meet and no straight side is left.
  const double dx = std::min(corner.width / 2.0, (right - left) / 2);
  const double dy = std::min(corner.height / 2.0, (bottom - top) / 2);
  // If either measure of the corner is 0 or less, the figure is a plain rectangle.
  if (!(dx > 0) || !(dy > 0)) {
    canvas_.MoveTo(left, top);
    canvas_.LineTo(right, top);
    canvas_.LineTo(right, bottom);
    canvas_.LineTo(left, bottom);
  } else {
    // The arcs run counter-clockwise from the right edge. BeginFigure keeps the first one from
    // being joined to an earlier point, and closing the path adds the right side.
    canvas_.BeginFigure();
    canvas_.Arc(right - dx, top + dy, dx, dy, 0, 90);
    canvas_.Arc(left + dx, top + dy, dx, dy, 90, 90);
    canvas_.Arc(left + dx, bottom - dy, dx, dy, 180, 90);
    canvas_.Arc(right - dx, bottom - dy, dx, dy, 270, 90);
  }
  canvas_.ClosePath();
}

void CFigureDevice::AddArc(double x, double y, double radiusX, double radiusY, double start,
                           double sweep) {
  // An arc without a usable angle is left out and the current point stays. An infinite sweep
  // passes and is cut to one full turn below.
  if (!std::isfinite(start) || std::isnan(sweep)) return;
  start = std::fmod(start, 360);
  sweep = std::clamp(sweep, -360.0, 360.0);
  canvas_.Arc(x, y, radiusX, radiusY, start, sweep);
  current_ = PointOnEllipse(x, y, radiusX, radiusY, start + sweep);
}

void CFigureDevice::DrawFigure(const Rect& rect, Size corner, bool filled) {
  if (PathOpen) return AddFigure(rect, corner);
  const bool stroked = CurrentPen().Width > 0;
  // A plain rectangle without an outline needs no path.
  if (filled && !stroked && corner == Size{}) return FillRect(rect, FillColor());
  AddFigure(rect, corner);
  PaintPath(filled, stroked);
}

void CFigureDevice::PaintPath(bool filled, bool stroked) {
  // The filling comes first so that the outline lies on top of it. EndPath must follow even when
  // nothing was painted, or the next figure would be painted together with this one.
  if (filled) canvas_.FillPath(FillColor());
  if (stroked) canvas_.StrokePath();
  canvas_.EndPath();
}

void CFigureDevice::RoundRect(const Rect& rect, std::int32_t cornerWidth,
                              std::int32_t cornerHeight) {
  DrawFigure(rect, {cornerWidth, cornerHeight}, true);
}

void CFigureDevice::FrameRoundRect(const Rect& rect, std::int32_t cornerWidth,
                                   std::int32_t cornerHeight) {
  DrawFigure(rect, {cornerWidth, cornerHeight}, false);
}

void CFigureDevice::Ellipse(const Rect& rect) {
  DrawFigure(rect, {rect.Width(), rect.Height()}, true);
}

void CFigureDevice::FrameEllipse(const Rect& rect) {
  DrawFigure(rect, {rect.Width(), rect.Height()}, false);
}

void CFigureDevice::Pie(Point center, std::int32_t radius, double startAngle, double endAngle,
                        PieMode mode) {
  canvas_.MoveTo(center.x, center.y);
  // The sign of the difference gives the direction: 90 to 0 runs clockwise by 90, and 350 to 10
  // clockwise by 340, where EllipseArc would choose by its own flag.
  AddArc(center.x, center.y, radius, radius, startAngle, endAngle - startAngle);
  canvas_.ClosePath();
  current_ = center;
  if (!PathOpen) PaintPath(mode != PieMode::Stroke, mode != PieMode::Fill);
}

void CFigureDevice::AngleArc(Point center, std::int32_t radius, double startAngle,
                             double endAngle) {
  AddArc(center.x, center.y, radius, radius, startAngle, endAngle - startAngle);
  if (!PathOpen) PaintPath(false, true);
}

void CFigureDevice::EllipseArc(const Rect& rect, double startAngle, double endAngle, bool asPie,
                               bool filled, bool clockwise) {
  const double sweep = Sweep(startAngle, endAngle, clockwise);
  // An almost full turn becomes a closed ellipse, without the two lines to the centre that a pie
  // has. It is filled even when asPie is false, while a shorter arc is filled only as a pie.
  if (std::abs(sweep) > 359.99) return filled ? Ellipse(rect) : FrameEllipse(rect);
  // The arc runs through the middle of the outermost pixels: a rectangle from 0 to 101 has its
  // centre at 50 and a radius of 50, and so reaches from 0 to 100.
  const double x = (rect.left + rect.right - 1) / 2.0, y = (rect.top + rect.bottom - 1) / 2.0;
  asPie ? canvas_.MoveTo(x, y) : canvas_.BeginFigure();
  AddArc(x, y, (rect.Width() - 1) / 2.0, (rect.Height() - 1) / 2.0, startAngle, sweep);
  if (asPie) {
    canvas_.ClosePath();
    // AddArc has left the current point at the arc's end, so this must come after it. Radii of 0
    // give the centre itself, converted to a Point as the ends of arcs are.
    current_ = PointOnEllipse(x, y, 0, 0, 0);
  }
  if (!PathOpen) PaintPath(asPie && filled, true);
}

// --- lines ---------------------------------------------------------------------------------

void CFigureDevice::MoveTo(std::int32_t x, std::int32_t y) {
  // Outside a path the canvas isn't told, since LineTo hands it both ends of the line.
  current_ = {x, y};
  if (PathOpen) canvas_.MoveTo(x, y);
}

void CFigureDevice::LineTo(std::int32_t x, std::int32_t y) {
  if (PathOpen) {
    canvas_.LineTo(x, y);
  } else {
    canvas_.DrawLine(current_.x, current_.y, x, y);
  }
  current_ = {x, y};
}

void CFigureDevice::CurveTo(Point control1, Point control2, Point end) {
  // An earlier MoveTo was only remembered, so the canvas needs the starting point now.
  if (!PathOpen) canvas_.MoveTo(current_.x, current_.y);
  canvas_.CurveTo(control1.x, control1.y, control2.x, control2.y, end.x, end.y);
  if (!PathOpen) PaintPath(false, true);
  current_ = end;
}

void CFigureDevice::DrawPixel(double x, double y, OLE_COLOR color) {
  // The fraction is cut off: x = 12.7 fills the pixel from 12 to 13.
  const auto left = static_cast<std::int32_t>(x), top = static_cast<std::int32_t>(y);
  FillRect({left, top, left + 1, top + 1}, color);
}

// A dashed line runs through the middle of the strip that a solid one fills.
void CFigureDevice::DrawSide(const Rect& rect, platform::Side side, const CPenData& pen) {
  if (!(pen.Width > 0)) return;
  if (pen.Style == zrpsSolid)
    return canvas_.FillSide(rect, side, LimitedDistance(pen.Width), ResolveSystemColor(pen.Color));

  // For a pen of 3 at a right edge of 100, the strip is 97 to 100 and the line runs at 100 - 3 + 1
  // = 98. Start and end are opposite corners until the switch gives them one coordinate in common.
  const std::int32_t width = PenWidthPixels(pen), middle = width / 2;
  Point start{rect.left, rect.top}, end{rect.right, rect.bottom};
  switch (side) {
    case platform::Side::Left: start.x = end.x = rect.left + middle; break;
    case platform::Side::Top: start.y = end.y = rect.top + middle; break;
    case platform::Side::Right: start.x = end.x = rect.right - width + middle; break;
    case platform::Side::Bottom: start.y = end.y = rect.bottom - width + middle; break;
  }
  // The pen goes straight to the canvas and not onto the stack, so UsePen has to bring back the
  // current one, or later outlines would be drawn with the border's pen.
  canvas_.SetPen(PenOf(pen));
  canvas_.DrawLine(start.x, start.y, end.x, end.y);
  UsePen();
}

void CFigureDevice::DrawBorderSides(const Rect& rect, const CPenData& pen, ZRBorderStyles sides) {
  if (sides & zrbsDrawLeft) DrawSide(rect, platform::Side::Left, pen);
  if (sides & zrbsDrawTop) DrawSide(rect, platform::Side::Top, pen);
  if (sides & zrbsDrawRight) DrawSide(rect, platform::Side::Right, pen);
  if (sides & zrbsDrawBottom) DrawSide(rect, platform::Side::Bottom, pen);
}

void CFigureDevice::DrawBorderHLine(std::int32_t y, std::int32_t x1, std::int32_t x2,
                                    const CPenData& pen) {
  // The rectangle is just the strip of the line: y = 10 and a pen of 3 give 10 to 13, with a
  // dashed line at 11.
  DrawSide({x1, y, x2, y + PenWidthPixels(pen)}, platform::Side::Top, pen);
}

void CFigureDevice::DrawBorderVLine(std::int32_t x, std::int32_t y1, std::int32_t y2,
                                    const CPenData& pen) {
  DrawSide({x, y1, x + PenWidthPixels(pen), y2}, platform::Side::Left, pen);
}

void CFigureDevice::DrawRectSides(const Rect& rect, ZRBorderStyles sides, const CPenData& pen) {
  // DrawBorder draws its frames through this method, so on a painting device they show the pen's
  // dashes.
  DrawBorderSides(rect, pen, sides);
}

void CFigureDevice::DrawPenHLine(std::int32_t y, std::int32_t x1, std::int32_t x2,
                                 const CPenData& pen) {
  // Unlike the inherited method, this neither selects the pen nor moves the current point.
  DrawBorderHLine(y, x1, x2, pen);
}

void CFigureDevice::DrawPenVLine(std::int32_t x, std::int32_t y1, std::int32_t y2,
                                 const CPenData& pen) {
  DrawBorderVLine(x, y1, y2, pen);
}

}  // namespace ZRReuse
