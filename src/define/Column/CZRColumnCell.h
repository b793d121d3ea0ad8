// The base of the content cell and the title cell of a column.
#pragma once

#include "define/Cell/CCellBase.h"

namespace ZRDefine {

class CZRColumn;
class CZRColumnSection;

class CZRColumnCell : public CCellBase {
 public:
  CZRColumnCell(ZRControlType textBox, CZRColumnSection& section, CZRColumn* column);

  CZRColumn* Column() const { return column_.get(); }  // A group title has none.
  VARIANT_BOOL& WordWrap() const { return TextFormat()->WordWrap; }
  VARIANT_BOOL& EndEllipsis() const { return TextFormat()->EndEllipsis; }
  ZRTextAlign& TextAlign() const { return TextFormat()->TextAlign; }
  // The cursor is that of the cell's box, or else that of its section.
  std::uint64_t _CursorHandle();

  // A cell that was removed no longer reaches the grid, whoever still holds it.
  virtual void LeaveGrid();
  virtual void ChangeUnit(ZRUnit from, ZRUnit to) { Controls->ChangeUnit(from, to); }
  CZRReport* OwnerReport() override;

 protected:
  CZRColumnSection* Section() const { return section_.get(); }
  OLE_COLOR UsualBackColor() const override;

 private:
  platform::WeakPtr<CZRColumnSection> section_;
  platform::WeakPtr<CZRColumn> column_;
  CursorHandleCache cursorHandle_;
};

}  // namespace ZRDefine
