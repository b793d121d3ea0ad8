/*
 * Lists a chart's series or groups as legend items, measures them, and draws as many as fit, in
 * rows along the bottom or in columns at the right. Both ways start from ListItems and shorten its
 * list with CutItems. Rows and columns are spans into the vector of items, so they must be made
 * anew after a cut. The sizes in the items have to be set before the items are shared out, because
 * FillRows goes by the widths and FillColumns by the heights.
 */
#include "Reuse/Chart/ChartLegend.h"

#include <algorithm>
#include <numeric>
#include <optional>

#include "Reuse/Chart/ChartTexts.h"
#include "Reuse/Draw/DrawShape.h"
#include "Reuse/Draw/Selections.h"
#include "Reuse/Draw/TextLayout.h"
#include "Reuse/Messages/Language.h"
#include "user_texts.h"

namespace ZRReuse {
namespace {

constexpr std::int32_t kGap = 4;

struct LegendItem {
  // Only Colored items get a swatch. Dots stand for the items that were cut, and record no region.
  enum Kind { Colored, Sum, Dots } kind;
  ChartItem subject;
  std::u16string label, value{};  // The value is empty when none is shown.
  Size size{};                    // A row needs the width, and a column the height.
};
using Items = std::span<const LegendItem>;

// Of the point types only bubbles show values, whatever the setting says.
bool ShowsValues(const CChartBaseImpl& chart) {
  return chart.Input.LegendValueVisible && (!IsXYType(chart.Type) || chart.Type == zrctBubble);
}

// The groups of a line have one colour, so they are listed only for their values.
bool ListsGroups(const CChartBaseImpl& chart) {
  // Stacked bars aren't among these, so their legend lists series.
  const bool areColored = chart.Type == zrctBarChart || chart.Type == zrctColumnChart;
  return chart.ColorsGroups() && (areColored || (IsLineType(chart.Type) && ShowsValues(chart)));
}

// Answers the sum of the series' values, unless all of them are null.
std::optional<double> FindTotal(const CChartBaseImpl& chart, std::int32_t series) {
  // This counts the nulls at the start only, so null, null, 5 gives 2 of 3 groups and the series
  // still has a total. The comparison below needs IsNull to answer false for the index behind the
  // last group.
  std::int32_t nulls = 0;
  while (chart.IsNull(series, nulls)) ++nulls;
  // Without the test for 0, a chart that has no groups would count as all null.
  if (nulls > 0 && nulls == chart.GroupCount) return std::nullopt;
  return chart.GetSeriesTotal(series);
}

// There are no items unless one of them has a text.
std::vector<LegendItem> ListItems(const CChartBaseImpl& chart) {
  const bool listsGroups = ListsGroups(chart);
  std::vector<LegendItem> items;
  const auto add = [&](LegendItem::Kind kind, ChartItem subject, std::u16string_view label,
                       std::optional<double> value) {
    items.push_back({kind, subject, std::u16string(label)});
    // A value is kept only where values are shown, so later code can take an empty one as "none".
    // The sum may have series -1, and then uses the format of series 0.
    if (ShowsValues(chart) && value)
      items.back().value = chart.FormatValue(std::max(subject.Series, 0), *value);
  };
  // Just one of the two loops runs, as listsGroups is part of both conditions.
  for (std::int32_t group = 0; listsGroups && group < chart.GroupCount; ++group) {
    // Listed groups belong to series 0. A null group keeps its item, but without a value.
    add(LegendItem::Colored, {0, group}, chart.GetGroupLabel(group),
        chart.IsNull(0, group) ? std::nullopt : std::optional(chart.GetValue(0, group)));
  }
  for (std::int32_t series = 0; !listsGroups && series < chart.SeriesCount; ++series) {
    const auto total = FindTotal(chart, series);
    const std::u16string_view label = chart.GetSeriesLabel(series);
    // A series is left out only when it has neither a label nor a total.
    if (total || !label.empty()) add(LegendItem::Colored, {series, -1}, label, total);
  }
  if (chart.Input.LegendShowSum && ShowsValues(chart)) {
    const platform::Text& label = chart.Input.LegendSumLabel;
    // This must be found before the sum is added. If no item shows a value, the sum shows none
    // either.
    const bool isKnown = std::ranges::any_of(items, [](auto& item) { return !item.value.empty(); });
    add(LegendItem::Sum, {listsGroups ? 0 : -1, -1},
        label.empty() ? GetLangString(TextId::Total) : label.str(),
        isKnown ? std::optional(chart.GetGrandTotal()) : std::nullopt);
  }
  const auto isBlank = [](const LegendItem& item) {
    return item.label.empty() && item.value.empty();
  };
  if (std::ranges::all_of(items, isBlank)) items.clear();
  return items;
}

// WholePoints answers at least 1, so a row is at least 2 high and DrawBottomLegend can divide by
// it. A font of 9 points gives rows of 18 and swatches of 54 / 4 = 13.
std::int32_t RowHeight(const ChartDrawing& drawing) {
  return 2 * WholePoints(drawing.Chart.Input.Font);
}
std::int32_t SwatchSize(const ChartDrawing& drawing) { return 3 * RowHeight(drawing) / 4; }
std::int32_t WidthOf(const ChartDrawing& drawing, std::u16string_view text) {
  return MeasureChartText(drawing.Chart.Input.Font, text).width;
}

void DrawSwatch(const ChartDrawing& drawing, const LegendItem& item, Point leftMiddle) {
  if (item.kind != LegendItem::Colored) return;
  const auto [index, group] = item.subject;
  const CChartSeriesImpl& series = drawing.Chart.Series(index);
  const bool isMarker = series.MarkerLegendShow && series.MarkerStyle != zrpmsNone;
  const std::int32_t size = SwatchSize(drawing);
  // The colour goes by the group's index when the item stands for a group. A line has one colour
  // for all its groups, so there the series' index is used.
  DrawFilledPointMarker(
      drawing.Device, Rect{0, 0, size, size}.MovedBy(leftMiddle.x, leftMiddle.y - size / 2),
      isMarker ? series.MarkerStyle : zrpmsSquare, isMarker ? series.MarkerPen : series.BorderPen,
      drawing.Chart.GetSeriesColor(group < 0 || IsLineType(series.ChartType) ? index : group));
}

// --- at the bottom ---------------------------------------------------------------------------

std::vector<Items> FillRows(Items items, std::int32_t width, std::int32_t mostInRow) {
  // A row takes items while they fit, but at least one, even if that is too wide; otherwise the
  // loop wouldn't end. With a width of 100, three items of 40 give rows of 2 and 1. The count
  // starts at 1, so a mostInRow of 0 sets no limit.
  std::vector<Items> rows;
  while (!items.empty()) {
    std::int32_t count = 1, used = items[0].size.width;
    while (count < std::ssize(items) && count != mostInRow &&
           (used += items[count].size.width) <= width) {
      ++count;
    }
    rows.push_back(items.first(count));
    items = items.subspan(count);
  }
  return rows;
}

void DrawRow(const ChartDrawing& drawing, Items items, std::int32_t top) {
  const std::int32_t bottom = top + RowHeight(drawing);
  // The sum of both edges less the widths, halved, is where a centred row begins. Bounds from 0 to
  // 200 and widths of 60 and 40 give (200 - 100) / 2 = 50.
  std::int32_t x = drawing.Bounds.left + drawing.Bounds.right;
  for (const LegendItem& item : items) x -= item.size.width;
  x /= 2;
  for (const LegendItem& item : items) {
    // These offsets must match the width that DrawBottomLegend adds up for an item, or neighbours
    // would overlap.
    DrawSwatch(drawing, item, {x + 2 * kGap, (top + bottom) / 2});
    const std::int32_t left = x + 3 * kGap + SwatchSize(drawing);
    const std::int32_t right = left + WidthOf(drawing, item.label);
    // x moves on before the value is drawn, since the value ends where the next item begins.
    x += item.size.width;
    DrawChartText(drawing.Device, item.label, {left, top, right, bottom}, {});
    DrawChartText(drawing.Device, item.value, {right + kGap, top, x, bottom}, {});
  }
}

// --- at the right ----------------------------------------------------------------------------

std::int32_t HeightOf(Items items) {
  std::int32_t height = 0;
  for (const LegendItem& item : items) height += item.size.height;
  return height;
}

// Columns are filled one after the other, until the items or the columns run out.
struct Filling {
  std::size_t items = 0, columns = 0;
};

Filling FillColumns(Items items, std::int32_t room, std::size_t mostColumns) {
  // The count of columns starts at 1, so a mostColumns of 0 is never met and sets no limit. With a
  // room of 100, at most 2 columns and five items of 40, each column takes two, and the answer is
  // 4 items in 2 columns.
  Filling filled{0, 1};
  for (std::int32_t used = 0; filled.items < items.size(); ++filled.items) {
    const std::int32_t height = items[filled.items].size.height;
    // An item higher than the room still gets a place at the top of a column.
    if (used > 0 && used + height > room) {
      if (filled.columns == mostColumns) break;
      ++filled.columns;
      used = 0;
    }
    used += height;
  }
  return filled;
}

// The sum stays the last item, and the item before it becomes the dots.
void CutItems(std::vector<LegendItem>& items, std::size_t count) {
  // The count is what remains, with the dots and the sum included, and must be at least 1. Six
  // items and a sum cut to 4 leave two items, the dots and the sum.
  if (count == items.size()) return;
  const std::size_t sums = items.back().kind == LegendItem::Sum;
  items.erase(items.begin() + (count - sums), items.end() - sums);
  // Only the sum is left here, and the callers then draw nothing.
  if (count <= sums) return;
  LegendItem& last = items[count - sums - 1];
  // The dots keep the size of the item they replace, so the heights that FillColumns added up
  // still hold.
  last = {LegendItem::Dots, {}, u"... ...", {}, last.size};
}

// The columns are equally long. The short one is the last, unless the sum stands there.
std::vector<Items> ShareOut(Items items, std::size_t count) {
  // This rounds up, and reads the items and the count as they are at each call. Seven items with a
  // sum in 3 columns put the last 3 aside, and the other 4 make two columns of 2.
  const auto perColumn = [&] { return (items.size() + count - 1) / count; };
  Items withSum;
  if (items.back().kind == LegendItem::Sum && count > 1) {
    withSum = items.last(perColumn());
    items = items.first(items.size() - withSum.size());
    --count;
  }
  std::vector<Items> columns;
  // The length is fixed before the loop, which changes both the items and the count. Late columns
  // may stay empty, as when 5 items in 4 columns give 2, 2, 1 and 0.
  for (const std::size_t length = perColumn(); count > 0; --count) {
    columns.push_back(items.first(std::min(length, items.size())));
    items = items.subspan(columns.back().size());
  }
  if (!withSum.empty()) columns.push_back(withSum);
  return columns;
}

void DrawColumn(const ChartDrawing& drawing, Items items, Point topLeft, std::int32_t width,
                std::int32_t widestLabel) {
  const std::int32_t left = topLeft.x + kGap, right = topLeft.x + width - kGap;
  const std::int32_t labelLeft = left + SwatchSize(drawing) + kGap;
  // The label may run kGap past the widest one, but not beyond the column's inner edge by more
  // than that.
  const std::int32_t labelRight = std::min(labelLeft + widestLabel + kGap, right + kGap);
  std::int32_t top = topLeft.y;
  for (const LegendItem& item : items) {
    const std::int32_t bottom = top + item.size.height;
    DrawSwatch(drawing, item, {left, (top + bottom) / 2});
    if (item.kind == LegendItem::Sum) drawing.Device.DrawPenHLine(top, left, right, {0.5});
    // Only an item higher than one row is wrapped. Others stay on one line and end in an ellipsis
    // if they are cut.
    DrawChartText(drawing.Device, item.label, {labelLeft, top, labelRight, bottom},
                  {.WordWrap = item.size.height > RowHeight(drawing), .EndEllipsis = 1});
    DrawChartText(drawing.Device, item.value, {labelRight, top, right, bottom},
                  {.EndEllipsis = 1, .TextAlign = zrtaMiddleRight});
    if (drawing.Regions && item.kind != LegendItem::Dots) {
      drawing.Regions->Legend.push_back({item.subject, {left, top, right, bottom}});
    }
    top = bottom;
  }
}

}  // namespace

std::int32_t DrawBottomLegend(const ChartDrawing& drawing) {
  auto items = ListItems(drawing.Chart);
  // The gap above the rows counts towards the half. A height of 200 with rows of 18 allows (100 -
  // 4) / 18 = 5 rows.
  const std::int32_t mostRows = (drawing.Bounds.Height() / 2 - kGap) / RowHeight(drawing);
  if (items.empty() || mostRows < 1) return 0;
  const auto fillRows = [&] {
    for (LegendItem& item : items) {
      item.size.width = SwatchSize(drawing) + 3 * kGap + WidthOf(drawing, item.label);
      if (ShowsValues(drawing.Chart)) item.size.width += kGap + WidthOf(drawing, item.value);
    }
    return FillRows(items, drawing.Bounds.Width(), drawing.Chart.Input.LegendColumnCount);
  };
  auto rows = fillRows();
  if (std::ssize(rows) > mostRows) {
    // The first item of the first surplus row has the index that equals the number of items before
    // it. Each pass cuts one more and fills the rows again. A single item makes one row, so the
    // loop ends.
    std::size_t count = rows[mostRows].data() - items.data();
    // The dots and the sum may be wider than the items whose places they take.
    for (; std::ssize(rows) > mostRows; --count) {
      CutItems(items, count);
      rows = fillRows();
    }
  }
  // Dots or a sum alone aren't worth a legend.
  if (items[0].kind != LegendItem::Colored) return 0;

  const std::int32_t height = static_cast<std::int32_t>(rows.size()) * RowHeight(drawing);
  std::int32_t top = drawing.Bounds.bottom - height;
  for (const Items row : rows) {
    DrawRow(drawing, row, top);
    top += RowHeight(drawing);
  }
  return height + kGap;
}

std::int32_t DrawRightLegend(const ChartDrawing& drawing) {
  const ChartInput& input = drawing.Chart.Input;
  const Rect& bounds = drawing.Bounds;
  auto items = ListItems(drawing.Chart);
  std::int32_t widestLabel = 0, widestValue = 0;
  for (LegendItem& item : items) {
    const Size text =
        CalcFormattedTextSize(item.label, bounds.Width() / 3, {.WordWrap = 1}, input.Font);
    item.size = {LimitedDistance(text.width),
                 std::max(LimitedDistance(text.height) + 2, RowHeight(drawing))};
    widestLabel = std::max(widestLabel, item.size.width);
    widestValue = std::max(widestValue, WidthOf(drawing, item.value));
  }
  const std::int32_t room = bounds.Height() - 2 * kGap;
  if (items.empty() || items[0].size.height > room) return 0;

  // A negative column count acts like 0. No more columns are wanted than there are items.
  const std::size_t wanted =
      std::min<std::size_t>(std::max(input.LegendColumnCount, 0), items.size());
  const Filling filled = FillColumns(items, room, wanted);
  CutItems(items, filled.items);
  if (items[0].kind != LegendItem::Colored) return 0;
  const auto columns = ShareOut(items, wanted ? wanted : filled.columns);

  std::int32_t height = 0;
  for (const Items column : columns) height = std::max(height, HeightOf(column) + 2 * kGap);
  height = std::min(height, bounds.Height());
  const auto count = static_cast<std::int32_t>(columns.size());
  const std::int32_t values = ShowsValues(drawing.Chart) ? 5 + widestValue + kGap : 0;
  const std::int32_t fullWidth = SwatchSize(drawing) + 2 * kGap + widestLabel + 5 + values;
  // All columns together take at most two thirds of the chart's width.
  const std::int32_t columnWidth = std::min(fullWidth, (2 * bounds.Width() / 3 - kGap) / count);
  // The labels alone give up what a column lacks, so the values keep their room.
  widestLabel -= fullWidth - columnWidth;
  // A label is unreadable with less than two thirds of its width. One of 90 needs 60. The legend
  // is dropped when this holds for more than half of the items.
  const auto isUnreadable = [&](const LegendItem& item) {
    return 3 * widestLabel < 2 * item.size.width;
  };
  if (2 * std::ranges::count_if(items, isUnreadable) > std::ssize(items)) return 0;
  const std::int32_t width = count * columnWidth + kGap;

  const Rect frame =
      Rect{-width, 0, 0, height}.MovedBy(bounds.right, (bounds.top + bounds.bottom - height) / 2);
  if (input.Series[0].BorderPen.Width > 0) {
    const PenSelection pen(drawing.Device, input.Series[0].BorderPen);
    drawing.Device.FrameRectangle(frame);
  }
  for (std::int32_t i = 0; i < count && columnWidth > 0; ++i) {
    DrawColumn(drawing, columns[i], {frame.left + i * columnWidth, frame.top + kGap}, columnWidth,
               widestLabel);
  }
  return width;
}

}  // namespace ZRReuse
