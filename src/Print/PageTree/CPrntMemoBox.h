// A memo box whose text can flow on into another one of the same cell. Only the first box of such a
// chain has a text of its own; it also decides how much smaller the letters of all must be.
#pragma once

#include "Print/PageTree/CPrntTextBox.h"
#include "define/Control/CZRMemoBox.h"

namespace ZRPrint {

class CPrntMemoBox final : public CPrntTextBox {
 public:
  CPrntMemoBox(CPrntCellRoot& cell, ZRDefine::CZRMemoBox& box)
      : CPrntTextBox(cell, box), box_(box) {}

  void Prepare() override;

 protected:
  void Draw() override;

 private:
  // What shrinking makes of those of each box.
  struct Letters {
    std::optional<double> widthRatio, points;
  };
  struct Flow {
    std::u16string_view text;
    bool startsParagraph = true;
  };

  const Font* FontOf(const Letters& letters) const;
  CTextFormatData FormatOf(const Letters& letters) const;
  ZRReuse::CTextFit Fit(const Flow& flow, const Letters& letters) const;
  // What is left of the text after the boxes from this one on, up to the other or to the end.
  Flow PassOn(Flow flow, const Letters& letters, const CPrntMemoBox* end = nullptr) const;
  Letters ShrinkToFit(std::u16string_view text) const;

  ZRDefine::CZRMemoBox& box_;  // the definition
  CPrntMemoBox *target_ = nullptr, *source_ = nullptr;
};

}  // namespace ZRPrint
