// Draws on a device context: a bitmap of any resolution, for views and for exported pictures.
// The context's transform and clip are those of the page; the device leaves them unchanged.
#pragma once

#include "Reuse/Draw/CPaintDevice.h"
#include "platform/graphics/device_context.h"

namespace ZRReuse {

class CDCDevice : public CPaintDevice {
 public:
  explicit CDCDevice(platform::DeviceContext& context);
  ~CDCDevice() override;

  DeviceKind GetDeviceKind() const override { return DeviceKind::Painter; }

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

  void FillRect(const Rect& rect, OLE_COLOR color) override { context_.FillRect(rect, color); }
  void DrawPixel(double x, double y, OLE_COLOR color) override;
  void DrawBorderSides(const Rect& rect, const CPenData& pen, ZRBorderStyles sides) override;
  void DrawBorderHLine(std::int32_t y, std::int32_t x1, std::int32_t x2,
                       const CPenData& pen) override;
  void DrawBorderVLine(std::int32_t x, std::int32_t y1, std::int32_t y2,
                       const CPenData& pen) override;
  // The same lines: this device draws every width.
  void DrawRectSides(const Rect& rect, ZRBorderStyles sides, const CPenData& pen) override;
  void DrawPenHLine(std::int32_t y, std::int32_t x1, std::int32_t x2, const CPenData& pen) override;
  void DrawPenVLine(std::int32_t x, std::int32_t y1, std::int32_t y2, const CPenData& pen) override;

  void DrawLayoutLine(const CTextLine& line) override;

  void MoveViewOrigin(std::int32_t dx, std::int32_t dy) override;
  void SetViewOrigin(std::int32_t x, std::int32_t y) override;
  void BeginScaled(std::int32_t factor) override;
  void EndScaled() override;
  void FillScaledRect(const Rect& rect, OLE_COLOR color) override { FillRect(rect, color); }

  void BeginPath() override { context_.EndPath(); }
  void ClosePath() override { context_.ClosePath(); }
  void StrokePath() override { PaintPath(false, true); }
  void FillPath() override { PaintPath(true, false); }
  void StrokeAndFillPath() override { PaintPath(true, true); }

 protected:
  void SelectPen(const CPenData&) override { UsePen(); }
  void DeselectPen() override { UsePen(); }
  void SetClip(const Rect* clip) override;
  void PaintPicture(const platform::Picture& picture, const Rect& place,
                    const CPictureFormat& format) override;

 private:
  void DrawFigure(const Rect& rect, Size corner, bool filled);
  void AddFigure(const Rect& rect, Size corner);
  void PaintPath(bool filled, bool stroked);
  void DrawSide(const Rect& rect, platform::Side side, const CPenData& pen);
  void UsePen();
  void UpdateTransform();

  platform::DeviceContext& context_;
  const platform::Transform page_;
  const Rect pageClip_;
  Point current_;  // where the next line starts
};

}  // namespace ZRReuse
