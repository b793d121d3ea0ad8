#pragma once

#include <algorithm>
#include <cmath>

#include "Reuse/Format/DecimalDigits.h"

namespace ZRReuse {

// Answers by how much a computed value may fall short of a tie and still count as one. That is the
// usual billionth or, in a large value, what its last digits can't hold exactly: 8390.97 * 2152.5 is
// a little below 18061562.925.
inline double TieToleranceOf(double value, int places) {
  const double usual = DecimalDigits::TieTolerance(places);
  const double inexact = std::abs(value) * 1e-15;
  if (usual == 0 || inexact <= usual) return usual;
  const double farBelowPlaces = std::pow(10, -places - 3);
  return std::max(usual, std::min(inexact, farBelowPlaces));
}

}  // namespace ZRReuse
