/*
 * Translates drawing calls in the coordinates of a view into operators on the page's content.
 * Lines and fillings go straight to Content, while path calls gather in path_, which can be filled
 * and stroked in turn until EndPath empties it. SetView supplies the offset and scale for what is
 * drawn after it. A placed page is drawn between BeginPlacedPage and EndPlacedPage, which save and
 * restore the reader's state around it.
 */
#include "Export/PDFHaruWrite/CPDFPage.h"

#include <algorithm>
#include <cmath>

namespace ZRExport {

using platform::Radians;

// --- the page ------------------------------------------------------------------------------

void CPDFPage::BeginSheet() {
  Content.Clear();
  EndPath();
}

void CPDFPage::Begin(platform::Size size) {
  BeginSheet();
  size_ = size;
  // PDF counts upwards from the bottom, so y is negated and moved up by the height: pixel row 0
  // lands at the top edge, and row size.height at 0.
  Content.Put("cm", kPointsPerPixel, 0.0, 0.0, -kPointsPerPixel, 0.0,
              size.height * kPointsPerPixel);
}

void CPDFPage::BeginPlacedPage(const platform::Transform& transform, platform::Size size) {
  // Numbers are written in thousandths, which is too coarse for a scale. Two steps double the
  // digits.
  constexpr double kStep = 1000;
  size_ = size;
  Content.Put("q");
  // A reader applies the later matrix to a point first. A scale of 0.1234567 would be written as
  // 0.123; here 123.457 is followed by 0.001, and the offset in this first matrix is not scaled.
  Content.Put("cm", 1 / kStep, 0, 0, 1 / kStep, transform.x0, transform.y0);
  Content.Put("cm", transform.xx * kStep, transform.yx * kStep, transform.xy * kStep,
              transform.yy * kStep, 0, 0);
  Content.Put("re W n", 0, 0, size.width, size.height);
  Content.SetClip(nullptr);
  SetView({}, 0);
}

void CPDFPage::EndPlacedPage() {
  // An open group or clip must end inside the saved state, so this comes before Q. After Q the
  // reader has its earlier state back, and the content must not rely on colours or fonts set in
  // between.
  Content.Finish();
  Content.Put("Q");
  Content.ForgetState();
  EndPath();
}

void CPDFPage::SetView(platform::Point offset, std::int32_t scaleFactor) {
  offset_ = offset;
  // The factor is a divisor, and 0 means no scaling: 4 gives 0.25.
  scale_ = scaleFactor ? 1.0 / scaleFactor : 1.0;
}

void CPDFPage::SetClip(const Rect* clip) {
  if (!clip) return Content.SetClip(nullptr);
  const Rect onPage = clip->IntersectedWith({0, 0, size_.width, size_.height});
  Content.SetClip(&onPage);
}

// --- fillings and lines --------------------------------------------------------------------

void CPDFPage::FillRect(const Rect& rect, platform::Color color) {
  if (!rect.IsEmpty()) Content.FillArea(AreaOf(rect), color);
}

void CPDFPage::FillSide(const Rect& rect, platform::Side side, double thickness,
                        platform::Color color) {
  const auto stroke = [&](double x1, double y1, double x2, double y2) {
    Content.StrokeLine(OnPage(x1, y1), OnPage(x2, y2), {thickness * scale_, color});
  };
  // A stroke spreads to both sides of its line, so the line is moved inwards by half. With a left
  // edge at 10 and a thickness of 2 it runs at 11 and covers 10 to 12.
  const double half = thickness / 2;
  switch (side) {
    case platform::Side::Left:
      return stroke(rect.left + half, rect.top, rect.left + half, rect.bottom);
    case platform::Side::Top:
      return stroke(rect.left, rect.top + half, rect.right, rect.top + half);
    case platform::Side::Right:
      return stroke(rect.right - half, rect.top, rect.right - half, rect.bottom);
    case platform::Side::Bottom:
      return stroke(rect.left, rect.bottom - half, rect.right, rect.bottom - half);
  }
}

void CPDFPage::DrawLine(double x1, double y1, double x2, double y2) {
  // Written this way, the test also stops a width that is not a number.
  if (!(pen_.width > 0)) return;
  // A level or upright line is shifted only sideways, so that its ends lie on the edges of pixels.
  const double shift = pen_.Shift();
  // With a shift of 0.5, a line from (2, 5) to (8, 5) runs from (2, 5.5) to (8, 5.5). A slanted
  // line, or one whose ends coincide, is shifted both ways.
  const double dx = y1 == y2 && x1 != x2 ? 0 : shift, dy = x1 == x2 && y1 != y2 ? 0 : shift;
  Content.StrokeLine(OnPage(x1 + dx, y1 + dy), OnPage(x2 + dx, y2 + dy), PenOnPage());
}

// --- paths ---------------------------------------------------------------------------------

void CPDFPage::MoveTo(double x, double y) {
  const double shift = pen_.Shift();
  AppendOperator(path_, "m", X(x + shift), Y(y + shift));
  hasPoint_ = true;
}

void CPDFPage::LineTo(double x, double y) {
  // A path must begin with a move. Arc relies on this to start a path or join its start to an open
  // one.
  if (!hasPoint_) return MoveTo(x, y);
  const double shift = pen_.Shift();
  AppendOperator(path_, "l", X(x + shift), Y(y + shift));
}

void CPDFPage::CurveTo(double x1, double y1, double x2, double y2, double x3, double y3) {
  // Without a current point the curve begins at its first control point.
  if (!hasPoint_) MoveTo(x1, y1);
  const double shift = pen_.Shift();
  AppendOperator(path_, "c", X(x1 + shift), Y(y1 + shift), X(x2 + shift), Y(y2 + shift),
                 X(x3 + shift), Y(y3 + shift));
}

void CPDFPage::Arc(double centerX, double centerY, double radiusX, double radiusY, double start,
                   double sweep) {
  if (!(radiusX > 0) || !(radiusY > 0) || std::isnan(sweep)) return;
  // More than a full turn would only repeat the ellipse. A sweep of 0 has no pieces and just goes
  // to the starting point.
  sweep = std::clamp(sweep, -360.0, 360.0);
  // Each piece is at most a quarter turn, which one curve follows closely: 200 degrees make three
  // pieces. The control points lie on the tangents at both ends, at 0.5523 of the radius for 90
  // degrees. A negative sweep makes the step and reach negative too.
  const int pieces = static_cast<int>(std::ceil(std::abs(sweep) / 90));
  const double step = pieces ? Radians(sweep / pieces) : 0, reach = std::tan(step / 4) * 4 / 3;

  double angle = Radians(start), cosine = std::cos(angle), sine = std::sin(angle);
  // Subtracting the sine makes positive angles run counter-clockwise, since y grows downwards.
  LineTo(centerX + radiusX * cosine, centerY - radiusY * sine);
  for (int i = 0; i < pieces; ++i) {
    const double fromX = cosine, fromY = sine;
    angle += step;
    cosine = std::cos(angle);
    sine = std::sin(angle);
    CurveTo(
        centerX + radiusX * (fromX - reach * fromY), centerY - radiusY * (fromY + reach * fromX),
        centerX + radiusX * (cosine + reach * sine), centerY - radiusY * (sine - reach * cosine),
        centerX + radiusX * cosine, centerY - radiusY * sine);
  }
}

void CPDFPage::ClosePath() {
  // The point remains after closing, for PDF goes on from the start of the closed figure.
  if (hasPoint_) AppendOperator(path_, "h");
}

void CPDFPage::FillPath(platform::Color color) {
  if (!path_.empty()) Content.FillPath(path_, color);
}

void CPDFPage::StrokePath() {
  if (!path_.empty() && pen_.width > 0) Content.StrokePath(path_, PenOnPage());
}

void CPDFPage::EndPath() {
  path_.clear();
  hasPoint_ = false;
}

}  // namespace ZRExport
