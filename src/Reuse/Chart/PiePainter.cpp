#include "Reuse/Chart/PiePainter.h"

#include <algorithm>
#include <optional>
#include <utility>

#include "Reuse/Chart/CChartTextBuilder.h"
#include "Reuse/Chart/ChartTexts.h"
#include "Reuse/Draw/Selections.h"
#include "Reuse/Draw/TextLayout.h"
#include "Reuse/Format/ColorTag.h"

namespace ZRReuse {
namespace {

std::vector<PieSlice> CutSlices(const CChartBaseImpl& chart, std::int32_t group) {
  const double total = chart.TypeGroups()[0].Sums[group].Above;
  std::vector<PieSlice> slices;
  double sum = 0, start = 0;
  for (std::int32_t series = 0; total > 0 && series < chart.SeriesCount; ++series) {
    if (chart.IsNull(series, group)) continue;
    sum += std::max(chart.GetValue(series, group), 0.0);
    const double end = sum / total * 360;
    slices.push_back({series, start, end, chart.GetDataLabelText(series, group)});
    start = end;
  }
  return slices;
}

Size SizeOfLargestLabel(const std::vector<ChartPie>& pies, const Font* font) {
  Size largest;
  for (const ChartPie& pie : pies) {
    for (const PieSlice& slice : pie.slices) {
      const Size size = MeasureChartText(font, slice.label);
      largest = {std::max(largest.width, size.width), std::max(largest.height, size.height)};
    }
  }
  return largest;
}

// Breaks the label into lines of that width, or of that of its widest number. If that doesn't keep
// the numbers whole, the label stays as it is, for their parts would read as other numbers.
std::u16string BreakIntoLines(std::u16string_view label, std::int32_t width, const Font* font) {
  constexpr std::u16string_view kOfNumbers = u"0123456789-.,%";
  const auto isOfNumber = [&](char16_t c) { return kOfNumbers.find(c) != kOfNumbers.npos; };
  const std::u16string_view text = WithoutColorTag(label);
  for (std::size_t end = 0, start; (start = text.find_first_of(kOfNumbers, end)) < text.size();) {
    end = std::min(text.find_first_not_of(kOfNumbers, start), text.size());
    width = std::max(width, MeasureChartText(font, text.substr(start, end - start)).width);
  }
  std::u16string broken(label.substr(0, label.size() - text.size()));
  std::u16string unparted(text);  // A line may begin with a percent sign, but not within digits.
  std::ranges::replace(unparted, u'%', u'0');
  for (const CLineRecord& line : SplitTextIntoLines(unparted, width, {.WordWrap = 1}, font)) {
    if (line.Start > 0 && isOfNumber(text[line.Start - 1]) && isOfNumber(text[line.Start]))
      return std::u16string(label);
    if (line.Start > 0) broken += u'\n';
    broken += text.substr(line.Start, line.TextEnd - line.Start);
  }
  return broken;
}

// Pies stand in rows of equal cells, of which texts take a part.
struct PieGrid {
  const Rect plot;
  const std::int32_t pies;

