/*
 * Translates a chart's counts, labels and values into template properties and back. Saving takes
 * the entries of Given() through PieceWriter into one separated text; loading cuts such a text up
 * with ReadPieces and fills the maps of Data itself. A piece's place in the text is its index, so
 * both directions must count empty pieces alike. ReadValues also depends on the group count that
 * the chart has at that moment.
 */
#include "define/Chart/ChartDataProperties.h"

#include <algorithm>
#include <charconv>
#include <cmath>

#include "define/Chart/CZRChart.h"
#include "platform/text/locale.h"

namespace ZRDefine {
namespace {

using Chart = CZRChart;
using platform::Text;
using ZRReuse::CChartData;
using ZRReuse::ChartDimension;
using ZRReuse::kMostChartValues;

// Calls the function with the number and the text of each piece that is not empty.
void ReadPieces(std::u16string_view text, char16_t separator, auto read) {
  // An empty piece still uses up an index: ",5,,7" leads to calls for 1 and 3 only.
  for (std::int32_t index = 0; !text.empty() && index < kMostChartValues; ++index) {
    const std::size_t length = std::min(text.find(separator), text.size());
    if (length > 0) read(index, text.substr(0, length));
    text.remove_prefix(std::min(length + 1, text.size()));
  }
}

// Makes such a text of pieces that come in their order. It stays empty when they all are.
class PieceWriter {
 public:
  PieceWriter(std::int64_t count, char16_t separator)
      : count_(std::min<std::int64_t>(count, kMostChartValues)), separator_(separator) {}

  // Indexes must not fall from call to call, for the distance to the last one is the number of
  // separators to add. With a count of 4, "5" at 1 and "7" at 3 give ",5,,7".
  void Add(std::int64_t index, std::u16string_view piece) {
    if (index < 0 || index >= count_ || piece.empty()) return;
    text_.append(index - std::exchange(last_, index), separator_).append(piece);
  }
  std::u16string Finish() {
    // Pads up to the last place: a count of 3 with only "5" at 0 ends as "5,,".
    return text_.empty() ? text_ : text_.append(count_ - 1 - last_, separator_);
  }

 private:
  const std::int64_t count_;
  const char16_t separator_;
  std::int64_t last_ = 0;
  std::u16string text_;
};

std::u16string TextOfLabels(const ChartDimension& items) {
  PieceWriter writer(items.Count, u'\r');
  for (auto [index, label] : items.Labels) {
    // A carriage return inside a label would read back as the start of the next label, so it
    // becomes a line feed, and a pair of both becomes one.
    for (std::size_t at = 0; (at = label.find(u'\r', at)) != label.npos;) {
      label.replace(at, label.substr(at, 2) == u"\r\n" ? 2 : 1, u"\n");
    }
    writer.Add(index, label);
  }
  return writer.Finish();
}

std::u16string TextOfValues(Chart& chart) {
  const CChartData& data = chart.Data.Given();
  const std::int64_t groups = data.Groups.Count;
  PieceWriter writer(data.Series.Count * groups, u',');
  for (const auto& [place, stored] : data.Values) {
    const auto [series, group] = place;
    const double value = stored.value_or(0);
    // A group beyond the count would land in the next series: with 3 groups, series 0 and group 3
    // would share index 3 with series 1 and group 0.
    if (group < 0 || group >= groups || value == 0 || !std::isfinite(value)) continue;
    char digits[32];
    char* const end = std::to_chars(digits, std::end(digits), value).ptr;
    writer.Add(series * groups + group, std::u16string(digits, end));
  }
  return writer.Finish();
}

void ReadValues(Chart& chart, const Text& text) {
  chart.Data.Values.clear();
  const std::int32_t groups = chart.GroupCount();
  // Without groups the old values are gone all the same, and the division below is never reached.
  if (groups == 0) return;
  ReadPieces(text, u',', [&](std::int32_t index, std::u16string_view piece) {
    chart.Data.Values[{index / groups, index % groups}] = platform::LeadingDouble(piece);
  });
}

// Records may have made more groups than a host can ask for, so templates may hold more too.
auto CountProperty(std::u16string_view name, ChartDimension CChartData::*items) {
  // Saving asks Given(), while loading clamps the count and puts it into Data.
  return Property(name,
                  GetSet([=](Chart& chart) { return (chart.Data.Given().*items).Count; },
                         [=](Chart& chart, std::int32_t count) {
                           (chart.Data.*items).Count = std::clamp(count, 0, kMostChartValues);
                         }),
                  (CChartData().*items).Count);
}

auto LabelsProperty(std::u16string_view name, ChartDimension CChartData::*items) {
  return TextProperty(
      name, GetSet([=](Chart& chart) { return TextOfLabels(chart.Data.Given().*items); },
                   [=](Chart& chart, const Text& text) {
                     auto& labels = (chart.Data.*items).Labels;
                     labels.clear();
                     ReadPieces(text, u'\r',
                                [&](std::int32_t index, auto label) { labels[index] = label; });
                   }));
}

}  // namespace

const PropertyTable<CZRChart>& ChartCountProperties() {
  static const PropertyTable<Chart> table{
      CountProperty(u"GroupCount", &CChartData::Groups),
      CountProperty(u"SeriesCount", &CChartData::Series),
  };
  return table;
}

const PropertyTable<CZRChart>& ChartTextProperties() {
  static const PropertyTable<Chart> table{
      LabelsProperty(u"GroupLabel", &CChartData::Groups),
      LabelsProperty(u"SeriesLabel", &CChartData::Series),
      TextProperty(u"Value", GetSet(TextOfValues, ReadValues)),
  };
  return table;
}

}  // namespace ZRDefine
