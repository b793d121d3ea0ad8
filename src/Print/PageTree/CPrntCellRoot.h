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

  // CreateControls adds all controls of the definition and prepares them. FreeCell, CanGrow and
  // CanShrink must be set before controls are prepared.
  void CreateControls();
  void AddControl(ZRDefine::CZRControl& control);
  void PrepareControls();
  const std::vector<std::unique_ptr<CPrntControl>>& Controls() const { return controls_; }
  void RemoveControls();  // Afterwards the cell shows only its background and lines.

  // This is set for a cell beside several rows whose texts stand on one of their pages. The group
  // header that shows it there chooses that page.
  bool KeepsTextsWhole = false;
  bool SpansPages() const;  // One of its controls can go on on the next page.
  bool SingleControlSpansPages() const { return controls_.size() == 1 && SpansPages(); }
  virtual bool CoversSeveralRows() const { return false; }  // Only cells of a free grid can.
  // Answers how much wider the cell's columns are printed than they were designed.
  virtual std::int32_t GetWidthChange() const { return 0; }
  // The controls forget what they have measured for the key. The second function leaves alone what
  // nested content has.
  void DropKeyState(std::int32_t key);
  void DropTexts(std::int32_t key);
  // Answers how low the cell may become without harm to what it shows.
  std::int32_t GetLeastHeight() const;

  // --- drawing -------------------------------------------------------------------------------

  void DrawCell();
  void DrawBackground();
  virtual OLE_COLOR GetBackColor() const;
  // A file of cells takes the lines around the cell from these. A border replaces the grid's lines.
  virtual GridPens GetGridPens() const;
  virtual const CBorderData* GetCustomBorder() const { return nullptr; }
  // It also needs the opaque controls that were drawn so far, for they show through the next ones.
  const std::vector<const CPrntControl*>& DrawnFills() const { return drawnFills_; }

  // --- the end of a page ---------------------------------------------------------------------

  // Tells whether the content of another control stands in this one, and begins above that height.
  bool IsFrame(const CPrntControl& control, std::int32_t above = INT32_MAX) const;

 protected:
  virtual void Draw();

 private:
  std::vector<std::unique_ptr<CPrntControl>> controls_;
  std::vector<const CPrntControl*> drawnFills_;
};

}  // namespace ZRPrint
