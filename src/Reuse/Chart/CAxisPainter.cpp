/*
 * Measures and draws one axis of a chart, whether it runs across or upright: line, ticks, texts,
 * grid lines and label. The thickness methods say how wide a band the axis needs, and the drawing
 * methods work within such a band and the plot. Both take angle, stacking and text sizes from
 * texts_, so FitNames has to run before anything is measured, or band and drawing would disagree.
 * Marks are built for a length, thinned so that their texts don't collide, and then drawn in
 * order. In 3D the front of the axis is shorter than its band by the depth, dx_ or dy_.
 */
#include "Reuse/Chart/CAxisPainter.h"

#include <algorithm>

#include "Reuse/Chart/ChartColors.h"
#include "Reuse/Chart/ChartTexts.h"
#include "Reuse/Draw/Selections.h"
#include "Reuse/Format/ColorTag.h"
#include "platform/text/characters.h"

namespace ZRReuse {

// A text may seem to reach so far beyond the chart, for the places of plot and marks are rounded.
static constexpr std::int32_t kRounded = 3;

// Members are initialised in the order of their declaration, so axis_ has to be declared before
// texts_, which is built from it.
CAxisPainter::CAxisPainter(const ChartDrawing& drawing, const CChartScale& scale)
    : drawing_(drawing),
      device_(drawing.Device),
      scale_(scale),
      axis_(scale.Axis),
      dx_(drawing.Depth.width),
      dy_(drawing.Depth.height),
      texts_(drawing, axis_) {}

// --- thickness -------------------------------------------------------------------------------

Size CAxisPainter::Measure(std::u16string_view text) const {
  // This is the chart's own font with no regard to texts_, so it serves the label and the line
  // height of stacked letters. The texts of marks go through texts_.Measure instead.
  return MeasureChartText(drawing_.Chart.Input.Font, text);
}

// The distance between the starts of the first two groups. It means something only from two groups
// on, so FitNames takes the whole length for a single one.
std::int32_t CAxisPainter::DistanceOfGroups(std::int32_t length) const {
  return drawing_.GetGroupBand(length, 1).start - drawing_.GetGroupBand(length, 0).start;
}

// Only names are fitted, never numbers. This is the one method here that changes texts_, and all
// later measuring and drawing builds on the result.
void CAxisPainter::FitNames(std::int32_t length, bool isAcross) {
  if (scale_.IsNumeric || !axis_.TextVisible) return;
  const std::int32_t distance = drawing_.Chart.GroupCount > 1 ? DistanceOfGroups(length) : length;
  isAcross ? texts_.FitNamesAcross(distance) : texts_.FitNamesUpright(distance);
}

// Checks whether names can stand at the zero line within the plot. Each name goes to the side its
// bar leaves free, judged by the first series: above the line for a negative value, else below.
// Slanted names are refused outright, and an axis without names has nothing that could fail to
// fit.
bool CAxisPainter::DoTextsFitAtZero(std::int32_t zero, const Rect& room) const {
  if (scale_.IsNumeric || !axis_.TextVisible) return true;
  if (texts_.Angle() != 0) return false;
  constexpr std::int32_t kBelowLetters = 3;  // A line has so much room below most letters.
  for (std::int32_t group = 0; group < drawing_.Chart.GroupCount; ++group) {
    const std::int32_t height = texts_.Measure(drawing_.Chart.GetGroupLabel(group)).height;
    const bool isAbove = drawing_.Chart.GetValue(0, group) < 0;
    const std::int32_t edge = EdgeOfTexts(zero, isAbove);
    // With an edge at 200 and a height of 16 the name ends at 216, which still fits a room that
    // ends at 213, but not one that ends at 212.
    if (isAbove ? edge - height < room.top : edge + height > room.bottom + kBelowLetters)
      return false;
  }
  return true;
}

static std::int32_t StackedHeight(std::u16string_view text, std::int32_t lineHeight) {
  // One line for each character, so 5 characters at 16 pixels take 80. Multiplying as long double
  // keeps a very long text from overflowing the integer type.
  return ChartPixels(1.0L * platform::CountCharacters(WithoutColorTag(text)) * lineHeight);
}

std::int32_t CAxisPainter::GetAxisLabelThickness() const {
  return axis_.Label.empty() ? 0 : Measure(axis_.Label).height + 2;
}

std::int32_t CAxisPainter::WithLineAndGap(std::int32_t thickness) const {
  // An axis with neither texts nor ticks gets no gap either, so its band vanishes. Otherwise 16
  // pixels of text with a tick length of 4 make 24.
  thickness += TickLength();
  return scale_.InUse && thickness > 0 ? thickness + 4 : 0;
}

// A sample with a digit, a capital and letters that reach above and below the line stands in for
// the real texts, so no axis length is needed. For slanted texts it counts only its own small
// width.
std::int32_t CAxisPainter::GuessThicknessAcross() const {
  return ThicknessAcross({{0, 0, u"1Agf"}});
}

std::int32_t CAxisPainter::ThicknessAcross(const std::vector<ScaleMark>& marks) const {
  const CChartBaseImpl& chart = drawing_.Chart;
  const bool isWithinPlot = &scale_ == &chart.X && HasTextsAtZero();
  const std::int32_t depth = &scale_ == &chart.Y ? dy_ : 0;  // The back wall rises into the band.
  // Texts at the zero line lie inside the plot, so the band outside needs no room for them.
  if (!axis_.TextVisible || isWithinPlot) return WithLineAndGap(depth);

  const bool isStacked = texts_.IsStacked();
  Size largest;
  for (const ScaleMark& mark : marks) {
    // The width stays 0, since a column of letters adds nothing to the thickness but its height.
    const Size size = isStacked ? Size{0, StackedHeight(mark.Text, Measure(u"A").height)}
                                : texts_.Measure(mark.Text);
    largest = {std::max(largest.width, size.width), std::max(largest.height, size.height)};
  }
  // Width and height may come from different marks, so the result is enough for each of them. At a
  // sine of 0.5, a width of 80 and a height of 16 give 40 + 1 + 16 = 57 before depth, ticks and
  // gap.
  const std::int32_t slanted = ChartPixels(std::abs(Slant(texts_.Angle()).sine) * largest.width);
  return WithLineAndGap(largest.height + (isStacked ? 0 : slanted + 1) + depth);
}

std::int32_t CAxisPainter::GetThicknessUpright() const {
  std::int32_t widest = 0;
  if (scale_.InUse && axis_.TextVisible) {
    // Length 0 will do, because only the texts are read here and not the positions. The texts of
    // custom lines count too, as they share the band.
    for (const auto& marks : {drawing_.BuildScaleMarks(scale_, 0), ListCoordLines(0)}) {
      for (const ScaleMark& mark : marks)
        widest = std::max(widest, texts_.Measure(mark.Text).width);
    }
  }
  return WithLineAndGap(widest);
}

// Narrows the plot so that the texts near both ends of the axis stay within the chart. It never
// widens it, because both shifts start at 0.
Rect CAxisPainter::LeaveRoomForTexts(Rect plot) const {
  const bool isLevel = texts_.Angle() == 0;
  if (!scale_.InUse || !axis_.TextVisible || texts_.IsStacked()) return plot;
  const auto [sine, cosine] = Slant(texts_.Angle());
  // The shares tell how much of a text's width lies left and right of its mark: half each when
  // level, all on one side when slanted.
  const double shareBefore = isLevel ? 0.5 : sine > 0 ? std::abs(cosine) : 0;
  const double shareBehind = isLevel ? 0.5 : std::abs(cosine) - shareBefore;
  const std::int32_t length = plot.Width() - dx_;
  if (length <= 0) return plot;
  // The shifts that the two ends need. A level text 60 wide at the very start, with the plot 20
  // from the chart's edge, sticks out by 30 - 20 = 10, so the left end moves by 10. For a mark
  // further along, the overhang is divided by its distance from the other end, as it moves less;
  // the lower limit of 0.5 keeps that from exploding.
  double before = 0, behind = 0;
  for (const ScaleMark& mark : drawing_.BuildScaleMarks(scale_, length)) {
    if (mark.Position < 0 || mark.Position > length) continue;
    const auto [width, height] = texts_.Measure(mark.Text);
    const double x = plot.left + mark.Position, share = 1.0 * mark.Position / length;
    const double tilt = std::abs(sine) * height / 2;
    // A mark moves by less than the end of the axis does.
    before = std::max(
        before, (drawing_.Bounds.left - x + shareBefore * width + tilt) / std::max(1 - share, 0.5));
    // The depth is added on this side only, because DrawTextAcross moves texts above the line to
    // the right by dx_.
    behind = std::max(behind, (x + dx_ + shareBehind * width + tilt - drawing_.Bounds.right) /
                                  std::max(share, 0.5));
  }
  // A quarter at each end is the most that is given up, so long texts leave at least half of the
  // axis.
  plot.left += std::min(ChartPixels(std::ceil(before)), length / 4);
  plot.right -= std::min(ChartPixels(std::ceil(behind)), length / 4);
  return plot;
}

// --- marks -----------------------------------------------------------------------------------

// Lists the places and texts of the custom lines that lie within the range.
std::vector<ScaleMark> CAxisPainter::ListCoordLines(std::int32_t length) const {
  std::vector<ScaleMark> marks;
  for (const CustomCoordLine& line : axis_.CoordLines) {
    if (scale_.Holds(line.Value))
      marks.push_back({line.Value, scale_.Position(line.Value, length), line.Text});
  }
  return marks;
}

// Answers how much of the axis the text takes, with a gap to the next one.
std::int32_t CAxisPainter::RoomAlong(const ScaleMark& mark, std::int32_t Size::*along) const {
  // The member pointer picks the direction: width for an axis across, height for an upright one.
  const Size size = texts_.Measure(mark.Text);
  // A line of digits has room above and below them, but none at its ends.
  if (along == &Size::height) return size.height - 3;
  if (texts_.IsStacked()) return size.height;
  const std::int32_t level = size.width + (scale_.IsNumeric ? 8 : 4);
  const double sine = std::abs(Slant(texts_.Angle()).sine);
  // Slanted texts lie side by side, so each takes its height divided by the sine: 16 / 0.5 = 32,
  // even if it is 80 wide. For a level text the limit of 0.01 avoids a division by zero and makes
  // the quotient so large that the level width normally wins.
  return std::min(level, ChartPixels(size.height / std::max(sine, 0.01)));
}

std::int32_t CAxisPainter::LargestRoomAlong(const std::vector<ScaleMark>& marks,
                                            std::int32_t Size::*along) const {
  // Starting at 1 keeps the room positive when there are no marks.
  std::int32_t room = 1;
  for (const ScaleMark& mark : marks) room = std::max(room, RoomAlong(mark, along));
  return room;
}

// Answers 1 when every mark can have its text, 2 when only every second can, and so on.
std::int32_t CAxisPainter::StrideOfTexts(std::int32_t room, std::int32_t length) const {
  // With a step of 10 on a range of 100 and a length of 200, marks are 20 pixels apart. Texts that
  // need 50 then give 50 / 20 = 2.5, so every third mark has one.
  const double distance = scale_.IsNumeric ? scale_.Step / (scale_.Max - scale_.Min) * length
                                           : std::max(DistanceOfGroups(length), 1);
  return std::max(ChartPixels(std::ceil(room / distance)), 1);
}

// Tells whether some name would have to be dropped for lack of room. A single name has no
// neighbour, so it is held against the nearer edge of the chart instead: 40 pixels from it, a
// level name may be 87 wide at most, given the tolerance.
bool CAxisPainter::LacksRoomForNames(const Rect& plot) const {
  const std::int32_t length = plot.Width() - dx_;
  if (scale_.IsNumeric || !axis_.TextVisible || length <= 0) return false;
  const auto marks = drawing_.BuildScaleMarks(scale_, length);
  if (marks.size() != 1) return StrideOfTexts(LargestRoomAlong(marks, &Size::width), length) > 1;
  const std::int32_t x = plot.left + marks[0].Position;
  const std::int32_t room = std::min(x - drawing_.Bounds.left, drawing_.Bounds.right - x);
  return texts_.Angle() == 0 && texts_.Measure(marks[0].Text).width / 2 > room + kRounded;
}

// Where automatic marks are too close for their texts, only every second or third has one. None has
// one beside the text of a custom line.
std::vector<ScaleMark> CAxisPainter::ListReadableMarks(std::int32_t length,
                                                       std::int32_t Size::*along) const {
  auto marks = drawing_.BuildScaleMarks(scale_, length);
  // Numeric scales that were given explicitly keep all their texts, however close they are.
  if (marks.size() < 2 || (scale_.IsNumeric && !axis_.Scales.empty())) return marks;
  const std::int32_t room = LargestRoomAlong(marks, along);
  const std::size_t stride = StrideOfTexts(room, length);
  const auto zero = std::ranges::find(marks, 0, &ScaleMark::Value);
  // Counting starts so that the mark of 0 keeps its text. For -10, 0, 10, 20 and a stride of 2,
  // first is 1, so 0 and 20 are shown.
  const std::size_t first = zero == marks.end() ? 0 : (zero - marks.begin()) % stride;

  auto others = ListCoordLines(length);
  // A maximum that is itself a mark keeps its text in any case. It joins the others, so that its
  // neighbours give way to it, and the loop stops before it.
  const bool hasEnd = scale_.IsNumeric && axis_.MaxAtScale;
  if (hasEnd) others.push_back(marks.back());
  for (std::size_t i = 0; i < marks.size() - hasEnd; ++i) {
    // Centres must be at least half of both rooms apart: with 50 and 30, a mark nearer than 40
    // pixels loses its text.
    const auto meets = [&](const ScaleMark& other) {
      return !other.Text.empty() &&
             2 * std::abs(other.Position - marks[i].Position) < room + RoomAlong(other, along);
    };
    // Only the text goes. The mark stays, so ticks and grid lines remain and DrawHorizontalAxis
    // can still count marks as groups.
    if (i % stride != first || std::ranges::any_of(others, meets)) marks[i].Text.clear();
  }
  return marks;
}

// Answers where the text begins, counted from the start of the axis. On a line within the plot, the
// first text of an X axis of numbers would meet the Y axis, so it moves beside that.
std::int32_t CAxisPainter::LeftOfLevelText(std::int32_t position, std::int32_t width) const {
  const bool meetsAxis = &scale_ == &drawing_.Chart.X && scale_.IsNumeric && drawing_.CrossesZero();
  const std::int32_t left = position - width / 2;
  // A text 20 wide at position 0 would begin at -10 and begins at 3 instead.
  return meetsAxis ? std::max(left, 3) : left;
}

// A text that has moved is left out where it would run into the next one.
std::vector<ScaleMark> CAxisPainter::ListMarksAcross(std::int32_t length) const {
  auto marks = ListReadableMarks(length, &Size::width);
  if (texts_.Angle() != 0) return marks;
  const auto hasText = [](const ScaleMark& mark) { return !mark.Text.empty(); };
  const auto first = std::ranges::find_if(marks, hasText);
  if (first == marks.end()) return marks;
  const auto next = std::find_if(first + 1, marks.end(), hasText);
  if (next == marks.end()) return marks;
  const std::int32_t width = texts_.Measure(first->Text).width;
  const std::int32_t left = LeftOfLevelText(first->Position, width);
  const bool hasMoved = left != first->Position - width / 2;
  // Moved to 3, a text 20 wide ends at 23, so the next one has to begin at 27 or later.
  // DrawTextAcross places texts by the same LeftOfLevelText, so this check matches what is drawn.
  if (hasMoved && left + width + 4 > next->Position - texts_.Measure(next->Text).width / 2)
    first->Text.clear();
  return marks;
}

// --- lines -----------------------------------------------------------------------------------

CPenData CAxisPainter::TickPen() const {
  return {axis_.LinePen.Width / 2, axis_.LinePen.Color, axis_.LinePen.Style};
}

// Draws one open line through all points, of which there must be at least one.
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

