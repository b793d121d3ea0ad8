// The Chinese amount column: a cell for every digit of an amount, under the names of the places.
#pragma once

#include <string>
#include <string_view>

#include "Reuse/Draw/CDrawDevice.h"

namespace ZRReuse {

struct CMoneyGrid {
  std::int32_t Places = 20;  // A number below 1 means 20.
  // All places together are so many pixels wide. Below 1 the font decides.
  std::int32_t GridWidth = 0;
  OLE_COLOR LineColor = 0;
  OLE_COLOR UnitsLineColor = 0;  // It colours the line between 元 and 角.
};

// The names of the eleven places from 分 to 亿 hold for the whole process. A shorter text replaces
// the first ones, and a longer one is cut.
void SetMoneyPlaceNames(std::u16string_view names);
std::u16string_view MoneyPlaceNames();

// Draws the title, when there is one, over the names of the places.
void DrawMoneyTitleCell(CDrawDevice& device, const Rect& rect, const CMoneyGrid& grid,
                        std::u16string_view title);
void DrawMoneyValueCell(CDrawDevice& device, const Rect& rect, const CMoneyGrid& grid,
                        std::u16string_view value);
// Draws the names of the places over the digits.
void DrawMoneyTitleValueCell(CDrawDevice& device, const Rect& rect, const CMoneyGrid& grid,
                             std::u16string_view value);

}  // namespace ZRReuse
