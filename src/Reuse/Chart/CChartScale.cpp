/*
 * Turns the settings of an axis and the values of its data into a range, a step and labelled
 * marks. The data widen Min and Max; then FinishAxisRange replaces or mends them, and
 * ChooseAxisStep derives Step from the range and the length in pixels. Position divides by the
 * range, so it has to wait until that is above 0. The format takes part too, since AutomaticStep
 * avoids marks that read alike.
 */
#include "Reuse/Chart/CChartScale.h"

#include <algorithm>

namespace ZRReuse {

constexpr int kMostSteps = 5000;
constexpr int kMonth = 1, kDay = 2, kHour = 3;  // These are units of FinestDateUnitOfFormat.
constexpr double kDaysOfUnit[] = {365, 30, 1, 1.0 / 24, 1.0 / 1440, 1.0 / 86400};

std::int32_t ChartPixels(long double pixels) {
  constexpr long double kFarthest = 100'000;
  return std::isnan(pixels) ? 0
                            : static_cast<std::int32_t>(std::clamp(pixels, -kFarthest, kFarthest));
}

double NiceStep(double step, int decimals) {
  int exponent = step < 1 ? -std::clamp(decimals, 0, 30) : 0;
  for (int i = exponent; i < 0; ++i) step *= 10;
  for (step = std::min(step, 1e307); step > 1; step /= 10) ++exponent;
  const double digit = step < 0.15 ? 1 : step < 0.3 ? 2 : step < 0.75 ? 5 : 10;
  return exponent > 0 ? digit * std::pow(10, exponent - 1) : digit / std::pow(10, 1 - exponent);
}

double NiceDateStep(double days, int unit) {
  constexpr int kClockSteps[] = {1,   2,   5,    10,   15,   30,    60,    120,  300,
                                 600, 900, 1800, 3600, 7200, 10800, 21600, 43200};
  // A wanted 0.1 day is 8640 seconds. With hours as the finest unit, 3600 is too small, as 1.5
  // times it is 5400, and 7200 is chosen.
  for (const int seconds : kClockSteps) {
    const double step = seconds / 86400.0;
    if (unit >= kHour && step >= kDaysOfUnit[unit] && days < 1.5 * step) return step;
  }
  if (unit >= kHour) unit = kDay;
  return NiceStep(days / kDaysOfUnit[unit], 0) * kDaysOfUnit[unit];
}

CChartScale::CChartScale(const CChartAxisImpl& axis) : Axis(axis) {
  axis.DateTimeAxis ? dates_.Init(DatePattern()) : numbers_.Init(axis.TextFormat);
}

// An axis of dates that still has the usual format of numbers shows the locale's dates.
std::u16string_view CChartScale::DatePattern() const {
  return Axis.TextFormat == kUsualValueFormat ? u"%d" : Axis.TextFormat.view();
}

bool CChartScale::IsAutomatic() const {
  return DrawableOrZero(Axis.Max) == 0 && DrawableOrZero(Axis.Min) == 0;
}

void CChartScale::Include(double value) {
  Min = std::min(Min, value);
  Max = std::max(Max, value);
}

void CChartScale::FinishAxisRange(bool negativeAsZero) {
  if (IsAutomatic()) {
    Max = std::max(Max, 0.0);
    for (const CustomScale& scale : Axis.Scales) Max = std::max(Max, DrawableOrZero(scale.Value));
    if (!Axis.DateTimeAxis) {
      if (Min > 0 || negativeAsZero) Min = 0;
    } else if (Min == Max) {  // A single date stands between the days around it.
      Min -= 1;
      Max += 1;
    }
  } else {
    Min = DrawableOrZero(Axis.Min);
    Max = DrawableOrZero(Axis.Max);
  }
  // What remains for these lines is, for example, a pair of set ends that is reversed, or numbers
  // that are all 0.
  if (Min < Max) return;
  Min = 0;
  Max = 100;
}

double CChartScale::AutomaticStep(double wanted) const {
  const int unit = FinestDateUnitOfFormat(DatePattern());
  const CNumberFormatSection& format = numbers_.PositiveSection();
  const int decimals = Axis.DateTimeAxis ? 0 : format.decimalPlaces + (format.percent ? 2 : 0);
  const double step = Axis.DateTimeAxis ? NiceDateStep(wanted, unit) : NiceStep(wanted, decimals);
  // A step that is finer than the format would give two marks the same text.
  const double finest = Axis.DateTimeAxis ? kDaysOfUnit[unit] : 1 / std::pow(10, decimals);
  if (step >= finest) return step;
  // With a format of whole numbers and a step of 0.5, two of the first three marks would read
  // alike, so the step becomes 1.
  const std::u16string second = FormatScaleValue(Min + step);
  const bool repeats =
      second == FormatScaleValue(Min) || second == FormatScaleValue(Min + 2 * step);
  return repeats ? finest : step;
}

void CChartScale::ChooseAxisStep(std::int32_t length, std::int32_t distance, bool keepsRange) {
  Step = DrawableOrZero(Axis.Space);
  if (Step <= 0) Step = AutomaticStep((Max - Min) * distance / std::max(length, 1));
  Step = std::max(Step, (Max - Min) / kMostSteps);
  if (!IsAutomatic() || Axis.MaxAtScale || keepsRange) return;
  // An end that already lies on a mark moves too: with a step of 10, both 97 and 90 become 100.
  if (Max > 0) Max = std::max(Max, (std::trunc(Max / Step) + 1) * Step);
  if (Min < 0) Min = std::min(Min, (std::trunc(Min / Step) - 1) * Step);
}

std::int32_t CChartScale::Position(double value, std::int32_t length) const {
  // ChartPixels cuts toward zero, so the 0.5 does the rounding: 33.3 on 0 to 100 over 200 pixels
  // gives 67.1, then 67.
  return ChartPixels(static_cast<long double>(value - Min) * length / (Max - Min) + 0.5);
}

double CChartScale::MarkValue(int index) const {
  // A range that ends at or below 0 is marked downwards from its top, so the first mark is Max.
  if (Max <= 0) return Max - index * Step;
  const int unit = FinestDateUnitOfFormat(DatePattern());
  if (!Axis.DateTimeAxis || Axis.Space > 0 || unit > kMonth || index == 0)
    return Min + index * Step;
  // Months and years differ in length, so equal steps would miss some and repeat others.
  platform::CalendarTime time = platform::CalendarOfDate(Min);
  time.month +=
      index * static_cast<int>(std::lround(Step / kDaysOfUnit[unit])) * (unit == kMonth ? 1 : 12);
  // Day 31 does not exist in some of the months reached, but 28 does in all.
  time.day = std::min(time.day, 28);
  double date = 0;
  return platform::DateOfCalendar(time, date) ? date : Min + index * Step;
}

std::vector<ScaleMark> CChartScale::BuildScaleMarks(std::int32_t length,
                                                    std::int32_t leastDistance) const {
  std::vector<ScaleMark> marks;
  for (const auto& [value, text] : Axis.Scales) {
    if (IsDrawableNumber(value)) marks.push_back({value, Position(value, length), text});
  }
  if (!Axis.Scales.empty()) return marks;

  const auto add = [&](double value) {
    marks.push_back({value, Position(value, length), FormatScaleValue(value)});
  };
  const double tolerance = (Max - Min) / 10000;
  const bool rises = Max > 0;
  // The first mark is added in any case, so marks.back() below has one to answer.
  for (int i = 0; i <= kMostSteps + 2; ++i) {
    const double value = MarkValue(i);
    if (i > 0 && std::abs(value - MarkValue(0)) >= Max - Min + tolerance) break;
    // Rounding may leave the mark of 0 a little beside it.
    add(std::abs(value) < Step * 1e-9 && i > 0 ? 0 : value);
  }
  // With marks at 0, 30, 60 and 90 and a Max of 100 over 200 pixels, the mark of 90 is 20 pixels
  // from the end. A least distance of 24 hides it, but it stays in the list.
  if (rises && Axis.MaxAtScale && Max - marks.back().Value > tolerance) {
    if (length - marks.back().Position < leastDistance) {
      marks.back().IsHidden = true;
      marks.back().Text.clear();
    }
    add(Max);
  }
  return marks;
}

std::u16string CChartScale::FormatScaleValue(double value) const {
  return Axis.DateTimeAxis ? dates_.Format(value) : numbers_.Format(value);
}

}  // namespace ZRReuse
