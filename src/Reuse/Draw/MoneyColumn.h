// The Chinese amount column: a cell for every digit of an amount, under the names of the places.
#pragma once

#include <string>
#include <string_view>

#include "Reuse/Draw/CDrawDevice.h"

namespace ZRReuse {

struct CMoneyGrid {
  std::int32_t Places = 20;    // below 1: 20
  std::int32_t GridWidth = 0;  // of all places, in pixels; below 1: as the font needs it
  OLE_COLOR LineColor = 0;
  OLE_COLOR UnitsLineColor = 0;  // of the line between yuan and jiao
};

// The names of the places from 分 to 亿, for the whole process. A shorter text replaces the first
// ones, a longer one is cut.
void SetMoneyPlaceNames(std::u16string_view names);
std::u16string_view MoneyPlaceNames();

// The title, when there is one, over the names of the places.
void DrawMoneyTitleCell(CDrawDevice& device, const Rect& rect, const CMoneyGrid& grid,
                        std::u16string_view title);
void DrawMoneyValueCell(CDrawDevice& device, const Rect& rect, const CMoneyGrid& grid,
                        std::u16string_view value);
// The names over the digits.
void DrawMoneyTitleValueCell(CDrawDevice& device, const Rect& rect, const CMoneyGrid& grid,
                             std::u16string_view value);

}  // namespace ZRReuse
