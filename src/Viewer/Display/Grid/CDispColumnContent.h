// The row that shows a record: it measures and places the columns' content cells for the current
// one.
#pragma once

#include "Viewer/Display/Grid/CDispColumns.h"

namespace ZRDisplay {

class CDispColumnContent {
 public:
  CDispColumnContent(const CDisplayHelper& helper, const CDispColumns& columns);

  ZRDefine::CZRColumnContent& Section;
  // This is the designed height, with the line below the row.
  const std::int32_t Height;

  // Gives the height that the row needs for the cells of the columns that this header occupies.
  // With null it counts the columns that no header occupies.
  std::int32_t Measure(const CDispOccupyColumnGroupHeader* occupant) const;
  // Puts the column's cell on a row. The height includes the line below the row.
  CDispColumnCell& PlaceCell(CDispColumn& column, std::int32_t top, std::int32_t height) const;
  OLE_COLOR GetBackColor(const CDispColumnCell& cell, bool isAlternateRow) const;
  bool Alternates() const { return backColor_ != alternatingBackColor_; }

 private:
  Rect CellRect(const CDispColumn& column, std::int32_t top, std::int32_t height) const;
  std::int32_t MeasureGrowth(CDispColumn& column) const;

  const CDispColumns& columns_;
  const OLE_COLOR backColor_, alternatingBackColor_;
};

}  // namespace ZRDisplay
