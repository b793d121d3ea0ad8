// Lengths of the object model: centimetres or inches, as the report says.
#pragma once

#include "zregn6.h"

namespace ZRReuse {

constexpr double ConvertLengthUnit(double length, ZRUnit from, ZRUnit to) {
  if (from == to) return length;
  return from == zrmuCm ? length / 2.54 : length * 2.54;
}
constexpr double CmToUnit(double centimetres, ZRUnit unit) {
  return ConvertLengthUnit(centimetres, zrmuCm, unit);
}

}  // namespace ZRReuse
