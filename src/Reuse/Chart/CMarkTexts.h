// Measures and draws the texts at the marks of one axis. Names of groups that are too long for
// their places are broken into lines between their words, or slanted.
#pragma once

#include "Reuse/Chart/ChartDrawing.h"

namespace ZRReuse {

class CMarkTexts {
 public:
  CMarkTexts(const ChartDrawing& drawing, const CChartAxisImpl& axis)
      : drawing_(drawing), angle_(DrawableOrZero(axis.TextAngle)) {}

  // Each finds a form for the names of groups that are this far apart.
  void FitNamesAcross(std::int32_t distance);
  void FitNamesUpright(std::int32_t distance);

  double Angle() const { return angle_; }
  bool IsStacked() const { return angle_ == -270; }  // The characters stand one below the other.
  Size Measure(std::u16string_view text) const;
  // Answers as much of the text as one line of that width holds.
  std::u16string Shorten(std::u16string_view text, std::int32_t width) const;
  void Draw(std::u16string_view text, Point topLeft, ZRTextAlign align) const;

 private:
  std::int32_t WidestName() const;
  bool BreaksWord(std::int32_t width) const;
  bool HasCountingNames() const;

  const ChartDrawing& drawing_;
  double angle_;
  // A level text that is wider is broken into lines, and a slanted one is cut. With 0 none is.
  Size room_{};
};

}  // namespace ZRReuse