  // These lines outline the floor and the back wall, without the edges that the upright axis draws.
  const std::int32_t back = y - dy_, far = atTop ? plot.bottom - 2 * dy_ : plot.top;
  const std::int32_t left = band.left + dx_, right = band.right;
  const CChartBaseImpl& chart = drawing_.Chart;
  // Y stands at the left and draws the edges there, so the right ones are left to do. Without it
  // the left ones are, except in horizontal charts, whose upright X axis is at the left as well.
  if (chart.Y.InUse || IsHorizontalType(chart.Type)) {
    DrawLines({{right - dx_, y}, {right, back}, {left, back}}, pen);
    DrawLines({{right, back}, {right, far}, {left, far}}, pen);
  } else {
    DrawLines({{right, back}, {left, back}, {band.left, y}}, pen);
    DrawLines({{right, far}, {left, far}, {left, back}}, pen);
  }
}

void CAxisPainter::DrawTickAcross(std::int32_t x, const Rect& band, bool atTop,
                                  bool pointsUp) const {
  // With a line at 100, a tick spans 97 to 101 when it points up and 101 to 105 when it points
  // down. At the top it stands at the back wall, moved by the depth both ways.
  const std::int32_t top = atTop ? band.bottom - dy_ - 4 : pointsUp ? band.top - 3 : band.top + 1;
  device_.DrawPenVLine(atTop ? x + dx_ : x, top, top + 4, TickPen());
}

