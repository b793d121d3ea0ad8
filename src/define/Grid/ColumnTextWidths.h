// How wide the columns of a detail grid must be to show their texts uncut.
#pragma once

#include <cstdint>
#include <span>
#include <vector>

namespace ZRDefine {

class CZRColumn;
class CZRDetailGrid;

// For each of the columns, in pixels, the widest text in any row of the prepared data: of the box
// that fills its content cell, and of those in groups that stand in this column alone. Texts that
// wrap count 0. The grid stays at its last row.
std::vector<std::int32_t> CalcColumnTextWidths(CZRDetailGrid& grid,
                                               std::span<CZRColumn* const> columns);

}  // namespace ZRDefine
