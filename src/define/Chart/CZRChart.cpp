/*
 * Keeps a chart's data ready and hands them with the settings to the drawing code. DrawContent
 * lets PrepareData collect or restore the data of the current detail row, then builds a fresh
 * input and draws from that row's snapshot, or from the live data if it has none. Hosts write into
 * Data, while Value and the point getters read the row that CurrentSnapShotKey names. Since a new
 * load of the report's data drops the snapshots, PrepareIfChanged has to run before a snapshot is
 * looked up for drawing.
 */
#include "define/Chart/CZRChart.h"

#include <algorithm>

#include "Reuse/Chart/CChartBaseImpl.h"
#include "Reuse/Chart/ChartXml.h"
#include "Reuse/Chart/DrawChart.h"
#include "Reuse/Model/ScopedValue.h"
#include "define/Chart/ChartDataProperties.h"
#include "define/Chart/EarlyChartProperties.h"
#include "define/Expression/NamedOperands.h"
#include "define/Report/CZRReport.h"
#include "enum_names.h"
#include "shells/IZRChart.h"

namespace ZRDefine {
namespace {

// SetCount accepts this number itself: 1000 passes, 1001 gives E_INVALIDARG.
constexpr std::int32_t kMostItemsOfHosts = 1000;

}  // namespace

const PropertyTable<CZRChart>& CZRChart::Properties() {
  using Chart = CZRChart;
  static const PropertyTable<Chart> table{
      Include(CZRControl::Properties()),
      Property(u"Chart3D", &Chart::Chart3D),
      StringProperty(u"Title", &Chart::Title),
      NestedObject(u"Font", &Chart::Font),
      NestedObject(u"TitleFont", &Chart::TitleFont),
      NestedObject(u"ValueFont", &Chart::ValueFont),
      Property(u"LegendVisible", &Chart::LegendVisible),
      Property(u"LegendValueVisible", &Chart::LegendValueVisible),
      Property(u"LegendShowSum", &Chart::LegendShowSum),
      StringProperty(u"LegendSumLabel", &Chart::LegendSumLabel),
      Property(u"LegendAtBottom", &Chart::LegendAtBottom),
      Property(u"LegendColumnCount", &Chart::LegendColumnCount),
      Include(ChartCountProperties()),
      EnumProperty(u"SeriesCursor", &Chart::SeriesCursor, ZRReuse::ZRDisplayCursorNames),
      EnumProperty(u"LegendCursor", &Chart::LegendCursor, ZRReuse::ZRDisplayCursorNames),
      Property(u"BarWidthPercent", &Chart::BarWidthPercent),
      Property(u"NegativeAsZero", &Chart::NegativeAsZero),
      Property(u"SingleSeriesColored", &Chart::SingleSeriesColored),
      Property(u"BubbleScalePerCm", &Chart::BubbleScalePerCm),
      StringProperty(u"SeriesField", &Chart::SeriesField),
      StringProperty(u"GroupField", &Chart::GroupField),
      Property(u"SeriesAuto", &Chart::SeriesAuto),
      Property(u"GroupAuto", &Chart::GroupAuto),
      Include(ChartTextProperties()),
      NestedObject(u"Recordset", &Chart::Recordset),
      NestedObject(u"XAxis", &Chart::XAxis),
      NestedObject(u"YAxis", &Chart::YAxis),
      NestedObject(u"Y2Axis", &Chart::Y2Axis),
      NestedItems(u"ChartSeries", &Chart::Series),
      ReadOnly(Include(EarlyChartProperties())),
  };
  return table;
}

bool CZRChart::LoadProperties(CRPropertyDecoderBase& reader) {
  // Early versions had exactly one series, which their templates do not list.
  if (reader.Version < 6) Series->Add();
  const bool isLoaded = ControlKind::LoadProperties(reader);
  // Loading does not pass through SetBarWidthPercent, so the range is enforced here, by moving the
  // value instead of refusing it: 0 becomes 1 and 250 becomes 100.
  BarWidthPercent = std::clamp(BarWidthPercent, 1, 100);
  return isLoaded;
}

platform::ComPtr<CZRChart> CZRChart::Create(ControlOwner& owner) {
  return platform::MakeObject<CZRChart>(owner);
}

// The base class is built first, so Font already exists when the two other fonts are created from
// it.
CZRChart::CZRChart(ControlOwner& owner)
    : ControlKind(zrctChart, owner),
      TitleFont(CZRFont::Create(Font.get())),
      ValueFont(CZRFont::Create(Font.get())),
      Recordset(CZRRecordset::Create(RecordsetOwner::Chart, owner.OwnerReport())) {}

void CZRChart::AssignProperties(CZRObject& object) {
  ControlKind::AssignProperties(object);
  const auto* const other = dynamic_cast<CZRChart*>(&object);
  // An object of another kind has given its common properties by now and has nothing more to give.
  if (!other) return;
  Data = other->Data;
  // The copy keeps values, counts and labels but starts without points.
  Data.GivePart([](auto& data) { data.Points.clear(); });
  fillColors_ = other->fillColors_;
  TitleFont->AssignProperties(*other->TitleFont);
  ValueFont->AssignProperties(*other->ValueFont);
  // The collector lets go of its fetched records before the recordset is emptied and loses its
  // fields.
  collector_.ReleaseRecords();
  Recordset->Empty();
  Recordset->ReleaseData(true);  // Fields can't be removed while they have records.
  Recordset->RemoveAllFields();
  Recordset->Assign(other->Recordset.get());
  XAxis->Assign(other->XAxis.get());
  YAxis->Assign(other->YAxis.get());
  Y2Axis->Assign(other->Y2Axis.get());
  for (const auto& series : *other->Series) Series->Add()->Assign(series.get());
}

bool CZRChart::HasPoints() const {
  // ItemAt counts from 1, unlike the series indexes of the data, which count from 0. Without
  // series the data count as values.
  return !Series->empty() && ZRReuse::IsXYType(Series->ItemAt(1)->ChartType);
}

HRESULT CZRChart::SetBarWidthPercent(std::int32_t percent) {
  if (percent < 1 || percent > 100) return E_INVALIDARG;
  BarWidthPercent = percent;
  return S_OK;
}

OLE_COLOR CZRChart::FillColor(std::int32_t index) const {
  return index >= 0 && index < FillColorCount() ? fillColors_[index] : 0;
}

// --- the data, for hosts ---------------------------------------------------------------------

HRESULT CZRChart::SetGroupCount(std::int32_t count) {
  return SetCount(&ZRReuse::CChartData::Groups, count);
}

HRESULT CZRChart::SetSeriesCount(std::int32_t count) {
  return SetCount(&ZRReuse::CChartData::Series, count);
}

// The member pointer selects the series or the groups. Only the count changes: labels and values
// beyond a lowered count stay stored.
HRESULT CZRChart::SetCount(ZRReuse::ChartDimension ZRReuse::CChartData::*items,
                           std::int32_t count) {
  if (count < 0 || count > kMostItemsOfHosts) return E_INVALIDARG;
  Data.GivePart([=](auto& data) { (data.*items).Count = count; });
  return S_OK;
}

// Clears only the kind of data that the first series' type uses. The other kind, the counts and
// the labels stay.
void CZRChart::EmptyValues() {
  const bool hasPoints = HasPoints();
  Data.GivePart([=](auto& data) { hasPoints ? data.Points.clear() : data.Values.clear(); });
}

double CZRChart::Value(std::int32_t series, std::int32_t group) const {
  return DataOfRow(CurrentSnapShotKey).GetTableValue(series, group);
}

// Takes indexes beyond the counts too, and raises no count. With 2 series, a value for series 5 is
// stored, but a snapshot leaves it out.
void CZRChart::SetValue(std::int32_t series, std::int32_t group, double value) {
  Data.GivePart([=](auto& data) { data.Values[{series, group}] = value; });
  collector_.NoteValuesOfHost();
}

std::int32_t CZRChart::ValueCount(std::int32_t series) const {
  return static_cast<std::int32_t>(DataOfRow(CurrentSnapShotKey).GetTablePoints(series).size());
}

void CZRChart::GetXYValue(std::int32_t series, std::int32_t index, double& x, double& y) const {
  double z;
  GetXYZValue(series, index, x, y, z);
}

void CZRChart::GetXYZValue(std::int32_t series, std::int32_t index, double& x, double& y,
                           double& z) const {
  const auto points = DataOfRow(CurrentSnapShotKey).GetTablePoints(series);
  // An index outside the list yields a default point, so the outputs are set in every case.
  const auto point =
      index >= 0 && index < std::ssize(points) ? points[index] : ZRReuse::ChartPoint{};
  x = point.X;
  y = point.Y;
  z = point.Z;
}

HRESULT CZRChart::AddXYZValue(std::int32_t series, double x, double y, double z) {
  // The limit is the count in the data, not the number of series objects. With a count of 2,
  // series 0 and 1 are accepted and 2 gives E_FAIL.
  if (series < 0 || series >= SeriesCount()) return E_FAIL;
  Data.GivePart([=](auto& data) { data.Points[series].push_back({x, y, z}); });
  collector_.NoteValuesOfHost();
  return S_OK;
}

bool CZRChart::LoadDataFromXML(std::u16string_view xml, VARIANT_BOOL beginWithSeries,
                               VARIANT_BOOL autoSeries, VARIANT_BOOL autoGroup) {
  const auto root = platform::LoadXml(xml);
  if (!root) return false;
  // The old values go only once the text has proved to be XML. If reading then fails, they are
  // gone all the same.
  EmptyValues();
  collector_.NoteValuesOfHost();
  const bool isRead =
      ZRReuse::ReadChartValues(Data, *root, beginWithSeries, autoSeries, autoGroup);
  // The reader fills Data directly instead of through GivePart, so this call has to follow it,
  // even after a failed read.
  Data.GiveShown();
  return isRead;
}

bool CZRChart::LoadPointsFromXML(std::u16string_view xml, std::size_t coordinates,
                                 bool autoSeries) {
  const auto root = platform::LoadXml(xml);
  if (!root) return false;
  collector_.NoteValuesOfHost();
  const bool isRead = ZRReuse::ReadChartPoints(Data, *root, coordinates, autoSeries);
  Data.GiveShown();
  return isRead;
}

// --- collecting ------------------------------------------------------------------------------

void CZRChart::Prepare(CZRReport&) {
  // The snapshots hold data of the previous load. If they stayed, PrepareData would find them and
  // never collect for those rows again.
  snapShots_.clear();
  Data.Uncover();
  collector_.BindDataFields();
  // For a row of the detail grid PrepareData collects instead, as it must also store the result
  // under the row's number.
  if (GetDetailRowNo() < 1) CollectData();
}

void CZRChart::CollectData() {
  const platform::ComPtr<CZRChart> kept(this);  // Handlers may remove the chart.
  // While this is set, PrepareData starts no further collection for a row, so a handler that
  // causes a drawing can't make collecting call itself. It is declared after the reference above
  // and thus ends first, while the chart surely still exists.
  const ZRReuse::ScopedValue collecting(evaluating_, true);
  collector_.CollectData();
}

// Rows from 1 on are collected once. The first drawing of row 3 collects and takes a snapshot; the
// next one finds it and only restores counts, labels and axes. Row 0 needs nothing beyond
// PrepareIfChanged, which comes first because it may drop all snapshots.
void CZRChart::PrepareData(std::int32_t row) {
  PrepareIfChanged();
  if (row < 1) return;
  if (const auto found = snapShots_.find(row); found != snapShots_.end()) {
    found->second.Restore(*this);
  } else if (!evaluating_) {
    CollectData();
    // Taken after the handlers have run, so that their axis ranges and scales are kept with the
    // row.
    TakeSnapShot(row);
  }
}

void CZRChart::TakeSnapShot(std::int32_t row) {
  // A later snapshot of the same row replaces the earlier one. Row 0 gets none, so DataOfRow
  // answers the live data for it.
  if (row >= 1) snapShots_.insert_or_assign(row, CChartSnapShot(*this));
}

// The result refers into the map or to Data itself. Don't hold it across anything that may prepare
// the chart or replace the row's snapshot.
const ZRReuse::CChartData& CZRChart::DataOfRow(std::int32_t row) const {
  const auto found = snapShots_.find(row);
  return found == snapShots_.end() ? Data : found->second.Data();
}

// --- drawing ---------------------------------------------------------------------------------

ZRReuse::ChartInput CZRChart::Input() const {
  ZRReuse::ChartInput input{ChartSettings(*this), XAxis->Values(), YAxis->Values(),
                            Y2Axis->Values()};
  for (const auto& series : *Series) input.Series.push_back(series->Values());
  input.FillColors = fillColors_;
  input.Font = Font->UsingFont();
  input.TitleFont = TitleFont->UsingFont();
  input.ValueFont = ValueFont->UsingFont();
  // The function keeps a plain pointer to the report, so the input must not outlive it. Without a
  // report, or for an unknown name, it answers null.
  input.FindParameter = [report = OwnerReport()](std::u16string_view name) {
    CZRParameter* const parameter = report ? report->ParameterByName(name) : nullptr;
    return parameter ? std::make_unique<CExpParameterField>(*parameter, false) : nullptr;
  };
  return input;
}

void CZRChart::DrawContent(ZRReuse::CDrawDevice& device, const Rect& content) {
  const platform::ComPtr<CZRChart> kept(this);
  const std::int32_t row = GetDetailRowNo();
  // A chart without series, or with types that conflict, collects nothing and so raises no
  // collecting events. DrawChart is still called for it.
  if (!Series->empty() && !ZRReuse::FindTypeConflict(Input().Series)) {
    PrepareData(row);
    if (Data.Series.Count < Series->Count()) {
      Data.KeepGiven();
      // With 2 series in the live data and 3 series objects, the count rises to 3. A new snapshot
      // has already made the same adjustment.
      Data.Series.Count = Series->Count();
    }
  }
  // The input is taken anew, for a handler may have changed everything.
  ZRReuse::DrawChart(device, content, Input(), DataOfRow(row), HitRegions.Recording());
}

bool CZRChart::HasTooltipTexts() const {
  return std::ranges::any_of(*Series,
                             [](const auto& series) { return !series->TooltipText.empty(); });
}

std::u16string CZRChart::GetSeriesTooltipText(ZRReuse::ChartItem item, std::int32_t row) const {
  const ZRReuse::ChartInput input = Input();
  // Accepts is asked first, with the same input and data, so that the implementation is built only
  // for a chart it can handle. Nothing is collected here: a row without a snapshot answers from
  // the live data.
  if (!ZRReuse::CChartBaseImpl::Accepts(input, DataOfRow(row))) return {};
  return ZRReuse::CChartBaseImpl(input, DataOfRow(row))
      .GetSeriesTooltipText(item.Series, item.Group);
}

}  // namespace ZRDefine
