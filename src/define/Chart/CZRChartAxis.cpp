/*
 * Stores, loads and copies the settings of a chart axis and gathers them for drawing. One property
 * table serves both SaveProperties and LoadProperties, except that the pen of the coordinate lines
 * has its own way of saving. Values joins the settings, both pens and the custom scales and lines
 * into the form that the chart's input takes.
 */
#include "define/Chart/CZRChartAxis.h"

#include "define/Template/PropertyTable.h"
#include "enum_names.h"
#include "shells/IZRChartAxis.h"

namespace ZRDefine {
namespace {

using Axis = CZRChartAxis;

// The colour is always written: if black were left out, it would come back as the usual blue.
void SaveCoordLinePen(CRPropertyEncoderBase& writer, Axis& axis) {
  static const PropertyTable<CZRPen> table{
      Property(u"Width", &CZRPen::Width),
      Property(u"Color", &CZRPen::Color, [](CZRPen& pen) { return ~pen.Color; }),
      EnumProperty(u"Style", &CZRPen::Style, ZRReuse::ZRPenStyleNames),
  };
  writer.BeginObject(u"CoordLinePen");
  table.Save(writer, *axis.CoordLinePen);
}

bool LoadCoordLinePen(CRPropertyDecoderBase& reader, Axis& axis) {
  // The pen reads itself here, not through the table above, so the names written there must be
  // ones that the pen knows.
  return axis.CoordLinePen->LoadProperties(reader);
}

const PropertyTable<Axis>& Properties() {
  static const PropertyTable<Axis> table{
      EnumProperty(u"Lock", &Axis::Lock, ZRReuse::ZRLockTypeNames, zrltInherited),
      TextProperty(u"Tag", &Axis::Tag),
      StringProperty(u"Label", &Axis::Label),
      Property(u"TextAngle", &Axis::TextAngle),
      Property(u"TextVisible", &Axis::TextVisible),
      StringProperty(u"TextFormat", &Axis::TextFormat),
      Property(u"Max", &Axis::Max),
      Property(u"Min", &Axis::Min),
      Property(u"Space", &Axis::Space),
      Property(u"DateTimeAxis", &Axis::DateTimeAxis),
      Property(u"MaxAtScale", &Axis::MaxAtScale),
      Property(u"LineVisible", &Axis::LineVisible),
      NestedObject(u"LinePen", &Axis::LinePen),
      Property(u"CoordLineVisible", &Axis::CoordLineVisible),
      CustomObject(
          u"CoordLinePen", [](Axis&) { return true; }, SaveCoordLinePen, LoadCoordLinePen),
      Property(u"MarginBeginWeight", &Axis::MarginBeginWeight),
      Property(u"MarginEndWeight", &Axis::MarginEndWeight),
  };
  return table;
}

}  // namespace

platform::ComPtr<CZRChartAxis> CZRChartAxis::Create() {
  return platform::MakeObject<CZRChartAxis>();
}

std::u16string_view CZRChartAxis::GetScaleText(std::int32_t index) const {
  // The view points into Scales and is valid only until the scales change.
  return index >= 0 && index < ScaleCount() ? Scales[index].Text : std::u16string_view();
}

double CZRChartAxis::GetScaleValue(std::int32_t index) const {
  // A scale may itself stand at 0, so only ScaleCount tells whether the index exists.
  return index >= 0 && index < ScaleCount() ? Scales[index].Value : 0;
}

ZRReuse::CChartAxisImpl CZRChartAxis::Values() const {
  return {ChartAxisSettings(*this), LinePen->Values(), CoordLinePen->Values(), Scales, coordLines_};
}

void CZRChartAxis::SaveProperties(CRPropertyEncoderBase& writer) {
  Properties().Save(writer, *this);
}
bool CZRChartAxis::LoadProperties(CRPropertyDecoderBase& reader) {
  return Properties().Load(reader, *this);
}

void CZRChartAxis::AssignProperties(CZRObject& object) {
  const auto* const other = dynamic_cast<CZRChartAxis*>(&object);
  if (!other) return;
  // This covers just the fields of the settings struct. A field declared in the axis class itself
  // needs a line of its own below, or copies lose it.
  ChartAxisSettings::operator=(*other);
  Tag = other->Tag;
  Lock = other->Lock;
  // The pens are objects of this axis, held by constant pointers, so their contents are copied and
  // the two axes share no pen.
  LinePen->AssignProperties(*other->LinePen);
  CoordLinePen->AssignProperties(*other->CoordLinePen);
}

}  // namespace ZRDefine
