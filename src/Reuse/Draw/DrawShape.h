// Shapes, markers and curves of controls and charts, on any device.
#pragma once

#include <span>

#include "Reuse/Draw/CDrawDevice.h"

namespace ZRReuse {

struct CShape {
  ZRShapeType Type = zrsbtCircle;
  ZRLineType LineType = zrltTopLeftToBottomRight;  // Only a line has it.
  std::int32_t CornerWidth = 0, CornerHeight = 0;  // Only the round shapes have corners.
  ZRBackStyle FillStyle = zrbkTransparent;
  OLE_COLOR FillColor = kWhite;
};

void DrawShape(CDrawDevice& device, const CShape& shape, const Rect& rect, const CPenData& pen);

// Draws the marker with the current pen and fill colour.
void DrawPointMarker(CDrawDevice& device, const Rect& rect, ZRPointMarkerStyle style);
void DrawFilledPointMarker(CDrawDevice& device, const Rect& rect, ZRPointMarkerStyle style,
                           const CPenData& pen, OLE_COLOR fillColor);

// Answers the pixel of the ellipse at an angle, which counts as in the arcs of a device.
Point PointOnEllipse(double centerX, double centerY, double radiusX, double radiusY, double angle);

// Paints a closed figure with the current pen and fill colour.
void DrawPolygon(CDrawDevice& device, std::span<const Point> points);

// These are the control points before and behind p1 of a smooth curve through p0, p1 and p2.
struct CurveBend {
  Point before, after;
};
CurveBend CalcCurveControlPoints(Point p0, Point p1, Point p2);

// Draws a smooth curve through all points.
void DrawSmoothPolyline(CDrawDevice& device, std::span<const Point> points, const CPenData& pen);

}  // namespace ZRReuse
