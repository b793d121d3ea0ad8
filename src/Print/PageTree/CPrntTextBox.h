// A text on pages. One that may grow goes on on the next page line by line; others move as a
// whole.
#pragma once

#include <unordered_map>

#include "Print/PageTree/CPrntControl.h"
#include "define/Control/CZRTextBox.h"

namespace ZRPrint {

class CPrntTextBox : public CPrntControl {
 public:
  CPrntTextBox(CPrntCellRoot& cell, ZRDefine::CZRTextBox& box);

  void Prepare() override;
  bool SpansPages() const override;
  void DropKeyState(std::int32_t key) override;

 protected:
  Size GetGrowSize() override;
  LineCut GetCutAdjust() const override;
  void Draw() override;
  ExportKind GetExportKind() const override { return ExportKind::Content; }

 private:
  struct PagePiece : ZRDefine::CZRTextBox::TextPart {
    std::int32_t top, bottom;  // within the control, with its border and paddings
  };
  using PagePieces = std::vector<PagePiece>;

  bool CanSpanPages() const;
  PagePieces SplitOverPages() const;
  Rect GetPlaceOfWholeText() const;
  bool IsAlignedAtTop() const { return box_.TextAlign() & ZRReuse::kAlignTop; }

  ZRDefine::CZRTextBox& box_;  // the definition
  bool spansPages_ = false;
  // Of texts on several pages, by measure key.
  std::unordered_map<std::int32_t, PagePieces> pieces_;
};

}  // namespace ZRPrint
