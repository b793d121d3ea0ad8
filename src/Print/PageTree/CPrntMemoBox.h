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
  Size MeasureText() override;
  ZRDefine::CZRTextBox::TextPart GetFirstPart() override;

 private:
  // Shrinking replaces these values of each box's font and format. An unset one stays as designed.
  struct Letters {
    std::optional<double> widthRatio, points;
  };
  // This is the part of the text that no box has taken yet.
  struct Flow {
    std::u16string_view text;
    bool startsParagraph = true;
  };
  // It is what a box of a chain gets of the first one's text.
  struct Inflow {
    CPrntMemoBox* first;
    Letters letters;
    std::optional<OLE_COLOR> color;
    Flow flow;
    std::size_t start;  // The flow begins here in the text without its colour tag.
  };

  const Font* FontOf(const Letters& letters) const;
  CTextFormatData FormatOf(const Letters& letters) const;
  ZRReuse::CTextFit Fit(const Flow& flow, const Letters& letters) const;
  // Answers what is left of the text after this box and its targets. It stops before the box end,
  // if one is given.
  Flow PassOn(Flow flow, const Letters& letters, const CPrntMemoBox* end = nullptr) const;
  Letters ShrinkToFit(std::u16string_view text) const;
  // Answers nothing when a box before this one is not printed. The text lasts as the buffer does.
  std::optional<Inflow> GetInflow(platform::Text& buffer);

  ZRDefine::CZRMemoBox& box_;
  CPrntMemoBox *target_ = nullptr, *source_ = nullptr;  // The text flows from source to target.
};

}  // namespace ZRPrint
