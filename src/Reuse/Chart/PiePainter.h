// A chart of pies has one for each group, and its series are the slices. They follow each other
// counter-clockwise from the right.
#pragma once

#include "Reuse/Chart/ChartDrawing.h"

namespace ZRReuse {

inline constexpr std::int32_t kLeader = 24;  // In 3D a label stands this far from the pie's edge.

struct PieSlice {
  std::int32_t series;
  double start, end;  // The angles count in degrees.
  std::u16string label;

  double Middle() const { return (start + end) / 2; }
};

// This is the pie of one group, before it has a place within its cell.
struct ChartPie {
  std::int32_t group = 0;
  std::vector<PieSlice> slices{};  // There are none unless the values have a sum above 0.
  Rect cell{};
  // All pies leave room for the chart's largest label and highest title, so that they are equal.
  Size labelRoom{};
  std::int32_t titleHeight = 0;

  // Answers how much of the cell the labels and the title take.
  Size SizeOfTexts(bool is3D) const {
    const std::int32_t gap = is3D ? kLeader + 4 : 4;
    return {2 * (labelRoom.width + gap), 2 * (labelRoom.height + 4) + titleHeight};
  }
};

void PaintPies(const ChartDrawing& drawing, const Rect& plot);

// Each draws one pie that has slices, with its labels and title, and records its regions. They
// stand in FlatPie.cpp and CChart3DPie.cpp.
void DrawFlatPie(const ChartDrawing& drawing, const ChartPie& pie);
void Draw3DPie(const ChartDrawing& drawing, const ChartPie& pie);

void AddSliceRegions(const ChartDrawing& drawing, const ChartPie& pie, Point center, Size radii);

}  // namespace ZRReuse
