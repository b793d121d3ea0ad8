// One axis of a chart during a drawing: the range and the step that its settings and the data give,
// and where a value lies on it.
//
// The calls come in this order: Include for each value, FinishAxisRange, ChooseAxisStep. From
// FinishAxisRange on, Min is below Max.
#pragma once

#include <cmath>
#include <limits>
#include <string>
#include <vector>

#include "Reuse/Chart/ChartInput.h"
#include "Reuse/Format/CDateFormat.h"
#include "Reuse/Format/CValueFormatter.h"

namespace ZRReuse {

// A chart treats larger numbers, and NaN, as absent. So none of its sums or ranges overflows.
inline bool IsDrawableNumber(double value) { return std::abs(value) <= 1e300; }
inline double DrawableOrZero(double value) { return IsDrawableNumber(value) ? value : 0; }

// Rounds toward zero, and limits the result to what every device can still draw. NaN gives 0.
std::int32_t ChartPixels(long double pixels);

// Answers the nearest of 1, 2 and 5 times a power of ten.
double NiceStep(double step, int decimals);
// Does the same for a step in days, counted in a unit that FinestDateUnitOfFormat gives.
double NiceDateStep(double days, int unit);

struct ScaleMark {
  double Value;
  std::int32_t Position;  // It counts in pixels from the start of the axis.
  std::u16string Text;
  bool IsHidden = false;  // It is too near to the mark at the end for a tick and a text.
};

class CChartScale {
 public:
  explicit CChartScale(const CChartAxisImpl& axis);

  const CChartAxisImpl& Axis;
  bool InUse = false;
  bool IsNumeric = true;  // Otherwise the axis has a mark for each group, and no range.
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
  std::u16string_view DatePattern() const;
  double MarkValue(int index) const;
  double AutomaticStep(double wanted) const;

  CValueFormatter numbers_;
  CDateFormat dates_;
};

}  // namespace ZRReuse
