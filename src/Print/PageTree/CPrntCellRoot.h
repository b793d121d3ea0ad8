// A rectangle of a section with its controls: all of a report section, or a cell of the detail
// grid. It places the controls, measures how much it must grow for them, and draws them.
//
// All rectangles are in the coordinates of the section's band.
#pragma once

#include <memory>
#include <vector>

#include "Print/PageTree/CPrntControl.h"
#include "Print/Recorders/CellRecorder.h"
#include "define/Placement/PlacedCell.h"

namespace ZRPrint {

class CPrntSectionRoot;

class CPrntCellRoot : public ZRDefine::PlacedCell {
 public:
  // A cell that is all of its section leaves font and clipping to it.
  enum class Extent { WholeSection, PartOfSection };

  CPrntCellRoot(CPrntSectionRoot& section, ZRDefine::ControlOwner& definition, Extent extent);
  ~CPrntCellRoot() override;

  CPrntSectionRoot& Section;
  const Extent CellExtent;

  // FreeCell, CanGrow and CanShrink are set before the controls are prepared.
  void CreateControls();  // all of the definition's, and prepares them
  void AddControl(ZRDefine::CZRControl& control);
  void PrepareControls();
  const std::vector<std::unique_ptr<CPrntControl>>& Controls() const { return controls_; }
  void RemoveControls();  // the cell shows only its background and lines

  // A group header shows the cell beside its rows, and finds the page for what is not at its top.
  bool StandsBesideRows = false;
  bool SpansPages() const;  // a control continues on the next page
  bool SingleControlSpansPages() const { return controls_.size() == 1 && SpansPages(); }
  void DropKeyState(std::int32_t key);

  // --- drawing -------------------------------------------------------------------------------

  void DrawCell();
  void DrawBackground();
  virtual OLE_COLOR GetBackColor() const;
  // A file of cells takes the lines around the cell from these. A border replaces the grid's lines.
  virtual GridPens GetGridPens() const;
  virtual const CBorderData* GetCustomBorder() const { return nullptr; }

  LineCut TestLineCut(const Rect& line) const;

 protected:
  virtual void Draw();

 private:
  std::vector<std::unique_ptr<CPrntControl>> controls_;
};

}  // namespace ZRPrint
