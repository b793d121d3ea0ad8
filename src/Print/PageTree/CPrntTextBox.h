// A text on pages. One that may grow, and is aligned at its top, goes on on the next page line by
// line; others move as a whole.
#pragma once

#include <unordered_map>

#include "Print/PageTree/CPrntControl.h"
#include "define/Control/CZRTextBox.h"

namespace ZRPrint {

class CPrntTextBox : public CPrntControl {
 public:
  CPrntTextBox(CPrntCellRoot& cell, ZRDefine::CZRTextBox& box);

  void Prepare() override;
  bool SpansPages() const override { return spansPages_; }
  void DropKeyState(std::int32_t key) override;

 protected:
  Size GetGrowSize() override;
  LineCut GetCutAdjust() const override;
  void Draw() override;

 private:
  struct PagePiece : ZRDefine::CZRTextBox::TextPart {
    std::int32_t bottom;  // within the control
  };
  using PagePieces = std::vector<PagePiece>;

  bool CanSpanPages() const;
  std::int32_t GetRoom() const;      // from the control's top to the end of that page
  std::int32_t GetPageRoom() const;  // on each further page
  PagePieces SplitOverPages() const;
  struct GridBorders {
    std::int32_t top = 0, bottom = 0;
  };
  GridBorders GetGridBorders() const;

  ZRDefine::CZRTextBox& box_;  // the definition
  const std::int32_t designWidth_;
  bool spansPages_ = false;
  std::unordered_map<std::int32_t, PagePieces>
      pieces_;  // of texts on several pages, by measure key
};

}  // namespace ZRPrint
