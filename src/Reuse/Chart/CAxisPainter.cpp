#include "Reuse/Chart/CAxisPainter.h"

#include <algorithm>

#include "Reuse/Chart/ChartColors.h"
#include "Reuse/Chart/ChartTexts.h"
#include "Reuse/Draw/Selections.h"
#include "Reuse/Format/ColorTag.h"
#include "platform/text/characters.h"

namespace ZRReuse {

constexpr double kStacked = -270;  // the angle of texts whose characters stand one below the other

CAxisPainter::CAxisPainter(const ChartDrawing& drawing, const CChartScale& scale)
    : drawing_(drawing),
      device_(drawing.Device),
      scale_(scale),
      axis_(scale.Axis),
      dx_(drawing.Depth.width),
      dy_(drawing.Depth.height) {}

// --- thickness -------------------------------------------------------------------------------

Size CAxisPainter::Measure(std::u16string_view text) const {
  return MeasureChartText(drawing_.Chart.Input.Font, text);
}

static std::int32_t StackedHeight(std::u16string_view text, std::int32_t lineHeight) {
  return ChartPixels(1.0L * platform::CountCharacters(WithoutColorTag(text)) * lineHeight);
}

std::int32_t CAxisPainter::GetAxisLabelThickness() const {
  return axis_.Label.empty() ? 0 : Measure(axis_.Label).height + 2;
}

std::int32_t CAxisPainter::WithLineAndGap(std::int32_t thickness) const {
  thickness += TickLength();
  return scale_.InUse && thickness > 0 ? thickness + 4 : 0;
}

std::int32_t CAxisPainter::GuessThicknessAcross() const { return ThicknessAcross({{0, 0, u"1Agf"}}); }

std::int32_t CAxisPainter::ThicknessAcross(const std::vector<ScaleMark>& marks) const {
  const CChartBaseImpl& chart = drawing_.Chart;
  const bool isWithinPlot = &scale_ == &chart.X && drawing_.CrossesZero();
  const std::int32_t depth = &scale_ == &chart.Y ? dy_ : 0;  // the back wall rises into the band
  if (!axis_.TextVisible || isWithinPlot) return WithLineAndGap(depth);

  const bool isStacked = axis_.TextAngle == kStacked;
  Size largest;
  for (const ScaleMark& mark : marks) {
    const Size size =
        isStacked ? Size{0, StackedHeight(mark.Text, Measure(u"A").height)} : Measure(mark.Text);
    largest = {std::max(largest.width, size.width), std::max(largest.height, size.height)};
  }
  const std::int32_t slanted = ChartPixels(std::abs(Slant(axis_.TextAngle).sine) * largest.width);
  return WithLineAndGap(largest.height + (isStacked ? 0 : slanted + 1) + depth);
}

std::int32_t CAxisPainter::GetThicknessUpright() const {
  std::int32_t widest = 0;
  if (scale_.InUse && axis_.TextVisible) {
    for (const ScaleMark& mark : drawing_.BuildScaleMarks(scale_, 0)) {
      widest = std::max(widest, Measure(mark.Text).width);
    }
  }
  return WithLineAndGap(widest);
}

// --- lines -----------------------------------------------------------------------------------

CPenData CAxisPainter::TickPen() const {
  return {axis_.LinePen.Width / 2, axis_.LinePen.Color, axis_.LinePen.Style};
}

void CAxisPainter::DrawLines(std::initializer_list<Point> points, const CPenData& pen) const {
  const PenSelection selection(device_, pen);
  device_.MoveTo(points.begin()->x, points.begin()->y);
  for (const Point& point : std::span(points).subspan(1)) device_.LineTo(point.x, point.y);
}

void CAxisPainter::DrawDepthLine(Point front) const {
  if (!drawing_.Is3D) return;
  CPenData pen = TickPen();
  pen.Color = LightenColor(pen.Color);
  DrawLines({front, {front.x + dx_, front.y - dy_}}, pen);
}

// --- an axis across --------------------------------------------------------------------------

void CAxisPainter::DrawLineAcross(const Rect& band, const Rect& plot, bool atTop) const {
  const CPenData& pen = axis_.LinePen;
  const std::int32_t y = atTop ? band.bottom : band.top;
  device_.DrawPenHLine(y, band.left, band.right - dx_, pen);
  if (!drawing_.Is3D) return;

  // The floor and the back wall, without the edges that the upright axis draws.
  const std::int32_t back = y - dy_, far = atTop ? plot.bottom - 2 * dy_ : plot.top;
  const std::int32_t left = band.left + dx_, right = band.right;
  const CChartBaseImpl& chart = drawing_.Chart;
  if (chart.Y.InUse || IsHorizontalType(chart.Type)) {
    DrawLines({{right - dx_, y}, {right, back}, {left, back}}, pen);
    DrawLines({{right, back}, {right, far}, {left, far}}, pen);
  } else {
    DrawLines({{right, back}, {left, back}, {band.left, y}}, pen);
    DrawLines({{right, far}, {left, far}, {left, back}}, pen);
  }
}

void CAxisPainter::DrawTickAcross(std::int32_t x, const Rect& band, bool atTop, bool pointsUp) const {
  const std::int32_t top = atTop ? band.bottom - dy_ - 4 : pointsUp ? band.top - 3 : band.top + 1;
  device_.DrawPenVLine(atTop ? x + dx_ : x, top, top + 4, TickPen());
}

void CAxisPainter::DrawStackedText(std::u16string_view text, Point top) const {
  const std::int32_t lineHeight = Measure(u"A").height;
  text = WithoutColorTag(text);
  for (std::int32_t y = 0; !text.empty() && y < kLargestDistance; y += lineHeight) {
    std::size_t length = 0;
    platform::NextCharacter(text, length);
    DrawTextAt(device_, text.substr(0, length), {top.x, top.y + y});
    text.remove_prefix(length);
  }
}

void CAxisPainter::DrawTextAcross(std::u16string_view text, std::int32_t x, const Rect& band,
                                  bool atTop, bool pointsUp) const {
  const bool isAbove = atTop || pointsUp;
  // The text hangs from this height, or stands on it.
  std::int32_t y = atTop ? band.bottom - 1 - TickLength() - dy_ : band.top + 1 + TickLength();
  if (atTop) x += dx_;
  if (pointsUp) y -= 9;

  if (axis_.TextAngle == kStacked) {
    const Size letter = Measure(u"A");
    return DrawStackedText(text, {x - letter.width, isAbove ? y - StackedHeight(text, letter.height) : y});
  }
  const auto [width, height] = Measure(text);
  if (DrawableOrZero(axis_.TextAngle) == 0) {
    // A text at either end of the axis moves inwards rather than be cut off.
    const Rect& chart = drawing_.Bounds;
    const std::int32_t left = std::max(std::min(x - width / 2, chart.right - width), chart.left);
    return DrawTextAt(device_, text, {left, isAbove ? y - height : y});
  }
  // A text that would run into the plot from its mark ends at the mark instead.
  const auto [sine, cosine] = Slant(axis_.TextAngle);
  const std::int32_t back = (sine > 0) != isAbove ? width : 0;
  const double rise = isAbove ? std::abs(cosine) * height : 0;
  DrawTextAt(device_, text,
             {x - ChartPixels(sine * height / 2 + cosine * back), y + ChartPixels(sine * back - rise)},
             axis_.TextAngle);
}

void CAxisPainter::DrawHorizontalAxis(const Rect& band, const Rect& plot, bool atTop) const {
  if (!scale_.InUse || band.IsEmpty()) return;
  if (axis_.LineVisible) DrawLineAcross(band, plot, atTop);

  const std::int32_t length = band.Width() - dx_, rise = atTop ? dy_ : 0;
  const bool standsBetweenBars = !scale_.IsNumeric && drawing_.CrossesZero();
  std::int32_t index = 0;
  for (const ScaleMark& mark : drawing_.BuildScaleMarks(scale_, length)) {
    const std::int32_t x = band.left + mark.Position;
    const bool pointsUp = standsBetweenBars && drawing_.Chart.GetValue(0, index) < 0;
    const bool isOrigin = scale_.IsNumeric && index == 0;
    if (axis_.LineVisible && !mark.IsHidden) {
      DrawTickAcross(x, band, atTop, pointsUp);
      if (!isOrigin) DrawDepthLine({x, atTop ? band.bottom : band.top + 1});
    }
    if (axis_.TextVisible) DrawTextAcross(mark.Text, x, band, atTop, pointsUp);
    if (axis_.CoordLineVisible && scale_.IsNumeric && !isOrigin) {
      device_.DrawPenVLine(x + dx_, plot.top + 1 - rise, plot.bottom - dy_ - rise, axis_.CoordLinePen);
    }
    ++index;
  }
  for (const auto& [value, text, pen] : axis_.CoordLines) {
    if (!scale_.IsNumeric || !IsDrawableNumber(value)) continue;
    const std::int32_t x = band.left + scale_.Position(value, length);
    if (x < band.left || x > band.right) continue;
    DrawTextAcross(text, x, band, atTop, false);
    device_.DrawPenVLine(x, plot.top + 1, plot.bottom, pen);
  }
}

// --- an upright axis -------------------------------------------------------------------------

void CAxisPainter::DrawVerticalAxis(const Rect& band, const Rect& plot, bool onRight,
                                    bool isShifted) const {
  if (!scale_.InUse || band.IsEmpty()) return;
  const std::int32_t length = band.Height() - dy_;
  const std::int32_t x = onRight ? band.left - dx_ : band.right;
  const std::int32_t bottom = band.bottom - (isShifted ? dy_ : 0), top = bottom - length;
  if (axis_.LineVisible) {
    device_.DrawPenVLine(x, top, bottom + 1, axis_.LinePen);
    if (drawing_.Is3D) {
      DrawLines({{x, bottom}, {x + dx_, bottom - dy_}, {x + dx_, top - dy_}, {x, top}}, axis_.LinePen);
    }
  }

  // The ticks and texts of an axis on the right stand at the back wall.
  const std::int32_t rise = onRight ? dy_ : 0;
  const auto drawText = [&](std::u16string_view text, std::int32_t y) {
    const auto [width, height] = Measure(text);
    const std::int32_t left = onRight ? band.left + TickLength() : band.right - TickLength() - width;
    const Rect& chart = drawing_.Bounds;
    const std::int32_t highest = y - rise - height / 2;
    DrawTextAt(device_, text, {left, std::max(std::min(highest, chart.bottom - height), chart.top)});
  };
  const auto drawGridLine = [&](std::int32_t y, const CPenData& pen) {
    device_.DrawPenHLine(y - dy_, plot.left + dx_ + PenWidthPixels(axis_.LinePen), plot.right, pen);
  };

  for (const ScaleMark& mark : drawing_.BuildScaleMarks(scale_, length)) {
    const std::int32_t y = scale_.IsNumeric ? band.bottom - mark.Position : top + mark.Position;
    if (y < band.top || y > band.bottom) continue;  // a custom mark beyond the range
    const bool isOrigin = scale_.IsNumeric && mark.Value == scale_.Min;
    if (axis_.LineVisible && !isOrigin && !mark.IsHidden) {
      const std::int32_t left = onRight ? band.left : band.right - 4;
      device_.DrawPenHLine(y - rise, left, left + 4, TickPen());
      if (scale_.IsNumeric) DrawDepthLine({x, y});
    }
    if (axis_.TextVisible) drawText(mark.Text, y);
    if (axis_.CoordLineVisible && scale_.IsNumeric) drawGridLine(y, axis_.CoordLinePen);
  }
  for (const auto& [value, text, pen] : axis_.CoordLines) {
    if (!scale_.IsNumeric || !(value >= scale_.Min && value <= scale_.Max)) continue;
    const std::int32_t y = band.bottom - scale_.Position(value, length);
    drawText(text, y);
    drawGridLine(y, pen);
  }
}

// --- labels ----------------------------------------------------------------------------------

void CAxisPainter::DrawHorizontalAxisLabel(const Rect& band) const {
  if (band.IsEmpty()) return;
  const auto [width, height] = Measure(axis_.Label);
  DrawTextAt(device_, axis_.Label,
             {(band.left + band.right - width) / 2, (band.top + band.bottom - height) / 2});
}

void CAxisPainter::DrawVerticalAxisLabel(const Rect& band) const {
  if (band.IsEmpty() || !scale_.InUse) return;
  const auto [width, height] = Measure(axis_.Label);
  DrawTextAt(device_, axis_.Label,
             {(band.left + band.right - height) / 2, (band.top + band.bottom + width) / 2}, 90);
}

}  // namespace ZRReuse
