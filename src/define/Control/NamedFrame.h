// What stands in place of a control that cannot be drawn: a frame with its name.
#pragma once

#include "define/Control/CZRControl.h"

namespace ZRDefine {

void DrawNamedFrame(ZRReuse::CDrawDevice& device, const platform::Rect& rect,
                    const CZRControl& control);

}  // namespace ZRDefine
