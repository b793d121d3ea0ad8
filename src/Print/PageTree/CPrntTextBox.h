// A text on pages. One that may grow goes on on the next page line by line; others move as a
// whole.
#pragma once

#include <string_view>
#include <vector>

#include "Print/PageTree/CPrntControl.h"
#include "Print/PageTree/KeyTable.h"
#include "define/Control/CZRTextBox.h"

namespace ZRPrint {

class CPrntTextBox : public CPrntControl {
 public:
  CPrntTextBox(CPrntCellRoot& cell, ZRDefine::CZRTextBox& box);

  void Prepare() override;
  bool SpansPages() const override;
  void DropKeyState(std::int32_t key) override;
  bool IsDivided() override;
  std::int32_t GetLeastHeight(bool stretches) override;
  std::optional<Shown> GetShown() override;
  bool HasOwnContent() override { return HasText() || box_.CustomDraw; }
  void OutputControl() override;

 protected:
  Size GetGrowSize() override;
  Rect GetUnitRect() override;
  void Draw() override;
  ExportKind GetExportKind() const override;
  bool HasTextOnPresentPage() override;

  // These two tell what a box of the present width shows when it may grow: the size that it needs,
  // and where its text begins.
  virtual Size MeasureText();
  virtual ZRDefine::CZRTextBox::TextPart GetFirstPart() { return {}; }
  virtual bool ShowsOwnText() const { return true; }

 private:
  struct TextPiece {
    PagePiece place;
    ZRDefine::CZRTextBox::TextPart part{};
  };

  bool HasDivisibleLines() const;
  bool HasText();
  bool GoesOn();  // The page where the present text begins can't hold it.
  const std::vector<TextPiece>& GetPieces();
  void SplitOverPages();
  void SplitOverPages(std::u16string_view text, TextPiece piece);
  // The page count was 0 when the pages were counted. This answers how much higher the text has
  // become since then, because it shows that count.
  std::int32_t GetExcessOfPageCount(std::int32_t height);
  // Answers where such a text ended when the pages were counted, and INT32_MAX for others.
  std::int32_t GetCountedBottom();
  Rect GetPlaceOfWholeText();
  // Answers how much wider the text may have become since the place was measured for it, if it no
  // longer fits. The page count was 0 then.
  std::int32_t GetWidthOfPageCount(const Rect& place);
  bool IsFramed() const;  // It shows where the box ends.
  Rect GetRectOfText() const;
  bool IsAlignedAtTop() const { return box_.TextAlign() & ZRReuse::kAlignTop; }

  ZRDefine::CZRTextBox& box_;
  bool spansPages_ = false;
  // These are known once the counting pass has measured the text: how often it shows the page
  // count, how high it then was, and where it ended if pages divided it.
  std::int64_t pageCountsShown_ = 0;
  struct Counted {
    std::int32_t height = 0, bottom = 0;
  };
  KeyTable<Counted> counted_;
  // These are the pieces of the text that was divided last, its measure key, where its cell began,
  // and where its first page ended.
  std::vector<TextPiece> pieces_;
  std::int32_t dividedKey_ = 0, dividedTop_ = 0, dividedEnd_ = 0;
};

}  // namespace ZRPrint
