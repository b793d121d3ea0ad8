#pragma once

#include "Viewer/Display/Tree/CellPaint.h"

namespace ZRDisplay {

class CDispDetailGrid;

// Paints all of the grid that is in view, on a white ground. Each row is formatted and its cells
// are placed anew; afterwards the data stand on the selected row again.
void DrawGrid(CDispDetailGrid& grid, const CellPaint& paint);

}  // namespace ZRDisplay
