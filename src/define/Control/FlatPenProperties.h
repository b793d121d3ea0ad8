// Early templates hold the pen of a line or a shape as three properties, without an object.
#pragma once

#include "define/Element/CZRPen.h"
#include "define/Template/PropertyTable.h"
#include "enum_names.h"

namespace ZRDefine {

inline const PropertyTable<CZRPen>& FlatPenProperties() {
  static const PropertyTable<CZRPen> table{
      ReadOnly(Property(u"PenColor", &CZRPen::Color)),
      ReadOnly(Property(u"PenWidth", &CZRPen::Width)),
      ReadOnly(EnumProperty(u"PenStyle", &CZRPen::Style, ZRReuse::ZRPenStyleNames)),
  };
  return table;
}

}  // namespace ZRDefine
