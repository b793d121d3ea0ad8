// Handlers of ControlCustomDraw paint with this object. Coordinates count from the control's top
// left, in pixels or in the report's unit. Outside that event it measures texts but paints nothing.
#pragma once

#include <array>

#include "Reuse/Draw/DrawShape.h"
#include "define/Element/CZRFont.h"
#include "define/Element/CZRTextFormat.h"
#include "define/Picture/CZRPicture.h"

namespace ZRDefine {

class CZRReport;

class CZRGraphics : public platform::Object {
 public:
  using Interface = IZRGraphics;
  using Rect = platform::Rect;
  using Point = platform::Point;
  static platform::ComPtr<CZRGraphics> Create(CZRReport& report);
  explicit CZRGraphics(CZRReport& report);

  // While a binding lives, handlers paint into that rectangle of that device. At its end it
  // restores the pens, fonts and colours that they have left selected.
  class Binding {
   public:
    Binding(CZRGraphics& graphics, ZRReuse::CDrawDevice& device, const Rect& rect);
    Binding(const Binding&) = delete;
    Binding& operator=(const Binding&) = delete;
    ~Binding();

   private:
    platform::ComPtr<CZRGraphics> graphics_;
    ZRReuse::CDrawDevice* outerDevice_;
    Rect outerRect_;
    std::array<int, 6> outerSelections_;
  };
  ZRReuse::CDrawDevice& Device() { return *device_; }
  const Rect& DrawRect() const { return rect_; }

  // With ByUnit lengths count in the report's unit. Those of pens and corners are always pixels.
  VARIANT_BOOL ByUnit = 0;
  double Left() const { return 0; }
  double Top() const { return 0; }
  double Width() const { return FromPixels(rect_.Width()); }
  double Height() const { return FromPixels(rect_.Height()); }
  // These tell in pixels where the control stands on the paper. They are 0 unless pages are being
  // made.
  double LeftInPaper() const { return PlaceInPaper().x; }
  double TopInPaper() const { return PlaceInPaper().y; }

  void MoveTo(double x, double y);
  void LineTo(double x, double y);
  void FillRect(double x, double y, double width, double height, OLE_COLOR color);
  void DrawPixel(double x, double y, OLE_COLOR color);
  void Rectangle(double x, double y, double width, double height, VARIANT_BOOL fills);
  void RoundRect(double x, double y, double width, double height, std::int32_t cornerWidth,
                 std::int32_t cornerHeight, VARIANT_BOOL fills);
  void Ellipse(double x, double y, double width, double height, VARIANT_BOOL fills);
  void Pie(double x, double y, double radius, double start, double end, VARIANT_BOOL fills);
  void Arc(double x, double y, double radius, double start, double end);
  void EllipseArc(double x, double y, double width, double height, double start, double end);
  void EllipsePie(double x, double y, double width, double height, double start, double end,
                  VARIANT_BOOL fills);
  void DrawPicture(const CZRPicture* picture, double x, double y, double width, double height,
                   ZRPictureAlignment alignment, ZRPictureSizeMode sizeMode,
                   ZRPictureTransparentMode transparentMode);
  void DrawPointMarker(ZRPointMarkerStyle style, double x, double y, double size);

  // Calculates the control points that a smooth curve has at (x, y), from the points before and
  // after it. The four properties below give the result.
  void CalcCurveControlPoints(double firstX, double firstY, double x, double y, double afterX,
                              double afterY);
  double CCPInnerX() const { return FromPixels(bend_.before.x - rect_.left); }
  double CCPInnerY() const { return FromPixels(bend_.before.y - rect_.top); }
  double CCPOuterX() const { return FromPixels(bend_.after.x - rect_.left); }
  double CCPOuterY() const { return FromPixels(bend_.after.y - rect_.top); }
  void CurveTo(double innerX, double innerY, double outerX, double outerY, double x, double y);

  void BeginPath();
  void ClosePath();
  void EndPath();
  void StrokePath() { PaintPath(&ZRReuse::CDrawDevice::StrokePath); }
  void FillPath() { PaintPath(&ZRReuse::CDrawDevice::FillPath); }
  void StrokeAndFillPath() { PaintPath(&ZRReuse::CDrawDevice::StrokeAndFillPath); }

  void DrawLabelText(std::u16string_view text, double x, double y);
  void DrawRotateText(std::u16string_view text, double x, double y, double angle);
  void DrawText(std::u16string_view text, double x, double y, double width, double height,
                ZRTextAlign align, VARIANT_BOOL wraps);
  void DrawFormatText(std::u16string_view text, double x, double y, double width, double height,
                      const CZRTextFormat* format);
  void DrawFormatTextShrinkToFit(std::u16string_view text, double x, double y, double width,
                                 double height, const CZRTextFormat* format);
  double CalcLabelTextWidth(std::u16string_view text);
  double CalcLabelTextHeight(std::u16string_view text);
  double CalcDrawFormatTextWidth(std::u16string_view text, const CZRTextFormat* format);
  double CalcDrawFormatTextHeight(std::u16string_view text, double width,
                                  const CZRTextFormat* format);
  // These answer how many characters of the text fit into the room.
  std::int32_t CalcTextOutLen(double width, double height, std::u16string_view text,
                              VARIANT_BOOL wraps);
  std::int32_t CalcDrawFormatTextOutLen(std::u16string_view text, double width, double height,
                                        const CZRTextFormat* format);

  // Restoring what was not selected does nothing.
  void SelectFont(const CZRFont* font);
  void RestoreFont() { Restore(kFont); }
  void FontPointChangeTo(double points);
  void FontPointRestore() { Restore(kFontSize); }
  void SelectTextColor(OLE_COLOR color);
  void RestoreTextColor() { Restore(kTextColor); }
  void SelectPen(double width, OLE_COLOR color, ZRPenStyle style);
  void RestorePen() { Restore(kPen); }
  void SelectFillColor(OLE_COLOR color);
  void RestoreFillColor() { Restore(kFillColor); }
  void PushClipRect(double x, double y, double width, double height);
  void PopClipRect() { Restore(kClip); }

 private:
  enum Selected { kFont, kFontSize, kTextColor, kPen, kFillColor, kClip };
  struct NoDevice : ZRReuse::CDrawDevice {
    ZRReuse::DeviceKind GetDeviceKind() const override { return ZRReuse::DeviceKind::Painter; }
  };

  double PixelsPerUnit() const;
  std::int32_t Length(double length) const;  // It answers pixels.
  double FromPixels(double pixels) const { return pixels / PixelsPerUnit(); }
  Point At(double x, double y) const { return {rect_.left + Length(x), rect_.top + Length(y)}; }
  Rect Area(double x, double y, double width, double height) const;
  Point PlaceInPaper() const;
  void Restore(Selected selected);
  void PaintPath(void (ZRReuse::CDrawDevice::*paint)());

  platform::WeakPtr<CZRReport> report_;
  NoDevice noDevice_;
  ZRReuse::CDrawDevice* device_ = &noDevice_;
  Rect rect_;
  // This counts the selections of each kind that handlers have not restored yet.
  std::array<int, 6> selections_{};
  ZRReuse::CurveBend bend_;
};

}  // namespace ZRDefine
