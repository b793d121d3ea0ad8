// Some files have no columns but those of the detail grid. Texts that stand side by side on paper
// may then fall into one cell, which holds them in reading order with a blank between them.
#pragma once

#include "Export/Cells/CCellEdges.h"
#include "Export/Cells/CellRecord.h"

namespace ZRExport {

// Turns the pixels at the left and right of the page's cells into columns; the rows must be known
// already. A text that has moved into another cell is left without a width.
void FitToGridColumns(CCellPage& page, CCellEdges& columns);

}  // namespace ZRExport
