#include <algorithm>
#include <numbers>

#include "Reuse/Chart/ChartColors.h"
#include "Reuse/Chart/ChartTexts.h"
#include "Reuse/Chart/PiePainter.h"
#include "Reuse/Draw/DrawShape.h"
#include "Reuse/Draw/Selections.h"

namespace ZRReuse {
namespace {

// The pie is this share of its width thick, before it is tilted.
constexpr double kThickness = 0.25;
constexpr OLE_COLOR kLabelColor = 0xE4FFFF;

// The slices touch each other, so all that shows of them is their top and the front half of their
// outer wall.
class CChart3DPie {
 public:
  CChart3DPie(const ChartDrawing& drawing, const ChartPie& pie, const Rect& top,
              std::int32_t thickness)
      : drawing_(drawing),
        device_(drawing.Device),
        pie_(pie),
        top_(top),
        radii_{top.Width() / 2, top.Height() / 2},
        center_{top.left + radii_.width, top.top + radii_.height},
        thickness_(thickness) {}

  void Draw() const {
    for (const PieSlice& slice : pie_.slices) DrawWall(slice);
    for (const PieSlice& slice : pie_.slices) DrawTop(slice);
    AddSliceRegions(drawing_, pie_, center_, radii_);
    // These go up the right side of the pie, and down its left side.
    std::vector<Label> lowerRight, right, left;
    for (const PieSlice& slice : pie_.slices) {
      const double angle = slice.Middle();
      if (!slice.label.empty())
        (angle >= 270 ? lowerRight : angle < 90 ? right : left).push_back(PlaceLabel(slice));
    }
    right.insert(right.begin(), lowerRight.begin(), lowerRight.end());
    DrawLabels(std::move(right), true);
    DrawLabels(std::move(left), false);
  }

 private:
  // Answers the point of the top's edge at the angle, or the one that many pixels below it. "along"
  // moves it along the tangent by that share of the radius.
  Point EdgePoint(double angle, std::int32_t below = 0, double along = 0) const {
    const double reach = std::hypot(1, along);
    return PointOnEllipse(center_.x, center_.y + below, radii_.width * reach, radii_.height * reach,
                          angle + platform::Degrees(std::atan(along)));
  }

  // An arc of the device would begin a figure of its own, so the wall's edges are curves.
  void CurveAlongEdge(double from, double to, std::int32_t below) const {
    const double step = (to - from) / 2, along = std::tan(step * std::numbers::pi / 720) * 4 / 3;
    for (const double start : {from, from + step}) {
      device_.CurveTo(EdgePoint(start, below, along), EdgePoint(start + step, below, -along),
                      EdgePoint(start + step, below));
    }
  }

  void DrawWall(const PieSlice& slice) const {
    const double start = std::max(slice.start, 180.0);
    if (slice.end <= start) return;
    const OLE_COLOR color = DarkenColor(drawing_.Chart.GetSeriesColor(slice.series));
    const FillColorSelection fill(device_, color);
    const PenSelection pen(device_, CPenData{1, color});
    const OpenPath path(device_);
    const Point first = EdgePoint(start, -1), last = EdgePoint(slice.end, thickness_);
    device_.MoveTo(first.x, first.y);
    // The wall begins under the top, so that no gap shows between them.
    CurveAlongEdge(start, slice.end, -1);
    device_.LineTo(last.x, last.y);
    CurveAlongEdge(slice.end, start, thickness_);
    device_.ClosePath();
    device_.StrokeAndFillPath();
  }

  void DrawTop(const PieSlice& slice) const {
    if (slice.end == slice.start) return;
    const OLE_COLOR color = drawing_.Chart.GetSeriesColor(slice.series);
    const FillColorSelection fill(device_, color);
    const PenSelection pen(device_, CPenData{1, DarkenColor(color)});
    // An outline runs along the last pixels inside its rectangle.
    device_.EllipseArc({top_.left, top_.top, top_.right + 1, top_.bottom + 1}, slice.start,
                       slice.end, true, true, false);
  }

