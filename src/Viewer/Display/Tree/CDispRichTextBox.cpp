/*
 * Shows formatted text that grows or shrinks its control as its definition allows, and recolours
 * it in a selected row.
 */
#include "Viewer/Display/Tree/CDispRichTextBox.h"

#include "Reuse/RichText/RichLayout.h"

namespace ZRDisplay {

CDispRichTextBox::CDispRichTextBox(CDispCellRoot& cell, ZRDefine::CZRRichTextBox& box)
    : CDispControl(cell, box), box_(box) {
  CanGrow = box.CanGrow;
  CanShrink = box.CanShrink;
}

Size CDispRichTextBox::GetGrowSize() {
  const auto text = box_.CurrentText();
  // The text is laid out at the inner width, since its line breaks decide the height; OuterHeight
  // then adds the frame.
  return {Width, box_.OuterHeight(text->LayoutFor(box_.InnerWidth(Rectangle.Width()))->Height())};
}

void CDispRichTextBox::Draw(const CellPaint& paint) {
  const auto& selected = paint.Device.Selected;
  if (!selected || box_.CustomDraw) return CDispControl::Draw(paint);
  paint.Device.DrawRichText(*box_.CurrentText()->WithTextColor(selected->Fore),
                            box_.GetContentRect(Rectangle), 0, -1);
}

}  // namespace ZRDisplay
