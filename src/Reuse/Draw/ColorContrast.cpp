/*
 * Reduces colours to a lightness from 0 to 1, compares two of them as a ratio, and lets that ratio
 * decide between two text colours.
 */
#include "Reuse/Draw/ColorContrast.h"

#include <algorithm>
#include <cmath>

#include "Reuse/Draw/ColorNames.h"

namespace ZRReuse {

// The eye sees green as the lightest of the three, and blue as the darkest.
static double LightnessOf(OLE_COLOR color) {
  constexpr double kShares[] = {0.2126, 0.7152, 0.0722};
  color = ResolveSystemColor(color);
  double lightness = 0;
  for (int channel = 0; channel < 3; ++channel) {
    const double value = (color >> 8 * channel & 0xFF) / 255.0;
    // Channel values are stored on the sRGB curve, which has to be undone before they can be added
    // up as light.
    lightness += kShares[channel] *
                 (value <= 0.04045 ? value / 12.92 : std::pow((value + 0.055) / 1.055, 2.4));
  }
  return lightness;
}

double ContrastOf(OLE_COLOR one, OLE_COLOR other) {
  // This share keeps the divisor above 0 for black, and makes white on black 1.05 / 0.05 = 21.
  constexpr double kStrayLight = 0.05;
  const auto [darker, lighter] = std::minmax({LightnessOf(one), LightnessOf(other)});
  return (lighter + kStrayLight) / (darker + kStrayLight);
}

OLE_COLOR ReadableColor(OLE_COLOR wanted, OLE_COLOR other, OLE_COLOR ground) {
  constexpr double kReadable = 3;
  // The other colour wins only if it is the better one: with 2 for the wanted colour, 2.5 for the
  // other replaces it, but 1.5 does not.
  const bool isHard = ContrastOf(wanted, ground) < std::min(kReadable, ContrastOf(other, ground));
  return isHard ? other : wanted;
}

}  // namespace ZRReuse
