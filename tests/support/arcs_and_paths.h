// Figures that depend on the current point and on the rule of filling, for every painting device.
#pragma once

#include "Reuse/Draw/Selections.h"

namespace testing_support {

// The line is level, for it begins where the arc ends.
inline void DrawLineFromArc(ZRReuse::CDrawDevice& device) {
  device.MoveTo(0, 0);
  device.AngleArc({50, 50}, 30, 0, 90);
  device.LineTo(150, 20);
}

inline void DrawLineFromEllipseArc(ZRReuse::CDrawDevice& device) {
  device.MoveTo(0, 0);
  device.EllipseArc({20, 60, 81, 101}, 0, 90, false, false, false);
  device.LineTo(150, 60);
}

// No base line joins them.
inline void DrawTwoHalfCircles(ZRReuse::CDrawDevice& device) {
  const ZRReuse::OpenPath path(device);
  device.EllipseArc({20, 110, 61, 151}, 0, 180, false, false, false);
  device.EllipseArc({70, 110, 111, 151}, 0, 180, false, false, false);
  device.StrokePath();
}

inline void DrawRing(ZRReuse::CDrawDevice& device) {
  const ZRReuse::FillColorSelection fill(device, OLE_COLOR{0});
  const ZRReuse::OpenPath path(device);
  device.Ellipse({200, 40, 280, 120});
  device.Ellipse({220, 60, 260, 100});
  device.FillPath();
}

}  // namespace testing_support
