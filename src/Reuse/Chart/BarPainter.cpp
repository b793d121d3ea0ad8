#include "Reuse/Chart/BarPainter.h"

#include <algorithm>

#include "Reuse/Chart/ChartColors.h"
#include "Reuse/Chart/ChartTexts.h"
#include "Reuse/Draw/DrawShape.h"
#include "Reuse/Draw/Selections.h"

namespace ZRReuse {
namespace {

struct Bar {
  ChartItem item;
  Rect rect;
  bool hangs;           // It reaches from 0 towards lower values.
  bool begins = false;  // It begins beside no axis and no other bar, so it has an outline there.
};

// Answers the rectangle around both. Empty ones count too, for they are bars of the value 0.
Rect Around(const Rect& a, const Rect& b) {
  return {std::min(a.left, b.left), std::min(a.top, b.top), std::max(a.right, b.right),
          std::max(a.bottom, b.bottom)};
}

// Bars are placed along the axis of groups and along that of values. Only RectOf and the labels
// know which of the two runs across.
class BarPainter {
 public:
  BarPainter(const ChartDrawing& drawing, const CChartTypeGroup& types, const Rect& plot)
      : drawing_(drawing),
        device_(drawing.Device),
        chart_(drawing.Chart),
        types_(types),
        isAcross_(IsHorizontalType(types.Type)),
        isStacked_(IsStackedType(types.Type)),
        front_(FrontOf(plot)),
        valueLength_(isAcross_ ? front_.Width() : front_.Height()),
        thinnest_(ThicknessOfThinnest()) {}

  void Paint() {
    std::vector<std::vector<Bar>> groups;
    for (std::int32_t group = 0; group < chart_.GroupCount; ++group) {
      groups.push_back(isStacked_ ? PlaceStack(group) : PlaceSideBySide(group));
    }
    // In 3D a bar covers the top of the one below it.
    if (isAcross_ && drawing_.Is3D) std::ranges::reverse(groups);
    for (const auto& bars : groups) {
      const Bar* const last = isStacked_ ? LastVisible(bars) : nullptr;
      for (const Bar& bar : bars) DrawBar(bar, !isStacked_ || &bar == last);
    }
    for (const auto& bars : groups) {
      if (!bars.empty()) DrawLabels(bars);
    }
  }

 private:
  // Answers the part of the plot in which the bars' front faces lie.
  Rect FrontOf(Rect plot) const {
    plot.right -= drawing_.Depth.width;
    if (isAcross_ && chart_.Y.InUse) {
      plot.bottom -= drawing_.Depth.height;
    } else {
      plot.top += drawing_.Depth.height;
    }
    return plot;
  }

  std::int32_t GroupLength() const { return isAcross_ ? front_.Height() : front_.Width(); }

  // The places fall between pixels, so bars of one chart may differ by a pixel.
  std::int32_t ThicknessOfThinnest() const {
    std::int32_t thinnest = GroupLength();
    for (std::int32_t group = 0; group < chart_.GroupCount; ++group) {
      const GroupBand band = drawing_.GetGroupBand(GroupLength(), group);
      thinnest = std::min(thinnest, (band.end - band.start) / drawing_.CountBarSlots());
    }
    return thinnest;
  }

  static const Bar* LastVisible(const std::vector<Bar>& bars) {
    const auto isVisible = [](const Bar& bar) { return !bar.rect.IsEmpty(); };
    const auto last = std::find_if(bars.rbegin(), bars.rend(), isVisible);
    return last == bars.rend() ? bars.data() : &*last;
  }

  // The ends are positions on the axis of values, in either order.
  Rect RectOf(std::int32_t group, std::int32_t slot, std::int32_t from, std::int32_t to) const {
    const GroupBand band = drawing_.GetGroupBand(GroupLength(), group);
    const std::int64_t width = band.end - band.start, slots = drawing_.CountBarSlots();
    slot += drawing_.FirstBarSlot(&types_);
    const auto start = static_cast<std::int32_t>(band.start + width * slot / slots);
    const auto end = static_cast<std::int32_t>(band.start + width * (slot + 1) / slots);
    const std::int32_t low = std::clamp(std::min(from, to), 0, valueLength_);
    const std::int32_t high = std::clamp(std::max(from, to), 0, valueLength_);
    return isAcross_ ? Rect{low, start, high, end}.MovedBy(front_.left, front_.top)
                     : Rect{start, -high, end, -low}.MovedBy(front_.left, front_.bottom);
  }

