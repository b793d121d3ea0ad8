// The row that shows a record: it measures and places the columns' content cells for the current
// one.
#pragma once

#include "Viewer/Display/Grid/CDispColumns.h"

namespace ZRDisplay {

class CDispColumnContent {
 public:
  CDispColumnContent(const CDisplayHelper& helper, const CDispColumns& columns);

  ZRDefine::CZRColumnContent& Section;
  const std::int32_t Height;  // as designed, with the line below the row

  // The height that the cells of these columns need: those that the header occupies, or with null
  // those that none does.
  std::int32_t Measure(const CDispOccupyColumnGroupHeader* occupant) const;
  // The place includes the grid's lines.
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
