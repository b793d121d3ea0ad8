/*
 * Turns the records below an XML root into chart data, looking up series and groups by name. A
 * record with too few items ends the reading with false, and what was read before it stays.
 */
#include "Reuse/Chart/ChartXml.h"

#include <algorithm>

#include "Reuse/Chart/CChartLabelIndex.h"
#include "platform/text/locale.h"

namespace ZRReuse {
namespace {

using platform::LeadingDouble;

std::vector<std::u16string> ItemsOf(const platform::XmlNode& record) {
  std::vector<std::u16string> items;
  // Attributes count only when there are no child elements, and aren't trimmed.
  for (const auto& child : record.children) items.emplace_back(platform::Trim(child.Text()));
  if (!items.empty()) return items;
  for (const auto& attribute : record.attributes) items.push_back(attribute.value);
  return items;
}

CChartLabelIndex BeginReading(ChartDimension& items, bool isAutomatic) {
  using enum CChartLabelIndex::Unknown;
  // The old entries must go before the index is made from them.
  if (isAutomatic) items = {};
  return {items, isAutomatic ? IsAdded : MayBeIndex};
}

}  // namespace

bool ReadChartValues(CChartData& data, const platform::XmlNode& root, bool beginWithSeries,
                     bool autoSeries, bool autoGroup) {
  auto seriesIndex = BeginReading(data.Series, autoSeries);
  auto groupIndex = BeginReading(data.Groups, autoGroup);
  for (const auto& record : root.children) {
    const auto items = ItemsOf(record);
    if (items.size() < (beginWithSeries ? 3 : 1)) return false;
    std::int32_t series = beginWithSeries ? seriesIndex.IndexOf(items[0]) : 0;
    // A record whose series is unknown doesn't look up its group, so it can't add one.
    const std::int32_t group = series < 0 ? -1 : groupIndex.IndexOf(items[beginWithSeries]);
    if (group < 0) continue;
    const std::span all(items);
    // After a series and a group comes one value. Otherwise the group is followed by a value for
    // each series: A, 5, 7 gives 5 to series 0 and 7 to series 1.
    for (const auto& value : beginWithSeries ? all.subspan(2, 1) : all.subspan(1)) {
      data.AddValue(series++, group, LeadingDouble(value));
    }
  }
  return true;
}

bool ReadChartPoints(CChartData& data, const platform::XmlNode& root, std::size_t coordinates,
                     bool autoSeries) {
  auto seriesIndex = BeginReading(data.Series, autoSeries);
  data.Points.clear();
  for (const auto& record : root.children) {
    const auto items = ItemsOf(record);
    if (items.size() < 2) return false;
    // One item more than the coordinates means that the first is a name. With 2 coordinates, A, 1,
    // 2 names its series, and 1, 2 goes to series 0.
    const bool namesSeries = items.size() > coordinates;
    if (!namesSeries) data.Series.Count = std::max(data.Series.Count, 1);
    const std::int32_t series = namesSeries ? seriesIndex.IndexOf(items[0]) : 0;
    if (series < 0 || series >= data.Series.Count) continue;
    const auto numbers = std::span(items).subspan(namesSeries);
    data.Points[series].push_back({LeadingDouble(numbers[0]), LeadingDouble(numbers[1]),
                                   numbers.size() > 2 ? LeadingDouble(numbers[2]) : 0});
  }
  return true;
}

}  // namespace ZRReuse
