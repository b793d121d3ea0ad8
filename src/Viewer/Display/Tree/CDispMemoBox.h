// A memo box on screen, whose text can flow on into another one of the same cell.
#pragma once

#include "Viewer/Display/Tree/CDispTextBox.h"
#include "define/Placement/MemoFlow.h"

namespace ZRDisplay {

class CDispMemoBox final : public CDispTextBox, public ZRDefine::MemoFlow {
 public:
  CDispMemoBox(CDispCellRoot& cell, ZRDefine::CZRMemoBox& box)
      : CDispTextBox(cell, box), MemoFlow(*this, box) {}

  void OnCellBuilt() override;

 protected:
  ZRDefine::CZRTextBox* FindCutText() override;
  Size MeasureText() override;
  void Draw(const CellPaint& paint) override;
  bool ShowsOwnText() const override { return !HasSource(); }

 private:
  bool IsShown() const override { return Definition->Visible; }
  // A box that grows for its text passes nothing on.
  bool IsInFlow() const { return HasSource() || (HasTarget() && !CanGrow); }
};

}  // namespace ZRDisplay
