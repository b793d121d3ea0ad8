// One axis of a chart during a drawing: the range and the step that its settings and the data give,
// and where a value lies on it.
//
// Values are included first; FinishAxisRange and ChooseAxisStep follow in this order. From the
// former on, Min is below Max.
#pragma once

#include <cmath>
#include <limits>
#include <string>
#include <vector>

#include "Reuse/Chart/ChartInput.h"
#include "Reuse/Format/CDateFormat.h"
#include "Reuse/Format/CValueFormatter.h"

namespace ZRReuse {

// Other numbers count as absent. So no sum or range of a chart overflows.
inline bool IsDrawableNumber(double value) { return std::abs(value) <= 1e300; }
inline double DrawableOrZero(double value) { return IsDrawableNumber(value) ? value : 0; }

// Toward zero, and no further than every device can still draw. What is no number gives 0.
std::int32_t ChartPixels(long double pixels);

// The nearest of 1, 2 and 5 times a power of ten.
double NiceStep(double step, int decimals);
// The same for days, counted in a unit of FinestDateUnitOfFormat.
double NiceDateStep(double days, int unit);

struct ScaleMark {
  double Value;
  std::int32_t Position;  // in pixels from the start of the axis
  std::u16string Text;
  bool IsHidden = false;  // it is too near to the mark at the end for a tick and a text
};

class CChartScale {
 public:
  explicit CChartScale(const CChartAxisImpl& axis);

  const CChartAxisImpl& Axis;
  bool InUse = false;
  bool IsNumeric = true;  // else it has a mark for each group, and no range
  double Min = std::numeric_limits<double>::infinity(), Max = -Min;
  double Step = 0;

  void Include(double value);
  void FinishAxisRange(bool negativeAsZero);
  // The distance is the one wanted between marks. Unless the range is kept, its automatic ends
  // move out to the next mark.
  void ChooseAxisStep(std::int32_t length, std::int32_t distance, bool keepsRange);

  bool Holds(double value) const { return IsNumeric && value >= Min && value <= Max; }
  std::int32_t Position(double value, std::int32_t length) const;
  // A mark that is nearer than the least distance to the one at the end is hidden.
  std::vector<ScaleMark> BuildScaleMarks(std::int32_t length, std::int32_t leastDistance) const;
  std::u16string FormatScaleValue(double value) const;

 private:
  bool IsAutomatic() const;
  double AutomaticStep(double wanted) const;

  CValueFormatter numbers_;
  CDateFormat dates_;
};

}  // namespace ZRReuse
