// The base of the content cell and the title cell of a column.
#pragma once

#include "define/Cell/CCellBase.h"

namespace ZRDefine {

class CZRColumn;
class CZRColumnSection;

class CZRColumnCell : public CCellBase {
 public:
  CZRColumnCell(ZRControlType textBox, CZRColumnSection& section, CZRColumn* column);

  CZRColumn* Column() const { return column_.get(); }  // none for the title of a group
  VARIANT_BOOL& WordWrap() const { return TextFormat()->WordWrap; }
  VARIANT_BOOL& EndEllipsis() const { return TextFormat()->EndEllipsis; }
  ZRTextAlign& TextAlign() const { return TextFormat()->TextAlign; }

  virtual void ChangeUnit(ZRUnit from, ZRUnit to) { Controls->ChangeUnit(from, to); }
  CZRReport* OwnerReport() override;

 protected:
  CZRColumnSection* Section() const { return section_.get(); }
  OLE_COLOR UsualBackColor() const override;

 private:
  platform::WeakPtr<CZRColumnSection> section_;
  platform::WeakPtr<CZRColumn> column_;
};

}  // namespace ZRDefine
