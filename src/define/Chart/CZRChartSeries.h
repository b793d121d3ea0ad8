// How a series of a chart looks, and which fields of the chart's recordset give its values.
#pragma once

#include "Reuse/Chart/ChartInput.h"
#include "Reuse/Model/Collection.h"
#include "define/Element/CZRObject.h"
#include "define/Element/CZRPen.h"

namespace ZRDefine {

struct SeriesDefinition : ZRReuse::ChartSeriesSettings {
  ZRLockType Lock = zrltInherited;
  platform::Text XValueField, YValueField, ZValueField;  // X for the XY types, Z for bubbles
};

class CZRChartSeries : public CZRObject, public SeriesDefinition {
 public:
  using Interface = IZRChartSeries;

  const platform::ComPtr<CZRPen> BorderPen = CZRPen::Create();  // of outlines and lines
  const platform::ComPtr<CZRPen> MarkerPen = CZRPen::Create();

  ZRReuse::CChartSeriesImpl Values() const {
    return {ChartSeriesSettings(*this), BorderPen->Values(), MarkerPen->Values()};
  }

  void SaveProperties(CRPropertyEncoderBase& writer) override;
  bool LoadProperties(CRPropertyDecoderBase& reader) override;

 protected:
  void AssignProperties(CZRObject& other) override;
};

// The series in the order of drawing. They are found by position only.
class CZRChartSeriess : public ZRReuse::Collection<CZRChartSeries> {
 public:
  using Interface = IZRChartSeriesCollection;
  static platform::ComPtr<CZRChartSeriess> Create();

  CZRChartSeries* Add();
};

}  // namespace ZRDefine
