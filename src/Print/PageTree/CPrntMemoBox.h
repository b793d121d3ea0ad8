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
  struct Letters {
    const Font* font;
    double widthRatio;
  };
  struct Flow {
    std::u16string text;
    Letters letters;
    bool startsParagraph;
  };

  ZRReuse::CTextFit Fit(std::u16string_view text, const Letters& letters,
                        bool startsParagraph = true) const;
  bool FitsChain(std::u16string_view text, const Letters& letters) const;
  Letters ShrinkToFit(std::u16string_view text) const;
  bool IsBefore(const CPrntMemoBox& other) const;

  ZRDefine::CZRMemoBox& box_;  // the definition
  CPrntMemoBox *target_ = nullptr, *source_ = nullptr;
  std::optional<Flow> incoming_;  // until it is drawn
};

}  // namespace ZRPrint
