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
  bool StandsOnOnePage() const override { return IsPrinted() && !(CanGrow && Cell.CanGrow); }
  void DropKeyState(std::int32_t key) override;
  std::int32_t GetLeastHeight(bool stretches) override;

 protected:
  Size GetGrowSize() override;
  void Draw() override;
  ExportKind GetExportKind() const override;
  bool HasTextOnPresentPage() const override;
  void DrawForExport(CDrawDevice& device) override;

 private:
  struct TextPiece {
    PagePiece place;
    std::size_t first = 0, end = 0;  // These are positions in the text.
  };
  struct DividedText {
    CRichText::Pointer text;
    std::vector<TextPiece> pieces;
  };

  std::vector<TextPiece> SplitOverPages(const ZRReuse::RichLayout& layout) const;
  void DrawOn(CDrawDevice& device);

  ZRDefine::CZRRichTextBox& box_;
  // This has the texts that stand on several pages, by their measure keys.
  std::unordered_map<std::int32_t, DividedText> divided_;
};

}  // namespace ZRPrint
