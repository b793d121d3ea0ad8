/*
 * Sets up a column of the grid from its definition.
 */
#include "Viewer/Display/Grid/CDispColumn.h"

#include "Viewer/Display/Tree/CDisplayHelper.h"

namespace ZRDisplay {

// Width starts as a copy of DesignWidth, so DesignWidth must stay declared before it.
CDispColumn::CDispColumn(CDisplayHelper& helper, ZRDefine::CZRColumn& column)
    : Definition(&column),
      ContentCell(helper, *column.ContentCell()),
      DesignWidth(helper.PixelsOf(column.Width)),
      Width(DesignWidth) {}

}  // namespace ZRDisplay
