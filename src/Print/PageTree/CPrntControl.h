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

// What becomes of a line of content that the end of a page would cut in two.
struct LineCut {
  enum Decision { Unchanged, Hidden, Shifted } decision = Unchanged;
  std::int32_t shift = 0;  // down
};

class CPrntControl : public ZRDefine::PlacedControl {
 public:
  static std::unique_ptr<CPrntControl> Create(CPrntCellRoot& cell, ZRDefine::CZRControl& control);
  CPrntControl(CPrntCellRoot& cell, ZRDefine::CZRControl& control);

  CPrntCellRoot& Cell;
  CPageRun& Run;

  virtual bool SpansPages() const { return false; }  // its content can go on on the next page
  virtual bool HasNestedContent() const { return false; }
  virtual void EndOccurrence() {}  // Its section has been placed. Only nested content is told.
  virtual void Prepare() {}        // once the cell has all its controls

  // With columns of the detail grid; none when it names no columns.
  std::optional<ColumnAlignment> Alignment;

  // The size is measured once for each key of the section.
  void GrowControl() override;
  virtual void DropKeyState(std::int32_t key);

  // --- drawing -------------------------------------------------------------------------------

  bool IsPrinted() const;
  void OutputControl();
  void ExportEmptyCell(const Rect& place);  // It takes the place of the control in a blank row.

 protected:
  virtual void OutputOnPage();
  virtual void Draw();
  bool AlignWithColumns() override;
  // Where in the control the page ends that will show this place of it.
  std::int32_t GetPageEnd(std::int32_t y) const;

  // How the control gets into a file of cells. With Content, OutputOnPage draws as on any page and
  // its texts become cells. With Picture, the file shows what DrawForExport draws.
  enum class ExportKind { Content, Picture, Nothing };
  virtual ExportKind GetExportKind() const { return ExportKind::Picture; }
  virtual void DrawForExport(CDrawDevice& device) { Definition->Draw(device, Rectangle); }

  // Of a control that is higher than half its cell, so that more than one line may be in it.
  virtual LineCut GetCutAdjust() const { return {}; }

 private:
  struct KeySize {
    Size size{-1, -1};
    bool IsKnown() const { return size.height >= 0; }
  };
  LineCut CutLine() const;
  void Export();

  KeyTable<KeySize> sizes_;
  std::int32_t exportMemo_ = -1;
};

}  // namespace ZRPrint
