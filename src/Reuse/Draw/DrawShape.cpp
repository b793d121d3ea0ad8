/*
 * Draws lines, shapes, chart markers and curves with the pen and fill colour of a device.
 * DrawShape and DrawFilledPointMarker select these first and hold them until they return, while
 * DrawPointMarker and DrawPolygon use what is already selected. The marker helpers ask the device
 * for its current pen's width, which scales the signs inside a marker and tells whether to draw
 * them. Polygons and smooth curves go through a path, which is open before the first point and
 * painted after the last.
 */
#include "Reuse/Draw/DrawShape.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <optional>
#include <vector>

#include "Reuse/Draw/RectPlacement.h"
#include "Reuse/Draw/Selections.h"
#include "Reuse/Numbers/TruncateToInteger.h"

namespace ZRReuse {
namespace {

void DrawLine(CDrawDevice& device, Point from, Point to) {
  device.MoveTo(from.x, from.y);
  device.LineTo(to.x, to.y);
}

void DrawLineShape(CDrawDevice& device, ZRLineType type, const Rect& rect) {
  const auto& [left, top, right, bottom] = rect;
  const std::int32_t middle = (top + bottom) / 2, center = (left + right) / 2;
  switch (type) {
    case zrltTopLeftToBottomRight: return DrawLine(device, {left, top}, {right, bottom});
    case zrltBottomLeftToTopRight: return DrawLine(device, {left, bottom}, {right, top});
    case zrltTopLeftToTopRight: return DrawLine(device, {left, top}, {right, top});
    case zrltMiddleLeftToMiddleRight: return DrawLine(device, {left, middle}, {right, middle});
    case zrltBottomLeftToBottomRight: return DrawLine(device, {left, bottom}, {right, bottom});
    case zrltTopLeftToBottomLeft: return DrawLine(device, {left, top}, {left, bottom});
    case zrltTopCenterToBottomCenter: return DrawLine(device, {center, top}, {center, bottom});
    case zrltTopRightToBottomRight: return DrawLine(device, {right, top}, {right, bottom});
  }
}

void DrawDiagonals(CDrawDevice& device, const Rect& rect) {
  DrawLine(device, {rect.left, rect.top}, {rect.right, rect.bottom});
  DrawLine(device, {rect.right, rect.top}, {rect.left, rect.bottom});
}

// Answers the spikes and the notches between them in turn, from the top spike on.
std::vector<Point> StarPoints(const Rect& rect, int spikes) {
  // The star takes its size from the width alone, so a taller box leaves room below it.
  const double outer = rect.Width() / 2.0, x = rect.left + outer, y = rect.top + outer;
  std::vector<Point> points;
  for (int i = 0; i < 2 * spikes; ++i) {
    // Spikes and notches make twice as many points as spikes, so half a turn is divided by their
    // number. With 4 spikes a step is 45 degrees: in a box from 0 to 20 the top spike is at (10,
    // 0), and the next notch, half as far out, at (6, 6).
    const double angle = std::numbers::pi / 2 + std::numbers::pi / spikes * i;
    const double radius = i % 2 ? outer / 2 : outer;
    points.push_back({static_cast<std::int32_t>(x + std::cos(angle) * radius + 0.5),
                      static_cast<std::int32_t>(y - std::sin(angle) * radius + 0.5)});
  }
  return points;
}

void DrawSquareMarker(CDrawDevice& device, const Rect& rect, ZRPointMarkerStyle style) {
  device.Rectangle(rect);
  const double pen = device.CurrentPen().Width;
  const std::int32_t width = rect.Width();
  // The sign inside keeps four pens away from the edge, and less in a square narrower than 12
  // pixels. With a pen of 1, a width of 12 gives 4 and a width of 8 gives 2.
  const auto inset = static_cast<std::int32_t>(std::min(4 * pen, (width - 4) * pen * 0.5));
  // The square is drawn before this test, so its fill shows even without a pen.
  if (pen <= 0 || style == zrpmsSquare) return;
  if (style == zrpmsSquareCross) return DrawDiagonals(device, rect.ShrunkBy(inset));
  // The check mark is one stroke of two lines. In a box from 0 to 12 with a pen of 1 it runs from
  // (4, 6) over (6, 8) to (8, 4).
  device.MoveTo(rect.left + inset, rect.top + width / 2);
  device.LineTo(rect.left + width / 2, rect.bottom - inset);
  device.LineTo(rect.right - inset, rect.top + inset);
}

void DrawCircleMarker(CDrawDevice& device, const Rect& rect, ZRPointMarkerStyle style) {
  device.Ellipse(rect);
  const double pen = device.CurrentPen().Width;
  if (pen <= 0 || style == zrpmsCircle) return;
  if (style == zrpmsCircleCross) {
    // The circle's line curves inwards at the corners, so small markers use a third of the width:
    // 3 pixels of 9 with a pen of 1.
    const double inset = std::min(4 * pen, rect.Width() * pen / 3);
    return DrawDiagonals(device, rect.ShrunkBy(static_cast<std::int32_t>(inset)));
  }
  const std::int32_t x = (rect.left + rect.right) / 2, y = (rect.top + rect.bottom) / 2;
  // The point reaches one pen's width from the middle to each side, so it grows with the outline.
  device.FrameEllipse({static_cast<std::int32_t>(x - pen), static_cast<std::int32_t>(y - pen),
                       static_cast<std::int32_t>(x + pen), static_cast<std::int32_t>(y + pen)});
}

void DrawCrossMarker(CDrawDevice& device, const Rect& rect, ZRPointMarkerStyle style) {
  // A cross has no area to fill, so nothing is left of it without a pen.
  if (device.CurrentPen().Width <= 0) return;
  DrawDiagonals(device, rect);
  if (style == zrpmsCross) return;
  DrawLineShape(device, zrltTopCenterToBottomCenter, rect);
  DrawLineShape(device, zrltMiddleLeftToMiddleRight, rect);
}

}  // namespace

void DrawShape(CDrawDevice& device, const CShape& shape, const Rect& rect, const CPenData& pen) {
  const PenSelection selection(device, pen);
  std::optional<FillColorSelection> fill;
  const bool filled = shape.FillStyle == zrbkNormal, outlined = pen.Width > 0;
  if (filled) fill.emplace(device, shape.FillColor);
  // A line leaves before the fill is looked at: without a pen it draws nothing, even if the shape
  // has a fill style.
  if (shape.Type == zrsbtLine) {
    if (outlined) DrawLineShape(device, shape.LineType, rect);
    return;
  }
  if (!filled && !outlined) return;

  const std::int32_t dx = shape.CornerWidth, dy = shape.CornerHeight;
  const bool keepsSides =
      shape.Type == zrsbtEllipse || shape.Type == zrsbtRectangle || shape.Type == zrsbtRoundRect;
  // Circles and squares, also round ones, get a square within the box. The other shapes take all
  // of it, so their sides may differ.
  const Rect place = keepsSides ? rect : CenterSquareInRect(rect);
  switch (shape.Type) {
    case zrsbtCircle:
    case zrsbtEllipse: return filled ? device.Ellipse(place) : device.FrameEllipse(place);
    case zrsbtRoundRect:
    case zrsbtRoundSquare:
      return filled ? device.RoundRect(place, dx, dy) : device.FrameRoundRect(place, dx, dy);
    default: return filled ? device.Rectangle(place) : device.FrameRectangle(place);
  }
}

void DrawPointMarker(CDrawDevice& device, const Rect& rect, ZRPointMarkerStyle style) {
  const auto& [left, top, right, bottom] = rect;
  const std::int32_t x = (left + right) / 2, y = (top + bottom) / 2;
  switch (style) {
    case zrpmsNone: return;
    case zrpmsSquare:
    case zrpmsSquareCheck:
    case zrpmsSquareCross: return DrawSquareMarker(device, rect, style);
    case zrpmsCircle:
    case zrpmsCirclePoint:
    case zrpmsCircleCross: return DrawCircleMarker(device, rect, style);
    case zrpmsDimond:
      return DrawPolygon(device, std::vector<Point>{{x, top}, {left, y}, {x, bottom}, {right, y}});
    case zrpmsTriangle:
      return DrawPolygon(device, std::vector<Point>{{x, top}, {left, bottom}, {right, bottom}});
    case zrpmsCross:
    case zrpmsCross4: return DrawCrossMarker(device, rect, style);
    case zrpmsStar4: return DrawPolygon(device, StarPoints(rect, 4));
    case zrpmsStar5: return DrawPolygon(device, StarPoints(rect, 5));
    case zrpmsStar6: return DrawPolygon(device, StarPoints(rect, 6));
    case zrpmsStar10: return DrawPolygon(device, StarPoints(rect, 10));
  }
}

void DrawFilledPointMarker(CDrawDevice& device, const Rect& rect, ZRPointMarkerStyle style,
                           const CPenData& pen, OLE_COLOR fillColor) {
  const FillColorSelection fill(device, fillColor);
  // The pen must be selected before the call, as the marker helpers read its width back from the
  // device.
  const PenSelection selection(device, pen);
  DrawPointMarker(device, rect, style);
}

// Pixels count downwards, so the sine is subtracted and angles run counterclockwise. Around (50,
// 50) with radii of 20 and 10, a quarter turn gives (50, 40).
Point PointOnEllipse(double centerX, double centerY, double radiusX, double radiusY, double angle) {
  const double radians = platform::Radians(angle);
  return {WholePixels(std::round(centerX + radiusX * std::cos(radians))),
          WholePixels(std::round(centerY - radiusY * std::sin(radians)))};
}

void DrawPolygon(CDrawDevice& device, std::span<const Point> points) {
  if (points.empty()) return;
  const OpenPath path(device);
  device.MoveTo(points[0].x, points[0].y);
  for (const Point& point : points.subspan(1)) device.LineTo(point.x, point.y);
  // Closing the path draws the last side, so callers don't repeat the first point.
  device.ClosePath();
  if (device.CurrentPen().Width > 0) {
    device.StrokeAndFillPath();
  } else {
    device.FillPath();
  }
}

// Both control points lie on a line through p1 that is parallel to the one from p0 to p2, which
// keeps the curve free of a corner there. Each distance gets its share of the length: for (0,
// 100), (30, 100) and (30, 110) the shares are -0.3 and 0.1, and the points (21, 97) and (33,
// 101).
CurveBend CalcCurveControlPoints(Point p0, Point p1, Point p2) {
  const auto distance = [](Point a, Point b) {
    return std::hypot(double(b.x) - a.x, double(b.y) - a.y);
  };
  const double before = distance(p0, p1), after = distance(p1, p2), length = before + after;
  const auto moved = [&](double share) {
    return Point{TruncateToInteger(p1.x + (double(p2.x) - p0.x) * share + 0.5),
                 TruncateToInteger(p1.y + (double(p2.y) - p0.y) * share + 0.5)};
  };
  // Three equal points have no length to divide by.
  if (length == 0) return {p1, p1};
  return {moved(-0.4 * before / length), moved(0.4 * after / length)};
}

void DrawSmoothPolyline(CDrawDevice& device, std::span<const Point> points, const CPenData& pen) {
  if (points.size() < 2) return;
  const PenSelection selection(device, pen);
  const OpenPath path(device);
  device.MoveTo(points[0].x, points[0].y);
  // The ends have no neighbour on one side, so the end point itself stands in for it. The first
  // control point then lies 0.4 of the way to the second point.
  Point bend = CalcCurveControlPoints(points[0], points[0], points[1]).after;
  for (std::size_t i = 1; i < points.size(); ++i) {
    const Point& next = points[std::min(i + 1, points.size() - 1)];
    const CurveBend control = CalcCurveControlPoints(points[i - 1], points[i], next);
    device.CurveTo(bend, control.before, points[i]);
    // The control point behind this point begins the next piece of the curve.
    bend = control.after;
  }
  device.StrokePath();
}

}  // namespace ZRReuse