  std::vector<Bar> PlaceSideBySide(std::int32_t group) const {
    std::vector<Bar> bars;
    std::int32_t slot = 0;
    for (const std::int32_t series : types_.Series) {
      const std::int32_t own = slot++;
      if (chart_.IsNull(series, group)) continue;
      const CChartScale& scale = chart_.ValueScale(series);
      const double value = chart_.GetValue(series, group);
      const Rect rect =
          RectOf(group, own, scale.Position(0, valueLength_), scale.Position(value, valueLength_));
      bars.push_back(
          {{series, group}, rect, scale.Min < 0 && value < 0, !drawing_.HasAxisAtZero(scale)});
    }
    if (isAcross_) std::ranges::reverse(bars);
    return bars;
  }

  // Values above 0 pile up from there, and those below it downwards. The bars are listed from the
  // lowest to the highest.
  std::vector<Bar> PlaceStack(std::int32_t group) const {
    const bool isPercent = IsPercentType(types_.Type);
    if (isPercent && types_.Sums[group].Magnitude() == 0) return {};
    const CChartScale& scale = chart_.ValueScale(types_.Series[0]);
    struct Pile {
      std::int32_t end;
      double sum = 0;
    };
    const std::int32_t zero = scale.Position(0, valueLength_);
    Pile above{zero}, below{zero};
    std::vector<Bar> bars;
    for (const std::int32_t series : types_.Series) {
      if (chart_.IsNull(series, group)) continue;
      const double value =
          isPercent ? 100 * chart_.GetShareOfGroup(series, group) : chart_.GetValue(series, group);
      const bool hangs = value < 0;
      Pile& pile = hangs ? below : above;
      pile.sum += value;
      const std::int32_t start = pile.end;
      // From an axis that begins at 0, equal values get equal lengths.
      pile.end = scale.Min == 0 && !hangs ? ChartPixels(start + scale.Position(value, valueLength_))
                                          : scale.Position(pile.sum, valueLength_);
      bars.push_back({{series, group},
                      RectOf(group, 0, start, pile.end),
                      hangs,
                      start == zero && !drawing_.HasAxisAtZero(scale)});
    }
    const auto rising =
        std::stable_partition(bars.begin(), bars.end(), [](const Bar& bar) { return bar.hangs; });
    std::reverse(bars.begin(), rising);
    return bars;
  }

  void DrawFace(Point from, Point to, OLE_COLOR color) const {
    const auto [dx, dy] = drawing_.Depth;
    const Point corners[] = {from, {from.x + dx, from.y - dy}, {to.x + dx, to.y - dy}, to};
    const FillColorSelection fill(device_, color);
    const PenSelection pen(device_, CPenData{1, color});
    DrawPolygon(device_, corners);
  }

  // The end of a bar within a stack is covered by the next one.
  void DrawBar(const Bar& bar, bool showsEnd) const {
    const auto& [left, top, right, bottom] = bar.rect;
    const bool isByGroup = chart_.ColorsGroups() && !isStacked_;
    const OLE_COLOR color = chart_.GetSeriesColor(isByGroup ? bar.item.Group : bar.item.Series);
    if (drawing_.Is3D && (showsEnd || !bar.rect.IsEmpty())) {
      if (showsEnd || isAcross_) DrawFace({right - 1, top}, {left, top}, LightenColor(color));
      if (showsEnd || !isAcross_)
        DrawFace({right - 1, top}, {right - 1, bottom - 1}, DarkenColor(color));
    }
    if (!bar.rect.IsEmpty()) device_.FillRect(bar.rect, color);
    // On a thin bar the outline would leave nothing of its colour.
    const CPenData& border = chart_.Series(bar.item.Series).BorderPen;
    if (!drawing_.Is3D && !bar.rect.IsEmpty() && thinnest_ >= 4 * PenWidthPixels(border)) {
      constexpr int kAllSides = zrbsDrawLeft | zrbsDrawTop | zrbsDrawRight | zrbsDrawBottom;
      const int onAxis = isAcross_ ? (bar.hangs ? zrbsDrawRight : zrbsDrawLeft)
                                   : (bar.hangs ? zrbsDrawTop : zrbsDrawBottom);
      const int sides = bar.begins ? kAllSides : kAllSides & ~onAxis;
      device_.DrawRectSides(bar.rect, static_cast<ZRBorderStyles>(sides), border);
    }
    drawing_.AddPlotRegion(bar.item, bar.rect);
  }

