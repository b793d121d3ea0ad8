// A shape: a rectangle, an ellipse, a line between two sides.
#pragma once

#include "define/Control/ControlKind.h"

namespace ZRDefine {

struct ShapeBoxSettings {
  ZRShapeType ShapeType = zrsbtRoundRect;
  OLE_COLOR FillColor = 0;
  ZRBackStyle FillStyle = zrbkTransparent;
  ZRLineType LineType = zrltTopLeftToTopRight;  // of a line
  std::int32_t CornerDx = 4, CornerDy = 4;      // of round rectangles and squares, in pixels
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
