/*
 * Joins the settings and the data of a chart into the ranges, sums, shares, colours and texts that
 * painting and tooltips ask for. The constructor does the gathering in a fixed order: series are
 * grouped by type, points or values are read into sums and scales, and only then are the axis
 * ranges finished. The queries after it are const and read what was gathered. Series beyond the
 * settings borrow those of the first one, through Setup.
 */
#include "Reuse/Chart/CChartBaseImpl.h"

#include <algorithm>

#include "Reuse/Chart/ChartColors.h"

namespace ZRReuse {
namespace {

constexpr std::int32_t kMostItems = 100'000;  // No chart has more series, or more groups.

// Either side may know more series: settings without data still count, and so do data without
// settings.
std::int32_t CountSeries(const ChartInput& input, const CChartData& data) {
  return std::max(data.Series.Count, static_cast<std::int32_t>(input.Series.size()));
}

std::int32_t CountGroups(const ChartInput& input, const CChartData& data) {
  return IsXYType(input.Series[0].ChartType) ? 0 : data.Groups.Count;
}

}  // namespace

// The emptiness test comes first because CountGroups reads the first series. The product is taken
// in 64 bits, since 100,000 series times 100,000 groups would overflow 32. A chart of points has 0
// groups, so only its series are limited here.
bool CChartBaseImpl::Accepts(const ChartInput& input, const CChartData& data) {
  if (input.Series.empty()) return false;
  const std::int64_t series = CountSeries(input, data), groups = CountGroups(input, data);
  return std::max(series, groups) <= kMostItems && series * groups <= kMostChartValues;
}

CChartBaseImpl::CChartBaseImpl(const ChartInput& input, const CChartData& data)
    : Input(input),
      Type(input.Series[0].ChartType),
      SeriesCount(CountSeries(input, data)),
      GroupCount(CountGroups(input, data)),
      X(input.XAxis),
      Y(input.YAxis),
      Y2(input.Y2Axis),
      data_(data),
      seriesSums_(SeriesCount) {
  BuildTypeGroups();
  X.InUse = true;
  X.IsNumeric = IsXYType(Type);
  X.IsNumeric ? TakePoints() : TakeValues();
  // With no groups, no series claims a scale in IncludeValues, so Y steps in unless Y2 is in use.
  if (!Y2.InUse) Y.InUse = true;
  // This is read before the ranges are finished, while Max still comes from the data.
  LargestValue = DrawableOrZero(std::max(Y.Max, Y2.Max));
  for (CChartScale* scale : {&X, &Y, &Y2}) scale->FinishAxisRange(input.NegativeAsZero);

  for (const CChartSeriesImpl& series : input.Series) {
    formatters_.emplace_back(series.ValueFormat);
    labels_.push_back(std::make_unique<CChartTextBuilder>(series.LabelText, *this));
  }
}

// Groups stand in the order in which their types first appear. Series of types A, B, A give A with
// 0 and 2, then B with 1.
void CChartBaseImpl::BuildTypeGroups() {
  for (std::int32_t series = 0; series < SeriesCount; ++series) {
    const ZRChartType type = Series(series).ChartType;
    auto types = std::ranges::find(typeGroups_, type, &CChartTypeGroup::Type);
    if (types == typeGroups_.end()) types = typeGroups_.insert(types, {type});
    types->Series.push_back(series);
  }
}

CChartScale& CChartBaseImpl::UseValueScale(std::int32_t series) {
  CChartScale& scale = Series(series).ByY2Axis ? Y2 : Y;
  scale.InUse = true;
  return scale;
}

void CChartBaseImpl::TakePoints() {
  for (std::int32_t series = 0; series < SeriesCount; ++series) {
    CChartScale& scale = UseValueScale(series);
    for (const ChartPoint& point : Points(series)) {
      if (!IsDrawablePoint(point)) continue;
      X.Include(point.X);
      scale.Include(point.Y);
      // A point whose Z cannot be drawn still counts for the ranges, and adds 0 to the sum.
      seriesSums_[series].Add(DrawableOrZero(point.Z));
    }
  }
}

void CChartBaseImpl::TakeValues() {
  // Places that the data lack stay 0, which is a known value; only a stored null becomes nullopt.
  values_.resize(static_cast<std::size_t>(SeriesCount) * GroupCount, 0);
  for (const auto& [place, stored] : data_.Values) {
    const auto [series, group] = place;
    // The table may hold entries beyond the counts, and these would index outside values_ or land
    // in another place.
    if (series < 0 || series >= SeriesCount || group < 0 || group >= GroupCount) continue;
    std::optional<double>& value = values_[group * SeriesCount + series];
    value = stored ? std::optional(DrawableOrZero(*stored)) : std::nullopt;
    seriesSums_[series].Add(value.value_or(0));
  }
  for (CChartTypeGroup& types : typeGroups_) {
    for (std::int32_t group = 0; group < GroupCount; ++group) {
      // One entry is appended per group, in order, so that SumsOfGroup can index Sums by group.
      ValueSums& sums = types.Sums.emplace_back();
      for (const std::int32_t series : types.Series) sums.Add(GetValue(series, group));
    }
    IncludeValues(types);
  }
}

void CChartBaseImpl::IncludeValues(const CChartTypeGroup& types) {
  for (std::int32_t group = 0; group < GroupCount; ++group) {
    if (IsStackedType(types.Type)) {
      CChartScale& scale = UseValueScale(types.Series[0]);
      // Positive and negative values stack apart: 3, -2 and 4 reach up to 7 and down to -2.
      // Percent charts take 100 as the top instead.
      const auto [above, below] = IsPercentType(Type) ? ValueSums{100} : types.Sums[group];
      // A stack of zeros includes 0, but one with only negative values does not.
      if (above > 0 || below == 0) scale.Include(above);
      if (below < 0) scale.Include(below);
      continue;
    }
    for (const std::int32_t series : types.Series) {
      CChartScale& scale = UseValueScale(series);
      if (!IsNull(series, group)) scale.Include(GetValue(series, group));
    }
  }
}

double CChartBaseImpl::GetValue(std::int32_t series, std::int32_t group) const {
  return group >= 0 && group < GroupCount ? values_[group * SeriesCount + series].value_or(0) : 0;
}

bool CChartBaseImpl::IsNull(std::int32_t series, std::int32_t group) const {
  return group >= 0 && group < GroupCount && !values_[group * SeriesCount + series];
}

std::span<const ChartPoint> CChartBaseImpl::Points(std::int32_t series) const {
  return IsXYType(Type) ? data_.GetTablePoints(series) : std::span<const ChartPoint>();
}

double CChartBaseImpl::GetGrandTotal() const {
  double total = 0;
  for (const ValueSums& sums : seriesSums_) total += sums.Total();
  return total;
}

// The search always finds a group, because BuildTypeGroups entered the type of every series. In a
// chart of points Sums is empty, but GroupCount is 0 and the first test returns.
ValueSums CChartBaseImpl::SumsOfGroup(std::int32_t series, std::int32_t group) const {
  if (group < 0 || group >= GroupCount) return {};
  return std::ranges::find(typeGroups_, Series(series).ChartType, &CChartTypeGroup::Type)
      ->Sums[group];
}

double CChartBaseImpl::GetTypeGroupTotal(std::int32_t series, std::int32_t group) const {
  return SumsOfGroup(series, group).Total();
}

// A whole of 0 also arises when values cancel out, such as 5 and -5.
static double Share(double value, double whole) {
  return whole == 0 ? 0 : DrawableOrZero(value / whole);
}

// For 30 and -10, a percent chart divides by 40 and gives 0.75 and 0.25. A pie gives 1 and 0, and
// other types divide by 20, giving 1.5 and -0.5.
double CChartBaseImpl::GetShareOfGroup(std::int32_t series, std::int32_t group) const {
  const ValueSums sums = SumsOfGroup(series, group);
  const double value = GetValue(series, group);
  if (Type == zrctPieChart) return Share(std::max(value, 0.0), sums.Above);
  return IsPercentType(Type) ? Share(std::abs(value), sums.Magnitude())
                             : Share(value, sums.Total());
}

double CChartBaseImpl::GetShareOfSeries(std::int32_t series, double value) const {
  const ValueSums& sums = seriesSums_[series];
  return Type == zrctPieChart ? Share(std::max(value, 0.0), sums.Above)
                              : Share(value, sums.Total());
}

OLE_COLOR CChartBaseImpl::GetSeriesColor(std::int32_t index) const {
  // ColorsGroups is tested first because the index may then be a group, for which the settings of
  // a series mean nothing.
  if (!ColorsGroups() && !Series(index).FillColorAuto) return Series(index).FillColor;
  return PaletteColor(Input.FillColors, index);
}

std::u16string_view CChartBaseImpl::GetSeriesLabel(std::int32_t series) const {
  const auto label = data_.Series.Label(series);
  return label.empty() ? Series(series).SeriesName.view() : label;
}

std::u16string CChartBaseImpl::FormatValue(std::int32_t series, double value) const {
  return formatters_[Setup(series)].Format(value);
}

std::u16string CChartBaseImpl::GetDataLabelText(std::int32_t series, std::int32_t item) const {
  return labels_[Setup(series)]->BuildText(series, item);
}

std::u16string CChartBaseImpl::GetSeriesTooltipText(std::int32_t series, std::int32_t item) const {
  if (series < 0 || series >= SeriesCount) return {};
  return CChartTextBuilder(Series(series).TooltipText, *this).BuildText(series, item);
}

}  // namespace ZRReuse
