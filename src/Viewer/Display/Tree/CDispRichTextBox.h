// A rich text on screen.
#pragma once

#include "Viewer/Display/Tree/CDispControl.h"
#include "define/Control/CZRRichTextBox.h"

namespace ZRDisplay {

class CDispRichTextBox final : public CDispControl {
 public:
  CDispRichTextBox(CDispCellRoot& cell, ZRDefine::CZRRichTextBox& box);

 protected:
  Size GetGrowSize() override;
  // In a selected row the whole text takes one colour.
  void Draw(const CellPaint& paint) override;

 private:
  ZRDefine::CZRRichTextBox& box_;
};

}  // namespace ZRDisplay
