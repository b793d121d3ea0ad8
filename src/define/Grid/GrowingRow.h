// With GrowToNextRow, a text that is too long for its column continues in the rows below.
#pragma once

#include <memory>

#include "define/Recordset/GrowBinding.h"

namespace ZRDefine {

class CZRDetailGrid;

// Reads from the grid's columns and groups which fields are broken into lines, and which are
// repeated for each line. Answers null when rows don't grow, as in the source of a cross tab.
std::unique_ptr<GrowBinding> BindGrowingRow(const CZRDetailGrid& grid);

}  // namespace ZRDefine