  // The first series decides whether the bars of a group share one label, which is its own.
  void DrawLabels(const std::vector<Bar>& bars) const {
    const std::int32_t first = types_.Series[0];
    if (isStacked_ && !chart_.HasDataLabels(first)) return;
    if (isStacked_ ? !chart_.Series(first).LabelInBar : chart_.Series(first).LabelAsGroup) {
      const bool hangs =
          std::ranges::any_of(bars, &Bar::hangs) &&
          std::ranges::all_of(bars, [](const Bar& bar) { return bar.hangs || bar.rect.IsEmpty(); });
      Bar all{{first, bars[0].item.Group}, bars[0].rect, hangs};
      for (const Bar& bar : bars) all.rect = Around(all.rect, bar.rect);
      return DrawLabelOutside(all);
    }
    for (const Bar& bar : bars) {
      const bool isInside = isStacked_ || chart_.Series(bar.item.Series).LabelInBar;
      isInside ? DrawLabelInBar(bar) : DrawLabelOutside(bar);
    }
  }

  // A label that is longer than its bar goes on beyond the bar's end. Within a stack other pieces
  // are there, so it takes the other direction, or is left out. So are the labels of the thinnest
  // bars, which would cover each other.
  void DrawLabelInBar(const Bar& bar) const {
    const std::u16string text = chart_.GetDataLabelText(bar.item.Series, bar.item.Group);
    const Size size = MeasureChartText(device_.CurrentFont(), text);
    const std::int32_t length = isAcross_ ? bar.rect.Width() : bar.rect.Height();
    const std::int32_t thickness = isAcross_ ? bar.rect.Height() : bar.rect.Width();
    const bool isTurned = isStacked_ && size.width > length;
    constexpr std::int32_t kAroundDigits = 3;  // A line is so much higher than its digits.
    if (isTurned ? size.width > thickness || size.height - kAroundDigits > length
                 : 3 * thickness < size.height) {
      return;
    }
    const bool isLevel = isAcross_ != isTurned;
    DrawChartText(
        device_, text, RoomInBar(bar, isLevel ? size : Size{size.height, size.width}),
        {.TextAlign = zrtaMiddleCenter, .TextOrientation = isLevel ? zrtoDefault : zrtoD2UL2R1});
  }

  // Answers the bar's rectangle, with as much more room as a label of that size needs.
  Rect RoomInBar(const Bar& bar, Size label) const {
    const auto& [left, top, right, bottom] = bar.rect;
    const std::int32_t width = std::max(label.width, bar.rect.Width());
    const std::int32_t height = std::max(label.height, bar.rect.Height());
    Point corner{(left + right - width) / 2, (top + bottom - height) / 2};
    constexpr std::int32_t kGap = 3;  // So far from 0 the label is clear of the axis.
    if (!isStacked_ && isAcross_ && width > bar.rect.Width())
      corner.x = bar.hangs ? right - kGap - width : left + kGap;
    if (!isStacked_ && !isAcross_ && height > bar.rect.Height())
      corner.y = bar.hangs ? top + kGap : bottom - kGap - height;
    const Rect& chart = drawing_.Bounds;
    return Rect{0, 0, width, height}.MovedBy(
        std::max(std::min(corner.x, chart.right - width), chart.left),
        std::max(std::min(corner.y, chart.bottom - height), chart.top));
  }

  void DrawLabelOutside(const Bar& bar) const {
    const auto& [left, top, right, bottom] = bar.rect;
    const auto [dx, dy] = drawing_.Depth;
    const std::u16string text = chart_.GetDataLabelText(bar.item.Series, bar.item.Group);
    const auto [width, height] = MeasureChartText(device_.CurrentFont(), text);
    Point foot = isAcross_   ? Point{right + dx + 4 + width / 2, (height + top + bottom - dy) / 2}
                 : bar.hangs ? Point{(dx + left + right) / 2, bottom + height}
                             : Point{(dx + left + right) / 2, top - dy - 2};
    const double angle = chart_.Series(bar.item.Series).LabelTextAngle;
    // A wide label keeps clear of the axis' texts.
    if (!isAcross_ && angle == 0) foot.x = std::max(foot.x, front_.left + 3 + width / 2);
    DrawLabelAbove(device_, text, foot, angle, drawing_.Bounds);
  }

  const ChartDrawing& drawing_;
  CDrawDevice& device_;
  const CChartBaseImpl& chart_;
  const CChartTypeGroup& types_;
  const bool isAcross_, isStacked_;
  const Rect front_;
  const std::int32_t valueLength_, thinnest_;
};

}  // namespace

void PaintBars(const ChartDrawing& drawing, const CChartTypeGroup& types, const Rect& plot) {
  BarPainter(drawing, types, plot).Paint();
}

}  // namespace ZRReuse
