/*
 * Records the places of a chart's items during a paint, and looks them up by point and detail row
 * to choose the cursor and the tooltip.
 */
#include "Viewer/Display/Tree/CDispChart.h"

namespace ZRDisplay {

void CDispChart::Draw(const CellPaint& paint) {
  // Pages that are made later must not record their own places.
  struct Recording {
    ZRReuse::ChartHitRegions& regions;
    // The destructor ends the recording once the base class has painted, also when that throws.
    ~Recording() { regions.ResetHitRegions(); }
  } const recording{chart_.HitRegions};
  chart_.HitRegions.BeginHitRegions(paint.Counter, chart_.GetDetailRowNo());
  CDispControl::Draw(paint);
}

std::optional<ZRReuse::Cursor> CDispChart::CursorAt(Point point) {
  const std::int32_t row = chart_.GetDetailRowNo();
  // Series go before the legend. An item without a cursor handle of its own leaves the choice to
  // the control's cursor.
  if (chart_._SeriesCursorHandle() && chart_.HitRegions.HitTestSeries(point, row).IsHit()) {
    return CursorOfHandle(chart_._SeriesCursorHandle());
  }
  if (chart_._LegendCursorHandle() && chart_.HitRegions.HitTestLegend(point, row).IsHit()) {
    return CursorOfHandle(chart_._LegendCursorHandle());
  }
  return CDispControl::CursorAt(point);
}

CDispControl::Tooltip CDispChart::TooltipAt(Point point) {
  constexpr std::int32_t kAboveMouse = 24;
  if (!chart_.HasTooltipTexts()) return {};
  const std::int32_t row = chart_.GetDetailRowNo();
  const ZRReuse::ChartItem item = chart_.HitRegions.HitTestSeries(point, row);
  if (!item.IsHit()) return {};
  return {chart_.GetSeriesTooltipText(item, row), {point.x, point.y - kAboveMouse}, true};
}

}  // namespace ZRDisplay
