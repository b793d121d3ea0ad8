// Any of the controls that show a text.
#pragma once

#include "Viewer/Display/Tree/CDispControl.h"
#include "define/Control/CZRTextBox.h"

namespace ZRDisplay {

class CDispTextBox final : public CDispControl {
 public:
  CDispTextBox(CDispCellRoot& cell, ZRDefine::CZRTextBox& box);

  ZRDefine::CZRTextBox& Box;

  // The width that the box needs for its widest text in any of the records, which it walks.
  std::int32_t MeasureColumnText(ZRDefine::CZRRecordset& records);
  Tooltip TooltipAt(Point) override;  // It shows a text that the box cuts off.

 protected:
  Size GetGrowSize() override;
  void Draw(const CellPaint& paint) override;

 private:
  void DrawWithSortMark(ZRReuse::CDrawDevice& device, bool isAscending);
};

}  // namespace ZRDisplay