void CAxisPainter::DrawStackedText(std::u16string_view text, Point top) const {
  const std::int32_t lineHeight = Measure(u"A").height;
  // The tag has to go here as it does in StackedHeight, or the column would be longer than the
  // room reckoned for it.
  text = WithoutColorTag(text);
  for (std::int32_t y = 0; !text.empty() && y < kLargestDistance; y += lineHeight) {
    std::size_t length = 0;
    // A character may consist of two UTF-16 units, which must be drawn together.
    platform::NextCharacter(text, length);
    DrawTextAt(device_, text.substr(0, length), {top.x, top.y + y});
    text.remove_prefix(length);
  }
}

void CAxisPainter::DrawTextAcross(std::u16string_view text, std::int32_t x, const Rect& band,
                                  bool atTop, bool pointsUp) const {
  const bool isAbove = atTop || pointsUp;
  const std::int32_t y =
      atTop ? band.bottom - 1 - TickLength() - dy_ : EdgeOfTexts(band.top, pointsUp);
  // A text above the axis moves to the back, clear of the tops of bars in 3D.
  if (isAbove) x += dx_;

  if (texts_.IsStacked()) {
    const Size letter = Measure(u"A");
    return DrawStackedText(
        text, {x - letter.width, isAbove ? y - StackedHeight(text, letter.height) : y});
  }
  const auto [width, height] = texts_.Measure(text);
  if (texts_.Angle() == 0) {
    const std::int32_t left = band.left + LeftOfLevelText(x - band.left, width);
    return texts_.Draw(text, {left, isAbove ? y - height : y}, zrtaTopCenter);
  }
  // A text that would run into the plot from its mark ends at the mark instead.
  const auto [sine, cosine] = Slant(texts_.Angle());
  // A positive sine makes the text rise to the right. Below the axis it therefore ends at the
  // mark, and above the axis it begins there.
  const bool endsAtMark = (sine > 0) != isAbove;
  const std::int32_t length = FitBesideMark({width, height}, x, endsAtMark == (cosine > 0));
  const std::int32_t back = endsAtMark ? length : 0;
  const double rise = isAbove ? std::abs(cosine) * height : 0;
  // The text is placed by its beginning, so one that ends at the mark is set back by its length,
  // and half its height centres it on the mark. Below the axis, with sine 0.6, cosine 0.8, length
  // 100 and height 20, it begins 6 + 80 = 86 to the left and 60 further down.
  DrawTextAt(
      device_, texts_.Shorten(text, length),
      {x - ChartPixels(sine * height / 2 + cosine * back), y + ChartPixels(sine * back - rise)},
      texts_.Angle());
}

