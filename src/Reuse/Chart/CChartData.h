// The numbers and labels of a chart. Indexes count from 0. The tables may hold entries beyond the
// counts, which are not drawn; what they lack reads as 0 or as the null text.
#pragma once

#include <cstdint>
#include <map>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace ZRReuse {

// No chart of more values than this is drawn, and templates hold no more.
inline constexpr std::int32_t kMostChartValues = 1'000'000;

// A dimension is either the series of a chart or its groups.
struct ChartDimension {
  std::int32_t Count = 0;  // It is never negative.
  std::map<std::int32_t, std::u16string> Labels{};

  std::u16string_view Label(std::int32_t index) const {
    const auto found = Labels.find(index);
    return found == Labels.end() ? std::u16string_view() : found->second;
  }
};

struct ChartPoint {
  double X = 0, Y = 0, Z = 0;
};

struct CChartData {
  ChartDimension Series{2}, Groups{5};
  // The key of a value is its series and its group. A null is a value that nobody knows.
  // The key of a list of points is its series.
  std::map<std::pair<std::int32_t, std::int32_t>, std::optional<double>> Values{};
  std::map<std::int32_t, std::vector<ChartPoint>> Points{};

  double GetTableValue(std::int32_t series, std::int32_t group) const {
    const auto found = Values.find({series, group});
    return found == Values.end() ? 0 : found->second.value_or(0);
  }
  // The values of a place add up. The sum is null while all of them are.
  void AddValue(std::int32_t series, std::int32_t group, std::optional<double> value) {
    std::optional<double>& sum = Values[{series, group}];
    if (value) sum = sum.value_or(0) + *value;
  }
  std::span<const ChartPoint> GetTablePoints(std::int32_t series) const {
    const auto found = Points.find(series);
    return found == Points.end() ? std::span<const ChartPoint>() : found->second;
  }
};

}  // namespace ZRReuse
