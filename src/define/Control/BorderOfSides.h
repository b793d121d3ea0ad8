// Lines and shapes write their border as three properties, because readers refuse an object there.
// Every control reads these.
#pragma once

#include <limits>

#include "define/Control/CZRControl.h"
#include "define/Template/PropertyTable.h"
#include "enum_names.h"

namespace ZRDefine {

inline const PropertyTable<CZRControl>& BorderOfSides() {
  using Control = CZRControl;
  constexpr auto kHasSides = [](Control& control) { return control.BorderStyles() != 0; };
  constexpr double kNone =
      std::numeric_limits<double>::infinity();  // So a width is always written.
  static const PropertyTable<Control> table{
      When(kHasSides,
           FlagsProperty(u"BorderStyles", &Control::BorderStyles, ZRReuse::ZRBorderStylesNames, 0)),
      When(kHasSides, Property(u"BorderColor", &Control::BorderColor, 0)),
      When(kHasSides, Property(u"BorderWidth", &Control::BorderWidth, kNone)),
  };
  return table;
}

}  // namespace ZRDefine
