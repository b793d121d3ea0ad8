#include "Export/PDFHaruWrite/CPrintDevice.h"

#include <algorithm>
#include <cmath>

namespace ZRExport {
namespace {

using platform::RealPoint;
using platform::Transform;

// Rasterizers blacken every dot that a filling touches, so an edge exactly between two dots may
// take both. Each edge goes to the nearest boundary of dots and then a quarter of a dot inwards.
std::pair<double, double> OnWholeDots(double a, double b) {
  constexpr double kInset = 0.25;
  // Edges that lie in the middle of a dot must all go the same way, whatever rounding did to them.
  const auto nearest = [](double edge) { return std::floor(edge + 0.5001); };
  const double from = nearest(std::min(a, b)), to = std::max(nearest(std::max(a, b)), from + 1);
  return {from + kInset, to - kInset};
}

// Answers the point that the transform takes to this one.
RealPoint PointBefore(const Transform& transform, double x, double y) {
  const double determinant = transform.xx * transform.yy - transform.xy * transform.yx;
  x -= transform.x0;
  y -= transform.y0;
  return {(transform.yy * x - transform.xy * y) / determinant,
          (transform.xx * y - transform.yx * x) / determinant};
}

}  // namespace

CPrintDevice::CPrintDevice(CHaruPDFWriter& writer, const Transform& place,
                           const std::optional<platform::PrinterRaster>& raster)
    : CPDFDevice(writer), page_(writer.Page()) {
  if (!raster) return;
  toDots_ = place.Then(Transform::Translation(-raster->leftMargin, -raster->bottomMargin))
                .Then(Transform::Scale(raster->dpiX / 72.0, raster->dpiY / 72.0));
}

void CPrintDevice::FillScaledRect(const Rect& rect, OLE_COLOR color) {
  if (!toDots_) return CPDFDevice::FillScaledRect(rect, color);
  const auto inDots = [&](double x, double y) {
    const RealPoint onPage = page_.OnPage(x, y);
    return toDots_->Of(onPage.x, onPage.y);
  };
  const RealPoint a = inDots(rect.left, rect.top), b = inDots(rect.right, rect.bottom);
  const auto [left, right] = OnWholeDots(a.x, b.x);
  const auto [bottom, top] = OnWholeDots(a.y, b.y);
  const RealPoint c = PointBefore(*toDots_, left, bottom), d = PointBefore(*toDots_, right, top);
  page_.Content.FillArea(
      {std::min(c.x, d.x), std::min(c.y, d.y), std::max(c.x, d.x), std::max(c.y, d.y)}, color);
}

}  // namespace ZRExport
