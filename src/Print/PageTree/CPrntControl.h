// A control of a cell on pages. Its rectangle is in the coordinates of the section's band.
//
// Its content is drawn by the definition. Kinds whose content needs more than that derive from
// this class.
#pragma once

#include <memory>
#include <optional>

#include "Print/Drawing.h"
#include "Print/PageTree/ColumnAlignment.h"
#include "Print/PageTree/KeyTable.h"
#include "define/Placement/PlacedControl.h"

namespace ZRPrint {

class CPageRun;
class CPrntCellRoot;

// Tells what becomes of a line of content that the end of a page would cut in two.
struct LineCut {
  enum Decision { Unchanged, Hidden, Shifted } decision = Unchanged;
  std::int32_t shift = 0;  // A shifted line is drawn so much further down.
};

class CPrntControl : public ZRDefine::PlacedControl {
 public:
  static std::unique_ptr<CPrntControl> Create(CPrntCellRoot& cell, ZRDefine::CZRControl& control);
  CPrntControl(CPrntCellRoot& cell, ZRDefine::CZRControl& control);

  CPrntCellRoot& Cell;
  CPageRun& Run;

  // Tells whether the content can go on on the next page.
  virtual bool SpansPages() const { return false; }
  // Tells whether the end of a page must not cut it. It may cut lines and shapes.
  virtual bool StandsOnOnePage() const;
  // Tells whether the text that is being drawn stands on several pages.
  virtual bool IsDivided() { return false; }
  // Tells that the present occurrence is left out, once it has been measured.
  virtual bool IsHidden() { return false; }
  virtual bool HasNestedContent() const { return false; }  // It is a sub-report or a free grid.
  // A control with nested content is told when an occurrence of its section has been placed.
  virtual void EndOccurrence() {}
  // The cell calls this once it has all its controls.
  virtual void Prepare() {}

  // Answers the height of what is moved as a whole when the end of a page cuts a row's cell in
  // which the control is alone. Nothing has the greatest one.
  virtual std::int32_t GetMovedHeight();

  // It is set when the control names columns of the detail grid.
  std::optional<ColumnAlignment> Alignment;

  // Answers down to which height nothing of its text is lost. A control that stretches with its
  // cell may lose the room around the text, and another one only that below it.
  virtual std::int32_t GetLeastHeight(bool stretches) { return stretches ? 0 : Rectangle.Height(); }

  // The size is measured once for each key of the section.
  void GrowControl() override;
  // Forgets what was measured for the key.
  virtual void DropKeyState(std::int32_t key);

  // --- drawing -------------------------------------------------------------------------------

  bool IsPrinted() const;
  virtual void OutputControl();
  void ExportEmptyCell(const Rect& place);  // It takes the place of the control in a blank row.

 protected:
  virtual void OutputOnPage();
  virtual void Draw();
  std::optional<ZRDefine::AlignedColumns> GetAlignedColumns() const override;

  bool IsOnPresentPage(const Rect& rect) const;
  // A border ends with the page when its section is placed in pieces.
  Rect CutToPresentPage(Rect border) const;

  // The part of the control that lies on one page, with its border and paddings. Both places count
  // from the top of the control.
  struct PagePiece {
    std::int32_t top = 0, bottom = 0;
    std::int32_t Height() const { return bottom - top; }
  };
  // These two answer pieces that reach down to the end of their page.
  PagePiece GetFirstPiece() const { return {0, GetPageEnd(0)}; }
  PagePiece GetPieceAfter(const PagePiece& piece) const;
  Rect GetPieceRect(const PagePiece& piece) const;

  // The kind says how the control gets into a file of cells. With Content, OutputOnPage draws as on
  // any page and its texts become cells. With Picture, the file shows what DrawForExport draws.
  enum class ExportKind { Content, Picture, Nothing };
  virtual ExportKind GetExportKind() const { return ExportKind::Picture; }
  virtual void DrawForExport(CDrawDevice& device) { Definition->Draw(device, Rectangle); }
  // A file holds a text once, however many pages show a part of its box.
  virtual bool HasTextOnPresentPage() { return true; }

  // A control that is higher than half its cell is not moved as a whole. It may decide here for the
  // line in it.
  virtual LineCut GetCutAdjust() const { return {}; }

 private:
  struct KeySize {
    Size size{-1, -1};
    bool IsKnown() const { return size.height >= 0; }
  };
  // Answers where the page ends that will show y. Both places count from the top of the control.
  std::int32_t GetPageEnd(std::int32_t y) const;
  LineCut CutLine() const;
  bool IsHigherThanHalfCell() const;
  void Export();

  KeyTable<KeySize> sizes_;
  std::int32_t exportMemo_ = -1;  // It belongs to the cell recorder (ExportedControl::Memo).
};

}  // namespace ZRPrint
