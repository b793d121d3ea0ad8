#include "Reuse/Chart/DrawChart.h"

#include "Reuse/Chart/AxesAndPlot.h"
#include "Reuse/Chart/ChartLegend.h"
#include "Reuse/Chart/ChartSteps.h"
#include "Reuse/Chart/ChartTexts.h"
#include "Reuse/Chart/PiePainter.h"
#include "Reuse/Draw/Selections.h"
#include "Reuse/Messages/CZRException.h"

namespace ZRReuse {
namespace {

constexpr std::uint32_t kStandsAlone = 26082, kMixesPoints = 26083, kMixesDirections = 26084;
constexpr std::uint32_t kTooManyValues = 26161;
constexpr std::int32_t kGap = 8;  // This much is left free beside the legend and around the title.

bool StandsAlone(ZRChartType type) { return type == zrctPieChart || IsPercentType(type); }

void DrawParts(ChartDrawing& drawing) {
  Rect rest = drawing.Bounds;
  const ChartInput& input = drawing.Chart.Input;
  const std::int32_t titleHeight =
      input.Title.empty() ? 0 : MeasureChartText(input.TitleFont, input.Title).height + kGap;
  ChooseSteps(drawing, {rest.Width(), rest.Height() - titleHeight});

  if (input.LegendVisible && input.LegendAtBottom) {
    if (const std::int32_t height = DrawBottomLegend(drawing)) rest.bottom -= height + kGap;
  } else if (input.LegendVisible) {
    if (const std::int32_t width = DrawRightLegend(drawing)) rest.right -= width + kGap;
  }
  if (titleHeight) {
    const FontSelection font(drawing.Device, input.TitleFont);
    DrawCenteredText(drawing.Device, input.Title,
                     {rest.left, rest.top, rest.right, rest.top + titleHeight});
    rest.top += titleHeight;
  }

  if (rest.IsEmpty()) return;
  if (drawing.Chart.Type == zrctPieChart) return PaintPies(drawing, rest);
  if (IsHorizontalType(drawing.Chart.Type)) return DrawHorizontalBarChart(drawing, rest);
  DrawVerticalChart(drawing, rest);
}

}  // namespace

std::uint32_t FindTypeConflict(std::span<const CChartSeriesImpl> series) {
  for (const CChartSeriesImpl& other : series) {
    const ZRChartType first = series[0].ChartType, type = other.ChartType;
    if (type != first && (StandsAlone(first) || StandsAlone(type))) return kStandsAlone;
    if (IsXYType(first) != IsXYType(type)) return kMixesPoints;
    if (IsHorizontalType(first) != IsHorizontalType(type)) return kMixesDirections;
  }
  return 0;
}

void DrawChart(CDrawDevice& device, const Rect& rect, const ChartInput& input,
               const CChartData& data, ChartRegions* regions) {
  if (regions) *regions = {};
  if (input.Series.empty() || rect.IsEmpty()) return;
  const FontSelection font(device, input.Font);
  std::uint32_t message = FindTypeConflict(input.Series);
  if (!message && !CChartBaseImpl::Accepts(input, data)) message = kTooManyValues;
  if (message) return DrawCenteredText(device, GetLangString(message), rect);

  const PenSelection pen(device, CPenData{});
  // The last lines of a plot lie on its right and bottom edges.
  const ClipSelection clip(device, Rect{rect.left, rect.top, rect.right + 1, rect.bottom + 1});
  CChartBaseImpl chart(input, data);
  ChartDrawing drawing(device, rect, chart, regions);
  try {
    DrawParts(drawing);
  } catch (const CZRException&) {  // The page goes on with as much of the chart as there is.
  }
}

}  // namespace ZRReuse
