// A chart's settings and data taken together: its series by type, its values and totals, the ranges
// of its axes, its colours and texts.
//
// It is made for one drawing or one tooltip, and refers to the input and the data, which must not
// change meanwhile. Numbers that cannot be drawn read as 0, and points with one are left out.
#pragma once

#include <memory>
#include <optional>
#include <span>
#include <vector>

#include "Reuse/Chart/CChartData.h"
#include "Reuse/Chart/CChartScale.h"
#include "Reuse/Chart/CChartTextBuilder.h"
#include "Reuse/Chart/ChartTypes.h"

namespace ZRReuse {

// These are the sums of the values above 0 and of those below it.
struct ValueSums {
  double Above = 0, Below = 0;

  void Add(double value) { (value < 0 ? Below : Above) += value; }
  double Total() const { return Above + Below; }
  double Magnitude() const { return Above - Below; }
};

// A type group holds the series that have one type, which are painted together.
struct CChartTypeGroup {
  ZRChartType Type;
  std::vector<std::int32_t> Series{};
  std::vector<ValueSums> Sums{};  // Each group has those of its values in these series.
};

inline bool IsDrawablePoint(const ChartPoint& point) {
  return IsDrawableNumber(point.X) && IsDrawableNumber(point.Y);
}

class CChartBaseImpl {
 public:
  // Answers whether there is a series, and no more series, groups or values than can be drawn.
  static bool Accepts(const ChartInput& input, const CChartData& data);
  // Accepts must be true for the arguments.
  CChartBaseImpl(const ChartInput& input, const CChartData& data);
  CChartBaseImpl(const CChartBaseImpl&) = delete;
  CChartBaseImpl& operator=(const CChartBaseImpl&) = delete;

  const ChartInput& Input;
  const ZRChartType Type;  // It is the type of the first series.
  const std::int32_t SeriesCount, GroupCount;
  // The ranges of the axes are finished here. Their steps depend on the room, so the drawing
  // chooses them.
  CChartScale X, Y, Y2;
  double LargestValue = 0;  // It is the largest value that the data put on Y or Y2.

  const CChartSeriesImpl& Series(std::int32_t series) const { return Input.Series[Setup(series)]; }
  const std::vector<CChartTypeGroup>& TypeGroups() const { return typeGroups_; }
  const CChartScale& ValueScale(std::int32_t series) const {
    return Series(series).ByY2Axis ? Y2 : Y;
  }

  double GetValue(std::int32_t series, std::int32_t group) const;
  // Answers whether nobody knows the value. It reads as 0, but is not drawn.
  bool IsNull(std::int32_t series, std::int32_t group) const;
  std::span<const ChartPoint> Points(std::int32_t series) const;
  // A series' total is the sum of its values, or in a chart of points that of their Z.
  double GetSeriesTotal(std::int32_t series) const { return seriesSums_[series].Total(); }
  double GetGrandTotal() const;
  // Answers the sum of the group's values in all series that have the same type as this one.
  double GetTypeGroupTotal(std::int32_t series, std::int32_t group) const;
  // Answers which part of that sum the value is. Where bars show shares, signs don't count. In a
  // pie only values above 0 have shares.
  double GetShareOfGroup(std::int32_t series, std::int32_t group) const;
  // Answers which part of the series' total the value is.
  double GetShareOfSeries(std::int32_t series, double value) const;

  bool ColorsGroups() const { return SeriesCount == 1 && Input.SingleSeriesColored; }
  // The index is that of a series. While ColorsGroups is true, it may be that of a group.
  OLE_COLOR GetSeriesColor(std::int32_t index) const;

  std::u16string_view GetGroupLabel(std::int32_t group) const { return data_.Groups.Label(group); }
  std::u16string_view GetSeriesLabel(std::int32_t series) const;
  std::u16string FormatValue(std::int32_t series, double value) const;
  bool HasDataLabels(std::int32_t series) const { return !Series(series).LabelText.empty(); }
  // The item is a group, or in a chart of points the index of one.
  std::u16string GetDataLabelText(std::int32_t series, std::int32_t item) const;
  std::u16string GetSeriesTooltipText(std::int32_t series, std::int32_t item) const;

 private:
  // Answers the position of a series' settings in the input.
  std::size_t Setup(std::size_t series) const { return series < Input.Series.size() ? series : 0; }
  void BuildTypeGroups();
  void TakePoints();
  void TakeValues();
  void IncludeValues(const CChartTypeGroup& types);
  ValueSums SumsOfGroup(std::int32_t series, std::int32_t group) const;
  CChartScale& UseValueScale(std::int32_t series);

  const CChartData& data_;
  std::vector<CChartTypeGroup> typeGroups_;
  std::vector<std::optional<double>> values_;  // The values stand group after group.
  std::vector<ValueSums> seriesSums_;
  // Each series of the input has a formatter and a builder of labels.
  std::vector<CValueFormatter> formatters_;
  std::vector<std::unique_ptr<CChartTextBuilder>> labels_;
};

}  // namespace ZRReuse
