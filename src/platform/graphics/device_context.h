// Draws on a bitmap of any resolution.
//
// Coordinates are layout pixels; the transform leads from them to the bitmap's pixels. Edges
// fall on whole pixels of the bitmap and lines have the same thickness everywhere, at least one
// pixel: neighbouring cells leave no seam, and no line vanishes in a small view.
//
// The bitmap must live as long as the context.
#pragma once

#include <cairo.h>

#include <cstdint>
#include <memory>
#include <optional>

#include "platform/fonts/glyph_line.h"
#include "platform/graphics/bitmap.h"
#include "platform/graphics/canvas.h"

namespace platform {

struct RealPoint {
  double x, y;
};

// x' = xx·x + xy·y + x0, y' = yx·x + yy·y + y0
struct Transform {
  double xx = 1, yx = 0, xy = 0, yy = 1, x0 = 0, y0 = 0;

  static Transform Scale(double x, double y) { return {x, 0, 0, y, 0, 0}; }
  static Transform Rotation(double degrees);  // The turn is counter-clockwise on the screen.
  static Transform Translation(double x, double y) { return {1, 0, 0, 1, x, y}; }
  Transform Then(const Transform& next) const;

  RealPoint Of(double x, double y) const;
  Rect Of(const Rect& rect) const;  // The edges fall on whole pixels.
  bool IsStraight() const;          // Answers whether upright rectangles stay upright.
};

struct GlyphMask;

class DeviceContext final : public Canvas {
 public:
  explicit DeviceContext(Bitmap& target);

  void SetTransform(const Transform& transform) { transform_ = transform; }
  const Transform& GetTransform() const { return transform_; }

  // The clip is in pixels of the bitmap. Without one, clipping ends.
  void SetClip(const std::optional<Rect>& clip);
  const Rect& Clip() const { return clip_; }

  void FillRect(const Rect& rect, Color color) override;
  void FillSide(const Rect& rect, Side side, double thickness, Color color) override;
  // Turns each colour into its opposite. The transform must be straight.
  void InvertRect(const Rect& rect);
  void SetPen(const Pen& pen) override { pen_ = pen; }
  void BeginFigure() override;
  void MoveTo(double x, double y) override;
  void LineTo(double x, double y) override;
  void CurveTo(double x1, double y1, double x2, double y2, double x3, double y3) override;
  void Arc(double centerX, double centerY, double radiusX, double radiusY, double start,
           double sweep) override;
  void ClosePath() override;
  void FillPath(Color color) override;
  void StrokePath() override;
  void EndPath() override;
  void DrawLine(double x1, double y1, double x2, double y2) override;

  // Draws the glyphs of a line whose top left is (x, y), turned about it by degrees.
  void DrawGlyphs(const GlyphLine& line, double x, double y, double angle, Color color);

  // Scales the bitmap smoothly into the rectangle.
  void DrawBitmap(const Bitmap& bitmap, const Rect& rect, Blend blend);

 private:
  struct Destroy {
    void operator()(cairo_t* context) const { cairo_destroy(context); }
  };

  RealPoint Placed(double x, double y) const;
  double PixelScale() const;
  std::int32_t LinePixels(double width) const;

  void ApplyClip();
  void FillPixels(const Rect& device, Color color);
  void FillCorners(const Rect& rect, Color color);
  void BlendMask(const GlyphMask& mask, std::int32_t x, std::int32_t y, std::uint32_t pixel);

  Bitmap& target_;
  std::unique_ptr<cairo_t, Destroy> cairo_;
  Transform transform_;
  Rect clip_;
  bool clipChanged_ = false;
  Pen pen_;
};

}  // namespace platform
