// The canvas of a PDF document. It turns the figures that a device draws within its view into
// pixels of the page, and hands them to the page's content. One canvas serves all pages in turn.
#pragma once

#include <string>

#include "Export/PDFHaruWrite/CPDFContent.h"
#include "platform/fonts/font.h"

namespace ZRExport {

using platform::Rect;

inline constexpr double kPointsPerPixel = 72.0 / platform::kLayoutDpi;

class CPDFPage final : public platform::Canvas {
 public:
  CPDFContent Content;

  // Begins a page of a report. Its size is in pixels.
  void Begin(platform::Size size);

  // On a printer's sheet everything is drawn within placed pages. The transform leads from a page's
  // pixels to the sheet's points, which count from its bottom left. Nothing is drawn beside the
  // page.
  void BeginSheet();
  void BeginPlacedPage(const platform::Transform& transform, platform::Size size);
  void EndPlacedPage();

  // From now on coordinates count from the offset, in pixels divided by the factor unless that is
  // 0.
  void SetView(platform::Point offset, std::int32_t scaleFactor);
  // These two say what a length and a point of the view are in pixels of the page.
  double Scale() const { return scale_; }
  platform::RealPoint OnPage(double x, double y) const { return {X(x), Y(y)}; }

  // Null removes the clip. Cuts it to the page, for sections may leave the clip open to far beyond.
  void SetClip(const Rect* clip);

  void FillRect(const Rect& rect, platform::Color color) override;
  void FillSide(const Rect& rect, platform::Side side, double thickness,
                platform::Color color) override;
  void SetPen(const platform::Pen& pen) override { pen_ = pen; }
  void BeginFigure() override { hasPoint_ = false; }
  void MoveTo(double x, double y) override;
  void LineTo(double x, double y) override;
  void CurveTo(double x1, double y1, double x2, double y2, double x3, double y3) override;
  void Arc(double centerX, double centerY, double radiusX, double radiusY, double start,
           double sweep) override;
  void ClosePath() override;
  void FillPath(platform::Color color) override;
  void StrokePath() override;
  void EndPath() override;
  void DrawLine(double x1, double y1, double x2, double y2) override;

  void DrawImage(const CPDFImage& image, const Rect& rect, platform::Blend blend) {
    Content.DrawImage(image, AreaOf(rect), blend);
  }

 private:
  double X(double x) const { return x * scale_ + offset_.x; }
  double Y(double y) const { return y * scale_ + offset_.y; }
  CPDFContent::Area AreaOf(const Rect& rect) const {
    return {X(rect.left), Y(rect.top), X(rect.right), Y(rect.bottom)};
  }
  platform::Pen PenOnPage() const { return {pen_.width * scale_, pen_.color, pen_.dashes}; }

  platform::Size size_;
  platform::Point offset_;
  double scale_ = 1;
  platform::Pen pen_;
  std::string path_;  // The operators of the open path wait here until it is painted.
  bool hasPoint_ = false;
};

}  // namespace ZRExport
