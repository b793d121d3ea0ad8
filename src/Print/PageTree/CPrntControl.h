// A control of a cell on pages. Its rectangle is in the coordinates of the section's band.
//
// Its content is drawn by the definition. Kinds whose content needs more than that derive from
// this class.
#pragma once

#include <memory>
#include <optional>

#include "Print/Drawing.h"
#include "Print/PageTree/ColumnAlignment.h"
#include "Print/PageTree/Division.h"
#include "Print/PageTree/KeyTable.h"
#include "define/Placement/PlacedControl.h"

namespace ZRPrint {

class CPageRun;
class CPrntCellRoot;

class CPrntControl : public ZRDefine::PlacedControl {
 public:
  static std::unique_ptr<CPrntControl> Create(CPrntCellRoot& cell, ZRDefine::CZRControl& control);
  CPrntControl(CPrntCellRoot& cell, ZRDefine::CZRControl& control);

  CPrntCellRoot& Cell;
  CPageRun& Run;

  // Tells whether the content can go on on the next page.
  virtual bool SpansPages() const { return false; }
  enum class AtPageEnd {
    Flows,   // The control accepts any end, and divides its content there.
    IsUnit,  // No end may cut it.
    IsCut    // Any end may: it is a line, a shape, or a frame around other controls.
  };
  virtual AtPageEnd GetAtPageEnd() const;
  Unit GetUnit();
  // Answers between which heights the control shows something, if it does.
  struct Shown {
    std::int32_t top, bottom;
  };
  virtual std::optional<Shown> GetShown();
  // Tells whether the control has something to show that others may surround. Lines, shapes and
  // boxes without text belong to what they lie on.
  virtual bool HasOwnContent();
  // Tells whether the text that is being drawn stands on several pages.
  virtual bool IsDivided() { return false; }
  // Tells that the present occurrence is left out, once it has been measured.
  virtual bool IsHidden() { return false; }
  virtual bool HasNestedContent() const { return false; }  // It is a sub-report or a free grid.
  // A control with nested content is told when an occurrence of its section has been placed.
  virtual void EndOccurrence() {}
  // The cell calls this once it has all its controls.
  virtual void Prepare() {}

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
  // The control is the only one in a cell of a row.
  bool IsAloneInRow() const;
  // Answers what of the control must stay together.
  virtual Rect GetUnitRect() { return Rectangle; }
  // These two answer how much lower the unit stands than it was laid out, because a page ends
  // there. The second one answers nothing if other pages show the unit.
  std::int32_t GetShiftAtPageEnd();
  std::optional<std::int32_t> GetShiftOnPresentPage();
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

 private:
  struct KeySize {
    Size size{-1, -1};
    bool IsKnown() const { return size.height >= 0; }
  };
  // Answers where the page ends that will show y. Both places count from the top of the control.
  std::int32_t GetPageEnd(std::int32_t y) const;
  bool IsHigherThanHalfCell() const;
  void Export();

  KeyTable<KeySize> sizes_;
  std::int32_t exportMemo_ = -1;      // It belongs to the cell recorder (ExportedControl::Memo).
  std::uint32_t eventsAtExport_ = 0;  // So many events were fired before the last export.
};

}  // namespace ZRPrint