  std::int32_t Columns(std::int32_t rows) const { return (pies + rows - 1) / rows; }
  std::int32_t SizeOfPies(std::int32_t rows, Size texts) const {
    return std::min(plot.Width() / Columns(rows) - texts.width,
                    plot.Height() / rows - texts.height);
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

struct PieLayout {
  std::int32_t rows;
  Size labelRoom;
};

// Beside a legend, which names the slices too, a label may do without the name at its beginning.
std::u16string BuildLabelWithoutName(const CChartBaseImpl& chart, std::int32_t series,
                                     std::int32_t group) {
  constexpr std::u16string_view kName = u"[#ChartVar(SeriesLabel)#]";
  std::u16string_view text = chart.Series(series).LabelText;
  if (text.starts_with(kName)) {
    text.remove_prefix(kName.size());
    text.remove_prefix(std::min(text.find_first_not_of(u" :,;=|/-\r\n"), text.size()));
  }
  return CChartTextBuilder(text, chart).BuildText(series, group);
}

// Labels that leave only small pies are shortened if that makes the pies larger. Without a legend
// they are broken into lines, and beside one they lose their names. Small pies with their figures
// still tell more than large ones without, so labels are left out only if no pie would remain.
PieLayout FitLabels(std::vector<ChartPie>& pies, std::int32_t titleHeight, const PieGrid& grid,
                    const ChartDrawing& drawing) {
  const CChartBaseImpl& chart = drawing.Chart;
  const Font* const font = chart.Input.ValueFont;
  // Answers nothing unless the pies get larger than that.
  const auto layOut = [&](std::int32_t size) -> std::optional<PieLayout> {
    const Size labelRoom = SizeOfLargestLabel(pies, font);
    const Size texts =
        ChartPie{.labelRoom = labelRoom, .titleHeight = titleHeight}.SizeOfTexts(drawing.Is3D);
    const std::int32_t rows = grid.ChooseRows(texts);
    if (grid.SizeOfPies(rows, texts) <= size) return std::nullopt;
    return PieLayout{rows, labelRoom};
  };
  const auto changeLabels = [&](const auto& change) {
    for (ChartPie& pie : pies) {
      for (PieSlice& slice : pie.slices) slice.label = change(slice, pie.group);
    }
  };
  const std::int32_t rowsAlone = grid.ChooseRows({});
  const std::int32_t sizeAlone = grid.SizeOfPies(rowsAlone, {});
  if (const auto layout = layOut(sizeAlone / 4)) return *layout;

  // Only a legend keeps the plot from the right or the bottom of the chart.
  const bool hasLegend =
      grid.plot.right < drawing.Bounds.right || grid.plot.bottom < drawing.Bounds.bottom;
  const std::int32_t quarter = grid.plot.Width() / grid.Columns(rowsAlone) / 4;
  const std::vector<ChartPie> whole = pies;
  changeLabels([&](const PieSlice& slice, std::int32_t group) {
    return hasLegend ? BuildLabelWithoutName(chart, slice.series, group)
                     : BreakIntoLines(slice.label, quarter, font);
  });
  // Half of the labels stand on each side, and would cover each other without room there.
  const std::int32_t heightOfHalf = chart.SeriesCount * SizeOfLargestLabel(pies, font).height / 2;
  if (const auto layout = layOut(std::max(sizeAlone / (hasLegend ? 2 : 4), heightOfHalf)))
    return *layout;

  const std::vector<ChartPie> shortened = std::exchange(pies, whole);
  if (const auto layout = layOut(0)) return *layout;
  if (!hasLegend) {
    pies = shortened;
    if (const auto layout = layOut(0)) return *layout;
  }
  changeLabels([](const PieSlice&, std::int32_t) { return std::u16string(); });
  return {rowsAlone, {}};
}

}  // namespace

void PaintPies(const ChartDrawing& drawing, const Rect& plot) {
  const CChartBaseImpl& chart = drawing.Chart;
  if (chart.GroupCount == 0) return;
  std::vector<ChartPie> pies;
  std::int32_t titleHeight = 0;
  for (std::int32_t group = 0; group < chart.GroupCount; ++group) {
    pies.push_back({group, CutSlices(chart, group)});
    for (const Font* font : {chart.Input.Font, chart.Input.ValueFont}) {
      titleHeight =
          std::max(titleHeight, MeasureChartText(font, chart.GetGroupLabel(group)).height);
    }
  }

  const PieGrid grid{plot, chart.GroupCount};
  const PieLayout layout = FitLabels(pies, titleHeight, grid, drawing);
  const std::int32_t columns = grid.Columns(layout.rows);
  const auto x = [&](std::int64_t column) {
    return plot.left + ChartPixels(column * plot.Width() / columns);
  };
  const auto y = [&](std::int64_t row) {
    return plot.top + ChartPixels(row * plot.Height() / layout.rows);
  };
  const FontSelection font(drawing.Device, chart.Input.ValueFont);
  for (ChartPie& pie : pies) {
    if (pie.slices.empty()) continue;
    const std::int32_t row = pie.group / columns, column = pie.group % columns;
    pie.cell = {x(column), y(row), x(column + 1), y(row + 1)};
    pie.labelRoom = layout.labelRoom;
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
