// A control of a cell on pages: where it stands, how high it wants to be, and its drawing.
//
// Its content is drawn by the definition. Kinds whose content needs more than that derive from
// this class.
#pragma once

#include <memory>
#include <optional>

#include "Print/PageTree/ColumnAlignment.h"
#include "Print/PageTree/KeyTable.h"
#include "Print/PrintEngine/Drawing.h"
#include "define/Control/CZRControl.h"

namespace ZRPrint {

class CPageRun;
class CPrntCellRoot;

// What becomes of a line of content that the end of a page would cut in two.
struct LineCut {
  enum Decision { Unchanged, Hidden, Shifted } decision = Unchanged;
  std::int32_t shift = 0;  // down
};

class CPrntControl {
 public:
  static std::unique_ptr<CPrntControl> Create(CPrntCellRoot& cell, ZRDefine::CZRControl& control);
  CPrntControl(CPrntCellRoot& cell, ZRDefine::CZRControl& control);
  CPrntControl(const CPrntControl&) = delete;
  CPrntControl& operator=(const CPrntControl&) = delete;
  virtual ~CPrntControl() = default;

  CPrntCellRoot& Cell;
  CPageRun& Run;
  const platform::ComPtr<ZRDefine::CZRControl> Definition;

  bool CanGrow = false, CanShrink = false;
  virtual bool SpansPages() const { return false; }  // its content can go on on the next page
  virtual void Prepare() {}                          // once the cell has all its controls

  // --- place, in the coordinates of the section's band -----------------------------------------

  Point DesignPlace;  // within the cell
  Size DesignSize;
  // Before docking and anchoring, which decide the rectangle in the end.
  std::int32_t Width = 0, Height = 0;
  std::int32_t BaseHeight = 0;  // in a cell that has not grown: growth counts from there
  std::int32_t Shift = 0;       // down, by what grew above
  Rect Rectangle;

  // With columns of the detail grid; none when it names no columns.
  std::optional<ColumnAlignment> Alignment;

  std::int32_t BottomDisplacement() const { return Height - BaseHeight + Shift; }
  void ApplyShift(std::int32_t shift);

  // --- growth --------------------------------------------------------------------------------

  void ResetSize();    // as designed, and not shifted
  void GrowControl();  // to what the content needs, measured once for each key of the section
  virtual void DropKeyState(std::int32_t key);

  // --- drawing -------------------------------------------------------------------------------

  bool IsPrinted() const;
  void OutputControl();

 protected:
  virtual void OutputOnPage();
  virtual void Draw();
  // The size for the whole content, with border and paddings.
  virtual Size GetGrowSize() { return {Width, BaseHeight}; }
  // Of a control that is higher than half its cell, so that more than one line may be in it.
  virtual LineCut GetCutAdjust() const { return {}; }

 private:
  struct KeySize {
    Size size{-1, -1};
    bool IsKnown() const { return size.height >= 0; }
  };
  void SetSize(Size size);
  LineCut CutLine() const;

  KeyTable<KeySize> sizes_;
};

}  // namespace ZRPrint
