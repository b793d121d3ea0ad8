// All that decides how a chart looks, apart from its data. The values may be anything that a
// template or a host can give; the drawing keeps them within its limits.
#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "Reuse/Draw/CPenData.h"
#include "Reuse/Expression/CExpFunDecoder.h"
#include "platform/com/text.h"
#include "platform/fonts/font.h"

namespace ZRReuse {

struct ChartSettings {
  platform::Text Title;
  // Only bars and pies have depth. A series of lines or points keeps the whole chart flat.
  VARIANT_BOOL Chart3D = 0;
  VARIANT_BOOL SingleSeriesColored = 1;  // A single series gets a colour for each group.
  VARIANT_BOOL NegativeAsZero = 0;       // Value axes begin at 0.
  // The bars of a group take this many hundredths of the distance between groups.
  std::int32_t BarWidthPercent = 70;
  // A bubble of one square centimetre has this Z. With 0 the bubbles fill a quarter of the plot.
  double BubbleScalePerCm = 0;

  VARIANT_BOOL LegendVisible = 1;
  VARIANT_BOOL LegendAtBottom = 0;  // Otherwise it stands at the right.
  VARIANT_BOOL LegendValueVisible = 0;
  VARIANT_BOOL LegendShowSum = 0;
  platform::Text LegendSumLabel;
  std::int32_t LegendColumnCount = 0;  // 0 takes as many columns as are needed.
};

inline constexpr const char16_t* kUsualValueFormat = u"0.##";

struct ChartAxisSettings {
  platform::Text Label{};
  double Max = 0, Min = 0;      // While both are 0 the range follows the data.
  double Space = 0;             // It is the step between two marks. With 0 it follows the room.
  VARIANT_BOOL MaxAtScale = 0;  // The axis ends at the largest value instead of the next mark.
  VARIANT_BOOL DateTimeAxis = 0;
  platform::Text TextFormat = kUsualValueFormat;
  double TextAngle = 0;  // -270 stacks the characters.
  VARIANT_BOOL TextVisible = 1, LineVisible = 1, CoordLineVisible = 0;
  // These leave room before the first group and behind the last, in hundredths of the distance
  // between groups.
  std::int32_t MarginBeginWeight = 25, MarginEndWeight = 25;
};

struct CustomScale {
  double Value;
  std::u16string Text;
};

struct CustomCoordLine {
  double Value;
  std::u16string Text;
  CPenData Pen;
};

inline constexpr OLE_COLOR kUsualCoordLineColor = 0xFFC4C4;

struct CChartAxisImpl : ChartAxisSettings {
  CPenData LinePen{}, CoordLinePen{1, kUsualCoordLineColor};
  std::vector<CustomScale> Scales{};  // When there are any, they replace the automatic marks.
  std::vector<CustomCoordLine> CoordLines{};
};

struct ChartSeriesSettings {
  ZRChartType ChartType = zrctBarChart;
  VARIANT_BOOL ByY2Axis = 0;
  platform::Text SeriesName;
  OLE_COLOR FillColor = 0;
  VARIANT_BOOL FillColorAuto = 1;
  platform::Text ValueFormat = kUsualValueFormat;

  // These may hold expressions, which CChartTextBuilder.h describes.
  platform::Text LabelText, TooltipText;
  double LabelTextAngle = 0;
  VARIANT_BOOL LabelAsGroup = 0;  // All bars of a group share one label.
  VARIANT_BOOL LabelInBar = 0;

  ZRPointMarkerStyle MarkerStyle = zrpmsSquare;
  std::int32_t MarkerSize = 4;  // It reaches from the point to the marker's edge.
  OLE_COLOR MarkerColor = 0xFFFFFF;
  VARIANT_BOOL MarkerColorAuto = 1;
  VARIANT_BOOL MarkerLegendShow = 1;
};

struct CChartSeriesImpl : ChartSeriesSettings {
  CPenData BorderPen{}, MarkerPen{};
};

struct ChartInput : ChartSettings {
  CChartAxisImpl XAxis{}, YAxis{}, Y2Axis{};
  // The first series decides the kind of chart, and also serves the data's series beyond this list.
  std::vector<CChartSeriesImpl> Series{};
  std::vector<OLE_COLOR> FillColors{};  // When there are any, they replace the built-in colours.
  const platform::Font *Font = nullptr, *TitleFont = nullptr, *ValueFont = nullptr;
  // Answers what a name in a label stands for, or null when it is unknown.
  std::function<std::unique_ptr<CExpFunDecoder>(std::u16string_view name)> FindParameter{};
};

}  // namespace ZRReuse
