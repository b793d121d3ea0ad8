#include <algorithm>
#include <cmath>
#include <optional>

#include "Reuse/Chart/ChartTexts.h"
#include "Reuse/Chart/PiePainter.h"
#include "Reuse/Draw/DrawShape.h"
#include "Reuse/Draw/Selections.h"

namespace ZRReuse {
namespace {

void DrawSlices(const ChartDrawing& drawing, const ChartPie& pie, Point center,
                std::int32_t radius) {
  CDrawDevice& device = drawing.Device;
  const CPenData& border = drawing.Chart.Series(0).BorderPen;
  const PenSelection pen(device, border);
  for (const PieSlice& slice : pie.slices) {
    // The device would draw a spoke for an empty slice, and for one that is the whole circle.
    if (slice.end == slice.start) continue;
    const FillColorSelection fill(device, drawing.Chart.GetSeriesColor(slice.series));
    if (slice.end - slice.start == 360) {
      device.Ellipse(Rect{center.x, center.y, center.x + 1, center.y + 1}.ShrunkBy(-radius));
    } else {
      device.Pie(center, radius, slice.start, slice.end,
                 border.Width > 0 ? PieMode::StrokeAndFill : PieMode::Fill);
    }
  }
}

// Places the labels of one quarter of the pie, from its top or bottom towards its side. A label
// that meets the one before moves outwards, or, where the cell ends, on along the pie's edge.
class QuarterLabels {
 public:
  QuarterLabels(CDrawDevice& device, const Rect& cell, Point center, std::int32_t radius,
                int quarter)
      : device_(device),
        cell_(cell),
        center_(center),
        radius_(radius),
        isRight_(quarter % 3 == 0),
        isUpper_(quarter < 2) {}

  void Draw(std::u16string_view text, Point anchor) {
    const Font* const font = device_.CurrentFont();
    auto [width, height] = MeasureChartText(font, text);
    if (font->Description().italic) width += WholePoints(font);  // The last letter leans out.
    const Rect wanted = Rect{0, 0, width, height}.MovedBy(
        isRight_ ? anchor.x + 2 : anchor.x - 2 - width, isUpper_ ? anchor.y - height : anchor.y);
    Rect rect = previous_ ? ClearOf(*previous_, wanted) : wanted;
    const bool isMovedAlong = rect.top != wanted.top;
    const bool isAtHeight = anchor.y >= rect.top && anchor.y <= rect.bottom;
    // The line needs some room between the pie and the text.
    if (isMovedAlong) rect = ClearOfPie(rect, isAtHeight ? 2 : 12);
    if (!isAtHeight || (!isMovedAlong && rect.left != wanted.left)) {
      device_.MoveTo(anchor.x, anchor.y);
      device_.LineTo(isRight_ ? rect.left - 2 : rect.right + 2,
                     isUpper_ ? rect.bottom - height / 3 : rect.top + height / 3);
    }
    DrawCenteredText(device_, text, rect);
    previous_ = rect;
  }

 private:
  Rect ClearOf(const Rect& other, const Rect& rect) const {
    const std::int32_t along = isUpper_ ? other.bottom - rect.top : rect.bottom - other.top;
    const std::int32_t outwards =
        2 + (isRight_ ? other.right - rect.left : rect.right - other.left);
    if (along <= 0 || outwards <= 0) return rect;
    const Rect beside = rect.MovedBy(isRight_ ? outwards : -outwards, 0);
    const bool fits = isRight_ ? beside.right < cell_.right : beside.left > cell_.left;
    return fits ? beside : rect.MovedBy(0, isUpper_ ? along : -along);
  }

  // Moves the label outwards to that distance from the pie, as far as the cell allows.
  Rect ClearOfPie(const Rect& rect, std::int32_t gap) const {
    const double rise = std::clamp(center_.y, rect.top, rect.bottom) - center_.y;
    const double reach = std::sqrt(std::max(1.0 * radius_ * radius_ - rise * rise, 0.0));
    const std::int32_t distance = ChartPixels(reach) + gap;
    const std::int32_t wanted =
        isRight_ ? center_.x + distance - rect.left : rect.right - (center_.x - distance);
    const std::int32_t room = isRight_ ? cell_.right - rect.right : rect.left - cell_.left;
    const std::int32_t outwards = std::max(std::min(wanted, room), 0);
    return rect.MovedBy(isRight_ ? outwards : -outwards, 0);
  }

  CDrawDevice& device_;
  const Rect cell_;
  const Point center_;
  const std::int32_t radius_;
  const bool isRight_, isUpper_;
  std::optional<Rect> previous_;
};

void DrawLabels(CDrawDevice& device, const ChartPie& pie, const Rect& cell, Point center,
                std::int32_t radius) {
  std::vector<const PieSlice*> quarters[4];
  for (const PieSlice& slice : pie.slices) {
    if (!slice.label.empty())
      quarters[std::min(ChartPixels(slice.Middle() / 90), 3)].push_back(&slice);
  }
  for (int quarter = 0; quarter < 4; ++quarter) {
    if (quarter % 2 == 0) std::ranges::reverse(quarters[quarter]);
    QuarterLabels labels(device, cell, center, radius, quarter);
    for (const PieSlice* slice : quarters[quarter]) {
      labels.Draw(slice->label,
                  PointOnEllipse(center.x, center.y, radius, radius, slice->Middle()));
    }
  }
}

}  // namespace

void DrawFlatPie(const ChartDrawing& drawing, const ChartPie& pie) {
  constexpr std::int32_t kMargin = 4;
  const Size texts = pie.SizeOfTexts(false);
  const std::int32_t width = pie.cell.Width() - texts.width;
  const std::int32_t height = pie.cell.Height() - texts.height;
  const std::int32_t radius = std::min(width, height) / 2;
  if (radius <= 0) return;

  // The title follows the pie and its labels closely, however high the cell is.
  Rect cell = pie.cell.ShrunkBy(kMargin);
  cell.top += height / 2 - radius;
  cell.bottom -= height / 2 - radius + pie.titleHeight;
  DrawCenteredText(
      drawing.Device, drawing.Chart.GetGroupLabel(pie.group),
      Rect{cell.left, 0, cell.right, pie.titleHeight}.MovedBy(0, cell.bottom + kMargin));
  const Point center{(cell.left + cell.right) / 2, (cell.top + cell.bottom) / 2};
  DrawSlices(drawing, pie, center, radius);
  AddSliceRegions(drawing, pie, center, {radius, radius});
  DrawLabels(drawing.Device, pie, cell, center, radius);
}

}  // namespace ZRReuse
