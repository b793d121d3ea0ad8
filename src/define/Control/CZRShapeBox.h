// The control that draws a shape: a rectangle, an ellipse, or a line along a side or a diagonal.
#pragma once

#include "define/Control/ControlKind.h"

namespace ZRDefine {

struct ShapeBoxSettings {
  ZRShapeType ShapeType = zrsbtRoundRect;
  OLE_COLOR FillColor = 0;
  ZRBackStyle FillStyle = zrbkTransparent;
  ZRLineType LineType = zrltTopLeftToTopRight;  // Only the shape zrsbtLine has it.
  std::int32_t CornerDx = 4, CornerDy = 4;      // Rounded shapes have them, in pixels.
};

class CZRShapeBox : public ControlKind<CZRShapeBox, CZRControl, ShapeBoxSettings> {
 public:
  using Interface = IZRShapeBox;
  static platform::ComPtr<CZRShapeBox> Create(ControlOwner& owner);
  explicit CZRShapeBox(ControlOwner& owner) : ControlKind(zrctShapeBox, owner) {}

  const platform::ComPtr<CZRPen> LinePen = CZRPen::Create();

  static const PropertyTable<CZRShapeBox>& Properties();

 protected:
  void AssignProperties(CZRObject& other) override;
  void DrawContent(ZRReuse::CDrawDevice& device, const Rect& content) override;
};

}  // namespace ZRDefine
