// The base of the cells of the detail grid and of free grids.
//
// A cell is plain or free. A plain cell holds one text box that fills it, and its text properties
// are those of that box. A free cell holds any controls, and its text properties fail with E_FAIL.
#pragma once

#include "define/Control/CZRControls.h"
#include "define/Control/CZRTextBox.h"

namespace ZRDefine {

struct CellSettings {
  ZRLockType Lock = zrltInherited;
  OLE_COLOR BackColor = ZRReuse::kWhite;  // A new cell takes the colour of its section or grid.
};

class CCellBase : public ControlOwner, public CellSettings {
 public:
  CCellBase(ZRControlType textBox, CZRFont& parentFont);
  void FinalConstruct();

  const platform::ComPtr<CZRFont> Font;
  const platform::ComPtr<CZRControls> Controls;

  VARIANT_BOOL FreeCell() const { return freeCell_; }
  // A cell that changes between plain and free loses its controls.
  void SetFreeCell(VARIANT_BOOL value);
  // Answers the box of a plain cell. It is null in a free cell, and when a host has removed the
  // box.
  CZRTextBox* TextBox() const;
  // Answers that box, or the only control of a free cell when it is docked to fill the cell.
  CZRControl* FillingControl() const;

  // With BorderCustom the cell has a border of its own, in place of the grid's lines.
  VARIANT_BOOL BorderCustom() const { return borderCustom_; }
  void SetBorderCustom(VARIANT_BOOL value);
  CZRBorder* Border();  // It is made at the first need.

  // These belong to the filling control, if that can grow. Without one they are the cell's own.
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
  // Hosts may call this, but it has no effect.
  void LoadCursorFile(std::u16string_view /*path*/) {}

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

  // Answers the text of a plain cell's memo box as it is written, else what the first control
  // shows.
  platform::Text ShownText() const;

  // A kind of cell lists Properties first and BorderProperties last. Between them stands what its
  // box shows, which is MemoProperties for a memo box.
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
