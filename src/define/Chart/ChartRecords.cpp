#include "define/Chart/ChartRecords.h"

#include <optional>

#include "Reuse/Chart/CChartLabelIndex.h"
#include "Reuse/Chart/ChartTypes.h"
#include "define/Chart/CZRChart.h"

namespace ZRDefine {
namespace {

using Field = platform::ComPtr<CZRField>;

Field FindField(const CZRChart& chart, const platform::Text& name) {
  return name.empty() ? nullptr : chart.Recordset->FieldByName(name);
}

double NumberOf(const Field& field) { return field ? field->AsFloat() : 0; }

struct SeriesFields {
  Field x, y, z;
  bool operator==(const SeriesFields&) const = default;
};

// Beside a field that names the series, a further series without a field takes those of the first.
std::optional<std::vector<SeriesFields>> BindSeriesFields(const CZRChart& chart) {
  std::vector<SeriesFields> all;
  const bool namesSeries = FindField(chart, chart.SeriesField) != nullptr;
  for (const auto& series : *chart.Series) {
    if (namesSeries && !all.empty() && series->YValueField.empty()) {
      all.push_back(all.front());
      continue;
    }
    const bool needsX = ZRReuse::IsXYType(series->ChartType),
               needsZ = series->ChartType == zrctBubble;
    const SeriesFields fields{needsX ? FindField(chart, series->XValueField) : nullptr,
                              FindField(chart, series->YValueField),
                              needsZ ? FindField(chart, series->ZValueField) : nullptr};
    if (!fields.y || (needsX && !fields.x) || (needsZ && !fields.z)) return std::nullopt;
    all.push_back(fields);
  }
  return all;
}

// Tells the series, or the group, of the current record: 0 without a field, -1 when it has none.
class RecordLabels {
 public:
  RecordLabels(ZRReuse::ChartDimension& items, Field field, bool isAutomatic)
      : field_(std::move(field)) {
    using enum ZRReuse::CChartLabelIndex::Unknown;
    if (!field_) return;
    if (isAutomatic) items = {};
    index_.emplace(items, isAutomatic ? IsAdded : IsRefused);
  }

  std::int32_t Index() { return index_ ? index_->IndexOf(field_->DisplayText()) : 0; }

 private:
  const Field field_;
  std::optional<ZRReuse::CChartLabelIndex> index_;
};

// Tells which series of the chart have values of their own. Where a field names the series, a further
// series that reads the same values as the first, or whose place a named one takes, has none: it only
// says how the series at its place looks.
class OwnValues {
 public:
  OwnValues(const std::vector<SeriesFields>& fields, const Field& names) {
    for (const SeriesFields& series : fields) {
      has_.push_back(!names || has_.empty() || series != fields.front());
    }
  }

  void GivePlaceTo(std::int32_t named, ZRReuse::CChartData& data) {
    if (named <= 0 || !Has(named)) return;
    has_[named] = false;
    std::erase_if(data.Values, [&](const auto& value) { return value.first.first == named; });
    data.Points.erase(named);
  }

  bool Has(std::int32_t position) const { return position < std::ssize(has_) && has_[position]; }

 private:
  std::vector<bool> has_;
};

// A series that only says how its place looks is null there, while no named one has the place.
void LeaveOutMereLooks(ZRReuse::CChartData& data, const OwnValues& ownValues, std::int32_t count) {
  for (std::int32_t series = data.Series.Count; series < count; ++series) {
    for (std::int32_t group = 0; !ownValues.Has(series) && group < data.Groups.Count; ++group)
      data.AddValue(series, group, std::nullopt);
  }
}

}  // namespace

bool AreSeriesFieldsBound(const CZRChart& chart) { return BindSeriesFields(chart).has_value(); }

void CollectFromRecordset(CZRChart& chart) {
  const auto fields = BindSeriesFields(chart);
  CZRRecordset& records = *chart.Recordset;
  if (!fields || !records.Store()) return;

  chart.Data.KeepGiven();
  ZRReuse::CChartData& data = chart.Data;
  const bool hasPoints = chart.HasPoints();
  if (chart.SeriesAuto) data.Series.Count = chart.Series->Count();
  if (chart.GroupAuto && !hasPoints) data.Groups.Count = 1;
  const Field seriesField = FindField(chart, chart.SeriesField);
  OwnValues ownValues(*fields, seriesField);
  RecordLabels seriesLabels(data.Series, seriesField, chart.SeriesAuto);
  RecordLabels groupLabels(data.Groups, hasPoints ? nullptr : FindField(chart, chart.GroupField),
                           chart.GroupAuto);
  hasPoints ? data.Points.clear() : data.Values.clear();

  records.SortBySortFields();
  for (records.First(); !records.Eof(); records.Next()) {
    const std::int32_t named = seriesLabels.Index(), group = groupLabels.Index();
    ownValues.GivePlaceTo(named, data);
    for (std::int32_t position = 0; group >= 0 && position < std::ssize(*fields); ++position) {
      if (!ownValues.Has(position)) continue;
      const auto& [x, y, z] = (*fields)[position];
      const std::int32_t series = position == 0 ? named : position;
      if (series < 0) continue;
      if (!hasPoints) {
        data.AddValue(series, group, y->IsNull() ? std::nullopt : std::optional(y->AsFloat()));
      } else if (series < data.Series.Count && !x->IsNull() && !y->IsNull()) {
        data.Points[series].push_back({x->AsFloat(), y->AsFloat(), NumberOf(z)});
      }
    }
  }
  if (!hasPoints) LeaveOutMereLooks(data, ownValues, chart.Series->Count());
}

}  // namespace ZRDefine
