#include "Reuse/Chart/PiePainter.h"

#include <algorithm>

#include "Reuse/Chart/ChartTexts.h"
#include "Reuse/Draw/Selections.h"

namespace ZRReuse {
namespace {

std::vector<PieSlice> CutSlices(const CChartBaseImpl& chart, std::int32_t group) {
  const double total = chart.GetTypeGroupTotal(0, group);
  std::vector<PieSlice> slices;
  double sum = 0, start = 0;
  for (std::int32_t series = 0; total > 0 && series < chart.SeriesCount; ++series) {
    sum += chart.GetValue(series, group);
    const double end = sum / total * 360;
    slices.push_back({series, start, end, chart.GetDataLabelText(series, group)});
    start = end;
  }
  return slices;
}

// Pies stand in rows of equal cells, of which texts take a part.
struct PieGrid {
  const Rect plot;
  const std::int32_t pies;

  std::int32_t SizeOfPies(std::int32_t rows, Size texts) const {
    const std::int32_t columns = (pies + rows - 1) / rows;
    return std::min(plot.Width() / columns - texts.width, plot.Height() / rows - texts.height);
  }

  // Answers the fewest rows that give the largest pies.
  std::int32_t ChooseRows(Size texts) const {
    std::int32_t best = 1;
    for (std::int32_t rows = 2; rows <= pies; ++rows) {
      if (SizeOfPies(rows, texts) > SizeOfPies(best, texts)) best = rows;
    }
    return best;
  }
};

}  // namespace

void PaintPies(const ChartDrawing& drawing, const Rect& plot) {
  const CChartBaseImpl& chart = drawing.Chart;
  if (chart.GroupCount == 0) return;
  std::vector<ChartPie> pies;
  Size labelRoom;
  std::int32_t titleHeight = 0;
  for (std::int32_t group = 0; group < chart.GroupCount; ++group) {
    pies.push_back({group, CutSlices(chart, group)});
    for (const PieSlice& slice : pies.back().slices) {
      const Size size = MeasureChartText(chart.Input.ValueFont, slice.label);
      labelRoom = {std::max(labelRoom.width, size.width), std::max(labelRoom.height, size.height)};
    }
    for (const Font* font : {chart.Input.Font, chart.Input.ValueFont}) {
      titleHeight =
          std::max(titleHeight, MeasureChartText(font, chart.GetGroupLabel(group)).height);
    }
  }

  const PieGrid grid{plot, chart.GroupCount};
  const Size texts =
      ChartPie{.labelRoom = labelRoom, .titleHeight = titleHeight}.SizeOfTexts(drawing.Is3D);
  std::int32_t rows = grid.ChooseRows(texts);
  if (grid.SizeOfPies(rows, texts) <= 0) {  // The labels would leave nothing of the pies.
    labelRoom = {};
    for (ChartPie& pie : pies) {
      for (PieSlice& slice : pie.slices) slice.label.clear();
    }
    rows = grid.ChooseRows({});
  }
  const std::int32_t columns = (chart.GroupCount + rows - 1) / rows;
  const auto x = [&](std::int64_t column) {
    return plot.left + ChartPixels(column * plot.Width() / columns);
  };
  const auto y = [&](std::int64_t row) {
    return plot.top + ChartPixels(row * plot.Height() / rows);
  };
  const FontSelection font(drawing.Device, chart.Input.ValueFont);
  for (ChartPie& pie : pies) {
    if (pie.slices.empty()) continue;
    const std::int32_t row = pie.group / columns, column = pie.group % columns;
    pie.cell = {x(column), y(row), x(column + 1), y(row + 1)};
    pie.labelRoom = labelRoom;
    pie.titleHeight = titleHeight;
    drawing.Is3D ? Draw3DPie(drawing, pie) : DrawFlatPie(drawing, pie);
  }
}

void AddSliceRegions(const ChartDrawing& drawing, const ChartPie& pie, Point center, Size radii) {
  if (!drawing.Regions) return;
  for (const PieSlice& slice : pie.slices) {
    drawing.Regions->Slices.push_back(
        {{slice.series, pie.group}, center, radii, slice.start, slice.end});
  }
}

}  // namespace ZRReuse
