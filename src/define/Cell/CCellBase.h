// A cell of the detail grid or of a free grid.
//
// A plain cell shows the text of the one box that fills it: all properties of the text are that
// box's, and fail in a free cell, which holds any controls.
#pragma once

#include "define/Control/CZRControls.h"
#include "define/Control/CZRTextBox.h"

namespace ZRDefine {

struct CellSettings {
  ZRLockType Lock = zrltInherited;
  OLE_COLOR BackColor = ZRReuse::kWhite;  // a new cell takes that around it
};

class CCellBase : public ControlOwner, public CellSettings {
 public:
  CCellBase(ZRControlType textBox, CZRFont& parentFont);
  void FinalConstruct();

  const platform::ComPtr<CZRFont> Font;
  const platform::ComPtr<CZRControls> Controls;

  VARIANT_BOOL FreeCell() const { return freeCell_; }
  void SetFreeCell(VARIANT_BOOL value);  // another kind of cell starts without the old controls
  // None in a free cell, nor in one whose box a host took away.
  CZRTextBox* TextBox() const;
  // That box, or the only control of a free cell when it is docked to fill it.
  CZRControl* FillingControl() const;

  // The cell's own border, in place of the grid's lines.
  VARIANT_BOOL BorderCustom() const { return borderCustom_; }
  void SetBorderCustom(VARIANT_BOOL value);
  CZRBorder* Border();  // made at the first need

  // Of the control that alone fills the cell, else the cell's own.
  VARIANT_BOOL CanGrow() const;
  VARIANT_BOOL CanShrink() const;
  void SetCanGrow(VARIANT_BOOL value);
  void SetCanShrink(VARIANT_BOOL value);

  CZRTextFormat* TextFormat() const { return Box().TextFormat.get(); }
  OLE_COLOR& ForeColor() const { return Box().ForeColor; }
  ZRPrintType& PrintType() const { return Box().PrintType; }
  ZRDisplayCursor& Cursor() const { return Box().Cursor; }
  VARIANT_BOOL& ShrinkFontToFit() const { return Box().ShrinkFontToFit; }
  std::int32_t& PaddingLeft() const { return Box().PaddingLeft; }
  std::int32_t& PaddingRight() const { return Box().PaddingRight; }
  std::int32_t& PaddingTop() const { return Box().PaddingTop; }
  std::int32_t& PaddingBottom() const { return Box().PaddingBottom; }
  VARIANT_BOOL& ShowMoneyLabel() const { return Box().ShowMoneyLabel; }
  VARIANT_BOOL& ShowMoneyLine() const { return Box().ShowMoneyLine; }
  platform::Text& GetDisplayTextScript() const { return Box().GetDisplayTextScript; }
  void LoadCursorFile(std::u16string_view /*path*/) {}  // has no effect

  CZRFont& OwnerFont() const override { return *Font; }
  OLE_COLOR OwnerBackColor() const override { return BackColor; }
  CZRControls& OwnedControls() const override { return *Controls; }

 protected:
  virtual OLE_COLOR UsualBackColor() const = 0;
  template <class Kind = CZRTextBox>
  Kind& Box() const {
    auto* const box = dynamic_cast<Kind*>(TextBox());
    if (!box) throw platform::HResultError{E_FAIL};
    return *box;
  }

  // The text of a plain cell's memo box as it is written, else what the first control shows.
  platform::Text ShownText() const;

  // What the kind of cell stores of its box stands between the two.
  static const PropertyTable<CCellBase>& Properties();
  static const PropertyTable<CCellBase>& MemoProperties();
  static const PropertyTable<CCellBase>& BorderProperties();
  void AssignProperties(CZRObject& other) override;

 private:
  const ZRControlType textBox_;
  VARIANT_BOOL freeCell_ = 0;
  VARIANT_BOOL borderCustom_ = 0;
  platform::ComPtr<CZRBorder> border_;
  VARIANT_BOOL canGrow_ = 0, canShrink_ = 0;
};

}  // namespace ZRDefine
