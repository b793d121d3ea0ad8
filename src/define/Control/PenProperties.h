// The pen of a line or a shape as early templates hold it, without an object of its own.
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
