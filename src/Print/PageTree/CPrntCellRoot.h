// A rectangle of a section with its controls: all of a report section, or a cell of the detail
// grid. It places the controls, measures how much it must grow for them, and draws them.
//
// All rectangles are in the coordinates of the section's band.
#pragma once

#include <memory>
#include <vector>

#include "Print/PageTree/CPrntControl.h"
#include "define/Control/ControlOwner.h"

namespace ZRPrint {

class CPrntSectionRoot;

class CPrntCellRoot {
 public:
  // A cell that is all of its section leaves font and clipping to it.
  enum class Extent { WholeSection, PartOfSection };

  CPrntCellRoot(CPrntSectionRoot& section, ZRDefine::ControlOwner& definition, Extent extent);
  CPrntCellRoot(const CPrntCellRoot&) = delete;
  CPrntCellRoot& operator=(const CPrntCellRoot&) = delete;
  virtual ~CPrntCellRoot();

  CPrntSectionRoot& Section;
  const platform::ComPtr<ZRDefine::ControlOwner> Definition;
  const Extent CellExtent;

  // Set before the controls are prepared.
  bool FreeCell = true;  // else its one control takes all of it
  bool CanGrow = false, CanShrink = false;

  void CreateControls();  // all of the definition's, and prepares them
  void AddControl(ZRDefine::CZRControl& control);
  void PrepareControls();
  const std::vector<std::unique_ptr<CPrntControl>>& Controls() const { return controls_; }
  void RemoveControls();  // the cell shows only its background and lines

  bool HasGrowableContent = false;
  bool SpansPages() const;  // a control continues on the next page
  bool IsSingleFillControl() const;
  bool SingleControlSpansPages() const { return controls_.size() == 1 && SpansPages(); }

  // --- layout --------------------------------------------------------------------------------

  // The changes are those since the design; anchored controls follow them.
  void LayoutControls(const Rect& rect, std::int32_t widthChange, std::int32_t heightChange);
  const Rect& GetRect() const { return rect_; }
  bool NeedsClip() const;  // a control stands out of the cell

  // How much higher (or lower) the cell must be for what its controls show now.
  std::int32_t FitToContent(const Rect& rect, std::int32_t widthChange);
  void DropKeyState(std::int32_t key);

  // --- drawing -------------------------------------------------------------------------------

  void DrawCell();
  void DrawBackground();
  virtual OLE_COLOR GetBackColor() const;

  LineCut TestLineCut(const Rect& line) const;

 protected:
  virtual void Draw();

 private:
  void Place(CPrntControl& control, Rect& area, std::int32_t widthChange,
             std::int32_t heightChange) const;

  std::vector<std::unique_ptr<CPrntControl>> controls_;
  std::vector<CPrntControl*> byTop_;  // before any is shifted
  Rect rect_;
};

}  // namespace ZRPrint
