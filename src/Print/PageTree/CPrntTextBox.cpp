#include "Print/PageTree/CPrntTextBox.h"

#include "Print/PageTree/CPrntCellRoot.h"

namespace ZRPrint {

CPrntTextBox::CPrntTextBox(CPrntCellRoot& cell, ZRDefine::CZRTextBox& box)
    : CPrntControl(cell, box), box_(box), designWidth_(Width) {
  CanGrow = box.CanGrow;
  CanShrink = box.CanShrink;
}

void CPrntTextBox::Prepare() {
  // The only text of a cell has the cell's width.
  if (!Cell.FreeCell && !box_.WordWrap() && !box_.ShrinkFontToFit) CanGrow = false;
}

Size CPrntTextBox::GetGrowSize() {
  const Size text = box_.CalcTextHeight(Rectangle.Width());
  if (box_.WordWrap() || box_.ShrinkFontToFit) return {Width, text.height};
  return {CanGrow ? std::max(text.width, designWidth_) : text.width, text.height};
}

LineCut CPrntTextBox::GetCutAdjust() const {
  const auto& border = box_.Border->Values();
  if (border.Styles || border.InnerStyles || border.Shadow || box_.BackStyle != zrbkTransparent) {
    return {};
  }
  Rect line = Rectangle;
  const std::int32_t height = box_.CalcTextHeight(Rectangle.Width()).height;
  const std::int32_t align = box_.TextAlign();
  if (align & ZRReuse::kAlignMiddle) line.top += (Rectangle.Height() - height) / 2;
  if (align & ZRReuse::kAlignBottom) line.top += Rectangle.Height() - height;
  line.bottom = line.top + height;
  return Cell.TestLineCut(line);
}

}  // namespace ZRPrint
