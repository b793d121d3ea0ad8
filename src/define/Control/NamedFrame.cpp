/*
 * Draws a black-box view of a control: its outline, with a caption centred in it.
 */
#include "define/Control/NamedFrame.h"

#include "Reuse/Draw/Selections.h"
#include "enum_names.h"

namespace ZRDefine {

void DrawNamedFrame(ZRReuse::CDrawDevice& device, const platform::Rect& rect,
                    const CZRControl& control) {
  const ZRReuse::PenSelection pen(device, ZRReuse::CPenData{});
  device.FrameRectangle(rect);
  const std::u16string_view name = control.Name;
  // A control without a name shows the name of its type instead, so the frame still tells what it
  // stands for.
  device.DrawTextInRect(
      name.empty() ? ZRReuse::FindNameById(ZRReuse::ZRControlTypeNames, control.ControlType) : name,
      rect, {.TextAlign = zrtaMiddleCenter});
}

}  // namespace ZRDefine
