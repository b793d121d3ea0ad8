// A memo box on screen. What doesn't fit it goes on in the box of the same cell that it names.
#pragma once

#include "Viewer/Display/Tree/CDispTextBox.h"
#include "define/Control/CZRMemoBox.h"

namespace ZRDisplay {

class CDispMemoBox final : public CDispTextBox {
 public:
  CDispMemoBox(CDispCellRoot& cell, ZRDefine::CZRMemoBox& box)
      : CDispTextBox(cell, box), memo_(box) {}

  void OnCellBuilt() override;
  Tooltip TooltipAt(Point point) override;

 protected:
  Size GetGrowSize() override;
  void Draw(const CellPaint& paint) override;

 private:
  using TextPart = ZRDefine::CZRTextBox::TextPart;
  // This is the whole text of the first box, and the part from which on it stands in this one.
  struct Inflow {
    std::u16string_view Text;
    TextPart Part;
  };

  bool IsInFlow() const { return source_ || target_; }
  ZRReuse::CTextFit Fit(const Inflow& flow) const;
  // Gives nothing when the boxes before this one hold all of the text, or one of them is hidden.
  // The text lasts as the buffer does.
  std::optional<Inflow> GetInflow(platform::Text& buffer) const;

  ZRDefine::CZRMemoBox& memo_;
  CDispMemoBox *source_ = nullptr, *target_ = nullptr;
};

}  // namespace ZRDisplay
