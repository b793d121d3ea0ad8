// Measures and draws one axis: its line, ticks and texts in a band beside the plot, its grid lines
// within the plot, and its label. It draws in the device's current font, which is the chart's.
#pragma once

#include "Reuse/Chart/CMarkTexts.h"

namespace ZRReuse {

class CAxisPainter {
 public:
  CAxisPainter(const ChartDrawing& drawing, const CChartScale& scale);

  // The thickness of the band is 0 for an axis that is not in use.
  std::int32_t GetThicknessAcross() const {
    return ThicknessAcross(drawing_.BuildScaleMarks(scale_, 0));
  }
  // The guess serves while the steps are chosen, when the marks are not known yet.
  std::int32_t GuessThicknessAcross() const;
  std::int32_t GetThicknessUpright() const;
  std::int32_t GetAxisLabelThickness() const;

  // Finds a form for the names of groups that are too long for their places. The length is that of
  // the axis, as far as it is known yet.
  void FitNames(std::int32_t length, bool isAcross);
  // Answers whether some of the names would be left out below the plot, or a single one be cut.
  bool LacksRoomForNames(const Rect& plot) const;

  // Where 0 lies within the plot, the texts of the X axis stand beside the line there. They stand
  // below the plot instead when bars would cover them, or when the layout says so.
  bool HasTextsAtZero() const { return drawing_.HasRoomAtZero() && !standsBelowPlot_; }
  void StandBelowPlot(bool isBelow) { standsBelowPlot_ = isBelow; }
  // Answers whether no name beside that line would be slanted or leave the room.
  bool DoTextsFitAtZero(std::int32_t zero, const Rect& room) const;
  // The texts of an axis across stand so far below it, where bars need the room between.
  void MoveTextsDown(std::int32_t distance) { textsDown_ = distance; }

  // Narrows the plot where the texts of an axis across would reach beyond the chart.
  Rect LeaveRoomForTexts(Rect plot) const;

  void DrawHorizontalAxis(const Rect& band, const Rect& plot, bool atTop) const;
  // In 3D a shifted axis ends one depth above the band's bottom, another one begins one depth below
  // its top.
  void DrawVerticalAxis(const Rect& band, const Rect& plot, bool onRight, bool isShifted) const;
  void DrawHorizontalAxisLabel(const Rect& band) const;
  void DrawVerticalAxisLabel(const Rect& band) const;

 private:
  std::int32_t ThicknessAcross(const std::vector<ScaleMark>& marks) const;
  std::int32_t WithLineAndGap(std::int32_t thickness) const;
  std::int32_t TickLength() const { return axis_.LineVisible ? 4 : 0; }
  CPenData TickPen() const;
  Size Measure(std::u16string_view text) const;
  std::int32_t DistanceOfGroups(std::int32_t length) const;

  std::int32_t RoomAlong(const ScaleMark& mark, std::int32_t Size::*along) const;
  std::int32_t LargestRoomAlong(const std::vector<ScaleMark>& marks,
                                std::int32_t Size::*along) const;
  std::int32_t StrideOfTexts(std::int32_t room, std::int32_t length) const;
  std::vector<ScaleMark> ListCoordLines(std::int32_t length) const;
  std::vector<ScaleMark> ListReadableMarks(std::int32_t length, std::int32_t Size::*along) const;
  std::vector<ScaleMark> ListMarksAcross(std::int32_t length) const;
  // Texts hang from this height below the axis, or stand on it above the axis.
  std::int32_t EdgeOfTexts(std::int32_t axis, bool isAbove) const {
    return axis + 1 + TickLength() - (isAbove ? 9 + dy_ : 0);
  }
  std::int32_t LeftOfLevelText(std::int32_t position, std::int32_t width) const;

  void DrawLineAcross(const Rect& band, const Rect& plot, bool atTop) const;
  void DrawTickAcross(std::int32_t x, const Rect& band, bool atTop, bool pointsUp) const;
  void DrawTextAcross(std::u16string_view text, std::int32_t x, const Rect& band, bool atTop,
                      bool pointsUp) const;
  std::int32_t FitBesideMark(Size text, std::int32_t x, bool runsLeft) const;
  void DrawStackedText(std::u16string_view text, Point top) const;
  void DrawDepthLine(Point front) const;
  void DrawLines(std::initializer_list<Point> points, const CPenData& pen) const;

  const ChartDrawing& drawing_;
  CDrawDevice& device_;
  const CChartScale& scale_;
  const CChartAxisImpl& axis_;
  const std::int32_t dx_, dy_;  // They are the depth in 3D, and 0 otherwise.
  CMarkTexts texts_;
  std::int32_t textsDown_ = 0;
  bool standsBelowPlot_ = false;
};

}  // namespace ZRReuse
