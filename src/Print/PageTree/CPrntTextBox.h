// A text on pages.
#pragma once

#include "Print/PageTree/CPrntControl.h"
#include "define/Control/CZRTextBox.h"

namespace ZRPrint {

class CPrntTextBox : public CPrntControl {
 public:
  CPrntTextBox(CPrntCellRoot& cell, ZRDefine::CZRTextBox& box);

  void Prepare() override;

 protected:
  Size GetGrowSize() override;
  LineCut GetCutAdjust() const override;

 private:
  ZRDefine::CZRTextBox& box_;  // the definition
  const std::int32_t designWidth_;
};

}  // namespace ZRPrint