// Answers how much of a slanted text's width lies between its mark and the edge of the chart.
std::int32_t CAxisPainter::FitBesideMark(Size text, std::int32_t x, bool runsLeft) const {
  const auto [sine, cosine] = Slant(texts_.Angle());
  const double reach = std::abs(cosine) * text.width;
  const double beyond = reach + std::abs(sine) * text.height / 2 -
                        (runsLeft ? x - drawing_.Bounds.left : drawing_.Bounds.right - x);
  // With a reach of 80, a tilt of 6 and 66 pixels of room, 20 are beyond the edge, so a width of
  // 100 shrinks to 75. Where beyond is no less than reach, the factor would be zero or negative,
  // so the text keeps its width; this also rules out dividing by a reach of 0.
  const bool isCut = beyond > kRounded && beyond < reach;
  return isCut ? ChartPixels(text.width * (1 - beyond / reach)) : text.width;
}

void CAxisPainter::DrawHorizontalAxis(const Rect& band, const Rect& plot, bool atTop) const {
  if (!scale_.InUse || band.IsEmpty()) return;
  const std::int32_t length = band.Width() - dx_, rise = atTop ? dy_ : 0;
  const bool standsBetweenBars = !scale_.IsNumeric && HasTextsAtZero();
  const bool standsAboveAll = &scale_ == &drawing_.Chart.X && drawing_.IsAllNegative();
  // A line through the bars, away from its texts, has no ticks.
  const bool hasTicks = axis_.LineVisible && (&scale_ != &drawing_.Chart.X ||
                                              !drawing_.CrossesZero() || HasTextsAtZero());
  const Rect texts = band.MovedBy(0, textsDown_);
  // Counts marks as groups to find the value beside each name, so it has to advance before any
  // mark is skipped.
  std::int32_t index = 0;
  for (const ScaleMark& mark : ListMarksAcross(length)) {
    const std::int32_t x = band.left + mark.Position;
    const bool pointsUp =
        standsAboveAll || (standsBetweenBars && drawing_.Chart.GetValue(0, index) < 0);
    // The origin gets neither depth line nor grid line.
    const bool isOrigin = scale_.IsNumeric && mark.Position == 0;
    ++index;
    // A custom mark may lie beyond the range.
    if (x < band.left || x > band.right) continue;
    if (hasTicks && !mark.IsHidden) {
      DrawTickAcross(x, band, atTop, pointsUp);
      if (!isOrigin) DrawDepthLine({x, atTop ? band.bottom : band.top + 1});
    }
    if (axis_.TextVisible) DrawTextAcross(mark.Text, x, texts, atTop, pointsUp);
    if (axis_.CoordLineVisible && scale_.IsNumeric && !isOrigin) {
      device_.DrawPenVLine(x + dx_, plot.top + 1 - rise, plot.bottom - dy_ - rise,
                           axis_.CoordLinePen);
    }
  }
  for (const auto& [value, text, pen] : axis_.CoordLines) {
    if (!scale_.Holds(value)) continue;
    const std::int32_t x = band.left + scale_.Position(value, length);
    DrawTextAcross(text, x, band, atTop, standsAboveAll);
    device_.DrawPenVLine(x + dx_, plot.top + 1 - rise, plot.bottom - dy_ - rise, pen);
  }
  // The axis line comes last, so it lies over the ends of ticks and grid lines.
  if (axis_.LineVisible) DrawLineAcross(band, plot, atTop);
}

