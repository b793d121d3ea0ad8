/*
 * Stores, loads and copies the definition of a chart series, and creates series for the chart's
 * collection. SaveProperties and LoadProperties go through one table, so a name that is written is
 * also known when it is read.
 */
#include "define/Chart/CZRChartSeries.h"

#include "define/Template/PropertyTable.h"
#include "enum_names.h"
#include "shells/IZRChartSeries.h"
#include "shells/IZRChartSeriesCollection.h"

namespace ZRDefine {

static const PropertyTable<CZRChartSeries>& Properties() {
  using Series = CZRChartSeries;
  // Built at the first use and shared by all series. A new field is stored only if it gets an
  // entry here, while copying depends on AssignProperties.
  static const PropertyTable<Series> table{
      EnumProperty(u"Lock", &Series::Lock, ZRReuse::ZRLockTypeNames),
      TextProperty(u"Tag", &Series::Tag),
      EnumProperty(u"ChartType", &Series::ChartType, ZRReuse::ZRChartTypeNames),
      Property(u"ByY2Axis", &Series::ByY2Axis),
      StringProperty(u"SeriesName", &Series::SeriesName),
      Property(u"FillColor", &Series::FillColor),
      Property(u"FillColorAuto", &Series::FillColorAuto),
      NestedObject(u"BorderPen", &Series::BorderPen),
      StringProperty(u"XValueField", &Series::XValueField),
      StringProperty(u"YValueField", &Series::YValueField),
      StringProperty(u"ZValueField", &Series::ZValueField),
      StringProperty(u"ValueFormat", &Series::ValueFormat),
      TextProperty(u"LabelText", &Series::LabelText),
      Property(u"LabelTextAngle", &Series::LabelTextAngle),
      Property(u"LabelAsGroup", &Series::LabelAsGroup),
      Property(u"LabelInBar", &Series::LabelInBar),
      TextProperty(u"TooltipText", &Series::TooltipText),
      EnumProperty(u"MarkerStyle", &Series::MarkerStyle, ZRReuse::ZRPointMarkerStyleNames),
      Property(u"MarkerSize", &Series::MarkerSize),
      Property(u"MarkerColor", &Series::MarkerColor),
      Property(u"MarkerColorAuto", &Series::MarkerColorAuto),
      Property(u"MarkerLegendShow", &Series::MarkerLegendShow),
      NestedObject(u"MarkerPen", &Series::MarkerPen),
  };
  return table;
}

void CZRChartSeries::SaveProperties(CRPropertyEncoderBase& writer) {
  Properties().Save(writer, *this);
}
bool CZRChartSeries::LoadProperties(CRPropertyDecoderBase& reader) {
  return Properties().Load(reader, *this);
}

void CZRChartSeries::AssignProperties(CZRObject& object) {
  const auto* const other = dynamic_cast<CZRChartSeries*>(&object);
  if (!other) return;
  // Copies the fields of the definition in one step. The tag and the pens are handled apart, and
  // the pens by content, so that a later change to one series' pen doesn't show in the other.
  SeriesDefinition::operator=(*other);
  Tag = other->Tag;
  BorderPen->AssignProperties(*other->BorderPen);
  MarkerPen->AssignProperties(*other->MarkerPen);
}

platform::ComPtr<CZRChartSeriess> CZRChartSeriess::Create() {
  return platform::MakeObject<CZRChartSeriess>();
}

// Appends a series with its default settings and returns it for the caller to fill, as CZRChart
// does when it copies its series.
CZRChartSeries* CZRChartSeriess::Add() {
  Append(platform::MakeObject<CZRChartSeries>());
  // Items count from 1, so the count is the index of the last one: after the third Add this is
  // ItemAt(3). The result is a plain pointer that holds no reference of its own.
  return ItemAt(Count());
}

}  // namespace ZRDefine
