// A memo box on pages, whose text can flow on into another one of the same cell.
#pragma once

#include "Print/PageTree/CPrntTextBox.h"
#include "define/Placement/MemoFlow.h"

namespace ZRPrint {

class CPrntMemoBox final : public CPrntTextBox, public ZRDefine::MemoFlow {
 public:
  CPrntMemoBox(CPrntCellRoot& cell, ZRDefine::CZRMemoBox& box)
      : CPrntTextBox(cell, box), MemoFlow(*this, box) {}

  void Prepare() override;

 protected:
  void Draw() override;
  Size MeasureText() override;
  TextPart GetFirstPart() override;
  bool ShowsOwnText() const override { return !HasSource(); }

 private:
  bool IsShown() const override { return IsPrinted(); }
};

}  // namespace ZRPrint