// --- an upright axis -------------------------------------------------------------------------

void CAxisPainter::DrawVerticalAxis(const Rect& band, const Rect& plot, bool onRight,
                                    bool isShifted) const {
  // Unlike the axis across, this one draws its line first, so the grid lines have to start beside
  // it.
  if (!scale_.InUse || band.IsEmpty()) return;
  const std::int32_t length = band.Height() - dy_;
  const std::int32_t x = onRight ? band.left - dx_ : band.right;
  const std::int32_t bottom = band.bottom - (isShifted ? dy_ : 0), top = bottom - length;
  if (axis_.LineVisible) {
    device_.DrawPenVLine(x, top, bottom + 1, axis_.LinePen);
    if (drawing_.Is3D) {
      // Outlines the side wall, from the front foot to the back and up to the front again.
      DrawLines({{x, bottom}, {x + dx_, bottom - dy_}, {x + dx_, top - dy_}, {x, top}},
                axis_.LinePen);
    }
  }

  // The ticks and texts of an axis on the right stand at the back wall.
  const std::int32_t rise = onRight ? dy_ : 0;
  const auto drawText = [&](std::u16string_view text, std::int32_t y) {
    const auto [width, height] = texts_.Measure(text);
    const std::int32_t gap = TickLength() + 2;
    const std::int32_t left = onRight ? band.left + gap : band.right - gap - width;
    const Rect& chart = drawing_.Bounds;
    const std::int32_t highest = y - rise - height / 2;
    // The text is pushed back into the chart at either edge. Should it be taller than the chart,
    // the top edge wins.
    texts_.Draw(text, {left, std::max(std::min(highest, chart.bottom - height), chart.top)},
                zrtaMiddleRight);
  };
  const auto drawGridLine = [&](std::int32_t y, const CPenData& pen) {
    device_.DrawPenHLine(y - dy_, plot.left + dx_ + PenWidthPixels(axis_.LinePen), plot.right, pen);
  };

  for (const ScaleMark& mark : ListReadableMarks(length, &Size::height)) {
    // Numbers count up from the bottom and names down from the top: position 50 is y 250 for a
    // number when the band ends at 300, but y 70 for a name when the top is 20.
    const std::int32_t y = scale_.IsNumeric ? band.bottom - mark.Position : top + mark.Position;
    // A custom mark may lie beyond the range.
    if (y < band.top || y > band.bottom) continue;
    // The lowest value has no tick, yet keeps its text.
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
    if (!scale_.Holds(value)) continue;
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
  // Turned by 90 degrees, the text runs upwards from its beginning, so width and height change
  // places. In a band from 100 to 300, a label 80 wide begins at 240 and ends at 160.
  const auto [width, height] = Measure(axis_.Label);
  DrawTextAt(device_, axis_.Label,
             {(band.left + band.right - height) / 2, (band.top + band.bottom + width) / 2}, 90);
}

}  // namespace ZRReuse
