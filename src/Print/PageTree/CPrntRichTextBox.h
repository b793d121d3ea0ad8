// A rich text on pages. One that may grow goes on on the next page, between its lines and between
// the rows of its tables.
#pragma once

#include <unordered_map>

#include "Print/PageTree/CPrntReport.h"
#include "define/Control/CZRRichTextBox.h"

namespace ZRPrint {

class CPrntRichTextBox : public CPrntControl {
 public:
  CPrntRichTextBox(CPrntCellRoot& cell, ZRDefine::CZRRichTextBox& box);

  bool SpansPages() const override { return true; }
  void DropKeyState(std::int32_t key) override;

 protected:
  Size GetGrowSize() override;
  void Draw() override;
  void DrawForExport(CDrawDevice& device) override;

 private:
  struct PagePiece {
    std::size_t first, end;    // positions in the text
    std::int32_t top, bottom;  // within the control, with its border and paddings
  };
  struct DividedText {
    CRichText::Pointer text;
    std::vector<PagePiece> pieces;
  };

  std::vector<PagePiece> SplitOverPages(const ZRReuse::RichLayout& layout) const;
  void DrawOn(CDrawDevice& device);

  ZRDefine::CZRRichTextBox& box_;                          // the definition
  std::unordered_map<std::int32_t, DividedText> divided_;  // by measure key
};

}  // namespace ZRPrint
