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
  // Gives what a user reads in the box, without tags. The view lasts as that of GetDisplayText
  // does.
  static std::u16string_view GetReadableText(ZRDefine::CZRTextBox& box, platform::Text& buffer);
  void DrawControl(const CellPaint& paint) override;

 protected:
  // Gives the box whose text this one shows but has no room for, or null when all of it is seen.
  virtual ZRDefine::CZRTextBox* FindCutText();
  virtual bool ShowsOwnText() const { return true; }
  Size GetGrowSize() override;
  // Answers the size that a box of the present width needs for its text.
  virtual Size MeasureText();
  void Draw(const CellPaint& paint) override;

 private:
  // Tells whether a box of that width shows no less of the text than the whole one.
  bool IsWideEnough(std::int32_t width);
  void DrawWithSortMark(ZRReuse::CDrawDevice& device, bool isAscending);
};

}  // namespace ZRDisplay
