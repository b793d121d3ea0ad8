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
  void Draw(const CellPaint& paint) override;  // In a selection all of it takes one colour.

 private:
  ZRDefine::CZRRichTextBox& box_;
};

}  // namespace ZRDisplay
