// The X, Y or Y2 axis of a chart. Its custom scales and coordinate lines belong to the data: they
// are neither stored in templates nor copied.
#pragma once

#include "Reuse/Chart/ChartInput.h"
#include "define/Element/CZRObject.h"
#include "define/Element/CZRPen.h"

namespace ZRDefine {

class CZRChartAxis : public CZRObject, public ZRReuse::ChartAxisSettings {
 public:
  using Interface = IZRChartAxis;
  static platform::ComPtr<CZRChartAxis> Create();
  CZRChartAxis() { CoordLinePen->Color = ZRReuse::kUsualCoordLineColor; }

  ZRLockType Lock = zrltInherited;
  const platform::ComPtr<CZRPen> LinePen = CZRPen::Create();
  const platform::ComPtr<CZRPen> CoordLinePen = CZRPen::Create();
  std::vector<ZRReuse::CustomScale> Scales;

  void AddCustomScale(double value, std::u16string_view text) {
    Scales.push_back({value, std::u16string(text)});
  }
  void EmptyCustomScale() { Scales.clear(); }
  std::int32_t ScaleCount() const { return static_cast<std::int32_t>(Scales.size()); }
  // Indexes count from 0. Outside the list the text is empty and the value 0.
  std::u16string_view GetScaleText(std::int32_t index) const;
  double GetScaleValue(std::int32_t index) const;

  void AddCustomCoordLine(double value, std::u16string_view text, double width, OLE_COLOR color,
                          ZRPenStyle style) {
    coordLines_.push_back({value, std::u16string(text), {width, color, style}});
  }
  void EmptyCustomCoordLine() { coordLines_.clear(); }

  ZRReuse::CChartAxisImpl Values() const;

  void SaveProperties(CRPropertyEncoderBase& writer) override;
  bool LoadProperties(CRPropertyDecoderBase& reader) override;

 protected:
  void AssignProperties(CZRObject& other) override;

 private:
  std::vector<ZRReuse::CustomCoordLine> coordLines_;
};

}  // namespace ZRDefine
