// What the devices that paint have in common, on a bitmap as in a PDF document.
//
// Figures become paths on a canvas. Every text becomes lines, by way of the layout engine, and
// ends in DrawLayoutLine; every picture ends in PaintPicture at its final place.
#pragma once

#include <vector>

#include "Reuse/Draw/CDrawDevice.h"
#include "platform/graphics/canvas.h"

namespace platform {
struct PictureChange;
}

namespace ZRReuse {

struct CMarkupPiece;
struct CPlacedText;

class CPaintDevice : public CDrawDevice {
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

  void FillRect(const Rect& rect, OLE_COLOR color) override { canvas_.FillRect(rect, color); }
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

  void BeginPath() override { canvas_.EndPath(); }
  void ClosePath() override { canvas_.ClosePath(); }
  void StrokePath() override { PaintPath(false, true); }
  void FillPath() override { PaintPath(true, false); }
  void StrokeAndFillPath() override { PaintPath(true, true); }

  void DrawLabelText(std::u16string_view text, std::int32_t x, std::int32_t y) override;
  void DrawRotateText(std::u16string_view text, std::int32_t x, std::int32_t y,
                      double angle) override;
  void DrawTextInRect(std::u16string_view text, const Rect& rect,
                      const CTextFormatData& format) override;
  void DrawFormatText(std::u16string_view text, const Rect& rect, const CTextFormatData& format,
                      bool firstStartsParagraph, bool lastEndsParagraph) override;
  void DrawOrientedText(std::u16string_view text, const Rect& rect,
                        const CTextFormatData& format) override;
  void DrawMarkupText(const CMarkupTextSource& source, const Rect& rect,
                      bool lastEndsParagraph) override;
  void DrawAngleText(std::u16string_view text, const Rect& rect,
                     const CTextFormatData& format) override;
  void DrawRichText(const CRichText& text, const Rect& rect, std::int32_t first,
                    std::int32_t last) override;
  void DrawLayoutLine(const CTextLine& line) override = 0;

  void DrawSystemImage(ZRSystemImage image, const Rect& rect,
                       const CPictureFormat& format) override;
  void DrawPicture(const platform::Picture* picture, const Rect& rect,
                   const CPictureFormat& format) override;

  void SelectTextColor(OLE_COLOR color) override;
  void RestoreTextColor() override { textColors_.pop_back(); }
  void SelectFillColor(OLE_COLOR color) override { fillColors_.push_back(color); }
  void RestoreFillColor() override { fillColors_.pop_back(); }

  void PushClipRect(const Rect& rect) override;
  void PopClipRect() override;
  void ResetClip() override;

  void MoveViewOrigin(std::int32_t dx, std::int32_t dy) override;
  void SetViewOrigin(std::int32_t x, std::int32_t y) override;
  void BeginScaled(std::int32_t factor) override;
  void EndScaled() override;
  void FillScaledRect(const Rect& rect, OLE_COLOR color) override { FillRect(rect, color); }

 protected:
  explicit CPaintDevice(platform::Canvas& canvas) : canvas_(canvas) {}

  OLE_COLOR TextColor() const { return textColors_.back(); }
  OLE_COLOR FillColor() const { return fillColors_.back(); }

  void UsePen();  // the current one

  void SelectPen(const CPenData&) override { UsePen(); }
  void DeselectPen() override { UsePen(); }

  // The view offset or the scale factor has changed.
  virtual void UpdateView() = 0;
  // In pixels of the page. Null ends clipping.
  virtual void SetClip(const Rect* clip) = 0;
  virtual void PaintPicture(const platform::Picture& picture, const platform::PictureChange& change,
                            const Rect& place, platform::Blend blend) = 0;

 private:
  void DrawFigure(const Rect& rect, Size corner, bool filled);
  void AddFigure(const Rect& rect, Size corner);
  void AddArc(double x, double y, double radiusX, double radiusY, double start, double sweep);
  void PaintPath(bool filled, bool stroked);
  void DrawSide(const Rect& rect, platform::Side side, const CPenData& pen);

  void FillAround(const Rect& hole, const Rect& rect, OLE_COLOR color);

  void DrawPlacedText(const CPlacedText& text);
  void DrawAmountMark(const Rect& rect);
  void DrawMarkupPiece(const CMarkupPiece& piece, const CMarkupTextSource& source);

  platform::Canvas& canvas_;
  Point current_;  // where the next line starts
  std::vector<OLE_COLOR> textColors_{0};
  std::vector<OLE_COLOR> fillColors_{kWhite};
  std::vector<Rect> clips_;
};

}  // namespace ZRReuse
