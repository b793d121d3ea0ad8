// Tells how many pixels the lines of a detail grid or a free grid take: 0 if it shows none.
#pragma once

#include "Reuse/Draw/CPenData.h"

namespace ZRDefine {

template <class Grid>
std::int32_t ShownColLineWidth(const Grid& grid) {
  return grid.ShowColLine ? ZRReuse::PenWidthPixels(grid.ColLinePen->Width) : 0;
}

template <class Grid>
std::int32_t ShownRowLineWidth(const Grid& grid) {
  return grid.ShowRowLine ? ZRReuse::PenWidthPixels(grid.RowLinePen->Width) : 0;
}

}  // namespace ZRDefine
