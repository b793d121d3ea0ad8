// Measures how wide the columns of a detail grid must be to show their texts uncut.
#pragma once

#include <cstdint>
#include <span>
#include <vector>

namespace ZRDefine {

class CZRColumn;
class CZRDetailGrid;

// Answers the pixels of the widest text that each column has in any row of the prepared data. It
// measures the box that fills the content cell, and the boxes of groups that stand in this column
// alone. A text that wraps counts as 0. The records are left at the last row.
std::vector<std::int32_t> CalcColumnTextWidths(CZRDetailGrid& grid,
                                               std::span<CZRColumn* const> columns);

}  // namespace ZRDefine
