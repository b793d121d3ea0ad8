// What figures and lines are drawn on: a bitmap, or a page of a document.
//
// Coordinates are layout pixels, colours 0x00BBGGRR.
#pragma once

#include <cmath>
#include <cstdint>
#include <span>

#include "platform/graphics/geometry.h"

namespace platform {

using Color = std::uint32_t;

struct Pen {
  double width = 1;
  Color color = 0;
  // These are the lengths of line and gap in turn, in pen widths.
  std::span<const double> dashes = {};

  // Lines of odd width run through the middle of layout pixels, others between them.
  double Shift() const {
    const double pixels = std::max(std::floor(width + 0.5), 1.0);
    return width > 0 && std::fmod(pixels, 2) != 0 ? 0.5 : 0;
  }
};

enum class Side { Left, Top, Right, Bottom };

enum class Blend { Over, Multiply };

class Canvas {
 public:
  virtual void FillRect(const Rect& rect, Color color) = 0;
  // Fills a strip along one side, inside the rectangle.
  virtual void FillSide(const Rect& rect, Side side, double thickness, Color color) = 0;

  // The points of a path are placed for the pen that was set before, so that its line covers whole
  // pixels.
  virtual void SetPen(const Pen& pen) = 0;
  virtual void BeginFigure() = 0;  // The next arc starts apart from what the path holds.
  virtual void MoveTo(double x, double y) = 0;
  virtual void LineTo(double x, double y) = 0;
  virtual void CurveTo(double x1, double y1, double x2, double y2, double x3, double y3) = 0;
  // Adds an arc around the centre by up to 360 degrees, counter-clockwise when sweep is above 0; a
  // line leads to the arc's start when there is a current point.
  virtual void Arc(double centerX, double centerY, double radiusX, double radiusY, double start,
                   double sweep) = 0;
  virtual void ClosePath() = 0;
  virtual void FillPath(Color color) = 0;  // The path stays until EndPath.
  virtual void StrokePath() = 0;
  virtual void EndPath() = 0;

  // Draws one line with the pen; its end is not drawn, so that lines laid end to end don't overlap.
  virtual void DrawLine(double x1, double y1, double x2, double y2) = 0;

 protected:
  ~Canvas() = default;
};

}  // namespace platform
