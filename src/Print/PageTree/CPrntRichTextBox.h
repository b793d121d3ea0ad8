// A rich text on pages. One that may grow goes on on the next page, between its lines and between
// the rows of its tables.
#pragma once

#include <vector>

#include "Print/PageTree/CPrntReport.h"
#include "define/Control/CZRRichTextBox.h"

namespace ZRPrint {

class CPrntRichTextBox : public CPrntControl {
 public:
  CPrntRichTextBox(CPrntCellRoot& cell, ZRDefine::CZRRichTextBox& box);

  bool SpansPages() const override { return true; }
  AtPageEnd GetAtPageEnd() const override;
  std::optional<Shown> GetShown() override;
  void DropKeyState(std::int32_t key) override;
  bool IsDivided() override;
  std::int32_t GetLeastHeight(bool stretches) override;

 protected:
  Size GetGrowSize() override;
  void Draw() override;
  ExportKind GetExportKind() const override;
  bool HasTextOnPresentPage() override;
  void DrawForExport(CDrawDevice& device) override;

 private:
  struct TextPiece {
    PagePiece place;
    std::size_t first = 0, end = 0;  // These are positions in the text.
  };

  bool GoesOn();  // The page where the present text begins can't hold it.
  const std::vector<TextPiece>& GetPieces();
  void SplitOverPages(const ZRReuse::RichLayout& layout);
  void DrawOn(CDrawDevice& device);

  ZRDefine::CZRRichTextBox& box_;
  // These are the text that was divided last, its pieces, and its measure key.
  CRichText::Pointer text_;
  std::vector<TextPiece> pieces_;
  std::int32_t dividedKey_ = 0;
};

}  // namespace ZRPrint
