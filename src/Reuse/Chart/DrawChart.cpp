#include "Reuse/Chart/DrawChart.h"

#include "Reuse/Chart/AxesAndPlot.h"
#include "Reuse/Chart/ChartLegend.h"
#include "Reuse/Chart/ChartSteps.h"
#include "Reuse/Chart/ChartTexts.h"
#include "Reuse/Chart/PiePainter.h"
#include "Reuse/Draw/Selections.h"
#include "Reuse/Draw/TextLayout.h"
#include "Reuse/Messages/CZRException.h"
#include "user_texts.h"

namespace ZRReuse {
namespace {

constexpr std::int32_t kGap = 8;  // This much is left free beside the legend and around the title.

bool StandsAlone(ZRChartType type) { return type == zrctPieChart || IsPercentType(type); }

// Draws the title at the top of the room and answers the height that it takes. One that is too long
// for a line takes more of them.
std::int32_t DrawTitle(const ChartDrawing& drawing, const Rect& room) {
  const platform::Text& title = drawing.Chart.Input.Title;
  const Font* const font = drawing.Chart.Input.TitleFont;
  if (title.empty()) return 0;
  const Size line = MeasureChartText(font, title);
  const CTextFormatData format{.WordWrap = line.width > room.Width(),
                               .TextAlign = zrtaMiddleCenter};
  const std::int32_t text = format.WordWrap
                                ? CalcFormattedTextSize(title, room.Width(), format, font).height
                                : line.height;
  const std::int32_t height = LimitedDistance(text) + kGap;
  const FontSelection selection(drawing.Device, font);
  DrawChartText(drawing.Device, title, {room.left, room.top, room.right, room.top + height},
                format);
  return height;
}

void DrawParts(ChartDrawing& drawing) {
  Rect rest = drawing.Bounds;
  const ChartInput& input = drawing.Chart.Input;
  if (input.LegendVisible && input.LegendAtBottom) {
    if (const std::int32_t height = DrawBottomLegend(drawing)) rest.bottom -= height + kGap;
  } else if (input.LegendVisible) {
    if (const std::int32_t width = DrawRightLegend(drawing)) rest.right -= width + kGap;
  }
  const std::int32_t titleHeight = DrawTitle(drawing, rest);
  rest.top += titleHeight;
  ChooseSteps(drawing, {drawing.Bounds.Width(), drawing.Bounds.Height() - titleHeight});

  if (rest.IsEmpty()) return;
  if (drawing.Chart.Type == zrctPieChart) return PaintPies(drawing, rest);
  if (IsHorizontalType(drawing.Chart.Type)) return DrawHorizontalBarChart(drawing, rest);
  DrawVerticalChart(drawing, rest);
}

}  // namespace

std::optional<TextId> FindTypeConflict(std::span<const CChartSeriesImpl> series) {
  for (const CChartSeriesImpl& other : series) {
    const ZRChartType first = series[0].ChartType, type = other.ChartType;
    if (type != first && (StandsAlone(first) || StandsAlone(type)))
      return TextId::PieChartStandsAlone;
    if (IsXYType(first) != IsXYType(type)) return TextId::ScatterChartStandsAlone;
    if (IsHorizontalType(first) != IsHorizontalType(type))
      return TextId::HorizontalChartStandsAlone;
  }
  return std::nullopt;
}

void DrawChart(CDrawDevice& device, const Rect& rect, const ChartInput& input,
               const CChartData& data, ChartRegions* regions) {
  if (regions) *regions = {};
  if (input.Series.empty() || rect.IsEmpty()) return;
  const FontSelection font(device, input.Font);
  std::optional<TextId> message = FindTypeConflict(input.Series);
  if (!message && !CChartBaseImpl::Accepts(input, data)) message = TextId::ChartTooFull;
  if (message) return DrawCenteredText(device, GetLangString(*message), rect);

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