  struct Label {
    const PieSlice* slice;
    Point anchor;
    Rect box;
  };

  Label PlaceLabel(const PieSlice& slice) const {
    const double angle = slice.Middle();
    const bool isLeft = angle >= 90 && angle < 270;
    const Point anchor = EdgePoint(angle);
    const Size text = MeasureChartText(device_.CurrentFont(), slice.label);
    Rect box{0, 0, text.width + 4, text.height + 2};
    const std::int32_t down =
        angle < 180 ? -box.bottom : ChartPixels(-Slant(angle).sine * thickness_);
    return {&slice, anchor,
            box.MovedBy(anchor.x + (isLeft ? -kLeader - box.right : kLeader), anchor.y + down)};
  }

  // Each label keeps clear of the one before it.
  static void KeepApart(std::span<Label> labels, bool upwards) {
    for (std::size_t i = 1; i < labels.size(); ++i) {
      const Rect &previous = labels[i - 1].box, &box = labels[i].box;
      const std::int32_t overlap = upwards ? box.bottom - previous.top : previous.bottom - box.top;
      if (overlap > 0 && box.left < previous.right && previous.left < box.right)
        labels[i].box = box.MovedBy(0, upwards ? -overlap - 1 : overlap + 1);
    }
  }

  void DrawLabels(std::vector<Label> labels, bool isRight) const {
    KeepApart(labels, isRight);
    // Those that have left the cell come back and push the others.
    for (auto& [slice, anchor, box] : labels) {
      box = box.MovedBy(0, std::min(pie_.cell.bottom - box.bottom, 0));
      box = box.MovedBy(0, std::max(pie_.cell.top - box.top, 0));
    }
    std::ranges::reverse(labels);
    KeepApart(labels, !isRight);
    for (const auto& [slice, anchor, box] : labels) {
      device_.MoveTo(anchor.x, anchor.y);
      device_.LineTo(isRight ? box.left : box.right, (box.top + box.bottom) / 2);
    }
    const FillColorSelection fill(device_, kLabelColor);
    for (const auto& [slice, anchor, box] : labels) {
      device_.Rectangle(box);
      DrawCenteredText(device_, slice->label, box);
    }
  }

  const ChartDrawing& drawing_;
  CDrawDevice& device_;
  const ChartPie& pie_;
  const Rect top_;
  const Size radii_;
  const Point center_;
  const std::int32_t thickness_;
};

}  // namespace

void Draw3DPie(const ChartDrawing& drawing, const ChartPie& pie) {
  const std::int32_t labelHeight = pie.labelRoom.height;
  const Size texts = pie.SizeOfTexts(true);
  Rect room = pie.cell.MovedBy(texts.width / 2, labelHeight + 4);
  room.right -= texts.width;
  room.bottom -= texts.height;
  const auto [sine, cosine] = Slant(kDepthAngle);
  const std::int32_t width =
      std::min(room.Width(), ChartPixels(room.Height() / (kThickness * sine + cosine)));
  const std::int32_t thickness = ChartPixels(kThickness * sine * width);
  Rect top{0, 0, width / 2 * 2, ChartPixels(width * cosine) / 2 * 2};
  if (top.IsEmpty()) return;
  top = top.MovedBy(room.left + (room.Width() - top.right) / 2,
                    room.top + (room.Height() - top.bottom - thickness) / 2);

  const std::int32_t titleTop = top.bottom + thickness + labelHeight + 2;
  DrawCenteredText(drawing.Device, drawing.Chart.GetGroupLabel(pie.group),
                   {pie.cell.left, titleTop, pie.cell.right, titleTop + pie.titleHeight});
  CChart3DPie(drawing, pie, top, thickness).Draw();
}

}  // namespace ZRReuse
