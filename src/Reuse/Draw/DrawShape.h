// Shapes, markers and curves of controls and charts, on any device.
#pragma once

#include <span>

#include "Reuse/Draw/CDrawDevice.h"

namespace ZRReuse {

struct CShape {
  ZRShapeType Type = zrsbtCircle;
  ZRLineType LineType = zrltTopLeftToBottomRight;  // of a line
  std::int32_t CornerWidth = 0, CornerHeight = 0;  // of round rectangles and squares
  ZRBackStyle FillStyle = zrbkTransparent;
  OLE_COLOR FillColor = kWhite;
};

void DrawShape(CDrawDevice& device, const CShape& shape, const Rect& rect, const CPenData& pen);

// With the current pen and fill colour.
void DrawPointMarker(CDrawDevice& device, const Rect& rect, ZRPointMarkerStyle style);
void DrawFilledPointMarker(CDrawDevice& device, const Rect& rect, ZRPointMarkerStyle style,
                           const CPenData& pen, OLE_COLOR fillColor);

// The pixel that is nearest to the point at an angle, as the devices' arcs count angles.
Point PointOnEllipse(double centerX, double centerY, double radiusX, double radiusY, double angle);

// A closed figure, painted with the current pen and fill colour.
void DrawPolygon(CDrawDevice& device, std::span<const Point> points);

// Where a smooth curve through p0, p1 and p2 bends before and behind p1.
struct CurveBend {
  Point before, after;
};
CurveBend CalcCurveControlPoints(Point p0, Point p1, Point p2);

// A smooth curve through all points.
void DrawSmoothPolyline(CDrawDevice& device, std::span<const Point> points, const CPenData& pen);

}  // namespace ZRReuse
