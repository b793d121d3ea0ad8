/*
 * Hands the settings of a shape, with its pen and fill, to DrawShape. Which of the properties
 * apply depends on ShapeType, so the table ties some of them to a condition.
 */
#include "define/Control/CZRShapeBox.h"

#include "Reuse/Draw/DrawShape.h"
#include "define/Control/BorderOfSides.h"
#include "define/Control/FlatPenProperties.h"
#include "enum_names.h"
#include "shells/IZRShapeBox.h"

namespace ZRDefine {

const PropertyTable<CZRShapeBox>& CZRShapeBox::Properties() {
  using Shape = CZRShapeBox;
  // The table is shared by all boxes, so the conditions get the box as an argument and look at its
  // ShapeType when they are asked. A rectangle has no LineType there, though its member keeps a
  // value.
  constexpr auto kIsLine = [](Shape& shape) { return shape.ShapeType == zrsbtLine; };
  constexpr auto kIsRound = [](Shape& shape) {
    return shape.ShapeType == zrsbtRoundRect || shape.ShapeType == zrsbtRoundSquare;
  };
  static const PropertyTable<Shape> table{
      Include(CZRControl::Properties()),
      Include(BorderOfSides()),
      EnumProperty(u"ShapeType", &Shape::ShapeType, ZRReuse::ZRShapeTypeNames),
      NestedObject(u"Pen", &Shape::LinePen),
      Property(u"FillColor", &Shape::FillColor),
      EnumProperty(u"FillStyle", &Shape::FillStyle, ZRReuse::ZRBackStyleNames),
      When(kIsLine, EnumProperty(u"LineType", &Shape::LineType, ZRReuse::ZRLineTypeNames)),
      When(kIsRound, Property(u"CornerDx", &Shape::CornerDx)),
      When(kIsRound, Property(u"CornerDy", &Shape::CornerDy)),
      Include(FlatPenProperties(), &Shape::LinePen),
  };
  return table;
}

platform::ComPtr<CZRShapeBox> CZRShapeBox::Create(ControlOwner& owner) {
  return platform::MakeObject<CZRShapeBox>(owner);
}

void CZRShapeBox::AssignProperties(CZRObject& object) {
  ControlKind::AssignProperties(object);
  if (const auto* const other = dynamic_cast<CZRShapeBox*>(&object)) {
    // LinePen is constant and belongs to this box, so the values are copied into it. Sharing the
    // pointer would let a change to one box's pen show in the other.
    LinePen->AssignProperties(*other->LinePen);
  }
}

void CZRShapeBox::DrawContent(ZRReuse::CDrawDevice& device, const Rect& content) {
  // The line type and corners are passed for every shape, whether or not it has them.
  ZRReuse::DrawShape(device,
                     {.Type = ShapeType,
                      .LineType = LineType,
                      .CornerWidth = CornerDx,
                      .CornerHeight = CornerDy,
                      .FillStyle = FillStyle,
                      .FillColor = FillColor},
                     content, LinePen->Values());
}

}  // namespace ZRDefine
