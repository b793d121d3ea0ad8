// Any of the controls that show a text.
#pragma once

#include "Viewer/Display/Tree/CDispControl.h"
#include "define/Control/CZRTextBox.h"
#include "define/Recordset/CZRRecordset.h"

namespace ZRDisplay {

class CDispTextBox : public CDispControl {
 public:
  CDispTextBox(CDispCellRoot& cell, ZRDefine::CZRTextBox& box);

  ZRDefine::CZRTextBox& Box;

  // Walks all records, and gives the width that the box needs for its widest text.
  std::int32_t MeasureColumnText(ZRDefine::CZRRecordset& records);
  // The tooltip shows a text that the box cuts off.
  Tooltip TooltipAt(Point) override;

 protected:
  Size GetGrowSize() override;
  void Draw(const CellPaint& paint) override;

 private:
  void DrawWithSortMark(ZRReuse::CDrawDevice& device, bool isAscending);
};

}  // namespace ZRDisplay
