// A series says how some of a chart's data look, and which fields of the chart's recordset give
// them.
#pragma once

#include "Reuse/Chart/ChartInput.h"
#include "Reuse/Model/Collection.h"
#include "define/Element/CZRObject.h"
#include "define/Element/CZRPen.h"

namespace ZRDefine {

struct SeriesDefinition : ZRReuse::ChartSeriesSettings {
  ZRLockType Lock = zrltInherited;
  // Only the XY types need an X, and only bubbles a Z.
  platform::Text XValueField, YValueField, ZValueField;
};

class CZRChartSeries : public CZRObject, public SeriesDefinition {
 public:
  using Interface = IZRChartSeries;

  const platform::ComPtr<CZRPen> BorderPen = CZRPen::Create();  // It draws outlines and lines.
  const platform::ComPtr<CZRPen> MarkerPen = CZRPen::Create();

  ZRReuse::CChartSeriesImpl Values() const {
    return {ChartSeriesSettings(*this), BorderPen->Values(), MarkerPen->Values()};
  }

  void SaveProperties(CRPropertyEncoderBase& writer) override;
  bool LoadProperties(CRPropertyDecoderBase& reader) override;

 protected:
  void AssignProperties(CZRObject& other) override;
};

// A chart's series stand in the order of drawing. They are found by position only.
class CZRChartSeriess : public ZRReuse::Collection<CZRChartSeries> {
 public:
  using Interface = IZRChartSeriesCollection;
  static platform::ComPtr<CZRChartSeriess> Create();

  CZRChartSeries* Add();
};

}  // namespace ZRDefine
