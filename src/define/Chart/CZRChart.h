// The chart control. It holds the settings and the data, and Reuse/Chart/DrawChart.h draws them.
//
// The data are collected at the first drawing after each load of the report's data
// (CChartCollector.h). A chart that repeats with the rows of the detail grid collects once for each
// row and keeps a snapshot under the row's number, GetDetailRowNo; all drawings and tooltips of
// that row come from the snapshot. Row 0 stands for the live data.
#pragma once

#include <map>

#include "Reuse/Chart/CChartData.h"
#include "Reuse/Chart/ChartHitRegions.h"
#include "define/Chart/CChartCollector.h"
#include "define/Chart/CChartSnapShot.h"
#include "define/Chart/CZRChartAxis.h"
#include "define/Chart/CZRChartSeries.h"
#include "define/Control/ControlKind.h"
#include "define/Element/GivenValue.h"

namespace ZRDefine {

struct ChartDefinition : ZRReuse::ChartSettings {
  // The texts of these fields of the chart's recordset name the series and the group of a record.
  platform::Text SeriesField, GroupField;
  // With these the series and the groups come from the records. Without them a record must name one
  // of the labels that the chart has.
  VARIANT_BOOL SeriesAuto = 1, GroupAuto = 1;
  ZRDisplayCursor SeriesCursor = zrdcDefault, LegendCursor = zrdcDefault;
};

class CZRChart : public ControlKind<CZRChart, CZRControl, ChartDefinition> {
 public:
  using Interface = IZRChart;
  static platform::ComPtr<CZRChart> Create(ControlOwner& owner);
  explicit CZRChart(ControlOwner& owner);

  const platform::ComPtr<CZRFont> TitleFont, ValueFont;  // They inherit the chart's font.
  const platform::ComPtr<CZRRecordset> Recordset;
  const platform::ComPtr<CZRChartAxis> XAxis = CZRChartAxis::Create();
  const platform::ComPtr<CZRChartAxis> YAxis = CZRChartAxis::Create();
  const platform::ComPtr<CZRChartAxis> Y2Axis = CZRChartAxis::Create();
  const platform::ComPtr<CZRChartSeriess> Series = CZRChartSeriess::Create();
  // What the chart collects from records covers what the template and hosts have given.
  GivenValue<ZRReuse::CChartData> Data;

  // Answers whether the data are points instead of values. The first series decides that.
  bool HasPoints() const;
  HRESULT SetBarWidthPercent(std::int32_t percent);

  void AddFillColor(OLE_COLOR color) { fillColors_.push_back(color); }
  void EmptyFillColors() { fillColors_.clear(); }
  std::int32_t FillColorCount() const { return static_cast<std::int32_t>(fillColors_.size()); }
  OLE_COLOR FillColor(std::int32_t index) const;

  // --- the data, for hosts; indexes count from 0 -----------------------------------------------

  std::int32_t GroupCount() const { return Data.Groups.Count; }
  std::int32_t SeriesCount() const { return Data.Series.Count; }
  HRESULT SetGroupCount(std::int32_t count);
  HRESULT SetSeriesCount(std::int32_t count);
  std::u16string_view GroupLabel(std::int32_t group) const { return Data.Groups.Label(group); }
  std::u16string_view SeriesLabel(std::int32_t series) const { return Data.Series.Label(series); }
  void SetGroupLabel(std::int32_t group, std::u16string_view text) {
    Data.GivePart([=](auto& data) { data.Groups.Labels[group] = text; });
  }
  void SetSeriesLabel(std::int32_t series, std::u16string_view text) {
    Data.GivePart([=](auto& data) { data.Series.Labels[series] = text; });
  }

  double Value(std::int32_t series, std::int32_t group) const;
  void SetValue(std::int32_t series, std::int32_t group, double value);
  std::int32_t ValueCount(std::int32_t series) const;  // It counts the series' points.
  void GetXYValue(std::int32_t series, std::int32_t index, double& x, double& y) const;
  void GetXYZValue(std::int32_t series, std::int32_t index, double& x, double& y, double& z) const;
  HRESULT AddXYValue(std::int32_t series, double x, double y) {
    return AddXYZValue(series, x, y, 0);
  }
  HRESULT AddXYZValue(std::int32_t series, double x, double y, double z);
  void EmptyValues();

  // See Reuse/Chart/ChartXml.h. A text that is no XML changes nothing.
  bool LoadDataFromXML(std::u16string_view xml, VARIANT_BOOL beginWithSeries,
                       VARIANT_BOOL autoSeries, VARIANT_BOOL autoGroup);
  bool LoadXYDataFromXML(std::u16string_view xml, VARIANT_BOOL autoSeries) {
    return LoadPointsFromXML(xml, 2, autoSeries);
  }
  bool LoadXYZDataFromXML(std::u16string_view xml, VARIANT_BOOL autoSeries) {
    return LoadPointsFromXML(xml, 3, autoSeries);
  }

  // A host that gives a row's data by itself calls PrepareSnapShot before it does, and SnapShot
  // after.
  void PrepareSnapShot() { PrepareIfChanged(); }
  void SnapShot() { TakeSnapShot(GetDetailRowNo()); }

  // Hosts may call these, but they have no effect.
  std::u16string_view GetValueText(std::int32_t, std::int32_t) const { return {}; }
  void SetValueText(std::int32_t, std::int32_t, std::u16string_view) {}
  void MapToRecordset(std::int32_t, std::int32_t) {}

  // --- for pages and windows -------------------------------------------------------------------

  ZRReuse::ChartHitRegions HitRegions;
  // While a window raises the chart's events, it sets this to the row whose snapshot Value,
  // ValueCount, GetXYValue and GetXYZValue are to read.
  std::int32_t CurrentSnapShotKey = 0;
  bool HasTooltipTexts() const;
  std::u16string GetSeriesTooltipText(ZRReuse::ChartItem item, std::int32_t row) const;
  // Whoever has drawn the chart calls this at the end. Labels and values stay.
  void ReleaseCollectedData() { collector_.ReleaseRecords(); }

  std::uint64_t _SeriesCursorHandle() { return seriesCursor_.Get(SeriesCursor); }
  std::uint64_t _LegendCursorHandle() { return legendCursor_.Get(LegendCursor); }

  static const PropertyTable<CZRChart>& Properties();
  bool LoadProperties(CRPropertyDecoderBase& reader) override;

 protected:
  void AssignProperties(CZRObject& other) override;
  void Prepare(CZRReport& report) override;
  void DrawContent(ZRReuse::CDrawDevice& device, const Rect& content) override;

 private:
  HRESULT SetCount(ZRReuse::ChartDimension ZRReuse::CChartData::*items, std::int32_t count);
  bool LoadPointsFromXML(std::u16string_view xml, std::size_t coordinates, bool autoSeries);
  ZRReuse::ChartInput Input() const;
  void PrepareData(std::int32_t row);
  void CollectData();
  void TakeSnapShot(std::int32_t row);
  // Answers the row's snapshot, or the live data when it has none.
  const ZRReuse::CChartData& DataOfRow(std::int32_t row) const;

  std::vector<OLE_COLOR> fillColors_;
  CChartCollector collector_{*this};
  std::map<std::int32_t, CChartSnapShot> snapShots_;
  CursorHandleCache seriesCursor_, legendCursor_;
};

}  // namespace ZRDefine
