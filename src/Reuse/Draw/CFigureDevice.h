// The half of a painting device that turns figures, lines and borders into paths on a canvas. It
// owns the fill colours and the current point, and keeps the canvas's pen equal to the current one.
// CPaintDevice adds texts, pictures, clipping and the view.
#pragma once

#include <vector>

#include "Reuse/Draw/CDrawDevice.h"
#include "Reuse/Draw/ColorNames.h"
#include "platform/graphics/canvas.h"

namespace ZRReuse {

class CFigureDevice : public CDrawDevice {
 public:
  void Rectangle(const Rect& rect) override { DrawFigure(rect, {}, true); }
  void FrameRectangle(const Rect& rect) override { DrawFigure(rect, {}, false); }
  void RoundRect(const Rect& rect, std::int32_t cornerWidth, std::int32_t cornerHeight) override;
  void FrameRoundRect(const Rect& rect, std::int32_t cornerWidth,
                      std::int32_t cornerHeight) override;
  void Ellipse(const Rect& rect) override;
  void FrameEllipse(const Rect& rect) override;
  void Pie(Point center, std::int32_t radius, double startAngle, double endAngle,
           PieMode mode) override;
  void AngleArc(Point center, std::int32_t radius, double startAngle, double endAngle) override;
  void EllipseArc(const Rect& rect, double startAngle, double endAngle, bool asPie, bool filled,
                  bool clockwise) override;
  void CurveTo(Point control1, Point control2, Point end) override;
  void MoveTo(std::int32_t x, std::int32_t y) override;
  void LineTo(std::int32_t x, std::int32_t y) override;

  void FillRect(const Rect& rect, OLE_COLOR color) override {
    canvas_.FillRect(rect, ResolveSystemColor(color));
  }
  void DrawPixel(double x, double y, OLE_COLOR color) override;
  void DrawBorderSides(const Rect& rect, const CPenData& pen, ZRBorderStyles sides) override;
  void DrawBorderHLine(std::int32_t y, std::int32_t x1, std::int32_t x2,
                       const CPenData& pen) override;
  void DrawBorderVLine(std::int32_t x, std::int32_t y1, std::int32_t y2,
                       const CPenData& pen) override;
  // These draw the same lines as the three above, since a painting device can draw any width.
  void DrawRectSides(const Rect& rect, ZRBorderStyles sides, const CPenData& pen) override;
  void DrawPenHLine(std::int32_t y, std::int32_t x1, std::int32_t x2, const CPenData& pen) override;
  void DrawPenVLine(std::int32_t x, std::int32_t y1, std::int32_t y2, const CPenData& pen) override;

  void BeginPath() override { canvas_.EndPath(); }
  void ClosePath() override { canvas_.ClosePath(); }
  void StrokePath() override { PaintPath(false, true); }
  void FillPath() override { PaintPath(true, false); }
  void StrokeAndFillPath() override { PaintPath(true, true); }

  void SelectFillColor(OLE_COLOR color) override {
    fillColors_.push_back(ResolveSystemColor(color));
  }
  void RestoreFillColor() override { fillColors_.pop_back(); }
  void FillScaledRect(const Rect& rect, OLE_COLOR color) override { FillRect(rect, color); }

 protected:
  explicit CFigureDevice(platform::Canvas& canvas) : canvas_(canvas) {}

  OLE_COLOR FillColor() const { return fillColors_.back(); }
  void UsePen();  // Gives the canvas the current pen.
  void SelectPen(const CPenData&) override { UsePen(); }
  void DeselectPen() override { UsePen(); }

 private:
  void DrawFigure(const Rect& rect, Size corner, bool filled);
  void AddFigure(const Rect& rect, Size corner);
  void AddArc(double x, double y, double radiusX, double radiusY, double start, double sweep);
  void PaintPath(bool filled, bool stroked);
  void DrawSide(const Rect& rect, platform::Side side, const CPenData& pen);

  platform::Canvas& canvas_;
  Point current_;  // The next line starts here.
  std::vector<OLE_COLOR> fillColors_{kWhite};
};

}  // namespace ZRReuse
